#include "hob_packages.h"

#include "hob_auto_names.h"

#include <ztcl_package.h>

static ZTCL_PACKAGE hob_package("hob", Hob_Init, HOB_HOB_COMMANDS, HOB_NAMES);
static ZTCL_PACKAGE project_ui_package("project_ui", Project_ui_Init, HOB_PROJECT_UI_COMMANDS, HOB_NAMES);

int Hob_Init(Tcl_Interp*) {
    hob_hob_register_tcl();
    return TCL_OK;
}

int Hob_Unload(Tcl_Interp*, int) {
    hob_hob_unregister_tcl();
    return TCL_OK;
}

int Project_ui_Init(Tcl_Interp*) {
    hob_project_ui_register_tcl();
    return TCL_OK;
}

int Project_ui_Unload(Tcl_Interp*, int) {
    hob_project_ui_unregister_tcl();
    return TCL_OK;
}

int hob_hob_register_tcl() {
    return hob_package.register_commands();
}

int hob_project_ui_register_tcl() {
    return project_ui_package.register_commands();
}

void hob_hob_unregister_tcl() {
    hob_package.unregister_commands();
}

void hob_project_ui_unregister_tcl() {
    project_ui_package.unregister_commands();
}
