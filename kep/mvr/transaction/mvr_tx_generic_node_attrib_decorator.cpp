/*
 * Reads and writes a node's attributes through the attribute set that the node carries, and turns
 * a write into an undo action when an undo manager was given. The row variant first resolves its
 * row to a node, then builds a plain decorator on the spot and forwards to it, so the rules for
 * recording stand in one place. Neither class keeps the attribute set or the node it found; both
 * are looked up again on each call.
 */
#include "mvr_tx_generic_node_attrib_decorator.h"

#include "mvr_tx_generic_node.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_undo_actions.h"
#include "mvr_tx_undo_manager.h"

#include <cstring>

const char* MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR::get_value(const char* name) {
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes = m_node->get_attributes();
    return attributes ? attributes->get_value(name) : nullptr;
}

bool MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR::set_value(const char* name, const char* value) {
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes = m_node->get_attributes();
    if (!attributes) return false;
    if (!value) value = "";
    if (!m_undo_manager) return attributes->set_value(name, value);

    const char* old_value = attributes->get_value(name);
    if (!old_value) {
        attributes->set_value(name, value);
        return false;
    }
    // The old value may be a default: writing "hex" to a node that only inherits "hex" for "radix"
    // records nothing and stores no own value.
    if (std::strcmp(old_value, value) == 0) return false;
    m_undo_manager->perform<MVR_TX_UNDO_ACTION_ATTRIB_SET_VALUE>(m_node, name, value);
    return true;
}

const std::set<std::string>* MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR::get_names() {
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes = m_node->get_attributes();
    return attributes ? attributes->get_names() : nullptr;
}

MVR_TX_GENERIC_NODE_INTERFACE* MVR_TX_VECTERIZED_VIEW_NODE_ATTRIB_DECORATOR::find_node() const {
    // Without a row list the vectorization resolves the row; the range check below covers the list
    // alone, where a negative or too large row gives null.
    if (!m_rows) return m_vectorization->get_node(m_row);
    return m_row >= 0 && m_row < static_cast<int>(m_rows->size()) ? (*m_rows)[m_row] : nullptr;
}

const char* MVR_TX_VECTERIZED_VIEW_NODE_ATTRIB_DECORATOR::get_value(const char* name) {
    MVR_TX_GENERIC_NODE_INTERFACE* node = find_node();
    return node ? MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR(node, nullptr).get_value(name) : nullptr;
}

bool MVR_TX_VECTERIZED_VIEW_NODE_ATTRIB_DECORATOR::set_value(const char* name, const char* value) {
    MVR_TX_GENERIC_NODE_INTERFACE* node = find_node();
    return node && MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR(node, m_undo_manager).set_value(name, value);
}

const std::set<std::string>* MVR_TX_VECTERIZED_VIEW_NODE_ATTRIB_DECORATOR::get_names() {
    MVR_TX_GENERIC_NODE_INTERFACE* node = find_node();
    return node ? MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR(node, nullptr).get_names() : nullptr;
}
