#pragma once

#include <utility>
#include <zyl_msg.h>
#include <zyl_thr.h>

// A function of a tool library that the shell loads by name. The library declares its function with TYPE, so
// that both sides agree.
template <class FUNCTION> struct HOB_TOOL {
    using TYPE = FUNCTION;
    const char* library;
    const char* name;
};

// Whether a library's function has the type that its callers expect; for static_assert.
template <class FUNCTION> consteval bool tool_matches(const HOB_TOOL<FUNCTION>&, FUNCTION*) {
    return true;
}

// Tells the user that a tool does not belong to this installation.
void hob_tell_missing_tool(const char* tool_name);

// The function; its library stays loaded. Null when one of them is missing.
template <class FUNCTION> FUNCTION* hob_load_tool(const HOB_TOOL<FUNCTION>& tool) {
    THR_DRL_HANDLE library = thr_drl_load(tool.library);
    return library ? reinterpret_cast<FUNCTION*>(thr_drl_find_function(library, tool.name)) : nullptr;
}

// Loads the library for one call. A missing library or function is an internal error.
template <class FUNCTION, class... ARGS>
decltype(auto) hob_call_tool(const HOB_TOOL<FUNCTION>& tool, ARGS&&... args) {
    struct LIBRARY {
        THR_DRL_HANDLE handle;
        ~LIBRARY() { thr_drl_unload(handle); }
    } library{thr_drl_load(tool.library)};
    if (!library.handle) msg_internal_error(thr_drl_get_error(), "HOB", __FILE__, __LINE__);
    auto* function = reinterpret_cast<FUNCTION*>(thr_drl_find_function(library.handle, tool.name));
    if (!function) msg_internal_error(thr_drl_get_error(), "HOB", __FILE__, __LINE__);
    return function(std::forward<ARGS>(args)...);
}

// The same for a library that stays loaded from its first use on.
template <class FUNCTION, class... ARGS>
decltype(auto) hob_call_resident_tool(const HOB_TOOL<FUNCTION>& tool, ARGS&&... args) {
    if (!thr_drl_is_loaded(tool.library)) thr_drl_load(tool.library);
    return hob_call_tool(tool, std::forward<ARGS>(args)...);
}
