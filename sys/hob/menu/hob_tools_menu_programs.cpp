#include "hob_debug.h"
#include "hob_frame_wnd.h"
#include "hob_messages.h"
#include "hob_prj_ui_mgr.h"
#include "hob_project.h"
#include "hob_tools_menu.h"

#include <kyo_proj.h>
#include <mivq_wait_cursor.h>
#include <zyl_gen.h>
#include <zyl_thr.h>

// The entries of the Tools menu that start a program.

namespace {

THR_PROCESS start_program(const std::vector<std::string>& words, const std::string& directory) {
    const MIVQ_WAIT_CURSOR wait;
    return thr_process_create(words, directory);
}

FIO_PATH get_path_beside_suite(const std::string& name) {
    FIO_PATH path(gen_get_kettric_path() + "../" + name);
    path.become_simplified();
    return path;
}

} // namespace

void HOB_TOOLS_MENU::launch_scx_action() {
    const std::string program = gen_get_module_path() + "kettric_sh";
    if (!FIO_FILE_SYSTEM::exists(program)) {
        hob_prompt(hob_msg_ohob_failed_to_launch_scx());
        return;
    }
    HOB_PRJ_UI_MGR* mgr = HOB_FRAME_WND::get_prj_ui_mgr();
    PROJ_PROJECT_BASE* project = mgr && hob_project_is_open() ? hob_get_current_project() : nullptr;
    if (hob_prompt(project
                       ? hob_msg_ynhob_close_kettric_and_open_scx()
                       : hob_msg_ynhob_close_kettric_and_open_scx_no_project()) != MSG_PROMPT::MSG_VALUE_YES)
        return;
    std::vector<std::string> words{program, "--scx"};
    std::string directory;
    std::string file;
    std::string revision;
    if (project) {
        directory = project->get_directory();
        file = project->get_project_file().fullpath();
        revision = project->get_revision();
        words.insert(words.end(), {"-project", project->get_name(), "-revision", revision});
        if (!mgr->close_project_action()) return;
    }
    if (start_program(words, directory)) {
        thr_sleep(1); // the program shows up before this one goes
        if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) main->close();
        return;
    }
    hob_prompt(hob_msg_ohob_failed_to_launch_scx());
    if (!file.empty()) mgr->open_project(file, revision);
}

FIO_PATH HOB_TOOLS_MENU::get_dev_install_path() const {
    return gen_get_device_db_fullpath() + "/dev_install/dev_install.run";
}

void HOB_TOOLS_MENU::launch_dev_install_action() {
    const FIO_PATH path = get_dev_install_path();
    if (!FIO_FILE_SYSTEM::exists(path)) return;
    const std::string target = get_path_beside_suite("").fullpath();
    if (start_program({path.fullpath(), "--launch_from_kettric", "1", "--installdir", target},
                      path.full_directory()))
        return;
    hob_debug_printf("Error: Can't launch the Device Installer.");
    hob_prompt(hob_msg_ohob_failed_to_launch_dev_install());
}

void HOB_TOOLS_MENU::vorin_action() {
    const FIO_PATH path = get_path_beside_suite("vorin2tools/bin/workbench-vorin2");
    if (!FIO_FILE_SYSTEM::exists(path) || !start_program({path.fullpath()}, gen_get_module_path()))
        hob_prompt(hob_msg_ohob_vorin_not_installed());
}
