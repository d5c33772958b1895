/*
 * Checks the tree of nets and groups that a signal view shows. Nodes are small handles passed by
 * value, and what is done through them changes the XML document below. The fixture opens the same
 * fragment for each test, and the tests walk the tree, change settings, move nodes and read
 * plug-in options back. A net keeps little itself: its alias and type come from the wire of the
 * same name in signal_vec.
 */
#include "signal_set_file.h"

using testing::HasSubstr;

namespace {

// The fragment contains several traps: a child of outer that is neither net nor group, a group
// whose alias equals the name of a net, an order on a net, where it has no meaning, and a net b
// without a wire.
const char* const SIGNALS = R"(<presentation><data_view/><setup_view><net name="a"/>
    <bus name="outer" mnemonics="table" radix="bin"><mnemonics_plugin/><net name="b" order="LSB_TO_MSB"/>
    <bus name="inner" alias="a" state="Collapse" link="radix|basic"/></bus></setup_view></presentation>
    <signal_vec><trigger_input_vec><wire name="a" alias="alpha" type="input pin"/></trigger_input_vec></signal_vec>)";

class SignalView : public testing::Test {
protected:
    // The file must be declared before the view, since members are initialised in this order and
    // the view is taken from the open file.
    SIGNAL_SET_FILE m_file{SIGNALS};
    MVR_DATA_SIGNAL_VIEW* m_view = m_file.set->get_setup_view();
};

} // namespace

TEST_F(SignalView, WalksNetsAndGroupsOnly) {
    MVR_DATA_SIGNAL_VIEW_NODE first = m_view->get_first_node();
    EXPECT_FALSE(first.is_bus());
    EXPECT_TRUE(first.get_first_child().is_null());
    EXPECT_TRUE(first.get_prev_sibling().is_null());
    MVR_DATA_SIGNAL_VIEW_NODE outer = first.get_next_sibling();
    // The plug-in element is the real first child of outer and has to be skipped, here going
    // forwards and in the next check going backwards.
    EXPECT_STREQ(outer.get_first_child().get_name(), "b");
    EXPECT_TRUE(outer.get_first_child().get_prev_sibling().is_null());
    EXPECT_STREQ(outer.get_last_child().get_name(), "inner");
    EXPECT_TRUE(outer.get_last_child().get_first_child().is_null());
    EXPECT_TRUE(outer.get_next_sibling().is_null());

    // The search covers groups only, nested ones included, and compares aliases as well: it passes
    // the net a and finds inner.
    EXPECT_STREQ(m_view->find_bus_node("a").get_name(), "inner");
    EXPECT_TRUE(m_view->find_bus_node("b").is_null());
}

TEST_F(SignalView, ReadsAndWritesGroupSettings) {
    MVR_DATA_SIGNAL_VIEW_NODE outer = m_view->find_bus_node("outer");
    // A mnemonics table takes precedence over the radix. Once the table name is emptied, the "bin"
    // from the file applies again.
    EXPECT_EQ(outer.get_bus_display_type(), MVR_GTYPE_MNEMONICS);
    EXPECT_TRUE(outer.set_mnemonics_table(""));
    EXPECT_EQ(outer.get_bus_display_type(), MVR_GTYPE_BIN);
    EXPECT_TRUE(outer.is_lsb_to_msb());
    MVR_DATA_SIGNAL_VIEW_NODE inner = m_view->find_bus_node("inner");
    EXPECT_TRUE(inner.is_bus_expanded());
    EXPECT_EQ(inner.get_bus_linking_type(), MVR_LINK_BASIC | MVR_LINK_RADIX);
    // Hexadecimal is the default for a group that has neither a table nor a radix.
    EXPECT_EQ(inner.get_bus_display_type(), MVR_GTYPE_HEX);

    MVR_DATA_SIGNAL_VIEW_NODE net = outer.get_first_child();
    EXPECT_FALSE(net.is_lsb_to_msb());
    // A refused setting must not leave a trace, so the whole document is compared before and after
    // the calls.
    const std::string before = m_file.to_xml();
    EXPECT_FALSE(net.set_bus_display_state(false));
    EXPECT_FALSE(net.set_bus_display_type(MVR_GTYPE_OCT));
    EXPECT_FALSE(net.set_bus_linking_type(MVR_LINK_ALL));
    EXPECT_FALSE(net.set_mnemonics_table("table"));
    EXPECT_FALSE(net.set_lsb_to_msb(true));
    EXPECT_EQ(m_file.to_xml(), before);
    EXPECT_TRUE(net.set_signal_inverted(true));
    EXPECT_TRUE(net.is_signal_inverted());
}

TEST_F(SignalView, ANetShowsItsWire) {
    MVR_DATA_SIGNAL_VIEW_NODE net = m_view->get_first_node();
    EXPECT_STREQ(net.get_alias(), "alpha");
    EXPECT_EQ(net.get_signal_type(), MVR_STYPE_INPUT_PIN);
    // The alias is stored with the wire, so the signal set finds it under the new name at once.
    EXPECT_TRUE(net.set_alias("other"));
    EXPECT_EQ(m_file.set->get_wire("other"), net.get_data_wire(false));

    POSTED_MESSAGES messages;
    // Net b has no wire, so there is nothing to return and nowhere to store an alias. The two
    // calls together post a single message.
    MVR_DATA_SIGNAL_VIEW_NODE lost = m_view->find_bus_node("outer").get_first_child();
    EXPECT_EQ(lost.get_data_wire(true), nullptr);
    EXPECT_FALSE(lost.set_alias("x"));
    EXPECT_THAT(messages.texts, testing::ElementsAre("Signal \"b\" does not exist in Wendrak II File"));
}

TEST_F(SignalView, MovesNodes) {
    MVR_DATA_SIGNAL_VIEW_NODE net = m_view->get_first_node();
    MVR_DATA_SIGNAL_VIEW_NODE outer = m_view->find_bus_node("outer");
    MVR_DATA_SIGNAL_VIEW_NODE inner = m_view->find_bus_node("inner");
    // This makes the tree outer(b inner(a)), and the refusals that follow depend on it: a net
    // takes no children, and no group may end up inside itself.
    EXPECT_TRUE(inner.append_child(net));
    EXPECT_FALSE(net.append_child(outer));
    for (MVR_DATA_SIGNAL_VIEW_NODE group : {outer, inner})
        EXPECT_FALSE(inner.append_child(group)); // into itself
    // The argument is the node that moves. Here inner would land beside its own child and thus
    // within itself, while the next call lifts it out of outer and puts it in front.
    EXPECT_FALSE(net.insert_before(inner));
    EXPECT_TRUE(outer.insert_before(inner));
    MVR_DATA_SIGNAL_VIEW_NODE copy = inner.clone(true);
    EXPECT_TRUE(inner.append_after(copy));
    EXPECT_STREQ(copy.get_first_child().get_name(), "a");
    // Removing a node also makes the handle null, and a second removal then fails without harm.
    EXPECT_TRUE(copy.remove());
    EXPECT_TRUE(copy.is_null());
    EXPECT_FALSE(copy.remove());
    MVR_DATA_SIGNAL_VIEW_NODE unattached = m_view->create_net_node("new");
    // A node that isn't in the tree yet has no place next to it where another could go.
    EXPECT_FALSE(unattached.append_after(net));
    m_view->insert_first_node(unattached);
    EXPECT_STREQ(m_view->get_first_node().get_name(), "new");
}

TEST_F(SignalView, IsEmptiedAtTheEndOfItsParent) {
    MVR_DATA_SIGNAL_VIEW* view = m_file.set->get_data_view();
    MVR_DATA_SIGNAL_VIEW_NODE node = view->create_bus_node("old");
    view->append_node(node);
    // The data view stood before the setup view in the fragment. Emptying it leaves a new, empty
    // element at the end of the parent, and the handle taken earlier must remain readable.
    view->remove_all_view_nodes();
    EXPECT_TRUE(view->get_first_node().is_null());
    EXPECT_STREQ(node.get_name(), "old"); // still safe to look at
    EXPECT_THAT(m_file.to_xml("presentation"), HasSubstr("</setup_view>\n  <data_view/>\n"));
    EXPECT_TRUE(m_file.set->get_data_view()->get_first_node().is_null());
}

TEST_F(SignalView, KeepsPluginSettings) {
    MVR_DATA_SIGNAL_VIEW_NODE inner = m_view->find_bus_node("inner");
    EXPECT_EQ(inner.get_mnemonics_plugin(), nullptr);
    // A group has no plug-in settings until its display type asks for them. They start with no
    // name and a table id of -1.
    inner.set_bus_display_type(MVR_GTYPE_MNEMONICS_PLUG_IN);
    auto plugin = inner.get_mnemonics_plugin();
    EXPECT_EQ(plugin->get_plugin_name(), nullptr);
    EXPECT_EQ(plugin->get_static_plugin_mnemonics_table_id(), -1);
    plugin->set_plugin_name("decoder");
    plugin->set_width(8);
    plugin->set_trigger_condition_symbol("s");
    for (int i = 0; i < 2; ++i) { // the second round replaces the first
        plugin->clear_user_options();
        plugin->append_user_option("n1", "v1", MVR_OTYPE_INTEGER, "d1");
        plugin->append_user_option("n2", "v2", MVR_OTYPE_FILE, "d2");
        plugin->clear_internal_options();
        plugin->append_internal_option("i", "");
    }

    // A second object is fetched, so the values must come from the document and not from the first
    // object.
    plugin = inner.get_mnemonics_plugin();
    EXPECT_STREQ(plugin->get_plugin_name(), "decoder");
    EXPECT_EQ(plugin->get_width(), 8);
    std::string name, value, description;
    MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type{};
    ASSERT_TRUE(plugin->get_first_user_option(&name, &value, &type, &description));
    // The options are read with a cursor that returns false at the end. A third option here would
    // mean that clearing had left entries of the first round behind.
    ASSERT_TRUE(plugin->get_next_user_option(&name, &value, &type, &description));
    EXPECT_EQ(name + value + description, "n2v2d2");
    EXPECT_EQ(type, MVR_OTYPE_FILE);
    EXPECT_FALSE(plugin->get_next_user_option(&name, &value, &type, &description));
    ASSERT_TRUE(plugin->get_first_internal_option(&name, &value));
    EXPECT_EQ(name + value, "i");
    EXPECT_FALSE(plugin->get_next_internal_option(&name, &value));
    // An empty symbol must replace the "s" set before.
    plugin->set_trigger_condition_symbol("");
    EXPECT_EQ(plugin->get_trigger_condition_symbol(), "");
}
