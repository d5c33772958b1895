/*
 * Runs Tcl commands through the console widget, either typed into "tcl_input" or passed to run(),
 * and reads what "tcl_output" shows. Tests that run commands create the process-wide interpreter
 * first and delete it at the end. The others look at keys and focus, where input and output have
 * to share the keyboard with each other and with the shortcuts of the main window.
 */
#include <gtest/gtest.h>
#include <mivq_msg_view.h>
#include <mivq_tcl_console.h>
#include <QAction>
#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QMimeData>
#include <QPlainTextEdit>
#include <QScrollBar>
#include <QTest>
#include <QTimer>
#include <zyl_ztcl.h>

TEST(MIVQ_TCL_CONSOLE, ShowsOutputAndResult) {
    Tcl_FindExecutable("test");
    // With this setting line ends leave the channel as two characters; the lines compared below
    // must still be free of the carriage return.
    Tcl_SetChannelOption(nullptr, Tcl_GetStdChannel(TCL_STDOUT), "-translation", "crlf"); // as on a terminal
    Tcl_Interp* interp = ztcl_create_interpreter("test");
    MIVQ_TCL_CONSOLE console;
    auto* input = console.findChild<QPlainTextEdit*>("tcl_input");
    const auto* output = console.findChild<QPlainTextEdit*>("tcl_output");
    const auto enter = [input](const char* text) {
        input->insertPlainText(text);
        QKeyEvent press(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, "\r");
        QCoreApplication::sendEvent(input, &press);
    };
    for (const char* command :
         {"puts one; puts -nonewline tw; flush stdout; puts o; expr 1 + 2", "puts again", "no_such_command"})
        enter(command);
    const QStringList lines = output->toPlainText().split('\n');
    // The first command fills entries 1 to 3: "tw" and "o" come in separate writes with a flush
    // between them, yet must form one line, and the result 3 follows on its own. The output of the
    // second command is entry 5.
    EXPECT_EQ(lines.mid(1, 3), QStringList({"one", "two", "3"}));
    EXPECT_EQ(lines.value(5), "again");
    EXPECT_TRUE(lines.last().contains("no_such_command"));
    // A command goes on for as many lines as it needs.
    enter("if 1 {");
    // The brace is still open, so Return must collect the line instead of running it. Nothing
    // appears until the closing brace completes the command.
    enter("    puts inside");
    EXPECT_FALSE(output->toPlainText().contains("inside"));
    enter("}");
    EXPECT_EQ(output->toPlainText().section('\n', -1), "inside");
    EXPECT_EQ(input->toPlainText(), "");
    // Mime data without any text must paste nothing.
    QGuiApplication::clipboard()->setMimeData(new QMimeData); // empty
    input->paste();
    EXPECT_EQ(input->toPlainText(), "");
    // Evaluated outside the console, so puts has to find a working standard output after the
    // console took it for its own commands.
    EXPECT_EQ(Tcl_Eval(interp, "puts {}"), TCL_OK) << "the output is the program's again";
    ztcl_delete_interpreter();
}

TEST(MIVQ_TCL_CONSOLE, ScrollsToTheResultOfANewCommand) {
    ztcl_create_interpreter("test");
    MIVQ_TCL_CONSOLE console;
    console.show();
    const QScrollBar* scrolled = console.findChild<QPlainTextEdit*>("tcl_output")->verticalScrollBar();
    console.run("for {set i 0} {$i < 100} {incr i} {puts $i}");
    // The scroll bar needs a range, otherwise value and maximum would both be 0 and the checks
    // below would pass without any scrolling.
    EXPECT_GT(scrolled->maximum(), 0);
    for (const char* command : {"no_such_command", "puts 1; puts 2"}) {
        // Back to the top, so that the command itself has to bring the view down, for an error as
        // well as for output.
        console.findChild<QPlainTextEdit*>("tcl_output")->verticalScrollBar()->setValue(0);
        console.run(command);
        EXPECT_EQ(scrolled->value(), scrolled->maximum()) << command;
    }
    ztcl_delete_interpreter();
}

TEST(MIVQ_TCL_CONSOLE, KeepsChangedLinesUntilACommandRuns) {
    ztcl_create_interpreter("test");
    MIVQ_TCL_CONSOLE console;
    auto* input = console.findChild<QPlainTextEdit*>("tcl_input");
    const struct {
        int key;
        const char* typed; // after it
        const char* shown;
    } steps[] = {
        {Qt::Key_Up, "set a 1", "set a 1"}, // nothing ran yet
        {Qt::Key_Return, "set b 2", "set b 2"},
        {Qt::Key_Return, "half", "half"},
        {Qt::Key_Up, "0", "set b 20"},
        {Qt::Key_Up, "", "set a 1"},
        {Qt::Key_Up, "", "set a 1"},
        {Qt::Key_Down, "", "set b 20"},
        {Qt::Key_Down, "", "half"},
        {Qt::Key_Down, "-typed", "half-typed"},
        {Qt::Key_Up, "", "set b 20"},
        {Qt::Key_Return, "", ""},
        {Qt::Key_Up, "", "set b 20"},
        {Qt::Key_Up, "", "set b 2"},
        {Qt::Key_Down, "", "set b 20"},
        {Qt::Key_Down, "", ""},
    };
    // Each step presses the key first and types afterwards. Up turns "set b 2" into the line being
    // edited, and the added 0 makes "set b 20", which survives moving to "set a 1" and back, as
    // does the unfinished "half". Return then runs "set b 20": it joins the history as a new
    // entry, the older one is "set b 2" again, and the unfinished line is gone. Up on the oldest
    // entry and Down on the newest stay where they are.
    for (const auto& [key, typed, shown] : steps) {
        QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier);
        QCoreApplication::sendEvent(input, &press);
        input->insertPlainText(typed);
        EXPECT_EQ(input->toPlainText(), shown);
    }
    ztcl_delete_interpreter();
}

TEST(MIVQ_TCL_CONSOLE, TakesCommandsAfterAClickIntoItsOutput) {
    MIVQ_TCL_CONSOLE console;
    console.show();
    console.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&console));
    QAction paste; // of documents
    // This action claims the same key, so Ctrl+V in the output has to win against a shortcut of
    // the window.
    paste.setShortcut(QKeySequence::Paste);
    console.addAction(&paste);
    auto* output = console.findChild<QPlainTextEdit*>("tcl_output");
    const auto* input = console.findChild<QPlainTextEdit*>("tcl_input");
    QGuiApplication::clipboard()->setText("uts 1");
    const struct {
        Qt::Key key;
        Qt::KeyboardModifiers modifiers;
        const char* command; // that stands in the input then
    } cases[] = {{Qt::Key_C, Qt::ControlModifier, ""},
                 {Qt::Key_Space, {}, ""},
                 {Qt::Key_P, {}, "p"},
                 {Qt::Key_V, Qt::ControlModifier, "puts 1"}};
    // The input is kept between the cases: P puts "p" there, and the paste adds "uts 1" to make
    // "puts 1". Copying and the space bar belong to the output and must not move the focus.
    for (const auto& [key, modifiers, command] : cases) {
        output->setFocus();
        QTest::keyClick(output, key, modifiers);
        EXPECT_EQ(input->toPlainText(), command);
        EXPECT_EQ(input->hasFocus(), *command != 0) << key;
    }
}

// The main window has the same keys for documents.
TEST(MIVQ_TCL_CONSOLE, OutputAndMessagesAreSelectedAndCopiedByKey) {
    MIVQ_TCL_CONSOLE console;
    MIVQ_MSG_VIEW messages;
    for (QWidget* widget : {static_cast<QWidget*>(console.findChild<QPlainTextEdit*>("tcl_output")),
                            static_cast<QWidget*>(&messages)})
        for (const auto& [key, is_taken] :
             {std::pair(Qt::Key_A, true), {Qt::Key_C, true}, {Qt::Key_Z, false}}) {
            // Qt sends this event before it looks for shortcuts. A widget that accepts it gets the
            // key itself; otherwise the shortcut runs.
            QKeyEvent request(QEvent::ShortcutOverride, key, Qt::ControlModifier);
            // Events start out accepted, so without this an untouched one would look taken.
            request.ignore();
            QCoreApplication::sendEvent(widget, &request);
            EXPECT_EQ(request.isAccepted(), is_taken) << widget->metaObject()->className() << key;
        }
}

TEST(MIVQ_TCL_CONSOLE, ScriptsWithoutAnEndEndWithTheProgram) {
    ztcl_create_interpreter("test");
    MIVQ_TCL_CONSOLE console;
    // Emits the signal of the closing program while the script below is still running.
    QTimer::singleShot(10, [] { QMetaObject::invokeMethod(qApp, "lastWindowClosed"); });
    // The catch swallows ordinary errors from update, so the loop ends only if the script is
    // stopped in a way that catch cannot hold.
    EXPECT_EQ(console.run("while 1 {catch update}"), TCL_ERROR);
    // The stop must not stick to the interpreter: the next command runs as usual.
    EXPECT_EQ(console.run("expr 1"), TCL_OK);
    ztcl_delete_interpreter();
}
