/*
 * Carries out the Tcl commands that archive and restore a project. hob_cmd_project_archive checks
 * its arguments, then chooses between the flow and the older archiver; hob_cmd_project_restore
 * runs the flow. The flow path turns the options into a list of words and evaluates a Tcl command
 * with them, while the older path fills in a request and calls a tool. Both commands return a Tcl
 * status code.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_debug.h"
#include "hob_zeb_status.h"
#include "tool_functions.h"

#include <kyo_flow.h>
#include <kyo_proj.h>
#include <vector>
#include <zyl_cfg_ini.h>
#include <zyl_ztcl.h>

// Archives of whole projects.

namespace {

using WORDS = std::vector<std::string>;

// The flow's own arguments are merged first, so that they follow -internal_args as a single word
// holding a list, instead of being read as options of execute_flow.
int run_flow(Tcl_Interp* interp, const char* flow, const char* file, const WORDS& arguments) {
    if (ztcl_package_require(interp, "flow") != TCL_OK) return TCL_ERROR;
    return ztcl_tcl_eval(interp, ztcl_merge_words({"execute_flow", "-flow", flow, "-internal_file", file,
                                                   "-internal_args", ztcl_merge_words(arguments)})
                                     .c_str());
}

// Changes whenever the file is written.
long long get_file_time(const FIO_PATH& file) {
    FIO_FILE_STATUS status;
    // 0 stands for a file whose status can't be read, such as one that doesn't exist.
    return FIO_FILE_SYSTEM::status(file, &status) ? status.modification_time : 0;
}

// The flow takes the settings' files as they are, or those of a list.
void warn_of_ignored_options(const ZTCL_ARGS& args) {
    std::vector<int> ignored = {"disable_export_database"_option, "no_discover"_option,
                                "restrict_file_selection"_option, "version_compatible_database"_option};
    // These three count as ignored only when the archive is made from a file list.
    if (args.get_no_arg_option("general_archive"_option))
        ignored.insert(ignored.end(),
                       {"all_revisions"_option, "include_libraries"_option, "include_outputs"_option});
    for (const int option : ignored) {
        // Only options that were given lead to a message, one for each.
        if (!args.get_no_arg_option(option)) continue;
        MSG_W message;
        message.fill_args("Option -%1!s! has no effect on the archive/WHOB_ARCHIVE_OPTION",
                          std::string(HOB_NAMES.options[option]));
        message.post();
    }
}

int archive_with_flow(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    WORDS subsets;
    // A list that can't be split ends the command before documents are saved or files written.
    if (ztcl_split_list(interp, args.get_one_arg_option("use_file_subsets"_option), &subsets) != TCL_OK)
        return TCL_ERROR;
    // Libraries travel as one more subset, so the option ends up as -use_file_subset lib.
    if (args.get_no_arg_option("include_libraries"_option)) subsets.emplace_back("lib");

    WORDS words = {"-tcl"};
    // Appends the words as a group, so an option and its value stay together and in order.
    const auto add_if = [&](bool wanted, const WORDS& more) {
        if (wanted) words.insert(words.end(), more.begin(), more.end());
    };
    const bool disable_export = args.get_no_arg_option("disable_export_database"_option);
    const char* file_set = args.get_one_arg_option("use_file_set"_option);
    add_if(args.get_no_arg_option("all_revisions"_option), {"-all_revisions"});
    // Overwriting has to be asked for; without the option the flow is told not to do it.
    add_if(!args.get_no_arg_option("overwrite"_option), {"-no_overwrite"});
    add_if(args.get_no_arg_option("no_discover"_option), {"-no_discover"});
    // This group and the next exclude each other: if both options are given, only the words for
    // disable_export_database are added.
    add_if(disable_export, {"-include_export", "-dml"});
    add_if(!disable_export && args.get_no_arg_option("version_compatible_database"_option),
           {"-export", "-dml"});
    add_if(args.get_no_arg_option("general_archive"_option),
           {"-input", args.get_one_arg_option("file_list"_option)});
    add_if(args.get_no_arg_option("include_outputs"_option), {"-include_output"});
    // An empty file set adds nothing.
    add_if(*file_set, {"-use_file_set", file_set});
    for (const std::string& subset : subsets)
        add_if(true, {"-use_file_subset", subset});

    // Documents are saved and files committed before the flow starts, because it works from what
    // is on disk. If either step fails, no archive is attempted.
    if (!hob_save_documents()) return TCL_ERROR;
    warn_of_ignored_options(args);
    // The flow takes the files as they are; in the settings-file mode they may be behind.
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    if (!zeb_mgr->commit_files_to_disk(true, true)) return hob_report_refusal(interp, zeb_mgr, {});
    const char* name = args.get_one_arg_pos_option();
    const FIO_PATH file = flow_to_archive_file(name);
    // Must be read before the flow runs, to tell a new archive from an old one. With no archive
    // before, old_time is 0 and a written file gives another value, so a failed flow still counts
    // as success; an untouched archive gives the same time, and the error stands.
    const long long old_time = get_file_time(file);
    const bool debug = args.get_no_arg_option("debug"_option);
    const int status = run_flow(interp, debug ? "archive_project" : "archive_project_internal", name, words);
    if (status != TCL_ERROR) return status;
    // Drops what the flow left in the interpreter, so that its error text doesn't go along with a
    // success or with the general message below.
    Tcl_ResetResult(interp);
    // The flow may fail after it has written the archive.
    if (const long long time = get_file_time(file); time != 0 && time != old_time) return TCL_OK;
    ztcl_error_msg(interp,
                   "ERROR: Error(s) found while archiving the project. See error message(s) for details.");
    return TCL_ERROR;
}

int archive_with_older_archiver(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (args.get_no_arg_option("platform_migration"_option))
        ztcl_error_msg(interp, "Archiver does not support platform migration in this release.");
    const bool return_files = args.get_no_arg_option("return_archived_files"_option);
    // The file names are collected through PROJ_PROJECT, so returning them needs a current
    // project.
    if (return_files && !PROJ_PROJECT::get_current()) return hob_report_no_project(interp);

    ARC_ARCHIVE_REQUEST request;
    request.archive_name = args.get_one_arg_pos_option();
    request.include_outputs = args.get_no_arg_option("include_outputs"_option);
    request.include_libraries = args.get_no_arg_option("include_libraries"_option);
    // The request states what to include, so the option is inverted.
    request.include_source_files = !args.get_no_arg_option("exclude_source_files"_option);
    request.overwrite = args.get_no_arg_option("overwrite"_option);
    request.all_revisions = args.get_no_arg_option("all_revisions"_option);
    request.version_compatible_database = args.get_no_arg_option("version_compatible_database"_option);
    request.dunmold = args.get_no_arg_option("dunmold"_option);
    request.general_archive = args.get_no_arg_option("general_archive"_option);
    request.file_list = args.get_one_arg_option("file_list"_option);
    request.disable_export_database = args.get_no_arg_option("disable_export_database"_option);
    request.restrict_file_selection = args.get_no_arg_option("restrict_file_selection"_option);

    std::vector<std::string> files;
    // The project gets the address of a local variable, so it has to be reset right after the call
    // and before the returns below; otherwise it would keep a dangling pointer.
    if (return_files) PROJ_PROJECT::set_archived_files_list(&files);
    const bool archived = hob_call_tool(ARC_ARCHIVE, &request);
    if (return_files) PROJ_PROJECT::set_archived_files_list(nullptr);
    // A failure without a log file is reported as a missing archiver; with one, the message below
    // names the log.
    if (!archived && !FIO_FILE_SYSTEM::exists(request.archive_name + ".karlog")) {
        ztcl_error_msg(interp, "ERROR: The older archiver is not part of this installation.");
        return TCL_ERROR;
    }
    if (!archived) {
        ztcl_error_msg(interp,
                       "ERROR: Project archive failed. Some files could not be processed. Refer to the "
                       "Kettric II Archive Log File (%s.karlog).",
                       request.archive_name.c_str());
        return TCL_ERROR;
    }
    // The list is empty unless return_archived_files was given.
    hob_set_result(interp, ztcl_merge_words(files));
    return TCL_OK;
}

} // namespace

// A general archive takes its files from a list, so that list must exist but no open project is
// asked for here; an ordinary archive needs the project and refuses -file_list.
int hob_cmd_project_archive(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    if (const char* name = args.get_one_arg_pos_option(); FIO_PATH(name).filename().empty()) {
        ztcl_error_msg(interp, "ERROR: Can't create archive: %s. Specify a name for the archive.", name);
        return TCL_ERROR;
    }
    if (args.get_no_arg_option("general_archive"_option)) {
        const char* list = args.get_one_arg_option("file_list"_option);
        if (!FIO_FILE_SYSTEM::exists(list)) {
            ztcl_error_msg(interp, "File for archived file list does not exist!, %s", list);
            return TCL_ERROR;
        }
    } else if (args.is_option_specified_by_user("file_list"_option)) {
        ztcl_error_msg(interp, "ERROR: Option -file_list needs the option -general_archive.");
        return TCL_ERROR;
    } else if (!hob_get_zeb_manager()->is_project_open()) {
        return hob_report_no_project(interp);
    }
    // The setting or one of the five options below is enough to select the older archiver.
    bool use_older = cfg_is_on("enable_old_archiver", false);
    for (const int option : {"exclude_source_files"_option, "dunmold"_option, "platform_migration"_option,
                             "return_archived_files"_option, "old"_option})
        use_older = use_older || args.get_no_arg_option(option);
    return use_older ? archive_with_older_archiver(interp, args) : archive_with_flow(interp, args);
}

int hob_cmd_project_restore(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const char* archive = args.get_one_arg_pos_option();
    const char* destination = args.get_one_arg_option("destination"_option);
    // Without a destination the archive is unpacked into the current directory.
    WORDS words = {*destination ? destination : "."};
    // This option and the next work in reverse: leaving one out adds a word that switches the
    // behaviour off.
    if (!args.get_no_arg_option("overwrite"_option)) words.emplace_back("-no_overwrite");
    if (!args.get_no_arg_option("update_included_file_info"_option))
        words.emplace_back("-disable_search_path_update");
    const bool debug = args.get_no_arg_option("debug"_option);
    const int status =
        run_flow(interp, debug ? "restore_project" : "restore_project_internal", archive, words);
    if (status != TCL_ERROR) return status;
    // Clears the flow's result first, so that the general message takes its place.
    Tcl_ResetResult(interp);
    hob_debug_printf("Errors occured while extracting project from archive %s", archive);
    ztcl_error_msg(interp,
                   "ERROR: Error(s) found while restoring the archive. See error message(s) for details.");
    return TCL_ERROR;
}
