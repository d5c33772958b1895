/*
 * Drives the analyzer window through its manager, its tabs and the keyboard, and checks what the
 * layout then shows and which widget has the focus. A test opens a session, makes a change, and
 * lets the window follow with settle(), or with send() when the change needs hint bits to reach
 * the views. The outer tab widget has a tab for each instance, and the one inside it holds Data,
 * Setup and whatever trigger tabs the instance needs. Expected texts such as "Data, [Setup]" put
 * the current tab in brackets. Several tests save a session and open it again, so that what they
 * check must have come from the file.
 */
#include "window_test.h"

#include <advanced/breq_object_widget.h>
#include <advanced/breq_operator_widget.h>
#include <mivq_action_enum.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_nodes.h>
#include <mvr_tx_trigger.h>
#include <QAccessible>
#include <QGroupBox>
#include <QLineEdit>
#include <QScreen>
#include <QTabBar>
#include <QTest>
#include <QTextEdit>
#include <QTreeView>
#include <set>
#include <view/breq_view.h>
#include <window/breq_hierarchy_widget.h>
#include <window/breq_instance_page.h>
#include <window/breq_log_widget.h>

class BREQ_LAYOUT_WIDGET_TEST : public WINDOW_TEST {
protected:
    // The tab widgets for data and setup are QTabWidgets too, so this relies on the outer one
    // being found first.
    QTabWidget* instance_tabs() const { return layout()->findChild<QTabWidget*>(); }
    // Each title is followed by a space and the current one has a star before it, so two instances
    // with the second shown give "crossing *auto_wendrak_1 ", and no instance gives an empty text.
    std::string instances() const {
        std::string text;
        for (int i = 0; i < instance_tabs()->count(); ++i)
            text += (i == instance_tabs()->currentIndex() ? "*" : "") +
                    instance_tabs()->tabText(i).toStdString() + " ";
        return text;
    }
    // Takes any BREQ_HINT bits joined by OR and settles before it returns, so that an expectation
    // can follow at once.
    void send(unsigned hint) {
        manager()->update_all_views(nullptr, static_cast<int>(hint));
        settle();
    }
    // A panel is known by the text of its title label. isVisible() is false as soon as a parent is
    // hidden, so a label inside a hidden panel does not count.
    bool is_shown(const char* panel) const {
        const QList<QLabel*> labels = layout()->findChildren<QLabel*>();
        return std::ranges::any_of(
            labels, [&](const QLabel* label) { return label->text() == panel && label->isVisible(); });
    }
};

TEST_F(BREQ_LAYOUT_WIDGET_TEST, HasATabForEachInstance) {
    open();
    EXPECT_EQ(instances(), "*crossing ");
    manager()->add_instance();
    send(BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT);
    EXPECT_EQ(instances(), "crossing *auto_wendrak_1 ");
    instance_tabs()->setCurrentIndex(0);
    EXPECT_STREQ(manager()->get_instance(), "crossing");

    // A power-up trigger is shown on its instance's tab.
    manager()->enable_powerup_trigger(0, true);
    // The power-up trigger takes a row in the manager but no tab. Rows are now 0 for crossing, 1
    // for its power-up trigger and 2 for auto_wendrak_1, which is why the count is 3 and rows 0
    // and 1 share a tab widget.
    settle();
    EXPECT_EQ(instances(), "*crossing auto_wendrak_1 ");
    EXPECT_EQ(manager()->get_num_instances(), 3);
    EXPECT_EQ(layout()->get_data_setup_tab_widget(1), layout()->get_data_setup_tab_widget(0));
    EXPECT_NE(layout()->get_data_setup_tab_widget(2), layout()->get_data_setup_tab_widget(0));

    // The power-up row goes together with its instance. That leaves auto_wendrak_1 in row 0, so
    // the second removal names row 0 again.
    manager()->remove_instance(0);
    send(BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT);
    EXPECT_EQ(instances(), "*auto_wendrak_1 ");
    manager()->remove_instance(0);
    send(BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT);
    EXPECT_EQ(instances(), "");
    EXPECT_TRUE(manager()->is_setup_mode());
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, HasATabForEachDrawnConditionAndTheFlow) {
    open();
    // A QPointer turns null when its widget is destroyed, so the last check of this test shows
    // that the page itself lived through all the changes of tabs, and was not replaced by a new
    // one of the same title.
    const QPointer<QWidget> setup = layout()->get_data_setup_tab_widget(-1)->widget(1);
    manager()->set_trigger_level("2");
    // Levels count from 0 but titles from 1, so level 1 gives "Advanced Trigger 2". Level 0 stays
    // basic and gets no tab.
    manager()->set_advanced_trigger(1, MVR_LTYPE_ADVANCED);
    send(BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT);
    EXPECT_EQ(tabs(), "Data, [Setup], Advanced Trigger 2");
    manager()->set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
    // The state is an index among the tabs as they will be after the update: 0 Data, 1 Setup, 2
    // level 0, 3 level 1. It is set before send(), which makes the window follow it.
    manager()->set_int_state(-1, "active tab", 3);
    send(BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT);
    EXPECT_EQ(tabs(), "Data, Setup, Advanced Trigger 1, [Advanced Trigger 2]");
    int level = -1;
    EXPECT_TRUE(manager()->is_advanced_mode(&level));
    EXPECT_EQ(level, 1);

    manager()->set_trigger_flow_control("State-based");
    settle();
    EXPECT_EQ(tabs(), "Data, Setup, Advanced Trigger 1, Advanced Trigger 2, [State-Based Trigger Flow]");
    EXPECT_TRUE(manager()->is_state_mode());
    manager()->set_trigger_flow_control("Sequential");
    // Both the current tab, the flow, and the tab of level 0 go away here. Setup has to become
    // current, while level 1 is still advanced and keeps its tab.
    manager()->set_advanced_trigger(0, MVR_LTYPE_BASIC_AND);
    send(BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT);
    EXPECT_EQ(tabs(), "Data, [Setup], Advanced Trigger 2");
    EXPECT_TRUE(setup) << "what the user works in stays";
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, OpensEachInstanceWhereItWasLeft) {
    open();
    manager()->set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
    // Tab 2 is the drawn condition of the first instance, and -1 stands for the current one. The
    // instance added next becomes current and is left on Setup, so the two must come back with
    // different tabs.
    manager()->set_int_state(-1, "active tab", 2);
    manager()->add_instance();
    manager()->save_active_tabs();
    ASSERT_TRUE(window->save_file(path("other.wdk")));
    ASSERT_TRUE(window->open_file(path("other.wdk")));
    settle();
    EXPECT_EQ(tabs(), "Data, [Setup]");
    instance_tabs()->setCurrentIndex(0);
    settle();
    EXPECT_EQ(tabs(), "Data, Setup, [Advanced Trigger 1]");
    EXPECT_TRUE(layout()->get_canvas()->isVisible());
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, SignalsKeepTheKeyboardWhenAnotherTabIsShown) {
    open();
    window->activateWindow();
    manager()->add_instance();
    send(BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT);
    layout()->get_view()->setFocus();
    instance_tabs()->setCurrentIndex(0);
    settle();
    EXPECT_TRUE(layout()->get_view()->hasFocus()) << "the next key might change the lock mode";
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(0);
    settle();
    EXPECT_TRUE(layout()->get_view()->hasFocus()) << "among the instances, the next key might delete one";
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(1);
    layout()->get_view()->setFocus();
    // Here the capture itself turns to the Data tab, whereas the steps before changed the tab
    // directly. The focus has to outlast both ways.
    send(BREQ_HINT_CAPTURED | BREQ_HINT_LAYOUT);
    EXPECT_EQ(tabs(), "[Data], Setup");
    EXPECT_TRUE(layout()->get_view()->hasFocus()) << "a capture";

    // What stands beside the analyzer keeps it.
    QLineEdit console(main);
    console.show();
    console.setFocus();
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(1);
    // Two switches in a row, to Data by the capture and back to Setup by the stored state, both
    // happen while the console has the focus. Neither may pull it into the analyzer.
    send(BREQ_HINT_CAPTURED | BREQ_HINT_LAYOUT);
    manager()->set_int_state(-1, "active tab", 1);
    send(BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT);
    EXPECT_EQ(tabs(), "Data, [Setup]");
    EXPECT_TRUE(console.hasFocus());
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, AClickOnATabGivesTheKeyboardToTheSignalsInSight) {
    open();
    window->activateWindow();
    manager()->set_trigger_flow_control("State-based");
    manager()->add_instance();
    manager()->set_instance(0);
    manager()->set_int_state(-1, "active tab", 2);
    // The tab is stored before saving, so that the file opens with the flow in front and the
    // signals hidden behind it.
    manager()->save_active_tabs();
    ASSERT_TRUE(window->save_file(path("other.wdk")));
    ASSERT_TRUE(window->open_file(path("other.wdk")));
    settle();
    EXPECT_EQ(tabs(), "Data, Setup, [State-Based Trigger Flow]");
    EXPECT_FALSE(layout()->get_view()->hasFocus()) << "the next key would delete signals out of sight";

    auto* instances = layout()->findChild<QTreeView*>();
    // Puts the focus in the tree before each click, so that a result of true can only come from
    // the click and not from an earlier one.
    const auto click = [&](const QTabWidget* clicked, int tab) {
        instances->setFocus();
        QTest::mouseClick(clicked->tabBar(), Qt::LeftButton, {}, clicked->tabBar()->tabRect(tab).center());
        settle();
        return layout()->get_view()->hasFocus();
    };
    // The second click on tab 1 hits the tab that is already current. QTabWidget reports no change
    // then, so a handler for changed tabs alone would not be enough to move the focus.
    for (const int tab : {1, 1, 0})
        EXPECT_TRUE(click(layout()->get_data_setup_tab_widget(0), tab)) << tab;
    EXPECT_TRUE(click(instance_tabs(), 1));
    EXPECT_TRUE(click(instance_tabs(), 0));
    // The flow tab hides the signals, so the view must not get the keyboard, yet the tree has to
    // lose it as well.
    EXPECT_FALSE(click(layout()->get_data_setup_tab_widget(0), 2));
    EXPECT_FALSE(instances->hasFocus());
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, UndoShowsWhatItTakesBack) {
    open();
    window->activateWindow();
    QTabWidget* shown = layout()->get_data_setup_tab_widget(-1);
    // Each call has a guard of its own and so makes one step to undo. The six edits are taken back
    // by four calls of undo() and two direct ones, in reverse order.
    const auto edit = [this](auto&& change) {
        const BREQ_ACTION_GUARD guard(manager());
        change(manager()->get_trigger_object());
    };
    // Starts from a given tab with the focus on the signals, so that the tab seen afterwards is
    // the choice of the undo.
    const auto undo = [&](int tab) {
        shown->setCurrentIndex(tab);
        layout()->get_view()->setFocus();
        settle();
        QMetaObject::invokeMethod(window, "on_undo_action");
        settle();
        return tabs();
    };
    edit([&](auto*) { manager()->set_trigger_flow_control("State-based"); });
    settle();
    auto* text = layout()->findChild<QTextEdit*>();
    text->setFocus();
    EXPECT_TRUE(text->hasFocus());
    edit([](MVR_TX_TRIGGER* trigger) { trigger->set_flow_control_counter_count(1); });
    edit([](MVR_TX_TRIGGER* trigger) { trigger->set_flow_control_counter_count(2); });
    edit([&](auto*) { manager()->set_node_alias(0, "go"); });
    edit([&](auto*) { manager()->delete_node(0, 0); });
    edit([](MVR_TX_TRIGGER* trigger) { trigger->set_trigger_condition(1, 0, MVR_CTYPE_FALLING_EDGE); });
    settle();
    // All four start from Data. A condition leads to Setup and a counter to the flow, while a
    // signal and its name can be seen in Data, so the tab stays.
    EXPECT_EQ(undo(0), "Data, [Setup], State-Based Trigger Flow") << "a condition";
    EXPECT_EQ(undo(0), "[Data], Setup, State-Based Trigger Flow") << "a signal that was deleted";
    EXPECT_EQ(undo(0), "[Data], Setup, State-Based Trigger Flow") << "its name";
    EXPECT_EQ(undo(0), "Data, Setup, [State-Based Trigger Flow]") << "a counter";
    EXPECT_FALSE(text->hasFocus()) << "the next key would end what can be redone";
    QMetaObject::invokeMethod(window, "on_undo_action"); // goes on, and not with the text that the tab shows
    // Even with the focus in the text, the undo must go to the session. It takes back the flow
    // itself, and the tab that holds the text disappears with it.
    text->setFocus();
    QMetaObject::invokeMethod(window, "on_undo_action");
    settle();
    EXPECT_EQ(tabs(), "Data, [Setup]") << "the flow";
    EXPECT_TRUE(layout()->get_view()->hasFocus()) << "among the instances, the next key might delete one";
    auto* logs = layout()->findChild<BREQ_LOG_WIDGET*>()->findChild<QTreeView*>();
    logs->setFocus();
    // Two steps are redone, the flow and the first counter value, which brings the flow tab back
    // to the front.
    QMetaObject::invokeMethod(window, "on_redo_action");
    QMetaObject::invokeMethod(window, "on_redo_action");
    settle();
    EXPECT_EQ(tabs(), "Data, Setup, [State-Based Trigger Flow]");
    EXPECT_TRUE(logs->hasFocus()) << "a panel keeps it";
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, UndoShowsTheTriggerThatItTakesBack) {
    open();
    manager()->enable_powerup_trigger(0, true);
    const auto edit = [this](int row, auto&& change) {
        manager()->set_instance(row);
        const BREQ_ACTION_GUARD guard(manager());
        change();
    };
    const auto set_condition = [this] {
        manager()->get_trigger_object()->set_trigger_condition(0, 0, MVR_CTYPE_FALLING_EDGE);
    };
    // Both rows get the same change, so only the row that becomes current tells which of the two
    // an undo took back. Row 1 is the power-up trigger of row 0.
    edit(0, set_condition);
    edit(1, set_condition);
    edit(0, [this] { manager()->set_node_alias(0, "go"); });
    manager()->set_instance(1);
    const auto undo = [this] {
        manager()->on_edit_undo();
        settle();
        return manager()->get_current_instance_index();
    };
    // The steps come back in the order name, power-up condition, normal condition. The name
    // belongs to both rows, so there is no reason to leave row 1. Each of the others is undone
    // from the wrong row or must lead to a different one.
    EXPECT_EQ(undo(), 1) << "both show the name";
    manager()->set_instance(0);
    EXPECT_EQ(undo(), 1) << "a condition of the power-up trigger";
    EXPECT_EQ(undo(), 0) << "a normal one";
    manager()->set_instance(1);
    manager()->on_edit_redo();
    EXPECT_EQ(manager()->get_current_instance_index(), 0);
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, TheKeyboardReachesAllControls) {
    open();
    window->activateWindow();
    settle();
    EXPECT_TRUE(layout()->get_view()->hasFocus()) << "from the start";
    std::set<QWidget*> reached;
    // Presses Tab until a widget has the focus for the second time, with 200 as a limit. That
    // widget must be the view where it began. If it were another one, the keys would be caught in
    // a smaller circle that leaves out the rest.
    while (reached.size() < 200 && reached.insert(QApplication::focusWidget()).second)
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
    EXPECT_EQ(QApplication::focusWidget(), layout()->get_view());
    EXPECT_GT(reached.size(), 20);
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, ShowsTheOperatorsBesideTheCanvas) {
    open();
    manager()->set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
    send(BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT);
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(2);
    settle();
    const auto* library = layout()->findChild<BREQ_OPERATOR_WIDGET*>();
    EXPECT_NEAR(library->height(), library->parentWidget()->height() / 2, 10);
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, ShowsTheViewInTheCurrentTab) {
    open();
    QTabWidget* tabs = layout()->get_data_setup_tab_widget(-1);
    QSize data_size;
    // The size of the view is measured on Data only. On Setup, get_data_size() still has to give
    // the one from Data, though the view has moved to the other page and may have another size
    // there.
    for (int tab : {0, 1, 0}) {
        tabs->setCurrentIndex(tab);
        settle();
        if (tab == 0) data_size = layout()->get_view()->size();
        EXPECT_EQ(layout()->get_data_size(), data_size);
        EXPECT_TRUE(layout()->get_view()->isVisible());
        EXPECT_TRUE(tabs->widget(tab)->isAncestorOf(layout()->get_view()));
        EXPECT_EQ(manager()->get_int_state(-1, "active tab", -1), tab);
    }
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, ShowsCapturedDataUnlessTheUserChoseAnotherTabMeanwhile) {
    constexpr unsigned CAPTURED = BREQ_HINT_LAYOUT | BREQ_HINT_CAPTURED;
    constexpr unsigned ENDED = BREQ_HINT_LAYOUT | BREQ_HINT_IDLE | BREQ_HINT_REFRESH;
    open();
    send(CAPTURED);
    EXPECT_EQ(tabs(), "[Data], Setup");
    // The user picks Setup after this state is set, so the next capture leaves the tab alone. The
    // choice holds for that run only: after the new state and ENDED, a capture turns to Data
    // again.
    manager()->set_instance_acq_state(0, 0x2000);
    layout()->get_data_setup_tab_widget(-1)->setCurrentIndex(1);
    send(CAPTURED);
    EXPECT_EQ(tabs(), "Data, [Setup]");
    manager()->set_instance_acq_state(0, 0x40000);
    send(ENDED);
    send(CAPTURED);
    EXPECT_EQ(tabs(), "[Data], Setup");

    // Data of the power-up trigger calls its row, and back.
    manager()->enable_powerup_trigger(0, true);
    settle();
    // The order on, off, on makes the current row change in both directions. Adding 0U makes the
    // enum value unsigned, so that the list has one type.
    for (const unsigned power_up : {BREQ_HINT_POWER_UP + 0U, 0U, BREQ_HINT_POWER_UP + 0U}) {
        send(CAPTURED | power_up);
        EXPECT_EQ(manager()->is_power_up_row(-1), power_up != 0);
    }
    // The last pass left the power-up row current. With that row gone, a late capture that still
    // carries the hint must end on row 0.
    manager()->enable_powerup_trigger(0, false);
    settle();
    send(CAPTURED | BREQ_HINT_POWER_UP);
    EXPECT_EQ(manager()->get_current_instance_index(), 0);
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, ComesBackWithTheSession) {
    open(true);
    window->window()->resize(796, 770); // the screen without the window's frame
    settle();
    // Read back after settling, as the window may not get exactly the size that was asked for.
    const QSize size = window->size();
    manager()->get_action(MIVQ_SHOW_JTAG_ACTION)->setChecked(false);
    manager()->get_action(MIVQ_SHOW_HIERARCHY_ACTION)->setChecked(false);
    ASSERT_TRUE(window->save_file(path("other.wdk")));
    // Deletes the window along with its parent, so the size and the hidden panels can only come
    // from the file.
    delete window->parentWidget();

    open(true, "other.wdk");
    EXPECT_EQ(window->size(), size);
    EXPECT_FALSE(manager()->get_action(MIVQ_SHOW_JTAG_ACTION)->isChecked());
    EXPECT_FALSE(is_shown("Hierarchy Display:"));
    EXPECT_TRUE(is_shown("Signal Configuration:"));
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, EachControlHasANameOfItsOwn) {
    open();
    for (QWidget* control : layout()->findChildren<QWidget*>()) {
        const bool has_title = qobject_cast<QGroupBox*>(control);
        if (!has_title && !qobject_cast<QAbstractButton*>(control) && !qobject_cast<QTreeView*>(control))
            continue;
        // Screen readers announce this name. One letter is asked for, so a button that offers only
        // a sign such as "..." fails.
        const QString name = QAccessible::queryAccessibleInterface(control)->text(QAccessible::Name);
        EXPECT_THAT(name.toStdString(), testing::ContainsRegex("[A-Za-z]"))
            << control->metaObject()->className() << ' ' << control->toolTip().toStdString();
        if (!has_title) continue;
        EXPECT_TRUE(control->property("title").toString().startsWith(name)) << name.toStdString();
    }
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, TakesNoHarmFromStoredSizes) {
    open(true);
    const int many[] = {1, 2, 3, 4};
    MVR_TX_SESSION* session = manager()->get_tx_session();
    // Far too large, empty and negative sizes must all leave a window that fits the screen in
    // height and a view of more than 20 pixels.
    for (const QSize size : {QSize(40000, 40000), QSize(0, 0), QSize(-5, -5)}) {
        manager()->set_size_state("frame size", size);
        manager()->set_size_state("jtag widget size", size);
        manager()->set_int_state("hierarchy widget height", size.height());
        layout()->restore_layout_from_session();
        settle();
        EXPECT_LE(window->window()->height(), window->screen()->size().height());
        EXPECT_GT(layout()->get_view()->height(), 20) << size.height();
    }
    // Four numbers are stored where a size has two, so the count is wrong as well as the values.
    session->set_global_data("frame size", many, 4);
    session->set_global_data("jtag widget size", many, 4);
    layout()->restore_layout_from_session();
    settle();
    EXPECT_GT(layout()->get_view()->height(), 20);
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, LeavesTheSignalsMostRoomOnASmallScreen) {
    open(true);
    // A height of 1 makes the window take the least height it allows. 1280 / 1.5 is about 853 and
    // 720 / 1.5 is 480, so a width of 850 and a limit of 460 stay a little below both.
    window->window()->resize(850, 1);
    settle();
    EXPECT_LT(window->window()->height(), 460) << "1280 by 720 pixels, half as large again as usual";
    EXPECT_GT(layout()->get_view()->height(), 4 * layout()->get_hierarchy_widget()->height());
}

TEST_F(BREQ_LAYOUT_WIDGET_TEST, MovesSplittersOfAllInstances) {
    open();
    manager()->add_instance();
    send(BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT);
    const auto get_view_width = [&](int tab) {
        instance_tabs()->setCurrentIndex(tab);
        settle();
        return layout()->get_view()->width();
    };
    const int width = get_view_width(0);
    EXPECT_EQ(get_view_width(1), width);
    BREQ_SPLITTER_SIZES* sizes = layout()->get_splitter_sizes();
    // The view is expected to lose 100 pixels, which means that the second part had 354 before.
    // Tab 1 is current at this point, so the page in sight and the hidden one are both checked.
    sizes->set(BREQ_INSTANCE_PAGE::SPLITTER_SETUP, {-1, 454});
    EXPECT_EQ(get_view_width(1), width - 100);
    EXPECT_EQ(get_view_width(0), width - 100);
    sizes->set(BREQ_INSTANCE_PAGE::SPLITTER_LOWER, {100, -1});
    EXPECT_EQ(manager()->get_int_state("hierarchy widget width", -1), 100);
}
