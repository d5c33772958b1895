#include <tool_inform.h>

extern "C" void tprw_dyn_tempiro_wizard(HOB_FRAME_WND*) {
    tool_inform("Timing Wizard");
}

static_assert(tool_matches(TPRW_WIZARD, tprw_dyn_tempiro_wizard));
