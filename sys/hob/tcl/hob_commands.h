#pragma once

#include <tcl.h>
#include <ztcl_args.h>

// The procedures of the command table, by the command's name. Each runs with words that fit and returns the
// Tcl status.

using HOB_COMMAND_PROC = int(Tcl_Interp* interp, const ZTCL_ARGS& args);

// Tool windows and the program as a whole.
HOB_COMMAND_PROC hob_cmd_close_editor, hob_cmd_dump_selected_elements, hob_cmd_dump_workspace,
    hob_cmd_execute_menu_item, hob_cmd_force_msg_box, hob_cmd_get_canvas_area, hob_cmd_get_mem_usage,
    hob_cmd_is_process_running, hob_cmd_kettric_info, hob_cmd_launch_dialog, hob_cmd_locate,
    hob_cmd_main_close, hob_cmd_open_editor, hob_cmd_open_utility_window, hob_cmd_pan_view,
    hob_cmd_proc_ui_events, hob_cmd_restore_workspace, hob_cmd_set_visible_birds_eye_view,
    hob_cmd_take_screenshot, hob_cmd_ui_vwait, hob_cmd_wait_for_process, hob_cmd_zoom_fit, hob_cmd_zoom_in,
    hob_cmd_zoom_on_area, hob_cmd_zoom_out;

// Projects, revisions and settings.
HOB_COMMAND_PROC hob_cmd_add_to_recent_projects, hob_cmd_close_side_revision, hob_cmd_copy_project,
    hob_cmd_copy_project_for_dunmold, hob_cmd_create_revision, hob_cmd_delete_revision,
    hob_cmd_export_assignments, hob_cmd_get_current_revision, hob_cmd_get_ini_file, hob_cmd_get_ini_var,
    hob_cmd_get_project_directory, hob_cmd_get_project_revisions, hob_cmd_get_project_settings,
    hob_cmd_get_zeb_manager, hob_cmd_import_assignments, hob_cmd_is_project_open, hob_cmd_open_side_revision,
    hob_cmd_project_archive, hob_cmd_project_close, hob_cmd_project_exists, hob_cmd_project_new,
    hob_cmd_project_open, hob_cmd_project_restore, hob_cmd_project_settings_exist, hob_cmd_resolve_file_path,
    hob_cmd_revision_exists, hob_cmd_set_current_revision, hob_cmd_set_ini_var, hob_cmd_set_ksf_mode,
    hob_cmd_set_project_settings, hob_cmd_set_zeb_manager;

// Assignments and user options.
HOB_COMMAND_PROC hob_cmd_assignment_group, hob_cmd_execute_assignment_batch, hob_cmd_get_all_assignment_names,
    hob_cmd_get_all_assignments, hob_cmd_get_all_global_assignments, hob_cmd_get_all_instance_assignments,
    hob_cmd_get_all_kettric_defaults, hob_cmd_get_all_parameters, hob_cmd_get_all_user_option_names,
    hob_cmd_get_assignment_info, hob_cmd_get_assignment_name_info, hob_cmd_get_global_assignment,
    hob_cmd_get_instance_assignment, hob_cmd_get_location_assignment, hob_cmd_get_parameter,
    hob_cmd_get_user_option, hob_cmd_remove_all_global_assignments, hob_cmd_remove_all_instance_assignments,
    hob_cmd_remove_all_parameters, hob_cmd_set_global_assignment, hob_cmd_set_instance_assignment,
    hob_cmd_set_io_assignment, hob_cmd_set_location_assignment, hob_cmd_set_parameter,
    hob_cmd_set_power_file_assignment, hob_cmd_set_user_option, hob_cmd_test_assignment_trait;

// The compiled design.
HOB_COMMAND_PROC hob_cmd_get_file_info, hob_cmd_get_files, hob_cmd_get_libraries, hob_cmd_get_name_info,
    hob_cmd_get_names, hob_cmd_get_top_level_entity;

// Tests of the user interface.
HOB_COMMAND_PROC hob_cmd_click_button_in_active_modal_dialog, hob_cmd_click_button_in_widget,
    hob_cmd_click_button_in_widget_by_tooltip, hob_cmd_combo_box_get_list, hob_cmd_combo_box_get_text,
    hob_cmd_combo_box_key_press_event, hob_cmd_combo_box_set_text, hob_cmd_combobox_set_current_index,
    hob_cmd_combobox_set_current_index_in_amd, hob_cmd_dockwidget_click_titlebar_button,
    hob_cmd_dockwidget_get_visibility_state, hob_cmd_dockwidget_open, hob_cmd_get_active_modal_dialog_name,
    hob_cmd_get_listwidget_row_count_in_amd, hob_cmd_is_frame_open, hob_cmd_key_press_event,
    hob_cmd_line_edit_get_text, hob_cmd_line_edit_set_text, hob_cmd_listview_select_row,
    hob_cmd_listwidget_check_row_in_amd, hob_cmd_listwidget_select_row_in_amd,
    hob_cmd_tableview_key_press_event, hob_cmd_tableview_scroll_to_bottom, hob_cmd_tableview_select_row,
    hob_cmd_tabwidget_click_button, hob_cmd_tabwidget_select_tab, hob_cmd_tabwidget_trigger_menu,
    hob_cmd_treesheet_set_current_page, hob_cmd_treeview_dump_content, hob_cmd_treeview_expand_all,
    hob_cmd_treeview_select_item, hob_cmd_treeview_select_row, hob_cmd_trigger_menu_action,
    hob_cmd_widget_mouse_click;
