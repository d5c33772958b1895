#include "tad_control_node_wdk_v4.h"

#include "message/tad_debug.h"
#include "mvr_data_instance.h"

namespace {

// A node whose power-up capture was delivered. The connection ends when the device is configured anew.
struct DELIVERED {
    std::string place;
    TAD_CONTROL_NODE node;

    DELIVERED(const std::string& node_place, const KEP_NODE_INFO& info)
        : place(node_place)
        , node(info) {}
};

} // namespace

// A power-up capture under way is followed without arming the node, a complete one is just read. The node
// goes on offering it until it is armed.
bool TAD_CONTROL_NODE_WDK_V4::run_pass() {
    m_is_power_up = m_is_power_up_complete = false;
    const bool is_active = !is_power_up_delivered() && read_status();
    if (!is_active) {
        m_is_power_up = false; // from here on a normal capture
        if (!arm()) return false;
    }
    if (m_is_power_up_complete)
        skip_start();
    else if (!poll_state())
        return false;
    if (!offload()) return false;
    if (m_is_power_up) remember_power_up();
    return true;
}

bool TAD_CONTROL_NODE_WDK_V4::is_power_up_delivered() const {
    const auto delivered = std::static_pointer_cast<DELIVERED>(m_data_instance->get_node_memory());
    return delivered && delivered->place == get_place() && delivered->node.is_connected();
}

void TAD_CONTROL_NODE_WDK_V4::remember_power_up() {
    auto delivered = std::make_shared<DELIVERED>(get_place(), m_info);
    delivered->node.open(m_hardware_name.c_str(), m_device_name.c_str());
    m_data_instance->set_node_memory(std::move(delivered));
}

// Whether there is a power-up capture. A node that doesn't answer is armed, which tells what is wrong.
bool TAD_CONTROL_NODE_WDK_V4::read_status() {
    NODE_STATE state;
    if (read_power_up_state(&state, &m_is_power_up)) return false;
    if (!report_state(state)) return fail(TAD_NODE_HARDWARE_CHANGED);
    if (!m_is_power_up || state.state == STATE_ARMED) return false;
    m_is_power_up_complete = state.state == STATE_COMPLETE;
    if (m_is_power_up_complete) m_last_state = STATE_COMPLETE;
    return true;
}

int TAD_CONTROL_NODE_WDK_V4::read_power_up_state(NODE_STATE* state, bool* is_power_up) {
    unsigned captured = 0;
    const int error = get_connection().access_ir(get_instruction(ROLE_POWER_UP_STATUS), &captured);
    *state = {captured & 7, captured >> 4};
    *is_power_up = captured & 8;
    return error;
}

void TAD_CONTROL_NODE_WDK_V4::simulate_run() {
    report(TAD_STATUS_ARMED, 0);
    report(TAD_STATUS_TRIGGER_LEVEL + TAD_STATUS_POWER_UP, 0);
    report(TAD_STATUS_PRE_TRIGGER + TAD_STATUS_POWER_UP, 0);
    for (unsigned i = 0; i < 3; ++i)
        report(TAD_STATUS_POST_TRIGGER + TAD_STATUS_POWER_UP, i);
    report(TAD_STATUS_CAPTURED + TAD_STATUS_POWER_UP, 0);
}

void TAD_CONTROL_NODE_WDK_V4::begin_polling() {
    m_is_normal_seen = false;
}

int TAD_CONTROL_NODE_WDK_V4::read_state(bool is_stopping, NODE_STATE* state) {
    if (const int error = TAD_CONTROL_NODE_WDK::read_state(is_stopping, state)) return error;
    const bool is_power_up = state->parameter & 1;
    state->parameter >>= 1;
    return set_power_up(is_power_up);
}

int TAD_CONTROL_NODE_WDK_V4::set_power_up(bool is_power_up) {
    if (is_power_up && m_is_normal_seen) {
        tad_debug("Invalid State change, non power-up trigger became power-up trigger");
        return KEP_FAILED;
    }
    m_is_normal_seen = !is_power_up;
    m_is_power_up = is_power_up;
    return KEP_SUCCESS;
}

bool TAD_CONTROL_NODE_WDK_V4::read_samples() {
    return read_plain_samples(0);
}

int TAD_CONTROL_NODE_WDK_V4::get_trigger_position(const TAD_SAMPLES& samples) const {
    if (m_is_segmented[m_is_power_up]) return m_last_state == STATE_LEVEL ? -1 : 0;
    return m_last_state == STATE_COMPLETE ? samples.trigger_index : -1;
}
