/*
 * Keeps the hub library's handle so that one object has at most one hub open: opening first closes
 * the earlier one, and the node queries pass the stored handle on.
 */
#include "tad_hub.h"

#include "message/tad_debug.h"

int TAD_HUB::open(const char* hardware_name, const char* device_name) {
    close();
    return kep_hub_open(hardware_name, device_name, &m_handle);
}

int TAD_HUB::close() {
    if (m_handle < 0) return KEP_SUCCESS;
    const int error = kep_hub_close(m_handle);
    // Forgotten even when closing fails, so a later close, such as the destructor's, returns
    // success without calling the library again.
    m_handle = -1;
    return error;
}

int TAD_HUB::get_number_of_nodes(unsigned char* count) const {
    *count = 0;
    const int error = kep_hub_get_number_of_nodes(m_handle, count);
    if (!error) tad_debug("Nodes scan found %d nodes.", *count);
    return error;
}

int TAD_HUB::get_node_info(unsigned char index, KEP_NODE_INFO* info) const {
    *info = {};
    const int error = kep_hub_get_node_info(m_handle, index, info);
    tad_debug("Nodes scan found node: index %d, mfg_id %d, node_id %d, version %d, inst_id %d.", index,
              info->manufacturer_id, info->node_id, info->version, info->instance_id);
    return error;
}
