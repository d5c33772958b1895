/*
 * Creates nodes paired with their attribute sets, whose reads fall back on a default set chosen by
 * the kind of factory. Two helpers for trigger nodes work on the same default tables, picking one
 * by the type name that the factory gave the node.
 */
#include "mvr_tx_node_factory.h"

#include "mvr_tx_node_default_attrib.h"

#include <algorithm>
#include <cstring>

namespace {

// The default sets are shared by all factories of their class.

MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* signal_node_defaults() {
    // Built on first use and kept until the program ends, so the pointer that nodes hold stays
    // good after their factory is gone.
    static MVR_TX_SIGNAL_NODE_DEFAULT_ATTRIB defaults;
    return &defaults;
}

MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* trigger_in_defaults() {
    static MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB defaults(mvr_tx_trigger_in_default_attribs);
    return &defaults;
}

MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* trigger_out_defaults() {
    static MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB defaults(mvr_tx_trigger_out_default_attribs);
    return &defaults;
}

constexpr const char* TRIGGER_IN_TYPE = "trigger_in_editor";
constexpr const char* TRIGGER_OUT_TYPE = "trigger_out_editor";

// Any type other than trigger-in gets the trigger-out table, so pass only nodes of these two
// types.
const MVR_TX_DEFAULT_ATTRIB* get_default_table(MVR_TX_GENERIC_NODE_INTERFACE* node) {
    return std::strcmp(node->get_type_name(), TRIGGER_IN_TYPE) == 0 ? mvr_tx_trigger_in_default_attribs
                                                                    : mvr_tx_trigger_out_default_attribs;
}

} // namespace

MVR_TX_GENERIC_NODE_INTERFACE* MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT::create_node() {
    // A deque keeps its elements in place when it grows at the end. The returned node and its
    // pointer to the attributes beside it rely on that; a vector would move them.
    OWNED_NODE& owned = m_nodes.emplace_back(m_defaults);
    if (m_type_name) owned.node.set_type_name(m_type_name);
    owned.node.set_attributes(&owned.attributes);
    return &owned.node;
}

MVR_TX_SIMPLE_GENERIC_NODE_FACTORY::MVR_TX_SIMPLE_GENERIC_NODE_FACTORY()
    : MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT(nullptr, nullptr) {}

MVR_TX_SIGNAL_VIEW_NODE_FACTORY_WITH_DEFAULT_ATTRIB::MVR_TX_SIGNAL_VIEW_NODE_FACTORY_WITH_DEFAULT_ATTRIB()
    : MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT(signal_node_defaults(), nullptr) {}

MVR_TX_TRIGGER_IN_NODE_FACTORY_WITH_DEFAULT_ATTRIB::MVR_TX_TRIGGER_IN_NODE_FACTORY_WITH_DEFAULT_ATTRIB()
    : MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT(trigger_in_defaults(), TRIGGER_IN_TYPE) {}

MVR_TX_TRIGGER_OUT_NODE_FACTORY_WITH_DEFAULT_ATTRIB::MVR_TX_TRIGGER_OUT_NODE_FACTORY_WITH_DEFAULT_ATTRIB()
    : MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT(trigger_out_defaults(), TRIGGER_OUT_TYPE) {}

void mvr_tx_store_default_attributes(MVR_TX_GENERIC_NODE_INTERFACE* node) {
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes = node->get_attributes();
    for (const MVR_TX_DEFAULT_ATTRIB* table = get_default_table(node); table->name; ++table) {
        // Copied first because the pointer from get_value() is valid only until the value is set.
        // An own "low" is written back unchanged, while a missing one becomes the default. Table
        // values must not be empty, since those read as null.
        const std::string value = attributes->get_value(table->name);
        attributes->set_value(table->name, value.c_str());
    }
}

bool mvr_tx_has_default_attributes(MVR_TX_GENERIC_NODE_INTERFACE* node) {
    // Compares with a fresh copy of the table, not with the shared set, which set_value() could
    // have altered.
    MVR_TX_GENERIC_NODE_DEFAULT_ATTRIB defaults(get_default_table(node));
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes = node->get_attributes();
    return std::ranges::all_of(*attributes->get_names(), [&](const std::string& name) {
        const char* value = defaults.get_value(name.c_str());
        // A trigger-in node with its own "bit_condition" of "high" passes, one with "low" does
        // not. A name outside the table passes only with an empty value, and a node without own
        // values passes at once.
        return std::strcmp(attributes->get_value(name.c_str()), value ? value : "") == 0;
    });
}
