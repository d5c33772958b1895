/*
 * Plays mouse gestures on a canvas of boxes and checks what they do to links, selection and
 * places. A test puts boxes at known points and hands drag() the points that the mouse passes; the
 * answer tells whether something was edited, and trees() gives the outcome as text. In that text
 * inputs stand in parentheses behind their box, a star marks a selected box and an underscore a
 * first port that is left free. The last test asks for the cursor alone and builds its own boxes
 * without the fixture.
 */
#include "canvas_fixture.h"

namespace {

using GESTURE = CANVAS_FIXTURE;

// A single point is a click. Without a modifier it selects the box alone or, on the empty canvas,
// nothing; Control adds to the selection, and Shift on the empty canvas leaves it as it was. A
// changed selection is no edit.
TEST_F(GESTURE, a_click_selects) {
    BREQ_OBJECT* a = place(node("a"), 0, 0);
    BREQ_OBJECT* b = place(node("b"), 0, 100);
    EXPECT_FALSE(drag({center(a)}));
    EXPECT_EQ(trees(), "a* b");
    EXPECT_FALSE(drag({center(b)}, Qt::ControlModifier));
    EXPECT_EQ(trees(), "a* b*");
    EXPECT_FALSE(drag({{500, 500}}, Qt::ShiftModifier));
    EXPECT_EQ(trees(), "a* b*");
    EXPECT_FALSE(drag({center(b)}));
    EXPECT_EQ(trees(), "a b*");
    EXPECT_FALSE(drag({{500, 500}}));
    EXPECT_EQ(trees(), "a b");
}

// The band spans from the first point to the last, (150, 250) to (90, 110), whatever it covered in
// between, and so reaches "b" and "c" but not "a". Shift adds these to the selection, while
// Control turns them over: "b", selected before, is dropped and "c" comes in.
TEST_F(GESTURE, a_band_selects_what_it_touches) {
    const struct {
        Qt::KeyboardModifiers modifiers;
        const char* trees;
    } cases[] = {{{}, "a b* c*"}, {Qt::ShiftModifier, "a* b* c*"}, {Qt::ControlModifier, "a* b c*"}};
    BREQ_OBJECT* a = place(node("a"), 0, 0);
    BREQ_OBJECT* b = place(node("b"), 0, 100);
    place(node("c"), 0, 200);
    for (const auto& [modifiers, expected] : cases) {
        for (BREQ_OBJECT* object : objects.get_objects())
            object->set_selected(object == a || object == b);
        EXPECT_FALSE(drag({{150, 250}, {50, 50}, {90, 110}}, modifiers));
        EXPECT_EQ(trees(), expected);
    }
}

TEST_F(GESTURE, boxes_are_linked_by_moving_them) {
    BREQ_OBJECT* operation = place(add("Logical And"), 300, 0);
    BREQ_OBJECT* a = place(node("a"), 0, 0);
    BREQ_OBJECT* b = place(node("b"), 0, 400);
    const QPoint near_input(180, 40);
    // The box is held by its center, so this target brings its corner to near_input.
    EXPECT_TRUE(drag({center(a), near_input + center(a) - a->get_position()}));
    EXPECT_EQ(trees(), "&&(a*) b");
    EXPECT_TRUE(drag({center(b), QPoint(180, 45) + center(b) - b->get_position()}));
    EXPECT_EQ(trees(), "&&(a b*)");
    // Linking has moved "a" away from (180, 40), where it was let go, to its place in the tree.
    EXPECT_EQ(a->get_position(), QPoint(170, 25));

    // An input that is carried past another one changes places with it, one that is carried away is free.
    EXPECT_TRUE(drag({center(a), center(a) + QPoint(0, 50)}));
    EXPECT_EQ(trees(), "&&(b a*)");
    EXPECT_TRUE(drag({center(a), center(a) - QPoint(100, 0)}));
    EXPECT_EQ(trees(), "&&(b) a*");

    // Moving the operator takes its inputs along, and links it to what it meets.
    BREQ_OBJECT* result = place(add(BREQ_OTYPE_RESULT), 600, 300);
    EXPECT_TRUE(drag({center(operation), center(operation) + QPoint(180, 260)}));
    EXPECT_EQ(result->get_first_child(), operation);
    EXPECT_EQ(operation->get_first_child(), b);
}

TEST_F(GESTURE, a_cross_links_boxes_to_the_one_under_the_mouse) {
    BREQ_OBJECT* comparison = place(add("Equality"), 300, 0);
    BREQ_OBJECT* bus = place(add("Bus"), 0, 0);
    // Pulling at the output draws a wire instead of moving the box. Port 3 belongs to the second
    // operand, so the first port stays free.
    EXPECT_TRUE(drag({output(bus), {200, 70}, comparison->get_input_port_position(3)}));
    EXPECT_EQ(trees(), "=(_ Bus*)");

    // Nothing can become its own input.
    EXPECT_FALSE(drag({output(comparison), center(bus)}));
    EXPECT_EQ(trees(), "=*(_ Bus)");

    // Let go over the empty canvas, the box is free, and that is an edit.
    EXPECT_TRUE(drag({output(bus), {250, 300}}));
    EXPECT_EQ(trees(), "= Bus*");
}

// The port under the last point decides, not one passed before. Where "a" already holds that port,
// it stays and "x" gets the other: with "a" on 1, a release on 1 or on 3 gives "=(a x*)".
TEST_F(GESTURE, an_operand_keeps_the_port_on_which_its_wire_was_released) {
    const struct {
        int taken;
        int released;
        const char* trees;
    } cases[] = {{0, 1, "=(x*)"},   {0, 3, "=(_ x*)"}, {1, 1, "=(a x*)"},
                 {1, 3, "=(a x*)"}, {3, 1, "=(x* a)"}, {3, 3, "=(x* a)"}};
    for (const auto& c : cases)
        for (const int height : {-300, 300}) {
            objects.clear();
            BREQ_OBJECT* comparison = place(add("Equality"), 300, 0);
            // "a" is attached first and then put on the second port by leaving the first one free.
            // With 0 the box stays empty.
            if (c.taken) comparison->attach_child(bus("a"), false);
            comparison->set_first_port_empty(c.taken == 3);
            objects.arrange();
            const auto on_box = [&](int port) {
                // 50 pixels into the box, so the height chooses the port, which needn't be hit
                // itself.
                return comparison->get_input_port_position(port) + QPoint(50, 0);
            };
            // Over the other port first.
            EXPECT_TRUE(
                drag({output(place(bus("x"), 0, height)), on_box(4 - c.released), on_box(c.released)}));
            EXPECT_EQ(trees(), c.trees) << height;
        }
}

TEST_F(GESTURE, a_moved_box_takes_the_port_beside_which_it_was_released) {
    // 4 - port is the other one of 1 and 3. The box stays in its column, so its height alone must
    // decide.
    for (const int port : {1, 3}) {
        objects.clear();
        BREQ_OBJECT* comparison = place(add("Equality"), 300, 0);
        BREQ_OBJECT* x = place(bus("x"), 180, 300);
        const auto beside = [&](int other) {
            return QPoint(center(x).x(), comparison->get_input_port_position(other).y());
        };
        EXPECT_TRUE(drag({center(x), beside(4 - port), beside(port)}));
        EXPECT_EQ(trees(), port == 1 ? "=(x*)" : "=(_ x*)");
    }
}

TEST_F(GESTURE, an_operator_takes_the_operands_that_it_is_carried_to_as_they_stand) {
    // Both ways take 200 steps of one pixel and end at a height of -25, starting from -25 - 200 =
    // -225 on the way down and from 175 on the way up. Coming from below, the operator nears "b"
    // first, but the operands still get the order of their places.
    for (const int step : {-1, 1}) {
        objects.clear();
        place(bus("a"), 0, 0);
        place(bus("b"), 0, 22);
        std::vector<QPoint> path = {center(place(add("Less Than"), 115, -25 - 200 * step))};
        for (int i = 0; i < 200; ++i)
            path.push_back(path.back() + QPoint(0, step));
        EXPECT_TRUE(drag(path));
        EXPECT_EQ(trees(), "<*(a b)") << step;
    }
}

TEST_F(GESTURE, a_wire_changes_no_box_that_it_only_crosses) {
    BREQ_OBJECT* empty = place(add("Equality"), 300, 0);
    BREQ_OBJECT* half = place(add("Inequality", {bus("a")}), 300, 200);
    half->set_first_port_empty(true);
    BREQ_OBJECT* full = place(add("Less Than", {bus("b"), bus("c")}), 300, 400);
    objects.arrange();
    BREQ_OBJECT* x = place(bus("x"), 0, 600);
    // Over the first two boxes the wire could be linked, but it moves on; the last one has both
    // operands and takes no third. So "x" ends up free.
    drag({output(x), center(half), empty->get_input_port_position(3), center(full)});
    EXPECT_EQ(trees(), "= !=(_ a) <(b c) x*");
    // While the wire lay over port 3, the first port may have been marked as free; no such mark
    // may remain.
    EXPECT_FALSE(empty->is_first_port_empty());
}

TEST_F(GESTURE, a_wire_from_a_group_leaves_the_links_in_it) {
    BREQ_OBJECT* comparison = place(add("Equality", {bus("a"), bus("b")}), 300, 0);
    BREQ_OBJECT* result = place(add(BREQ_OTYPE_RESULT), 600, 200);
    objects.arrange();
    drag({{100, -50}, {450, 150}});
    drag({center(comparison), center(comparison) + QPoint(0, 20)});
    EXPECT_EQ(trees(), "=*(a* b*) Result");
    // Of the group, the wire links just the comparison, which has the others below it already.
    EXPECT_TRUE(drag({output(comparison), {500, 100}, center(result)}));
    EXPECT_EQ(trees(), "Result(=*(a b))");
}

// Both selected boxes go where the wire ends, although it passes over one of them. If it ends on
// that one, the box can't be its own input and takes just the other.
TEST_F(GESTURE, boxes_without_links_among_them_are_linked_together) {
    for (const bool is_within : {false, true}) {
        objects.clear();
        BREQ_OBJECT* a = place(node("a"), 0, 0);
        BREQ_OBJECT* crossed = place(add("Logical Or"), 200, 0);
        BREQ_OBJECT* target = place(add("Logical And"), 400, 200);
        a->set_selected(true);
        crossed->set_selected(true);
        EXPECT_TRUE(drag({output(a), center(crossed), center(is_within ? crossed : target)}));
        EXPECT_EQ(trees(), is_within ? "||(a*) &&" : "&&(a* ||*)");
    }
}

// 14 inputs in each operand make them tall, so that their centers lie far apart. A slip of a few
// pixels must neither change their order nor free one.
TEST_F(GESTURE, a_click_that_slips_takes_no_link_away) {
    BREQ_OBJECT* root = place(add("Logical Or"), 900, 0);
    for (const char* name : {"x", "y", "z"}) {
        BREQ_OBJECT* operation = add("Logical And");
        for (int i = 0; i < 14; ++i)
            operation->attach_child(node("a"), false);
        operation->set_name(name);
        operation->set_expanded(true);
        root->attach_child(operation, false);
    }
    objects.arrange();
    const auto names = [&] {
        std::string text;
        for (const BREQ_OBJECT* input : root->get_children())
            text += input->get_name().toStdString();
        return text;
    };
    // A copy, as the drags below may change the order in root.
    const std::vector<BREQ_OBJECT*> inputs = root->get_children();
    for (BREQ_OBJECT* input : inputs) {
        drag({center(input), center(input) + QPoint(2, 3)});
        drag({output(input), output(input) + QPoint(0, 7)});
    }
    EXPECT_EQ(names(), "xyz");
    // However far apart they are, one can be carried past the other.
    drag({center(inputs[1]), center(inputs[1]) + QPoint(0, 100), center(inputs[2]) + QPoint(0, 60)});
    EXPECT_EQ(names(), "xzy");
}

// A lone operand may sit at either port, and a slip up or down, of the operand or of the
// comparison, must not shift it to the other.
TEST_F(GESTURE, a_click_that_slips_leaves_an_only_operand_at_its_port) {
    for (const bool is_first_free : {false, true})
        for (const QPoint slip : {QPoint(2, 3), QPoint(-2, -3)}) {
            objects.clear();
            BREQ_OBJECT* x = bus("x");
            BREQ_OBJECT* comparison = place(add("Equality", {x}), 300, 0);
            comparison->set_first_port_empty(is_first_free);
            objects.arrange();
            for (const BREQ_OBJECT* clicked : {x, comparison}) {
                drag({center(clicked), center(clicked) + slip});
                EXPECT_EQ(comparison->is_first_port_empty(), is_first_free) << trees();
                EXPECT_EQ(x->get_parent(), comparison);
            }
        }
}

TEST_F(GESTURE, a_linked_box_hides_none_that_waits_for_a_link) {
    BREQ_OBJECT* operation = place(add("Logical And"), 300, 0);
    BREQ_OBJECT* waiting = place(node("a"), 170, 40);
    BREQ_OBJECT* linked = place(node("b"), 0, 200);
    EXPECT_TRUE(drag({output(linked), operation->get_input_port_position(2)}));
    objects.arrange();
    // Without an overlap the check below would prove nothing.
    ASSERT_TRUE(linked->get_rect().intersects(waiting->get_rect()));
    EXPECT_EQ(objects.object_at(center(waiting)), waiting);
}

TEST_F(GESTURE, the_first_input_of_a_closed_box_stays_while_the_mouse_moves_on) {
    BREQ_OBJECT* result = place(add(BREQ_OTYPE_RESULT), 300, 0);
    result->set_expanded(false);
    BREQ_OBJECT* a = place(node("a"), 0, 0);
    // Eight pixels before the port, then one further: the link made at the first of these points
    // has to survive the next move.
    const QPoint port = result->get_input_port_position(2) - QPoint(8, 0);
    EXPECT_TRUE(drag({output(a), port, port + QPoint(1, 0)}));
    EXPECT_EQ(trees(), "Result(a*)");
}

TEST_F(GESTURE, links_between_signals_and_buses_get_a_box_between_them) {
    BREQ_OBJECT* comparison = place(add("Equality"), 300, 0);
    BREQ_OBJECT* a = place(node("a"), 0, 0);
    BREQ_OBJECT* b = place(node("b"), 0, 100);
    a->set_selected(true);
    b->set_selected(true);
    // A comparison works on buses, so the two selected signals share one new bus. "c" comes alone
    // later and gets a second bus at the free first port.
    EXPECT_TRUE(drag({output(a), comparison->get_input_port_position(3)}));
    EXPECT_EQ(trees(), "comparison_0(_ bus_0(a* b*))");
    BREQ_OBJECT* c = place(node("c"), 0, 300);
    EXPECT_TRUE(drag({output(c), comparison->get_input_port_position(1)}));
    EXPECT_EQ(trees(), "comparison_0(bus_1(c*) bus_0(a b))");

    BREQ_OBJECT* operation = place(add("Logical And"), 300, 300);
    BREQ_OBJECT* bus = place(add("Bus"), 0, 400);
    // The other way round, a bus is reduced before a logical operator takes it.
    EXPECT_TRUE(drag({output(bus), center(operation)}));
    EXPECT_EQ(operation->get_first_child()->get_description(), "Reduction Or");
    EXPECT_EQ(operation->get_first_child()->get_first_child(), bus);
}

TEST_F(GESTURE, other_links_stay_as_they_are) {
    BREQ_OBJECT* a = node("a");
    BREQ_OBJECT* comparison = place(add("Equality", {a, node("b")}), 300, 0);
    BREQ_OBJECT* result = place(add(BREQ_OTYPE_RESULT), 600, 0);
    objects.arrange();
    // The signals below the comparison have no bus between, which a newly drawn link would get;
    // linking the comparison itself doesn't touch them.
    EXPECT_TRUE(drag({output(comparison), center(result)}));
    EXPECT_EQ(trees(), "Result(=*(a b))");
    // One that is drawn again gets what it lacks, and that is an edit.
    objects.remove(comparison->get_children().back());
    EXPECT_TRUE(drag({output(a), center(comparison)}));
    EXPECT_EQ(trees(), "Result(comparison_0(bus_0(a*)))");
}

// "a" stands close enough to the operator to be linked, but that takes a motion, if only of one
// pixel.
TEST_F(GESTURE, a_press_that_does_not_move_links_nothing) {
    place(add("Logical And"), 300, 0);
    BREQ_OBJECT* a = place(node("a"), 180, 40);
    EXPECT_FALSE(drag({center(a), center(a)}));
    EXPECT_EQ(a->get_parent(), nullptr);
    EXPECT_TRUE(drag({center(a), center(a) + QPoint(1, 0)}));
    EXPECT_NE(a->get_parent(), nullptr);
}

TEST_F(GESTURE, an_input_can_be_pulled_out_of_a_closed_box) {
    BREQ_OBJECT* a = node("a");
    BREQ_OBJECT* operation = place(add("Logical And", {a, node("b")}), 300, 0);
    objects.arrange();
    a->set_selected(true);
    // Closing a box by a click counts as an edit and hides its inputs, which lose their selection.
    EXPECT_TRUE(drag({operation->get_expand_box_rect().center()}));
    EXPECT_FALSE(operation->is_expanded());
    EXPECT_TRUE(a->is_hidden());
    EXPECT_EQ(trees(), "&&(a b)");
    EXPECT_EQ(objects.object_at(center(a)), nullptr);

    // What is linked to it opens it.
    BREQ_OBJECT* c = place(node("c"), 0, 300);
    EXPECT_TRUE(drag({output(c), center(operation)}));
    EXPECT_EQ(trees(), "&&(a c* b)");
    EXPECT_TRUE(operation->is_expanded());
}

TEST_F(GESTURE, trees_move_while_links_are_locked) {
    BREQ_OBJECT* a = node("a");
    BREQ_OBJECT* operation = place(add("Logical And", {a}), 300, 0);
    BREQ_OBJECT* b = place(node("b"), 0, 300);
    objects.arrange();
    // A drag then moves whole trees: pulling at the input "a" takes the operator along, while "b",
    // a tree of its own, stays.
    can_link = false;
    const QPoint places[] = {operation->get_position(), a->get_position(), b->get_position()};
    EXPECT_TRUE(drag({center(a), center(a) + QPoint(-300, 10)}));
    EXPECT_EQ(operation->get_position(), places[0] + QPoint(-300, 10));
    EXPECT_EQ(a->get_position(), places[1] + QPoint(-300, 10));
    EXPECT_EQ(b->get_position(), places[2]);

    // The middle button takes all of them by the empty canvas.
    EXPECT_TRUE(drag({{700, 700}, {710, 705}}, {}, true));
    // The two motions add up: -300 + 10 = -290 and 10 + 5 = 15.
    EXPECT_EQ(a->get_position(), places[1] + QPoint(-290, 15));
    EXPECT_EQ(b->get_position(), places[2] + QPoint(10, 5));
}

TEST(BREQ_CANVAS_CURSOR, tells_what_a_press_starts) {
    BREQ_OBJECT_ARRAY objects;
    BREQ_OBJECT* operation = objects.create({300, 0});
    operation->set_symbol(QString("Logical And"));
    operation->set_expanded(true);
    BREQ_OBJECT* input = objects.create({100, 40});
    input->set_type(BREQ_OTYPE_NODE);
    operation->attach_child(input, false);
    const QPoint on_input = input->get_rect().center();
    const QPoint on_operation = operation->get_rect().center();
    const QPoint nowhere(900, 900);
    // The last two columns differ where a press could change a link or, with Control, the
    // selection. Alt gives the open hand in both, also where there is no box, as it asks for
    // moving and not for linking.
    const struct {
        QPoint point;
        Qt::KeyboardModifiers modifiers;
        Qt::CursorShape linked;
        Qt::CursorShape locked;
    } cases[] = {
        {operation->get_expand_box_rect().center(), {}, Qt::ArrowCursor, Qt::ArrowCursor},
        {input->get_output_port_rect().center(), {}, Qt::CrossCursor, Qt::OpenHandCursor},
        {on_input, {}, Qt::SizeAllCursor, Qt::OpenHandCursor},
        {on_input, Qt::AltModifier, Qt::OpenHandCursor, Qt::OpenHandCursor},
        {on_input, Qt::ControlModifier, Qt::ArrowCursor, Qt::OpenHandCursor},
        {on_operation, {}, Qt::OpenHandCursor, Qt::OpenHandCursor},
        {nowhere, {}, Qt::ArrowCursor, Qt::ArrowCursor},
        {nowhere, Qt::AltModifier, Qt::OpenHandCursor, Qt::OpenHandCursor},
    };
    for (const auto& [point, modifiers, linked, locked] : cases) {
        EXPECT_EQ(breq_get_canvas_cursor(objects, {point, modifiers}, true), linked);
        EXPECT_EQ(breq_get_canvas_cursor(objects, {point, modifiers}, false), locked);
    }
}

} // namespace
