#include "cfg_file.h"
#include "zyl_cfg_ini.h"
#include <array>
#include <bitset>
#include <fstream>
#include <mutex>
#include <shared_mutex>
#include <zyl_fio.h>
#include <zyl_gen.h>
#include <zyl_mem.h>

namespace {

struct OPTION {
    int number;
    const char* name;
    bool on_off;
};

// The options with a meaning; the others are named after their numbers.
constexpr OPTION OPTIONS[] = {
    {CFG_USER_INI_BEEP_WHEN_FLOW_ENDS, "BEEP_WHEN_FLOW_ENDS", true},
    {CFG_USER_INI_MESSAGE_BOX_WHEN_FLOW_ENDS, "MESSAGE_BOX_WHEN_FLOW_ENDS", true},
    {CFG_USER_INI_COMPILATION_NOTIFICATIONS, "COMPILATION_NOTIFICATIONS", true},
    {CFG_USER_INI_SIMULATION_LANGUAGE, "SIMULATION_LANGUAGE", false},
    {CFG_USER_INI_TOOLVANE_PATH, "TOOLVANE_PATH", false},
    {CFG_USER_INI_USE_EXTERNAL_EDITOR, "USE_EXTERNAL_EDITOR", true},
    {CFG_USER_INI_EXTERNAL_EDITOR_PATH, "EXTERNAL_EDITOR_PATH", false},
    {CFG_USER_INI_EXTERNAL_EDITOR_OPTIONS, "EXTERNAL_EDITOR_OPTIONS", false},
    {CFG_USER_INI_EXTERNAL_EDITOR_COMMAND, "EXTERNAL_EDITOR_COMMAND", false},
};

bool is_option(int n) {
    return n >= 0 && n < CFG_USER_INI_COUNT;
}

bool is_on_off(int n) {
    for (const OPTION& option : OPTIONS)
        if (option.number == n) return option.on_off;
    return false;
}

using NAMES = std::array<std::string, CFG_USER_INI_COUNT>;

NAMES make_names() {
    NAMES names;
    for (int n = 0; n < CFG_USER_INI_COUNT; ++n)
        names[n] = "OPTION_" + std::to_string(n);
    for (const OPTION& option : OPTIONS)
        names[option.number] = option.name;
    return names;
}

std::string file_path() {
    const std::string directory = cfg_user_directory();
    return directory.empty() ? "" : directory + "kettric_user.ini";
}

class USER_OPTIONS {
public:
    static USER_OPTIONS& get() {
        // Never destroyed: workers may still read while the process ends.
        static USER_OPTIONS& options = *new USER_OPTIONS;
        return options;
    }

    std::string value(int n) const {
        const std::shared_lock lock(m_mutex);
        return m_values[n];
    }

    void set(int n, const std::string& value) {
        const std::unique_lock lock(m_mutex);
        m_values[n] = value;
        m_changed.set(n);
    }

    // Leaves the rest of the file as it is: another program may have written it since.
    bool write() {
        const std::unique_lock lock(m_mutex);
        if (m_changed.none()) return true;
        const std::string path = file_path();
        if (path.empty() || !FIO_FILE_SYSTEM::create_directory(cfg_user_directory())) return false;
        const auto merge = [&](const std::string& new_path) {
            std::ifstream old(path);
            gen_skip_utf8_mark(old);
            std::ofstream file(new_path);
            for (std::string line; std::getline(old, line);)
                if (!sets_changed_option(line)) file << line << "\n";
            for (int n = 0; n < CFG_USER_INI_COUNT; ++n)
                if (m_changed[n] && !m_values[n].empty())
                    file << cfg_get_user_ini_ini_string(n) << " = " << m_values[n] << "\n";
            file.close();
            return file.good() && !old.bad() && (old.is_open() || !FIO_FILE_SYSTEM::exists(path));
        };
        // A try fails when another program writes its own options just then.
        bool written = false;
        for (int tries = 0; tries < 10 && !written; ++tries)
            written = FIO_FILE_SYSTEM::replace(path, merge);
        if (written) read();
        return written;
    }

private:
    USER_OPTIONS() { read(); }

    void read() {
        bool is_whole = true;
        const CFG_VALUES read = cfg_read_file(file_path(), &is_whole);
        if (!is_whole) return;
        for (int n = 0; n < CFG_USER_INI_COUNT; ++n) {
            const auto entry = read.find(stl_tolower(cfg_get_user_ini_ini_string(n)));
            m_values[n] = entry != read.end() ? entry->second : "";
        }
        m_changed.reset();
    }

    bool sets_changed_option(const std::string& line) const {
        const auto entry = cfg_parse_line(line);
        for (int n = 0; entry && n < CFG_USER_INI_COUNT; ++n)
            if (m_changed[n] && stl_tolower(cfg_get_user_ini_ini_string(n)) == entry->first) return true;
        return false;
    }

    mutable std::shared_mutex m_mutex;
    std::array<std::string, CFG_USER_INI_COUNT> m_values;
    std::bitset<CFG_USER_INI_COUNT> m_changed; // since the file was read
};

} // namespace

const char* cfg_get_user_ini_ini_string(int n) {
    static const NAMES names = make_names();
    return is_option(n) ? names[n].c_str() : "";
}

std::string cfg_get_user_ini_value(int n) {
    return is_option(n) ? USER_OPTIONS::get().value(n) : "";
}

bool cfg_user_ini_is_on(int n, bool default_value) {
    return cfg_text_is_on(cfg_get_user_ini_value(n)).value_or(default_value);
}

bool cfg_does_ini_variable_have_value(int n, bool) {
    return !cfg_get_user_ini_value(n).empty();
}

bool cfg_set_user_ini_value(int n, const char* value) {
    if (!is_option(n)) return false;
    const std::string text = gen_trim(value ? value : "");
    if (text.find_first_of("\r\n") != std::string::npos) return false;
    const std::string word = stl_tolower(text);
    if (is_on_off(n) && !word.empty() && word != "on" && word != "off") return false;
    USER_OPTIONS::get().set(n, text);
    return true;
}

std::string cfg_get_user_ini_file_path_name() {
    return file_path();
}

bool cfg_write_user_ini_file() {
    return USER_OPTIONS::get().write();
}
