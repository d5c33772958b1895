/*
 * Makes a drawn condition usable as a node of the session tree by passing calls on to its array of
 * boxes and its edit history. The history is begun once before the first edit, and
 * write_attributes() later marks its state as committed.
 */
#include "condition/breq_trigger_object.h"

#include "condition/breq_expression_error.h"
#include "condition/breq_object.h"

#include <algorithm>
#include <zyl_msg.h>

// Later calls find a history that is not empty, change nothing and return false.
bool BREQ_TRIGGER_OBJECT::begin_history() {
    if (!m_history.is_empty()) return false;
    const std::vector<BREQ_OBJECT*> objects = m_objects.get_objects();
    // Two or more boxes at one and the same position count as never laid out. A single box gives
    // no such sign and stays where it is.
    const bool are_piled_up =
        objects.size() > 1 && std::ranges::all_of(objects, [&](const BREQ_OBJECT* object) {
            return object->get_position() == objects.front()->get_position();
        });
    // This comes before the record, so that the history begins with the boxes in their new places.
    if (are_piled_up) m_objects.arrange_all_objects();
    m_history.record();
    return are_piled_up;
}

MVR_TX_TREE_OBJECT* BREQ_TRIGGER_OBJECT::get_child_object(int index) {
    const std::vector<BREQ_OBJECT*> objects = m_objects.get_top_level();
    return index >= 0 && index < std::ssize(objects) ? objects[index] : nullptr;
}

int BREQ_TRIGGER_OBJECT::get_child_count() {
    return static_cast<int>(m_objects.get_top_level().size());
}

MVR_TX_TREE_OBJECT* BREQ_TRIGGER_OBJECT::create_child_object(int) {
    return m_objects.create();
}

bool BREQ_TRIGGER_OBJECT::delete_child_object(MVR_TX_TREE_OBJECT*) {
    MSG_INTERNAL_ERROR("delete_child_object() should only be called on a BREQ_SESSION_OBJECT", "BREQ");
}

// Without a result box, or with nothing connected to it, the equation stays empty. After an error
// in the expression the text is still handed over, but the return value is false.
bool BREQ_TRIGGER_OBJECT::get_equation(std::string& equation, MVR_DATA_MNEMONICS* mnemonics,
                                       MVR_TX_TRIGGER* trigger, int level_number, bool power_up_view) {
    equation.clear();
    BREQ_OBJECT* result = m_objects.find_object_of_type(BREQ_OTYPE_RESULT);
    if (!result || !result->get_first_child()) return false;
    BREQ_EXPRESSION_ERROR error;
    equation =
        result->build_expression_text(mnemonics, trigger, level_number, power_up_view, &error).toStdString();
    return error.code == 0;
}

bool BREQ_TRIGGER_OBJECT::duplicate_trigger(bool to_power_up) {
    m_history.duplicate_trigger(to_power_up);
    return true;
}

std::function<bool()> BREQ_TRIGGER_OBJECT::duplicate_undoably(bool to_power_up) {
    m_objects.assign_default_object_names(); // by which they are found again
    m_history.amend();
    // The duplicate is made here, when the capture is initialised, and not when the returned
    // function is called. That function takes it back and tells whether the history still counts
    // as modified. It uses this object, so it must not outlive it.
    return [this, take_back = m_history.duplicate_trigger(to_power_up)] {
        take_back();
        return m_history.is_modified();
    };
}

void BREQ_TRIGGER_OBJECT::write_attributes() {
    m_history.set_committed();
}
