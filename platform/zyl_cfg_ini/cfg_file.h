#pragma once

#include <map>
#include <optional>
#include <string>

// Name and value, names in lower case.
using CFG_VALUES = std::map<std::string, std::string>;

// Reads "name = value"; nothing for another form, a comment or a section.
std::optional<CFG_VALUES::value_type> cfg_parse_line(const std::string& line);

// Reads a file of such lines; empty when there is none. `is_whole` hears whether the disk gave all of them.
CFG_VALUES cfg_read_file(const std::string& path, bool* is_whole = nullptr);

// What a switch says; nothing when the text is empty.
std::optional<bool> cfg_text_is_on(const std::string& text);

// The user's configuration directory of the suite, with its trailing separator; empty without a home.
std::string cfg_user_directory();
