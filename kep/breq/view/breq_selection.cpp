/*
 * Keeps a selection as one flag for each node number and carries it over when the list changes.
 * Clicks write the flags by number; follow() then matches the new names with those of its previous
 * call and moves the flags, the anchor and the clicked node to their new numbers. It has to be
 * called after a change of the list and before numbers of the new list are used.
 */
#include "view/breq_selection.h"

#include <algorithm>
#include <map>
#include <set>
#include <string_view>
#include <utility>

std::vector<int> BREQ_SELECTION::get_nodes(int node_count) const {
    std::vector<int> nodes;
    for (int node = 0; node < node_count; ++node)
        if (is_selected(node)) nodes.push_back(node);
    return nodes;
}

void BREQ_SELECTION::set(int node, bool is_selected) {
    if (node < 0) return;
    // Grows only as far as needed, so the flags may be fewer than the nodes. Nodes behind their
    // end count as not selected.
    if (node >= static_cast<int>(m_selected.size())) m_selected.resize(node + 1);
    m_selected[node] = is_selected;
}

void BREQ_SELECTION::click(int node, int node_count, Qt::KeyboardModifiers keys) {
    if (node < 0 || node >= node_count) return;
    m_clicked = node;
    // The anchor stays, so that further Shift clicks span from the same node: with the anchor at
    // 5, a click on 2 selects 2 to 5 and the next one on 8 selects 5 to 8.
    if (keys & Qt::ShiftModifier) {
        m_selected.clear();
        const int last = std::min(std::max(node, m_anchor), node_count - 1);
        for (int i = std::min(node, m_anchor); i <= last; ++i)
            set(i, true);
        return;
    }
    set(node, !(keys & Qt::ControlModifier) || !is_selected(node));
    m_anchor = node;
}

void BREQ_SELECTION::follow(std::vector<std::string> names) {
    if (names == m_names) return;
    const std::set<std::string_view> old_names(m_names.begin(), m_names.end());
    // Nodes of one name are told apart by their order.
    std::map<std::string_view, std::vector<int>> places;
    // Filled from the end, so that back() is the first place not yet taken and equal names pair up
    // in their order.
    for (std::size_t node = names.size(); node > 0; --node)
        places[names[node - 1]].push_back(static_cast<int>(node - 1));
    std::vector<int> moved;
    for (std::size_t node = 0; node < m_names.size(); ++node) {
        // A name that vanished counts as renamed when the list kept its length and the name now at
        // its place is new: from a, b to a, c node 1 stays node 1. Comparing the lengths first
        // also keeps names[node] in range.
        const auto place = places.find(m_names[node]);
        const bool is_renamed =
            place == places.end() && names.size() == m_names.size() && !old_names.contains(names[node]);
        moved.push_back(is_renamed ? static_cast<int>(node) : -1);
        if (place == places.end() || place->second.empty()) continue;
        moved.back() = place->second.back();
        place->second.pop_back();
    }
    const std::vector<bool> before = std::exchange(m_selected, std::vector<bool>(names.size()));
    for (std::size_t node = 0; node < std::min(before.size(), moved.size()); ++node)
        if (before[node] && moved[node] >= 0) m_selected[moved[node]] = true;
    // A node that went is replaced by the one behind its nearest surviving predecessor. When 2
    // goes from four nodes, moved is 0, 1, -1, 2; the search stops at 1 and gives 1 + 1 = 2, where
    // the old node 3 now stands. Without a survivor before it the result is 0.
    for (int* node : {&m_anchor, &m_clicked}) {
        int left = std::min(*node, static_cast<int>(moved.size()) - 1);
        while (left >= 0 && moved[left] < 0)
            --left;
        *node = left < 0 ? 0 : moved[left] + (left < *node);
    }
    // Comes last, as old_names and places hold views into the two lists.
    m_names = std::move(names);
}
