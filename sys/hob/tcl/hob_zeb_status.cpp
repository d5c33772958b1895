/*
 * Turns the outcome of calls to the settings manager into Tcl messages and return codes.
 * hob_report_zeb_status chooses the message by status and fills it from the request, which has to
 * hold the words the user gave. The same status can mean a missing or a superfluous option, so the
 * helpers look at the request to tell these apart. The rest are reports with fixed texts and small
 * tests on types and words that other commands share.
 */
#include "hob_zeb_status.h"

#include "hob_command_support.h"

#include <zyl_msg.h>
#include <zyl_ztcl.h>

namespace {

// The manager objects to an option without saying why, so its text decides: with "" for "entity"
// the option is reported as missing, with "top" as not required.
void report_option(Tcl_Interp* interp, const char* option, const std::string& text) {
    if (hob_is_blank(text))
        hob_report_missing_option(interp, option);
    else
        ztcl_error_msg(
            interp,
            "ERROR: The \"-%s\" option is not required but was specified with the value: %s. Delete "
            "the option.",
            option, text.c_str());
}

void report_target(Tcl_Interp* interp, const HOB_ZEB_REQUEST& request) {
    // If the type is unknown or fits the command, the target itself is at fault. Otherwise the
    // user has taken the global command for an instance assignment or the reverse, and is pointed
    // to the other commands.
    if (request.variable_type == 0 || hob_is_assignment_kind(request.variable_type, request.is_global)) {
        report_option(interp, "to", request.to);
        return;
    }
    const char* name = zeb_get_variable_user_name(request.variable_type);
    if (request.is_global)
        ztcl_error_msg(interp,
                       "ERROR: Assignment is not a global assignment: %s --  it is an instance assignment. "
                       "Specify a global assignment name or use the instance assignment commands.",
                       name);
    else
        ztcl_error_msg(interp,
                       "ERROR: Assignment is not an instance assignment: %s -- it is a global assignment. "
                       "Specify an instance assignment name or use the global assignment commands.",
                       name);
}

void report_value(Tcl_Interp* interp, const HOB_ZEB_REQUEST& request) {
    // A value of spaces counts as missing, since quoting it as illegal would show the user
    // nothing.
    if (hob_is_blank(request.value))
        ztcl_error_msg(interp, "ERROR: Missing <%s> for \"%s\" assignment. Specify the required %s.", "value",
                       request.name.c_str(), "value");
    else
        ztcl_error_msg(interp, "ERROR: Value \"%s\" for \"%s\" assignment is illegal. Specify a legal value.",
                       request.value.c_str(), request.name.c_str());
}

void report_missing_file(Tcl_Interp* interp, const char* revision) {
    ztcl_error_msg(
        interp,
        "ERROR: Revision file does not exist: %s.ksf. Use \"delete_revision\" to delete the revision "
        "from the current project. Then use \"create_revision\" to create the revision and its .ksf "
        "before setting %s as the current revision.",
        revision, revision);
}

} // namespace

ZEB_MANAGER* hob_get_zeb_manager() {
    ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    // Callers use the result without testing it, so a missing manager is raised here as an
    // internal error.
    if (!zeb_mgr) MSG_INTERNAL_ERROR("zeb_mgr != NULL", "HOB");
    return zeb_mgr;
}

// Returns TCL_OK for the success states and for an obsolete assignment name; cases that end in
// `break` have left a message and share the TCL_ERROR at the end.
int hob_report_zeb_status(Tcl_Interp* interp, ZEB_REVISION_MANAGER::ERROR_STATUS status,
                          const HOB_ZEB_REQUEST& request) {
    switch (status) {
    case ZEB_REVISION_MANAGER::NO_ERROR_STATUS:
    case ZEB_REVISION_MANAGER::SUCCESS:
    case ZEB_REVISION_MANAGER::SUCCESS_UNCHANGED:
        return TCL_OK;
    case ZEB_REVISION_MANAGER::SETTINGS_FILE_MISSING:
        report_missing_file(interp, request.revision.c_str());
        break;
    case ZEB_REVISION_MANAGER::NOT_READ_LOCKED:
        MSG_INTERNAL_ERROR("status != ZEB_MANAGER::NOT_READ_LOCKED", "HOB");
    case ZEB_REVISION_MANAGER::NOT_WRITE_LOCKED:
        MSG_INTERNAL_ERROR("status != ZEB_MANAGER::NOT_WRITE_LOCKED", "HOB");
    case ZEB_REVISION_MANAGER::ILLEGAL_ASSIGNMENT:
        // The one error status that can still end in TCL_OK, as obsolete names are let through.
        return hob_report_unknown_assignment(interp, request.name);
    case ZEB_REVISION_MANAGER::ILLEGAL_PARAMETER:
        ztcl_error_msg(interp, "ERROR: Illegal parameter: %s. Specify a legal parameter name.",
                       request.name.c_str());
        break;
    case ZEB_REVISION_MANAGER::ILLEGAL_ENTITY:
        report_option(interp, "entity", request.entity);
        break;
    case ZEB_REVISION_MANAGER::ILLEGAL_SECTION:
        report_option(interp, "section_id", request.section_id);
        break;
    case ZEB_REVISION_MANAGER::ILLEGAL_TARGET:
        report_target(interp, request);
        break;
    case ZEB_REVISION_MANAGER::ILLEGAL_SOURCE:
        report_option(interp, "from", request.from);
        break;
    case ZEB_REVISION_MANAGER::ILLEGAL_VALUE:
        report_value(interp, request);
        break;
    case ZEB_REVISION_MANAGER::FILE_NOT_WRITTEN:
        // The manager knows which file it could not write; the request doesn't hold it.
        return hob_report_unwritable_file(interp, hob_get_zeb_manager()->get_unwritten_file());
    case ZEB_REVISION_MANAGER::FILE_NOT_READ:
        ztcl_error_msg(interp, "ERROR: %s.", hob_get_zeb_manager()->get_failure().c_str());
        break;
    case ZEB_REVISION_MANAGER::UNKNOWN_ERROR:
        ztcl_error_msg(interp, "ERROR: An unknown error has occured.");
        break;
    }
    // The switch has no default, so a status without a case also arrives here and fails, but
    // without a message.
    return TCL_ERROR;
}

int hob_report_refusal(Tcl_Interp* interp, const ZEB_REVISION_MANAGER* manager,
                       const HOB_ZEB_REQUEST& request) {
    // The status code is dropped on purpose of the refusal: the caller knows that the call failed,
    // so even a status of SUCCESS_UNCHANGED, which gives no message, or an obsolete name ends in
    // TCL_ERROR.
    hob_report_zeb_status(interp, manager->get_last_error_status(), request);
    return TCL_ERROR;
}

int hob_report_illegal_revision(Tcl_Interp* interp, const std::string& revision) {
    ztcl_error_msg(interp, "ERROR: Can't create revision: %s. Specify a legal revision name.",
                   revision.c_str());
    // Returned so that a command can report and leave in one statement.
    return TCL_ERROR;
}

int hob_report_not_included(Tcl_Interp* interp, const std::string& revision) {
    ztcl_error_msg(interp,
                   "ERROR: Revision %s is not included in project %s. Make sure the revision name is spelled "
                   "correctly and included in the currently open project.",
                   revision.c_str(), hob_get_zeb_manager()->get_project_name());
    return TCL_ERROR;
}

void hob_warn_of_old_settings(const std::string& path) {
    // Printed and not set as an error, so the command that creates the revision goes on.
    ztcl_print_msg("WARNING: Settings file already exists: %s. The new revision uses and changes it.",
                   path.c_str());
}

int hob_report_unknown_assignment(Tcl_Interp* interp, const std::string& name) {
    // Obsolete names are tested first: they get a note and TCL_OK, so a script that still sets one
    // keeps running. Any other name is an error.
    if (zeb_is_obsolete_assignment_name(name.c_str())) {
        ztcl_print_msg("INFO: Ignored assignment: %s. The assignment is no longer supported.", name.c_str());
        return TCL_OK;
    }
    ztcl_error_msg(interp, "ERROR: Illegal assignment: %s. Specify a legal assignment name.", name.c_str());
    return TCL_ERROR;
}

// The manager's test takes two more flags that don't matter here, so all four combinations are
// tried and one hit is enough. Type 0 is of neither kind, which is why report_target checks for it
// separately.
bool hob_is_assignment_kind(ZEB_VARIABLE_TYPE_ENUM type, bool global) {
    if (type == 0) return false;
    const int category = global ? ZEB_TARGET_GLOBAL : ZEB_TARGET_INSTANCE;
    for (const bool entity_needed : {false, true})
        for (const bool flag : {false, true})
            if (zeb_test_file_category_target_type(type, category, entity_needed, flag)) return true;
    return false;
}

bool hob_is_blank(const std::string& text) {
    // True for "" and "  ", as the search finds no other character in either. Only spaces count as
    // blank, so a tab is text.
    return text.find_first_not_of(' ') == text.npos;
}
