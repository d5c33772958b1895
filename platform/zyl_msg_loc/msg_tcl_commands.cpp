#include <memory>
#include <zyl_msg_loc.h>
#include <zyl_ztcl.h>

static int post_display_and_delete_cmd(ClientData, Tcl_Interp* interp, int count, const char* words[]) {
    if (count != 2) {
        ztcl_error_msg(interp, "wrong # args: should be \"msg_tcl_post_display_and_delete HANDLE\"");
        return TCL_ERROR;
    }
    MSG_POST* message = nullptr;
    if (ztcl_get_ptr(interp, words[1], &message) != TCL_OK) return TCL_ERROR;
    const std::unique_ptr<MSG_POST> owned(message);
    owned->post_to_display();
    return TCL_OK;
}

void msg_register_tcl_commands(Tcl_Interp* interp) {
    Tcl_CreateCommand(interp, "msg_tcl_post_display_and_delete", post_display_and_delete_cmd, nullptr,
                      nullptr);
}
