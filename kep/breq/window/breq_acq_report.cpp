#include "window/breq_acq_report.h"

#include "controller/breq_acq_status.h"
#include "controller/breq_messages.h"
#include "controller/breq_tx_manager.h"
#include "widget/breq_controls.h"

#include <algorithm>
#include <tad_control_ela_int.h>

namespace {

template <class MESSAGE>
BREQ_STATUS get_phase(bool is_power_up, const MESSAGE& message, const MESSAGE& power_up_message) {
    return is_power_up ? BREQ_STATUS(power_up_message, breq_get_power_up_brush())
                       : BREQ_STATUS(message, MIVQ_BRUSH_IN_PROGRESS);
}

} // namespace

BREQ_STATUS breq_get_idle_status() {
    return {breq_msg_ibreq_not_running, MIVQ_COLOR(MIVQ_COLOR_BACKGROUND).get_color()};
}

BREQ_STATUS breq_get_obstacle_status(BREQ_OBSTACLE obstacle) {
    switch (obstacle) {
    case BREQ_OBSTACLE::CONDITION:
        return {breq_msg_ibreq_complete_condition, MIVQ_BRUSH_ERROR};
    case BREQ_OBSTACLE::COMPILATION:
        return {breq_msg_ibreq_compile_design, MIVQ_BRUSH_ERROR};
    case BREQ_OBSTACLE::CHANGED_FILE:
        return {breq_msg_obreq_changed_session, MIVQ_BRUSH_ERROR};
    case BREQ_OBSTACLE::OTHER_SESSION:
        return {breq_msg_ibreq_other_session, MIVQ_BRUSH_ERROR};
    case BREQ_OBSTACLE::ROUTING:
        return {breq_msg_ibreq_reroute_design, MIVQ_BRUSH_ERROR};
    case BREQ_OBSTACLE::JTAG:
        return {breq_msg_ibreq_invalid_jtag_configuration, MIVQ_BRUSH_WAITING};
    case BREQ_OBSTACLE::PROGRAMMING:
        return {breq_msg_ibreq_program_device, MIVQ_BRUSH_ERROR};
    case BREQ_OBSTACLE::NONE:
        break;
    }
    return {breq_msg_ibreq_ready_to_acquire, Qt::NoBrush};
}

BREQ_STATUS breq_get_failure_status(unsigned error) {
    const auto fail = [](const auto& message) { return BREQ_STATUS(message, MIVQ_BRUSH_ERROR); };
    switch (error) {
    case TAD_NODE_HUB_VERSION:
        return fail(breq_msg_ebreq_jtag_err_version_diff);
    case TAD_NODE_NO_HARDWARE:
        return fail(breq_msg_ebreq_jtag_err_no_hardware);
    case TAD_NODE_HARDWARE_CHANGED:
        return fail(breq_msg_ebreq_jtag_err_handware_changed);
    case TAD_NODE_BUSY:
        return fail(breq_msg_ebreq_jtag_err_handware_busy);
    case TAD_NODE_NOT_FOUND:
        return fail(breq_msg_ebreq_jtag_err_no_kep_node);
    case TAD_NODE_JTAG_ERROR:
        return fail(breq_msg_ebreq_jtag_err_jtag_error);
    case TAD_NODE_CHECKSUM:
        return fail(breq_msg_ebreq_jtag_err_sof_incompatible);
    case TAD_NODE_VERSION:
        return fail(breq_msg_ebreq_jtag_err_version_mismatch);
    case TAD_NODE_CONDITION:
        return fail(breq_msg_ebreq_incomplete_condition);
    default:
        return breq_get_idle_status(); // it was given up, or has told the reason in a message of its own
    }
}

BREQ_ACQ_REPORT::BREQ_ACQ_REPORT(const BREQ_TX_MANAGER* manager, int row)
    : m_has_trigger_in(manager->is_trigger_in_enabled(row))
    , m_state_names(manager->get_state_names(row)) {}

std::optional<BREQ_STATUS> BREQ_ACQ_REPORT::get_status(unsigned status, unsigned parameter) const {
    const bool is_power_up = status & BREQ_ACQ_POWER_UP;
    switch (status & ~BREQ_ACQ_POWER_UP) {
    case BREQ_ACQ_ARMED:
    case BREQ_ACQ_TRIGGER_LEVEL:
        return get_progress(static_cast<int>(parameter), is_power_up);
    case BREQ_ACQ_PRE_TRIGGER:
        return get_phase(is_power_up, breq_msg_ibreq_acquiring_pre_trigger_data,
                         breq_msg_ibreq_powerup_acquiring_pre_trigger_data);
    case BREQ_ACQ_POST_TRIGGER:
        return get_phase(is_power_up, breq_msg_ibreq_acquiring_post_trigger_data,
                         breq_msg_ibreq_powerup_acquiring_post_trigger_data);
    case BREQ_ACQ_OFFLOADING:
        return get_phase(is_power_up, breq_msg_ibreq_offloading_data, breq_msg_ibreq_powerup_offloading_data);
    case BREQ_ACQ_NO_CLOCK:
        return BREQ_STATUS(is_power_up ? breq_msg_ibreq_powerup_waiting_for_clock
                                       : breq_msg_ibreq_waiting_for_clock,
                           MIVQ_BRUSH_WAITING);
    case BREQ_ACQ_BUSY:
        return BREQ_STATUS(breq_msg_ibreq_jtag_communication_busy, MIVQ_BRUSH_WAITING);
    case BREQ_ACQ_NOT_RUNNING:
        return breq_get_idle_status();
    case BREQ_ACQ_FAILED:
        return breq_get_failure_status(parameter);
    default:
        return std::nullopt;
    }
}

// A negative progress is a state of the flow program. Otherwise it counts the levels that were met, and the
// trigger input is the first of them when there is one.
BREQ_STATUS BREQ_ACQ_REPORT::get_progress(int progress, bool is_power_up) const {
    const auto say = [](const QString& text) {
        BREQ_STATUS status(breq_msg_ibreq_trigger_level, MIVQ_BRUSH_IN_PROGRESS);
        status.text = text;
        return status;
    };
    if (progress < 0) {
        const QString name = m_state_names.value(-progress - 1);
        return say(QStringLiteral("Currently in state %1: %2")
                       .arg(-progress)
                       .arg(name.isEmpty() ? QStringLiteral("ST%1").arg(-progress) : name));
    }
    const int level = std::max(progress - !m_has_trigger_in, 0);
    if (level == 0)
        return get_phase(is_power_up, breq_msg_ibreq_waiting_for_trigger,
                         breq_msg_ibreq_powerup_waiting_for_trigger);
    if (level == 1 && m_has_trigger_in) return {breq_msg_ibreq_trigger_in_met, MIVQ_BRUSH_IN_PROGRESS};
    return say(QStringLiteral("Trigger level %1 met").arg(progress - 1));
}
