/*
 * Carries out, reverts and repeats single steps of the edit history. The settings steps just swap
 * snapshots, while a tree movement notes at construction where its source stands, moves it in
 * redo() and puts it back in undo(). Places are held as pointers to neighbours, so steps have to
 * be replayed in strict order for those neighbours to be back when they are needed.
 */
#include "mvr_tx_undo_actions.h"

#include "mvr_tx_generic_node.h"
#include "mvr_tx_generic_node_attrib_decorator.h"
#include "mvr_tx_node_vectorization.h"

#include <zyl_msg.h>

MVR_TX_UNDO_ACTION_SET_SIGNALSET::MVR_TX_UNDO_ACTION_SET_SIGNALSET(MVR_TX_SIGNAL_SET_PROPERTIES_OWNER* editor,
                                                                   PROPERTIES before, PROPERTIES after)
    : m_editor(editor)
    , m_before(std::move(before))
    , m_after(std::move(after)) {}

MVR_TX_UNDO_ACTION_SET_TRIGGER::MVR_TX_UNDO_ACTION_SET_TRIGGER(MVR_TX_TRIGGER_PROPERTIES_OWNER* editor,
                                                               PROPERTIES before, PROPERTIES after)
    : m_editor(editor)
    , m_before(std::move(before))
    , m_after(std::move(after)) {}

MVR_TX_UNDO_ACTION_SET_TRIGGER_LEVEL::MVR_TX_UNDO_ACTION_SET_TRIGGER_LEVEL(
    MVR_TX_TRIGGER_PROPERTIES_OWNER* editor, int level, PROPERTIES before, PROPERTIES after)
    : m_editor(editor)
    , m_level(level)
    , m_before(std::move(before))
    , m_after(std::move(after)) {}

MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT::MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT(FRONT* front, NODE* target,
                                                                                   NODE* source_node)
    : m_front(front)
    , m_target(target)
    , m_source(source_node) {
    MSG_CHECK(source_node != NULL, "MVR");
    // The old place is read here, so the step has to be made before the source moves.
    m_old_front = front ? front->get_front() : nullptr;
    m_old_prev = source_node->get_prev_sibling();
    m_old_next = source_node->get_next_sibling();
    m_old_parent = source_node->get_parent();
}

bool MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT::undo() {
    // One neighbour is enough to find the place: B from between A and C goes back after A. With a
    // parent but no siblings it was the only child, so appending is right. With none of them it
    // stood alone and is just taken out.
    if (m_old_prev)
        m_old_prev->insert_after(m_source);
    else if (m_old_next)
        m_old_next->insert_before(m_source);
    else if (m_old_parent)
        m_old_parent->append_child(m_source);
    else
        m_source->remove();
    if (m_front) m_front->set_front(m_old_front);
    return true;
}

void MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT::replace_front(NODE* from, NODE* to) {
    if (m_front && m_front->get_front() == from) m_front->set_front(to);
}

void MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT::leave_front() {
    // Call it before the move, while the next sibling is still the one at the old place.
    replace_front(m_source, m_source->get_next_sibling());
}

bool MVR_TX_UNDO_ACTION_GENERIC_NODE_APPEND_CHILD::redo() {
    leave_front();
    return m_target->append_child(m_source);
}

MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_BEFORE::MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_BEFORE(
    FRONT* front, NODE* target_node, NODE* source)
    : MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT(front, target_node, source) {
    MSG_CHECK(target_node != NULL, "MVR");
}

bool MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_BEFORE::redo() {
    leave_front();
    // The order matters when the source is the front. Moving A before B in the list A, B first
    // makes B the front, then A again as it lands before B. The other way round, B would stay the
    // front.
    replace_front(m_target, m_source);
    return m_target->insert_before(m_source);
}

MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_AFTER::MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_AFTER(FRONT* front,
                                                                                           NODE* target,
                                                                                           NODE* source)
    : MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT(front, target, source) {
    // A missing target is accepted only with a front holder whose list is empty.
    MSG_CHECK(target || (front && !front->get_front()), "MVR");
}

bool MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_AFTER::redo() {
    if (!m_target) {
        // There is no node to link to, so the holder alone changes; undo() sets it back to null.
        m_front->set_front(m_source);
        return true;
    }
    leave_front();
    return m_target->insert_after(m_source);
}

bool MVR_TX_UNDO_ACTION_GENERIC_NODE_REMOVE::redo() {
    leave_front();
    return m_source->remove();
}

MVR_TX_UNDO_ACTION_ATTRIB_SET_VALUE::MVR_TX_UNDO_ACTION_ATTRIB_SET_VALUE(MVR_TX_GENERIC_NODE_INTERFACE* node,
                                                                         const char* name, const char* value)
    : m_node(node)
    , m_name(name)
    , m_new_value(value) {
    // An attribute without a value leaves m_old_value empty, and undo() then writes that empty
    // text. The name and the new value must not be null, as strings are built from them.
    const char* old_value = MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR(node, nullptr).get_value(name);
    if (old_value) m_old_value = old_value;
}

bool MVR_TX_UNDO_ACTION_ATTRIB_SET_VALUE::set(const std::string& value) {
    // No undo manager is passed, so a replay does not record itself as a new edit.
    return MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR(m_node, nullptr).set_value(m_name.c_str(), value.c_str());
}

MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_INSERT::MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_INSERT(
    MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* names, NOT_SO_UNIQ_NODE_NAME_INFO info)
    : m_names(names)
    , m_info(std::move(info)) {}

bool MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_INSERT::undo() {
    // The unrecorded calls keep a replay out of the history. Erasing needs the name alone, while
    // redo() needs the whole info.
    m_names->erase_unrecorded(m_info.name);
    return true;
}

bool MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_INSERT::redo() {
    m_names->insert_unrecorded(m_info);
    return true;
}

MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_ERASE::MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_ERASE(
    MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* names, NOT_SO_UNIQ_NODE_NAME_INFO info)
    : m_insert(names, std::move(info)) {}
