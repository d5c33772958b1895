#include "mvr_tx_signal_set_gen1.h"

#include <zyl_msg.h>

// ---- Nodes

bool MVR_TX_SIGNAL_SET_GEN1::is_node_deletable(int row) const {
    const NODES signals = get_signals(row, row);
    return !signals.empty() && m_own_tree.get_removable(signals).size() == signals.size();
}

int MVR_TX_SIGNAL_SET_GEN1::delete_node(int first_row, int last_row) {
    const CALL call(this, "delete_node", first_row, last_row);
    const int count = get_node_count();
    const NODES nodes = m_own_tree.get_removable(get_signals(first_row, last_row));
    if (!nodes.empty()) m_own_tree.remove(nodes);
    return count - get_node_count();
}

bool MVR_TX_SIGNAL_SET_GEN1::delete_node(const char* name) {
    const CALL call(this, "delete_node", name);
    MSG_CHECK(name != NULL, "MVR");
    const NODES nodes = m_own_tree.get_removable(find_signals(name));
    if (!nodes.empty()) m_own_tree.remove(nodes);
    return !nodes.empty();
}

bool MVR_TX_SIGNAL_SET_GEN1::append_node(const char* name, MVR_DATA_SIGNAL_TYPE type,
                                         MVR_DATA_WIRE_TAP_MODE mode) {
    const CALL call(this, "append_node", name, type, mode);
    return BASE::append_node(name, type, mode);
}

// ---- Settings

bool MVR_TX_SIGNAL_SET_GEN1::set_clock_source(const char* clock_name, bool post_fitting) {
    const CALL call(this, "set_clock_source", clock_name);
    return BASE::set_clock_source(clock_name, post_fitting);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_trigger_in_enabled(bool on) {
    const CALL call(this, "set_trigger_in_enabled", on);
    return BASE::set_trigger_in_enabled(on);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_trigger_out_enabled(bool on) {
    const CALL call(this, "set_trigger_out_enabled", on);
    return BASE::set_trigger_out_enabled(on);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_trigger_in_node(const char* name, bool post_fitting) {
    const CALL call(this, "set_trigger_in_node", name);
    return BASE::set_trigger_in_node(name, post_fitting);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_trigger_out_node(const char* name) {
    const CALL call(this, "set_trigger_out_node", name);
    return BASE::set_trigger_out_node(name);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_trigger_in_pin(const char* name) {
    const CALL call(this, "set_trigger_in_pin", name);
    return BASE::set_trigger_in_pin(name);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_trigger_out_pin(const char* name) {
    const CALL call(this, "set_trigger_out_pin", name);
    return BASE::set_trigger_out_pin(name);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_sample_depth(int depth) {
    const CALL call(this, "set_sample_depth", depth);
    return BASE::set_sample_depth(depth);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_top_entity_name(const char* entity_name) {
    const CALL call(this, "set_top_entity_name", entity_name);
    return BASE::set_top_entity_name(entity_name);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_reserved_data_node_size(int count) {
    const CALL call(this, "set_reserved_data_node_size", count);
    return BASE::set_reserved_data_node_size(count);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_reserved_trigger_node_size(int count) {
    const CALL call(this, "set_reserved_trigger_node_size", count);
    return BASE::set_reserved_trigger_node_size(count);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_reserved_storage_qualifier_node_size(int count) {
    const CALL call(this, "set_reserved_storage_qualifier_node_size", count);
    return BASE::set_reserved_storage_qualifier_node_size(count);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_gallowin_data_node_size(int count) {
    const CALL call(this, "set_gallowin_data_node_size", count);
    return BASE::set_gallowin_data_node_size(count);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_gallowin_trigger_node_size(int count) {
    const CALL call(this, "set_gallowin_trigger_node_size", count);
    return BASE::set_gallowin_trigger_node_size(count);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_gallowin_storage_qualifier_node_size(int count) {
    const CALL call(this, "set_gallowin_storage_qualifier_node_size", count);
    return BASE::set_gallowin_storage_qualifier_node_size(count);
}

bool MVR_TX_SIGNAL_SET_GEN1::set_orbesk_ram_type(MVR_ORBESK_RAM_TYPE type) {
    const CALL call(this, "set_orbesk_ram_type", type);
    return BASE::set_orbesk_ram_type(type);
}

// ---- Loading and committing

bool MVR_TX_SIGNAL_SET_GEN1::init(MVR_DATA_SIGNAL_SET* signal_set) {
    const CALL call(this, "init");
    return BASE::init(signal_set);
}

bool MVR_TX_SIGNAL_SET_GEN1::init() {
    const CALL call(this, "init");
    return BASE::init();
}

bool MVR_TX_SIGNAL_SET_GEN1::commit(MVR_DATA_INSTANCE* instance, bool discard_unlogged) {
    const CALL call(this, "commit", discard_unlogged);
    return BASE::commit(instance, discard_unlogged);
}
