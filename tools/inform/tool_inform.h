#pragma once

#include <hob_tool.h>
#include <tool_functions.h>

// Tells the user that a tool does not belong to this installation.
void tool_inform(const char* tool_name);

// Whether a tool library's function has the type that its callers expect; for static_assert.
template <class FUNCTION> consteval bool tool_matches(const HOB_TOOL<FUNCTION>&, FUNCTION*) {
    return true;
}
