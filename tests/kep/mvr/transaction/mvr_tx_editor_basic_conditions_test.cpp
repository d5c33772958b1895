/*
 * Moves trigger conditions between the attributes of editor nodes and an MVR_DATA_TRIGGER, and
 * checks the text that is built for an OR level. Each test adds wires first, because load() makes
 * the nodes from them, then sets attributes and hands the list in front to a short-lived editor
 * object. Its commit() carries the attributes to the trigger and its load() carries them back. The
 * OR editor instead turns the nodes into one expression, which tests read without a trigger or
 * compile through one.
 */
#include "transaction/mvr_tx_editor_basic_conditions.h"

#include "mvr_data_trigger.h"
#include "signal_set_fixture.h"

namespace {

class BASIC_CONDITIONS : public SIGNAL_SET_FIXTURE {
protected:
    void create_trigger() {
        trigger = signal_set->create_trigger("trigger", false);
        trigger->append_new_level(true);
        // The tests address storage qualifier levels 0 and 1 after this call, but only trigger
        // level 0, which the line above appends.
        trigger->create_storage_qualifier_levels(true);
    }
    // Conditions of the nodes, as codes in tree order.
    void set_conditions(const char* attribute,
                        std::initializer_list<std::pair<const char*, const char*>> conditions) {
        // Each pair names its node, so the order of the pairs does not matter, and a node without
        // a pair keeps the condition it had.
        for (const auto& [node, condition] : conditions)
            set(node, attribute, condition);
    }
    std::string expression(const char* attribute, bool is_storage_qualifier = false) {
        std::string text;
        // This constructor takes no trigger, so the text can be checked after load() alone. The
        // list is passed by address and read at the time of the call, so each call sees the latest
        // attributes.
        MVR_TX_EDITOR_BASIC_OR(&front, is_storage_qualifier).build_expression(&text, attribute);
        return text;
    }

    // Null until create_trigger() has run; tests that only build text leave it so.
    MVR_DATA_TRIGGER* trigger = nullptr;
};

TEST_F(BASIC_CONDITIONS, conditions_pass_between_nodes_and_levels) {
    add_wire("d", MVR_WTYPE_DATA, false);
    add_wire("t", MVR_WTYPE_TRIGGER, false);
    add_wire("s", MVR_WTYPE_BOTH, true);
    create_trigger();
    load();
    set_conditions("level-0", {{"t", "high"}, {"s", "low"}});
    set_conditions("pwr_level-0", {{"s", "either edge"}});
    set_conditions("storage-1", {{"s", "falling edge"}});
    // The two names are the attributes for the normal and the power-up condition of the level. In
    // get_condition() they are told apart by the last argument.
    MVR_TX_EDITOR_BASIC_AND(trigger, 0, &front, "level-0", "pwr_level-0").commit();
    MVR_TX_EDITOR_BASIC_AND_STORAGE_QUALIFIER(trigger, 1, &front, "storage-1", "pwr_storage-1").commit();
    // The second argument counts trigger inputs, not wires: d is data only and takes no number, so
    // t is 0 and s is 1.
    EXPECT_EQ(trigger->get_condition(0, 0, false), MVR_CTYPE_HIGH);
    EXPECT_EQ(trigger->get_condition(0, 1, false), MVR_CTYPE_LOW);
    EXPECT_EQ(trigger->get_condition(0, 1, true), MVR_CTYPE_EITHER_EDGE);
    // Here the level comes first and then the storage input. s is the only wire added with
    // storage, so it is input 0 although it is trigger input 1.
    EXPECT_EQ(trigger->get_storage_qualifier_condition(1, 0, false), MVR_CTYPE_FALLING_EDGE);

    // Read back by a trigger made from the document, into nodes that know nothing.
    MVR_DATA_TRIGGER again(document.get(), trigger->get_dom_node(false), signal_set);
    load();
    MVR_TX_EDITOR_BASIC_AND(&again, 0, &front, "level-0", "pwr_level-0").load();
    MVR_TX_EDITOR_BASIC_AND_STORAGE_QUALIFIER(&again, 1, &front, "storage-1", "pwr_storage-1").load();
    EXPECT_EQ(value("t", "level-0"), "high");
    EXPECT_EQ(value("s", "level-0"), "low");
    EXPECT_EQ(value("s", "pwr_level-0"), "either edge");
    EXPECT_EQ(value("s", "storage-1"), "falling edge");
    // t is no storage input, so the trigger has nothing to tell about it, and its node must still
    // end up with a valid condition.
    EXPECT_EQ(value("t", "storage-1"), "dont_care");
}

TEST_F(BASIC_CONDITIONS, transitional_masks) {
    for (const char* wire : {"a", "b", "c"})
        add_wire(wire);
    create_trigger();
    load();
    set("b", "is_transition_enabled", "false");
    set("c", "pwr_is_transition_enabled", "false");
    // The editor gets the address of front and not a node, which is why the same object can be
    // used again after the second load() below.
    MVR_TX_EDITOR_TRANSITIONAL_STORAGE_QUALIFIER editor(trigger, &front, "is_transition_enabled",
                                                        "pwr_is_transition_enabled");
    editor.commit();
    // Nobody set anything for a: a node takes part in transitional storage until its attribute
    // says "false".
    EXPECT_TRUE(trigger->get_storage_qualifier_transitional(0, false));
    EXPECT_FALSE(trigger->get_storage_qualifier_transitional(1, false));
    EXPECT_FALSE(trigger->get_storage_qualifier_transitional(2, true));
    load();
    editor.load();
    EXPECT_EQ(value("b", "is_transition_enabled"), "false");
    // Only the normal mask of b was cleared. The power-up mask is separate and must not follow it.
    EXPECT_EQ(value("b", "pwr_is_transition_enabled"), "true");
}

TEST_F(BASIC_CONDITIONS, the_text_of_an_or_level) {
    for (const char* wire : {"x", "y", "a", "b"})
        add_wire(wire);
    load();
    auto* bus = factory.create_node();
    bus->get_attributes()->set_value("name", "bus");
    // The group must stand in the list before it takes its children. It is put after b, and
    // appending a and b then moves them out of the top level, leaving it behind y.
    find("b")->insert_after(bus);
    bus->append_child(find("a"));
    bus->append_child(find("b"));
    ASSERT_EQ(to_text(front.get_front()), "x y bus(a b)");

    set_conditions("level-0", {{"x", "rising edge"}, {"a", "high"}, {"b", "low"}});
    // Each node gives one term, switched on or off by its variable(1) or variable(0). With a high
    // and b low, the group can be compared as a whole with b10, so its term is on and those of a
    // and b are off. y asks for nothing and is off as well.
    EXPECT_EQ(expression("level-0"),
              "(mbpm('R',{'x'}) && variable(1)) || (mbpm('X',{'y'}) && variable(0)) || "
              "(('bus':({'a','b'}) == variable(b10)) && variable(1)) || "
              "(mbpm('1',{'a'}) && variable(0)) || (mbpm('0',{'b'}) && variable(0))");
    set("b", "level-0", "dont_care");
    // With b at "dont_care" the group has no complete value to compare. Its term goes off, with 0
    // standing in for the bit of b, and a is switched on by itself.
    EXPECT_EQ(expression("level-0"),
              "(mbpm('R',{'x'}) && variable(1)) || (mbpm('X',{'y'}) && variable(0)) || "
              "(('bus':({'a','b'}) == variable(b10)) && variable(0)) || "
              "(mbpm('1',{'a'}) && variable(1)) || (mbpm('X',{'b'}) && variable(0))");
    // No node has a condition for this level, so the don't-care terms are switched on, which lets
    // the level pass. With the terms off, as for y above, the OR would be false.
    EXPECT_EQ(expression("level-1"),
              "(mbpm('X',{'x'}) && variable(1)) || (mbpm('X',{'y'}) && variable(1)) || "
              "(('bus':({'a','b'}) == variable(b00)) && variable(0)) || "
              "(mbpm('X',{'a'}) && variable(1)) || (mbpm('X',{'b'}) && variable(1))")
        << "nobody asks for anything";
}

TEST_F(BASIC_CONDITIONS, a_wide_group_is_compared_in_pieces) {
    // Makes 33 wires, w10 to w42, one more than fits into a comparison of 32 bits. Starting at 10
    // gives names of equal length.
    for (int i = 10; i < 43; ++i)
        add_wire(("w" + std::to_string(i)).c_str());
    load();
    auto* bus = factory.create_node();
    bus->get_attributes()->set_value("name", "bus");
    while (auto* node = front.get_front()) {
        node->get_attributes()->set_value("level-0", "high");
        // The next sibling must be fetched before append_child() links the node into the group, or
        // the way to the rest of the list is lost. The loop ends when the list is empty.
        front.set_front(node->get_next_sibling());
        bus->append_child(node);
    }
    front.set_front(bus);
    const std::string text = expression("level-0");
    // Position 0, because the group is the only node left at the top and its term opens the text.
    EXPECT_EQ(text.find("((('bus':({'w10','w11',"), 0u);
    // The first piece ends with w41 (10 + 31) and is compared with 32 ones; w42 is left for a
    // second piece named bus1. Both are joined by && under a single variable(1), so they count as
    // one term.
    EXPECT_NE(text.find("'w41'}) == variable(b" + std::string(32, '1') +
                        ")) && ('bus1':({'w42'}) == variable(b1))) && variable(1)) || "),
              std::string::npos);
}

TEST_F(BASIC_CONDITIONS, an_or_level_is_committed_as_an_expression_that_compiles) {
    // Names stand between single quotes in the expression, so the quote and the backslash in this
    // one have to be escaped, or the text would not compile.
    add_wire("it's a \\name");
    add_wire("t", MVR_WTYPE_TRIGGER, false);
    create_trigger();
    load();
    set("it's a \\name", "level-0", "high");
    set("it's a \\name", "storage-0", "low");
    MVR_TX_EDITOR_BASIC_OR(trigger, 0, false, &front, "level-0", "pwr_level-0").commit();
    // The trigger-only node is no input of the storage qualifier, whose expressions do not know it.
    MVR_TX_EDITOR_BASIC_OR(trigger, 0, true, &front, "storage-0", "pwr_storage-0").commit();
    // The power-up attributes were never set, yet their expressions have to compile too.
    for (const bool power_up : {false, true}) {
        EXPECT_TRUE(trigger->get_advanced_trigger_factory(0, power_up));
        EXPECT_TRUE(trigger->get_storage_qualifier_advanced_condition_factory(0, power_up));
    }
    // The level holds an expression and no longer counts as basic, so the name of its editor is
    // kept with it to tell it from other expressions.
    EXPECT_FALSE(trigger->is_trigger_level_basic_condition(0));
    EXPECT_EQ(trigger->get_trigger_level_editor(0), "basic_or");
    EXPECT_FALSE(trigger->is_storage_qualifier_level_basic_condition(0));
    EXPECT_EQ(trigger->get_storage_qualifier_level_editor(0), "basic_or");
}

TEST_F(BASIC_CONDITIONS, an_or_level_without_inputs_is_empty) {
    add_wire("d", MVR_WTYPE_DATA, false);
    create_trigger();
    load();
    MVR_TX_EDITOR_BASIC_OR(trigger, 0, false, &front, "level-0", "pwr_level-0").commit();
    // d is data only and gives no term. The result is an empty string and not null, and the level
    // still remembers its editor.
    EXPECT_STREQ(trigger->get_advanced_trigger_expression(0, false), "");
    EXPECT_EQ(trigger->get_trigger_level_editor(0), "basic_or");
}

} // namespace
