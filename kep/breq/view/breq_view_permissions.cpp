/*
 * Answers what the user may change now, from the lock mode, the power-up row and a running
 * acquisition. Structure edits need all that plain edits need and more, while toggling a node has
 * rules of its own under a lock. Locks count just for a view with a host.
 */
#include "controller/breq_tx_manager.h"
#include "view/breq_node.h"
#include "view/breq_view.h"

#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>

bool BREQ_VIEW::is_edit_allowed() const {
    // Tested first: with nothing there, neither lock nor acquisition matters.
    if (m_manager->is_empty()) return true;
    if (m_host && m_manager->is_power_up_row(-1) && m_manager->get_lock_mode(false) != BREQ_LOCK_NONE)
        return false;
    return !m_manager->is_instance_acquiring(-1);
}

bool BREQ_VIEW::is_structure_edit_allowed() const {
    if (m_host && (m_manager->is_power_up_row(-1) || m_manager->get_lock_mode(false) != BREQ_LOCK_NONE))
        return false;
    return is_edit_allowed();
}

bool BREQ_VIEW::is_arranging_allowed() const {
    // A "Basic OR" condition is compiled with its groups, which both tabs may share.
    return !m_host || m_manager->get_lock_mode(false) != BREQ_LOCK_TRIGGER_CONDITIONS_ONLY ||
           !(m_manager->is_setup_mode() || m_manager->has_at_least_one_basic_or_trigger_level());
}

bool BREQ_VIEW::is_enable_toggle_allowed(int node, bool is_data_side, bool is_on) const {
    const BREQ_LOCK_MODE mode = m_manager->get_lock_mode(true);
    if (!m_host || mode == BREQ_LOCK_NONE) return is_edit_allowed();
    // From here on the lock is the one for incremental routing, or another that isn't "none" or
    // "trigger conditions only".
    if (node < 0 || mode == BREQ_LOCK_TRIGGER_CONDITIONS_ONLY || m_manager->is_empty()) return false;

    // Incremental routing only reaches nodes that are not tapped in the classic way, and only as many as are
    // reserved.
    if (m_manager->get_node_tap_mode(node, -1) == MVR_MTYPE_CLASSIC_TAP) return false;
    const MVR_TX_SIGNAL_SET* set = m_manager->get_signals();
    const MVR_TX_TRIGGER* trigger = m_manager->get_trigger_object();
    // Strictly greater, as one more node must fit: with 8 reserved and 8 used there is no room.
    const bool has_data_room = set->get_reserved_data_node_size() > trigger->get_data_wire_width();
    const bool has_trigger_room = set->get_reserved_trigger_node_size() > trigger->get_trigger_wire_width();
    bool is_data_on = false;
    bool is_trigger_on = false;
    m_manager->get_node(node, nullptr, nullptr, nullptr, nullptr, nullptr, &is_data_on, &is_trigger_on, -4,
                        nullptr);
    const bool is_other_on = is_data_side ? is_trigger_on : is_data_on;
    // Switching data on or trigger off asks for room on the data side; the two opposite changes
    // ask for it on the trigger side. A node with both on may lose either without any room.
    const bool needs_data_room = is_data_side != is_on;
    return ((is_on && is_other_on) || (needs_data_room ? has_data_room : has_trigger_room)) &&
           is_edit_allowed();
}

bool BREQ_VIEW::can_toggle(const BREQ_NODE& handle, int node, int column) const {
    if (column == BREQ_COLUMN_TRANSITIONAL)
        return is_edit_allowed() && handle.is_storage_qualifier_type() &&
               !m_manager->get_trigger_object()->is_storage_qualifier_disabled();
    const bool is_on = (handle.*breq_get_column_row(column).is_on)(nullptr);
    return is_enable_toggle_allowed(node, column == BREQ_COLUMN_DATA_ENABLE, is_on);
}
