/*
 * Runs Tcl commands against open analyzer windows and compares the answers: an empty string for
 * success, a text that begins with an exclamation mark for an error. The effect is then read from
 * the manager, the tabs or the disk. Commands go to the window in use or, when nodes are added or
 * located, to one that shows the given file. Changes leave undo steps, and the tests walk these
 * back and forth to see what a command did.
 */
#include "tcl_command_test.h"

#include <hob_messages.h>
#include <QLineEdit>
#include <QPrinter>
#include <QTest>
#include <view/breq_view.h>

using BREQ_COMMANDS_TEST = TCL_COMMAND_TEST;

TEST_F(BREQ_COMMANDS_TEST, TakeNodesForTheWindowsOfAFile) {
    const std::string file = path("crossing.wdk").toStdString();
    // Joins the names of the rows in order, with the bits of a bus as rows of their own: adding
    // count gives five.
    const auto names = [this] {
        std::string text;
        for (int row = 0; row < manager()->get_node_count(); ++row) {
            QString name;
            manager()->get_node(row, nullptr, &name, nullptr, nullptr, nullptr, nullptr, nullptr, 0, nullptr);
            text += name.toStdString() + ' ';
        }
        return text;
    };
    const std::string before = names();
    // Tcl puts the value of name in without reading it again, so a node called a [exit] $b arrives
    // as it is and ends nothing.
    run("proc add {file name} {breq_add_node -filename $file -nodename $name}");
    // The path with ./ is another spelling of the same file and has to find the same window. An
    // empty name adds no row and brings no error.
    check({
        {"add " + file + " count", ""},
        {"add " + file + " count", "! ERROR: Can't add node: count: it is there already"},
        {"add " + path("./crossing.wdk").toStdString() + " {a [exit] $b}", ""},
        {"add " + file + " {}", ""},
        {"add other.wdk x", "! ERROR: No window shows this file: other.wdk"},
        {"add {} x", "! ERROR: No window shows this file: "},
        {"add {new wendrak ii file} x", "! ERROR: No window shows this file: new wendrak ii file"},
    });
    // The lock refuses the node; it is lifted again before the undo steps below.
    manager()->set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, false);
    check({{"add " + file + " x", "! ERROR: Can't add node: x: the signals can't be changed now"}});
    manager()->set_lock_mode(BREQ_LOCK_NONE, false);
    EXPECT_EQ(names(), before + "count count[3] count[2] count[1] count[0] a [exit] $b ");
    // Refused and empty requests left no step, so the first undo takes back the last node and the
    // second the bus count.
    run("breq_undo_view");
    EXPECT_EQ(names(), before + "count count[3] count[2] count[1] count[0] ");
    run("breq_undo_view");
    EXPECT_EQ(names(), before);
    run("breq_redo_view");
    EXPECT_EQ(names(), before + "count count[3] count[2] count[1] count[0] ");
    run("breq_undo_view");

    // A location is a file, then objects with a type, a name and a number. The node without a name
    // is passed over, and sum and x become two undo steps.
    check({
        {"breq_do_locate -schema {" + file + " {node sum 1} {node {} 1} {node x 2}}", ""},
        {"breq_do_locate -schema {other.wdk {node y 2}}", "! ERROR: No window shows this file: other.wdk"},
        {"breq_do_locate -schema \\{", "! ERROR: Illegal location."},
        {"breq_do_locate -schema {}",
         "! A location needs at least its source file.\nERROR: Illegal location."},
        {"breq_do_locate -schema {a.wdk nonsense}",
         "! Illegal object in a location: nonsense\nERROR: Illegal location."},
    });
    EXPECT_EQ(names(), before + "sum x ");
    run("breq_undo_view");
    EXPECT_EQ(names(), before + "sum ");
}

TEST_F(BREQ_COMMANDS_TEST, WorkOnTheWindowInUse) {
    QFile::copy(path("crossing.wdk"), path("copy.wdk"));
    const QPointer first = window;
    const QPointer second = open(true, "copy.wdk");
    const auto get_depths = [&] {
        QString depths[2];
        first->get_tx_manager()->get_sample_depth(&depths[0], -1);
        second->get_tx_manager()->get_sample_depth(&depths[1], -1);
        return (depths[0] + ' ' + depths[1]).toStdString();
    };
    // Both windows get a step from 128 to 256, so the depths show which of them an undo or redo
    // reached.
    for (BREQ_FRAME_WND* each : {first.get(), second.get()})
        each->get_tx_manager()->set_sample_depth("256");
    check({{"breq_undo_view", ""}});
    EXPECT_EQ(get_depths(), "256 128") << "the window that was opened last";
    QLineEdit console(main); // where commands are typed
    console.show();
    const auto type = [&](const char* command) {
        // A click there activates the main window, which gives the focus to its tool first.
        main->activateWindow();
        settle();
        QTest::mouseClick(&console, Qt::LeftButton);
        EXPECT_TRUE(console.hasFocus());
        check({{command, ""}});
    };
    first->activate_window();
    settle();
    type("breq_undo_view");
    EXPECT_EQ(get_depths(), "128 128");
    // Focus in the first window doesn't count any more once the second is activated.
    first->get_layout_widget()->get_view()->setFocus();
    second->activate_window();
    settle();
    type("breq_redo_view");
    EXPECT_EQ(get_depths(), "128 256") << "only the main window was activated, not the analyzer in it";
    main->activateWindow();
    settle();
    // A click into its view makes the first window the one in use again.
    QTest::mouseClick(first->get_layout_widget()->get_view(), Qt::LeftButton);
    type("breq_redo_view");
    EXPECT_EQ(get_depths(), "256 256");

    // The user closes a window while a script waits: one of another tool, then the script's own.
    QTimer::singleShot(0, add_tool(true, MIV_CLSID_PIN_PLANNER_DOC), &HOB_FRAME_WND::on_close_action);
    // The timer waits for events, which update in the script handles; after 5 merely sleeps. The
    // other tool closes in the middle of the script, and the undo still reaches the first window.
    check({{"after 5; update; breq_undo_view", ""}});
    EXPECT_EQ(get_depths(), "128 256");
    QTimer::singleShot(0, first, &HOB_FRAME_WND::on_close_action);
    // The script fails rather than going on in the second window, which is still open.
    check({{"after 5; update; breq_undo_view", "! ERROR: The window that the script worked in was closed."}});

    second->parentWidget()->close();
    // Asked before and after settle(), as the closed window may still exist until pending events
    // have run.
    check({{"breq_undo_view", "! ERROR: No window of the analyzer is open."}});
    settle();
    check({{"breq_undo_view", "! ERROR: No window of the analyzer is open."}});
}

TEST_F(BREQ_COMMANDS_TEST, TellWhenAnInstanceCannotDoIt) {
    const std::string state = "ERROR: Specify one of these types: Continuous, Conditional, Start/Stop, "
                              "Transitional, State-based, Input port";
    // The types are matched with their case. Levels depend on the state of the instance: 0 is
    // refused until the storage qualifier is Conditional; then 0 and 3 are accepted, but 4, 13 and
    // -1 are not.
    check({
        {"breq_set_storage_qualifier -type conditional", "! " + state},
        {"breq_set_storage_qualifier", "! " + state},
        {"breq_set_storage_qualifier -type State-based",
         "! ERROR: This type is not available now: State-based\nERROR: The state-based storage qualifier is "
         "only available when using the state-based trigger flow control."},
        {"breq_switch_to_advanced_view -combobox_type 0", "! ERROR: The trigger has no such level."},
        {"breq_set_storage_qualifier -type Conditional", ""},
        {"breq_switch_to_advanced_view -combobox_type 0", ""},
        {"breq_switch_to_advanced_view -combobox_type 3", ""},
        {"breq_switch_to_advanced_view -combobox_type 4", "! ERROR: The trigger has no such level."},
        {"breq_switch_to_advanced_view -combobox_type 13", "! ERROR: The trigger has no such level."},
        {"breq_switch_to_advanced_view -combobox_type -1", "! ERROR: The trigger has no such level."},
        {"breq_set_active -signal_set_name none", "! ERROR: There is nothing of that name: none"},
        {"breq_show_list_view -filename list.txt",
         "! ERROR: Cannot create List File: there is no captured data"},
    });
    settle();
    EXPECT_EQ(tabs(), "Data, Setup, Storage Qualifier, [Advanced Trigger 1]");
    auto* const pages = window->get_layout_widget()->get_data_setup_tab_widget(-1);
    const int setup = pages->currentIndex();
    pages->setCurrentIndex(BREQ_WINDOW::TAB_DATA);
    settle();
    check({{"breq_delete_all_node_in_view", "! ERROR: Signals are deleted on the Setup tab."}});
    pages->setCurrentIndex(setup);
    settle();
    check({{"breq_delete_all_node_in_view", ""}});
    EXPECT_EQ(manager()->get_node_count(), 0);
    // The two undo steps bring back the six signals and take away the Advanced Trigger tab; the
    // storage qualifier, set earlier, stays.
    check({{"breq_undo_view", ""}, {"breq_undo_view", ""}, {"breq_check_locate_enable", ""}});
    settle();
    EXPECT_EQ(manager()->get_node_count(), 6);
    EXPECT_EQ(tabs(), "Data, [Setup], Storage Qualifier");

    const std::string names = std::string("-signal_set_name ") + manager()->get_signal_set() +
                              " -trigger_name " + manager()->get_trigger();
    check({{"breq_set_active " + names, ""}, {"breq_set_active", ""}});
    EXPECT_TRUE(manager()->remove_instance(0));
    for (const char* command : {"breq_undo_view", "breq_delete_all_node_in_view", "breq_set_active",
                                "breq_set_storage_qualifier -type Conditional", "breq_show_list_view"})
        EXPECT_EQ(run(command), "! ERROR: The session has no analyzer instance.") << command;
    // The file is looked up before the instance: an unknown one is reported as such even now.
    check({{"breq_add_node -nodename x -filename " + path("crossing.wdk").toStdString(),
            "! ERROR: Can't add node: x: the session has no analyzer instance"},
           {"breq_add_node -nodename x -filename none.wdk", "! ERROR: No window shows this file: none.wdk"},
           {"breq_check_locate_enable", ""}});
}

TEST_F(BREQ_COMMANDS_TEST, OpenAndPrintFiles) {
    QFile::copy(path("crossing.wdk"), path("copy.wdk"));
    const std::string file = path("copy.wdk").toStdString();
    const std::unique_ptr<MSG_YNC> question(hob_msg_ynchob_save_file(""));
    manager()->set_sample_depth("256");
    // The changed depth leaves the session unsaved, and cancelling the question about it stops the
    // opening.
    messages.answers = {{question->get_id(), MSG_PROMPT::MSG_VALUE_CANCEL}};
    check({
        {"breq_open_file -filename none.wdk", "! ERROR: Can't find file none.wdk"},
        {"breq_open_file -filename {}", "! ERROR: Can't find file "},
        {"breq_open_file -filename " + file, "! ERROR: The open session still runs or is not saved."},
    });
    EXPECT_TRUE(window->isWindowModified());
    // Once saved, the session can be replaced in the same window.
    EXPECT_TRUE(window->save_file(path("crossing.wdk")));
    // The command prints to copy.pdf, named after the session, and has to leave the user's own
    // file name in the printer.
    window->get_printer()->setOutputFileName("mine.pdf");
    check({{"breq_open_file -filename " + file, ""}, {"breq_on_print_file", ""}});
    EXPECT_EQ(window->get_qstring_filepath().toStdString(), file);
    EXPECT_TRUE(QFile::exists(path("copy.pdf")));
    EXPECT_EQ(window->get_printer()->outputFileName(), "mine.pdf");

    QFile::remove(path("copy.pdf"));
    // A folder of that name keeps the file from being created. The check below compares just the
    // beginning of the message.
    EXPECT_TRUE(QDir().mkdir(path("copy.pdf")));
    EXPECT_EQ(run("breq_on_print_file").find("! ERROR: Can't create file: "), 0u);
}
