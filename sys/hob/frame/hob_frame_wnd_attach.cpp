/*
 * Switches a tool window between two states: attached, where the main window's menus and keys
 * serve it, and detached, with a menu bar, status bar and shortcuts of its own. detach_window()
 * and attach_window() mirror each other, and a change to one usually needs its counterpart in the
 * other. Both set m_detached first, because set_window_title() builds the title from it. Neither
 * touches m_detached_list, which has its own pair of methods to add and remove sub-windows.
 */
#include "hob_assignment_menu.h"
#include "hob_edit_menu.h"
#include "hob_file_menu.h"
#include "hob_frame_info.h"
#include "hob_frame_wnd.h"
#include "hob_menu.h"
#include "hob_prj_ui_mgr.h"
#include "hob_processing_menu.h"
#include "hob_project.h"
#include "hob_project_menu.h"
#include "hob_view_menu.h"
#include "hob_window_menu.h"

#include <gix_cfgq.h>
#include <mivq_actions.h>
#include <mivq_mdi_area.h>
#include <QMdiSubWindow>
#include <QMenuBar>
#include <QStatusBar>

// Tool windows inside the main window's MDI area and outside of it, and their titles.

void HOB_FRAME_WND::add_to_detached_list(QMdiSubWindow* sub) {
    // Null and repeated sub-windows are ignored, so each one is listed once and has one
    // connection. The lambda only compares the pointer, as the sub-window is already being
    // destroyed when it runs.
    if (!sub || m_detached_list.contains(sub)) return;
    m_detached_list.append(sub);
    // A sub-window that goes without being closed must not stay in the list.
    connect(sub, &QObject::destroyed, this, [this, sub] { m_detached_list.removeOne(sub); });
}

void HOB_FRAME_WND::remove_from_detached_list(QMdiSubWindow* sub) {
    // Drops the connection along with the entry; otherwise adding the sub-window again would
    // connect it twice. It cuts every link from this sub-window's destroyed signal to this window,
    // so no other use of that signal should rely on one.
    if (sub && m_detached_list.removeOne(sub)) disconnect(sub, &QObject::destroyed, this, nullptr);
}

void HOB_FRAME_WND::detach_window() {
    const HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    m_detached = true;
    set_window_title(m_filepath);
    HOB_WINDOW_MENU* menu = m_menu->get_window_menu();
    menu->get_detach_action()->setVisible(false);
    // Attaching is offered only if there is a main window, it is the suite's own, and this kind of
    // window can be detached at all.
    menu->get_attach_action()->setVisible(main && main->is_kettric_window() && m_detachable);
    menuBar()->show();
    statusBar()->show();
    // Each attached state has its detached twin, and any other state stays as it is.
    // attach_window() maps the same two pairs back.
    if (m_state == HOB_FW_ATTACHED) m_state = HOB_FW_DETACHED;
    if (m_state == HOB_FW_KETTRIC_ATTACHED) m_state = HOB_FW_KETTRIC_DETACHED;
    set_menu_shortcuts(true);
}

void HOB_FRAME_WND::attach_window() {
    m_detached = false;
    set_window_title(m_filepath);
    HOB_WINDOW_MENU* menu = m_menu->get_window_menu();
    menu->get_detach_action()->setVisible(m_detachable);
    // The entry is enabled as well as shown, so one that was switched off earlier can be used
    // again.
    menu->get_detach_action()->setEnabled(m_detachable);
    menu->get_attach_action()->setVisible(false);
    menuBar()->hide();
    statusBar()->hide();
    if (m_state == HOB_FW_DETACHED) m_state = HOB_FW_ATTACHED;
    if (m_state == HOB_FW_KETTRIC_DETACHED) m_state = HOB_FW_KETTRIC_ATTACHED;
    set_menu_shortcuts(false);
}

// An attached window leaves the keys to the main window's menus.
void HOB_FRAME_WND::set_menu_shortcuts(bool detached) {
    // With false, every action listed below loses its key. If an attached window and the main
    // window both held Ctrl+S, Qt would call the key ambiguous and trigger neither action. An
    // action that gets a key elsewhere but has no row here would keep it while attached.
    const HOB_FILE_MENU& file = *m_menu->get_file_menu();
    const HOB_EDIT_MENU& edit = *m_menu->get_edit_menu();
    const HOB_VIEW_MENU& view = *m_menu->get_view_menu();
    const HOB_PROJECT_MENU& project = *m_menu->get_project_menu();
    const HOB_ASSIGNMENT_MENU& assignment = *m_menu->get_assignment_menu();
    const HOB_PROCESSING_MENU& processing = *m_menu->get_processing_menu();
    // Qt picks the keys that are usual on the platform, and only the first where there are
    // several. UnknownKey yields an empty sequence, so the Close entry has no key in either state.
    const struct {
        QAction* action;
        QKeySequence::StandardKey key;
    } standard[] = {
        {file.get_new_action(), QKeySequence::New},
        {file.get_open_action(), QKeySequence::Open},
        {file.get_close_action(), QKeySequence::UnknownKey},
        {file.get_save_action(), QKeySequence::Save},
        {file.get_print_action(), QKeySequence::Print},
        {edit.get_undo_action(), QKeySequence::Undo},
        {edit.get_redo_action(), QKeySequence::Redo},
        {edit.get_cut_action(), QKeySequence::Cut},
        {edit.get_copy_action(), QKeySequence::Copy},
        {edit.get_paste_action(), QKeySequence::Paste},
        {edit.get_delete_action(), QKeySequence::Delete},
        {edit.get_select_all_action(), QKeySequence::SelectAll},
        {edit.get_find_action(), QKeySequence::Find},
        {edit.get_replace_action(), QKeySequence::Replace},
    };
    // These keys have no standard in Qt and are looked up by action id on every call, so a changed
    // shortcut arrives the next time the window is detached.
    const struct {
        QAction* action;
        MIVQ_ACTION_ENUM id;
    } custom[] = {
        {file.get_open_project_action(), MIVQ_OPEN_PROJECT_ACTION},
        {file.get_save_all_action(), MIVQ_SAVE_ALL_ACTION},
        {file.get_exit_action(), MIVQ_EXIT_ACTION},
        {edit.get_find_next_action(), MIVQ_FIND_NEXT_ACTION},
        {edit.get_goto_action(), MIVQ_GOTO_ACTION},
        {view.get_project_navigator_action(), MIVQ_PROJECT_NAVIGATOR_ACTION},
        {view.get_node_finder_action(), MIVQ_NODE_FINDER_ACTION},
        {view.get_tcl_console_action(), MIVQ_TCL_CONSOLE_ACTION},
        {view.get_message_window_action(), MIVQ_MSWQ_ACTION},
        {view.get_statwq_action(), MIVQ_STATWQ_ACTION},
        {view.get_eco_action(), MIVQ_CHANGE_MANAGER_ACTION},
        {view.get_tmwq_action(), MIVQ_TMWQ_ACTION},
        {project.get_set_top_level_entity_action(), MIVQ_SET_TOP_LEVEL_ENTITY_ACTION},
        {project.get_hierarchy_up_action(), MIVQ_HIERARCHY_UP_ACTION},
        {project.get_hierarchy_down_action(), MIVQ_HIERARCHY_DOWN_ACTION},
        {project.get_project_top_action(), MIVQ_PROJECT_TOP_ACTION},
        {assignment.get_settings_action(), MIVQ_SETTINGS_ACTION},
        {assignment.get_assignment_editor_action(), MIVQ_ASEQ_ACTION},
        {assignment.get_pin_planner_action(), MIVQ_PPLQ_ACTION},
        {assignment.get_fendral_regions_action(), MIVQ_FENDRAL_REGIONS_WINDOW_ACTION},
        {assignment.get_design_partitions_action(), MIVQ_DESIGN_PARTITIONS_ACTION},
        {processing.get_stop_action(), MIVQ_STOP_ACTION},
        {processing.get_start_compile_action(), MIVQ_START_COMPILE_ACTION},
        {processing.get_report_action(), MIVQ_RPWQ_ACTION},
        {processing.get_start_map_action(), MIVQ_START_MAP_ACTION},
        {processing.get_start_sta_action(), MIVQ_START_STA_ACTION},
        {processing.get_power_estimator_action(), MIVQ_POWER_ESTIMATOR_ACTION},
        {processing.get_trevalin_action(), MIVQ_TREVALIN_ACTION},
    };
    for (const auto& [action, key] : standard)
        action->setShortcut(detached ? QKeySequence(key) : QKeySequence());
    for (const auto& [action, id] : custom)
        action->setShortcut(detached ? QKeySequence(QLatin1String(mivq_get_custom_shortcut(id)))
                                     : QKeySequence());
}

// The path as titles show it.
std::string HOB_FRAME_WND::get_shown_path(const FIO_PATH& path) const {
    // For /work/cpu/rtl/alu.v in a project at /work/cpu, the title shows the whole path if the
    // setting is on, rtl/alu.v if it is off, and alu.v if no project is open. The setting counts
    // as off when it is absent.
    if (CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).value(CFGQ_MIVQ_SHOW_FULLPATH_IN_WINDOW_TITLE, false).toBool())
        return path.fullpath();
    // An untitled document is in no directory yet.
    PROJ_PROJECT_BASE* project = m_untitled ? nullptr : hob_get_current_project();
    return project ? path.get_relative_to(project->get_directory()) : path.filename();
}

// Builds the title from the given path without storing it. A detached document alu.v of the Text
// Editor, in project cpu at /work/ with revision fast, gives "Text Editor - /work/cpu - fast -
// [alu.v]", where the product name may come first. Attached, the same document is just "alu.v",
// and a singleton starts with its tool's name in both states.
void HOB_FRAME_WND::set_window_title(const FIO_PATH& path) {
    const bool singleton = is_singleton();
    std::string title;
    bool bracket = false;
    if (singleton || m_detached) {
        title = m_app_name;
        // The project is named only in detached windows; an attached one sits in the main window.
        // Directory and name are joined as they are, so the directory has to end with its
        // separator.
        HOB_PRJ_UI_MGR* mgr = m_detached && hob_project_is_open() ? get_prj_ui_mgr() : nullptr;
        if (mgr)
            title += " - " + mgr->get_project_directory() + mgr->get_project_name() + " - " +
                     mgr->get_revision_name();
        // No brackets around an empty path, nor for a singleton, which has no document to name.
        bracket = !singleton && !path.fullpath().empty();
        if (bracket) title += " - [";
    }
    title += get_shown_path(path);
    if (bracket) title += "]";
    // Qt shows the mark as a star while the window is modified.
    setWindowTitle(QString::fromStdString(title) + "[*]");
    // A printer that was set up earlier carries a document name, which has to follow the title.
    if (m_printer) name_printed_document();
    // Tabs in the main window have tooltips that must follow the new title. The main window skips
    // this for itself, and without a main window or an MDI area there is nothing to update.
    HOB_FRAME_WND* main = is_main_window() ? nullptr : hob_get_main_frame_wnd();
    if (auto* area = main ? qobject_cast<MIVQ_MDI_AREA*>(main->get_mdi_area()) : nullptr)
        area->update_tab_tooltips();
}

std::string HOB_FRAME_WND::get_file_name() const {
    // The || is evaluated before the ?:, so either a missing path or a singleton gives the tool's
    // name.
    return m_filepath.fullpath().empty() || is_singleton() ? m_app_name : get_shown_path(m_filepath);
}

QString HOB_FRAME_WND::get_qstring_filepath() const {
    // An untitled document gives an empty string even if m_filepath already holds a name, so
    // callers do not take that for a file on disk.
    return m_untitled ? QString() : QString::fromStdString(m_filepath.fullpath());
}
