/*
 * Sends locations to the program's tools, by the Tcl command "locate" and by C++ functions that
 * reach the same procedures, and checks which tool got what. The fixture replaces the procedures
 * of four tools: each notes its prefix in the global variable "located" and gives back its
 * arguments. A test thus reads the location from the answer and the tool from "located", which
 * keeps its value until the next successful call. Where a command names no tool a dialog may ask,
 * and a timer queued beforehand answers it.
 */
#include "../tcl_test.h"

#include <hob_locate.h>
#include <kyo_flow.h>
#include <mivq_locate_menu.h>
#include <QRadioButton>
#include <zyl_cfg_ini.h>
#include <zyl_tst.h>

namespace {

// Tools whose locate commands give back what they get.
class HOB_LOCATE_TEST : public TCL_TEST {
protected:
    // The base class comes first, as the procedures need its interpreter. "return $args" gives
    // back a Tcl list, so braces that a word doesn't need are gone from the answer: {a.wdk}
    // returns as a.wdk.
    void SetUp() override {
        TCL_TEST::SetUp();
        for (const char* tool : {"aseq", "pplq", "ruiq_fit", "breq"})
            run(std::string("proc ") + tool + "_do_locate args { global located; set located " + tool +
                "; return $args }");
    }

    // Answers the dialog that asks for the tool.
    void choose(const char* radio) {
        // Queued before the command, because the dialog blocks in its own event loop and can be
        // answered only from there. Without a modal dialog nothing is counted, so "asked" also
        // shows that nobody was asked. If the button isn't found, the dialog is rejected.
        QTimer::singleShot(0, qApp, [this, radio] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            if (!dialog) return;
            ++asked;
            EXPECT_EQ(dialog->windowTitle(), "Select Locate Target");
            auto* button = dialog->findChild<QRadioButton*>(radio);
            if (button) button->click();
            button ? dialog->accept() : dialog->reject();
        });
    }

    // A tool's window is either inside the main window or detached from it, so both kinds are
    // added up.
    int get_window_count() const {
        return main->get_mdi_area()->subWindowList().size() + main->get_detached_list()->size();
    }
};

} // namespace

TEST_F(HOB_LOCATE_TEST, NobodyIsAskedForTheToolWithoutADisplay) {
    if (QGuiApplication::platformName() != "offscreen") GTEST_SKIP() << "there is a display";
    // Ready to answer all the same: a dialog that did come up would be counted.
    choose("m_assignment_editor_radio");
    check({{"locate -keep_focus -schema a", "! "}});
    EXPECT_EQ(asked, 0);
}

TEST_F(HOB_LOCATE_TEST, ToolGetsTheLocationAsItIs) {
    // The first schema is the text {[exit, which is no valid list and would run a command if it
    // were evaluated once more; it has to arrive unchanged. The target wendrakii is stricter: it
    // refuses a lone brace, and names the x in {a.wdk x} as no object.
    check({
        {"locate -keep_focus -target pin_planner -schema \\{\\[exit", "-schema \\{\\[exit"},
        {"set located", "pplq"},
        {"locate -keep_focus -tool {assignment editor} -schema {a.v {node x 1}}", "-schema {a.v {node x 1}}"},
        {"set located", "aseq"},
        {"locate -keep_focus -target technology_map_viewer -schema a", "-schema a"},
        {"set located", "ruiq_fit"},
        {"locate -keep_focus -target wendrakii -schema {a.wdk}", "-schema a.wdk"},
        {"locate -keep_focus -target wendrakii -schema \\{", "! "},
        {"locate -keep_focus -target wendrakii -schema {a.wdk x}", "! Illegal object in a location: x"},
        {"locate -target critical_path_settings -schema a", "! "},
        {"locate -tool none -schema a", "! "},
        {"locate -tool {Text Editor} -schema a", "! "}, // shows no locations
        {"locate -target design_file -schema a.v", "! "},
    });
    // No row opened a window, and the failed ones have not left the program in the state of
    // locating.
    EXPECT_EQ(get_window_count(), 0);
    EXPECT_FALSE(hob_is_locating());
}

TEST_F(HOB_LOCATE_TEST, UserChoosesTheToolWhereNobodyElseDoes) {
    // In this mode the dialog comes up even where there is no display. The mode is global, so it
    // is switched off again at the end.
    tst_set_regtest_mode(true);
    choose("");
    check({{"locate -schema a", "! "}});
    choose("m_pin_planner_radio");
    check({{"locate -keep_focus -schema a", "-schema a"}, {"set located", "pplq"}});
    choose("m_design_file_radio");
    check({{"locate -keep_focus -file x.wdk -schema a", "-schema a"}, {"set located", "breq"}});
    EXPECT_EQ(asked, 3);
    tst_set_regtest_mode(false);
}

TEST_F(HOB_LOCATE_TEST, OpensTheToolFirst) {
    // A tool that no menu starts, as its library stays in memory.
    install_tool("pov_rpeq");
    // Answers whether the tool's window is open at the moment the location arrives, so "True"
    // shows that it was opened before. The second call has to find the same window, hence one
    // window after two calls.
    run("proc rpeq_do_locate args { return [hob_is_frame_open {Resource Property Editor}] }");
    check({{"locate -target resource_property_editor -schema a", "True"},
           {"locate -target resource_property_editor -schema a", "True"}});
    EXPECT_EQ(get_window_count(), 1);
}

// Sessions without a file go by a name that no file has.
TEST_F(HOB_LOCATE_TEST, UnsavedSessionKeepsItsWindow) {
    // Of the three windows only the last is marked as saved, and it is the active one. No new
    // window may open, and the active one afterwards is neither the saved nor the first, so it is
    // the second: the latest session without a file, though it has a path.
    TEST_WND* first = add_tool(false);
    add_tool(false)->set_filepath(FIO_PATH("/a.wdk"));
    TEST_WND* saved = add_tool(false);
    saved->set_untitled(false);
    saved->set_filepath(FIO_PATH("/b.wdk"));
    ASSERT_EQ(main->get_active_window(), saved);
    check({{"locate -target wendrakii -schema {{new wendrak ii file}}", "-schema {{new wendrak ii file}}"}});
    EXPECT_EQ(get_window_count(), 3);
    EXPECT_NE(main->get_active_window(), saved);
    EXPECT_NE(main->get_active_window(), first);
}

TEST_F(HOB_LOCATE_TEST, ProgramLocatesThroughTheCommand) {
    // The space in the source and the brackets and the brace in the label would break a script
    // that was put together without quoting.
    MSG_GEN_LOCATION_SCHEMA location("a b.v");
    auto* node = new MSG_GEN_LOC_NODE;
    node->set_label("[x] {");
    location.add_object(node);
    EXPECT_TRUE(hob_locate(MIV_CLSID_TECHNOLOGY_MAP_VIEWER_POST_MAP_DOC, &location, true));
    EXPECT_EQ(run("set located"), "ruiq_fit");

    std::string text;
    location.to_tcl_string(text);
    // "lindex" with a list and no index returns the list as it is, so this yields the value that a
    // command would get as its argument, with one level of quoting removed.
    const std::string list = run("lindex " + text + " ");
    const std::unique_ptr<MSG_GEN_LOCATION_SCHEMA> copy(hob_get_schema_from_tcl_string(list.c_str()));
    ASSERT_NE(copy, nullptr);
    EXPECT_STREQ(copy->get_source().c_str(), "a b.v");
    EXPECT_EQ((*copy->get_objects_begin())->get_label(), "[x] {");
    EXPECT_EQ(hob_get_schema_from_tcl_string("{"), nullptr);
    EXPECT_EQ(hob_get_schema_from_tcl_string(""), nullptr);

    // No tool of the suite shows lines of text files here.
    MSG_TEXT_LOCATION_SCHEMA line("a.v", 12);
    EXPECT_FALSE(hob_locate_to_design_file(&line, true));
    // The same number as above, but another file: the extension decides whether a tool takes the
    // location.
    MSG_TEXT_LOCATION_SCHEMA session("a.wdk", 12);
    EXPECT_TRUE(hob_locate_to_design_file(&session, true));
    EXPECT_EQ(run("set located"), "breq");
}

TEST_F(HOB_LOCATE_TEST, NothingIsLocatedDuringAFlow) {
    check({{"project_new design", ""}});
    bool ran = false;
    // Runs while the flow is under way. "ran" guards against a flow that never calls it, as the
    // expectations inside would then pass unseen. The message names just the command: in
    // "create_revision new -set_current" the first space is at 15, which leaves "create_revision".
    const FLOW_WATCHER watcher([&] {
        ran = true;
        MSG_GEN_LOCATION_SCHEMA location("a.v");
        EXPECT_FALSE(hob_locate(MIV_CLSID_PIN_PLANNER_DOC, &location, true));
        for (const std::string script : {"set_current_revision design", "create_revision new -set_current"})
            check({{script, "! ERROR: Can't run Tcl command while a process is in progress: " +
                                script.substr(0, script.find(' ')) +
                                ". To run the command, stop the compilation or simulation; or wait for the "
                                "compilation or simulation to complete."}});
    });
    FLOW_ARGUMENTS arguments;
    arguments.flow = FSTR_FLOW_FITTER;
    flow_execute(&arguments);
    EXPECT_TRUE(ran);
}

TEST_F(HOB_LOCATE_TEST, MenuOffersToolsThatCanShowTheObjects) {
    MIVQ_LOCATE_MENU menu(nullptr, "Locate");
    hob_enable_locate_menu_actions(&menu, MSG_GEN_LOC_OBJ::NODE);
    EXPECT_TRUE(menu.get_locate_in_pin_planner_action()->isEnabled());
    EXPECT_FALSE(menu.get_locate_in_design_file_action()->isEnabled());
    hob_enable_locate_menu_actions(&menu, MSG_GEN_LOC_OBJ::TEXT_LOCATION);
    EXPECT_TRUE(menu.get_locate_in_design_file_action()->isEnabled());
    // Zero stands for no kind of object, and has to disable all four actions even with this
    // setting on. The setting is emptied right after the call, as it would affect later ones.
    cfg_set_value("hob_enable_awvq", "on");
    hob_enable_locate_menu_actions(&menu, 0);
    cfg_set_value("hob_enable_awvq", "");
    for (const QAction* action :
         {menu.get_locate_in_pin_planner_action(), menu.get_locate_in_rtl_viewer_action(),
          menu.get_locate_in_design_file_action(), menu.get_locate_in_analog_waveform_viewer_action()})
        EXPECT_FALSE(action->isEnabled()) << action->text().toStdString();
}

TEST_F(HOB_LOCATE_TEST, SelfHelpSearchesForTheText) {
    install_tool("hlz_hlzq");
    // Keeps its arguments, of which the one at index 1 is the text. It has an open brace and a
    // command in brackets, and must arrive as one word without being run. When the procedure is
    // taken away below, the function answers false.
    run("proc gui_search args { global searched; set searched $args }");
    EXPECT_TRUE(hob_open_self_help("a { [exit]", "-1"));
    EXPECT_EQ(run("lindex $searched 1"), "a { [exit]");
    run("rename gui_search {}");
    EXPECT_FALSE(hob_open_self_help("a", "-1"));
}
