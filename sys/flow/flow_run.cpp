#include "flow_run.h"
#include <kep_ogh.h>
#include <kyo_proj.h>
#include <yux_dbm.h>
#include <yux_rdb.h>
#include <yux_zeb.h>
#include <zyl_ntfq.h>

static std::string get_flow_name(FSTR_FLOW_ENUM flow) {
    const std::string name = fstr_get_app_name(flow);
    return name.empty() ? "Flow " + std::to_string(flow) : name;
}

static bool is_design_flow(FSTR_FLOW_ENUM flow) {
    switch (flow) {
    case FSTR_FLOW_ANALYSIS_AND_ELABORATION:
    case FSTR_FLOW_ANALYSIS_AND_SYNTHESIS:
    case FSTR_FLOW_ASSEMBLER:
    case FSTR_FLOW_FULL_COMPILATION:
    case FSTR_FLOW_HIERARCHY_ELABORATION:
    case FSTR_FLOW_FITTER:
    case FSTR_FLOW_PLACEMENT_AND_ROUTING:
    case FSTR_FLOW_RECOMPILATION:
        return true;
    default:
        return false;
    }
}

static bool makes_programming_file(FSTR_FLOW_ENUM flow) {
    return flow == FSTR_FLOW_ASSEMBLER || flow == FSTR_FLOW_FULL_COMPILATION ||
           flow == FSTR_FLOW_RECOMPILATION;
}

FLOW_RUN::FLOW_RUN(FSTR_FLOW_ENUM flow, const std::string& argument)
    : m_flow(flow)
    , m_name(get_flow_name(flow))
    , m_argument(argument)
    , m_revision(PROJ_PROJECT::get_current()->get_revision())
    , m_report_file(rdb_get_filename(m_revision.c_str(), RDB_REPORT_FLOW).c_str()) {}

void FLOW_RUN::publish_progress(int percentage) {
    m_status->set_percentage(percentage);
    const BAT_STATUS_OBJECT status(m_status);
    ntfq_broadcast_notify(NTFQ_MSG_FLOW_STATUS_UPDATED, reinterpret_cast<std::uint64_t>(&status));
}

void FLOW_RUN::post(std::unique_ptr<MSG_POST> message, const char* text, const std::string& argument) {
    message->fill_args(text, m_name, argument);
    message->post();
    m_report_file.write_message(*message);
}

bool FLOW_RUN::fail(const char* text, const std::string& argument) {
    post(std::make_unique<MSG_E>(PROJ_PROJECT::get_current()->get_report()), text, argument);
    return false;
}

GEN_EXE_RETURN_CODE FLOW_RUN::execute() {
    MSG_REPORT* report = PROJ_PROJECT::get_current()->get_report();
    m_report_file.reset();
    publish_progress(0);
    post(std::make_unique<MSG_I>(report), "Running %1!s!/IFLOW_STARTED", "");
    const GEN_EXE_RETURN_CODE result = work();
    if (result == GEN_EXE_RETURN_CODE_SUCCESSFUL)
        post(std::make_unique<MSG_I>(report), "%1!s! was successful/IFLOW_SUCCESSFUL", "");
    if (result == GEN_EXE_RETURN_CODE_STOPPED)
        post(std::make_unique<MSG_W>(report), "%1!s! was stopped/WFLOW_STOPPED", "");
    m_status->set_ended();
    publish_progress(100);
    return result;
}

GEN_EXE_RETURN_CODE FLOW_RUN::work() {
    const std::string database = gen_get_db_dir_path_string();
    bool done = false;
    if (is_design_flow(m_flow))
        done = copy_design_names() && (!makes_programming_file(m_flow) || write_programming_file());
    else if (m_flow == FSTR_FLOW_DATABASE_EXPORT)
        done = copy_database(database, m_argument);
    else if (m_flow == FSTR_FLOW_DATABASE_IMPORT)
        done = copy_database(m_argument, database);
    else
        fail("%1!s! is not available in this installation/EFLOW_NOT_AVAILABLE");
    if (flow_is_killed()) return GEN_EXE_RETURN_CODE_STOPPED;
    return done ? GEN_EXE_RETURN_CODE_SUCCESSFUL : GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL;
}

// There is no compiler: the names of the compiled design come with the project.
bool FLOW_RUN::copy_design_names() {
    const std::string names = PROJ_PROJECT::get_current()->get_directory() + m_revision + ".names";
    if (m_revision.empty()) return fail("%1!s! needs a revision/EFLOW_NO_REVISION");
    if (!FIO_FILE_SYSTEM::exists(names)) {
        post(std::make_unique<MSG_W>(PROJ_PROJECT::get_current()->get_report()),
             "Can't find design names \"%2!s!\" -- the compiled design stays as it was/WFLOW_NO_NAMES",
             names);
        return true;
    }
    const std::string target = lox_get_names_path(m_revision);
    return flow_run_in_worker([&] { return FIO_FILE_SYSTEM::copy(names, target, true); }) ||
           fail("Can't write file \"%2!s!\"/EFLOW_CANT_WRITE", target);
}

// Puts the analyzer into the design when the project has one enabled.
bool FLOW_RUN::write_programming_file() {
    PROJ_PROJECT* project = PROJ_PROJECT::get_current();
    const std::string enabled = project->get_variable_value(ZEB_VARIABLE_ENABLE_ANALYZER);
    if (gen_stricmp(enabled.c_str(), "on") != 0) return true;
    FIO_PATH session = project->get_variable_value(ZEB_VARIABLE_ANALYZER_FILE);
    if (session.empty()) return fail("%1!s! needs an analyzer file/EFLOW_NO_ANALYZER_FILE");
    session.become_absolute(project->get_directory());
    return ogh_write_design_image(session.fullpath().c_str(), ogh_get_design_image_path().c_str()) ||
           fail("Can't put the analyzer of file \"%2!s!\" into the design/EFLOW_NO_ANALYZER",
                session.fullpath());
}

bool FLOW_RUN::copy_database(const std::string& from, const std::string& to) {
    const std::string project = PROJ_PROJECT::get_current()->get_directory();
    FIO_PATH source = from + "/", target = to + "/";
    source.become_absolute(project);
    target.become_absolute(project);
    for (const FIO_PATH& directory : {source, target})
        if (m_argument.empty() || !FIO_FILE_SYSTEM::exists(directory))
            return fail("Can't find directory \"%2!s!\"/EFLOW_NO_DIRECTORY", directory.fullpath());
    const auto copy = [&] {
        return DBM_INFO::copy_revision(m_revision.c_str(), source.fullpath().c_str(), m_revision.c_str(),
                                       target.fullpath().c_str(), true);
    };
    return flow_run_in_worker(copy) ||
           fail("Can't copy all files to \"%2!s!\"/EFLOW_CANT_COPY", target.fullpath());
}
