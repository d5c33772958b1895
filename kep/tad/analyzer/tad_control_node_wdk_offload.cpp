// Reading the samples into the log.

#include "tad_control_node_wdk.h"

#include "message/tad_debug.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_xml_lock.h"

#include <cstring>

// Where the trigger and the last sample are depends on how far the capture came. Asking for it starts nothing
// unless the node was configured and never started, and then it has no samples.
bool TAD_CONTROL_NODE_WDK::offload_without_run() {
    if (m_data_signals->get_sample_depth() < 1 || m_data_signals->get_data_wire_width() < 1)
        return m_data_log->translate_bit_stream(u"", 0, -1, false);
    if (!setup_session() || !check_crc()) return false;
    begin_polling();
    NODE_STATE state;
    if (const int error = look_at_node(false, &state)) return fail_with_error(error);
    m_last_state = state.state;
    return offload();
}

bool TAD_CONTROL_NODE_WDK::offload() {
    if (is_former_capture_kept()) {
        restore_log();
        return true;
    }
    if (!m_data_log->start_acquisition()) tad_debug("INTERNAL ERROR: failed to acquire sync control on log");
    bool is_done;
    if (m_layout.depth < 1 || m_layout.data_width < 1)
        is_done =
            m_data_log->translate_bit_stream(u"", 0, m_last_state == STATE_COMPLETE ? 0 : -1, m_is_power_up);
    else
        is_done = read_samples();
    // On every way out, or the log would wait for its samples for ever.
    if (!m_data_log->end_acquisition()) tad_debug("INTERNAL ERROR: failed to acquire sync control on log");
    if (is_done && !m_data_log.is_gone())
        report(TAD_STATUS_OFFLOADED + (m_is_power_up ? TAD_STATUS_POWER_UP : 0U), 0, m_data_log.get());
    return is_done;
}

int TAD_CONTROL_NODE_WDK::read_register(ROLE role, std::uint64_t bits, unsigned char* capture) {
    std::memset(capture, 0, (bits + 7) / 8);
    return m_connection->access_ir_dr(get_instruction(role), static_cast<std::uint32_t>(bits), nullptr,
                                      nullptr, capture);
}

// A run that reuses its log and was stopped before it had captured anything of use keeps what is there.
bool TAD_CONTROL_NODE_WDK::is_read_skipped() const {
    const MVR_XML_DOM_GUARD guard;
    const bool is_continuous =
        m_last_state == STATE_POST && m_data_trigger->get_trigger_position(false) == MVR_PTYPE_CONTINUOUS;
    return m_last_state != STATE_COMPLETE && !is_continuous && m_request.reuse_log;
}

bool TAD_CONTROL_NODE_WDK::read_samples() {
    constexpr unsigned LATENCIES[] = {2, 2, 1, 0};
    return is_read_skipped() || read_plain_samples(LATENCIES[m_version]);
}

void TAD_CONTROL_NODE_WDK::trace_capture() const {
    const TAD_SAMPLE_HEADER header = m_layout.read_header(m_offload_data.get());
    tad_debug("(INST ID: %d) Node wrapped = %d, last acq address = %u, trigger address = %u",
              m_info.instance_id, header.is_wrapped, header.last_address, header.trigger_address);
}

bool TAD_CONTROL_NODE_WDK::read_plain_samples(unsigned trigger_latency) {
    if (const int error = read_register(ROLE_SAMPLES, m_layout.get_read_length(), m_offload_data.get()))
        return fail_with_error(error);
    trace_capture();
    TAD_SAMPLES samples;
    if (tad_decode_samples(m_layout, m_offload_data.get(), trigger_latency, &samples) !=
        TAD_DECODE_RESULT::OK)
        return fail_with_error(KEP_FAILED);
    const int trigger_position = get_trigger_position(samples);
    return store_samples(std::move(samples), trigger_position);
}

bool TAD_CONTROL_NODE_WDK::store_samples(TAD_SAMPLES samples, int trigger_position) {
    return m_data_log->translate_bit_stream(std::move(samples.text), samples.marks.get(),
                                            static_cast<int>(samples.count), trigger_position,
                                            m_is_power_up) ||
           fail_with_error(KEP_FAILED);
}

int TAD_CONTROL_NODE_WDK::get_trigger_position(const TAD_SAMPLES& samples) const {
    if (m_last_state != STATE_COMPLETE) return -1;
    return m_version >= 2 && m_is_segmented[false] ? 0 : samples.trigger_index;
}
