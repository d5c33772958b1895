#pragma once

#include <string>
#include <tcl.h>
#include <ztcl_args.h>

class BREQ_FRAME_WND;
class BREQ_VIEW;

// The procedures of the command table, by the command's name.

// The window that commands work on: the analyzer's window that the user works in or worked in last. Null when
// there is none.
BREQ_FRAME_WND* breq_get_command_window();
BREQ_VIEW* breq_get_command_view(); // of that window
// TCL_ERROR with a message without such a window, when it shows no instance, or no drawn condition either.
int breq_check_window(Tcl_Interp* interp);
int breq_check_instance(Tcl_Interp* interp);
int breq_check_canvas(Tcl_Interp* interp);
// Gives the message, and TCL_ERROR.
int breq_fail(Tcl_Interp* interp, const std::string& message);

using BREQ_COMMAND_PROC = int(Tcl_Interp* interp, const ZTCL_ARGS& args);

// breq_node_commands.cpp
BREQ_COMMAND_PROC breq_cmd_do_locate, breq_cmd_add_node;

// breq_window_commands.cpp
BREQ_COMMAND_PROC breq_cmd_open_file, breq_cmd_on_print_file, breq_cmd_show_list_view, breq_cmd_set_active,
    breq_cmd_set_storage_qualifier, breq_cmd_switch_to_advanced_view, breq_cmd_delete_all_node_in_view,
    breq_cmd_undo_view, breq_cmd_redo_view, breq_cmd_check_locate_enable;

// breq_dialog_commands.cpp
BREQ_COMMAND_PROC breq_cmd_on_mnemonic_dialog, breq_cmd_dlg_trigger_add_table_dialog,
    breq_cmd_dlg_trigger_add_table_dialog_accept, breq_cmd_dlg_trigger_add_entry_dialog,
    breq_cmd_dlg_trigger_add_entry_dialog_accept, breq_cmd_dlg_trigger_file_dialog,
    breq_cmd_dlg_trigger_file_dialog_accept, breq_cmd_dlg_trigger_import_dialog_accept,
    breq_cmd_dlg_trigger_delete_table, breq_cmd_dlg_trigger_delete_entry, breq_cmd_on_time_units_dialog,
    breq_cmd_dlg_trigger_time_units_dialog, breq_cmd_on_insert_time_bar_dialog,
    breq_cmd_dlg_trigger_insert_time_bar_dialog, breq_cmd_test_update_waveform_menu;

// breq_canvas_commands.cpp
BREQ_COMMAND_PROC breq_cmd_on_property_dialog, breq_cmd_on_advanced_key_press,
    breq_cmd_test_advanced_menu_actions, breq_cmd_test_advanced_focus_in,
    breq_cmd_dlg_trigger_property_dialog, breq_cmd_dlg_trigger_property_dialog_accept,
    breq_cmd_dlg_trigger_property_dialog_insert, breq_cmd_find, breq_cmd_dlg_trigger_find_dialog;
