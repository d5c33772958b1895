/*
 * Adds a revision to the open project, either with new settings or based on another revision,
 * whose results and design image can come along. Checks of the names, the family, the base and an
 * old settings file run one after another, each only if those before it passed. Results are copied
 * before the revision is added, so a failed copy leaves the project's list as it was, and a
 * failure in either step deletes the copied results again. An old settings file that has to go is
 * handed to HOB_KEPT_FILES, which is told to give it up only once the revision exists.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_current_revision.h"
#include "hob_debug.h"
#include "hob_kept_files.h"
#include "hob_zeb_status.h"

#include <kep_ogh.h>
#include <kyo_proj.h>
#include <wux_dev.h>
#include <wux_pirn.h>
#include <yux_dbm.h>
#include <zyl_gen.h>
#include <zyl_ztcl.h>

namespace {

// What is asked for is checked in full before anything is removed or created.
int check_names(Tcl_Interp* interp, const std::string& revision, const std::string& based_on,
                bool copy_results) {
    ZEB_MANAGER* zeb_mgr = hob_get_zeb_manager();
    if (PROJ_PROJECT::contains_illegal_characters(revision))
        return hob_report_illegal_revision(interp, revision);
    // Results can only come from a based-on revision, so -copy_results alone has nothing to copy.
    if (copy_results && based_on.empty()) {
        ztcl_error_msg(interp,
                       "ERROR: The \"-%s\" option must also be used when you use the \"-%s\" option. Specify "
                       "both options.",
                       "based_on", "copy_results");
        return TCL_ERROR;
    }
    zeb_mgr->take_over_project_file();
    // An empty answer means that the name is free. Otherwise the message shows the name that was
    // found, not the one that was typed.
    const std::string present = zeb_mgr->find_revision(revision);
    if (present.empty()) return TCL_OK;
    ztcl_error_msg(interp,
                   "ERROR: Didn't create revision because it is already included in current project: %s. If "
                   "you want a new revision, specify a different revision name.",
                   present.c_str());
    return TCL_ERROR;
}

// Designs for some families have one revision only.
int check_family(Tcl_Interp* interp) {
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(ZEB_VARIABLE_FAMILY);
    const char* name = hob_get_zeb_manager()->get_global_unmodified_assignment(&request);
    // A project without a family, or with a name that is not known here, passes. The name has to
    // be tested before it is converted below.
    if (!name || !pirn_exists_dev_family_enum_by_string(name)) return TCL_OK;
    const DEV_FAMILY_ENUM family = pirn_get_dev_family_enum_by_string(name);
    if (!DEV_FAMILY_MANAGER::test_trait_of(family, DEV_FAMILY_TRAIT_NO_MORE_REVISIONS)) return TCL_OK;
    ztcl_error_msg(
        interp,
        "ERROR: Can't create revision because the current project uses the device family: %s. Change "
        "the device family or create the revision in another project that uses a different device "
        "family.",
        pirn_get_user_string(family));
    return TCL_ERROR;
}

int check_based_on(Tcl_Interp* interp, const std::string& based_on) {
    // Without -based_on there is nothing to look up.
    if (based_on.empty() || hob_get_zeb_manager()->is_revision_included_in_project(based_on.c_str()))
        return TCL_OK;
    ztcl_error_msg(interp,
                   "ERROR: Based-on revision is not included in the current project: %s. Make sure the "
                   "based-on revision name is spelled correctly and included in the current project.",
                   based_on.c_str());
    return TCL_ERROR;
}

// A settings file of the new revision's name may belong to another project in the directory.
int check_old_settings(Tcl_Interp* interp, const std::string& revision, bool based, bool remove,
                       HOB_KEPT_FILES* old) {
    // For revision r2 this is r2.ksf in the project's directory. What happens to it depends on two
    // options: with neither it stays, with -based_on alone the command fails, and with -delete_ksf
    // it is put aside.
    const std::string path = hob_get_zeb_manager()->get_project_path() + revision + ".ksf";
    if (FIO_FILE_SYSTEM::is_missing(path)) return TCL_OK;
    // The old file stays in place and the user is only warned. The command later sees it as
    // has_settings.
    if (!remove && !based) {
        hob_warn_of_old_settings(path);
        return TCL_OK;
    }
    // The based-on revision brings settings of its own, so an existing file would be in conflict
    // with them.
    if (!remove) {
        ztcl_error_msg(interp,
                       "ERROR: Settings file already exists: %s. Specify a different revision name or use "
                       "the \"-%s\" option.",
                       path.c_str(), "delete_ksf");
        return TCL_ERROR;
    }
    // Even -delete_ksf does not take away a file that another project uses. The message names that
    // project.
    if (const std::string sharing = PROJ_PROJECT::find_sharing_project(revision); !sharing.empty()) {
        ztcl_error_msg(interp,
                       "ERROR: Can't remove file: %s. It belongs to the project %s, too. Specify a different "
                       "revision name.",
                       path.c_str(), sharing.c_str());
        return TCL_ERROR;
    }
    hob_debug_printf("Removing: %s", path.c_str());
    // The file goes to the caller's `old`, which outlives this check, as it is not yet certain
    // that the revision can be created.
    if (old->keep(path)) return TCL_OK;
    ztcl_error_msg(
        interp,
        "ERROR: Can't remove file: %s. Make sure the file is not read-only and you have permission "
        "to write to the specified file.",
        path.c_str());
    return TCL_ERROR;
}

int add_revision(Tcl_Interp* interp, const std::string& revision, const std::string& based_on) {
    std::string unwritten;
    // There are two kinds of failure. A file that could not be written is named in `unwritten`; if
    // that is empty, the manager's last error tells the reason.
    if (PROJ_PROJECT::add_revision_based_on(based_on, revision, &unwritten)) return TCL_OK;
    if (!unwritten.empty()) return hob_report_unwritable_file(interp, unwritten);
    return hob_report_zeb_status(interp, hob_get_zeb_manager()->get_last_error_status(),
                                 {.revision = revision});
}

// Shared by copy_results and delete_results, so that what is deleted after a failure lies in the
// same directories that were copied into. The paths end with a slash, as names are appended
// directly.
std::vector<std::string> get_result_directories() {
    const std::string incremental = gen_get_incr_db_dir_path_string();
    return {gen_get_db_dir_path_string(), incremental + "compiled_partitions/",
            incremental + "imported_partitions/"};
}

int copy_results(Tcl_Interp* interp, const std::string& from, const std::string& to) {
    // Source and destination are the same directory, and only the revision name differs. The first
    // failure ends the copy and leaves the earlier directories filled, which the command clears
    // with delete_results.
    for (const std::string& directory : get_result_directories())
        if (!DBM_INFO::copy_revision(from.c_str(), directory.c_str(), to.c_str(), directory.c_str(), true))
            return hob_report_unwritable_file(interp, directory + to + ".*");
    // The device runs the current revision. The time of its file may tell that it is outdated.
    const std::string image = ogh_get_design_image_path(from);
    const std::string copy = ogh_get_design_image_path(to);
    // A based-on revision without a design image is no error, as there is nothing to copy then.
    return !FIO_FILE_SYSTEM::exists(image) || FIO_FILE_SYSTEM::copy(image, copy, true, true)
               ? TCL_OK
               : hob_report_unwritable_file(interp, copy);
}

void delete_results(const std::string& revision) {
    // The results of these calls are not looked at, since after a partial copy some of the files
    // may not exist.
    FIO_FILE_SYSTEM::remove(ogh_get_design_image_path(revision));
    for (const std::string& directory : get_result_directories())
        DBM_INFO::delete_revision(revision.c_str(), directory.c_str(), false, nullptr, nullptr);
}

} // namespace

int hob_cmd_create_revision(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    const std::string revision = args.get_one_arg_pos_option();
    const std::string based_on = args.get_one_arg_option("based_on"_option);
    const bool with_results = args.get_no_arg_option("copy_results"_option);
    // Takes effect only after the revision was created. The project file is updated with it unless
    // -no_kpf_update is given, and the compatibility check is skipped for a revision made just
    // now.
    const bool becomes_current = args.get_no_arg_option("set_current"_option);
    if (!hob_get_zeb_manager()->is_project_open()) return hob_report_no_project(interp);
    // Asked before anything is created, or the command could leave a new revision that it then may
    // not make current.
    if (becomes_current && hob_check_revision_may_change(interp) != TCL_OK) return TCL_ERROR;

    int status = check_names(interp, revision, based_on, with_results);
    if (status == TCL_OK && !args.get_no_arg_option("ignore_family"_option)) status = check_family(interp);
    if (status == TCL_OK) status = check_based_on(interp, based_on);
    // Declared out here so that it lives until the command returns, past the point where the
    // revision is added or refused.
    HOB_KEPT_FILES old(hob_get_zeb_manager()->get_project_path(), revision + ".old");
    if (status == TCL_OK)
        status = check_old_settings(interp, revision, !based_on.empty(),
                                    args.get_no_arg_option("delete_ksf"_option), &old);
    if (status == TCL_OK) {
        // Looked at before add_revision, so it tells of settings that were there already and not
        // of those that come with the new revision. It follows check_old_settings, which may have
        // put the file aside.
        const bool has_settings =
            FIO_FILE_SYSTEM::exists(hob_get_zeb_manager()->get_project_path() + revision + ".ksf");
        const bool has_design = with_results && FIO_FILE_SYSTEM::exists(ogh_get_design_image_path(based_on));
        if (with_results) status = copy_results(interp, based_on, revision);
        if (status == TCL_OK) status = add_revision(interp, revision, based_on);
        // Not earlier, because until here the command can still fail and the old settings would be
        // needed again.
        if (status == TCL_OK) old.give_up();
        if (status != TCL_OK && with_results) delete_results(revision); // a new try may do without them
        // For example, a plain r2 without an old r2.ksf has its image marked outdated. With old
        // settings still in place, or with an image copied from the based-on revision, this is
        // left out.
        if (status == TCL_OK && !has_settings && !has_design) ogh_outdate_design_image(revision);
    }
    // A project's first revision is current already.
    if (status == TCL_OK && becomes_current && !hob_is_current_revision(revision))
        status =
            hob_set_current_revision(interp, revision, !args.get_no_arg_option("no_kpf_update"_option), true);
    return status;
}
