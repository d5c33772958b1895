#include "mvr_tx_signal_set_gen1.h"

#include "mvr_tx_session.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_trigger_in_out.h"

#include <string>
#include <string_view>
#include <zyl_msg.h>

namespace {

// The instance at the other end; empty where there is none, as a signal of the design may be called so, too.
std::string find_linked_instance(const MVR_TX_SESSION& session, const char* node, std::string_view suffix) {
    std::string name = node ? node : "";
    if (!name.ends_with(suffix)) return "";
    name.resize(name.size() - suffix.size());
    return session.find_instance_index(name.c_str()) < 0 ? "" : name;
}

} // namespace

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
    const std::string instance = find_linked_instance(*m_session, name, "|trigger_out");
    if (instance.empty()) return BASE::set_trigger_in_node(name, post_fitting);
    MVR_TX_TRIGGER_IN_INTERFACE* trigger_in = m_tx_trigger->get_trigger_in();
    trigger_in->set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE);
    trigger_in->set_instance_name(instance.c_str());
    return true;
}

bool MVR_TX_SIGNAL_SET_GEN1::set_trigger_out_node(const char* name) {
    const CALL call(this, "set_trigger_out_node", name);
    const std::string instance = find_linked_instance(*m_session, name, "|trigger_in");
    const bool is_link = !instance.empty();
    MVR_TX_TRIGGER_OUT_INTERFACE* trigger_out = m_tx_trigger->get_trigger_out();
    const bool is_on = trigger_out->is_enabled();
    if (trigger_out->is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE) != is_link)
        trigger_out->set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE, is_link);
    if (!is_link) return true;
    trigger_out->set_instance_name(instance.c_str());
    trigger_out->set_enabled(is_on);
    return true;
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
