/*
 * Prepares an analyzer node for a run, from the session's data to the configured device. The
 * constructor and reinit() take the log, its trigger and the names through use_log() and
 * use_trigger(). setup_session() then opens the connection and has build_setup_data() turn the
 * trigger into configuration bits and size the capture buffer; check_crc() and arm() need that
 * connection. A setup length of 0 means that the configuration has yet to be built. Steps return
 * false on failure and leave the reason in m_status through fail().
 */
#include "tad_control_node_wdk.h"

#include "hub/tad_bits.h"
#include "hub/tad_control_node_broadcast.h"
#include "hub/tad_error.h"
#include "message/tad_debug.h"
#include "mvr_data_instance.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_xml_lock.h"
#include "tad_checksum.h"
#include "tad_control_node_wdk_v4.h"
#include "tad_control_node_wdk_v6.h"
#include "tad_msg.h"
#include "tad_node_registry.h"
#include "tad_setup_text.h"

#include <algorithm>
#include <zyl_mem.h>

std::unique_ptr<TAD_CONTROL_NODE_WDK> TAD_CONTROL_NODE_WDK::create(const REQUEST& request, unsigned version) {
    if (version >= 6) return std::make_unique<TAD_CONTROL_NODE_WDK_V6>(request);
    if (version >= 4) return std::make_unique<TAD_CONTROL_NODE_WDK_V4>(request, version);
    // The constructor is protected, so std::make_unique could not call it.
    return std::unique_ptr<TAD_CONTROL_NODE_WDK>(new TAD_CONTROL_NODE_WDK(request, version));
}

// Without a callback in the request, m_callback points to this node's own m_no_callback. That
// spares report() a null check, but such a pointer is good only as long as the node lives.
TAD_CONTROL_NODE_WDK::TAD_CONTROL_NODE_WDK(const REQUEST& request, unsigned version)
    : m_version(version)
    , m_request(request)
    , m_callback(request.ela_int ? request.ela_int : &m_no_callback) {
    use_log(request.log);
    use_trigger();
}

TAD_CONTROL_NODE_WDK::~TAD_CONTROL_NODE_WDK() {
    // A node that goes away while it still belongs to a broadcast counts as failed, so the others
    // don't wait for it.
    leave_broadcast();
}

void TAD_CONTROL_NODE_WDK::use_log(MVR_DATA_LOG* log) {
    m_data_log.set(log);
    m_log_name = log->get_name();
}

// Names are copied here, on the thread that asks for the run: the user may change them later.
void TAD_CONTROL_NODE_WDK::use_trigger() {
    m_data_trigger = m_data_log->get_trigger();
    MSG_CHECK(m_data_trigger != NULL, "TAD");
    m_data_signals = m_data_trigger->get_signal_set();
    MSG_CHECK(m_data_signals != NULL, "TAD");
    m_data_instance = m_data_signals->get_instance();
    MSG_CHECK(m_data_instance != NULL, "TAD");
    const MVR_DATA_SESSION* session = m_data_instance->get_session();
    MSG_CHECK(session != NULL, "TAD");
    // A session may have no name set; null becomes an empty string.
    const auto copy = [](const char* text) { return std::string(text ? text : ""); };
    m_hardware_name = copy(session->get_jtag_chain_name());
    m_device_name = copy(session->get_jtag_device_name());
    m_instance_name = copy(m_data_instance->get_name());
    const MVR_DATA_INSTANCE_INFO info = m_data_instance->get_node_info();
    // The version is the one this node was created for, not the session's, which may be undefined.
    m_info = {info.instance_id, 0, static_cast<unsigned short>(info.mfg_id), info.node_id,
              static_cast<unsigned char>(m_version)};
    m_place = get_place(m_hardware_name, m_device_name);
    // Each number ends with a newline so that different nodes can't get the same text: 1 and 10
    // give "1\n10\n", while 11 and 0 give "11\n0\n". The place starts with the hardware and device
    // names, which lets nodes be matched by device.
    for (const int number :
         {int(m_info.manufacturer_id), int(m_info.node_id), int(m_info.version), int(m_info.instance_id)})
        m_place += std::to_string(number) + '\n';
    if (m_version > 0) m_expected_crc = m_data_trigger->get_crc_value(false);
}

void TAD_CONTROL_NODE_WDK::set_broadcast(std::shared_ptr<TAD_CONTROL_NODE_BROADCAST> broadcast) {
    m_broadcast = std::move(broadcast);
}

void TAD_CONTROL_NODE_WDK::leave_broadcast() {
    // Dropping the pointer afterwards makes a second call do nothing, so a node fails its
    // broadcast once at most.
    if (m_broadcast) m_broadcast->fail();
    m_broadcast.reset();
}

void TAD_CONTROL_NODE_WDK::skip_start() {
    if (m_broadcast) m_broadcast->withdraw();
    m_broadcast.reset();
}

bool TAD_CONTROL_NODE_WDK::reinit(const REQUEST& request) {
    // A version that only the device knows holds as long as the connection.
    const bool is_same_version = m_data_instance->is_version_not_defined()
                                     ? m_connection != nullptr
                                     : m_data_instance->get_node_info().version == m_version;
    // Refused before anything is changed. A node can't switch versions, because the version is
    // constant and decides the class.
    if (!is_same_version) return false;
    m_stop.reset();
    m_status = TAD_NODE_FINE;
    m_last_state = STATE_ARMED;
    m_is_power_up = false;
    m_request = request;
    if (request.ela_int) m_callback = request.ela_int;
    use_log(request.log);
    // Copied because use_trigger() overwrites m_place. The place includes the ids, so a connection
    // opened for instance 1 is closed when the instance id is now 2; setup_session() would
    // otherwise go on using it.
    const std::string place = m_place;
    use_trigger();
    if (m_place != place) close();
    m_setup_length = 0; // to be built from the trigger as it is now
    return true;
}

void TAD_CONTROL_NODE_WDK::report(unsigned code, unsigned param, void* data) {
    m_callback->report_status(code, param, data);
}

bool TAD_CONTROL_NODE_WDK::fail(unsigned status) {
    m_status = status;
    return false;
}

bool TAD_CONTROL_NODE_WDK::fail_with_error(int error) {
    return fail(tad_map_error(error));
}

bool TAD_CONTROL_NODE_WDK::setup_session() {
    // An open connection is used again, and the configuration is built only if reinit() has set
    // its length to 0.
    if (m_connection) return m_setup_length > 0 || build_setup_data();

    // The connection gets the address of m_stop, which is declared before m_connection and
    // therefore outlives it.
    auto connection = std::make_unique<TAD_CONTROL_NODE>(m_info, &m_stop);
    if (const int error = connection->open(m_hardware_name.c_str(), m_device_name.c_str()))
        return fail_with_error(error);
    // open() can succeed without finding the node. A node of another version gets a status of its
    // own, so the user learns that it is there.
    if (!connection->is_opened()) {
        if (connection->is_version_different()) {
            tad_msg_etad_version_mismatch()->post();
            return fail(TAD_NODE_VERSION);
        }
        tad_msg_etad_no_kep_node()->post();
        return fail(TAD_NODE_NOT_FOUND);
    }
    // Stored only once it is open, so a connection that isn't null can be used without asking
    // again.
    m_connection = std::move(connection);
    if (build_setup_data()) return true;
    m_connection.reset();
    return false;
}

bool TAD_CONTROL_NODE_WDK::build_setup_data() {
    TAD_SETUP_TEXT setup(*m_data_trigger, m_version);
    std::string text;
    bool has_layout;
    {
        // The lock covers the reading of the trigger and the layout, and is released before
        // messages are posted or memory is allocated.
        const MVR_XML_DOM_GUARD guard;
        text = setup.build_load_data();
        has_layout = read_layout();
    }
    // The flow program may be wrong, too.
    const std::size_t mistakes = setup.get_invalid_level_count() + !has_layout;
    // One message for each mistake: two invalid levels and a failed layout post three, but the
    // setup fails once.
    for (std::size_t i = 0; i < mistakes; ++i)
        tad_msg_etad_invalid_adv_trigger_cond(m_instance_name.c_str())->post();
    if (mistakes > 0) return fail(TAD_NODE_CONDITION);
    m_setup_data = tad_bits_to_bytes(text);
    // Counts bits, one for each character of the text, and not the bytes in m_setup_data.
    m_setup_length = static_cast<std::uint32_t>(text.size());
    return reserve_capture(m_layout.get_read_length(), &m_offload_data);
}

bool TAD_CONTROL_NODE_WDK::read_layout() {
    // Negative sizes become 0, as a plain conversion would turn -1 into 4294967295.
    const auto size = [](int value) { return static_cast<std::uint32_t>(std::max(value, 0)); };
    m_layout = {};
    m_layout.depth = size(m_data_signals->get_sample_depth());
    m_layout.data_width = size(m_data_signals->get_data_wire_width());
    m_layout.has_leading_word = m_version > 0;
    m_layout.word_width =
        m_version > 0 ? size(m_data_signals->get_ela_data_wire_width()) : m_layout.data_width;
    for (const bool power_up : {false, true})
        m_is_segmented[power_up] = m_data_trigger->is_segment_enabled(power_up);
    return true;
}

bool TAD_CONTROL_NODE_WDK::reserve_capture(std::uint64_t bits, TAD_BUFFER<unsigned char>* capture) {
    // The hub counts the bits of a scan with 32 bits.
    if (bits <= UINT32_MAX) *capture = tad_make_buffer<unsigned char>((bits + 7) / 8 + SPARE_BYTES);
    // The size is rounded up to whole bytes before the spare ones are added: 20 bits take 3 + 8 =
    // 11 bytes. Too many bits and too little memory both end here as KEP_FAILED.
    return (bits <= UINT32_MAX && *capture) || fail_with_error(KEP_FAILED);
}

bool TAD_CONTROL_NODE_WDK::check_crc() {
    if (m_version == 0) return true;
    std::uint32_t crc = 0;
    if (const int error = tad_read_checksum(*m_connection, m_version, &crc)) return fail_with_error(error);
    tad_debug("CRC Check expect: %X  read: %X", m_expected_crc, crc);
    // A checksum of 0 is refused even when 0 is expected. The bypass skips the comparison but not
    // the read, so a connection error still fails the check.
    if (TAD_NODE_REGISTRY::get().is_crc_bypassed() || (crc == m_expected_crc && crc != 0)) return true;
    tad_msg_etad_sof_incompatible(stl_sprintf("0x%X", m_expected_crc).c_str(),
                                  stl_sprintf("0x%X", crc).c_str())
        ->post();
    return fail(TAD_NODE_CHECKSUM);
}

// The versions 0 and 1 are configured with the trigger as it is now, the later ones as it was at the start.
bool TAD_CONTROL_NODE_WDK::arm() {
    // Building again also reads the layout anew and replaces the capture buffer, so nothing that
    // an earlier pass left there may be needed any more.
    if (m_version <= 1 && !build_setup_data()) return false;
    // The reset goes first; if it fails, the configuration is not sent and the error is passed on
    // below. Up to version 2 the two instructions are 0 and 3, in version 3 they are 1 << 0 = 1
    // and 1 << 3 = 8.
    int error = m_connection->access_ir(get_instruction(ROLE_RESET), nullptr);
    if (!error)
        error = m_connection->access_ir_dr(get_instruction(ROLE_CONFIGURATION), m_setup_length,
                                           m_setup_data.data(), nullptr, nullptr);
    return !error || fail_with_error(error);
}
