/*
 * Walks the node tree in display order and picks out what each tab shows. The iterator goes
 * through all nodes, a group before its members, and its filtered steps skip those that a tab or a
 * kind of input does not want. The two tab classes build on these steps, either to find the node
 * of one row or to collect all rows, so both ways number the rows alike. Nothing is stored between
 * calls, so each result reflects the tree as it is then.
 */
#include "mvr_tx_node_vectorization.h"

#include "mvr_tx_generic_node.h"

#include <zyl_msg.h>

namespace {

using NODE = MVR_TX_GENERIC_NODE_INTERFACE;

bool has_mark(NODE* node, const char* name) {
    // Stays false if the conversion sets nothing.
    bool is_marked = false;
    MVR_DATA_GLOBAL_ENUM::convert_string_to_bool(node->get_attributes()->get_value(name), &is_marked);
    return is_marked;
}

template <class FILTER> bool is_any_child(NODE* node, FILTER filter) {
    for (NODE* child = node->get_first_child(); child; child = child->get_next_sibling())
        if (filter(child)) return true;
    return false;
}

} // namespace

MVR_TX_NODE_VECTORIZATION_ABSTRACT::MVR_TX_NODE_VECTORIZATION_ABSTRACT(
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* front)
    : m_front(front) {
    MSG_CHECK(front != NULL, "MVR");
}

NODE* MVR_TX_NODE_VECTORIZATION_SETUP_TAB::get_node_at(int row) {
    // Row 0 is the first node that the tab shows, and row 2 takes two steps from there. A row past
    // the end gives null, like a negative one. Each call walks from the front, so collect is the
    // cheaper way to read many rows.
    if (row < 0) return nullptr;
    MVR_TX_GENERIC_NODE_ITERATOR i(get_front());
    for (i.first_setup_tab_node(); row > 0 && !i.is_end(); --row)
        i.next_setup_tab_node();
    return i.get();
}

std::vector<NODE*> MVR_TX_NODE_VECTORIZATION_SETUP_TAB::collect(NODE* front) {
    std::vector<NODE*> rows;
    MVR_TX_GENERIC_NODE_ITERATOR i(front);
    for (i.first_setup_tab_node(); !i.is_end(); i.next_setup_tab_node())
        rows.push_back(i.get());
    return rows;
}

NODE* MVR_TX_NODE_VECTORIZATION_DATA_TAB::get_node_at(int row) {
    if (row < 0) return nullptr;
    MVR_TX_GENERIC_NODE_ITERATOR i(get_front());
    for (i.first_data_tab_node(); row > 0 && !i.is_end(); --row)
        i.next_data_tab_node();
    return i.get();
}

std::vector<NODE*> MVR_TX_NODE_VECTORIZATION_DATA_TAB::collect(NODE* front) {
    std::vector<NODE*> rows;
    MVR_TX_GENERIC_NODE_ITERATOR i(front);
    for (i.first_data_tab_node(); !i.is_end(); i.next_data_tab_node())
        rows.push_back(i.get());
    return rows;
}

NODE* MVR_TX_GENERIC_NODE_ITERATOR::next() {
    if (!m_node) return nullptr;
    // With a group G of a and b followed by c, the walk gives G, a, b, c and then null. One step
    // up is enough after the last member, because a parent is always a top-level node.
    if (NODE* child = m_node->get_first_child()) return m_node = child;
    if (NODE* sibling = m_node->get_next_sibling()) return m_node = sibling;
    NODE* parent = m_node->get_parent();
    return m_node = parent ? parent->get_next_sibling() : nullptr;
}

bool MVR_TX_GENERIC_NODE_ITERATOR::is_setup_tab_node(NODE* node) {
    // A group has no say of its own: it shows as soon as one member does, even if it carries the
    // data-only mark itself.
    return node->has_child() ? is_any_child(node, is_setup_tab_node) : !has_mark(node, "is_data_view_only");
}

bool MVR_TX_GENERIC_NODE_ITERATOR::is_data_tab_node(NODE* node) {
    if (node->has_child()) return is_any_child(node, is_data_tab_node);
    // A signal needs both: it must not be kept to the setup tab, and it must be captured as data.
    return !has_mark(node, "is_setup_view_only") && has_mark(node, "is_data_input");
}

NODE* MVR_TX_GENERIC_NODE_ITERATOR::first_setup_tab_node() {
    // The start node counts if it fits, so a loop must begin with this and not with the next step,
    // which would skip it. An empty tree gives null.
    return !m_node || is_setup_tab_node(m_node) ? m_node : next_setup_tab_node();
}

NODE* MVR_TX_GENERIC_NODE_ITERATOR::next_setup_tab_node() {
    while (next() && !is_setup_tab_node(m_node)) {
    }
    return m_node;
}

NODE* MVR_TX_GENERIC_NODE_ITERATOR::first_data_tab_node() {
    return !m_node || is_data_tab_node(m_node) ? m_node : next_data_tab_node();
}

NODE* MVR_TX_GENERIC_NODE_ITERATOR::next_data_tab_node() {
    while (next() && !is_data_tab_node(m_node)) {
    }
    return m_node;
}

NODE* MVR_TX_GENERIC_NODE_ITERATOR::first_trigger_input() {
    return first_input("is_trigger_input");
}

NODE* MVR_TX_GENERIC_NODE_ITERATOR::next_trigger_input() {
    return next_input("is_trigger_input");
}

NODE* MVR_TX_GENERIC_NODE_ITERATOR::first_storage_input() {
    return first_input("is_storage_input");
}

NODE* MVR_TX_GENERIC_NODE_ITERATOR::next_storage_input() {
    return next_input("is_storage_input");
}

NODE* MVR_TX_GENERIC_NODE_ITERATOR::first_input(const char* flag) {
    if (!first_setup_tab_node()) return nullptr;
    // A group is passed over even if it carries the flag, and the search goes on among its
    // members.
    return is_leaf_node() && has_mark(m_node, flag) ? m_node : next_input(flag);
}

NODE* MVR_TX_GENERIC_NODE_ITERATOR::next_input(const char* flag) {
    while (next_setup_tab_node() && !(is_leaf_node() && has_mark(m_node, flag))) {
    }
    return m_node;
}

bool MVR_TX_GENERIC_NODE_ITERATOR::is_group_node() const {
    // This and the questions below read the current node, so they must not be asked once the walk
    // has ended.
    return m_node->has_child();
}

bool MVR_TX_GENERIC_NODE_ITERATOR::is_group_member() const {
    return m_node->get_parent();
}

bool MVR_TX_GENERIC_NODE_ITERATOR::is_first_group_member() const {
    return is_group_member() && !m_node->get_prev_sibling();
}

bool MVR_TX_GENERIC_NODE_ITERATOR::is_last_group_member() const {
    return is_group_member() && !m_node->get_next_sibling();
}

bool MVR_TX_GENERIC_NODE_ITERATOR::is_only_group_member() const {
    return is_first_group_member() && is_last_group_member();
}

bool MVR_TX_GENERIC_NODE_ITERATOR::is_leaf_node() const {
    return !m_node->has_child();
}

bool MVR_TX_GENERIC_NODE_ITERATOR::is_standalone_node() const {
    return is_leaf_node() && !is_group_member();
}

MVR_DATA_NODE_DISPLAY_TYPE MVR_TX_GENERIC_NODE_ITERATOR::get_display_type() const {
    // The siblings in the tree decide, not the rows of a tab: a member followed only by hidden
    // ones is not the last.
    if (is_group_member())
        return m_node->get_next_sibling() ? MVR_DTYPE_GROUP_MEMBER_NODE : MVR_DTYPE_LAST_GROUP_MEMBER_NODE;
    if (is_leaf_node()) return MVR_DTYPE_STANDALONE_NODE;
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes = m_node->get_attributes();
    const char* state = attributes ? attributes->get_value("state") : nullptr;
    // Used for a group without a stored state, or with one that the conversion does not set.
    MVR_DATA_NODE_DISPLAY_TYPE type = MVR_DTYPE_COLLAPSE_GROUP_NODE;
    if (state) MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(state, &type);
    return type;
}
