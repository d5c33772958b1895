/*
 * Carries out the Tcl commands that list, switch, look up and delete the revisions of a project,
 * and those that open and close a revision beside the current one. The two query commands share
 * list_revisions and differ only in whether they return its first entry or all of them. Most of
 * the work is done by the settings manager, whose refusals become Tcl errors through the shared
 * report functions. A side revision stays retained from the open command to the close command, so
 * the two belong together.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_current_revision.h"
#include "hob_zeb_status.h"

#include <kyo_flow.h>
#include <kyo_proj.h>
#include <vector>
#include <zyl_ztcl.h>

// The revisions of a project.

int hob_cmd_set_current_revision(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    // The third argument is true unless "no_kpf_update" is given; the option switches a default
    // off.
    return hob_set_current_revision(interp, args.get_one_arg_pos_option(),
                                    !args.get_no_arg_option("no_kpf_update"_option),
                                    args.get_no_arg_option("force"_option));
}

// The revisions of the named project, or of the open one for an empty name; the current revision comes first.
static int list_revisions(Tcl_Interp* interp, const std::string& project,
                          std::vector<std::string>& revisions) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    // An empty name relies on the open project; a false result is reported as no project being
    // open.
    if (project.empty()) {
        if (zeb_mgr->get_list_of_revisions_for_project(&revisions)) return TCL_OK;
        ztcl_error_msg(interp,
                       "ERROR: Project name was not specified or open project does not exist. Open an "
                       "existing project or specify the project name.");
        return TCL_ERROR;
    }
    if (PROJ_PROJECT::exists(project)) {
        // The name may come without its extension or folder form, so the manager gets the full
        // path of the project file derived from it.
        const FIO_PATH file = PROJ_PROJECT::to_project_file(project);
        zeb_mgr->get_list_of_revisions_for_project(file.fullpath().c_str(), &revisions);
        return TCL_OK;
    }
    ztcl_error_msg(interp,
                   "ERROR: Project does not exist or has illegal name characters: %s. Specify a legal "
                   "project name.",
                   project.c_str());
    return TCL_ERROR;
}

int hob_cmd_get_current_revision(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    std::vector<std::string> revisions;
    const int status = list_revisions(interp, args.get_one_arg_pos_option(), revisions);
    // The order of the list matters here, as its first entry is taken for the current revision.
    // With an empty list the result is an empty string, since front() would be undefined.
    if (status == TCL_OK) hob_set_result(interp, revisions.empty() ? "" : revisions.front());
    return status;
}

int hob_cmd_get_project_revisions(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    std::vector<std::string> revisions;
    const int status = list_revisions(interp, args.get_one_arg_pos_option(), revisions);
    if (status == TCL_OK) hob_set_result(interp, ztcl_merge_words(revisions));
    return status;
}

int hob_cmd_delete_revision(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const std::string revision = args.get_one_arg_pos_option();
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    if (!zeb_mgr->is_project_open()) return hob_report_no_project(interp);
    // Comes before the checks, which would otherwise judge by a revision list that another process
    // may have changed.
    zeb_mgr->take_over_project_file();
    if (hob_is_current_revision(revision)) {
        ztcl_error_msg(interp,
                       "ERROR: Can't delete the current revision: %s. Specify a different revision name.",
                       revision.c_str());
        return TCL_ERROR;
    }
    if (!zeb_mgr->is_revision_included_in_project(revision.c_str())) {
        ztcl_error_msg(
            interp,
            "ERROR: Can't delete revision  because it is not included in the current project: %s . "
            "Specify a revision name that is included in the project.",
            revision.c_str());
        return TCL_ERROR;
    }
    // A running process still works with the revision's settings, so the deletion is refused and
    // nothing is stopped here.
    if (revision == flow_get_revision()) {
        ztcl_error_msg(interp,
                       "ERROR: Can't delete revision while a process is in progress for it: %s. Stop the "
                       "process, or wait for it to complete.",
                       revision.c_str());
        return TCL_ERROR;
    }
    bool delete_file = !args.get_no_arg_option("keep_ksf"_option);
    // The lookup runs in any case, but the warning appears only when the file was going to be
    // deleted. With "keep_ksf" the file stays anyway and there is nothing to tell.
    if (const std::string sharing = PROJ_PROJECT::find_sharing_project(revision);
        delete_file && !sharing.empty()) {
        ztcl_print_msg("WARNING: The settings of revision %s stay for the project %s, which has it, too.",
                       revision.c_str(), sharing.c_str());
        delete_file = false;
    }
    // The revision leaves the project either way; delete_file decides only about its settings
    // file.
    return hob_report_zeb_status(interp, zeb_mgr->remove_revision_from_project(revision.c_str(), delete_file),
                                 {.revision = revision});
}

int hob_cmd_revision_exists(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    std::string project = args.get_one_arg_option("project"_option);
    std::string revision = args.get_one_arg_pos_option();
    // Both words are transformed before they are merged into the command. The answer and the
    // status are those of the internal Tcl command, which also has to deal with an empty project
    // name.
    ztcl_transform_string(&project);
    ztcl_transform_string(&revision);
    return ztcl_tcl_eval(interp, ztcl_merge_words({"revision_exists_internal", project, revision}).c_str());
}

// --- revisions beside the current one ---

// The checks that both commands begin with.
static int check_side_revision(Tcl_Interp* interp, const char* revision) {
    // Returns a Tcl status with the message already set, so the callers just pass a failure on.
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    if (!zeb_mgr->is_project_open()) return hob_report_no_project(interp);
    return zeb_mgr->is_revision_included_in_project(revision) ? TCL_OK
                                                              : hob_report_not_included(interp, revision);
}

int hob_cmd_open_side_revision(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* revision = args.get_one_arg_pos_option();
    if (const int status = check_side_revision(interp, revision); status != TCL_OK) return status;
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    // Spans the loading and the retaining, so that no other writer comes between the two.
    ZEB_WRITE_LOCK lock(zeb_mgr);
    if (!lock) return hob_report_refusal(interp, zeb_mgr, {.revision = revision});
    // Loading comes first, because the manager that is retained below belongs to a loaded
    // revision.
    int status = hob_report_zeb_status(interp, zeb_mgr->load_side_revision_if_needed(revision),
                                       {.revision = revision});
    if (status == TCL_OK) {
        // The pointer itself isn't used. What counts is the retain, which
        // hob_cmd_close_side_revision undoes by the name of the revision.
        ZEB_REVISION_MANAGER* side = nullptr; // held until the revision is closed
        status = hob_report_zeb_status(interp, zeb_mgr->retain_side_manager(revision, &side),
                                       {.revision = revision});
    }
    // As the left operand, the release runs after a failure, too. Its own failure is reported only
    // when nothing failed before: if the loading was refused, that message stays.
    if (!lock.release() && status == TCL_OK)
        status = hob_report_refusal(interp, zeb_mgr, {.revision = revision});
    return status;
}

int hob_cmd_close_side_revision(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* revision = args.get_one_arg_pos_option();
    if (const int status = check_side_revision(interp, revision); status != TCL_OK) return status;
    // Gives back what hob_cmd_open_side_revision retained; the revision remains part of the
    // project.
    return hob_report_zeb_status(interp, hob_get_zeb_manager()->release_side_manager(revision),
                                 {.revision = revision});
}
