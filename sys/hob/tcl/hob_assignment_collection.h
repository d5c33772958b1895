#pragma once

#include "hob_list_collection.h"

#include <string>
#include <tcl.h>
#include <yux_zeb.h>

// Assignments that a script walks through.
class HOB_ASSIGNMENT_COLLECTION_ITER : public HOB_LIST_COLLECTION<ZEB_ASSIGNMENT*> {
public:
    // What a loop shows of each: its id, which get_assignment_info takes, or a list of its fields.
    enum ELEMENT { IDS, FIELDS };

    HOB_ASSIGNMENT_COLLECTION_ITER(std::vector<ZEB_ASSIGNMENT*> assignments, ELEMENT element)
        : HOB_LIST_COLLECTION(std::move(assignments))
        , m_element(element) {}

    std::uintptr_t current() override;
    std::string current_string() override;

    // The last one after a loop has run to its end; null when there are none.
    const ZEB_ASSIGNMENT* get_current_assignment() const;

private:
    const ELEMENT m_element;
};

// Makes a collection of them the command's result.
void hob_output_assignments(Tcl_Interp* interp, const std::vector<ZEB_ASSIGNMENT*>& found,
                            HOB_ASSIGNMENT_COLLECTION_ITER::ELEMENT element);
