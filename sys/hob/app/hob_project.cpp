/*
 * Forwards project calls to functions that are looked up by name in the kyo_proj library at run
 * time. The first lookup loads the library, and find_function ends the path from a name to a typed
 * pointer. The open check builds on the current project that comes back this way.
 */
#include "hob_project.h"

#include <kyo_proj.h>
#include <zyl_msg.h>
#include <zyl_thr.h>

namespace {

// FUNCTION is a function type; callers take it with decltype from the declaration, so the cast
// follows the declared signature. Each such type has its own static handle.
template <class FUNCTION> FUNCTION* find_function(const char* name) {
    // Stays loaded: the open project lives in the library.
    static const THR_DRL_HANDLE library = thr_drl_load("kyo_proj");
    if (!library) MSG_INTERNAL_ERROR("Unable to load kyo_proj", "HOB");
    auto* function = reinterpret_cast<FUNCTION*>(thr_drl_find_function(library, name));
    if (!function) MSG_INTERNAL_ERROR((std::string("Unable to find function ") + name).c_str(), "HOB");
    return function;
}

} // namespace

// The pointer is looked up at the first call and kept; later calls go straight to the library.
PROJ_PROJECT_BASE* hob_get_current_project() {
    static auto* const function =
        find_function<decltype(proj_dyn_impl_get_current)>("proj_dyn_impl_get_current");
    return function();
}

PROJ_STATUS hob_open_project(const std::string& project_file, const std::string& revision, bool force) {
    return find_function<decltype(proj_dyn_impl_open_project)>("proj_dyn_impl_open_project")(project_file,
                                                                                             revision, force);
}

bool hob_close_project() {
    return find_function<decltype(proj_dyn_impl_close_project)>("proj_dyn_impl_close_project")();
}

PROJ_STATUS hob_check_database(const std::string& project_file, const std::string& revision,
                               std::string* version) {
    return find_function<decltype(proj_dyn_impl_check_database)>("proj_dyn_impl_check_database")(
        project_file, revision, version);
}

// No project counts as state 0, which is neither of the open states.
bool hob_project_is_open() {
    constexpr int OPEN = 1;
    constexpr int OPEN_READ_ONLY = 2;
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    const int state = project ? project->get_state() : 0;
    return state == OPEN || state == OPEN_READ_ONLY;
}
