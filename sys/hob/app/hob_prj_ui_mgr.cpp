#include "hob_prj_ui_mgr.h"

#include "hob_app.h"
#include "hob_frame_wnd.h"
#include "hob_project.h"

#include <algorithm>
#include <kyo_proj.h>
#include <yux_zeb.h>
#include <zyl_msg.h>
#include <zyl_ver.h>

// Facts of the open project, its revisions and its windows.

HOB_PRJ_UI_MGR* HOB_PRJ_UI_MGR::get_prj_ui_mgr() {
    HOB_APP* app = hob_get_app();
    if (!app) MSG_INTERNAL_ERROR("no app", "HOB");
    return app->get_prj_ui_mgr();
}

bool HOB_PRJ_UI_MGR::project_is_open() const {
    return hob_project_is_open();
}

void HOB_PRJ_UI_MGR::save_project_action() {
    if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) main->save_all_action();
}

bool HOB_PRJ_UI_MGR::close_project_action() {
    return hob_close_project();
}

bool HOB_PRJ_UI_MGR::exists(const std::string&) {
    return false;
}

bool HOB_PRJ_UI_MGR::revision_exists(const std::string& revision) {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    return project && project->has_revision(revision);
}

PROJ_STATUS HOB_PRJ_UI_MGR::create_revision(const std::string& revision) {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    return project ? project->add_revision(revision) : PROJ_NO_PROJECT;
}

PROJ_REVISION* HOB_PRJ_UI_MGR::get_active_revision() {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    return project ? project->get_active_revision_object() : nullptr;
}

std::string HOB_PRJ_UI_MGR::get_project_directory() {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    return project ? project->get_directory() : std::string();
}

std::string HOB_PRJ_UI_MGR::get_project_name() {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    return project ? project->get_name() : std::string();
}

std::string HOB_PRJ_UI_MGR::get_revision_name() {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    return project ? project->get_revision() : std::string();
}

std::string HOB_PRJ_UI_MGR::get_db_dirpath() {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    return project ? project->get_database_directory() : std::string();
}

bool HOB_PRJ_UI_MGR::open_companion_revision() {
    ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    MSG_CHECK(zeb_mgr != NULL, "HOB");
    const std::string project_file = zeb_mgr->get_project_full_path();
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    const HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    if (!project || !main || !main->can_start_flow() ||
        project->check_ready_to_switch(true, true, true, false) != 0 || !zeb_mgr->is_project_open())
        return false;
    std::string revision;
    {
        const ZEB_READ_LOCK lock(zeb_mgr);
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(ZEB_VARIABLE_COMPANION_REVISION);
        const char* value = lock ? zeb_mgr->get_global_assignment(&request) : nullptr;
        if (!value) return false;
        revision = value;
    }
    return open_project(project_file, revision);
}

bool HOB_PRJ_UI_MGR::is_support_xnr_netlist_generation() {
    static constexpr int FAMILIES[] = {6, 11, 15, 34, 35, 36, 37, 38, 39, 40, 46, 47, 52, 53, 56};
    ZEB_MANAGER* manager = ZEB_MANAGER::get_zeb_manager();
    if (!manager) MSG_INTERNAL_ERROR("no zeb mgr", "HOB");
    const ZEB_READ_LOCK lock(manager);
    return lock && std::ranges::find(FAMILIES, manager->get_project_family_enum()) != std::end(FAMILIES);
}

bool HOB_PRJ_UI_MGR::close_windows_by_clsid(const GUID& clsid) {
    HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    return main && main->close_all_windows(clsid);
}

std::string HOB_PRJ_UI_MGR::get_ver_from_db_text(const std::string& version) const {
    return version.empty() ? "a different version of the Kettric II software"
                           : std::string(ver_get_vandrel_product_name()) + " " + version;
}
