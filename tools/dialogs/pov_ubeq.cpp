/*
 * Answers the request to back-annotate assignments with a missing-tool message and uses neither
 * argument.
 */
#include <tool_functions.h>

extern "C" void ubeq_dyn_open_back_annotate_dialog(HOB_FRAME_WND*, const QVariant&) {
    hob_tell_missing_tool("Back-Annotate Assignments");
}

static_assert(tool_matches(UBEQ_BACK_ANNOTATE_DLG, ubeq_dyn_open_back_annotate_dialog));
