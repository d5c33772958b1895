/*
 * Checks the text that sums up what a trigger waits for, while one trigger is changed step by
 * step: basic levels, an advanced condition, a power-up trigger, a basic OR and at last a state
 * program. Each expected text builds on the edits before it, so the steps can't be reordered.
 * Changes go through the manager, and the summary is read from the data trigger below it.
 */
#include "controller_test.h"

#include <condition/breq_object.h>
#include <condition/breq_trigger_object.h>
#include <controller/breq_trigger_summary.h>

TEST_F(CONTROLLER_TEST, TellsWhatATriggerWaitsFor) {
    open_demo();
    // The summary reads the session's data, so what the manager holds has to be committed first.
    const auto get_summary = [this] {
        EXPECT_TRUE(manager.get_tx_session()->commit_session());
        return breq_get_trigger_summary(manager.get_trigger_object()->get_data_trigger()).toStdString();
    };
    EXPECT_EQ(get_summary(), "request: Rising Edge");
    const auto edit = [this](const std::function<void()>& change) {
        const BREQ_ACTION_GUARD guard(&manager);
        change();
    };
    edit([this] {
        constexpr int LIGHT = 1;
        // High on the group sets its three bits, which the summary writes as the number 7h. The
        // second level must be added before the condition at level index 1 is set.
        manager.set_trigger(LIGHT, 0, MVR_CTYPE_HIGH, -1);
        manager.set_trigger_level("2");
        manager.set_trigger(0, 1, MVR_CTYPE_LOW, -1);
    });
    EXPECT_EQ(get_summary(), "request: Rising Edge, light: 7h\nrequest: Low");

    // Builds the tree of light=4 by hand: a result box holds the comparison, which holds the bus
    // with its signals and the value. The manager is told of the change at the end, when the tree
    // is complete.
    edit([this] {
        manager.set_advanced_trigger(1, MVR_LTYPE_ADVANCED);
        BREQ_OBJECT_ARRAY* boxes = manager.get_condition_root(1, -1)->get_objects();
        const auto add = [boxes](int type) {
            BREQ_OBJECT* box = boxes->create();
            box->set_type(type);
            return box;
        };
        BREQ_OBJECT* comparison = boxes->create();
        comparison->set_symbol("Equality");
        BREQ_OBJECT* bus = add(BREQ_OTYPE_BUS);
        bus->get_properties().set_string_property(BREQ_SPROP_BUS_NAME, "light");
        for (const char* name : {"light[2]", "light[1]", "light[0]"}) {
            BREQ_OBJECT* signal = add(BREQ_OTYPE_NODE);
            signal->set_name(name);
            bus->attach_child(signal, false);
        }
        comparison->attach_child(bus, false);
        BREQ_OBJECT* value = add(BREQ_OTYPE_BUS_VALUE);
        value->get_properties().set_string_property(BREQ_SPROP_BUS_VALUE, "4");
        value->set_selected(true);
        comparison->attach_child(value, false);
        comparison->set_expanded(false);
        add(BREQ_OTYPE_RESULT)->attach_child(comparison, false);
        manager.update_advanced_modified_flag(true, true, manager.get_condition_root(1, -1));
    });
    // The advanced condition takes the place of "request: Low" in the second level.
    EXPECT_EQ(get_summary(), "request: Rising Edge, light: 7h\nlight=4");

    manager.enable_powerup_trigger(0, true);
    // The power-up trigger has levels of its own. High goes there, while the first part keeps its
    // rising edge and its value 4.
    edit([this] { manager.set_trigger(0, 0, MVR_CTYPE_HIGH, -1); });
    EXPECT_EQ(get_summary(),
              "request: Rising Edge, light: 7h\nlight=4\nPower-Up Trigger:\nrequest: High\nlight=0");
    manager.enable_powerup_trigger(0, false);

    edit([this] { manager.set_advanced_trigger(0, MVR_LTYPE_BASIC_OR); });
    // A level with a basic OR is named by its type, without its conditions.
    EXPECT_EQ(get_summary(), "Basic OR\nlight=4");

    manager.set_trigger_flow_control("State-based");
    manager.set_state_text(0, QString("// wait\n").repeated(20) + "trigger;", 0);
    // Of the 21 lines of the program nine are shown below the state's name, then the text is cut
    // with dots.
    EXPECT_EQ(get_summary(), "state ST1:" + QString("\n// wait").repeated(9).toStdString() + "...");
}
