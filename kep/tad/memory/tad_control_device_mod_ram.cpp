/*
 * Finds the memory nodes of one device and keeps an object for each, either from a scan of the hub
 * or, when the simulation switch has a value, from simulated descriptions. The constructor and
 * rescan both end in build_nodes, which adds to m_nodes without clearing it, so close_device has
 * to run before a second build. After a hub scan a node's place is its instance id, not its index
 * in the hub, and a place can be null.
 */
#include "tad_control_device_mod_ram.h"

#include "hub/tad_hub.h"
#include "message/tad_debug.h"
#include "message/tad_simulated_nodes.h"
#include "message/tad_tcl_echo.h"
#include "mvr_data_instance_info.h"
#include "tad_control_node_mod_ram.h"
#include "tad_msg.h"

#include <algorithm>
#include <zyl_cfg_ini.h>
#include <zyl_mem.h>

namespace {

constexpr const char* SIMULATION_SWITCH = "mode_ram_simulation";
constexpr unsigned MEMORY_NODE_ID = 3;
constexpr unsigned LATEST_VERSION = 1;

} // namespace

TAD_CONTROL_DEVICE_MOD_RAM::TAD_CONTROL_DEVICE_MOD_RAM(const char* hardware_name, const char* device_name)
    : m_is_simulation(!cfg_get_value(SIMULATION_SWITCH).empty()) {
    MSG_CHECK(hardware_name != NULL && device_name != NULL, "TAD");
    m_hardware_name = hardware_name;
    m_device_name = device_name;
    build_nodes();
}

TAD_CONTROL_DEVICE_MOD_RAM::~TAD_CONTROL_DEVICE_MOD_RAM() {
    tad_echo_tcl_command("end_memory_edit");
    close_device(); // while there are names: the nodes sign off from the device
}

// A null name keeps the current one; the Tcl commands are echoed only if both names are given.
bool TAD_CONTROL_DEVICE_MOD_RAM::rescan(const char* hardware_name, const char* device_name) {
    if (hardware_name && device_name) {
        const std::string hardware = tad_tcl_quoted(hardware_name);
        const std::string device = tad_tcl_quoted(device_name);
        tad_echo_tcl_command("get_editable_mem_instances -hardware_name \"%s\" -device_name \"%s\"",
                             hardware.c_str(), device.c_str());
        tad_echo_tcl_command("begin_memory_edit -hardware_name \"%s\" -device_name \"%s\"", hardware.c_str(),
                             device.c_str());
    }
    // The old nodes go while the old names are still set, since their destructors open the device
    // by these names.
    close_device();
    if (hardware_name) m_hardware_name = std::string(hardware_name);
    if (device_name) m_device_name = std::string(device_name);
    if (m_is_simulation) cfg_read_ini_file();
    tad_debug("Rescan for modifiable RAM/ROM/CONSTANT on %s in the chain, %s", m_device_name.c_str(),
              m_hardware_name.c_str());
    return build_nodes();
}

void TAD_CONTROL_DEVICE_MOD_RAM::close_device() {
    m_nodes.clear();
}

TAD_CONTROL_NODE_MOD_RAM* TAD_CONTROL_DEVICE_MOD_RAM::get_mod_ram_node_at(int index) const {
    return index >= 0 && index < get_node_count() ? m_nodes[index].get() : nullptr;
}

bool TAD_CONTROL_DEVICE_MOD_RAM::build_nodes() {
    tad_debug("Start node scan for modifiable ram/rom/constant...");
    if (m_is_simulation) {
        build_simulated_nodes();
        return false;
    }
    TAD_HUB hub;
    const int error = hub.open(m_hardware_name.c_str(), m_device_name.c_str());
    // Each flag is cleared only by its own error code; another failure leaves both true.
    m_is_hardware_valid = error != KEP_NO_HARDWARE;
    m_is_device_valid = error != KEP_NO_DEVICE;
    return !error && read_nodes(hub);
}

void TAD_CONTROL_DEVICE_MOD_RAM::build_simulated_nodes() {
    for (const auto& words : tad_read_simulated_nodes(SIMULATION_SWITCH, 5)) {
        // Anything but "ram" makes the node a constant, and anything but "r/w" makes it
        // unreadable.
        const bool is_constant = stl_tolower(words[3]) != "ram";
        const bool is_readable = stl_tolower(words[4]) == "r/w";
        m_nodes.emplace_back(new TAD_CONTROL_NODE_MOD_RAM(
            *this, tad_get_size(words[0]), tad_get_size(words[1]), words[2], is_constant, is_readable));
    }
}

bool TAD_CONTROL_DEVICE_MOD_RAM::read_nodes(const TAD_HUB& hub) {
    unsigned char count = 0;
    if (hub.get_number_of_nodes(&count)) return false;
    for (int i = 0; i < count; ++i)
        if (!read_node(hub, static_cast<unsigned char>(i))) return false;
    // Instance ids 0 and 2 alone leave place 1 null, and so does a version that is too new. Either
    // makes the scan fail, though the nodes that were read stay.
    return std::all_of(m_nodes.begin(), m_nodes.end(), [](const auto& node) { return node != nullptr; });
}

bool TAD_CONTROL_DEVICE_MOD_RAM::read_node(const TAD_HUB& hub, unsigned char index) {
    KEP_NODE_INFO info;
    if (hub.get_node_info(index, &info)) return false;
    if (info.manufacturer_id != MVR_DATA_INSTANCE_INFO::WENDRAK_MFG_ID || info.node_id != MEMORY_NODE_ID)
        return true;
    // Ids may come in any order: id 2 as the first makes room for three places.
    if (m_nodes.size() <= info.instance_id) m_nodes.resize(info.instance_id + 1);
    if (info.version > LATEST_VERSION) {
        tad_msg_etad_mod_ram_version_no_support(info.version)->post();
        return true;
    }
    int handle = -1;
    if (kep_node_open(hub.get_handle(), index, &handle)) return false;
    // The node uses the handle only during its construction, so it can be closed right after.
    m_nodes[info.instance_id].reset(new TAD_CONTROL_NODE_MOD_RAM(*this, index, info, handle));
    kep_node_close(handle);
    return true;
}
