/*
 * Edits the list of nodes through its two views, trigger() for the setup tab and signal_set() for
 * the data tab, and compares the rows each of them shows afterwards. Rows are numbered from 0 with
 * groups and members counted alike: in "a g(b c) d" the group is row 1, c is row 3 and d is row 4.
 * Changes are made inside edit(), which makes them one step for undo. Many tests then save and
 * reopen to see that the file brings back the same rows. The tests run for both generations, and
 * is_gen1() marks where the expected answers differ.
 */
#include "editing_fixture.h"

#include <regex>

namespace {

// Adds nothing to the fixture but a suite name of its own, under which the tests are instantiated
// at the end.
class NODE_LIST : public EDITING {};

// ---- Names

TEST_P(NODE_LIST, NamesAndAliasesShareOneNameSpace) {
    add({"clk", "rst"});
    edit([&] {
        EXPECT_FALSE(trigger().append_node("clk", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false));
        EXPECT_TRUE(trigger().set_node_alias(1, "reset"));
        EXPECT_TRUE(trigger().set_node_alias(1, "reset")); // its own
        // The alias of row 1 blocks the same text as an alias of row 0, and two lines below as its
        // name.
        EXPECT_FALSE(trigger().set_node_alias(0, "reset"));
        EXPECT_FALSE(trigger().set_node_alias(0, "rst"));
        EXPECT_FALSE(trigger().set_node_name(0, "reset"));
        EXPECT_FALSE(trigger().set_node_name(0, "rst"));
        // A null alias removes it and frees the text, so row 0 can be named "reset". That in turn
        // frees "clk" for the append that follows.
        EXPECT_TRUE(trigger().set_node_alias(1, nullptr));
        EXPECT_EQ(trigger().get_node_alias(1), nullptr);
        EXPECT_TRUE(trigger().set_node_name(0, "reset"));
        EXPECT_TRUE(trigger().append_node("clk", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false));
    });
    EXPECT_EQ(rows(), "reset rst clk");
}

TEST_P(NODE_LIST, SharedNamesStayUntilTheirLastNode) {
    const auto append = [&](bool is_shared) {
        return trigger().append_node("clk", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, is_shared);
    };
    edit([&] {
        EXPECT_TRUE(append(true));
        EXPECT_TRUE(append(true));
        // Sharing has to be asked for by the newcomer: an append that does not share is refused as
        // long as one row has the name.
        EXPECT_FALSE(append(false));
        // A row whose name is shared cannot be renamed alone.
        EXPECT_FALSE(trigger().set_node_name(0, "other"));
        EXPECT_EQ(trigger().delete_node(0, 0), 1);
        EXPECT_EQ(rows(), "clk");
        EXPECT_FALSE(append(false));
        EXPECT_EQ(trigger().delete_node(0, 0), 1);
        EXPECT_TRUE(append(false));
    });
}

TEST_P(NODE_LIST, TheFirstAliasIsUndoable) {
    add({"a", "b"});
    edit([&] { trigger().set_node_alias(0, "x"); });
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(trigger().get_node_alias(0), nullptr);
    // Undo also has to give the text back, or the second row could not take it.
    edit([&] { EXPECT_TRUE(trigger().set_node_alias(1, "x")); });
}

// ---- Groups

TEST_P(NODE_LIST, NamesGroupsAfterTheirMembers) {
    // The name comes from the common stem and the first and last index, so "a_3" and "a_5" give
    // "a[3..5]" although 4 is missing. The order counts as LSB to MSB if the indices rise; a
    // single member gives false. Without a common stem the name is "Group" and the order is true.
    const struct {
        std::vector<std::string> names;
        const char* group;
        bool is_lsb_to_msb;
    } cases[] = {
        {{"d[0]", "d[1]", "d[2]"}, "d[0..2]", true},
        {{"d[7]", "d[6]"}, "d[7..6]", false},
        {{"a_3", "a_5"}, "a[3..5]", true},
        {{"x[5]"}, "x[5..5]", false},
        {{"clk", "rst"}, "Group", true},
        {{"d[0]", "e[1]"}, "Group", true},
    };
    for (const auto& c : cases) {
        add(c.names);
        // The range is given backwards on purpose; either end may come first. A null name asks for
        // a derived one.
        edit([&] { EXPECT_TRUE(trigger().group_node(trigger().get_node_count() - 1, 0, nullptr)); });
        EXPECT_EQ(text(trigger().get_node_name(0)), c.group);
        EXPECT_EQ(trigger().is_node_lsb_to_msb(0), c.is_lsb_to_msb) << c.group;
        // The count includes the group's own row, 3 + 1 = 4 for the first case. The list is empty
        // again for the next one.
        edit([&] { EXPECT_EQ(trigger().delete_node(0, 0), static_cast<int>(c.names.size()) + 1); });
    }
}

TEST_P(NODE_LIST, GroupsOfMixedNamesKeepTheirOwnNames) {
    add({"a", "b", "c", "d"});
    edit([&] {
        trigger().group_node(0, 1, nullptr);
        // The first group has put a row above its members, so c and d have moved from rows 2 and 3
        // to 3 and 4.
        trigger().group_node(3, 4, nullptr);
    });
    EXPECT_EQ(rows(), "Group(a b) Group (1)(c d)");
}

TEST_P(NODE_LIST, GroupsDoNotNest) {
    build("a g(b c) d");
    edit([&] {
        EXPECT_FALSE(trigger().group_node(0, 2, nullptr)); // ends on a member
        // In gen1 a group must be taken apart before its members can join another. Otherwise the
        // new group takes the members over and the old group vanishes, so both ways end in the
        // same flat group.
        if (is_gen1()) {
            EXPECT_FALSE(trigger().group_node(0, 1, nullptr));
            trigger().ungroup_node(1);
            EXPECT_TRUE(trigger().group_node(0, 2, nullptr));
        } else {
            EXPECT_TRUE(trigger().group_node(0, 1, nullptr));
        }
    });
    EXPECT_EQ(rows(), "Group(a b c) d");
    edit([&] { EXPECT_TRUE(trigger().set_group_node_name(0, "g")); }); // free again
    edit([&] { EXPECT_TRUE(trigger().ungroup_node(0)); });
    EXPECT_EQ(rows(), "a b c d");
    // Goes back to the very start and forward again, to see that grouping and ungrouping replay in
    // order. Both calls return false when no step is left.
    while (instance().undo()) {
    }
    while (instance().redo()) {
    }
    EXPECT_EQ(rows(), "a b c d");
}

// ---- Moving

TEST_P(NODE_LIST, MovesRows) {
    // Target is the row, counted before the move, that the moved rows are to stand in front of; a
    // number past the end means the end. The result is the row after the last moved one: in "b a c
    // d" a is row 1, so 2. A move that changes nothing returns its target.
    const struct {
        const char* before;
        int first, last, target;
        bool into_group;
        const char* after;
        int result;
    } cases[] = {
        {"a b c d", 0, 0, 2, false, "b a c d", 2},
        {"a b c d", 3, 2, 0, false, "c d a b", 2},
        {"a b c d", 0, 1, 4, false, "c d a b", 4},
        {"a b c d", 0, 1, 9, false, "c d a b", 4},
        // what stands right already, or would stand before itself
        {"a b c d", 0, 1, 2, false, "a b c d", 2},
        {"a b c d", 0, 2, 1, false, "a b c d", 1},
        {"g(a b) x y", 0, 0, 3, false, "g(a b) x y", 3},
        {"g(a b) x y", 0, 0, 2, false, "g(a b) x y", 2},
        {"x g(a b)", 1, 1, 4, false, "x g(a b)", 4},
        {"x g(a b)", 2, 3, 4, false, "x g(a b)", 4},
        // whole groups
        {"g(a b) x y", 1, 2, 4, false, "x g(a b) y", 4},
        {"g(a b) x y", 0, 0, 5, false, "x y g(a b)", 5},
        {"x g(a b) h(c d)", 0, 2, 4, false, "g(b) x a h(c d)", 4},
        // in and out of groups
        {"g(a b) x y", 4, 4, 2, false, "g(a y b) x", 3},
        {"g(a b) x y", 4, 4, 3, true, "g(a b y) x", 4},
        {"g(a b) x y", 1, 1, 4, false, "g(b) x a y", 4},
        {"g(a b) h(c d)", 3, 3, 2, false, "g(a c d b)", 4},
        {"x g(a b)", 0, 0, 4, true, "g(a b x)", 4},
        {"x g(a b)", 0, 0, 4, false, "g(a b) x", 4},
        {"g(a) x y", 1, 1, 3, false, "x g(a) y", 3},
        {"g(a b) h(c d)", 2, 5, 0, false, "b c d g(a)", 3},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.before) + " " + std::to_string(c.first) + ".." + std::to_string(c.last) +
                     " to " + std::to_string(c.target) + (c.into_group ? " into" : ""));
        build(c.before);
        int result = 0;
        edit([&] { result = trigger().move_before_node(c.first, c.last, c.target, c.into_group); });
        EXPECT_EQ(rows(), c.after);
        EXPECT_EQ(result, c.result);
        // Cases that move nothing have no move to take back, so undo is tried for the others
        // alone.
        if (rows() != c.before) {
            EXPECT_TRUE(instance().undo());
            EXPECT_EQ(rows(), c.before);
        }
        edit([&] { trigger().delete_node(0, trigger().get_node_count() - 1); });
        // Stops the whole test, as leftover rows would shift the numbers of each later case.
        ASSERT_EQ(trigger().get_node_count(), 0);
    }
}

// ---- Deleting

TEST_P(NODE_LIST, DeletesRows) {
    // Count is the number of rows that go, group rows included. A group's row takes its members
    // along even if the range ends within them, and a group that loses its last member goes too:
    // rows 2 and 3 of "a g(b c) d" count as 3. A range past the end deletes nothing.
    const struct {
        const char* before;
        int first, last, count;
        const char* after;
    } cases[] = {
        {"a b c", 1, 0, 2, "c"},
        {"a g(b c) d", 1, 1, 3, "a d"},
        {"a g(b c) d", 0, 3, 4, "d"},
        {"a g(b c) d", 1, 2, 3, "a d"},
        {"a g(b c) d", 2, 2, 1, "a g(c) d"},
        {"a g(b c) d", 2, 3, 3, "a d"},
        {"a g(b c) d", 3, 4, 2, "a g(b)"},
        {"a g(b c) d", 2, 4, 4, "a"},
        {"a g(b c) d", 0, 9, 0, "a g(b c) d"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.before) + " " + std::to_string(c.first) + ".." + std::to_string(c.last));
        build(c.before);
        edit([&] { EXPECT_EQ(trigger().delete_node(c.first, c.last), c.count); });
        EXPECT_EQ(rows(), c.after);
        EXPECT_EQ(rows(signal_set()), c.after);
        edit([&] { trigger().delete_node(0, trigger().get_node_count() - 1); });
    }
}

TEST_P(NODE_LIST, ChangesOfNodesReachTheFile) {
    build("a b g(c d) e");
    save();
    edit([&] { EXPECT_TRUE(trigger().delete_node("c")); });
    // By name, the data tab refuses to delete in gen1. Whatever it answers, a is gone from both
    // tabs once the setup tab has deleted it.
    edit([&] { EXPECT_EQ(signal_set().delete_node("a"), !is_gen1()); });
    edit([&] { trigger().delete_node("a"); });
    edit([&] { EXPECT_EQ(signal_set().set_node_name(row_of("e"), "f"), is_gen1()); }); // renamed all the same
    EXPECT_EQ(rows(), "b g(d) f");
    // The group has no wire of its own, which leaves b, d and f.
    EXPECT_EQ(trigger().get_data_wire_width(), 3);
    save();
    reopen();
    EXPECT_EQ(rows(), "b g(d) f");
    EXPECT_EQ(rows(signal_set()), "b g(d) f");
}

TEST_P(NODE_LIST, EveryChangeAsksForAnAnswerOnClosing) {
    build("a g(b c)");
    // Puts a copy of a at row 4 of the data tab, after a, g, b and c, for the first change to
    // delete.
    edit([&] { signal_set().copy_before_node(0, 0, 9, false); });
    const std::function<void()> changes[] = {
        [&] { signal_set().delete_node(4, 4); },
        [&] { signal_set().set_node_alias(0, "x"); },
        [&] { trigger().toggle_node(1); },
        [&] { trigger().set_node_signal_inverted(0, true); },
        [&] { trigger().set_trigger_position(MVR_PTYPE_POST); },
        [&] { signal_set().set_trigger_in_enabled(true); },
        [&] { trigger().set_trigger_in_condition(MVR_CTYPE_LOW); },
    };
    for (const auto& change : changes) {
        // Saving first clears the mark of the previous change, so each change has to set it by
        // itself.
        save();
        edit(change);
        EXPECT_TRUE(tx->is_modified()) << &change - changes;
    }
}

// ---- The data tab

TEST_P(NODE_LIST, CopiesIntoTheDataTab) {
    // The columns read as for moves, but the sources stay. Copying g before row 3 puts its three
    // rows at 3 to 5, so the result is 6. A group copied in between members arrives as loose
    // signals, and a partly chosen group is not copied as a group either.
    const struct {
        const char* before;
        int first, last, target;
        bool into_group;
        const char* after;
        int result;
    } cases[] = {
        {"a b", 0, 0, 9, false, "a b a", 3},
        {"a b", 0, 1, 0, false, "a b a b", 2},
        {"a b c", 0, 1, 2, false, "a b a b c", 4},
        {"g(a b) c", 0, 0, 4, false, "g(a b) c g(a b)", 7},
        {"g(a b) c", 0, 0, 3, false, "g(a b) g(a b) c", 6},
        {"g(a b) c", 1, 2, 3, false, "g(a b) g(a b) c", 6},
        {"g(a b) c", 0, 0, 2, false, "g(a a b b) c", 4},
        {"g(a b) c", 3, 3, 3, true, "g(a b c) c", 4},
        {"g(a b) h(c d)", 2, 4, 0, false, "b c g(a b) h(c d)", 2},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.before) + " " + std::to_string(c.first) + ".." + std::to_string(c.last) +
                     " to " + std::to_string(c.target) + (c.into_group ? " into" : ""));
        build(c.before);
        int result = 0;
        edit([&] { result = signal_set().copy_before_node(c.first, c.last, c.target, c.into_group); });
        EXPECT_EQ(rows(signal_set()), c.after);
        EXPECT_EQ(result, c.result);
        // Copies are rows of the data tab alone.
        EXPECT_EQ(rows(), c.before);
        EXPECT_TRUE(instance().undo());
        EXPECT_EQ(rows(signal_set()), c.before);
        edit([&] { trigger().delete_node(0, trigger().get_node_count() - 1); });
        // Deleting the rows of the setup tab takes the copies of their signals along.
        ASSERT_EQ(signal_set().get_node_count(), 0);
    }
}

TEST_P(NODE_LIST, TheDataTabDeletesOnlyItsOwnRows) {
    if (is_gen1()) GTEST_SKIP() << "no rows are marked";
    build("g(a b) c");
    edit([&] {
        signal_set().copy_before_node(0, 0, 9, false);
        signal_set().copy_before_node(3, 3, 9, false);
    });
    ASSERT_EQ(rows(signal_set()), "g(a b) c g(a b) c");
    // Row 0 also stands in the setup tab and cannot be deleted from here; row 4 begins the copy.
    EXPECT_FALSE(signal_set().is_node_deletable(0));
    EXPECT_TRUE(signal_set().is_node_deletable(4));
    edit([&] { EXPECT_EQ(signal_set().delete_node(0, 3), 0); });
    edit([&] { EXPECT_EQ(signal_set().delete_node(6, 6), 1); }); // not what follows the group
    EXPECT_EQ(rows(signal_set()), "g(a b) c g(a) c");
    // The range 3 to 5 holds the shared row c and what is left of the copy, g and a. The shared
    // row is passed over, so 2 rows go.
    edit([&] { EXPECT_EQ(signal_set().delete_node(5, 3), 2); });
    EXPECT_EQ(rows(signal_set()), "g(a b) c c");
    // A range of the setup tab has nothing to do with copies that stand within it.
    edit([&] { signal_set().copy_before_node(1, 1, 3, false); });
    ASSERT_EQ(rows(signal_set()), "g(a b) a c c");
    // In the setup tab c is row 3, where the data tab has the copy of a. Both rows of c go, and
    // the copy of a stays.
    edit([&] { EXPECT_EQ(trigger().delete_node(row_of("c"), row_of("c")), 1); });
    EXPECT_EQ(rows(signal_set()), "g(a b) a");
    save();
    reopen();
    EXPECT_EQ(rows(signal_set()), "g(a b) a");
    EXPECT_EQ(rows(), "g(a b)");
}

TEST_P(NODE_LIST, SignalsOfTheDataTabAloneAreCapturedToo) {
    if (is_gen1()) GTEST_SKIP() << "no signals are marked";
    add({"a"});
    edit([&] {
        signal_set().append_node("b", MVR_STYPE_COMBINATORIAL, MVR_MTYPE_CLASSIC_TAP);
        signal_set().set_node_is_data_tab_only(1, true);
        EXPECT_TRUE(signal_set().append_node("a", MVR_STYPE_COMBINATORIAL, MVR_MTYPE_CLASSIC_TAP));
    });
    EXPECT_EQ(rows(), "a");
    EXPECT_EQ(rows(signal_set()), "a b a");
    save();
    EXPECT_EQ(signal_set().get_node_count(), 3);
    // There are three rows but two wires, as a counts once.
    EXPECT_EQ(trigger().get_data_trigger()->get_signal_set()->get_data_wire_width(), 2);
    // Loading gives every wire a row of the setup tab, and leaves the data tab as it is.
    edit([&] {
        signal_set().group_node(1, 1, nullptr);
        signal_set().set_node_is_data_tab_only(1, true);
        trigger().group_node(0, 0, nullptr);
        // By now the data tab reads Group(a) Group(b) a, with the second group at rows 2 and 3.
        // Both groups can have one name because they stand in different tabs.
        signal_set().move_before_node(2, 3, 9, false);
    });
    ASSERT_EQ(rows(signal_set()), "Group(a) a Group(b)");
    save();
    reopen();
    EXPECT_EQ(rows(), "Group(a) b");
    EXPECT_EQ(rows(signal_set()), "Group(a) a Group(b)");
    edit([&] { EXPECT_TRUE(signal_set().set_group_node_name(3, "other")); });
    // Loading has added the row for b, so from here on another save and load must change nothing.
    const std::string before = describe();
    save();
    reopen();
    EXPECT_EQ(describe(), before);
}

TEST_P(NODE_LIST, GroupsAndAliasesGiveWayToANewSignal) {
    build("g(a b) h(d) c");
    // Rows 5 and 1 are c and a. Together with the groups g and h they hold the four names that the
    // new signals are about to claim.
    edit([&] {
        trigger().set_node_alias(5, "x");
        trigger().set_node_alias(1, "y");
    });
    const auto add_to_data = [&](const char* name) {
        signal_set().append_node(name, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP);
    };
    const auto add_to_setup = [&](const char* name) {
        EXPECT_TRUE(trigger().append_node(name, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false));
    };
    const std::pair<const char*, std::function<void(const char*)>> cases[] = {
        {"g", add_to_data}, {"x", add_to_data}, {"h", add_to_setup}, {"y", add_to_setup}};
    for (const auto& [name, append] : cases) {
        const std::string before = rows();
        edit([&] { append(name); });
        // The list starts with 6 rows, so a lower number would mean that the name still belongs to
        // an old row and not to the new signal.
        EXPECT_GE(row_of(name), 6) << name;
        const std::string after = rows();
        EXPECT_TRUE(instance().undo());
        EXPECT_EQ(rows(), before);
        // Redo brings the append and the renaming back together, and the file must then hold the
        // result of both.
        EXPECT_TRUE(instance().redo());
        save();
        reopen();
        EXPECT_EQ(rows(), after);
    }
    EXPECT_EQ(rows(), "g (1)(a b) h (1)(d) c g x h y");
    EXPECT_EQ(text(trigger().get_node_alias(5)), "-");
    EXPECT_EQ(text(trigger().get_node_alias(1)), "-");
}

// Callers group what they have added by counting rows.
TEST_P(NODE_LIST, ANewRowOfTheDataTabIsTheOnlyOne) {
    add({"a", "b"});
    // A signal that is used for triggering alone leaves the data tab.
    edit([&] { trigger().set_node_capture_type(0, MVR_WTYPE_TRIGGER); });
    ASSERT_EQ(rows(signal_set()), "b");
    edit([&] { signal_set().append_node("a", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP); });
    EXPECT_EQ(rows(signal_set()), "b a");
    // The append has turned capturing back on for the existing signal. That must not bring back
    // its old data row next to the new one, or a would appear twice.
    EXPECT_EQ(trigger().get_capture_type(0), MVR_WTYPE_BOTH);
}

// As the state machines of a design are added, whose bits may be there already.
TEST_P(NODE_LIST, RowsOfOneNameAreOneSignal) {
    add({"s0", "s1"});
    save();
    edit([&] {
        for (const char* name : {"s0", "s1"})
            EXPECT_TRUE(trigger().append_node(name, MVR_STYPE_MACHINE, MVR_MTYPE_CLASSIC_TAP, true));
        EXPECT_TRUE(trigger().group_node(2, 3, nullptr));
        EXPECT_TRUE(trigger().set_group_node_name(2, "state"));
    });
    ASSERT_EQ(rows(), "s0 s1 state(s0 s1)");
    // Wires are counted by signal, not by row: four rows carry two names.
    EXPECT_EQ(trigger().get_trigger_wire_width(), 2);
    edit([&] {
        // The condition is set on the single s0 and the capture type on the s1 within the group.
        // After the group has moved to the top they are read from the other row of each signal, 1
        // and 4.
        EXPECT_TRUE(trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH));
        EXPECT_TRUE(trigger().set_node_capture_type(4, MVR_WTYPE_TRIGGER));
        trigger().move_before_node(2, 4, 0, false);
    });
    EXPECT_EQ(trigger().get_trigger_condition(1, 0), MVR_CTYPE_HIGH);
    EXPECT_EQ(trigger().get_capture_type(4), MVR_WTYPE_TRIGGER);
    const std::string before = describe();
    save();
    EXPECT_EQ(describe(), before);
    reopen();
    EXPECT_EQ(describe(), before);
    // The group goes with its two members. The condition stays, because the single s0 still
    // carries it.
    edit([&] { EXPECT_EQ(trigger().delete_node(0, 0), 3); });
    save();
    EXPECT_EQ(rows(), "s0 s1");
    EXPECT_EQ(trigger().get_trigger_condition(0, 0), MVR_CTYPE_HIGH);
}

// As the buses of a plug-in are added: one for the conditions, one for the captured values.
TEST_P(NODE_LIST, OneSignalCanStandInABusOfEachTab) {
    if (is_gen1()) GTEST_SKIP() << "no rows are marked";
    edit([&] {
        signal_set().set_clock_source("clk", false);
        for (const char* name : {"x", "y"}) {
            trigger().append_node(name, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false);
            trigger().set_node_is_setup_tab_only(trigger().get_node_count() - 1, true);
        }
        trigger().group_node(0, 1, nullptr);
        trigger().set_group_node_name(0, "bus");
        for (const char* name : {"y", "x"}) {
            // Rows for the setup tab alone do not count here, so the first new row is 0.
            const int row = signal_set().get_node_count();
            EXPECT_TRUE(signal_set().append_node(name, MVR_STYPE_COMBINATORIAL, MVR_MTYPE_CLASSIC_TAP));
            signal_set().set_node_capture_type(row, MVR_WTYPE_DATA);
            signal_set().set_node_is_data_tab_only(row, true);
        }
        signal_set().group_node(0, 1, nullptr);
        // When it gets its name, the group already belongs to the data tab alone, so it can be
        // called "bus" like the one in the setup tab.
        signal_set().set_node_is_data_tab_only(0, true);
        signal_set().set_group_node_name(0, "bus");
    });
    EXPECT_EQ(rows(), "bus(x y)");
    EXPECT_EQ(rows(signal_set()), "bus(y x)");
    // The data row was set to data and the setup row has x as a trigger; the signal reports the
    // two together.
    EXPECT_EQ(trigger().get_capture_type(1), MVR_WTYPE_BOTH);
    const std::string before = describe();
    save();
    reopen();
    EXPECT_EQ(describe(), before);
}

TEST_P(NODE_LIST, CaptureChangesComeBackWithTheirRows) {
    add({"a", "b", "c"});
    edit([&] {
        trigger().set_node_capture_type(0, MVR_WTYPE_TRIGGER);
        trigger().set_node_capture_type(1, MVR_WTYPE_TRIGGER);
    });
    EXPECT_EQ(rows(signal_set()), "c");
    EXPECT_EQ(trigger().get_data_wire_width(), 1);
    // One undo brings back both signals, in their old places and not at the end.
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(rows(signal_set()), "a b c");
    EXPECT_EQ(trigger().get_data_wire_width(), 3);
    EXPECT_TRUE(instance().redo());
    EXPECT_EQ(rows(signal_set()), "c");
}

// As in a file that was written by hand or merged.
TEST_P(NODE_LIST, AGroupWithoutANameHasAnEmptyOne) {
    build("bus(a b)");
    save();
    close();
    std::stringstream text;
    // The text is read completely before the next line opens the same path for writing, which
    // empties the file. That stream is a temporary, so it is flushed and closed before open()
    // reads the result.
    text << std::ifstream(path).rdbuf();
    std::ofstream(path) << std::regex_replace(text.str(), std::regex(" name=\"bus\""), "");
    open();
    EXPECT_STREQ(trigger().get_node_name(0), "");
    EXPECT_EQ(rows(), "(a b)");
}

// Nothing is added first, so even row 0 has no node. Reading gives a neutral value for each query,
// setters return false, deleting counts 0 and copying returns -1.
TEST_P(NODE_LIST, RowsWithoutNodeAreNeutral) {
    EXPECT_EQ(trigger().get_node_name(3), nullptr);
    EXPECT_EQ(trigger().get_capture_type(3), 4);
    EXPECT_EQ(trigger().get_node_display_type(-1), MVR_DTYPE_INVALID_NODE);
    EXPECT_EQ(trigger().get_trigger_condition(3, 0), MVR_CTYPE_INVALID_COND);
    EXPECT_EQ(trigger().get_data_wire_index(0), -1);
    EXPECT_FALSE(trigger().set_node_alias(0, "x"));
    EXPECT_FALSE(trigger().set_node_lsb_to_msb(0, false));
    EXPECT_EQ(trigger().delete_node(0, 1), 0);
    EXPECT_EQ(trigger().copy_before_node(0, 0, 0, false), -1);
}

// Tests written with TEST_P run only for the parameters that are instantiated here.
FOR_BOTH_GENERATIONS(NODE_LIST);

} // namespace
