/*
 * Gives the commands their common messages, checks and access to the project and main window. The
 * functions keep no state of their own and ask for the current project or window at each call, as
 * either may be gone since the last one. Those that return a pointer have already left a message
 * when it is null, so a caller just has to return TCL_ERROR.
 */
#include "hob_command_support.h"

#include "hob_frame_wnd.h"

#include <fio_failure.h>
#include <kyo_proj.h>
#include <QCoreApplication>
#include <zyl_ztcl.h>

int hob_report_no_project(Tcl_Interp* interp) {
    ztcl_error_msg(interp, "ERROR: You must open a project before you can use this command.");
    return TCL_ERROR;
}

int hob_report_unwritable_file(Tcl_Interp* interp, const std::string& path) {
    std::string reason = fio_get_failure(path);
    // The reason is printed straight after the path, so this replacement begins with its own full
    // stop. It stands in for a missing reason and for the plain one about permission.
    if (reason.empty() || reason == FIO_NO_PERMISSION)
        reason = ". Make sure you have permission to write to the specified file";
    ztcl_error_msg(interp, "ERROR: Can't create file: %s%s.", path.c_str(), reason.c_str());
    return TCL_ERROR;
}

int hob_report_missing_option(Tcl_Interp* interp, const char* option) {
    ztcl_error_msg(interp,
                   "ERROR: The \"-%s\" option is required but was not specified. Specify the required "
                   "option.",
                   option);
    return TCL_ERROR;
}

// Without an open project there is no flow to wait for, so this succeeds; commands that need a
// project have to check that themselves.
int hob_check_no_flow(Tcl_Interp* interp) {
    PROJ_PROJECT* project = PROJ_PROJECT::get_current();
    if (!project || !project->flow_is_active()) return TCL_OK;
    ztcl_error_msg(
        interp,
        "ERROR: Can't run Tcl command while a process is in progress: %s. To run the command, stop "
        "the compilation or simulation; or wait for the compilation or simulation to complete.",
        ztcl_get_last_command_name());
    return TCL_ERROR;
}

// Without a main window there is nothing to save, which counts as success. The second step, for
// the main window's own changes, isn't reached when the first one fails.
bool hob_save_documents() {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd(); // may be a tool itself
    if (!main) return true;
    // One that runs can't be saved, but needn't be when nothing has changed.
    return (!main->a_wnd_is_modified() || main->save_all_before_task()) &&
           (!main->isWindowModified() || main->save_modified(true));
}

HOB_FRAME_WND* hob_get_main_window(Tcl_Interp* interp) {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!main) ztcl_error_msg(interp, "ERROR: There is no main window.");
    return main;
}

// Tells the two failures apart: no open project, and a project without an active revision.
PROJ_REVISION* hob_get_active_revision(Tcl_Interp* interp) {
    PROJ_PROJECT* project = PROJ_PROJECT::get_current();
    if (!project) {
        hob_report_no_project(interp);
        return nullptr;
    }
    PROJ_REVISION* revision = project->get_active_revision_object();
    if (!revision)
        ztcl_error_msg(
            interp,
            "ERROR: Can't find active revision name. Make sure there is an open, active revision name.");
    return revision;
}

void hob_run_events() {
    // Needs a name to live until the events are through; a temporary would be destroyed before
    // they run, and their scripts could then change the command's result.
    const ZTCL_KEPT_RESULT kept;
    QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
}

void hob_set_result(Tcl_Interp* interp, const std::string& text) {
    ztcl_tcl_output(interp, text.c_str(), false);
}
