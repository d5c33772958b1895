// Following a node from its start to the complete capture.

#include "tad_control_node_wdk.h"

#include "hub/tad_control_node_broadcast.h"
#include "hub/tad_waits.h"
#include "message/tad_debug.h"

#include <chrono>
#include <zyl_gen.h>
#include <zyl_thr.h>

namespace {

using CLOCK = std::chrono::steady_clock;

CLOCK::duration get_seconds(std::uint32_t count) {
    // The count is widened first, since a large one times the factor could wrap in 32 bits.
    return std::chrono::milliseconds(std::uint64_t(count) * TAD_WAITS::second);
}

} // namespace

// The tick count is taken after the broadcast has let the node go, so time spent in the check-in
// isn't part of it. After an error end_polling is skipped.
bool TAD_CONTROL_NODE_WDK::poll_state() {
    begin_polling();
    start_together();
    m_start_clock = gen_get_tick_count();
    const bool is_done = follow_capture();
    if (is_done) end_polling();
    return is_done;
}

// True for a complete capture, and also for one ended by a stop or the timeout, so that run_pass
// goes on to offload what there is.
bool TAD_CONTROL_NODE_WDK::follow_capture() {
    const CLOCK::time_point start = CLOCK::now();
    bool is_clock_awaited = true;
    bool is_stopped = false;
    int error = 0;
    NODE_STATE last;
    for (;;) {
        // A timeout of 0 means no limit.
        const bool is_time_up =
            m_request.timeout > 0 && CLOCK::now() - start > get_seconds(m_request.timeout);
        const bool is_stopping = m_stop.is_posted() || m_data_log.is_gone(); // nobody would get the samples
        NODE_STATE state;
        error = look_at_node(is_stopping, &state);
        // A busy node is tried again until a stop is asked for or the time is up. From then on the
        // same error ends the loop and fails the pass.
        if (error == KEP_BUSY && !is_stopping && !is_time_up) {
            report(TAD_STATUS_BUSY, 0);
            // Makes a trigger level seen before the wait news again, so that its report replaces
            // the busy one.
            last.state = STATE_ARMED;
        } else if (error) {
            break;
        } else {
            is_stopped = is_stopping;
            if (!follow_state(state, is_stopped, &last)) return fail(TAD_NODE_HARDWARE_CHANGED);
            if (is_clock_awaited && !is_stopped && last.state == STATE_ARMED &&
                CLOCK::now() - start > get_seconds(1)) {
                report(TAD_STATUS_NO_CLOCK, 0);
                is_clock_awaited = false;
            }
            // A capture found complete by this very look isn't stopped. Otherwise the look was
            // made without a stop, which has to be sent now.
            if (is_time_up && !is_stopped && last.state != STATE_COMPLETE) {
                is_stopped = true;
                error = send_stop();
            }
            if (is_stopped || last.state == STATE_COMPLETE) break;
        }
        thr_msleep(TAD_WAITS::poll);
    }
    m_last_state = last.state;
    return !error || fail_with_error(error);
}

void TAD_CONTROL_NODE_WDK::begin_polling() {
    report(TAD_STATUS_ARMED, 0);
}

// Otherwise the first look starts the node.
void TAD_CONTROL_NODE_WDK::start_together() {
    if (!m_broadcast) return;
    tad_debug("(INST ID: %d) Checkin.", m_info.instance_id);
    m_broadcast->check_in(*m_connection, get_instruction(ROLE_RUN), m_stop);
    tad_debug("(INST ID: %d) Broadcast done.", m_info.instance_id);
    m_broadcast.reset();
}

// Unlocks even when the read has failed, and then the error of the read is the one returned.
int TAD_CONTROL_NODE_WDK::look_at_node(bool is_stopping, NODE_STATE* state) {
    if (const int error = m_connection->lock(TAD_WAITS::poll_lock)) return error;
    const int error = read_state(is_stopping, state);
    const int unlock_error = m_connection->unlock();
    return error ? error : unlock_error;
}

// The low three bits are the state, the rest its parameter: 26 (binary 11010) gives state 2,
// parameter 3. When stopping, the second access overwrites the first value.
int TAD_CONTROL_NODE_WDK::read_state(bool is_stopping, NODE_STATE* state) {
    unsigned captured = 0;
    int error = m_connection->access_ir(get_instruction(ROLE_RUN), &captured);
    if (!error && is_stopping) error = m_connection->access_ir(get_instruction(ROLE_STOP), &captured);
    state->state = captured & 7;
    state->parameter = captured >> 3;
    return error;
}

int TAD_CONTROL_NODE_WDK::send_stop() {
    // The stop is sent even when somebody else holds the lock.
    const TAD_CONTROL_NODE::LOCK lock(*m_connection, TAD_CONTROL_NODE::LOCK_TIMEOUT_MS);
    return m_connection->access_ir(get_instruction(ROLE_STOP), nullptr);
}

// Level 2 followed by level 3 is reported, level 2 again only with has_changed set. In other
// states a new parameter alone is no news, unless the node is being stopped.
bool TAD_CONTROL_NODE_WDK::follow_state(const NODE_STATE& state, bool is_stopped, NODE_STATE* last) {
    const bool is_news =
        state.state != last->state || is_stopped ||
        (state.state == STATE_LEVEL && (state.parameter != last->parameter || state.has_changed));
    if (!is_news) return true;
    tad_debug("(INST ID: %d) Current state: %u, with param: %u", m_info.instance_id, state.state,
              state.parameter);
    *last = state;
    return report_state(state);
}

// False for a state outside the known ones, which the callers turn into a hardware change. The
// armed report has no power-up variant.
bool TAD_CONTROL_NODE_WDK::report_state(const NODE_STATE& state) {
    unsigned code;
    switch (state.state) {
    case STATE_ARMED:
        report(TAD_STATUS_ARMED, state.parameter);
        return true;
    case STATE_PRE:
        code = TAD_STATUS_PRE_TRIGGER;
        break;
    case STATE_COMPLETE:
        code = TAD_STATUS_CAPTURED;
        break;
    case STATE_LEVEL:
        code = TAD_STATUS_TRIGGER_LEVEL;
        break;
    case STATE_POST:
        code = TAD_STATUS_POST_TRIGGER;
        break;
    default:
        return false;
    }
    report(code + (m_is_power_up ? TAD_STATUS_POWER_UP : 0U), state.parameter);
    return true;
}
