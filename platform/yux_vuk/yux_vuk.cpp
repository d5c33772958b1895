/*
 * Reads the encodings of state machines from text files and answers lookups by state and register
 * number. The manager fills a new database from a file and keeps it under a unique name until it
 * is destroyed by that name; pointers got from a database end with it. Renames are only collected
 * while reading, and reach registers when an earlier database is composed with the later one.
 */
#include <fstream>
#include <sstream>
#include <yux_vuk.h>
#include <zyl_fio.h>
#include <zyl_gen.h>

const char* VUK_STATE_TABLE::get_state_name(int state) const {
    return state >= 1 && state <= get_num_states() ? m_states[state - 1].name.c_str() : "";
}

int VUK_STATE_TABLE::get_transformed_value(int state, int index) const {
    if (state < 1 || state > get_num_states() || index < 1) return NO_DIGIT;
    const std::string& digits = m_states[state - 1].digits;
    const auto place = static_cast<std::size_t>(index);
    if (place > digits.size()) return NO_DIGIT;
    // Register 1 has the last digit: of "-01", index 1 gives 1, index 2 gives 0 and index 3 gives
    // NO_DIGIT.
    const char digit = digits[digits.size() - place];
    return digit == '0' ? 0 : digit == '1' ? 1 : NO_DIGIT;
}

VUK_REGISTER_KEYPOINT* VUK_TRANSFORMATION::get_transformed(int index) {
    return index >= 1 && index <= m_table.get_state_transformed_size() ? &m_table.m_registers[index - 1]
                                                                       : nullptr;
}

bool VUK_KEYPOINTS_DB::read(const std::string& path) {
    std::ifstream file(path);
    gen_skip_utf8_mark(file);
    VUK_STATE_TABLE* table = nullptr;
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        std::string kind, first, second;
        words >> kind >> first >> second;
        if (kind == "fsm") {
            // A deque leaves its elements in place when it grows at the end, so the pointers kept
            // here stay valid.
            m_transformations.push_back(&m_machines.emplace_back());
            table = m_transformations.back()->get_state_table();
            table->m_name = first;
        } else if (kind == "reg" && table) {
            table->m_registers.emplace_back(first);
        } else if (kind == "state" && table) {
            table->m_states.push_back({first, second});
        } else if (kind == "rename") {
            m_renamed[first] = second;
        }
    }
    // The loop also ends with a failed getline() at the end of the file, so only bad() tells of a
    // read error.
    return file.is_open() && !file.bad();
}

bool VUK_KEYPOINTS_DB::compose_on_transformed(VUK_KEYPOINTS_DB* later, const char* /*reserved*/) {
    if (!later) return false;
    for (VUK_TRANSFORMATION& machine : m_machines) {
        for (VUK_REGISTER_KEYPOINT& keypoint : machine.m_table.m_registers) {
            // Looks a register up once: with renames a to b and b to c in the same file, a becomes
            // b.
            const auto renamed = later->m_renamed.find(keypoint.m_name);
            if (renamed != later->m_renamed.end()) keypoint.m_name = renamed->second;
        }
    }
    return true;
}

VUK_KEYPOINTS_MANAGER* VUK_KEYPOINTS_MANAGER::get_instance() {
    static VUK_KEYPOINTS_MANAGER manager;
    return &manager;
}

VUK_KEYPOINTS_DB* VUK_KEYPOINTS_MANAGER::load_keypoints_db(const char* path, const char* name) {
    auto database = std::make_unique<VUK_KEYPOINTS_DB>();
    if (!path || !database->read(path)) return nullptr;
    const std::string wanted = name && *name ? name : FIO_PATH(path).filename();
    database->m_name = wanted;
    // When "top" is taken, tries "top_2", then "top_3".
    for (int number = 2; m_databases.count(database->m_name) != 0; ++number)
        database->m_name = wanted + "_" + std::to_string(number);
    return (m_databases[database->m_name] = std::move(database)).get();
}

bool VUK_KEYPOINTS_MANAGER::destroy_keypoints_db(const char* name) {
    return name && m_databases.erase(name) != 0;
}
