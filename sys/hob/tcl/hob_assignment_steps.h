#pragma once

#include "hob_assignments.h"

// What the operations on assignments are made of.

// The type that the name stands for; 0 for parameters and unknown names.
ZEB_VARIABLE_TYPE_ENUM hob_get_assignment_type(const HOB_ASSIGNMENT_REQUEST& request);
// Checks the request's options against each other, and brings its value and entity into the form in which the
// settings have them. `is_search` is off for writing, `needs_target` off for patterns.
int hob_check_assignment_request(Tcl_Interp* interp, ZEB_REVISION_MANAGER* mgr,
                                 HOB_ASSIGNMENT_REQUEST& request, bool is_search, bool needs_target);
// The assignments that a checked request selects, in the order of the settings. When some have exactly the
// request's texts, those are left out that have others, too, or differ in case.
std::vector<ZEB_ASSIGNMENT*> hob_find_assignments(ZEB_REVISION_MANAGER* mgr,
                                                  const HOB_ASSIGNMENT_REQUEST& request,
                                                  HOB_ASSIGNMENT_SEARCH search);

// False when the settings refuse it, with their error status. Library directories and the device follow what
// is written.
bool hob_write_assignment(ZEB_REVISION_MANAGER* mgr, const HOB_ASSIGNMENT_REQUEST& request);
bool hob_remove_assignment(ZEB_REVISION_MANAGER* mgr, ZEB_ASSIGNMENT* assignment);
