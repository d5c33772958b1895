/*
 * Answers questions about one assignment that a script has reached in a collection. The id leads
 * to the collection's iterator, whose cursor picks the assignment, and a table then maps each
 * option to a function that reads the fact. A new option needs a row in the table and nothing in
 * the command's body.
 */
#include "hob_assignment_collection.h"
#include "hob_auto_names.h"
#include "hob_command_support.h"

#include <functional>
#include <zyl_ztcl.h>

namespace {

const ZEB_ASSIGNMENT* find_assignment(const char* id) {
    // An id may name a collection of something else. The cast then gives null, which the command
    // reports as an illegal id; an empty collection ends the same way.
    const auto* iterator = dynamic_cast<HOB_ASSIGNMENT_COLLECTION_ITER*>(ztcl_get_collection_iter(id));
    return iterator ? iterator->get_current_assignment() : nullptr;
}

// Parameters carry their own name as text, whereas other kinds have a type whose name the database
// knows.
std::string get_name(const ZEB_ASSIGNMENT& assignment) {
    return assignment.get_kind() == ZEB_ASSIGNMENT::PARAMETER
               ? assignment.get_variable_string()
               : zeb_get_variable_user_name(assignment.get_type());
}

std::string get_argument(const ZEB_ASSIGNMENT& assignment, ZEB_ARGUMENT_TYPE_ENUM argument) {
    const char* value = assignment.get_argument_value(argument);
    // The database gives null for a qualifier without a value, and a std::string must not be made
    // from null.
    return value ? value : "";
}

std::string get_tcl_command(const ZEB_ASSIGNMENT& assignment) {
    std::string command;
    assignment.get_variable_tcl_set_command(&command, nullptr);
    return command;
}

} // namespace

int hob_cmd_get_assignment_info(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    using A = ZEB_ASSIGNMENT;
    // Static, so the table is built on the first call only. The functions return std::string,
    // which turns the plain C texts into copies that do not depend on the assignment's storage.
    static const struct {
        int option;
        std::function<std::string(const A&)> get;
    } facts[] = {
        {"value"_option, [](const A& a) { return a.get_value(false); }},
        {"is_default"_option, [](const A& a) { return a.is_default_value() ? "1" : "0"; }},
        {"has_changed"_option, [](const A& a) { return a.has_changed() ? "1" : "0"; }},
        {"tag"_option, [](const A& a) { return get_argument(a, ZEB_ARGUMENT_TAG); }},
        {"kip"_option, [](const A& a) { return get_argument(a, ZEB_ARGUMENT_KIP); }},
        {"sip"_option, [](const A& a) { return get_argument(a, ZEB_ARGUMENT_SIP); }},
        {"library"_option, [](const A& a) { return get_argument(a, ZEB_ARGUMENT_LIBRARY); }},
        {"hdl_version"_option, [](const A& a) { return get_argument(a, ZEB_ARGUMENT_HDL_VERSION); }},
        {"entity"_option, [](const A& a) { return a.get_entity_name(); }},
        {"from"_option, [](const A& a) { return a.get_source(); }},
        {"to"_option, [](const A& a) { return a.get_target(); }},
        {"comments"_option, [](const A& a) { return a.get_comments(); }},
        {"section_id"_option, [](const A& a) { return a.get_section_identifier(); }},
        {"name"_option, get_name},
        {"get_tcl_command"_option, get_tcl_command},
    };
    const char* id = args.get_one_arg_pos_option();
    const ZEB_ASSIGNMENT* assignment = find_assignment(id);
    if (!assignment) {
        ztcl_error_msg(interp,
                       "ERROR: Illegal assignment id: %s. Specify a legal assignment id that was retrieved "
                       "from the Tcl command \"get_all_assignments\".",
                       id);
        return TCL_ERROR;
    }
    // Options are handled in the order of the table, not in the order the user wrote them. Without
    // a matching option the command succeeds and sets no result.
    for (const auto& fact : facts)
        if (args.get_no_arg_option(fact.option)) hob_set_result(interp, fact.get(*assignment));
    return TCL_OK;
}
