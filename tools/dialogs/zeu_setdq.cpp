#include <tool_functions.h>

extern "C" HOB_SETTINGS_DLG* setdq_get_settings_dlg(HOB_FRAME_WND*, const QString&, int page) {
    constexpr int FILES_PAGE = 1; // of Add Files to Project
    const std::string other_way =
        page == FILES_PAGE ? "Use File > Open with \"Add file to current project\"."
                           : "Use \"set_global_assignment -name NAME VALUE\" in View > Utility Windows > Tcl "
                             "Console; \"get_all_assignment_names\" lists the names.";
    hob_tell_missing_tool((other_way + " The Settings dialog").c_str());
    return nullptr;
}

static_assert(tool_matches(SETDQ_GET_SETTINGS_DLG, setdq_get_settings_dlg));
