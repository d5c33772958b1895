/*
 * Tests the session window as a whole, both inside the main window and as a program of its own.
 * Sessions are real files in the test's folder, which are opened, changed, saved and damaged.
 * Questions and errors do not wait for a user: their ids are recorded, take_ids() returns them and
 * empties the record, and answers can be set beforehand. Modal dialogs and menus block their
 * caller, so a timer that is started first acts from inside their event loop. Further tests cover
 * closing, undo depending on the focus, and the contents of the menus.
 */
#include "window_test.h"

#include <advanced/breq_object_widget.h>
#include <controller/breq_acq_status.h>
#include <controller/breq_messages.h>
#include <gix_cfgq.h>
#include <hob_edit_menu.h>
#include <hob_file_menu.h>
#include <hob_menu.h>
#include <hob_processing_menu.h>
#include <hob_view_menu.h>

#include <fstream>
#include <mivq_action_enum.h>
#include <QApplication>
#include <QFileDialog>
#include <QMenu>
#include <QMenuBar>
#include <QTest>
#include <QTextEdit>
#include <QTimer>
#include <QTreeView>
#include <view/breq_view.h>
#include <window/breq_instance_widget.h>
#include <window/breq_log_widget.h>
#include <zyl_ntfq.h>

using BREQ_FRAME_WND_TEST = WINDOW_TEST;

TEST_F(BREQ_FRAME_WND_TEST, OpensAndSavesASession) {
    open();
    EXPECT_EQ(tabs(), "Data, [Setup]");
    EXPECT_FALSE(window->isWindowModified());
    EXPECT_EQ(window->get_qstring_filepath(), path("crossing.wdk"));

    manager()->set_sample_depth("256");
    EXPECT_TRUE(window->isWindowModified());
    EXPECT_TRUE(window->save_file(path("other.wdk")));
    EXPECT_FALSE(window->isWindowModified());
    EXPECT_EQ(window->get_qstring_filepath(), path("other.wdk"));
    manager()->set_sample_depth("512");
    EXPECT_TRUE(window->isWindowModified());
}

TEST_F(BREQ_FRAME_WND_TEST, SavesForACompilationWithoutAQuestionWhenTheUserWantsNone) {
    open();
    CFGQ_REGISTRY_KEY key(CFGQ_KEY_GENERAL);
    for (const bool is_asked : {true, false}) {
        key.set_value(CFGQ_HOB_CONFIRM_BEFORE_SAVE, is_asked);
        // Each round needs another depth, so that there is a change to save. The number of
        // messages is compared with the flag: 1 if asked, 0 if not.
        manager()->set_sample_depth(is_asked ? "256" : "512");
        EXPECT_TRUE(static_cast<BREQ_WINDOW*>(window)->save_modified());
        EXPECT_FALSE(window->isWindowModified());
        EXPECT_EQ(messages.take_ids().size(), is_asked);
    }
    // Removes the changed setting, which would otherwise reach the tests that run later.
    CFGQ_REGISTRY::delete_current_settings();
}

TEST_F(BREQ_FRAME_WND_TEST, AsAProgramOfItsOwnItOpensSessionsOnly) {
    BREQ_FRAME_WND program(get_info(MIV_CLSID_BRE_DEFAULT_DOC), HOB_FW_MAIN);
    QStringList filters;
    // Must be set up before the action is triggered, since that call returns only after the dialog
    // is closed. For the same reason the lambda may use local variables by reference.
    QTimer::singleShot(0, [&] {
        auto* dialog = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog);
        filters = dialog->nameFilters();
        dialog->selectFile(path("crossing.wdk"));
        // accept() is protected in QFileDialog but public in QDialog. The call is virtual and
        // still runs the file dialog's own version.
        static_cast<QDialog*>(dialog)->accept();
    });
    program.get_menu()->get_file_menu()->get_open_action()->trigger();
    ASSERT_EQ(filters.size(), 1);
    EXPECT_TRUE(filters[0].endsWith("(*.wdk)")) << filters[0].toStdString();
    EXPECT_EQ(program.get_qstring_filepath(), path("crossing.wdk"));
}

TEST_F(BREQ_FRAME_WND_TEST, AsAProgramOfItsOwnItOffersUndoOfTheSession) {
    BREQ_FRAME_WND program(get_info(MIV_CLSID_BRE_DEFAULT_DOC), HOB_FW_MAIN);
    ASSERT_TRUE(program.open_file(path("crossing.wdk")));
    program.show();
    program.activateWindow();
    // Qt gives widgets the focus only in an active window, and the undo action depends on the
    // focus.
    ASSERT_TRUE(QTest::qWaitForWindowActive(&program));
    program.get_tx_manager()->set_trigger_flow_control("State-based");
    settle();
    const QAction* undo = program.get_tx_manager()->get_action(MIVQ_UNDO_ACTION);
    program.findChild<QTextEdit*>()->setFocus();
    EXPECT_TRUE(undo->isEnabled()) << "the text has no history of its own";
    program.get_tx_manager()->set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
    program.get_tx_manager()->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT);
    settle();
    QTabWidget* tabs = program.get_layout_widget()->get_data_setup_tab_widget(-1);
    // Every round ends with a request to focus the canvas, so the next tab change starts from
    // there. Showing a tab must lead back to the session's undo, and only the explicit focus on
    // the canvas selects the canvas's own history, which is empty.
    for (const int tab : {2, 1, 2}) {
        tabs->setCurrentIndex(tab);
        EXPECT_TRUE(undo->isEnabled()) << "a tab that is shown gives the canvas no focus";
        program.get_layout_widget()->get_canvas()->setFocus();
    }
    EXPECT_FALSE(undo->isEnabled()) << "nothing was drawn there";
    // Opening the menu moves the focus away from the canvas. If that switched the history, the
    // menu would offer an undo for something other than what the user was working on.
    program.menuBar()->setFocus(Qt::MenuBarFocusReason);
    EXPECT_FALSE(undo->isEnabled()) << "the keyboard opens the menu";
    program.findChild<BREQ_INSTANCE_WIDGET*>()->findChild<QTreeView*>()->setFocus();
    EXPECT_TRUE(undo->isEnabled());
}

TEST_F(BREQ_FRAME_WND_TEST, KeepsItsSessionWhenAnotherOneCannotBeOpenedOrSaved) {
    open();
    manager()->set_sample_depth("256");
    // The temporary stream closes at the end of the statement, so the incomplete XML is on the
    // disk before it is opened. The save below fails because its folder does not exist.
    std::ofstream(path("damaged.wdk").toStdString()) << "<session";
    EXPECT_FALSE(window->open_file(path("damaged.wdk")));
    EXPECT_FALSE(window->save_file(path("missing/other.wdk")));
    EXPECT_EQ(window->get_qstring_filepath(), path("crossing.wdk"));
    EXPECT_TRUE(window->isWindowModified());
    EXPECT_EQ(tabs(), "Data, [Setup]");
}

TEST_F(BREQ_FRAME_WND_TEST, ShowsWhatItsFileHoldsNowWhenThatIsOpenedAgain) {
    open();
    const QString file = path("crossing.wdk");
    const auto write = [file](const char* depth) {
        QFile session(file);
        ASSERT_TRUE(session.open(QIODevice::ReadWrite));
        // Matches only the digits after the attribute's opening quote, so the rest of the session
        // stays as it was.
        static const QRegularExpression present("(?<=sample_depth=\")\\d+");
        const QByteArray text = QString::fromUtf8(session.readAll()).replace(present, depth).toUtf8();
        // Reading has left the position at the end. Without going back to 0 after the file is
        // emptied, the new text would begin behind a gap of zero bytes.
        session.resize(0);
        session.seek(0);
        session.write(text);
    };
    // Returns the depth that the window now has, with " read" added if the file was read again:
    // "1024 read" after a change on the disk, "1024" the next time.
    const auto open_again = [&] {
        bool is_read = false;
        EXPECT_TRUE(main->find_open_file(file, true, &is_read));
        return std::to_string(manager()->get_signals()->get_sample_depth()) + (is_read ? " read" : "");
    };
    EXPECT_EQ(open_again(), "128");
    write("1024");
    // Looking for the window with false does not use up the change: the file is still read again
    // later, once nothing runs.
    EXPECT_TRUE(main->find_open_file(file, false));
    manager()->set_instance_acq_state(0, BREQ_ACQ_ARMED);
    EXPECT_EQ(open_again(), "128") << "while it runs";
    manager()->set_instance_acq_state(0, BREQ_ACQ_NOT_RUNNING);
    EXPECT_EQ(open_again(), "1024 read");
    EXPECT_EQ(open_again(), "1024");

    const unsigned question = breq_msg_ynbreq_show_changed_file.get_id();
    manager()->set_sample_depth("256");
    EXPECT_EQ(open_again(), "256");
    // The record has not been emptied since the start, so this also shows that the unmodified
    // session was replaced without a question.
    EXPECT_TRUE(messages.take_ids().empty()) << "only others' changes are a reason to ask";
    write("2048");
    messages.answers[question] = MSG_PROMPT::MSG_VALUE_NO;
    // Refusing keeps the user's 256 and does not settle the matter: the next attempt asks about
    // the same change again.
    EXPECT_EQ(open_again(), "256");
    EXPECT_TRUE(window->isWindowModified());
    EXPECT_EQ(messages.take_ids(), std::vector{question});
    messages.answers[question] = MSG_PROMPT::MSG_VALUE_YES;
    EXPECT_EQ(open_again(), "2048 read");
    EXPECT_FALSE(window->isWindowModified());

    manager()->set_sample_depth("256");
    QFile::remove(file);
    // With the file gone, the open window holds the only copy of the session, so it must be kept.
    EXPECT_EQ(open_again(), "256") << "nothing else is left";
}

TEST_F(BREQ_FRAME_WND_TEST, StaysOpenWhileAnAcquisitionRuns) {
    open(true);
    manager()->set_instance_acq_state(0, BREQ_ACQ_ARMED);
    EXPECT_FALSE(window->parentWidget()->close());
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_cant_close_wdk_file.get_id()});
    // Closing the project takes another way than closing the window. A false result means that the
    // window objected, again with exactly one message.
    EXPECT_FALSE(ntfq_broadcast_notify(NTFQ_MSG_PRE_NOTIFY_PROJECT_CLOSE));
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_cant_close_wdk_file.get_id()});
    manager()->set_instance_acq_state(0, BREQ_ACQ_NOT_RUNNING);
    EXPECT_TRUE(window->parentWidget()->close());
    settle();
    // The pointer becomes null when the window is destroyed, so it was not merely hidden.
    EXPECT_FALSE(window);
}

TEST_F(BREQ_FRAME_WND_TEST, ClosesWhileAContextMenuIsOpen) {
    // Functions instead of pointers, because each round opens a new window and the widgets of the
    // former one no longer exist.
    const std::function<QWidget*()> places[] = {
        [this] { return layout()->findChild<BREQ_INSTANCE_WIDGET*>()->findChild<QTreeView*>(); },
        [this] { return layout()->findChild<BREQ_LOG_WIDGET*>()->findChild<QTreeView*>(); },
        [this] { return layout()->get_view(); },
        [this] { return layout()->get_canvas(); },
    };
    for (const auto& get_place : places) {
        open(true);
        manager()->set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
        manager()->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT);
        settle();
        bool was_open = false;
        // Runs while the context menu is open and the handler that opened it has not returned.
        // That handler must not touch the window's objects afterwards, since they may be gone.
        QTimer::singleShot(0, [&] {
            was_open = qobject_cast<QMenu*>(QApplication::activePopupWidget());
            window->parentWidget()->deleteLater();
        });
        QWidget* place = get_place();
        auto* list = qobject_cast<QAbstractScrollArea*>(place);
        // A scroll area receives mouse and context menu events on its viewport, so the event has
        // to be sent there.
        QWidget* target = list ? list->viewport() : place;
        QContextMenuEvent event(QContextMenuEvent::Mouse, {40, 40}, target->mapToGlobal(QPoint(40, 40)));
        QApplication::sendEvent(target, &event);
        settle();
        settle();
        // Without an open menu the window would also disappear, and the test would prove nothing.
        EXPECT_TRUE(was_open);
        EXPECT_FALSE(window);
    }
}

TEST_F(BREQ_FRAME_WND_TEST, MenusOfferWhatTheShownTabServes) {
    open();
    const auto get_enabled = [this](HOB_QMENU* menu) {
        // The entries are brought up to date when a menu is about to open, so the signal is sent
        // by hand before they are read. Submenus and separators are left out.
        emit menu->aboutToShow();
        std::string text;
        for (const QAction* action : menu->actions())
            if (action->isEnabled() && action->isVisible() && !action->isSeparator() && !action->menu())
                text += action->text().remove('&').toStdString() + ", ";
        return text;
    };
    const HOB_MENU* menu = window->get_menu();
    EXPECT_EQ(get_enabled(menu->get_file_menu()), "New File, Close, Save, Save As..., Page Setup..., ");
    EXPECT_EQ(
        get_enabled(menu->get_view_menu()),
        "Instance Manager, JTAG Chain Configuration, Signal Configuration, Hierarchy Display, Data Log, ");
}

TEST_F(BREQ_FRAME_WND_TEST, OffersDisplayFormatsForBuses) {
    open();
    QMenu* formats = window->get_bus_display_format_menu();
    for (const int row : {0, 1}) { // a signal and a bus
        layout()->get_view()->select_only_node(row);
        emit formats->aboutToShow();
        EXPECT_EQ(manager()->get_action(MIVQ_FORMAT_OCTAL_ACTION)->isEnabled(), row == 1);
    }
    // Scripts choose one without opening the menu, also a table.
    manager()->create_mnemonic_table(1, "lamps", {"on"}, {"001"});
    window->activateWindow();
    layout()->get_view()->setFocus();
    ASSERT_TRUE(QTest::qWaitFor([this] { return layout()->get_view()->hasFocus(); }));
    // No aboutToShow is sent this time: selecting the row alone has to switch the actions.
    for (const int row : {0, 1}) {
        layout()->get_view()->select_only_node(row);
        for (const QAction* action : {formats->actions().first(), formats->actions().last()})
            EXPECT_EQ(action->isEnabled(), row == 1) << action->text().toStdString();
    }
}

// Two entries with the same letter: its key only selects. The main window shows its own entries, too.
TEST_F(BREQ_FRAME_WND_TEST, EachMenuEntryHasALetterOfItsOwn) {
    open();
    const HOB_MENU* menu = window->get_menu();
    for (const HOB_QMENU* shown : std::initializer_list<const HOB_QMENU*>{
             menu->get_edit_menu(), menu->get_view_menu(), menu->get_processing_menu()}) {
        // A new map for each menu, since the same letter may occur in different menus. "&Save"
        // gives Alt+S; entries without a letter give an empty text and may repeat.
        std::map<QString, std::string> entries;
        for (const QAction* action : shown->actions()) {
            const QString letter = QKeySequence::mnemonic(action->text()).toString();
            // If the letter is taken, emplace() changes nothing and returns the older entry, so
            // the message can name both.
            const auto [entry, is_new] = entries.emplace(letter, action->text().toStdString());
            EXPECT_TRUE(letter.isEmpty() || is_new)
                << entry->second << " and " << action->text().toStdString();
        }
    }
    for (const QAction* action : manager()->findChildren<QAction*>())
        EXPECT_FALSE(action->text().isEmpty()) << "an action without its row in mivq_action_table.cpp";
}
