#include <tool_functions.h>

extern "C" HOB_SETTINGS_DLG* setdq_get_settings_dlg(HOB_FRAME_WND*, const QString&, int page) {
    constexpr int FILES_PAGE = 1; // of Add Files to Project, which has another way
    hob_tell_missing_tool(page == FILES_PAGE
                              ? "Use File > Open with \"Add file to current project\". The Settings dialog"
                              : "Settings");
    return nullptr;
}

static_assert(tool_matches(SETDQ_GET_SETTINGS_DLG, setdq_get_settings_dlg));
