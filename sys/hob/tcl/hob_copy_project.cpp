/*
 * Runs a piece of work while the source project of a copy is the open one, and brings back the
 * earlier project afterwards. hob_run_on_source_project reads the options, opens the source if
 * another project is open, hands a HOB_PROJECT_COPY to the callback and then restores.
 * hob_copy_project is the plain form of such work, and other commands can call it from their own
 * callbacks. It takes no source path for the copy, so the source must be open when it is called.
 */
#include "hob_copy_project.h"

#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_prj_ui_mgr.h"
#include "hob_zeb_status.h"

#include <kyo_proj.h>
#include <zyl_ztcl.h>

namespace {

int report_unopened_project(Tcl_Interp* interp, const std::string& project) {
    ztcl_error_msg(interp, "ERROR: Can't open project: %s", project.c_str());
    return TCL_ERROR;
}

// Remembers the open project, and brings it back after others were open.
class OPEN_PROJECT {
public:
    // Takes the state at construction, so the object has to exist before another project is
    // opened.
    OPEN_PROJECT()
        : m_file(hob_get_zeb_manager()->get_project_full_path())
        , m_revision(hob_get_zeb_manager()->get_active_revision_name())
        , m_current_directory(FIO_FILE_SYSTEM::get_current_directory()) {}

    const std::string& get_file() const { return m_file; }

    // Does nothing if the same project file is still open. With an empty m_file a project that the
    // work left open is closed, and the status is TCL_OK whatever the close returns.
    int restore(Tcl_Interp* interp) const {
        HOB_PRJ_UI_MGR* ui = HOB_PRJ_UI_MGR::get_prj_ui_mgr();
        if (m_file == hob_get_zeb_manager()->get_project_full_path()) return TCL_OK;
        const bool done = m_file.empty() ? ui->close_project_action() : ui->open_project(m_file, m_revision);
        FIO_FILE_SYSTEM::set_current_directory(m_current_directory); // opening a project changes it
        return done || m_file.empty() ? TCL_OK : report_unopened_project(interp, m_file);
    }

private:
    const std::string m_file, m_revision; // empty without a project
    const std::string m_current_directory;
};

} // namespace

int hob_run_on_source_project(Tcl_Interp* interp, const ZTCL_ARGS& args,
                              const std::function<int(const HOB_PROJECT_COPY& copy)>& work) {
    if (hob_check_no_flow(interp) != TCL_OK) return TCL_ERROR;
    const char* target = args.get_one_arg_option("dest"_option);
    if (!*target) {
        ztcl_error_msg(interp,
                       "ERROR: Destination project path and name not specified. Specify the path and name "
                       "for the destination project.");
        return TCL_ERROR;
    }
    const OPEN_PROJECT before;
    std::string source = args.get_one_arg_option("source"_option);
    // Without -source the open project is copied. It is an error only if none is open either.
    if (source.empty()) source = before.get_file();
    if (source.empty()) return hob_report_no_project(interp);
    if (!PROJ_PROJECT::exists(source)) return report_unopened_project(interp, source);

    HOB_PROJECT_COPY copy{.source = PROJ_PROJECT::to_project_file(source),
                          .target = PROJ_PROJECT::to_project_file(target),
                          .revision = args.get_one_arg_option("revision"_option),
                          .copy_source = args.get_no_arg_option("copy_source"_option)};
    const bool is_open = !before.get_file().empty() && copy.source == before.get_file();
    if (is_open && !hob_save_documents()) return TCL_ERROR; // another one's are saved when it opens
    // An open source is not opened again, as `||` stops at is_open. Another one is opened without
    // naming a revision.
    int status = is_open || HOB_PRJ_UI_MGR::get_prj_ui_mgr()->open_project(copy.source.fullpath(), "")
                     ? TCL_OK
                     : report_unopened_project(interp, source);
    if (status == TCL_OK) {
        // The active revision can be asked for only now, because until the source is open the
        // manager would name that of the earlier project.
        if (copy.revision.empty()) copy.revision = hob_get_zeb_manager()->get_active_revision_name();
        status = work(copy);
    }
    // Runs after a failure, too, since the source may be open by then. The status of the work goes
    // first, and a failed restore counts only if the work succeeded.
    const int restored = before.restore(interp);
    return status == TCL_OK ? restored : status;
}

int hob_report_uncreated_directory(Tcl_Interp* interp) {
    ztcl_error_msg(interp,
                   "ERROR: Can't create new directory. Specify a unique directory name or path name with "
                   "legal name characters, make sure you have permission to write to the directory, and "
                   "check the hard disk for any errors and available space.");
    return TCL_ERROR;
}

int hob_copy_project(Tcl_Interp* interp, const HOB_PROJECT_COPY& copy) {
    // Two statuses have messages of their own. Whatever else is not a success is reported as a
    // directory that could not be created.
    switch (PROJ_PROJECT::copy_project(copy.target.full_directory(), copy.target.base(), copy.revision,
                                       copy.copy_source, nullptr, false)) {
    case PROJ_SUCCESS:
        return TCL_OK;
    case PROJ_ILLEGAL_PROJECT_NAME:
        ztcl_error_msg(interp,
                       "ERROR: Illegal name characters in project name. Specify a project name that does not "
                       "contain illegal name characters.");
        return TCL_ERROR;
    case PROJ_NO_SUCH_REVISION:
        return hob_report_not_included(interp, copy.revision);
    default:
        return hob_report_uncreated_directory(interp);
    }
}

int hob_cmd_copy_project(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return hob_run_on_source_project(
        interp, args, [interp](const HOB_PROJECT_COPY& copy) { return hob_copy_project(interp, copy); });
}
