/*
 * Carries out the requests to get, set and remove assignments, one function for each, all going
 * through run, which hands the work to the guard with the revision to use. Inside, a copy of the
 * request is checked and completed first, then its name is tested, then the settings are searched
 * or changed. Later steps take the checked copy, while messages about the name use the request as
 * it came. Searches without patterns have to end with a single match, or the command fails with
 * advice on what to use instead.
 */
#include "hob_assignment_steps.h"
#include "hob_revision_guard.h"
#include "hob_zeb_status.h"

#include <algorithm>
#include <zyl_ztcl.h>

namespace {

// Works on the settings of the revision that the request names.
int run(Tcl_Interp* interp, const HOB_ASSIGNMENT_REQUEST& request, bool read_only,
        const std::function<int(ZEB_REVISION_MANAGER* mgr)>& work) {
    // The newest way to name the revision wins: with revision "a" and csf "b", "a" is used;
    // without revision, csf goes before ssf. An older name is passed on as the current revision
    // but leaves revision_given false, so the guard can tell the two cases apart. With none of
    // them the name is empty.
    const std::string& old_name = request.csf.empty() ? request.ssf : request.csf;
    return hob_run_with_guard({.interp = interp,
                               .read_only = read_only,
                               .revision_given = !request.revision.empty(),
                               .current_revision = request.revision.empty() ? old_name : request.revision},
                              work);
}

// Type 0 means an unknown name for global and instance assignments, but parameters have type 0 as
// well, so their kind has to be ruled out first.
bool is_unknown(const HOB_ASSIGNMENT_REQUEST& request) {
    return request.kind != ZEB_ASSIGNMENT::PARAMETER && hob_get_assignment_type(request) == 0;
}

// For these searches the name may be a pattern, so callers neither insist on a target, nor on a
// known name, nor on a single match.
bool takes_patterns(HOB_ASSIGNMENT_SEARCH search) {
    return search == HOB_ASSIGNMENT_SEARCH::ALL || search == HOB_ASSIGNMENT_SEARCH::DEFAULTS;
}

// What the commands for the kind are called after.
std::string get_noun(ZEB_ASSIGNMENT::KIND kind) {
    return kind == ZEB_ASSIGNMENT::GLOBAL      ? "global_assignment"
           : kind == ZEB_ASSIGNMENT::PARAMETER ? "parameter"
                                               : "instance_assignment";
}

// Parameters get the first half of the advice alone, without the one about -front. For a global
// assignment the commands named are get_all_global_assignments and get_global_assignment.
int report_several(Tcl_Interp* interp, const HOB_ASSIGNMENT_REQUEST& request) {
    const std::string noun = get_noun(request.kind);
    std::string advice = "Use the \"get_all_" + noun + "s\" command to get all values";
    if (request.kind != ZEB_ASSIGNMENT::PARAMETER)
        advice += " or use the \"get_" + noun + " -front\" command to get the first value";
    ztcl_error_msg(interp, "ERROR: Assignment %s has multiple values. %s.", request.name.c_str(),
                   advice.c_str());
    return TCL_ERROR;
}

int report_several_to_remove(Tcl_Interp* interp, const HOB_ASSIGNMENT_REQUEST& request) {
    ztcl_error_msg(interp,
                   "ERROR: Assignment %s cannot be removed -- it has multiple values. Specify one value to "
                   "remove or use the \"%s\" command to remove all values for the assignment.",
                   request.name.c_str(), ("remove_all_" + get_noun(request.kind) + "s").c_str());
    return TCL_ERROR;
}

// Without its node or entity, a parameter's name stands for the design's own.
int check_owner(Tcl_Interp* interp, const HOB_ASSIGNMENT_REQUEST& request, const ZEB_ASSIGNMENT& found) {
    // A node or entity counts against the removal when the caller left it out. A given node
    // settles both questions, as is_of_entity needs an empty request.to too. Other kinds of
    // assignment pass whatever their owner.
    const bool is_of_node = *found.get_target() && request.to.empty();
    const bool is_of_entity = *found.get_entity_name() && request.entity.empty() && request.to.empty();
    if (request.kind != ZEB_ASSIGNMENT::PARAMETER || (!is_of_node && !is_of_entity)) return TCL_OK;
    // When both apply, the node is reported and "-to" is suggested, as is_of_node is asked first
    // in both places.
    ztcl_error_msg(
        interp,
        "ERROR: Assignment %s cannot be removed -- it belongs to %s. Specify that with the \"-%s\" "
        "option.",
        request.name.c_str(), is_of_node ? found.get_target() : found.get_entity_name(),
        is_of_node ? "to" : "entity");
    return TCL_ERROR;
}

// Whether the assignment is there and belongs to no entity, as the design had none when it was set.
bool is_general(ZEB_REVISION_MANAGER* mgr, HOB_ASSIGNMENT_REQUEST request) {
    // The request is a copy, so clearing it leaves the caller's alone. Without the entity the
    // search isn't bound to the one that the check filled in, and without the value it finds the
    // assignment whose value is about to be replaced.
    request.entity.clear();
    request.value.clear();
    return std::ranges::any_of(
        hob_find_assignments(mgr, request, HOB_ASSIGNMENT_SEARCH::ONE),
        [](const ZEB_ASSIGNMENT* assignment) { return !*assignment->get_entity_name(); });
}

} // namespace

int hob_get_assignments(Tcl_Interp* interp, const HOB_ASSIGNMENT_REQUEST& request,
                        HOB_ASSIGNMENT_SEARCH search, std::vector<ZEB_ASSIGNMENT*>& found) {
    // Emptied before anything can fail, so that matches of an earlier call don't survive an error.
    found.clear();
    return run(interp, request, true, [&](ZEB_REVISION_MANAGER* mgr) {
        // The check rewrites the value and entity, and the caller's request is const, so it works
        // on a copy.
        HOB_ASSIGNMENT_REQUEST checked = request;
        const int status = hob_check_assignment_request(interp, mgr, checked, true, !takes_patterns(search));
        if (status != TCL_OK) return status;
        if (is_unknown(checked) && !takes_patterns(search))
            return hob_report_unknown_assignment(interp, request.name);
        found = hob_find_assignments(mgr, checked, search);
        // Has to come before the count is tested: with three matches FIRST keeps one and succeeds,
        // where ONE reports several. No match at all is a success with an empty list.
        if (search == HOB_ASSIGNMENT_SEARCH::FIRST && found.size() > 1) found.resize(1);
        // The matches stay in found even when several are reported, so the status decides whether
        // they count.
        return found.size() > 1 && !takes_patterns(search) ? report_several(interp, request) : TCL_OK;
    });
}

int hob_set_assignment(Tcl_Interp* interp, const HOB_ASSIGNMENT_REQUEST& request) {
    return run(interp, request, false, [&](ZEB_REVISION_MANAGER* mgr) {
        HOB_ASSIGNMENT_REQUEST checked = request;
        const int status = hob_check_assignment_request(interp, mgr, checked, false, true);
        if (status != TCL_OK) return status;
        if (is_unknown(checked)) return hob_report_unknown_assignment(interp, request.name);
        // True when the caller named no entity and the check supplied one.
        const bool is_derived = request.entity.empty() && !checked.entity.empty();
        // An assignment that already exists without an entity is then written without one again;
        // otherwise a second one would appear beside it under the supplied entity. An entity that
        // the caller named is kept.
        if (is_derived && is_general(mgr, checked)) checked.entity.clear();
        if (hob_write_assignment(mgr, checked)) return TCL_OK;
        return hob_report_refusal(interp, mgr,
                                  {.name = checked.name,
                                   .from = checked.from,
                                   .to = checked.to,
                                   .value = checked.value,
                                   .entity = checked.entity,
                                   .section_id = checked.section_id,
                                   .variable_type = hob_get_assignment_type(checked),
                                   .is_global = checked.kind == ZEB_ASSIGNMENT::GLOBAL});
    });
}

int hob_remove_assignments(Tcl_Interp* interp, const HOB_ASSIGNMENT_REQUEST& request, bool use_patterns) {
    // Lives outside the work because the message is printed after run has returned.
    std::size_t count = 0;
    const int status = run(interp, request, false, [&](ZEB_REVISION_MANAGER* mgr) {
        HOB_ASSIGNMENT_REQUEST checked = request;
        const int status = hob_check_assignment_request(interp, mgr, checked, true, !use_patterns);
        if (status != TCL_OK) return status;
        if (is_unknown(checked) && !use_patterns) return hob_report_unknown_assignment(interp, request.name);
        // Goes by the caller's request, not the checked one, whose entity may have been filled in.
        // It is set after the check and before the search that reads it.
        checked.entity_only = !request.entity.empty();
        const std::vector<ZEB_ASSIGNMENT*> found = hob_find_assignments(
            mgr, checked, use_patterns ? HOB_ASSIGNMENT_SEARCH::ALL : HOB_ASSIGNMENT_SEARCH::ONE);
        if (found.size() > 1 && !use_patterns) return report_several_to_remove(interp, request);
        // The owner is looked at for a single match without patterns; a pattern removes what it
        // matches, whoever owns it. No match gets past this and the loop below, and the command
        // succeeds.
        if (found.size() == 1 && !use_patterns && check_owner(interp, request, *found.front()) != TCL_OK)
            return TCL_ERROR;
        count = found.size();
        // Stops at the first one that the settings refuse. The loop doesn't put back those that it
        // removed before, and the count isn't printed then.
        for (ZEB_ASSIGNMENT* assignment : found)
            if (!hob_remove_assignment(mgr, assignment))
                return hob_report_refusal(interp, mgr, {.name = request.name});
        return TCL_OK;
    });
    // With patterns the number is told even when it is 0, which shows that nothing matched.
    if (status == TCL_OK && use_patterns)
        ztcl_print_msg("INFO: %zu %s were removed", count,
                       request.kind == ZEB_ASSIGNMENT::GLOBAL      ? "global assignment(s)"
                       : request.kind == ZEB_ASSIGNMENT::PARAMETER ? "parameter(s)"
                                                                   : "instance assignment(s)");
    return status;
}
