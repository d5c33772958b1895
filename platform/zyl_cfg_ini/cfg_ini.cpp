#include "cfg_file.h"
#include "zyl_cfg_ini.h"
#include <algorithm>
#include <cstdlib>
#include <limits>
#include <mutex>
#include <shared_mutex>
#include <vector>
#include <zyl_fio.h>
#include <zyl_gen.h>
#include <zyl_mem.h>

namespace {

constexpr char FILE_NAME[] = "kettric.ini";

// Where the file may be: the first that is there counts.
std::vector<std::string> get_places() {
    const std::string current = FIO_FILE_SYSTEM::get_current_directory() + "/";
    const char* named = std::getenv("KETTRIC_INI");
    if (named && *named) return {*named == '/' ? named : current + named};
    std::vector<std::string> places = {current + FILE_NAME};
    if (const std::string directory = cfg_user_directory(); !directory.empty())
        places.push_back(directory + FILE_NAME);
    return places;
}

class SWITCHES {
public:
    static SWITCHES& get() {
        // Never destroyed: workers may still read while the process ends.
        static SWITCHES& switches = *new SWITCHES;
        return switches;
    }

    std::string value(const char* name) const {
        const std::string key = stl_tolower(name ? name : "");
        const std::shared_lock lock(m_mutex);
        for (const CFG_VALUES* values : {&m_set, &m_read})
            if (const auto entry = values->find(key); entry != values->end()) return entry->second;
        return "";
    }

    void set(const std::string& name, const std::string& value) {
        const std::unique_lock lock(m_mutex);
        m_set[stl_tolower(name)] = value;
    }

    void read() {
        const auto place = std::ranges::find_if(
            m_places, [](const std::string& path) { return FIO_FILE_SYSTEM::exists(path); });
        const std::string path = place == m_places.end() ? "" : *place;
        CFG_VALUES values = cfg_read_file(path);
        const std::unique_lock lock(m_mutex);
        for (const auto& [name, value] : values)
            m_set.erase(name);
        m_read = std::move(values);
        m_path = path;
    }

    std::string path() const {
        const std::shared_lock lock(m_mutex);
        return m_path;
    }

private:
    SWITCHES() { read(); }

    const std::vector<std::string> m_places = get_places(); // at the start: later the directory changes
    mutable std::shared_mutex m_mutex;
    CFG_VALUES m_set;  // in memory; stands before what was read
    CFG_VALUES m_read; // from the file
    std::string m_path;
};

} // namespace

bool cfg_is_on(const char* name, bool default_value) {
    return cfg_text_is_on(cfg_get_value(name)).value_or(default_value);
}

bool cfg_is_on(CFG_INI_VAR_ENUM variable) {
    switch (variable) {
    case CFG_INI_VAR_SHOW_COMPILATION_REPORT:
        return cfg_is_on("show_compilation_report", true);
    case CFG_INI_VAR_SHOW_CLASSIC_VIEWERS:
        return cfg_is_on("show_classic_viewers", false);
    }
    return false;
}

std::string cfg_get_value(const char* name) {
    return SWITCHES::get().value(name);
}

int cfg_get_int_value(const char* name, int default_value) {
    const std::string text = cfg_get_value(name);
    char* end = nullptr;
    const long number = std::strtol(text.c_str(), &end, 10);
    const bool fits = number >= std::numeric_limits<int>::min() && number <= std::numeric_limits<int>::max();
    return text.empty() || *end || !fits ? default_value : static_cast<int>(number);
}

void cfg_set_value(const char* name, const char* value) {
    if (name && *name) SWITCHES::get().set(name, value ? gen_trim(value) : "");
}

bool cfg_process_ini_string(const char* line) {
    const auto entry = cfg_parse_line(line ? line : "");
    if (entry) SWITCHES::get().set(entry->first, entry->second);
    return entry.has_value();
}

void cfg_read_ini_file() {
    SWITCHES::get().read();
}

std::string cfg_get_ini_file_path_name() {
    return SWITCHES::get().path();
}
