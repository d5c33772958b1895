/*
 * Runs a list of assignment commands inside one settings-file mode and closes the project at the
 * program's end. The command splits its argument into commands, starts the mode unless it is
 * already on, and hands the commands to run_command until one fails. has_run links the two entry
 * points: the first sets it, and hob_close_project_of_batch reads and clears it.
 */
#include "hob_assignment_batch.h"

#include "hob_command_support.h"
#include "hob_commands.h"
#include "hob_prj_ui_mgr.h"
#include "hob_revision_guard.h"

#include <set>
#include <vector>
#include <zyl_ztcl.h>

static bool has_run = false;

// Runs a command of a batch. Its words are what the list says: nothing in them is evaluated.
static int run_command(Tcl_Interp* interp, const std::string& text) {
    static const std::set<std::string> commands = {
        "assignment_group",         "remove_all_global_assignments", "remove_all_instance_assignments",
        "remove_all_parameters",    "set_global_assignment",         "set_instance_assignment",
        "set_io_assignment",        "set_location_assignment",       "set_parameter",
        "set_power_file_assignment"};
    std::vector<std::string> words;
    if (ztcl_split_list(interp, text, &words) != TCL_OK) return TCL_ERROR;
    if (words.empty()) return TCL_OK;
    // Merging the words again quotes them, so a word such as [exit] reaches the command as plain
    // text.
    if (commands.count(words.front()) != 0) return ztcl_tcl_eval(interp, ztcl_merge_words(words).c_str());
    ztcl_error_msg(interp,
                   "ERROR: Unsupported Tcl command: %s. Specify one of the supported Tcl commands listed in "
                   "the help description for \"%s -h\".",
                   words.front().c_str(), "execute_assignment_batch");
    return TCL_ERROR;
}

int hob_cmd_execute_assignment_batch(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    std::vector<std::string> commands;
    if (ztcl_split_list(interp, args.get_one_arg_pos_option(), &commands) != TCL_OK) return TCL_ERROR;
    // Set before the mode starts, so a batch that fails also leads to the closing step.
    has_run = true;
    HOB_KSF_MODE& mode = HOB_KSF_MODE::get();
    // A mode that was already on belongs to the caller, so it is neither started nor ended here.
    const bool was_on = mode.is_on();
    int status = was_on ? TCL_OK : mode.start(interp, "", "", "");
    for (auto command = commands.begin(); command != commands.end() && status == TCL_OK; ++command) {
        Tcl_ResetResult(interp);
        status = run_command(interp, *command);
    }
    // Copied before the reset and before mode.end(), because both can replace the interpreter's
    // result that holds the error text.
    const std::string message = status == TCL_OK ? "" : Tcl_GetStringResult(interp);
    Tcl_ResetResult(interp);
    const int end_status = was_on ? TCL_OK : mode.end();
    if (status == TCL_OK) return end_status;
    hob_set_result(interp, message);
    return status;
}

void hob_close_project_of_batch() {
    HOB_PRJ_UI_MGR* mgr = has_run ? HOB_PRJ_UI_MGR::get_prj_ui_mgr() : nullptr;
    has_run = false;
    if (mgr && mgr->project_is_open()) mgr->close_project_action();
}
