#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <zyl_bat.h>
#include <zyl_fstr.h>
#include <zyl_gen.h>
#include <zyl_msg.h>
#include <zyl_thr.h>

class LOX_ACTION_PT_INSTANCE;
class OGH_DESIGN_IMAGE;

// One run of a flow: its steps, its messages and its progress. A step does its file work in another thread,
// and the end of that is an event that goes on with the next step. So the flow goes on whatever the user
// interface does meanwhile, also while a dialog is open.
class FLOW_RUN : public std::enable_shared_from_this<FLOW_RUN> {
public:
    // `finish` is called as soon as the flow has ended.
    FLOW_RUN(FSTR_FLOW_ENUM flow, const std::string& argument,
             std::function<void(GEN_EXE_RETURN_CODE)> finish);

    // Does the flow's work and writes its report.
    GEN_EXE_RETURN_CODE execute();

private:
    struct JOB {
        FLOW_RUN* run;
        // Gives the argument of the failure's text, or nothing when all went well.
        std::function<std::string()> work;
        const char* failure;
        std::string argument;
        THR_THREAD_ID thread = nullptr;
    };

    void check_settings();
    void plan();
    void go_on();
    void end();
    void run_in_worker(std::function<std::string()> work, const char* failure);
    static void do_job(void* job, void*);
    void end_job(const JOB* job);

    // Steps of flows.
    std::string get_input(const char* extension) const; // a file of the revision beside the project
    void read_design_names();
    void copy_design_names(const std::string& names, const std::string& target);
    void list_simulated_names(const std::string& target);
    void write_programming_file();
    void read_signals(const std::shared_ptr<OGH_DESIGN_IMAGE>& image);
    void tell_missing_signals(const OGH_DESIGN_IMAGE& image);
    void copy_database(const std::string& from, const std::string& to);

    void publish_progress(int percentage);
    void fail(const char* text, const std::string& argument = "");
    void warn(const char* text, const std::string& argument);
    void post(std::unique_ptr<MSG_POST> message, const char* text, const std::string& argument);

    const FSTR_FLOW_ENUM m_flow;
    const std::string m_name;
    const std::string m_argument;
    const std::string m_revision;
    const std::function<void(GEN_EXE_RETURN_CODE)> m_finish;
    GEN_EXE_RETURN_CODE m_result = GEN_EXE_RETURN_CODE_SUCCESSFUL;
    std::deque<std::function<void()>> m_steps; // still to come
    std::deque<JOB> m_jobs;                    // all that were started
    const JOB* m_running_job = nullptr;
    std::shared_ptr<const LOX_ACTION_PT_INSTANCE> m_design; // null when its names are not known
    std::string m_names_mistake;
    bool m_has_simulated_names = false;
    std::shared_ptr<BAT_STATUS_BOX> m_status = std::make_shared<BAT_STATUS_BOX>();
    MSG_REPORT_FILE m_report_file;
};

// Runs file work in another thread while the user interface stays alive, and returns its answer.
bool flow_run_in_worker(const std::function<bool()>& work);
// Whether somebody asked the running flow to stop.
bool flow_is_killed();
