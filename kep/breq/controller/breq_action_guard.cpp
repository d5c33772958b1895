/*
 * Ties an instance's action and the controller's updating flag to C++ scopes: constructors set
 * them, destructors end them.
 */
#include "breq_action_guard.h"

#include "breq_tx_manager.h"

#include <mvr_tx_instance.h>

BREQ_ACTION_GUARD::BREQ_ACTION_GUARD(BREQ_TX_MANAGER* manager, int row)
    : m_manager(manager)
    , m_instance(manager->find_instance(row)) {
    // An open action belongs to an outer scope. Dropping the instance here keeps this destructor
    // from finishing it too early.
    if (m_instance && m_instance->is_action_open()) m_instance = nullptr;
    if (m_instance) manager->start_action(m_instance);
}

BREQ_ACTION_GUARD::~BREQ_ACTION_GUARD() {
    if (m_instance) m_manager->finish_action(m_instance);
}

BREQ_GUI_UPDATE::BREQ_GUI_UPDATE()
    : m_was_updating(BREQ_TX_MANAGER::m_updating_gui) {
    BREQ_TX_MANAGER::m_updating_gui = true;
}

BREQ_GUI_UPDATE::~BREQ_GUI_UPDATE() {
    // Restoring the earlier value instead of false lets these scopes nest.
    BREQ_TX_MANAGER::m_updating_gui = m_was_updating;
}
