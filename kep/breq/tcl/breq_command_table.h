/*
 * Lists the analyzer's Tcl commands in one constexpr array, each row tying a command name to its
 * procedure, its argument text and, for many, a check that must pass first. A name table is built
 * from that array at compile time, and the _option suffix looks option names up in it. The
 * procedures use such a code both to read an option and to write it into the command that answers
 * a dialog. The array has to come before the names made from it, and the names before the
 * operator.
 */
#pragma once

#include "tcl/breq_commands.h"

#include <ztcl_command_names.h>

// Every Tcl command of the analyzer. Descriptors, codes of options, abbreviations and help follow from these
// rows.

// A row with a check that refuses the command when what it works on is not there.
constexpr ZTCL_COMMAND breq_command(int (*check)(Tcl_Interp*), const char* name, BREQ_COMMAND_PROC* run,
                                    const char* arguments) {
    // The two empty texts and PLAIN only fill the places in front of check. The rows in plain
    // braces stop after the arguments, so their check keeps its default.
    return {name, run, arguments, "", "", ZTCL_COMMAND::PLAIN, check};
}

// A row without a check leaves the test to its procedure: the node commands look for windows by
// file name, and those that answer table and time dialogs look for the open dialog. A command that
// opens a dialog hands options on, so its row must list them as well. For "add entry",
// breq_on_mnemonic_dialog passes table_name, entry_value, entry_radix and entry_mnemonic to
// breq_dlg_trigger_add_entry_dialog, which passes the last three to its accept command.
inline constexpr ZTCL_COMMAND BREQ_COMMANDS[] = {
    {"breq_do_locate", breq_cmd_do_locate, "!-schema=text"},
    {"breq_add_node", breq_cmd_add_node, "!-filename=text, !-nodename=text"},
    breq_command(breq_check_window, "breq_open_file", breq_cmd_open_file, "!-filename=text"),
    breq_command(breq_check_window, "breq_on_print_file", breq_cmd_on_print_file, ""),
    breq_command(breq_check_instance, "breq_show_list_view", breq_cmd_show_list_view, "-filename=text"),
    breq_command(breq_check_instance, "breq_set_active", breq_cmd_set_active,
                 "-log_name=text, -signal_set_name=text, -trigger_name=text"),
    breq_command(breq_check_instance, "breq_set_storage_qualifier", breq_cmd_set_storage_qualifier,
                 "-type=text"),
    breq_command(breq_check_instance, "breq_switch_to_advanced_view", breq_cmd_switch_to_advanced_view,
                 "!-combobox_type=int"),
    breq_command(breq_check_instance, "breq_delete_all_node_in_view", breq_cmd_delete_all_node_in_view, ""),
    breq_command(breq_check_instance, "breq_undo_view", breq_cmd_undo_view, ""),
    breq_command(breq_check_instance, "breq_redo_view", breq_cmd_redo_view, ""),
    breq_command(breq_check_window, "breq_check_locate_enable", breq_cmd_check_locate_enable, ""),

    // Open dialogs, which the commands named ..._dlg_... answer, or do what mouse and keys do.
    breq_command(breq_check_window, "breq_on_mnemonic_dialog", breq_cmd_on_mnemonic_dialog,
                 "!-action=text, -entry_mnemonic=text, -entry_radix=text, -entry_row=text, "
                 "-entry_value=text, -import_filename=text, -table_name=text, -table_width=text"),
    breq_command(breq_check_window, "breq_on_time_units_dialog", breq_cmd_on_time_units_dialog,
                 "!-time=text, !-time_unit_index=text"),
    breq_command(breq_check_instance, "breq_on_insert_time_bar_dialog", breq_cmd_on_insert_time_bar_dialog,
                 "-sample_number=text, -time=text, -time_unit_index=text"),
    breq_command(breq_check_window, "breq_test_update_waveform_menu", breq_cmd_test_update_waveform_menu, ""),
    breq_command(breq_check_canvas, "breq_on_property_dialog", breq_cmd_on_property_dialog,
                 "!-x_coord=int, !-y_coord=int"),
    breq_command(breq_check_canvas, "breq_on_advanced_key_press", breq_cmd_on_advanced_key_press,
                 "!-keyboard_key=text, !-keyboard_modifier=uint"),
    breq_command(breq_check_canvas, "breq_test_advanced_menu_actions", breq_cmd_test_advanced_menu_actions,
                 "!-action=text, !-x_coord=int, !-y_coord=int"),
    breq_command(breq_check_canvas, "breq_test_advanced_focus_in", breq_cmd_test_advanced_focus_in, ""),
    breq_command(breq_check_canvas, "breq_find", breq_cmd_find, "!-direction=uint, !-find_string=text"),

    {"breq_dlg_trigger_add_table_dialog", breq_cmd_dlg_trigger_add_table_dialog,
     "-table_name=text, -table_width=text"},
    {"breq_dlg_trigger_add_table_dialog_accept", breq_cmd_dlg_trigger_add_table_dialog_accept,
     "-table_name=text, -table_width=text"},
    {"breq_dlg_trigger_add_entry_dialog", breq_cmd_dlg_trigger_add_entry_dialog,
     "-entry_mnemonic=text, -entry_radix=text, -entry_value=text, -table_name=text"},
    {"breq_dlg_trigger_add_entry_dialog_accept", breq_cmd_dlg_trigger_add_entry_dialog_accept,
     "-entry_mnemonic=text, -entry_radix=text, -entry_value=text"},
    {"breq_dlg_trigger_file_dialog", breq_cmd_dlg_trigger_file_dialog, "-import_filename=text"},
    {"breq_dlg_trigger_file_dialog_accept", breq_cmd_dlg_trigger_file_dialog_accept, "-import_filename=text"},
    {"breq_dlg_trigger_import_dialog_accept", breq_cmd_dlg_trigger_import_dialog_accept, ""},
    {"breq_dlg_trigger_delete_table", breq_cmd_dlg_trigger_delete_table, "-table_name=text"},
    {"breq_dlg_trigger_delete_entry", breq_cmd_dlg_trigger_delete_entry, "-entry_row=text, -table_name=text"},
    {"breq_dlg_trigger_time_units_dialog", breq_cmd_dlg_trigger_time_units_dialog,
     "!-time=text, !-time_unit_index=text"},
    {"breq_dlg_trigger_insert_time_bar_dialog", breq_cmd_dlg_trigger_insert_time_bar_dialog,
     "-sample_number=text, -time=text, -time_unit_index=text"},
    {"breq_dlg_trigger_property_dialog", breq_cmd_dlg_trigger_property_dialog, ""},
    {"breq_dlg_trigger_property_dialog_accept", breq_cmd_dlg_trigger_property_dialog_accept, ""},
    {"breq_dlg_trigger_property_dialog_insert", breq_cmd_dlg_trigger_property_dialog_insert, ""},
    {"breq_dlg_trigger_find_dialog", breq_cmd_dlg_trigger_find_dialog, ""},
};

// Works in both directions: names give codes, and operator[] gives the name of a code, from which
// breq_make_answer writes a word such as "-time".
inline constexpr ZTCL_COMMAND_NAMES BREQ_NAMES(BREQ_COMMANDS);

// The code of an option that the source names; one that no command has does not compile.
consteval int operator""_option(const char* name, std::size_t length) {
    // The braces join pointer and length into the name to look up. The name is written without its
    // dash: "time"_option belongs to -time=text in the rows.
    return BREQ_NAMES.options.get({name, length});
}
