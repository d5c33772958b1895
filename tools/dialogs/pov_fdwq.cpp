#include <tool_inform.h>

extern "C" void fdwq_dyn_export_dialog(HOB_FRAME_WND*) {
    tool_inform("Export Assignments");
}

static_assert(tool_matches(FDWQ_EXPORT_DLG, fdwq_dyn_export_dialog));
