#include "lox_design_reader.h"
#include <algorithm>
#include <charconv>
#include <fstream>
#include <zyl_gen.h>
#include <zyl_msg_loc.h>

// Every name repeats the names and entities above it: without a limit a small file could take all memory.
static constexpr std::size_t LONGEST_PATH = 10000;

static std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> fields;
    for (std::size_t begin = 0;;) {
        const std::size_t end = text.find(separator, begin);
        fields.push_back(text.substr(begin, end - begin));
        if (end == text.npos) return fields;
        begin = end + 1;
    }
}

template <class NUMBER> static NUMBER to_number(const std::string& text, int base = 10) {
    NUMBER number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number, base);
    return number;
}

LOX_DESIGN_READER::LOX_DESIGN_READER(LOX_ACTION_PT_INSTANCE& design, bool with_post_fitting_names)
    : m_design(design)
    , m_with_post_fitting_names(with_post_fitting_names) {}

bool LOX_DESIGN_READER::read(const std::string& path) {
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);) {
        if (!line.empty() && line.back() == '\r') line.pop_back();
        FIELDS fields = split(line, '\t');
        fields.resize(9);
        read_line(fields);
    }
    if (!m_root) return false;
    connect_buses();
    connect_synonyms();
    order_names();
    connect_files();
    return true;
}

void LOX_DESIGN_READER::read_line(const FIELDS& fields) {
    if (fields[0] == "name") read_name(fields);
    if (fields[0] == "file") read_file(fields);
    if (fields[0] == "entity") read_entity(fields);
    if (fields[0] == "param") read_parameter(fields);
    if (fields[0] == "synonym") m_synonyms.push_back(fields);
}

const std::string& LOX_DESIGN_READER::get_full_path(const std::string& file) {
    const auto [found, is_new] = m_full_paths.try_emplace(file);
    if (is_new) {
        FIO_PATH path = file;
        path.become_absolute(gen_get_project_dir_path().fullpath());
        found->second = path.fullpath();
    }
    return found->second;
}

std::unique_ptr<MSG_LOCATION_SCHEMA> LOX_DESIGN_READER::make_location(const std::string& file,
                                                                      const std::string& line) {
    if (file.empty()) return nullptr;
    return std::make_unique<MSG_TEXT_LOCATION_SCHEMA>(get_full_path(file),
                                                      line.empty() ? -1 : to_number<int>(line));
}

LOX_INSTANCE_NAME* LOX_DESIGN_READER::find_name(const std::string& path) const {
    const auto name = m_names.find(path);
    return name != m_names.end() ? name->second.get() : nullptr;
}

void LOX_DESIGN_READER::read_name(const FIELDS& fields) {
    ++m_last_id; // counts the names that are left out too, so that a name has one number in every view
    const std::string& path = fields[1];
    const auto separator = path.rfind('|');
    LOX_INSTANCE_NAME* parent = separator == path.npos ? nullptr : find_name(path.substr(0, separator));
    const LOX_INSTANCE_NAME_FLAG flags(to_number<unsigned>(fields[2], 16));
    if (path.empty() || find_name(path) || (m_root ? !parent : separator != path.npos)) return;
    if (flags.test_flag(LOX_NAME_POST_FITTING) && !m_with_post_fitting_names) return;
    std::size_t length = path.size() + fields[3].size();
    for (const LOX_INSTANCE_NAME* above = parent; above; above = above->m_parent)
        if (above->m_component) length += above->m_component->get_entity_name().size();
    if (length > LONGEST_PATH) return;

    auto name = std::make_unique<LOX_INSTANCE_NAME>();
    name->m_design = &m_design;
    name->m_id = m_last_id;
    name->m_flags = flags;
    name->m_unit_name = path.substr(separator + 1);
    name->m_parent = parent;
    const std::string& entity = fields[3].empty() && !parent ? name->m_unit_name : fields[3];
    if (!entity.empty()) name->m_component = std::make_unique<LOX_SOURCE_COMPONENT>(entity, fields[4]);
    name->m_location = make_location(fields[5], fields[6]);
    if (!fields[7].empty()) {
        name->m_left = to_number<int>(fields[7]);
        name->m_right = to_number<int>(fields[8]);
        m_buses.push_back(name.get());
    }
    if (parent)
        parent->m_children.push_back(name.get());
    else
        m_root = name.get();
    m_names[path] = std::move(name);
}

LOX_SOURCE_FILE* LOX_DESIGN_READER::get_file(const std::string& name) {
    if (name.empty()) return nullptr;
    for (LOX_SOURCE_FILE* file : m_design.m_file_list)
        if (file->m_unmodified_filename == name) return file;
    auto file = std::make_unique<LOX_SOURCE_FILE>();
    file->m_key = static_cast<int>(m_design.m_files.size()) + 1;
    file->m_type = LOX_SOURCE_FILE::path_to_file_type(name);
    file->m_unmodified_filename = name;
    file->m_filename = get_full_path(name);
    m_design.m_file_list.push_back(file.get());
    m_design.m_files.push_back(std::move(file));
    return m_design.m_file_list.back();
}

void LOX_DESIGN_READER::read_file(const FIELDS& fields) {
    LOX_SOURCE_FILE* file = get_file(fields[1]);
    if (!file) return;
    for (const std::string& flag : split(fields[2], ','))
        if (!flag.empty()) file->m_flags.insert(to_number<int>(flag));
    file->m_library = fields[3];
    file->m_hdl_version = fields[4];
}

void LOX_DESIGN_READER::read_entity(const FIELDS& fields) {
    auto unit = std::make_unique<LOX_DESIGN_UNIT>();
    unit->m_name = fields[1];
    unit->m_file = get_file(fields[2]);
    unit->m_location = make_location(fields[2], fields[3]);
    m_design.m_units[fields[1]] = std::move(unit);
}

void LOX_DESIGN_READER::read_parameter(const FIELDS& fields) {
    if (LOX_INSTANCE_NAME* name = find_name(fields[1]))
        name->m_options.m_options.emplace_back(fields[2], fields[3], to_number<int>(fields[4]));
}

// A bus has the bits that the compiler left of it.
void LOX_DESIGN_READER::connect_buses() {
    for (LOX_INSTANCE_NAME* bus : m_buses) {
        std::string path = bus->m_unit_name + "[";
        for (const LOX_INSTANCE_NAME* parent = bus->m_parent; parent; parent = parent->m_parent)
            path = parent->m_unit_name + "|" + path;
        const auto [least, most] = std::minmax(bus->m_left, bus->m_right);
        std::map<int, LOX_INSTANCE_NAME*> bits;
        for (auto name = m_names.lower_bound(path); name != m_names.end() && name->first.starts_with(path);
             ++name) {
            const int index = to_number<int>(name->first.substr(path.size()));
            const bool is_bit = name->first == path + std::to_string(index) + "]";
            if (is_bit && index >= least && index <= most) bits[index] = name->second.get();
        }
        for (const auto& [index, bit] : bits)
            bus->m_members.push_back(bit);
        if (bus->m_left > bus->m_right) std::ranges::reverse(bus->m_members);
    }
}

void LOX_DESIGN_READER::connect_synonyms() {
    for (const FIELDS& fields : m_synonyms) {
        LOX_INSTANCE_NAME* first = find_name(fields[1]);
        LOX_INSTANCE_NAME* second = find_name(fields[2]);
        if (!first || !second || first == second) continue;
        first->m_synonyms.push_back(second);
        second->m_synonyms.push_back(first);
    }
}

// Puts the names in an order where each is followed by its descendants, and gives them their paths.
void LOX_DESIGN_READER::order_names() {
    m_design.m_names.reserve(m_names.size());
    m_design.m_name_list.reserve(m_names.size());
    m_design.m_names_by_id.reserve(m_names.size());
    m_design.m_names_by_path.reserve(2 * m_names.size());
    std::vector<LOX_INSTANCE_NAME*> waiting = {m_root};
    while (!waiting.empty()) {
        LOX_INSTANCE_NAME* name = waiting.back();
        waiting.pop_back();
        waiting.insert(waiting.end(), name->m_children.rbegin(), name->m_children.rend());
        name->m_position = m_design.m_name_list.size();
        m_design.m_name_list.push_back(name);
        if (const LOX_INSTANCE_NAME* parent = name->m_parent) {
            const std::string separator = parent == m_root ? "" : "|";
            const std::string entity = name->m_component ? name->m_component->get_entity_name() + ":" : "";
            name->m_plain_path = parent->m_plain_path + separator + name->m_unit_name;
            name->m_short_path = parent->m_short_path + separator + entity + name->m_unit_name;
            m_design.m_names_by_path.emplace(name->m_short_path, name);
            m_design.m_names_by_path.emplace(name->m_plain_path, name);
        }
        name->m_hierarchy_path = "|" + m_root->m_unit_name + (name == m_root ? "" : "|" + name->m_short_path);
        m_design.m_names_by_id[name->m_id] = name;
    }
    for (auto name = m_design.m_name_list.rbegin(); name != m_design.m_name_list.rend(); ++name)
        if ((*name)->m_parent) (*name)->m_parent->m_descendants += (*name)->m_descendants + 1;
    for (auto& [path, name] : m_names)
        m_design.m_names.push_back(std::move(name));
}

void LOX_DESIGN_READER::connect_files() {
    std::map<LOX_SOURCE_FILE*, LOX_SOURCE_FILE_SET, LOX_SOURCE_FILE_LESS> users;
    const auto file_of = [this](const LOX_INSTANCE_NAME* name) -> LOX_SOURCE_FILE* {
        if (!name || !name->m_component) return nullptr;
        const LOX_DESIGN_UNIT* unit =
            m_design.find_entity(name->m_component->get_entity_name().c_str(), false);
        return unit ? unit->get_file() : nullptr;
    };
    for (const LOX_INSTANCE_NAME* name : m_design.m_name_list) {
        LOX_SOURCE_FILE* used = file_of(name);
        LOX_SOURCE_FILE* user = file_of(name->m_parent);
        if (used && user && used != user) users[used].insert(user);
    }
    m_design.m_dependencies.m_forward.assign(users.begin(), users.end());
}
