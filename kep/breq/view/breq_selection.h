#pragma once

#include <Qt>
#include <string>
#include <vector>

// Which nodes of the list are selected. Clicks with Shift and Ctrl build on what was selected before them.
class BREQ_SELECTION {
public:
    bool is_selected(int node) const {
        return node >= 0 && node < static_cast<int>(m_selected.size()) && m_selected[node];
    }
    // In the order of the list, which has that many nodes.
    std::vector<int> get_nodes(int node_count) const;

    void clear();
    void select_all(int node_count);
    // Alone, whatever keys are held.
    void set(int node, bool is_selected);
    // Shift adds to what was selected before, Ctrl turns it round.
    void select(int node, bool is_selected, Qt::KeyboardModifiers keys);
    // A click on a node of a list of that length, or above or below it: Shift selects everything from the
    // last node that was clicked without it.
    void click(int node, int node_count, Qt::KeyboardModifiers keys);
    int get_clicked_node() const { return m_clicked; } // the last one
    // The next clicks build on what is selected now.
    void settle() { m_before = m_selected; }
    // Tells the names of the list after each change of it: the same nodes stay selected, wherever they are.
    void follow(std::vector<std::string> names);

private:
    std::vector<std::string> m_names;
    std::vector<bool> m_selected;
    std::vector<bool> m_before;
    int m_anchor = 0;
    int m_clicked = 0;
};
