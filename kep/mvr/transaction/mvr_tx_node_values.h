/*
 * Wraps a node's attributes in a typed adapter for each read, so that callers get text, marks and
 * enum values by attribute name without keeping an adapter.
 */
#pragma once

#include "mvr_tx_attrib_value_type_adapter.h"
#include "mvr_tx_generic_node.h"

#include <string>

// Short ways to read the values of a node.

inline const char* mvr_tx_get_text(MVR_TX_GENERIC_NODE_INTERFACE* node, const char* name) {
    return MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(node->get_attributes()).get_string_value(name);
}

inline bool mvr_tx_has_mark(MVR_TX_GENERIC_NODE_INTERFACE* node, const char* name) {
    return MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(node->get_attributes()).get_bool_value(name);
}

inline MVR_DATA_WIRE_TAP_MODE mvr_tx_get_tap_mode(MVR_TX_GENERIC_NODE_INTERFACE* node) {
    // This value stands where the conversion sets none.
    MVR_DATA_WIRE_TAP_MODE mode = MVR_MTYPE_CLASSIC_TAP;
    MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(mvr_tx_get_text(node, "tap_mode"), &mode);
    return mode;
}

inline MVR_DATA_WIRE_CAPTURE_TYPE mvr_tx_get_capture_type(MVR_TX_GENERIC_NODE_INTERFACE* node) {
    // The marks combine as bits: both give data and trigger together, neither gives 0. Storage use
    // does not count here.
    return static_cast<MVR_DATA_WIRE_CAPTURE_TYPE>(
        (mvr_tx_has_mark(node, "is_data_input") ? MVR_WTYPE_DATA : 0) |
        (mvr_tx_has_mark(node, "is_trigger_input") ? MVR_WTYPE_TRIGGER : 0));
}

inline MVR_DATA_TRIGGER_CONDITION mvr_tx_get_condition(MVR_TX_GENERIC_NODE_INTERFACE* node,
                                                       const std::string& name) {
    // Preset, so a condition that the adapter does not fill in reads as "don't care".
    MVR_DATA_TRIGGER_CONDITION condition = MVR_CTYPE_DONT_CARE;
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(node->get_attributes()).get_condition_value(name.c_str(), &condition);
    return condition;
}
