#include <tool_functions.h>

extern "C" void tprw_dyn_tempiro_wizard(HOB_FRAME_WND*) {
    hob_tell_missing_tool("Timing Wizard");
}

static_assert(tool_matches(TPRW_WIZARD, tprw_dyn_tempiro_wizard));
