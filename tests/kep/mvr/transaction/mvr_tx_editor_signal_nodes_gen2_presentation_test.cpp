/*
 * Checks how the tree of signal and group nodes is read from the presentation of a signal set and
 * written back to it. save_tree() writes the unified view by hand, load() turns it into nodes and
 * returns their text, and commit() writes the unified view together with the data view and the
 * setup view. Wires have to be added before load(), since it compares the saved tree with them and
 * adds nodes for signals that the tree lacks. Most expectations use one notation, in which bus(a
 * b) is a group with two signals.
 */
#include "signal_set_fixture.h"

#include <vector>

namespace {

class PRESENTATION : public SIGNAL_SET_FIXTURE {
protected:
    // Saves a tree given as a text like "a bus(b=alias c)".
    void save_tree(const std::string& text) {
        auto xml = presentation();
        // The old view has to go before the new one is appended, so that one view is left however
        // often a test calls this.
        mvr_xml_release(mvr_xml_find_child_element(xml.get_dom_element(), "unified_setup_data_view"));
        // A stack of open elements, of which the last one receives new nodes. For "a bus(b) c",
        // the bracket pushes bus, b goes into it, and the closing bracket pops it so that c lands
        // at the top again.
        std::vector<MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE*> parents{
            xml.append_child_element("unified_setup_data_view")};
        MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* last = nullptr;
        for (std::size_t i = 0; i < text.size();) {
            if (text[i] == '(') parents.push_back(last);
            if (text[i] == ')') parents.pop_back();
            // The search gives npos for the last name, which is cut to the length of the text. On
            // a space or bracket it gives i itself, so no name is taken and the else branch steps
            // over it.
            const std::size_t end = std::min(text.find_first_of(" ()", i), text.size());
            if (end > i) {
                const std::string name = text.substr(i, end - i);
                const std::size_t equals = name.find('=');
                last = parents.back()->append_child_element("node");
                last->set_attribute("name", name.substr(0, equals).c_str());
                if (equals != std::string::npos)
                    last->set_attribute("alias", name.substr(equals + 1).c_str());
                i = end;
            } else {
                ++i;
            }
        }
    }

    // Calls itself for the children of a group. The node is a copy, so moving it along the
    // siblings leaves the caller's node alone.
    std::string view_text(MVR_DATA_SIGNAL_VIEW_NODE node) {
        std::string text;
        for (; !node.is_null(); node = node.get_next_sibling()) {
            if (!text.empty()) text += ' ';
            text += node.get_name();
            if (node.is_bus()) text += '(' + view_text(node.get_first_child()) + ')';
        }
        return text;
    }
    std::string data_view() { return view_text(signal_set->get_data_view()->get_first_node()); }
    std::string setup_view() { return view_text(signal_set->get_setup_view()->get_first_node()); }
};

TEST_F(PRESENTATION, loading_makes_names_unique_and_loses_no_signal) {
    for (const char* wire : {"a", "b", "c"})
        add_wire(wire);
    // Numbers for repeated group names start at 0 and skip those in use: in "bus0(a) bus(b)
    // bus(c)" bus0 is taken, so the third group becomes bus1.
    const std::pair<const char*, const char*> cases[] = {
        {"a b c", "a b c"},
        {"", "a b c"},
        {"bus(a b)", "bus(a b c)"}, // a trailing group takes the new node
        {"a b a c", "a b c"},       // a signal shown twice
        {"a bus(a) b c", "a b c"},  // and its group, which is empty then
        {"bus(a) bus(b) bus(c)", "bus(a) bus0(b) bus1(c)"},
        {"bus0(a) bus(b) bus(c)", "bus0(a) bus(b) bus1(c)"},
        {"a(b) a c", "a0(b) a c"},           // a signal comes before a group of its name
        {"bus(inner(a b) c)", "bus(a b c)"}, // groups do not nest
    };
    for (const auto& [saved, loaded] : cases) {
        save_tree(saved);
        EXPECT_EQ(load(), loaded) << saved;
        // The second load() starts from the same document and must not number the names any
        // further.
        EXPECT_EQ(load(), loaded) << "again";
    }
}

TEST_F(PRESENTATION, an_alias_gives_way_to_names) {
    for (const char* wire : {"a", "b", "c"})
        add_wire(wire);
    save_tree("a=b b=a c=x");
    // An alias that equals the name of another signal is dropped, here for a and b. The alias x
    // collides with nothing and stays.
    EXPECT_EQ(load(), "a b c");
    EXPECT_EQ(value("a", "alias"), "");
    EXPECT_EQ(value("b", "alias"), "");
    EXPECT_EQ(value("c", "alias"), "x");
    // The three signals and the alias x; the dropped aliases leave no entry behind.
    EXPECT_EQ(names.size(), 4u);

    // The signal that the alias hides has no node yet.
    save_tree("a=c b");
    // c is in the list of wires but not in the saved tree. Its name has to be reserved before the
    // aliases are judged, or a would keep c as its alias.
    EXPECT_EQ(load(), "a b c");
    EXPECT_EQ(value("a", "alias"), "");
}

TEST_F(PRESENTATION, shared_names_are_counted) {
    add_wire("a");
    save_tree("a a");
    auto xml = presentation();
    // Without this attribute the second a would be dropped as a signal shown twice.
    for (auto* node = xml.find_element("node", 0); node; node = node->get_next_sibling())
        node->set_attribute("duplicate_name_allowed", "true");
    EXPECT_EQ(load(), "a a");
    EXPECT_EQ(names.find("a")->count, 2);
}

TEST_F(PRESENTATION, loading_refreshes_what_wires_say) {
    add_wire("d", MVR_WTYPE_DATA, false);
    add_wire("t", MVR_WTYPE_TRIGGER, true, "alias");
    save_tree("gone t");
    // No wire is called gone, but its node is kept. d has a wire and no node, so one is added at
    // the end.
    EXPECT_EQ(load(), "gone t d");
    EXPECT_EQ(value("t", "is_data_input"), "false");
    // Flag and index are joined to be compared at once: "true" and "0" give "true0".
    EXPECT_EQ(value("t", "is_trigger_input") + value("t", "trigger_index"), "true0");
    EXPECT_EQ(value("t", "is_storage_input") + value("t", "storage_index"), "true0");
    EXPECT_EQ(value("d", "data_index") + value("d", "is_storage_input"), "0false");
    EXPECT_EQ(value("gone", "is_trigger_input"), "false");
    EXPECT_EQ(value("d", "tap_mode"), "classic");
}

TEST_F(PRESENTATION, an_older_session_has_only_the_setup_view) {
    add_wire("a", MVR_WTYPE_BOTH, true, "first");
    add_wire("b");
    auto* view = signal_set->get_setup_view();
    auto bus = view->create_bus_node("bus");
    view->append_node(bus);
    auto net = view->create_net_node("a");
    bus.append_child(net);
    bus.set_bus_display_type(MVR_GTYPE_OCT);
    // Nothing has saved a unified view here, so the tree comes from the setup view, the alias from
    // the wire and the radix from the display type of the bus. b is missing there and joins the
    // trailing group.
    EXPECT_EQ(load(), "bus(a b)");
    EXPECT_EQ(value("a", "alias"), "first");
    EXPECT_EQ(value("bus", "radix"), "oct");

    commit();
    EXPECT_EQ(presentation().count_elements("unified_setup_data_view"), 1u);
    // Now read from the unified view that commit() has added; the tree must not change by that.
    EXPECT_EQ(load(), "bus(a b)");
}

TEST_F(PRESENTATION, committing_rebuilds_both_views) {
    for (const char* wire : {"a", "b", "c", "d"})
        add_wire(wire);
    add_wire("t", MVR_WTYPE_TRIGGER);
    save_tree("a bus(t) bar(b c) d");
    load();
    set("a", "is_data_view_only", "true");
    set("b", "is_setup_view_only", "true");
    set("bar", "radix", "bin");
    commit();
    // A second commit has to replace what the first one wrote and not add to it.
    commit();
    // b is for the setup tab only, and t is captured for the trigger only. That leaves its group
    // empty on the data tab, so bus is left out there.
    EXPECT_EQ(data_view(), "a bar(c) d");
    EXPECT_EQ(setup_view(), "bus(t) bar(b c) d");
    EXPECT_EQ(presentation().count_elements("unified_setup_data_view"), 1u);
    EXPECT_EQ(load(), "a bus(t) bar(b c) d a")
        << "a signal of the data tab alone gets a node for the setup tab";
    EXPECT_EQ(value("bar", "radix"), "bin");
}

TEST_F(PRESENTATION, signals_of_a_plugins_data_bus_get_no_other_node) {
    for (const char* wire : {"a", "b", "c"})
        add_wire(wire);
    save_tree("a bus(b c)");
    load();
    set("bus", "mnemonics_plugin_id", "1");
    for (const char* node : {"bus", "b", "c"})
        set(node, "is_data_view_only", "true");
    commit();
    EXPECT_EQ(load(), "a bus(b c)");
}

// A document keeps some of the memory of each element that was removed from it.
TEST_F(PRESENTATION, committing_writes_over_what_is_there) {
    for (const char* wire : {"a", "b", "c"})
        add_wire(wire);
    save_tree("a bus(b) c");
    load();
    commit();
    const auto get_elements = [&] {
        std::vector<xercesc::DOMElement*> elements;
        // The list covers all descendants and follows later changes of the document, so the
        // pointers are copied into a vector that keeps the state of this moment.
        const xercesc::DOMNodeList* all = signal_set->get_presentation_dom_node()->getElementsByTagName(u"*");
        for (XMLSize_t i = 0; i < all->getLength(); ++i)
            elements.push_back(static_cast<xercesc::DOMElement*>(all->item(i)));
        return elements;
    };
    const std::vector<xercesc::DOMElement*> before = get_elements();
    set("a", "radix", "bin");
    commit();
    // Pointers are compared, not contents: the same elements in the same order show that commit()
    // has reused them.
    EXPECT_EQ(get_elements(), before);

    save_tree("c bus(b)");
    load();
    commit();
    // a is missing from the saved tree and goes into the trailing group, so elements are now
    // reused for other nodes than before.
    EXPECT_EQ(data_view(), "c bus(b a)");
    EXPECT_EQ(setup_view(), "c bus(b a)");
    EXPECT_EQ(load(), "c bus(b a)");
    // The node that held "bin" is gone from the document, and the new one must not inherit this
    // value from a reused element.
    EXPECT_EQ(value("a", "radix"), "hex");
}

} // namespace
