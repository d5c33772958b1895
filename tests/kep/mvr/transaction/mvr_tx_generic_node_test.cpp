/*
 * Checks the nodes of a tree, from the links between them up to the rows that two tabs show. Trees
 * are written as text in which parentheses hold the children of the node before them, so a move is
 * judged by comparing strings. Attributes are read with defaults behind them, changed through a
 * decorator that records steps in an undo manager, and read as typed values through an adapter on
 * top of the decorator. The last tests flatten a tree into rows and look for the inputs among its
 * nodes.
 */
#include "transaction/mvr_tx_generic_node.h"

#include "transaction/mvr_tx_attrib_value_type_adapter.h"
#include "transaction/mvr_tx_generic_node_attrib_decorator.h"
#include "transaction/mvr_tx_undo_manager.h"
#include "tree_text.h"

#include <gtest/gtest.h>

namespace {

TEST(GENERIC_NODE, links_move_nodes_from_where_they_are) {
    TREE tree("a b(c d) e");
    // The argument is the node that moves: e leaves the top level and lands before c, inside b.
    // The node it is called on stays where it is.
    tree["c"]->insert_before(tree["e"]);
    EXPECT_EQ(tree.text(), "a b(e c d)");
    tree["b"]->append_child(tree["e"]);
    EXPECT_EQ(tree.text(), "a b(c d e)");
    tree["a"]->insert_after(tree["c"]);
    EXPECT_EQ(tree.text(), "a c b(d e)");
    tree["d"]->remove();
    tree["e"]->remove();
    EXPECT_EQ(tree.text(), "a c b");
    EXPECT_FALSE(tree["b"]->has_child());
    // Inserting a node after itself must leave the list whole, not unlink the node or tie it into
    // a ring.
    tree["c"]->insert_after(tree["c"]);
    EXPECT_EQ(tree.text(), "a c b");
}

TEST(GENERIC_NODE, missing_values_read_as_defaults) {
    MVR_TX_SIGNAL_VIEW_NODE_FACTORY_WITH_DEFAULT_ATTRIB factory;
    auto* attributes = factory.create_node()->get_attributes();
    // A default can cover an indexed name, as for "level-7", but neither the bare "level" nor an
    // unknown prefix matches. A missing value is null here, which EXPECT_STREQ tells apart from an
    // empty text.
    const std::pair<const char*, const char*> cases[] = {
        {"state", "collapse"},      {"level-7", "dont_care"}, {"pwr_storage-0", "dont_care"},
        {"is_data_input", nullptr}, {"level", nullptr},       {"abc-1", nullptr},
        {"abc-*", nullptr},
    };
    for (const auto& [name, value] : cases)
        EXPECT_STREQ(attributes->get_value(name), value) << name;

    attributes->set_value("radix", "bin");
    // The defaults belong to the factory's nodes in common, so a value set on one node must not
    // show in the next.
    EXPECT_STREQ(factory.create_node()->get_attributes()->get_value("radix"), "hex");
    EXPECT_EQ(*attributes->get_names(), (std::set<std::string>{"radix"})) << "defaults are not copied along";
}

TEST(GENERIC_NODE, trigger_in_and_out_nodes_can_hold_their_defaults) {
    MVR_TX_TRIGGER_IN_NODE_FACTORY_WITH_DEFAULT_ATTRIB factory;
    auto* node = factory.create_node();
    EXPECT_STREQ(node->get_type_name(), "trigger_in_editor");
    node->get_attributes()->set_value("is_enabled", "true");
    // This writes the defaults into the node itself, so get_names() counts them from here on. A
    // value set before the call has to survive it.
    mvr_tx_store_default_attributes(node);
    EXPECT_EQ(node->get_attributes()->get_names()->size(), 9u);
    EXPECT_STREQ(node->get_attributes()->get_value("is_enabled"), "true");
    EXPECT_STREQ(node->get_attributes()->get_value("bit_condition"), "high");
}

class RECORDED_VALUES : public testing::Test {
protected:
    // Runs after the members below are built, so each test starts with an open action and can
    // record at once.
    RECORDED_VALUES() { undo.begin_action(); }

    // The order of declaration matters: the decorator takes a node of the tree and the undo
    // manager, and the adapter takes the decorator.
    TREE tree{"a"};
    MVR_TX_CHANGE_STATUS status;
    MVR_TX_UNDO_MANAGER undo{&status, nullptr};
    MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR decorator{tree["a"], &undo};
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER values{&decorator};
};

TEST_F(RECORDED_VALUES, only_changes_are_steps) {
    EXPECT_FALSE(decorator.set_value("radix", "hex")) << "the default";
    // Giving "true" to an attribute without a value is stored but is no step, which is why the
    // undo below returns to "true" and not to null.
    EXPECT_FALSE(decorator.set_value("is_data_input", "true")) << "had no value at all";
    EXPECT_FALSE(undo.end_action());
    undo.begin_action();
    EXPECT_TRUE(decorator.set_value("is_data_input", "false"));
    EXPECT_TRUE(values.set_condition_value("level-3", MVR_CTYPE_LOW)) << "don't care counts as a value";
    EXPECT_TRUE(undo.end_action());
    undo.undo();
    EXPECT_STREQ(decorator.get_value("is_data_input"), "true");
    EXPECT_STREQ(decorator.get_value("level-3"), "dont_care");
}

TEST_F(RECORDED_VALUES, the_first_text_and_number_are_steps_too) {
    // Unlike the plain set_value() above, the typed setters record a first value too. Undo then
    // reads as an empty text and as 0.
    EXPECT_TRUE(values.set_string_value("alias", "clk"));
    EXPECT_TRUE(values.set_int_value("width", 8));
    EXPECT_FALSE(values.set_string_value("pin_name", nullptr));
    undo.end_action();
    undo.undo();
    EXPECT_STREQ(values.get_string_value("alias"), "");
    EXPECT_EQ(values.get_int_value("width"), 0);
    undo.redo();
    EXPECT_STREQ(values.get_string_value("alias"), "clk");
    EXPECT_EQ(values.get_int_value("width"), 8);
}

TEST_F(RECORDED_VALUES, unknown_texts_read_as_fallbacks) {
    auto* attributes = tree["a"]->get_attributes();
    MVR_DATA_TRIGGER_CONDITION condition{};
    for (const auto& [text, expected] : {std::pair{"rising edge", MVR_CTYPE_RISING_EDGE},
                                         {"Rising Edge", MVR_CTYPE_DONT_CARE},
                                         {"", MVR_CTYPE_DONT_CARE}}) {
        // The condition still holds the result of the case before, so "Rising Edge" passes only if
        // the fallback is really written over the rising edge. The match is case-sensitive.
        attributes->set_value("x", text);
        values.get_condition_value("x", &condition);
        EXPECT_EQ(condition, expected) << text;
    }
    values.get_condition_value("missing", &condition);
    EXPECT_EQ(condition, MVR_CTYPE_DONT_CARE);
    for (const auto& [text, expected] : {std::pair{"YES", true}, {"true", true}, {"1", false}}) {
        attributes->set_value("x", text);
        EXPECT_EQ(values.get_bool_value("x"), expected) << text;
    }
    EXPECT_FALSE(values.get_bool_value("missing"));
    // Twenty digits do not fit an int, and the value is clamped rather than wrapped.
    attributes->set_value("x", "99999999999999999999");
    EXPECT_EQ(values.get_int_value("x"), INT_MAX);
}

TEST(VECTORIZATION, each_tab_shows_its_nodes) {
    TREE tree("a b(c d) e(f) g");
    for (const char* name : {"a", "f"})
        tree[name]->get_attributes()->set_value("is_data_view_only", "true");
    for (const char* name : {"a", "d", "g"})
        tree[name]->get_attributes()->set_value("is_data_input", "true");
    tree["g"]->get_attributes()->set_value("is_setup_view_only", "true");
    // The group e is marked as a data input but its one member f is not, so e stays out of the
    // data tab. In the setup tab it is missing as well, because f is for the data view alone.
    tree["e"]->get_attributes()->set_value("is_data_input", "true");

    MVR_TX_NODE_VECTORIZATION_SETUP_TAB setup_tab(tree.front());
    MVR_TX_NODE_VECTORIZATION_DATA_TAB data_tab(tree.front());
    const auto setup_rows = MVR_TX_NODE_VECTORIZATION_SETUP_TAB::collect(tree.front()->get_front());
    const auto data_rows = MVR_TX_NODE_VECTORIZATION_DATA_TAB::collect(tree.front()->get_front());
    EXPECT_EQ(to_text(setup_rows), "b c d g");
    EXPECT_EQ(to_text(data_rows), "a b d");
    // One row before the start and one or more past the end are asked for too: the setup tab has
    // rows 0 to 3, the data tab 0 to 2.
    for (int row = -1; row <= 4; ++row) {
        EXPECT_EQ(setup_tab.get_node(row), row < 0 || row > 3 ? nullptr : setup_rows[row]);
        EXPECT_EQ(data_tab.get_node(row), row < 0 || row > 2 ? nullptr : data_rows[row]);
    }
    // The tabs were built before the tree was emptied, so they must not answer from rows they
    // found earlier.
    tree.front()->set_front(nullptr);
    EXPECT_EQ(setup_tab.get_node(0), nullptr);
}

TEST(VECTORIZATION, inputs_are_signals_of_the_setup_tab) {
    TREE tree("a b(c d) e");
    for (const char* name : {"b", "c", "e"})
        tree[name]->get_attributes()->set_value("is_trigger_input", "true");
    tree["d"]->get_attributes()->set_value("is_storage_input", "true");
    MVR_TX_GENERIC_NODE_ITERATOR i(tree.front()->get_front());
    // The group b carries the mark as well but is passed over, as a group is no signal. From the
    // member c the search goes on to e at the top level.
    EXPECT_EQ(i.first_trigger_input(), tree["c"]);
    EXPECT_EQ(i.next_trigger_input(), tree["e"]);
    EXPECT_EQ(i.next_trigger_input(), nullptr);
    MVR_TX_GENERIC_NODE_ITERATOR j(tree.front()->get_front());
    EXPECT_EQ(j.first_storage_input(), tree["d"]);
    EXPECT_EQ(j.next_storage_input(), nullptr);
}

TEST(VECTORIZATION, display_types) {
    TREE tree("a b(c d)");
    const std::pair<const char*, MVR_DATA_NODE_DISPLAY_TYPE> cases[] = {
        {"a", MVR_DTYPE_STANDALONE_NODE},
        {"b", MVR_DTYPE_COLLAPSE_GROUP_NODE},
        {"c", MVR_DTYPE_GROUP_MEMBER_NODE},
        {"d", MVR_DTYPE_LAST_GROUP_MEMBER_NODE},
    };
    for (const auto& [name, type] : cases)
        EXPECT_EQ(MVR_TX_GENERIC_NODE_ITERATOR(tree[name]).get_display_type(), type) << name;
    // Without a stored state the group read as collapsed above, through the default of "state".
    tree["b"]->get_attributes()->set_value("state", "expand");
    EXPECT_EQ(MVR_TX_GENERIC_NODE_ITERATOR(tree["b"]).get_display_type(), MVR_DTYPE_EXPAND_GROUP_NODE);
}

} // namespace
