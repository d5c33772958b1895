#pragma once

#include <tcl.h>
#include <ztcl_args.h>

class BREQ_FRAME_WND;

// The procedures of the command table, by the command's name.

// The window that commands work on: the main window of the analyzer's own program, else the analyzer's window
// that the user works in or worked in last. Null when there is none.
BREQ_FRAME_WND* breq_get_command_window();
// TCL_ERROR with a message without such a window; the second one also when that shows no instance.
int breq_check_window(Tcl_Interp* interp);
int breq_check_instance(Tcl_Interp* interp);

using BREQ_COMMAND_PROC = int(Tcl_Interp* interp, const ZTCL_ARGS& args);

// breq_node_commands.cpp
BREQ_COMMAND_PROC breq_cmd_do_locate, breq_cmd_add_node;

// breq_window_commands.cpp
BREQ_COMMAND_PROC breq_cmd_open_file, breq_cmd_on_print_file, breq_cmd_show_list_view, breq_cmd_set_active,
    breq_cmd_set_storage_qualifier, breq_cmd_switch_to_advanced_view, breq_cmd_delete_all_node_in_view,
    breq_cmd_undo_view, breq_cmd_redo_view, breq_cmd_check_locate_enable;
