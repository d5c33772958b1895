#include "hob_messages.h"

#include <msg_make.h>

namespace {

template <class MESSAGE, class... ARGS>
MESSAGE* make(unsigned id, const char* format, const ARGS&... arguments) {
    return msg_make<MESSAGE>(id, format, arguments...).release();
}

constexpr unsigned POSTED_IDS[] = {22013, 22023, 22035, 22036};
constexpr MSG_POST_TYPE POSTED_TYPES[] = {MSG_POST_TYPE_INFO, MSG_POST_TYPE_ERROR, MSG_POST_TYPE_ERROR,
                                          MSG_POST_TYPE_INFO};
const MSG_ID_REGISTRAR registrar(POSTED_IDS, POSTED_TYPES, std::size(POSTED_IDS));

} // namespace

MSG_O* hob_msg_ohob_file_doesnt_exist(const char* file) {
    return make<MSG_O>(22000, "Can't find file %1!s!/OHOB_FILE_DOESNT_EXIST", file);
}

MSG_O* hob_msg_ohob_files_are_read_only() {
    return make<MSG_O_REMARK>(22001,
                              "The project setting files are read-only and will not be updated with any "
                              "changes made./OHOB_FILES_ARE_READ_ONLY");
}

MSG_O* hob_msg_ohob_failed_to_load_library(const char* library, const char* reason) {
    return make<MSG_O>(22002,
                       "Can't open editor -- can't load library \"%1!s!\". %2!s!/OHOB_FAILED_TO_LOAD_LIBRARY",
                       library, reason);
}

MSG_O* hob_msg_ohob_failed_to_create_frame(const char* window) {
    return make<MSG_O>(22003, "Cannot create window %1!s!./OHOB_FAILED_TO_CREATE_FRAME", window);
}

MSG_O* hob_msg_ohob_stop_current_flow() {
    return make<MSG_O>(22004, "A process is currently running and must be stopped before closing the Kettric "
                              "II software./OHOB_STOP_CURRENT_FLOW");
}

MSG_YNC* hob_msg_ynchob_save_file(const char* file_name) {
    return make<MSG_YNC>(
        22005, "'%1!s!' has been modified. Do you want to save your changes?/YNCHOB_SAVE_FILE", file_name);
}

MSG_O* hob_msg_ohob_cant_open_project_flow() {
    return make<MSG_O>(
        22006, "Cannot open project because a process is currently running./OHOB_CANT_OPEN_PROJECT_FLOW");
}

MSG_O* hob_msg_ohob_cant_close_project_flow() {
    return make<MSG_O>(
        22007, "Cannot close project because a process is currently running./OHOB_CANT_CLOSE_PROJECT_FLOW");
}

MSG_O* hob_msg_ohob_cant_start_flow() {
    return make<MSG_O>(22008,
                       "Cannot start a process because a process is currently running./OHOB_CANT_START_FLOW");
}

MSG_O* hob_msg_ohob_flow_finished_file(const char* flow, const char* file, const char* status, int count1,
                                       int count2, const char* word1, const char* word2) {
    return make<MSG_O>(22009, "Flow %1!s! %2!s! was %3!s! (%4!d! %6!s!, %5!d! %7!s!)/OHOB_FLOW_FINISHED_FILE",
                       flow, file, status, count1, count2, word1, word2);
}

MSG_O* hob_msg_ohob_flow_finished_file_one(const char* flow, const char* file, const char* status, int count,
                                           const char* word) {
    return make<MSG_O>(22010, "Flow %1!s! %2!s! was %3!s! (%4!d! %5!s!)/OHOB_FLOW_FINISHED_FILE_ONE", flow,
                       file, status, count, word);
}

MSG_O* hob_msg_ohob_flow_finished_file_simple(const char* flow, const char* file, const char* status) {
    return make<MSG_O>(22011, "Flow %1!s! %2!s! was %3!s!/OHOB_FLOW_FINISHED_FILE_SIMPLE", flow, file,
                       status);
}

MSG_O* hob_msg_ohob_flow_finished_simple(const char* flow, const char* status) {
    return make<MSG_O>(22012, "%1!s! was %2!s!/OHOB_FLOW_FINISHED_SIMPLE", flow, status);
}

MSG_I* hob_msg_ihob_eda_resynthesis_instruction(const char* directory, const char* project) {
    return make<MSG_I>(22013,
                       "EDA physical synthesis completed successfully. Compilation results located in "
                       "directory \"%1!s!resynthesis/adt\". To view compilation results, close the current "
                       "project and open the project in directory "
                       "\"%1!s!resynthesis/adt/%2!s!\"/IHOB_EDA_RESYNTHESIS_INSTRUCTION",
                       directory, project);
}

MSG_O* hob_msg_ohob_flow_finished(const char* flow, const char* status, int count1, int count2,
                                  const char* word1, const char* word2) {
    return make<MSG_O>(22014, "%1!s! was %2!s! (%3!d! %5!s!, %4!d! %6!s!)/OHOB_FLOW_FINISHED", flow, status,
                       count1, count2, word1, word2);
}

MSG_O* hob_msg_ohob_flow_finished_one(const char* flow, const char* status, int count, const char* word) {
    return make<MSG_O>(22015, "%1!s! was %2!s! (%3!d! %4!s!)/OHOB_FLOW_FINISHED_ONE", flow, status, count,
                       word);
}

MSG_YN* hob_msg_ynhob_overwrite_incompatible_project_db(const char* revision, const char* creator) {
    return make<MSG_YN>(22016,
                        "Do you want to overwrite the database for revision \"%1!s!\" created by "
                        "%2!s!?/YNHOB_OVERWRITE_INCOMPATIBLE_PROJECT_DB",
                        revision, creator);
}

MSG_O* hob_msg_ohob_at_least_one_file_in_db_dir_is_read_only(const char* directory) {
    return make<MSG_O>(22017,
                       "Can't open project -- you do not have permission to write to all the files or create "
                       "new files in the project's database directory "
                       "\"%1!s!\"/OHOB_AT_LEAST_ONE_FILE_IN_DB_DIR_IS_READ_ONLY",
                       directory);
}

MSG_O* hob_msg_ohob_failed_to_create_project_db_dir(const char* directory) {
    return make<MSG_O>(22018,
                       "Cannot create a database directory for the project in the project directory "
                       "\"%1!s!\"/OHOB_FAILED_TO_CREATE_PROJECT_DB_DIR",
                       directory);
}

MSG_O* hob_msg_ohob_failed_to_override_prj_db() {
    return make<MSG_O>(
        22019, "Cannot remove incompatible database files from project/OHOB_FAILED_TO_OVERRIDE_PRJ_DB");
}

MSG_O* hob_msg_ohob_access_denied(const char* file) {
    return make<MSG_O>(22020, "Access is denied for file \"%1!s!\"/OHOB_ACCESS_DENIED", file);
}

MSG_YN* hob_msg_ynhob_proj_already_open_in_another_app(const char* file) {
    return make<MSG_YN>(22021,
                        "Project is already open for file \"%1!s!\" in another Kettric II software; however, "
                        "Vandrel recommends opening only one instance per project. Do you still wish to open "
                        "the project?/YNHOB_PROJ_ALREADY_OPEN_IN_ANOTHER_APP",
                        file);
}

MSG_YN* hob_msg_ynhob_close_current_project(const char* project) {
    return make<MSG_YN>(22022, "Do you want to close current project \"%1!s!\"?/YNHOB_CLOSE_CURRENT_PROJECT",
                        project);
}

MSG_E* hob_msg_ehob_tcl_script_error(const char* error_text) {
    return make<MSG_E>(22023,
                       "Error processing command line Tcl script.  Error message was "
                       "\"%1!s!\"/EHOB_TCL_SCRIPT_ERROR",
                       error_text);
}

MSG_YN* hob_msg_ynhob_overwrite_file(const char* file) {
    return make<MSG_YN>(
        22024, "File \"%1!s!\" already exists. Do you want to overwrite it?/YNHOB_OVERWRITE_FILE", file);
}

MSG_YN* hob_msg_ynhob_overwrite_last_compilation() {
    return make<MSG_YN>(22025,
                        "Starting EDA physical synthesis will overwrite the results of the last compilation "
                        "-- do you want to continue?/YNHOB_OVERWRITE_LAST_COMPILATION");
}

MSG_YN* hob_msg_ynhob_close_kettric_and_open_scx() {
    return make<MSG_YN>(22026, "Close Kettric II software and open this project in "
                               "Scoutrel?/YNHOB_CLOSE_KETTRIC_AND_OPEN_SCX");
}

MSG_YN* hob_msg_ynhob_close_kettric_and_open_scx_no_project() {
    return make<MSG_YN>(
        22027, "Close Kettric II software and open Scoutrel?/YNHOB_CLOSE_KETTRIC_AND_OPEN_SCX_NO_PROJECT");
}

MSG_O* hob_msg_ohob_failed_to_launch_scx() {
    return make<MSG_O>(22028, "Can't launch Scoutrel/OHOB_FAILED_TO_LAUNCH_SCX");
}

MSG_YN* hob_msg_ynhob_ask_before_stop_task() {
    auto* message =
        make<MSG_YN>(22029, "Do you want to stop the current process?/YNHOB_ASK_BEFORE_STOP_TASK");
    message->set_safe_value(MSG_PROMPT::MSG_VALUE_YES); // a script could not stop it otherwise
    return message;
}

MSG_YN* hob_msg_ynhob_create_project_from_save_as() {
    return make<MSG_YN_OFFER>(
        22030, "Do you want to create a new project with this file?/YNHOB_CREATE_PROJECT_FROM_SAVE_AS");
}

MSG_O* hob_msg_ohob_cant_locate_flow() {
    return make<MSG_O>(
        22031,
        "Can't locate the destination tool because a process is currently running/OHOB_CANT_LOCATE_FLOW");
}

MSG_O* hob_msg_ohob_error_opening_readme(const char* path) {
    return make<MSG_O>(22033, "Cannot open file \"%1!s!\"/OHOB_ERROR_OPENING_README", path);
}

MSG_YN* hob_msg_ynhob_closing_all_wnds() {
    auto* message = make<MSG_YN>(
        22034, "Closing the main Kettric II software window causes all open windows to close. Do you want to "
               "exit the Kettric II software and close all open windows?/YNHOB_CLOSING_ALL_WNDS");
    // A script could not close the program otherwise, and each changed document asks for itself.
    message->set_safe_value(MSG_PROMPT::MSG_VALUE_YES);
    return message;
}

MSG_E* hob_msg_ehob_tcl_output(const char* text) {
    return make<MSG_E>(22035, "%1!s!/EHOB_TCL_OUTPUT", text);
}

MSG_I* hob_msg_ihob_tcl_output(const char* text) {
    return make<MSG_I>(22036, "%1!s!/IHOB_TCL_OUTPUT", text);
}

MSG_O* hob_msg_ohob_run_eda_netlist_writer(const char* file) {
    return make<MSG_O>(
        22037, "Can't find file %1!s!. Run the EDA Netlist Writer./OHOB_RUN_EDA_NETLIST_WRITER", file);
}

MSG_O* hob_msg_ohob_rerun_eda_netlist_writer() {
    return make<MSG_O>(22038, "Rerun the EDA Netlist Writer/OHOB_RERUN_EDA_NETLIST_WRITER");
}

MSG_O* hob_msg_ohob_cannot_start_eda_timing_analysis() {
    return make<MSG_O>(22039, "Cannot start EDA timing analysis -- no EDA timing analysis tool "
                              "specified/OHOB_CANNOT_START_EDA_TIMING_ANALYSIS");
}

MSG_YN* hob_msg_ynhob_cant_launch_external_editor() {
    return make<MSG_YN>(22040, "Can't start external text editor. Do you want to use the Kettric II Text "
                               "Editor?/YNHOB_CANT_LAUNCH_EXTERNAL_EDITOR");
}

MSG_O* hob_msg_ohob_error_opening_top_level_file() {
    return make<MSG_O>(22041, "Can't locate top-level file in hierarchy/OHOB_ERROR_OPENING_TOP_LEVEL_FILE");
}

MSG_O* hob_msg_ohob_cannot_start_xnr_writer() {
    return make<MSG_O>(22043, "Cannot start the XNR Writer because XNR netlist generation is not supported "
                              "for the specified device family/OHOB_CANNOT_START_XNR_WRITER");
}

MSG_O* hob_msg_ohob_vorin_not_installed() {
    return make<MSG_O>(22044, "Cannot find the Vorin II Software Build Tools/OHOB_VORIN_NOT_INSTALLED");
}

MSG_O* hob_msg_ohob_cannot_find_eda_tool(const char* tool) {
    return make<MSG_O>(22045,
                       "Cannot launch the %1!s! software because you did not specify the path to the "
                       "executables of the %1!s! software./OHOB_CANNOT_FIND_EDA_TOOL",
                       tool);
}

MSG_O* hob_msg_ohob_no_eda_tool_specified() {
    return make<MSG_O>(22046, "You did not specify an EDA simulation tool./OHOB_NO_EDA_TOOL_SPECIFIED");
}

MSG_O* hob_msg_ohob_cant_save_settings(const char* reason) {
    return make<MSG_O>(22047, "Can't save the project's settings. %1!s!./OHOB_CANT_SAVE_SETTINGS", reason);
}

MSG_O* hob_msg_ohob_device_not_installed(const char* project, const char* device) {
    return make<MSG_O>(22048,
                       "Can't open project \"%1!s!\": its device %2!s! is not "
                       "installed./OHOB_DEVICE_NOT_INSTALLED",
                       project, device);
}

MSG_O* hob_msg_ohob_path_is_not_utf8(const char* path) {
    return make<MSG_O>(22049,
                       "Can't open \"%1!s!\": its name or that of a folder above it is not in UTF-8. Rename "
                       "it./OHOB_PATH_IS_NOT_UTF8",
                       path);
}

MSG_O* hob_msg_ohob_settings_file_missing(const char* revision, const char* file) {
    return make<MSG_O>(22050,
                       "Revision \"%1!s!\" has no settings, as its file \"%2!s!\" is "
                       "missing./OHOB_SETTINGS_FILE_MISSING",
                       revision, file);
}

MSG_O* hob_msg_ohob_session_missing(const char* file) {
    return make<MSG_O_REMARK>(22051,
                              "Can't find file \"%1!s!\", which the project names as its analyzer session. "
                              "An empty one opens under its name./OHOB_SESSION_MISSING",
                              file);
}

MSG_O* hob_msg_ohob_failed_to_launch_dev_install() {
    return make<MSG_O>(12910, "Can't launch the Device Installer from the Kettric II software. You can "
                              "launch it from the Windows Start Menu "
                              "shortcut./OHOB_FAILED_TO_LAUNCH_DEV_INSTALL");
}
