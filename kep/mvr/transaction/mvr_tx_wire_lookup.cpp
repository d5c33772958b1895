#include "mvr_tx_wire_lookup.h"

#include "mvr_tx_generic_node.h"

#include <cstring>

MVR_DATA_SIGNAL_WIRE* mvr_tx_find_wire(const MVR_DATA_SIGNAL_SET& signal_set,
                                       MVR_TX_GENERIC_NODE_INTERFACE* node) {
    const char* name = node->get_attributes()->get_value("name");
    MVR_DATA_SIGNAL_WIRE* wire = name && *name ? signal_set.get_wire(name) : nullptr;
    return wire && wire->get_name() && std::strcmp(wire->get_name(), name) == 0 ? wire : nullptr;
}
