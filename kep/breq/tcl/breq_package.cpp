/*
 * Offers the rows of the command table to Tcl as one static package object, which loading
 * registers and unloading unregisters, whatever interpreter is passed.
 */
#include "tcl/breq_package.h"

#include "tcl/breq_command_table.h"

#include <ztcl_package.h>

static ZTCL_PACKAGE breq_package("breq", Breq_Init, BREQ_COMMANDS, BREQ_NAMES);

int Breq_Init(Tcl_Interp*) {
    breq_breq_register_tcl();
    return TCL_OK;
}

int Breq_Unload(Tcl_Interp*, int) {
    breq_breq_unregister_tcl();
    return TCL_OK;
}

int breq_breq_register_tcl() {
    return breq_package.register_commands();
}

void breq_breq_unregister_tcl() {
    breq_package.unregister_commands();
}
