#pragma once

#include "hob_command_table.h"

#include <cstddef>

// Codes of option and value names, shared by all commands.

using HOB_AUTO_ARGUMENT_ENUM = int;
using HOB_AUTO_VALUE_ENUM = int;

namespace hob_auto {

constexpr void add_names(const HOB_COMMAND& command, HOB_NAMES& options, HOB_NAMES& values) {
    if (command.is_second_name()) return;
    for (std::string_view rest = command.arguments; !rest.empty();) {
        HOB_ARGUMENT argument = HOB_ARGUMENT::take(rest);
        options.add(argument.name);
        while (!argument.values.empty())
            values.add(hob_take_item(argument.values, "|"));
    }
}

struct ALL_NAMES {
    HOB_NAMES options;
    HOB_NAMES values;
};

consteval ALL_NAMES get_all_names() {
    ALL_NAMES names;
    for (const char* help : {"h", "help", "long_help"})
        names.options.add(help);
    names.values.add("enum");
    for (const HOB_COMMAND& command : HOB_HOB_COMMANDS)
        add_names(command, names.options, names.values);
    for (const HOB_COMMAND& command : HOB_PROJECT_UI_COMMANDS)
        add_names(command, names.options, names.values);
    names.options.sort_from(4);
    names.values.sort_from(2);
    return names;
}

inline constexpr ALL_NAMES NAMES = get_all_names();

consteval int find_code(const HOB_NAMES& names, std::string_view name) {
    if (names.find(name) == 0) throw "no command has this name";
    return names.find(name);
}

} // namespace hob_auto

inline constexpr HOB_AUTO_ARGUMENT_ENUM HOB_AUTO_AUTO_ARGUMENT_INVALID = 0;
inline constexpr HOB_AUTO_ARGUMENT_ENUM HOB_AUTO_AUTO_ARGUMENT_EMPTY_STRING =
    hob_auto::NAMES.options.get_last() + 1;
inline constexpr HOB_AUTO_VALUE_ENUM HOB_AUTO_AUTO_VALUE_INVALID = 0;
inline constexpr HOB_AUTO_VALUE_ENUM HOB_AUTO_AUTO_VALUE_EMPTY_STRING = hob_auto::NAMES.values.get_last() + 1;

// The codes of names in the source: "revision"_option, "enable"_value. A name that no command has does not
// compile.
consteval HOB_AUTO_ARGUMENT_ENUM operator""_option(const char* name, std::size_t length) {
    return hob_auto::find_code(hob_auto::NAMES.options, {name, length});
}
consteval HOB_AUTO_VALUE_ENUM operator""_value(const char* name, std::size_t length) {
    return hob_auto::find_code(hob_auto::NAMES.values, {name, length});
}

// The code of exactly that name: ..._EMPTY_STRING for an empty or null one, ..._INVALID for an unknown one.
HOB_AUTO_ARGUMENT_ENUM hob_auto_get_argument_enum(const char* name);
HOB_AUTO_VALUE_ENUM hob_auto_get_value_enum(const char* name);
// The name of a code; any other number is an internal error.
const char* hob_auto_get_argument_name(HOB_AUTO_ARGUMENT_ENUM code);
const char* hob_auto_get_value_name(HOB_AUTO_VALUE_ENUM code);
