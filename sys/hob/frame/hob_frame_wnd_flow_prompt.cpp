/*
 * Tells the user how a flow ended. flow_finish_prompt() takes the counts from the application's
 * report, picks a wording by flow and by which counts are nonzero, and writes the text to the
 * status line of every frame window. A beep and a message box follow only if the user's settings
 * ask for them. For some flows success builds no message: the status lines are then emptied and no
 * box appears, though the beep may still sound.
 */
#include "hob_app.h"
#include "hob_debug.h"
#include "hob_frame_wnd.h"
#include "hob_messages.h"
#include "hob_prj_ui_mgr.h"

#include <mivq_dock_widget.h>
#include <mivq_msg_widget.h>
#include <msg_failures.h>
#include <QApplication>
#include <zyl_cfg_ini.h>

// The box that reports a finished flow.

namespace {

const char* get_status_text(int return_code) {
    switch (return_code) {
    case GEN_EXE_RETURN_CODE_SUCCESSFUL:
        return "successful";
    case GEN_EXE_RETURN_CODE_CANCELLED:
        return "canceled due to an error";
    case GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL:
        return "NOT successful";
    case GEN_EXE_RETURN_CODE_STOPPED:
        return "stopped";
    default:
        hob_debug_printf("Unknown Final Status");
        // Empty and not null, so a message can still be built around an unknown code.
        return "";
    }
}

// Counts of a flow's messages with their words.
struct COUNTS {
    int errors;
    int warnings;
    // Plural from two up: 1 gives "error", 3 gives "errors". A count of zero would get the
    // singular, but the functions below don't use the word then.
    const char* error_word() const { return errors > 1 ? "errors" : "error"; }
    const char* warning_word() const { return warnings > 1 ? "warnings" : "warning"; }
    // When only one kind occurred.
    int one() const { return warnings ? warnings : errors; }
    // Has to choose the same kind as one(): 0 errors and 2 warnings give 2 and "warnings", 1 error
    // and 0 warnings give 1 and "error".
    const char* one_word() const { return warnings ? warning_word() : error_word(); }
};

// Three wordings, so that a count of zero is not mentioned. The caller takes ownership of the
// message.
MSG_O* make_file_message(const char* name, const char* file, const char* status, const COUNTS& counts) {
    if (counts.errors && counts.warnings)
        return hob_msg_ohob_flow_finished_file(name, file, status, counts.errors, counts.warnings,
                                               counts.error_word(), counts.warning_word());
    if (counts.errors || counts.warnings)
        return hob_msg_ohob_flow_finished_file_one(name, file, status, counts.one(), counts.one_word());
    return hob_msg_ohob_flow_finished_file_simple(name, file, status);
}

// Chooses as make_file_message() does, for flows that are not about a single file.
MSG_O* make_message(const char* name, const char* status, const COUNTS& counts) {
    if (counts.errors && counts.warnings)
        return hob_msg_ohob_flow_finished(name, status, counts.errors, counts.warnings, counts.error_word(),
                                          counts.warning_word());
    if (counts.errors || counts.warnings)
        return hob_msg_ohob_flow_finished_one(name, status, counts.one(), counts.one_word());
    return hob_msg_ohob_flow_finished_simple(name, status);
}

} // namespace

void HOB_FRAME_WND::flow_finish_prompt(QString file, int flow_enum, int return_code, int error, int warning) {
    const auto flow = static_cast<FSTR_FLOW_ENUM>(flow_enum);
    const char* name = fstr_get_app_name(flow);
    const char* status = get_status_text(return_code);
    const bool success = return_code == GEN_EXE_RETURN_CODE_SUCCESSFUL;
    // The counts passed in stand only when the application has no report; otherwise the report's
    // replace them.
    COUNTS counts{error, warning};
    const HOB_APP* app = hob_get_app();
    if (const MSG_REPORT* report = app ? app->get_pro_report() : nullptr) {
        counts.errors = static_cast<int>(report->get_count(MSG_POST_TYPE_ERROR));
        counts.warnings = static_cast<int>(report->get_count(MSG_POST_TYPE_WARNING));
    }

    std::unique_ptr<MSG_O> message;
    switch (flow_enum) {
    case FSTR_FLOW_ANALYZE_CURRENT_FILE:
        message.reset(make_file_message(name, file.toUtf8().constData(), status, counts));
        break;
    case 44:
    case 100:
        // This wording carries no counts, yet nonzero ones still add the hint about the message
        // window below.
        message.reset(hob_msg_ohob_flow_finished_simple(name, status));
        break;
    case 90:
    case 103:
    case 109:
        // On success the message stays null, which the code after the switch has to allow for.
        if (!success) message.reset(hob_msg_ohob_flow_finished_simple(name, status));
        break;
    default:
        if (success && flow == FSTR_FLOW_EDA_PHYSICAL_RESYNTHESIS) show_resynthesis_instruction();
        message.reset(make_message(name, status, counts));
    }

    // The message window may be closed, and the box below is off unless the user wants it. Any window may
    // cover the others.
    QString text = message ? QString::fromStdString(message->get_msg_text()) : QString();
    // With 3 warnings and a hidden message window the hint is added; with no errors and warnings
    // there is nothing to look up.
    if (message && (counts.errors || counts.warnings) && (!m_message_window || m_message_window->isHidden()))
        text += tr(" -- see Messages in the main window's View menu");
    // Frame windows inside sub windows are not top-level widgets, so all widgets are searched.
    for (QWidget* widget : QApplication::allWidgets())
        if (auto* window = qobject_cast<HOB_FRAME_WND*>(widget)) window->set_status_message(text);
    const bool beep = cfg_user_ini_is_on(CFG_USER_INI_BEEP_WHEN_FLOW_ENDS, false);
    if (beep) QApplication::beep();
    // The box needs a message, the user's setting and a flow that permits one. A flow with the
    // on-failure trait also needs a result other than success.
    if (message && cfg_user_ini_is_on(CFG_USER_INI_MESSAGE_BOX_WHEN_FLOW_ENDS, false) &&
        !fstr_test_trait_of(flow, FSTR_FLOW_TRAIT_NO_FINISH_BOX) &&
        !(success && fstr_test_trait_of(flow, FSTR_FLOW_TRAIT_FINISH_BOX_ON_FAILURE))) {
        // Has to live until prompt() returns, hence the declaration in the same block.
        const MSG_IGNORED_FAILURES ignored; // the script hears of them when it waits
        message->prompt();
    }
}

// Tells where the results are, in the tab of the system's messages.
void HOB_FRAME_WND::show_resynthesis_instruction() {
    set_active_msg_tab(MIVQ_MSG_WIDGET::SYSTEM_TAB);
    auto* messages = m_message_window ? qobject_cast<MIVQ_MSG_WIDGET*>(m_message_window->widget()) : nullptr;
    if (messages) messages->set_active_sub_tab(0);
    HOB_PRJ_UI_MGR* mgr = get_prj_ui_mgr();
    // Without the manager there is no directory to name, but the tab has been switched already.
    if (!mgr) return;
    const std::string directory = mgr->get_project_directory();
    hob_post(hob_msg_ihob_eda_resynthesis_instruction(directory.c_str(), mgr->get_project_name().c_str()));
}
