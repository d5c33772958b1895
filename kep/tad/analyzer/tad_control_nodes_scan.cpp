/*
 * Lists the analyzer nodes of one device with their checksums, and answers questions from that
 * list. Setting another hardware or device name only marks the list stale; rescan opens the
 * device, goes through its nodes and keeps the matching ones. A lookup by node rescans a stale
 * list by itself, while the const queries demand a scan beforehand. The first error of a scan
 * stays in m_status, from which the queries tell an absent device from failed communication.
 */
#include "tad_control_nodes_scan.h"

#include "hub/tad_control_node.h"
#include "message/tad_debug.h"
#include "tad_checksum.h"

#include <zyl_msg.h>

namespace {

constexpr unsigned LATEST_VERSION = MVR_DATA_INSTANCE_INFO::CURRENT_VERSION;

// Either of two node ids will do, but the manufacturer must match as well.
bool is_analyzer(const KEP_NODE_INFO& node) {
    return node.manufacturer_id == MVR_DATA_INSTANCE_INFO::WENDRAK_MFG_ID &&
           (node.node_id == MVR_DATA_INSTANCE_INFO::WENDRAK_NODE_ID ||
            node.node_id == MVR_DATA_INSTANCE_INFO::WENDRAK_HDL_NODE_ID);
}

} // namespace

void TAD_CONTROL_NODES_SCAN::set_hardware_name(const char* hardware_name) {
    MSG_CHECK(hardware_name != NULL, "TAD");
    set_name(hardware_name, &m_hardware_name);
}

void TAD_CONTROL_NODES_SCAN::set_device_name(const char* device_name) {
    MSG_CHECK(device_name != NULL, "TAD");
    set_name(device_name, &m_device_name);
}

// Setting the same name again keeps the list, which saves a scan.
void TAD_CONTROL_NODES_SCAN::set_name(const char* name, std::string* stored_name) {
    if (!stored_name->empty() && *stored_name == name) return;
    *stored_name = name;
    m_is_stale = true;
}

void TAD_CONTROL_NODES_SCAN::rescan() {
    m_nodes.clear();
    tad_debug("Nodes scan begin...");
    MSG_CHECK(!m_hardware_name.empty() && !m_device_name.empty(), "TAD");
    TAD_HUB hub;
    // Replaces the status of the former scan, so old errors don't linger.
    m_status = hub.open(m_hardware_name.c_str(), m_device_name.c_str());
    if (!m_status) {
        // Stays 0 if the call fails, and the loop then visits no node.
        unsigned char count = 0;
        keep(hub.get_number_of_nodes(&count));
        for (int i = 0; i < count; ++i)
            scan_node(hub, static_cast<unsigned char>(i));
        keep(hub.close());
    }
    if (m_status) tad_debug("Nodes scan DOSK eror code: %d", m_status);
    tad_debug("Nodes scan end.");
    // Holds after a failed scan too: the device isn't tried again until a name changes or rescan
    // is called.
    m_is_stale = false;
}

// Keeps the first error but returns the one given: after 5, a 7 leaves m_status at 5 and returns
// 7.
int TAD_CONTROL_NODES_SCAN::keep(int error) {
    if (!m_status) m_status = error;
    return error;
}

// A node whose info can't be read is left out, and the scan goes on with the next.
void TAD_CONTROL_NODES_SCAN::scan_node(const TAD_HUB& hub, unsigned char index) {
    KEP_NODE_INFO node;
    if (keep(hub.get_node_info(index, &node)) || !is_analyzer(node)) return;
    NODE_INFO_CRC_PAIR pair{};
    pair.info.instance_id = node.instance_id;
    pair.info.mfg_id = node.manufacturer_id;
    pair.info.node_id = node.node_id;
    pair.info.version = node.version;
    // A node of another version is still listed, with checksum 0.
    if (node.version >= 1 && node.version <= LATEST_VERSION)
        pair.crc_value = read_crc_value(hub, index, node);
    m_nodes.push_back(pair);
    tad_debug("Nodes scan found wdk node: index %d, CRC %X", index, pair.crc_value);
}

std::uint32_t TAD_CONTROL_NODES_SCAN::read_crc_value(const TAD_HUB& hub, unsigned char index,
                                                     const KEP_NODE_INFO& node) {
    int handle = -1;
    if (keep(kep_node_open(hub.get_handle(), index, &handle))) return 0;
    std::uint32_t crc_value = 0;
    {
        // The inner block ends the connection before its handle is closed below.
        TAD_CONTROL_NODE connection(node, handle);
        keep(tad_read_checksum(connection, node.version, &crc_value));
    }
    keep(kep_node_close(handle));
    return crc_value;
}

// A false result means that no listed node fits; the checksum is then 0.
bool TAD_CONTROL_NODES_SCAN::get_node_crc_value(const MVR_DATA_INSTANCE_INFO& info,
                                                std::uint32_t* crc_value) {
    constexpr std::uint8_t UNDEFINED = MVR_DATA_INSTANCE_INFO::VERSION_NOT_DEFINED;
    MSG_CHECK(crc_value != NULL, "TAD");
    *crc_value = 0;
    if (m_is_stale) rescan();
    bool is_found = false;
    for (const auto& [node, node_crc_value] : m_nodes) {
        if (node.mfg_id != info.mfg_id || node.node_id != info.node_id ||
            node.instance_id != info.instance_id)
            continue;
        // An undefined version is replaced by the inferred one: undefined with inferred 5 fits a
        // node of version 5.
        const bool is_same_version = node.version == info.version ||
                                     (info.version == UNDEFINED && info.inferred_version == node.version);
        // With both versions undefined the first node with the same ids is found, but its checksum
        // isn't given, as the versions can't be compared.
        is_found = is_same_version || (info.version == UNDEFINED && info.inferred_version == UNDEFINED);
        if (is_same_version) *crc_value = node_crc_value;
        if (is_found) break;
    }
    tad_debug("Nodes scan look for node: mfg_id %u, node_id %d, version %d, inst_id %d -> found CRC %X",
              info.mfg_id, info.node_id, info.version, info.instance_id, *crc_value);
    return is_found;
}

void TAD_CONTROL_NODES_SCAN::check_scanned() const {
    if (m_is_stale) MSG_INTERNAL_ERROR("Must scan the device first", "TAD");
}

unsigned TAD_CONTROL_NODES_SCAN::get_number_of_nodes() const {
    check_scanned();
    return static_cast<unsigned>(m_nodes.size());
}

bool TAD_CONTROL_NODES_SCAN::is_wdk_instance_present() const {
    return get_number_of_nodes() > 0;
}

// Other errors, such as a node that couldn't be read, leave the device available.
bool TAD_CONTROL_NODES_SCAN::is_device_available() const {
    check_scanned();
    return m_status != KEP_NO_HARDWARE && m_status != KEP_NO_DEVICE && m_status != KEP_HARDWARE_CHANGED;
}

// The device was there, yet some step of the scan failed.
bool TAD_CONTROL_NODES_SCAN::is_jtag_comm_error() const {
    return is_device_available() && m_status != 0;
}
