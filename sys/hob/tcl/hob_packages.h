#pragma once

#include <tcl.h>

// The shell's Tcl packages ::kettric::hob and ::kettric::project_ui. Start-up asks for them by their short
// names; the functions follow Tcl's rules for static packages.

extern "C" {
int Hob_Init(Tcl_Interp* interp);
int Hob_Unload(Tcl_Interp* interp, int flags);
int Project_ui_Init(Tcl_Interp* interp);
int Project_ui_Unload(Tcl_Interp* interp, int flags);

// Register with the application's interpreter, which must exist. They return the Tcl status.
int hob_hob_register_tcl();
int hob_project_ui_register_tcl();
void hob_hob_unregister_tcl();
void hob_project_ui_unregister_tcl();
}
