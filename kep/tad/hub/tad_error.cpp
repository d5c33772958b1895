/*
 * Translates the hub library's error codes into node states with a message for the user, and looks
 * up the version of a node whose other identity is known. Both work without an open node; the
 * lookup opens a hub of its own for the duration of the call.
 */
#include "tad_error.h"

#include "message/tad_debug.h"
#include "mvr_data_instance_info.h"
#include "tad_control_ela_int.h"
#include "tad_hub.h"
#include "tad_msg.h"

unsigned tad_map_error(int code) {
    tad_debug("DOSK error code: %d", code);
    switch (code) {
    case KEP_SUCCESS:
        return TAD_NODE_FINE;
    case KEP_NO_HARDWARE:
    // Missing hardware and a missing device are one state to the user.
    case KEP_NO_DEVICE:
        tad_msg_etad_no_hardware()->post();
        return TAD_NODE_NO_HARDWARE;
    case KEP_NO_NODE:
    case 5:
    case 8:
        tad_msg_etad_no_kep_node()->post();
        return TAD_NODE_NOT_FOUND;
    case KEP_HUB_VERSION:
        tad_msg_etad_version_diff("kep_hub")->post();
        return TAD_NODE_HUB_VERSION;
    case KEP_BUSY:
        tad_msg_etad_handware_busy()->post();
        return TAD_NODE_BUSY;
    case KEP_HARDWARE_CHANGED:
        tad_msg_etad_handware_changed()->post();
        return TAD_NODE_HARDWARE_CHANGED;
    // Codes not listed above count as a communication error.
    default:
        tad_msg_etad_jtag_error()->post();
        return TAD_NODE_JTAG_ERROR;
    }
}

// The version in `info` changes only when a node matches. False covers a failed access as well as
// an absent node, and only a failure to open the hub posts a message.
bool tad_infer_version(const char* hardware_name, const char* device_name, MVR_DATA_INSTANCE_INFO* info) {
    MSG_CHECK(hardware_name != NULL, "TAD");
    MSG_CHECK(device_name != NULL, "TAD");
    MSG_CHECK(info != NULL, "TAD");
    tad_debug("Start node version inference...");
    TAD_HUB hub;
    if (const int error = hub.open(hardware_name, device_name)) {
        if (error == KEP_NO_HARDWARE || error == KEP_NO_DEVICE)
            tad_msg_etad_no_hardware()->post();
        else
            tad_msg_etad_jtag_error()->post();
        return false;
    }
    unsigned char count = 0;
    if (hub.get_number_of_nodes(&count)) return false;
    bool is_found = false;
    for (int i = 0; i < count; ++i) {
        KEP_NODE_INFO node;
        // One unreadable node doesn't end the search.
        if (hub.get_node_info(static_cast<unsigned char>(i), &node)) continue;
        // The version is left out of the comparison because it is what is being looked for.
        if (node.manufacturer_id != info->mfg_id || node.node_id != info->node_id ||
            node.instance_id != info->instance_id)
            continue;
        info->version = node.version; // the last one wins
        is_found = true;
        tad_debug("Derive node version to be %d", node.version);
    }
    return is_found;
}
