/*
 * Takes the plug-in manager call and reports the tool as missing.
 */
#include <tool_functions.h>

extern "C" void gpim_dyn_open_plug_in_manager(HOB_FRAME_WND*, int, int, bool) {
    hob_tell_missing_tool("Gallowin Plug-In Manager");
}

static_assert(tool_matches(GPIM_PLUG_IN_MANAGER, gpim_dyn_open_plug_in_manager));
