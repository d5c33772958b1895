#include "hob_app.h"
#include "hob_frame_wnd.h"
#include "hob_process.h"
#include "hob_project.h"

#include <kyo_flow.h>
#include <kyo_proj.h>
#include <mivq_wait_cursor.h>
#include <msg_failures.h>
#include <ogh_control_gui.h>
#include <utility>

// Flows, started from the event loop.

static std::string tell(FSTR_FLOW_ENUM flow, const char* what) {
    return fstr_get_app_name(flow) + (' ' + std::string(what));
}

bool HOB_APP::start_flow(FSTR_FLOW_ENUM flow, const std::string& args, bool, bool, bool) {
    const MIVQ_WAIT_CURSOR wait;
    if (flow == FSTR_FLOW_NONE) return false;
    const MSG_IGNORED_FAILURES ignored; // the script hears of them when it waits
    const bool is_tool_running = HOB_PROCESS::is_any_running();
    auto process = std::make_unique<HOB_PROCESS>();
    if (m_main_window && !m_main_window->flow_starting_setup(flow, true)) {
        process->fail(tell(flow, is_tool_running ? "was not started, as the logic analyzer is running."
                                                 : "was not started, as a changed document is not saved."));
        return false;
    }
    m_flows_to_start.push_back(std::move(process));
    PROJ_PROJECT_BASE::set_flow_active(true); // what is current now has to be so when the flow starts
    emit start_flow_signal(flow, QString::fromStdString(args));
    return true;
}

GEN_EXE_RETURN_CODE HOB_APP::on_start_flow(int flow_enum, QString file_name) {
    const auto flow = static_cast<FSTR_FLOW_ENUM>(flow_enum);
    std::unique_ptr<HOB_PROCESS> process;
    if (!m_flows_to_start.empty()) {
        process = std::move(m_flows_to_start.front());
        m_flows_to_start.pop_front();
    }
    PROJ_PROJECT_BASE* project = hob_get_current_project();
    GEN_EXE_RETURN_CODE result = GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL;
    if (flow != FSTR_FLOW_NONE && project && m_main_window && m_main_window->can_start_flow()) {
        const std::string argument = file_name.toStdString();
        const std::vector<std::string> texts = project->take_pending_flow_arguments();
        std::vector<const char*> extra_arguments;
        for (const std::string& text : texts)
            extra_arguments.push_back(text.c_str());
        FLOW_ARGUMENTS arguments;
        arguments.argument = argument.c_str();
        arguments.extra_arguments = texts.empty() ? nullptr : &extra_arguments;
        arguments.flow = flow;
        if (fstr_test_trait_of(flow, FSTR_FLOW_TRAIT_NEEDS_ANALYZER_ASSIGNMENTS))
            OGH_CONTROL_GUI::setup_assignment(true);
        m_running_flow = std::move(process);
        result = flow_execute(&arguments);
        end_flow(flow, result); // nobody has told of one that was refused
    } else if (process) {
        process->fail(tell(flow, "was not started."));
    }
    PROJ_PROJECT_BASE::set_flow_active(flow_is_active() || !m_flows_to_start.empty());
    // When nothing started, the preparations are still to be made for the next flow.
    if (m_main_window && !flow_is_active()) m_main_window->set_setup_for_flow_starting(true);
    return result;
}

void HOB_APP::end_flow(FSTR_FLOW_ENUM flow, GEN_EXE_RETURN_CODE result) {
    const std::unique_ptr<HOB_PROCESS> process = std::exchange(m_running_flow, nullptr);
    if (process && result != GEN_EXE_RETURN_CODE_SUCCESSFUL)
        process->fail(
            tell(flow, result == GEN_EXE_RETURN_CODE_STOPPED ? "was stopped." : "was NOT successful."));
}
