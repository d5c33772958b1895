#pragma once

#include "mvr_data_signal_set.h"

class MVR_TX_GENERIC_NODE_INTERFACE;

// The wire of that name, or that a signal's node stands for; null when there is none. Aliases do not count.
MVR_DATA_SIGNAL_WIRE* mvr_tx_find_wire(const MVR_DATA_SIGNAL_SET& signal_set, const char* name);
MVR_DATA_SIGNAL_WIRE* mvr_tx_find_wire(const MVR_DATA_SIGNAL_SET& signal_set,
                                       MVR_TX_GENERIC_NODE_INTERFACE* node);

// All wires, those that feed the storage qualifier alone included.
int mvr_tx_count_wires(const MVR_DATA_SIGNAL_SET& signal_set);

// The data wires, then the trigger wires, then the storage-qualifier wires; a wire may come several times.
template <class VISITOR> void mvr_tx_for_each_wire(const MVR_DATA_SIGNAL_SET& signal_set, VISITOR visitor) {
    for (int i = 0; i < signal_set.get_data_wire_width(); ++i)
        visitor(signal_set.get_data_wire_at(i));
    for (int i = 0; i < signal_set.get_trigger_wire_width(); ++i)
        visitor(signal_set.get_trigger_wire_at(i));
    for (int i = 0; i < signal_set.get_storage_qualifier_wire_width(); ++i)
        visitor(signal_set.get_storage_qualifier_wire_at(i));
}
