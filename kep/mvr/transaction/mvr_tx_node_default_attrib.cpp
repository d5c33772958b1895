/*
 * Holds the default attribute values of signal, trigger-in and trigger-out nodes and the lookup
 * over them. A default set copies a table into its map when it is built, and later reads go to the
 * map alone. Signal nodes add a second lookup by wildcard when the exact name yields nothing.
 */
#include "mvr_tx_node_default_attrib.h"

// A key such as "level-*" is stored literally; only the signal node lookup gives the star a
// meaning. The null entry must stay last, as the loops over a table stop at nothing else.
const MVR_TX_DEFAULT_ATTRIB mvr_tx_signal_node_default_attribs[] = {
    {"duplicate_name_allowed", "false"},
    {"is_data_view_only", "false"},
    {"is_node_valid", "true"},
    {"is_setup_view_only", "false"},
    {"is_signal_inverted", "false"},
    {"is_transition_enabled", "true"},
    {"level-*", "dont_care"},
    {"order", "lsb_to_msb"},
    {"pwr_is_transition_enabled", "true"},
    {"pwr_level-*", "dont_care"},
    {"pwr_storage-*", "dont_care"},
    {"radix", "hex"},
    {"state", "collapse"},
    {"storage-*", "dont_care"},
    {"tap_mode", "classic"},
    {"type", "register"},
    {nullptr, nullptr},
};

const MVR_TX_DEFAULT_ATTRIB mvr_tx_trigger_in_default_attribs[] = {
    {"bit_condition", "high"},
    {"is_enabled", "false"},
    {"is_ruv_trigger_out_selected", "false"},
    {"is_instance_selected", "false"},
    {"is_node_post_fitting", "false"},
    {"is_node_selected", "true"},
    {"is_node_valid", "true"},
    {"is_pin_selected", "false"},
    {"power_up_bit_condition", "high"},
    {nullptr, nullptr},
};

const MVR_TX_DEFAULT_ATTRIB mvr_tx_trigger_out_default_attribs[] = {
    {"bit_condition", "active high"},
    {"ruv_event_index", "0"},
    {"is_enabled", "false"},
    {"is_ruv_event_selected", "false"},
    {"is_ruv_trigger_in_selected", "false"},
    {"is_instance_selected", "false"},
    {"is_node_post_fitting", "false"},
    {"is_node_selected", "true"},
    {"is_node_valid", "true"},
    {"is_pin_selected", "false"},
    {"power_up_bit_condition", "active high"},
    {nullptr, nullptr},
};

MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB::MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB(const MVR_TX_DEFAULT_ATTRIB* table) {
    // In a constructor this call reaches the set_value() of this class, even while a derived
    // object is being built.
    for (; table->name; ++table)
        set_value(table->name, table->value);
}

const char* MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB::get_value(const char* name) {
    return find(name);
}

bool MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB::set_value(const char* name, const char* value) {
    m_values.insert_or_assign(name, value);
    return true;
}

// An empty default reads as null, so storing "" hides a default without erasing it.
const char* MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB::find(std::string_view name) const {
    const auto found = m_values.find(name);
    return found == m_values.end() || found->second.empty() ? nullptr : found->second.c_str();
}

MVR_TX_SIGNAL_NODE_DEFAULT_ATTRIB::MVR_TX_SIGNAL_NODE_DEFAULT_ATTRIB()
    : MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB(mvr_tx_signal_node_default_attribs) {}

const char* MVR_TX_SIGNAL_NODE_DEFAULT_ATTRIB::get_value(const char* name) {
    if (const char* value = find(name)) return value;
    const std::string_view text = name;
    // The last dash splits the name: "pwr_level-3" becomes "pwr_level" and finds "pwr_level-*",
    // giving "dont_care". An exact entry for "pwr_level-3" would have won above, unless it was
    // empty.
    const std::size_t dash = text.rfind('-');
    if (dash == std::string_view::npos) return nullptr;
    return find(std::string(text.substr(0, dash)) + "-*");
}
