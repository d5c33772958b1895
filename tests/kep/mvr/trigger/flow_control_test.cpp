/*
 * Covers the flow control program of a trigger: storing it with its power-up program, settings,
 * counters and flags, and compiling it into a factory. The program's text comes first, since
 * counters and flags can't be added without one, and the names it uses must be declared before it
 * compiles. Values go through the trigger's setters and are read back from the same trigger or
 * from one rebuilt out of its XML.
 */
#include "trigger_fixture.h"

#include <kep_plv.h>

using testing::HasSubstr;

class FLOW_CONTROL : public TRIGGER_FIXTURE {
protected:
    // The level needs a name because programs refer to it, as in "if (c0 && n > 2)".
    FLOW_CONTROL() {
        m_trigger = m_signals->create_trigger("t", false);
        m_trigger->append_new_level(true);
        m_trigger->set_trigger_level_name(0, "c0");
    }

    void set_program(const std::string& text) { m_trigger->set_state_machine_flow_control_expr(&text); }

    MVR_DATA_TRIGGER* m_trigger;
};

TEST_F(FLOW_CONTROL, nothing_stored) {
    // The old text shows that a failed read empties the string rather than leaving it alone.
    std::string text = "old";
    EXPECT_FALSE(m_trigger->get_state_machine_flow_control_expr(&text));
    EXPECT_EQ(text, "");
    EXPECT_EQ(m_trigger->get_state_machine_flow_control_configurable_setting(), 0);
    EXPECT_EQ(m_trigger->get_flow_control_resource_counter_count(), 0);
    EXPECT_FALSE(m_trigger->append_flow_control_resource_counter("n", 4, 0)); // the program comes first
    EXPECT_FALSE(m_trigger->append_flow_control_resource_flag("f", 0));
}

TEST_F(FLOW_CONTROL, programs_and_mask) {
    set_program("first");
    // Replaces the first program. The text holds "]]>", which would end a CDATA section, and a
    // letter outside ASCII, and both must come back unchanged from the XML.
    set_program("// a]]>b \u00E9\ntrigger;");
    const std::string power_up = "state s:";
    m_trigger->set_pwr_up_state_machine_flow_control_expr(&power_up);
    m_trigger->set_state_machine_flow_control_mode(true);
    // Only the lower six bits are kept, so 64 reads back as 0. The 37 comes last and is the value
    // expected after the round trip below.
    for (int mask : {63, 0, 64, 37}) {
        m_trigger->set_state_machine_flow_control_configurable_setting(mask);
        EXPECT_EQ(m_trigger->get_state_machine_flow_control_configurable_setting(), mask & 63);
    }

    auto trigger = read_trigger(to_xml(m_trigger->get_dom_node(false)));
    std::string text;
    EXPECT_TRUE(trigger->get_state_machine_flow_control_expr(&text));
    EXPECT_EQ(text, "// a]]>b \u00E9\ntrigger;");
    EXPECT_TRUE(trigger->get_pwr_up_state_machine_flow_control_expr(&text));
    EXPECT_EQ(text, power_up);
    EXPECT_TRUE(trigger->is_in_state_machine_flow_control_mode());
    EXPECT_EQ(trigger->get_state_machine_flow_control_configurable_setting(), 37);
}

TEST_F(FLOW_CONTROL, resources) {
    // An empty program is enough for counters and flags to be accepted.
    set_program("");
    // The initial value is stored as an unsigned 32-bit number, so -1 becomes 4294967295, whatever
    // the width of 4 would hold.
    EXPECT_TRUE(m_trigger->append_flow_control_resource_counter("n", 4, -1));
    EXPECT_TRUE(m_trigger->append_flow_control_resource_flag("f", 1));
    EXPECT_TRUE(m_trigger->append_flow_control_resource_counter("m", 8, 3));
    EXPECT_THAT(to_xml(m_trigger->get_dom_node(false)),
                HasSubstr("<counter initial_value=\"4294967295\" name=\"n\" width=\"4\"/>"));
    EXPECT_EQ(m_trigger->get_flow_control_resource_counter_count(), 2);
    EXPECT_EQ(m_trigger->get_flow_control_resource_flag_count(), 1);

    std::string name;
    int width = 0;
    unsigned value = 0;
    EXPECT_TRUE(m_trigger->get_flow_control_resource_counter(0, &name, &width, &value));
    EXPECT_EQ(value, 0xFFFFFFFFu);
    // Counters have indices of their own: "m" was added third, after a flag, but is counter 1.
    EXPECT_TRUE(m_trigger->get_flow_control_resource_counter(1, &name, &width, &value));
    EXPECT_EQ(name, "m");
    EXPECT_EQ(width, 8);
    EXPECT_EQ(value, 3u);
    EXPECT_FALSE(m_trigger->get_flow_control_resource_counter(2, &name, &width, &value));
    EXPECT_FALSE(m_trigger->get_flow_control_resource_counter(-1, &name, &width, &value));
    // The failed calls have emptied the name that was read before.
    EXPECT_EQ(name, "");
}

TEST_F(FLOW_CONTROL, compiles_once_for_the_triggers_life) {
    set_program("if (unknown) trigger;");
    EXPECT_EQ(m_trigger->get_flow_control_factory(false), nullptr);
    set_program("state s: if (c0 && n > 2) begin set f; trigger; end else increment n;");
    // The program is sound, but n and f are not declared yet. The two failures are not remembered,
    // so the call after the declarations compiles it.
    EXPECT_EQ(m_trigger->get_flow_control_factory(false), nullptr);
    m_trigger->append_flow_control_resource_counter("n", 4, 0);
    m_trigger->append_flow_control_resource_flag("f", 0);
    PLV_FLOW_CONTROL_FACTORY* factory = m_trigger->get_flow_control_factory(false);
    ASSERT_NE(factory, nullptr);
    EXPECT_NE(factory->get_root(), nullptr);
    EXPECT_EQ(factory->get_state_name_map()->get_name_count(), 1);
    set_program("trigger;");
    // Once compiled, the factory stays, even though the program has been replaced. A pointer to it
    // therefore remains good after such a change.
    EXPECT_EQ(m_trigger->get_flow_control_factory(false), factory);
}
