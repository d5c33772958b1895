// Long sequences of ordinary steps on the canvas of drawn conditions and in the panes of flow programs. After
// each one, undo and redo lead to what was there, the document's mark tells whether it differs from the file,
// and now and then the file is opened anew.

#include "../../../random_steps.h"
#include "../controller/controller_test.h"

#include <advanced/breq_diagram_widget.h>
#include <advanced/breq_object_edits.h>
#include <advanced/breq_object_widget.h>
#include <advanced/breq_state_text_edit.h>
#include <advanced/breq_state_widget.h>
#include <condition/breq_object.h>
#include <condition/breq_trigger_object.h>
#include <dialog/breq_general_widget.h>
#include <dialog/breq_object_properties_dlg.h>
#include <dialog/breq_parameter_widget.h>
#include <mivq_action_enum.h>
#include <QApplication>
#include <QComboBox>
#include <QLineEdit>
#include <QListWidget>
#include <QTest>
#include <QTimer>
#include <QTreeWidget>
#include <random>
#include <set>
#include <widget/breq_int_combo_box.h>
#include <window/breq_resources_widget.h>

namespace {

// Tests seed the generator again at the start of each round, so the seed named in a failure
// message starts the same sequence of picks.
class RANDOM_EDITS : public CONTROLLER_TEST {
protected:
    // Gives 0 to count - 1, so count must be at least 1. pick(2) serves as a coin, and pick(4) ==
    // 0 comes true about once in four.
    int pick(int count) { return std::uniform_int_distribution(0, count - 1)(random); }
    // Works for arrays and containers alike and returns a copy, so the list may be a temporary. An
    // empty list has nothing to pick and must not be passed.
    template <class LIST> auto pick_from(const LIST& list) {
        return *std::next(std::begin(list), pick(static_cast<int>(std::size(list))));
    }

    std::mt19937 random;
};

// ---- The canvas

class CANVAS_EDITS : public RANDOM_EDITS {
protected:
    CANVAS_EDITS() {
        // The timer has no interval, so it fires whenever an event loop is idle, also in the
        // nested loop of a modal dialog. Without it a step that opens the properties would wait
        // there for ever.
        QObject::connect(&answers, &QTimer::timeout, [this] { answer(); });
        answers.start();
    }

    void begin() {
        open_demo();
        manager.set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
        manager.enable_powerup_trigger(-1, true);
        window.tab = {BREQ_WINDOW::TAB_ADVANCED, 0};
        ASSERT_TRUE(manager.save_document(path("drawn.wdk").c_str()));
        canvas = std::make_unique<BREQ_OBJECT_WIDGET>(nullptr, &manager, nullptr);
        canvas->resize(900, 700);
        canvas->show();
        show();
        // The first entry of steps is the state before any edit, at position 0, and it is also
        // what the file holds.
        saved = describe();
        steps = {saved};
        position = 0;
    }
    void show() { canvas->on_update(nullptr, BREQ_HINT_CANVAS); }
    // Asked for anew at each use, because opening the file or switching the instance can change
    // which condition is shown.
    BREQ_TRIGGER_OBJECT* condition() { return manager.get_shown_condition(); }
    std::vector<BREQ_OBJECT*> boxes() { return condition()->get_objects()->get_objects(); }

    // All that a user made, without places and selection. A closed box opens by itself to show a mistake.
    std::string describe() {
        std::vector<std::string> trees;
        for (const BREQ_OBJECT* root : condition()->get_objects()->get_top_level())
            trees.push_back(describe(root));
        // Only the top level is sorted. Children keep their order, since there it tells one
        // operand from the other.
        std::ranges::sort(trees); // the order of drawing
        std::string text;
        for (const std::string& tree : trees)
            text += tree + '\n';
        return text;
    }
    // Writes a box and then, in parentheses, its children by recursion. The underscore tells a box
    // whose only operand sits at the second port from one whose only operand sits at the first;
    // the children alone would read the same.
    static std::string describe(const BREQ_OBJECT* box) {
        std::ostringstream text;
        const BREQ_PROPERTY& properties = box->get_properties();
        text << box->get_type() << ':' << box->get_name().toStdString() << ':'
             << box->get_alias().toStdString() << (box->is_first_port_empty() ? "_" : "");
        // Both copies of the properties are written, so an edit that reaches just one of them
        // still shows as a difference.
        for (const BREQ_PROPERTY_COPY copy : {BREQ_NORMAL_COPY, BREQ_POWER_UP_COPY}) {
            for (int id = BREQ_IPROP_CONFIGURABLE; id < BREQ_IPROP_COUNT; ++id)
                if (properties.has_int_property(id)) text << ' ' << properties.get_int_entry(id, copy).value;
            for (const int id : {BREQ_SPROP_PATTERN, BREQ_SPROP_BUS_VALUE})
                text << '\'' << properties.get_string_property(id, copy).toStdString();
        }
        text << '(';
        for (const BREQ_OBJECT* child : box->get_children())
            text << describe(child);
        text << ')';
        return text.str();
    }

    // Runs from the timer while the step that opened the dialog is still waiting. Of eight
    // choices, 0 cancels, 1 also types a new name and the others accept with perhaps another type
    // or value. If accepting leaves the dialog open, the next tick answers it again with new
    // picks.
    void answer() {
        auto* dialog = qobject_cast<BREQ_OBJECT_PROPERTIES_DLG*>(QApplication::activeModalWidget());
        // Has to come before the first pick. How many idle ticks pass depends on timing, and if
        // they drew numbers, a seed would no longer repeat its steps.
        if (!dialog) return;
        auto* types = dialog->get_general_page()->findChild<QComboBox*>();
        const int choice = pick(8);
        if (choice > 0 && types->isEnabled()) types->setCurrentIndex(pick(types->count()));
        if (choice == 1)
            dialog->get_general_page()->findChild<QLineEdit*>()->setText(QString::number(pick(9)));
        // Done after the type is set and before the value's box is looked up, so that the lookup
        // finds what belongs to the type just chosen.
        dialog->get_parameter_page()->refresh_parameters();
        auto* value = dialog->get_parameter_page()->findChild<QComboBox*>();
        if (value && pick(2)) value->setEditText(QString::number(pick(9)));
        choice > 0 ? dialog->accept() : dialog->reject();
    }

    // Zoom counts in tenths of a condition unit per pixel: at zoom 20, x = 300 in the condition is
    // pixel 150. drag() goes the other way with zoom / 10.
    QPoint to_widget(QPoint point) const { return point * 10 / canvas->get_zoom(); }
    // Aims at places where a press means something: the middle of a box, its output, its expand
    // box or its first input. One time in five it is a free point instead. There must be at least
    // one box.
    QPoint pick_point() {
        const std::vector<BREQ_OBJECT*> all = boxes();
        BREQ_OBJECT* box = pick_from(all);
        const QPoint points[] = {box->get_rect().center(), box->get_output_port_rect().center(),
                                 box->get_expand_box_rect().center(), box->get_input_port_position(1),
                                 QPoint(pick(900), 30 + pick(600))};
        return to_widget(pick_from(points));
    }
    // Follows Qt's convention: a move names no button of its own but lists the held one, and a
    // release names its button but lists none as held. The event is sent, not posted, so its
    // effects are there on return.
    void mouse(QEvent::Type type, QPoint point, Qt::MouseButton button, Qt::KeyboardModifiers modifiers) {
        const bool is_move = type == QEvent::MouseMove;
        QMouseEvent event(type, point, canvas->mapToGlobal(point), is_move ? Qt::NoButton : button,
                          type == QEvent::MouseButtonRelease ? Qt::NoButton : button, modifiers);
        QApplication::sendEvent(canvas.get(), &event);
    }
    void drag() {
        const QPoint from = pick_point();
        // A press with Ctrl or Shift on a box begins a drag between windows.
        const bool is_on_box = condition()->get_objects()->object_at(from * canvas->get_zoom() / 10);
        const Qt::KeyboardModifiers modifiers[] = {
            {}, {}, Qt::AltModifier, Qt::ControlModifier, Qt::ShiftModifier};
        // On a box only the first three entries are open, so two in three drags there have no
        // modifier and the rest have Alt. On free ground all five are.
        const Qt::KeyboardModifiers held = modifiers[pick(is_on_box ? 3 : 5)];
        const Qt::MouseButton button = pick(6) ? Qt::LeftButton : Qt::MiddleButton;
        mouse(QEvent::MouseButtonPress, from, button, held);
        QPoint to = from;
        // With no moves at all this is a plain click. Otherwise up to three moves either jump to
        // another likely place or shift by -30 to 29 pixels each way.
        for (int moves = pick(4); moves > 0; --moves) {
            to = pick(2) ? pick_point() : to + QPoint(pick(60) - 30, pick(60) - 30);
            mouse(QEvent::MouseMove, to, button, held);
        }
        mouse(QEvent::MouseButtonRelease, to, button, held);
    }
    // Activation may take a while to arrive, and keys sent before it would miss the canvas, so
    // this waits until the focus is really there.
    void focus() {
        canvas->activateWindow();
        canvas->setFocus();
        ASSERT_TRUE(QTest::qWaitFor([this] { return canvas->hasFocus(); }));
    }

    // Of ten picks, three drag, two click, three press a key, one triggers a command and one
    // renames. The name is set before the action, so that a failure report names the step that
    // caused it. Entries that stand twice in the lists are twice as likely.
    void step() {
        focus();
        const std::pair<Qt::Key, Qt::KeyboardModifier> keys[] = {
            {Qt::Key_Delete, Qt::NoModifier},   {Qt::Key_D, Qt::NoModifier},
            {Qt::Key_I, Qt::NoModifier},        {Qt::Key_I, Qt::NoModifier},
            {Qt::Key_R, Qt::NoModifier},        {Qt::Key_A, Qt::NoModifier},
            {Qt::Key_A, Qt::NoModifier},        {Qt::Key_Up, Qt::ShiftModifier},
            {Qt::Key_Down, Qt::ShiftModifier},  {Qt::Key_Left, Qt::ShiftModifier},
            {Qt::Key_Right, Qt::ShiftModifier}, {Qt::Key_Return, Qt::AltModifier}};
        const MIVQ_ACTION_ENUM commands[] = {MIVQ_COPY_ACTION,       MIVQ_CUT_ACTION,
                                             MIVQ_PASTE_ACTION,      MIVQ_PASTE_ACTION,
                                             MIVQ_ZOOM_IN_ACTION,    MIVQ_ZOOM_OUT_ACTION,
                                             MIVQ_SELECT_ALL_ACTION, MIVQ_CANVAS_ARRANGE_ALL_ACTION};
        switch (pick(10)) {
        case 0:
        case 1:
        case 2:
            name = "drag";
            return drag();
        case 3:
        case 4: {
            name = "click";
            QTest::mouseClick(canvas.get(), Qt::LeftButton, {}, pick_point());
            return;
        }
        case 5:
        case 6:
        case 7: {
            const auto [key, modifier] = pick_from(keys);
            name = "key " + std::to_string(key);
            QTest::keyClick(canvas.get(), key, modifier);
            return;
        }
        case 8: {
            const MIVQ_ACTION_ENUM command = pick_from(commands);
            name = "command " + std::to_string(command);
            manager.get_action(command)->trigger();
            return;
        }
        default: {
            name = "rename";
            QTest::keyClick(canvas.get(), Qt::Key_F2);
            // F2 opens no editor when there is nothing to rename, so both its presence and its
            // focus are tested before typing.
            if (auto* edit = canvas->findChild<QLineEdit*>(); edit && edit->hasFocus()) {
                QTest::keyClicks(edit, QString::number(pick(100)));
                const Qt::Key ends[] = {Qt::Key_Return, Qt::Key_Escape};
                // Two times in three the typing ends with Return or Escape. Otherwise it is left
                // open, and the canvas taking the focus below ends it.
                if (pick(3)) QTest::keyClick(edit, pick_from(ends));
            }
            canvas->setFocus();
            // Carries out pending deleteLater calls now, so that the next findChild does not meet
            // an editor that is already finished with.
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        }
        }
    }

    // What was recorded is an edit, and nothing else is.
    void check_step() {
        const std::string present = describe();
        const int recorded = condition()->get_history()->get_position();
        if (recorded != position) {
            // step() has no undo among its actions, so the history can only have grown.
            ASSERT_GT(recorded, position);
            // A new edit drops whatever could be redone, then steps are added up to the recorded
            // position. With position 2, five entries and a recorded 4, entries 0 to 2 stay, entry
            // 3 is left empty and the present goes to entry 4.
            steps.resize(position + 1);
            steps.resize(recorded); // a name that was being typed may have been an edit of its own
            steps.push_back(present);
            position = recorded;
        }
        check_boxes(present);
        check_mark();
    }
    void check_boxes(const std::string& present) {
        // An empty entry is a state that was passed over without being seen. The first undo or
        // redo that reaches it fills it in, and later visits are held to that.
        if (steps[position].empty()) steps[position] = present;
        ASSERT_EQ(present, steps[position]);
    }
    // Tests one direction only. The mark may be set while the descriptions agree, since describe()
    // leaves out places, for example.
    void check_mark() {
        if (describe() != saved) {
            ASSERT_TRUE(window.is_modified);
        }
    }
    void undo_and_redo() {
        for (int count = pick(6); count > 0; --count) {
            const bool is_undo = pick(3);
            focus();
            const bool can = manager.get_action(is_undo ? MIVQ_UNDO_ACTION : MIVQ_REDO_ACTION)->isEnabled();
            // Undo must be offered exactly when there is an earlier entry, and redo when there is
            // a later one. With five entries at position 4, redo has to be disabled.
            ASSERT_EQ(can, is_undo ? position > 0 : position + 1 < std::ssize(steps));
            if (!can) continue;
            name = is_undo ? "undo" : "redo";
            manager.get_action(is_undo ? MIVQ_UNDO_ACTION : MIVQ_REDO_ACTION)->trigger();
            // Moves along with the history. The next check_step() compares the two, so an undo
            // that took back two steps, or none, would be noticed there.
            position += is_undo ? -1 : 1;
            check_boxes(describe());
            check_mark();
        }
    }
    // The session's history has that, and the condition's own one keeps its steps.
    void duplicate_trigger() {
        name = "duplicate";
        ASSERT_TRUE(manager.duplicate_powerup_trigger(-1));
        manager.on_edit_undo();
        check_boxes(describe());
        manager.on_edit_redo();
        manager.on_edit_undo();
        check_boxes(describe());
        check_mark();
        manager.set_instance(pick(2)); // the other trigger
        show();
    }
    // Half of the time the document is only saved. The history then goes on, so a later undo can
    // lead to a state before the save, which again differs from the file and must be marked.
    void save_and_reopen() {
        name = "save";
        ASSERT_TRUE(manager.save_document(path("drawn.wdk").c_str()));
        messages.take_ids();
        saved = describe();
        EXPECT_FALSE(window.is_modified);
        if (pick(2)) return;
        name = "reopen";
        std::string equation;
        std::string reopened_equation;
        // Random drawings are often incomplete, so a valid equation is not required. What counts
        // is that the reopened condition gives the same verdict and the same text.
        const bool is_valid = condition()->get_equation(equation, nullptr, nullptr, 1, false);
        open("drawn.wdk");
        show();
        ASSERT_EQ(describe(), saved);
        EXPECT_EQ(condition()->get_equation(reopened_equation, nullptr, nullptr, 1, false), is_valid);
        EXPECT_EQ(reopened_equation, equation);
        EXPECT_FALSE(window.is_modified);
        // The opened document begins a history of its own, so the expected steps start over too.
        steps = {saved};
        position = 0;
    }

    std::unique_ptr<BREQ_OBJECT_WIDGET> canvas;
    QTimer answers;
    std::string name; // of the latest step
    std::string saved;
    std::vector<std::string> steps; // as the history has them
    // The index in steps of what is shown. It equals the history's position after each check.
    int position = 0;
};

// Each round takes 150 steps on a fresh document. A fatal assertion leaves only the method it
// stands in, so the loop asks HasFatalFailure() before it goes on to anything else.
TEST_F(CANVAS_EDITS, are_undone_and_saved_as_they_were_made) {
    const int first = get_test_seed();
    for (int seed = first; seed < first + 3 * get_test_length(); ++seed) {
        random.seed(seed);
        // The old canvas goes first, because begin() opens another document under the manager it
        // works with.
        canvas.reset();
        begin();
        for (int i = 0; i < 150 && !HasFatalFailure(); ++i) {
            const auto say = [&] { return "seed " + std::to_string(seed) + ", step " + std::to_string(i); };
            SCOPED_TRACE(say());
            step();
            check_step();
            // Forces a painting, so that drawing code also meets the odd states in between.
            if (pick(4) == 0) canvas->grab();
            if (pick(10) == 0 && !HasFatalFailure()) undo_and_redo();
            if (pick(15) == 0 && !HasFatalFailure()) duplicate_trigger();
            if (pick(25) == 0 && !HasFatalFailure()) save_and_reopen();
            if (HasFailure()) FAIL() << name;
        }
    }
}

// ---- Wires

// An operand is where its wire was released, whatever the wire crossed and whatever else is drawn or moved.
class DRAWN_WIRES : public CANVAS_EDITS {
protected:
    // The default comparison gives the order that std::set needs and the equality that the
    // assertion needs; the output operator makes a failed comparison readable.
    struct WIRE {
        std::string from, to;
        int port; // 0 where the box has one place for all
        auto operator<=>(const WIRE&) const = default;
        friend std::ostream& operator<<(std::ostream& text, const WIRE& wire) {
            return text << wire.from << " to " << wire.to << ' ' << wire.port;
        }
    };

    // The name must exist, as the result of the search is not checked. Names from plan() are
    // unique, and the empty name stands for the result's box.
    BREQ_OBJECT* find(const std::string& name) {
        const std::vector<BREQ_OBJECT*> all = boxes();
        return *std::ranges::find(all, QString::fromStdString(name), &BREQ_OBJECT::get_name);
    }
    // Without the buses that were put around single signals.
    std::set<WIRE> read_wires() {
        std::set<WIRE> wires;
        for (const BREQ_OBJECT* box : boxes()) {
            if (box->get_type() == BREQ_OTYPE_BUS || !box->get_parent()) continue;
            const std::string from = box->get_name().toStdString();
            // The bus stands between the signal and its real target, so the search goes on from
            // the bus. The signal's name was taken before that.
            if (box->get_parent()->get_type() == BREQ_OTYPE_BUS) box = box->get_parent();
            const BREQ_OBJECT* to = box->get_parent();
            // A sole operand at the second port is also the first child, so the port has to be
            // asked about as well. Such an operand gets port 3, not 1.
            const bool is_first = box == to->get_first_child() && !to->is_first_port_empty();
            const int port = to->get_symbol().input_count != 2 ? 0 : is_first ? 1 : 3;
            wires.insert({from, to->get_name().toStdString(), port});
        }
        return wires;
    }

    // Adds the boxes of a condition and plans their wires. Gives its text, without parentheses.
    std::string plan(const std::string& to, int port) {
        const char* const symbols[] = {"Bitwise And", "Bitwise Xor", "Bitwise Complement", "Bus Value",
                                       "Node"};
        // The root is a comparison. Once eight boxes are planned, only the last two symbols, which
        // take no operands, can be picked, so the recursion ends.
        const char* symbol =
            to.empty() ? "Greater Than" : symbols[planned.size() < 8 ? pick(5) : 3 + pick(2)];
        const std::string name = "b" + std::to_string(planned.size());
        BREQ_OBJECT* box = condition()->get_objects()->create({0, pick(1000)});
        box->set_symbol(symbol);
        box->set_expanded(true);
        box->set_name(QString::fromStdString(name));
        planned.push_back({name, to, port});
        const std::string label = box->get_symbol().label;
        if (box->get_symbol().input_count == 2) {
            // A statement of its own, since C++ does not fix which side of a + is evaluated first.
            // The order decides the names and the random picks.
            const std::string first = plan(name, 1);
            return first + label + plan(name, 3);
        }
        if (box->get_symbol().input_count == 1) return label + plan(name, 0);
        box->set_alias(box->get_name());
        return box->get_type() == BREQ_OTYPE_NODE ? '{' + name + '}' : name;
    }
    std::string read_text() {
        breq_select_only(condition()->get_objects(), nullptr);
        const BREQ_OBJECT* result = condition()->get_objects()->find_object_of_type(BREQ_OTYPE_RESULT);
        // The parentheses are removed because plan() writes none. How the operands are nested is
        // already checked by read_wires().
        return result->get_first_child()->get_equation_text(false, 0).remove('(').remove(')').toStdString();
    }

    void drag_over(const std::vector<QPoint>& path) {
        mouse(QEvent::MouseButtonPress, path.front(), Qt::LeftButton, {});
        for (const QPoint& point : path)
            mouse(QEvent::MouseMove, point, Qt::LeftButton, {});
        mouse(QEvent::MouseButtonRelease, path.back(), Qt::LeftButton, {});
    }
    void draw(const WIRE& wire) {
        const BREQ_OBJECT* from = find(wire.from);
        const BREQ_OBJECT* to = find(wire.to);
        std::vector<QPoint> path = {from->get_output_port_rect().center()};
        for (int crossed = pick(4); crossed > 0; --crossed)
            path.push_back(pick_point());
        // Ports 1 and 3 are the two inputs. A box with one place for all has port 0 here, and its
        // wire goes to position 2.
        const QPoint port = to->get_input_port_position(wire.port ? wire.port : 2);
        // Released either just left of the port or well to its right. These points are not
        // converted by to_widget(), so the method counts on a zoom of 10, where both coordinates
        // agree; nothing in this test zooms.
        path.push_back(port + QPoint(pick(2) ? -3 : 50, 0));
        drag_over(path);
    }
    // Changes no wire: a click that slips, also on a group, or a wire that is undone.
    void disturb() {
        const BREQ_OBJECT* box = pick_from(boxes());
        const QPoint center = box->get_rect().center();
        const int former = condition()->get_history()->get_position();
        if (pick(2)) canvas->on_edit_select_all();
        if (pick(2)) {
            drag_over({center, center + QPoint(pick(9) - 4, pick(9) - 4)});
            return;
        }
        drag_over({box->get_output_port_rect().center(), pick_point()});
        // Undoes only if the drag was recorded. Otherwise the undo would take back an earlier
        // wire. The redo that is left over goes away when the caller draws the next wire.
        if (condition()->get_history()->get_position() > former) canvas->on_edit_undo();
    }

    std::vector<WIRE> planned;
};

TEST_F(DRAWN_WIRES, end_where_they_were_released) {
    const int first = get_test_seed();
    for (int seed = first; seed < first + get_test_length(); ++seed) {
        random.seed(seed);
        canvas.reset();
        begin();
        canvas->resize(1500, 2000);
        manager.set_instance(0); // not its power-up trigger
        show();
        for (int i = 0; i < 30 && !HasFailure(); ++i) {
            SCOPED_TRACE("seed " + std::to_string(seed) + ", condition " + std::to_string(i));
            canvas->on_edit_select_all();
            canvas->on_edit_delete();
            planned.clear();
            const std::string text = plan("", 0);
            // Wires come in random order, so a second operand is often connected before the first,
            // and boxes are joined before they hang on the result.
            std::ranges::shuffle(planned, random);
            std::set<WIRE> wires;
            for (const WIRE& wire : planned) {
                // The boxes were created at random heights in one column and could cover each
                // other. This comes before draw() looks up their places.
                canvas->on_edit_arrange_all_objects();
                if (pick(3) == 0) disturb();
                check_step();
                draw(wire);
                wires.insert(wire);
                // Compares the whole set, so a wire that pushed out or moved an earlier one fails
                // here as well.
                ASSERT_EQ(read_wires(), wires) << "the wire from " << wire.from;
                check_step();
            }
            EXPECT_EQ(read_text(), text);
            undo_and_redo();
            if (pick(10) == 0) save_and_reopen();
        }
    }
}

// ---- The panes of a flow program

class FLOW_EDITS : public RANDOM_EDITS {
protected:
    // The three panes share one manager and one window. As members they are destroyed before the
    // QWidget base, which therefore does not delete them a second time as its children.
    struct PANES : QWidget {
        explicit PANES(BREQ_TX_MANAGER* manager)
            : states(this, 0, manager)
            , diagram(this, 0, manager)
            , resources(this, 0, manager) {
            states.setGeometry(0, 0, 700, 600);
            diagram.setGeometry(700, 0, 200, 600);
            resources.setGeometry(900, 0, 400, 600);
            resize(1300, 600);
        }

        // Looked up at each use, because the panes can replace their editors after an edit.
        QList<BREQ_STATE_TEXT_EDIT*> editors() const { return states.findChildren<BREQ_STATE_TEXT_EDIT*>(); }
        QList<QComboBox*> choices() const { return findChildren<QComboBox*>(); }
        // What a user sees.
        std::string read() const {
            QStringList texts;
            for (const BREQ_STATE_TEXT_EDIT* editor : editors())
                texts += editor->toPlainText();
            for (const QComboBox* choice : choices())
                texts += choice->currentText();
            const auto* list = diagram.findChild<QListWidget*>();
            for (int row = 0; row < list->count(); ++row)
                texts += list->item(row)->text();
            for (const QTreeWidget* tree : resources.findChildren<QTreeWidget*>())
                for (int row = 0; row < tree->topLevelItemCount(); ++row)
                    texts += tree->topLevelItem(row)->text(0);
            return texts.join('|').toStdString();
        }

        BREQ_STATE_WIDGET states;
        BREQ_DIAGRAM_WIDGET diagram;
        BREQ_RESOURCES_WIDGET resources;
    };

    FLOW_EDITS() {
        // A click on a number asks for another one.
        QObject::connect(&answers, &QTimer::timeout, [] {
            if (auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget())) dialog->accept();
        });
        answers.start();
        serve_undo();
    }

    void begin() {
        open_demo();
        manager.set_trigger_flow_control("State-based");
        manager.set_state_count(2);
        window.tab = {BREQ_WINDOW::TAB_STATE_FLOW};
        reopen();
    }
    // The panes are destroyed before the file is opened and made again afterwards, so none of them
    // lives through the change of documents. Typing needs the focus, hence the wait for an active
    // window.
    void reopen() {
        ASSERT_TRUE(manager.save_document(path("flow.wdk").c_str()));
        messages.take_ids();
        panes.reset();
        open("flow.wdk");
        manager.on_update_edit_undo();
        panes = std::make_unique<PANES>(&manager);
        panes->show();
        panes->activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(panes.get()));
    }

    // All of it, to the last blank.
    std::string describe() {
        QStringList texts =
            manager.get_state_names(-1) + manager.get_flag_names(-1) + manager.get_counter_names(-1);
        for (int state = 0; state < manager.get_state_count(-1); ++state)
            texts += manager.get_state_text(state, -1);
        return texts.join('|').toStdString() + '\n' + describe_file();
    }
    // As the file has it.
    std::string describe_file() {
        // Carriage returns are dropped, so that line ends alone do not count as a difference.
        const QStringList texts = QStringList(manager.get_unified_state_text(-1).remove('\r')) +
                                  manager.get_flag_names(-1) + manager.get_counter_names(-1);
        return texts.join('|').toStdString();
    }

    // As a click elsewhere does: they open by themselves, and no window manager gives the focus back.
    void leave_lists() {
        ASSERT_TRUE(QTest::qWaitFor([this] {
            // Closing one popup can reveal another, hence the loop. The activation is repeated at
            // each poll until it has taken effect.
            while (QWidget* list = QApplication::activePopupWidget())
                list->close();
            panes->activateWindow();
            return panes->isActiveWindow();
        }));
    }
    void type() {
        BREQ_STATE_TEXT_EDIT* editor = pick_from(panes->editors());
        log += "\nedit " + std::to_string(editor->get_state());
        editor->setFocus();
        ASSERT_TRUE(editor->hasFocus());
        QTest::mouseClick(editor->viewport(), Qt::LeftButton, {}, {pick(200), pick(60)});
        for (int keys = 1 + pick(4); keys > 0; --keys) {
            const char* const texts[] = {"trigger;", "goto ST1;", "if (f1) ", "state X: ", " ", "x"};
            const std::pair<Qt::Key, Qt::KeyboardModifiers> other_keys[] = {
                {Qt::Key_Return, Qt::NoModifier}, {Qt::Key_Backspace, Qt::NoModifier},
                {Qt::Key_Left, Qt::NoModifier},   {Qt::Key_Escape, Qt::NoModifier},
                {Qt::Key_Z, Qt::ControlModifier}, {Qt::Key_Z, Qt::ControlModifier | Qt::ShiftModifier},
                {Qt::Key_A, Qt::ControlModifier}, {Qt::Key_End, Qt::ControlModifier}};
            const auto [key, modifier] = pick_from(other_keys);
            // A null text means that the key is pressed instead.
            const char* text = pick(2) ? pick_from(texts) : nullptr;
            log += text ? " '" + std::string(text) + '\''
                        : ' ' + QKeySequence(key | modifier).toString().toStdString();
            if (text)
                QTest::keyClicks(editor, text);
            else
                QTest::keyClick(editor, key, modifier);
            // Compares the pointer without following it, as the editor may no longer exist. More
            // keys would go to an editor that is not in use.
            if (QApplication::focusWidget() != editor) break; // the panes were made anew
        }
    }
    void choose() {
        QComboBox* choice = pick_from(panes->choices());
        choice->setFocus();
        log += "\nfrom " + choice->currentText().toStdString();
        QTest::keyClick(choice, pick(2) ? Qt::Key_Down : Qt::Key_Up);
        log += " to " + choice->currentText().toStdString();
    }
    void undo_and_redo() {
        // Takes the focus out of the editors before the present state is noted.
        panes->diagram.setFocus();
        log += "\nundo and redo";
        const std::string present = describe();
        int count = 0;
        for (; count < 5 && manager.get_action(MIVQ_UNDO_ACTION)->isEnabled(); ++count) {
            const std::string before = describe();
            manager.on_edit_undo();
            ASSERT_NE(describe(), before) << "a step without effect";
        }
        // Two times in three all is redone, and the present must be back exactly. Otherwise some
        // steps may stay undone: with five undone and stay at 2, three are redone, and the next
        // edit starts from there.
        const int stay = pick(3) ? 0 : pick(count + 1);
        for (; count > stay; --count)
            manager.on_edit_redo();
        if (stay == 0) {
            ASSERT_EQ(describe(), present);
        }
    }
    void step() {
        leave_lists();
        const int kind = pick(10);
        if (kind < 6)
            type();
        else if (kind < 9)
            choose();
        else
            undo_and_redo();
        QCoreApplication::processEvents(); // the panes hear of it
        // processEvents() alone need not carry out deleteLater, so replaced editors and lists are
        // removed here, before the next step looks for them.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }

    std::unique_ptr<PANES> panes;
    QTimer answers;
    // Collects the steps of one seed and is printed only on failure, since one step alone seldom
    // explains a broken text.
    std::string log; // of the steps
};

TEST_F(FLOW_EDITS, are_undone_shown_and_saved_as_they_were_made) {
    const int first = get_test_seed();
    for (int seed = first; seed < first + 3 * get_test_length(); ++seed) {
        random.seed(seed);
        panes.reset();
        begin();
        std::string saved = describe_file();
        for (int i = 0; i < 80 && !HasFailure(); ++i) {
            SCOPED_TRACE("seed " + std::to_string(seed) + ", step " + std::to_string(i));
            step();
            if (describe_file() != saved) {
                EXPECT_TRUE(window.is_modified);
            }
            if (pick(4) == 0) {
                leave_lists();
                // Drops the focus first, so that no pane is still being edited when they are
                // compared.
                if (QWidget* focus = QApplication::focusWidget()) focus->clearFocus();
                // Panes that have followed all the edits must show the same as panes built just
                // now from the manager. A difference means that an update did not reach them.
                EXPECT_EQ(panes->read(), PANES(&manager).read());
            }
            if (pick(25) == 0) {
                // Taken before reopen(), so the text read back from the file is compared with what
                // was there before saving.
                saved = describe_file();
                reopen();
                EXPECT_EQ(describe_file(), saved);
                EXPECT_FALSE(window.is_modified);
                log += "\nreopen";
            }
        }
        if (HasFailure()) FAIL() << log;
        log.clear();
    }
}

} // namespace
