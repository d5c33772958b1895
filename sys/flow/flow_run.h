#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>
#include <zyl_bat.h>
#include <zyl_fstr.h>
#include <zyl_gen.h>
#include <zyl_msg.h>

// One run of a flow: its work, its messages and its progress.
class FLOW_RUN {
public:
    FLOW_RUN(FSTR_FLOW_ENUM flow, const std::string& argument);

    // Does the flow's work and writes its report.
    GEN_EXE_RETURN_CODE execute();
    void publish_progress(int percentage);

private:
    GEN_EXE_RETURN_CODE work();
    bool copy_design_names();
    bool write_programming_file();
    bool copy_database(const std::string& from, const std::string& to);
    bool fail(const char* text, const std::string& argument = "");
    void post(std::unique_ptr<MSG_POST> message, const char* text, const std::string& argument);

    const FSTR_FLOW_ENUM m_flow;
    const std::string m_name;
    const std::string m_argument;
    const std::string m_revision;
    std::shared_ptr<BAT_STATUS_BOX> m_status = std::make_shared<BAT_STATUS_BOX>();
    MSG_REPORT_FILE m_report_file;
};

// Runs file work in another thread while the user interface stays alive, and returns its answer.
bool flow_run_in_worker(const std::function<bool()>& work);
// Whether somebody asked the running flow to stop.
bool flow_is_killed();
