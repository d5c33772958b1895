/*
 * Takes a frame window through the life of a flow. Before the start the main window saves files,
 * keeps a copy of the old messages and clears them; during the run each notified window adjusts
 * its menu and revision boxes, and flow_end() undoes that. The flag m_setup_for_flow_starting ties
 * the steps together: preparation clears it, and a finished flow or a start that came to nothing
 * sets it again, so one flow is not prepared twice. The data argument is a flow number at the
 * start, but an address at the finish.
 */
#include "hob_app.h"
#include "hob_display.h"
#include "hob_frame_info.h"
#include "hob_frame_mgr.h"
#include "hob_frame_wnd.h"
#include "hob_menu.h"
#include "hob_messages.h"
#include "hob_prj_ui_mgr.h"
#include "hob_processing_menu.h"
#include "hob_project.h"

#include <gix_cfgq.h>
#include <kyo_flow.h>
#include <kyo_proj.h>
#include <mivq_msg_widget.h>
#include <ogh_control_gui.h>
#include <QComboBox>
#include <yux_rdb.h>
#include <zyl_thr.h>

// Flows: before they start, while they run, what is said at their end.

namespace {

// One of the two message displays of the application.
HOB_DISPLAY* get_display(HOB_DISPLAY* (HOB_APP::*getter)() const) {
    const HOB_APP* app = hob_get_app();
    if (!app) MSG_INTERNAL_ERROR("no app", "HOB");
    // The getter is a member pointer, so both displays share these checks and callers can use the
    // result untested.
    HOB_DISPLAY* display = (app->*getter)();
    if (!display) MSG_INTERNAL_ERROR("no sys display", "HOB");
    return display;
}

} // namespace

void hob_clear_system_messages() {
    get_display(&HOB_APP::get_sys_display)->clear_msg();
}

void hob_clear_processing_messages() {
    get_display(&HOB_APP::get_pro_display)->clear_msg();
}

// Needs a project, as the path is built from its directory and name: a project named top gets the
// file prev_cmp_top in the database directory, plus the extension.
void hob_save_previous_compilation_messages() {
    HOB_DISPLAY* display = get_display(&HOB_APP::get_pro_display);
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    if (!project) return;
    FIO_PATH path = project->get_directory() + GEN_DB_DIR_NAME + "/prev_cmp_" + project->get_name();
    path.extension(fio_get_extension_string(FIO_EXTENSION_TYPE_PREVIOUS_MESSAGES));
    display->save_msg(path);
}

bool HOB_FRAME_WND::start_flow(FSTR_FLOW_ENUM flow, const std::string& args, bool a, bool b, bool c) {
    HOB_APP* app = hob_get_app();
    return app && app->start_flow(flow, args, a, b, c);
}

void HOB_FRAME_WND::stop_flow() {
    // A stop that comes after the flow has ended does nothing.
    if (flow_is_active()) flow_kill();
}

bool HOB_FRAME_WND::can_start_flow() const {
    return can_start_flow_impl(hob_project_is_open(), flow_is_active());
}

bool HOB_FRAME_WND::should_open_report_window_when_flow_starts(FSTR_FLOW_ENUM flow) const {
    // The flow's trait outweighs the user's setting, which counts as on while it was not stored.
    return !fstr_test_trait_of(flow, FSTR_FLOW_TRAIT_OPENS_NO_REPORT) &&
           CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).value(CFGQ_PJM_AUTO_OPEN_RPW_BEFORE_TASK, true).toBool();
}

// A missing report tool is the user's business only when the user asks for the report.
bool HOB_FRAME_WND::can_open_report() const {
    HOB_PRJ_UI_MGR* mgr = get_prj_ui_mgr();
    const std::string revision = mgr ? mgr->get_revision_name() : std::string();
    const QString file = QString::fromStdString(rdb_get_filename(revision.c_str(), RDB_REPORT_FLOW));
    const HOB_FRAME_INFO* info = get_frame_info(file);
    // Loading is the test itself: the library is released at once, and afterwards the handle only
    // serves as yes or no.
    const THR_DRL_HANDLE library = info ? thr_drl_load(info->get_server_name().c_str()) : nullptr;
    if (library) thr_drl_unload(library);
    return library;
}

bool HOB_FRAME_WND::flow_starting_setup(FSTR_FLOW_ENUM flow, bool save_first) {
    if (!is_main_window()) return false;
    // Preparation is done or under way, so nothing is saved or cleared a second time and the
    // caller's own value is the answer.
    if (!m_setup_for_flow_starting) return save_first;
    // Cleared before the saving, so that a call arriving while the user is asked does not prepare
    // again.
    m_setup_for_flow_starting = false;
    if (!save_first || !save_all_before_task()) {
        // A refused start leaves nothing prepared, so the next attempt has to begin anew. A false
        // save_first ends here too, without any saving.
        m_setup_for_flow_starting = true;
        return false;
    }
    if (!fstr_test_trait_of(flow, FSTR_FLOW_TRAIT_KEEPS_MESSAGES)) {
        // The copy is taken from the display that the next call empties, so the order matters.
        hob_save_previous_compilation_messages();
        hob_clear_processing_messages();
    }
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    if (project && fstr_test_trait_of(flow, FSTR_FLOW_TRAIT_NEEDS_ANALYZER_ASSIGNMENTS)) {
        OGH_CONTROL_GUI::setup_assignment(true);
        project->save();
    }
    return true;
}

void HOB_FRAME_WND::enable_revision_boxes(bool enable) {
    for (QComboBox* box : std::as_const(m_revision_boxes))
        box->setEnabled(enable);
}

void HOB_FRAME_WND::flow_end() {
    m_menu->flow_end();
    enable_revision_boxes(true);
}

bool HOB_FRAME_WND::ntfq_msg_pre_notify_flow_start(std::uint64_t data, bool ok) {
    if (!ok || !is_main_window()) return ok;
    // The starting flow counts as active already, so another one could start only if something is wrong.
    if (can_start_flow()) {
        hob_prompt(hob_msg_ohob_cant_start_flow());
        return false;
    }
    if (PROJ_PROJECT_BASE* project = hob_get_current_project()) {
        HOB_APP* app = hob_get_app();
        if (!app) MSG_INTERNAL_ERROR("no app", "HOB");
        // Without a window to show them in, messages of all kinds go to standard error.
        const bool is_seen = app->get_sys_report()->get_display();
        // Each start gets a new report. Project and application share it, and flow_finish_prompt()
        // later reads the counts from the application's pointer.
        auto* report = new MSG_REPORT(is_seen ? app->get_pro_display() : nullptr);
        project->set_report(report);
        app->set_pro_report(report);
    }
    // False if the user cancels the saving; if the flow was prepared earlier, true comes straight
    // back.
    return flow_starting_setup(static_cast<FSTR_FLOW_ENUM>(data), true);
}

bool HOB_FRAME_WND::ntfq_msg_notify_flow_start(std::uint64_t data, bool ok) {
    if (!ok) return false;
    constexpr int FLOW_OF_SYSTEM_MESSAGES = 85;
    const auto flow = static_cast<FSTR_FLOW_ENUM>(data);
    m_menu->flow_start();
    // The line may still show the result of the flow before.
    set_status_message(QString());
    set_active_msg_tab(flow == FLOW_OF_SYSTEM_MESSAGES ? MIVQ_MSG_WIDGET::SYSTEM_TAB
                                                       : MIVQ_MSG_WIDGET::PROCESSING_TAB);
    if (should_open_report_window_when_flow_starts(flow) && can_open_report())
        m_menu->get_processing_menu()->get_report_action()->trigger();
    // The revision must not change under a running flow; flow_end() enables the boxes again.
    enable_revision_boxes(false);
    return true;
}

bool HOB_FRAME_WND::ntfq_msg_post_notify_flow_start(std::uint64_t data, bool) {
    // A flow has started, so menu and boxes stay in their running state until the finish
    // notification calls flow_end().
    if (data) return true;
    // Nothing started: the next flow needs its own preparation.
    if (!flow_is_active()) m_setup_for_flow_starting = true;
    flow_end();
    return true;
}

bool HOB_FRAME_WND::ntfq_msg_pre_notify_flow_finish(std::uint64_t, bool) {
    return true;
}

bool HOB_FRAME_WND::ntfq_msg_notify_flow_finish(std::uint64_t, bool) {
    return true;
}

bool HOB_FRAME_WND::ntfq_msg_post_notify_flow_finish(std::uint64_t data, bool) {
    if (is_main_window()) {
        m_setup_for_flow_starting = true;
        // Zero becomes a null pointer, which skips both the application's end_flow() and the
        // signal, but not the resetting around them.
        const auto* finished = reinterpret_cast<const FLOW_FINISHED*>(static_cast<std::uintptr_t>(data));
        if (HOB_APP* app = hob_get_app(); app && finished)
            app->end_flow(finished->flow, finished->return_code);
        // The signal is left out when message boxes are suppressed. Its two zeros stand where
        // flow_finish_prompt() has its error and warning counts.
        if (finished && !MSG_DISPLAY::m_no_msg_box)
            emit flow_finish(QString::fromStdString(finished->file_name), finished->flow,
                             finished->return_code, 0, 0);
    }
    flow_end();
    return true;
}
