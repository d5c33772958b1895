/*
 * Runs the commands of the Project menu. Many simply pass the main frame to a dialog in a tool
 * library through hob_call_tool. Database import and export pick their starting directory with the
 * same helper and end in a flow on m_frame. project_top finds the top-level instance in the design
 * and shows its source, or falls back to opening the file or to a prompt. The start_..._flow
 * methods and project_top_impl work only on values passed to them, which keeps the decision apart
 * from the dialog or lookup before it.
 */
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_locate.h"
#include "hob_messages.h"
#include "hob_project.h"
#include "hob_project_menu.h"
#include "tool_functions.h"

#include <array>
#include <mivq_native_file_dlg.h>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <yux_dbmui.h>
#include <yux_zeb.h>

// What the entries of the Project menu do.

void HOB_PROJECT_MENU::add_cur_file_action() {
    // An ordinary frame offers its own file. A frame for which is_kettric_window() holds offers
    // the file of its active MDI child instead.
    const HOB_FRAME_WND* window = m_frame;
    if (m_frame->is_kettric_window()) {
        const QMdiArea* area = m_frame->get_mdi_area();
        const QMdiSubWindow* sub = area ? area->activeSubWindow() : nullptr;
        // The cast gives null for a child that is not a HOB_FRAME_WND; the path then stays empty
        // and nothing is added.
        window = sub ? qobject_cast<HOB_FRAME_WND*>(sub->widget()) : nullptr;
    }
    const QString file = window ? window->get_qstring_filepath() : QString();
    if (!file.isEmpty()) HOB_FRAME_MGR::get_frame_mgr()->add_file_to_project(file);
}

void HOB_PROJECT_MENU::add_files_action() {
    constexpr int FILES_PAGE = 1;
    if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) main->open_settings_dlg(FILES_PAGE, true);
}

void HOB_PROJECT_MENU::revision_action() {
    // The dialog is created on first use and kept for later calls. If the library cannot be loaded
    // the member stays null, so the next call tries again.
    if (!m_revisions_dlg)
        // The library stays loaded for as long as its dialog may be shown.
        if (auto* get_dialog = hob_load_tool(TOLM_GET_REVISIONS_DLG))
            m_revisions_dlg = get_dialog(hob_get_main_frame_wnd());
    if (!m_revisions_dlg) return;
    m_revisions_dlg->show();
    // The dialog may already be open behind other windows, where show() alone would not bring it
    // forward.
    if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) main->activate_widget(m_revisions_dlg);
}

void HOB_PROJECT_MENU::copy_project_action() {
    hob_call_tool(TOLM_COPY_PROJECT_DLG, hob_get_main_frame_wnd());
}

void HOB_PROJECT_MENU::clean_project_action() {
    hob_call_tool(TOLM_CLEAN_PROJECT_DLG, hob_get_main_frame_wnd());
}

void HOB_PROJECT_MENU::archive_project_action() {
    hob_call_tool(TOLM_ARCHIVE_DLG, hob_get_main_frame_wnd());
}

void HOB_PROJECT_MENU::restore_project_action() {
    hob_call_tool(TOLM_RESTORE_ARCHIVE_DLG, hob_get_main_frame_wnd(), std::string());
}

void HOB_PROJECT_MENU::import_partition_action() {
    // Has to exist for the length of the call, which takes its address; the contents are dropped
    // when the command ends.
    std::map<std::string, std::string> result;
    hob_call_tool(FOPQ_IMPORT_DLG, &result, hob_get_main_frame_wnd());
}

void HOB_PROJECT_MENU::export_partition_action() {
    // Zeroed storage for the last argument of the call. It lives on this stack frame, so the
    // callee must not keep the pointer beyond the call.
    std::array<char, 48> record{};
    hob_call_tool(FOPQ_EXPORT_DLG, hob_get_main_frame_wnd(), nullptr, nullptr, nullptr, nullptr,
                  record.data());
}

void HOB_PROJECT_MENU::generate_partition_script_action() {
    hob_call_tool(FOPQ_GENERATE_SCRIPTS_DLG, hob_get_main_frame_wnd());
}

void HOB_PROJECT_MENU::generate_tcl_file_action() {
    hob_call_tool(TOLM_START_GTF, hob_get_main_frame_wnd());
}

void HOB_PROJECT_MENU::generate_power_estimator_file_action() {
    hob_call_tool(TOLM_GENERATE_POWER_ESTIMATOR_FILE);
}

void HOB_PROJECT_MENU::regenerate_ip_cores_action() {
    hob_call_tool(TOLM_GET_IP_REGEN_DLG, hob_get_main_frame_wnd(), std::string());
}

void HOB_PROJECT_MENU::organize_ksf_action() {
    hob_call_tool(TOLM_ORGANIZE_KSF);
}

// The database's way out of the project and back.

namespace {

// Callers use the result without a test, so a missing project is reported here once as an internal
// error.
PROJ_PROJECT_BASE* get_project() {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    if (!project) MSG_INTERNAL_ERROR("no project", "HOB");
    return project;
}

QString get_export_setting(PROJ_PROJECT_BASE* project) {
    return QString::fromStdString(project->get_variable_value(ZEB_VARIABLE_DATABASE_EXPORT_DIRECTORY));
}

} // namespace

// Picks the directory in which a database dialog starts. A directory that exists is used as it is.
// Otherwise the project directory is combined with the default value of the export setting: with
// "/work/top/" as the project directory and "export_db" as the default, the result is
// "/work/top/export_db". That fallback is not tested for existence.
QString HOB_PROJECT_MENU::get_bak_export_dir(const QString& directory, const std::string& project_directory) {
    if (FIO_FILE_SYSTEM::exists(directory.toStdString())) return directory;
    ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    MSG_CHECK(zeb_mgr != NULL, "HOB");
    FIO_PATH path(project_directory);
    const char* name = zeb_mgr->get_assignment_default_value(ZEB_VARIABLE_DATABASE_EXPORT_DIRECTORY, nullptr,
                                                             false, DEV_FAMILY_DEFAULT);
    // With a null or empty default the project directory itself is returned.
    if (name && *name) path.filename(name);
    return QString::fromStdString(path.fullpath());
}

void HOB_PROJECT_MENU::export_db_action() {
    PROJ_PROJECT_BASE* project = get_project();
    // Stays empty unless the dialog writes a choice into it, and start_export_db_flow takes an
    // empty name to mean that nothing is to be exported.
    std::string directory;
    hob_call_tool(TOLM_EXPORT_DB_DLG, m_frame,
                  get_bak_export_dir(get_export_setting(project), project->get_directory()), &directory);
    start_export_db_flow(directory);
}

void HOB_PROJECT_MENU::import_db_action() {
    PROJ_PROJECT_BASE* project = get_project();
    MIVQ_NATIVE_FILE_DLG dialog(m_frame);
    dialog.setFileMode(QFileDialog::Directory);
    dialog.setOption(QFileDialog::ShowDirsOnly);
    dialog.setWindowTitle(tr("Import Database"));
    dialog.setDirectory(get_bak_export_dir(get_export_setting(project), project->get_directory()));
    // A selection alone does not prove that the user accepted the dialog, so the result code is
    // kept and start_import_db_flow tests both.
    const int result = dialog.exec();
    start_import_db_flow(result, dialog.selectedFiles());
}

void HOB_PROJECT_MENU::start_import_db_flow(int dialog_result, const QStringList& files) {
    // constFirst() needs a list that is not empty, hence the second test; further entries are
    // ignored.
    if (dialog_result == QDialog::Accepted && !files.isEmpty())
        m_frame->start_flow(FSTR_FLOW_DATABASE_IMPORT, files.constFirst().toStdString(), true, false, true);
}

void HOB_PROJECT_MENU::start_export_db_flow(const std::string& directory) {
    if (!directory.empty()) m_frame->start_flow(FSTR_FLOW_DATABASE_EXPORT, directory, true, false, true);
}

// Starts the flow only when the two statuses agree; when they differ it returns without a message.
void HOB_PROJECT_MENU::start_dml_flow(FSTR_FLOW_ENUM flow, PROJ_PROJECT_BASE::COMPANION_STATUS a,
                                      PROJ_PROJECT_BASE::COMPANION_STATUS b) {
    if (a == b) m_frame->start_flow(flow, "", true, false, true);
}

// The top of the design.

namespace {

// Names the holder of the design instance. The request and the release in project_top must use the
// same string to form a pair.
constexpr char REQUESTER[] = "HOB_PROJECT_MENU::project_top";

// Where the top-level instance stands in its source. Without a location, `file` gets its source file if
// known.
MSG_LOCATION_SCHEMA* find_top(LOX_ACTION_PT_INSTANCE& design, std::string* file) {
    // The design may be rooted below the top. From an instance u2 whose parent is u1, itself a
    // child of the top, the loop climbs two steps and stops where there is no parent.
    LOX_INSTANCE_NAME* top = design.get_m_rooted_at();
    while (top->get_parent())
        top = top->get_parent();
    if (MSG_LOCATION_SCHEMA* location = top->get_location()) return location;
    const LOX_SOURCE_COMPONENT* component = top->get_source_component();
    // An instance without a location of its own is traced through its source component to the
    // design unit of that entity name, whose location is the next best.
    LOX_DESIGN_UNIT* unit =
        component ? design.find_entity(component->get_entity_name().c_str(), false) : nullptr;
    if (!unit) return nullptr;
    // Written even if the unit turns out to have a location; project_top_impl looks at the file
    // only when there is none.
    if (unit->get_file()) *file = unit->get_file()->get_filename();
    return unit->get_location();
}

} // namespace

// Borrows the design from the database manager, shows its top and gives the design back. The
// location is a pointer obtained through that design, so it has to be used before the release at
// the end. A design that cannot be had counts as a missing location.
void HOB_PROJECT_MENU::project_top() {
    constexpr int CLIENT = 6; // the shell's number
    DBMUI_MANAGER* manager = DBMUI_MANAGER::get_dbmui_manager(CLIENT);
    manager->register_managers(lox_get_cmp_manager(), lox_get_ui_name_mgr());
    LOX_ACTION_PT_INSTANCE* design =
        manager->get_lox_cmp_action_pt_instance(REQUESTER, LOX_ACTION_PT_INSTANCE::DEFAULT, false, nullptr);
    std::string file;
    MSG_LOCATION_SCHEMA* location = design ? find_top(*design, &file) : nullptr;
    if (location) hob_show_in_design_file(*location);
    project_top_impl(!location, !file.empty(), file);
    manager->unget_lox_cmp_action_pt_instance(&design, REQUESTER);
}

// Acts only when no location was found. With "top.v" known but no location in it, the arguments
// are true, true and "top.v", and the file is opened; with no file either, the user gets the error
// prompt.
void HOB_PROJECT_MENU::project_top_impl(bool failed, bool may_open_file, const std::string& file) {
    if (!failed) return;
    // The frame manager itself speaks up about a file that no tool can show.
    if (may_open_file)
        HOB_FRAME_MGR::get_frame_mgr()->open_file(QString::fromStdString(file), false, false, true);
    else
        hob_prompt(hob_msg_ohob_error_opening_top_level_file());
}
