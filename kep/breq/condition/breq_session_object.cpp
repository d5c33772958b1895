/*
 * Offers the session's conditions as tree children by index, while flow programs are made by the
 * same create call but kept in a list that index, count and deletion do not reach.
 */
#include "condition/breq_session_object.h"

#include "condition/breq_state_machine_object.h"
#include "condition/breq_trigger_object.h"

#include <zyl_msg.h>

// Defined here because destroying the unique_ptr members needs the complete child types, which the
// header only declares.
BREQ_SESSION_OBJECT::BREQ_SESSION_OBJECT() = default;
BREQ_SESSION_OBJECT::~BREQ_SESSION_OBJECT() = default;

MVR_TX_TREE_OBJECT* BREQ_SESSION_OBJECT::get_child_object(int index) {
    return index >= 0 && index < get_child_count() ? m_triggers[index].get() : nullptr;
}

MVR_TX_TREE_OBJECT* BREQ_SESSION_OBJECT::create_child_object(int kind) {
    // Any kind other than 1 makes a condition, which becomes the last child.
    if (kind == 1) return m_state_machines.emplace_back(std::make_unique<BREQ_STATE_MACHINE_OBJECT>()).get();
    return m_triggers.emplace_back(std::make_unique<BREQ_TRIGGER_OBJECT>()).get();
}

bool BREQ_SESSION_OBJECT::delete_child_object(MVR_TX_TREE_OBJECT* child) {
    // Destroys the condition, and later ones move down by one index. An unknown pointer gives
    // false.
    return std::erase_if(m_triggers, [child](const auto& trigger) { return trigger.get() == child; }) > 0;
}

bool BREQ_SESSION_OBJECT::get_equation(std::string&, MVR_DATA_MNEMONICS*, MVR_TX_TRIGGER*, int, bool) {
    MSG_INTERNAL_ERROR("get_equation() should only be called on a BREQ_TRIGGER_OBJECT", "BREQ");
}

bool BREQ_SESSION_OBJECT::duplicate_trigger(bool) {
    MSG_INTERNAL_ERROR("duplicate_trigger() should only be called on a BREQ_TRIGGER_OBJECT", "BREQ");
}
