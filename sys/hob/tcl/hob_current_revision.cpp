/*
 * Makes a revision of the open project the current one, or finds that it already is and sees to
 * the project file only. In hob_set_current_revision the tests that can refuse the change come
 * first, then HOB_KSF_MODE is ended, a missing settings file is replaced, and last the switch is
 * made. through_project chooses between a switch by PROJ_PROJECT and one by the manager alone, and
 * the work after the switch differs accordingly. The other two public functions answer single
 * questions that commands can ask beforehand.
 */
#include "hob_current_revision.h"

#include "hob_command_support.h"
#include "hob_prj_ui_mgr.h"
#include "hob_process.h"
#include "hob_revision_guard.h"
#include "hob_zeb_status.h"

#include <kyo_proj.h>
#include <zyl_cfg_ini.h>
#include <zyl_gen.h>
#include <zyl_ntfq.h>
#include <zyl_ztcl.h>

namespace {

bool is_check_wanted(bool skip) {
    if (skip) return false;
    // Read once, at the first call that does not skip the check, and kept for the life of the
    // process. A later change of the setting has no effect.
    static const bool overwrite = cfg_is_on("force_overwrite_on_incompatible_database", false);
    return !overwrite;
}

int check_compatibility(Tcl_Interp* interp, const std::string& revision) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    std::string version;
    const PROJ_STATUS status =
        PROJ_PROJECT::check_database_and_setting_files(zeb_mgr->get_project_full_path(), &version, revision);
    // A database that is open elsewhere passes here, too. Any other status than these two refuses
    // the revision.
    if (status == PROJ_COMPATIBLE || status == PROJ_OPEN_ELSEWHERE) return TCL_OK;
    ztcl_error_msg(
        interp,
        "ERROR: Can't open revision: %s (project: %s). The revision is not compatible with the "
        "installed version of the Kettric II software. Opening the revision will overwrite the old "
        "revision database. If you wish to overwrite the old revision database, make sure to specify "
        "the -%s option.",
        revision.c_str(), zeb_mgr->get_project_name(), "force");
    return TCL_ERROR;
}

// A revision whose settings file is gone starts with new settings.
int repair_settings_file(Tcl_Interp* interp, const std::string& revision) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    const std::string file = zeb_mgr->get_project_path() + revision + ".ksf";
    // Only a file known to be missing is repaired.
    if (!FIO_FILE_SYSTEM::is_missing(file)) return TCL_OK;
    ztcl_print_msg("WARNING: Settings file is missing: %s. The revision starts with new settings.",
                   file.c_str());
    // The project still lists the revision at this point, so it is taken out first and then added
    // again, which gives it new settings.
    const int status = hob_report_zeb_status(
        interp, zeb_mgr->remove_revision_from_project(revision.c_str(), true), {.revision = revision});
    if (status != TCL_OK) return status;
    return hob_report_zeb_status(interp, zeb_mgr->add_revision_to_project(revision.c_str(), false, nullptr),
                                 {.revision = revision});
}

// The project may have been opened with another revision than the one that its file names first.
int keep_current_revision(Tcl_Interp* interp, const std::string& revision, bool through_project) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    const std::string current = zeb_mgr->get_active_revision_name();
    HOB_KSF_MODE& mode = HOB_KSF_MODE::get();
    // The mode may still belong to another revision. It is ended only then, and stays on if it is
    // for the current one already.
    if (mode.get_revision() != current && mode.end() != TCL_OK) return TCL_ERROR;
    std::string first;
    zeb_mgr->get_active_revision_for_project(zeb_mgr->get_project_path(), zeb_mgr->get_project_name(), "",
                                             &first);
    // Without through_project the project file is not to be touched, so a difference there does
    // not matter.
    if (!through_project || first == current) {
        ztcl_print_msg("WARNING: Revision is already the current revision: %s. No action is required.",
                       revision.c_str());
        return TCL_OK;
    }
    // For example, the file names r1 first but the project was opened with r2: asking for r2 then
    // sets it once more through the manager instead of just warning.
    if (zeb_mgr->set_active_revision_name(current.c_str(), true, true)) return TCL_OK;
    return hob_report_refusal(interp, zeb_mgr, {.revision = current});
}

} // namespace

int hob_check_revision_may_change(Tcl_Interp* interp) {
    // Both reasons to refuse leave a message, so callers return TCL_ERROR without adding one.
    if (hob_check_no_flow(interp) != TCL_OK) return TCL_ERROR;
    if (!HOB_PROCESS::is_any_running()) return TCL_OK;
    ztcl_error_msg(
        interp,
        "ERROR: Can't change the current revision while the logic analyzer is running: %s. Stop the "
        "acquisition, or wait for it to complete.",
        ztcl_get_last_command_name());
    return TCL_ERROR;
}

bool hob_is_current_revision(const std::string& revision) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    const char* current = zeb_mgr->get_active_revision_name();
    // Case is ignored only if the project has no revision of the name as typed. With Top current,
    // top means Top, unless the project includes a revision top as well.
    return revision == current || (gen_stricmp(revision.c_str(), current) == 0 &&
                                   !zeb_mgr->is_revision_included_in_project(revision.c_str()));
}

int hob_set_current_revision(Tcl_Interp* interp, const std::string& revision, bool through_project,
                             bool skip_compatibility_check) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    if (!zeb_mgr->is_project_open()) return hob_report_no_project(interp);
    zeb_mgr->take_over_project_file();
    // Comes before the test for running work, so asking for the current revision is not refused
    // because of it.
    if (hob_is_current_revision(revision)) return keep_current_revision(interp, revision, through_project);
    if (!zeb_mgr->is_revision_included_in_project(revision.c_str())) {
        ztcl_error_msg(interp,
                       "ERROR: Revision is not included in the current project: %s . Use the "
                       "\"create_revision\" command to create the revision.",
                       revision.c_str());
        return TCL_ERROR;
    }
    if (hob_check_revision_may_change(interp) != TCL_OK) return TCL_ERROR;
    // Has to come before the switch, as opening an incompatible revision overwrites its old
    // database.
    if (is_check_wanted(skip_compatibility_check) && check_compatibility(interp, revision) != TCL_OK)
        return TCL_ERROR;
    if (HOB_KSF_MODE::get().end() != TCL_OK) return TCL_ERROR; // what follows is for the new revision
    if (const int status = repair_settings_file(interp, revision); status != TCL_OK) return status;

    // Both ways end in one bool, so a refusal is reported alike below.
    const bool done = through_project ? PROJ_PROJECT::set_active_revision(revision) == PROJ_SUCCESS
                                      : zeb_mgr->set_active_revision_name(revision.c_str(), true, false);
    if (!done) return hob_report_refusal(interp, zeb_mgr, {.revision = revision});
    // The Tcl variable and the windows are brought up to date here only after a switch by the
    // manager alone. The other way has its device checked instead.
    if (!through_project) {
        ztcl_add_to_global_kettric_variable(interp, "settings", revision.c_str());
        ntfq_broadcast_notify(NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED); // windows show the current revision
    } else if (!HOB_PRJ_UI_MGR::get_prj_ui_mgr()->validate_family_and_device_settings()) {
        ztcl_print_msg("WARNING: Device of revision is not installed: %s. The project can't be opened with "
                       "this revision until it has another device.",
                       revision.c_str());
    }
    // A device that is not installed gives only a warning, since the revision is current by then.
    return TCL_OK;
}
