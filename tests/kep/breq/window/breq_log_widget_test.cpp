/*
 * Takes captures in a running window and checks the tree that lists the kept ones. The tree has
 * four levels: instance, signal set, trigger and log, so index({0, 0, 0, 1}) is the second log of
 * the first trigger. Tests act through actions, keys, clicks and the manager, then compare the
 * text of the tree, its selection, or the set, trigger and log that the manager has as current.
 * Message boxes are answered from messages.answers, and take_ids() tells which ones came up. Rows
 * shift as logs come and go, so an index is made anew for each use or held as a persistent one.
 */
#include "panel_test.h"

#include <controller/breq_messages.h>
#include <mivq_action_enum.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_trigger.h>
#include <QCheckBox>
#include <QLineEdit>
#include <QScrollBar>
#include <QTest>
#include <QTreeView>
#include <window/breq_log_widget.h>

namespace {

class LOG_PANEL : public PANEL_TEST {
protected:
    // The base class has to go first, since the panel and its tree are looked up in the window
    // that it sets up. Qt gives the keyboard only to a widget of the active window, hence the
    // activation before setFocus().
    void SetUp() override {
        PANEL_TEST::SetUp();
        panel = layout()->findChild<BREQ_LOG_WIDGET*>();
        tree = panel->findChild<QTreeView*>();
        window->activateWindow();
        tree->setFocus();
        settle();
    }

    // Keeps a capture under that name.
    void capture(const char* name) {
        // The run must have ended before the renaming, because get_log() is what tells which
        // capture is meant. A failed ASSERT leaves only this method and not the test that called
        // it.
        trigger(MIVQ_WDK_RUN_ACTION);
        ASSERT_TRUE(wait_for_end());
        manager()->rename_log_set(name, manager()->get_log(), manager()->get_trigger(),
                                  manager()->get_signal_set());
        settle();
    }
    // Goes down one level for each number, from the invalid index that stands for the root. An
    // empty list returns the root itself.
    QModelIndex index(std::initializer_list<int> rows) const {
        QModelIndex index;
        for (const int row : rows)
            index = tree->model()->index(row, 0, index);
        return index;
    }
    // Replaces the selection without a click or a change of the current row. An empty list just
    // clears it.
    void select(const QModelIndexList& rows) {
        tree->clearSelection();
        for (const QModelIndex& row : rows)
            tree->selectionModel()->select(row, QItemSelectionModel::Select);
    }
    // Sends the signal alone, without mouse events, so the selection stays as it was. Tests that
    // depend on the selection click for real.
    void double_click(const QModelIndex& row) {
        emit tree->doubleClicked(row);
        settle();
    }

    BREQ_LOG_WIDGET* panel = nullptr;
    QTreeView* tree = nullptr;
};

TEST_F(LOG_PANEL, ShowsKeptCaptures) {
    EXPECT_EQ(get_text(tree), "crossing\n  signals\n    walk\n");
    EXPECT_TRUE(panel->findChild<QCheckBox*>()->isChecked());
    capture("first");
    capture("second");
    EXPECT_EQ(get_text(tree), "crossing\n  signals\n    walk\n      first\n      second\n");
    EXPECT_STREQ(manager()->get_log(), "second");
    // The capture taken last was current, and the double click makes the older one current
    // instead.
    double_click(index({0, 0, 0, 0}));
    EXPECT_STREQ(manager()->get_log(), "first");

    // With the box unticked a run leaves the tree as it is. Its data can still be kept afterwards
    // by the save action, which adds the third row.
    panel->findChild<QCheckBox*>()->click();
    EXPECT_FALSE(manager()->get_logging());
    capture("");
    EXPECT_EQ(get_text(tree), "crossing\n  signals\n    walk\n      first\n      second\n");
    trigger(MIVQ_LOG_SAVE_ACTION);
    EXPECT_EQ(tree->model()->rowCount(index({0, 0, 0})), 3);
}

TEST_F(LOG_PANEL, KeepsThePassesThatArriveWhileItIsTicked) {
    QCheckBox* tick = panel->findChild<QCheckBox*>();
    const auto count = [this] { return tree->model()->rowCount(index({0, 0, 0})); };
    // True once a pass has arrived that goes to the temporary log and not into the tree. Waiting
    // for it gives the count of 0 below a meaning, as data did come in.
    const auto is_temporary_shown = [this] {
        const MVR_DATA_LOG* log = manager()->get_data_log();
        return log && log->is_global_temp() && log->is_data_available(false);
    };
    tick->click();
    trigger(MIVQ_WDK_REPEAT_ACTION);
    ASSERT_TRUE(wait_for(is_temporary_shown));
    EXPECT_EQ(count(), 0);
    tick->click();
    ASSERT_TRUE(wait_for([&] { return count() >= 2; }));
    tick->click();
    // A pass in the temporary log shows that the unticking has taken effect. Only then is the
    // count stable enough to serve as a base for the next wait.
    ASSERT_TRUE(wait_for(is_temporary_shown));
    settle();
    const int kept_count = count();
    tick->click();
    ASSERT_TRUE(wait_for([&] { return count() > kept_count; }));
    trigger(MIVQ_WDK_STOP_ACTION);
    ASSERT_TRUE(wait_for_end());
    const std::string kept = get_text(tree);

    ASSERT_TRUE(window->save_file(path("saved.wdk")));
    open(true, "saved.wdk");
    // Looked up anew, because tree was found in the window of SetUp().
    EXPECT_EQ(get_text(layout()->findChild<BREQ_LOG_WIDGET*>()->findChild<QTreeView*>()), kept);
    const MVR_DATA_TRIGGER* captured = manager()->get_trigger_object()->get_data_trigger();
    // The last wait ended with more logs than kept_count, so the opened file must have more as
    // well, each with a trigger position above 0.
    ASSERT_GT(captured->get_num_logs(), kept_count);
    for (int i = 0; i < captured->get_num_logs(); ++i)
        EXPECT_GT(captured->get_log_at(i)->get_data_trigger_position(), 0) << i;
}

TEST_F(LOG_PANEL, ADoubleClickShowsACaptureWithItsSetup) {
    capture("first");
    const auto is_setup_shown = [&] { return tabs() == "Data, [Setup]"; };
    const auto show_setup = [&] {
        layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(BREQ_WINDOW::TAB_SETUP);
        settle();
        EXPECT_TRUE(is_setup_shown());
    };
    // Deleting a signal leaves 5 of 6 nodes. The double click has to bring back the 6 that the
    // capture was taken with, whether or not the smaller setup has been saved in between.
    for (const bool is_saved : {false, true}) {
        show_setup();
        {
            // The block ends the guard, and with it the action, before the session is saved.
            const BREQ_ACTION_GUARD guard(manager());
            manager()->delete_node("walk");
        }
        if (is_saved) window->on_save_action();
        settle();
        EXPECT_EQ(manager()->get_trigger_object()->get_node_count(), 5);
        double_click(index({0, 0, 0, 0}));
        EXPECT_EQ(manager()->get_trigger_object()->get_node_count(), 6);
        EXPECT_FALSE(is_setup_shown());
    }
    show_setup();
    // A trigger's row leaves the user on Setup, where its conditions are, while a log's row turns
    // to the data.
    double_click(index({0, 0, 0}));
    EXPECT_TRUE(is_setup_shown()) << "with the conditions of the trigger";
    double_click(index({0, 0, 0, 0}));
    EXPECT_FALSE(is_setup_shown());
}

TEST_F(LOG_PANEL, TellsWhatATriggerWaitsFor) {
    const auto get_tip = [this] { return index({0, 0, 0}).data(Qt::ToolTipRole).toString().toStdString(); };
    EXPECT_EQ(get_tip(), "request: Rising Edge");
    {
        const BREQ_ACTION_GUARD guard(manager());
        manager()->set_trigger(0, 0, MVR_CTYPE_LOW, -1);
    }
    // Between the edit and the commit the tip is empty instead of naming a condition that no
    // longer holds.
    EXPECT_EQ(get_tip(), ""); // the session has the former condition
    manager()->get_tx_session()->commit_session();
    EXPECT_EQ(get_tip(), "request: Low");
}

TEST_F(LOG_PANEL, AClickSelectsOneOfSeveral) {
    tree->selectAll();
    // All rows are selected before, so a plain click on one of them has to drop the others.
    // visualRect() counts from the viewport, which is why the click goes there and not to the
    // tree.
    QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, tree->visualRect(index({0, 0})).center());
    EXPECT_EQ(tree->selectionModel()->selectedIndexes(), QModelIndexList{index({0, 0})});
}

TEST_F(LOG_PANEL, IsOpenForANewInstanceAsAfterReopening) {
    trigger(MIVQ_INSTANCE_ADD_ACTION);
    const QList<BREQ_LOG_WIDGET*> panels = layout()->findChildren<BREQ_LOG_WIDGET*>();
    EXPECT_EQ(panels.size(), 2);
    for (const BREQ_LOG_WIDGET* each : panels) {
        const auto* shown = each->findChild<QTreeView*>();
        // Follows the first child downwards and expects each row that has children to be unfolded,
        // in the panel of the old instance and in that of the new one.
        for (QModelIndex row = shown->model()->index(0, 0); shown->model()->hasChildren(row);
             row = shown->model()->index(0, 0, row))
            EXPECT_TRUE(shown->isExpanded(row)) << get_text(shown) << row.data().toString().toStdString();
    }
}

TEST_F(LOG_PANEL, RenamesAndDeletes) {
    capture("first");
    capture("second");
    // Stays with its row while captures are added and removed, and is used again after both.
    const QPersistentModelIndex first = index({0, 0, 0, 0});
    select({index({0, 0, 0, 1})}); // whose icon changes with the next capture
    trigger(MIVQ_LOG_RENAME_ACTION);
    // Turns null if the tree closes its editor, so the second ASSERT shows that the capture left
    // the editor open with its half-typed text.
    const QPointer<QLineEdit> editor = tree->findChild<QLineEdit*>();
    ASSERT_TRUE(editor);
    editor->setText("half a na");
    capture("third"); // does not disturb
    ASSERT_TRUE(editor);
    EXPECT_EQ(editor->text(), "half a na");
    QTest::keyClick(editor, Qt::Key_Escape);
    manager()->remove_log_tree_item("signals", "walk", "third");
    panel->update_log_tree();
    // A name that is taken is refused with a message. Of the two renamings that follow, "ok" is
    // accepted and the empty name leaves "second" as it was.
    tree->model()->setData(first, "second");
    settle();
    EXPECT_EQ(messages.take_ids().back(), breq_msg_obreq_duplicate_name.get_id()); // a taken name
    tree->model()->setData(index({0, 0, 0, 0}), "ok");
    settle();
    tree->model()->setData(index({0, 0, 0, 1}), "");
    settle();
    EXPECT_EQ(get_text(tree), "crossing\n  signals\n    walk\n      ok\n      second\n");

    // The key F2 may come when nothing is selected any more.
    select({});
    EXPECT_FALSE(action(MIVQ_LOG_RENAME_ACTION)->isEnabled());
    // Called directly, as the disabled action would not get there. It has to cope with an empty
    // selection.
    panel->on_data_log_rename();

    select({index({0, 0, 0, 0})});
    // The selected log is now folded away, so it must not be possible to delete it unseen. Select
    // All then picks both logs, which rules out renaming, as that needs a single row.
    tree->collapse(index({0, 0, 0}));
    EXPECT_FALSE(action(MIVQ_LOG_DELETE_ACTION)->isEnabled());
    trigger(MIVQ_LOG_SELECT_ALL_ACTION);
    EXPECT_EQ(tree->selectionModel()->selectedIndexes(),
              (QModelIndexList{index({0, 0, 0, 0}), index({0, 0, 0, 1})}));
    EXPECT_FALSE(action(MIVQ_LOG_RENAME_ACTION)->isEnabled());
    // Answering No keeps both logs. Once the answers are cleared, the same action deletes them.
    messages.answers[breq_msg_ynbreq_no_undo_support.get_id()] = MSG_PROMPT::MSG_VALUE_NO;
    trigger(MIVQ_LOG_DELETE_ACTION);
    EXPECT_EQ(tree->model()->rowCount(index({0, 0, 0})), 2);
    messages.answers.clear();
    trigger(MIVQ_LOG_DELETE_ACTION);
    EXPECT_EQ(get_text(tree), "crossing\n  signals\n    walk\n");
    // A signal set is selected together with its own trigger, so deleting one row takes the other
    // along.
    select({index({0, 0}), index({0, 0, 0})});
    trigger(MIVQ_LOG_DELETE_ACTION);
    EXPECT_EQ(get_text(tree), "crossing\n");
    manager()->set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, true);
    select({index({0})});
    EXPECT_FALSE(action(MIVQ_LOG_DELETE_ACTION)->isEnabled());
    // What is selected stays so.
    manager()->set_lock_mode(BREQ_LOCK_NONE, true);
    settle();
    EXPECT_TRUE(action(MIVQ_LOG_DELETE_ACTION)->isEnabled());
    manager()->set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, true);
    settle();
    EXPECT_FALSE(action(MIVQ_LOG_DELETE_ACTION)->isEnabled());
}

TEST_F(LOG_PANEL, OnlyAStopEndsARunThatWaits) {
    capture("first");
    capture("second");
    {
        const BREQ_ACTION_GUARD guard(manager());
        // The changed conditions count as a new trigger, which gets row {0, 0, 1} beside walk. As
        // they are never met, the run goes on until it is stopped.
        for (int light = 0; light < 3; ++light) // never all at once
            manager()->get_trigger_object()->set_trigger_condition(2 + light, 0, MVR_CTYPE_HIGH);
    }
    for (const bool is_kept : {true, false}) {
        SCOPED_TRACE(is_kept);
        manager()->set_logging(is_kept);
        trigger(MIVQ_WDK_REPEAT_ACTION);
        const std::string running = get_text(tree);
        // Drops earlier messages, so that each comparison below sees only what its own key press
        // caused.
        messages.take_ids();
        if (is_kept) {
            // Deleting everything removes the two finished logs but spares the one being recorded,
            // so walk is left with 0 rows and the waiting trigger with 1.
            QTest::keyClick(tree, Qt::Key_A, Qt::ControlModifier);
            QTest::keyClick(tree, Qt::Key_Delete);
            settle();
            EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_ynbreq_no_undo_support.get_id()});
            EXPECT_EQ(tree->model()->rowCount(index({0, 0, 0})), 0);
            ASSERT_EQ(tree->model()->rowCount(index({0, 0, 1})), 1) << running;
        }
        const std::string left = get_text(tree);
        // The running capture needs its signal set, its trigger and, if it is kept, its log.
        // Deleting any of these must bring a message and leave the tree unchanged.
        QModelIndexList needed{index({0, 0}), index({0, 0, 1})};
        if (is_kept) needed.append(index({0, 0, 1, 0}));
        for (const QModelIndex& row : needed) {
            select({row});
            QTest::keyClick(tree, Qt::Key_Delete);
            settle();
            EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_cant_close_wdk_file.get_id()});
            EXPECT_EQ(get_text(tree), left);
        }
        EXPECT_TRUE(manager()->is_any_instance_acquiring());
        trigger(MIVQ_WDK_STOP_ACTION);
        ASSERT_TRUE(wait_for_end());
        messages.take_ids();
    }
    // The same row that was refused during the run can be deleted once the run has stopped.
    select({index({0, 0, 1})});
    QTest::keyClick(tree, Qt::Key_Delete);
    settle();
    EXPECT_EQ(get_text(tree), "crossing\n  signals\n    walk\n");
}

TEST_F(LOG_PANEL, TheFormerCaptureIsNoLongerSelected) {
    capture("first");
    capture("second");
    // Uses real mouse events, because the click has to select the row as well as show its capture.
    const auto open = [this](const QModelIndex& row) {
        const QPoint place = tree->visualRect(row).center();
        QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, place);
        QTest::mouseDClick(tree->viewport(), Qt::LeftButton, {}, place);
        settle();
        EXPECT_EQ(tree->selectionModel()->selectedIndexes(), QModelIndexList{row});
    };
    const QPersistentModelIndex first = index({0, 0, 0, 0});
    open(first);
    EXPECT_STREQ(manager()->get_log(), "first");
    capture("third");
    EXPECT_TRUE(tree->selectionModel()->selectedIndexes().isEmpty());
    // Any other selection is the user's.
    open(first);
    // Two rows are selected, which is more than opening a capture does, so the next capture must
    // not touch them.
    select({first, index({0, 0, 0, 1})});
    capture("fourth");
    EXPECT_EQ(tree->selectionModel()->selectedIndexes().size(), 2);
    open(first);
    manager()->set_logging(false);
    capture("");
    EXPECT_TRUE(tree->selectionModel()->selectedIndexes().isEmpty()) << "when the new one is in no log, too";
}

TEST_F(LOG_PANEL, UnfoldsATriggersFirstCapture) {
    capture("first");
    EXPECT_TRUE(tree->isExpanded(index({0, 0, 0})));
    // Folded by hand, the trigger stays so when its second capture arrives. A changed condition
    // makes a new trigger in row {0, 0, 1}, which unfolds for its first one.
    tree->collapse(index({0, 0, 0}));
    capture("second");
    EXPECT_FALSE(tree->isExpanded(index({0, 0, 0})));
    {
        const BREQ_ACTION_GUARD guard(manager());
        manager()->get_trigger_object()->set_trigger_condition(0, 0, MVR_CTYPE_HIGH);
    }
    capture("third");
    EXPECT_TRUE(tree->isExpanded(index({0, 0, 1})));
}

TEST_F(LOG_PANEL, FollowsTheShownCapture) {
    const auto is_in_sight = [this](int log) {
        return tree->viewport()->rect().contains(tree->visualRect(index({0, 0, 0, log})));
    };
    int count = 0;
    // Captures until the tree can scroll by at least 3 steps. When that is reached the second
    // condition is not evaluated, so count is still the row of the last capture: after "12" it is
    // 12.
    do
        capture(std::to_string(count).c_str());
    while (tree->verticalScrollBar()->maximum() < 3 && ++count < 30);
    EXPECT_TRUE(is_in_sight(count));
    // Not while one types a name.
    const int named = count - 1;
    select({index({0, 0, 0, named})});
    trigger(MIVQ_LOG_RENAME_ACTION);
    // Ten more logs would push the edited row out of sight if the tree followed them.
    for (int i = 0; i < 10; ++i)
        capture(("while typing " + std::to_string(i)).c_str());
    EXPECT_TRUE(is_in_sight(named));
    QTest::keyClick(tree->findChild<QLineEdit*>(), Qt::Key_Escape);
    // Nor when one has scrolled to an older one, or folded them away.
    tree->scrollToTop();
    ASSERT_FALSE(is_in_sight(count));
    capture("while looking back");
    EXPECT_EQ(tree->verticalScrollBar()->value(), 0);
    tree->collapse(index({0, 0, 0}));
    capture("last");
    EXPECT_FALSE(tree->isExpanded(index({0, 0, 0})));
}

TEST_F(LOG_PANEL, TellsLogsOfOneNameApart) {
    capture("ok");
    // Without a trigger in force the next capture gets a trigger row of its own, {0, 0, 1}. Two
    // logs named "ok" now exist, and a double click must go by the whole path and not by the name.
    double_click(index({0, 0})); // the signals without a trigger
    manager()->set_trigger_position("Pre trigger position");
    capture("ok");
    ASSERT_EQ(tree->model()->rowCount(index({0, 0})), 2);
    EXPECT_EQ(index({0, 0, 1, 0}).data().toString(), "ok");
    EXPECT_NE(manager()->get_trigger(), std::string("walk"));
    double_click(index({0, 0, 0, 0}));
    EXPECT_STREQ(manager()->get_trigger(), "walk");
}

TEST_F(LOG_PANEL, ShowsWhatTheSavedFileShows) {
    capture("first");
    capture("second");
    // A null name adds a bare slash, so a signal set without trigger and log reads "/signals//".
    const auto get_shown = [](const BREQ_TX_MANAGER* manager) {
        std::string text;
        for (const char* name : {manager->get_signal_set(), manager->get_trigger(), manager->get_log()})
            text += name ? "/" + std::string(name) : "/";
        return text;
    };
    // Saves the session, opens it in a second window and expects the same capture there.
    // Afterwards it removes that window and returns the focus to the tree for the next step.
    const auto expect = [&](const char* shown) {
        EXPECT_EQ(get_shown(manager()), shown);
        ASSERT_TRUE(window->save_file(path("saved.wdk")));
        auto* other = add_tool<BREQ_FRAME_WND>(true);
        EXPECT_TRUE(other->open_file(path("saved.wdk")));
        EXPECT_EQ(get_shown(other->get_tx_manager()), get_shown(manager()));
        delete other->parentWidget();
        window->activateWindow();
        tree->setFocus();
    };
    const auto remove = [&](const QModelIndex& row) {
        select({row});
        trigger(MIVQ_LOG_DELETE_ACTION);
    };
    double_click(index({0, 0, 0, 0}));
    expect("/signals/walk/first");
    // A trigger's row leads to its latest log, "second", although "first" was shown just before.
    double_click(index({0, 0, 0}));
    expect("/signals/walk/second");
    double_click(index({0, 0}));
    expect("/signals//");
    double_click(index({0, 0, 0}));
    // Deleting the shown log moves on to the one that is left. After the last is deleted, the
    // trigger stays current with no log.
    remove(index({0, 0, 0, 1}));
    expect("/signals/walk/first");
    remove(index({0, 0, 0, 0}));
    expect("/signals/walk/");
}

} // namespace
