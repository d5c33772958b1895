#include <gtest/gtest.h>
#include <mivq_tcl_console.h>
#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QMimeData>
#include <QPlainTextEdit>
#include <QTimer>
#include <zyl_ztcl.h>

TEST(MIVQ_TCL_CONSOLE, ShowsOutputAndResult) {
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
    EXPECT_EQ(lines.mid(1, 3), QStringList({"one", "two", "3"}));
    EXPECT_EQ(lines.value(5), "again");
    EXPECT_TRUE(lines.last().contains("no_such_command"));
    // A command goes on for as many lines as it needs.
    enter("if 1 {");
    enter("    puts inside");
    EXPECT_FALSE(output->toPlainText().contains("inside"));
    enter("}");
    EXPECT_EQ(output->toPlainText().section('\n', -1), "inside");
    EXPECT_EQ(input->toPlainText(), "");
    QGuiApplication::clipboard()->setMimeData(new QMimeData); // empty
    input->paste();
    EXPECT_EQ(input->toPlainText(), "");
    EXPECT_EQ(Tcl_Eval(interp, "puts {}"), TCL_OK) << "the output is the program's again";
    ztcl_delete_interpreter();
}

TEST(MIVQ_TCL_CONSOLE, ScriptsWithoutAnEndEndWithTheProgram) {
    ztcl_create_interpreter("test");
    MIVQ_TCL_CONSOLE console;
    QTimer::singleShot(10, [] { QMetaObject::invokeMethod(qApp, "lastWindowClosed"); });
    EXPECT_EQ(console.run("while 1 {catch update}"), TCL_ERROR);
    EXPECT_EQ(console.run("expr 1"), TCL_OK);
    ztcl_delete_interpreter();
}
