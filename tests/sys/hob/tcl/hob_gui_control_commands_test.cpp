/*
 * Runs Tcl commands that drive the program's windows, menus, processes and events, and compares
 * each answer with the expected text, where a leading "! " marks a failure. Within a test the
 * scripts share one interpreter, so what one script sets or starts is there for the next. As
 * commands run events while they wait, a test queues a timer first and then evaluates a script,
 * and the timer's action falls into the script's pause. Menu actions leave a word in a local
 * variable, which tells whose action was reached.
 */
#include "../tcl_test.h"

#include <hob_file_menu.h>
#include <hob_menu.h>
#include <hob_process.h>
#include <hob_window_use.h>
#include <optional>
#include <QAction>
#include <QComboBox>
#include <QElapsedTimer>
#include <QMenuBar>
#include <QTest>
#include <QTimer>

using HOB_GUI_CONTROL_COMMANDS_TEST = TCL_TEST;

TEST_F(HOB_GUI_CONTROL_COMMANDS_TEST, AnswersOfTheProgram) {
    // Memory and handle counts differ from run to run, so the scripts compare them and answer 1 or
    // 0. The 0 in the second row means that the number of handles is none of 0, 1 and 2. The fifth
    // row counts the matches, so that an editor listed twice would fail.
    check({
        {"expr {[hob_get_mem_usage] > 1000}", "1"},
        {"expr {[hob_get_mem_usage -handles] in {0 1 2}}", "0"},
        {"kettric_info", ""},
        {"expr {{Wendrak II Logic Analyzer} in [kettric_info editors]}", "1"},
        {"llength [lsearch -all -exact [kettric_info editors] {Text Editor}]", "1"},
        {"open_utility_window -editor_name x y",
         "! ERROR: open_utility_window opens nothing yet. Use execute_menu_item."},
        {"hob_force_msg_box", ""},
    });
    EXPECT_FALSE(MSG_DISPLAY::m_no_msg_box);
}

// None of them is part of the suite, which says so.
TEST_F(HOB_GUI_CONTROL_COMMANDS_TEST, DialogsOfOtherTools) {
    // A static flag: it is set here so that the test doesn't depend on what ran before it.
    MSG_DISPLAY::m_no_msg_box = false;
    // The number is how many boxes the command brings up, and it also picks the expected answer:
    // the text about the installation belongs to the cases with a box. "trevalin_add" has none
    // without arguments or with the one argument a, but has one for the list {a b}.
    const std::pair<const char*, int> cases[] = {{"trevalin", 1},
                                                 {"trevalin_add", 0},
                                                 {"trevalin_add -args a", 0},
                                                 {"trevalin_add -args {a b}", 1},
                                                 {"fendral_export", 1},
                                                 {"backannotate", 1},
                                                 {"designpartition_export", 1}};
    for (const auto& [words, boxes] : cases) {
        asked = 0;
        answer(true);
        const std::string result = run(std::string("launch_dialog ") + words);
        EXPECT_EQ(result.ends_with("is not part of this installation."), boxes > 0) << words << result;
        // Whatever is still queued runs here, before the count is compared, so that nothing of
        // this case slips into the count of the next.
        QCoreApplication::processEvents();
        EXPECT_EQ(asked, boxes) << words;
    }
}

// The command "start" has a process run until the next events, and fail with the given reason.
TEST_F(HOB_GUI_CONTROL_COMMANDS_TEST, WaitingForProcesses) {
    // It captures nothing, because Tcl takes a plain function pointer. The process is held by a
    // shared pointer, as it has to outlive this call and the timer needs a function that can be
    // copied.
    const auto start = [](ClientData, Tcl_Interp*, int count, const char* words[]) {
        const auto process = std::make_shared<HOB_PROCESS>();
        const auto end = [process, reason = std::string(count > 1 ? words[1] : "")] {
            if (!reason.empty()) process->fail(reason);
        };
        // On return the local copy of "end" goes, and the timer's copy is the last owner. When it
        // has fired after 10 ms, that copy goes too, and the process with it.
        QTimer::singleShot(10, end);
        return TCL_OK;
    };
    Tcl_CreateCommand(ztcl_get_interpreter(), "start", start, nullptr, nullptr);
    // The rows build on each other, since a failure is kept until a wait reports it. After "start
    // a; start b; start" one wait covers all three processes and gives the two reasons, a line
    // each; the next wait is empty, as they have been handed over. A plain "after 20" sleeps
    // without running events, so the 10 ms timer of "start c" is due by then, but fires only when
    // a later command runs events.
    check({
        {"is_process_running", "False"},
        {"start; is_process_running", "True"},
        {"wait_for_process", ""},
        {"is_process_running", "False"},
        {"start a; start b; start; wait_for_process", "! ERROR: a\nb"},
        {"wait_for_process", ""},
        // A script that runs meanwhile may wait, too.
        {"start; after 1 {wait_for_process; set waited 1}; wait_for_process; set waited", "1"},
        // Opening a window waits for no process, and leaves the failure to who does.
        {"start c; after 20; catch {hob_open_editor none}", "1"},
        {"wait_for_process", "! ERROR: c"},
    });
    // This process fails outside of any script and is gone at the end of the statement. The next
    // script must not get its failure.
    HOB_PROCESS().fail("a user has seen it");
    check({{"wait_for_process", ""}});
    // Each script has its own failures and its own window, whatever the user does while it waits.
    std::string used;
    HOB_FRAME_WND* other = nullptr;
    // A script starts in the window that was used last, so "own" is added second. The first one is
    // kept for the part of the user.
    for (const char* name : {"other", "own"}) {
        TEST_WND* tool = add_tool(true);
        if (!other) other = tool;
        QObject::connect(tool->menuBar()->addMenu("Test")->addAction("&Go"), &QAction::triggered,
                         [&used, name] { used += std::string(name) + ' '; });
    }
    // The process d fails within this script, as "update" runs its timer, and nobody waits for it.
    // The first wait of the next script has to succeed all the same.
    EXPECT_EQ(ztcl_tcl_eval(ztcl_get_interpreter(), "start d; after 20; update"), TCL_OK);
    std::optional<HOB_PROCESS> repeated; // by the user
    // Fires after 1 ms, inside the wait for a process that takes 10 ms. It makes the other window
    // the last one used and leaves a failed process that exists until the reset below; the waits
    // of the script must end regardless.
    QTimer::singleShot(1, [&] {
        hob_note_window_use(other);
        repeated.emplace().fail("of the user");
    });
    // The first script began before the user changed windows and chooses the item in "own"; the
    // second begins afterwards and chooses it in "other". So "used" grows to "own other ".
    for (const char* script :
         {"start; wait_for_process; wait_for_process; execute_menu_item &Go", "execute_menu_item &Go"})
        EXPECT_EQ(ztcl_tcl_eval(ztcl_get_interpreter(), script), TCL_OK)
            << Tcl_GetStringResult(ztcl_get_interpreter());
    EXPECT_EQ(used, "own other ");
    repeated.reset();
    // Both loops are endless, and only the timer's interrupt ends them. That needs each command to
    // run events, even one that merely asks for a state, or the test would hang. The "catch" in
    // the first loop must not swallow the interrupt, and the check afterwards shows that nothing
    // of it is left for the next script.
    for (const char* script : {"while 1 {start; catch wait_for_process}", "while 1 {is_process_running}"}) {
        QTimer::singleShot(1, ztcl_interrupt);
        EXPECT_EQ(ztcl_tcl_eval(ztcl_get_interpreter(), script), TCL_ERROR);
        EXPECT_STREQ(Tcl_GetStringResult(ztcl_get_interpreter()), "interrupted");
        check({{"wait_for_process", ""}});
    }
}

// However a script pauses, it goes on in its own window, or in one that it raises or works in then.
TEST_F(HOB_GUI_CONTROL_COMMANDS_TEST, TheUserClicksAnotherWindowMeanwhile) {
    std::string used;
    // Both windows get an item with the same text, so the outcome depends solely on the window
    // that the script works in.
    TEST_WND* windows[] = {add_tool(true), add_tool(true)};
    for (TEST_WND* window : windows) {
        const std::string name = window == windows[0] ? "own" : "other";
        window->open_file(QString::fromStdString(path(QString::fromStdString(name))));
        QObject::connect(window->menuBar()->addMenu("Test")->addAction("&Go"), &QAction::triggered,
                         [&used, name] { used = name; });
    }
    (new QComboBox(windows[1]))->setObjectName("keys");
    // Under "catch", so that a failure of this command can't end the script before the menu item
    // is chosen.
    const std::string raise = "catch {hob_open_editor -path " + path("other") + " {Text Editor}}";
    const CASE cases[] = {{"after 5 {set go 1}; vwait go", "own"},
                          {"after 5; update", "own"},
                          {"", "own"}, // "execute_menu_item" runs events itself
                          {"after 5; update; " + raise, "other"},
                          {"after 5; update; hob_combo_box_key_press_event other keys", "other"}};
    for (const auto& [pause, expected] : cases) {
        // The round before ended with a click on the other window, so each one starts from the
        // first again. It settles before the click is queued, which leaves the click to the events
        // of the script.
        windows[0]->activate_window();
        settle();
        QTimer::singleShot(0, windows[1], [&] { QTest::mouseClick(windows[1], Qt::LeftButton); });
        const std::string script = pause + "; execute_menu_item &Go";
        EXPECT_EQ(ztcl_tcl_eval(ztcl_get_interpreter(), script.c_str()), TCL_OK) << script;
        EXPECT_EQ(used, expected) << script;
    }
}

// A script whose window the user has closed acts on no other one until it raises one. What the main window
// does by itself goes on.
TEST_F(HOB_GUI_CONTROL_COMMANDS_TEST, AWindowClosesBesideAScript) {
    const std::string go = "execute_menu_item &Go";
    // Brings its own space and semicolon, to fit between a path and the next command. Inside the
    // braces of "catch" the semicolon does no harm.
    const std::string analyzer = " {Wendrak II Logic Analyzer}; ";
    const std::string close = "hob_close_editor -path " + path("own") + analyzer;
    // "result" is the last word left in "used": the window or item that was reached, or "! " and
    // the failure. Where the user doesn't close the window, the script does so itself, directly or
    // through the dialog of "Ask"; then it goes on in "former" instead of failing.
    const struct {
        std::string script;
        bool is_closed_by_user;
        std::string result;
    } cases[] = {
        {go, true, "! ERROR: The window that the script worked in was closed."},
        {"catch {hob_open_editor -path " + path("former") + analyzer + "}; " + go, true, "former"},
        {"execute_menu_item Main", true, "main"},
        {"execute_menu_item {Start &Compilation}", true,
         "! ERROR: The menu item can't be chosen now: Start &Compilation. No project is open."},
        {close + go, false, "former"},
        {"execute_menu_item Ask; " + go, false, "former"},
    };
    std::string used;
    QMenu* menu = main->menuBar()->addMenu("Test");
    menu->addAction("Main", [&] { used = "main"; });
    menu->addAction("Ask", [&] {
        QDialog dialog; // whose script closes the window
        // The timer fires in the event loop of exec(), so this script closes the window while the
        // outer one is still inside "execute_menu_item Ask".
        QTimer::singleShot(0, &dialog, [&] { hob_get_app()->execute_modal_tcl_script(close.c_str()); });
        dialog.exec();
    });
    for (const auto& [script, is_closed_by_user, result] : cases) {
        TEST_WND* own = nullptr;
        // The pointer ends up at the second window, in which the script starts. "former" stays
        // open beside it, as the one that must not be taken by mistake.
        for (const std::string name : {"former", "own"}) {
            own = add_tool(true);
            own->open_file(QString::fromStdString(path(QString::fromStdString(name))));
            own->menuBar()->addMenu("Test")->addAction("&Go", [&used, name] { used = name; });
        }
        // Falls into the "after 5; update" put before each script, so the window is closed before
        // the script's own commands run.
        if (is_closed_by_user) QTimer::singleShot(0, own, &HOB_FRAME_WND::on_close_action);
        const int status = ztcl_tcl_eval(ztcl_get_interpreter(), ("after 5; update; " + script).c_str());
        if (status != TCL_OK) used = "! " + std::string(Tcl_GetStringResult(ztcl_get_interpreter()));
        EXPECT_EQ(used, result) << script;
        // The next case adds windows for the same two files, so these have to go first.
        main->close_all_windows(FIO_CLSID_NULL);
        settle();
    }
}

TEST_F(HOB_GUI_CONTROL_COMMANDS_TEST, WaitingForAVariable) {
    // The wait ends when the variable is written and, further down, also when it is unset. Where
    // the namespace doesn't exist no trace can be set, so the command fails at once instead of
    // waiting for ever.
    run("after 10 {set v 1; set w 42}");
    check({
        {"hob_ui_vwait ::v", ""},
        {"set v", "1"},
    });
    run("after 10 {unset v}");
    check({
        {"hob_ui_vwait v", ""},
        {"info exists v", "0"},
        {"hob_ui_vwait none::v", "! can't trace \"none::v\": parent namespace doesn't exist"},
    });
}

TEST_F(HOB_GUI_CONTROL_COMMANDS_TEST, EventsRunNowAndThen) {
    int count = 0;
    QTimer timer;
    QObject::connect(&timer, &QTimer::timeout, [&] { ++count; });
    // With an interval of zero the timer is due whenever events run, so the count rises with the
    // calls that really run them.
    timer.start(0);
    run("hob_proc_ui_events");
    // The second call is one too many only when it comes at once, which a busy machine may prevent.
    QElapsedTimer took;
    // A pair of calls counts only if it took less than 30 ms; otherwise it is repeated from zero.
    // The pause of 40 ms before it makes the first call run events, and the second comes too soon:
    // count is 1. After another 40 ms it becomes 2.
    do {
        run("after 40");
        count = 0;
        took.start();
        check({{"hob_proc_ui_events", ""}, {"hob_proc_ui_events", ""}});
    } while (took.elapsed() >= 30);
    EXPECT_EQ(count, 1);
    run("after 40");
    check({{"hob_proc_ui_events", ""}});
    EXPECT_EQ(count, 2);
}

TEST_F(HOB_GUI_CONTROL_COMMANDS_TEST, MenuItemsGoByTheirText) {
    QStringList triggered;
    const auto add = [&](TEST_WND* window, const char* text, const char* name) {
        QAction* action = window->menuBar()->addMenu("Test")->addAction(text);
        QObject::connect(action, &QAction::triggered, [&triggered, name] { triggered.append(name); });
        return action;
    };
    TEST_WND* tool = add_tool(true);
    // The hidden "&Main" comes before the visible one, and the window used last has only a hidden
    // one, so a search that stopped at the first match would fail. "&Both" is in both windows, and
    // the tool added last wins.
    add(main, "&Off", "")->setEnabled(false);
    add(main, "&Both", "main");
    add(main, "&Main", "hidden")->setVisible(false);
    add(main, "&Main", "main");
    add(tool, "&Main", "hidden")->setVisible(false);
    add(tool, "&Both", "tool");
    check({{"execute_menu_item &Main", ""},
           {"execute_menu_item &Both", ""}, // of the window that was used last
           {"execute_menu_item &both",
            "! ERROR: There is no menu item: &both. Specify its whole text, with the \"&\". "
            "Its window must be open."},
           {"execute_menu_item &Off", "! ERROR: The menu item can't be chosen now: &Off."},
           {"execute_menu_item {Start &Compilation}",
            "! ERROR: The menu item can't be chosen now: Start &Compilation. No project is open."}});
    EXPECT_EQ(triggered, QStringList({"main", "tool"}));

    // The item can be chosen, but saving fails, so the command has to report the outcome and not
    // just that the action was triggered.
    QAction* save = tool->get_menu()->get_file_menu()->get_save_action();
    save->setVisible(true);
    save->setEnabled(true);
    tool->can_save = false;
    tool->set_filepath("/x.wdk");
    tool->set_untitled(false);
    check({{"hob_trigger_menu_action MIVQ_SAVE_ACTION", "! ERROR: The file was not saved: /x.wdk"}});
}

TEST_F(HOB_GUI_CONTROL_COMMANDS_TEST, MainWindowMayRefuseToClose) {
    QDialog dialog(main); // would go with it
    // Asks for the closing while exec() still runs. The dialog is a local object and a child of
    // the main window, so deleting that window now would delete the dialog under its own event
    // loop.
    QTimer::singleShot(0, &dialog, [&] {
        check({{"hob_main_close", "! ERROR: The window waits for the answer to a dialog."}});
        dialog.accept();
    });
    dialog.exec();
    EXPECT_TRUE(main && main->isVisible());
    check({{"hob_main_close", ""}});
    // The pointer is tested first, as the window may be deleted already; gone and hidden both
    // count as closed.
    EXPECT_FALSE(main && main->isVisible());
    // It is no window for dialogs any more, even before it is deleted.
    check({{"hob_main_close", "! ERROR: There is no main window."},
           {"execute_menu_item x", "! ERROR: There is no main window."},
           {"hob_dump_workspace -files f", "! ERROR: There is no main window."},
           {"hob_close_editor x", "! ERROR: There is no main window."}});
}
