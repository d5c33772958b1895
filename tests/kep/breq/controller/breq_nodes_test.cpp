/*
 * Checks edits of the node list: deleting, moving, grouping, renaming, aliases and trigger
 * conditions. Rows are counted through groups, so in the demo request is 0, light 1, its bits 2 to
 * 4 and walk 5, and the numbers in the calls rest on this. The edit helper runs changes as one
 * action, and their results are then read back as short strings.
 */
#include "controller/breq_messages.h"
#include "controller_test.h"

namespace {

class NODES : public CONTROLLER_TEST {
protected:
    NODES() { open_demo(); }

    // The result is computed before the guard is destroyed, so the whole callable runs within the
    // action.
    template <class EDIT> auto edit(EDIT edit) {
        const BREQ_ACTION_GUARD guard(&manager);
        return edit();
    }
    std::string alias(int node) const {
        QString text;
        manager.get_node_alias(node, &text);
        return text.toStdString();
    }
};

TEST_F(NODES, AreEditedInTheListThatIsShown) {
    const std::string all = "request light(light[2] light[1] light[0]) walk";
    EXPECT_EQ(rows(), all);
    EXPECT_EQ(manager.get_child_item_count(1, -1), 3);
    EXPECT_EQ(manager.get_child_item_count(0, -1), 0);
    EXPECT_TRUE(manager.is_first_group_member(2) && manager.is_last_group_member(4));
    EXPECT_FALSE(manager.is_first_group_member(0) || manager.is_group_node(99));

    // Deleting a group takes its bits along, hence 4 rows for light. Where the last argument of
    // move_before_node is true, request becomes a member of the group it is moved into.
    const struct {
        std::function<void()> change;
        const char* rows;
    } cases[] = {
        {[&] { EXPECT_EQ(manager.delete_node(5, 5), 1); }, "request light(light[2] light[1] light[0])"},
        {[&] { EXPECT_EQ(manager.delete_node(1, 1), 4); }, "request walk"},
        {[&] { EXPECT_TRUE(manager.delete_node("walk")); }, "request light(light[2] light[1] light[0])"},
        {[&] { manager.move_before_node(5, 5, 0, false); }, "walk request light(light[2] light[1] light[0])"},
        {[&] { manager.move_before_node(0, 0, 3, true); }, "light(light[2] request light[1] light[0]) walk"},
        {[&] { EXPECT_TRUE(manager.ungroup_node(1)); }, "request light[2] light[1] light[0] walk"},
        {[&] { EXPECT_TRUE(manager.rename_group(1, "lamps")); },
         "request lamps(light[2] light[1] light[0]) walk"},
        {[&] { manager.rename_node(0, "button"); }, "button light(light[2] light[1] light[0]) walk"},
    };
    // The undo brings back both the rows and the unmodified state, so every case starts from the
    // same row numbers.
    for (const auto& [change, expected] : cases) {
        edit(change);
        EXPECT_EQ(rows(), expected);
        EXPECT_TRUE(window.is_modified);
        manager.on_edit_undo();
        EXPECT_EQ(rows(), all);
        EXPECT_FALSE(window.is_modified);
    }
    EXPECT_FALSE(manager.rename_group(1, "") || manager.rename_node(0, ""));
}

// With a node list for each tab.
TEST_F(NODES, NewGroupsFollowEachOther) {
    open_demo_in_gen1();
    edit([&] { EXPECT_TRUE(manager.ungroup_node(1)); });
    // The bounds may come in either order. Rows 3 and 4 are light[0] and walk here, and the new
    // group takes row 3, where the other tab renames it.
    edit([&] { EXPECT_TRUE(manager.group_node(4, 3)); });
    window.tab = {BREQ_WINDOW::TAB_DATA};
    edit([&] { manager.rename_group(3, "both"); });
    const std::string expected = "request light[2] light[1] both(light[0] walk)";
    EXPECT_EQ(rows(), expected);
    window.tab = {BREQ_WINDOW::TAB_SETUP};
    EXPECT_EQ(rows(), expected);
}

TEST_F(NODES, AliasesAreUnique) {
    // A name that is taken gets a number, counted up in the order of the calls. Row 2 can ask for
    // "clk (2)" again, as it does not collide with itself.
    edit([&] {
        EXPECT_TRUE(manager.set_node_alias(0, "clk"));
        EXPECT_TRUE(manager.set_node_alias(5, "clk"));
        EXPECT_TRUE(manager.set_node_alias(2, "clk"));
        EXPECT_TRUE(manager.set_node_alias(2, "clk (2)")); // its own
        EXPECT_FALSE(manager.set_node_alias(99, "x"));
    });
    EXPECT_EQ(alias(0) + ',' + alias(5) + ',' + alias(2), "clk,clk (1),clk (2)");
    edit([&] { EXPECT_TRUE(manager.set_node_alias(5, "")); });
    EXPECT_EQ(alias(5), "");
    // The text contains a place marker of QString::arg. It must come out unchanged, with the
    // number after it.
    for (const int node : {0, 5})
        edit([&] { manager.set_node_alias(node, "100%1"); });
    EXPECT_EQ(alias(5), "100%1 (1)");
}

TEST_F(NODES, ASignalTakesItsNameFromAnAlias) {
    // A new signal wins over an alias of the same name: go and then d[1] are taken from rows 0 and
    // 5, whose aliases end up empty.
    edit([&] {
        manager.set_node_alias(0, "go");
        manager.set_node_alias(5, "d[1]");
        EXPECT_TRUE(manager.insert_named_nodes({"go"}));
        EXPECT_FALSE(manager.insert_named_nodes({"go"}));
        EXPECT_FALSE(manager.insert_named_nodes({"light"})); // which is there as a bus, whose bits have rows
    });
    EXPECT_TRUE(manager.insert_nodes({{"d", 1, 0x80000140, {1, 1}}}));
    EXPECT_EQ(rows(), "request light(light[2] light[1] light[0]) walk go d(d[1])");
    EXPECT_EQ(alias(0) + alias(5), "");
    // Row 8 is d[1], after go in row 6 and the group d in row 7.
    edit([&] { EXPECT_TRUE(manager.rename_node(8, "e")); });
}

TEST_F(NODES, AreSwitchedForDataAndTrigger) {
    const auto get = [&](int node) {
        bool data = false;
        bool trigger = false;
        manager.get_node(node, nullptr, nullptr, nullptr, nullptr, nullptr, &data, &trigger, -4, nullptr);
        return std::string(data ? "d" : "-") + (trigger ? "t" : "-");
    };
    EXPECT_EQ(get(0), "dt");
    edit([&] { EXPECT_TRUE(manager.toggle_data(0)); });
    EXPECT_EQ(get(0), "-t");
    edit([&] { EXPECT_TRUE(manager.toggle_trigger(0)); });
    EXPECT_EQ(get(0), "--");
    edit([&] { EXPECT_TRUE(manager.toggle_trigger(0)); });
    edit([&] { EXPECT_TRUE(manager.toggle_data(0)); });
    EXPECT_EQ(get(0), "dt");
    // Row 0 becomes probe-only and can therefore be deleted in the lock mode set below, unlike
    // walk in row 5, which was not switched.
    edit([&] { manager.toggle_node_tap_mode(0); });
    EXPECT_EQ(manager.get_node_tap_mode(0, -1), MVR_MTYPE_PROBEONLY_TAP);

    // With incremental changes only, what needs a compilation stays.
    manager.set_lock_mode(BREQ_LOCK_INCREMENTAL_ROUTE_ONLY, false);
    EXPECT_TRUE(manager.is_node_deletable(0));
    EXPECT_FALSE(manager.is_node_deletable(5));
}

TEST_F(NODES, AGroupSharesItsConditions) {
    // One digit for each row that is no group, so five in the demo. A condition starts at zero,
    // and that is what remains for a level that does not exist.
    const auto conditions = [&](int level) {
        std::string text;
        for (int node = 0; node < manager.get_node_count(); ++node) {
            MVR_DATA_TRIGGER_CONDITION condition{};
            manager.get_node(node, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, level,
                             &condition);
            if (!manager.is_group_node(node)) text += std::to_string(condition);
        }
        return text;
    };
    EXPECT_EQ(conditions(0), "58888");
    // Set on the group, the condition reaches all three bits, 888 to 333. A single bit can be set
    // with 0 as the last argument, while -1 is refused for it.
    edit([&] { EXPECT_TRUE(manager.set_trigger(1, 0, MVR_CTYPE_HIGH, -1)); });
    EXPECT_EQ(conditions(0), "53338");
    edit([&] { EXPECT_TRUE(manager.set_trigger(3, 0, MVR_CTYPE_LOW, 0)); });
    EXPECT_EQ(conditions(0), "53438");
    edit([&] { EXPECT_FALSE(manager.set_trigger(3, 0, MVR_CTYPE_LOW, -1)); });
    edit([&] { EXPECT_TRUE(manager.set_trigger(5, -2, MVR_CTYPE_LOW, -1)); });
    EXPECT_EQ(conditions(-2), "88884");
    EXPECT_EQ(conditions(1), "00000"); // there is no such level

    // 6 is 110 in binary and light[2] comes first, so the bits become high, high, low, or 334.
    edit([&] { EXPECT_TRUE(manager.set_trigger_value("6", 1, 0, -1)); });
    EXPECT_EQ(conditions(0), "53348");
    // 9 needs four bits and light has three. A refused value leaves the conditions as they were.
    for (const auto& [text, message] : {std::pair("9", breq_msg_obreq_conversion_over_bounds.get_id()),
                                        std::pair("1,5", breq_msg_obreq_invalid_value.get_id()),
                                        std::pair("gren", breq_msg_obreq_invalid_value.get_id())}) {
        edit([&] { EXPECT_FALSE(manager.set_trigger_value(text, 1, 0, -1)); });
        EXPECT_EQ(conditions(0), "53348");
        QCoreApplication::processEvents();
        EXPECT_EQ(messages.take_ids(), std::vector{message});
    }
}

} // namespace
