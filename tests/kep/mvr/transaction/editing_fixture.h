/*
 * Lets editor tests fill an instance, save and reopen it, and turn what the editors show into
 * text. build() makes rows from a short text with add() and the grouping calls, then demands that
 * rows() gives the same text back, so a test starts from a confirmed state. describe() puts the
 * visible state of both tabs into one string; comparing two of them shows whether an undo or a
 * reopening restored everything in it. Suites derive from the fixture and are instantiated with
 * the macro at the end.
 */
#pragma once

#include "tx_session_fixture.h"

#include <functional>
#include <string>
#include <vector>

// Builds node lists, and tells all that an instance shows. The tests run for both generations of the editors.
// In the first one
// - each tab has rows of its own, and none that are marked as for one tab alone;
// - the data tab deletes a row while its signal has another one, and says whether it has renamed a signal;
// - a group is made of signals that stand alone;
// - no level becomes a basic-OR level;
// - a new signal takes no part in transitional storage.
class EDITING : public TX_SESSION_FIXTURE, public testing::WithParamInterface<int> {
protected:
    // The test parameter becomes the generation, so a suite needs instantiation with values, as
    // FOR_BOTH_GENERATIONS does.
    EDITING()
        : TX_SESSION_FIXTURE(GetParam()) {}
    bool is_gen1() const { return generation == 1; }

    // A successful save must also clear the modified state, which tests of later changes rely on.
    void save() {
        EXPECT_TRUE(tx->save_session(path.c_str()));
        EXPECT_FALSE(tx->is_modified());
    }
    // Does not save: what should survive has to be saved by the caller first. Opening alone must
    // not count as a modification.
    void reopen() {
        close();
        open();
        EXPECT_FALSE(tx->is_modified());
    }

    void add(const std::vector<std::string>& names, MVR_DATA_WIRE_TAP_MODE mode = MVR_MTYPE_CLASSIC_TAP) {
        // All names go into one edit() call, so they form one step of editing.
        edit([&] {
            for (const std::string& name : names)
                EXPECT_TRUE(trigger().append_node(name.c_str(), MVR_STYPE_REGISTER, mode, false)) << name;
        });
    }
    // From a text as rows() gives it. Both tabs show it: groups are linked where each tab has its own.
    void build(const std::string& wanted) {
        // With "a g(b c) d", the words are "a", "g(b", "c)" and "d". The second opens group g at
        // row 1, the third adds row 2 and closes the group over rows 1 to 2. No blank may follow
        // the parenthesis, as the word would then be empty.
        std::istringstream words(wanted);
        std::string group;
        int first = -1;
        for (std::string word; words >> word;) {
            if (const std::size_t open = word.find('('); open != std::string::npos) {
                group = word.substr(0, open);
                word.erase(0, open + 1);
                // The row that the first member is about to get, so this has to be read before
                // add().
                first = trigger().get_node_count();
            }
            const bool is_last = word.back() == ')';
            if (is_last) word.pop_back();
            add({word});
            if (!is_last) continue;
            edit([&] {
                // The last member has been added by now, so the group ends at the last row. It
                // then stands at row first itself, where it is named and linked.
                trigger().group_node(first, trigger().get_node_count() - 1, nullptr);
                trigger().set_group_node_name(first, group.c_str());
                EXPECT_TRUE(trigger().link_group_node(first, MVR_LINK_ALL));
            });
        }
        ASSERT_EQ(rows(), wanted);
    }
    int row_of(const std::string& name) { return row_of(trigger(), name); }
    // Gives the first row with this name, or -1 if there is none.
    static int row_of(MVR_TX_SIGNAL_NODES& nodes, const std::string& name) {
        for (int row = 0; row < nodes.get_node_count(); ++row)
            if (name == text(nodes.get_node_name(row))) return row;
        return -1;
    }

    static bool is_group(MVR_TX_SIGNAL_NODES& nodes, int row) {
        // A group shows as collapsed or expanded, and both have to count.
        const MVR_DATA_NODE_DISPLAY_TYPE type = nodes.get_node_display_type(row);
        return type == MVR_DTYPE_COLLAPSE_GROUP_NODE || type == MVR_DTYPE_EXPAND_GROUP_NODE;
    }

    using TX_SESSION_FIXTURE::rows;
    std::string rows() { return rows(trigger()); }

    // Everything that an instance shows.
    std::string describe(int row = 0) {
        // Fields are written with few separators, since the text is made for comparing and not for
        // parsing. The calls must stay in a fixed order, and a new field belongs here if tests
        // should notice its change.
        std::ostringstream out;
        // Both casts are needed, because the elements of the list must have one type for the loop.
        for (MVR_TX_SIGNAL_NODES* nodes : {static_cast<MVR_TX_SIGNAL_NODES*>(&trigger(row)),
                                           static_cast<MVR_TX_SIGNAL_NODES*>(&signal_set(row))}) {
            out << rows(*nodes) << '\n';
            for (int i = 0; i < nodes->get_node_count(); ++i) {
                out << text(nodes->get_node_alias(i)) << nodes->get_signal_type(i);
                if (!is_group(*nodes, i)) // the members tell
                    out << nodes->get_capture_type(i) << nodes->is_storage_qualifier_type(i)
                        << nodes->get_tap_mode(i);
                out << nodes->get_node_group_display_type(i) << text(nodes->get_node_mnemonics_table_name(i))
                    << nodes->is_node_lsb_to_msb(i) << nodes->is_node_signal_inverted(i) << ' ';
            }
            out << '\n';
        }
        MVR_TX_SIGNAL_SET& set = signal_set(row);
        out << text(set.get_clock_source()) << ' ' << set.get_sample_depth() << ' '
            << set.get_orbesk_ram_type() << ' ' << set.is_trigger_in_enabled()
            << text(set.get_trigger_in_source()) << ' ' << set.is_trigger_out_enabled()
            << text(set.get_trigger_out_source()) << '\n';
        MVR_TX_TRIGGER& shown = trigger(row);
        MVR_TX_TRIGGER_IN_INTERFACE& in = *shown.get_trigger_in();
        MVR_TX_TRIGGER_OUT_INTERFACE& trigger_out = *shown.get_trigger_out();
        out << in.get_source_selected() << in.get_pin_name() << ' ' << in.get_node_name() << ' '
            << in.get_instance_name() << ' ' << trigger_out.get_pin_name() << ' '
            << trigger_out.get_instance_tooltip();
        for (int type = 0; type < MVR_TRIG_IO_TYPE_INVALID; ++type)
            out << trigger_out.is_source_selected(static_cast<MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE>(type));
        out << '\n' << text(shown.get_storage_qualifier_port());
        for (int i = 0; i < shown.get_flow_control_counter_count(); ++i)
            out << ' ' << shown.get_flow_control_counter_at(i, nullptr, nullptr);
        for (int i = 0; i < shown.get_flow_control_flag_count(); ++i)
            out << ' ' << shown.get_flow_control_flag_at(i, nullptr);
        out << '\n';
        out << shown.get_storage_qualifier_mode() << shown.is_storage_qualifier_gap_record()
            << shown.is_in_state_machine_flow_control_mode() << shown.is_power_up_trigger_mode()
            << shown.is_attribute_mem_mode() << ' ' << shown.get_trigger_level() << '\n';
        // The same getters answer for the view that is set, so each view is written in turn.
        for (const bool power_up : {false, true}) {
            shown.set_power_up_trigger_view(power_up);
            out << shown.get_trigger_position() << shown.get_trigger_type() << shown.get_segment_size() << ' '
                << shown.is_storage_qualifier_disabled() << shown.get_trigger_in_condition()
                << shown.get_trigger_out_condition() << ' ';
            for (int level = 0; level < shown.get_trigger_level(); ++level) {
                out << shown.get_trigger_level_name(level) << shown.get_trigger_level_type(level)
                    << shown.is_trigger_level_enabled(level) << ':';
                for (int i = 0; i < shown.get_node_count(); ++i)
                    out << shown.get_trigger_condition(i, level);
                out << ' ';
            }
            // The storage qualifier has three levels here, whatever the number of trigger levels.
            for (int level = 0; level < 3; ++level) {
                out << shown.get_storage_qualifier_level_type(level) << ':';
                for (int i = 0; i < shown.get_node_count(); ++i)
                    out << shown.get_storage_qualifier_condition(i, level);
                out << ' ';
            }
            out << '\n';
        }
        // The view is part of the editor's state, so the normal one is set again at the end, even
        // if the power-up view was shown before the call.
        shown.set_power_up_trigger_view(false);
        return out.str();
    }
};

// Makes the tests of a suite run as instances named 1 and 2. Use it once per suite, after the
// class and in the same namespace.
#define FOR_BOTH_GENERATIONS(SUITE)                                                                          \
    INSTANTIATE_TEST_SUITE_P(Generation, SUITE, testing::Values(1, 2), testing::PrintToStringParamName())
