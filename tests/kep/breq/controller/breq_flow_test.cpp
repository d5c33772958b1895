/*
 * Checks state-based programs, drawn conditions, instances and runs by editing through the manager
 * and reading back its answers. The tests start from the demo document that the fixture opens. An
 * edit marks the window as modified and sends hints; saving clears the mark and drops the hints,
 * so a later comparison sees new ones only. The window's tab decides whether a drawn condition is
 * shown, and such a condition has a history of its own beside the manager's undo steps.
 */
#include "controller_test.h"

#include <condition/breq_object.h>
#include <condition/breq_trigger_object.h>
#include <controller/breq_messages.h>
#include <mvr_data_trigger.h>

namespace {

class FLOW : public CONTROLLER_TEST {
protected:
    FLOW() { open_demo(); }

    // The hints sent so far, those of the saving included, are dropped at the end. A failed ASSERT
    // leaves just this helper, and the calling test goes on.
    void save() {
        ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
        ASSERT_FALSE(window.is_modified);
        take_hints();
    }
    BREQ_STATE_MACHINE_ERROR check() {
        BREQ_STATE_MACHINE_ERROR error;
        manager.check_state_machine(&error, -1);
        return error;
    }
    // A result box that is already there is used again. The counter under it gets no inputs, which
    // ADrawnConditionIsEditedInItsTab needs for its error message.
    void add_boxes(BREQ_TRIGGER_OBJECT* condition) {
        condition->begin_history();
        BREQ_OBJECT* result = condition->get_objects()->find_object_of_type(BREQ_OTYPE_RESULT);
        if (!result) {
            result = condition->get_objects()->create();
            result->set_type(BREQ_OTYPE_RESULT);
        }
        BREQ_OBJECT* counter = condition->get_objects()->create();
        counter->set_type(BREQ_OTYPE_COUNTER);
        ASSERT_TRUE(result->attach_child(counter, false));
    }
};

TEST_F(FLOW, EachEditOfAProgramIsOneToSave) {
    EXPECT_EQ(manager.get_state_count(-1), 1);
    manager.set_state_text(0, "lost"); // there is no program yet
    manager.set_trigger_flow_control("State-based");
    save();
    // An inner list entry is one notification, whose flags are joined. Renaming a state reports
    // the end of the action and nothing else, while the other edits also carry BREQ_HINT_TRIGGER.
    // The order matters, as later rows work on the states, the flag and the counters that earlier
    // rows made.
    const struct {
        std::function<void()> edit;
        std::vector<unsigned> hints;
    } edits[] = {
        {[&] { manager.set_state_count(2); },
         {BREQ_HINT_REBUILD | BREQ_HINT_TRIGGER, BREQ_HINT_ACTION_ENDED}},
        {[&] { manager.set_state_text(1, "goto ST1;"); },
         {BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER, BREQ_HINT_ACTION_ENDED}},
        {[&] { manager.set_state_name(1, "walking"); }, {BREQ_HINT_ACTION_ENDED}},
        {[&] { manager.set_flag_count(1); }, {BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER, BREQ_HINT_ACTION_ENDED}},
        {[&] { manager.set_flag_initial_value(0, 1); },
         {BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER, BREQ_HINT_ACTION_ENDED}},
        {[&] { manager.set_counter_count(2); },
         {BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER, BREQ_HINT_ACTION_ENDED}},
        {[&] { manager.set_counter_width(1, 12); },
         {BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER, BREQ_HINT_ACTION_ENDED}},
        {[&] {
             const QString name = "steps";
             manager.set_counter_name(1, &name);
         },
         {BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER, BREQ_HINT_ACTION_ENDED}},
        {[&] { manager.set_configurable(PLV_CONFIG_STATE_TRANSITION, false); },
         {BREQ_HINT_TRIGGER, BREQ_HINT_ACTION_ENDED}},
        {[&] { manager.set_unified_state_text("state a:\ntrigger;\nstate b:\ntrigger;"); },
         {BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER, BREQ_HINT_ACTION_ENDED}},
    };
    for (const auto& [edit, hints] : edits) {
        edit();
        EXPECT_EQ(take_hints(), hints);
        EXPECT_TRUE(window.is_modified);
        save();
        edit(); // the same again changes nothing
        EXPECT_TRUE(take_hints().empty());
        EXPECT_FALSE(window.is_modified);
        // While this object lives the manager ignores the edit, so set_state_count(7) leaves two
        // states. It ends with the pass, and the next edit of the table works again.
        const BREQ_GUI_UPDATE update;
        manager.set_state_count(7);
        EXPECT_EQ(manager.get_state_count(-1), 2);
    }
    // The edits are still there once the demo is opened again. The unified text named its states a
    // and b, which replaced the name walking given to state 1 before.
    open_demo();
    EXPECT_EQ(manager.get_state_names(-1), (QStringList{"a", "b"}));
    EXPECT_EQ(manager.get_counter_names(-1), (QStringList{"c1", "steps"}));
    int width = 0;
    unsigned initial_value = 1;
    manager.get_counter_name(1, -1, &width, &initial_value);
    EXPECT_EQ(width, 12);
    EXPECT_TRUE(manager.is_flag_name("f1", -1) && manager.is_condition_name("condition1", -1));
    // Names are compared with their case, so A is not state a. There is no c2, as the counter at
    // index 1 is called steps.
    EXPECT_FALSE(manager.is_state_name("A", -1) || manager.is_counter_name("c2", -1));
}

TEST_F(FLOW, ErrorsAreFoundInTheirState) {
    manager.set_trigger_flow_control("State-based");
    manager.set_state_count(5);
    EXPECT_FALSE(check().is_error);
    manager.set_state_text(4, "trigger;\nnonsense here;");
    const BREQ_STATE_MACHINE_ERROR error = check();
    EXPECT_TRUE(error.is_error);
    EXPECT_FALSE(error.message.isEmpty());
    EXPECT_EQ(error.state, 4);
    EXPECT_EQ(error.state_line, 2);

    const struct {
        int state;
        QString text;
        int line;
    } cases[] = {
        {0, "\n\nnonsense;", 3}, // the user sees the empty lines
        {0, "if (", 1},
        {1, "trigger;\ngoto X;\nstate X:\ntrigger;", 3},
        {4, "trigger;\n\ngoto", 3},
    };
    for (const auto& [state, text, line] : cases) {
        // State 4 still has the faulty text from above at first, so it is made valid before the
        // tested text is set. The undo at the end takes that text back, as an error left in state
        // 0 could hide the one in state 1.
        manager.set_state_text(4, "trigger;");
        manager.set_state_text(state, text);
        const BREQ_STATE_MACHINE_ERROR found = check();
        EXPECT_TRUE(found.is_error) << text.toStdString();
        EXPECT_EQ(found.state, state) << found.message.toStdString();
        EXPECT_EQ(found.state_line, line) << found.message.toStdString();
        manager.on_edit_undo();
    }
}

TEST_F(FLOW, AProgramWithItsResourcesIsUndoneAsAWhole) {
    manager.set_trigger_flow_control("State-based");
    manager.set_sample_depth("256");
    // State count, flags, counters and the text of state 0 in one string. An empty list of names
    // still leaves its blanks, so three blanks after the 1 mean neither flags nor counters.
    const auto get_all = [&] {
        return QString("%1 %2 %3 %4")
            .arg(manager.get_state_count(-1))
            .arg(manager.get_flag_names(-1).join(' '), manager.get_counter_names(-1).join(' '),
                 manager.get_state_text(0, -1))
            .toStdString();
    };
    manager.set_flag_count(2);
    manager.set_state_count(3);
    // Both text edits pass the same last argument and are undone in one step. So the five edits
    // take four undos, and "tr" is in none of the expected strings.
    manager.set_state_text(0, "tr", 1);
    manager.set_state_text(0, "trigger;\n", 1);
    manager.set_counter_count(1);
    EXPECT_EQ(get_all(), "3 f1 f2 c1 trigger;\n");
    const std::vector<std::string> states = {"3 f1 f2  trigger;\n", "3 f1 f2  trigger;", "1 f1 f2  trigger;",
                                             "1   trigger;"};
    for (const std::string& state : states) {
        manager.on_edit_undo();
        EXPECT_EQ(get_all(), state);
    }
    // The sample depth was set before those five edits, so the four undos must not reach it.
    int depth = 0;
    manager.get_sample_depth(&depth, -1);
    EXPECT_EQ(depth, 256);
    for (int i = 0; i < 4; ++i)
        manager.on_edit_redo();
    EXPECT_EQ(get_all(), "3 f1 f2 c1 trigger;\n");
}

TEST_F(FLOW, EachInstanceHasItsOwnKindOfConditions) {
    manager.set_storage_qualifier_type("Start/Stop");
    manager.set_advanced_trigger(-2, MVR_LTYPE_ADVANCED);
    ASSERT_TRUE(manager.add_instance());
    manager.set_storage_qualifier_type("Conditional");
    manager.set_advanced_trigger(-3, MVR_LTYPE_ADVANCED);
    // The answer has to depend on the instance that is asked for and not on the current one, so
    // both are made current in turn.
    for (const int current : {0, 1}) {
        manager.set_instance(current);
        EXPECT_TRUE(manager.is_advanced_trigger(-2, 0));
        EXPECT_FALSE(manager.is_advanced_trigger(-3, 0));
        EXPECT_TRUE(manager.is_advanced_trigger(-3, 1));
        EXPECT_FALSE(manager.is_advanced_trigger(-2, 1));
    }
    EXPECT_FALSE(manager.is_advanced_trigger(-4, 1));
}

TEST_F(FLOW, ADrawnConditionIsEditedInItsTab) {
    // Even with this tab shown, there is no condition to return until condition 0 is made a drawn
    // one.
    window.tab = {BREQ_WINDOW::TAB_ADVANCED, 0};
    EXPECT_EQ(manager.get_shown_condition(), nullptr);
    manager.set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
    BREQ_TRIGGER_OBJECT* condition = manager.get_shown_condition();
    ASSERT_TRUE(condition);
    EXPECT_EQ(condition, manager.get_condition_root(0, 0));
    EXPECT_FALSE(manager.is_counter_operator_used());
    add_boxes(condition);
    EXPECT_TRUE(manager.is_counter_operator_used());
    save();
    EXPECT_EQ(messages.take_ids().front(),
              breq_msg_obreq_error_in_advanced_trigger.get_id()); // the counter counts nothing
    // With the advanced tab shown, the call marks the document as modified and sends one hint. In
    // the setup tab, where no condition is shown, the same call sends none.
    manager.update_advanced_modified_flag(true, true);
    EXPECT_TRUE(window.is_modified);
    EXPECT_EQ(take_hints(), std::vector<unsigned>{BREQ_HINT_IDLE | BREQ_HINT_VALIDITY | BREQ_HINT_INSTANCES});
    window.tab = {BREQ_WINDOW::TAB_SETUP};
    EXPECT_EQ(manager.get_shown_condition(), nullptr);
    manager.update_advanced_modified_flag(true, true);
    EXPECT_TRUE(take_hints().empty());
    MVR_DATA_TRIGGER_CONDITION drawn{};
    manager.get_node(0, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, 0, &drawn);
    EXPECT_EQ(drawn, 9);
}

TEST_F(FLOW, DrawnConditionsComeBackWhenADuplicateIsUndone) {
    manager.enable_powerup_trigger(-1, true);
    manager.set_instance(0);
    manager.set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
    window.tab = {BREQ_WINDOW::TAB_ADVANCED, 0};
    BREQ_TRIGGER_OBJECT* condition = manager.get_shown_condition();
    BREQ_OBJECT* detector = condition->get_objects()->create();
    detector->set_type(BREQ_OTYPE_DETECTOR);
    // Each call is one step in the condition's own history, and the manager is then told whether
    // that history counts as modified. The box is looked up by type every time, so nothing rests
    // on the pointer from its creation.
    const auto set = [&](const char* pattern, BREQ_PROPERTY_COPY copy) {
        condition->get_objects()
            ->find_object_of_type(BREQ_OTYPE_DETECTOR)
            ->get_properties()
            .set_string_property(BREQ_SPROP_PATTERN, pattern, copy);
        condition->get_history()->record();
        manager.update_advanced_modified_flag(true, condition->get_history()->is_modified());
    };
    // The normal pattern comes first, then the power-up one: RF is R for normal and F for
    // power-up.
    const auto get_patterns = [&] {
        const BREQ_PROPERTY& properties =
            condition->get_objects()->find_object_of_type(BREQ_OTYPE_DETECTOR)->get_properties();
        return (properties.get_string_property(BREQ_SPROP_PATTERN, BREQ_NORMAL_COPY) +
                properties.get_string_property(BREQ_SPROP_PATTERN, BREQ_POWER_UP_COPY))
            .toStdString();
    };
    condition->begin_history();
    set("L", BREQ_POWER_UP_COPY);
    set("R", BREQ_NORMAL_COPY);
    set("F", BREQ_POWER_UP_COPY);
    save();

    // Duplicating puts the normal pattern over the power-up one, RF to RR. The manager's undo
    // brings back F and the unmodified state. The condition's undo then goes one drawing step
    // further back, from F to L.
    ASSERT_TRUE(manager.duplicate_powerup_trigger(-1));
    EXPECT_EQ(get_patterns(), "RR");
    EXPECT_TRUE(window.is_modified);
    manager.on_edit_undo();
    EXPECT_EQ(get_patterns(), "RF");
    EXPECT_FALSE(window.is_modified);
    condition->get_history()->undo();
    EXPECT_EQ(get_patterns(), "RL");
    condition->get_history()->redo();
    manager.on_edit_redo();
    EXPECT_EQ(get_patterns(), "RR");
    // What was drawn since stays.
    set("H", BREQ_NORMAL_COPY);
    // The patterns are HR by now. Undoing the duplicate restores the power-up pattern alone, and H
    // needs the undo of the condition's own history.
    manager.on_edit_undo();
    EXPECT_EQ(get_patterns(), "HF");
    condition->get_history()->undo();
    EXPECT_EQ(get_patterns(), "RF");
}

TEST_F(FLOW, StandsWhereTheRunDoesAndElseWhereTheShownCaptureEnded) {
    MVR_TX_SESSION* const session = manager.get_tx_session();
    // The state is written to one log and asked of the manager, so a match shows that this log is
    // the one it reads.
    const auto stand = [&](MVR_DATA_LOG* log, int state) {
        log->set_state_value(state);
        EXPECT_EQ(manager.get_state_current_value(0), state);
    };
    ASSERT_TRUE(manager.get_logging());
    MVR_DATA_LOG* const log = session->create_new_log(0);
    stand(log, 1);
    log->simulate_run();
    EXPECT_TRUE(manager.set_view_log(0, log));
    stand(log->get_trigger()->create_log(nullptr, false), 2); // the next pass of a run that repeats
    // With the run over, the manager falls back from 2 to the log given to set_view_log, which
    // holds 1.
    session->end_run(0);
    EXPECT_EQ(manager.get_state_current_value(0), 1);

    manager.set_logging(false);
    {
        // The braces end the action before the next log is created.
        const BREQ_ACTION_GUARD guard(&manager);
        manager.get_trigger_object()->set_trigger_condition(0, 0, MVR_CTYPE_FALLING_EDGE);
    }
    stand(session->create_new_log(0), 3); // the shown capture stays with its condition
    session->end_run(0);
    EXPECT_EQ(manager.get_state_current_value(0), 1);
}

TEST_F(FLOW, LevelsCanBeSwitchedOff) {
    manager.set_trigger_level(QString("2"));
    manager.toggle_pattern(1);
    EXPECT_FALSE(manager.is_pattern_enabled(1));
    manager.on_edit_undo();
    EXPECT_TRUE(manager.is_pattern_enabled(1));
    manager.toggle_pattern(1);
    // Pattern 1 was switched off again just above, yet it counts as enabled once the flow is
    // state-based.
    manager.set_trigger_flow_control("State-based");
    EXPECT_TRUE(manager.is_pattern_enabled(1));
    EXPECT_TRUE(manager.is_pattern_enabled(-3));
    manager.disable_storage_qualifier(true);
    EXPECT_FALSE(manager.is_pattern_enabled(-3));
}

} // namespace
