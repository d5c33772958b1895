// Every setter, one by one: what it changes can be taken back and repeated, is in the file after a save, and
// asks for no more than it must.

#include "editing_fixture.h"

#include <set>

namespace {

// What an instance reports after an edit.
constexpr const char* DISPLAY = "modified";
// status() builds these texts, and check() compares them whole. A change to the wording, the
// commas or the order of the parts there has to be made here too.
constexpr const char* NODES = "modified, signal set, full";
constexpr const char* NODES_ROUTED = "modified, signal set, incremental";
constexpr const char* SIGNAL_SET = "modified, signal set, full";
constexpr const char* TRIGGER = "modified, trigger";
constexpr const char* TRIGGER_FULL = "modified, trigger, full";

// One row of a test table. The change runs inside edit() and may call several setters, which then
// have to come back with one undo. The text from read must differ before and after the change, so
// the new value has to differ from what the constructor set up. Both functions run many times, on
// sessions opened after the table was made.
struct SETTER {
    const char* name;
    std::function<void()> change;
    std::function<std::string()> read;
    const char* status;
    // False skips just the last comparison, the one after reopen(). The value still has to survive
    // undo, redo and the save itself.
    bool is_saved = true; // reserved nodes only with incremental routing
};

// Builds one session with something to change for each row and keeps its file as a base. check()
// puts that file back before each row, so the rows do not see each other's edits and can stand in
// any order.
class SETTERS : public EDITING {
protected:
    SETTERS() {
        // Together with the probe-only node added next, the rows are a 0, g 1, b 2, c 3, d 4 and p
        // 5. The tables address nodes by these numbers, so a node put in between shifts them all.
        build("a g(b c) d");
        add({"p"}, MVR_MTYPE_PROBEONLY_TAP);
        edit([&] {
            // Some rows address level 1, the second one, and "fewer levels" goes from two to one.
            trigger().set_trigger_level(2);
            // check_power_up() needs a power-up trigger to show, and the row "power-up mode" needs
            // a mode it can switch off.
            trigger().set_power_up_trigger_mode(true);
            trigger().set_state_machine_flow_control(true);
            trigger().set_flow_control_counter_count(1);
            trigger().set_flow_control_flag_count(1);
            set_program("trigger;");
            // Off again, so that the row "flow control" has something to switch on. The
            // FlowControl rows therefore edit the program, counters and flags while the mode is
            // off.
            trigger().set_state_machine_flow_control(false);
        });
        save();
        // Without an option, this copy fails if the target exists, so the folder has to be a fresh
        // one for each test.
        std::filesystem::copy(path, base);
    }

    // The text sits in an attribute of the tree object, so no setter of the trigger sees it
    // change. Writing it within edit_flow_control() is what makes it a step that undo can take
    // back.
    void set_program(const char* text) {
        const auto change = [&] {
            trigger().get_state_machine_flow_control()->read_attribute("state_machine_flow_expression", text);
        };
        trigger().edit_flow_control(change, 0);
    }
    std::string get_program() {
        // The cast is not checked at run time. It relies on the session holding a TEST_TREE_OBJECT
        // here.
        return static_cast<TEST_TREE_OBJECT*>(trigger().get_state_machine_flow_control())
            ->attributes["state_machine_flow_expression"];
    }

    // An instance with nothing to save gives an empty text. A flag that is set without
    // is_modified() leaves a leading comma, which matches none of the expected texts, so such a
    // mismatch fails as well.
    std::string status() {
        const MVR_TX_INSTANCE& i = instance();
        return std::string(i.is_modified() ? "modified" : "") +
               (i.is_signal_set_modified() ? ", signal set" : "") +
               (i.is_trigger_modified() ? ", trigger" : "") + (i.is_full_compilation() ? ", full" : "") +
               (i.is_trevalin_compilation() ? ", incremental" : "");
    }

    // Takes each row through its whole life: change, undo, redo, save and reopen. The value is
    // compared at each station and the status up to the save, so an undo that restores the value
    // but leaves a need for compilation behind fails too.
    void check(const std::vector<SETTER>& setters) {
        for (const SETTER& setter : setters) {
            SCOPED_TRACE(setter.name);
            // The session has to let go of its file before the base is copied over it, and open()
            // then starts without the steps of the row before.
            close();
            std::filesystem::copy(base, path, std::filesystem::copy_options::overwrite_existing);
            open();
            const std::string before = setter.read();
            edit(setter.change);
            const std::string after = setter.read();
            // On generation 1 these setters must leave the value alone. As there is then no step
            // of their own to undo, the rest of the row is skipped.
            if (is_gen1() && missing_in_gen1.contains(setter.name)) {
                EXPECT_EQ(after, before);
                continue;
            }
            // Guards the row itself: a setter given the value that is already there would pass the
            // comparisons below without testing anything.
            EXPECT_NE(after, before);
            EXPECT_EQ(status(), setter.status);
            // One undo has to be enough, also for rows such as "segments" that call two setters.
            EXPECT_TRUE(instance().undo());
            EXPECT_EQ(setter.read(), before);
            EXPECT_EQ(status(), "");
            EXPECT_TRUE(instance().redo());
            EXPECT_EQ(setter.read(), after);
            EXPECT_EQ(status(), setter.status);
            // The redone state is what gets saved. Reading it before reopen() shows whether the
            // commit altered the value in memory, and reading it afterwards shows whether the file
            // holds it.
            save();
            EXPECT_EQ(status(), "");
            EXPECT_EQ(setter.read(), after);
            reopen();
            if (setter.is_saved) {
                EXPECT_EQ(setter.read(), after);
            }
        }
    }

    // The same for the power-up trigger, whose every change needs a compilation.
    void check_power_up(std::vector<SETTER> setters) {
        // The rows came in by value, so they can be wrapped here while the caller's table keeps
        // its own functions and statuses.
        for (SETTER& setter : setters) {
            // The capture copies the old function before the assignment replaces it. Calling
            // setter.change from inside would make the wrapper call itself without end.
            setter.change = [&, change = setter.change] {
                // The setters act on the trigger that is in view. The view goes back afterwards,
                // as the reading below starts with the normal trigger.
                trigger().set_power_up_trigger_view(true);
                change();
                trigger().set_power_up_trigger_view(false);
            };
            // Reads both triggers into one text, so an undo that restores just one of them is
            // noticed. For "level off" the text goes from "1 1" to "1 0" when the power-up trigger
            // alone changes. The view has to end on the normal trigger again, or the next reading
            // would take the wrong one first.
            setter.read = [&, read = setter.read] {
                const std::string normal = read();
                trigger().set_power_up_trigger_view(true);
                const std::string power_up = read();
                trigger().set_power_up_trigger_view(false);
                return normal + " " + power_up;
            };
            // Replaces what the row expects for the normal trigger, where the same change gets by
            // without a compilation.
            setter.status = TRIGGER_FULL;
        }
        check(setters);
    }

    // Members are set before the constructor body runs, so the copy made there can already use
    // this path.
    const std::filesystem::path base = folder / "base.wdk";
    // Matched with the names of the rows. Renaming such a row without changing it here makes
    // generation 1 expect a change that does not come.
    const std::set<std::string> missing_in_gen1 = {"setup tab only", "level type", "storage level type"};
};

// Takes bool and enumeration values through their conversion to int, so true reads as "1".
std::string number(int value) {
    return std::to_string(value);
}

// Row 0 is an ordinary node and row 5 the probe-only one, so the same kind of edit needs a full
// compilation on the first and an incremental one on the second. Names of groups, radix, order and
// grouping are a matter of display and need neither.
TEST_P(SETTERS, Nodes) {
    // Both lists are compared, since some rows edit through the trigger and "copy" through the
    // signal set.
    const auto list = [&] { return rows() + "|" + rows(signal_set()); };
    check({
        {"name", [&] { trigger().set_node_name(0, "x"); }, list, NODES},
        {"name of a routed node", [&] { trigger().set_node_name(5, "x"); }, list, NODES_ROUTED},
        {"group name", [&] { trigger().set_group_node_name(1, "x"); }, list, DISPLAY},
        {"alias", [&] { trigger().set_node_alias(0, "x"); },
         [&] { return text(trigger().get_node_alias(0)); }, DISPLAY},
        {"capture", [&] { trigger().set_node_capture_type(0, MVR_WTYPE_TRIGGER); }, list, NODES},
        {"storage", [&] { trigger().set_node_storage_qualifier_type(5, false); },
         [&] { return number(trigger().is_storage_qualifier_type(5)); }, NODES_ROUTED},
        {"tap mode", [&] { trigger().set_node_tap_mode(0, MVR_MTYPE_ADVANCED_TAP); },
         [&] { return number(trigger().get_tap_mode(0)); }, NODES},
        {"radix", [&] { trigger().set_node_group_display_type(1, MVR_GTYPE_BIN); },
         [&] { return number(trigger().get_node_group_display_type(1)); }, DISPLAY},
        {"mnemonics", [&] { trigger().set_node_mnemonics_table_name(1, "table"); },
         [&] { return text(trigger().get_node_mnemonics_table_name(1)); }, DISPLAY},
        {"bit order", [&] { trigger().set_node_lsb_to_msb(1, false); },
         [&] { return number(trigger().is_node_lsb_to_msb(1)); }, DISPLAY},
        {"group type", [&] { trigger().set_group_signal_type(1, MVR_STYPE_MACHINE); },
         [&] { return number(trigger().get_signal_type(1)); }, DISPLAY},
        {"inversion", [&] { trigger().set_node_signal_inverted(0, true); },
         [&] { return number(trigger().is_node_signal_inverted(0)); }, DISPLAY},
        {"setup tab only", [&] { trigger().set_node_is_setup_tab_only(0, true); }, list, DISPLAY},
        {"expansion", [&] { trigger().toggle_node(1); },
         [&] { return number(trigger().get_node_display_type(1)); }, DISPLAY},
        {"grouping", [&] { trigger().group_node(4, 5, nullptr); }, list, DISPLAY},
        {"ungrouping", [&] { trigger().ungroup_node(1); }, list, DISPLAY},
        {"move", [&] { trigger().move_before_node(0, 0, 5, false); }, list, DISPLAY},
        {"copy", [&] { signal_set().copy_before_node(1, 1, 0, false); }, list, DISPLAY},
        {"deletion", [&] { trigger().delete_node(1, 1); }, list, NODES},
        {"deletion by name", [&] { trigger().delete_node("p"); }, list, NODES_ROUTED},
        {"new node", [&] { trigger().append_node("x", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false); },
         list, NODES},
    });
}

TEST_P(SETTERS, SignalSet) {
    // Fetched anew at each call. check() closes and opens the session for each row, so a pointer
    // taken here would belong to a session that is gone.
    const auto in = [&] { return trigger().get_trigger_in(); };
    const auto out = [&] { return trigger().get_trigger_out(); };
    // A row demands a changed reading, not a certain one. For the depth of 3000 it is therefore
    // left open whether 3000 or another depth is read back, as long as it stays the same through
    // redo, save and reopen.
    check({
        {"clock", [&] { signal_set().set_clock_source("x", true); },
         [&] {
             // Name and flag in one text, "x1" when both are taken as given, so undo has to bring
             // both back.
             return text(signal_set().get_clock_source()) +
                    number(signal_set().is_clock_source_post_fitting());
         },
         SIGNAL_SET},
        {"depth", [&] { signal_set().set_sample_depth(2048); },
         [&] { return number(signal_set().get_sample_depth()); }, SIGNAL_SET},
        {"depth that no memory has", [&] { signal_set().set_sample_depth(3000); },
         [&] { return number(signal_set().get_sample_depth()); }, SIGNAL_SET},
        {"memory", [&] { signal_set().set_orbesk_ram_type(MVR_ORBESK_RAM_PELMO); },
         [&] { return number(signal_set().get_orbesk_ram_type()); }, SIGNAL_SET},
        {"reserved data nodes", [&] { signal_set().set_reserved_data_node_size(9); },
         [&] { return number(signal_set().get_reserved_data_node_size()); }, SIGNAL_SET, false},
        {"reserved trigger nodes", [&] { signal_set().set_reserved_trigger_node_size(9); },
         [&] { return number(signal_set().get_reserved_trigger_node_size()); }, SIGNAL_SET, false},
        {"reserved storage nodes", [&] { signal_set().set_reserved_storage_qualifier_node_size(9); },
         [&] { return number(signal_set().get_reserved_storage_qualifier_node_size()); }, SIGNAL_SET, false},
        {"trigger in", [&] { signal_set().set_trigger_in_enabled(true); },
         [&] { return number(signal_set().is_trigger_in_enabled()); }, SIGNAL_SET},
        {"trigger out", [&] { signal_set().set_trigger_out_enabled(true); },
         [&] { return number(signal_set().is_trigger_out_enabled()); }, SIGNAL_SET},
        {"trigger-in pin", [&] { signal_set().set_trigger_in_pin("x"); },
         [&] { return text(signal_set().get_trigger_in_source()); }, SIGNAL_SET},
        {"trigger-in node", [&] { signal_set().set_trigger_in_node("x", true); },
         [&] {
             return text(signal_set().get_trigger_in_source()) +
                    number(signal_set().is_trigger_in_post_fitting());
         },
         SIGNAL_SET},
        {"trigger-out pin", [&] { signal_set().set_trigger_out_pin("x"); },
         [&] { return text(signal_set().get_trigger_out_source()); }, SIGNAL_SET},
        {"trigger-in source", [&] { in()->set_source_selected(MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT); },
         [&] { return number(in()->get_source_selected()); }, SIGNAL_SET},
        {"trigger-out event",
         [&] {
             // Source and index are set in one edit, so the single undo in check() has to take
             // back both.
             out()->set_source_selected(MVR_TRIG_IO_TYPE_RUV_EVENT, true);
             out()->set_ruv_event_index(3);
         },
         [&] {
             return number(out()->is_source_selected(MVR_TRIG_IO_TYPE_RUV_EVENT)) +
                    number(out()->get_ruv_event_index());
         },
         SIGNAL_SET},
    });
}

// Here all but the memory mode need a full compilation. The power-up mode is read through the
// number of instances, which changes with it.
TEST_P(SETTERS, Trigger) {
    check({
        {"level count", [&] { trigger().set_trigger_level(3); },
         [&] { return number(trigger().get_trigger_level()); }, TRIGGER_FULL},
        {"fewer levels", [&] { trigger().set_trigger_level(1); },
         [&] { return number(trigger().get_trigger_level()); }, TRIGGER_FULL},
        {"level name", [&] { trigger().set_trigger_level_name(1, "x"); },
         [&] { return text(trigger().get_trigger_level_name(1)); }, TRIGGER_FULL},
        {"level type", [&] { trigger().set_trigger_level_type(1, MVR_LTYPE_BASIC_OR); },
         [&] { return number(trigger().get_trigger_level_type(1)); }, TRIGGER_FULL},
        {"advanced level", [&] { trigger().set_trigger_level_type(1, MVR_LTYPE_ADVANCED); },
         [&] { return number(trigger().get_trigger_level_type(1)); }, TRIGGER_FULL},
        {"storage level type", [&] { trigger().set_storage_qualifier_level_type(2, MVR_LTYPE_BASIC_OR); },
         [&] { return number(trigger().get_storage_qualifier_level_type(2)); }, TRIGGER_FULL},
        {"flow control", [&] { trigger().set_state_machine_flow_control(true); },
         [&] { return number(trigger().is_in_state_machine_flow_control_mode()); }, TRIGGER_FULL},
        {"power-up mode", [&] { trigger().set_power_up_trigger_mode(false); },
         [&] { return number(tx->get_num_instances()); }, TRIGGER_FULL},
        {"memory mode", [&] { trigger().set_attribute_mem_mode(true); },
         [&] { return number(trigger().is_attribute_mem_mode()); }, TRIGGER},
        {"storage mode", [&] { trigger().set_storage_qualifier_mode(MVR_SQTYPE_TRANSITIONAL); },
         [&] { return number(trigger().get_storage_qualifier_mode()); }, TRIGGER_FULL},
        {"gap record", [&] { trigger().set_storage_qualifier_gap_record(false); },
         [&] { return number(trigger().is_storage_qualifier_gap_record()); }, TRIGGER_FULL},
        {"storage port", [&] { trigger().set_storage_qualifier_port("x", true); },
         [&] {
             return text(trigger().get_storage_qualifier_port()) +
                    number(trigger().is_storage_qualifier_port_post_fitting());
         },
         TRIGGER_FULL},
        {"storage port invalid", [&] { trigger().set_storage_qualifier_port_invalid(false); },
         [&] { return number(trigger().is_storage_qualifier_port_invalid()); }, TRIGGER_FULL},
        {"type", [&] { trigger().set_trigger_type(MVR_TTYPE_SEGMENTED); },
         [&] { return number(trigger().get_trigger_type()); }, TRIGGER_FULL},
        {"segments",
         [&] {
             // The type comes first, so the size is set while segments are in use, and one undo
             // has to take back both.
             trigger().set_trigger_type(MVR_TTYPE_SEGMENTED);
             trigger().set_segment_size(64);
         },
         [&] { return number(trigger().get_segment_size()); }, TRIGGER_FULL},
    });
}

TEST_P(SETTERS, FlowControl) {
    // The setters take the addresses of these variables, which therefore have to live until
    // check() returns.
    int width = 12;
    unsigned int start = 5;
    int flag = 1;
    // Puts name, width and value into one text, "x 12 5" after the change, so a part that is lost
    // on the way to the file shows up.
    const auto read_counter = [&] {
        int present_width = 0;
        unsigned int value = 0;
        const char* name = trigger().get_flow_control_counter_at(0, &present_width, &value);
        return text(name) + ' ' + number(present_width) + ' ' + number(static_cast<int>(value));
    };
    const auto read_flag = [&] {
        int value = 0;
        const char* name = trigger().get_flow_control_flag_at(0, &value);
        return text(name) + ' ' + number(value);
    };
    check({
        {"program", [&] { set_program("set f1;"); }, [&] { return get_program(); }, TRIGGER_FULL},
        {"counters", [&] { trigger().set_flow_control_counter_count(3); },
         [&] { return number(trigger().get_flow_control_counter_count()); }, TRIGGER_FULL},
        {"flags", [&] { trigger().set_flow_control_flag_count(0); },
         [&] { return number(trigger().get_flow_control_flag_count()); }, TRIGGER_FULL},
        {"counter", [&] { trigger().set_flow_control_counter_at(0, "x", &width, &start); }, read_counter,
         TRIGGER_FULL},
        {"flag", [&] { trigger().set_flow_control_flag_at(0, "y", &flag); }, read_flag, TRIGGER_FULL},
        {"configurable",
         [&] { trigger().set_flow_control_feature_configurable(PLV_CONFIG_FLAG_ACTION, true); },
         [&] { return number(trigger().is_flow_control_feature_configurable(PLV_CONFIG_FLAG_ACTION)); },
         TRIGGER_FULL},
    });
}

// These settings exist once for each trigger, so the same table runs twice. The transition is set
// to true on generation 1 and to false otherwise, which is each time the opposite of its first
// value; a fixed value would change nothing on one of them.
TEST_P(SETTERS, BothTriggers) {
    const std::vector<SETTER> setters = {
        {"level off", [&] { trigger().set_trigger_level_enabled(1, false); },
         [&] { return number(trigger().is_trigger_level_enabled(1)); }, TRIGGER},
        {"condition", [&] { trigger().set_trigger_condition(0, 1, MVR_CTYPE_HIGH); },
         [&] { return number(trigger().get_trigger_condition(0, 1)); }, TRIGGER},
        {"storage condition", [&] { trigger().set_storage_qualifier_condition(0, 2, MVR_CTYPE_HIGH); },
         [&] { return number(trigger().get_storage_qualifier_condition(0, 2)); }, TRIGGER},
        {"transition", [&] { trigger().set_storage_qualifier_transitional_enable(0, is_gen1()); },
         [&] { return number(trigger().is_storage_qualifier_transitional_enable(0)); }, TRIGGER},
        {"storage off", [&] { trigger().set_storage_qualifier_disabled(true); },
         [&] { return number(trigger().is_storage_qualifier_disabled()); }, TRIGGER},
        {"position", [&] { trigger().set_trigger_position(MVR_PTYPE_POST); },
         [&] { return number(trigger().get_trigger_position()); }, TRIGGER},
        {"trigger-in condition", [&] { trigger().set_trigger_in_condition(MVR_CTYPE_LOW); },
         [&] { return number(trigger().get_trigger_in_condition()); }, TRIGGER},
        {"trigger-out condition", [&] { trigger().set_trigger_out_condition(MVR_CTYPE_ACTIVE_LOW); },
         [&] { return number(trigger().get_trigger_out_condition()); }, TRIGGER},
    };
    check(setters);
    // Gets a copy of the table, whose expected statuses are replaced there.
    check_power_up(setters);
}

// A TEST_P body does not run until its suite is instantiated.
FOR_BOTH_GENERATIONS(SETTERS);

} // namespace
