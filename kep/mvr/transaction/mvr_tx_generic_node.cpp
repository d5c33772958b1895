/*
 * Keeps the links of a tree whose siblings form a doubly linked list. Each insertion takes the
 * node out of its old place with remove and then joins it to its new neighbours with link.
 */
#include "mvr_tx_generic_node.h"

// Expects a detached node. Without a neighbour on one side, the node becomes the parent's first or
// last child.
void MVR_TX_GENERIC_NODE::link(MVR_TX_GENERIC_NODE* parent, MVR_TX_GENERIC_NODE* prev,
                               MVR_TX_GENERIC_NODE* next) {
    m_parent = parent;
    m_prev = prev;
    m_next = next;
    if (prev)
        prev->m_next = this;
    else if (parent)
        parent->m_first_child = this;
    if (next)
        next->m_prev = this;
    else if (parent)
        parent->m_last_child = this;
}

bool MVR_TX_GENERIC_NODE::insert_before(MVR_TX_GENERIC_NODE_INTERFACE* other) {
    // Removing the node here would lose the position it is to be inserted at.
    if (other == this) return true;
    auto* node = static_cast<MVR_TX_GENERIC_NODE*>(other);
    node->remove();
    // m_prev is read after the removal, which changes it if the other node was the previous
    // sibling.
    node->link(m_parent, m_prev, this);
    return true;
}

bool MVR_TX_GENERIC_NODE::insert_after(MVR_TX_GENERIC_NODE_INTERFACE* other) {
    if (other == this) return true;
    auto* node = static_cast<MVR_TX_GENERIC_NODE*>(other);
    node->remove();
    node->link(m_parent, this, m_next);
    return true;
}

bool MVR_TX_GENERIC_NODE::append_child(MVR_TX_GENERIC_NODE_INTERFACE* other) {
    auto* node = static_cast<MVR_TX_GENERIC_NODE*>(other);
    node->remove();
    node->link(this, m_last_child, nullptr);
    return true;
}

bool MVR_TX_GENERIC_NODE::remove() {
    if (m_prev)
        m_prev->m_next = m_next;
    else if (m_parent)
        m_parent->m_first_child = m_next;
    if (m_next)
        m_next->m_prev = m_prev;
    else if (m_parent)
        m_parent->m_last_child = m_prev;
    // The child links are left alone, so the subtree moves along.
    m_next = m_prev = m_parent = nullptr;
    return true;
}

bool MVR_TX_GENERIC_NODE::set_type_name(const char* name) {
    m_type_name = name;
    return true;
}

bool MVR_TX_GENERIC_NODE::set_text(const char* text) {
    m_text = text;
    return true;
}

bool MVR_TX_GENERIC_NODE::set_attributes(MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes) {
    m_attributes = attributes;
    return true;
}
