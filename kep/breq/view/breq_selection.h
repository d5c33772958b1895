#pragma once

#include <Qt>
#include <string>
#include <vector>

// Which nodes of the list are selected.
class BREQ_SELECTION {
public:
    bool is_selected(int node) const {
        return node >= 0 && node < static_cast<int>(m_selected.size()) && m_selected[node];
    }
    // In the order of the list, which has that many nodes.
    std::vector<int> get_nodes(int node_count) const;

    void clear() { m_selected.clear(); }
    void select_all(int node_count) { m_selected.assign(node_count, true); }
    void set(int node, bool is_selected);
    // A click on a node of a list of that length; elsewhere it does nothing. Ctrl turns the node round, Shift
    // selects everything from the last node that was clicked without it.
    void click(int node, int node_count, Qt::KeyboardModifiers keys);
    // The last one; after its deletion the one that took its place, or the end of the list.
    int get_clicked_node() const { return m_clicked; }
    // Tells the names of the list after each change of it: the same nodes stay selected, wherever they are.
    void follow(std::vector<std::string> names);

private:
    std::vector<std::string> m_names;
    std::vector<bool> m_selected;
    int m_anchor = 0;
    int m_clicked = 0;
};
