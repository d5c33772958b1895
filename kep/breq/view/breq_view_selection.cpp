/*
 * Keeps the selection of node rows. Clicks, steps to a neighbour and select_only_node change
 * m_selection and then call deselect_hidden_nodes, which takes out the rows of height 0, updates
 * the menus and repaints. The grid is built anew for each of these steps, as folding changes the
 * row heights. Commands read the result through get_selected_nodes and its single-node variants.
 */
#include "controller/breq_tx_manager.h"
#include "view/breq_view.h"
#include "view/breq_view_host.h"

#include <algorithm>
#include <QScrollBar>

std::vector<int> BREQ_VIEW::get_selected_nodes() const {
    return m_selection.get_nodes(m_manager->get_node_count());
}

void BREQ_VIEW::select_all_nodes(bool on) {
    if (on)
        m_selection.select_all(m_manager->get_node_count());
    else
        m_selection.clear();
    if (m_host) on_update_edit_menu();
}

void BREQ_VIEW::select_node(int node, bool on) {
    if (node < 0 || node >= m_manager->get_node_count()) return;
    m_selection.set(node, on);
    if (m_host) m_host->update_menus();
}

void BREQ_VIEW::select_only_node(int node) {
    const BREQ_GRID grid = make_grid();
    if (node < 0 || node >= grid.get_node_count()) return;
    m_selection.clear();
    m_selection.click(node, grid.get_node_count(), {});
    int group = node;
    while (group > 0 && grid.is_member(group))
        --group;
    // A folded group has to be opened first, or deselect_hidden_nodes would take its member out of
    // the selection again.
    if (grid.is_member(node) && grid.get_node_type(group) == MVR_DTYPE_COLLAPSE_GROUP_NODE)
        toggle_node_expansion(group);
    if (!m_vscroll->isHidden()) {
        // Opening a group may have changed the rows, so the place is counted in a new grid.
        m_vscroll->setValue(make_grid().get_shown_nodes_before(breq_get_node_row(node)));
    }
    deselect_hidden_nodes();
}

void BREQ_VIEW::select_neighbour(int step, Qt::KeyboardModifiers keys) {
    const BREQ_GRID grid = make_grid();
    const int count = grid.get_node_count();
    const auto is_hidden = [&](int other) { return grid.get_row_height(breq_get_node_row(other)) == 0; };
    int node = std::min(m_selection.get_clicked_node(), count);
    if (get_selected_nodes().empty() && step < 0) {
        if (grid.get_shown_nodes_before(breq_get_node_row(node)) == 0) node = count; // none is above
    } else if (get_selected_nodes().empty()) { // that one itself, or the folded group that it is in
        node = std::min(node, count - 1);
        while (node > 0 && is_hidden(node))
            --node;
        // The loop below adds the step again and so lands on this node. If node 5 is hidden in a
        // group folded at 3, this gives 2 and then 3.
        --node;
    }
    do
        node += step;
    while (node >= 0 && node < count && is_hidden(node));
    if (node < 0 || node >= count) return;
    if (!(keys & Qt::ShiftModifier)) m_selection.clear();
    m_selection.click(node, count, keys & Qt::ShiftModifier);
    const int place = grid.get_shown_nodes_before(breq_get_node_row(node));
    // Scrolls only as far as needed: with place 12 and a page of 10, a value from 3 to 12 stays
    // and 0 becomes 3.
    m_vscroll->setValue(std::clamp(m_vscroll->value(), place - m_vscroll->pageStep() + 1, place));
    deselect_hidden_nodes();
}

int BREQ_VIEW::select_at_point(const QPoint& point, Qt::KeyboardModifiers keys) {
    const BREQ_GRID grid = make_grid();
    const int node = breq_get_row_node(grid.hit_test(point).row);
    m_selection.click(node, grid.get_node_count(), keys);
    deselect_hidden_nodes();
    return node;
}

void BREQ_VIEW::deselect_hidden_nodes() {
    const BREQ_GRID grid = make_grid();
    for (int node = 0; node < grid.get_node_count(); ++node)
        if (grid.get_row_height(breq_get_node_row(node)) == 0) m_selection.set(node, false);
    if (m_host) m_host->update_menus();
    update();
}

int BREQ_VIEW::single_selected_node() const {
    const std::vector<int> nodes = get_selected_nodes();
    return nodes.size() == 1 ? nodes.front() : -1;
}

int BREQ_VIEW::single_selected_non_group_node() const {
    std::vector<int> nodes = get_selected_nodes();
    // Groups do not count: a bus and one signal selected give that signal.
    std::erase_if(nodes, [this](int node) { return m_manager->is_group_node(node); });
    return nodes.size() == 1 ? nodes.front() : -1;
}

bool BREQ_VIEW::toggle_node_expansion(int node) {
    if (node < 0) return false;
    bool is_changed = false;
    {
        const BREQ_ACTION_GUARD guard(m_manager);
        is_changed = m_manager->toggle_node(node);
    }
    // The guard is released before the rows are laid out again and the positions saved.
    if (is_changed) {
        lay_out();
        save_positions();
    }
    return is_changed;
}
