#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_current_revision.h"
#include "hob_prj_ui_mgr.h"
#include "hob_revision_guard.h"
#include "hob_zeb_status.h"
#include "tool_functions.h"

#include <kyo_proj.h>
#include <zyl_gen.h>
#include <zyl_ztcl.h>

// The open project, and its revisions as the older commands name them.

int hob_cmd_project_open(Tcl_Interp*, const ZTCL_ARGS& args) {
    return HOB_PRJ_UI_MGR::get_prj_ui_mgr()->open_project(args.get_one_arg_pos_option(),
                                                          args.get_one_arg_option("revision"_option))
               ? TCL_OK
               : TCL_ERROR;
}

int hob_cmd_project_close(Tcl_Interp* interp, const ZTCL_ARGS&) {
    if (!hob_get_zeb_manager()->is_project_open()) return hob_report_no_project(interp);
    return HOB_PRJ_UI_MGR::get_prj_ui_mgr()->close_project_action() ? TCL_OK : TCL_ERROR;
}

int hob_cmd_is_project_open(Tcl_Interp* interp, const ZTCL_ARGS&) {
    hob_set_result(interp, HOB_PRJ_UI_MGR::get_prj_ui_mgr()->project_is_open() ? "1" : "0");
    return TCL_OK;
}

int hob_cmd_project_exists(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    hob_set_result(interp, PROJ_PROJECT::exists(args.get_one_arg_pos_option()) ? "1" : "0");
    return TCL_OK;
}

int hob_cmd_add_to_recent_projects(Tcl_Interp*, const ZTCL_ARGS&) {
    return TCL_OK; // opening a project does it
}

int hob_cmd_get_project_directory(Tcl_Interp* interp, const ZTCL_ARGS&) {
    const ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    if (!zeb_mgr->is_project_open()) return hob_report_no_project(interp);
    hob_set_result(interp, zeb_mgr->get_project_path());
    return TCL_OK;
}

int hob_cmd_resolve_file_path(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (!hob_get_active_revision(interp)) return TCL_ERROR;
    const char* name = args.get_one_arg_pos_option();
    const FIO_PATH found = gen_find_file(name);
    hob_set_result(interp, found.empty() ? name : found.fullpath());
    return TCL_OK;
}

// --- revisions by their old kinds ---

int hob_cmd_set_project_settings(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (!PROJ_PROJECT::get_current()) return hob_report_no_project(interp);
    for (const int option : {"swb"_option, "sim"_option, "cmp"_option}) {
        const char* revision = args.get_one_arg_option(option);
        if (*revision && hob_set_current_revision(interp, revision, true, true) != TCL_OK) return TCL_ERROR;
    }
    return TCL_OK;
}

int hob_cmd_get_project_settings(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (!PROJ_PROJECT::get_current()) return hob_report_no_project(interp);
    if (!args.get_no_arg_option("cmp"_option)) {
        hob_set_result(interp, hob_get_zeb_manager()->get_active_revision_name());
        return TCL_OK;
    }
    PROJ_REVISION* revision = hob_get_active_revision(interp);
    if (!revision) return TCL_ERROR;
    hob_set_result(interp, revision->get_revision_name());
    return TCL_OK;
}

int hob_cmd_project_settings_exist(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    PROJ_PROJECT* project = PROJ_PROJECT::get_current();
    if (!project) return hob_report_no_project(interp);
    for (const int option : {"cmp"_option, "sim"_option, "swb"_option})
        if (const char* revision = args.get_one_arg_option(option); *revision)
            Tcl_AppendResult(interp, project->has_revision(revision) ? "1" : "0", nullptr);
    return TCL_OK;
}

int hob_cmd_set_ksf_mode(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    HOB_KSF_MODE& mode = HOB_KSF_MODE::get();
    const int status = mode.end();
    if (!hob_get_zeb_manager()->is_project_open()) return hob_report_no_project(interp);
    if (status != TCL_OK || !args.get_no_arg_option("start"_option)) return status;
    return mode.start(interp, args.get_one_arg_option("revision"_option),
                      args.get_one_arg_option("kip"_option), args.get_one_arg_option("sip"_option));
}
