#pragma once

#include <string>
#include <tcl.h>

// Makes a revision of the open project the current one. `through_project` also notes it in the project file.
// Returns the Tcl status, with a message on failure.
int hob_set_current_revision(Tcl_Interp* interp, const std::string& revision, bool through_project,
                             bool skip_compatibility_check);

// TCL_ERROR, with a message, while a flow or a tool runs: an acquisition would lose its device, which gets
// the design of the new revision.
int hob_check_revision_may_change(Tcl_Interp* interp);

// Whether the name means the current revision. Upper and lower case are the same unless the project has a
// revision of exactly that name.
bool hob_is_current_revision(const std::string& revision);
