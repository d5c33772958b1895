/*
 * Writes and removes assignments of a revision. A request is turned into manager parameters and
 * passed to the setter for its kind. Two types need more work: a library may cause all active
 * library assignments to be rewritten with one directory each, and a new family may replace the
 * device. Library rewriting is left out in a batch, the device check is not. Failure is a false
 * result; the messages are left to the caller.
 */
#include "hob_assignment_steps.h"
#include "hob_revision_guard.h"
#include "hob_zeb_status.h"

#include <algorithm>
#include <wux_dev.h>
#include <wux_pirn.h>
#include <zyl_fio.h>
#include <zyl_nebl.h>

namespace {

bool is_library(ZEB_VARIABLE_TYPE_ENUM type) {
    return type == ZEB_VARIABLE_LIBRARY_PATHS || type == ZEB_VARIABLE_LIBRARY_PATH;
}

ZEB_MGR_INPUT_PARAMETERS get_parameters(const HOB_ASSIGNMENT_REQUEST& request) {
    ZEB_MGR_INPUT_PARAMETERS parameters;
    parameters.set_variable_type(hob_get_assignment_type(request));
    // For other kinds the variable type already says what is assigned; a parameter is known by its
    // name alone.
    if (request.kind == ZEB_ASSIGNMENT::PARAMETER) parameters.set_variable_string(request.name.c_str());
    parameters.set_from(request.from.c_str());
    parameters.set_to(request.to.c_str());
    parameters.set_entity_name(request.entity.c_str());
    parameters.set_section_identifier(request.section_id.c_str());
    parameters.set_value_string(request.value.c_str());
    parameters.set_comments(request.comment.c_str());
    parameters.set_is_ignored(request.disable);
    hob_add_arguments_to_input_parameters(&parameters, &request.arguments);
    return parameters;
}

// What selects exactly this library.
ZEB_MGR_INPUT_PARAMETERS get_parameters(const ZEB_ASSIGNMENT& library) {
    ZEB_MGR_INPUT_PARAMETERS parameters;
    parameters.set_variable_type(library.get_type());
    parameters.set_entity_name(library.get_entity_name());
    parameters.set_value_string(library.get_unmodified_value(false));
    return parameters;
}

// Null when the manager refuses. Kinds other than instance and parameter are written as global
// assignments.
ZEB_ASSIGNMENT* write(ZEB_REVISION_MANAGER* mgr, ZEB_ASSIGNMENT::KIND kind,
                      ZEB_MGR_INPUT_PARAMETERS& parameters) {
    switch (kind) {
    case ZEB_ASSIGNMENT::INSTANCE:
        return mgr->set_instance_assignment(&parameters);
    case ZEB_ASSIGNMENT::PARAMETER:
        return mgr->set_freeform_assignment(&parameters);
    default:
        return mgr->set_global_assignment(&parameters);
    }
}

// The directories of a library assignment, by their full paths.
std::vector<std::string> get_directories(const ZEB_ASSIGNMENT& assignment) {
    std::vector<std::string> directories;
    for (const std::string& entry : NEBL_TOKENIZER(";").split(assignment.get_unmodified_value(false))) {
        FIO_PATH path = entry;
        path.become_absolute(hob_get_zeb_manager()->get_project_path());
        // Wildcards are looked for in the last part of the path alone.
        if (path.filename().find_first_of("*?") == std::string::npos) {
            directories.push_back(path.fullpath());
            continue;
        }
        FIO_FIND find(path.fullpath());
        std::string name = find.first();
        // A pattern that finds nothing is kept as it is, so the entry isn't lost.
        if (name.empty()) directories.push_back(path.fullpath());
        for (; !name.empty(); name = find.next())
            directories.push_back(path.full_directory() + name);
    }
    return directories;
}

// Once a revision has a list of library directories, or one has to stand first, each directory gets an
// assignment of its own.
bool write_library(ZEB_REVISION_MANAGER* mgr, ZEB_MGR_INPUT_PARAMETERS& parameters, bool prepend) {
    ZEB_ASSIGNMENT* added = mgr->set_global_assignment(&parameters);
    // Null becomes false here. An ignored assignment has no effect on the search, so it is written
    // but causes no rewriting.
    if (!added || added->is_ignored()) return added;
    std::vector<ZEB_ASSIGNMENT*> libraries;
    mgr->get_global_assignment_coll(nullptr, &libraries, true);
    // Leaves the active library assignments, among them the one just added. Ignored ones stay
    // untouched in the revision.
    std::erase_if(libraries, [](const ZEB_ASSIGNMENT* assignment) {
        return assignment->is_ignored() || !is_library(assignment->get_type());
    });
    const bool has_list = std::ranges::any_of(libraries, [](const ZEB_ASSIGNMENT* assignment) {
        return assignment->get_type() == ZEB_VARIABLE_LIBRARY_PATHS;
    });
    // Single directories with the new one at the end already have the wanted form.
    if (!prepend && !has_list) return true;
    if (prepend)
        std::ranges::stable_partition(libraries, [&](const auto* library) { return library == added; });

    // Filled completely before anything is removed, because the values, comments and arguments are
    // read from the assignments that the removal below destroys.
    std::vector<ZEB_MGR_INPUT_PARAMETERS> single;
    for (const ZEB_ASSIGNMENT* library : libraries) {
        ZEB_MGR_INPUT_PARAMETERS directory = get_parameters(*library);
        // A list turns into single paths here, which all take over its entity, comment and
        // arguments.
        directory.set_variable_type(ZEB_VARIABLE_LIBRARY_PATH);
        directory.set_comments(library->get_comments());
        if (library->get_arguments())
            for (const auto& [argument, value] : *library->get_arguments())
                directory.add_argument(argument, value.c_str());
        for (const std::string& path : get_directories(*library)) {
            directory.set_value_string(path.c_str());
            single.push_back(directory);
        }
    }
    // Removal comes first so that old and new entries don't mix, and adding in sequence keeps the
    // order built above. Both passes stop at the first refusal, and nothing is added if a removal
    // failed.
    return std::ranges::all_of(libraries,
                               [&](auto* library) { return hob_remove_assignment(mgr, library); }) &&
           std::ranges::all_of(single,
                               [&](auto& directory) { return mgr->set_global_assignment(&directory); });
}

// A device of another family would not fit any more.
bool choose_device(ZEB_REVISION_MANAGER* mgr, DEV_FAMILY_ENUM family) {
    ZEB_MGR_INPUT_PARAMETERS device;
    device.set_variable_type(ZEB_VARIABLE_DEVICE);
    const char* name = mgr->get_global_assignment(&device);
    // Nothing to do without a device, with a name that is no known part, or if the part already
    // belongs to the family.
    if (!name || !pirn_exists_dev_part_enum_by_string(name) ||
        DEV_PART_MANAGER::get_family_of(pirn_get_dev_part_enum_by_string(name)) == family)
        return true;
    // The query's parameters are used again, now with the default device of the new family as
    // value.
    device.set_value_string(zeb_get_variable_default_value(ZEB_VARIABLE_DEVICE, nullptr, false, family));
    return mgr->set_global_assignment(&device);
}

} // namespace

bool hob_write_assignment(ZEB_REVISION_MANAGER* mgr, const HOB_ASSIGNMENT_REQUEST& request) {
    ZEB_MGR_INPUT_PARAMETERS parameters = get_parameters(request);
    // In a batch a library is written just as requested: no splitting, and `prepend` has no
    // effect.
    const bool in_batch = request.no_auto || HOB_KSF_MODE::get().is_on();
    if (is_library(parameters.get_variable_type()) && !in_batch)
        return write_library(mgr, parameters, request.prepend);
    if (!write(mgr, request.kind, parameters)) return false;
    // Reached after a successful write. A disabled family doesn't take effect, so the device
    // stays; an enabled one succeeds only if the device could be settled too.
    return parameters.get_variable_type() != ZEB_VARIABLE_FAMILY || request.disable ||
           choose_device(mgr, pirn_get_dev_family_enum_by_string(request.value.c_str()));
}

bool hob_remove_assignment(ZEB_REVISION_MANAGER* mgr, ZEB_ASSIGNMENT* assignment) {
    if (!is_library(assignment->get_type())) return assignment->remove_assignment();
    // Only the manager tells the others that a library is gone; it looks through all assignments for that.
    ZEB_MGR_INPUT_PARAMETERS parameters = get_parameters(*assignment);
    return mgr->remove_global_assignment(&parameters);
}
