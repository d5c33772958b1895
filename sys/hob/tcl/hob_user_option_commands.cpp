/*
 * Reads, changes and lists the user's options for Tcl commands. An option is handled by its index
 * in the configuration's table, from 0 to CFG_USER_INI_COUNT - 1. Getting and setting both go
 * through find_option, which turns the name into that index or leaves an error message. Setting
 * also writes the user's file at once.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"

#include <zyl_cfg_ini.h>
#include <zyl_gen.h>
#include <zyl_mem.h>
#include <zyl_ztcl.h>

// The user's options by their names.

// Negative after a message.
static int find_option(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* name = args.get_one_arg_option("name"_option);
    // The name must match as a whole, but upper and lower case are the same. A missing name
    // matches no option unless one has an empty name.
    for (int n = 0; n < CFG_USER_INI_COUNT; ++n)
        if (gen_stricmp(cfg_get_user_ini_ini_string(n), name) == 0) return n;
    ztcl_error_msg(interp,
                   "ERROR: Illegal user option name: %s. Specify a legal user option name. To get a list of "
                   "legal names, use the \"get_all_user_option_names\" command.",
                   name);
    return -1;
}

int hob_cmd_get_user_option(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const int option = find_option(interp, args);
    if (option < 0) return TCL_ERROR;
    hob_set_result(interp, cfg_get_user_ini_value(option));
    return TCL_OK;
}

int hob_cmd_set_user_option(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const int option = find_option(interp, args);
    if (option < 0) return TCL_ERROR;
    const char* value = args.get_one_arg_pos_option("value"_option);
    // The value may be given by position or as an option; the position wins unless it is empty.
    if (!*value) value = args.get_one_arg_option("value"_option);
    if (!cfg_set_user_ini_value(option, value)) {
        ztcl_error_msg(interp, "ERROR: Illegal user option value: %s. Specify a legal user option value.",
                       value);
        return TCL_ERROR;
    }
    // The value has been accepted by now, so a failed write makes the command fail without taking
    // the value back.
    return cfg_write_user_ini_file() ? TCL_OK
                                     : hob_report_unwritable_file(interp, cfg_get_user_ini_file_path_name());
}

int hob_cmd_get_all_user_option_names(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    // Tcl_StringMatch heeds case, so both sides are put in lower case: "AUTO*" finds a name that
    // starts with "auto" or "Auto". Names are returned in their own spelling, and no pattern lists
    // them all.
    const std::string pattern = stl_tolower(args.get_one_arg_option("name"_option));
    for (int n = 0; n < CFG_USER_INI_COUNT; ++n) {
        const char* name = cfg_get_user_ini_ini_string(n);
        if (pattern.empty() || Tcl_StringMatch(stl_tolower(name).c_str(), pattern.c_str()))
            Tcl_AppendElement(interp, name);
    }
    return TCL_OK;
}
