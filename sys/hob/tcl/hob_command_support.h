#pragma once

#include <initializer_list>
#include <string>
#include <tcl.h>

// What the commands of all kinds share. Each hob_report_... gives its message and returns TCL_ERROR.

class HOB_FRAME_WND;

int hob_report_no_project(Tcl_Interp* interp);
int hob_report_unwritable_file(Tcl_Interp* interp, const std::string& path);
// Names the command and tells that it has to wait.
int hob_report_running_flow(Tcl_Interp* interp);
// Whether a flow of the open project runs.
bool hob_is_flow_active();

// The main window, or null after a message: a script can close it and go on.
HOB_FRAME_WND* hob_get_main_window(Tcl_Interp* interp);

// A script of one command with exactly these words; nothing in them is evaluated.
std::string hob_merge_words(std::initializer_list<std::string> words);

void hob_set_result(Tcl_Interp* interp, const std::string& text);
