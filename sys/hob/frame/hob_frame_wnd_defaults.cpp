/*
 * Gives a frame window's operations a base behaviour, so that a window which does not support one
 * needs no code for it. Nearly all bodies are empty, and calling them changes nothing and reports
 * nothing. The matching enable queries answer false until a derived class says otherwise. Two
 * operations differ: asking for the selected elements raises an internal error, and activating an
 * invisible window notes its use.
 */
#include "hob_frame_wnd.h"
#include "hob_window_use.h"

#include <zyl_msg.h>

// Operations that only the windows of tools fill.

void HOB_FRAME_WND::get_selected_elements(QStringList&) {
    // An error rather than an empty list, which a caller could not tell from a window where
    // nothing is selected.
    MSG_INTERNAL_ERROR(
        "Unsupported function in the base class.  Need to define in the class that inherited from "
        "HOB_FRAME_WND",
        "HOB");
}

// The list stays as the caller passed it.
void HOB_FRAME_WND::get_filters(QStringList*) const {}

void HOB_FRAME_WND::change_event(QEvent*) {}

void HOB_FRAME_WND::export_action() {}

void HOB_FRAME_WND::on_print_file() {}

void HOB_FRAME_WND::create_hdl_design_file_action() {}

void HOB_FRAME_WND::create_symbol_file_action() {}

void HOB_FRAME_WND::create_zhdl_include_file_action() {}

void HOB_FRAME_WND::create_verilog_inst_file_action() {}

void HOB_FRAME_WND::create_vhdl_cmp_file_action() {}

void HOB_FRAME_WND::create_design_file_action() {}

void HOB_FRAME_WND::update_design_file_action() {}

void HOB_FRAME_WND::create_bre_list_file_action() {}

void HOB_FRAME_WND::create_jivw_jam_file_action() {}

void HOB_FRAME_WND::create_ppl_top_level_file_action() {}

// Undo and the other editing operations have no enable query among these defaults, unlike export
// and file creation.
void HOB_FRAME_WND::on_undo_action() {}

void HOB_FRAME_WND::on_redo_action() {}

void HOB_FRAME_WND::on_cut_action() {}

void HOB_FRAME_WND::on_copy_action() {}

void HOB_FRAME_WND::on_paste_action() {}

void HOB_FRAME_WND::on_delete_action() {}

void HOB_FRAME_WND::on_select_all_action() {}

void HOB_FRAME_WND::on_find_action() {}

void HOB_FRAME_WND::on_find_next_action() {}

void HOB_FRAME_WND::on_replace_action() {}

void HOB_FRAME_WND::on_goto_action() {}

void HOB_FRAME_WND::on_properties_action() {}

void HOB_FRAME_WND::hierarchy_up() {}

void HOB_FRAME_WND::hierarchy_down() {}

void HOB_FRAME_WND::on_help_pressed_action() {}

void HOB_FRAME_WND::on_modified_frame_wnd() {}

void HOB_FRAME_WND::on_locate_in_assignment_editor() {}

void HOB_FRAME_WND::on_locate_in_pin_planner() {}

void HOB_FRAME_WND::on_locate_in_chip_planner() {}

void HOB_FRAME_WND::on_locate_in_resource_property_editor() {}

void HOB_FRAME_WND::on_locate_in_technology_map_viewer() {}

void HOB_FRAME_WND::on_locate_in_rtl_viewer() {}

void HOB_FRAME_WND::on_locate_in_design_file() {}

// An override that does not call this one has to note the use itself, or the window's activation
// goes unrecorded.
void HOB_FRAME_WND::activate_invisible_window() {
    hob_note_window_use(this);
}

// Independent of export_action(): overriding the action alone leaves this answer at false.
bool HOB_FRAME_WND::enable_export_action() {
    return false;
}

bool HOB_FRAME_WND::enable_create_hdl_design_file_action() {
    return false;
}

bool HOB_FRAME_WND::enable_create_symbol_file_action() {
    return false;
}

bool HOB_FRAME_WND::enable_create_zhdl_include_file_action() {
    return false;
}

bool HOB_FRAME_WND::enable_create_verilog_inst_file_action() {
    return false;
}

bool HOB_FRAME_WND::enable_create_vhdl_cmp_file_action() {
    return false;
}

bool HOB_FRAME_WND::enable_create_design_file_action() {
    return false;
}

// Separate from the query for creating a design file, so a window that can do both overrides both.
bool HOB_FRAME_WND::enable_update_design_file_action() {
    return false;
}

bool HOB_FRAME_WND::enable_create_bre_list_file_action() {
    return false;
}

bool HOB_FRAME_WND::enable_create_jivw_jam_file_action() {
    return false;
}

bool HOB_FRAME_WND::enable_create_ppl_top_level_file_action() {
    return false;
}
