#pragma once

#include "hob_command_support.h"
#include "hob_commands.h"

#include <ztcl_command_names.h>

// Every Tcl command of the shell. Descriptors, codes of options and values, abbreviations and help follow
// from these rows. Options stand in the order of their names.

inline constexpr ZTCL_COMMAND HOB_HOB_COMMANDS[] = {
    {"locate", hob_cmd_locate,
     "-file=text, -keep_focus, !-schema=text, "
     "-target=assignment_editor|chip_planner|pin_planner|resource_property_editor|rtl_viewer|"
     "technology_map_viewer|state_machine_viewer|analog_waveform_viewer|wendrakii|nlv_viewer|"
     "nlv_technology_map_viewer|nlv_state_machine_viewer|design_file|critical_path_settings, -tool=text",
     "file|target|tool"},
    {"hob_open_editor", hob_cmd_open_editor, "-geometry=text, -nowait, -path=text, -wait, editor_name"},
    {"hob_close_editor", hob_cmd_close_editor, "-path=text, -script=text, editor_name"},
    {"hob_proc_ui_events", hob_cmd_proc_ui_events, "", "", "", ZTCL_COMMAND::TAKES_ANY_WORDS},
    {"hob_ui_vwait", hob_cmd_ui_vwait, "variable_name"},
    {"is_process_running", hob_cmd_is_process_running, ""},
    {"wait_for_process", hob_cmd_wait_for_process, ""},
    {"hob_get_mem_usage", hob_cmd_get_mem_usage, "-handles"},
    {"hob_main_close", hob_cmd_main_close, ""},
    {"hob_force_msg_box", hob_cmd_force_msg_box, ""},
    {"launch_dialog", hob_cmd_launch_dialog,
     "-args=list, -script=text, trevalin|trevalin_add|fendral_export|backannotate|designpartition_export"},
    {"open_utility_window", hob_cmd_open_utility_window, "!-editor_name=text, utility_window_name"},
    {"hob_zoom_on_area", hob_cmd_zoom_on_area, "!-area=text, editor_name"},
    {"hob_get_canvas_area", hob_cmd_get_canvas_area, "editor_name"},
    {"hob_zoom_fit", hob_cmd_zoom_fit, "editor_name"},
    {"kettric_info", hob_cmd_kettric_info, "?editors=editors"},
    {"hob_take_screenshot", hob_cmd_take_screenshot, "!-file_path=text, editor_name"},
    {"hob_pan_view", hob_cmd_pan_view, "!-offset=text, editor_name"},
    {"hob_zoom_in", hob_cmd_zoom_in, "!-point=text, editor_name"},
    {"hob_zoom_out", hob_cmd_zoom_out, "!-point=text, editor_name"},
    {"hob_set_visible_birds_eye_view", hob_cmd_set_visible_birds_eye_view, "!-state=text, editor_name"},
    {"execute_menu_item", hob_cmd_execute_menu_item, "menu_item_text"},
    {"hob_dump_selected_elements", hob_cmd_dump_selected_elements, "!-filename=text, -sort, editor_name"},
    {"hob_restore_workspace", hob_cmd_restore_workspace,
     "!-files=checked|unchecked, !-workspace=checked|unchecked"},
    {"hob_dump_workspace", hob_cmd_dump_workspace, "-files=text, -workspace=text"},
};

inline constexpr ZTCL_COMMAND HOB_PROJECT_UI_COMMANDS[] = {
    {"project_new", hob_cmd_project_new,
     "-cmp=text, -device=text, -family=text, -no_cmp, -overwrite, -part=text, -revision=text, -sim=text, "
     "project_name",
     "revision|sim, cmp|no_cmp|revision"},
    {"project_open", hob_cmd_project_open,
     "-cmp=text, -current_revision, -error_on_incompatible_database, -no_cmp, -revision=text, -sim=text, "
     "project_name",
     "revision|sim, current_revision|revision, cmp|no_cmp|revision"},
    {"hob_project_open", nullptr, "=project_open"},
    {"is_project_open", hob_cmd_is_project_open, ""},
    {"project_close", hob_cmd_project_close, "-dont_export_assignments"},
    {"hob_project_close", nullptr, "=project_close"},
    {"set_ksf_mode", hob_cmd_set_ksf_mode, "-end, -kip=text, -revision=text, -sip=text, -start", "",
     "end|start"},
    {"add_to_recent_projects", hob_cmd_add_to_recent_projects, "project_name"},
    {"project_exists", hob_cmd_project_exists, "project_name"},
    {"project_archive", hob_cmd_project_archive,
     "-all_revisions, -debug, -disable_export_database, -dunmold, -exclude_source_files, -file_list=text, "
     "-general_archive, -include_libraries, -include_outputs, -no_discover, -old, -overwrite, "
     "-platform_migration, -restrict_file_selection, -return_archived_files, -use_file_set=text, "
     "-use_file_subsets=text, -version_compatible_database, archive_name"},
    {"project_restore", hob_cmd_project_restore,
     "-debug, -destination=text, -overwrite, -update_included_file_info, archive_file"},
    {"import_assignments", hob_cmd_import_assignments,
     "-category_list=text, -import_all, -import_global, -import_instance, -overwrite_confilict, "
     "-promotion_hierarchy=text, -replace_all, import_file"},
    {"set_project_settings", hob_cmd_set_project_settings, "-cmp=text, -sim=text, -swb=text", "",
     "cmp|sim|swb"},
    {"get_project_settings", hob_cmd_get_project_settings, "-cmp, -sim, -swb", "cmp|sim|swb", "cmp|sim|swb"},
    {"project_settings_exist", hob_cmd_project_settings_exist, "-cmp=text, -sim=text, -swb=text",
     "cmp|sim|swb", "cmp|sim|swb"},
    {"get_all_kettric_defaults", hob_cmd_get_all_kettric_defaults,
     "-name=text, -revision=text, -section_id=text, -tag=text"},
    {"set_parameter", hob_cmd_set_parameter,
     "-comment=text, -disable, -entity=text, !-name=text, -remove, -revision=text, -tag=text, -to=text, "
     "-value=text, ?value"},
    {"get_parameter", hob_cmd_get_parameter,
     "-entity=text, !-name=text, -revision=text, -tag=text, -to=text"},
    {"get_all_parameters", hob_cmd_get_all_parameters,
     "-entity=text, !-name=text, -revision=text, -show_entity, -tag=text, -to=text"},
    {"remove_all_parameters", hob_cmd_remove_all_parameters,
     "-entity=text, !-name=text, -revision=text, -tag=text, -to=text"},
    {"set_global_assignment", hob_cmd_set_global_assignment,
     "-comment=text, -csf=text, -disable, -entity=text, -fall, -family=text, -hdl_version=text, "
     "-height=text, "
     "-library=text, !-name=text, -no_auto, -prepend, -remove, -revision=text, -rise, -section_id=text, "
     "-ssf=text, -tag=text, -value=text, -width=text, ?value"},
    {"get_global_assignment", hob_cmd_get_global_assignment,
     "-csf=text, -entity=text, -front, -hdl_version=text, !-name=text, -revision=text, -section_id=text, "
     "-ssf=text, -tag=text"},
    {"get_all_global_assignments", hob_cmd_get_all_global_assignments,
     "-csf=text, -entity=text, -hdl_version=text, !-name=text, -revision=text, -section_id=text, "
     "-show_entity, -ssf=text, -tag=text"},
    {"remove_all_global_assignments", hob_cmd_remove_all_global_assignments,
     "-csf=text, -entity=text, -hdl_version=text, !-name=text, -revision=text, -section_id=text, -ssf=text, "
     "-tag=text"},
    {"set_instance_assignment", hob_cmd_set_instance_assignment,
     "-comment=text, -disable, -entity=text, -fall, -family=text, -from=text, -height=text, -library=text, "
     "!-name=text, -remove, -revision=text, -rise, -section_id=text, -tag=text, -to=text, -value=text, "
     "-width=text, ?value"},
    {"get_instance_assignment", hob_cmd_get_instance_assignment,
     "-entity=text, -from=text, -front, !-name=text, -revision=text, -section_id=text, -tag=text, -to=text"},
    {"get_all_instance_assignments", hob_cmd_get_all_instance_assignments,
     "-entity=text, -from=text, !-name=text, -revision=text, -section_id=text, -show_entity, -tag=text, "
     "-to=text"},
    {"remove_all_instance_assignments", hob_cmd_remove_all_instance_assignments,
     "-entity=text, -from=text, !-name=text, -revision=text, -section_id=text, -tag=text, -to=text"},
    {"set_location_assignment", hob_cmd_set_location_assignment,
     "-chip=text, -comment=text, -disable, -remove, -tag=text, !-to=text, -value=text, ?value"},
    {"get_location_assignment", hob_cmd_get_location_assignment, "-chip=text, -tag=text, !-to=text"},
    {"set_location", nullptr, "=set_location_assignment"},
    {"get_location", nullptr, "=get_location_assignment"},
    {"export_assignment_files", nullptr, "=export_assignments"},
    {"export_assignments", hob_cmd_export_assignments,
     "-cmp=text, -entity=text, -reorganize, -sim=text, -swb=text"},
    {"set_ini_var", hob_cmd_set_ini_var, "-name=text, value"},
    {"get_ini_var", hob_cmd_get_ini_var, "!-name=text"},
    {"copy_project", hob_cmd_copy_project, "-copy_source, !-dest=text, -revision=text, -source=text"},
    {"copy_project_for_dunmold", hob_cmd_copy_project_for_dunmold,
     "-copy_source, !-dest=text, -no_db_copy, -revision=text, -source=text"},
    {"set_zeb_manager", hob_cmd_set_zeb_manager,
     "-bypass_project_open_failure=enable|disable, "
     "-disable_bool_data=ignore_filepath_error_in_ksf|always_warn_on_device_family_conflict|"
     "disable_arguments_removed_messages, "
     "-enable_bool_data=ignore_filepath_error_in_ksf|always_warn_on_device_family_conflict|"
     "disable_arguments_removed_messages, "
     "-transient_assignments_mode=enable|disable",
     "disable_bool_data|enable_bool_data"},
    {"get_zeb_manager", hob_cmd_get_zeb_manager, "-tcl_sources"},
    {"set_current_revision", hob_cmd_set_current_revision, "-force, -no_kpf_update, revision_name", "", "",
     ZTCL_COMMAND::PLAIN, hob_check_no_flow},
    {"get_current_revision", hob_cmd_get_current_revision, "?project_name"},
    {"create_revision", hob_cmd_create_revision,
     "-based_on=text, -copy_results, -delete_ksf, -ignore_family, -no_kpf_update, -set_current, "
     "revision_name"},
    {"delete_revision", hob_cmd_delete_revision, "-keep_ksf, revision_name"},
    {"assignment_group", hob_cmd_assignment_group,
     "-add_exception=text, -add_member=text, -comment=text, -disable, -fall, -family=text, -get_exceptions, "
     "-get_members, -height=text, -library=text, -overwrite, -remove, -remove_exception=text, "
     "-remove_member=text, -rise, -tag=text, -width=text, group_name",
     "get_exceptions|get_members|overwrite|remove, "
     "disable|get_exceptions|get_members|remove|remove_member, "
     "disable|get_exceptions|get_members|remove|remove_exception, "
     "comment|get_exceptions|get_members|remove|remove_member, "
     "comment|get_exceptions|get_members|remove|remove_exception, "
     "add_member|get_exceptions|get_members|remove, add_exception|get_exceptions|get_members|remove",
     "add_exception|add_member|disable|get_exceptions|get_members|remove|remove_exception|remove_member"},
    {"set_power_file_assignment", hob_cmd_set_power_file_assignment,
     "-remove, -saf_file=text, -section_id=text, -to=text, -vcd_end_time=text, -vcd_file=text, "
     "-vcd_start_time=text"},
    {"set_io_assignment", hob_cmd_set_io_assignment,
     "-comment=text, -disable, -fall, -family=text, -height=text, -io_standard=text, -library=text, "
     "!-name=text, -remove, -rise, -tag=text, -value=text, -width=text, ?value"},
    {"revision_exists", hob_cmd_revision_exists, "-project=text, revision_name"},
    {"get_project_revisions", hob_cmd_get_project_revisions, "?project_name"},
    {"get_top_level_entity", hob_cmd_get_top_level_entity, ""},
    {"get_files", hob_cmd_get_files,
     "-dependents=text, -encrypted, -filter=text, -hierarchy=text, -no_std_lib, "
     "-type=zhdl|asm|bdf|bsf|c|cap|murv|edif|embedded_logic_analyzer|entity|fap|gdf|hex|html|include|mdl|"
     "message|mif|object|project|project_zeb|sap|sdc|software_library|sym|systemverilog|table|text|vector|"
     "vector_channel|verilog|vhdl|xnr|zip_vector_channel"},
    {"get_file_info", hob_cmd_get_file_info,
     "-filename=text, -get_extensions_with_trait=archived|default|core_variation|all, "
     "-get_ksf_name_from_extension, "
     "-info=library|hdl_version|full_path|compiled_status|encrypted_submodule_file|is_encrypted|"
     "is_encrypted_vandrel_ip|is_include_file|exists|cmp_encrypted_file, "
     "-test_type=zhdl|asm|bdf|bsf|c|cap|murv|edif|embedded_logic_analyzer|entity|fap|gdf|hex|html|include|"
     "mdl|message|mif|object|project|project_zeb|sap|sdc|software_library|sym|systemverilog|table|text|"
     "vector|vector_channel|verilog|vhdl|xnr|zip_vector_channel",
     "filename|get_extensions_with_trait", "filename|get_extensions_with_trait"},
    {"get_libraries", hob_cmd_get_libraries, "!-project"},
    {"get_names", hob_cmd_get_names,
     "-entity=text, !-filter=text, -library=text, "
     "-node_type=all|comb|reg|pin|input|output|bidir|hierarchy|mem|bus|ksf, "
     "-observable_type=all|pre_synthesis|post_synthesis|post_fitter|post_asm|wdk_pre_synthesis"},
    {"get_name_info", hob_cmd_get_name_info,
     "-get_synonyms, "
     "-info=parent_name_id|base_name|entity_name|instance_name|full_path|short_full_path|node_type|creator|"
     "wendrakii|file_location|library|children|parameters, "
     "-observable_type=all|pre_synthesis|post_synthesis|post_fitter|post_asm|wdk_pre_synthesis, "
     "-use_cached_database, name_id",
     "info|get_synonyms"},
    {"get_all_assignment_names", hob_cmd_get_all_assignment_names,
     "-family=text, -module=all|map|fit|tan|asm|eda|drc|generic, -type=all|global|instance"},
    {"set_user_option", hob_cmd_set_user_option, "!-name=text, -value=text, ?value"},
    {"get_user_option", hob_cmd_get_user_option, "!-name=text"},
    {"get_all_user_option_names", hob_cmd_get_all_user_option_names, "-name=text"},
    {"get_assignment_info", hob_cmd_get_assignment_info,
     "-comments, -entity, -from, -get_tcl_command, -has_changed, -hdl_version, -is_default, -kip, -library, "
     "-name, -section_id, -sip, -tag, -to, -value, asgn_id",
     "comments|entity|from|get_tcl_command|has_changed|hdl_version|is_default|kip|library|name|section_id|"
     "sip|tag|to|value",
     "comments|entity|from|get_tcl_command|has_changed|hdl_version|is_default|kip|library|name|section_id|"
     "sip|tag|to|value"},
    {"get_all_assignments", hob_cmd_get_all_assignments,
     "-entity=text, -fall, -family=text, -from=text, -hdl_version=text, -height=text, -library=text, "
     "!-name=text, -revision=text, -rise, -section_id=text, -tag=text, -to=text, "
     "!-type=global|instance|parameter|default, -width=text"},
    {"open_side_revision", hob_cmd_open_side_revision, "revision_name"},
    {"close_side_revision", hob_cmd_close_side_revision, "revision_name"},
    {"execute_assignment_batch", hob_cmd_execute_assignment_batch, "tcl commands"},
    {"get_zeb_info", nullptr, "=get_assignment_name_info"},
    {"get_assignment_name_info", hob_cmd_get_assignment_name_info,
     "-ase_categories, -default_value, -gui_location, -ksf_name, -legal_values, -takes_source_and_target, "
     "-takes_target, -test_argument_type=family|hdl_version|library|rise|fall|kip|tag, "
     "-test_file_category=project|location_pin|timing|mapper_synthesis|fitter|neto|assembler|simulation|"
     "design_assistant|programmer|trevalin|wendrak|fendral|assignment_group|parameter|power_estimation|kyd|"
     "migration|signal_integrity|netlist_viewer|equivalence_checker, "
     "-test_value_type=bool|string|filename|int|double|enum|time|frequency|location|node, -ui_name, name",
     "legal_values|ksf_name|takes_source_and_target|takes_target|test_argument_type|test_file_category|"
     "test_value_type|ui_name"},
    {"get_project_directory", hob_cmd_get_project_directory, ""},
    {"get_ini_file", hob_cmd_get_ini_file, ""},
    {"resolve_file_path", hob_cmd_resolve_file_path, "file_name"},
    {"test_assignment_trait", hob_cmd_test_assignment_trait, "!-name=text, !-trait=text"},
    {"hob_trigger_menu_action", hob_cmd_trigger_menu_action,
     "-filename=text, -script=text, -wait_time=int, action_enum", "", "", ZTCL_COMMAND::FAILS_AFTER_HELP},
    {"hob_get_active_modal_dialog_name", hob_cmd_get_active_modal_dialog_name, ""},
    {"hob_click_button_in_active_modal_dialog", hob_cmd_click_button_in_active_modal_dialog,
     "-filename=text, -fullcontrol=true|false, -wait_time=int, text", "", "", ZTCL_COMMAND::FAILS_AFTER_HELP},
    {"hob_listwidget_select_row_in_amd", hob_cmd_listwidget_select_row_in_amd, "!-row=int, object_name", "",
     "", ZTCL_COMMAND::FAILS_AFTER_HELP},
    {"hob_listwidget_check_row_in_amd", hob_cmd_listwidget_check_row_in_amd,
     "!-row=int, -unchecked, object_name", "", "", ZTCL_COMMAND::FAILS_AFTER_HELP},
    {"hob_get_listwidget_row_count_in_amd", hob_cmd_get_listwidget_row_count_in_amd, "object_name", "", "",
     ZTCL_COMMAND::FAILS_AFTER_HELP},
    {"hob_combobox_set_current_index_in_amd", hob_cmd_combobox_set_current_index_in_amd,
     "!-index=int, object_name", "", "", ZTCL_COMMAND::FAILS_AFTER_HELP},
    {"hob_click_button", nullptr, "=hob_click_button_in_widget"},
    {"hob_click_button_in_widget", hob_cmd_click_button_in_widget,
     "-filename=text, -wait_time=int, title, button", "", "", ZTCL_COMMAND::FAILS_AFTER_HELP},
    {"hob_click_button_by_tooltip", nullptr, "=hob_click_button_in_widget_by_tooltip"},
    {"hob_click_button_in_widget_by_tooltip", hob_cmd_click_button_in_widget_by_tooltip, "title, button", "",
     "", ZTCL_COMMAND::FAILS_AFTER_HELP},
    {"hob_line_edit_set_text", hob_cmd_line_edit_set_text, "title, object_name, text", "", "",
     ZTCL_COMMAND::FAILS_AFTER_HELP},
    {"hob_line_edit_get_text", hob_cmd_line_edit_get_text, "title, object_name", "", "",
     ZTCL_COMMAND::FAILS_AFTER_HELP},
    {"hob_tableview_select_row", hob_cmd_tableview_select_row, "title, object_name, row=int"},
    {"hob_treeview_select_item", hob_cmd_treeview_select_item,
     "-clear_prev_selection, -column=int, !-rows=list, title, object_name"},
    {"hob_treeview_dump_content", hob_cmd_treeview_dump_content, "-show_color, title, object_name"},
    {"hob_dockwidget_get_visibility_state", hob_cmd_dockwidget_get_visibility_state, "title"},
    {"hob_dockwidget_click_titilebar_button", hob_cmd_dockwidget_click_titlebar_button,
     "title, ?pin|detach|close"},
    {"hob_dockwidget_open", hob_cmd_dockwidget_open, "title"},
    {"hob_treeview_expand_all", hob_cmd_treeview_expand_all, "title, object_name"},
    {"hob_tableview_key_press_event", hob_cmd_tableview_key_press_event,
     "-qt_key=uint, title, object_name, ?key_up|key_down"},
    {"hob_key_press_event", hob_cmd_key_press_event,
     "-qt_key=uint, title, object_name, treeview|tableview|listview"},
    {"hob_combo_box_key_press_event", hob_cmd_combo_box_key_press_event, "-qt_key=uint, title, object_name"},
    {"hob_combobox_set_current_index", hob_cmd_combobox_set_current_index, "title, object_name, index=int"},
    {"hob_combo_box_set_text", hob_cmd_combo_box_set_text, "title, object_name, text"},
    {"hob_combo_box_get_text", hob_cmd_combo_box_get_text, "title, object_name"},
    {"hob_combo_box_get_list", hob_cmd_combo_box_get_list, "title, object_name"},
    {"hob_treesheet_set_current_page", hob_cmd_treesheet_set_current_page, "!-page_id=list, title"},
    {"hob_tableview_scroll_to_bottom", hob_cmd_tableview_scroll_to_bottom, "title, object_name"},
    {"hob_treeview_select_row", hob_cmd_treeview_select_row, "-filename=text, title, object_name, row=int"},
    {"hob_listview_select_row", hob_cmd_listview_select_row,
     "-clear_prev_selection, !-row=int, title, object_name"},
    {"hob_tabwidget_click_button", hob_cmd_tabwidget_click_button, "title, tab, button"},
    {"hob_tabwidget_trigger_menu", hob_cmd_tabwidget_trigger_menu, "title, tab, menu"},
    {"hob_tabwidget_select_tab", hob_cmd_tabwidget_select_tab, "title, tab"},
    {"hob_widget_mouse_click", hob_cmd_widget_mouse_click, "-view_name=text, !-x=int, !-y=int"},
    {"hob_is_frame_open", hob_cmd_is_frame_open, "editor_name"},
};
