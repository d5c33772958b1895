#include "hob_frame_mgr.h"
#include "hob_messages.h"
#include "hob_project.h"
#include "hob_tool.h"
#include "hob_tools_menu.h"

#include <kyo_proj.h>
#include <yux_zeb.h>
#include <zyl_gen.h>

// The entries of the Tools menu that open a file: the project's own for that tool, or an advisor's.

namespace {

void open_file(const FIO_PATH& path) {
    HOB_FRAME_MGR::get_frame_mgr()->open_file(QString::fromStdString(path.fullpath()), false, false, true);
}

// The file of the open project that a switch turns on; empty while it is off.
std::string get_enabled_file(ZEB_VARIABLE_TYPE_ENUM enabled, ZEB_VARIABLE_TYPE_ENUM file) {
    if (!hob_project_is_open()) return {};
    ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    if (!zeb_mgr) MSG_INTERNAL_ERROR("no zeb mgr", "HOB");
    const ZEB_READ_LOCK lock(zeb_mgr);
    if (!lock) return {};
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(enabled);
    if (!zeb_mgr->get_bool_assignment(&request)) return {};
    request.set_variable_type(file);
    const char* path = zeb_mgr->get_global_assignment(&request);
    return path ? path : "";
}

void open_enabled_file(ZEB_VARIABLE_TYPE_ENUM enabled, ZEB_VARIABLE_TYPE_ENUM file, const GUID& clsid) {
    const std::string path = get_enabled_file(enabled, file);
    if (path.empty())
        hob_create_new_frame_wnd_by_clsid(clsid, false);
    else
        open_file(path);
}

// What the open project's revision can be programmed with: a device chain, else a programming file.
FIO_PATH find_programming_file() {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    if (!project) MSG_INTERNAL_ERROR("no prj", "HOB");
    for (const FIO_EXTENSION_TYPE type :
         {FIO_EXTENSION_TYPE_DEVICE_CHAIN, FIO_EXTENSION_TYPE_SOF, FIO_EXTENSION_TYPE_POF}) {
        FIO_PATH path = gen_get_project_output_directory();
        path.filename(project->get_revision() + fio_get_extension_string(type));
        if (FIO_FILE_SYSTEM::exists(path)) return path;
    }
    return {};
}

} // namespace

void HOB_TOOLS_MENU::breq_action() {
    const std::string session = get_enabled_file(ZEB_VARIABLE_ENABLE_ANALYZER, ZEB_VARIABLE_ANALYZER_FILE);
    // Somebody may have moved it, or a script is about to make it.
    if (!session.empty() && !FIO_FILE_SYSTEM::exists(session) &&
        !HOB_FRAME_MGR::get_frame_mgr()->find_open_file(QString::fromStdString(session), false))
        hob_prompt(hob_msg_ohob_session_missing(session.c_str()));
    open_enabled_file(ZEB_VARIABLE_ENABLE_ANALYZER, ZEB_VARIABLE_ANALYZER_FILE, MIV_CLSID_BRE_DEFAULT_DOC);
}

void HOB_TOOLS_MENU::zevq_action() {
    open_enabled_file(ZEB_VARIABLE_ENABLE_TRIGGER_CONTROLLER, ZEB_VARIABLE_TRIGGER_CONTROLLER_FILE,
                      MIV_CLSID_ZEV_DEFAULT_DOC);
}

void HOB_TOOLS_MENU::programmer_action() {
    const FIO_PATH path = hob_project_is_open() ? find_programming_file() : FIO_PATH();
    if (path.empty())
        hob_create_new_frame_wnd_by_file_type(FIO_FILE_TYPE_DEVICE_CHAIN, false);
    else
        open_file(path);
}

void HOB_TOOLS_MENU::open_advisor(const char* table, const char* name) {
    const FIO_PATH path = gen_get_oaw_filename(table);
    if (FIO_FILE_SYSTEM::exists(path))
        open_file(path);
    else
        hob_tell_missing_tool(name);
}
