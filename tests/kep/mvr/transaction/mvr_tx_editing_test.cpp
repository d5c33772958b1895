// A session from its creation to its reopening, through the public headers alone.

#include "../../../random_steps.h"
#include "editing_fixture.h"

#include <algorithm>
#include <random>

namespace {

// Records a description of the instance after each edit, walks the whole list back by undo and
// forward by redo, and then checks that saving and reopening give the last entry again. states[0]
// is the instance before the first edit, so states[i] is what step i has made.
TEST_P(EDITING, WorksFromCreationToReopening) {
    std::vector<std::string> states{describe()};
    // A step has to alter the description. Two equal neighbours in the list would let an undo or
    // redo that does nothing pass unnoticed in the loops below. The number in the message is the
    // index that the new state is about to get, so it matches the numbers in the undo and redo
    // messages.
    const auto step = [&](const std::function<void()>& change) {
        edit(change);
        EXPECT_NE(describe(), states.back()) << "step " << states.size();
        states.push_back(describe());
    };
    step([&] {
        for (const char* name : {"clk_enable", "d[0]", "d[1]", "d[2]", "ready", "valid"})
            trigger().append_node(name, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false);
    });
    // Rows 1 to 3 are d[0] to d[2], as clk_enable has row 0. The group then takes row 1, which is
    // why the next step names it there. Later steps look rows up by name, since grouping, moving
    // and deleting shift them.
    step([&] { trigger().group_node(1, 3, nullptr); });
    step([&] { trigger().set_group_node_name(1, "data"); });
    step([&] { trigger().set_node_alias(row_of("ready"), "go"); });
    step([&] { trigger().set_trigger_level(3); });
    // Nine conditions in one edit, so a single undo has to take back the lot. Levels 0 to 2 fit
    // the trigger level of 3 set just before.
    step([&] {
        for (int level = 0; level < 3; ++level)
            for (const char* name : {"d[0]", "d[1]", "valid"})
                trigger().set_trigger_condition(row_of(name), level,
                                                level == 0 ? MVR_CTYPE_HIGH : MVR_CTYPE_RISING_EDGE);
    });
    // Left out for the first generation, so the number of steps depends on the parameter. The
    // loops below go by states.size() for that reason.
    if (!is_gen1()) step([&] { trigger().set_trigger_level_type(1, MVR_LTYPE_BASIC_OR); });
    // The level is made advanced before its condition tree is fetched. The tree is then filled
    // directly, past the trigger's own setters, and so the trigger is told of the modification in
    // a separate call at the end of the same edit.
    step([&] {
        trigger().set_trigger_level_type(2, MVR_LTYPE_ADVANCED);
        auto* root = static_cast<TEST_TREE_OBJECT*>(trigger().get_trigger_adv_condition_root(2));
        root->attributes["equation"] = root->attributes["pwr_equation"] = "mbpm('1',{'valid'})";
        root->create_child_object(0)->read_attribute("kind", "wire");
        trigger().set_trigger_level_adv_condition_modified(2, true, true);
    });
    step([&] { trigger().set_trigger_level_name(1, "either"); });
    step([&] { trigger().set_trigger_level_enabled(1, false); });
    step([&] { trigger().set_storage_qualifier_mode(MVR_SQTYPE_CONDITIONAL); });
    step([&] { trigger().set_storage_qualifier_condition(row_of("ready"), 0, MVR_CTYPE_LOW); });
    step([&] { trigger().set_trigger_position(MVR_PTYPE_CENTER); });
    step([&] { trigger().set_power_up_trigger_mode(true); });
    // The view decides which trigger the condition goes to. It is switched back within the same
    // edit, so that the steps after this one reach the main trigger again. The mode has to be on
    // already, from the step before.
    step([&] {
        trigger().set_power_up_trigger_view(true);
        trigger().set_trigger_condition(row_of("valid"), 0, MVR_CTYPE_FALLING_EDGE);
        trigger().set_power_up_trigger_view(false);
    });
    step([&] { signal_set().set_clock_source("clk", false); });
    step([&] { signal_set().set_sample_depth(1024); });
    step([&] { signal_set().set_trigger_in_pin("start"); });
    step([&] { trigger().move_before_node(row_of("valid"), row_of("valid"), 0, false); });
    // The move before has put "valid" in front of row 0, so clk_enable is no longer the first row
    // and is looked up.
    step([&] { trigger().delete_node(row_of("clk_enable"), row_of("clk_enable")); });

    // Undoing step i has to show states[i - 1]. The loop ends at i = 1, which leads to states[0]
    // and keeps the unsigned index from going below zero.
    for (std::size_t i = states.size() - 1; i > 0; --i) {
        EXPECT_TRUE(instance().undo());
        EXPECT_EQ(describe(), states[i - 1]) << "undoing step " << i;
    }
    // One undo more than there were edits has to be refused. This also shows that no step has left
    // two entries in the history.
    EXPECT_FALSE(instance().undo());
    for (std::size_t i = 1; i < states.size(); ++i) {
        EXPECT_TRUE(instance().redo());
        EXPECT_EQ(describe(), states[i]) << "redoing step " << i;
    }

    // The redo loop has ended at the last state, so this writes the complete session. The
    // description is compared before the reopening too, because saving must not change what is
    // shown.
    save();
    EXPECT_EQ(describe(), states.back());
    reopen();
    EXPECT_EQ(describe(), states.back());
    // The tree is fetched anew, as reopening has built another one. The child count and the
    // equation are checked directly on the tree that was filled by hand.
    auto* root = static_cast<TEST_TREE_OBJECT*>(trigger().get_trigger_adv_condition_root(2));
    ASSERT_EQ(root->get_child_count(), 1);
    EXPECT_EQ(root->attributes["equation"], "mbpm('1',{'valid'})");
}

// Saving must not cut the history: five edits with a save after each are undone one by one, with a
// save after each undo as well.
TEST_P(EDITING, UndoesAcrossSaves) {
    add({"a", "b", "c"});
    edit([&] { signal_set().set_sample_depth(256); });
    save();
    // The first state is taken after the save and not before it, because the save gives the clock
    // a name. The undo and redo that follow cross that save and must end with the name still
    // there.
    std::vector<std::string> states{describe()};
    EXPECT_TRUE(instance().undo());
    EXPECT_TRUE(instance().redo());
    EXPECT_EQ(describe(), states.front()) << "with the name that the save gave to the clock";
    // The order matters. Level 1 in the last change exists only after the trigger level has become
    // 2, and row 0 is "a" until the fourth change renames it to "e".
    const std::vector<std::function<void()>> changes = {
        [&] { trigger().set_trigger_level(2); },
        [&] { trigger().delete_node("b"); },
        [&] { trigger().append_node("d", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false); },
        [&] { trigger().set_node_name(0, "e"); },
        [&] { trigger().set_trigger_condition(0, 1, MVR_CTYPE_HIGH); },
    };
    for (const auto& change : changes) {
        edit(change);
        save();
        states.push_back(describe());
    }
    for (std::size_t i = states.size() - 1; i > 0; --i) {
        EXPECT_TRUE(instance().undo());
        // Going back from a saved state is a change with regard to the file, so the session has to
        // count as modified until the next save.
        EXPECT_TRUE(tx->is_modified());
        save();
        EXPECT_EQ(describe(), states[i - 1]) << "undoing change " << i;
    }
    // The last pass of the loop has saved the state with index 0, so the file has to hold that one
    // although five later states were written before it.
    reopen();
    EXPECT_EQ(describe(), states.front());
}

// The instance has no nodes here. The changes add up, as each round goes on from the file that the
// round before has left, and the description is taken before the save so that a loss in either the
// save or the reopening shows.
TEST_P(EDITING, WhatIsSetIsSavedWithoutSignalsToo) {
    const std::function<void()> changes[] = {
        [&] {
            signal_set().set_clock_source("clk", false);
            signal_set().set_sample_depth(1024);
        },
        [&] { trigger().set_trigger_level(3); },
        [&] { trigger().set_trigger_level_name(0, "start"); },
        [&] { signal_set().set_trigger_in_pin("pin"); },
    };
    for (const auto& change : changes) {
        edit(change);
        const std::string after = describe();
        save();
        EXPECT_EQ(tx->create_new_log(0), nullptr) << "nothing to acquire";
        reopen();
        // The difference of the pointers is the index of the change, which tells in a failure
        // which of them got lost.
        EXPECT_EQ(describe(), after) << &change - changes;
    }
}

// A mark does not make the session modified, so a save that relied on that flag alone would drop
// it. The second round starts from a file with the mark set and checks that clearing it is written
// too.
TEST_P(EDITING, MarksOfMissingSignalsAreSavedThoughTheyAreNoChange) {
    add({"a", "b"});
    for (const bool on : {true, false}) {
        // Gives an unmodified session to start from. Without it the added nodes would still count
        // as a change in the first round, and the check after the mark would fail.
        save();
        EXPECT_TRUE(trigger().set_node_invalid(1, on));
        EXPECT_FALSE(tx->is_modified());
        save();
        reopen();
        EXPECT_FALSE(trigger().is_node_invalid(0));
        EXPECT_EQ(trigger().is_node_invalid(1), on);
    }
}

// Rows that take part in neither capture nor storage must still be in the file, with their
// conditions. The rows are a, g, b and c, and the loop switches off the group row along with the
// others.
TEST_P(EDITING, SignalsThatAreSwitchedOffAreSaved) {
    build("a g(b c)");
    edit([&] {
        trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH);
        for (int row = 0; row < trigger().get_node_count(); ++row) {
            trigger().set_node_capture_type(row, MVR_WTYPE_NONE);
            trigger().set_node_storage_qualifier_type(row, false);
        }
    });
    save();
    const std::string before = describe();
    reopen();
    EXPECT_EQ(describe(), before);
    // Switching capture on again uncovers the condition that was set before the switching off. As
    // the session was reopened in between, the value can only come from the file.
    edit([&] { trigger().set_node_capture_type(0, MVR_WTYPE_BOTH); });
    EXPECT_EQ(trigger().get_trigger_condition(0, 0), MVR_CTYPE_HIGH);
}

TEST_P(EDITING, DeletedGroupsComeBackWithTheirConditions) {
    build("g(a b)");
    edit([&] { trigger().set_trigger_condition(row_of("b"), 0, MVR_CTYPE_HIGH); });
    const std::string before = describe();
    // Row 0 is the group itself. Deleting it takes its members along, as the empty list of rows
    // shows, and one undo has to bring back the group, both members and the condition on b.
    edit([&] { trigger().delete_node(0, 0); });
    EXPECT_EQ(rows(), "");
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(describe(), before);
}

TEST_P(EDITING, DeletedSignalsStayAwayThoughAnAcquisitionHasThem) {
    tx->set_gui_logging(true);
    add({"a"});
    // A node has to be there first: without signals create_new_log returns null. The run leaves a
    // log whose signal set still knows "a", and the reopening must not take the node back from
    // there.
    tx->create_new_log(0)->simulate_run();
    edit([&] { trigger().delete_node("a"); });
    save();
    reopen();
    EXPECT_EQ(rows(), "");
}

// A capture belongs to the signal set and trigger that it was made with. When these are edited so
// that the next capture needs others, new names and groups still have to reach the old ones,
// whether or not a save came between.
TEST_P(EDITING, CapturesKeepTheLooksThatTheyAreShownWithThoughTheNextOnesHaveAnotherDepth) {
    for (const bool is_saved_between : {false, true}) {
        // Each round starts with a new file. The session is closed before the file is removed, so
        // that nothing of the first round is left for the second.
        close();
        std::filesystem::remove(path);
        open();
        tx->set_gui_logging(true);
        build("a b c");
        MVR_DATA_LOG* log = tx->create_new_log(0);
        log->simulate_run();
        tx->set_active_log(0, log);
        // Used twice with the same row numbers: b and c are rows 1 and 2, and the group that
        // replaces them at the top is row 1. Both uses therefore need the nodes ungrouped, which
        // the undo in between sees to.
        const auto change_looks = [&] {
            trigger().set_node_alias(0, "start");
            trigger().group_node(1, 2, nullptr);
            trigger().set_group_node_name(1, "count");
            trigger().link_group_node(1, MVR_LINK_ALL);
            trigger().set_node_group_display_type(1, MVR_GTYPE_UNSIGNED_DEC);
        };
        edit(change_looks);
        // The expected result is made by trying the looks on the captured setup and taking them
        // back. It thus has the old sample depth and no condition.
        const std::string wanted = describe();
        instance().undo();

        // The condition and the depth are no mere looks, so from here on the edited setup differs
        // from the captured one.
        edit([&] {
            trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH);
            signal_set().set_sample_depth(1024);
        });
        if (is_saved_between) save();
        edit(change_looks);
        save();
        // Goes back to the setup of the capture by its three names. The description then has to
        // show the new looks together with the old depth and without the condition.
        ASSERT_TRUE(tx->set_active(0, log->get_signal_set()->get_name(), log->get_trigger()->get_name(),
                                   log->get_name()));
        EXPECT_EQ(describe(), wanted) << is_saved_between;
    }
}

// Differs from 1 and 2, the values that the tests draw for the generation when they reopen a file
// under this parameter.
constexpr int ANY_GENERATION = 0;

// Any edits in any order: every state comes back by undo and redo, and from the file.
class RANDOM_EDITING : public EDITING {
protected:
    // Gives 0 to count - 1, and 0 without drawing a number if count is 0 or less, which avoids a
    // division by zero. Used as a condition, pick(4) holds three times out of four. On an empty
    // list the 0 is no existing row, so the calls that get it have to cope with that.
    int pick(int count) { return count > 0 ? static_cast<int>(random() % count) : 0; }

    void append_node() {
        // Now and then a signal that is there already, for another group or for the data tab.
        const int node = pick(trigger(row).get_node_count());
        const MVR_DATA_NODE_DISPLAY_TYPE type = trigger(row).get_node_display_type(node);
        // A row gives its name for a second use one time in four at most, and only if it is a
        // standalone node or has a type from the group member on. Other rows lead to a new name.
        const bool is_new =
            pick(4) || (type != MVR_DTYPE_STANDALONE_NODE && type < MVR_DTYPE_GROUP_MEMBER_NODE);
        const std::string name =
            is_new ? "n" + std::to_string(++number) : text(trigger(row).get_node_name(node));
        const MVR_DATA_WIRE_TAP_MODE mode = pick(4) ? MVR_MTYPE_CLASSIC_TAP : MVR_MTYPE_PROBEONLY_TAP;
        if (pick(2))
            trigger(row).append_node(name.c_str(), MVR_STYPE_REGISTER, mode, !is_new);
        else
            signal_set(row).append_node(name.c_str(), MVR_STYPE_REGISTER, mode);
    }

    // Makes one random change to the instance at row and has to run inside edit(). It may well
    // change nothing, for instance when a row does not suit the call, so the callers add a change
    // of their own.
    void edit_at_random() {
        MVR_TX_TRIGGER& t = trigger(row);
        const int rows = t.get_node_count();
        const int first = pick(rows);
        // The range covers one to four rows and is cut at the last one: with 5 rows and first = 3,
        // a draw of 3 gives min(6, 4) = 4. Without rows both ends are 0.
        const int last = std::min(first + pick(4), std::max(rows - 1, 0));
        const auto condition = static_cast<MVR_DATA_TRIGGER_CONDITION>(3 + pick(6));
        // Several labels on one case make it more frequent: a node is appended in 3 of 34 draws,
        // which works against the deletions.
        switch (pick(34)) {
        case 0:
        case 1:
        case 2:
            append_node();
            break;
        case 3:
            if (t.get_node_display_type(first) < MVR_DTYPE_GROUP_MEMBER_NODE &&
                t.get_node_display_type(last) < MVR_DTYPE_GROUP_MEMBER_NODE)
                t.group_node(first, last, nullptr);
            // Done whether or not a group has just been made, so the link also gets tried on rows
            // that are no group.
            if (pick(2)) t.link_group_node(first, static_cast<MVR_DATA_GROUP_LINKING_TYPE>(pick(16)));
            break;
        case 4:
            t.ungroup_node(first);
            break;
        case 5:
        case 6:
            // The target may be rows itself, one past the last row, which stands for moving to the
            // end.
            t.move_before_node(first, last, pick(rows + 1), pick(2));
            break;
        case 7:
            signal_set(row).move_before_node(pick(signal_set(row).get_node_count()),
                                             pick(signal_set(row).get_node_count()),
                                             pick(signal_set(row).get_node_count() + 1), pick(2));
            break;
        case 8:
            t.set_node_tap_mode(first, pick(2) ? MVR_MTYPE_ADVANCED_TAP : MVR_MTYPE_CLASSIC_TAP);
            break;
        case 9:
            t.set_node_is_setup_tab_only(first, pick(2));
            break;
        case 10:
            t.set_power_up_trigger_mode(pick(2));
            // Done even if the mode has just been drawn as off. The view has to be left again
            // before the edit ends, as later steps expect the main trigger.
            t.set_power_up_trigger_view(true);
            t.set_trigger_condition(first, pick(3), condition);
            t.set_trigger_level_enabled(0, pick(2));
            t.set_power_up_trigger_view(false);
            break;
        case 11:
            t.delete_node(first, first);
            break;
        case 12:
            // The copy keeps the name intact while the node that it was read from is being
            // deleted. A row without a name is left alone.
            if (const char* name = t.get_node_name(first)) t.delete_node(std::string(name).c_str());
            break;
        case 13:
            t.set_node_alias(first, pick(3) ? ("x" + std::to_string(pick(9))).c_str() : nullptr);
            break;
        case 14:
            t.set_node_name(first, ("m" + std::to_string(pick(9))).c_str());
            break;
        case 15:
            t.set_node_capture_type(first, static_cast<MVR_DATA_WIRE_CAPTURE_TYPE>(1 + pick(3)));
            break;
        case 16:
            t.set_node_storage_qualifier_type(first, pick(2));
            break;
        case 17:
            t.set_trigger_condition(first, pick(3), condition);
            break;
        case 18:
            t.set_storage_qualifier_condition(first, pick(3), condition);
            break;
        case 19:
            t.set_trigger_level(1 + pick(3));
            break;
        case 20:
            t.set_trigger_level_type(pick(t.get_trigger_level()),
                                     pick(2) ? MVR_LTYPE_BASIC_OR : MVR_LTYPE_BASIC_AND);
            break;
        case 21:
            t.set_storage_qualifier_mode(static_cast<MVR_DATA_STORAGE_QUALIFIER_TYPE>(pick(4)));
            t.set_storage_qualifier_level_type(pick(3), pick(2) ? MVR_LTYPE_BASIC_OR : MVR_LTYPE_BASIC_AND);
            break;
        case 22:
            signal_set(row).copy_before_node(pick(signal_set(row).get_node_count()),
                                             pick(signal_set(row).get_node_count()),
                                             pick(signal_set(row).get_node_count() + 1), pick(2));
            break;
        case 23:
            signal_set(row).delete_node(pick(signal_set(row).get_node_count()),
                                        pick(signal_set(row).get_node_count()));
            break;
        case 24:
            signal_set(row).set_sample_depth(128 << pick(4));
            break;
        case 25: // as the data tab does it
            edit_node_at_random(signal_set(row));
            break;
        case 26:
        case 27:
            edit_node_at_random(t);
            break;
        case 28:
            t.set_trigger_type(pick(2) ? MVR_TTYPE_SEGMENTED : MVR_TTYPE_CIRCULAR);
            t.set_segment_size(1 << pick(6));
            break;
        case 29:
            t.set_storage_qualifier_port(pick(2) ? "port" : "", pick(2));
            t.set_storage_qualifier_disabled(pick(2));
            break;
        case 30:
            t.set_state_machine_flow_control(pick(2));
            t.set_flow_control_counter_count(pick(3));
            t.set_flow_control_flag_count(pick(3));
            break;
        case 31:
            // The power-up trigger has the index right after its main trigger, so adding 1 picks
            // it as the source. Without that mode row + 1 would be another instance or none, and
            // nothing is added.
            tx->duplicate_trigger_to_other(row + (t.is_power_up_trigger_mode() && pick(2)));
            break;
        case 32:
            t.set_trigger_level_name(pick(3), ("level" + std::to_string(pick(9))).c_str());
            break;
        case 33:
            edit_trigger_in_or_out_at_random();
            break;
        }
    }

    // Takes the interface that trigger and signal set share, so the same edits are made from
    // either side. Names come from just ten, m0 to m9, so that a name already in use turns up now
    // and then.
    void edit_node_at_random(MVR_TX_SIGNAL_NODES& nodes) {
        const int node = pick(nodes.get_node_count());
        const std::string name = "m" + std::to_string(pick(9));
        // The qualification is needed: the variable is in scope from its own name on and would
        // hide the method in its initializer.
        const bool is_group = EDITING::is_group(nodes, node);
        switch (pick(9)) {
        case 0:
            if (is_group) nodes.set_group_node_name(node, name.c_str());
            break;
        case 1:
            if (!is_group) nodes.set_node_name(node, name.c_str());
            break;
        case 2:
            nodes.set_node_alias(node, pick(3) ? name.c_str() : nullptr);
            break;
        case 3:
            if (is_group)
                nodes.set_node_group_display_type(node, static_cast<MVR_DATA_GROUP_DISPLAY_TYPE>(pick(13)));
            break;
        case 4:
            if (is_group) nodes.set_node_mnemonics_table_name(node, name.c_str());
            break;
        case 5:
            if (is_group) nodes.set_node_lsb_to_msb(node, pick(2));
            break;
        case 6:
            nodes.set_node_signal_inverted(node, pick(2));
            break;
        case 7:
            nodes.ungroup_node(node);
            break;
        case 8:
            // Makes a group of a single node and links it. The group takes the row of its node, so
            // the same index serves for both calls, and the link is left out if the grouping
            // fails.
            if (nodes.get_node_display_type(node) == MVR_DTYPE_STANDALONE_NODE &&
                nodes.group_node(node, node, nullptr))
                nodes.link_group_node(node, MVR_LINK_ALL);
            break;
        }
    }

    void edit_trigger_in_or_out_at_random() {
        MVR_TX_TRIGGER_IN_INTERFACE& in = *trigger(row).get_trigger_in();
        MVR_TX_TRIGGER_OUT_INTERFACE& out = *trigger(row).get_trigger_out();
        // Any instance may come up, the edited one and a power-up entry included, so links to
        // itself are tried too.
        const std::string other = instance(pick(tx->get_num_instances())).get_name(false);
        const auto kind = static_cast<MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE>(pick(MVR_TRIG_IO_TYPE_INVALID));
        switch (pick(6)) {
        case 0:
            in.set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE);
            in.set_instance_name(other.c_str());
            in.set_enabled(true);
            break;
        case 1:
            in.set_source_selected(kind);
            in.set_node_name("node");
            break;
        case 2:
            in.set_enabled(pick(2));
            break;
        case 3:
            out.set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE, true);
            out.set_instance_name(other.c_str());
            break;
        case 4:
            out.set_source_selected(kind, pick(2));
            break;
        case 5:
            out.set_enabled(pick(2));
            break;
        }
    }

    // Seeded anew for each round, so that a failing seed can be run without the ones before it.
    // The standard fixes the numbers of this engine, and pick() takes them by remainder and not
    // through a distribution, whose results differ between libraries.
    std::minstd_rand random;
    // Counts on over the seeds and serves both new nodes and renamed instances, so that those
    // names do not recur.
    int number = 0;
    int row = 0; // of the edited instance
};

// Keeps a simple model beside the real history: states lists the descriptions, now is the index of
// the present one, and committed is the index of the one last saved. After each step the
// description must be states[now], and the instance must be modified exactly if now and committed
// differ.
TEST_P(RANDOM_EDITING, LosesNothing) {
    const int first = get_test_seed();
    for (int seed = first; seed < first + 3 * get_test_length(); ++seed) {
        random.seed(seed);
        close();
        std::filesystem::remove(path);
        open();
        add({"first"}); // an instance without nodes saves nothing
        // With a clock set by hand the save has no name to give, so saving leaves the descriptions
        // in the list valid.
        edit([&] { signal_set().set_clock_source("clk", false); });
        save();
        reopen(); // without history
        std::vector<std::string> states{describe()};
        std::size_t now = 0;
        std::size_t committed = 0;
        for (int i = 0; i < 120; ++i) {
            SCOPED_TRACE("seed " + std::to_string(seed) + ", step " + std::to_string(i));
            const int choice = pick(12);
            // If there is nothing to undo, the remaining conditions fail as well and the step
            // becomes an edit. The same goes for a redo that is refused.
            if (choice < 2 && instance().undo()) {
                --now;
            } else if (choice == 2 && instance().redo()) {
                ++now;
            } else if (choice == 3) {
                save();
                committed = now;
                bool is_full;
                bool is_trevalin;
                tx->check_instance_compilation_type_at(0, &is_full, &is_trevalin);
                ASSERT_FALSE(is_full || is_trevalin);
            } else if (choice == 4 && pick(4) == 0) {
                save();
                // The generation is changed between the save and the reopening, so a file written
                // by one is read by the other.
                if (GetParam() == ANY_GENERATION) generation = 1 + pick(2);
                reopen();
                ASSERT_EQ(describe(), states[now]);
                // Reopening drops the history, so the model starts again with a single state that
                // is also the saved one.
                states = {describe()};
                now = committed = 0;
            } else if (choice == 5 && pick(2)) {
                tx->set_gui_logging(pick(2));
                save();
                committed = now;
            } else if (choice == 6) {
                // A new log may need a new signal set and a new trigger.
                MVR_DATA_LOG* log = tx->create_new_log(0);
                // Null would mean that there is nothing to acquire. The edits below append a node
                // when none is left, so a log is expected here.
                ASSERT_TRUE(log);
                log->simulate_run();
                tx->set_active_log(0, log);
                committed = now;
            } else if (choice == 7 && now == committed && !instance().is_redo_available() &&
                       !trigger().is_in_state_machine_flow_control_mode()) {
                // What came and went again asks for nothing. An empty program always does.
                const int depth = signal_set().get_sample_depth();
                for (const int edited : {2 * depth, depth}) {
                    edit([&] { signal_set().set_sample_depth(edited); });
                    states.push_back(describe());
                    ++now;
                }
                bool is_full;
                bool is_trevalin;
                tx->check_instance_compilation_type_at(0, &is_full, &is_trevalin);
                ASSERT_FALSE(is_full || is_trevalin);
            } else {
                // An edit drops the states after now. With committed = 5 and now = 3, two edits
                // would bring now to 5 again and the model would take a different state for the
                // saved one. max_size() is an index that now cannot reach.
                if (committed > now) committed = states.max_size(); // nothing leads back to it
                edit([&] {
                    edit_at_random();
                    if (trigger().get_node_count() == 0) append_node();
                    // Some change at least, so that there is something to undo.
                    trigger().set_trigger_position(
                        static_cast<MVR_DATA_TRIGGER_POSITION>((trigger().get_trigger_position() + 1) % 3));
                });
                // Cuts the states that could have been redone and makes room for the new one: with
                // six states and now = 3, now becomes 4, states 0 to 3 stay, and the new one gets
                // index 4.
                states.resize(++now);
                states.push_back(describe());
            }
            ASSERT_EQ(describe(), states[now]);
            ASSERT_EQ(instance().is_modified(), now != committed);
        }
    }
}

// The same with instances that are linked and edited in turn: each undo and redo takes back one edit, whole,
// and leaves the others.
TEST_P(RANDOM_EDITING, LosesNothingOfSeveralInstances) {
    const int first = get_test_seed();
    // Describes the instances together, each with a star if it is modified, so that one comparison
    // also reveals an effect on an instance that was not edited. An instance in power-up mode
    // takes two indices, and the second is skipped.
    const auto show = [&] {
        std::string text;
        for (int i = 0; i < tx->get_num_instances(); i += 1 + trigger(i).is_power_up_trigger_mode())
            text += std::string(instance(i).get_name(false)) + (instance(i).is_modified() ? "*\n" : "\n") +
                    describe(i);
        return text;
    };
    for (int seed = first; seed < first + 3 * get_test_length(); ++seed) {
        random.seed(seed);
        close();
        std::filesystem::remove(path);
        open();
        // Uses the member row, which append_node() reads. The first instance is there from the
        // opening, and the two others are created at the indices 1 and 2.
        for (row = 0; row < 3; ++row) {
            if (row > 0) tx->create_wendrak_instance(nullptr);
            edit(row, [&] { append_node(); });
        }
        for (int i = 0; i < 120; ++i) {
            SCOPED_TRACE("seed " + std::to_string(seed) + ", step " + std::to_string(i));
            row = pick(tx->get_num_instances());
            // A power-up entry follows its main instance, so one step back gives the instance to
            // edit.
            if (tx->is_power_up_view(row)) --row;
            const std::string before = show();
            const int choice = pick(12);
            if (choice < 2) {
                // Undo, redo and undo again: the pair in the middle must restore the names, the
                // marks and the other instances exactly, and the last call leaves the instance
                // undone for the steps to come.
                if (!instance(row).undo()) continue;
                ASSERT_TRUE(instance(row).redo());
                ASSERT_EQ(show(), before);
                ASSERT_TRUE(instance(row).undo());
            } else if (choice == 2) {
                instance(row).redo();
            } else if (choice == 3) {
                ASSERT_TRUE(tx->commit_instance(row));
            } else if (choice == 4) {
                save();
                // Taken after the save, since saving clears marks of modification and the reopened
                // session has to match that.
                const std::string saved = show();
                if (pick(2)) continue;
                if (GetParam() == ANY_GENERATION) generation = 1 + pick(2);
                reopen();
                ASSERT_EQ(show(), saved);
            } else if (choice == 5 && pick(3) == 0) {
                instance(row).rename(("i" + std::to_string(++number)).c_str());
            } else if (choice == 6 && pick(3) == 0) {
                tx->remove_wendrak_instance(row);
                // Read between the removal and the creation, the count is the index that the new
                // instance gets at the end. The new instance receives a node like the first three.
                row = tx->get_num_instances();
                tx->create_wendrak_instance(nullptr);
                edit(row, [&] { append_node(); });
            } else if (choice == 7 && pick(3) == 0) {
                tx->set_gui_logging(pick(2));
                if (MVR_DATA_LOG* log = tx->create_new_log(row)) log->simulate_run();
            } else if (choice == 8 && pick(3) == 0) {
                // What this instance has been comes back, without history. The others go on.
                MVR_DATA_TRIGGER* data_trigger = trigger(row).get_data_trigger();
                MVR_DATA_LOG* log = data_trigger ? data_trigger->get_last_log() : nullptr;
                if (!log) continue;
                // Copied as strings, because activating the setup may change the objects that the
                // names are read from.
                const std::string names[] = {log->get_signal_set()->get_name(), data_trigger->get_name(),
                                             log->get_name()};
                ASSERT_TRUE(tx->set_active(row, names[0].c_str(), names[1].c_str(), names[2].c_str()));
                ASSERT_FALSE(instance(row).is_undo_available());
            } else {
                edit(row, [&] {
                    edit_at_random();
                    if (trigger(row).get_node_count() == 0) append_node();
                    trigger(row).set_trigger_position(static_cast<MVR_DATA_TRIGGER_POSITION>(
                        (trigger(row).get_trigger_position() + 1) % 3));
                });
                // The new position makes sure that there is one entry to undo. Taking it back has
                // to restore the text of the instances as it was before the edit, even if the edit
                // linked one to another.
                const std::string after = show();
                ASSERT_TRUE(instance(row).undo());
                ASSERT_EQ(show(), before);
                ASSERT_TRUE(instance(row).redo());
                ASSERT_EQ(show(), after);
            }
        }
    }
}

FOR_BOTH_GENERATIONS(EDITING);
FOR_BOTH_GENERATIONS(RANDOM_EDITING);
// A file may be worked on with the one and the other in turn.
INSTANTIATE_TEST_SUITE_P(InTurn, RANDOM_EDITING, testing::Values(ANY_GENERATION));

} // namespace
