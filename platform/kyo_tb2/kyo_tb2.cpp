/*
 * Registers a Tcl command that checks its number of arguments and drops them, and reports the log
 * as off.
 */
#include <kyo_tb2.h>
#include <zyl_ztcl.h>

static int tb2_log_cmd(ClientData, Tcl_Interp* interp, int count, const char*[]) {
    // The count includes the command's own name.
    if (count == 3) return TCL_OK;
    ztcl_error_msg(interp, "wrong # args: should be \"tb2_log NAME VALUE\"");
    return TCL_ERROR;
}

bool tb2_is_enabled() {
    static const ZTCL_CALLBACK callbacks[] = {{tb2_log_cmd, "tb2_log", nullptr}, {nullptr, nullptr, nullptr}};
    ztcl_register_callbacks(callbacks);
    return false;
}

void tb2_gui_call_create_session() {}
