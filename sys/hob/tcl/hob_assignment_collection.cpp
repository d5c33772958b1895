/*
 * Presents found assignments to scripts as a Tcl collection. hob_output_assignments wraps them in
 * an iterator and makes the collection the command's result; during a loop, current_string gives
 * the text of the element at the cursor, either an id or a list of fields.
 */
#include "hob_assignment_collection.h"

#include "hob_command_support.h"

#include <algorithm>
#include <zyl_ztcl.h>

std::uintptr_t HOB_ASSIGNMENT_COLLECTION_ITER::current() {
    get_current();
    return 0; // loops show the text
}

const ZEB_ASSIGNMENT* HOB_ASSIGNMENT_COLLECTION_ITER::get_current_assignment() const {
    if (m_elements.empty()) return nullptr;
    // The cursor stands one past the end after a full loop: with three elements it is 3, and min
    // brings it back to index 2. The empty case must be handled before, as size() - 1 would wrap
    // around.
    return m_elements[std::min(m_cursor, m_elements.size() - 1)];
}

std::string HOB_ASSIGNMENT_COLLECTION_ITER::current_string() {
    const ZEB_ASSIGNMENT& assignment = *get_current();
    // The same text stands for each element. Which assignment it means depends on the cursor, so a
    // script has to use the id while its loop is at that element.
    if (m_element == IDS) return m_name;
    const char* value = assignment.get_value(false);
    switch (assignment.get_kind()) {
    case ZEB_ASSIGNMENT::PARAMETER:
        // Merging quotes the fields where needed, so a value with spaces stays one list element.
        return ztcl_merge_words({assignment.get_target(), assignment.get_variable_string(), value});
    case ZEB_ASSIGNMENT::INSTANCE:
        return ztcl_merge_words({assignment.get_section_identifier(), assignment.get_source(),
                                 assignment.get_target(), zeb_get_variable_user_name(assignment.get_type()),
                                 value});
    default:
        return ztcl_merge_words(
            {assignment.get_section_identifier(), zeb_get_variable_user_name(assignment.get_type()), value});
    }
}

void hob_output_assignments(Tcl_Interp* interp, const std::vector<ZEB_ASSIGNMENT*>& found,
                            HOB_ASSIGNMENT_COLLECTION_ITER::ELEMENT element) {
    hob_set_result(interp, ztcl_create_collection(new HOB_ASSIGNMENT_COLLECTION_ITER(found, element), true));
}
