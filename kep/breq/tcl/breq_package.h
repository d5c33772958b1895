#pragma once

#include <tcl.h>

// The analyzer's Tcl package, ::kettric::breq.
extern "C" {
int Breq_Init(Tcl_Interp* interp);
int Breq_Unload(Tcl_Interp* interp, int flags);
int breq_breq_register_tcl();
void breq_breq_unregister_tcl();
}
