#include "hob_app.h"
#include "hob_frame_wnd.h"
#include "hob_project.h"

#include <kyo_flow.h>
#include <kyo_proj.h>
#include <mivq_wait_cursor.h>
#include <ogh_control_gui.h>

// Flows, started from the event loop.

bool HOB_APP::start_flow(FSTR_FLOW_ENUM flow, const std::string& args, bool, bool, bool) {
    const MIVQ_WAIT_CURSOR wait;
    if (flow == FSTR_FLOW_NONE) return false;
    if (m_main_window && !m_main_window->flow_starting_setup(flow, true)) return false;
    emit start_flow_signal(flow, QString::fromStdString(args));
    return true;
}

GEN_EXE_RETURN_CODE HOB_APP::on_start_flow(int flow_enum, QString file_name) {
    const auto flow = static_cast<FSTR_FLOW_ENUM>(flow_enum);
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
        result = flow_execute(&arguments);
    }
    // When nothing started, the preparations are still to be made for the next flow.
    if (m_main_window && !flow_is_active()) m_main_window->set_setup_for_flow_starting(true);
    return result;
}
