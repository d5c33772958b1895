/*
 * Checks that Tcl's events and Qt's are both served, whichever of the two loops is waiting. Most
 * scripts leave a mark in a global Tcl variable, which the test reads after turning Qt's loop or
 * after a Tcl command such as vwait has turned the loop from inside. Further tests interrupt
 * endless scripts from a thread or a Qt timer, and post commands from a worker thread to the
 * interpreter of the main one.
 */
#include "ztcl_fixture.h"
#include <atomic>
#include <QDeadlineTimer>
#include <QTimer>
#include <thread>

class EventLoops : public ZTCL_FIXTURE {
protected:
    // Runs Qt's loop until the global Tcl variable is set.
    bool qt_waits_for(const char* variable) {
        // The deadline is looked at between waits, and a wait without events blocks, hence the
        // timer that wakes the loop at the same time.
        const QDeadlineTimer deadline(5000);
        QTimer::singleShot(5000, &m_app, [] {}); // ends the last wait
        while (!Tcl_GetVar(m_interp, variable, TCL_GLOBAL_ONLY) && !deadline.hasExpired())
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        return Tcl_GetVar(m_interp, variable, TCL_GLOBAL_ONLY) != nullptr;
    }
};

TEST_F(EventLoops, TclEventsRunWhileQtWaits) {
    eval("after 20 {set timer 1}");
    EXPECT_TRUE(qt_waits_for("timer"));
    eval("after idle {set idle 1}");
    EXPECT_TRUE(qt_waits_for("idle"));
    // The handler closes the pipe itself, since a readable event would come again and again at the
    // end of the file. Closing the other end flushes the line.
    eval("lassign [chan pipe] in out; fconfigure $in -blocking 0\n"
         "fileevent $in readable {set line [gets $in]; close $in}\n"
         "after 10 {puts $out hello; close $out}");
    EXPECT_TRUE(qt_waits_for("line"));
    EXPECT_EQ(value("set line"), "hello");
}

TEST_F(EventLoops, LaterTimersAreOnTimeAfterASlowHandler) {
    // The first handler sleeps for 1000 ms without serving events. The second timer is due at 1050
    // ms; if its wait began anew after the sleep, it would come at about 2050 ms, beyond the limit
    // of 1900.
    eval("set begin [clock milliseconds]; after 1 {after 1000}; after 1050 {set took [expr {[clock "
         "milliseconds]-$begin}]}");
    ASSERT_TRUE(qt_waits_for("took"));
    EXPECT_LT(std::stoi(value("set took")), 1900);
}

TEST_F(EventLoops, QtEventsRunWhileTclWaits) {
    QTimer::singleShot(20, &m_app, [this] { eval("set from_qt 1"); });
    EXPECT_EQ(value("after 5000 {set from_qt late}; vwait from_qt; set from_qt"), "1");
    // A window that always has something to do does not hold up "update".
    QTimer busy;
    // An interval of 0 makes the timer due again at once, so an "update" that ran until no event
    // was left would not return.
    busy.start(0);
    EXPECT_EQ(value("update; set updated 1"), "1");
}

TEST_F(EventLoops, AWaitingScriptDoesNotHoldUpTheEndOfTheProgram) {
    // The exit comes while vwait waits inside exec(). The wait must end, and the rest of the
    // script must not run.
    QTimer::singleShot(0, &m_app,
                       [this] { eval("after 60000 {set never 1}; vwait never; set after_all 1"); });
    QTimer::singleShot(30, &m_app, [] { QCoreApplication::exit(3); });
    EXPECT_EQ(m_app.exec(), 3);
    EXPECT_EQ(Tcl_GetVar(m_interp, "after_all", TCL_GLOBAL_ONLY), nullptr);
}

// By another thread, as long as a script keeps the loop busy, and else from the loop.
TEST_F(EventLoops, ScriptsWithoutAnEndCanBeInterrupted) {
    // Goes n calls deep and then loops around a catch, so an interruption has to get through the
    // innermost catch and the outer one.
    eval("proc recurse n {if {$n} {recurse [incr n -1]} else {while 1 {catch {incr n}}}}");
    for (const char* script : {"set i 0; while {$i < 10} {set i 0}", "while 1 {catch {after 60000}}",
                               "catch {recurse 50}; set is_caught 1"}) {
        std::atomic<bool> is_running = true;
        std::thread other([&] {
            while (is_running) {
                ztcl_interrupt();
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
            // This call may come after the script has ended, and must not hit the next one.
            ztcl_interrupt();
        });
        // A failed check must not leave the loop body here: destroying a thread that was not
        // joined ends the program.
        EXPECT_EQ(eval(script), TCL_ERROR);
        EXPECT_EQ(result(), "interrupted") << script;
        is_running = false;
        other.join();
        EXPECT_EQ(value("info exists is_caught"), "0") << script << " was meant, not the next one";
    }
    for (const char* script : {"while 1 {catch update}", "vwait never"}) {
        QTimer::singleShot(10, &m_app, ztcl_interrupt);
        EXPECT_EQ(eval(script), TCL_ERROR);
        EXPECT_EQ(result(), "interrupted") << script;
    }
    // With no script running, there is nothing to interrupt, and the next script has to run
    // undisturbed.
    ztcl_interrupt();
    EXPECT_EQ(value("update; set next 1"), "1");
}

TEST_F(EventLoops, TimersRunInALoopThatATimerOpened) {
    // Tcl takes a plain function pointer, so the lambda can't capture and reads static variables.
    // The interpreter is assigned again below because a static is initialised once, while a
    // repeated test gets a new interpreter.
    static int opened = 0;
    static Tcl_Interp* interp = m_interp;
    interp = m_interp;
    const auto open_dialog = [](ClientData, Tcl_Interp*, int, const char*[]) {
        QEventLoop dialog;
        QTimer watch;
        QObject::connect(&watch, &QTimer::timeout, &dialog, [&] {
            if (Tcl_GetVar(interp, "clicked", TCL_GLOBAL_ONLY)) dialog.exit(1);
        });
        watch.start(5);
        QTimer::singleShot(5000, &dialog, [&] { dialog.exit(2); });
        opened = dialog.exec();
        return TCL_OK;
    };
    Tcl_CreateCommand(m_interp, "open_dialog", open_dialog, nullptr, nullptr);
    // The inner timer comes due while the handler of the outer one is still inside the dialog's
    // loop. The dialog ends with 1 when it sees the variable, and with 2 after five seconds.
    eval("after 1 {after 20 {set clicked 1}; open_dialog; set closed 1}");
    EXPECT_TRUE(qt_waits_for("closed"));
    EXPECT_EQ(opened, 1);
}

TEST_F(EventLoops, TimersLeaveTheResultOfACommandAlone) {
    const auto work = [](ClientData, Tcl_Interp* interp, int, const char*[]) {
        // The result is set before the wait, so the timer's script, whose own result is 42, runs
        // in between and must not replace it.
        Tcl_SetResult(interp, const_cast<char*>("mine"), TCL_STATIC);
        while (!Tcl_GetVar(interp, "timer", TCL_GLOBAL_ONLY))
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        return TCL_OK;
    };
    Tcl_CreateCommand(m_interp, "work", work, nullptr, nullptr);
    EXPECT_EQ(value("after 1 {set timer 42}; work"), "mine");
}

TEST_F(EventLoops, CommandsOfOtherThreadsRunHereInOrder) {
    std::thread worker([] {
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(ztcl_post("lappend posted " + std::to_string(i)), 0);
        ztcl_post("set done 1");
    });
    worker.join();
    // The worker is done but this thread has not turned its loop yet, so the posted commands must
    // still be waiting.
    EXPECT_EQ(Tcl_GetVar(m_interp, "posted", TCL_GLOBAL_ONLY), nullptr);
    ASSERT_TRUE(qt_waits_for("done"));
    EXPECT_EQ(value("set posted"), "0 1 2");

    std::string text;
    // Asked for the result from the interpreter's own thread, the call has to run the command at
    // once, as no loop is turning here.
    EXPECT_EQ(ztcl_post("expr {6 * 7}", true, &text), TCL_OK);
    EXPECT_EQ(text, "42");
    EXPECT_EQ(ztcl_post("no_such_command", true, &text), TCL_ERROR);
}
