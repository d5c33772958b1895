#pragma once

#include <string>
#include <tcl.h>

// What the commands of all kinds share. Each hob_report_... gives its message and returns TCL_ERROR.

class HOB_FRAME_WND;
class PROJ_REVISION;

int hob_report_no_project(Tcl_Interp* interp);
int hob_report_unwritable_file(Tcl_Interp* interp, const std::string& path);
int hob_report_missing_option(Tcl_Interp* interp, const char* option);
// TCL_ERROR while a flow of the open project runs, with a message that the command has to wait.
int hob_check_no_flow(Tcl_Interp* interp);
// Has changed documents saved, for commands that take their files; the user decides. False when one can't be.
bool hob_save_documents();

// The main window, or null after a message: a script can close it and go on.
HOB_FRAME_WND* hob_get_main_window(Tcl_Interp* interp);

// The open project's active revision, or null after a message.
PROJ_REVISION* hob_get_active_revision(Tcl_Interp* interp);

// Lets events run that wait, but no user input. What scripts do meanwhile is not the command's.
void hob_run_events();

void hob_set_result(Tcl_Interp* interp, const std::string& text);
