/*
 * Tests how edits of triggers, conditions and flow control are named, undone, committed and kept
 * with the acquisitions taken under them. A typical test adds nodes, changes them inside edit(),
 * commits with save() and then asks which compilation is needed. That answer is relative to what
 * was saved, so a test saves first to set its baseline, and undoing back to it must clear the
 * need. Texts of conditions and programs are often written straight into the attributes of the
 * tree objects. The session is then told of it by a call or has to find out by itself when it is
 * asked or commits.
 */
#include "editing_fixture.h"

#include <array>
#include <regex>

namespace {

class TRIGGER_EDITOR : public EDITING {
protected:
    // Tells of a full compilation only. A change that needs an incremental one gives false here,
    // so tests that care about the difference ask for both flags themselves.
    bool needs_compilation() {
        bool is_full = false;
        bool is_trevalin = false;
        tx->check_instance_compilation_type_at(0, &is_full, &is_trevalin);
        return is_full;
    }
    // The reference points into the tree the session holds now, so it has to be fetched again
    // after reopen(). The cast relies on the fixture's kind of tree object.
    TEST_TREE_OBJECT& condition(int level) {
        return *static_cast<TEST_TREE_OBJECT*>(trigger().get_trigger_adv_condition_root(level));
    }
};

// ---- Levels

TEST_P(TRIGGER_EDITOR, LevelsGetAndKeepNamesOfTheirOwn) {
    // Level 2, the third one, takes the name the fourth would get by itself. When the fourth is
    // made, "condition4" is in use and it becomes "condition4_1".
    edit([&] {
        trigger().set_trigger_level(3);
        trigger().set_trigger_level_name(2, "condition4");
        trigger().set_trigger_level(4);
    });
    EXPECT_EQ(text(trigger().get_trigger_level_name(3)), "condition4_1");
    edit([&] { trigger().set_trigger_level(1); });
    EXPECT_EQ(text(trigger().get_trigger_level_name(2)), "condition4"); // waits for more levels
    edit([&] {
        trigger().set_flow_control_flag_count(1);
        // A flag got this name one line above, and levels share their names with flags.
        EXPECT_FALSE(trigger().set_trigger_level_name(0, "f1"));
        // Refused although one level is left in use: the second was made before and keeps its name
        // while it waits.
        EXPECT_FALSE(trigger().set_trigger_level_name(0, "condition2"));
        EXPECT_FALSE(trigger().set_trigger_level_name(0, ""));
        // No level was ever made at index 9.
        EXPECT_FALSE(trigger().set_trigger_level_name(9, "x"));
        EXPECT_TRUE(trigger().set_trigger_level_name(0, "start"));
    });
    // The refused calls leave no steps of their own, so one undo brings back the first name.
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(text(trigger().get_trigger_level_name(0)), "condition1");
}

// The same clash seen from the other side: a level holds "f1" before there are flags, so no flag
// or counter can be given it.
TEST_P(TRIGGER_EDITOR, NoFlagOrCounterHidesBehindACondition) {
    edit([&] {
        trigger().set_trigger_level_name(0, "f1");
        trigger().set_flow_control_flag_count(1);
        trigger().set_flow_control_counter_count(1);
        EXPECT_FALSE(trigger().set_flow_control_flag_at(0, "f1", nullptr));
        EXPECT_FALSE(trigger().set_flow_control_counter_at(0, "f1", nullptr, nullptr));
        // One level exists so far, so the name is still free. The second level, made on the next
        // line, has to give way and becomes "condition2_1".
        EXPECT_TRUE(trigger().set_flow_control_flag_at(0, "condition2", nullptr));
        trigger().set_trigger_level(2);
    });
    EXPECT_EQ(text(trigger().get_trigger_level_name(1)), "condition2_1");
}

// ---- What an edit needs

TEST_P(TRIGGER_EDITOR, TellsWhatEachEditNeeds) {
    // A table of edits and the least compilation each may ask for. The rows are a 0, b 1 and the
    // probe-only p 2. All cases run on one session, and each is undone before the next.
    add({"a", "b"});
    add({"p"}, MVR_MTYPE_PROBEONLY_TAP);
    edit([&] {
        trigger().set_trigger_level(2);
        trigger().set_power_up_trigger_mode(true);
        // Done before the first save, so that the case with another node for the trigger input is
        // about a node taken after fitting. That one can be replaced incrementally once the input
        // is switched on.
        trigger().get_trigger_in()->set_node_post_fitting(true);
    });
    // Makes the same change on the power-up trigger. The change is captured by value, because the
    // parameter may refer to a temporary that is gone when the case runs.
    const auto power_up = [&](const std::function<void()>& change) {
        return [&, change] {
            trigger().set_power_up_trigger_view(true);
            change();
            trigger().set_power_up_trigger_view(false);
        };
    };
    // Ordered by cost. The two flags of the session are folded into one of these below.
    enum NEED { NOTHING, INCREMENTAL, FULL };
    const struct {
        const char* name;
        std::function<void()> change;
        NEED need;
        // A state the case needs first. It is saved before the change, so it does not count as
        // part of what needs compiling.
        std::function<void()> before = [] {};
    } cases[] = {
        {"condition", [&] { trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH); }, NOTHING},
        {"power-up condition", power_up([&] { trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH); }),
         FULL},
        {"position", [&] { trigger().set_trigger_position(MVR_PTYPE_POST); }, NOTHING},
        {"power-up position", power_up([&] { trigger().set_trigger_position(MVR_PTYPE_POST); }), FULL},
        {"level off", [&] { trigger().set_trigger_level_enabled(0, false); }, NOTHING},
        {"level type", [&] { trigger().set_trigger_level_type(0, MVR_LTYPE_ADVANCED); }, FULL},
        {"level count", [&] { trigger().set_trigger_level(3); }, FULL},
        {"storage mode", [&] { trigger().set_storage_qualifier_mode(MVR_SQTYPE_TRANSITIONAL); }, FULL},
        {"segments", [&] { trigger().set_trigger_type(MVR_TTYPE_SEGMENTED); }, FULL},
        {"depth", [&] { signal_set().set_sample_depth(4096); }, FULL},
        {"clock", [&] { signal_set().set_clock_source("other", false); }, FULL},
        {"trigger in", [&] { signal_set().set_trigger_in_pin("pin"); }, NOTHING}, // not switched on
        {"trigger in on", [&] { signal_set().set_trigger_in_enabled(true); }, FULL},
        {"other node for trigger in", [&] { trigger().get_trigger_in()->set_node_name("other"); },
         INCREMENTAL, [&] { signal_set().set_trigger_in_enabled(true); }},
        {"alias", [&] { trigger().set_node_alias(0, "x"); }, NOTHING},
        {"probe-only capture", [&] { trigger().set_node_capture_type(2, MVR_WTYPE_DATA); }, INCREMENTAL},
        {"classic capture", [&] { trigger().set_node_capture_type(1, MVR_WTYPE_DATA); }, FULL},
        {"new probe-only node",
         [&] { trigger().append_node("q", MVR_STYPE_REGISTER, MVR_MTYPE_PROBEONLY_TAP, false); },
         INCREMENTAL},
        {"new node", [&] { trigger().append_node("c", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP, false); },
         FULL},
        {"lost probe-only node", [&] { trigger().delete_node("p"); }, INCREMENTAL},
        {"lost node", [&] { trigger().delete_node("a"); }, FULL},
    };
    for (const auto& c : cases) {
        // Goes into the saved session and is not undone, so it also holds for the cases further
        // down: the trigger input stays switched on after its case.
        edit(c.before);
        save();
        edit(c.change);
        // Both start as true, so a call that leaves them unset cannot pass for an edit that needs
        // nothing.
        bool is_full = true;
        bool is_trevalin = true;
        tx->check_instance_compilation_type_at(0, &is_full, &is_trevalin);
        // A full compilation outranks an incremental one when both flags are set.
        EXPECT_EQ(is_full ? FULL : is_trevalin ? INCREMENTAL : NOTHING, c.need) << c.name;
        EXPECT_TRUE(instance().undo());
        // Back at the saved state, neither flag may stay set.
        tx->check_instance_compilation_type_at(0, &is_full, &is_trevalin);
        EXPECT_FALSE(is_full || is_trevalin) << "after undoing " << c.name;
    }
}

// A basic OR level depends on the list of nodes it covers, so losing a node, renaming one or
// changing its capture alters the level itself.
TEST_P(TRIGGER_EDITOR, BasicOrLevelsFollowTheirNodes) {
    if (is_gen1()) GTEST_SKIP() << "no level becomes one";
    add({"a", "b"});
    edit([&] {
        trigger().set_trigger_level_type(0, MVR_LTYPE_BASIC_OR);
        trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH);
    });
    add({"p"}, MVR_MTYPE_PROBEONLY_TAP);
    save();
    // Removing p or changing its capture needs an incremental compilation at most in
    // TellsWhatEachEditNeeds. With a basic OR level in use, the same edits need a full one.
    const std::function<void()> changes[] = {[&] { trigger().delete_node("p"); },
                                             [&] { trigger().set_node_name(0, "c"); },
                                             [&] { trigger().set_node_capture_type(2, MVR_WTYPE_DATA); }};
    for (const auto& change : changes) {
        edit(change);
        // The difference of the addresses is the index of the change in the table.
        EXPECT_TRUE(needs_compilation()) << &change - changes;
        EXPECT_TRUE(instance().undo());
        EXPECT_FALSE(needs_compilation()) << &change - changes;
        EXPECT_FALSE(tx->is_modified()) << &change - changes;
    }
    edit([&] { trigger().set_trigger_condition(1, 0, MVR_CTYPE_LOW); });
    EXPECT_FALSE(needs_compilation()); // the pattern is a value of the running node
}

// They are made of the groups, which all triggers of a signal set share.
TEST_P(TRIGGER_EDITOR, AnOldBasicOrConditionOutlivesItsGroups) {
    // The rows are g 0, a 1 and b 2. An acquisition is taken while the group exists, then the
    // group is dissolved and the old acquisition is shown again. Its own trigger must stay as it
    // was.
    if (is_gen1()) GTEST_SKIP() << "no level becomes one";
    build("g(a b)");
    // Logs have to be kept, or there would be no old trigger to go back to.
    tx->set_gui_logging(true);
    edit([&] {
        trigger().set_trigger_level_type(0, MVR_LTYPE_BASIC_OR);
        trigger().set_trigger_condition(1, 0, MVR_CTYPE_HIGH);
        trigger().set_trigger_condition(2, 0, MVR_CTYPE_LOW);
    });
    MVR_DATA_LOG* log = tx->create_new_log(0);
    log->simulate_run();
    tx->set_active_log(0, log);
    // Names and expression are copied now, to be compared after the session has changed.
    const std::string set_name = log->get_signal_set()->get_name();
    const std::string expression = log->get_trigger()->get_advanced_trigger_expression(0, false);
    edit([&] { trigger().ungroup_node(0); });
    save();
    // Goes back to the trigger of the log, whose condition was written with the group. Without the
    // group the condition reads differently, so a compilation is due.
    ASSERT_TRUE(tx->set_active(0, set_name.c_str(), log->get_trigger()->get_name(), log->get_name()));
    EXPECT_TRUE(needs_compilation());
    save();
    // The commit puts the condition as it reads now into a trigger of its own. Writing it into the
    // log's trigger would change what the samples are said to be taken with.
    EXPECT_NE(trigger().get_data_trigger(), log->get_trigger());
    EXPECT_EQ(log->get_trigger()->get_advanced_trigger_expression(0, false), expression);
    EXPECT_FALSE(needs_compilation());
}

// Nor does the look at a capture make a trigger when its condition reads otherwise today.
TEST_P(TRIGGER_EDITOR, ALookAtOldConditionsIsNoEdit) {
    tx->set_gui_logging(true);
    // Each kind of level starts from an empty file, so the counts of triggers below are not mixed
    // with those of the kind before.
    for (const MVR_DATA_TRIGGER_LEVEL_TYPE type : {MVR_LTYPE_BASIC_OR, MVR_LTYPE_ADVANCED}) {
        if (is_gen1() && type == MVR_LTYPE_BASIC_OR) continue; // no level becomes one
        close();
        std::filesystem::remove(path);
        open();
        build("g(a b)");
        // Writes past edit(), as when the value behind a symbol changes while nobody touches the
        // condition.
        const auto set_equation = [&](const char* text) {
            static_cast<TEST_TREE_OBJECT*>(trigger().get_trigger_adv_condition_root(0))
                ->attributes["equation"] = text;
        };
        MVR_DATA_LOG* logs[2];
        // The loop variable is a reference to the array element, so its address tells the first
        // acquisition from the second. The first is taken with the group and HIGH, the second
        // without the group and with LOW.
        for (MVR_DATA_LOG*& log : logs) {
            edit([&] {
                if (&log == logs)
                    trigger().set_trigger_level_type(0, type);
                else
                    trigger().ungroup_node(0);
                // Dissolving the group moves a from row 1 to row 0, so the row is looked up at the
                // time of the change.
                trigger().set_trigger_condition(row_of("a"), 0,
                                                &log == logs ? MVR_CTYPE_HIGH : MVR_CTYPE_LOW);
            });
            log = tx->create_new_log(0);
            log->simulate_run();
        }
        save();
        MVR_DATA_SIGNAL_SET& set = *logs[0]->get_signal_set();
        // Grouping and conditions leave the signal set as it is, so both acquisitions have their
        // trigger in the same one.
        ASSERT_EQ(set.get_num_triggers(), 2);
        // Goes back and forth twice, since a trigger made by a mere look might not appear until
        // the second visit.
        for (MVR_DATA_LOG* log : {logs[0], logs[1], logs[0], logs[1]}) {
            ASSERT_TRUE(tx->set_active(0, set.get_name(), log->get_trigger()->get_name(), log->get_name()));
            if (type == MVR_LTYPE_ADVANCED && log == logs[0]) {
                set_equation("mbpm('1',{'a'})"); // a symbol has another value
                EXPECT_TRUE(needs_compilation());
                for (const bool is_moved : {true, false}) // and back
                    trigger().set_trigger_level_adv_condition_modified(0, true, is_moved);
            }
            // The newer trigger fits the present groups and needs nothing. The older one reads
            // differently today and needs a compilation, but that alone must not add a trigger.
            EXPECT_EQ(needs_compilation(), log == logs[0]);
            EXPECT_EQ(set.get_num_triggers(), 2);
        }
    }
}

// What the run of an acquisition compares is the checksum, so it must not change without a word.
TEST_P(TRIGGER_EDITOR, NoChecksumChangesWithoutACompilation) {
    // Each case makes an edit that is suspected of changing the checksum. It may do so if a
    // compilation was announced; an announcement without a changed checksum is allowed too.
    const struct {
        const char* name;
        std::function<void()> before;
        std::function<void()> change;
    } cases[] = {
        {"size of segments that are not used", [] {},
         [&] {
             trigger().set_trigger_type(MVR_TTYPE_SEGMENTED);
             trigger().set_segment_size(32);
             trigger().set_trigger_type(MVR_TTYPE_CIRCULAR);
         }},
        {"power-up choice of transitional inputs",
         [&] { trigger().set_storage_qualifier_mode(MVR_SQTYPE_TRANSITIONAL); },
         [&] {
             trigger().set_power_up_trigger_view(true);
             trigger().set_storage_qualifier_transitional_enable(0, is_gen1());
             trigger().set_power_up_trigger_view(false);
         }},
        {"normal choice of transitional inputs",
         [&] { trigger().set_storage_qualifier_mode(MVR_SQTYPE_TRANSITIONAL); },
         [&] { trigger().set_storage_qualifier_transitional_enable(0, is_gen1()); }},
        {"clock without a name", [&] { signal_set().set_clock_source("clk", false); },
         [&] { signal_set().set_clock_source("", false); }},
        {"another instance for the trigger output",
         [&] { trigger().get_trigger_out()->set_source_selected(MVR_TRIG_IO_TYPE_PIN, true); },
         [&] {
             trigger().get_trigger_out()->set_source_selected(MVR_TRIG_IO_TYPE_INSTANCE, true);
             trigger().get_trigger_out()->set_instance_name("b");
         }},
        {"reserve that is not used up", [] {}, [&] { signal_set().set_reserved_trigger_node_size(8); }},
        {"reserve beside none", [&] { signal_set().set_reserved_trigger_node_size(8); },
         [&] { signal_set().set_reserved_trigger_node_size(16); }},
        {"reserve that is used up", [] {}, [&] { signal_set().set_reserved_trigger_node_size(3); }},
    };
    // Every case runs for both versions of the node, as the rules for what goes into the checksum
    // may differ between them.
    for (const int version : {4, 6})
        for (const auto& c : cases) {
            SCOPED_TRACE(std::string(c.name) + ", version " + std::to_string(version));
            close();
            // The file is written by hand to choose the version, and its instance "b" is what one
            // of the cases names for the trigger output. The temporary stream is closed at the end
            // of the statement, so the text is complete before open() reads it.
            std::ofstream(path) << "<session><instance name='a'><node_ip_info version='" << version
                                << "'/></instance><instance name='b'/></session>";
            open();
            // Three nodes use up a reserve of 3 but not one of 8, which is what the cases about
            // reserves turn on.
            add({"x", "y", "z"});
            edit(c.before);
            save();
            // Asks for the data trigger each time, as a save may have put another one in its
            // place.
            const auto get_checksum = [&] { return trigger().get_data_trigger()->get_crc_value(true); };
            const auto checksum = get_checksum();
            // With a checksum of zero before and after, the comparison at the end would prove
            // nothing.
            ASSERT_NE(checksum, 0u);
            edit(c.change);
            // Has to be kept now, because the save further down settles the need for a
            // compilation.
            const bool is_announced = needs_compilation();
            EXPECT_TRUE(instance().undo());
            EXPECT_FALSE(needs_compilation());
            EXPECT_TRUE(instance().redo());
            save();
            EXPECT_TRUE(is_announced || get_checksum() == checksum);
        }
}

// ---- Conditions

TEST_P(TRIGGER_EDITOR, TheFirstConditionIsAnEditLikeAnyOther) {
    // The same value a second time and a level that does not exist both return false and add no
    // step, so one undo leads back to the saved state.
    add({"a"});
    save();
    edit([&] {
        EXPECT_TRUE(trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH));
        EXPECT_FALSE(trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH));
        EXPECT_FALSE(trigger().set_trigger_condition(0, 1, MVR_CTYPE_HIGH));
    });
    EXPECT_TRUE(tx->is_modified());
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(trigger().get_trigger_condition(0, 0), MVR_CTYPE_DONT_CARE);
    EXPECT_FALSE(tx->is_modified());
}

// Node 1 has no part in storage and node 2 is captured as data only, so the trigger level and the
// storage level cover different nodes. The quote in the first name has to survive being written
// into an expression and into the file.
TEST_P(TRIGGER_EDITOR, BasicOrLevelsOfAnyInputsAndNamesSurviveASave) {
    if (is_gen1()) GTEST_SKIP() << "no level becomes one";
    add({"it's", "only_trigger", "only_storage"});
    edit([&] {
        trigger().set_node_storage_qualifier_type(1, false);
        trigger().set_node_capture_type(2, MVR_WTYPE_DATA);
        trigger().set_trigger_level_type(0, MVR_LTYPE_BASIC_OR);
        trigger().set_storage_qualifier_mode(MVR_SQTYPE_START_STOP);
        trigger().set_storage_qualifier_level_type(1, MVR_LTYPE_BASIC_OR);
        trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH);
        trigger().set_trigger_condition(1, 0, MVR_CTYPE_LOW);
        trigger().set_storage_qualifier_condition(0, 1, MVR_CTYPE_RISING_EDGE);
        trigger().set_storage_qualifier_condition(2, 1, MVR_CTYPE_HIGH);
    });
    save();
    const std::string before = describe();
    MVR_DATA_TRIGGER* data_trigger = trigger().get_data_trigger();
    // Nobody wrote an equation here. The factories show that the commit made and compiled one from
    // the single conditions.
    EXPECT_NE(data_trigger->get_advanced_trigger_factory(0, false), nullptr);
    EXPECT_NE(data_trigger->get_storage_qualifier_advanced_condition_factory(1, false), nullptr);
    reopen();
    EXPECT_EQ(describe(), before);
}

// The text cannot be compiled, so the committed expression is empty. The file must still hold the
// objects, or what the user has typed so far would be lost with the session.
TEST_P(TRIGGER_EDITOR, AnAdvancedConditionThatDoesNotCompileIsKeptAsItsObjects) {
    add({"a"});
    edit([&] {
        trigger().set_trigger_level_type(0, MVR_LTYPE_ADVANCED);
        condition(0).attributes["equation"] = "nonsense(";
        condition(0).create_child_object(0)->read_attribute("kind", "wire");
        // Tells the session that the objects of level 0 were changed directly; the equation was
        // written without a setter.
        trigger().set_trigger_level_adv_condition_modified(0, true, true);
    });
    save();
    EXPECT_EQ(text(trigger().get_data_trigger()->get_advanced_trigger_expression(0, false)), "");
    reopen();
    EXPECT_EQ(trigger().get_trigger_level_type(0), MVR_LTYPE_ADVANCED);
    EXPECT_EQ(condition(0).attributes["equation"], "nonsense(");
}

TEST_P(TRIGGER_EDITOR, AdvancedConditionsAreCompiledWhenTheyChange) {
    add({"a", "b"});
    edit([&] {
        trigger().set_trigger_level_type(0, MVR_LTYPE_ADVANCED);
        // The normal and the power-up equation are made alike.
        condition(0).attributes["equation"] = condition(0).attributes["pwr_equation"] = "mbpm('1',{'a'})";
        condition(0).create_child_object(0);
    });
    save();
    // Reports a change though the text is the same. The condition is compiled, which gives it a
    // factory and a number of cells, but no compilation of the design is due.
    edit([&] { trigger().set_trigger_level_adv_condition_modified(0, true, true); });
    ASSERT_NE(trigger().get_advanced_trigger_condition_factory(0), nullptr);
    EXPECT_GT(trigger().get_adv_trigger_level_lcell_usage(0, DEV_FAMILY_ENUM{}), 0);
    EXPECT_FALSE(needs_compilation());

    edit([&] { trigger().set_trigger_level_name(0, "other"); });
    // Written outside edit(), so no step holds the old text. The undo below takes back the step
    // with the flag, while the equation itself stays changed and still needs a compilation.
    condition(0).attributes["equation"] = "mbpm('1',{'a'}) && mbpm('1',{'b'})";
    edit([&] { trigger().set_trigger_level_adv_condition_modified(0, true, true); });
    EXPECT_TRUE(needs_compilation());
    EXPECT_TRUE(instance().undo());
    EXPECT_TRUE(needs_compilation()) << "only the name came back";
    // The save makes the new equation the state to compare with.
    save();
    EXPECT_FALSE(needs_compilation());
    edit([&] { trigger().set_trigger_level_type(0, MVR_LTYPE_BASIC_OR); });
    EXPECT_TRUE(instance().undo());
    EXPECT_FALSE(tx->is_modified());

    // An empty equation leaves no factory and counts no cells.
    condition(0).attributes["equation"] = "";
    edit([&] { trigger().set_trigger_level_adv_condition_modified(0, true, true); });
    EXPECT_EQ(trigger().get_advanced_trigger_condition_factory(0), nullptr);
    EXPECT_EQ(trigger().get_adv_trigger_level_lcell_usage(0, DEV_FAMILY_ENUM{}), 0);
    // Only names of nodes in the session are accepted as inputs: b was added, c was not.
    EXPECT_TRUE(trigger().is_valid_advanced_trigger_condition_input_node("b"));
    EXPECT_FALSE(trigger().is_valid_advanced_trigger_condition_input_node("c"));
}

// A symbol of a mnemonic table may have another value now, without an edit of the condition.
TEST_P(TRIGGER_EDITOR, ConditionsFollowWhatTheyName) {
    // The session has to compare the meaning of a condition and not its writing or a flag, since
    // here the text changes without any call that reports it.
    add({"a", "b"});
    edit([&] {
        trigger().set_trigger_level_type(0, MVR_LTYPE_ADVANCED);
        condition(0).attributes["equation"] = condition(0).attributes["pwr_equation"] = "{'a','b'} == 1";
        condition(0).create_child_object(0);
    });
    save();
    const auto get_text = [&] {
        return text(trigger().get_data_trigger()->get_advanced_trigger_crc_string(0));
    };
    const std::string committed = get_text();
    // More parentheses, same condition: neither a compilation nor something to save.
    condition(0).attributes["equation"] = "(({'a','b'}) == 1)";
    EXPECT_FALSE(needs_compilation()) << "only written in another way";
    EXPECT_FALSE(tx->is_modified());

    condition(0).attributes["equation"] = "{'a','b'} == 2";
    EXPECT_TRUE(needs_compilation());
    save();
    EXPECT_NE(get_text(), committed);
    EXPECT_FALSE(needs_compilation());
    // This time the commit comes without a question about compilation before it. It has to notice
    // the new condition by itself and must not leave the checksum of the old one in place.
    condition(0).attributes["equation"] = "{'a','b'} == 3";
    tx->commit_session();
    EXPECT_EQ(trigger().get_data_trigger()->get_stored_crc_value(), std::nullopt) << "asked nobody before";
}

// A condition can come from the file without the objects it was built from. Opening then has to
// make them from the compiled form, the normal values first and the power-up values after them.
TEST_P(TRIGGER_EDITOR, ACompiledConditionComesBeforeItsPowerUpValues) {
    add({"a"});
    edit([&] {
        trigger().set_trigger_level_type(0, MVR_LTYPE_ADVANCED);
        // The two equations differ, '1' against 'R', so a mixed-up order of the summaries would
        // show.
        condition(0).attributes["equation"] = "mbpm('1',{'a'})";
        condition(0).attributes["pwr_equation"] = "mbpm('R',{'a'})";
    });
    save();
    MVR_DATA_TRIGGER* data_trigger = trigger().get_data_trigger();
    std::string expected;
    for (const bool power_up : {false, true})
        expected += TEST_TREE_OBJECT::summarize(data_trigger->get_advanced_trigger_factory(0, power_up));
    // Closed first, as the file is about to be rewritten from outside.
    close();
    std::stringstream file;
    file << std::ifstream(path).rdbuf();
    // Takes the empty op_node elements out of the file, so that the objects have to be generated
    // when it is opened.
    std::ofstream(path) << std::regex_replace(file.str(), std::regex("<op_node */>"), "");
    open();
    ASSERT_EQ(condition(0).get_child_count(), 1);
    EXPECT_EQ(static_cast<TEST_TREE_OBJECT*>(condition(0).get_child_object(0))->attributes["generated"],
              expected);
}

// Choosing port mode replaces the name with the automatic one, even though "strobe" was set
// before. Mode and name are one step, so undo brings back both. Clearing the name gives the
// automatic one as well, without port mode.
TEST_P(TRIGGER_EDITOR, AStorageQualifierPortGetsAName) {
    edit([&] { trigger().set_storage_qualifier_port("strobe", true); });
    edit([&] { trigger().set_storage_qualifier_mode(MVR_SQTYPE_PORT); });
    EXPECT_EQ(text(trigger().get_storage_qualifier_port()), "auto_wdk_external_storage_qualifier");
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(text(trigger().get_storage_qualifier_port()), "strobe");
    EXPECT_EQ(trigger().get_storage_qualifier_mode(), MVR_SQTYPE_OFF);
    edit([&] { trigger().set_storage_qualifier_port("", false); });
    EXPECT_EQ(text(trigger().get_storage_qualifier_port()), "auto_wdk_external_storage_qualifier");
}

// Changes the normal trigger in several places and copies it, so that the values must turn up
// under the power-up view. The copy itself must not switch the view.
TEST_P(TRIGGER_EDITOR, CopiesOneTriggerOverTheOther) {
    add({"a", "b"});
    edit([&] {
        trigger().set_power_up_trigger_mode(true);
        trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH);
        trigger().set_storage_qualifier_condition(1, 2, MVR_CTYPE_LOW);
        trigger().set_trigger_position(MVR_PTYPE_CENTER);
        trigger().set_trigger_in_condition(MVR_CTYPE_FALLING_EDGE);
    });
    edit([&] { EXPECT_TRUE(tx->duplicate_trigger_to_other(0)); });
    EXPECT_FALSE(trigger().is_power_up_trigger_view());
    trigger().set_power_up_trigger_view(true);
    EXPECT_EQ(trigger().get_trigger_condition(0, 0), MVR_CTYPE_HIGH);
    EXPECT_EQ(trigger().get_storage_qualifier_condition(1, 2), MVR_CTYPE_LOW);
    EXPECT_EQ(trigger().get_trigger_position(), MVR_PTYPE_CENTER);
    EXPECT_EQ(trigger().get_trigger_in_condition(), MVR_CTYPE_FALLING_EDGE);
}

// The segmented layout is set in one trigger and still holds after the copy from the other, which
// never had it set. If each kept a layout of its own, the copy would bring the old one back.
TEST_P(TRIGGER_EDITOR, BothTriggersShareTheBufferLayout) {
    add({"a"});
    edit([&] { trigger().set_power_up_trigger_mode(true); });
    save();
    edit([&] { trigger().set_trigger_type(MVR_TTYPE_SEGMENTED); });
    edit([&] { tx->duplicate_trigger_to_other(1); });
    EXPECT_TRUE(trigger().is_segment_enabled());
    save();
    // Undo and redo across the save end at the saved state, from which the depth is then changed.
    EXPECT_TRUE(instance().undo());
    EXPECT_TRUE(instance().redo());
    edit([&] { signal_set().set_sample_depth(1024); });
    // 128 is the depth the session began with, so two edits lead back to it. The need is judged by
    // the values, not by the number of edits.
    edit([&] { signal_set().set_sample_depth(128); });
    EXPECT_FALSE(needs_compilation()) << "all is as it was saved";
}

// ---- Flow control

constexpr const char* PROGRAM = "state one: if (condition1 && f1 == 1) trigger; else increment c1;";

// Counters and flags get names of their own, such as c2 or f2, and keep given ones when their
// number changes. The rest checks that all of it comes back from the file.
TEST_P(TRIGGER_EDITOR, FlowControlResourcesAreNamedAndSaved) {
    add({"a"});
    edit([&] {
        EXPECT_TRUE(trigger().set_state_machine_flow_control(true));
        trigger().get_state_machine_flow_control()->read_attribute("state_machine_flow_expression", PROGRAM);
        trigger().set_flow_control_counter_count(2);
        trigger().set_flow_control_flag_count(2);
        int width = 0;
        EXPECT_FALSE(trigger().set_flow_control_counter_at(0, "c2", &width, nullptr));
        // There are two counters, so index 5 is refused.
        EXPECT_FALSE(trigger().set_flow_control_counter_at(5, "x", nullptr, nullptr));
        width = 12;
        EXPECT_TRUE(trigger().set_flow_control_counter_at(0, "count", &width, nullptr));
        // Fewer and then more: the first counter keeps "count" and its width, and the third is
        // made with the name c3.
        trigger().set_flow_control_counter_count(1);
        trigger().set_flow_control_counter_count(3);
        EXPECT_FALSE(trigger().is_flow_control_feature_configurable(PLV_CONFIG_FLAG_ACTION));
        EXPECT_TRUE(trigger().set_flow_control_feature_configurable(PLV_CONFIG_FLAG_ACTION, true));
    });
    save();
    reopen();
    int width = 0;
    // Starts at 1, so the 0 expected below must have been written by the call.
    unsigned int value = 1;
    EXPECT_EQ(text(trigger().get_flow_control_counter_at(0, &width, &value)), "count");
    EXPECT_EQ(width, 12);
    EXPECT_EQ(value, 0U);
    EXPECT_EQ(text(trigger().get_flow_control_counter_at(2, nullptr, nullptr)), "c3");
    EXPECT_EQ(text(trigger().get_flow_control_flag_at(1, nullptr)), "f2");
    // Two flags exist, so the index after the last gives null instead of a name.
    EXPECT_EQ(trigger().get_flow_control_flag_at(2, nullptr), nullptr);
    EXPECT_TRUE(trigger().is_flow_control_feature_configurable(PLV_CONFIG_FLAG_ACTION));
    EXPECT_EQ(static_cast<TEST_TREE_OBJECT*>(trigger().get_state_machine_flow_control())
                  ->attributes["state_machine_flow_expression"],
              PROGRAM);
}

// Calls with the same number join into one step, and another number starts a new one. So "t" and
// "tr" are taken back together, while "tri" is a step by itself.
TEST_P(TRIGGER_EDITOR, TypingAProgramIsOneStep) {
    add({"a"});
    edit([&] { trigger().set_state_machine_flow_control(true); });
    auto* object = static_cast<TEST_TREE_OBJECT*>(trigger().get_state_machine_flow_control());
    // A reference into the object, so undo and redo are seen through it as long as they write into
    // this same object.
    std::string& held = object->attributes["state_machine_flow_expression"];
    const auto type = [&](const char* typed, int typing) {
        edit([&] { trigger().edit_flow_control([&] { held = typed; }, typing); });
    };
    // Gives the program an empty text and saves it, as the state the undos below lead back to.
    type("", 0);
    save();
    type("t", 1);
    type("tr", 1);
    type("tri", 2);
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(held, "tr");
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(held, "");
    EXPECT_FALSE(tx->is_modified());
    EXPECT_TRUE(instance().redo());
    EXPECT_EQ(held, "tr");

    // What is saved stays within reach.
    save();
    // Saved before the next call with the same number. That call must not join this step, or undo
    // would jump past the saved text straight to "tr".
    type("trig", 2);
    save();
    type("trigg", 2);
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(held, "trig");
    EXPECT_FALSE(tx->is_modified());

    // What the text's own undo takes back is no step.
    type("trigger", 3);
    // Back at the saved text, so nothing is modified. The two calls with 3 left no steps, and the
    // next undo goes from "trig" to "tr".
    type("trig", 3);
    EXPECT_FALSE(tx->is_modified());
    EXPECT_TRUE(instance().undo());
    EXPECT_EQ(held, "tr");
}

// The faulty word stands after a line break, so the reported line has to be 2, counted from 1.
TEST_P(TRIGGER_EDITOR, ReportsErrorsOfTheProgram) {
    add({"a"});
    edit([&] { trigger().set_state_machine_flow_control(true); });
    std::string message;
    int line = 0;
    auto* object = static_cast<TEST_TREE_OBJECT*>(trigger().get_state_machine_flow_control());
    object->attributes["state_machine_flow_expression"] = "state one:\n  nonsense;";
    // The program was written directly into the object, and this call tells the session to look at
    // it again.
    trigger().set_flow_control_modified();
    EXPECT_FALSE(trigger().evaluate_flow_control_description(&message, &line));
    EXPECT_NE(message, "");
    EXPECT_EQ(line, 2);
    object->attributes["state_machine_flow_expression"] = "state one: if (condition1) trigger;";
    EXPECT_TRUE(trigger().evaluate_flow_control_description(&message, &line));
    EXPECT_GT(trigger().get_flow_control_lcell_usage(DEV_FAMILY_ENUM{}), 0);
    save();
    EXPECT_FALSE(needs_compilation());
    // A new position needs no compilation, so the need found below comes from the program, which
    // changes after this edit.
    edit([&] { trigger().set_trigger_position(MVR_PTYPE_POST); });
    object->attributes["state_machine_flow_expression"] = "state one: trigger;";
    trigger().set_flow_control_modified();
    EXPECT_TRUE(needs_compilation());
}

// The program names condition1. Once the level is called "start", the program no longer finds it,
// so renaming a level changes the program without touching its text.
TEST_P(TRIGGER_EDITOR, AProgramLosesTheLevelsThatAreRenamed) {
    add({"a"});
    edit([&] {
        trigger().set_state_machine_flow_control(true);
        trigger().get_state_machine_flow_control()->read_attribute("state_machine_flow_expression",
                                                                   "if (condition1) trigger;");
    });
    save();
    edit([&] { trigger().set_trigger_level_name(0, "start"); });
    EXPECT_TRUE(needs_compilation());
    EXPECT_TRUE(instance().undo());
    EXPECT_FALSE(needs_compilation());
    EXPECT_TRUE(instance().redo());
    EXPECT_TRUE(needs_compilation());

    EXPECT_TRUE(instance().undo());

    // Other changes meanwhile do not hide it.
    save_and_reopen();
    // The level is renamed while the program is not in use, and further edits follow. Switching
    // flow control on again still has to find that the program no longer fits.
    edit([&] { trigger().set_state_machine_flow_control(false); });
    edit([&] { trigger().set_trigger_level_name(0, "start"); });
    edit([&] { trigger().set_power_up_trigger_mode(true); });
    edit([&] { trigger().set_power_up_trigger_mode(false); });
    edit([&] { trigger().set_state_machine_flow_control(true); });
    EXPECT_TRUE(needs_compilation());
}

// As those open it who only want to acquire.
TEST_P(TRIGGER_EDITOR, ASessionWithoutConditionObjectsKeepsWhatTheyHold) {
    add({"a"});
    edit([&] {
        trigger().set_trigger_level_type(0, MVR_LTYPE_ADVANCED);
        condition(0).attributes["equation"] = "mbpm('1',{'a'})";
        // A child within a child, to see that the whole tree is kept and not just its first layer.
        condition(0).create_child_object(0)->create_child_object(0)->read_attribute("kind", "wire");
        trigger().set_state_machine_flow_control(true);
        trigger().get_state_machine_flow_control()->read_attribute("state_machine_flow_expression", PROGRAM);
        trigger().set_flow_control_counter_count(1);
        trigger().set_flow_control_flag_count(1);
    });
    save();
    close();
    // A plain session replaces the fixture's own, so nothing here makes the tree objects. It has
    // to carry what the file says about them along unread.
    tx = std::make_unique<MVR_TX_SESSION>();
    ASSERT_TRUE(tx->open_session(path.c_str()));
    EXPECT_FALSE(needs_compilation());
    // Changes both trigger and signal set, so the save has to write them anew and not merely leave
    // the old file alone.
    edit([&] {
        trigger().set_trigger_position(MVR_PTYPE_POST);
        signal_set().set_sample_depth(1024);
    });
    save();
    // Opened in the fixture's way again, with tree objects that can show what came through.
    reopen();
    auto* object = static_cast<TEST_TREE_OBJECT*>(trigger().get_state_machine_flow_control());
    EXPECT_EQ(object->attributes["state_machine_flow_expression"], PROGRAM);
    EXPECT_EQ(condition(0).attributes["equation"], "mbpm('1',{'a'})");
    ASSERT_EQ(condition(0).get_child_count(), 1);
    EXPECT_EQ(condition(0).get_child_object(0)->get_child_count(), 1);
}

// ---- The signal set, trigger and log that a commit chooses

TEST_P(TRIGGER_EDITOR, RemovingTheShownTriggerKeepsTheNodes) {
    build("a g(b c)");
    edit([&] {
        trigger().set_trigger_level(3);
        trigger().set_power_up_trigger_mode(true);
        trigger().set_storage_qualifier_mode(MVR_SQTYPE_PORT);
    });
    edit([&] { signal_set().set_trigger_in_pin("start"); });
    save();
    // Copied, because remove() destroys the objects these names come from.
    const std::string set_name = signal_set().get_name();
    const std::string trigger_name = trigger().get_name();
    EXPECT_TRUE(tx->remove(0, set_name.c_str(), trigger_name.c_str(), nullptr));
    EXPECT_EQ(rows(), "a g(b c)");
    EXPECT_EQ(text(signal_set().get_trigger_in_source()), "start");
    EXPECT_EQ(trigger().get_trigger_level(), 1);
    EXPECT_EQ(tx->get_num_instances(), 1);
    EXPECT_EQ(trigger().get_storage_qualifier_mode(), MVR_SQTYPE_OFF);
    EXPECT_EQ(text(trigger().get_storage_qualifier_port()), "auto_wdk_external_storage_qualifier");
    // The steps belong to the trigger that is gone, so none of them may be applied to the new one.
    EXPECT_FALSE(instance().is_undo_available());
    save();
    // Now the whole signal set goes, and the nodes with it.
    EXPECT_TRUE(tx->remove(0, signal_set().get_name(), nullptr, nullptr));
    EXPECT_EQ(rows(), "");
    add({"x"});
    EXPECT_EQ(rows(), "x"); // and nothing of the old tree
    EXPECT_EQ(rows(signal_set()), "x");
}

// Shows when a commit may change the trigger in place. Without logs a new condition replaces the
// old one; with a log the old trigger is kept and a second appears. A new depth concerns the
// signal set, so that is doubled instead.
TEST_P(TRIGGER_EDITOR, LogsStayWithTheConditionsTheyWereTakenWith) {
    add({"a"});
    tx->set_gui_logging(true);
    const auto count_triggers = [&] {
        return trigger().get_data_trigger()->get_signal_set()->get_num_triggers();
    };
    save();
    MVR_DATA_TRIGGER* first = trigger().get_data_trigger();
    edit([&] { trigger().set_trigger_position(MVR_PTYPE_POST); });
    save();
    EXPECT_EQ(trigger().get_data_trigger(), first); // a setting of the next run
    edit([&] { trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH); });
    save();
    EXPECT_EQ(count_triggers(), 1); // the old one had no logs
    ASSERT_NE(tx->create_new_log(0), nullptr);
    edit([&] { trigger().set_trigger_condition(0, 0, MVR_CTYPE_LOW); });
    save();
    EXPECT_EQ(count_triggers(), 2);
    edit([&] { signal_set().set_sample_depth(2048); });
    save();
    EXPECT_EQ(instance().get_data_instance()->get_num_signal_sets(), 2);
}

// The rows are x 0, g 1, a 2 and b 3. Two acquisitions are taken with opposite settings, and
// showing either must bring back its own conditions, also after the file is opened again.
TEST_P(TRIGGER_EDITOR, AnOldAcquisitionShowsItsOwnConditions) {
    build("x g(a b)");
    tx->set_gui_logging(true);
    const auto get_symbol = [&] {
        return text(trigger().get_mnemonics_plugin_info(1)->get_trigger_condition_symbol(0));
    };
    edit([&] {
        trigger().set_node_group_display_type(1, MVR_GTYPE_MNEMONICS_PLUG_IN);
        trigger().set_trigger_level(2);
        trigger().set_trigger_level_type(0, MVR_LTYPE_BASIC_OR);
        trigger().set_storage_qualifier_mode(MVR_SQTYPE_CONDITIONAL);
        trigger().set_storage_qualifier_level_type(0, MVR_LTYPE_BASIC_OR);
        trigger().get_trigger_in()->set_source_selected(MVR_TRIG_IO_TYPE_PIN);
        trigger().get_trigger_in()->set_enabled(true);
        trigger().get_trigger_out()->set_source_selected(MVR_TRIG_IO_TYPE_PIN, true);
    });
    const struct {
        MVR_DATA_TRIGGER_CONDITION condition;
        MVR_DATA_TRIGGER_CONDITION output;
        const char* symbol;
    } settings[] = {{MVR_CTYPE_HIGH, MVR_CTYPE_ACTIVE_HIGH, "GO"},
                    {MVR_CTYPE_FALLING_EDGE, MVR_CTYPE_ACTIVE_LOW, "STOP"}};
    std::vector<std::string> descriptions;
    std::vector<std::array<std::string, 3>> names;
    for (const auto& run : settings) {
        edit([&] {
            // The group in row 1 is left out, as its condition is the symbol of the mnemonics
            // plug-in set below.
            for (const int row : {0, 2, 3})
                trigger().set_trigger_condition(row, 0, run.condition);
            trigger().get_mnemonics_plugin_info(1)->set_trigger_condition_symbol(0, run.symbol);
            trigger().set_storage_qualifier_condition(2, 0, run.condition);
            trigger().set_trigger_in_condition(run.condition);
            trigger().set_trigger_out_condition(run.output);
        });
        MVR_DATA_LOG* log = tx->create_new_log(0);
        log->simulate_run();
        // Names and not pointers, since the session is reopened between the visits and the logs
        // are then other objects.
        names.push_back({log->get_signal_set()->get_name(), log->get_trigger()->get_name(), log->get_name()});
        descriptions.push_back(describe());
    }
    // Visits them as newest, older, newest, so the switch is tested in both directions.
    for (const int run : {1, 0, 1}) {
        SCOPED_TRACE(run);
        ASSERT_TRUE(tx->set_active(0, names[run][0].c_str(), names[run][1].c_str(), names[run][2].c_str()));
        EXPECT_EQ(describe(), descriptions[run]);
        // Says that the symbol of the other run is gone. That the own one is shown is left to
        // describe().
        EXPECT_NE(get_symbol(), settings[1 - run].symbol);
        save();
        reopen();
        EXPECT_EQ(describe(), descriptions[run]);
    }
}

// The samples were taken with the settings of that time.
TEST_P(TRIGGER_EDITOR, AnOldAcquisitionKeepsItsSettings) {
    add({"a"});
    tx->set_gui_logging(true);
    MVR_DATA_LOG* log = tx->create_new_log(0);
    log->simulate_run();
    const MVR_DATA_SIGNAL_SET* signals = log->get_signal_set();
    const auto switch_log_keeping = [&](bool on) {
        tx->set_gui_logging(on);
        save();
    };
    // Off and on again without an edit between: the log stays with its trigger, and the session
    // still uses the same signal set.
    switch_log_keeping(false);
    switch_log_keeping(true);
    EXPECT_EQ(trigger().get_data_trigger()->get_signal_set(), signals);
    EXPECT_EQ(log->get_trigger()->get_num_logs(), 1);
    switch_log_keeping(false);
    // Edited while logs are not kept. The signal set of the old samples must still read 128, so
    // the new depth has to end up in another one.
    edit([&] { signal_set().set_sample_depth(1024); });
    switch_log_keeping(true);
    EXPECT_EQ(signals->get_sample_depth(), 128);
    EXPECT_EQ(trigger().get_data_trigger()->get_signal_set()->get_sample_depth(), 1024);
}

// Earlier nodes have a buffer layout for each trigger, which the running node takes.
TEST_P(TRIGGER_EDITOR, EarlierNodesHaveTwoBufferLayouts) {
    MVR_DATA_INSTANCE_INFO info = instance().get_node_info();
    // Has to be set before the first save, so that the commits already follow the rules of this
    // version.
    info.version = 5;
    instance().get_data_instance()->set_node_info(info);
    add({"a"});
    edit([&] { trigger().set_power_up_trigger_mode(true); });
    save();
    // Sets type and size for the chosen trigger in one edit and leaves the normal one in view.
    const auto change = [&](bool power_up, int size) {
        edit([&] {
            trigger().set_power_up_trigger_view(power_up);
            trigger().set_trigger_type(MVR_TTYPE_SEGMENTED);
            trigger().set_segment_size(size);
            trigger().set_power_up_trigger_view(false);
        });
    };
    // The running node takes the normal layout as a value, so no compilation is due, while the
    // power-up layout needs one.
    change(false, 32);
    EXPECT_FALSE(needs_compilation());
    change(true, 64);
    EXPECT_TRUE(needs_compilation());
    save();
    reopen();
    // Each trigger comes back from the file with the size it was given, 32 and 64.
    EXPECT_EQ(trigger().get_segment_size(), 32);
    trigger().set_power_up_trigger_view(true);
    EXPECT_EQ(trigger().get_segment_size(), 64);
    EXPECT_TRUE(trigger().is_segment_enabled());
}

// The compiled design fixes the inputs of an analyzer that stands in the design's own text.
TEST_P(TRIGGER_EDITOR, AnAnalyzerOfTheDesignKeepsItsInputsAndChecksum) {
    MVR_DATA_INSTANCE_INFO info = instance().get_node_info();
    info.node_id = MVR_DATA_INSTANCE_INFO::WENDRAK_HDL_NODE_ID;
    instance().get_data_instance()->set_node_info(info);
    add({"z", "a", "m"});
    save();
    // Joins the trigger and the data wire of each position, "zzaamm" for z, a, m. The loop runs
    // over the trigger wires and reads the data wires by the same index, so it needs as many of
    // them.
    const auto wires = [&] {
        const MVR_DATA_SIGNAL_SET& set = *trigger().get_data_trigger()->get_signal_set();
        std::string names;
        for (int i = 0; i < set.get_trigger_wire_width(); ++i)
            names += text(set.get_trigger_wire_at(i)->get_name()) + text(set.get_data_wire_at(i)->get_name());
        return names;
    };
    EXPECT_EQ(wires(), "zzaamm");
    // Set in the data and saved there directly, without a commit that might judge it, as if a
    // compilation had left it in the file.
    trigger().get_data_trigger()->set_crc_value(0x1234);
    tx->get_data_session()->save(true);
    reopen();

    edit([&] { trigger().set_trigger_condition(0, 0, MVR_CTYPE_HIGH); });
    save();
    EXPECT_EQ(trigger().get_commited_crc_value(), 0x1234U); // the design is still the compiled one
    edit([&] {
        // Moves m to the top of the list. The wires must keep the order of the design, while the
        // new depth makes the stored checksum void.
        trigger().move_before_node(2, 2, 0, false);
        signal_set().set_sample_depth(1024);
    });
    save();
    EXPECT_EQ(wires(), "zzaamm");
    EXPECT_EQ(trigger().get_commited_crc_value(), 0U);
    // Saving once more must not bring the old checksum back merely because nothing has changed
    // since the last save.
    save();
    EXPECT_EQ(trigger().get_commited_crc_value(), 0U) << "the design is still the old one";
    trigger().get_data_trigger()->set_crc_value(0x5678); // as after a compilation
    save();
    EXPECT_EQ(trigger().get_commited_crc_value(), 0x5678U);
}

// The log is made and the run ended without samples. With the only node deleted as well, the
// commit must leave neither a trigger nor a log behind.
TEST_P(TRIGGER_EDITOR, AnAcquisitionWithoutSamplesLeavesNothing) {
    add({"a"});
    tx->set_gui_logging(false);
    save();
    ASSERT_NE(tx->create_new_log(0), nullptr);
    tx->end_run(0);
    edit([&] { trigger().delete_node(0, 0); });
    save();
    EXPECT_EQ(trigger().get_data_trigger(), nullptr);
    EXPECT_EQ(tx->get_log_at(0, false), nullptr);
    // The nodes come back from the undo steps, not from the data, which holds no trigger at this
    // point.
    EXPECT_TRUE(instance().undo());
    save();
    reopen();
    EXPECT_EQ(rows(), "a");
    // Switching log keeping on leads to another commit, which must not lose the node either.
    tx->set_gui_logging(true);
    save();
    reopen();
    EXPECT_EQ(rows(), "a");
}

// Runs the tests for both generations; those about basic OR levels skip themselves on generation
// 1.
FOR_BOTH_GENERATIONS(TRIGGER_EDITOR);

} // namespace
