/*
 * Builds the Project menu and decides which of its entries can be used. The constructor fills the
 * menu and its Hierarchy submenu from two static tables, applies the configuration switches and
 * then calls enable_project_actions for the first state. That method weighs the project, the
 * running flow and the current file, and asks can_set_top_level_entity about the active window. It
 * uses the action members without testing them, so it must not run before both tables have been
 * processed.
 */
#include "hob_project_menu.h"

#include "hob_frame_wnd.h"
#include "hob_menu_entry.h"
#include "hob_prj_ui_mgr.h"
#include "hob_project.h"

#include <algorithm>
#include <kyo_flow.h>
#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

namespace {

// The windows that edit design source.
constexpr GUID DESIGN_CLASSES[] = {
    MIV_CLSID_GED_GDF_DOC, MIV_CLSID_GED_BDF_DOC,     MIV_CLSID_GED_SYM_DOC,
    MIV_CLSID_GED_BSF_DOC, MIV_CLSID_TED_DEFAULT_DOC, MIV_CLSID_TED_VERILOG_DOC,
    MIV_CLSID_TED_TDF_DOC, MIV_CLSID_TED_EDF_DOC,     MIV_CLSID_TED_VHD_DOC,
};

} // namespace

HOB_PROJECT_MENU::HOB_PROJECT_MENU(HOB_FRAME_WND* frame)
    : HOB_QMENU(tr("&Project"), frame)
    , m_frame(frame) {
    using MENU = HOB_PROJECT_MENU;
    // m_frame is used without a test from here on, which makes a missing frame an internal error
    // and not a case to handle.
    if (!frame) MSG_INTERNAL_ERROR("no frame parameter", "HOB");
    // Table order is menu order. The rows hold member pointers, not actions, so one static table
    // serves each menu object, and a new entry needs its member, its action id and its slot in the
    // same row.
    static const HOB_MENU_ENTRY<MENU> entries[] = {
        {&MENU::m_add_cur_file_action, MIVQ_ADD_CURRENT_FILE_ACTION, SLOT(add_cur_file_action())},
        {&MENU::m_add_files_action, MIVQ_ADD_FILES_ACTION, SLOT(add_files_action())},
        {},
        {&MENU::m_revision_action, MIVQ_REVISIONS_ACTION, SLOT(revision_action())},
        {&MENU::m_revisions_manager_action, MIVQ_REVISIONS_MANAGER_ACTION, SLOT(revisions_manager_action())},
        {&MENU::m_copy_project_action, MIVQ_COPY_PROJECT_ACTION, SLOT(copy_project_action())},
        {&MENU::m_clean_project_action, MIVQ_CLEAN_PROJECT_ACTION, SLOT(clean_project_action())},
        {},
        {&MENU::m_archive_project_action, MIVQ_ARCHIVE_PROJECT_ACTION, SLOT(archive_project_action())},
        {&MENU::m_restore_project_action, MIVQ_RESTORE_PROJECT_ACTION, SLOT(restore_project_action())},
        {},
        {&MENU::m_import_db_action, MIVQ_IMPORT_DATABASE_ACTION, SLOT(import_db_action())},
        {&MENU::m_export_db_action, MIVQ_EXPORT_DATABASE_ACTION, SLOT(export_db_action())},
        {},
        {&MENU::m_import_partition_action, MIVQ_IMPORT_PARTITION_ACTION, SLOT(import_partition_action())},
        {&MENU::m_export_partition_action, MIVQ_EXPORT_PARTITION_ACTION, SLOT(export_partition_action())},
        {&MENU::m_generate_partition_script_action, MIVQ_GENERATE_PARTITION_SCRIPT_ACTION,
         SLOT(generate_partition_script_action())},
        {},
        {&MENU::m_generate_tcl_file_action, MIVQ_GENERATE_TCL_FILE_ACTION, SLOT(generate_tcl_file_action())},
        {&MENU::m_generate_power_estimator_file_action, MIVQ_GENERATE_POWER_FILE_ACTION,
         SLOT(generate_power_estimator_file_action())},
        {&MENU::m_regenerate_ip_cores_action, MIVQ_REGENERATE_IP_ACTION, SLOT(regenerate_ip_cores_action())},
        {},
        {&MENU::m_organize_ksf_action, MIVQ_ORGANIZE_SETTINGS_FILE_ACTION, SLOT(organize_ksf_action())},
        {},
        {&MENU::m_set_top_level_entity_action, MIVQ_SET_TOP_LEVEL_ENTITY_ACTION,
         SLOT(set_top_level_entity_action())},
        {},
    };
    static const HOB_MENU_ENTRY<MENU> hierarchy_entries[] = {
        {&MENU::m_hierarchy_up_action, MIVQ_HIERARCHY_UP_ACTION, SLOT(hierarchy_up())},
        {&MENU::m_hierarchy_down_action, MIVQ_HIERARCHY_DOWN_ACTION, SLOT(hierarchy_down())},
        {&MENU::m_project_top_action, MIVQ_PROJECT_TOP_ACTION, SLOT(project_top())},
    };
    hob_add_menu_entries(this, this, entries);
    // The parent argument matters: addMenu() does not take ownership of a menu, so it is the
    // parent that deletes the submenu.
    m_hierarchy_menu = new HOB_QMENU(tr("&Hierarchy"), this);
    addMenu(m_hierarchy_menu);
    hob_add_menu_entries(this, m_hierarchy_menu, hierarchy_entries);

    // Only hidden; enable_project_actions still maintains its enabled state.
    m_add_cur_file_action->setVisible(false);
    m_revisions_manager_action->setVisible(cfg_is_on("revisions_manager", false));
    // removeAction() takes the entry out of the menu but does not delete it, so the pointer stays
    // good for the loop in enable_project_actions.
    if (cfg_is_on("disable_ip_regen", false)) removeAction(m_regenerate_ip_cores_action);
    m_hierarchy_up_action->setEnabled(false);
    m_hierarchy_down_action->setEnabled(false);
    // With the query flag set, the two state flags passed here are overwritten, and the empty file
    // name means the frame's own file.
    enable_project_actions(true, false, false, QString());
}

// Sets the enabled states, either from the caller's flags or, with `query`, from the current
// project and flow. In a main window with an open project and a running flow, for example, files
// can still be added, while archiving, restoring, import, export and the revision entries are off.
void HOB_PROJECT_MENU::enable_project_actions(bool query, bool project_open, bool flow_running,
                                              const QString& file) {
    if (query) {
        project_open = hob_get_current_project();
        flow_running = flow_is_active();
    }
    m_project_top_action->setEnabled(project_open);
    m_add_files_action->setEnabled(project_open);
    m_restore_project_action->setEnabled(!flow_running);
    // Entries that work on the project as a whole need all three: the main window, an open project
    // and no flow in progress.
    const bool can_change = m_frame->is_main_window() && project_open && !flow_running;
    for (QAction* action : {m_import_db_action, m_export_db_action, m_import_partition_action,
                            m_export_partition_action, m_generate_partition_script_action,
                            m_archive_project_action, m_generate_power_estimator_file_action,
                            m_organize_ksf_action, m_revision_action, m_copy_project_action,
                            m_clean_project_action, m_generate_tcl_file_action, m_regenerate_ip_cores_action})
        action->setEnabled(can_change);
    // A caller that already knows the file passes it; otherwise the frame is asked.
    const QString current = file.isEmpty() ? m_frame->get_qstring_filepath() : file;
    m_add_cur_file_action->setEnabled(project_open && FIO_FILE_SYSTEM::exists(current.toStdString()));
    // A null class id tells can_set_top_level_entity to take the class of the active window. The
    // value it writes back is not needed here.
    GUID clsid = FIO_CLSID_NULL;
    // The helper comes last because it looks at the file system, which is skipped when the project
    // or flow already rules the entry out.
    m_set_top_level_entity_action->setEnabled(project_open && !flow_running &&
                                              can_set_top_level_entity(QString(), clsid));
}

// Tells whether a file can serve as the top level. An empty `file` and a null `clsid` are both
// filled in from the active window, and the class found is handed back through `clsid`. An active
// window is required even when the caller supplies both. If the file does not exist, `clsid` is
// left as it came.
bool HOB_PROJECT_MENU::can_set_top_level_entity(QString file, GUID& clsid) {
    const HOB_FRAME_WND* window = m_frame->get_active_window();
    if (!window) return false;
    if (file.isEmpty()) file = window->get_qstring_filepath();
    const FIO_PATH path = file.toStdString();
    if (!FIO_FILE_SYSTEM::exists(path)) return false;
    if (clsid == FIO_CLSID_NULL) clsid = window->get_clsid();
    // Three conditions must hold together: the window class is one of the design editors, the name
    // has an extension, and the file type counts as design source. A text editor class alone is
    // not enough, since it may show a file of some other type.
    return std::ranges::find(DESIGN_CLASSES, clsid) != std::end(DESIGN_CLASSES) && path.has_extension() &&
           FIO_FILE_TYPE_INFO::is_design_file(FIO_FILE_TYPE_INFO::get_file_type(path.fullpath()));
}

void HOB_PROJECT_MENU::set_top_level_entity_action() {
    // Refuses only an empty path; the kind of file is judged earlier, when enable_project_actions
    // enables or disables the entry.
    HOB_PRJ_UI_MGR* prj_ui_mgr = HOB_FRAME_WND::get_prj_ui_mgr();
    MSG_CHECK(prj_ui_mgr != NULL, "HOB");
    const HOB_FRAME_WND* window = m_frame->get_active_window();
    const QString file = window ? window->get_qstring_filepath() : QString();
    if (!file.isEmpty()) prj_ui_mgr->set_top_level_entity(file.toStdString(), "");
}
