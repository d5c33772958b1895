/*
 * Checks the undo manager together with the change status that it keeps in step. The fixture tests
 * edit one attribute of a single node: an action is opened, the change is recorded as a step, a
 * flag is raised and the action is closed, and the value and the flags are then compared after
 * undo and redo. The movement tests do the same with node movements and compare whole trees as
 * text. The last tests cover the name set, whose changes become steps too, and the predicates
 * derived from the flags.
 */
#include "transaction/mvr_tx_undo_manager.h"

#include "transaction/mvr_tx_generic_node_attrib_decorator.h"
#include "transaction/mvr_tx_undo_actions.h"
#include "tree_text.h"

#include <gtest/gtest.h>
#include <random>
#include <stdexcept>
#include <zyl_msg.h>

namespace {

class UNDO_MANAGER : public testing::Test {
protected:
    // Sets an attribute of a node in an action of its own, which raises a flag.
    void edit(const char* value, int flag) {
        // The flag is raised while the action is open, so it belongs to the same action as the
        // value and one undo takes back both.
        undo.begin_action();
        set(value);
        status.raise(flag);
        undo.end_action();
    }
    // Needs an open action, because the decorator records the change as a step in the undo
    // manager, which otherwise reports an internal error.
    void set(const char* value) {
        MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR(tree["a"], &undo).set_value("radix", value);
    }
    std::string value() { return tree["a"]->get_attributes()->get_value("radix"); }

    // The raised flags, in order.
    std::vector<int> flags() const {
        std::vector<int> raised;
        for (int flag = 0; flag < MVR_TX_CHANGE_FLAG_COUNT; ++flag)
            if (status.is_raised(flag)) raised.push_back(flag);
        return raised;
    }

    TREE tree{"a"};
    MVR_TX_CHANGE_STATUS status;
    MVR_TX_UNDO_MANAGER undo{&status, nullptr};
};

using FLAGS = std::vector<int>;

TEST_F(UNDO_MANAGER, undo_and_redo_restore_values_and_flags) {
    edit("bin", 12);
    edit("oct", 7);
    EXPECT_EQ(flags(), (FLAGS{7, 12}));

    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(value(), "bin");
    EXPECT_EQ(flags(), (FLAGS{12}));
    EXPECT_TRUE(undo.undo());
    EXPECT_EQ(value(), "hex");
    EXPECT_EQ(flags(), FLAGS{});
    EXPECT_FALSE(undo.undo());

    EXPECT_TRUE(undo.redo());
    EXPECT_TRUE(undo.redo());
    EXPECT_FALSE(undo.redo());
    EXPECT_EQ(value(), "oct");
    EXPECT_EQ(flags(), (FLAGS{7, 12}));
}

// After a commit the flags tell how the current state differs from the committed one, so undo
// raises them and redo clears them again.
TEST_F(UNDO_MANAGER, leaving_the_committed_state_raises_the_flags_of_the_replayed_actions) {
    edit("bin", 12);
    edit("oct", 7);
    undo.mark_committed();
    EXPECT_EQ(flags(), FLAGS{});

    undo.undo();
    EXPECT_EQ(flags(), (FLAGS{7})) << "the committed value is another one";
    undo.undo();
    EXPECT_EQ(flags(), (FLAGS{7, 12}));
    undo.redo();
    undo.redo();
    EXPECT_EQ(flags(), FLAGS{}) << "the committed state is back";

    // A new edit after an undo cuts the way back to the committed state.
    undo.undo();
    // At this point the value is bin and flag 7 is raised. The edit drops the redo of oct, so the
    // following undo clears 12 but must keep 7.
    edit("ascii", 12);
    undo.undo();
    EXPECT_EQ(flags(), (FLAGS{7}));
}

TEST_F(UNDO_MANAGER, flags_of_edits_without_steps_survive_undo) {
    edit("bin", 11);
    undo.begin_action();
    status.raise(10);
    // Without a step there is nothing to undo, so the next undo reaches the bin edit and clears
    // its 11, while 10 stays.
    EXPECT_FALSE(undo.end_action());
    undo.undo();
    EXPECT_EQ(flags(), (FLAGS{10}));

    // The same in one action with a step.
    undo.begin_action();
    set("bin");
    status.raise(11);
    status.raise_lasting(8);
    undo.end_action();
    undo.undo();
    EXPECT_EQ(flags(), (FLAGS{8, 10}));
}

TEST_F(UNDO_MANAGER, a_commit_within_an_action_leaves_a_change_on_either_side) {
    undo.begin_action();
    set("bin");
    status.raise(7);
    // Splits the open action: 7 is cleared here and 12 is raised later. Undo takes back both
    // values at once and ends before the commit, so 7 is raised again and 12 stays.
    undo.mark_committed();
    set("oct");
    status.raise(12);
    undo.end_action();
    EXPECT_EQ(flags(), (FLAGS{12}));
    undo.undo();
    EXPECT_EQ(flags(), (FLAGS{7, 12}));
}

TEST_F(UNDO_MANAGER, the_limit_drops_the_oldest_action_and_keeps_its_flags) {
    // With room for two actions the edit to bin falls out, so the third undo fails and the value
    // stays at bin. Flag 5 remains, as its change can no longer be undone.
    undo.set_max_undo_steps(2);
    edit("bin", 5);
    edit("oct", 7);
    edit("ascii", 12);
    EXPECT_TRUE(undo.undo());
    EXPECT_TRUE(undo.undo());
    EXPECT_FALSE(undo.undo());
    EXPECT_EQ(value(), "bin");
    EXPECT_EQ(flags(), (FLAGS{5}));
}

TEST_F(UNDO_MANAGER, a_new_action_drops_what_was_undone) {
    edit("bin", 12);
    edit("oct", 12);
    undo.undo();
    undo.undo();
    edit("ascii", 12);
    EXPECT_FALSE(undo.is_redo_available());
    undo.undo();
    EXPECT_EQ(value(), "hex");
}

class COUNTER : public MVR_TX_OBSERVER_INTERFACE {
public:
    void notify() override { ++count; }
    int count = 0;
};

TEST_F(UNDO_MANAGER, observers_run_after_the_rows_are_rebuilt) {
    COUNTER observer;
    std::string order;
    undo.add_observer(&observer);
    // Records the notification count and the value at each rebuild. The two end_action calls bring
    // the count to 2 without a rebuild. Undo rebuilds at hex while the count is still 2 and then
    // notifies, and redo does the same at bin with 3. The second redo has nothing to repeat, so
    // the count ends at 4.
    undo.set_rebuild_rows([&] { order += std::to_string(observer.count) + value() + ' '; });
    undo.begin_action();
    EXPECT_FALSE(undo.end_action());
    edit("bin", 12);
    undo.undo();
    undo.redo();
    undo.redo();
    EXPECT_EQ(order, "2hex 3bin ");
    EXPECT_EQ(observer.count, 4);
}

TEST_F(UNDO_MANAGER, misuse_is_an_internal_error) {
    static std::string error;
    // Throwing makes the reported error leave the manager's call, where EXPECT_THROW catches it.
    // The former handler is put back at the end so that later tests do not run with this one.
    const auto former = msg_set_internal_error_handler([](const char* text, const char*, const char*, int) {
        error = text;
        throw std::runtime_error(text);
    });
    EXPECT_THROW(undo.end_action(), std::runtime_error);
    EXPECT_EQ(error, "Action has not been started in undo manager");
    EXPECT_THROW(set("bin"), std::runtime_error);
    undo.begin_action();
    EXPECT_THROW(undo.begin_action(), std::runtime_error);
    EXPECT_EQ(error, "Previous action has not been terminated in undo manager");
    msg_set_internal_error_handler(former);
}

// Any mix of movements can be taken back and repeated, with the first node of the list always known.
TEST(MOVEMENTS, undo_and_redo_pass_through_the_same_trees) {
    std::mt19937 random(1);
    for (int round = 0; round < 300; ++round) {
        TREE tree("a b(c d) e f(g)");
        tree.add_node("h");
        MVR_TX_CHANGE_STATUS status;
        MVR_TX_UNDO_MANAGER undo(&status, nullptr);
        std::vector<std::string> states{tree.text()};
        const auto pick = [&] { return tree.nodes()[random() % tree.nodes().size()]; };
        for (int step = 0; step < 6; ++step) {
            undo.begin_action();
            for (int i = 0; i < 2; ++i) {
                auto* source = pick();
                auto* target = pick();
                // The first node of the list has neither a parent nor a previous sibling, just
                // like a node outside the tree, so it is recognised by the front.
                const bool is_in_tree =
                    target->get_parent() || target->get_prev_sibling() || target == tree.front()->get_front();
                if (target == source || target->get_parent() == source || !is_in_tree) continue;
                switch (random() % 4) {
                case 0:
                    undo.perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_BEFORE>(tree.front(), target, source);
                    break;
                case 1:
                    undo.perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_AFTER>(tree.front(), target, source);
                    break;
                case 2:
                    undo.perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_REMOVE>(tree.front(), source);
                    break;
                case 3:
                    if (!target->get_parent() && !source->has_child())
                        undo.perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_APPEND_CHILD>(tree.front(), target,
                                                                                   source);
                    break;
                }
                auto* front = tree.front()->get_front();
                ASSERT_TRUE(!front || (!front->get_prev_sibling() && !front->get_parent()));
            }
            // Actions in which each movement was skipped have no steps and cannot be undone, so
            // they must not add a state.
            if (undo.end_action()) states.push_back(tree.text());
        }
        // The first pass compares with the state before the last action: four states give i = 2,
        // 1, 0, and a single state gives no pass.
        for (std::size_t i = states.size() - 1; i-- > 0;) {
            ASSERT_TRUE(undo.undo());
            ASSERT_EQ(tree.text(), states[i]);
        }
        for (std::size_t i = 1; i < states.size(); ++i) {
            ASSERT_TRUE(undo.redo());
            ASSERT_EQ(tree.text(), states[i]);
        }
    }
}

TEST(MOVEMENTS, the_first_node_of_an_empty_list) {
    TREE tree("");
    MVR_TX_CHANGE_STATUS status;
    MVR_TX_UNDO_MANAGER undo(&status, nullptr);
    undo.begin_action();
    // With no target the node becomes the first of the list, so undo has to set the front back to
    // null.
    undo.perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_AFTER>(tree.front(), nullptr, tree.add_node("a"));
    undo.end_action();
    EXPECT_EQ(tree.text(), "a");
    undo.undo();
    EXPECT_EQ(tree.front()->get_front(), nullptr);
    undo.redo();
    EXPECT_EQ(tree.text(), "a");
}

TEST(NAME_SET, changes_are_steps_once_an_undo_manager_is_set) {
    MVR_TX_CHANGE_STATUS status;
    MVR_TX_UNDO_MANAGER undo(&status, nullptr);
    MVR_TX_TRIGGER_GEN2_NODE_NAME_SET names;
    EXPECT_TRUE(names.insert("loaded", 2));
    names.set_undo_manager(&undo);
    undo.begin_action();
    // A known name is refused, and the count of 2 found after the undo shows that the 0 was not
    // taken over.
    EXPECT_FALSE(names.insert("loaded", 0));
    names.erase("loaded");
    names.erase("unknown");
    names.insert("new", 0);
    undo.end_action();
    undo.undo();
    EXPECT_EQ(names.find("new"), nullptr);
    ASSERT_NE(names.find("loaded"), nullptr);
    EXPECT_EQ(names.find("loaded")->count, 2);
    undo.redo();
    EXPECT_NE(names.find("new"), nullptr);
    EXPECT_EQ(names.find("loaded"), nullptr);
    EXPECT_EQ(names.size(), 1u);
}

TEST(CHANGE_STATUS, predicates) {
    struct CASE {
        FLAGS flags;
        bool signal_set, trigger, full, incremental;
    };
    // The columns after the flags follow the order of the fields above. Flags 2 and 4 each give an
    // incremental compilation, but 5 added to 2 turns it into a full one. Flags 9 and 12 count as
    // modifications although all four columns are false.
    const CASE cases[] = {
        {{}, false, false, false, false},   {{0}, false, false, true, false},
        {{2}, true, false, false, true},    {{4}, true, false, false, true},
        {{2, 5}, true, false, true, false}, {{7}, false, true, false, false},
        {{8}, false, true, true, false},    {{9}, false, false, false, false},
        {{10}, false, true, true, false},   {{11}, false, true, false, false},
        {{12}, false, false, false, false},
    };
    for (const CASE& c : cases) {
        MVR_TX_CHANGE_STATUS status;
        for (const int flag : c.flags)
            status.raise(flag);
        SCOPED_TRACE(testing::PrintToString(c.flags));
        EXPECT_EQ(status.is_modified(), !c.flags.empty());
        EXPECT_EQ(status.is_signal_set_changed(), c.signal_set);
        EXPECT_EQ(status.is_trigger_changed(), c.trigger);
        EXPECT_EQ(status.is_full_compilation(), c.full);
        EXPECT_EQ(status.is_trevalin_compilation(), c.incremental);
    }
}

} // namespace
