/*
 * Holds the Tcl commands for the settings database as a whole and for ini variables. They switch
 * modes of the settings manager, list the files that the settings include, write the settings to
 * disk and import others from a file. Writing may end with a message that has a controlling
 * process read the files again. An import passes checks of the project, the mode, the file and its
 * content before the import tool gets it. The ini commands need no open project.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_revision_guard.h"
#include "hob_zeb_status.h"
#include "tool_functions.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <vector>
#include <zeb_command.h>
#include <zeb_text_lines.h>
#include <zyl_cfg_ini.h>
#include <zyl_ztcl.h>

// The settings database as a whole, and the ini file.

int hob_cmd_set_zeb_manager(Tcl_Interp*, const ZTCL_ARGS& args) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    // Zero means that the option wasn't given, which leaves the manager as it is. Any value other
    // than "enable" switches off.
    if (const int value = args.get_enum_arg_option("bypass_project_open_failure"_option))
        zeb_mgr->set_bypass_project_open_failure_status(value == "enable"_value);
    if (const int value = args.get_enum_arg_option("transient_assignments_mode"_option))
        zeb_mgr->set_transient_assignments_mode(value == "enable"_value);

    // Turns the option value into the manager's number for the flag; a value that is neither of
    // the two named gives 2.
    const auto get_number = [](int value) {
        return value == "ignore_filepath_error_in_ksf"_value            ? 0
               : value == "always_warn_on_device_family_conflict"_value ? 1
                                                                        : 2;
    };
    // One flag changes per call: when both options are given, "enable_bool_data" wins and the
    // other is ignored.
    if (const int value = args.get_enum_arg_option("enable_bool_data"_option))
        zeb_mgr->set_bool_data(get_number(value), true);
    else if (const int value = args.get_enum_arg_option("disable_bool_data"_option))
        zeb_mgr->set_bool_data(get_number(value), false);
    return TCL_OK;
}

int hob_cmd_get_zeb_manager(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    if (!zeb_mgr->is_project_open()) return hob_report_no_project(interp);
    // Without "tcl_sources" there is nothing to answer, and the command succeeds with no result.
    if (!args.get_no_arg_option("tcl_sources"_option)) return TCL_OK;
    // Comes before the list is read, so that it reflects the settings file as it is now.
    if (!zeb_mgr->take_over_settings_file()) return hob_report_refusal(interp, zeb_mgr, {});
    const ZEB_READ_LOCK lock(zeb_mgr);
    std::vector<std::string> files;
    if (lock && zeb_mgr->get_list_of_include_files(&files)) hob_set_result(interp, ztcl_merge_words(files));
    return TCL_OK;
}

// --- export and import ---

// Has a controlling process read the settings again.
static void tell_controlling_process() {
    // The text is the signal itself: the process at the other end recognizes it, so it mustn't be
    // reworded or translated.
    if (MSG_DISPLAY::m_ipc_mode) ztcl_print_msg("force_read_settings_files");
}

static int reorganize(Tcl_Interp* interp) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    // Taken before the writing, to find out whether it changed a file. With equal times the
    // controlling process isn't told, which spares it a needless reading.
    const long long before = zeb_mgr->get_latest_actual_time_of_files();
    if (!zeb_mgr->write_revision_file_using_file_category_model())
        return hob_report_refusal(interp, zeb_mgr, {});
    if (zeb_mgr->get_latest_actual_time_of_files() != before) tell_controlling_process();
    return TCL_OK;
}

int hob_cmd_export_assignments(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    if (!zeb_mgr->is_project_open()) return hob_report_no_project(interp);
    // A job of its own, which leaves before the write lock below is taken.
    if (args.get_no_arg_option("reorganize"_option)) return reorganize(interp);
    ZEB_WRITE_LOCK lock(zeb_mgr);
    if (!lock) return hob_report_refusal(interp, zeb_mgr, {});
    // The result is kept and not acted on yet, because the lock has to be released first in either
    // case.
    const bool is_written = zeb_mgr->commit_files_to_disk(true, true); // also inside another's lock
    // The release is the left operand, so it runs even when the writing failed.
    if (!lock.release() || !is_written) return hob_report_refusal(interp, zeb_mgr, {});
    tell_controlling_process();
    return TCL_OK;
}

// Whether the lines are those of a settings file, which may also be empty or have remarks only.
static bool are_settings(const std::vector<std::string>& lines) {
    const auto is_blank = [](const std::string& line) { return line.find_first_not_of(" \t") == line.npos; };
    const auto is_remark = [](const std::string& line) {
        // For "  # note" begin is 2 and the line is a remark; a blank line gives npos and has to
        // be ruled out before the index is used.
        const auto begin = line.find_first_not_of(" \t");
        return begin != line.npos && line[begin] == '#';
    };
    // all_of is true for no lines at all, which lets an empty file pass. Otherwise one remark or
    // one set command is enough: "abc" alone is refused, but "abc" with a line "# x" passes.
    return std::ranges::all_of(lines, is_blank) || std::ranges::any_of(lines, is_remark) ||
           std::ranges::any_of(lines, zeb_begins_with_set_command);
}

int hob_cmd_import_assignments(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (!hob_get_zeb_manager()->is_project_open()) return hob_report_no_project(interp);
    const HOB_KSF_MODE& mode = HOB_KSF_MODE::get();
    // The import tool is given no revision, so the mode's revision has to be the active one.
    if (mode.is_on() && mode.get_revision() != hob_get_zeb_manager()->get_active_revision_name()) {
        ztcl_error_msg(interp,
                       "ERROR: Can't import assignments while the settings-file mode is on for another "
                       "revision: %s. Make that revision the current one, or end the mode.",
                       mode.get_revision().c_str());
        return TCL_ERROR;
    }
    const char* file = args.get_one_arg_pos_option();
    std::error_code error;
    // With the error code a missing file gives false instead of an exception. The type is tested
    // as well, because on some platforms a folder can be opened as a stream.
    if (!std::filesystem::is_regular_file(file, error) || !std::ifstream(file)) {
        ztcl_error_msg(interp, "ERROR: Can't read file: %s. Specify the file to import.", file);
        return TCL_ERROR;
    }
    std::vector<std::string> lines;
    // A file that opens may still fail to give lines; the manager then explains the reason.
    if (!zeb_read_lines(file, &lines)) {
        ztcl_error_msg(interp, "ERROR: %s.", ZEB_MANAGER::explain_unread_file(file).c_str());
        return TCL_ERROR;
    }
    if (!are_settings(lines)) {
        ztcl_error_msg(interp, "ERROR: File has no assignments: %s. Specify a settings file.", file);
        return TCL_ERROR;
    }
    const bool instance = args.get_no_arg_option("import_instance"_option);
    const bool replace_all = args.get_no_arg_option("replace_all"_option);
    const char* categories = args.get_one_arg_option("category_list"_option);
    // Without "import_global" and "import_instance" the global assignments are imported;
    // "import_instance" alone leaves them out, and both options together import both kinds.
    // "replace_all" includes overwriting conflicts, and an empty category list means all
    // categories.
    if (hob_call_tool(MZD_IMPORT, file, args.get_no_arg_option("import_global"_option) || !instance, instance,
                      categories, args.get_one_arg_option("promotion_hierarchy"_option),
                      args.get_no_arg_option("overwrite_confilict"_option) || replace_all, replace_all,
                      !*categories || args.get_no_arg_option("import_all"_option)))
        return TCL_OK;
    return hob_report_refusal(interp, hob_get_zeb_manager(), {});
}

// --- the ini file ---

int hob_cmd_get_ini_file(Tcl_Interp* interp, const ZTCL_ARGS&) {
    hob_set_result(interp, cfg_get_ini_file_path_name());
    return TCL_OK;
}

int hob_cmd_set_ini_var(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* name = args.get_one_arg_option("name"_option);
    const char* value = args.get_one_arg_pos_option();
    // There are two forms: a name with a value, or a whole line such as "a = 1" as the value. The
    // first is stored directly, the second goes through the parser.
    if (*name && *value) {
        cfg_set_value(name, value);
        return TCL_OK;
    }
    // A name with an empty value gets here, too, and ends in the error, because an empty value
    // isn't parsed.
    if (*value && cfg_process_ini_string(value)) return TCL_OK;
    ztcl_error_msg(interp, "ERROR: Specify a value, or a line such as \"name = value\" without a name: %s.",
                   value);
    return TCL_ERROR;
}

int hob_cmd_get_ini_var(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* name = args.get_one_arg_option("name"_option);
    // An option that wasn't given arrives as an empty string, so this covers a missing name as
    // well.
    if (!*name) {
        ztcl_error_msg(interp, "ERROR: Specify the name of an ini variable.");
        return TCL_ERROR;
    }
    hob_set_result(interp, cfg_get_value(name));
    return TCL_OK;
}
