#include <hob_frame_wnd.h>
#include <mivq_file_dlg.h>
#include <QDir>
#include <tool_functions.h>
#include <yux_zeb.h>
#include <zyl_ver.h>

// The project's device, its database's way out, and the about box.

namespace {

std::string get_setting(ZEB_VARIABLE_TYPE_ENUM type) {
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(type);
    const char* value = ZEB_MANAGER::get_zeb_manager()->get_global_assignment(&request);
    return value ? value : "";
}

} // namespace

extern "C" {

// No project is open yet, so there is no device to look for.
bool tolm_dyn_check_if_device_installed(HOB_FRAME_WND*) {
    return true;
}

bool tolm_dyn_validate_family_and_device_settings(HOB_FRAME_WND*) {
    const std::string family = get_setting(ZEB_VARIABLE_FAMILY);
    const std::string device = get_setting(ZEB_VARIABLE_DEVICE);
    return (family.empty() || pirn_exists_dev_family_enum_by_string(family.c_str())) &&
           pirn_get_dev_part_enum_by_string(device.c_str()) != DEV_PART_INVALID;
}

void tolm_dyn_export_db_dlg(HOB_FRAME_WND* frame, const QString& directory, std::string* chosen) {
    // The dialog only stands in a directory that is there.
    const bool is_new = !QFileInfo::exists(directory) && QDir().mkpath(directory);
    MIVQ_FILE_DLG dialog(frame);
    dialog.setWindowTitle("Export Database");
    dialog.setFileMode(QFileDialog::Directory);
    dialog.setOption(QFileDialog::ShowDirsOnly);
    dialog.setDirectory(directory);
    if (dialog.exec() == QDialog::Accepted) *chosen = dialog.selectedFiles().value(0).toStdString();
    if (is_new && QDir(chosen->c_str()) != QDir(directory)) QDir().rmdir(directory);
}

void tolm_dyn_about_dlg(HOB_FRAME_WND*, const QString& application) {
    const std::string product = ver_get_vandrel_product_name();
    MSG_O_REMARK message;
    message.fill_args("%1!s! %2!s!%3!s!/OTOLM_ABOUT", product, ver_get_version(),
                      application.toStdString() == product ? "" : '\n' + application.toStdString());
    message.prompt();
}

} // extern "C"

static_assert(tool_matches(TOLM_CHECK_IF_DEVICE_INSTALLED, tolm_dyn_check_if_device_installed));
static_assert(tool_matches(TOLM_VALIDATE_FAMILY_AND_DEVICE_SETTINGS,
                           tolm_dyn_validate_family_and_device_settings));
static_assert(tool_matches(TOLM_EXPORT_DB_DLG, tolm_dyn_export_db_dlg));
static_assert(tool_matches(TOLM_ABOUT_DLG, tolm_dyn_about_dlg));
