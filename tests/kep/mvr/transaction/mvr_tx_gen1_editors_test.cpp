// What the first generation of the editors alone does. All that both do is tested for both.

#include "editing_fixture.h"

#include <regex>

namespace {

// Adds helpers that compare both tabs and work on the saved file. The parameter gives the
// generation to start with; some tests change the member generation and reopen, so that the other
// generation works on the same file.
class GEN1_EDITORS : public EDITING {
protected:
    // Both tabs.
    std::string lists() { return rows() + " | " + rows(signal_set()); }
    std::string saved() {
        std::stringstream text;
        text << std::ifstream(path).rdbuf();
        return text.str();
    }
    // The editors are closed before the file is replaced and opened after it. The stream is a
    // temporary that ends with its statement, so the text is completely written when open() reads
    // it.
    void write(const std::string& text) {
        close();
        std::ofstream(path) << text;
        open();
    }
    // The new group takes the row of its first member, which is why first serves for linking too.
    // Both calls share one edit and are taken back by one undo.
    void group(MVR_TX_SIGNAL_NODES& nodes, int first, int last, int mask) {
        edit([&] {
            EXPECT_TRUE(nodes.group_node(first, last, nullptr));
            EXPECT_TRUE(nodes.link_group_node(first, static_cast<MVR_DATA_GROUP_LINKING_TYPE>(mask)));
        });
    }
};

// ---- Groups that follow each other

TEST_P(GEN1_EDITORS, EachTabHasItsOwnOrderAndGroups) {
    add({"a", "b", "c", "d"});
    edit([&] {
        trigger().group_node(0, 1, nullptr);
        signal_set().group_node(1, 2, nullptr);
        signal_set().set_group_node_name(1, "x");
        // Rows count groups and their members, so this list has rows 0 to 4. Row 9 is past the
        // end, and a moves to the end.
        signal_set().move_before_node(0, 0, 9, false);
    });
    EXPECT_EQ(lists(), "Group(a b) c d | x(b c) d a");
    // Deleting a signal on the setup tab removes it from the data tab too, whatever group it is in
    // there.
    edit([&] { trigger().delete_node("c"); });
    EXPECT_EQ(lists(), "Group(a b) d | x(b) d a");
    EXPECT_TRUE(instance().undo());
    save();
    reopen();
    EXPECT_EQ(lists(), "Group(a b) c d | x(b c) d a");
}

TEST_P(GEN1_EDITORS, ALinkedGroupGathersTheSameSignals) {
    add({"a", "b", "c", "d"});
    edit([&] {
        signal_set().group_node(0, 1, nullptr);
        // The rows are Group, a, b, c and d, so row 4 is d, which goes to the front.
        signal_set().move_before_node(4, 4, 0, false);
    });
    ASSERT_EQ(lists(), "a b c d | d Group(a b) c");
    group(trigger(), 1, 3, MVR_LINK_BASIC);
    // The data tab had b in a group with a and d at the front. Linking takes b, c and d from there
    // into one group, and the old group disappears.
    EXPECT_EQ(lists(), "a Group(b c d) | a Group(b c d)");
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(lists(), "a b c d | d Group(a b) c");
    // From the other side, where the name is taken.
    edit([&] { trigger().set_node_alias(0, "Group"); });
    // Leaves d a b c on the data tab, so that rows 1 and 2 below are a and b.
    edit([&] { signal_set().ungroup_node(1); });
    group(signal_set(), 1, 2, MVR_LINK_BASIC);
    // The alias of a on the setup tab already uses Group, so both linked groups get the next name.
    EXPECT_EQ(lists(), "Group (1)(a b) c d | d Group (1)(a b) c");
}

TEST_P(GEN1_EDITORS, LinkedGroupsFollowEachOther) {
    add({"a", "b", "c", "taken"});
    group(trigger(), 0, 2, MVR_LINK_ALL);
    // Puts all that fully linked groups share into one string, so that a difference in any of it
    // shows. It expects the group in row 0.
    const auto describe_group = [&](MVR_TX_SIGNAL_NODES& nodes) {
        return rows(nodes) + " " + text(nodes.get_node_alias(0)) + " " +
               std::to_string(nodes.get_node_group_display_type(0)) +
               text(nodes.get_node_mnemonics_table_name(0)) + std::to_string(nodes.is_node_lsb_to_msb(0));
    };
    // Each change must alter the description by itself, or the check that something happened
    // fails. The move, for example, puts a before c and gives b a c.
    const std::function<void(MVR_TX_SIGNAL_NODES&)> changes[] = {
        [](auto& nodes) { nodes.set_group_node_name(0, "x"); },
        [](auto& nodes) { nodes.set_node_alias(0, "y"); },
        [](auto& nodes) { nodes.set_node_group_display_type(0, MVR_GTYPE_BIN); },
        [](auto& nodes) { nodes.set_node_mnemonics_table_name(0, "table"); },
        [](auto& nodes) { nodes.set_node_lsb_to_msb(0, false); },
        [](auto& nodes) { nodes.move_before_node(1, 1, 3, false); },
        [](auto& nodes) { nodes.ungroup_node(0); },
    };
    // Every change is made from either tab, since neither side of a link leads. The casts give the
    // list a common type.
    for (MVR_TX_SIGNAL_NODES* nodes :
         {static_cast<MVR_TX_SIGNAL_NODES*>(&trigger()), static_cast<MVR_TX_SIGNAL_NODES*>(&signal_set())})
        for (const auto& change : changes) {
            // The difference of the addresses is the number of the change in the list, which the
            // functions themselves cannot tell.
            SCOPED_TRACE(&change - changes);
            const std::string before = describe_group(trigger());
            ASSERT_EQ(describe_group(signal_set()), before);
            edit([&] { change(*nodes); });
            EXPECT_NE(describe_group(trigger()), before);
            EXPECT_EQ(describe_group(signal_set()), describe_group(trigger()));
            // One undo has to restore both tabs, because the next change starts from this state.
            EXPECT_TRUE(instance().undo());
            EXPECT_EQ(describe_group(trigger()), before);
        }
    // The data tab's names may repeat, those of the setup tab may not.
    edit([&] { EXPECT_TRUE(signal_set().set_group_node_name(0, "taken")); });
    EXPECT_EQ(lists(), "taken (1)(a b c) taken | taken (1)(a b c) taken");
    edit([&] { EXPECT_FALSE(trigger().set_group_node_name(0, "taken")); });
    save();
    reopen();
    edit([&] { trigger().set_node_group_display_type(0, MVR_GTYPE_OCT); });
    EXPECT_EQ(signal_set().get_node_group_display_type(0), MVR_GTYPE_OCT) << "linked in the file, too";
}

TEST_P(GEN1_EDITORS, GroupsFollowOnlyInWhatTheyAreLinked) {
    add({"a", "b"});
    group(trigger(), 0, 1, MVR_LINK_BASIC);
    edit([&] {
        trigger().set_node_group_display_type(0, MVR_GTYPE_BIN);
        trigger().set_node_lsb_to_msb(0, false);
        // Row 3 is past the end of the list, yet a stays in the group and becomes its last member.
        trigger().move_before_node(1, 1, 3, true);
    });
    // The basic link covers neither the order of the members nor the format and the bit order, so
    // the data tab keeps all three.
    EXPECT_EQ(lists(), "Group(b a) | Group(a b)");
    EXPECT_EQ(signal_set().get_node_group_display_type(0), MVR_GTYPE_HEX);
    EXPECT_TRUE(signal_set().is_node_lsb_to_msb(0));
    edit([&] { EXPECT_FALSE(trigger().link_group_node(0, MVR_LINK_NONE)); });
    // A copy follows nobody.
    edit([&] { signal_set().copy_before_node(0, 0, 9, false); });
    edit([&] { signal_set().set_group_node_name(3, "copy"); });
    EXPECT_EQ(lists(), "Group(b a) | Group(a b) copy(a b)");
}

TEST_P(GEN1_EDITORS, AGroupFollowsNoLaterOneOfTheSameName) {
    add({"a", "b", "c", "d", "e", "f"});
    group(trigger(), 0, 1, MVR_LINK_ALL);
    group(trigger(), 3, 4, MVR_LINK_ALL);
    ASSERT_EQ(rows(), "Group(a b) Group (1)(c d) e f");
    edit([&] { trigger().move_before_node(0, 0, 4, true); });
    edit([&] { trigger().ungroup_node(0); });
    // The setup tab has lost both groups, but Group(a b) has stayed on the data tab and has no
    // partner any more.
    ASSERT_EQ(lists(), "a b c d e f | Group(a b) c d e f");
    group(trigger(), 4, 5, MVR_LINK_ALL);
    // The name Group is free again on the setup tab. The data tab makes a group of its own for e
    // and f instead of using the older one with that name.
    ASSERT_EQ(lists(), "a b c d Group(e f) | Group(a b) c d Group(e f)");
    edit([&] {
        trigger().set_group_node_name(4, "x");
        trigger().set_node_group_display_type(4, MVR_GTYPE_BIN);
    });
    // The new name has reached only the group of e and f. The next line checks that the format has
    // not reached row 0 either.
    EXPECT_EQ(lists(), "a b c d x(e f) | Group(a b) c d x(e f)");
    EXPECT_EQ(signal_set().get_node_group_display_type(0), MVR_GTYPE_HEX);
    edit([&] { trigger().ungroup_node(4); });
    EXPECT_EQ(lists(), "a b c d e f | Group(a b) c d e f");
    // It is linked again once the first one is back.
    for (int i = 0; i < 5; ++i)
        EXPECT_TRUE(instance().undo());
    edit([&] { trigger().set_group_node_name(0, "y"); });
    EXPECT_EQ(lists(), "y(a b) Group (1)(c d) e f | y(a b) Group (1)(c d) e f");
}

TEST_P(GEN1_EDITORS, OnlySignalsAreDeletedByName) {
    build("x G(a b c) y");
    edit([&] { trigger().set_node_alias(row_of("y"), "z"); });
    edit([&] {
        // A name finds signals only, so the name of a group is refused on both tabs, as is an
        // empty name.
        EXPECT_FALSE(trigger().delete_node("G"));
        EXPECT_FALSE(signal_set().delete_node("G"));
        EXPECT_FALSE(trigger().delete_node(""));
        // Here y is found by its alias.
        EXPECT_TRUE(trigger().delete_node("z"));
        EXPECT_TRUE(trigger().delete_node("b"));
    });
    EXPECT_EQ(lists(), "x G(a c) | x G(a c)");
}

// ---- The data tab

TEST_P(GEN1_EDITORS, TheDataTabKeepsARowOfEachSignal) {
    build("g(a b) c");
    edit([&] { signal_set().copy_before_node(0, 0, 9, false); });
    ASSERT_EQ(rows(signal_set()), "g(a b) c g(a b)");
    EXPECT_TRUE(signal_set().is_node_deletable(0));
    EXPECT_TRUE(signal_set().is_node_deletable(5));
    // c has one row, and a signal must not vanish from the data tab. Rows 0 and 5 belong to
    // signals shown twice, and row 9 does not exist.
    EXPECT_FALSE(signal_set().is_node_deletable(3));
    EXPECT_FALSE(signal_set().is_node_deletable(9));
    // All seven rows are named, but only the three of one g(a b) go. After that each signal is
    // down to its last row.
    edit([&] { EXPECT_EQ(signal_set().delete_node(0, 6), 3); });
    EXPECT_EQ(lists(), "g(a b) c | g(a b) c");
    edit([&] { EXPECT_EQ(signal_set().delete_node(0, 3), 0); });
    edit([&] { EXPECT_FALSE(signal_set().delete_node("a")); });
}

TEST_P(GEN1_EDITORS, WhatIsCapturedAgainIsShownAgain) {
    build("g(a b) c");
    edit([&] { trigger().set_node_capture_type(1, MVR_WTYPE_TRIGGER); });
    EXPECT_EQ(rows(signal_set()), "g(b) c");
    // From this call and the next one: 4 turns a trigger-only signal into a data-only one and back
    // again.
    edit([&] { trigger().set_node_capture_type(1, static_cast<MVR_DATA_WIRE_CAPTURE_TYPE>(4)); });
    EXPECT_EQ(trigger().get_capture_type(1), MVR_WTYPE_DATA);
    // a returns to its old place in the group and not to the end, so that place was remembered
    // while it was hidden.
    EXPECT_EQ(rows(signal_set()), "g(a b) c");
    edit([&] { trigger().set_node_capture_type(1, static_cast<MVR_DATA_WIRE_CAPTURE_TYPE>(4)); });
    EXPECT_EQ(trigger().get_capture_type(1), MVR_WTYPE_TRIGGER);
    const std::string before = lists();
    trigger().sync_upon_capture_type_change(); // in no action
    EXPECT_EQ(lists(), before);
    save();
    reopen();
    edit([&] { trigger().set_node_capture_type(1, MVR_WTYPE_BOTH); });
    // The remembered place does not outlast the file. After reopening, a is added at the end like
    // a new signal.
    EXPECT_EQ(rows(signal_set()), "g(b) c a");
}

// ---- Debug ports and connections

TEST_P(GEN1_EDITORS, DebugPortsHaveNamesOfTheirOwn) {
    build("a b g(c d)");
    save();
    edit([&] {
        EXPECT_TRUE(trigger().set_debug_out(0, true, "port"));
        // The name is taken by row 0, so this port becomes port_1.
        EXPECT_TRUE(trigger().set_debug_out(1, true, "port"));
        // Without a name one is generated. Ports can be set from the data tab too, where row 3 is
        // c as well.
        EXPECT_TRUE(signal_set().set_debug_out(3, true, nullptr));
        EXPECT_FALSE(trigger().set_debug_out(2, true, "port")) << "a group";
        // d has no port, so there is nothing to switch off and the call reports no change.
        EXPECT_FALSE(trigger().set_debug_out(4, false, nullptr));
    });
    EXPECT_TRUE(instance().is_full_compilation());
    const auto ports = [&] {
        std::string result;
        // One entry for each row, with a dash where there is no port name, so the text also shows
        // which rows were left alone.
        for (int row = 0; row < trigger().get_node_count(); ++row)
            result += text(trigger().get_debug_port_name(row)) + " ";
        return result;
    };
    const std::string after = ports();
    EXPECT_EQ(after, "port port_1 - auto_wdk_debug_out_0_3 - ");
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(ports(), "- - - - - ");
    EXPECT_TRUE(instance().redo());
    save();
    reopen();
    EXPECT_EQ(ports(), after);
    // The other generation cannot show them, and keeps them.
    generation = 2;
    reopen();
    // A change made by the other generation, so that its save has something of its own to write.
    // The new signal gives one more dash at the end.
    edit([&] { trigger().append_node("e", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false); });
    save();
    generation = 1;
    reopen();
    EXPECT_EQ(ports(), after + "- ");
    edit([&] { EXPECT_TRUE(trigger().set_debug_out(0, false, nullptr)); });
    save();
    EXPECT_FALSE(trigger().get_data_trigger()->get_signal_set()->get_wire("a")->is_debug_port());
}

TEST_P(GEN1_EDITORS, SignalsCanStayUnconnected) {
    write("<session><instance name='a'><node_ip_info version='4'/></instance></session>");
    add({"a", "b"}, MVR_MTYPE_PROBEONLY_TAP);
    save();
    edit([&] { EXPECT_TRUE(trigger().set_node_connection_status(0, false)); });
    // False because the signal is unconnected already; the value returned tells whether something
    // has changed.
    edit([&] { EXPECT_FALSE(trigger().set_node_connection_status(0, false)); });
    EXPECT_FALSE(signal_set().get_connection_status(0));
    save();
    reopen();
    EXPECT_FALSE(trigger().get_connection_status(0));
    EXPECT_TRUE(trigger().get_connection_status(1));
}

// ---- Files

TEST_P(GEN1_EDITORS, ReadsAndWritesTheViewsOfBothTabs) {
    // The net x is the alias of a and must be found as such. The views also hold a bus within a
    // bus, a net without a name, and one without a wire.
    write(R"(<session><instance name='i'><signal_set name='s'>
        <signal_vec><trigger_input_vec><wire name='a' alias='x'/><wire name='b'/><wire name='c'/></trigger_input_vec>
            <data_input_vec><wire name='a' alias='x'/><wire name='b'/><wire name='c'/></data_input_vec></signal_vec>
        <presentation>
            <data_view><bus name='d' mnemonics='table'><net name='b'/><net name='gone'/></bus><net name='x'/></data_view>
            <setup_view><bus name='g' radix='mnemonics_plug_in'><bus name='h'><net name='x'/></bus><net/><net name='b'/>
                <mnemonics_plugin plugin_name='p' table_name='t' width='2' trigger_condition_symbol='one::two'/></bus>
            </setup_view>
        </presentation></signal_set></instance></session>)");
    // h is dissolved into g, while gone and the unnamed net are skipped. c is in neither view: it
    // joins the trailing group g on the setup tab, but stands alone on the data tab, whose view
    // ends with a signal.
    EXPECT_EQ(lists(), "g(a b c) | d(b) a c");
    EXPECT_EQ(text(trigger().get_node_alias(1)), "x");
    EXPECT_EQ(signal_set().get_node_group_display_type(0), MVR_GTYPE_MNEMONICS);
    const auto plugin = [&] {
        MVR_TX_PLUGIN_MNEMONICS_INFO* info = trigger().get_mnemonics_plugin_info(0);
        return info ? text(info->get_plugin_name()) + std::to_string(info->get_width()) +
                          text(info->get_trigger_condition_symbol(2)) +
                          std::to_string(info->get_static_table_id())
                    : "none";
    };
    // Name p, width 2, then "two" out of "one::two", and 0 for the table id.
    EXPECT_EQ(plugin(), "p2two0");
    const std::string before = describe();
    // Changed and taken back, so the file is written from a state that undo has restored.
    edit([&] { trigger().set_trigger_position(MVR_PTYPE_POST); });
    EXPECT_TRUE(instance().undo());
    save();
    reopen();
    EXPECT_EQ(describe(), before);
    EXPECT_EQ(plugin(), "p2two0");
    // Also for a program that knows the settings of plug-ins in this place alone.
    EXPECT_TRUE(std::regex_search(
        saved(), std::regex("<bus [^>]*>(\\s*<net [^>]*>)*\\s*<mnemonics_plugin [^>]*\"p\"")));
}

TEST_P(GEN1_EDITORS, WorksOnWhatTheOtherGenerationHasSaved) {
    generation = 2;
    close();
    open();
    build("a g(b c) d");
    edit([&] {
        trigger().set_trigger_level_type(0, MVR_LTYPE_BASIC_OR);
        trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH);
        trigger().set_node_group_display_type(1, MVR_GTYPE_MNEMONICS_PLUG_IN);
        trigger().get_mnemonics_plugin_info(1)->set_plugin_name("p");
    });
    save();
    const std::string before = describe();
    EXPECT_NE(saved().find("unified_setup_data_view"), std::string::npos);

    generation = 1;
    reopen();
    EXPECT_EQ(describe(), before);
    EXPECT_EQ(text(signal_set().get_mnemonics_plugin_info(1)->get_plugin_name()), "p");
    edit([&] {
        trigger().move_before_node(0, 0, 9, false);
        // The move above changed the setup tab alone, so the group is still row 1 here. On the
        // setup tab it is now row 0, which makes row 3 in the next line d.
        signal_set().set_node_group_display_type(1, MVR_GTYPE_OCT);
        trigger().set_trigger_condition(3, 0, MVR_CTYPE_LOW);
    });
    save();
    // The other generation reads this view if there is one, and would then show the old order
    // again.
    EXPECT_EQ(saved().find("unified_setup_data_view"), std::string::npos) << "it would come back";
    const std::string after = describe();

    generation = 2;
    reopen();
    EXPECT_EQ(describe(), after);
    // Without the unified view the two orders come from the views of the tabs, so the second
    // generation can show them although they differ.
    EXPECT_EQ(lists(), "g(b c) d a | a g(b c) d");
    save();
    reopen();
    EXPECT_EQ(describe(), after);
}

// Only generation 1 is run; where a test needs the other one, it switches by itself.
INSTANTIATE_TEST_SUITE_P(Generation, GEN1_EDITORS, testing::Values(1), testing::PrintToStringParamName());

} // namespace
