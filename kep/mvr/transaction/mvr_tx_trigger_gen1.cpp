#include "mvr_tx_trigger_gen1.h"

#include "mvr_tx_editor_signal_nodes_gen1_presentation.h"
#include "mvr_tx_editor_xml_dom_adapter.h"

#include <zyl_msg.h>

namespace {

// What a level becomes that is asked for.
MVR_DATA_TRIGGER_LEVEL_TYPE get_possible_type(MVR_DATA_TRIGGER_LEVEL_TYPE wanted,
                                              MVR_DATA_TRIGGER_LEVEL_TYPE present) {
    return wanted == MVR_LTYPE_BASIC_OR && present != MVR_LTYPE_BASIC_OR ? MVR_LTYPE_BASIC_AND : wanted;
}

} // namespace

// ---- Nodes

bool MVR_TX_TRIGGER_GEN1::append_node(const char* name, MVR_DATA_SIGNAL_TYPE type,
                                      MVR_DATA_WIRE_TAP_MODE mode) {
    return append_node(name, type, mode, false);
}

bool MVR_TX_TRIGGER_GEN1::append_node(const char* name, MVR_DATA_SIGNAL_TYPE type,
                                      MVR_DATA_WIRE_TAP_MODE mode, bool duplicate_name_allowed) {
    const CALL call(this, "append_node", name, type, mode);
    return BASE::append_node(name, type, mode, duplicate_name_allowed);
}

bool MVR_TX_TRIGGER_GEN1::delete_node(const char* name) {
    const CALL call(this, "delete_node", name);
    MSG_CHECK(name != NULL, "MVR");
    const NODES nodes = find_signals(name);
    if (!nodes.empty()) m_own_tree.remove(nodes);
    return !nodes.empty();
}

int MVR_TX_TRIGGER_GEN1::delete_node(int first_row, int last_row) {
    const CALL call(this, "delete_node", first_row, last_row);
    return BASE::delete_node(first_row, last_row);
}

void MVR_TX_TRIGGER_GEN1::recount_data_trigger_width() {
    const CALL call(this, "recount_data_trigger_width");
    BASE::recount_data_trigger_width();
}

void MVR_TX_TRIGGER_GEN1::sync_upon_capture_type_change() {
    const CALL call(this, "sync_upon_capture_type_change");
}

// ---- Levels and conditions

MVR_DATA_TRIGGER_LEVEL_TYPE MVR_TX_TRIGGER_GEN1::get_trigger_level_type(int level_index) {
    return get_trigger_level_name(level_index) ? BASE::get_trigger_level_type(level_index)
                                               : MVR_LTYPE_BASIC_AND;
}

bool MVR_TX_TRIGGER_GEN1::set_trigger_level_type(int level_index, MVR_DATA_TRIGGER_LEVEL_TYPE type) {
    const CALL call(this, "set_trigger_level_basic_condition", level_index, static_cast<int>(type));
    return BASE::set_trigger_level_type(level_index,
                                        get_possible_type(type, get_trigger_level_type(level_index)));
}

bool MVR_TX_TRIGGER_GEN1::set_storage_qualifier_level_type(int level_index,
                                                           MVR_DATA_TRIGGER_LEVEL_TYPE type) {
    const CALL call(this, "set_storage_qualifier_level_basic_condition", level_index, static_cast<int>(type));
    return BASE::set_storage_qualifier_level_type(
        level_index, get_possible_type(type, get_storage_qualifier_level_type(level_index)));
}

bool MVR_TX_TRIGGER_GEN1::set_trigger_level(int count) {
    const CALL call(this, "set_trigger_level", count);
    return BASE::set_trigger_level(count);
}

bool MVR_TX_TRIGGER_GEN1::set_trigger_level_enabled(int level_index, bool enabled) {
    const CALL call(this, "set_trigger_level_enabled", level_index, enabled);
    return BASE::set_trigger_level_enabled(level_index, enabled);
}

bool MVR_TX_TRIGGER_GEN1::set_trigger_condition(int row, int level, MVR_DATA_TRIGGER_CONDITION condition) {
    const CALL call(this, "set_trigger_condition", row, level, condition);
    return BASE::set_trigger_condition(row, level, condition);
}

bool MVR_TX_TRIGGER_GEN1::set_storage_qualifier_condition(int row, int level,
                                                          MVR_DATA_TRIGGER_CONDITION condition) {
    const CALL call(this, "set_storage_qualifier_condition", row, level, condition);
    return BASE::set_storage_qualifier_condition(row, level, condition);
}

bool MVR_TX_TRIGGER_GEN1::set_storage_qualifier_transitional_enable(int row, bool enabled) {
    const CALL call(this, "set_storage_qualifier_transitional_enable", row, enabled);
    return BASE::set_storage_qualifier_transitional_enable(row, enabled);
}

// ---- Settings

bool MVR_TX_TRIGGER_GEN1::set_storage_qualifier_mode(MVR_DATA_STORAGE_QUALIFIER_TYPE mode) {
    const CALL call(this, "set_storage_qualifier_mode", static_cast<int>(mode));
    return BASE::set_storage_qualifier_mode(mode);
}

bool MVR_TX_TRIGGER_GEN1::set_storage_qualifier_gap_record(bool on) {
    const CALL call(this, "set_storage_qualifier_gap_record", on);
    return BASE::set_storage_qualifier_gap_record(on);
}

bool MVR_TX_TRIGGER_GEN1::set_storage_qualifier_port(const char* name, bool post_fitting) {
    const CALL call(this, "set_storage_qualifier_port", name, post_fitting);
    return BASE::set_storage_qualifier_port(name, post_fitting);
}

bool MVR_TX_TRIGGER_GEN1::set_storage_qualifier_disabled(bool disabled) {
    const CALL call(this, "set_storage_qualifier_disabled", disabled);
    return BASE::set_storage_qualifier_disabled(disabled);
}

bool MVR_TX_TRIGGER_GEN1::set_trigger_position(MVR_DATA_TRIGGER_POSITION position) {
    const CALL call(this, "set_trigger_position", position);
    return BASE::set_trigger_position(position);
}

bool MVR_TX_TRIGGER_GEN1::set_segment_size(int size) {
    const CALL call(this, "set_segment_size", size);
    return BASE::set_segment_size(size);
}

bool MVR_TX_TRIGGER_GEN1::set_trigger_type(MVR_DATA_TRIGGER_TYPE type) {
    const CALL call(this, "set_trigger_type", type);
    return BASE::set_trigger_type(type);
}

bool MVR_TX_TRIGGER_GEN1::set_attribute_mem_mode(bool on) {
    const CALL call(this, "set_attribute_mem_mode", on);
    return BASE::set_attribute_mem_mode(on);
}

bool MVR_TX_TRIGGER_GEN1::set_trigger_in_condition(MVR_DATA_TRIGGER_CONDITION condition) {
    const CALL call(this, "set_trigger_in_condition", condition);
    return BASE::set_trigger_in_condition(condition);
}

bool MVR_TX_TRIGGER_GEN1::set_trigger_out_condition(MVR_DATA_TRIGGER_CONDITION condition) {
    const CALL call(this, "set_trigger_out_condition", condition);
    return BASE::set_trigger_out_condition(condition);
}

void MVR_TX_TRIGGER_GEN1::set_power_up_trigger_mode(bool on) {
    const CALL call(this, "set_power_up_trigger_mode", on);
    BASE::set_power_up_trigger_mode(on);
}

bool MVR_TX_TRIGGER_GEN1::duplicate_trigger_to_other(bool from_power_up) {
    const CALL call(this, "duplicate_trigger_to_other", from_power_up);
    return BASE::duplicate_trigger_to_other(from_power_up);
}

// ---- Loading and committing

bool MVR_TX_TRIGGER_GEN1::init(MVR_DATA_TRIGGER* data_trigger) {
    const CALL call(this, "init");
    return BASE::init(data_trigger);
}

bool MVR_TX_TRIGGER_GEN1::init(MVR_DATA_SIGNAL_VIEW* view) {
    const CALL call(this, "init");
    return BASE::init(view);
}

bool MVR_TX_TRIGGER_GEN1::init() {
    const CALL call(this, "init");
    return BASE::init();
}

bool MVR_TX_TRIGGER_GEN1::commit(MVR_DATA_SIGNAL_SET* signal_set, bool discard_unlogged) {
    const CALL call(this, "commit", discard_unlogged);
    return BASE::commit(signal_set, discard_unlogged);
}

std::unique_ptr<MVR_TX_EDITOR_INTERFACE>
MVR_TX_TRIGGER_GEN1::create_node_editor(MVR_DATA_SIGNAL_SET* signal_set,
                                        MVR_TX_EDITOR_XML_DOM_ADAPTER* presentation) {
    return std::make_unique<MVR_TX_EDITOR_SIGNAL_NODES_GEN1_PRESENTATION>(signal_set, presentation,
                                                                          m_own_tree);
}
