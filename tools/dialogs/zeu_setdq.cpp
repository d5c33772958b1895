#include <tool_functions.h>

extern "C" HOB_SETTINGS_DLG* setdq_get_settings_dlg(HOB_FRAME_WND*, const QString&, int) {
    hob_tell_missing_tool("Settings");
    return nullptr;
}

static_assert(tool_matches(SETDQ_GET_SETTINGS_DLG, setdq_get_settings_dlg));
