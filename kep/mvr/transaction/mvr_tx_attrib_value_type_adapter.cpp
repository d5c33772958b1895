/*
 * Converts between the texts that a node's attributes hold and typed values. Readers go through
 * get_string_value, which replaces a missing text by an empty one, except for get_bool_value,
 * which hands over what the attributes give. Texts and numbers are written through
 * set_first_or_later_value, while flags and enumerations go straight to the attributes. The
 * adapter holds nothing but the pointer to the attributes, so it can be made for a single call.
 */
#include "mvr_tx_attrib_value_type_adapter.h"

#include "mvr_tx_generic_node_attributes.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <string>

const char* MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::get_string_value(const char* name) const {
    const char* text = m_attributes->get_value(name);
    return text ? text : "";
}

bool MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::set_string_value(const char* name, const char* text) {
    return set_first_or_later_value(name, text ? text : "");
}

bool MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::get_bool_value(const char* name) const {
    // Stays false when the converter writes nothing.
    bool value = false;
    MVR_DATA_GLOBAL_ENUM::convert_string_to_bool(m_attributes->get_value(name), &value);
    return value;
}

bool MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::set_bool_value(const char* name, bool value) {
    const char* text = nullptr;
    MVR_DATA_GLOBAL_ENUM::convert_bool_to_string(value, &text);
    return m_attributes->set_value(name, text);
}

int MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::get_int_value(const char* name) const {
    // Reads the leading number and ignores the rest: "12ab" gives 12. Where long is wider than
    // int, a plain cast would cut off high bits, so "99999999999" is clamped to 2147483647
    // instead.
    const long value = std::strtol(get_string_value(name), nullptr, 10);
    return static_cast<int>(
        std::clamp<long>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

bool MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::set_int_value(const char* name, int value) {
    // The temporary string lives until the call returns, so the pointer holds for both writes.
    return set_first_or_later_value(name, std::to_string(value).c_str());
}

void MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::get_condition_value(const char* name,
                                                           MVR_DATA_TRIGGER_CONDITION* condition) const {
    MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(get_string_value(name), condition);
}

bool MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::set_condition_value(const char* name,
                                                           MVR_DATA_TRIGGER_CONDITION condition) {
    // Written directly: a first condition is not preceded by an empty text, unlike a first text or
    // number.
    return m_attributes->set_value(name, mvr_tx_to_text(condition));
}

void MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::get_option_type_value(
    const char* name, MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type) const {
    MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(get_string_value(name), type);
}

bool MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::set_option_type_value(const char* name,
                                                             MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type) {
    return m_attributes->set_value(name, mvr_tx_to_text(type));
}

bool MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::set_tap_mode_value(const char* name, MVR_DATA_WIRE_TAP_MODE mode) {
    return m_attributes->set_value(name, mvr_tx_to_text(mode));
}

bool MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::set_signal_type_value(const char* name, MVR_DATA_SIGNAL_TYPE type) {
    return m_attributes->set_value(name, mvr_tx_to_text(type));
}

bool MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER::set_first_or_later_value(const char* name, const char* text) {
    // The result of this write is dropped; the caller gets that of the second one, which then
    // compares with the empty text. Setting an empty text where there was none therefore writes it
    // twice.
    if (!m_attributes->get_value(name)) m_attributes->set_value(name, "");
    return m_attributes->set_value(name, text);
}
