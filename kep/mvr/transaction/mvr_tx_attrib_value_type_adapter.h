#pragma once

#include "mvr_data_global_enum.h"

class MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE;

// The text that stands for the value in a session file.
template <class ENUM> const char* mvr_tx_to_text(ENUM value) {
    const char* text = nullptr;
    MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(value, &text);
    return text;
}

// Reads and writes the text values of a node as typed values. Unknown and missing texts read as the fallback
// of their type.
//
// Writing a text or a number to an attribute without a value counts as a change of the empty text, so that
// the first value of an alias or a pin name is undoable and raises its flag like any later one.
class MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER {
public:
    // Attributes of a node, or a decorator that records changes. Not owned.
    explicit MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes)
        : m_attributes(attributes) {}

    // The setters give what the attributes give: with a recording decorator, whether the value changed.
    const char* get_string_value(const char* name) const; // empty text when missing
    bool set_string_value(const char* name, const char* text);
    bool get_bool_value(const char* name) const;
    bool set_bool_value(const char* name, bool value);
    int get_int_value(const char* name) const; // 0 when missing or no number
    bool set_int_value(const char* name, int value);

    void get_condition_value(const char* name,
                             MVR_DATA_TRIGGER_CONDITION* condition) const; // else don't care
    bool set_condition_value(const char* name, MVR_DATA_TRIGGER_CONDITION condition);
    void get_option_type_value(const char* name,
                               MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type) const; // else string
    bool set_option_type_value(const char* name, MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type);
    bool set_tap_mode_value(const char* name, MVR_DATA_WIRE_TAP_MODE mode);
    bool set_signal_type_value(const char* name, MVR_DATA_SIGNAL_TYPE type);

private:
    bool set_first_or_later_value(const char* name, const char* text);

    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* m_attributes;
};
