/*
 * Makes two copies of one revision and fills them with its compilation results: the target gets
 * what the next device needs, the prototype gets the reports, pins and migration files. The
 * command reads the device first, because it decides whether a programming file is expected, and
 * then calls the steps of MIGRATION in a fixed order. The steps share the base paths and m_status,
 * so the command need not test each one and reads the outcome at the end. Whether the database is
 * copied as well depends on -no_db_copy.
 */
#include "hob_auto_names.h"
#include "hob_copy_project.h"
#include "hob_debug.h"
#include "hob_revision_guard.h"
#include "hob_zeb_status.h"

#include <algorithm>
#include <filesystem>
#include <fio_list.h>
#include <kyo_proj.h>
#include <wux_dev.h>
#include <wux_pirn.h>
#include <zyl_gen.h>
#include <zyl_ztcl.h>

// Copies a compiled project for the move to a structured device, with a second copy beside it that keeps the
// prototype.

namespace {

// Holds the paths and the status of one run. check_results has to come first, as it sets
// m_has_programming_file, and copy_projects has to come before the steps that copy single files
// into the new projects.
class MIGRATION {
public:
    // With source /a/top.kpf, target /b/new.kpf and revision r1 the paths are /a/r1, /b/r1 and
    // /b/dunmold_fpga_prototype/fpga_new. The prototype is named after the target project, not
    // after the revision.
    MIGRATION(Tcl_Interp* interp, const HOB_PROJECT_COPY& copy)
        : m_interp(interp)
        , m_source(copy.source.full_directory() + copy.revision)
        , m_target(copy.target.full_directory() + copy.revision)
        , m_prototype(copy.target.full_directory() + "dunmold_fpga_prototype/fpga_" + copy.target.base()) {}

    int get_status() const { return m_status; }

    // Each of these does nothing after a failure.

    // What is missing is told before anything is copied, which would be in the way of the next try.
    void check_results(DEV_PART_ENUM part) {
        // A part without a programming file has no .sof to ask for. copy_results uses the same
        // answer, so it does not try to copy one.
        m_has_programming_file =
            !DEV_PART_MANAGER::test_part_trait_of(part, DEV_PART_TRAIT_NO_PROGRAMMING_FILE);
        if (m_has_programming_file) check_result(".sof");
        check_result(".pin");
        for (const char* extension : REPORTS)
            check_result(extension);
    }

    void copy_projects(const HOB_PROJECT_COPY& copy) {
        if (m_status != TCL_OK) return;
        // Only the target differs. The revision keeps its name in this copy until rename_revision
        // changes it.
        HOB_PROJECT_COPY prototype = copy;
        prototype.target = m_prototype + ".kpf";
        // The prototype's place is tested before the first copy, so a project file left there
        // stops the command while the target is still untouched.
        m_status = FIO_FILE_SYSTEM::exists(prototype.target) ? hob_report_uncreated_directory(m_interp)
                                                             : hob_copy_project(m_interp, copy);
        if (m_status == TCL_OK) m_status = hob_copy_project(m_interp, prototype);
        if (m_status == TCL_OK && !rename_revision(copy.revision))
            m_status = hob_report_uncreated_directory(m_interp);
    }

    void copy_results() {
        if (m_status != TCL_OK) return;
        // Files passed to require must arrive, or the command fails. For those passed straight to
        // FIO_FILE_SYSTEM::copy a failure is accepted, because not every compilation leaves them.
        if (m_has_programming_file) require(m_source + ".sof", m_target + ".sof");
        require(m_source + ".pin", m_prototype + ".pin");
        // The log is copied only if its .kar file was.
        if (FIO_FILE_SYSTEM::copy(m_source + ".kar", m_prototype + ".kar", true))
            FIO_FILE_SYSTEM::copy(m_source + ".karlog", m_prototype + ".karlog", true);
        for (const char* extension : {".cmp.atm", ".cmp.rcf", ".cmp.hdbx", ".cmp.xml", ".map.atm",
                                      ".map.hdbx", ".pre_map.hdbx", ".db_info", ".xml"})
            FIO_FILE_SYSTEM::copy(m_source + extension, m_prototype + extension, true);
        for (const char* extension : REPORTS)
            require(m_source + extension, m_prototype + extension);
        if (!FIO_FILE_SYSTEM::copy(m_source + ".ucp.rpt", m_prototype + ".ucp.rpt", true))
            hob_debug_printf("Missing .ucp.rpt file %s while copying project", m_source.c_str());
        // These may be absent, but one that exists has to be copied.
        for (const char* extension : {".ruv", ".ruv.txt"})
            if (FIO_FILE_SYSTEM::exists(m_source + extension))
                require(m_source + extension, m_target + extension);
    }

    // This and the next stop at the first file that cannot be copied.
    void copy_migration_files() {
        const FIO_PATH source = m_source, prototype = m_prototype;
        // For revision r1 the file dunmold/r1.tcl becomes fpga_r1.tcl beside the prototype's
        // project file.
        copy_all(source.full_directory() + "dunmold/", source.filename() + "*.*",
                 prototype.full_directory() + "fpga_");
    }
    void copy_database() {
        // Tested here and not just in copy_all, as the directory would otherwise be created even
        // after a failure.
        if (m_status != TCL_OK) return;
        const std::string database = GEN_DB_DIR_NAME + std::string("/");
        const std::string target = FIO_PATH(m_target).full_directory() + database;
        if (!FIO_FILE_SYSTEM::create_directory(target)) m_status = hob_report_uncreated_directory(m_interp);
        // The prefix is a directory with its slash, so the files keep their names.
        copy_all(FIO_PATH(m_source).full_directory() + database, "*", target);
    }

private:
    static constexpr const char* REPORTS[] = {".map.rpt", ".fit.rpt", ".asm.rpt", ".tan.rpt"};

    // The prototype's files are found by the name that they get here.
    bool rename_revision(const std::string& revision) const {
        // With revision r1 and target new.kpf, r1.ksf becomes fpga_new.ksf, and the other revision
        // inputs follow in the same way.
        const FIO_PATH prototype = m_prototype;
        const auto rename = [&](const char* extension) {
            const std::string file = prototype.full_directory() + revision + extension;
            // An input that the revision does not have counts as done. Only a rename that fails
            // ends the work.
            return !PROJ_PROJECT::has_input(file) || FIO_FILE_SYSTEM::rename(file, m_prototype + extension);
        };
        if (!rename(".ksf") || !std::ranges::all_of(PROJ_PROJECT::REVISION_INPUTS, rename)) return false;
        // The project file that was copied goes with the old revision name, so it is written anew
        // with the new name as its one revision.
        ZEB_PROJECT_FILE project;
        project.revisions = {prototype.filename()};
        return project.write(m_prototype + ".kpf");
    }

    // Notes the failure and returns, so check_results goes on to the other files and one run tells
    // of each that is missing.
    void check_result(const char* extension) {
        const FIO_PATH file = m_source + extension;
        if (FIO_FILE_SYSTEM::exists(file)) return;
        m_status = TCL_ERROR;
        hob_debug_printf("Error: Missing file %s while copying project", file.fullpath().c_str());
        ztcl_error_msg(m_interp,
                       "ERROR: Missing required file %s while copying project for Dunmold Orbesk. Make "
                       "sure all stages of the Dunmold Orbesk FPGA prototype compilation have completed "
                       "successfully before project migration.",
                       file.filename().c_str());
    }

    // Success leaves m_status alone, so it cannot hide an earlier failure.
    void require(const FIO_PATH& from, const FIO_PATH& to) {
        if (FIO_FILE_SYSTEM::copy(from, to, true)) return;
        m_status = TCL_ERROR;
        hob_debug_printf("Error: Unable to copy file %s", from.fullpath().c_str());
        ztcl_error_msg(m_interp,
                       "ERROR: Cannot copy %s file to %s in Dunmold Orbesk project migration. Make sure you "
                       "have permission to write to the file if you are working from a local drive, or "
                       "contact the system administrator to grant permission if you are working from a "
                       "network drive.",
                       from.filename().c_str(), to.filename().c_str());
    }

    // The new names begin with `prefix`.
    void copy_all(const std::string& directory, const std::string& pattern, const std::string& prefix) {
        std::vector<std::string> names;
        // Only the result of fio_list counts here, not the names. The loop below would end quietly
        // at an empty first name, and a directory that cannot be read would pass for one without
        // matches.
        if (!fio_list(directory, &names))
            require(directory.substr(0, directory.size() - 1), prefix); // which fails, as it is a folder
        FIO_FIND find(directory + pattern);
        std::error_code error;
        // The status is tested before each file, so an earlier failure, even one from another
        // step, keeps the loop from copying.
        for (std::string name = find.first(); !name.empty() && m_status == TCL_OK; name = find.next())
            if (!std::filesystem::is_directory(directory + name, error))
                require(directory + name, prefix + name);
    }

    Tcl_Interp* m_interp;
    // The files' paths without extension.
    const std::string m_source, m_target, m_prototype;
    bool m_has_programming_file = false;
    // Once this is not TCL_OK it stays so for the rest of the run.
    int m_status = TCL_OK;
};

int read_device(Tcl_Interp* interp, const std::string& revision, std::string* device) {
    // The revision is named explicitly, because the source was opened without one and -revision
    // may ask for another than its active one.
    return hob_run_with_guard(
        {.interp = interp, .revision_given = true, .current_revision = revision},
        [&](ZEB_REVISION_MANAGER* mgr) {
            ZEB_MGR_INPUT_PARAMETERS request;
            request.set_variable_type(ZEB_VARIABLE_DEVICE);
            const char* value = mgr->get_global_assignment(&request);
            // The value is copied into the caller's string within the callback. Without a device
            // assignment the string stays as it was and the status tells of the error.
            if (value) *device = value;
            return value ? TCL_OK
                         : hob_report_zeb_status(interp, ZEB_REVISION_MANAGER::ILLEGAL_VALUE,
                                                 {.name = zeb_get_variable_user_name(ZEB_VARIABLE_DEVICE)});
        });
}

} // namespace

int hob_cmd_copy_project_for_dunmold(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    return hob_run_on_source_project(interp, args, [&](const HOB_PROJECT_COPY& copy) {
        std::string device;
        if (const int status = read_device(interp, copy.revision, &device); status != TCL_OK) return status;
        MIGRATION migration(interp, copy);
        migration.check_results(pirn_get_dev_part_enum_by_string(device.c_str()));
        migration.copy_projects(copy);
        migration.copy_results();
        migration.copy_migration_files();
        if (!args.get_no_arg_option("no_db_copy"_option)) migration.copy_database();
        return migration.get_status();
    });
}
