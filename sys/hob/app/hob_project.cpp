#include "hob_project.h"

#include <kyo_proj.h>
#include <string>
#include <zyl_msg.h>
#include <zyl_thr.h>

PROJ_PROJECT_BASE* hob_get_current_project() {
    constexpr char FUNCTION[] = "proj_dyn_impl_get_current";
    // Stays loaded: the open project lives in the library.
    static const THR_DRL_HANDLE library = thr_drl_load("kyo_proj");
    if (!library) MSG_INTERNAL_ERROR("Unable to load kyo_proj", "HOB");
    static const auto get_current =
        reinterpret_cast<decltype(&proj_dyn_impl_get_current)>(thr_drl_find_function(library, FUNCTION));
    if (!get_current) MSG_INTERNAL_ERROR((std::string("Unable to find function ") + FUNCTION).c_str(), "HOB");
    return get_current();
}

bool hob_project_is_open() {
    constexpr int OPEN = 1;
    constexpr int OPEN_READ_ONLY = 2;
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    const int state = project ? project->get_state() : 0;
    return state == OPEN || state == OPEN_READ_ONLY;
}
