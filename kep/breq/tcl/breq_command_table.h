#pragma once

#include "tcl/breq_commands.h"

#include <ztcl_command_names.h>

// Every Tcl command of the analyzer. Descriptors, codes of options, abbreviations and help follow from these
// rows.

// Of a command that works on the analyzer's window, or on the instance that it shows. Without one the call is
// refused.
constexpr ZTCL_COMMAND breq_window_command(const char* name, BREQ_COMMAND_PROC* run, const char* arguments) {
    return {name, run, arguments, "", "", ZTCL_COMMAND::PLAIN, breq_check_window};
}
constexpr ZTCL_COMMAND breq_instance_command(const char* name, BREQ_COMMAND_PROC* run,
                                             const char* arguments) {
    return {name, run, arguments, "", "", ZTCL_COMMAND::PLAIN, breq_check_instance};
}

inline constexpr ZTCL_COMMAND BREQ_COMMANDS[] = {
    {"breq_do_locate", breq_cmd_do_locate, "!-schema=text"},
    {"breq_add_node", breq_cmd_add_node, "!-filename=text, !-nodename=text"},
    breq_window_command("breq_open_file", breq_cmd_open_file, "!-filename=text"),
    breq_window_command("breq_on_print_file", breq_cmd_on_print_file, ""),
    breq_instance_command("breq_show_list_view", breq_cmd_show_list_view, "-filename=text"),
    breq_instance_command("breq_set_active", breq_cmd_set_active,
                          "-log_name=text, -signal_set_name=text, -trigger_name=text"),
    breq_instance_command("breq_set_storage_qualifier", breq_cmd_set_storage_qualifier, "-type=text"),
    breq_instance_command("breq_switch_to_advanced_view", breq_cmd_switch_to_advanced_view,
                          "!-combobox_type=int"),
    breq_instance_command("breq_delete_all_node_in_view", breq_cmd_delete_all_node_in_view, ""),
    breq_instance_command("breq_undo_view", breq_cmd_undo_view, ""),
    breq_instance_command("breq_redo_view", breq_cmd_redo_view, ""),
    breq_window_command("breq_check_locate_enable", breq_cmd_check_locate_enable, ""),
};

inline constexpr ZTCL_COMMAND_NAMES BREQ_NAMES(BREQ_COMMANDS);

// The code of an option that the source names; one that no command has does not compile.
consteval int operator""_option(const char* name, std::size_t length) {
    return BREQ_NAMES.options.get({name, length});
}
