// Adding, grouping, moving and deleting rows.

#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_signal_nodes_gen2.h"

#include <cstring>
#include <utility>
#include <zyl_msg.h>

bool MVR_TX_SIGNAL_NODES_GEN2::is_first_member(int row) const {
    NODE* node = get_node(row);
    return node && node->get_parent() && get_node(row - 1) == node->get_parent();
}

bool MVR_TX_SIGNAL_NODES_GEN2::is_last_member(int row) const {
    NODE* node = get_node(row);
    NODE* next = get_node(row + 1);
    return node && node->get_parent() && (!next || next->get_parent() != node->get_parent());
}

// A group whose members are all in the range moves as a whole.
void MVR_TX_SIGNAL_NODES_GEN2::RANGE::widen_for_move(bool is_first_member, bool is_last_member) {
    const bool is_first_in_group = first->get_parent();
    if (is_first_member && (!last->get_parent() || is_last_member)) first = first->get_parent();
    if (is_last_member && (!is_first_in_group || is_first_member || last->get_parent() == first))
        last = last->get_parent();
}

void MVR_TX_SIGNAL_NODES_GEN2::RANGE::widen_for_copy(bool is_first_member, bool is_last_member) {
    NODE* const first_group = first->get_parent();
    if (is_first_member && (!last->get_parent() || is_last_member)) first = first_group;
    if (is_last_member && (last->get_parent() != first_group || first == first_group))
        last = last->get_parent();
}

MVR_TX_SIGNAL_NODES_GEN2::NODES MVR_TX_SIGNAL_NODES_GEN2::RANGE::get_nodes() const {
    NODES nodes;
    for (NODE* node = first; node;) {
        if (node == last->get_parent()) { // only the first of its members are meant
            node = node->get_first_child();
            continue;
        }
        nodes.push_back(node);
        if (node == last) break;
        NODE* next = node->get_next_sibling();
        node = next || !node->get_parent() ? next : node->get_parent()->get_next_sibling();
    }
    return nodes;
}

bool MVR_TX_SIGNAL_NODES_GEN2::append_node(const char* name, MVR_DATA_SIGNAL_TYPE type,
                                           MVR_DATA_WIRE_TAP_MODE mode) {
    MSG_CHECK(name != NULL && name[0] != '\0', "MVR");
    m_tree->append_signal(name, type, mode, false);
    return true;
}

bool MVR_TX_SIGNAL_NODES_GEN2::group_node(int first_row, int last_row, NODE_TYPE* bus_node_clone) {
    MSG_CHECK(bus_node_clone == NULL, "MVR");
    if (first_row > last_row) std::swap(first_row, last_row);
    NODE* first = get_node(first_row);
    NODE* last = get_node(last_row);
    if (!first || !last) return false;
    if (first->get_parent() || last->get_parent()) {
        msg_report_internal_error(
            "!first_node_type.is_group_member_node() && !last_node_type.is_group_member_node()", "MVR",
            __FILE__, __LINE__);
        return false;
    }
    m_tree->group(first, last);
    return true;
}

bool MVR_TX_SIGNAL_NODES_GEN2::ungroup_node(int row) {
    NODE* node = get_node(row);
    if (!node || !node->has_child()) return false;
    m_tree->ungroup(node);
    return true;
}

int MVR_TX_SIGNAL_NODES_GEN2::move_before_node(int first_row, int last_row, int target_row, bool into_group) {
    if (first_row > last_row) std::swap(first_row, last_row);
    const NODES rows = get_rows();
    RANGE range{get_node(first_row), get_node(last_row)};
    if (!range.first || !range.last || target_row < 0) return target_row;
    range.widen_for_move(is_first_member(first_row), is_last_member(last_row));
    const NODES nodes = range.get_nodes();

    const int count = static_cast<int>(rows.size());
    while (first_row > 0 && rows[first_row - 1] == nodes.front())
        --first_row;
    while (last_row + 1 < count && rows[last_row + 1]->get_parent() == nodes.back())
        ++last_row;
    // Nothing can stand before itself, and what follows stands right already.
    if (target_row >= first_row && std::min(target_row, count) <= last_row + 1) return target_row;

    NODE* target = get_node(target_row);
    TREE::PLACE place{nullptr, target};
    NODE* const before = rows[std::min(target_row, count) - (target_row > 0 ? 1 : 0)];
    if (!target)
        place.after = before->get_parent() && !into_group ? before->get_parent() : before;
    else if (into_group && target_row > 0 && before->get_parent())
        place.after = before;
    m_tree->move(nodes, place);
    return target ? find_row(target) : get_node_count();
}

bool MVR_TX_SIGNAL_NODES_GEN2::delete_node(const char* name) {
    MSG_CHECK(name != NULL, "MVR");
    const auto is_meant = [&](NODE* node) {
        return std::strcmp(mvr_tx_get_text(node, "name"), name) == 0 ||
               std::strcmp(mvr_tx_get_text(node, "alias"), name) == 0;
    };
    NODES nodes;
    if (*name)
        for (MVR_TX_GENERIC_NODE_ITERATOR i(m_tree->get_front()); !i.is_end(); i.next())
            if (is_meant(i.get()) && !(i.is_group_member() && is_meant(i.get()->get_parent())))
                nodes.push_back(i.get());
    if (!nodes.empty()) m_tree->remove(nodes);
    return !nodes.empty();
}

int MVR_TX_SIGNAL_NODES_GEN2::delete_node(int first_row, int last_row) {
    if (first_row > last_row) std::swap(first_row, last_row);
    if (!get_node(first_row) || !get_node(last_row)) return 0;
    NODES nodes;
    const NODE* group = nullptr; // goes with all of its members
    for (int row = first_row; row <= last_row; ++row) {
        NODE* node = get_node(row);
        if (group && node->get_parent() == group) continue;
        if (node->has_child()) group = node;
        nodes.push_back(node);
    }
    const int count = get_node_count();
    m_tree->remove(nodes);
    return count - get_node_count();
}
