/*
 * Implements the command that lists and changes assignment groups. A group has no object of its
 * own: it is the set of member and exception assignments whose section identifier is the group's
 * name. A call either lists entries through output_entries, or it first treats the existing
 * entries under a write lock and then lets make_changes add and remove nodes.
 */
#include "hob_assignment_collection.h"
#include "hob_assignments.h"
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_revision_guard.h"

#include <zyl_gen.h>
#include <zyl_ztcl.h>

// Groups of nodes: assignments that share a section, which has the group's name.

namespace {

constexpr ZEB_VARIABLE_TYPE_ENUM MEMBER = ZEB_VARIABLE_GROUP_MEMBER;
constexpr ZEB_VARIABLE_TYPE_ENUM EXCEPTION = ZEB_VARIABLE_GROUP_EXCEPTION;

// Both conditions matter: other assignments may use a section of the same name and must not be
// touched by a group command. Names are compared without regard to case.
bool is_in_group(const ZEB_ASSIGNMENT& assignment, const std::string& group) {
    return (assignment.get_type() == MEMBER || assignment.get_type() == EXCEPTION) &&
           gen_stricmp(assignment.get_section_identifier(), group.c_str()) == 0;
}

HOB_ASSIGNMENT_REQUEST make_request(const ZTCL_ARGS& args, ZEB_VARIABLE_TYPE_ENUM type) {
    HOB_ASSIGNMENT_REQUEST request;
    request.name = zeb_get_variable_user_name(type);
    hob_read_argument_options(args, request.arguments);
    return request;
}

int output_entries(Tcl_Interp* interp, const ZTCL_ARGS& args, ZEB_VARIABLE_TYPE_ENUM type,
                   const std::string& group) {
    std::vector<ZEB_ASSIGNMENT*> found;
    const int status =
        hob_get_assignments(interp, make_request(args, type), HOB_ASSIGNMENT_SEARCH::ALL, found);
    if (status != TCL_OK) return status;
    std::erase_if(found, [&](const ZEB_ASSIGNMENT* assignment) { return !is_in_group(*assignment, group); });
    hob_output_assignments(interp, found, HOB_ASSIGNMENT_COLLECTION_ITER::FIELDS);
    return TCL_OK;
}

// What a call adds to the group and takes out of it.
struct CHANGE {
    // The option whose text lists the nodes; hob_cmd_assignment_group splits it into nodes before
    // the change is made.
    int option;
    ZEB_VARIABLE_TYPE_ENUM type;
    bool remove;
    std::vector<std::string> nodes = {};
};

// Goes on after a failure, which decides the status.
int make_changes(Tcl_Interp* interp, const ZTCL_ARGS& args, const std::string& group,
                 const std::vector<CHANGE>& changes) {
    int status = TCL_OK;
    for (const CHANGE& change : changes) {
        HOB_ASSIGNMENT_REQUEST request = make_request(args, change.type);
        request.section_id = group;
        // A comment is part of what is added. For a removal it is left out of the request, so it
        // plays no part in finding the entry.
        if (!change.remove) request.comment = args.get_one_arg_option("comment"_option);
        for (const std::string& node : change.nodes) {
            request.value = node;
            const int changed = change.remove ? hob_remove_assignments(interp, request, false)
                                              : hob_set_assignment(interp, request);
            // Keeps the first failure: a later success does not hide it, and the remaining nodes
            // are still handled.
            if (status == TCL_OK) status = changed;
        }
    }
    return status;
}

} // namespace

int hob_cmd_assignment_group(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (hob_check_no_flow(interp) != TCL_OK) return TCL_ERROR;
    const std::string group = args.get_one_arg_pos_option();
    if (group.empty()) return hob_report_missing_option(interp, "section_id");
    // Listing comes before everything else, so a call with -get_members changes nothing, whatever
    // other options it has; -get_members also wins over -get_exceptions.
    if (args.get_no_arg_option("get_members"_option)) return output_entries(interp, args, MEMBER, group);
    if (args.get_no_arg_option("get_exceptions"_option))
        return output_entries(interp, args, EXCEPTION, group);

    // The order is the order of work: additions before removals, members before exceptions.
    std::vector<CHANGE> changes = {{"add_member"_option, MEMBER, false},
                                   {"add_exception"_option, EXCEPTION, false},
                                   {"remove_member"_option, MEMBER, true},
                                   {"remove_exception"_option, EXCEPTION, true}};
    // All lists are split before the lock is taken, so a malformed list ends the command before a
    // setting has changed.
    for (CHANGE& change : changes)
        if (ztcl_split_list(interp, args.get_one_arg_option(change.option), &change.nodes) != TCL_OK)
            return TCL_ERROR;
    const bool remove = args.get_no_arg_option("remove"_option),
               disable = args.get_no_arg_option("disable"_option);
    // One lock for all steps, so that the settings are written once.
    return hob_run_with_guard({.interp = interp, .read_only = false}, [&](ZEB_REVISION_MANAGER* mgr) {
        std::vector<ZEB_ASSIGNMENT*> assignments;
        mgr->get_assignment_coll(nullptr, &assignments, true);
        for (ZEB_ASSIGNMENT* assignment : assignments) {
            if (!is_in_group(*assignment, group)) continue;
            // Disabling wins over removing: with both options the entries are kept and only marked
            // as ignored. With -overwrite the old entries go, and the nodes of this call take
            // their place.
            if (disable)
                assignment->set_ignore_status(true);
            else if (remove || args.get_no_arg_option("overwrite"_option))
                assignment->remove();
        }
        // Removing or disabling a group is a complete call in itself, so nodes listed in the same
        // call are neither added nor removed.
        return remove || disable ? TCL_OK : make_changes(interp, args, group, changes);
    });
}
