/*
 * Checks and completes an assignment request before it is searched for or written.
 * hob_check_assignment_request rejects clashing revision options, normalizes the value in place,
 * requires a destination where one is needed, fills in a default entity for parameters and finally
 * has the qualifiers checked. Callers must go on with the changed request, since its value and
 * entity may differ from what the user typed.
 */
#include "hob_assignment_steps.h"

#include <algorithm>
#include <yux_lox.h>
#include <zyl_fio.h>
#include <zyl_ztcl.h>

namespace {

int check_revision_options(Tcl_Interp* interp, const HOB_ASSIGNMENT_REQUEST& request) {
    // Picks the two names for the message. With csf and entity it reports -csf and -entity; with
    // all three given it reports -csf and -ssf, and the entity goes unmentioned.
    const char* first = request.csf.empty() ? "ssf" : "csf";
    const char* second = !request.csf.empty() && !request.ssf.empty() ? "ssf" : "entity";
    const bool has_first = !request.csf.empty() || !request.ssf.empty();
    const bool has_second = !request.entity.empty() || (!request.csf.empty() && !request.ssf.empty());
    if (!has_first || !has_second) return TCL_OK;
    ztcl_error_msg(interp, "ERROR: Found two options: -%s and -%s. Choose one of the options.", first,
                   second);
    return TCL_ERROR;
}

// Takes away the quotes around the whole text.
void strip_quotes(std::string& text) {
    // The next quote after the first must be the last character. So "a b" loses its quotes, while
    // "a" "b" stays as it is, and so does a single quote character.
    if (text.size() >= 2 && text.front() == '"' && text.find('"', 1) == text.size() - 1)
        text = text.substr(1, text.size() - 2);
}

int check_value(Tcl_Interp* interp, ZEB_VARIABLE_TYPE_ENUM type, std::string& value, bool is_search) {
    // Quotes go first, so that they do not count towards the length of a file name below.
    strip_quotes(value);
    if (type == ZEB_VARIABLE_PROJECT_DESCRIPTION || type == ZEB_VARIABLE_REVISION_DESCRIPTION)
        std::erase(value, '\n');
    const int value_type = zeb_get_value_type(type);
    if (value_type == ZEB_VALUE_FILE && !FIO_PATH::is_path_length_within_operating_system_limits(value)) {
        ztcl_error_msg(interp,
                       "ERROR: File name \"%s\" exceeds maximum of %s characters. Specify a file name with "
                       "fewer characters.",
                       value.c_str(), "260");
        return TCL_ERROR;
    }
    // A search for an integer ignores decimals: 12.5 becomes 12. Without a point, find gives npos,
    // which min turns into the text's size; erasing from there removes nothing, whereas npos
    // itself would throw.
    if (value_type == ZEB_VALUE_INTEGER && is_search) value.erase(std::min(value.find('.'), value.size()));
    zeb_string_to_user_friendly(&value, type, true);
    return TCL_OK;
}

// The entity that parameters of a node belong to when nothing else is said: the design's, if it has one.
std::string get_default_entity(ZEB_REVISION_MANAGER* mgr) {
    ZEB_MGR_INPUT_PARAMETERS top;
    top.set_variable_type(ZEB_VARIABLE_TOP_ENTITY);
    const char* path = mgr->get_global_unmodified_assignment(&top);
    if (!path || !*path) return "";
    constexpr int ANY_LANGUAGE = 4;
    const LOX_HPATH levels(path, ANY_LANGUAGE, 0);
    // The entity of the last level of the path is used, or the root entity if there are no levels.
    // If that gives an empty name, the setting's text itself serves as the entity.
    const LOX_HLEVEL* last = levels.get_tail_hlevel();
    const std::string& entity = last ? last->get_entity_name() : levels.get_root_entity();
    return entity.empty() ? path : entity;
}

} // namespace

ZEB_VARIABLE_TYPE_ENUM hob_get_assignment_type(const HOB_ASSIGNMENT_REQUEST& request) {
    // Parameters have no variable type, and 0 tells hob_check_assignment_request to skip the check
    // of qualifiers.
    return request.kind == ZEB_ASSIGNMENT::PARAMETER
               ? 0
               : zeb_user_name_to_variable_type_enum(request.name.c_str());
}

int hob_check_assignment_request(Tcl_Interp* interp, ZEB_REVISION_MANAGER* mgr,
                                 HOB_ASSIGNMENT_REQUEST& request, bool is_search, bool needs_target) {
    const ZEB_VARIABLE_TYPE_ENUM type = hob_get_assignment_type(request);
    int status = check_revision_options(interp, request);
    if (check_value(interp, type, request.value, is_search) != TCL_OK) status = TCL_ERROR;
    if (status != TCL_OK) return status;
    if (needs_target && request.kind == ZEB_ASSIGNMENT::INSTANCE && request.to.empty()) {
        ztcl_error_msg(interp, "ERROR: Missing destination for assignment. Specify the destination for the "
                               "assignment.");
        return TCL_ERROR;
    }
    // Remembered before a default is filled in, so that an entity found here is not taken for an
    // option the user gave.
    const bool entity_given = !request.entity.empty();
    if (request.kind == ZEB_ASSIGNMENT::PARAMETER && !entity_given && !request.to.empty())
        request.entity = get_default_entity(mgr);
    if (type == 0) return TCL_OK;
    return hob_check_arguments(interp, type, &request.arguments, !request.section_id.empty(),
                               !request.entity.empty(), entity_given);
}
