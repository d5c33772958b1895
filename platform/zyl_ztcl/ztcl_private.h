#pragma once

#include <string>
#include <tcl.h>

// What the files of this library need of one another.

void ztcl_delete_collections();
void ztcl_forget_packages();
// The package with this short name: "::kettric::hob" for "hob", and "Hob", as Tcl calls it while it is
// static.
std::string ztcl_get_package_namespace(const std::string& name);
std::string ztcl_get_static_package_name(std::string name);
// Has the script that called it end at once. For the GUI thread, while a script is evaluated.
void ztcl_cancel_script();
// Initialises the package "misc".
int ztcl_misc_init(Tcl_Interp* interp);
int ztcl_collection_foreach_cmd(ClientData, Tcl_Interp* interp, int count, Tcl_Obj* const words[]);
// Notes that a call of the command with this name starts.
void ztcl_begin_command(const char* name);
