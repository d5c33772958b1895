#include "cfg_file.h"
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <zyl_fio.h>
#include <zyl_gen.h>
#include <zyl_mem.h>

namespace {

std::string environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

} // namespace

std::optional<CFG_VALUES::value_type> cfg_parse_line(const std::string& line) {
    const std::string text = gen_trim(line);
    if (text.empty() || std::string("#;[").find(text.front()) != std::string::npos) return {};
    const std::size_t equals = text.find('=');
    if (equals == std::string::npos) return {};
    const std::string name = gen_trim(text.substr(0, equals));
    if (name.empty()) return {};
    return CFG_VALUES::value_type(stl_tolower(name), gen_trim(text.substr(equals + 1)));
}

CFG_VALUES cfg_read_file(const std::string& path, bool* is_whole) {
    CFG_VALUES values;
    std::ifstream file(path);
    gen_skip_utf8_mark(file);
    for (std::string line; std::getline(file, line);) {
        if (line.find('\0') != line.npos) {
            std::cerr << path << ": it is no text in UTF-8\n";
            break;
        }
        if (const auto entry = cfg_parse_line(line)) values[entry->first] = entry->second;
    }
    if (is_whole) *is_whole = !file.bad() && (file.is_open() || !FIO_FILE_SYSTEM::exists(path));
    return values;
}

std::optional<bool> cfg_text_is_on(const std::string& text) {
    const std::string word = stl_tolower(gen_trim(text));
    if (word.empty()) return {};
    if (word == "on" || word == "yes" || word == "true") return true;
    char* end = nullptr;
    const double number = std::strtod(word.c_str(), &end);
    return *end == '\0' && number != 0;
}

std::string cfg_user_directory() {
    const std::string directory = environment("XDG_CONFIG_HOME");
    if (!directory.empty()) return directory + "/kettric/";
    const std::string home = environment("HOME");
    return home.empty() ? "" : home + "/.config/kettric/";
}
