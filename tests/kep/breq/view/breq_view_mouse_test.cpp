/*
 * Sends mouse, wheel and key events to the view and checks the resulting selection, tree, time
 * bars, zoom and scroll position. Points are computed from the current grid and time axis, so they
 * must be taken anew after scrolling, zooming or folding. Changes to the document go through the
 * manager, and refresh lets the view follow them. Closed editors stay children of the view until
 * deferred deletions run, so tests flush these before they look for the next editor.
 */
#include "view_test.h"

#include <gmock/gmock.h>
#include <mvr_tx_instance.h>
#include <QApplication>
#include <QBackingStore>
#include <QCursor>
#include <QDrag>
#include <QToolButton>
#include <QtTest/QTest>
#include <QtTest/qtestspontaneevent.h>
#include <QWheelEvent>
#include <view/breq_edit.h>
#include <view/breq_node.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class VIEW_MOUSE : public VIEW_TEST {
protected:
    VIEW_MOUSE() { focus(); }

    // Handles pending events as well, so that the focus has arrived before the first key is sent.
    void focus() {
        view.activateWindow();
        view.setFocus();
        QApplication::processEvents();
    }

    // Works on the layout of the moment. A row that is scrolled out of sight gives an empty
    // rectangle.
    QRect frame(int node, int column) const {
        return view.make_grid().get_cell(breq_get_node_row(node), column).frame;
    }
    QPoint name(int node) const { return frame(node, BREQ_COLUMN_NAME).center(); }
    void click(const QPoint& point, Qt::KeyboardModifiers keys = {},
               Qt::MouseButton button = Qt::LeftButton) {
        QTest::mouseClick(&view, button, keys, point);
    }
    // The place of a sample on the ruler.
    QPoint ruler(int sample) const { return QPoint(view.make_axis(view.make_grid()).get_x(sample), 10); }
    // Built by hand so that the left button counts as held. The move itself changes no button,
    // hence NoButton beside it.
    void move_pressed(const QPoint& to, Qt::KeyboardModifiers keys = {}) {
        QMouseEvent move(QEvent::MouseMove, to, view.mapToGlobal(to), Qt::NoButton, Qt::LeftButton, keys);
        QApplication::sendEvent(&view, &move);
    }
    // Goes from start to end in a single move, without points between them. The grid isn't
    // consulted again, so both points refer to the layout before the press.
    void drag(const QPoint& from, const QPoint& to, Qt::KeyboardModifiers keys = {}) {
        QTest::mouseMove(&view, from);
        QTest::mousePress(&view, Qt::LeftButton, keys, from);
        move_pressed(to, keys);
        QTest::mouseRelease(&view, Qt::LeftButton, keys, to);
    }
    // A started drag leaves a QDrag as a child of the view. It is deleted here, otherwise the next
    // call would find it again and report a drag that never began.
    bool is_dragged_from(const QPoint& point) {
        drag(point, point + QPoint(0, 60));
        const bool is_dragged = view.findChild<QDrag*>(); // goes with the next events
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        return is_dragged;
    }
    // Positive angles turn the wheel away from the user, and 120 is one notch. The event goes
    // first to the given place, which may be a child of the view, and reaches the view only if
    // that child ignores it.
    void turn_wheel(int angle, Qt::KeyboardModifiers keys = {}, int sideways = 0, QWidget* place = nullptr) {
        if (!place) place = &view;
        const QPoint point = place->rect().center();
        QWheelEvent event(point, place->mapToGlobal(point), QPoint(), QPoint(sideways, angle), Qt::NoButton,
                          keys, Qt::NoScrollPhase, false);
        // sendEvent would clear this mark again, so the event is passed to notify directly.
        QSpontaneKeyEvent::setSpontaneous(&event); // as those of the user are
        qApp->notify(place, &event);
    }
    std::vector<int> bars() const { return view.get_time_bars().get_samples(); }

    // The nodes are 0 for request, 1 for this group, 2 to 4 for light[2], light[1] and light[0],
    // and 5 for walk. The group has no samples of its own, so captures have five rows for six
    // nodes.
    static constexpr int LIGHT = 1; // with three members
    static constexpr int WALK = 5;
    const std::vector<std::string> flat = std::vector<std::string>(5, std::string(1000, '0'));
};

} // namespace

TEST_F(VIEW_MOUSE, SelectsRows) {
    click(name(0));
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(0));
    click(name(WALK), Qt::ControlModifier);
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(0, WALK));
    click(name(0), Qt::ControlModifier);
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(WALK));
    // The click before took row 0 out of the selection but still made it the start of the range.
    // The range replaces the selection, so WALK drops out.
    click(name(LIGHT), Qt::ShiftModifier);
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(0, 1)) << "from the last click without Shift";
    click(name(WALK));
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(WALK));
    // No row is at this point, which clears the selection.
    click(QPoint(790, 200));
    EXPECT_THAT(view.get_selected_nodes(), IsEmpty());
}

TEST_F(VIEW_MOUSE, SecondClickOnANameChangesIt) {
    const auto get_editor = [this] { return view.findChild<BREQ_EDIT*>(); };
    click(name(LIGHT));
    EXPECT_FALSE(get_editor());
    click(name(LIGHT));
    ASSERT_TRUE(get_editor());
    EXPECT_EQ(get_editor()->text(), "light");
    // The editor opens with its text selected, so the first letter typed replaces all of it.
    QTest::keyClicks(get_editor(), "lamp");
    EXPECT_EQ(get_editor()->text(), "lamp") << "in place of the former name";
    QTest::keyClick(get_editor(), Qt::Key_Escape);
    EXPECT_EQ(rows(), "request light(light[2] light[1] light[0]) walk");
    // Without this the next search could find the editor that Escape has closed.
    QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);

    click(name(LIGHT));
    ASSERT_TRUE(get_editor());
    get_editor()->setText("lamp");
    QTest::keyClick(get_editor(), Qt::Key_Return);
    EXPECT_EQ(rows(), "request lamp(light[2] light[1] light[0]) walk");
    manager.on_edit_undo();
    EXPECT_EQ(rows(), "request light(light[2] light[1] light[0]) walk");
}

TEST_F(VIEW_MOUSE, ADoubleClickSelectsAllThatTheCellHas) {
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_node_group_display_type(LIGHT, MVR_GTYPE_SIGNED_DEC);
        // Three members hold -4 to 3 as a signed number, so -3 fits.
        manager.set_trigger_value("-3", LIGHT, 0, -1);
        // The blank matters: selecting by words would take only one half of the alias.
        manager.set_node_alias(LIGHT, "main lamp");
    }
    refresh();
    for (const int column : {BREQ_COLUMN_LEVEL_0, BREQ_COLUMN_ALIAS}) {
        click(frame(LIGHT, column).center());
        auto* editor = view.findChild<BREQ_EDIT*>();
        ASSERT_TRUE(editor);
        // Events go straight to the editor with the left button held, so a move after a press or a
        // double click counts as dragging.
        const auto send = [editor](QEvent::Type type, const QPointF& point) {
            QMouseEvent event(type, point, editor->mapToGlobal(point), Qt::LeftButton, Qt::LeftButton, {});
            QApplication::sendEvent(editor, &event);
        };
        const char* whole = column == BREQ_COLUMN_ALIAS ? "main lamp" : "-3";
        const QPoint center = editor->rect().center();
        send(QEvent::MouseButtonDblClick, center);
        // One pixel of movement with the button down would normally start to change the selection.
        // After a double click it must still cover the whole text.
        send(QEvent::MouseMove, center - QPoint(1, 0));
        EXPECT_EQ(editor->selectedText(), whole) << "also when the hand trembles";
        QTest::mouseRelease(editor, Qt::LeftButton, {}, center);
        // An ordinary press drops the selection again, and dragging from there to the other end
        // must select as usual.
        send(QEvent::MouseButtonPress, editor->rect().topRight());
        EXPECT_EQ(editor->selectedText(), "");
        send(QEvent::MouseMove, editor->rect().topLeft());
        EXPECT_NE(editor->selectedText(), "") << "by dragging";
        QTest::keyClick(editor, Qt::Key_Escape);
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
}

// Cells copied from a spreadsheet bring a line end and perhaps a tab. These must not spoil the
// value: 5 in the three members of the group is 101. The undo brings the former value back for the
// next pass.
TEST_F(VIEW_MOUSE, ACellTakesValuesOfSpreadsheets) {
    for (const char* end : {"\n", "\r\n", "\t\r\n"}) {
        click(frame(LIGHT, BREQ_COLUMN_LEVEL_0).center());
        auto* editor = view.findChild<BREQ_EDIT*>();
        ASSERT_TRUE(editor);
        editor->setText(QString("5") + end);
        QTest::keyClick(editor, Qt::Key_Return);
        EXPECT_EQ(BREQ_NODE(&manager, manager.get_nodes(-1), LIGHT).get_trigger_pattern(0).letters, "101");
        manager.on_edit_undo();
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
}

TEST_F(VIEW_MOUSE, AnOpenEditStaysWithItsRow) {
    // Clearing the selection makes the first click select and the second one open the editor. The
    // ASSERT leaves only this lambda, not the test that calls it.
    const auto edit = [this](int node, const char* text) {
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        view.select_all_nodes(false);
        click(name(node));
        click(name(node));
        auto* editor = view.findChild<BREQ_EDIT*>();
        ASSERT_TRUE(editor);
        editor->setText(text);
    };
    const auto change = [this](const auto& use) { // as scripts do
        {
            const BREQ_ACTION_GUARD guard(&manager);
            use();
        }
        refresh();
    };
    edit(WALK, "go");
    change([this] { manager.delete_node("request"); });
    // The closed editor is hidden but not yet deleted, so it can still be found. Its text was
    // dropped, as walk keeps its name below.
    EXPECT_FALSE(view.findChild<BREQ_EDIT*>()->isVisible());
    EXPECT_EQ(rows(), "light(light[2] light[1] light[0]) walk");

    // With request gone, the group is node 0, its members are 1 to 3 and walk is 4.
    edit(4, "go");
    const int top = view.findChild<BREQ_EDIT*>()->y();
    view.toggle_node_expansion(0);
    // Three members of 20 pixels unfold above walk, and its editor must move down with it.
    EXPECT_EQ(view.findChild<BREQ_EDIT*>()->y(), top + 60);
    // The list must be higher than the view, or the wheel would have nothing to scroll. Unlike the
    // deletion above, scrolling keeps what was typed.
    view.resize(800, 100);
    turn_wheel(-120);
    EXPECT_EQ(rows(), "light(light[2] light[1] light[0]) go") << "scrolling ends it";
}

TEST_F(VIEW_MOUSE, TheWheelOverATextThatIsTypedLeavesItOpen) {
    view.toggle_node_expansion(LIGHT);
    // Unfolded rows in a low view give the list room to scroll, so an editor that stays open does
    // so because of where the wheel was turned.
    view.resize(800, 130);
    click(frame(LIGHT, BREQ_COLUMN_LEVEL_0).center());
    auto* editor = view.findChild<BREQ_EDIT*>();
    ASSERT_TRUE(editor);
    turn_wheel(-120, {}, 0, editor);
    EXPECT_TRUE(editor->isVisible());
    turn_wheel(-120);
    // The pointer is still good here because the deferred deletion hasn't run yet.
    EXPECT_FALSE(editor->isVisible()) << "scrolled away";
}

// Only the name of another signal gives a message. Its own name, an empty text and a free name are
// accepted without one, and an empty text doesn't rename the signal.
TEST_F(VIEW_MOUSE, TellsThatANameIsTaken) {
    for (const char* name_of_walk : {"request", "walk", "", "go"}) {
        view.select_all_nodes(false);
        click(name(WALK));
        click(name(WALK));
        view.findChild<BREQ_EDIT*>()->setText(name_of_walk);
        QTest::keyClick(view.findChild<BREQ_EDIT*>(), Qt::Key_Return);
        // The message is posted, so nothing may have arrived before events are processed.
        EXPECT_THAT(messages.take_ids(), IsEmpty()) << "only after the command that ended the edit";
        QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QApplication::processEvents();
        // The comparison gives 0 or 1, which is the number of messages expected.
        EXPECT_EQ(messages.take_ids().size(), name_of_walk == std::string("request")) << name_of_walk;
    }
    EXPECT_EQ(rows(), "request light(light[2] light[1] light[0]) go");
}

TEST_F(VIEW_MOUSE, AConditionHasANameThatProgramsCanUse) {
    // The order matters: the first name is refused, so the condition is still called condition1
    // when the second case types that name with a blank behind it. Blanks at the end are dropped
    // without a message.
    const struct {
        const char *typed, *name;
        unsigned message = 0;
    } cases[] = {
        {"data>5", "condition1", breq_msg_obreq_unusable_name.get_id()},
        {"condition1 ", "condition1"},
        {"busy ", "busy"},
    };
    for (const auto& [typed, name, message] : cases) {
        BREQ_EDIT* editor = BREQ_EDIT::open(&view, BREQ_EDIT::HEADER, BREQ_COLUMN_LEVEL_0);
        ASSERT_TRUE(editor);
        editor->setText(typed);
        QTest::keyClick(editor, Qt::Key_Return);
        QApplication::processEvents();
        EXPECT_STREQ(manager.get_trigger_level_name(0, -1), name);
        EXPECT_EQ(messages.take_ids(), message ? std::vector{message} : std::vector<unsigned>()) << typed;
    }
}

TEST_F(VIEW_MOUSE, BoxesTurnAllMembersInOneStep) {
    MVR_TX_TRIGGER* trigger = manager.get_trigger_object();
    const QPoint box = frame(LIGHT, BREQ_COLUMN_DATA_ENABLE).center();
    // This point is still in the cell but outside the box, so the click selects the row and turns
    // nothing.
    click(box + QPoint(15, 0));
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(LIGHT)) << "beside the box";
    // Other buttons must leave the box alone, so the members keep their type until the left click
    // below.
    for (const Qt::MouseButton button : {Qt::MiddleButton, Qt::BackButton, Qt::ForwardButton}) {
        click(box, {}, button);
        EXPECT_EQ(trigger->get_capture_type(LIGHT + 1), MVR_WTYPE_BOTH) << button;
    }
    click(box);
    for (int member = LIGHT + 1; member < WALK; ++member)
        EXPECT_EQ(trigger->get_capture_type(member), MVR_WTYPE_TRIGGER);
    EXPECT_THAT(view.get_selected_nodes(), IsEmpty());
    // A single undo must bring back what one click changed in all three members.
    manager.on_edit_undo();
    // The trigger object is asked for again after the undo, instead of using the pointer taken at
    // the start.
    EXPECT_EQ(manager.get_trigger_object()->get_capture_type(LIGHT + 1), MVR_WTYPE_BOTH);
    // What is locked can't be turned.
    manager.set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, false);
    click(box);
    EXPECT_EQ(manager.get_trigger_object()->get_capture_type(LIGHT + 1), MVR_WTYPE_BOTH);
    click(name(0));
    // Selecting is still possible under the lock, but neither the Delete key nor dragging may
    // change the tree.
    QTest::keyClick(&view, Qt::Key_Delete);
    EXPECT_EQ(rows(), "request light(light[2] light[1] light[0]) walk");
    EXPECT_FALSE(is_dragged_from(name(0)));
}

// In the other tabs a row must be selected first.
TEST_F(VIEW_MOUSE, SignalsAreDraggedToTheCanvasAtOnce) {
    EXPECT_FALSE(is_dragged_from(name(0)));
    view.on_edit_select_all();
    EXPECT_TRUE(is_dragged_from(name(0)));
    window.tab = {BREQ_WINDOW::TAB_ADVANCED, 0};
    EXPECT_TRUE(is_dragged_from(name(WALK)));
}

TEST_F(VIEW_MOUSE, RowsLandWhereTheyAreReleased) {
    view.toggle_node_expansion(LIGHT);
    constexpr int LAST = WALK - 1; // of the members
    // A row is 20 pixels high, so 7 pixels from its middle is close to an edge. Near an edge means
    // between two rows, while the middle means the row itself.
    const auto upper = [this](int node) { return name(node) - QPoint(0, 7); };
    const auto lower = [this](int node) { return name(node) + QPoint(0, 7); };
    // Places depend on the part of the row that is hit. Request released on the middle of the last
    // member joins the group, but at its lower edge it lands behind the group. A group released on
    // walk can't go into it and goes behind it. The points are computed once for the unchanged
    // tree, which holds because each move is undone.
    const struct {
        std::vector<int> selected;
        QPoint point;
        const char* result; // nullptr: no place
    } cases[] = {
        {{WALK}, name(LAST), "request light(light[2] light[1] light[0] walk)"},
        {{0}, name(LAST), "light(light[2] light[1] light[0] request) walk"},
        {{0}, lower(LAST), "light(light[2] light[1] light[0]) request walk"},
        {{LAST}, upper(WALK), "request light(light[2] light[1]) light[0] walk"},
        {{LAST}, lower(LAST), nullptr}, // a click that slipped
        {{WALK}, lower(WALK), nullptr},
        {{LIGHT}, name(LIGHT + 1), nullptr}, // into itself
        {{LIGHT + 1, LIGHT + 2, LAST}, name(LIGHT), nullptr},
        {{LIGHT}, name(WALK), "request walk light(light[2] light[1] light[0])"},
        {{LIGHT}, lower(WALK) + QPoint(0, 20), "request walk light(light[2] light[1] light[0])"},
    };
    for (const auto& row : cases) {
        view.select_all_nodes(false);
        for (const int node : row.selected)
            view.select_node(node, true);
        const BREQ_VIEW::DROP_PLACE place = view.get_drop_place(view.make_grid(), row.point);
        // The index of the failing case comes from the address of row, so the loop must take the
        // cases by reference.
        EXPECT_EQ(place.node >= 0, row.result != nullptr) << &row - cases;
        if (!row.result) continue;
        {
            // The guard ends with this block, so the move is complete before the rows are compared
            // and the undo is called.
            const BREQ_ACTION_GUARD guard(&manager);
            view.drop_selected_nodes(place, false);
        }
        EXPECT_EQ(rows(), row.result);
        manager.on_edit_undo();
    }
}

TEST_F(VIEW_MOUSE, ALineShowsWhereRowsGoWhileTheListScrolls) {
    view.toggle_node_expansion(LIGHT);
    view.select_node(0, true);
    const QPoint cut_off = name(LIGHT + 2);
    // The lower edge of the view now cuts through the middle of light[1], and the pointer is put
    // just above that edge, where a drag makes the list scroll.
    view.resize(800, cut_off.y());
    refresh();
    QCursor::setPos(view.mapToGlobal(cut_off - QPoint(0, 2)));
    view.on_drag_scroll();
    ASSERT_EQ(frame(0, BREQ_COLUMN_NAME), QRect()) << "scrolled";
    const QImage image = view.grab().toImage();
    const auto is_line = [&](int node) {
        const QRect row = frame(node, BREQ_COLUMN_NAME);
        return image.pixelColor(row.right() - 5, row.top() + 2) == Qt::black;
    };
    // The pointer rests while the rows move up beneath it. The line must belong to the row that is
    // there now, not to the one that was there before scrolling.
    EXPECT_TRUE(is_line(LIGHT + 3));
    EXPECT_FALSE(is_line(LIGHT + 2));
}

TEST_F(VIEW_MOUSE, GroupsExpandAndColumnsGrow) {
    // This point hits the sign that unfolds the group, so the first member gets a height.
    click(frame(LIGHT, BREQ_COLUMN_NAME).topLeft() + QPoint(10, 10));
    EXPECT_EQ(view.make_grid().get_row_height(breq_get_node_row(LIGHT + 1)), 20);
    const QRect header = view.make_grid().get_cell(2, BREQ_COLUMN_NAME).frame;
    // The right border of the header is grabbed one pixel inside and released 50 pixels from the
    // left edge, which becomes the width.
    drag(QPoint(header.right() - 1, header.center().y()), QPoint(header.left() + 50, 30));
    EXPECT_EQ(view.make_grid().get_column_width(BREQ_COLUMN_NAME), 50);
    QTest::mouseMove(&view, name(0));
    drag(name(0), QPoint(300, 100)); // no column, and no drag: the row was not selected
    EXPECT_EQ(view.make_grid().get_column_width(BREQ_COLUMN_NAME), 50);
}

TEST_F(VIEW_MOUSE, TimeBarsComeMoveAndGo) {
    capture(flat);
    click(ruler(100));
    click(ruler(500));
    click(ruler(800));
    // Samples are turned into whole pixels and back, which can miss by one when there are more
    // samples than pixels.
    const auto is_near = [](int sample) {
        return testing::AllOf(testing::Ge(sample - 1), testing::Le(sample + 1));
    };
    EXPECT_THAT(bars(), ElementsAre(is_near(100), is_near(500), is_near(800)));
    drag(ruler(500), ruler(600));
    EXPECT_THAT(bars(), ElementsAre(is_near(100), is_near(600), is_near(800)));
    // With Shift all bars move by the same distance: 100 samples turn 100, 600 and 800 into 200,
    // 700 and 900.
    drag(ruler(600), ruler(700), Qt::ShiftModifier);
    EXPECT_THAT(bars(), ElementsAre(is_near(200), is_near(700), is_near(900)));
    int stored[3];
    EXPECT_EQ(manager.get_tx_instance()->get_position_data("timebars", stored, 3), 3);
    EXPECT_TRUE(window.is_modified);
    // A bar released outside the ruler is deleted. With Shift, further down, all of them are.
    drag(ruler(700), QPoint(20, 100));
    EXPECT_THAT(bars(), ElementsAre(is_near(200), is_near(900)));
    // Saving clears the modified mark, so that the checks below show which actions set it again.
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    click(ruler(900));
    view.on_next_transition();
    EXPECT_FALSE(window.is_modified) << "by a click on a bar, or a search";
    drag(ruler(900), QPoint(20, 100), Qt::ShiftModifier);
    EXPECT_THAT(bars(), IsEmpty());
    EXPECT_TRUE(window.is_modified);
    refresh(BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED);
    EXPECT_THAT(bars(), IsEmpty()) << "also after a look at another tab";
}

TEST_F(VIEW_MOUSE, TheMenuMeansTheTimeBarThatADragWouldTake) {
    // So many samples make a pixel stand for several of them, and bars can be a few pixels apart
    // yet far apart in samples.
    capture(std::vector(5, std::string(20000, '0')));
    const auto choose = [this](const QPoint& point, const QString& text) {
        focus(); // no window manager gives it back after a menu
        bool is_enabled = false;
        // The menu runs its own event loop and returns only when it is closed. The timer must
        // therefore be set before the menu is opened, and it fires inside that loop.
        QTimer::singleShot(0, [&] {
            auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
            ASSERT_TRUE(menu);
            for (QAction* action : menu->actions())
                if (action->text() == text) {
                    // Read before the action is triggered. A text that the menu doesn't have gives
                    // false as well, like a disabled action.
                    is_enabled = action->isEnabled();
                    action->trigger();
                }
            menu->close();
        });
        QContextMenuEvent event(QContextMenuEvent::Mouse, point, view.mapToGlobal(point));
        QApplication::sendEvent(&view, &event);
        return is_enabled;
    };
    click(ruler(2000));
    click(ruler(10000));
    // Seven pixels beside the second bar is far enough for a third one, but near enough for the
    // two to compete for a click.
    click(ruler(10000) + QPoint(7, 0));
    const std::vector<int> all = bars();
    ASSERT_EQ(all.size(), 3u);
    // Three pixels beside a bar still means that bar, so no bar can be inserted or moved there.
    // The master is the first in the list, so only the second bar can become it.
    for (const int bar : {all[0], all[1]}) {
        const QPoint beside = ruler(bar) + QPoint(-3, 0);
        EXPECT_FALSE(choose(beside, "Insert Master Time Bar"));
        EXPECT_FALSE(choose(beside, "Move Master Time Bar"));
        EXPECT_EQ(choose(beside, "Make Master Time Bar"), bar == all[1]);
    }
    EXPECT_THAT(bars(), ElementsAre(all[1], all[0], all[2]));
    // This point is 2 pixels from the third bar and about 5 from its neighbour, so the nearer one
    // must go.
    EXPECT_TRUE(choose(ruler(all[2]) + QPoint(-2, 0), "Delete Time Bar"));
    EXPECT_THAT(bars(), ElementsAre(all[1], all[0]));
    EXPECT_FALSE(choose(ruler(5000), "Delete Time Bar"));
    EXPECT_TRUE(choose(ruler(5000), "Move Master Time Bar"));
    // The limits are wide because a pixel covers many samples here. The master keeps its first
    // place when it moves.
    EXPECT_THAT(bars(), ElementsAre(testing::AllOf(testing::Gt(4900), testing::Lt(5100)), all[0]));
}

TEST_F(VIEW_MOUSE, TimeBarsBehindAShorterCaptureComeBack) {
    capture(flat);
    // The later bar is created first, so all[0] is near 900 and all[1] near 20. That way the order
    // in the list differs from the order in time.
    click(ruler(900));
    click(ruler(20));
    const std::vector<int> all = bars();
    capture(std::vector(5, std::string(64, '0')));
    // Only the bar near 20 fits into 64 samples. The other is out of reach but not forgotten.
    EXPECT_THAT(bars(), ElementsAre(all[1]));
    capture(flat);
    EXPECT_EQ(bars(), all);
    // Also when others were changed meanwhile.
    capture(std::vector(5, std::string(64, '0')));
    click(ruler(40));
    capture(flat);
    // The bars that were in sight come first, and the one that was hidden follows them. That
    // changes the master: it was near 900 and is near 20 now.
    EXPECT_THAT(bars(), ElementsAre(all[1], 40, all[0]));
    // Also when all in sight were deleted, but not when the user deletes all.
    capture(std::vector(5, std::string(64, '0')));
    drag(ruler(40), QPoint(20, 100));
    drag(ruler(all[1]), QPoint(20, 100));
    EXPECT_THAT(bars(), IsEmpty());
    capture(flat);
    EXPECT_THAT(bars(), ElementsAre(all[0]));
    capture(std::vector(5, std::string(64, '0')));
    click(ruler(40));
    // This command also takes the bar near 900, which isn't in sight, unlike deleting the visible
    // ones singly as above.
    view.on_delete_all_time_bars();
    capture(flat);
    EXPECT_THAT(bars(), IsEmpty());
}

TEST_F(VIEW_MOUSE, TimeBarsKeepTheirDistanceToTheTrigger) {
    capture(flat, 500);
    click(ruler(520));
    click(ruler(100));
    const std::vector<int> all = bars();
    capture(std::vector(5, std::string(64, '0')), 8);
    // The trigger moves from 500 to 8, so bars shift by 492: 520 becomes 28, while 100 would be at
    // -392 and is hidden.
    EXPECT_THAT(bars(), ElementsAre(all[0] - 492));
    click(ruler(40));
    capture(flat, 500);
    // The bar at 40 was 32 samples behind the trigger at 8, so it is at 532 when the trigger is at
    // 500.
    EXPECT_THAT(bars(), ElementsAre(all[0], 532, all[1]));
    capture(flat, -1); // stopped before its trigger
    // Without a trigger there is nothing to measure from, so positions stay as they were when bars
    // last changed, with the trigger at 8.
    EXPECT_THAT(bars(), ElementsAre(all[0] - 492, 40)) << "as they were stored";
    std::string marks(1000, '1');
    // The first mark counts as the trigger. It is at 100, which is 92 behind the stored 8, so 28
    // becomes 120 and 40 becomes 132.
    marks[100] = marks[600] = 'T';
    capture(flat, 0, marks); // of two segments
    EXPECT_THAT(bars(), ElementsAre(all[0] - 400, 132));
    refresh(BREQ_HINT_TRIGGER | BREQ_HINT_REBUILD);
    EXPECT_THAT(bars(), ElementsAre(all[0] - 400, 132)) << "after a capture was deleted";
    // Storing no trigger position leaves only the bare positions, which are then used unshifted.
    manager.get_tx_instance()->set_position_data("timebars trigger position", 0);
    refresh(BREQ_HINT_TRIGGER | BREQ_HINT_REBUILD);
    EXPECT_THAT(bars(), ElementsAre(all[0] - 492, 40)) << "as an older program stored them";
}

TEST_F(VIEW_MOUSE, TransitionButtonsStayWithTheirColumn) {
    capture(flat);
    click(ruler(20));
    // A narrow view has columns out of sight, so that there is something to scroll sideways.
    view.resize(200, 200);
    QApplication::processEvents();
    // The first number is the left edge of the value column. The buttons follow as distances from
    // it, so these stay equal if the buttons move with the column.
    const auto get_places = [this] {
        std::vector<int> places{
            view.make_grid().get_span(QRect(), BREQ_COLUMN_VALUE, BREQ_COLUMN_VALUE).left()};
        for (const QToolButton* button : view.findChildren<QToolButton*>())
            places.push_back(button->x() - places.front());
        return places;
    };
    std::vector<int> places = get_places();
    QTest::keyClick(&view, Qt::Key_End, Qt::ControlModifier);
    EXPECT_LT(get_places().front(), places.front());
    // The column itself has moved, so its new place is taken over and only the distances are
    // compared.
    places.front() = get_places().front();
    EXPECT_EQ(get_places(), places);
}

TEST_F(VIEW_MOUSE, ClicksOnWaveformsZoom) {
    capture(flat);
    const auto get_axis = [this] { return view.make_axis(view.make_grid()); };
    // Off the middle on purpose: zooming around the middle of the view would move the sample under
    // this point.
    const QPoint point = frame(0, BREQ_COLUMN_WAVE).center() + QPoint(100, 0);
    const int sample = get_axis().get_sample_at(point.x());
    click(point);
    // Each plain click halves what is in view, from 1000 to 500 and 250. With Shift, or with the
    // right button, it doubles again.
    EXPECT_EQ(get_axis().get_count(), 500);
    click(point);
    EXPECT_EQ(get_axis().get_count(), 250);
    EXPECT_NEAR(get_axis().get_sample_at(point.x()), sample, 1);
    click(point, Qt::ShiftModifier);
    EXPECT_EQ(get_axis().get_count(), 500);
    click(point, {}, Qt::RightButton);
    EXPECT_EQ(get_axis().get_count(), 1000);
    // Only a press on the waveforms is meant for them.
    QTest::mousePress(&view, Qt::LeftButton, {}, name(0));
    QTest::mouseRelease(&view, Qt::LeftButton, {}, point);
    EXPECT_EQ(get_axis().get_count(), 1000);
}

TEST_F(VIEW_MOUSE, DragsOverWaveformsZoomToWhatTheyCover) {
    capture(flat);
    const auto get_axis = [this] { return view.make_axis(view.make_grid()); };
    const int y = frame(0, BREQ_COLUMN_WAVE).center().y();
    // Both ends are converted with the axis before the drag, while the result is read from the
    // axis after it.
    const auto drag_over = [&](int from, int to, Qt::KeyboardModifiers keys = {}) {
        drag(QPoint(get_axis().get_x(from), y), QPoint(get_axis().get_x(to), y + 3), keys);
        return std::pair(get_axis().get_first(), get_axis().get_count());
    };
    const auto [first, count] = drag_over(200, 500);
    EXPECT_NEAR(first, 200, 2);
    // Each end may be off by up to two samples, so their distance may be off by four.
    EXPECT_NEAR(count, 300, 4);
    // The place is there again after a look at another tab.
    for (const BREQ_WINDOW::TAB_KIND tab : {BREQ_WINDOW::TAB_SETUP, BREQ_WINDOW::TAB_DATA}) {
        window.tab = {tab};
        refresh(BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED);
    }
    EXPECT_EQ(get_axis().get_first(), first);
    EXPECT_EQ(get_axis().get_count(), count);
    // The drag covers about 150 of the 300 samples in view, and about 600 are in view afterwards.
    EXPECT_EQ(drag_over(250, 400, Qt::ShiftModifier).second, 2 * count) << "zooms out";

    view.on_fit_in_window();
    // The drag ends far to the left of the capture and is cut off at sample 0, which leaves 0 to
    // 700.
    const auto [left, whole] = drag_over(700, -5000);
    EXPECT_EQ(left, 0);
    EXPECT_NEAR(whole, 700, 4);
    view.on_fit_in_window();
    // Only the way along the time axis counts. Four pixels are too few for a drag, however far the
    // mouse moved down, so the view is halved as by a click.
    drag(QPoint(get_axis().get_x(500), y), QPoint(get_axis().get_x(500) + 4, y + 50));
    EXPECT_EQ(get_axis().get_count(), 500) << "is a click";
}

TEST_F(VIEW_MOUSE, AClickedTimeBarStaysAtItsSample) {
    capture(std::vector<std::string>(5, std::string(8000, '0')));
    click(ruler(4000));
    const int sample = bars().front();
    // Three pixels are several samples here, so a bar that jumped to the pointer would show.
    const QPoint beside = ruler(sample) + QPoint(3, 0);
    click(beside);
    EXPECT_THAT(bars(), ElementsAre(sample));
    const BREQ_TIME_AXIS axis = view.make_axis(view.make_grid());
    // The bar must move by as much as the pointer does, keeping its three pixels of distance, so
    // the expected way is the difference of two pointer positions.
    const int distance =
        axis.get_nearest_sample_at(beside.x() + 100) - axis.get_nearest_sample_at(beside.x());
    drag(beside, beside + QPoint(100, 0));
    EXPECT_THAT(bars(), ElementsAre(sample + distance));
}

TEST_F(VIEW_MOUSE, DraggedTimeBarsLeaveNoTraces) {
    constexpr int TRIGGER = 20, END = 40, MASTER = 5, OTHER = 30;
    capture(std::vector(5, std::string(END, '0')), TRIGGER);
    for (const int sample : {MASTER, OTHER, TRIGGER - 1})
        click(ruler(sample));
    // Pending paint events are handled first, so the picture holds what the view repainted by
    // itself. The copy is needed because the next painting goes into the same image. The cast
    // requires a backing store that paints into a QImage.
    const auto get_picture = [this] {
        QApplication::processEvents();
        return static_cast<QImage*>(view.backingStore()->paintDevice())->copy();
    };
    for (const int bar : {MASTER, OTHER}) {
        QTest::mousePress(&view, Qt::LeftButton, {}, ruler(bar));
        // These are the places where a bar meets something else: the trigger and its neighbours,
        // one of which has a bar of its own, and both ends of the capture.
        for (const int sample : {TRIGGER, TRIGGER - 1, 0, END, TRIGGER + 1}) {
            move_pressed(ruler(sample));
            const QImage picture = get_picture();
            // Now the whole view is painted again. If the partial repaint after the move had left
            // part of the bar behind, the two pictures would differ.
            view.update();
            EXPECT_TRUE(picture == get_picture()) << bar << ' ' << sample;
        }
        QTest::mouseRelease(&view, Qt::LeftButton, {}, ruler(bar));
    }
}

TEST_F(VIEW_MOUSE, KeysSelectRows) {
    view.resize(800, 130);
    QApplication::processEvents();
    const auto press = [this](Qt::Key key, Qt::KeyboardModifiers shift = {}) {
        QTest::keyClick(&view, key, Qt::ControlModifier | shift);
        return view.get_selected_nodes();
    };
    EXPECT_THAT(press(Qt::Key_Down), ElementsAre(0));
    EXPECT_THAT(press(Qt::Key_Up), ElementsAre(0)) << "there is none above";
    EXPECT_THAT(press(Qt::Key_Down), ElementsAre(LIGHT));
    EXPECT_THAT(press(Qt::Key_Down), ElementsAre(WALK)) << "not a member of a folded group";
    // The view is too low for all rows, so selecting walk by key must also scroll to it.
    EXPECT_GT(view.make_grid().get_row_top(breq_get_node_row(WALK)), 0);
    click(name(0));
    EXPECT_THAT(press(Qt::Key_Down, Qt::ShiftModifier), ElementsAre(0, LIGHT));
    // Going back with Shift shrinks the range towards the row where it began.
    EXPECT_THAT(press(Qt::Key_Up, Qt::ShiftModifier), ElementsAre(0));

    // The menu blocks until it is closed, so the timer that closes it is started first. Focus is
    // taken back afterwards, or the next keys would not arrive.
    const auto right_click = [this](int node) {
        QTimer::singleShot(0, [] { QApplication::activePopupWidget()->close(); });
        QContextMenuEvent event(QContextMenuEvent::Mouse, name(node), view.mapToGlobal(name(node)));
        QApplication::sendEvent(&view, &event);
        focus();
    };
    right_click(LIGHT);
    EXPECT_THAT(press(Qt::Key_Down), ElementsAre(WALK));
    right_click(LIGHT);
    view.on_edit_delete();
    refresh();
    // Walk has become node 1. The key must stop at it instead of counting on from the deleted row
    // and passing it.
    EXPECT_THAT(press(Qt::Key_Down), ElementsAre(LIGHT)) << "walk took its place";
    view.on_edit_delete();
    refresh();
    EXPECT_THAT(press(Qt::Key_Up), ElementsAre(0)) << "none did";
    // Two deletions need two undos before the old numbers are valid again.
    manager.on_edit_undo();
    manager.on_edit_undo();
    refresh();
    click(name(WALK));
    view.on_node_group();
    refresh();
    // The new group takes number 5 and walk becomes its member, so Down must select the group and
    // not the hidden member.
    EXPECT_THAT(press(Qt::Key_Down), ElementsAre(WALK)) << "the group, as it is folded";
    click(name(LIGHT));
    refresh(BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED);
    EXPECT_THAT(press(Qt::Key_Down), ElementsAre(0)) << "in another instance";
}

TEST_F(VIEW_MOUSE, OnlyWhatIsShownIsSelected) {
    window.hidden_nodes = {"request"};
    refresh();
    EXPECT_TRUE(view.on_update_edit_select_all());
    view.on_edit_select_all();
    // The members 2 to 4 are folded away and are not listed themselves, although deleting the
    // group removes them too.
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(LIGHT, WALK))
        << "a folded group stands for its members";
    EXPECT_FALSE(view.on_update_edit_select_all());
    click(name(WALK), Qt::ShiftModifier);
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(LIGHT, WALK));
    window.hidden_nodes = {"walk"};
    refresh();
    // A row that gets hidden leaves the selection. Otherwise the deletion below would also remove
    // walk, which nobody sees.
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(LIGHT));
    view.on_edit_delete();
    EXPECT_EQ(rows(), "request walk");

    window.hidden_nodes = {"request"};
    refresh();
    // After the deletion walk is node 1 and the only row in sight.
    click(name(1));
    click(QPoint(790, 200));
    QTest::keyClick(&view, Qt::Key_Up, Qt::ControlModifier);
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(1)) << "from the first to the end of the list";
}

TEST_F(VIEW_MOUSE, WheelAndKeysScroll) {
    capture(flat);
    view.on_zoom_in();
    const auto get_first = [this] { return view.make_axis(view.make_grid()).get_first(); };
    QTest::keyClick(&view, Qt::Key_Right);
    EXPECT_EQ(get_first(), 1);
    QTest::keyClick(&view, Qt::Key_End, Qt::ControlModifier);
    // Zooming in left 500 of 1000 samples in view, so the last possible start is 500.
    EXPECT_EQ(get_first(), 500);
    turn_wheel(120, Qt::ControlModifier);
    // A 40th of 500 is 12.5, cut to 12, so three steps go from 500 back to 464.
    EXPECT_EQ(get_first(), 464) << "three steps of a 40th of what is in view";
    view.toggle_node_expansion(LIGHT);
    view.resize(800, 130);
    QApplication::processEvents();
    turn_wheel(-120);
    EXPECT_EQ(view.make_grid().get_row_top(breq_get_node_row(0)), -1);
    // The larger of the two directions wins: 120 sideways moves the time by 36 samples, and the 20
    // of the other direction must not scroll the list.
    turn_wheel(20, {}, 120);
    EXPECT_EQ(get_first(), 428) << "sideways";
    // Small turns add up: eight times 15 is one notch of 120, which moves 36 samples forward again
    // from 428. Dropping the rest of each turn would lose part of that way.
    for (int i = 0; i < 8; ++i) // as a swipe on a touchpad
        turn_wheel(0, Qt::ControlModifier, -15);
    EXPECT_EQ(get_first(), 464);
    EXPECT_EQ(view.make_grid().get_row_top(breq_get_node_row(0)), -1);
    // The place is there again after a look at another tab.
    const auto switch_to = [this](BREQ_WINDOW::TAB_KIND kind) {
        window.tab = {kind};
        refresh(BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED);
    };
    switch_to(BREQ_WINDOW::TAB_SETUP);
    // The setup tab has its own place in the list, so row 0 is in sight there.
    EXPECT_GT(view.make_grid().get_row_top(breq_get_node_row(0)), 0);
    switch_to(BREQ_WINDOW::TAB_DATA);
    EXPECT_EQ(get_first(), 464);
    EXPECT_EQ(view.make_grid().get_row_top(breq_get_node_row(0)), -1);
    // A scroll bar at its end leaves the other one alone, and a box in the view passes the wheel on.
    for (QScrollBar* bar : view.findChildren<QScrollBar*>()) {
        if (bar->orientation() == Qt::Vertical) continue;
        // The bar can't go further back, and the list is scrolled down. If the bar passed the
        // wheel on, the list would move to the top.
        bar->setValue(0);
        turn_wheel(120, {}, 0, bar);
    }
    EXPECT_EQ(view.make_grid().get_row_top(breq_get_node_row(0)), -1);
    // A plain widget ignores the wheel, so Qt offers the event to its parent, the view, which
    // scrolls the list back up.
    QWidget box(&view);
    turn_wheel(120, {}, 0, &box);
    EXPECT_GT(view.make_grid().get_row_top(breq_get_node_row(0)), 0);
}
