#pragma once

// Places in source files and in the compiled design, as messages and tools hand them to one another.

#include <msg_gen_location_schema.h>
#include <msg_source_location_schemas.h>
#include <zyl_msg.h>

struct Tcl_Interp;

// Creates the command "msg_tcl_post_display_and_delete HANDLE", which gives the message of a handle to the
// display that it was posted to and deletes it.
void msg_register_tcl_commands(Tcl_Interp* interp);
