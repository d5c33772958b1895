/*
 * Checks how a signal set is read from XML, completed, changed and written back. Most tests open a
 * SIGNAL_SET_FILE with a fragment in one of several layouts, compare the wires, views and triggers
 * with what is expected, and then look at the XML again, since a correction made in memory must
 * also reach the document. Wires are shared between the trigger, data and storage qualifier
 * vectors, so many cases are about one wire in several roles. The two oldest layouts have to be
 * converted before they fit that model.
 */
#include "signal_set_file.h"

#include <climits>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

// Takes the accessor as a member pointer so that one loop serves the trigger and the data wires.
// It stops at the first null, which is what the accessors return past the last index.
std::vector<std::string> get_names(MVR_DATA_SIGNAL_WIRE* (MVR_DATA_SIGNAL_SET::*get_at)(int) const,
                                   const MVR_DATA_SIGNAL_SET* set) {
    std::vector<std::string> names;
    for (int i = 0; const MVR_DATA_SIGNAL_WIRE* wire = (set->*get_at)(i); ++i)
        names.push_back(wire->get_name());
    return names;
}

std::vector<std::string> get_trigger_names(const MVR_DATA_SIGNAL_SET* set) {
    return get_names(&MVR_DATA_SIGNAL_SET::get_trigger_wire_at, set);
}

std::vector<std::string> get_data_names(const MVR_DATA_SIGNAL_SET* set) {
    return get_names(&MVR_DATA_SIGNAL_SET::get_data_wire_at, set);
}

// A view as text: groups with their members in brackets.
std::string to_text(MVR_DATA_SIGNAL_VIEW_NODE node) {
    std::string text;
    for (; !node.is_null(); node = node.get_next_sibling()) {
        // A node without a name shows as "?", because building a std::string from a null pointer
        // is undefined.
        text += (text.empty() ? "" : " ") + std::string(node.get_name() ? node.get_name() : "?");
        if (node.is_bus()) text += "(" + to_text(node.get_first_child()) + ")";
    }
    return text;
}

// Having both views in the file matters: where they are missing, they are built from the signals,
// as CompletesWhatAFileLacks shows.
const char* const VIEWS = "<presentation><data_view/><setup_view/></presentation>";

} // namespace

TEST(SignalSet, MergesTheWiresOfTheThreeVectorsByName) {
    // Elements without a name are left out of the vectors. The name a appears in two of them and b
    // in two others, and each must end up as a single wire object.
    const SIGNAL_SET_FILE file(std::string(VIEWS) + R"(<signal_vec>
        <trigger_input_vec><wire name="a" alias="b" tap_mode="a"/><wire name="t"/><wire/></trigger_input_vec>
        <data_input_vec><wire name="b"/><wire name="a"/><wire/></data_input_vec>
        <storage_qualifier_input_vec><wire name="q"/><wire name="b"/></storage_qualifier_input_vec></signal_vec>)");
    EXPECT_THAT(get_trigger_names(file.set), ElementsAre("a", "t"));
    EXPECT_THAT(get_data_names(file.set), ElementsAre("b", "a"));
    EXPECT_EQ(file.set->get_storage_qualifier_wire_width(), 2);
    EXPECT_EQ(file.set->get_wire_size(), 3);

    // The alias of one wire is the name of another: the first entry is found, both keep their own wire.
    MVR_DATA_SIGNAL_WIRE* a = file.set->get_trigger_wire_at(0);
    MVR_DATA_SIGNAL_WIRE* b = file.set->get_data_wire_at(0);
    EXPECT_EQ(file.set->get_wire("b"), a);
    // This lookup ignores aliases, so it gets past a, whose alias is b, to the wire that really
    // has the name.
    EXPECT_EQ(file.set->get_named_wire("b"), b);
    // The capture type follows from the vectors a wire stands in: a is in the trigger and data
    // vectors. Being a storage qualifier is a separate flag, so b remains a data wire.
    EXPECT_EQ(a->get_capture_type(), MVR_WTYPE_BOTH);
    EXPECT_EQ(b->get_capture_type(), MVR_WTYPE_DATA);
    EXPECT_TRUE(b->is_storage_qualifier_type());
    EXPECT_TRUE(file.set->rename_signal_alias("a", "c"));
    EXPECT_EQ(file.set->get_wire("b"), b);
    // An alias is refused if it is the name of any wire, even the wire's own.
    EXPECT_FALSE(file.set->rename_signal_alias("a", "b"));
    EXPECT_FALSE(file.set->rename_signal_alias("a", "a"));
    // The wire is found by its current alias here, and null takes the alias away.
    EXPECT_TRUE(file.set->rename_signal_alias("c", nullptr));
    EXPECT_EQ(file.set->get_wire("c"), nullptr);
    EXPECT_EQ(a->get_alias(), nullptr);

    // What is read as one wire is written to all its elements.
    a->set_tap_mode(MVR_MTYPE_PROBEONLY_TAP);
    EXPECT_STREQ(mvr_xml_get_attribute(a->get_data_dom_node(), "tap_mode")->c_str(), "probeonly");
    EXPECT_STREQ(mvr_xml_get_attribute(a->get_trigger_dom_node(), "tap_mode")->c_str(), "probeonly");
}

TEST(SignalSet, RoundsTheSampleDepth) {
    // The depth is rounded while reading, and the rounded number replaces the 5000 in the
    // document.
    const SIGNAL_SET_FILE file("<config sample_depth=\"5000\"/>");
    EXPECT_EQ(file.set->get_sample_depth(), 4096);
    EXPECT_THAT(file.to_xml("config"), HasSubstr("sample_depth=\"4096\""));
    // A depth goes down to the nearest power of two, so 1000 becomes 512. Values from 1 to 63 are
    // raised to the minimum of 64, while zero and negative values give 0. INT_MAX is one less than
    // 2 to the power of 31 and so ends at 1 << 30, without an overflow.
    const std::pair<int, int> cases[] = {{0, 0},       {1, 64},   {63, 64},          {64, 64},
                                         {65, 64},     {100, 64}, {128, 128},        {1000, 512},
                                         {4096, 4096}, {-5, 0},   {INT_MAX, 1 << 30}};
    for (const auto& [given, stored] : cases) {
        file.set->set_sample_depth(given);
        EXPECT_EQ(file.set->get_sample_depth(), stored) << given;
    }
}

TEST(SignalSet, HasOneTriggerInSource) {
    // The flags are spelled differently: "yes" switches the trigger input on, and "True" counts
    // for the event with exactly this case, so "TRUE" doesn't. When both a pin and a node are
    // given, the pin wins and the node reads as null.
    const SIGNAL_SET_FILE file(R"(<config trigger_in_enable="yes" trigger_out_enable="true" trigger_in_pin="p"
        trigger_in_node="n" is_ruv_trigger_out_selected="TRUE" is_ruv_event_selected="True" ruv_event_index="7"/>)");
    MVR_DATA_SIGNAL_SET* set = file.set;
    EXPECT_TRUE(set->is_trigger_in_enabled());
    EXPECT_FALSE(set->is_trigger_out_enabled());
    EXPECT_STREQ(set->get_trigger_in_pin(), "p");
    EXPECT_EQ(set->get_trigger_in_node(), nullptr);
    EXPECT_FALSE(set->is_ruv_trigger_out_enabled());
    EXPECT_TRUE(set->is_ruv_event_enabled());
    EXPECT_EQ(set->get_ruv_event_index(), 7);

    // The argument points at the pin text that this very call discards, so the setter has to take
    // the new value before it clears the old source.
    set->set_trigger_in_node(set->get_trigger_in_pin(), MVR_MTYPE_ADVANCED_TAP); // its own storage
    EXPECT_STREQ(set->get_trigger_in_node(), "p");
    EXPECT_EQ(set->get_trigger_in_pin(), nullptr);
    EXPECT_THAT(file.to_xml("config"), Not(HasSubstr("trigger_in_pin")));

    // The text that was not read must not come back with the next opening.
    const SIGNAL_SET_FILE both("<config trigger_in_pin=\"p\" trigger_in_node=\"n\"/>");
    both.set->set_trigger_in_pin("");
    EXPECT_THAT(both.to_xml("config"), Not(HasSubstr("trigger_in_node")));
}

TEST(SignalSet, ReservesNoMoreNodesThanADeviceCanHave) {
    // Negative counts become 0 and huge ones stop at 1 << 20, which is 1048576; 4096 lies between
    // and is kept.
    for (const auto& [count, expected] : {std::pair{"-3", 0}, {"4096", 4096}, {"2000000000", 1 << 20}}) {
        const SIGNAL_SET_FILE file(std::string(VIEWS) + "<config reserved_trigger_nodes=\"" + count + "\"/>",
                                   "4");
        EXPECT_EQ(file.set->get_ela_trigger_wire_width(), expected);
    }
}

TEST(SignalSet, KnowsWhichWiresAreConnected) {
    const std::string elements = std::string(VIEWS) + R"(<config reserved_data_nodes="8"/><signal_vec>
        <trigger_input_vec/><data_input_vec><wire name="a" tap_mode="advanced" connection_status="false"/>
        <wire name="b" connection_status="false"/></data_input_vec></signal_vec>)";
    // Without the "4" the reserved nodes and the connection_status attributes have no effect: both
    // wires count as connected, and the width is the number of wires, 2.
    const SIGNAL_SET_FILE plain(elements);
    EXPECT_STREQ(plain.set->get_signal_connections(), "11");
    EXPECT_TRUE(plain.set->get_connection_status());
    EXPECT_EQ(plain.set->get_ela_data_wire_width(), 2);
    EXPECT_EQ(plain.set->get_reserved_data_node_size(), 0);

    // Only a wire that isn't tapped the classic way can be disconnected.
    const SIGNAL_SET_FILE incremental(elements, "4");
    MVR_DATA_SIGNAL_SET* set = incremental.set;
    // There is one digit for each data wire, in their order. Wire a has an advanced tap and is
    // marked as disconnected, which gives 0; b has the same mark but no tap mode, so it counts as
    // classic and gives 1. The width is now the 8 reserved nodes instead of the 2 wires in use.
    EXPECT_STREQ(set->get_signal_connections(), "01");
    EXPECT_FALSE(set->get_connection_status());
    EXPECT_EQ(set->get_ela_data_wire_width(), 8);
    set->append(set->create_wire("c", MVR_WTYPE_DATA, MVR_MTYPE_ADVANCED_TAP, false, nullptr, false), true);
    EXPECT_STREQ(set->get_signal_connections(), "010");
    EXPECT_TRUE(set->get_data_wire_at(0)->set_connection_status(true));
    // A new status alone doesn't change the text. It is brought up to date when the next wire is
    // appended, and the trigger wire t gets no digit of its own.
    EXPECT_STREQ(set->get_signal_connections(), "010");
    set->append(set->create_wire("t", MVR_WTYPE_TRIGGER, MVR_MTYPE_CLASSIC_TAP, true, nullptr, false), true);
    EXPECT_STREQ(set->get_signal_connections(), "110");
}

TEST(SignalSet, MergesANewUseIntoAKnownWire) {
    const SIGNAL_SET_FILE file(
        std::string(VIEWS) + "<signal_vec><trigger_input_vec><wire name=\"a\" alias=\"x\" type=\"register\" "
                             "debug_port=\"yes\"/></trigger_input_vec></signal_vec>");
    // For a known name no second wire is made: the existing one is returned with its capture type
    // widened. The vectors stay as they are until append is called, so the data width is still 0
    // in between.
    MVR_DATA_SIGNAL_WIRE* wire =
        file.set->create_wire("a", MVR_WTYPE_DATA, MVR_MTYPE_CLASSIC_TAP, true, nullptr, false);
    EXPECT_EQ(wire, file.set->get_trigger_wire_at(0));
    EXPECT_EQ(wire->get_capture_type(), MVR_WTYPE_BOTH);
    EXPECT_EQ(file.set->get_data_wire_width(), 0);
    file.set->append(wire, true);
    EXPECT_EQ(file.set->get_data_wire_width(), 1);
    // The wire was in the trigger vector before, and append must not enter it there again.
    EXPECT_EQ(file.set->get_trigger_wire_width(), 1);
    EXPECT_EQ(file.set->get_storage_qualifier_wire_width(), 1);
    // The new element takes over the alias, type and debug port of the known wire. The comparison
    // is literal, so it also depends on the attributes being written in alphabetical order and on
    // the indentation.
    EXPECT_THAT(file.to_xml("signal_vec"),
                HasSubstr("<storage_qualifier_input_vec>\n    <wire alias=\"x\" debug_port=\"yes\" "
                          "debug_port_name=\"\" name=\"a\" tap_mode=\"classic\" type=\"register\"/>"));
}

TEST(SignalSet, ConvertsTheOldestLayout) {
    // In this layout wires and groups stand directly in signal_vec. A wire with
    // connection_mode="trigger" is for the trigger only, the others serve both purposes. Groups of
    // the same name are joined, and a group without a name gives way to the group inside it.
    const char* const signals =
        R"(<signal_vec><wire name="a" connection_mode="trigger"/><wire name="b"/><wire/>
        <bus name="g" alias="G" type="register"><wire name="c" connection_mode="trigger"/><wire name="d"/></bus>
        <bus name="g"><wire name="e"/></bus><bus><bus name="h"><wire name="f" debug_port="yes"/></bus></bus>
        </signal_vec>)";
    // The second round has a setup view but no data view: the existing view must be kept and only
    // the missing one built.
    for (const char* presentation :
         {"", "<presentation><setup_view><net name=\"own\"/></setup_view></presentation>"}) {
        // The collector has to exist before the file is opened, because the messages are posted
        // while it is read.
        POSTED_MESSAGES messages;
        const SIGNAL_SET_FILE file(std::string(presentation) + signals);
        // Wire a is for the trigger only and so is absent from the data view, but c, which is too,
        // stays visible as a member of its group.
        EXPECT_EQ(to_text(file.set->get_data_view()->get_first_node()), "b g(c d e) h(f)");
        EXPECT_EQ(to_text(file.set->get_setup_view()->get_first_node()),
                  *presentation ? "own" : "a b g(c d e) h(f)");
        EXPECT_THAT(get_trigger_names(file.set), ElementsAre("a", "b", "c", "d", "e", "f"));
        EXPECT_THAT(get_data_names(file.set), ElementsAre("b", "d", "e", "f"));
        // The group is found by its alias G, while its name is still g.
        MVR_DATA_SIGNAL_VIEW_NODE group = file.set->get_data_view()->find_bus_node("G");
        EXPECT_STREQ(group.get_name(), "g");
        EXPECT_EQ(group.get_signal_type(), MVR_STYPE_REGISTER);
        EXPECT_THAT(file.to_xml("signal_vec"), Not(HasSubstr("<bus")));
        EXPECT_EQ(messages.texts.size(), 2u); // the wire without a name, met by both conversions
    }
}

TEST(SignalSet, ConvertsFlatWiresAndKeepsTheViews) {
    const SIGNAL_SET_FILE file(
        R"(<presentation><data_view><net name="b"/></data_view><setup_view/></presentation>
        <signal_vec><wire name="a" alias="x" connection_status="false" tap_mode="probe"/></signal_vec>)");
    // The view is left as it was read, although no wire has the name b.
    EXPECT_EQ(to_text(file.set->get_data_view()->get_first_node()), "b");
    // The old connection status is dropped in the conversion, so the wire counts as connected
    // afterwards. The tap mode "probe" is understood here, while the current spelling is
    // "probeonly".
    EXPECT_THAT(file.to_xml("signal_vec"), Not(HasSubstr("connection_status")));
    EXPECT_TRUE(file.set->get_wire("x")->get_connection_status());
    EXPECT_EQ(file.set->get_wire("x")->get_tap_mode(), MVR_MTYPE_PROBEONLY_TAP);
}

TEST(SignalSet, CompletesWhatAFileLacks) {
    POSTED_MESSAGES messages;
    const SIGNAL_SET_FILE empty("<trigger name=\"t\"/>");
    EXPECT_THAT(messages.texts, ElementsAre("Wendrak II File requires signals"));
    // A trigger isn't taken over when there are no signals. The set is still usable, with a
    // default clock and a depth of 128.
    EXPECT_EQ(empty.set->get_num_triggers(), 0);
    EXPECT_STREQ(empty.set->to_string(),
                 "   clock = posedge auto_wdk_external_clock\n   trigger signal width = 0\n"
                 "   data signal width = 0\n   sample depth = 128");

    // Signals of the current layout don't get lost with their views.
    const SIGNAL_SET_FILE no_views("<signal_vec><trigger_input_vec><wire name=\"a\"/></trigger_input_vec>"
                                   "<data_input_vec><wire name=\"b\"/></data_input_vec></signal_vec>");
    EXPECT_THAT(get_trigger_names(no_views.set), ElementsAre("a"));
    // The setup view gets the trigger signals followed by the data signals, the data view only the
    // latter.
    EXPECT_EQ(to_text(no_views.set->get_setup_view()->get_first_node()), "a b");
    EXPECT_EQ(to_text(no_views.set->get_data_view()->get_first_node()), "b");
}

TEST(SignalSet, ReadsTheCurrentLayoutWithoutOneOfItsVectors) {
    // A storage qualifier alone isn't a data wire, so the second case expects no names.
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {"<data_input_vec><wire name=\"a\"/></data_input_vec>", {"a"}},
        {"<storage_qualifier_input_vec><wire name=\"q\"/></storage_qualifier_input_vec>", {}}};
    for (const auto& [vector, names] : cases) {
        const SIGNAL_SET_FILE file(std::string(VIEWS) + "<signal_vec>" + vector + "</signal_vec>");
        EXPECT_EQ(get_data_names(file.set), names);
        const std::string text = file.to_xml("signal_vec");
        const std::size_t trigger = text.find("<trigger_input_vec"), data = text.find("<data_input_vec"),
                          storage = text.find("<storage_qualifier_input_vec");
        // A vector that isn't found gives npos, the largest possible value, so the chain of
        // comparisons fails for a missing element as well as for a wrong order.
        EXPECT_TRUE(trigger < data && data < storage && storage < text.size()) << text;
        // The first and the last match are the same, which shows that the vector from the file was
        // used and not joined by a second one.
        EXPECT_EQ(text.rfind("<data_input_vec"), data);
    }
}

TEST(SignalSet, NamesItsTriggersOnce) {
    POSTED_MESSAGES messages;
    const SIGNAL_SET_FILE file(std::string(VIEWS) + R"(<signal_vec><trigger_input_vec/></signal_vec>
        <trigger name="t"/><trigger name="t"/><trigger name="temp" global_temp="1"/>)");
    MVR_DATA_SIGNAL_SET* set = file.set;
    // The second t is dropped on reading, and the temporary trigger isn't part of this count,
    // although it can be found by name.
    EXPECT_EQ(set->get_num_triggers(), 1);
    EXPECT_EQ(set->create_trigger("t", false), nullptr);
    EXPECT_EQ(messages.texts.size(), 2u);
    EXPECT_EQ(set->find_trigger("temp"), set->get_global_trigger());

    // There is one temporary trigger at a time: the new one takes the place of "temp", whose
    // element must leave the document too, as the last check confirms.
    MVR_DATA_TRIGGER* temporary = set->create_trigger("other", true);
    EXPECT_EQ(set->get_global_trigger(), temporary);
    EXPECT_EQ(set->find_trigger("temp"), nullptr);
    file.session->set_gui_logging(false);
    EXPECT_EQ(set->get_last_trigger(), temporary);
    set->find_trigger("t")->remove();
    EXPECT_EQ(set->get_num_triggers(), 0);
    EXPECT_THAT(file.to_xml(), Not(HasSubstr("name=\"temp\"")));
}

TEST(SignalSet, IsRenamedOnlyToAFreeName) {
    const SIGNAL_SET_FILE file(VIEWS);
    MVR_DATA_INSTANCE* instance = file.set->get_instance();
    MVR_DATA_SIGNAL_SET* other = instance->create_signal_set("other", false);
    MVR_DATA_SIGNAL_SET* temporary = instance->create_signal_set("temp", true);
    // The same rules hold for the temporary set: it can't take the name of a regular set or an
    // empty one, but setting its present name again succeeds.
    for (MVR_DATA_SIGNAL_SET* set : {other, temporary}) {
        EXPECT_FALSE(set->set_name("s"));
        EXPECT_FALSE(set->set_name(""));
        EXPECT_TRUE(set->set_name(set->get_name()));
    }
    EXPECT_TRUE(temporary->set_name("renamed"));
    EXPECT_EQ(instance->find_signal_set("renamed"), temporary);
    temporary->remove();
    EXPECT_EQ(instance->find_signal_set("renamed"), nullptr);
    other->remove();
    // Only the set that came with the file is left.
    EXPECT_EQ(instance->get_num_signal_sets(), 1);
}
