/*
 * Checks single boxes and arrays of them. A box gets its label and description from its type and
 * properties; its place decides the order among the inputs of its parent, and arranging puts
 * inputs level with their ports. Links make trees that may neither close to a ring nor grow
 * without limit. Arrays create, name, copy and remove the boxes and tell the view when some go, so
 * a view must outlive its array or be taken off first.
 */
#include "condition_fixture.h"

#include "condition/breq_contour.h"

namespace {

class BREQ_OBJECT_TEST : public CONDITION_FIXTURE {
protected:
    static std::string names_of(const std::vector<BREQ_OBJECT*>& objects) {
        std::string names;
        for (const BREQ_OBJECT* object : objects)
            names += (names.empty() ? "" : " ") +
                     (object->get_name().isEmpty() ? "-" : object->get_name().toStdString());
        return names;
    }
};

TEST_F(BREQ_OBJECT_TEST, its_settings_decide_what_a_box_is) {
    // The entry sets the starting point and the settings change it: a Right Shift with shift type
    // 2 becomes arithmetic. A value out of range, such as comparison 8, and an entry that does not
    // exist both end as Unknown with an empty label.
    struct {
        const char* entry;
        std::vector<std::pair<int, int>> settings;
        const char* label;
        const char* description;
    } const cases[] = {
        {"Inequality", {{BREQ_IPROP_SIGNED_COMPARISON, 1}}, "!=", "Variable Signed Inequality"},
        {"Greater Than", {{BREQ_IPROP_CONFIGURABLE, 1}}, ">", "Constant Unsigned Greater Than"},
        {"State Counter", {}, "Counter", "Registered State Counter"},
        {"State Counter", {{BREQ_IPROP_COUNTER_HOLD, 1}}, "Counter", "Dynamic State Counter"},
        {"Right Shift", {{BREQ_IPROP_SHIFT_TYPE, 2}}, ">>", "Arithmetic Right Shift"},
        {"Logical Xor", {}, "^^", "Logical Xor"},
        {"Reduction Xor", {}, "^", "Reduction Xor"},
        {"Bit Value", {{BREQ_IPROP_BIT_VALUE, 1}}, "False", "Variable Low"},
        {"Equality", {{BREQ_IPROP_COMPARISON, 8}}, "", "Unknown"},
        {"No such entry", {}, "", "Unknown"},
    };
    for (const auto& c : cases) {
        BREQ_OBJECT* object = add(c.entry);
        for (const auto& [property, value] : c.settings)
            set(object, property, value);
        EXPECT_EQ(object->get_description(), c.description);
        EXPECT_EQ(object->get_label(), c.label);
    }
}

TEST_F(BREQ_OBJECT_TEST, labels_name_what_a_box_stands_for) {
    BREQ_OBJECT* signal = node("top|cpu|valid");
    set(signal, BREQ_IPROP_DATA_DELAY, 2);
    EXPECT_EQ(signal->get_label(), "valid@2");
    EXPECT_EQ(signal->get_short_name(true), "...valid");
    EXPECT_EQ(signal->get_box_height(), 33);
    EXPECT_EQ(signal->get_tooltip(Qt::OpenHandCursor), "Node, top|cpu|valid, data delay 2");
    EXPECT_EQ(value("1F", BREQ_BUS_VALUE_HEX)->get_label(), "1Fh");
    EXPECT_EQ(value("ab", BREQ_BUS_VALUE_ASCII)->get_label(), "\"ab\"");
    EXPECT_EQ(add(BREQ_OTYPE_BUS_VALUE)->get_label(), "0") << "as it is compiled";

    BREQ_OBJECT* start = add("Logical And");
    start->set_alias("start");
    EXPECT_EQ(start->get_label(), "&&");
    start->set_expanded(false);
    EXPECT_EQ(start->get_label(), "start");

    BREQ_OBJECT* bus = add("Bus", {node("a")});
    set(bus, BREQ_IPROP_DATA_DELAY, 3);
    EXPECT_EQ(bus->get_first_child()->get_data_delay_text(true), "3");
    EXPECT_EQ(bus->get_first_child()->get_data_delay_text(false), "");
}

// ---- Links

TEST_F(BREQ_OBJECT_TEST, boxes_never_form_a_ring) {
    BREQ_OBJECT* inner = add("Logical Not");
    BREQ_OBJECT* outer = add("Logical Not", {add("Logical And", {inner})});
    // The inner box already feeds outer through the And, so this link would close a ring. It is
    // refused and outer stays without a parent.
    EXPECT_FALSE(inner->attach_child(outer, true));
    EXPECT_FALSE(inner->attach_child(inner, true));
    EXPECT_EQ(outer->get_parent(), nullptr);
    EXPECT_TRUE(inner->is_descendant_of(outer));
}

TEST_F(BREQ_OBJECT_TEST, a_tree_gets_no_deeper_than_files_can_hold) {
    BREQ_OBJECT* root = add("Logical Not");
    int depth = 1;
    // Each turn puts the tree so far under a new box. attach_child returns false once the tree
    // would be too deep, which ends the loop; the assertion stops it if that does not come.
    for (BREQ_OBJECT* next = add("Logical Not"); next->attach_child(root, true); next = add("Logical Not")) {
        root = next;
        ASSERT_LT(++depth, 900);
    }
    EXPECT_GT(depth, 200); // more than the compiler takes
}

TEST_F(BREQ_OBJECT_TEST, inputs_lie_in_the_order_of_their_places) {
    BREQ_OBJECT* comparison = add("Equality");
    comparison->set_position({300, 0}); // its center is at 50
    BREQ_OBJECT* low = node("low");
    // At 60 the box lies below the center of 50, so it takes the second port although it is the
    // first input linked.
    low->set_position({0, 60});
    comparison->attach_child(low, true);
    EXPECT_TRUE(comparison->is_first_port_empty());
    BREQ_OBJECT* high = node("high");
    comparison->attach_child(high, true);
    EXPECT_FALSE(comparison->is_first_port_empty());
    EXPECT_EQ(names_of(comparison->get_children()), "high low");
    comparison->remove_child(high);
    EXPECT_TRUE(comparison->is_first_port_empty()); // the other one keeps its port

    // The members of a closed bus share a place, and keep their order.
    BREQ_OBJECT* bus = add("Bus");
    std::string expected;
    // All thirty have the same place, so ordering by place must keep equal ones as they came;
    // fewer might stay in order by chance.
    for (int i = 0; i < 30; ++i) {
        const std::string name = "n" + std::to_string(i);
        expected += (i ? " " : "") + name;
        bus->attach_child(node(name.c_str()), true);
    }
    EXPECT_EQ(names_of(bus->get_children()), expected);
}

TEST_F(BREQ_OBJECT_TEST, selected_inputs_move_past_the_others) {
    BREQ_OBJECT* parent = add("Logical And", {node("a"), node("b"), node("c"), node("d")});
    // With b and c selected, both pass a together and keep their order: a b c d becomes b c a d.
    // At the top they stay put, and moving down takes them past a and no further.
    for (const int i : {1, 2})
        parent->get_children()[i]->set_selected(true);
    parent->move_selected_children_up();
    EXPECT_EQ(names_of(parent->get_children()), "b c a d");
    parent->move_selected_children_up();
    EXPECT_EQ(names_of(parent->get_children()), "b c a d");
    parent->move_selected_children_down();
    EXPECT_EQ(names_of(parent->get_children()), "a b c d");
}

TEST_F(BREQ_OBJECT_TEST, wires_must_carry_what_the_other_side_takes) {
    BREQ_OBJECT* bus = add("Bus", {node("a"), node("b"), node("c")});
    EXPECT_TRUE(bus->are_inputs_valid());
    EXPECT_FALSE(add("Logical And", {add("Bus")})->are_inputs_valid());
    BREQ_OBJECT* comparison = add("Equality", {value("1"), value("2"), value("3")});
    EXPECT_TRUE(comparison->is_connection_valid(comparison->get_children()[1]));
    EXPECT_FALSE(comparison->is_connection_valid(comparison->get_children()[2]));
    EXPECT_TRUE(comparison->is_connection_valid(bus)); // if it were one
    EXPECT_FALSE(node("x")->is_connection_valid(bus));
    EXPECT_FALSE(comparison->has_free_input());
}

TEST_F(BREQ_OBJECT_TEST, widths_follow_from_the_other_boxes) {
    BREQ_OBJECT* number = value("5");
    BREQ_OBJECT* inverted = add("Bitwise Complement", {number});
    BREQ_OBJECT* bus = add("Bus", {node("a"), node("b"), node("c")});
    // -1 means that no width is known: a number by itself has none.
    EXPECT_EQ(inverted->get_output_width(true), -1);
    BREQ_OBJECT* comparison = add("Equality", {inverted, bus});
    EXPECT_EQ(comparison->get_input_width(), 3);
    EXPECT_EQ(number->get_output_width(false), -1);
    // With true the box asks further: the complement passes the question on to the comparison, and
    // the bus on its other side has 3 bits.
    EXPECT_EQ(number->get_output_width(true), 3);
    EXPECT_EQ(inverted->get_output_width(true), 3);
    // -2 means that the widths, here 1 and 2, contradict each other.
    EXPECT_EQ(
        add("Equality", {add("Bus", {node("a")}), add("Bus", {node("a"), node("b")})})->get_input_width(),
        -2);
}

// ---- Places

TEST_F(BREQ_OBJECT_TEST, points_hit_the_box_and_its_ports) {
    BREQ_OBJECT* comparison = add("Equality", {value("1"), value("2")});
    comparison->set_position({200, 0});
    EXPECT_TRUE(comparison->contains({200, 0}));
    // x 185 is left of the box at 200, on the first port. The ports lie 30 apart, at 35 and 65, so
    // 50 falls between them.
    EXPECT_TRUE(comparison->contains({185, 35}));
    EXPECT_FALSE(comparison->contains({185, 50})); // between the ports
    EXPECT_TRUE(comparison->contains({305, 50}));
    comparison->set_expanded(false);
    EXPECT_FALSE(comparison->contains({185, 35}));
    EXPECT_FALSE(comparison->get_first_child()->contains({10, 10})); // hidden
    EXPECT_EQ(comparison->get_expand_box_rect(), QRect(205, 6, 10, 10));
    EXPECT_EQ(comparison->get_text_rect(), QRect(QPoint(215, 3), QPoint(297, 17)));
    EXPECT_EQ(value("1")->get_text_rect(), QRect(QPoint(4, 4), QPoint(90, 16)));
}

TEST_F(BREQ_OBJECT_TEST, an_output_links_near_a_free_input) {
    BREQ_OBJECT* both = add("Logical And");
    both->set_position({120, 0});
    BREQ_OBJECT* signal = node("a");
    signal->set_position({0, 40});
    EXPECT_TRUE(signal->is_near_input_of(both));
    signal->set_position({0, 100});
    EXPECT_FALSE(signal->is_near_input_of(both));
    EXPECT_FALSE(both->is_near_input_of(signal));
}

TEST_F(BREQ_OBJECT_TEST, inputs_are_placed_on_their_ports) {
    BREQ_OBJECT* comparison = add("Equality", {value("1"), value("2")});
    comparison->set_position({200, 1000});
    comparison->arrange_tree();
    // Inputs stand 130 left of the box, 200 - 130 = 70, and 30 apart like the ports, at 25 and 55
    // below its top.
    EXPECT_EQ(comparison->get_children()[0]->get_position(), QPoint(70, 1025));
    EXPECT_EQ(comparison->get_children()[1]->get_position(), QPoint(70, 1055));
}

TEST_F(BREQ_OBJECT_TEST, trees_never_overlap) {
    BREQ_OBJECT* root =
        add("Logical And", {add("Logical Or", {node("a"), node("b"), add("Logical Not", {node("c")})}),
                            add("Logical Or", {add("Logical Not", {node("d")}), node("e")}), node("f"),
                            add("Logical Or", {node("g"), node("h"), node("a"), node("b"), node("c")})});
    const BREQ_OBJECT* lonely = node("x");
    objects.arrange_all_objects();
    const std::vector<BREQ_OBJECT*> all = objects.get_objects();
    // Each box is made 9 longer at the bottom, so a gap that is too small counts as overlap as
    // well. Every pair is met in both orders, which covers either box being the upper one.
    for (const BREQ_OBJECT* a : all)
        for (const BREQ_OBJECT* b : all)
            EXPECT_TRUE(a == b || !a->get_rect().adjusted(0, 0, 0, 9).intersects(b->get_rect()));
    EXPECT_EQ(root->get_position().x(), lonely->get_position().x());
    EXPECT_EQ(root->get_parent(), nullptr);
}

TEST_F(BREQ_OBJECT_TEST, moving_boxes_come_to_light) {
    TEST_VIEW view;
    objects.set_view(&view);
    BREQ_OBJECT* member = node("a");
    BREQ_OBJECT* bus = add("Bus", {member});
    bus->set_expanded(false);
    EXPECT_TRUE(member->is_hidden());
    // Here the member moves alone, out of its closed bus, so it has to be seen. Once the bus moves
    // too, it is carried along inside and hidden again.
    member->set_moving(true);
    EXPECT_FALSE(member->is_hidden());
    view.cursor = Qt::SizeAllCursor;
    EXPECT_FALSE(member->is_hidden());
    bus->set_moving(true);
    EXPECT_TRUE(member->is_hidden()); // both move
    objects.set_view(nullptr);
}

// ---- Many boxes

TEST_F(BREQ_OBJECT_TEST, unnamed_boxes_get_the_first_free_name) {
    // The name of a node takes number 1 from the comparisons, so they get 0 and 2.
    node("comparison_1");
    BREQ_OBJECT* unnamed_node = add(BREQ_OTYPE_NODE);
    BREQ_OBJECT* last = add("Equality");
    BREQ_OBJECT* first = add("Inequality");
    objects.assign_default_object_names();
    EXPECT_EQ(first->get_name(), "comparison_0");
    EXPECT_EQ(last->get_name(), "comparison_2");
    EXPECT_EQ(unnamed_node->get_name(), ""); // it would be another signal

    BREQ_OBJECT_ARRAY pasted;
    for (const int type : {BREQ_OTYPE_COMPARISON, BREQ_OTYPE_NODE, BREQ_OTYPE_BUS}) {
        BREQ_OBJECT* object = pasted.create();
        object->set_type(type);
        object->set_name(type == BREQ_OTYPE_BUS ? "comparison_1" : "comparison_0");
    }
    // The comparison_0 given to a comparison clashes and is cleared. The node keeps its name, as
    // that says which signal it is, and the bus keeps comparison_1, which only a node has.
    objects.clear_clashing_object_names(pasted);
    EXPECT_EQ(names_of(pasted.get_objects()), "- comparison_0 comparison_1");
}

TEST_F(BREQ_OBJECT_TEST, copies_keep_their_links) {
    BREQ_OBJECT* bus = add("Bus", {node("a"), node("b")});
    bus->set_expanded(false);
    bus->set_selected(true);
    BREQ_OBJECT* outer = add("Reduction Or", {bus});
    add(BREQ_OTYPE_RESULT, {outer})->set_selected(true);

    BREQ_OBJECT_ARRAY clipboard;
    EXPECT_EQ(clipboard.copy_objects(objects).size(), 1u);
    // The bus, its two members, the reduction and the result are all copied first; pruning then
    // leaves the bus and its members, 3 of 5.
    EXPECT_EQ(clipboard.get_count(), 5);
    clipboard.prune_copy_list();
    // The closed bus with what is in it.
    ASSERT_EQ(clipboard.get_count(), 3);
    ASSERT_EQ(clipboard.get_top_level().size(), 1u);
    EXPECT_EQ(names_of(clipboard.get_top_level().front()->get_children()), "a b");
    EXPECT_EQ(objects.get_count(), 5);

    EXPECT_EQ(objects.get_common_parent_of_selection(), outer);
    objects.remove(outer);
    EXPECT_EQ(bus->get_parent(), nullptr);
    EXPECT_EQ(objects.get_top_level().size(), 2u);
}

TEST_F(BREQ_OBJECT_TEST, who_shows_boxes_hears_when_they_go) {
    TEST_VIEW view;
    {
        BREQ_TRIGGER_OBJECT other;
        other.get_objects()->set_view(&view);
        other.get_objects()->create();
        other.begin_history();
        other.get_objects()->remove(other.get_objects()->create());
        EXPECT_EQ(view.gone_objects, 1);
        other.get_history()->record();
        // Undo drops the box that is left before it brings back the two recorded ones, and so the
        // view hears of a second one.
        other.get_history()->undo();
        EXPECT_EQ(view.gone_objects, 2);
        EXPECT_EQ(view.gone_arrays, 0);
    }
    EXPECT_EQ(view.gone_arrays, 1);
}

TEST_F(BREQ_OBJECT_TEST, a_contour_tells_how_far_trees_must_stand_apart) {
    BREQ_CONTOUR upper(0, 20);
    upper.set_shifted(BREQ_CONTOUR(-40, 60));
    BREQ_CONTOUR lower(30, 50);
    // Only the first column is shared: 20 and a gap of 10 reach just to 30, so nothing has to
    // move. The second column, added next, needs 60 + 10 - 30 = 40.
    EXPECT_EQ(BREQ_CONTOUR::required_separation(upper, lower), 0);
    lower.set_shifted(BREQ_CONTOUR(30, 50));
    EXPECT_EQ(BREQ_CONTOUR::required_separation(upper, lower), 40);
    lower.offset(40);
    upper.merge(lower);
    // The lower contour now lies at 70 to 90 in both columns; the merged one keeps the lowest
    // bottom, 90, and the highest top, -40.
    EXPECT_EQ(upper.get_bottom(0), 90);
    EXPECT_EQ(upper.get_top(1), -40);
}

} // namespace
