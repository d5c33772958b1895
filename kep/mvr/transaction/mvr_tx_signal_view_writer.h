#pragma once

class MVR_DATA_SIGNAL_SET;
class MVR_TX_GENERIC_NODE_INTERFACE;

// Makes the signal set's data view and setup view anew from the node tree that starts with this node.
void mvr_tx_write_signal_views(MVR_DATA_SIGNAL_SET& signal_set, MVR_TX_GENERIC_NODE_INTERFACE* front);
