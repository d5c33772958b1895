#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_debug.h"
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

void remove_file(const std::string& path) {
    if (!FIO_FILE_SYSTEM::exists(path)) return;
    hob_debug_printf("Removing %s", path.c_str());
    FIO_FILE_SYSTEM::remove(path);
}

// The settings file and the databases of a revision of the open project.
int remove_revision(Tcl_Interp* interp, const std::string& revision) {
    const std::string settings = hob_get_zeb_manager()->get_project_path() + revision + ".ksf";
    remove_file(settings);
    if (FIO_FILE_SYSTEM::exists(settings)) {
        ztcl_error_msg(interp,
                       "ERROR: Can't remove Kettric II Settings File: %s. Make sure the file is writeable.",
                       settings.c_str());
        return TCL_ERROR;
    }
    const std::string database = HOB_PRJ_UI_MGR::get_prj_ui_mgr()->get_db_dirpath();
    DBM_INFO::delete_revision(revision.c_str(), database.c_str(), false, nullptr, nullptr);
    if (cfg_is_on("kic_clear_incremental_db", true))
        hob_call_tool(KTK_DELETE_INCREMENTAL_DB, revision.c_str());
    return TCL_OK;
}

// Removes the project's files. It is open meanwhile, so that another process that uses it is noticed.
int remove_project(Tcl_Interp* interp, const std::string& name, const std::string& project) {
    HOB_PRJ_UI_MGR* ui = HOB_PRJ_UI_MGR::get_prj_ui_mgr();
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    if (!ui->open_project(project, "")) {
        report_open_failed(interp, name);
        return report_existing_project(interp, name);
    }
    zeb_mgr->set_transient_assignments_mode(true); // closing it must not write the files again
    std::vector<std::string> revisions;
    zeb_mgr->get_list_of_revisions_for_project(&revisions);
    remove_file(zeb_mgr->get_project_full_path());
    int status = TCL_OK;
    for (const std::string& revision : revisions)
        // The name comes from the project file and may point anywhere.
        if (status == TCL_OK && !PROJ_PROJECT::contains_illegal_characters(revision))
            status = remove_revision(interp, revision);
    if (ui->close_project_action()) return status;
    zeb_mgr->set_transient_assignments_mode(false);
    ztcl_error_msg(interp, "ERROR: Can't close project: %s", name.c_str());
    return TCL_ERROR;
}

// --- the new one ---

int create_revision(Tcl_Interp* interp, const std::string& given_revision) {
    HOB_PRJ_UI_MGR* ui = HOB_PRJ_UI_MGR::get_prj_ui_mgr();
    const std::string revision = given_revision.empty() ? ui->get_project_name() : given_revision;
    if (!ui->revision_exists(revision) && ui->create_revision(revision) != PROJ_SUCCESS) {
        ztcl_error_msg(interp,
                       "ERROR: Can't create revision: %s. Specify a legal revision name using the \"-%s\" "
                       "option.",
                       revision.c_str(), "revision");
        return TCL_ERROR;
    }
    if (PROJ_PROJECT::set_active_revision(revision) == PROJ_SUCCESS) return TCL_OK;
    return hob_report_refusal(interp, hob_get_zeb_manager(), {.revision = revision});
}

int write_assignment(Tcl_Interp* interp, ZEB_VARIABLE_TYPE_ENUM type, const char* value) {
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
    if (!zeb_mgr->write_lock(false)) return hob_report_refusal(interp, zeb_mgr, {});
    int status = write_assignment(interp, ZEB_VARIABLE_FAMILY, family);
    if (write_assignment(interp, ZEB_VARIABLE_DEVICE, device) != TCL_OK) status = TCL_ERROR;
    if (!zeb_mgr->commit_files_to_disk(true, false)) status = hob_report_refusal(interp, zeb_mgr, {});
    zeb_mgr->write_unlock(true);
    return status;
}

int create_project(Tcl_Interp* interp, const std::string& name, const std::string& project,
                   const std::string& revision, bool with_revision) {
    switch (PROJ_PROJECT::create(project, revision, with_revision)) {
    case PROJ_SUCCESS:
        break;
    case PROJ_ILLEGAL_REVISION_NAME:
        return hob_report_illegal_revision(interp, revision);
    default:
        return report_illegal_project(interp, name);
    }
    return PROJ_PROJECT::open(project, revision, false) == PROJ_SUCCESS ? TCL_OK
                                                                        : report_open_failed(interp, name);
}

} // namespace

int hob_cmd_project_new(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const std::string name = args.get_one_arg_pos_option();
    std::string revision = args.get_one_arg_option("revision"_option);
    if (revision.empty()) revision = args.get_one_arg_option("cmp"_option);
    const bool with_revision = !args.get_no_arg_option("no_cmp"_option);

    // Names are checked before the old project goes.
    FIO_PATH path = name;
    if (PROJ_PROJECT::contains_illegal_characters(path.base())) return report_illegal_project(interp, name);
    if (!revision.empty() && PROJ_PROJECT::contains_illegal_characters(revision))
        return hob_report_illegal_revision(interp, revision);
    path.become_absolute(); // opening a project changes the current directory
    const std::string project = path.fullpath();
    if (args.get_no_arg_option("overwrite"_option) && PROJ_PROJECT::exists(project) &&
        remove_project(interp, name, project) != TCL_OK)
        return PROJ_PROJECT::exists(project) ? TCL_ERROR : report_illegal_project(interp, name);
    if (PROJ_PROJECT::exists(project)) return report_existing_project(interp, name);

    int status = create_project(interp, name, project, revision, with_revision);
    if (status != TCL_OK || !with_revision) return status;
    status = create_revision(interp, revision);
    return status == TCL_OK ? write_device(interp, args.get_one_arg_option("family"_option),
                                           args.get_one_arg_option("device"_option))
                            : status;
}
