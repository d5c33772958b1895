/*
 * Looks up, inserts and erases names in an ordered set and, when an undo manager is set, adds an
 * undo action after each change that took effect. Inserting a taken name or erasing a free one
 * changes and records nothing.
 */
#include "mvr_tx_trigger_gen2_node_name_set.h"

#include "mvr_tx_undo_actions.h"
#include "mvr_tx_undo_manager.h"

const NOT_SO_UNIQ_NODE_NAME_INFO* MVR_TX_TRIGGER_GEN2_NODE_NAME_SET::find(std::string_view name) const {
    const auto found = m_names.find(name);
    return found == m_names.end() ? nullptr : &*found;
}

bool MVR_TX_TRIGGER_GEN2_NODE_NAME_SET::insert(std::string_view name, int count) {
    const NOT_SO_UNIQ_NODE_NAME_INFO info{std::string(name), count};
    if (!insert_unrecorded(info)) return false;
    if (m_undo_manager)
        m_undo_manager->add_atomic_action(
            std::make_unique<MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_INSERT>(this, info));
    return true;
}

void MVR_TX_TRIGGER_GEN2_NODE_NAME_SET::erase(std::string_view name) {
    const NOT_SO_UNIQ_NODE_NAME_INFO* found = find(name);
    if (!found) return;
    // Copied before the erasure, since found points into the set and name may view the same
    // element.
    const NOT_SO_UNIQ_NODE_NAME_INFO info = *found;
    erase_unrecorded(info.name);
    if (m_undo_manager)
        m_undo_manager->add_atomic_action(
            std::make_unique<MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_ERASE>(this, info));
}

void MVR_TX_TRIGGER_GEN2_NODE_NAME_SET::erase_unrecorded(std::string_view name) {
    const auto found = m_names.find(name);
    if (found != m_names.end()) m_names.erase(found);
}
