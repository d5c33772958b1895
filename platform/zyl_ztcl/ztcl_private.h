#pragma once

#include <tcl.h>

// What the files of this library need of one another.

void ztcl_delete_collections();
void ztcl_forget_packages();
// Initialises the package "misc".
int ztcl_misc_init(Tcl_Interp* interp);
int ztcl_collection_foreach_cmd(ClientData, Tcl_Interp* interp, int count, Tcl_Obj* const words[]);
// Notes the start of a command call with these words.
void ztcl_begin_command(const char* name);
