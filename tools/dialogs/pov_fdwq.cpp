/*
 * Answers the request to export assignments with a missing-tool message.
 */
#include <tool_functions.h>

extern "C" void fdwq_dyn_export_dialog(HOB_FRAME_WND*) {
    hob_tell_missing_tool("Export Assignments");
}

static_assert(tool_matches(FDWQ_EXPORT_DLG, fdwq_dyn_export_dialog));
