/*
 * Switches the data, trigger, storage and transition enables of the selected nodes and sets their
 * trigger conditions. For the enables, an on_update method asks can_switch whether the command
 * would change anything, and its handler passes the new state to switch_selected. Both take
 * pointers to BREQ_NODE methods and go through get_selected_handles, so the test and the edit see
 * the selection in the same way. Whether editing is allowed is decided in the update methods.
 */
#include "controller/breq_tx_manager.h"
#include "view/breq_node.h"
#include "view/breq_view.h"

#include <mvr_tx_signal_nodes.h>
#include <QAction>

// --- what the commands have in common ---

// Handles of the selected nodes; members of a selected group come with it.
std::vector<BREQ_NODE> BREQ_VIEW::get_selected_handles() const {
    std::vector<BREQ_NODE> handles;
    if (m_manager->is_empty()) return handles;
    MVR_TX_SIGNAL_NODES* nodes = m_manager->get_nodes(-1);
    int end_of_group = 0;
    for (const int node : get_selected_nodes()) {
        // Skips what the last handle covers. A group at 4 with 3 members sets the end to 4 + 1 + 3
        // = 8, so 5 to 7 get no handle of their own and 8 does. This needs the selected nodes in
        // ascending order.
        if (node < end_of_group) continue;
        handles.emplace_back(m_manager, nodes, node);
        end_of_group = node + 1 + handles.back().get_member_count();
    }
    return handles;
}

// Whether a command that switches something on or off can do something.
bool BREQ_VIEW::can_switch(bool (BREQ_NODE::*is_on)(bool*) const, bool on) const {
    return std::ranges::any_of(get_selected_handles(), [&](const BREQ_NODE& node) {
        bool is_mixed = false;
        // A mixed node can go either way, so both the enabling and the disabling command are
        // offered for it. With nothing selected neither is.
        return (node.*is_on)(&is_mixed) != on || is_mixed;
    });
}

void BREQ_VIEW::switch_selected(void (BREQ_NODE::*set)(bool), bool on) {
    std::vector<BREQ_NODE> nodes = get_selected_handles();
    {
        const BREQ_ACTION_GUARD guard(m_manager);
        // All nodes find their signals before the first one is changed, so no search runs on a
        // half-edited selection.
        for (BREQ_NODE& node : nodes)
            node.find_signals();
        for (BREQ_NODE& node : nodes)
            (node.*set)(on);
    }
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
}

bool BREQ_VIEW::is_column_editable(int column) const {
    return is_structure_edit_allowed() && m_manager->is_setup_mode() && is_column_shown(column);
}

// --- data and trigger enable, on both tabs ---

bool BREQ_VIEW::on_update_data_enable() {
    return is_structure_edit_allowed() && can_switch(&BREQ_NODE::is_data_enabled, true);
}

void BREQ_VIEW::on_data_enable() {
    switch_selected(&BREQ_NODE::set_data_enabled, true);
}

bool BREQ_VIEW::on_update_data_disable() {
    return is_structure_edit_allowed() && can_switch(&BREQ_NODE::is_data_enabled, false);
}

void BREQ_VIEW::on_data_disable() {
    switch_selected(&BREQ_NODE::set_data_enabled, false);
}

bool BREQ_VIEW::on_update_trigger_enable() {
    return is_structure_edit_allowed() && can_switch(&BREQ_NODE::is_trigger_enabled, true);
}

void BREQ_VIEW::on_trigger_enable() {
    switch_selected(&BREQ_NODE::set_trigger_enabled, true);
}

bool BREQ_VIEW::on_update_trigger_disable() {
    return is_structure_edit_allowed() && can_switch(&BREQ_NODE::is_trigger_enabled, false);
}

void BREQ_VIEW::on_trigger_disable() {
    switch_selected(&BREQ_NODE::set_trigger_enabled, false);
}

// --- the storage qualifier, on the Setup tab ---

bool BREQ_VIEW::on_update_storage_enable() {
    // The column is tested first, so the selection isn't searched while the column is hidden or
    // another tab is open.
    return is_column_editable(BREQ_COLUMN_STORAGE_ENABLE) &&
           can_switch(&BREQ_NODE::is_storage_qualifier_type, true);
}

void BREQ_VIEW::on_storage_enable() {
    switch_selected(&BREQ_NODE::set_storage_qualifier_type, true);
}

bool BREQ_VIEW::on_update_storage_disable() {
    return is_column_editable(BREQ_COLUMN_STORAGE_ENABLE) &&
           can_switch(&BREQ_NODE::is_storage_qualifier_type, false);
}

void BREQ_VIEW::on_storage_disable() {
    switch_selected(&BREQ_NODE::set_storage_qualifier_type, false);
}

bool BREQ_VIEW::on_update_transition_enable() {
    return is_column_editable(BREQ_COLUMN_TRANSITIONAL) &&
           can_switch(&BREQ_NODE::is_transition_enabled, true);
}

void BREQ_VIEW::on_transition_enable() {
    switch_selected(&BREQ_NODE::set_transition_enabled, true);
}

bool BREQ_VIEW::on_update_transition_disable() {
    return is_column_editable(BREQ_COLUMN_TRANSITIONAL) &&
           can_switch(&BREQ_NODE::is_transition_enabled, false);
}

void BREQ_VIEW::on_transition_disable() {
    switch_selected(&BREQ_NODE::set_transition_enabled, false);
}

// --- conditions ---

void BREQ_VIEW::on_trigger_condition(QAction* action) {
    const auto condition = static_cast<MVR_DATA_TRIGGER_CONDITION>(action->data().toInt());
    {
        const BREQ_ACTION_GUARD guard(m_manager);
        // This goes over the plain node numbers, not the handles: a member that is selected along
        // with its group gets a call of its own.
        for (const int node : get_selected_nodes())
            m_manager->set_trigger(node, m_menu_level, condition, -1);
    }
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
}
