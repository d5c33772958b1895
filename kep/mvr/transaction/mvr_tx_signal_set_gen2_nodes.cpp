// The rows of the data tab.

#include "mvr_tx_change_status.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_signal_set_gen2.h"

#include <algorithm>
#include <utility>
#include <vector>
#include <zyl_msg.h>

bool MVR_TX_SIGNAL_SET_GEN2::set_node_name(int row, const char* name) {
    MSG_CHECK(name != NULL && name[0] != '\0', "MVR");
    MVR_TX_SIGNAL_NODES_GEN2::set_node_name(row, name);
    return false;
}

bool MVR_TX_SIGNAL_SET_GEN2::is_node_deletable(int row) const {
    NODE* node = get_node(row);
    return node && mvr_tx_has_mark(node, "is_data_view_only");
}

MVR_TX_SIGNAL_SET_GEN2::NODES MVR_TX_SIGNAL_SET_GEN2::get_signals(int first_row, int last_row) const {
    if (first_row > last_row) std::swap(first_row, last_row);
    NODE* last = get_node(last_row);
    if (!get_node(first_row) || !last) return {};
    NODES signals;
    for (int row = first_row; row < get_node_count(); ++row) {
        NODE* node = get_node(row);
        if (row > last_row && node->get_parent() != last) break;
        if (!node->has_child()) signals.push_back(node);
    }
    return signals;
}

int MVR_TX_SIGNAL_SET_GEN2::delete_node(int first_row, int last_row) {
    const int count = get_node_count();
    // A group goes with its last member: it may hold signals that are not meant.
    NODES nodes = get_signals(first_row, last_row);
    std::erase_if(nodes, [](NODE* node) { return !mvr_tx_has_mark(node, "is_data_view_only"); });
    if (!nodes.empty()) m_tree->remove(nodes);
    return count - get_node_count();
}

int MVR_TX_SIGNAL_SET_GEN2::copy_before_node(int first_row, int last_row, int target_row, bool into_group) {
    if (first_row > last_row) std::swap(first_row, last_row);
    const NODES rows = get_rows();
    const int count = static_cast<int>(rows.size());
    RANGE range{get_node(first_row), get_node(last_row)};
    if (!range.first || !range.last) return 0;
    MSG_CHECK(target_row >= 0, "MVR");
    range.widen_for_copy(is_first_member(first_row), is_last_member(last_row));

    NODE* target = get_node(target_row);
    NODE* before = target_row > 0 ? rows[std::min(target_row, count) - 1] : nullptr;
    const bool is_behind_member = into_group && before && before->get_parent();
    TREE::PLACE place{nullptr, target};
    if (!target)
        place.after = before->get_parent() && !into_group ? before->get_parent() : before;
    else if (is_behind_member)
        place.after = before;
    // Groups do not nest.
    const bool is_flat =
        target ? target->get_parent() || is_behind_member || (into_group && target->has_child()) : into_group;

    // All are read before the first copy stands in the tree.
    std::vector<SOURCE> sources;
    for (NODE* node : range.get_nodes())
        if (MVR_TX_GENERIC_NODE_ITERATOR::is_data_tab_node(node)) sources.push_back(make_source(node));
    for (const SOURCE& source : sources)
        put_copy(source, place, is_flat);
    m_tree->get_change_status()->raise(MVR_TX_CHANGE_PRESENTATION);
    m_tree->rows_changed();
    return target ? find_row(target) : get_node_count();
}

MVR_TX_SIGNAL_SET_GEN2::SOURCE MVR_TX_SIGNAL_SET_GEN2::make_source(NODE* node) {
    SOURCE source{node, {}};
    for (NODE* member = node->get_first_child(); member; member = member->get_next_sibling())
        if (MVR_TX_GENERIC_NODE_ITERATOR::is_data_tab_node(member)) source.members.push_back(member);
    return source;
}

MVR_TX_SIGNAL_SET_GEN2::NODE* MVR_TX_SIGNAL_SET_GEN2::create_copy(NODE* node) {
    NODE* copy = m_tree->get_node_factory()->create_node();
    mvr_tx_copy_attributes(*copy->get_attributes(), *node->get_attributes());
    copy->get_attributes()->set_value("is_data_view_only", "true");
    // It follows no other group.
    if (*mvr_tx_get_text(copy, "link")) copy->get_attributes()->set_value("link", "");
    return copy;
}

void MVR_TX_SIGNAL_SET_GEN2::put_copy(const SOURCE& source, TREE::PLACE& place, bool is_flat) {
    if (is_flat && !source.members.empty()) {
        for (NODE* member : source.members)
            m_tree->put(create_copy(member), place);
        return;
    }
    NODE* copy = create_copy(source.node);
    m_tree->put(copy, place);
    for (NODE* member : source.members)
        m_tree->append_member(copy, create_copy(member));
}
