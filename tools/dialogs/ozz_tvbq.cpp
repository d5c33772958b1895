/*
 * Answers that engineering-change compilation is not supported, and has a missing-tool message for
 * both dialogs.
 */
#include <tool_functions.h>

// There is no engineering-change compilation and no Trevalin.

extern "C" {

// The answer is written without a check, so the pointer must be valid.
void tvbq_support_eco_compile(bool* supported) {
    *supported = false;
}

void tvbq_launch_main_dlg(HOB_FRAME_WND*) {
    hob_tell_missing_tool("Trevalin");
}

void tvbq_launch_add_trevalin_dlg(HOB_FRAME_WND*, const std::string&, const std::string&) {
    hob_tell_missing_tool("Trevalin");
}

} // extern "C"

static_assert(tool_matches(TVBQ_SUPPORT_ECO_COMPILE, tvbq_support_eco_compile));
static_assert(tool_matches(TVBQ_MAIN_DLG, tvbq_launch_main_dlg));
static_assert(tool_matches(TVBQ_ADD_DLG, tvbq_launch_add_trevalin_dlg));
