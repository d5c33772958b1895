/*
 * Adapts a frame window to projects being opened or closed and to changed assignments and
 * settings. Before the change a window can object by answering false, for instance when the user
 * cancels saving; afterwards the post steps bring title, menu, messages and revision boxes into
 * line. The main window also closes the others and objects while a flow runs.
 */
#include "hob_frame_wnd.h"
#include "hob_location_selection_model.h"
#include "hob_menu.h"
#include "hob_messages.h"
#include "hob_project.h"
#include "hob_status_display.h"

#include <algorithm>
#include <kyo_proj.h>
#include <mivq_mdi_area.h>
#include <mivq_msg_widget.h>
#include <mivq_resources.h>
#include <ogh_control_gui.h>
#include <QApplication>
#include <QComboBox>
#include <vector>

// What project and settings changes mean for a frame window.

bool HOB_FRAME_WND::ntfq_msg_pre_notify_project_open(std::uint64_t, bool) {
    return true;
}

bool HOB_FRAME_WND::ntfq_msg_notify_project_open(std::uint64_t, bool ok) {
    if (!ok) return false;
    const HOB_FRAME_WND* main = hob_get_main_frame_wnd();
    // While Save As opens the project, no window is asked to save, and the main window leaves the
    // others open.
    if ((!main || !main->m_opening_project_from_save_as) && !save_modified(true)) return false;
    return !is_main_window() || m_opening_project_from_save_as || close_all_windows(FIO_CLSID_NULL);
}

bool HOB_FRAME_WND::ntfq_msg_post_notify_project_open(std::uint64_t data, bool) {
    constexpr std::uint64_t OPENED = 1;
    if (data != OPENED) return true;
    m_menu->project_open();
    set_window_title(m_filepath);
    // False does not simply switch the action off in the other windows: enable_save_all_action()
    // turns it on again while a project is open.
    enable_save_all_action(is_main_window());
    if (is_main_window()) {
        // A window without a file of its own works in the project's directory.
        PROJ_PROJECT_BASE* project = hob_get_current_project();
        // An untitled window takes the project's directory, any other that of its own file. An
        // empty result leaves the current directory alone.
        const std::string directory =
            m_untitled && project ? project->get_directory() : m_filepath.full_directory();
        if (!directory.empty()) FIO_FILE_SYSTEM::set_current_directory(directory);
    }
    set_active_msg_tab(MIVQ_MSG_WIDGET::SYSTEM_TAB);
    hob_clear_system_messages();
    enable_revision_boxes(true);
    populate_sq2_revision();
    return true;
}

bool HOB_FRAME_WND::ntfq_msg_pre_notify_project_close(std::uint64_t, bool ok) {
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    // An objection raised earlier is passed on unchanged, and only the main window prompts, so the
    // user is told once.
    if (!ok || !is_main_window() || !project || !project->flow_is_active()) return ok;
    hob_prompt(hob_msg_ohob_cant_close_project_flow());
    return false;
}

bool HOB_FRAME_WND::ntfq_msg_notify_project_close(std::uint64_t, bool ok) {
    if (!ok || !save_modified(true)) return false;
    if (!is_main_window()) return true;
    // The result is kept because setup_assignment() runs even if a window refused to close.
    const bool closed = close_all_windows(FIO_CLSID_NULL);
    OGH_CONTROL_GUI::setup_assignment(true);
    return closed;
}

bool HOB_FRAME_WND::ntfq_msg_post_notify_project_close(std::uint64_t data, bool) {
    if (!data) return true;
    m_menu->project_close();
    set_window_title(m_filepath);
    // The action stays on if some window is still modified.
    enable_save_all_action(false);
    hob_clear_system_messages();
    hob_clear_processing_messages();
    set_status_message(QString());
    m_status_display->clear();
    close_settings_dialog();
    enable_revision_boxes(false);
    for (QComboBox* box : std::as_const(m_revision_boxes))
        box->clear();
    return true;
}

bool HOB_FRAME_WND::ntfq_msg_zeb_assignments_changed(std::uint64_t, bool) {
    // The boxes are filled anew, as the change may concern the revisions they list.
    populate_sq2_revision();
    set_window_title(m_filepath); // it names the current revision
    return true;
}

bool HOB_FRAME_WND::ntfq_msg_velq_updated(std::uint64_t data, bool) {
    constexpr int DISPLAY = 0;
    constexpr int FONT = 4;
    // The address of a list of changed kinds, only read here. One call can carry several: a list
    // of 0 and 4 runs both branches below.
    const auto* kinds = reinterpret_cast<const std::vector<int>*>(static_cast<std::uintptr_t>(data));
    if (!kinds) return true;
    if (std::ranges::find(*kinds, DISPLAY) != kinds->end()) {
        set_window_title(m_filepath);
        if (get_mdi_area()) {
            auto* mdi_area = qobject_cast<MIVQ_MDI_AREA*>(get_mdi_area());
            // An area of another class is an error, while a window without any area skips this
            // step.
            MSG_CHECK(mdi_area != NULL, "HOB");
            mdi_area->set_tabs();
        }
        HOB_LOCATION_SELECTION_MODEL::enable_selection_model();
    }
    if (std::ranges::find(*kinds, FONT) != kinds->end())
        QApplication::setFont(*MIVQ_FONT(MIVQ_FONT_APPLICATION).get_font());
    return true;
}

bool HOB_FRAME_WND::ntfq_msg_rdb_cache_freed(std::uint64_t, bool) {
    return true;
}
