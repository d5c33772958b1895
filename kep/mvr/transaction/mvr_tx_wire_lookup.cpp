/*
 * Looks up wires of a signal set by exact name or by node, and counts them.
 */
#include "mvr_tx_wire_lookup.h"

#include "mvr_tx_node_values.h"

#include <cstring>

MVR_DATA_SIGNAL_WIRE* mvr_tx_find_wire(const MVR_DATA_SIGNAL_SET& signal_set, const char* name) {
    MVR_DATA_SIGNAL_WIRE* wire = *name ? signal_set.get_named_wire(name) : nullptr;
    // The lookup may answer to another name of the wire, so the wire's own name is compared too.
    return wire && wire->get_name() && std::strcmp(wire->get_name(), name) == 0 ? wire : nullptr;
}

MVR_DATA_SIGNAL_WIRE* mvr_tx_find_wire(const MVR_DATA_SIGNAL_SET& signal_set,
                                       MVR_TX_GENERIC_NODE_INTERFACE* node) {
    return mvr_tx_find_wire(signal_set, mvr_tx_get_text(node, "name"));
}

int mvr_tx_count_wires(const MVR_DATA_SIGNAL_SET& signal_set) {
    int count = signal_set.get_wire_size();
    // Adds 1 for each storage-qualifier wire without a capture type; the others are already in the
    // wire size.
    for (int i = 0; i < signal_set.get_storage_qualifier_wire_width(); ++i)
        count += signal_set.get_storage_qualifier_wire_at(i)->get_capture_type() == MVR_WTYPE_NONE;
    return count;
}
