/*
 * Drives the view's commands for selecting, deleting, grouping, dropping and locking nodes, and
 * compares the outcome as text. The text from rows() shows a bus as its name with the members in
 * brackets. Nodes are numbered from top to bottom with a bus ahead of its members: request is 0,
 * light 1, light[2] to light[0] are 2 to 4 and walk is 5. Several tests run a table of cases on
 * one view, so a case has to be undone before the next, or its numbers would mean other nodes.
 */
#include "view_test.h"

#include <controller/breq_messages.h>
#include <gmock/gmock.h>
#include <mvr_tx_signal_nodes.h>
#include <QApplication>
#include <QDropEvent>
#include <QMimeData>
#include <QUrl>
#include <view/breq_node.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class STRUCTURE : public VIEW_TEST {
protected:
    // Handles the events that activation and focus bring before a test begins, so that they don't
    // arrive in the middle of it.
    STRUCTURE() {
        view.activateWindow();
        view.setFocus();
        QApplication::processEvents();
    }

    // Clears the old selection first, so that exactly the given nodes are selected afterwards, or
    // none for an empty list.
    void select(const std::vector<int>& nodes) {
        view.select_all_nodes(false);
        for (const int node : nodes)
            view.select_node(node, true);
    }
    // Takes back one step only. A test that made two changes has to undo twice, as
    // GroupsAndUngroups does.
    std::string undone() {
        manager.on_edit_undo();
        return rows();
    }

    const std::string all = "request light(light[2] light[1] light[0]) walk";
};

} // namespace

TEST_F(STRUCTURE, DeletesWhatIsSelectedAndNoMore) {
    // Selecting all three members of light, as in {2, 3, 4}, takes the bus away too, since no
    // empty bus may stay behind.
    const struct {
        std::vector<int> selected;
        const char* left;
    } cases[] = {
        {{0}, "light(light[2] light[1] light[0]) walk"},
        {{1}, "request walk"},
        {{2, 4}, "request light(light[1]) walk"}, // the first and the last one, but not the bus
        {{2, 3, 4}, "request walk"},
        {{0, 3, 5}, "light(light[2] light[0])"},
        {{}, "request light(light[2] light[1] light[0]) walk"},
    };
    for (const auto& row : cases) {
        select(row.selected);
        // The command is offered just when something is selected, but it is called below in either
        // case: without a selection it has to leave the rows alone.
        EXPECT_EQ(view.on_update_edit_delete(), !row.selected.empty());
        view.on_edit_delete();
        EXPECT_EQ(rows(), row.left);
        EXPECT_THAT(view.get_selected_nodes(), IsEmpty());
        // Without a selection nothing was deleted, so there is no step to undo.
        EXPECT_EQ(row.selected.empty() ? rows() : undone(), all);
    }
}

TEST_F(STRUCTURE, TellsAfterwardsThatMembersOfPlugInBusesStay) {
    {
        // The block ends the guarded change before the view's own command starts.
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_node_group_display_type(1, MVR_GTYPE_MNEMONICS_PLUG_IN);
    }
    // request can go, but light[2] is a member of the plug-in's bus and stays.
    select({0, 2});
    view.on_edit_delete();
    EXPECT_EQ(rows(), "light(light[2] light[1] light[0]) walk");
    // The message waits for the event loop: there is none right after the delete, and one as soon
    // as the events are handled.
    EXPECT_THAT(messages.take_ids(), IsEmpty());
    QApplication::processEvents();
    EXPECT_THAT(messages.take_ids(), ElementsAre(breq_msg_obreq_plugin_mem_nodes_exclusion.get_id()));

    // Now the bus itself is selected along with its members, so nobody has to be told about
    // members that stay.
    view.select_all_nodes(true);
    view.on_edit_delete();
    QApplication::processEvents();
    EXPECT_EQ(rows(), "");
    EXPECT_THAT(messages.take_ids(), IsEmpty()) << "they went with their bus";
}

TEST_F(STRUCTURE, GroupsAndUngroups) {
    select({0, 5});
    ASSERT_TRUE(view.on_update_node_group());
    view.on_node_group();
    // The six nodes and the new group, which is now 0 with request as 1 and walk as 2. That moves
    // light to 3.
    EXPECT_EQ(manager.get_node_count(), 7);
    EXPECT_TRUE(manager.is_group_node(0));
    EXPECT_STREQ(manager.get_nodes(-1)->get_node_name(2), "walk");
    // Both are groups, the new one and light. The command is called although it isn't offered, and
    // has to do nothing.
    select({0, 3});
    EXPECT_FALSE(view.on_update_node_group()) << "no groups in groups";
    view.on_node_group();
    ASSERT_TRUE(view.on_update_node_ungroup());
    view.on_node_ungroup();
    // One command took both groups apart, so two undos lead back to the start: one for this and
    // one for the grouping.
    EXPECT_EQ(rows(), "request walk light[2] light[1] light[0]");
    manager.on_edit_undo();
    EXPECT_EQ(undone(), all);
}

// A place is a node and whether the drop goes before it; an empty place is the end of the list.
// Nodes dropped together keep their order, and a bus takes its members along. The two sides of a
// bus's end differ: behind light[0] (4) is still inside the bus, before walk (5) is outside.
TEST_F(STRUCTURE, DropsNodesWhereTheyAreWanted) {
    const struct {
        std::vector<int> selected;
        BREQ_VIEW::DROP_PLACE place;
        const char* result;
    } cases[] = {
        {{0}, {}, "light(light[2] light[1] light[0]) walk request"},
        {{5}, {0, true}, "walk request light(light[2] light[1] light[0])"},
        {{0, 5}, {1, true}, "request walk light(light[2] light[1] light[0])"},
        {{1}, {}, "request walk light(light[2] light[1] light[0])"},
        {{0, 5}, {3, true}, "light(light[2] request walk light[1] light[0])"},
        {{4}, {2, true}, "request light(light[0] light[2] light[1]) walk"},
        {{3}, {0, true}, "light[1] request light(light[2] light[0]) walk"},
        {{0}, {0, false}, "request light(light[2] light[1] light[0]) walk"},
        // across the end of a bus
        {{5}, {4, false}, "request light(light[2] light[1] light[0] walk)"},
        {{3, 4}, {5, true}, "request light(light[2]) light[1] light[0] walk"},
        {{0, 4, 5}, {}, "light(light[2] light[1]) request light[0] walk"},
    };
    for (const auto& row : cases) {
        select(row.selected);
        {
            const BREQ_ACTION_GUARD guard(&manager);
            view.drop_selected_nodes(row.place, false);
        }
        EXPECT_EQ(rows(), row.result);
        // request dropped behind itself changes nothing, so that case has no step to undo.
        EXPECT_EQ(rows() == all ? all : undone(), all);
    }
}

// A signal among a machine's registers, or these in another order, would give its states the names of others.
TEST_F(STRUCTURE, DropsNothingIntoBusesWhoseMembersBelongTogether) {
    constexpr int LIGHT = 1;
    MVR_TX_SIGNAL_NODES* const nodes = manager.get_nodes(-1);
    // The changes add up from row to row, so the order of the rows matters.
    const struct {
        const char* name;
        std::function<void()> change;
        const char* places; // before and behind each node, + where a drop is possible
    } cases[] = {
        {"a bus", [] {}, "-- ++ ++ ++ ++ ++"},
        {"a bus of a machine's registers", [&] { nodes->set_group_signal_type(LIGHT, MVR_STYPE_MACHINE); },
         "-- ++ ++ ++ ++ ++"},
        {"a machine", [&] { manager.create_mnemonic_table(LIGHT, "states", {"on"}, {"001"}, nodes); },
         "-- +- -- -- -- ++"},
        {"a machine shown as numbers", [&] { nodes->set_node_group_display_type(LIGHT, MVR_GTYPE_HEX); },
         "-- +- -- -- -- ++"},
        {"a plug-in's bus",
         [&] {
             // Takes back the machine type that the second row set, so that the plug-in's format
             // is what closes the bus here.
             nodes->set_group_signal_type(LIGHT, MVR_STYPE_REGISTER);
             nodes->set_node_group_display_type(LIGHT, MVR_GTYPE_MNEMONICS_PLUG_IN);
         },
         "-- +- -- -- -- ++"},
    };
    // request is what would be dropped, hence the "--" of node 0: it can't go beside itself. In a
    // closed bus, light keeps "+-", as the place before it is outside and the one behind it is
    // already among the members.
    select({0});
    const BREQ_ACTION_GUARD guard(&manager);
    for (const auto& row : cases) {
        row.change();
        std::string places;
        for (int node = 0; node < manager.get_node_count(); ++node) {
            if (node > 0) places += ' ';
            for (const bool is_before : {true, false})
                places += view.can_drop(view.make_grid(), {node, is_before}) ? '+' : '-';
        }
        EXPECT_EQ(places, row.places) << row.name;
    }
}

TEST_F(STRUCTURE, TakesABusApartThatIsDroppedIntoAnother) {
    select({0, 5});
    view.on_node_group();
    select({0});
    const BREQ_ACTION_GUARD guard(&manager);
    // After the grouping, the group is 0, its members 1 and 2, light 3 and light[1] is 5. As a
    // group can't hold another, only request and walk arrive in light.
    view.drop_selected_nodes({5, true}, false);
    EXPECT_EQ(rows(), "light(light[2] request walk light[1] light[0])");
}

TEST_F(STRUCTURE, KeepsABusThatIsDroppedWithTheMemberAboveIt) {
    select({5});
    view.on_node_group();
    // 4 is light[0] and 5 the new group around walk. The selection starts inside one bus and ends
    // with another, yet the group has to arrive whole.
    select({4, 5});
    const BREQ_ACTION_GUARD guard(&manager);
    view.drop_selected_nodes({0, true}, false);
    EXPECT_EQ(rows(), "light[0] Group(walk) request light(light[2] light[1])");
}

TEST_F(STRUCTURE, KeepsTheOrderOfBusesAndSignalsThatAreDropped) {
    {
        const BREQ_ACTION_GUARD guard(&manager);
        for (const char* name : {"e", "f"})
            manager.insert_node(name, MVR_MTYPE_CLASSIC_TAP);
    }
    // These are light, walk and f, while e is 6 and stays behind. The place is before light, which
    // is itself among the nodes that move.
    select({1, 5, 7});
    const BREQ_ACTION_GUARD guard(&manager);
    view.drop_selected_nodes({1, true}, false);
    EXPECT_EQ(rows(), "request light(light[2] light[1] light[0]) walk f e");
}

TEST_F(STRUCTURE, SelectsTheSameNodesWhereverTheyMove) {
    select({0});
    view.on_edit_delete();
    refresh();
    // With request deleted, walk is 4. The undo puts request back on top and so moves walk to 5,
    // where the selection has to follow.
    select({4});
    EXPECT_EQ(undone(), all);
    refresh();
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(5)) << "walk";
    {
        const BREQ_ACTION_GUARD guard(&manager);
        // The selection survives a new name, so it can't be tied to the old one.
        manager.rename_node(5, "go");
    }
    refresh();
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(5));
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.delete_node("go");
    }
    refresh();
    EXPECT_THAT(view.get_selected_nodes(), IsEmpty());
}

TEST_F(STRUCTURE, LockedSignalsAreArrangedOnTheDataTabOnly) {
    constexpr int LIGHT = 1;
    // Lists the commands offered when the node alone is selected. Each word but the last ends in a
    // space, so "group " below is complete.
    const auto get_commands = [&](int node) {
        select({node});
        return std::string(view.on_update_node_group() ? "group " : "") +
               (view.on_update_node_ungroup() ? "ungroup " : "") +
               (view.on_update_node_rename() ? "rename " : "") +
               (view.on_update_edit_delete() ? "delete" : "");
    };
    EXPECT_EQ(get_commands(0) + ", " + get_commands(LIGHT), "group rename delete, ungroup rename delete");
    manager.set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, false);
    EXPECT_EQ(get_commands(0) + ", " + get_commands(LIGHT), ", ");
    // On this tab the locked signals can still be grouped, and a bus ungrouped and renamed, but
    // nothing can be deleted.
    show_tab(BREQ_WINDOW::TAB_DATA);
    EXPECT_EQ(get_commands(0) + ", " + get_commands(LIGHT), "group , ungroup rename ");
    manager.set_advanced_trigger(0, MVR_LTYPE_BASIC_OR);
    EXPECT_EQ(get_commands(0) + ", " + get_commands(LIGHT), ", ") << "groups are part of that condition";
}

TEST_F(STRUCTURE, TakesNoDroppedFiles) {
    for (const bool is_file : {false, true}) {
        QMimeData data;
        data.setText("name");
        // The data keeps its text as well, so it is the URL that makes the view refuse it.
        if (is_file) data.setUrls({QUrl::fromLocalFile("/other.wdk")});
        QDragEnterEvent enter(QPoint(100, 100), Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
        // event() is protected in QWidget but public in QObject, hence the cast.
        static_cast<QObject*>(&view)->event(&enter);
        EXPECT_EQ(enter.isAccepted(), !is_file);
    }
}

TEST_F(STRUCTURE, LeavesDroppedTextWhereItCameFrom) {
    QMimeData text;
    text.setText(" ");
    QDropEvent drop(QPointF(100, 100), Qt::CopyAction | Qt::MoveAction, &text, Qt::LeftButton,
                    Qt::ShiftModifier);
    // Makes sure that a move is really proposed; otherwise the check of the copy below would prove
    // nothing.
    ASSERT_EQ(drop.proposedAction(), Qt::MoveAction);
    static_cast<QObject*>(&view)->event(&drop); // Qt delivers one only after the drag came in
    EXPECT_TRUE(drop.isAccepted());
    // After a move the source would delete its text, so the view has to answer with a copy.
    EXPECT_EQ(drop.dropAction(), Qt::CopyAction);
}

TEST_F(STRUCTURE, AHandleOfAGroupStandsForItsMembers) {
    MVR_TX_TRIGGER* trigger = manager.get_trigger_object();
    // The types of light's three members: 1 is added for data and 2 for the trigger, so 3 is both
    // and 0 neither.
    const auto get_types = [&] {
        return std::vector<int>{trigger->get_capture_type(2), trigger->get_capture_type(3),
                                trigger->get_capture_type(4)};
    };
    const BREQ_ACTION_GUARD guard(&manager);
    BREQ_NODE(&manager, trigger, 3).set_data_enabled(false);
    BREQ_NODE light(&manager, trigger, 1);
    bool is_mixed = false;
    // One enabled member is enough for the group to count as enabled; is_mixed tells that others
    // aren't.
    EXPECT_TRUE(light.is_data_enabled(&is_mixed));
    EXPECT_TRUE(is_mixed);
    light.toggle_data_enabled();
    EXPECT_THAT(get_types(), ElementsAre(3, 3, 3)) << "a mixed group is enabled";
    light.toggle_data_enabled();
    EXPECT_THAT(get_types(), ElementsAre(2, 2, 2));
    EXPECT_FALSE(light.is_data_enabled(&is_mixed));
    EXPECT_FALSE(is_mixed);
    light.toggle_trigger_enabled();
    EXPECT_THAT(get_types(), ElementsAre(0, 0, 0));
}

TEST_F(STRUCTURE, ChangesOnTheDataTabGoToTheSignalThatIsShown) {
    {
        const BREQ_ACTION_GUARD guard(&manager);
        BREQ_NODE(&manager, manager.get_trigger_object(), 0).set_data_enabled(false);
    }
    show_tab(BREQ_WINDOW::TAB_DATA);
    // request captures no data, so this tab leaves it out and the numbers shift: light is 0 and
    // walk 4.
    ASSERT_EQ(rows(), "light(light[2] light[1] light[0]) walk");
    {
        const BREQ_ACTION_GUARD guard(&manager);
        BREQ_NODE walk(&manager, manager.get_nodes(-1), 4);
        BREQ_NODE light(&manager, manager.get_nodes(-1), 0);
        // Both have to find their signals before the first change. Once light's rows are gone,
        // walk is no longer number 4 on this tab.
        walk.find_signals();
        light.find_signals();
        light.set_data_enabled(false); // its rows go at once
        walk.set_trigger_enabled(false);
    }
    EXPECT_EQ(rows(), "walk");
    // The trigger object still has all nodes, so the numbers of the setup tab apply here: 0 is
    // request, 2 light[2] and 5 walk.
    MVR_TX_TRIGGER* trigger = manager.get_trigger_object();
    EXPECT_EQ(trigger->get_capture_type(0), MVR_WTYPE_TRIGGER);
    EXPECT_EQ(trigger->get_capture_type(2), MVR_WTYPE_TRIGGER);
    EXPECT_EQ(trigger->get_capture_type(5), MVR_WTYPE_DATA);
}
