#pragma once

#include <memory>
#include <zyl_msg.h>

// The shell's messages. Each function makes a new message that the caller shows or posts and then deletes.

MSG_O* hob_msg_ohob_file_doesnt_exist(const char* file);
MSG_O* hob_msg_ohob_files_are_read_only();
MSG_O* hob_msg_ohob_failed_to_load_library(const char* library, const char* reason);
MSG_O* hob_msg_ohob_failed_to_create_frame(const char* window);
MSG_O* hob_msg_ohob_stop_current_flow();
MSG_YNC* hob_msg_ynchob_save_file(const char* file_name);
MSG_O* hob_msg_ohob_cant_open_project_flow();
MSG_O* hob_msg_ohob_cant_close_project_flow();
MSG_O* hob_msg_ohob_cant_start_flow();
MSG_O* hob_msg_ohob_flow_finished_file(const char* flow, const char* file, const char* status, int count1,
                                       int count2, const char* word1, const char* word2);
MSG_O* hob_msg_ohob_flow_finished_file_one(const char* flow, const char* file, const char* status, int count,
                                           const char* word);
MSG_O* hob_msg_ohob_flow_finished_file_simple(const char* flow, const char* file, const char* status);
MSG_O* hob_msg_ohob_flow_finished_simple(const char* flow, const char* status);
MSG_I* hob_msg_ihob_eda_resynthesis_instruction(const char* directory, const char* project);
MSG_O* hob_msg_ohob_flow_finished(const char* flow, const char* status, int count1, int count2,
                                  const char* word1, const char* word2);
MSG_O* hob_msg_ohob_flow_finished_one(const char* flow, const char* status, int count, const char* word);
MSG_YN* hob_msg_ynhob_overwrite_incompatible_project_db(const char* revision, const char* creator);
MSG_O* hob_msg_ohob_at_least_one_file_in_db_dir_is_read_only(const char* directory);
MSG_O* hob_msg_ohob_failed_to_create_project_db_dir(const char* directory);
MSG_O* hob_msg_ohob_failed_to_override_prj_db();
MSG_O* hob_msg_ohob_access_denied(const char* file);
MSG_YN* hob_msg_ynhob_proj_already_open_in_another_app(const char* file);
MSG_YN* hob_msg_ynhob_close_current_project(const char* project);
MSG_E* hob_msg_ehob_tcl_script_error(const char* error_text);
MSG_YN* hob_msg_ynhob_overwrite_file(const char* file);
MSG_YN* hob_msg_ynhob_overwrite_last_compilation();
MSG_YN* hob_msg_ynhob_close_kettric_and_open_scx();
MSG_YN* hob_msg_ynhob_close_kettric_and_open_scx_no_project();
MSG_O* hob_msg_ohob_failed_to_launch_scx();
MSG_YN* hob_msg_ynhob_ask_before_stop_task();
MSG_YN* hob_msg_ynhob_create_project_from_save_as();
MSG_O* hob_msg_ohob_cant_locate_flow();
MSG_O* hob_msg_ohob_error_opening_readme(const char* path);
MSG_YN* hob_msg_ynhob_closing_all_wnds();
MSG_E* hob_msg_ehob_tcl_output(const char* text);
MSG_I* hob_msg_ihob_tcl_output(const char* text);
MSG_O* hob_msg_ohob_run_eda_netlist_writer(const char* file);
MSG_O* hob_msg_ohob_rerun_eda_netlist_writer();
MSG_O* hob_msg_ohob_cannot_start_eda_timing_analysis();
MSG_YN* hob_msg_ynhob_cant_launch_external_editor();
MSG_O* hob_msg_ohob_error_opening_top_level_file();
MSG_O* hob_msg_ohob_cannot_start_xnr_writer();
MSG_O* hob_msg_ohob_vorin_not_installed();
MSG_O* hob_msg_ohob_cannot_find_eda_tool(const char* tool);
MSG_O* hob_msg_ohob_no_eda_tool_specified();
MSG_O* hob_msg_ohob_cant_save_settings(const char* reason);
MSG_O* hob_msg_ohob_device_not_installed(const char* project, const char* device);
MSG_O* hob_msg_ohob_path_is_not_utf8(const char* path);
MSG_O* hob_msg_ohob_settings_file_missing(const char* revision, const char* file);
MSG_O* hob_msg_ohob_session_missing(const char* file);
MSG_O* hob_msg_ohob_failed_to_launch_dev_install();

// Shows the message, deletes it and returns the answer.
inline MSG_PROMPT::MSG_VALUE hob_prompt(MSG_PROMPT* message) {
    return std::unique_ptr<MSG_PROMPT>(message)->prompt();
}

// Posts the message and deletes it.
inline void hob_post(MSG_POST* message) {
    std::unique_ptr<MSG_POST>(message)->post();
}
