#pragma once

#include "hob_command_table.h"

#include <string>

// Codes of option and value names, shared by all commands of the shell.

using HOB_AUTO_ARGUMENT_ENUM = int;
using HOB_AUTO_VALUE_ENUM = int;

inline constexpr HOB_AUTO_VALUE_ENUM HOB_AUTO_AUTO_VALUE_INVALID = 0;

inline constexpr ZTCL_COMMAND_NAMES HOB_NAMES(HOB_HOB_COMMANDS, HOB_PROJECT_UI_COMMANDS);

// The codes of names in the source: "revision"_option, "enable"_value. A name that no command has does not
// compile.
consteval HOB_AUTO_ARGUMENT_ENUM operator""_option(const char* name, std::size_t length) {
    return HOB_NAMES.options.get({name, length});
}
consteval HOB_AUTO_VALUE_ENUM operator""_value(const char* name, std::size_t length) {
    return HOB_NAMES.values.get({name, length});
}

// The code of exactly that name, 0 for an unknown one.
HOB_AUTO_ARGUMENT_ENUM hob_auto_get_argument_enum(const char* name);
// The name of a code; any other number is an internal error.
std::string hob_auto_get_value_name(HOB_AUTO_VALUE_ENUM code);
