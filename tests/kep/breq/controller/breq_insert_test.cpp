/*
 * Checks how names become rows of the node list: buses are spread into bits, typed names are
 * looked up in the design, and clocks and oversized buses are turned away. Tests that need more
 * names write them to crossing.names and compile before they insert. Results are read with rows(),
 * which puts the members of a group in brackets. A message that arises within an action appears
 * after its end, once events are processed. Questions and dialogs are answered by the tests, which
 * must prepare the answer before the call that asks.
 */
#include "compiled_design_test.h"

#include <controller/breq_messages.h>
#include <fstream>
#include <mvr_tx_trigger_in_out.h>
#include <QDialog>
#include <QTimer>
#include <QTreeView>
#include <yux_fux.h>

namespace {

// The names files written below hold the same value in hexadecimal, as 80000140.
constexpr unsigned TAPPED = 0x80000140;
constexpr unsigned POST_FIT = TAPPED | MIVQ_INSTANCE_NAME::POST_FITTING;

class INSERTION : public COMPILED_DESIGN_TEST {
protected:
    // A pair is the left and the right bound, and their order decides the order of the bits. If
    // the second pair is left out, it is 0 and 0 and adds no dimension.
    static MIVQ_INSTANCE_NAME bus(const QString& name, QPair<int, int> first, QPair<int, int> second = {}) {
        return {name, 1, TAPPED, first, second};
    }
    // insert_nodes has to return true even where no row comes of it, as for a bus that is too
    // wide, so callers compare the rows.
    std::string insert(const MIVQ_INSTANCE_NAME_LIST& names) {
        EXPECT_TRUE(manager.insert_nodes(names));
        QCoreApplication::processEvents(); // boxes follow the action
        return rows();
    }
    // Row 0 to the last row go in one action. EachPlaceReadsNamesAlike also calls this on an empty
    // list, where the range is 0 to -1, so delete_node has to accept that.
    void clear() {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.delete_node(0, manager.get_node_count() - 1);
    }
};

TEST_F(INSERTION, BusesKeepTheOrderOfTheirBounds) {
    clear();
    // With two pairs the second index runs faster: 1 to 0 and 2 to 1 give m[1][2], m[1][1],
    // m[0][2], m[0][1]. Two equal pairs count as one dimension. The path to the top entity is
    // dropped, but crossing_2 merely starts with the same letters and stays whole.
    const struct {
        MIVQ_INSTANCE_NAME name;
        const char* rows;
    } cases[] = {
        {bus("d", {2, 0}), "d(d[2] d[1] d[0])"},
        {bus("d", {0, 1}), "d(d[0] d[1])"},
        {bus("m", {1, 0}, {2, 1}), "m(m[1][2] m[1][1] m[0][2] m[0][1])"},
        {bus("m", {1, 0}, {1, 0}), "m(m[1] m[0])"},
        {{"|crossing|walk", 0, TAPPED}, "walk"},
        {{"crossing_2", 0, TAPPED}, "crossing_2"},
    };
    for (const auto& [name, expected] : cases) {
        EXPECT_EQ(insert({name}), expected);
        EXPECT_TRUE(window.is_modified);
        // The undo empties the list, so the next case starts without rows.
        manager.on_edit_undo();
        EXPECT_EQ(rows(), "");
    }
    EXPECT_EQ(insert({{"untappable", 3, TAPPED}}), "");
}

TEST_F(INSERTION, NamesMayBeginWithTheTopEntityOrTheRoot) {
    // The stream is a temporary that closes at the end of the statement, so the record is on disk
    // when compile runs.
    std::ofstream(path("crossing.names")) << "name\tdut\t100\tcrossing\n";
    compile();
    clear();
    for (const char* name : {"crossing|walk", "|crossing|light", "dut|go"})
        EXPECT_TRUE(manager.insert_named_nodes({name}));
    EXPECT_EQ(rows(), "walk light go");
}

// Whichever way it is added or grouped: all bits, the left bound first, which is the most significant.
TEST_F(INSERTION, ABusIsWhatTheDesignDeclares) {
    // Appending keeps the records that are there already. The stream has to be closed before
    // compile, or the last lines could still be in its buffer.
    std::ofstream names(path("crossing.names"), std::ios::app);
    const auto declare = [&](const char* name, int left, int right) {
        names << "name\tcrossing|" << name << "\t80000340\t\t\t\t\t" << left << '\t' << right << '\n';
    };
    declare("up", 0, 1);
    declare("down", 1, -1);
    declare("lost", 0, 2);
    declare("m", 0, 1);
    declare("m[0]", 0, 1);
    declare("m[1]", 0, 1);
    // lost[1] has no record of its own, yet lost is expected with three bits, since its declared
    // bounds are 0 and 2.
    for (const char* bit : {"up[0]", "up[1]", "down[1]", "down[0]", "down[-1]", "lost[0]", "lost[2]",
                            "m[0][0]", "m[0][1]", "m[1][0]", "m[1][1]"})
        names << "name\tcrossing|" << bit << "\t80000140\n";
    names.close();
    compile();
    // Starts as true, so a false result must have been written by the manager.
    const auto is_lsb_first = [&] {
        bool result = true;
        manager.get_node_lsb_to_msb(0, &result);
        return result;
    };
    const struct {
        const char* name;
        const char* rows;
    } cases[] = {
        {"up", "up(up[0] up[1])"},
        {"down", "down(down[1] down[0] down[-1])"},
        {"lost", "lost(lost[0] lost[1] lost[2])"},
        {"m", "m[0](m[0][0] m[0][1]) m[1](m[1][0] m[1][1])"},
    };
    for (const auto& [name, expected] : cases) {
        SCOPED_TRACE(name);
        clear();
        EXPECT_TRUE(manager.insert_named_nodes({name}));
        EXPECT_EQ(rows(), expected);
        EXPECT_FALSE(is_lsb_first());
        clear();
        // The bounds 5 and 0 fit none of the declarations. The declared ones win, so the rows
        // equal those of the typed name.
        EXPECT_EQ(insert({bus(name, {5, 0})}), expected);
        EXPECT_FALSE(is_lsb_first());

        const BREQ_ACTION_GUARD guard(&manager);
        const int count = manager.get_child_item_count(0, -1);
        manager.ungroup_node(0);
        manager.group_node(0, count - 1);
        EXPECT_FALSE(is_lsb_first());
        manager.ungroup_node(0);
        // Moving row i to the front, for i from 1 up, reverses the bits: down goes from 1 0 -1 to
        // 0 1 -1 and then to -1 0 1. A group made in that order counts as least significant bit
        // first. For m this handles its first group, m[0].
        for (int i = 1; i < count; ++i)
            manager.move_before_node(i, i, 0, false);
        manager.group_node(0, count - 1);
        EXPECT_TRUE(is_lsb_first());
    }
    clear();
    // A single bit does not stand in the way of its bus, so up[1] ends up in two rows. A second up
    // is refused and adds nothing.
    EXPECT_TRUE(manager.insert_named_nodes({"up[1]", "up"}));
    EXPECT_EQ(rows(), "up[1] up(up[0] up[1])");
    EXPECT_FALSE(manager.insert_named_nodes({"up"}));
    EXPECT_EQ(rows(), "up[1] up(up[0] up[1])");

    // A signal that the design knows as a bus or an array gives way to it. Only what has several rows can't
    // be renamed.
    clear();
    for (const char* name : {"down", "m[0]", "down[0]", "m"})
        EXPECT_TRUE(manager.insert_node(name, MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false));
    const BREQ_ACTION_GUARD guard(&manager);
    // The group holds down and m[0], which both give way below, so it vanishes with them. down[0]
    // is a bit and stays as row 0.
    manager.group_node(0, 1);
    EXPECT_TRUE(manager.insert_named_nodes({"down", "m"}));
    EXPECT_EQ(rows(), "down[0] down(down[1] down[0] down[-1]) m[0](m[0][0] m[0][1]) m[1](m[1][0] m[1][1])");
    // down[0] is in rows 0 and 3 and so keeps its name, while down[-1] is in row 4 alone.
    EXPECT_FALSE(manager.rename_node(0, "x"));
    EXPECT_TRUE(manager.rename_node(4, "x"));
}

TEST_F(INSERTION, AnInstanceHasALimit) {
    clear();
    MIVQ_INSTANCE_NAME_LIST names;
    for (int i = 0; i < 2040; ++i)
        names.append({QString("n%1").arg(i), 0, TAPPED});
    names.append({bus("b", {15, 0}), {"one_more", 0, TAPPED}});
    messages.take_ids();
    insert(names);
    // 2040 single names, 16 bits and the row of the bus itself make 2057. The name after them is
    // dropped with a message.
    EXPECT_EQ(manager.get_node_count(), 2040 + 16 + 1);
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_limit_passed.get_id()});

    clear();
    // 2048 to 0 is 2049 bits. The bounds of the second pair differ by 4294967295, more than an int
    // can hold, and this too must end in a message and not in rows.
    for (const QPair<int, int>& bounds : {QPair(2048, 0), QPair(INT_MIN, INT_MAX)})
        EXPECT_EQ(insert({bus("wide", bounds)}), "");
    EXPECT_EQ(messages.take_ids(),
              (std::vector{breq_msg_obreq_limit_passed.get_id(), breq_msg_obreq_limit_passed.get_id()}));
}

TEST_F(INSERTION, TypedNamesAreLookedUp) {
    clear();
    EXPECT_TRUE(manager.insert_node("light", MVR_MTYPE_CLASSIC_TAP));
    EXPECT_TRUE(manager.insert_node("walk", MVR_MTYPE_CLASSIC_TAP));
    EXPECT_FALSE(manager.insert_node("walk", MVR_MTYPE_CLASSIC_TAP));
    EXPECT_TRUE(manager.insert_node("unknown", MVR_MTYPE_CLASSIC_TAP));
    EXPECT_EQ(rows(), "light(light[2] light[1] light[0]) walk unknown");
    // light and its bits are rows 0 to 3, so walk is row 4 and unknown row 5. walk was typed
    // without a signal type and gets it from the design.
    EXPECT_EQ(manager.get_nodes(-1)->get_signal_type(4), MVR_STYPE_OUTPUT_PIN);
    manager.get_tx_session()->commit_session();
    // A true result does not mean that all nodes are valid, as row 5 is invalid right after it.
    EXPECT_TRUE(manager.check_node_validity(-1));
    EXPECT_TRUE(manager.is_node_invalid(5));
    EXPECT_FALSE(manager.is_node_invalid(4));
    window.tab = {BREQ_WINDOW::TAB_DATA};
    EXPECT_TRUE(manager.is_node_invalid(5));
}

// In whichever way a name is typed or pasted, each place has it as the design does.
TEST_F(INSERTION, EachPlaceReadsNamesAlike) {
    std::ofstream(path("crossing.names"), std::ios::app) << "name\tcrossing|u1\t100\tlamp\n"
                                                            "name\tcrossing|u1|on\t80000140\n";
    compile();
    using TEXT = QString;
    // The clock must stay the third entry, since the end of the test uses places[2].
    const struct {
        const char* place;
        std::function<void(const TEXT&)> set;
        std::function<TEXT()> get;
    } places[] = {
        {"new signal", [&](const TEXT& name) { manager.insert_named_nodes({name}); },
         [&] { return TEXT(manager.get_nodes(-1)->get_node_name(0)); }},
        {"signal", [&](const TEXT& name) { manager.rename_node(0, name); },
         [&] { return TEXT(manager.get_nodes(-1)->get_node_name(0)); }},
        {"clock", [&](const TEXT& name) { manager.set_clock(name); },
         [&] { return TEXT(manager.get_signal_nodes(-1)->get_clock_source()); }},
        {"storage port", [&](const TEXT& name) { manager.set_storage_qualifier_input_port(name); },
         [&] { return TEXT(manager.get_trigger_nodes(-1)->get_storage_qualifier_port()); }},
        {"trigger-in node", [&](const TEXT& name) { manager.set_trigger_in_node(name); },
         [&] { return TEXT(manager.get_trigger_in(-1)->get_node_name()); }},
        {"trigger-in pin", [&](const TEXT& name) { manager.set_trigger_in_pin(name); },
         [&] { return TEXT(manager.get_trigger_in(-1)->get_pin_name()); }},
    };
    // The short u1|on gets its full form from the two records added above, which name lamp for u1.
    // Blanks and a line break around a name are cut off.
    const std::pair<const char*, const char*> names[] = {
        {"request ", "request"},
        {"crossing|walk", "walk"},
        {"|crossing|request", "request"},
        {"crossing|lamp:u1|on", "lamp:u1|on"},
        {"crossing|next", "next"},
        {"u1|on", "lamp:u1|on"},
        {" crossing|count[0]\n", "count[0]"},
    };
    for (const auto& [place, set, get] : places) {
        // Each place starts with an empty list and with clk as the clock, whatever the place
        // before has set. Renaming needs a row to work on, which light[0] supplies.
        clear();
        manager.set_clock("clk");
        if (place == std::string("signal")) manager.insert_named_nodes({"light[0]"});
        for (const auto& [typed, expected] : names) {
            // request comes twice among the names. Without this the second one would be refused as
            // a repeat, and row 0 would still be the first name inserted.
            if (place == std::string("new signal")) clear();
            {
                const BREQ_ACTION_GUARD guard(&manager);
                set(typed);
            }
            EXPECT_EQ(get(), expected) << place << ": " << typed;
        }
    }
    EXPECT_FALSE(manager.insert_named_nodes({"crossing"})); // the design itself

    std::filesystem::remove(path("db/crossing.names")); // as before the first compilation
    manager.set_clock("crossing|next ");
    EXPECT_EQ(places[2].get(), "next");
}

TEST_F(INSERTION, UndoneNamesAreLookedUpToo) {
    constexpr int WALK = 5;
    // The renaming and the clock are two undo steps, taken back in reverse order. No
    // check_node_validity is called in between, so undo and redo have to renew the validity
    // themselves.
    manager.begin_action();
    manager.rename_node(WALK, "unknown");
    manager.end_action();
    manager.set_clock("missing");
    EXPECT_TRUE(manager.is_node_invalid(WALK) && manager.is_clock_invalid());
    manager.on_edit_undo();
    EXPECT_FALSE(manager.is_clock_invalid());
    manager.on_edit_undo();
    EXPECT_FALSE(manager.is_node_invalid(WALK));
    manager.on_edit_redo();
    EXPECT_TRUE(manager.is_node_invalid(WALK));
}

TEST_F(INSERTION, AClockIsNoSignal) {
    messages.take_ids();
    const std::string before = rows();
    manager.begin_action();
    // The refusal is known at once, but its message waits until the action has ended and events
    // are processed. Neither this nor the refused renaming may touch the rows or the modified
    // mark.
    EXPECT_FALSE(manager.insert_node("clk", MVR_MTYPE_CLASSIC_TAP));
    EXPECT_TRUE(messages.take_ids().empty()); // no box within an action
    manager.end_action();
    QCoreApplication::processEvents();
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_clk_conflict.get_id()});
    QString clock;
    manager.get_clock(&clock, -1);
    EXPECT_EQ(clock, "clk");
    EXPECT_FALSE(manager.rename_node(0, "clk"));
    EXPECT_EQ(rows(), before);
    EXPECT_FALSE(window.is_modified);
}

TEST_F(INSERTION, StatesBecomeAGroupInTheListOfEachTab) {
    open_demo_in_gen1();
    clear();
    // The result is the row of the new group. The first group takes rows 0 to 2, so the second one
    // starts at 3 and gets a number after its name.
    EXPECT_EQ(manager.insert_nodes("fsm", {"fsm.a", "fsm.b"}, MVR_MTYPE_CLASSIC_TAP, true), 0);
    EXPECT_EQ(manager.insert_nodes("fsm", {"fsm.a", "fsm.b"}, MVR_MTYPE_CLASSIC_TAP, true), 3);
    const std::string expected = "fsm(fsm.a fsm.b) fsm (1)(fsm.a fsm.b)";
    EXPECT_EQ(rows(), expected);
    window.tab = {BREQ_WINDOW::TAB_DATA};
    EXPECT_EQ(rows(), expected);
    // The table is made while the data tab is shown and read in the setup tab, where the group has
    // the same row.
    manager.create_mnemonic_table(3, "States", {"a"}, {"10"});
    window.tab = {BREQ_WINDOW::TAB_SETUP};
    QString table;
    EXPECT_TRUE(manager.get_node_mnemonics_table_name(3, &table));
    EXPECT_EQ(table, "States"); // both groups show the states
}

TEST_F(INSERTION, StatesBecomeAGroup) {
    clear();
    EXPECT_EQ(manager.insert_nodes("fsm", {"fsm.a", "fsm.b"}, MVR_MTYPE_CLASSIC_TAP, true), 0);
    EXPECT_EQ(manager.insert_nodes("fsm", {"fsm.a", "fsm.b"}, MVR_MTYPE_CLASSIC_TAP, true), 3);
    EXPECT_EQ(rows(), "fsm(fsm.a fsm.b) fsm (1)(fsm.a fsm.b)");
    bool lsb_to_msb = false;
    manager.get_node_lsb_to_msb(3, &lsb_to_msb);
    EXPECT_TRUE(lsb_to_msb);
    // An empty list makes neither a group nor an undo step: the undo that follows takes back the
    // second fsm.
    EXPECT_EQ(manager.insert_nodes("none", {}, MVR_MTYPE_CLASSIC_TAP, true), -1);
    manager.on_edit_undo();
    EXPECT_EQ(rows(), "fsm(fsm.a fsm.b)");
}

TEST_F(INSERTION, PostFittingNodesMayNotBeTappable) {
    MIVQ_INSTANCE_NAME_LIST names;
    for (int i = 0; i < 150; ++i)
        names.append({QString("n%1").arg(i), 0, POST_FIT});
    messages.take_ids();
    insert(names);
    EXPECT_EQ(messages.take_ids(),
              (std::vector{breq_msg_obreq_invalid_post_fitting_node_assignments.get_id(),
                           breq_msg_wbreq_invalid_wendrak_node_assignment_list.get_id()}));
    // 100 nodes are listed, n0 to n99, and "etc." stands for the other 50. With a line break
    // before each of these entries that makes 101.
    EXPECT_EQ(std::ranges::count(messages.text, '\n'), 101);
    EXPECT_TRUE(messages.text.ends_with("Post-fitting node \"n99\"\nNode \"etc.\"")) << messages.text;
}

TEST_F(INSERTION, PartitionsFollowTheirNodes) {
    const auto get_type = [] {
        return FUX_PARTITION_MANAGER::get_instance()->get_partition_by_short_hpath("|")->get_netlist_type();
    };
    std::ofstream(path("crossing.parts")) << "mode 2\n0 2 8 |\n";
    ASSERT_TRUE(manager.is_incremental_compile());
    clear();
    messages.take_ids();
    // With No as the answer, the top partition keeps its post-fit netlist.
    messages.answers[breq_msg_ynbreq_pre_synthesis_invalid_top_partition_assignment.get_id()] =
        MSG_PROMPT::MSG_VALUE_NO;
    insert({{"walk", 0, TAPPED}, {"request", 0, TAPPED}});
    EXPECT_EQ(messages.take_ids(),
              (std::vector{breq_msg_ynbreq_pre_synthesis_invalid_top_partition_assignment.get_id(),
                           breq_msg_wbreq_pre_synthesis_invalid_partition_list.get_id()}));
    EXPECT_EQ(get_type(), FUX_NETLIST_POST_FIT);
    insert({{"count[0]", 0, TAPPED}}); // is not asked about again
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_wbreq_pre_synthesis_invalid_partition_list.get_id()});

    // A new manager asks again, so the No held for the first one. With no answer prepared, the
    // partition changes to its source file.
    BREQ_TX_MANAGER other(&window);
    ASSERT_TRUE(other.open_document(path("other.wdk").c_str(), nullptr, nullptr));
    messages.answers.clear();
    messages.take_ids();
    EXPECT_TRUE(other.insert_nodes({{"walk", 0, TAPPED}, {"request", 0, TAPPED}}));
    EXPECT_EQ(messages.take_ids(),
              (std::vector{breq_msg_ynbreq_pre_synthesis_invalid_top_partition_assignment.get_id(),
                           breq_msg_ibreq_pre_synthesis_valid_partition_list.get_id()}));
    EXPECT_EQ(std::ranges::count(messages.text, '\n'), 2);
    EXPECT_EQ(get_type(), FUX_NETLIST_SOURCE_FILE);
}

TEST_F(INSERTION, TheNodeFinderPicksNodes) {
    clear();
    // The dialog is modal and holds up the call that opens it, so the choice is queued first and
    // runs in the dialog's event loop. The name is captured by copy because pick has returned by
    // then.
    const auto pick = [](const QString& name) {
        QTimer::singleShot(0, [name] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            ASSERT_TRUE(dialog);
            EXPECT_EQ(dialog->windowTitle(), "Wendrak II: pre-synthesis");
            auto* view = dialog->findChild<QTreeView*>();
            for (const QModelIndex& row :
                 view->model()->match(view->model()->index(0, 0), Qt::DisplayRole, name, 1, Qt::MatchExactly))
                view->setCurrentIndex(row);
            dialog->accept();
        });
    };
    pick("light");
    take_hints();
    messages.take_ids();
    manager.on_node_insert();
    EXPECT_TRUE(messages.take_ids().empty()); // the next compilation can tap them
    EXPECT_EQ(rows(), "light(light[2] light[1] light[0])");
    EXPECT_EQ(take_hints(),
              (std::vector<unsigned>{BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT, BREQ_HINT_ACTION_ENDED,
                                     BREQ_HINT_REFRESH | BREQ_HINT_CONFIG | BREQ_HINT_HIERARCHY |
                                         BREQ_HINT_TRIGGER}));
    pick("walk");
    manager.browse_clock();
    QString clock;
    manager.get_clock(&clock, -1);
    EXPECT_EQ(clock, "walk");
    messages.take_ids();
    // light is a bus of three bits, which can't be a clock, so the choice ends in a message.
    pick("light");
    manager.browse_clock();
    EXPECT_EQ(messages.take_ids(), std::vector{breq_msg_obreq_no_bus_node_allowed.get_id()});
}

TEST_F(INSERTION, ConditionsHideNodesOfNoUse) {
    // One character for each row, after a first one for -1. The demo has six rows, hence seven
    // characters.
    const auto hidden = [&] {
        std::string text;
        for (int node = -1; node < manager.get_node_count(); ++node)
            text += manager.is_node_hidden_in_advanced_mode(node) ? 'h' : '.';
        return text;
    };
    EXPECT_EQ(hidden(), ".......");
    const BREQ_ACTION_GUARD guard(&manager);
    manager.set_node_capture_type(0, MVR_WTYPE_DATA); // request
    // These are the bits of light. Its group in row 1 is hidden with them, although it was not set
    // itself.
    for (const int node : {2, 3, 4})
        manager.set_node_capture_type(node, MVR_WTYPE_DATA);
    EXPECT_EQ(hidden(), ".hhhhh.");
    // walk was the last row in sight, and -1 is hidden along with it. Once the list is empty, -1
    // is shown again.
    manager.set_node_capture_type(5, MVR_WTYPE_DATA);
    EXPECT_EQ(hidden(), "hhhhhhh");
    manager.delete_node(0, 5);
    EXPECT_EQ(hidden(), ".");
}

} // namespace
