// The order of a run.

#include "tad_control_node_wdk.h"

#include "hub/tad_waits.h"
#include "message/tad_debug.h"
#include "mvr_data_instance.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_xml_lock.h"
#include "tad_node_registry.h"

#include <zyl_msg.h>
#include <zyl_thr.h>

// The final report is returned, not sent, so the caller has to deliver it.
TAD_CONTROL_NODE_WDK::LAST_REPORT TAD_CONTROL_NODE_WDK::acquire() {
    report(TAD_STATUS_STARTED, 0);
    const char* subject = m_version >= 4 ? "Power-Up Acquisition" : "Acquisition";
    tad_debug("%s begins on the instance: %s  with inst ID %d and ver %u", subject, m_instance_name.c_str(),
              m_info.instance_id, m_version);
    tad_debug("Acquisition in repetitive mode: %d with limit %u.", m_request.repetitive, m_request.limit);
    bool is_done = true;
    if (TAD_NODE_REGISTRY::get().is_simulation()) {
        simulate_passes();
    } else if (setup_session() && check_crc()) {
        is_done = run_passes();
    } else {
        // No pass has run, so a log made for this run would stay without samples.
        remove_empty_log();
        is_done = false;
    }
    // run_passes does this after each pass; here it also covers a simulation and a failed setup.
    leave_broadcast();
    tad_debug("%s ends on the instance: %s  with inst ID %d and ver %u", subject, m_instance_name.c_str(),
              m_info.instance_id, m_version);
    if (!is_done) {
        close(); // the device may have been configured anew; another run finds out
        return {m_callback, TAD_STATUS_FAILED, m_status};
    }
    return {m_callback, TAD_STATUS_SUCCEEDED + (m_is_power_up ? TAD_STATUS_POWER_UP : 0U), 0};
}

// A failed pass ends the run, but the logs of earlier passes stay. Having no place for another
// pass still counts as success.
bool TAD_CONTROL_NODE_WDK::run_passes() {
    // Only a reused log can hold samples already, and a negative trigger position means that it
    // doesn't.
    m_is_log_filled = m_request.reuse_log && m_data_log->get_data_trigger_position() >= 0;
    for (unsigned pass_count = 1;; ++pass_count) {
        const bool is_done = run_pass();
        leave_broadcast();
        if (!is_done) {
            // Restored first, while the log is sure not to have been removed by the next call.
            restore_log();
            remove_empty_log();
            return false;
        }
        if (!is_another_pass_wanted(pass_count) || !take_next_log()) return true;
    }
}

// A step runs only when the one before it succeeded.
bool TAD_CONTROL_NODE_WDK::run_pass() {
    return arm() && poll_state() && offload();
}

// Passes count from 1: with limit 3, passes 1 and 2 are followed by another and pass 3 is the
// last. Limit 0 sets no end.
bool TAD_CONTROL_NODE_WDK::is_another_pass_wanted(unsigned pass_count) const {
    return m_request.repetitive && !m_stop.is_posted() &&
           (m_request.limit == 0 || pass_count < m_request.limit);
}

// False when there is nowhere to put more samples.
bool TAD_CONTROL_NODE_WDK::take_next_log() {
    const MVR_XML_DOM_GUARD guard; // until the log is held, nobody may remove it
    if (m_data_log.is_gone()) return false;
    // A reused log now holds the samples of the pass just done, a new one starts empty.
    m_is_log_filled = m_request.reuse_log;
    if (m_request.reuse_log) return true;
    MVR_DATA_LOG* log = m_data_trigger->create_log(nullptr, false);
    if (log) use_log(log);
    return log != nullptr;
}

void TAD_CONTROL_NODE_WDK::remove_empty_log() {
    if (!m_request.reuse_log) m_data_log->remove();
}

// Goes through the reports and log calls of a run without arming or polling a node.
void TAD_CONTROL_NODE_WDK::simulate_passes() {
    skip_start();
    for (unsigned pass_count = 1;; ++pass_count) {
        simulate_run();
        MSG_CHECK(m_data_log->start_acquisition(), "TAD");
        m_data_log->simulate_run();
        MSG_CHECK(m_data_log->end_acquisition(), "TAD");
        report(TAD_STATUS_OFFLOADED, 0, m_data_log.get());
        // From version 4 on, a simulation makes one pass even when repetition is requested.
        const bool is_repeating = m_version <= 3 && is_another_pass_wanted(pass_count);
        if (!is_repeating || !take_next_log()) return;
        thr_msleep(TAD_WAITS::poll);
    }
}

// Reports the stages in the order of a real capture, with parameters 0, 1 and 2 after the trigger.
void TAD_CONTROL_NODE_WDK::simulate_run() {
    report(TAD_STATUS_ARMED, 0);
    report(TAD_STATUS_TRIGGER_LEVEL, 0);
    report(TAD_STATUS_PRE_TRIGGER, 0);
    for (unsigned i = 0; i < 3; ++i)
        report(TAD_STATUS_POST_TRIGGER, i);
    report(TAD_STATUS_CAPTURED, 0);
}
