/*
 * Types into the node list, the clock field and the table of instances without pressing Return,
 * and checks when such text counts: before a command runs, before the window closes and as a step
 * for undo. The fixture's state() joins condition, clock and instance name into one string, such
 * as "5h clk crossing", which the tests compare whole or by its first two characters. All of this
 * hangs on the keyboard focus, so the window has to be active and each helper sets the focus
 * before it types.
 */
#include "window_test.h"

#include <advanced/breq_object_widget.h>
#include <condition/breq_object.h>
#include <condition/breq_trigger_object.h>
#include <controller/breq_messages.h>
#include <mivq_action_enum.h>
#include <QLineEdit>
#include <QMenu>
#include <QTest>
#include <QTextEdit>
#include <QToolButton>
#include <QTreeView>
#include <view/breq_edit.h>
#include <view/breq_node.h>
#include <view/breq_view.h>
#include <window/breq_config_widget.h>
#include <window/breq_instance_widget.h>

namespace {

// Types texts into the window that nobody finishes with a key.
class TYPED_TEXT : public WINDOW_TEST {
protected:
    void SetUp() override {
        WINDOW_TEST::SetUp();
        open(true);
        window->window()->resize(1100, 780);
        window->activateWindow();
        // In a window that isn't active no field has the focus, and type() would fail at its first
        // check.
        ASSERT_TRUE(QTest::qWaitForWindowActive(window->window()));
        settle(); // the table of instances takes its turn
        settle();
        button = new QToolButton(window);
        // A child added to a window that is already visible stays hidden until it is shown.
        button->show();
    }

    void edit_condition(const char* text) { // of the bus "light"
        BREQ_VIEW* view = layout()->get_view();
        view->setFocus();
        type(BREQ_EDIT::open(view, 1, BREQ_COLUMN_LEVEL_0), text);
    }
    void edit_clock(const char* text) {
        auto* field = layout()->findChild<BREQ_CONFIG_WIDGET*>()->findChild<QLineEdit*>();
        field->setFocus();
        type(field, text);
    }
    void edit_instance(const char* text) {
        auto* table = layout()->findChild<BREQ_INSTANCE_WIDGET*>()->findChild<QTreeView*>();
        table->setFocus();
        table->edit(table->model()->index(0, 0));
        // The editor that the table has just opened holds the focus; if none was opened, the cast
        // gives null and type() reports it.
        type(qobject_cast<QLineEdit*>(QApplication::focusWidget()), text);
    }
    static void type(QLineEdit* field, const char* text) {
        ASSERT_TRUE(field && field->hasFocus());
        // The typed text replaces the old one instead of being added to it.
        field->selectAll();
        QTest::keyClicks(field, text);
    }

    std::string state() const {
        const QString condition =
            BREQ_NODE(manager(), manager()->get_nodes(-1), 1).format_trigger_value(0, true).text;
        QString clock;
        manager()->get_clock(&clock, -1);
        return (condition + ' ' + clock + ' ').toStdString() + manager()->get_instance();
    }

    QToolButton* button = nullptr; // leaves the focus where it is, as those of a toolbar do
};

TEST_F(TYPED_TEXT, CountsBeforeACommandRuns) {
    const auto save = [this] { EXPECT_TRUE(window->save_file(path("other.wdk"))); };
    const auto press_button = [this] {
        QTest::mousePress(button, Qt::LeftButton);
        settle(); // as between the press and the release of a real mouse
        QTest::mouseRelease(button, Qt::LeftButton);
    };
    const auto open_menu = [this] {
        QMenu menu(window);
        menu.addAction("Command");
        // Unlike exec(), popup() returns at once, so the menu can be closed from here.
        menu.popup({});
        menu.close();
    };
    const auto press_key = [this] {
        // Nothing is connected to the action: the shortcut alone has to make the text count. The
        // action leaves the window when it is destroyed at the end of the block.
        QAction command;
        command.setShortcut(Qt::CTRL | Qt::Key_J);
        window->addAction(&command);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_J, Qt::ControlModifier);
    };
    int number = 0;
    for (const std::function<void()>& command :
         std::initializer_list<std::function<void()>>{save, press_button, open_menu, press_key}) {
        // Each command gets its own digit, so text left by the one before can't pass: the third
        // has to end with "3h clk3 name3".
        const std::string digit = std::to_string(++number);
        edit_condition(digit.c_str());
        command();
        // Checked before the next edit, because moving the focus to the clock field could take the
        // condition over as well.
        EXPECT_EQ(state().substr(0, 2), digit + "h");
        edit_clock(("clk" + digit).c_str());
        command();
        edit_instance(("name" + digit).c_str());
        command();
        EXPECT_EQ(state(), digit + "h clk" + digit + " name" + digit);
    }
}

TEST_F(TYPED_TEXT, GoesOnInABoxWithASwitch) {
    manager()->enable_trigger_in(true);
    manager()->set_trigger_in_source(MVR_TRIG_IO_TYPE_PIN);
    settle();
    QLineEdit* pin = nullptr;
    for (QLineEdit* field : layout()->findChildren<QLineEdit*>())
        if (field->accessibleName() == "Trigger in pin") pin = field;
    ASSERT_TRUE(pin);
    pin->setFocus();
    type(pin, "my");
    QAction save;
    save.setShortcut(Qt::CTRL | Qt::Key_J);
    window->addAction(&save);
    QTest::keyClick(pin, Qt::Key_J, Qt::ControlModifier);
    // The keys go to whatever has the focus after the shortcut. "my pin" comes out only if the
    // field kept the focus and its text wasn't selected again. Had the focus gone to the switch of
    // the box, the space would have turned it off, which the last line would notice.
    QTest::keyClicks(QApplication::focusWidget(), " pin");
    EXPECT_EQ(pin->text(), "my pin");
    EXPECT_TRUE(manager()->is_trigger_in_enabled(-1));
}

TEST_F(TYPED_TEXT, StaysOpenForItsOwnMenu) {
    edit_condition("5");
    QWidget* field = QApplication::focusWidget();
    // The menu is a child of the field, unlike the one of the window that makes typed text count.
    // The field stays open, and the condition remains "Xh" as the 5 is not taken over yet.
    QMenu menu(field);
    menu.addAction("Copy");
    menu.popup({});
    EXPECT_TRUE(field->isVisible());
    menu.close();
    EXPECT_EQ(state().substr(0, 2), "Xh");
}

TEST_F(TYPED_TEXT, EndsByTabInItsPlace) {
    edit_condition("5");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
    EXPECT_TRUE(layout()->get_view()->hasFocus()) << "among the instances, the next key might delete one";
    EXPECT_EQ(state().substr(0, 2), "5h");

    manager()->set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
    manager()->set_int_state(-1, "active tab", 2);
    manager()->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT);
    settle();
    BREQ_OBJECT_WIDGET* canvas = layout()->get_canvas();
    BREQ_OBJECT* result =
        manager()->get_shown_condition()->get_objects()->find_object_of_type(BREQ_OTYPE_RESULT);
    QTest::mouseClick(canvas, Qt::LeftButton, {}, result->get_rect().center());
    // Opens the field for the alias of the object that the click has just chosen.
    QTest::keyClick(canvas, Qt::Key_F2);
    type(canvas->findChild<QLineEdit*>(), "start");
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
    EXPECT_TRUE(canvas->hasFocus());
    EXPECT_EQ(result->get_alias(), "start");
}

TEST_F(TYPED_TEXT, KeepsTheWindowOpenWhenItIsWrong) {
    QAction close;
    close.setShortcut(Qt::CTRL | Qt::Key_J);
    window->addAction(&close);
    // The window is the context of the connection, so the connection ends with it.
    QObject::connect(&close, &QAction::triggered, window, [this] { window->parentWidget()->close(); });
    const std::function<void()> ways[] = {
        [this] { window->parentWidget()->close(); },
        [] { QTest::keyClick(QApplication::focusWidget(), Qt::Key_J, Qt::ControlModifier); },
    };
    for (const auto& ask_to_close : ways) {
        edit_condition("wrong");
        ask_to_close();
        settle();
        // The comparison is exact: one attempt to close gives one message, whichever way it was
        // made.
        EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_invalid_value.get_id()});
        ASSERT_TRUE(window && window->isVisible());
    }
    // No new text has been typed since the last refusal, so this time the window closes and its
    // pointer becomes null.
    ways[0]();
    settle();
    EXPECT_FALSE(window);
}

TEST_F(TYPED_TEXT, IsWhatUndoTakesBack) {
    button->setDefaultAction(manager()->get_action(MIVQ_UNDO_ACTION));
    edit_condition("5");
    // Ends the first edit, which makes the 5 a step of its own. The 6 is still being typed when
    // undo is clicked, so it has to be taken over first and is then what undo takes back.
    layout()->get_view()->setFocus();
    edit_condition("6");
    QTest::mouseClick(button, Qt::LeftButton);
    EXPECT_EQ(state().substr(0, 2), "5h");

    manager()->set_trigger_flow_control("State-based");
    settle();
    auto* text = layout()->findChild<QTextEdit*>();
    const QString program = text->toPlainText();
    text->setFocus();
    QTest::keyClicks(text, "x");
    settle();
    QTest::mouseClick(button, Qt::LeftButton);
    settle();
    EXPECT_EQ(text->toPlainText(), program);
    // Only the typed letter was undone, not the change to a flow program before it.
    EXPECT_TRUE(manager()->is_state_mode());
    text->selectAll();
    text->cut();
    // There is no settle() after the cut, so undo meets a change that the window has had no time
    // to process.
    QTest::mouseClick(button, Qt::LeftButton);
    EXPECT_EQ(text->toPlainText(), program);
    EXPECT_TRUE(manager()->is_state_mode());
}

TEST_F(TYPED_TEXT, OnlyTextThatIsNotTakenOverHasAnUndoOfItsOwn) {
    const auto press = [](const QKeySequence& keys) {
        QTest::keySequence(QApplication::focusWidget(), keys);
        settle();
    };
    const auto undo = [&] { press(QKeySequence::Undo); };
    const auto redo = [&] { press(QKeySequence::Redo); };
    edit_condition("5");
    press(Qt::Key_Return);
    edit_clock("fast");
    // The clock is still being typed, so this undo stays within the field and the condition keeps
    // its 5.
    undo();
    EXPECT_EQ(qobject_cast<QLineEdit*>(QApplication::focusWidget())->text(), "clk");
    EXPECT_EQ(state(), "5h clk crossing");
    redo();
    press(Qt::Key_Return);
    EXPECT_EQ(state(), "5h fast crossing");

    manager()->set_trigger_flow_control("State-based");
    settle();
    manager()->set_trigger_flow_control("Sequential");
    settle();
    // Takes back both changes of the flow control, so that the clock is the next step to undo.
    undo();
    undo();
    // Looked up only now, since the changes of the flow control may have rebuilt the panels.
    QWidget* const places[] = {layout()->findChild<BREQ_CONFIG_WIDGET*>()->findChild<QLineEdit*>(),
                               layout()->findChild<BREQ_INSTANCE_WIDGET*>()->findChild<QTreeView*>(),
                               layout()->get_view(), layout()->get_data_setup_tab_widget(-1)};
    for (QWidget* place : places) {
        place->setFocus();
        undo();
        EXPECT_EQ(state(), "5h clk crossing");
        undo();
        EXPECT_EQ(state(), "Xh clk crossing");
        // Two redos bring back "5h fast crossing", from which the next place has to start.
        redo();
        redo();
        EXPECT_EQ(state(), "5h fast crossing");
    }
}

} // namespace
