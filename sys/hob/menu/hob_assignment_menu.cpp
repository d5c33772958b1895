/*
 * Builds the Assignments menu of a frame window and opens the tools behind its actions. A table
 * ties each action to the member that keeps it and to its slot. Those members let
 * enable_assignment_actions() switch actions on and off later, by the frame, the project and the
 * flow. The slots do no work on assignments themselves: they call a tool or, for the settings, the
 * main window.
 */
#include "hob_assignment_menu.h"

#include "hob_frame_wnd.h"
#include "hob_menu_entry.h"
#include "hob_project.h"
#include "tool_functions.h"

#include <gix_cfgq.h>
#include <kyo_flow.h>

HOB_ASSIGNMENT_MENU::HOB_ASSIGNMENT_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO*)
    : HOB_QMENU(tr("&Assignments"), frame)
    , m_frame(frame) {
    using MENU = HOB_ASSIGNMENT_MENU;
    if (!frame) MSG_INTERNAL_ERROR("no frame parameter", "HOB");
    // The table names members of the class, not actions of one object, so it can be static and
    // serve every menu of this class.
    static const HOB_MENU_ENTRY<MENU> entries[] = {
        {&MENU::m_device_action, MIVQ_DEVICE_ACTION, SLOT(device_action())},
        {&MENU::m_settings_action, MIVQ_SETTINGS_ACTION, SLOT(settings_action())},
        {},
        {&MENU::m_tpr_wizard_action, MIVQ_TIMING_WIZARD_ACTION, SLOT(tpr_wizard_action())},
        {},
        {&MENU::m_assignment_editor_action, MIVQ_ASEQ_ACTION, SLOT(assignment_editor_action())},
        {&MENU::m_pin_planner_action, MIVQ_PPLQ_ACTION, SLOT(pin_planner_action())},
        {&MENU::m_remove_assignments_action, MIVQ_REMOVE_ASSIGNMENTS_ACTION,
         SLOT(remove_assignments_action())},
        {&MENU::m_back_annotate_action, MIVQ_BACK_ANNOTATE_ASSIGNMENTS_ACTION, SLOT(back_annotate_action())},
        {&MENU::m_import_assignments_action, MIVQ_IMPORT_ASSIGNMENTS_ACTION,
         SLOT(import_assignments_action())},
        {&MENU::m_export_assignments_action, MIVQ_EXPORT_ASSIGNMENTS_ACTION,
         SLOT(export_assignments_action())},
        {&MENU::m_assignment_tg_action, MIVQ_ASSIGNMENT_GROUPS_ACTION, SLOT(assignment_tg_action())},
        {},
        {&MENU::m_fendral_regions_action, MIVQ_FENDRAL_REGIONS_WINDOW_ACTION, SLOT(fendral_regions_action())},
        {&MENU::m_design_partitions_action, MIVQ_DESIGN_PARTITIONS_ACTION, SLOT(design_partitions_action())},
    };
    hob_add_menu_entries(this, this, entries);
    // Comes after the entries are added, since it works on the action members that they name. With
    // the first argument true the other two are ignored.
    enable_assignment_actions(true, false, false);
}

// Callers that know the state pass it with query false; with query true both values are replaced
// by the current ones.
void HOB_ASSIGNMENT_MENU::enable_assignment_actions(bool query, bool project_open, bool flow_running) {
    if (query) {
        project_open = hob_project_is_open();
        flow_running = flow_is_active();
    }
    // In a main window with an open project and a running flow, device and settings can be used
    // and the six actions below cannot. In any other frame all eight are off. The remaining
    // actions of the menu are not touched here.
    const bool can_look = m_frame->is_main_window() && project_open;
    hob_enable_actions({m_device_action, m_settings_action}, can_look);
    hob_enable_actions({m_back_annotate_action, m_remove_assignments_action, m_export_assignments_action,
                        m_import_assignments_action, m_assignment_tg_action, m_tpr_wizard_action},
                       can_look && !flow_running);
}

void HOB_ASSIGNMENT_MENU::device_action() {
    constexpr int CURRENT_TAB = -1;
    hob_call_tool(DSET_DEVICE_DLG, m_frame, CURRENT_TAB);
}

void HOB_ASSIGNMENT_MENU::settings_action() {
    // A user without a stored page gets -1.
    const int page = CFGQ_REGISTRY_KEY(CFGQ_KEY_SETTINGS_PAGE).value(CFGQ_SETDQ_LAST_OPENED_PAGE, -1).toInt();
    // The main window opens this dialog even when the menu belongs to another frame; without a
    // main window nothing happens.
    if (HOB_FRAME_WND* main = hob_get_main_frame_wnd()) main->open_settings_dlg(page, false);
}

void HOB_ASSIGNMENT_MENU::back_annotate_action() {
    hob_call_tool(UBEQ_BACK_ANNOTATE_DLG, m_frame, QVariant());
}

void HOB_ASSIGNMENT_MENU::export_assignments_action() {
    hob_call_tool(FDWQ_EXPORT_DLG, m_frame);
}

void HOB_ASSIGNMENT_MENU::import_assignments_action() {
    hob_call_tool(TOLM_IMPORT_ASSIGNMENT_DLG, m_frame);
}

void HOB_ASSIGNMENT_MENU::assignment_tg_action() {
    hob_call_tool(TOLM_ASSIGNMENT_GROUPS_DLG, hob_get_main_frame_wnd(), 0);
}

void HOB_ASSIGNMENT_MENU::remove_assignments_action() {
    hob_call_tool(TOLM_REMOVE_ASSIGNMENT, m_frame, 0);
}

void HOB_ASSIGNMENT_MENU::tpr_wizard_action() {
    hob_call_tool(TPRW_WIZARD, hob_get_main_frame_wnd());
}
