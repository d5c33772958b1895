/*
 * Provides a package with two commands: load_package, which requires another package by its short
 * name, and collection_foreach.
 */
#include "ztcl_private.h"
#include <cstring>
#include <zyl_ztcl.h>

static int load_package_cmd(ClientData, Tcl_Interp* interp, int count, const char* words[]) {
    if (count == 2 && std::strcmp(words[1], "-help") == 0) {
        ztcl_tcl_output(interp, "Usage: load_package <name>", false);
        return TCL_OK;
    }
    if (count == 2) return ztcl_package_require(interp, words[1]);
    ztcl_error_msg(interp, "wrong # args: should be \"load_package NAME\"");
    return TCL_ERROR;
}

// Takes no notice of the interpreter it is given, which may be a passing one made just for
// loading; the commands go to the application's interpreter.
int ztcl_misc_init(Tcl_Interp*) {
    static const ZTCL_CALLBACK callbacks[] = {{load_package_cmd, "load_package", nullptr},
                                              {nullptr, "collection_foreach", ztcl_collection_foreach_cmd},
                                              {nullptr, nullptr, nullptr}};
    ztcl_begin_package_setup("::kettric::misc", "1.0", nullptr, nullptr, false);
    ztcl_register_callbacks(callbacks);
    ztcl_end_package_setup();
    return Tcl_PkgProvide(ztcl_get_interpreter(), "::kettric::misc", "1.0");
}
