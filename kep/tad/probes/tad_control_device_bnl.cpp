/*
 * Scans a device for Buttons and Lights nodes and keeps them in a table, taken from the hardware
 * through a hub or from an ini switch. Construction and rescan share one build step, and rescan
 * empties the table first. On hardware the place in the table is the instance id, so there can be
 * empty places and the node count is kept apart from the table's size. Each hardware node shares
 * the hub, which thus outlives the scan.
 */
#include "tad_control_device_bnl.h"

#include "hub/tad_hub.h"
#include "message/tad_debug.h"
#include "message/tad_simulated_nodes.h"
#include "mvr_data_instance_info.h"
#include "tad_control_node_bnl.h"

#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

namespace {

constexpr const char* SIMULATION_SWITCH = "bnl_simulation";
constexpr unsigned PROBES_NODE_ID = 9;

} // namespace

TAD_CONTROL_DEVICE_BNL::TAD_CONTROL_DEVICE_BNL(const char* hardware_name, const char* device_name)
    : m_is_simulation(!cfg_get_value(SIMULATION_SWITCH).empty()) {
    MSG_CHECK(hardware_name != NULL && device_name != NULL, "TAD");
    m_hardware_name = hardware_name;
    m_device_name = device_name;
    build_nodes();
}

TAD_CONTROL_DEVICE_BNL::~TAD_CONTROL_DEVICE_BNL() = default;

bool TAD_CONTROL_DEVICE_BNL::rescan(const char* hardware_name, const char* device_name) {
    close_device();
    // A null name keeps the former one.
    if (hardware_name) m_hardware_name = std::string(hardware_name);
    if (device_name) m_device_name = std::string(device_name);
    if (m_is_simulation) cfg_read_ini_file();
    tad_debug("Rescan for Buttons and Lights nodes on %s in the chain, %s", m_device_name.c_str(),
              m_hardware_name.c_str());
    return build_nodes();
}

void TAD_CONTROL_DEVICE_BNL::close_device() {
    m_nodes.clear();
    m_node_count = 0;
}

TAD_CONTROL_NODE_BNL* TAD_CONTROL_DEVICE_BNL::get_bnl_node_at(int index) const {
    // Null also stands for an instance id within the table at which no node was found.
    return index >= 0 && static_cast<std::size_t>(index) < m_nodes.size() ? m_nodes[index].get() : nullptr;
}

bool TAD_CONTROL_DEVICE_BNL::build_nodes() {
    tad_debug("Start node scan for Buttons and Lights");
    if (m_is_simulation) {
        build_simulated_nodes();
        return false;
    }
    const auto hub = std::make_shared<TAD_HUB>();
    const int error = hub->open(m_hardware_name.c_str(), m_device_name.c_str());
    // Other errors leave both flags true, yet they end the scan as well.
    m_is_hardware_valid = error != KEP_NO_HARDWARE;
    m_is_device_valid = error != KEP_NO_DEVICE;
    unsigned char count = 0;
    if (error || hub->get_number_of_nodes(&count)) return false;
    for (int i = 0; i < count; ++i)
        if (!read_node(hub, static_cast<unsigned char>(i))) return false;
    return true;
}

void TAD_CONTROL_DEVICE_BNL::build_simulated_nodes() {
    // The words are source width, probe width and name. These nodes stand in the order of the
    // switch, without gaps.
    for (const auto& words : tad_read_simulated_nodes(SIMULATION_SWITCH, 3)) {
        m_nodes.emplace_back(new TAD_CONTROL_NODE_BNL(static_cast<int>(tad_get_size(words[0])),
                                                      static_cast<int>(tad_get_size(words[1])), words[2]));
        ++m_node_count;
    }
}

bool TAD_CONTROL_DEVICE_BNL::read_node(const std::shared_ptr<TAD_HUB>& hub, unsigned char index) {
    KEP_NODE_INFO info;
    if (hub->get_node_info(index, &info)) return false;
    // True lets the scan go on past a node of another kind; false is for failed calls and ends it.
    if (info.manufacturer_id != MVR_DATA_INSTANCE_INFO::WENDRAK_MFG_ID || info.node_id != PROBES_NODE_ID ||
        info.version != 0)
        return true;
    int handle = -1;
    if (kep_node_open(hub->get_handle(), index, &handle)) return false;
    // Ids 0 and 3 alone give a table of four, with null at 1 and 2.
    if (m_nodes.size() <= info.instance_id) m_nodes.resize(info.instance_id + 1);
    auto& node = m_nodes[info.instance_id];
    // From here on the node owns the handle and closes it in its destructor.
    node.reset(new TAD_CONTROL_NODE_BNL(info, hub, handle));
    node->m_hardware_name = m_hardware_name;
    node->m_device_name = m_device_name;
    ++m_node_count;
    return true;
}
