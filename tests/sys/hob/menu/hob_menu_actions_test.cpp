/*
 * Triggers the actions of a window one by one and compares what each sets off with an expected
 * text. Slots of the window, started flows, dialogs and help topics all end up in one list of
 * notes, which start() clears before the trigger and returns joined afterwards. A timer answers
 * modal dialogs meanwhile, since a trigger that opens one would otherwise not come back. The later
 * tests use the same path for the netlist writer, for stopping a flow and for handing the project
 * to another program.
 */
#include "../project_test.h"

#include <fstream>
#include <gix_cfgq.h>
#include <gmock/gmock.h>
#include <hob_file_menu.h>
#include <hob_menu.h>
#include <mivq_actions.h>
#include <mivq_prompt_dlg.h>
#include <QLabel>
#include <QTextBrowser>

namespace {

// A window that notes which of its slots are called.
class NOTING_WND : public HOB_FRAME_WND {
public:
    using HOB_FRAME_WND::HOB_FRAME_WND;

    // The overrides replace the slots of the base class without calling them, so a triggered
    // close, save or exit is noted but not carried out on the window under test.
    bool on_close_action() override { return note("on_close_action"); }
    bool on_save_action() override { return note("on_save_action"); }
    bool on_close_project_action() override { return note("on_close_project_action"); }
    // Only switching on leaves the name; switching off would add an empty note. The table below
    // therefore expects the name from the first trigger, which has to turn the mode on.
    void on_fullscreen_action(bool on) override { note(on ? "on_fullscreen_action" : ""); }
// The preprocessor turns the slot's name into the noted text, so a note can't differ from the
// method that was called. Slots that return bool or take an argument don't fit this form and are
// written out above.
#define NOTE(slot)                                                                                           \
    void slot() override {                                                                                   \
        note(#slot);                                                                                         \
    }
    NOTE(on_new_action)
    NOTE(on_open_action)
    NOTE(on_new_prj_wiz_action)
    NOTE(on_open_project_action)
    NOTE(on_save_project_action)
    NOTE(on_save_as_action)
    NOTE(save_all_action)
    NOTE(file_properties_action)
    NOTE(on_page_setup_action)
    NOTE(on_print_preview_action)
    NOTE(on_print_action)
    NOTE(exit_action)
    NOTE(on_undo_action)
    NOTE(on_redo_action)
    NOTE(on_cut_action)
    NOTE(on_copy_action)
    NOTE(on_paste_action)
    NOTE(on_delete_action)
    NOTE(on_select_all_action)
    NOTE(on_find_action)
    NOTE(on_find_next_action)
    NOTE(on_replace_action)
    NOTE(on_goto_action)
    NOTE(on_properties_action)
    NOTE(prj_nav_action)
    NOTE(node_finder_action)
    NOTE(tcl_console_action)
    NOTE(on_message_window_action)
    NOTE(statwq_action)
    NOTE(ecoq_action)
    NOTE(tmwq_action)
    NOTE(fendral_regions_action)
    NOTE(design_partitions_action)
    NOTE(feedback_action)
#undef NOTE

    QStringList notes;

private:
    // The constant result lets the slots with a bool result pass it straight on and report success
    // to their caller.
    bool note(const char* slot) {
        notes.append(slot);
        return true;
    }
};

// Notes what an action of the menus starts: a slot of its window, a flow, a dialog or a help topic.
class HOB_MENU_ACTIONS_TEST : public PROJECT_TEST {
protected:
    // The base class comes first because the window is built from the frame info of main. The
    // timer and the connection follow the window, as both of their callbacks write into its notes.
    void SetUp() override {
        PROJECT_TEST::SetUp();
        window = std::make_unique<NOTING_WND>(main->get_frame_info(), HOB_FW_KETTRIC_MAIN);
        // With an interval of 0 the timer fires whenever an event loop has nothing else to do.
        // That includes the nested loop of a modal dialog, so the dialog is closed while trigger()
        // is still waiting for it.
        m_closer.callOnTimeout([this] { close_dialog(); });
        m_closer.start(0);
        m_flow = QObject::connect(hob_get_app(), &HOB_APP::start_flow_signal,
                                  [this](int flow, const QString& argument) {
                                      // The number is followed by a space even if the argument is
                                      // empty, so flow 14 without an argument is noted as "flow 14
                                      // " and flow 111 with one as "flow 111 map".
                                      window->notes.append(QString("flow %1 %2").arg(flow).arg(argument));
                                  });
    }

    // Signal and timer are cut off before the window goes, because their callbacks reach through
    // the pointer to it. The base class is last, so that the window is gone before main is torn
    // down.
    void TearDown() override {
        QObject::disconnect(m_flow);
        m_closer.stop();
        window.reset();
        PROJECT_TEST::TearDown();
    }

    // Triggers one action and returns all that was noted for it, joined by ", " in the order in
    // which it happened. An id without an action yields "no action", which matches no expected
    // text and so fails the test with a readable reason.
    std::string start(MIVQ_ACTION_ENUM id) {
        QAction* action = window->find_action(id);
        if (!action) return "no action";
        window->notes.clear();
        // A disabled QAction ignores trigger(), so the action is switched on whatever the state of
        // project and flow. These tests ask what an action starts, not when it is available.
        action->setEnabled(true);
        action->trigger();
        // Slot calls queued for the application object would otherwise wait for the next turn of
        // its event loop. Delivering them here brings their notes into this result and not into
        // that of the next action.
        QCoreApplication::sendPostedEvents(hob_get_app(),
                                           QEvent::MetaCall); // no flow starts without a project
        // A top-level widget with a text browser inside counts as a help window. The loop runs
        // over a copy of the list, so deleting a window doesn't disturb the iteration.
        for (QWidget* help : QApplication::topLevelWidgets())
            if (const auto* browser = help->findChild<QTextBrowser*>()) {
                // The topic is the part of the browser's address behind the "#", so a page ending
                // in "#contents" gives "help contents". It has to be read before the window is
                // deleted, since the browser is deleted with it. Without the deletion the next
                // call would find the same window again and note its topic once more.
                window->notes.append("help " + browser->source().fragment());
                delete help;
            }
        return window->notes.join(", ").toStdString();
    }

    // Holds the notes that the slots, the flow signal, the dialog timer and start() share. It
    // exists only between SetUp() and TearDown().
    std::unique_ptr<NOTING_WND> window;

private:
    // Answers the modal dialog in front, if there is one; on most ticks there is none and the cast
    // yields null. A prompt is noted by its message and accepted, so that the action goes on
    // behind the question. Another dialog is noted by its title and rejected, so that its settings
    // are not applied.
    void close_dialog() {
        auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
        if (!dialog) return;
        const auto* text = dialog->findChild<QLabel*>("text");
        const bool is_prompt = qobject_cast<MIVQ_PROMPT_DLG*>(dialog);
        // A prompt without a label named "text" falls back to its window title.
        window->notes.append(is_prompt && text ? text->text() : dialog->windowTitle());
        dialog->done(is_prompt ? QDialog::Accepted : QDialog::Rejected);
    }

    QTimer m_closer;
    // Kept because a lambda connected without a context object can only be disconnected through
    // this handle.
    QMetaObject::Connection m_flow;
};

} // namespace

// Runs every row in the same window and project, one after the other, with the notes cleared in
// between.
TEST_F(HOB_MENU_ACTIONS_TEST, EachStartsItsOwn) {
    // Slots and flows are given by name or number, messages by a telling part. The space behind a
    // flow number belongs to the check: "flow 1 " is not found in "flow 11 " or "flow 14 ", while
    // "flow 1" would be. An empty text says that the action must leave no note at all.
    const struct {
        MIVQ_ACTION_ENUM id;
        const char* starts; // part of what is noted
    } cases[] = {
        {MIVQ_NEW_ACTION, "on_new_action"},
        {MIVQ_OPEN_ACTION, "on_open_action"},
        {MIVQ_CLOSE_ACTION, "on_close_action"},
        {MIVQ_NEW_PRJ_WZD_ACTION, "on_new_prj_wiz_action"},
        {MIVQ_OPEN_PROJECT_ACTION, "on_open_project_action"},
        {MIVQ_SAVE_PROJECT_ACTION, "on_save_project_action"},
        {MIVQ_CLOSE_PROJECT_ACTION, "on_close_project_action"},
        {MIVQ_SAVE_ACTION, "on_save_action"},
        {MIVQ_SAVE_AS_ACTION, "on_save_as_action"},
        {MIVQ_SAVE_ALL_ACTION, "save_all_action"},
        {MIVQ_FILE_PROPERTIES_ACTION, "file_properties_action"},
        {MIVQ_CREATE_CLAMP_FILE_ACTION, "Create Clamp File is not"},
        {MIVQ_CREATE_BSDL_FILE_ACTION, "Create Boundary-Scan File is not"},
        {MIVQ_CONVERT_PROGRAMMING_FILES_ACTION, "Convert Programming Files is not"},
        {MIVQ_PAGE_SETUP_ACTION, "on_page_setup_action"},
        {MIVQ_PRINT_PREVIEW_ACTION, "on_print_preview_action"},
        {MIVQ_PRINT_ACTION, "on_print_action"},
        {MIVQ_EXIT_ACTION, "exit_action"},
        {MIVQ_UNDO_ACTION, "on_undo_action"},
        {MIVQ_REDO_ACTION, "on_redo_action"},
        {MIVQ_CUT_ACTION, "on_cut_action"},
        {MIVQ_COPY_ACTION, "on_copy_action"},
        {MIVQ_PASTE_ACTION, "on_paste_action"},
        {MIVQ_DELETE_ACTION, "on_delete_action"},
        {MIVQ_SELECT_ALL_ACTION, "on_select_all_action"},
        {MIVQ_FIND_ACTION, "on_find_action"},
        {MIVQ_FIND_NEXT_ACTION, "on_find_next_action"},
        {MIVQ_REPLACE_ACTION, "on_replace_action"},
        {MIVQ_GOTO_ACTION, "on_goto_action"},
        {MIVQ_PROPERTIES_ACTION, "on_properties_action"},
        {MIVQ_PROJECT_NAVIGATOR_ACTION, "prj_nav_action"},
        {MIVQ_NODE_FINDER_ACTION, "node_finder_action"},
        {MIVQ_TCL_CONSOLE_ACTION, "tcl_console_action"},
        {MIVQ_MSWQ_ACTION, "on_message_window_action"},
        {MIVQ_STATWQ_ACTION, "statwq_action"},
        {MIVQ_CHANGE_MANAGER_ACTION, "ecoq_action"},
        {MIVQ_TMWQ_ACTION, "tmwq_action"},
        {MIVQ_FULLSCREEN_ACTION, "on_fullscreen_action"},
        {MIVQ_DEVICE_ACTION, "Device dialog is not"},
        {MIVQ_TIMING_WIZARD_ACTION, "Timing Wizard is not"},
        {MIVQ_ASEQ_ACTION, "Assignment Editor is not"},
        {MIVQ_PPLQ_ACTION, "Pin Planner is not"},
        {MIVQ_REMOVE_ASSIGNMENTS_ACTION, "Remove Assignments is not"},
        {MIVQ_BACK_ANNOTATE_ASSIGNMENTS_ACTION, "Back-Annotate Assignments is not"},
        {MIVQ_IMPORT_ASSIGNMENTS_ACTION, "Import Assignments is not"},
        {MIVQ_EXPORT_ASSIGNMENTS_ACTION, "Export Assignments is not"},
        {MIVQ_ASSIGNMENT_GROUPS_ACTION, "Assignment Groups is not"},
        {MIVQ_FENDRAL_REGIONS_WINDOW_ACTION, "fendral_regions_action"},
        {MIVQ_DESIGN_PARTITIONS_ACTION, "design_partitions_action"},
        {MIVQ_START_COMPILE_ACTION, "flow 14 "},
        {MIVQ_HIERARCHY_ELABORATION_ACTION, "flow 42 "},
        {MIVQ_ANALYSIS_ELABORATION_ACTION, "flow 2 "},
        {MIVQ_START_MAP_ACTION, "flow 3 "},
        {MIVQ_START_PAR_ACTION, "flow 78 "},
        {MIVQ_START_FITTER_ACTION, "flow 47 "},
        {MIVQ_START_ASSEMBLER_ACTION, "flow 7 "},
        {MIVQ_START_STA_ACTION, "flow 1 "},
        {MIVQ_START_NET_ACTION, "flow 35 "},
        {MIVQ_START_DRC_ACTION, "flow 27 "},
        {MIVQ_POWER_ESTIMATOR_ACTION, "flow 79 "},
        {MIVQ_SSN_ANALYZER_ACTION, ""},
        {MIVQ_START_RECOMPILE_ACTION, "flow 83 "},
        {MIVQ_TREVALIN_ACTION, "flow 94 "},
        {MIVQ_IO_ASSIGNMENT_ANALYSIS_ACTION, "flow 11 "},
        {MIVQ_EARLY_TIMING_ESTIMATE_ACTION, "flow 31 "},
        {MIVQ_CHECK_NETLIST_ACTION, "Check Netlist is not"},
        {MIVQ_EQUATION_WRITER_ACTION, "flow 111 map"},
        {MIVQ_EQUATION_WRITER_FIT_ACTION, "flow 111 cmp"},
        {MIVQ_TBT_WRITER_ACTION, "flow 54 "},
        {MIVQ_EDA_SYNTHESIS_ACTION, "flow 40 "},
        {MIVQ_EDA_RESYNTHESIS_ACTION, "do you want to continue?, flow 37 "},
        {MIVQ_UPDATE_MIF_ACTION, "flow 110 "},
        {MIVQ_DYNAMIC_SYNTHESIS_REPORT_ACTION, "Dynamic Synthesis Report is not"},
        {MIVQ_PTWQ_ACTION, "Joulerin is not"},
        {MIVQ_ROPQ_ACTION, ""},
        {MIVQ_SIMULATION_LIBRARY_COMPILER_ACTION, "Simulation Library Compiler is not"},
        {MIVQ_EDA_TIMING_ANALYSIS_ACTION, "no EDA timing analysis tool"},
        {MIVQ_FLOW_MANAGER_ACTION, "Flow Manager is not"},
        {MIVQ_TAWQ_ACTION, "Timing Analyzer is not"},
        {MIVQ_OAWQ_RESOURCE_ACTION, "Resource Advisor is not"},
        {MIVQ_OAWQ_TIMING_ACTION, "Timing Advisor is not"},
        {MIVQ_OAWQ_POWER_ACTION, "Power Advisor is not"},
        {MIVQ_OAWQ_INCREMENTAL_ACTION, "Incremental Compilation Advisor is not"},
        {MIVQ_IP_ADVISOR_ACTION, "IP Advisor is not"},
        {MIVQ_COMPILE_TIME_ADVISOR_ACTION, "Compilation Time Advisor is not"},
        {MIVQ_PIN_ADVISOR_ACTION, "Pin Advisor is not"},
        {MIVQ_SSN_ADVISOR_ACTION, "SSN Advisor is not"},
        {MIVQ_TRELK_ADVISOR_ACTION, "Trelk Advisor is not"},
        {MIVQ_DUNMOLD_ADVISOR_ACTION, "Dunmold Advisor is not"},
        {MIVQ_ACVQ_ACTION, "Chip Planner is not"},
        {MIVQ_LFPQ_ACTION, ""},
        {MIVQ_EQUATION_VIEWER_ACTION, "Equation Viewer is not"},
        {MIVQ_CLASSIC_RTL_VIEWER_ACTION, "Classic RTL Viewer is not"},
        {MIVQ_CLASSIC_TECH_MAP_ACTION, "Classic Technology Map Viewer - Post-Mapping is not"},
        {MIVQ_CLASSIC_TECH_FIT_ACTION, "Classic Technology Map Viewer - Post-Fitting is not"},
        {MIVQ_RSMQ_ACTION, "Classic State Machine Viewer is not"},
        {MIVQ_NUIQ_NVL_ACTION, "RTL Viewer is not"},
        {MIVQ_NUIQ_TECH_MAP_ACTION, "Technology Map Viewer - Post-Mapping is not"},
        {MIVQ_NUIQ_TECH_FIT_ACTION, "Technology Map Viewer - Post-Fitting is not"},
        {MIVQ_NSM_VIEWER_ACTION, "State Machine Viewer is not"},
        {MIVQ_REDQ_ACTION, "In-System Memory Editor is not"},
        {MIVQ_ZEVQ_ACTION, "Trigger Controller Editor is not"},
        {MIVQ_BNLQ_ACTION, "Sources and Probes Editor is not"},
        {MIVQ_TREVALIN_DLG_ACTION, "Trevalin is not"},
        {MIVQ_JIVWQ_ACTION, "Programmer is not"},
        {MIVQ_JIVTQ_ACTION, "JTAG Tool is not"},
        {MIVQ_FIDQ_ACTION, "Fault Injection Debugger is not"},
        {MIVQ_SYSTEM_CONSOLE_ACTION, "System Console is not"},
        {MIVQ_TRANSCEIVER_TOOLKIT_ACTION, "Transceiver Toolkit is not"},
        {MIVQ_BUS_ANALYZER_ACTION, "Bus Analyzer is not"},
        {MIVQ_EXTERNAL_MEMORY_ACTION, "External Memory Interface Toolkit is not"},
        {MIVQ_AWVQ_ACTION, "Analog Waveform Viewer is not"},
        {MIVQ_GALLOWIN_PLUGIN_MANAGER_ACTION, "Gallowin Plug-In Manager is not"},
        {MIVQ_VORIN_ACTION, "Cannot find the Vorin II"},
        {MIVQ_ZEPHLON_ACTION, "Zephlon is not"},
        {MIVQ_INTERACTIVE_FITTER_ACTION, "Interactive Fitter is not"},
        {MIVQ_RUN_TCL_SCRIPT_ACTION, "Run Tcl Script"},
        {MIVQ_WAVEFORM_CONVERSION_ACTION, "Waveform Conversion is not"},
        {MIVQ_CUSTOMIZE_ACTION, "Customize is not"},
        {MIVQ_OPTIONS_ACTION, "Options"},
        {MIVQ_LAUNCH_DEV_INSTALL_ACTION, ""},
        {MIVQ_KETTRIC_HELP_ACTION, "help contents"},
        {MIVQ_HELP_MESSAGES_ACTION, "help messages"},
        {MIVQ_HELP_DEVICES_ACTION, "help devices"},
        {MIVQ_HELP_EDA_ACTION, "help eda"},
        {MIVQ_TUTORIAL_ACTION, "help tutorial"},
        {MIVQ_WHATS_NEW_ACTION, "help whats_new"},
        {MIVQ_PDF_VHDL_ACTION, "tutorial_kettricii_intro_vhdl.pdf"},
        {MIVQ_PDF_VERILOG_ACTION, "tutorial_kettricii_intro_verilog.pdf"},
        {MIVQ_START_SCREEN_ACTION, "Start Screen is not"},
        {MIVQ_TIPS_TRICKS_ACTION, "Tips and Tricks is not"},
        {MIVQ_RELEASE_NOTES_ACTION, "release notes"},
        {MIVQ_CONTACT_ACTION, "contacts"},
        {MIVQ_FEEDBACK_ACTION, "feedback_action"},
        {MIVQ_ABOUT_ACTION, "Kettric II"},
        {MIVQ_WEB_SUITE_HOME_ACTION, "Kettric II home page"},
        {MIVQ_WEB_DOWNLOAD_ACTION, "download page"},
        {MIVQ_WEB_NOTIFICATION_CENTER_ACTION, "notification center"},
        {MIVQ_WEB_PCB_FOOTPRINTS_ACTION, "PCB footprints"},
        {MIVQ_WEB_TRAINING_ACTION, "training page"},
        {MIVQ_WEB_SERVICE_REQUEST_ACTION, "service request"},
        {MIVQ_WEB_SOFTWARE_SUPPORT_ACTION, "software support"},
        {MIVQ_WEB_TROUBLESHOOTER_ACTION, "troubleshooter"},
        {MIVQ_WEB_SYSTEM_BUILDER_ACTION, "system builder"},
        {MIVQ_WEB_IP_STORE_ACTION, "IP store"},
        {MIVQ_WEB_CORPORATE_HOME_ACTION, "Vandrel home page"},
        {MIVQ_WEB_NEWS_ACTION, "news page"},
        {MIVQ_WEB_HANDBOOK_ACTION, "handbook"},
        {MIVQ_WEB_ONLINE_DEMO_ACTION, "online demonstrations"},
    };
    for (const auto& [id, starts] : cases) {
        const std::string started = start(id);
        EXPECT_THAT(started, testing::HasSubstr(starts)) << id;
        // An empty text is part of any string, so the check above passes for such rows whatever
        // happened. This one demands that nothing was noted exactly where the table has an empty
        // text.
        EXPECT_EQ(started.empty(), !*starts) << id << ": " << started;
    }
}

// Follows the target of the netlist through its cases: no family set, the default path, a file
// already there, and a path set in the project. Whole strings are compared after the first step,
// so an unexpected question would fail the test.
TEST_F(HOB_MENU_ACTIONS_TEST, NetlistGoesWhereTheProjectSays) {
    EXPECT_THAT(start(MIVQ_XNR_WRITER_ACTION), testing::HasSubstr("not supported for the specified device"));
    set(ZEB_VARIABLE_FAMILY, "ZK20");
    const std::string file = directory.filePath("atom_netlists/one.ntl").toStdString();
    EXPECT_EQ(start(MIVQ_XNR_WRITER_ACTION), "flow 112 " + file);
    // An ofstream creates no directories, so without this step the file would not come into being
    // and the overwrite question would not appear.
    ASSERT_TRUE(directory.mkpath("atom_netlists"));
    // The temporary stream is closed at the end of the statement, so the file is complete before
    // the action looks for it.
    std::ofstream(file) << "netlist";
    EXPECT_EQ(start(MIVQ_XNR_WRITER_ACTION),
              "File \"" + file + "\" already exists. Do you want to overwrite it?, flow 112 " + file);
    set(ZEB_VARIABLE_NETLIST_FILE, "/w/a.ntl");
    // The path from the project replaces the default one, and the file in atom_netlists no longer
    // raises a question.
    EXPECT_EQ(start(MIVQ_XNR_WRITER_ACTION), "flow 112 /w/a.ntl");
}

TEST_F(HOB_MENU_ACTIONS_TEST, StopAsksUnlessTheUserWantsNoQuestion) {
    EXPECT_EQ(start(MIVQ_STOP_ACTION), "Do you want to stop the current process?");
    // start() has switched the action on before the trigger, so finding it off here means that the
    // accepted stop did that.
    EXPECT_FALSE(window->find_action(MIVQ_STOP_ACTION)->isEnabled());
    // The flag is static and outlives the test, so it is set back right after the one call that
    // needs it.
    MSG_DISPLAY::m_no_msg_box = true;
    EXPECT_EQ(start(MIVQ_STOP_ACTION), "");
    MSG_DISPLAY::m_no_msg_box = false;
    EXPECT_FALSE(window->find_action(MIVQ_STOP_ACTION)->isEnabled()) << "a script can't answer";
    // Now boxes are allowed again and only the user's setting suppresses the question. The
    // settings are deleted at the end so that later tests find the question switched on.
    CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).set_value(CFGQ_HOB_CONFIRM_BEFORE_STOP_TASK, false);
    EXPECT_EQ(start(MIVQ_STOP_ACTION), "");
    CFGQ_REGISTRY::delete_current_settings();
}

TEST_F(HOB_MENU_ACTIONS_TEST, ProjectIsOpenAgainWhenNoProgramTookItOver) {
    ASSERT_EQ(PROJ_PROJECT::get_current()->add_revision("two"), PROJ_SUCCESS);
    // Moves the working directory away, so that opening the project again can't depend on it.
    QDir::setCurrent("/");
    EXPECT_EQ(start(MIVQ_LAUNCH_SCX_ACTION), "Can't launch Scoutrel") << "nothing is closed for that";
    // With a file of this name beside the module the action gets as far as its question. The timer
    // accepts it, the launch fails, and both texts are noted in that order.
    QFile program(QString::fromStdString(gen_get_module_path() + "kettric_sh"));
    ASSERT_TRUE(program.open(QFile::WriteOnly)); // which cannot be run
    EXPECT_EQ(start(MIVQ_LAUNCH_SCX_ACTION),
              "Close Kettric II software and open this project in Scoutrel?, Can't launch Scoutrel");
    program.remove();
    // A missing project must end the test here, as the next line goes through the pointer.
    ASSERT_NE(PROJ_PROJECT::get_current(), nullptr);
    EXPECT_EQ(PROJ_PROJECT::get_current()->get_revision(), "one");
}
