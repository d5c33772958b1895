/*
 * Checks the application object where it meets the event loop: scripts that answer a dialog, the
 * splash screen, waiting for a thread, and flows that can't start. The tests use the object from
 * hob_get_app() and create no application themselves.
 */
#include <fstream>
#include <gtest/gtest.h>
#include <hob_app.h>
#include <mivq_dialog.h>
#include <QMouseEvent>
#include <QPointer>
#include <QSplashScreen>
#include <QTemporaryDir>
#include <QTimer>
#include <thread>
#include <zyl_thr.h>
#include <zyl_ztcl.h>

// A script answers a dialog by its result.
TEST(HOB_APP_TEST, ModalScriptAnswersTheDialog) {
    const struct {
        const char* script;
        int result; // -1: the dialog stays open
    } cases[] = {{"", QDialog::Rejected},
                 {"expr 0", QDialog::Rejected},
                 {"expr 1", QDialog::Accepted},
                 {"no_command", QDialog::Rejected},
                 {"expr -1", -1}};
    for (const auto& test : cases) {
        MIVQ_DIALOG dialog;
        bool still_open = false;
        // Fires inside exec(), when the dialog is already modal. A script result of -1 leaves it
        // open, so the test closes it with -1 itself; otherwise exec() would not return.
        QTimer::singleShot(0, &dialog, [&] {
            hob_get_app()->execute_modal_tcl_script(test.script);
            still_open = dialog.isVisible();
            if (still_open) dialog.done(-1);
        });
        EXPECT_EQ(dialog.exec(), test.result) << test.script;
        EXPECT_EQ(still_open, test.result == -1);
    }
    hob_get_app()->execute_modal_tcl_script("expr 1"); // without a dialog
}

TEST(HOB_APP_TEST, SplashScreenMakesWayForTheUser) {
    QMouseEvent click(QEvent::MouseButtonPress, QPointF(1, 1), QPointF(1, 1), Qt::LeftButton, Qt::LeftButton,
                      Qt::NoModifier);
    QKeyEvent key(QEvent::KeyPress, Qt::Key_F, Qt::NoModifier, "f");
    for (QEvent* event : std::initializer_list<QEvent*>{&click, &key}) {
        hob_get_app()->process_cmdline_arguments_pre_main_wnd_create(nullptr);
        QPointer<QSplashScreen> splash;
        for (QWidget* widget : QApplication::topLevelWidgets())
            if (auto* found = qobject_cast<QSplashScreen*>(widget)) splash = found;
        ASSERT_TRUE(splash && splash->isVisible());
        QWidget window;
        // The event goes to another window, not to the splash screen, which has to notice it
        // anyway.
        QCoreApplication::sendEvent(&window, event);
        // No event loop runs here, so a deferred deletion has to be delivered by hand before the
        // guarded pointer can turn null.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        EXPECT_FALSE(splash);
    }
}

TEST(HOB_APP_TEST, WaitingForAThreadKeepsEventsGoing) {
    int ticks = 0;
    QTimer timer;
    QObject::connect(&timer, &QTimer::timeout, [&] { ++ticks; });
    timer.start(1);
    THR_THREAD_ID id;
    ASSERT_TRUE(thr_thread_create(
        &id, [](void*, void*) { thr_msleep(50); }, nullptr));
    // The timer can tick only if this wait processes events during the thread's 50 ms.
    thr_thread_wait(id);
    EXPECT_GT(ticks, 0);
}

TEST(HOB_APP_TEST, NothingStartsWithoutAFlowOrAProject) {
    EXPECT_FALSE(hob_get_app()->start_flow(FSTR_FLOW_NONE, "", true, false, true));
    EXPECT_EQ(hob_get_app()->on_start_flow(FSTR_FLOW_FULL_COMPILATION, ""),
              GEN_EXE_RETURN_CODE_NOT_SUCCESSFUL);
}
