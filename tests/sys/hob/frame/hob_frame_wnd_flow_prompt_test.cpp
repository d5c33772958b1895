/*
 * Checks what the user is told when a flow ends, both in a message box and in the status bars of
 * the open windows. The box is modal and blocks flow_finish_prompt(), so get_prompt() plants a
 * timer beforehand that reads the box and closes it. Counts come from the process report when
 * there is one and otherwise from the arguments.
 */
#include "frame_test.h"

#include <hob_display.h>
#include <QLabel>
#include <QStatusBar>
#include <zyl_cfg_ini.h>

namespace {

class HOB_FRAME_WND_FLOW_PROMPT_TEST : public FRAME_TEST {
protected:
    void SetUp() override {
        FRAME_TEST::SetUp();
        cfg_set_user_ini_value(CFG_USER_INI_MESSAGE_BOX_WHEN_FLOW_ENDS, "on");
        // Without a report the numbers passed by a test are the ones that count.
        hob_get_app()->set_pro_report(nullptr);
    }

    void TearDown() override {
        // The ini value isn't part of the fixture and would bring up boxes in other tests.
        cfg_set_user_ini_value(CFG_USER_INI_MESSAGE_BOX_WHEN_FLOW_ENDS, "");
        FRAME_TEST::TearDown();
    }

    // Text of the box, empty when there is none.
    std::string get_prompt(int flow, int return_code, int errors, int warnings) {
        std::string text;
        // Fires in the event loop of the box, while the call below is still waiting.
        QTimer::singleShot(0, qApp, [&text] {
            auto* box = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!box) return;
            text = box->findChild<QLabel*>("text")->text().toStdString();
            // Closes the box and so lets flow_finish_prompt() return.
            box->accept();
        });
        main->flow_finish_prompt("top.v", flow, return_code, errors, warnings);
        // If no box came up, the timer is still pending. It must run before the return, as it
        // holds a reference to text.
        QCoreApplication::processEvents();
        return text;
    }
};

} // namespace

TEST_F(HOB_FRAME_WND_FLOW_PROMPT_TEST, BoxTellsStatusAndCounts) {
    constexpr int SUCCESS = GEN_EXE_RETURN_CODE_SUCCESSFUL;
    constexpr int FAILED = GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL;
    // Counts of zero are left out, and 1 takes the singular, so 0 errors and 1 warning give "(1
    // warning)". FSTR_FLOW_44 shows no counts at all, and FSTR_FLOW_90 brings up a box on failure
    // but none on success, even with 4 warnings.
    const struct {
        int flow;
        int return_code;
        int errors;
        int warnings;
        const char* text;
    } cases[] = {
        {FSTR_FLOW_FITTER, FAILED, 1, 2, "Fitter was NOT successful (1 error, 2 warnings)"},
        {FSTR_FLOW_FITTER, SUCCESS, 0, 1, "Fitter was successful (1 warning)"},
        {FSTR_FLOW_FITTER, GEN_EXE_RETURN_CODE_CANCELLED, 3, 0,
         "Fitter was canceled due to an error (3 errors)"},
        {FSTR_FLOW_FITTER, GEN_EXE_RETURN_CODE_STOPPED, 0, 0, "Fitter was stopped"},
        {FSTR_FLOW_ANALYZE_CURRENT_FILE, FAILED, 2, 1,
         "Flow Analysis of Current File top.v was NOT successful (2 errors, 1 warning)"},
        {FSTR_FLOW_ANALYZE_CURRENT_FILE, SUCCESS, 0, 0, "Flow Analysis of Current File top.v was successful"},
        {FSTR_FLOW_44, FAILED, 2, 2, "Task 44 was NOT successful"},
        {FSTR_FLOW_90, SUCCESS, 0, 4, ""},
        {FSTR_FLOW_90, FAILED, 1, 0, "Task 90 was NOT successful"},
    };
    for (const auto& test : cases)
        EXPECT_EQ(get_prompt(test.flow, test.return_code, test.errors, test.warnings), test.text);

    cfg_set_user_ini_value(CFG_USER_INI_MESSAGE_BOX_WHEN_FLOW_ENDS, "off");
    EXPECT_EQ(get_prompt(FSTR_FLOW_FITTER, FAILED, 1, 2), "");
}

TEST_F(HOB_FRAME_WND_FLOW_PROMPT_TEST, ReportOfTheRunCounts) {
    auto* report = new MSG_REPORT(hob_get_app()->get_pro_display());
    hob_get_app()->set_pro_report(report);
    // One error is posted to the report, so the box says 1 error and the two sevens are ignored.
    MSG_E message(report);
    message.fill_args("No pin/EHOB_TEST");
    message.post();
    EXPECT_EQ(get_prompt(FSTR_FLOW_FITTER, GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL, 7, 7),
              "Fitter was NOT successful (1 error)");
}

TEST_F(HOB_FRAME_WND_FLOW_PROMPT_TEST, ResultStandsInEveryWindowUntilTheNextRun) {
    HOB_FRAME_WND* const windows[] = {main, add_tool(true), add_tool(false)};
    // Compares the whole text of a label, so a missing or extra ending counts as a difference.
    const auto says = [](const HOB_FRAME_WND* window, const QString& text) {
        const auto labels = window->statusBar()->findChildren<QLabel*>();
        return std::ranges::any_of(labels, [&](const QLabel* label) { return label->text() == text; });
    };
    const QString messages = " -- see Messages in the main window's View menu";
    // The hint is added just while the messages are hidden. The action at the end of each round
    // switches them, giving hidden, shown and hidden again.
    for (const QString& lead : {messages, QString(), messages}) { // while they aren't shown
        // This call also sets the status texts that are checked next.
        EXPECT_NE(get_prompt(FSTR_FLOW_FITTER, GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL, 1, 0), "");
        for (const HOB_FRAME_WND* window : windows)
            EXPECT_TRUE(says(window, "Fitter was NOT successful (1 error)" + lead));
        main->on_message_window_action();
    }
    // The last round ran with the messages hidden, so the text that must vanish is the one with
    // the hint.
    ntfq_broadcast_notify(NTFQ_MSG_NOTIFY_FLOW_START, FSTR_FLOW_FITTER);
    for (const HOB_FRAME_WND* window : windows)
        EXPECT_FALSE(says(window, "Fitter was NOT successful (1 error)" + messages));
}
