/*
 * Starts, stops and reads out the acquisitions of the selected instances, and turns their reports
 * into row texts, hints for the views and the status line. run() makes a command for each selected
 * instance that is not acquiring yet and enters those that started in m_runs. Their reports come
 * back as events, which event() passes to on_report(); that looks up the run, stores the state
 * with the manager and lets tell_views() choose the hints. The last report of a run deletes its
 * command and its entry. m_had_obstacle links the status line with the rows, as it decides when
 * old failures are cleared from them.
 */
#include "controller/breq_acq_status.h"
#include "controller/breq_control_cmd_ela_int.h"
#include "controller/breq_messages.h"
#include "window/breq_instance_widget.h"

#include <hob_gui_test.h>
#include <kep_ogh.h>
#include <mivq_action_enum.h>
#include <mivq_plain_tip.h>
#include <msg_failures.h>
#include <QLineEdit>
#include <QStandardItemModel>

// --- the status line ---

void BREQ_INSTANCE_WIDGET::show_session_status(const BREQ_STATUS& status) {
    m_status_id = status.message_id;
    m_status_line->setText(status.text);
    m_status_line->setCursorPosition(0); // in a narrow window its beginning is shown
    m_status_line->setToolTip(mivq_get_plain_tip(status.text));
    QPalette colors;
    colors.setBrush(QPalette::Base, status.background);
    // A status with a colour of its own gets black text, as the light text of a dark theme could
    // be unreadable on it.
    if (status.background.style() != Qt::NoBrush) colors.setColor(QPalette::Text, Qt::black);
    m_status_line->setPalette(colors);
    for (const MIVQ_ACTION_ENUM id : {MIVQ_WDK_RUN_ACTION, MIVQ_WDK_REPEAT_ACTION, MIVQ_WDK_READ_DATA_ACTION})
        m_manager->get_action(id)->setProperty(HOB_ACTION_OBSTACLE, status.text);
}

void BREQ_INSTANCE_WIDGET::update_status_line() {
    // While the device is busy no obstacle is looked for, and m_had_obstacle stays as it was.
    if (m_is_jtag_in_use) {
        show_session_status(BREQ_STATUS(breq_msg_ibreq_waiting_for_jtag, MIVQ_BRUSH_WAITING));
        return;
    }
    // During an acquisition the condition below ends before std::exchange, so m_had_obstacle keeps
    // its value until a call when all is idle. Rows are reset only when it was true and the
    // session is free now; when it was false already, a failure text stays in its row.
    const BREQ_OBSTACLE obstacle = find_obstacle();
    const bool is_free = obstacle == BREQ_OBSTACLE::NONE;
    // With the last obstacle goes what earlier runs failed for, but an earlier capture is still one.
    if (!m_manager->is_any_instance_acquiring() && std::exchange(m_had_obstacle, !is_free) && is_free)
        for (int place = 0; place < m_model->rowCount(); ++place)
            if (m_model->item(place, COLUMN_STATUS)->data(ROLE_MESSAGE) !=
                breq_msg_ibreq_earlier_capture.get_id())
                show_status(place, breq_get_idle_status());
    show_session_status(get_session_status(obstacle));
}

BREQ_OBSTACLE BREQ_INSTANCE_WIDGET::find_obstacle() const {
    std::vector<int> rows;
    // An instance without a row in the manager has a negative one and is left out.
    for (const auto& instance : m_instances)
        if (instance->get_row() >= 0) rows.push_back(instance->get_row());
    return m_manager->find_obstacle(rows);
}

// The first reason that applies wins: a missing device hides that there are no instances, and an
// obstacle hides an acquisition in progress.
BREQ_STATUS BREQ_INSTANCE_WIDGET::get_session_status(BREQ_OBSTACLE obstacle) const {
    QString name;
    if (!m_manager->get_jtag_hardware(&name) || !m_manager->get_jtag_device(&name))
        return breq_get_obstacle_status(BREQ_OBSTACLE::JTAG);
    if (m_manager->is_empty()) return {breq_msg_ibreq_no_instances, MIVQ_BRUSH_WAITING};
    if (m_manager->get_node_count() == 0) return {breq_msg_ibreq_no_nodes, MIVQ_BRUSH_WAITING};
    if (obstacle == BREQ_OBSTACLE::NONE && m_manager->is_any_instance_acquiring())
        return {breq_msg_ibreq_acquisition_in_progress, MIVQ_BRUSH_IN_PROGRESS};
    return breq_get_obstacle_status(obstacle);
}

// --- the user's commands ---

// For the script that started it; what the panel shows, a sentence.
static void fail(const HOB_PROCESS& process, const char* what, const QString& reason) {
    process.fail(std::string("The logic analyzer ") + what + ": " + reason.toStdString() + '.');
}

void BREQ_INSTANCE_WIDGET::run(bool repetitive) {
    const MSG_IGNORED_FAILURES ignored; // the script hears of them when it waits
    std::vector<TAD_CONTROL::ACQ_PARAMETER> requests;
    for_selected_rows([&](int row) {
        if (m_manager->is_instance_acquiring(row)) return;
        m_manager->set_instance_acq_state(row, BREQ_ACQ_FAILED); // unless it starts
        TAD_CONTROL::ACQ_PARAMETER request;
        request.ela_int =
            new BREQ_CONTROL_CMD_ELA_INT(this, m_manager->get_instance_at(row)->get_data_instance());
        request.repetitive = repetitive;
        request.name_log_by_trigger_time = true;
        requests.push_back(request);
    });
    // The manager leaves those that it started in the list. With three wanted and two left, one
    // failure is told, with the present session status as its reason.
    const std::size_t wanted_count = requests.size();
    m_manager->run(&requests);
    if (requests.size() < wanted_count)
        fail(HOB_PROCESS(), "was not started", get_session_status(find_obstacle()).text);
    for (const TAD_CONTROL::ACQ_PARAMETER& request : requests) {
        auto* ela_int = static_cast<BREQ_CONTROL_CMD_ELA_INT*>(request.ela_int);
        // on_report() expects to find the command, so the entry has to exist before the first
        // report is handled. The HOB_PROCESS in it lasts until the last report erases the entry.
        m_runs.try_emplace(ela_int, m_manager, m_manager->find_row(ela_int->get_instance()));
    }
    on_selection_changed();
}

void BREQ_INSTANCE_WIDGET::on_tools_stop() {
    for_selected_rows([this](int row) {
        // The run stays in m_runs after this; only its last report removes it.
        if (m_manager->is_instance_acquiring(row)) m_manager->stop(row);
    });
}

void BREQ_INSTANCE_WIDGET::on_tools_data() {
    for_selected_rows([this](int row) {
        // Taken before the read, as the place in the table is looked up by the instance afterwards
        // and not by the row.
        const MVR_DATA_INSTANCE* instance = m_manager->get_instance_at(row)->get_data_instance();
        int depth = 0;
        unsigned error = TAD_NODE_FINE;
        if (m_manager->is_instance_acquiring(row) || !m_manager->get_sample_depth(&depth, row) || depth == 0)
            return;
        // Three results are possible: data, an error, or neither. The last means that there were
        // no samples and is shown as waiting, not as a failure of the device.
        const bool is_read = m_manager->read_data(row, &error);
        const bool has_failed = error != TAD_NODE_FINE;
        const BREQ_STATUS status = is_read      ? breq_get_idle_status()
                                   : has_failed ? breq_get_failure_status(error)
                                                : BREQ_STATUS(breq_msg_ibreq_no_samples, MIVQ_BRUSH_WAITING);
        if (!is_read) fail(HOB_PROCESS(), "gave no data", status.text);
        // Has to come before show_status(): it may set the rows to idle and would wipe the new
        // failure off.
        update_status_line(); // tells what to do about a failure
        // Without an obstacle to explain the failure, the status line names the communication
        // instead.
        if (has_failed && !m_had_obstacle)
            show_session_status(BREQ_STATUS(breq_msg_ibreq_jtag_communication_error, MIVQ_BRUSH_WAITING));
        const int place = find_place(instance);
        if (place >= 0) show_status(place, status);
    });
}

// --- reports ---

bool BREQ_INSTANCE_WIDGET::event(QEvent* event) {
    // What was in the way may have been removed while another window was active. The event still
    // goes on to the base.
    if (event->type() == QEvent::WindowActivate && (m_had_obstacle || ogh_is_design_changed()))
        update_status_line();
    if (event->type() != BREQ_UPDATE_STATE_EVENT::TYPE) return BREQ_PANEL::event(event);
    on_report(*static_cast<BREQ_UPDATE_STATE_EVENT*>(event));
    return true;
}

void BREQ_INSTANCE_WIDGET::on_report(const BREQ_UPDATE_STATE_EVENT& report) {
    const auto run = m_runs.find(report.get_ela_int());
    // Noted before the return below, so that a log which is already processed counts as samples,
    // too.
    if (report.get_log()) run->second.has_samples = true;
    if (report.get_log() && report.get_log()->is_post_acq_data_processed()) return;
    const MVR_DATA_INSTANCE* instance = report.get_ela_int()->get_instance();
    const int row = m_manager->find_row(instance); // -1 when the instance has gone meanwhile
    const unsigned status = report.get_status();
    // One that repeats is always stopped while it waits for more, and one that was stopped before its trigger
    // may have left the former samples where they are.
    const unsigned end = run->second.has_samples ? BREQ_ACQ_NOT_RUNNING : BREQ_ACQ_FAILED;
    m_manager->set_instance_acq_state(instance, report.is_last() ? end : status);
    const int place = find_place(instance);
    if (const auto text = run->second.report.get_status(status, report.get_parameter()); text && place >= 0)
        show_status(place, *text);
    if (row >= 0) tell_views(report, row);
    if (report.is_last()) {
        // The parameter is taken for an error code only together with BREQ_ACQ_FAILED.
        const unsigned error = status == BREQ_ACQ_FAILED ? report.get_parameter() : 0U;
        if (error != TAD_NODE_FINE) { // one that was stopped has none
            fail(run->second.process, "failed", breq_get_failure_status(error).text);
            // Lets the failure stay in its row: the next update_status_line() that finds no
            // obstacle resets the rows only if this is true.
            m_had_obstacle = false;
        } else if (!run->second.has_samples && place >= 0 && m_manager->is_data_available(true, row)) {
            show_status(place, BREQ_STATUS(breq_msg_ibreq_earlier_capture, MIVQ_BRUSH_WAITING));
        }
        // Erasing by iterator compares no keys, so the entry may still hold the deleted pointer.
        // The command that the report names must not be used from here on.
        delete run->first;
        m_runs.erase(run);
        // Other runs may go on, and the JTAG panel takes BREQ_HINT_IDLE as the end of running, so
        // only the last one to end sends it.
        if (!m_manager->is_any_instance_acquiring())
            m_manager->update_all_views(nullptr, BREQ_HINT_IDLE | BREQ_HINT_JTAG);
    }
    on_selection_changed();
}

void BREQ_INSTANCE_WIDGET::tell_views(const BREQ_UPDATE_STATE_EVENT& report, int row) {
    const int current = m_manager->get_current_instance_index();
    // When row 2 reports and row 3 is the current one, it counts as shown if row 3 is a power-up
    // row.
    const bool is_shown = row == current || (row + 1 == current && m_manager->is_power_up_row(current));
    const auto tell = [this](unsigned hint) { m_manager->update_all_views(nullptr, static_cast<int>(hint)); };
    // Without the power-up bit both kinds of trigger take the same branches; hints made from the
    // whole status still carry it.
    switch (report.get_status() & ~BREQ_ACQ_POWER_UP) {
    case BREQ_ACQ_STARTED:
        tell(BREQ_HINT_RUNNING | BREQ_HINT_JTAG | (is_shown ? unsigned{BREQ_HINT_LOGS} : 0));
        if (is_shown) tell(BREQ_HINT_REFRESH | BREQ_HINT_CANVAS | BREQ_HINT_TRIGGER | BREQ_HINT_CONFIG);
        tell(report.get_status() | BREQ_HINT_ACTION_ENDED);
        break;
    case BREQ_ACQ_ARMED:
    case BREQ_ACQ_TRIGGER_LEVEL:
        // The unsigned parameter is read as a signed one: 0xFFFFFFFF is -1 and updates the trigger
        // view, while 0 or 3 does not.
        if (static_cast<int>(report.get_parameter()) < 0) tell(BREQ_HINT_TRIGGER);
        break;
    case BREQ_ACQ_POST_TRIGGER:
        tell(BREQ_HINT_TRIGGER);
        break;
    case BREQ_ACQ_CAPTURED: {
        // Done for an instance that is not shown, too, so that its log reaches the manager; only
        // the hints are spared.
        const bool is_log_shown = m_manager->set_view_log(row, report.get_log());
        if (!is_shown) break;
        if (is_log_shown)
            tell(BREQ_HINT_CAPTURED | BREQ_HINT_LAYOUT | (report.get_status() & BREQ_ACQ_POWER_UP));
        tell(BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_LOGS);
        break;
    }
    case BREQ_ACQ_NOT_RUNNING:
    case BREQ_ACQ_FAILED: {
        constexpr unsigned ENDED =
            BREQ_HINT_IDLE | BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_INSTANCES;
        tell(report.get_status() | ENDED |
             (is_shown ? BREQ_HINT_CANVAS | BREQ_HINT_LOGS | BREQ_HINT_CONFIG | BREQ_HINT_TRIGGER : 0));
        break;
    }
    default:
        break;
    }
}
