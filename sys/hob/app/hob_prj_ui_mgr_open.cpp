#include "hob_prj_ui_mgr.h"

#include "hob_frame_wnd.h"
#include "hob_menu.h"
#include "hob_messages.h"
#include "hob_project.h"
#include "hob_project_menu.h"
#include "tool_functions.h"

#include <gix_cfgq.h>
#include <kyo_proj.h>
#include <kyo_tb2.h>
#include <limits>
#include <mivq_busy_dlg.h>
#include <mivq_filter.h>
#include <mivq_icons.h>
#include <mivq_native_file_dlg.h>
#include <mivq_wait_cursor.h>
#include <msg_tell.h>
#include <QCoreApplication>
#include <wux_pirn.h>
#include <yux_zeb.h>
#include <zyl_cfg_ini.h>
#include <zyl_gen.h>
#include <zyl_ntfq.h>

// Opening projects, with all that is asked and said about it.

namespace {

QString tr(const char* text) {
    return QCoreApplication::translate("HOB_PRJ_UI_MGR", text);
}

} // namespace

bool HOB_PRJ_UI_MGR::open_project(const std::string& project, const std::string& revision) {
    const GEN_PROFILE_BINS bin("HOB", "HOB_PRJ_UI_MGR::open_project()", std::numeric_limits<int>::max(),
                               nullptr);
    const FIO_PATH path = PROJ_PROJECT::to_project_file(project);
    MIVQ_BUSY_DLG busy(
        tr("Please wait while Kettric II opens project %1...").arg(QString::fromStdString(path.base())),
        hob_get_main_frame_wnd());
    if (!project.empty() && !hob_call_tool(TOLM_CHECK_IF_DEVICE_INSTALLED, hob_get_main_frame_wnd()))
        return false;

    std::string version;
    const bool other_version = hob_check_database(path.fullpath(), revision, &version) == PROJ_OTHER_VERSION;
    // Only a plain yes may cost the user the database.
    if (other_version &&
        hob_prompt(hob_msg_ynhob_overwrite_incompatible_project_db(
            path.fullpath().c_str(), get_ver_from_db_text(version).c_str())) != MSG_PROMPT::MSG_VALUE_YES)
        return false;

    const PROJ_STATUS status = hob_open_project(path.fullpath(), revision, false);
    if (!process_open_project_status(status, other_version, path, revision)) return false;
    if (!cfg_is_on("disable_ip_regen", false)) {
        busy.hide();
        hob_call_tool(TOLM_IP_REGEN_DLG, hob_get_main_frame_wnd());
    }
    return true;
}

bool HOB_PRJ_UI_MGR::process_open_project_status(PROJ_STATUS status, bool offer_import,
                                                 const FIO_PATH& project, const std::string& revision) {
    const char* file = project.fullpath().c_str();
    switch (status) {
    case PROJ_SUCCESS:
        return finish_opening(project, offer_import);
    case PROJ_OPEN_ELSEWHERE:
        return hob_prompt(hob_msg_ynhob_proj_already_open_in_another_app(file)) ==
                   MSG_PROMPT::MSG_VALUE_YES &&
               process_open_project_status(hob_open_project(project.fullpath(), revision, true), offer_import,
                                           project, revision);
    case PROJ_FILE_NOT_FOUND:
        hob_prompt(hob_msg_ohob_file_doesnt_exist(file));
        return false;
    case PROJ_ACCESS_DENIED:
        hob_prompt(hob_msg_ohob_access_denied(file));
        return false;
    case PROJ_NO_DATABASE_DIRECTORY:
        hob_prompt(hob_msg_ohob_failed_to_create_project_db_dir(project.full_directory().c_str()));
        return false;
    case PROJ_DATABASE_READ_ONLY:
        hob_prompt(hob_msg_ohob_at_least_one_file_in_db_dir_is_read_only(
            (project.full_directory() + GEN_DB_DIR_NAME).c_str()));
        return false;
    case PROJ_OLD_DATABASE_NOT_REMOVED:
        hob_prompt(hob_msg_ohob_failed_to_override_prj_db());
        return false;
    default:
        return false;
    }
}

// What the open project needs and this installation lacks.
static std::string get_missing_device() {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    const std::string device = project ? project->get_variable_value(ZEB_VARIABLE_DEVICE) : "";
    if (pirn_get_dev_part_enum_by_string(device.c_str()) == DEV_PART_INVALID) return device;
    return "family " + (project ? project->get_variable_value(ZEB_VARIABLE_FAMILY) : "");
}

// The project is open: checks its device and tells the windows.
bool HOB_PRJ_UI_MGR::finish_opening(const FIO_PATH& project, bool offer_import) {
    if (!validate_family_and_device_settings()) {
        const std::string device = get_missing_device();
        hob_close_project(); // which clears the messages
        hob_prompt(hob_msg_ohob_device_not_installed(project.fullpath().c_str(), device.c_str()));
        return false;
    }
    prompt_if_ksf_is_missing();
    prompt_if_ksf_is_read_only();
    const QString file = QString::fromStdString(project.fullpath());
    CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).set_value(CFGQ_MIVQ_LAST_PROJECT_OPEN, file);
    if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) {
        main->update_mru_project(file);
        if (offer_import && can_open_import_db_dlg())
            main->get_menu()->get_project_menu()->import_db_action();
    }
    if (tb2_is_enabled()) tb2_gui_call_create_session();
    return true;
}

bool HOB_PRJ_UI_MGR::validate_family_and_device_settings() {
    return hob_call_tool(TOLM_VALIDATE_FAMILY_AND_DEVICE_SETTINGS, hob_get_main_frame_wnd());
}

void HOB_PRJ_UI_MGR::prompt_if_ksf_is_read_only() {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    if (project && project->has_read_only_settings()) hob_prompt(hob_msg_ohob_files_are_read_only());
}

void HOB_PRJ_UI_MGR::prompt_if_ksf_is_missing() {
    const ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    const char* revision = zeb_mgr->get_active_revision_name();
    const char* file = zeb_mgr->get_active_revision_path();
    if (*revision && !FIO_FILE_SYSTEM::exists(file))
        msg_tell(*std::unique_ptr<MSG_O>(hob_msg_ohob_settings_file_missing(revision, file)),
                 MSG_POST_TYPE_WARNING);
}

bool HOB_PRJ_UI_MGR::open_project_action() {
    MIVQ_NATIVE_FILE_DLG dialog;
    dialog.setFileMode(QFileDialog::ExistingFile);
    dialog.setAcceptMode(QFileDialog::AcceptOpen);
    dialog.setWindowTitle(tr("Open Project"));
    dialog.setWindowIcon(mivq_get_icon(MIVQ_ICON_SUITE));
    dialog.setNameFilters(
        {mivq_create_filter(tr("Kettric II Project File"), {FIO_FILE_TYPE_PROJECT, FIO_FILE_TYPE_ARCHIVE}),
         mivq_create_filter(FIO_FILE_TYPE_FLAG_DESIGN, QString(), FIO_EDITOR_TYPE_ANY),
         QString::fromStdString(fio_get_file_type_trait_string(FIO_FILE_TYPE_FLAG_ALL))});
    if (dialog.exec() != QDialog::Accepted || dialog.selectedFiles().isEmpty()) return false;
    return open_chosen_file(dialog.selectedFiles().constFirst().toStdString());
}

// Opens the project that a chosen file is, lies beside or is to become.
bool HOB_PRJ_UI_MGR::open_chosen_file(const FIO_PATH& file) {
    const FIO_EXTENSION_TYPE type = fio_get_extension_type(file.fullpath());
    if (type == FIO_EXTENSION_TYPE_KAR) {
        hob_call_tool(TOLM_RESTORE_ARCHIVE_DLG, hob_get_main_frame_wnd(), file.fullpath());
        return false;
    }
    if (type == FIO_EXTENSION_TYPE_KPF) return open_project(file.fullpath(), "");
    FIO_PATH project_file = file;
    project_file.extension(FIO_EXTENSION_TYPE_KPF);
    if (FIO_FILE_SYSTEM::exists(project_file)) return open_project(project_file.fullpath(), "");
    std::string project = file.base();
    return hob_call_tool(TAVQ_NEW_PROJECT_WIZARD, hob_get_main_frame_wnd(), &project, file.full_directory(),
                         file.fullpath()) &&
           open_project(project, "");
}

void HOB_PRJ_UI_MGR::new_prj_wiz_action() {
    std::string closed_project;
    if (PROJ_PROJECT_BASE* current = hob_get_current_project()) {
        if (hob_prompt(hob_msg_ynhob_close_current_project(get_project_name().c_str())) !=
            MSG_PROMPT::MSG_VALUE_YES)
            return;
        // What runs could not be stopped beside the wizard.
        if (!ntfq_broadcast_notify(NTFQ_MSG_PRE_NOTIFY_PROJECT_CLOSE)) return;
        closed_project = current->get_project_file().fullpath();
    }
    const MIVQ_WAIT_CURSOR wait;
    std::string project;
    if (hob_call_tool(TAVQ_NEW_PROJECT_WIZARD, hob_get_main_frame_wnd(), &project, std::string(),
                      std::string()))
        open_project(project, "");
    else if (!closed_project.empty() && !project_is_open()) // the new one could not be written
        open_project(closed_project, "");
}
