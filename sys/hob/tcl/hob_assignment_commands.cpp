/*
 * Implements the Tcl commands for parameters, global, instance and location assignments. Each
 * command turns its options into a request, mostly with read_request, and passes it to get_one,
 * get_all or set, or directly to hob_remove_assignments. These helpers call the shared assignment
 * functions and turn what was found into the command's result. Commands that differ from the
 * common pattern adjust the request between the two steps.
 */
#include "hob_assignment_collection.h"
#include "hob_assignments.h"
#include "hob_auto_names.h"
#include "hob_command_support.h"

// Commands that read, write and remove assignments.

namespace {

using REQUEST = HOB_ASSIGNMENT_REQUEST;
using SEARCH = HOB_ASSIGNMENT_SEARCH;

// What the command's options say; those that it does not have are empty.
REQUEST read_request(const ZTCL_ARGS& args, ZEB_ASSIGNMENT::KIND kind) {
    REQUEST request;
    request.kind = kind;
    request.name = args.get_one_arg_option("name"_option);
    // The kind decides which options are asked for: a source only for instance assignments, a
    // target for instances and parameters, and a section for everything but parameters.
    if (kind == ZEB_ASSIGNMENT::INSTANCE) request.from = args.get_one_arg_option("from"_option);
    if (kind != ZEB_ASSIGNMENT::GLOBAL) request.to = args.get_one_arg_option("to"_option);
    // The value may come as a positional word or as -value; the positional one wins when it is not
    // empty.
    request.value = args.get_one_arg_pos_option("value"_option);
    if (request.value.empty()) request.value = args.get_one_arg_option("value"_option);
    request.entity = args.get_one_arg_option("entity"_option);
    if (kind != ZEB_ASSIGNMENT::PARAMETER) request.section_id = args.get_one_arg_option("section_id"_option);
    request.revision = args.get_one_arg_option("revision"_option);
    request.csf = args.get_one_arg_option("csf"_option);
    request.ssf = args.get_one_arg_option("ssf"_option);
    request.comment = args.get_one_arg_option("comment"_option);
    request.disable = args.get_no_arg_option("disable"_option);
    request.prepend = args.get_no_arg_option("prepend"_option);
    request.no_auto = args.get_no_arg_option("no_auto"_option);
    hob_read_argument_options(args, request.arguments);
    return request;
}

// A location is an instance assignment with a fixed name, whose section is the chip. Name and
// section therefore replace whatever read_request took from the options.
REQUEST read_location_request(const ZTCL_ARGS& args) {
    REQUEST request = read_request(args, ZEB_ASSIGNMENT::INSTANCE);
    request.name = zeb_get_variable_user_name(ZEB_VARIABLE_LOCATION);
    request.section_id = args.get_one_arg_option("chip"_option);
    return request;
}

// The value of the one assignment; an empty result when there is none.
int get_one(Tcl_Interp* interp, const ZTCL_ARGS& args, const REQUEST& request) {
    std::vector<ZEB_ASSIGNMENT*> found;
    // With -front the search mode is FIRST, otherwise ONE. In both cases the value shown is that
    // of the first element found.
    const bool front = args.get_no_arg_option("front"_option);
    const int status = hob_get_assignments(interp, request, front ? SEARCH::FIRST : SEARCH::ONE, found);
    // The result is left alone when nothing was found, so a script sees no error and no value.
    if (status == TCL_OK && !found.empty()) hob_set_result(interp, found.front()->get_value(false));
    return status;
}

// Takes the request by value because it clears fields in it. The result holds ids, which a script
// passes on to get_assignment_info for the details.
int get_all(Tcl_Interp* interp, REQUEST request, SEARCH search = SEARCH::ALL) {
    // Cleared rather than refused, so scripts that pass these options keep working and the search
    // does not depend on them.
    request.csf.clear(); // accepted and not used
    request.ssf.clear();
    std::vector<ZEB_ASSIGNMENT*> found;
    const int status = hob_get_assignments(interp, request, search, found);
    if (status == TCL_OK) hob_output_assignments(interp, found, HOB_ASSIGNMENT_COLLECTION_ITER::IDS);
    return status;
}

// Builds its request by hand and reads just the name, revision and section, so the other options
// of a calling command have no influence on defaults.
int get_all_defaults(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    REQUEST request;
    request.name = args.get_one_arg_option("name"_option);
    // Without a name the pattern takes in all names.
    if (request.name.empty()) request.name = "*";
    request.revision = args.get_one_arg_option("revision"_option);
    request.section_id = args.get_one_arg_option("section_id"_option);
    return get_all(interp, request, SEARCH::DEFAULTS);
}

int set(Tcl_Interp* interp, const ZTCL_ARGS& args, const REQUEST& request) {
    // The same options describe what to set and what to remove. The false marks removal by a
    // single set command; the remove_all commands pass true to the same function.
    return args.get_no_arg_option("remove"_option) ? hob_remove_assignments(interp, request, false)
                                                   : hob_set_assignment(interp, request);
}

} // namespace

// --- parameters ---

int hob_cmd_get_parameter(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return get_one(interp, args, read_request(args, ZEB_ASSIGNMENT::PARAMETER));
}

int hob_cmd_get_all_parameters(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return get_all(interp, read_request(args, ZEB_ASSIGNMENT::PARAMETER));
}

int hob_cmd_remove_all_parameters(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return hob_remove_assignments(interp, read_request(args, ZEB_ASSIGNMENT::PARAMETER), true);
}

int hob_cmd_set_parameter(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return set(interp, args, read_request(args, ZEB_ASSIGNMENT::PARAMETER));
}

// --- global assignments ---

int hob_cmd_get_global_assignment(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return get_one(interp, args, read_request(args, ZEB_ASSIGNMENT::GLOBAL));
}

int hob_cmd_get_all_global_assignments(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    // Has to pass before the request is read or a search starts. The parameter commands and the
    // ones that get a single value go without this check.
    if (hob_check_no_flow(interp) != TCL_OK) return TCL_ERROR;
    return get_all(interp, read_request(args, ZEB_ASSIGNMENT::GLOBAL));
}

int hob_cmd_remove_all_global_assignments(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (hob_check_no_flow(interp) != TCL_OK) return TCL_ERROR;
    return hob_remove_assignments(interp, read_request(args, ZEB_ASSIGNMENT::GLOBAL), true);
}

int hob_cmd_set_global_assignment(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (hob_check_no_flow(interp) != TCL_OK) return TCL_ERROR;
    return set(interp, args, read_request(args, ZEB_ASSIGNMENT::GLOBAL));
}

int hob_cmd_set_io_assignment(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (hob_check_no_flow(interp) != TCL_OK) return TCL_ERROR;
    REQUEST request = read_request(args, ZEB_ASSIGNMENT::GLOBAL);
    // The I/O standard takes the place of the section, so a -section_id that read_request may have
    // found is overwritten even when -io_standard is empty.
    request.section_id = args.get_one_arg_option("io_standard"_option);
    return set(interp, args, request);
}

// --- instance assignments ---

int hob_cmd_get_instance_assignment(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return get_one(interp, args, read_request(args, ZEB_ASSIGNMENT::INSTANCE));
}

int hob_cmd_get_all_instance_assignments(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (hob_check_no_flow(interp) != TCL_OK) return TCL_ERROR;
    return get_all(interp, read_request(args, ZEB_ASSIGNMENT::INSTANCE));
}

int hob_cmd_remove_all_instance_assignments(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (hob_check_no_flow(interp) != TCL_OK) return TCL_ERROR;
    return hob_remove_assignments(interp, read_request(args, ZEB_ASSIGNMENT::INSTANCE), true);
}

int hob_cmd_set_instance_assignment(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (hob_check_no_flow(interp) != TCL_OK) return TCL_ERROR;
    return set(interp, args, read_request(args, ZEB_ASSIGNMENT::INSTANCE));
}

int hob_cmd_get_location_assignment(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return get_one(interp, args, read_location_request(args));
}

int hob_cmd_set_location_assignment(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    // Setting a location is refused under the same check as other instance assignments, while
    // hob_cmd_get_location_assignment reads one without it.
    if (hob_check_no_flow(interp) != TCL_OK) return TCL_ERROR;
    return set(interp, args, read_location_request(args));
}

// --- all kinds ---

int hob_cmd_get_all_kettric_defaults(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return get_all_defaults(interp, args);
}

int hob_cmd_get_all_assignments(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    // Passes the same arguments on to the command of the chosen kind, so the flow check applies to
    // global and instance assignments but not to parameters. A missing or different type falls
    // through to the defaults, which use only a few of the options.
    switch (args.get_enum_arg_option("type"_option)) {
    case "global"_value:
        return hob_cmd_get_all_global_assignments(interp, args);
    case "instance"_value:
        return hob_cmd_get_all_instance_assignments(interp, args);
    case "parameter"_value:
        return hob_cmd_get_all_parameters(interp, args);
    default:
        return get_all_defaults(interp, args);
    }
}
