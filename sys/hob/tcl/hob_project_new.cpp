/*
 * Creates a project on disk, opens it and gives it a revision, a family and a device; with the
 * "overwrite" option it first clears the project that is already at that path. The command checks
 * the names, has the old project opened, its files handed to one HOB_KEPT_FILES object and the
 * project closed, and then creates and fills the new one. The helpers return a Tcl status and
 * report their own message, so a failing stage ends the command. The kept files are given up only
 * when the new project is complete, and the incremental databases of the old revisions are dealt
 * with last.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_debug.h"
#include "hob_kept_files.h"
#include "hob_prj_ui_mgr.h"
#include "hob_zeb_status.h"
#include "tool_functions.h"

#include <kyo_proj.h>
#include <vector>
#include <yux_dbm.h>
#include <zyl_cfg_ini.h>
#include <zyl_ztcl.h>

namespace {

int report_illegal_project(Tcl_Interp* interp, const std::string& project) {
    ztcl_error_msg(interp, "ERROR: Can't create project: %s. Specify a legal project name.", project.c_str());
    return TCL_ERROR;
}

int report_existing_project(Tcl_Interp* interp, const std::string& project) {
    ztcl_error_msg(interp,
                   "ERROR: Project already exists: %s. Specify a different project name or use the "
                   "\"-overwrite\" option.",
                   project.c_str());
    return TCL_ERROR;
}

int report_open_failed(Tcl_Interp* interp, const std::string& project) {
    ztcl_error_msg(interp, "ERROR: Can't open project: %s", project.c_str());
    return TCL_ERROR;
}

// --- the project that is overwritten ---

// Closes a project whose files are gone.
bool close_without_writing() {
    // The previous mode is put back even when the close fails, so a caller that was in transient
    // mode already stays in it.
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    const bool is_transient = zeb_mgr->is_in_transient_assignments_mode();
    zeb_mgr->set_transient_assignments_mode(true);
    const bool is_closed = HOB_PRJ_UI_MGR::get_prj_ui_mgr()->close_project_action();
    zeb_mgr->set_transient_assignments_mode(is_transient);
    return is_closed;
}

// The settings file and the compiled database of a revision of the open project, unless another project in
// the folder has it, too.
int clear_revision(Tcl_Interp* interp, const std::string& revision, HOB_KEPT_FILES* old) {
    // A shared revision counts as done: its settings and database stay for the other project and
    // the overwrite goes on.
    if (!PROJ_PROJECT::find_sharing_project(revision).empty()) return TCL_OK;
    // Folder and name are joined without a separator, so the folder has to end in one: "/p/" and
    // "top" give "/p/top.ksf".
    const std::string settings = hob_get_zeb_manager()->get_project_path() + revision + ".ksf";
    hob_debug_printf("Removing %s", settings.c_str());
    if (!old->keep(settings)) {
        ztcl_error_msg(interp,
                       "ERROR: Can't remove Kettric II Settings File: %s. Make sure the file is writeable.",
                       settings.c_str());
        return TCL_ERROR;
    }
    // From here on nothing changes the status: only the settings file can stop the overwrite, not
    // a database file that can't be kept.
    const std::string database = HOB_PRJ_UI_MGR::get_prj_ui_mgr()->get_db_dirpath();
    for (const std::string& file : DBM_INFO::get_files(revision, database))
        old->keep(database + file);
    return TCL_OK;
}

// Makes room for a new project. The old one is open meanwhile, so that another process that uses it is
// noticed.
int clear_project(Tcl_Interp* interp, const std::string& name, const std::string& project,
                  std::vector<std::string>* revisions, HOB_KEPT_FILES* old) {
    HOB_PRJ_UI_MGR* ui = HOB_PRJ_UI_MGR::get_prj_ui_mgr();
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    if (!ui->open_project(project, "")) {
        report_open_failed(interp, name);
        return report_existing_project(interp, name);
    }
    // Read while the old project is open, since the list also serves the caller after that project
    // is gone.
    zeb_mgr->get_list_of_revisions_for_project(revisions);
    // The names come from the project file and may point anywhere.
    std::erase_if(*revisions, [](const std::string& revision) {
        return PROJ_PROJECT::contains_illegal_characters(revision);
    });
    hob_debug_printf("Removing %s", zeb_mgr->get_project_full_path());
    // The project file goes first; when it can't be kept, no revision is touched. In the loop
    // below, the first failing revision keeps the later ones from being cleared.
    int status = old->keep(zeb_mgr->get_project_full_path()) ? TCL_OK : report_existing_project(interp, name);
    for (const std::string& revision : *revisions)
        if (status == TCL_OK) status = clear_revision(interp, revision, old);
    // The close is tried even after a failure, so the old project doesn't stay open. A failing
    // close replaces the earlier status with its own error.
    if (close_without_writing()) return status;
    ztcl_error_msg(interp, "ERROR: Can't close project: %s", name.c_str());
    return TCL_ERROR;
}

// --- the new one ---

int create_revision(Tcl_Interp* interp, const std::string& given_revision) {
    HOB_PRJ_UI_MGR* ui = HOB_PRJ_UI_MGR::get_prj_ui_mgr();
    // Without a given name the revision is called like the project, which matches the settings
    // path that create_project derives.
    const std::string revision = given_revision.empty() ? ui->get_project_name() : given_revision;
    // A revision that exists by now, such as one made along with the project files, is used as it
    // is.
    if (!ui->revision_exists(revision) && ui->create_revision(revision) != PROJ_SUCCESS) {
        ztcl_error_msg(interp,
                       "ERROR: Can't create revision: %s. Specify a legal revision name using the \"-%s\" "
                       "option.",
                       revision.c_str(), "revision");
        return TCL_ERROR;
    }
    // Has to happen before write_device, whose assignments name no revision.
    if (PROJ_PROJECT::set_active_revision(revision) == PROJ_SUCCESS) return TCL_OK;
    return hob_report_refusal(interp, hob_get_zeb_manager(), {.revision = revision});
}

int write_assignment(Tcl_Interp* interp, ZEB_VARIABLE_TYPE_ENUM type, const char* value) {
    // An empty value stands for an option that wasn't given; nothing is written and that is a
    // success.
    if (!*value) return TCL_OK;
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(type);
    request.set_value_string(value);
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    if (zeb_mgr->set_global_assignment(&request)) return TCL_OK;
    return hob_report_refusal(
        interp, zeb_mgr, {.name = zeb_get_variable_user_name(type), .value = value, .variable_type = type});
}

int write_device(Tcl_Interp* interp, const char* family, const char* device) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    // One lock spans both assignments, and a refused lock means that neither is tried.
    ZEB_WRITE_LOCK lock(zeb_mgr);
    if (!lock) return hob_report_refusal(interp, zeb_mgr, {});
    int status = write_assignment(interp, ZEB_VARIABLE_FAMILY, family);
    // The device is tried even when the family was refused, so one run reports both. Either
    // refusal makes the status an error.
    if (write_assignment(interp, ZEB_VARIABLE_DEVICE, device) != TCL_OK) status = TCL_ERROR;
    // Released by hand after a success, because a release that fails has to become the status of
    // the command.
    if (status == TCL_OK && !lock.release()) status = hob_report_refusal(interp, zeb_mgr, {});
    return status;
}

int create_files(Tcl_Interp* interp, const std::string& name, const std::string& project,
                 const std::string& revision, bool with_revision) {
    switch (PROJ_PROJECT::create(project, revision, with_revision)) {
    case PROJ_SUCCESS:
        return TCL_OK;
    case PROJ_ILLEGAL_REVISION_NAME:
        return hob_report_illegal_revision(interp, revision);
    case PROJ_ACCESS_DENIED:
        return hob_report_unwritable_file(interp, PROJ_PROJECT::to_project_file(project).fullpath());
    // Any other reason is blamed on the project name, shown as the user typed it and not as the
    // absolute path.
    default:
        return report_illegal_project(interp, name);
    }
}

int create_project(Tcl_Interp* interp, const ZTCL_ARGS& args, const std::string& project,
                   const std::string& revision) {
    const std::string name = args.get_one_arg_pos_option();
    const bool with_revision = !args.get_no_arg_option("no_cmp"_option);
    const FIO_PATH file = PROJ_PROJECT::to_project_file(project);
    // For the project "/p/top" this is "/p/top.ksf" without a revision and "/p/fast.ksf" with the
    // revision "fast".
    const std::string settings = file.full_directory() + (revision.empty() ? file.base() : revision) + ".ksf";
    // Has to be noted before the files are created. Afterwards a settings file of the user
    // couldn't be told from a new one, and the clean-up at the end would delete it.
    const bool has_settings = FIO_FILE_SYSTEM::exists(settings);
    int status = create_files(interp, name, project, revision, with_revision);
    if (status != TCL_OK) return status;
    if (with_revision && has_settings) hob_warn_of_old_settings(settings);

    // With "no_cmp" the work ends after this open: neither a revision nor a device is written.
    if (PROJ_PROJECT::open(project, revision, false) != PROJ_SUCCESS)
        status = report_open_failed(interp, name);
    else if (with_revision)
        status = create_revision(interp, revision);
    if (status == TCL_OK && with_revision)
        status = write_device(interp, args.get_one_arg_option("family"_option),
                              args.get_one_arg_option("device"_option));
    if (status == TCL_OK) return status;
    // The next try needs the place.
    if (file == FIO_PATH(hob_get_zeb_manager()->get_project_full_path())) close_without_writing();
    FIO_FILE_SYSTEM::remove_if_exists(file);
    if (with_revision && !has_settings) FIO_FILE_SYSTEM::remove_if_exists(settings);
    return status;
}

} // namespace

int hob_cmd_project_new(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const std::string name = args.get_one_arg_pos_option();
    std::string revision = args.get_one_arg_option("revision"_option);
    // "revision" wins when both options are given.
    if (revision.empty()) revision = args.get_one_arg_option("cmp"_option);

    // Names are checked before the old project goes.
    FIO_PATH path = name;
    // Only the last part of the path is checked, not the folders before it.
    if (PROJ_PROJECT::contains_illegal_characters(path.base())) return report_illegal_project(interp, name);
    if (!revision.empty() && PROJ_PROJECT::contains_illegal_characters(revision))
        return hob_report_illegal_revision(interp, revision);
    path.become_absolute(); // opening a project changes the current directory
    const std::string project = path.fullpath();

    // Lives until the command returns, so each failure below leaves with the old files still kept
    // and not given up.
    HOB_KEPT_FILES old(path.full_directory(), path.base() + ".old");
    std::vector<std::string> old_revisions;
    if (args.get_no_arg_option("overwrite"_option) && PROJ_PROJECT::exists(project) &&
        clear_project(interp, name, project, &old_revisions, &old) != TCL_OK)
        return TCL_ERROR;
    // Catches a project that exists without the "overwrite" option as well as one that is still
    // there after the clearing.
    if (PROJ_PROJECT::exists(project)) return report_existing_project(interp, name);
    if (const int status = create_project(interp, args, project, revision); status != TCL_OK) return status;
    old.give_up();
    // On unless the ini file says otherwise. The list is empty when nothing was overwritten, and
    // the result of the tool doesn't change the status.
    if (cfg_is_on("kic_clear_incremental_db", true))
        for (const std::string& old_revision : old_revisions)
            hob_call_tool(KTK_DELETE_INCREMENTAL_DB, old_revision.c_str());
    return TCL_OK;
}
