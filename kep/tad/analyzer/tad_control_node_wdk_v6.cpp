/*
 * Runs a capture on a version 6 node, whose state arrives as a long record of flags, counters and
 * flow state instead of a short status word. Setup probes for a length register and sizes the
 * buffers from the trigger. Each look then reads a record, checks it, decodes it into m_record and
 * copies it to the log, and the polling loop of the base class acts on the state found there. At
 * the end samples and marks are read together and decoded segment by segment. Because polling
 * overwrites the log's flags and counters, their former values are saved before a pass and put
 * back if it fails.
 */
#include "tad_control_node_wdk_v6.h"

#include "hub/tad_bits.h"
#include "message/tad_debug.h"
#include "mvr_data_manager.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_xml_lock.h"
#include "tad_msg.h"

#include <algorithm>
#include <zyl_cfg_ini.h>

namespace {

// Limits the flags only; counters are passed on in full number.
constexpr std::size_t MOST_FLAGS = 1024; // that a log takes

} // namespace

TAD_CONTROL_NODE_WDK_V6::TAD_CONTROL_NODE_WDK_V6(const REQUEST& request)
    : TAD_CONTROL_NODE_WDK_V4(request, 6)
    , m_is_named_by_trigger_time(request.name_log_by_trigger_time) {}

// The probe talks to the node, so it has to follow the base setup. Its result decides whether
// lengths are written and checksums compared.
bool TAD_CONTROL_NODE_WDK_V6::setup_session() {
    if (!TAD_CONTROL_NODE_WDK_V4::setup_session()) return false;
    m_has_length_register = probe_length_register();
    return true;
}

bool TAD_CONTROL_NODE_WDK_V6::read_layout() {
    TAD_CONTROL_NODE_WDK_V4::read_layout();
    m_layout.has_gap_bits = m_data_trigger->get_storage_qualifier_type(false) != MVR_SQTYPE_OFF &&
                            m_data_trigger->get_storage_qualifier_gap_record();
    // The gap flag travels as one more bit in each word: 8 bits become 9.
    if (m_layout.has_gap_bits) ++m_layout.word_width;
    // Without segments the whole depth is one segment. The minimum of 1 keeps the divisions by
    // m_segment_size valid at depth 0.
    m_segment_size = std::max(m_layout.depth, 1U);
    if (m_is_segmented[false])
        m_segment_size = static_cast<std::uint32_t>(m_data_trigger->get_usable_segment_size(false));
    // Depth 4096 with segments of 1024 makes 4 segments.
    return m_status_layout.set_trigger(*m_data_trigger, m_layout.depth / m_segment_size);
}

// Relies on the status layout and the segment size set by read_layout.
bool TAD_CONTROL_NODE_WDK_V6::build_setup_data() {
    if (!TAD_CONTROL_NODE_WDK_V4::build_setup_data()) return false;
    // Bits are rounded up to whole bytes: 37 bits take (37 + 7) / 8 = 5, plus the spare ones.
    m_record_scan.assign((m_status_layout.get_length() + 7) / 8 + SPARE_BYTES, 0);
    return reserve_capture(get_marks_length(), &m_offload_extra_data);
}

// Widened before the product, as the marks of all segments together may exceed 32 bits.
std::uint64_t TAD_CONTROL_NODE_WDK_V6::get_marks_length() const {
    return std::uint64_t(m_layout.depth / m_segment_size) * tad_get_segment_record_width(m_segment_size);
}

// An access that fails counts as no register, and the node is then used without checksums.
bool TAD_CONTROL_NODE_WDK_V6::probe_length_register() {
    const unsigned char probe[] = {0x0A, 0x0B, 0x0C, 0x0D};
    unsigned char captured[sizeof probe] = {};
    // Without the register the bits come out again.
    return get_connection().access_ir_dr(get_instruction(ROLE_READ_LENGTH), 32, probe, nullptr, captured) ==
               0 &&
           std::all_of(captured, captured + sizeof captured, [](unsigned char byte) { return byte == 0; });
}

// Without the register there is nothing to announce, which is a success. The low byte goes first:
// 0x1234 is sent as 34 12 00 00.
int TAD_CONTROL_NODE_WDK_V6::write_length(std::uint32_t bits) {
    if (!m_has_length_register) return 0;
    const unsigned char bytes[] = {static_cast<unsigned char>(bits), static_cast<unsigned char>(bits >> 8),
                                   static_cast<unsigned char>(bits >> 16),
                                   static_cast<unsigned char>(bits >> 24)};
    return get_connection().access_ir_dr(get_instruction(ROLE_READ_LENGTH), 32, bytes, nullptr, nullptr);
}

bool TAD_CONTROL_NODE_WDK_V6::check_integrity(const unsigned char* capture, std::uint64_t bits,
                                              unsigned instruction) {
    // Read once per process, so a later change of the setting has no effect.
    static const bool is_bypassed = cfg_is_on("wdk_bypass_tdo_crc_check");
    if (!m_has_length_register) return true;
    unsigned char captured[2] = {};
    if (get_connection().access_ir_dr(get_instruction(ROLE_INTEGRITY) | instruction, 16, nullptr, nullptr,
                                      captured))
        return true;
    const unsigned expected = tad_crc16(capture, bits);
    // The low byte comes first: 34 12 is 0x1234.
    const unsigned acquired = captured[0] | captured[1] << 8;
    if (acquired == expected) return true;
    tad_msg_etad_tdo_capture_integrity_err()->post();
    tad_debug("offload CRC acquired: %x expect: %x", acquired, expected);
    // With the bypass set a mismatch is still told to the user, but the data is accepted.
    return is_bypassed;
}

void TAD_CONTROL_NODE_WDK_V6::set_resource_counts() {
    m_data_log->set_number_counters(static_cast<int>(m_status_layout.get_counter_names().size()));
    m_data_log->set_number_flags(
        static_cast<int>(std::min(m_status_layout.get_flag_names().size(), MOST_FLAGS)));
}

// The caller must hold the lock, since length, record and checksum are separate accesses that
// belong together. A checksum mismatch is no error: it returns 0 with is_intact false, and the
// caller decides.
int TAD_CONTROL_NODE_WDK_V6::read_record(ROLE role, bool* is_intact) {
    const std::uint32_t bits = m_status_layout.get_length();
    int error = write_length(bits);
    if (!error) error = read_register(role, bits, m_record_scan.data());
    *is_intact = !error && check_integrity(m_record_scan.data(), bits, get_instruction(role));
    return error;
}

// Decodes what read_record left in m_record_scan, so it has to come before another read.
bool TAD_CONTROL_NODE_WDK_V6::store_record() {
    m_record = m_status_layout.decode(m_record_scan.data());
    return write_to_log(m_record);
}

// The loops go by the counts set in the log, so the record needs at least as many entries. A new
// flow state alone doesn't count as a change. The result reaches follow_state as has_changed: a
// counter going from 4 to 5 makes an unchanged trigger level news.
bool TAD_CONTROL_NODE_WDK_V6::write_to_log(const TAD_STATUS_RECORD& record) {
    const MVR_XML_DOM_GUARD guard;
    bool has_changed = false;
    m_data_log->set_state_value(record.flow_state);
    for (int i = 0; i < m_data_log->get_number_flags(); ++i) {
        has_changed |= m_data_log->get_flag_value(i) != record.flags[i];
        m_data_log->set_flag_value(i, record.flags[i]);
    }
    for (int i = 0; i < m_data_log->get_number_counters(); ++i) {
        has_changed |= m_data_log->get_counter_value(i) != record.counters[i];
        m_data_log->set_counter_value(i, record.counters[i]);
    }
    return has_changed;
}

// While the node runs, the log shows its flags and counters. What it held belongs to the samples in it.
bool TAD_CONTROL_NODE_WDK_V6::run_pass() {
    {
        // Held for the copy only, not for the pass, which may wait long for a trigger.
        const MVR_XML_DOM_GUARD guard;
        m_former_record = {};
        m_former_record.flow_state = m_data_log->get_state_value();
        for (int i = 0; i < m_data_log->get_number_flags(); ++i)
            m_former_record.flags.push_back(m_data_log->get_flag_value(i));
        for (int i = 0; i < m_data_log->get_number_counters(); ++i)
            m_former_record.counters.push_back(m_data_log->get_counter_value(i));
    }
    return TAD_CONTROL_NODE_WDK_V4::run_pass();
}

// The counts go first, as polling may have set others and write_to_log goes by them.
void TAD_CONTROL_NODE_WDK_V6::restore_log() {
    const MVR_XML_DOM_GUARD guard;
    m_data_log->set_number_flags(static_cast<int>(m_former_record.flags.size()));
    m_data_log->set_number_counters(static_cast<int>(m_former_record.counters.size()));
    write_to_log(m_former_record);
}

int TAD_CONTROL_NODE_WDK_V6::read_power_up_state(NODE_STATE* state, bool* is_power_up) {
    // Needed before store_record, which writes as many values as the log has room for.
    set_resource_counts();
    const TAD_CONTROL_NODE::LOCK lock(get_connection(), TAD_CONTROL_NODE::LOCK_TIMEOUT_MS);
    if (lock.get_error()) return lock.get_error();
    bool is_intact; // used in either case
    if (const int error = read_record(ROLE_POWER_UP_STATUS, &is_intact)) return error;
    store_record();
    *state = {m_record.state};
    *is_power_up = m_record.is_power_up;
    return 0;
}

void TAD_CONTROL_NODE_WDK_V6::begin_polling() {
    TAD_CONTROL_NODE_WDK_V4::begin_polling();
    // Set here too, since a pass whose power-up capture was already delivered never reads the
    // power-up status.
    set_resource_counts();
    // What the node told of its power-up capture holds until a record arrives intact.
    if (!m_is_power_up) m_record = {};
}

// Runs under the lock taken by look_at_node. A damaged record leaves m_record alone, so the state
// returned is that of the last intact one.
int TAD_CONTROL_NODE_WDK_V6::read_state(bool is_stopping, NODE_STATE* state) {
    bool is_intact;
    if (const int error = read_record(ROLE_RUN, &is_intact)) return error;
    if (is_intact) state->has_changed = store_record();
    if (m_status_layout.has_flow_control() && cfg_is_on("wdk_show_state_status")) show_record();
    // Only now: a capture that has become complete since the last look is decoded in another way.
    if (is_stopping)
        if (const int error = get_connection().access_ir(get_instruction(ROLE_STOP), nullptr)) return error;
    state->state = m_record.state;
    // The complement tells a state of the flow control from a trigger level.
    if (m_status_layout.has_flow_control()) state->parameter = ~static_cast<unsigned>(m_record.flow_state);
    return set_power_up(m_record.is_power_up);
}

// A flow state beyond the known names is shown with an empty name. A negative one becomes a huge
// index and is caught by the same comparison.
void TAD_CONTROL_NODE_WDK_V6::show_record() const {
    const auto message = tad_msg_itad_runtime_status_message(m_instance_name.c_str());
    const auto& states = m_status_layout.get_state_names();
    const auto state = static_cast<std::size_t>(m_record.flow_state);
    message->add_msg(
        tad_msg_itad_state_value_message(state < states.size() ? states[state].c_str() : "").release());
    for (std::size_t i = 0; i < m_record.flags.size(); ++i)
        message->add_msg(
            tad_msg_itad_flag_value_message(m_status_layout.get_flag_names()[i].c_str(), m_record.flags[i])
                .release());
    for (std::size_t i = 0; i < m_record.counters.size(); ++i) {
        tad_debug("counter value %zu = %d\n", i, m_record.counters[i]);
        message->add_msg(tad_msg_itad_counter_value_message(m_status_layout.get_counter_names()[i].c_str(),
                                                            m_record.counters[i])
                             .release());
    }
    message->post();
}

// A capture without a trigger gets an ordinary automatic name, as there is no trigger time to
// take.
void TAD_CONTROL_NODE_WDK_V6::end_polling() {
    if (!m_is_named_by_trigger_time || is_former_capture_kept()) return;
    const std::string name = has_triggered()
                                 ? MVR_DATA_MANAGER::name_auto_gen_trigger_time(m_start_clock, "log")
                                 : MVR_DATA_MANAGER::name_auto_gen("log");
    const MVR_XML_DOM_GUARD guard;
    const std::string present = m_data_log->get_name();
    if (present != m_log_name && !MVR_DATA_MANAGER::is_automatic_name(present.c_str()))
        return; // the user has named it meanwhile
    m_data_log->set_name_of_next_samples(name.c_str());
    // Read back, so that the next pass recognizes the name as its own and may replace it.
    m_log_name = m_data_log->get_name();
}

// Each segment has a trigger.
bool TAD_CONTROL_NODE_WDK_V6::has_triggered() const {
    // A segment index above 0 means that an earlier segment was filled, even if the current one
    // still waits.
    return TAD_CONTROL_NODE_WDK_V4::has_triggered() || m_record.segment > 0;
}

// Unlike read_record, passes on data with a wrong checksum as a success. The lock must be held.
int TAD_CONTROL_NODE_WDK_V6::read_checked(ROLE role, std::uint64_t bits, unsigned char* capture) {
    int error = write_length(static_cast<std::uint32_t>(bits));
    if (!error) error = read_register(role, bits, capture);
    // The user is told of damaged samples, and gets them nevertheless.
    if (!error) check_integrity(capture, bits, 0);
    return error;
}

bool TAD_CONTROL_NODE_WDK_V6::read_samples() {
    {
        // One lock covers both reads, so that nobody gets in between samples and marks. It is
        // released before the decoding, which doesn't need the node.
        const TAD_CONTROL_NODE::LOCK lock(get_connection(), TAD_CONTROL_NODE::LOCK_TIMEOUT_MS);
        int error = lock.get_error();
        if (!error) error = read_checked(ROLE_SAMPLES, m_layout.get_read_length(), m_offload_data.get());
        if (!error) error = read_checked(ROLE_MARKS, get_marks_length(), m_offload_extra_data.get());
        if (error) return fail_with_error(error);
    }
    trace_capture();
    TAD_SAMPLES samples;
    if (tad_decode_segments(m_layout, m_offload_data.get(), m_segment_size, m_offload_extra_data.get(),
                            m_last_state == STATE_COMPLETE, &samples) != TAD_DECODE_RESULT::OK)
        return fail_with_error(KEP_FAILED);
    const int segmented_position = has_triggered() ? 0 : -1;
    // Taken before the samples are moved away. With segments the position is 0 once triggered,
    // otherwise -1.
    const int trigger_position = m_is_segmented[false] ? segmented_position : samples.trigger_index;
    if (!store_samples(std::move(samples), trigger_position)) return false;
    m_data_log->write_to_dom();
    return true;
}
