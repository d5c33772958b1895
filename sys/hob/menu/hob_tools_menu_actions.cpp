/*
 * Opens the dialogs and tool windows behind a part of the Tools menu. Some commands create a
 * window by class id through open_tool, the others call an entry point of a tool library. Those
 * that may take a while hold a MIVQ_WAIT_CURSOR until they return.
 */
#include "hob_frame_wnd.h"
#include "hob_project.h"
#include "hob_tools_menu.h"
#include "tool_functions.h"

#include <kyo_proj.h>
#include <mivq_wait_cursor.h>
#include <zyl_cfg_ini.h>

// The entries of the Tools menu that open a dialog, or a window after some waiting.

void HOB_TOOLS_MENU::external_memory_interface_action() {
    // The object must have a name: an unnamed temporary would be destroyed before the next
    // statement, and the cursor with it.
    const MIVQ_WAIT_CURSOR wait;
    open_tool(MIV_CLSID_EMIT_DEFAULT_DOC);
}

void HOB_TOOLS_MENU::interactive_fitter_action() {
    const MIVQ_WAIT_CURSOR wait;
    open_tool(MIV_CLSID_FITWQ_DEFAULT_DOC);
}

void HOB_TOOLS_MENU::system_console_action() {
    const MIVQ_WAIT_CURSOR wait;
    hob_call_tool(TOLM_SYSTEM_CONSOLE);
}

void HOB_TOOLS_MENU::transceiver_toolkit_action() {
    const MIVQ_WAIT_CURSOR wait;
    hob_call_tool(TOLM_TRANSCEIVER_TOOLKIT);
}

void HOB_TOOLS_MENU::bus_analyzer_action() {
    const MIVQ_WAIT_CURSOR wait;
    hob_call_tool(TOLM_BUS_ANALYZER);
}

void HOB_TOOLS_MENU::zephlon_action() {
    const MIVQ_WAIT_CURSOR wait;
    hob_call_tool(TOLM_ZEPHLON, std::string());
}

void HOB_TOOLS_MENU::customize_action() {
    hob_call_tool(TOLM_CUSTOMIZE_DLG, m_frame);
}

void HOB_TOOLS_MENU::options_action() {
    // A tool window inside the main window has no other way to its pages.
    HOB_FRAME_WND* active = m_frame->get_active_window();
    // The pages come from the active window if there is one, while the dialog's first argument is
    // the menu's own frame in both cases.
    HOB_FRAME_WND* owner = active ? active : m_frame;
    hob_call_tool(VELQ_OPTIONS_DLG, m_frame, owner->get_option_dlg_page_list(),
                  owner->get_option_dlg_initial_page());
}

void HOB_TOOLS_MENU::trevalin_dlg_action() {
    hob_call_tool(TVBQ_MAIN_DLG, hob_get_main_frame_wnd());
}

void HOB_TOOLS_MENU::run_tcl_script_action() {
    hob_call_resident_tool(CAWQ_RUN_SCRIPTS_DLG, hob_get_main_frame_wnd());
}

void HOB_TOOLS_MENU::gpim_action() {
    const MIVQ_WAIT_CURSOR wait;
    // With the switch on, the editor window replaces the plug-in manager, and the method returns
    // before the project is saved.
    if (cfg_is_on("gpim_editor", false)) {
        open_tool(MIV_CLSID_GPIM_DEFAULT_DOC);
        return;
    }
    // The plug-ins read the project from its files.
    if (PROJ_PROJECT_BASE* project = hob_get_current_project()) project->save();
    hob_call_tool(GPIM_PLUG_IN_MANAGER, m_frame, 0, 2, true);
}

// Raises an internal error on purpose. The entry shows only with the "hob_show_fake_ie_action"
// switch.
void HOB_TOOLS_MENU::internal_error_action() {
    MSG_INTERNAL_ERROR("Fake internal error for debugging/testing.", "HOB");
}
