#include <tool_inform.h>

extern "C" void ubeq_dyn_open_back_annotate_dialog(HOB_FRAME_WND*, const QVariant&) {
    tool_inform("Back-Annotate Assignments");
}

static_assert(tool_matches(UBEQ_BACK_ANNOTATE_DLG, ubeq_dyn_open_back_annotate_dialog));
