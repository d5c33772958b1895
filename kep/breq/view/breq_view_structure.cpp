/*
 * Deletes, groups, ungroups and renames the selected nodes. Edits of the structure work on row
 * numbers, so they take the rows in an order that keeps the numbers still to come valid. They do
 * so inside a BREQ_ACTION_GUARD and call end_structure_edit after it, which clears the selection
 * and refreshes the views. The on_update functions tell whether a command is possible, and names
 * are edited in a BREQ_EDIT opened on the row.
 */
#include "controller/breq_messages.h"
#include "controller/breq_tx_manager.h"
#include "view/breq_edit.h"
#include "view/breq_view.h"

#include <mvr_tx_signal_nodes.h>

// The nodes that belong to the buses of an analyzer plug-in: only the bus as a whole can be moved or deleted.
// In the open action. Says so when such a bus is not selected itself.
void BREQ_VIEW::deselect_plugin_bus_members() {
    const BREQ_GRID grid = make_grid();
    bool is_any = false;
    for (int node = 0; node < grid.get_node_count(); ++node) {
        MVR_DATA_GROUP_DISPLAY_TYPE type = MVR_GTYPE_INVALID;
        if (!grid.is_group(node) || !m_manager->get_node_group_display_type(node, &type) ||
            type != MVR_GTYPE_MNEMONICS_PLUG_IN)
            continue;
        for (int member = node + 1; member <= node + grid.get_member_count(node); ++member) {
            // Has to be read before the next line clears the member. With the bus itself selected
            // nothing is lost, as select_whole_groups takes the members in again.
            is_any |= m_selection.is_selected(member) && !m_selection.is_selected(node);
            m_selection.set(member, false);
        }
    }
    if (is_any) m_manager->tell(breq_msg_obreq_plugin_mem_nodes_exclusion());
}

// A group whose members are all selected counts as selected, too.
bool BREQ_VIEW::is_group_selected(const BREQ_GRID& grid, int group) const {
    const int count = grid.get_member_count(group);
    int selected = 0;
    for (int member = group + 1; member <= group + count; ++member)
        selected += m_selection.is_selected(member);
    // Of 4 members, 4 selected ones count as the group and 3 do not. The test of count keeps a row
    // without members from passing with 0 of 0.
    return m_selection.is_selected(group) || (count > 0 && selected == count);
}

void BREQ_VIEW::select_whole_groups() {
    const BREQ_GRID grid = make_grid();
    for (int node = 0; node < grid.get_node_count(); ++node) {
        // The hidden members of a folded group are not selected; they come in here, so that the
        // group is deleted together with them.
        if (!is_group_selected(grid, node)) continue;
        for (int row = node; row <= node + grid.get_member_count(node); ++row)
            m_selection.set(row, true);
    }
}

void BREQ_VIEW::end_structure_edit(int hint) {
    // Rows can have other numbers after the edit, so the old selection would point to the wrong
    // nodes.
    select_all_nodes(false);
    m_manager->update_all_views(nullptr, hint);
}

// --- deleting and selecting ---

bool BREQ_VIEW::on_update_edit_delete() {
    if (m_manager->is_empty() || m_manager->is_advanced_mode()) return false;
    if (!is_arranging_allowed() || (m_host && m_manager->is_setup_mode() && m_manager->is_power_up_row(-1)))
        return false;
    // One deletable node is enough: delete_selected_nodes passes over the others.
    return std::ranges::any_of(get_selected_nodes(),
                               [this](int node) { return m_manager->is_node_deletable(node); });
}

void BREQ_VIEW::on_edit_delete() {
    if (hasFocus()) delete_selected_nodes();
}

void BREQ_VIEW::delete_selected_nodes() {
    {
        const BREQ_ACTION_GUARD guard(m_manager);
        // The order matters: the other way round, the members of a selected plug-in bus would be
        // cleared last and be missing from the deletion.
        deselect_plugin_bus_members();
        select_whole_groups();
        // From the end, so that the rows before stay where they are.
        const std::vector<int> nodes = get_selected_nodes();
        for (std::size_t i = nodes.size(); i > 0;) {
            const int last = nodes[--i];
            int first = last;
            if (!m_manager->is_node_deletable(last)) continue;
            // Joins neighbouring rows into one call: of 2, 3, 4 and 7, row 7 is deleted first and
            // then 2 to 4. A node that cannot be deleted splits the run.
            while (i > 0 && nodes[i - 1] == first - 1 && m_manager->is_node_deletable(first - 1)) {
                --first;
                --i;
            }
            m_manager->delete_node(first, last);
        }
    }
    end_structure_edit(BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_HIERARCHY | BREQ_HINT_CONFIG);
}

bool BREQ_VIEW::on_update_edit_select_all() {
    const BREQ_GRID grid = make_grid();
    // Compared with the shown rows only, because on_edit_select_all drops the hidden ones again.
    return static_cast<int>(get_selected_nodes().size()) < grid.get_shown_nodes_before(grid.get_row_count());
}

void BREQ_VIEW::on_edit_select_all() {
    if (!hasFocus()) return;
    select_all_nodes(true);
    deselect_hidden_nodes();
}

// --- names ---

bool BREQ_VIEW::on_update_node_set_alias() {
    return single_selected_node() >= 0;
}

void BREQ_VIEW::on_node_set_alias() {
    const int node = single_selected_node();
    if (node >= 0) m_edit = BREQ_EDIT::open(this, node, BREQ_COLUMN_ALIAS);
}

bool BREQ_VIEW::on_update_node_remove_alias() {
    return std::ranges::any_of(get_selected_nodes(), [this](int node) {
        QString alias;
        return m_manager->get_node_alias(node, &alias) && !alias.isEmpty();
    });
}

void BREQ_VIEW::on_node_remove_alias() {
    const BREQ_ACTION_GUARD guard(m_manager);
    for (const int node : get_selected_nodes())
        m_manager->set_node_alias(node, QString());
    update();
}

bool BREQ_VIEW::on_update_node_rename() {
    const int node = single_selected_node();
    if (node < 0 || !m_host || m_manager->is_advanced_mode() || m_manager->is_gallowin_generated())
        return false;
    // Another signal has to be compiled in.
    return m_manager->is_group_node(node)
               ? is_arranging_allowed()
               : m_manager->get_lock_mode(false) != BREQ_LOCK_TRIGGER_CONDITIONS_ONLY;
}

void BREQ_VIEW::on_node_rename() {
    const int node = single_selected_node();
    if (node >= 0) m_edit = BREQ_EDIT::open(this, node, BREQ_COLUMN_NAME);
}

// --- groups ---

bool BREQ_VIEW::on_update_node_group() {
    const std::vector<int> nodes = get_selected_nodes();
    return !nodes.empty() && !m_manager->is_advanced_mode() && is_arranging_allowed() &&
           std::ranges::all_of(nodes, [this](int node) { return m_manager->is_standalone_node(node); });
}

void BREQ_VIEW::on_node_group() {
    if (!on_update_node_group()) return;
    {
        const BREQ_ACTION_GUARD guard(m_manager);
        const std::vector<int> nodes = get_selected_nodes();
        const int first = nodes.front();
        int next = first;
        for (const int node : nodes) {
            // Each node moves up to just below the last one placed. With 2, 5 and 7 selected, 5
            // goes before row 3 and 7 before row 4, and rows 2 to 4 become the group. Taken in
            // rising order, a move leaves the later selected rows where they are.
            if (node != next) m_manager->move_before_node(node, node, next, false);
            ++next;
        }
        m_manager->group_node(first, next - 1);
    }
    end_structure_edit(BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
}

bool BREQ_VIEW::on_update_node_ungroup() {
    return !m_manager->is_empty() && !m_manager->is_advanced_mode() && is_arranging_allowed() &&
           std::ranges::any_of(get_selected_nodes(),
                               [this](int node) { return m_manager->is_group_node(node); });
}

void BREQ_VIEW::on_node_ungroup() {
    bool is_any = false;
    {
        const BREQ_ACTION_GUARD guard(m_manager);
        const std::vector<int> nodes = get_selected_nodes();
        // Goes from the last row to the first, so that undoing one group does not shift the groups
        // still to come.
        for (auto node = nodes.rbegin(); node != nodes.rend(); ++node)
            if (m_manager->is_group_node(*node)) is_any |= m_manager->ungroup_node(*node);
    }
    // If no group was undone, the selection stays.
    if (is_any) end_structure_edit(BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
}
