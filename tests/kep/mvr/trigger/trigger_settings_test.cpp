/*
 * Checks the settings of a trigger through its setters and getters and through the XML element
 * behind them. A test sets a value or reads an element, then compares what the getter returns with
 * what the attribute holds, as the two may differ on purpose. Several results depend on state
 * outside the trigger, namely the node version and the sample depth and trigger in and out
 * switches of its signal set. The last tests cover unique names and the lifetime of a trigger that
 * was removed while one of its logs is held.
 */
#include "trigger_fixture.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

using TRIGGER_SETTINGS = TRIGGER_FIXTURE;

namespace {

// An absent attribute reads as "(none)", which keeps it apart from one that is present but empty.
std::string get_attribute(MVR_DATA_TRIGGER& trigger, const char* name, bool power_up = false) {
    return mvr_xml_get_attribute(trigger.get_dom_node(power_up), name).value_or("(none)");
}

} // namespace

TEST_F(TRIGGER_SETTINGS, new_element) {
    MVR_DATA_TRIGGER* trigger = m_signals->create_trigger("t", false);
    // The raw string begins with a line break, so the text from to_xml has to begin with one as
    // well. Attributes that were not set, such as segment_size, don't appear in a new element.
    EXPECT_EQ(to_xml(trigger->get_dom_node(false)), R"(
<trigger name="t" record_data_gap="true" storage_mode="off">
  <power_up_trigger/>
  <events/>
  <storage_qualifier_events>
    <transitional>
      <pwr_up_transitional/>
    </transitional>
  </storage_qualifier_events>
</trigger>)");
}

TEST_F(TRIGGER_SETTINGS, segment_size_is_a_power_of_two_within_the_depth) {
    MVR_DATA_TRIGGER* trigger = m_signals->create_trigger("t", false);
    // The setter returns true only if it stored the size as given. Otherwise it rounds down to a
    // power of two and keeps the result from 1 to the depth: 100 gives 64, 1000 gives 128, and
    // both 0 and -5 give 1.
    for (auto [size, stored] : {std::pair{128, 128}, {100, 64}, {0, 1}, {-5, 1}, {1, 1}, {1000, 128}}) {
        EXPECT_EQ(trigger->set_segment_size(size, false), size == stored) << size;
        EXPECT_EQ(trigger->get_segment_size(false), stored) << size;
        EXPECT_EQ(get_attribute(*trigger, "segment_size"), std::to_string(stored));
    }
    // This trigger belongs to no signal set and so has no depth to be measured against: even 64, a
    // valid size above, is refused and the size stays 1.
    MVR_DATA_TRIGGER alone(m_session->get_dom_doc());
    EXPECT_FALSE(alone.set_segment_size(64, false));
    EXPECT_EQ(alone.get_segment_size(false), 1);

    // A file may hold any number; it is brought into range before use.
    auto other = read_trigger("<trigger name='u' segment_size='1000'/>");
    // The plain getter returns the number as it was read, so code that divides samples into
    // segments needs the usable size.
    EXPECT_EQ(other->get_segment_size(false), 1000);
    EXPECT_EQ(other->get_usable_segment_size(false), 128);
}

TEST_F(TRIGGER_SETTINGS, power_up_segmentation_of_older_nodes_only) {
    MVR_DATA_TRIGGER* trigger = m_signals->create_trigger("t", false);
    // The two sizes differ so that the result shows which setting was used: 32 is the power-up
    // trigger's own, 64 that of the normal trigger.
    trigger->set_segment_size(64, false);
    trigger->set_segment_size(32, true);
    trigger->set_trigger_type(MVR_TTYPE_SEGMENTED, true);
    // With version 3 the power-up trigger keeps its own size and type. With 6 and 255 the normal
    // trigger's settings answer for it, and as that one was not made segmented, segments count as
    // disabled.
    for (auto [version, size] : {std::pair{3, 32}, {6, 64}, {255, 64}}) {
        set_node_version(version);
        EXPECT_EQ(trigger->get_segment_size(true), size) << version;
        EXPECT_EQ(trigger->is_segment_enabled(true), size == 32) << version;
    }
}

TEST_F(TRIGGER_SETTINGS, values_outside_the_tables) {
    MVR_DATA_TRIGGER* trigger = m_signals->create_trigger("t", false);
    // A continuous position has no text of its own in the element and is written as "pre".
    trigger->set_trigger_position(MVR_PTYPE_CONTINUOUS, false);
    EXPECT_EQ(get_attribute(*trigger, "position"), "pre");
    // The cast makes a value that is not a known trigger type; it is refused, and the attribute
    // then reads "circular".
    EXPECT_FALSE(trigger->set_trigger_type(static_cast<MVR_DATA_TRIGGER_TYPE>(2), false));
    EXPECT_EQ(get_attribute(*trigger, "trigger_type"), "circular");
    EXPECT_FALSE(trigger->set_storage_qualifier_type(MVR_SQTYPE_INVALID_TYPE));

    // An empty port name is replaced by the automatic one, and the port then counts as a pin.
    trigger->set_port_name("", MVR_MTYPE_CLASSIC_TAP);
    EXPECT_STREQ(trigger->get_port_name(), "auto_wdk_external_storage_qualifier");
    EXPECT_TRUE(trigger->is_port_pin());

    // A segmented trigger can't use a storage qualifier, so the getter reports off when asked with
    // false. The choice itself is kept, and asking with true still returns it.
    trigger->set_storage_qualifier_type(MVR_SQTYPE_START_STOP);
    trigger->set_trigger_type(MVR_TTYPE_SEGMENTED, false);
    EXPECT_EQ(trigger->get_storage_qualifier_type(false), MVR_SQTYPE_OFF);
    EXPECT_EQ(trigger->get_storage_qualifier_type(true), MVR_SQTYPE_START_STOP);
}

TEST_F(TRIGGER_SETTINGS, summary) {
    MVR_DATA_TRIGGER* trigger = m_signals->create_trigger("t", false);
    // The switch is in the signal set, but the trigger's summary shows it as "active high".
    m_signals->enable_trigger_out(true);
    EXPECT_STREQ(trigger->to_string(false),
                 "   trigger levels = 0\tsegment_size = 1\n   trigger type = circular\n"
                 "   trigger position = pre\n   trigger out = active high");
}

TEST_F(TRIGGER_SETTINGS, latency_and_counter_width) {
    MVR_DATA_TRIGGER* trigger = m_signals->create_trigger("t", false);
    set_node_version(6);
    EXPECT_EQ(trigger->get_trigger_out_latency_delay(), -1); // no levels
    trigger->append_new_level(true);
    // A version of 255 means that the inferred version decides: 255 with 6 gives the same 5 as
    // version 6 does. If that is 255 too, or the version is an unlisted one such as 7 or 254, the
    // latency is unknown and -1.
    struct {
        int version, inferred_version, latency;
    } const cases[] = {{3, 255, 4}, {6, 255, 5}, {255, 6, 5}, {255, 255, -1}, {7, 255, -1}, {254, 255, -1}};
    for (const auto& test : cases) {
        set_node_version(test.version, test.inferred_version);
        EXPECT_EQ(trigger->get_trigger_out_latency_delay(), test.latency) << test.version;
    }

    // The counter has to count through the samples of one segment: 128 of them, the whole depth,
    // need 7 bits, and 16 need 4.
    EXPECT_EQ(trigger->get_post_fill_count_width(), 7);
    trigger->set_segment_size(16, false);
    trigger->set_trigger_type(MVR_TTYPE_SEGMENTED, false);
    EXPECT_EQ(trigger->get_post_fill_count_width(), 4);
}

TEST_F(TRIGGER_SETTINGS, reads_older_elements) {
    // Both switches are turned on first, so that finding them off afterwards proves that reading
    // the element did it.
    m_signals->enable_trigger_in(true);
    m_signals->enable_trigger_out(true);
    auto trigger = read_trigger(
        "<trigger sample_depth='512' position='continuous' trigger_in='disable' trigger_out='high '"
        " storage_mode='Port' gap_record='yes' storage_qualifier_port_is_pin='true'"
        " storage_qualifier_port_tap_mode='probeonly'>"
        "<power_up_trigger trigger_out='disable' position='post'/>"
        "<storage_qualifier><transitional>01</transitional>"
        "<storage_qualifier_level>'wr' == high</storage_qualifier_level></storage_qualifier>"
        "<data name='l'>01</data></trigger>");
    // The element has no name, so an automatic one is made and also written back to the attribute.
    EXPECT_THAT(trigger->get_name(), testing::StartsWith("trigger"));
    EXPECT_EQ(get_attribute(*trigger, "name"), trigger->get_name());
    // The sample depth and trigger_in belong to the signal set now: reading moves them there and
    // takes the attributes out of the trigger's element.
    EXPECT_EQ(m_signals->get_sample_depth(), 512);
    EXPECT_EQ(get_attribute(*trigger, "sample_depth"), "(none)");
    EXPECT_EQ(trigger->get_trigger_position(false), MVR_PTYPE_PRE);
    EXPECT_EQ(trigger->get_trigger_position(true), MVR_PTYPE_POST);
    EXPECT_EQ(trigger->get_trigger_in(false), MVR_CTYPE_DISABLE);
    EXPECT_FALSE(m_signals->is_trigger_in_enabled());
    EXPECT_EQ(get_attribute(*trigger, "trigger_in"), "(none)");
    EXPECT_EQ(trigger->get_trigger_out(false), MVR_CTYPE_DONT_CARE); // an unknown text
    EXPECT_FALSE(m_signals->is_trigger_out_enabled());
    EXPECT_EQ(trigger->get_storage_qualifier_type(true), MVR_SQTYPE_OFF);
    // Texts are compared exactly: "Port" with a capital is no known storage mode and becomes off,
    // and "yes" for the gap record is not "true" and counts as false.
    EXPECT_EQ(get_attribute(*trigger, "storage_mode"), "off");
    EXPECT_FALSE(trigger->get_storage_qualifier_gap_record());
    EXPECT_TRUE(trigger->is_port_pin());
    EXPECT_EQ(trigger->get_port_tap_mode(), MVR_MTYPE_PROBEONLY_TAP);

    // The mask "01" is read from the left, one character for each wire: wire 0 is off, wire 1 is
    // on, and wires beyond its end count as on.
    EXPECT_FALSE(trigger->get_storage_qualifier_transitional(0, false));
    EXPECT_TRUE(trigger->get_storage_qualifier_transitional(1, false));
    EXPECT_TRUE(trigger->get_storage_qualifier_transitional(99, false)); // a mask shorter than the wires
    EXPECT_EQ(trigger->get_storage_qualifier_condition(0, 1, false), MVR_CTYPE_HIGH);
    // The element describes a single level, yet a level beyond it can be asked about and counts as
    // basic.
    EXPECT_TRUE(trigger->is_storage_qualifier_level_basic_condition(2));

    // The older form has its data directly in the trigger; reading wraps it in a log, just as
    // storage_qualifier becomes storage_qualifier_events.
    ASSERT_EQ(trigger->get_num_logs(), 1);
    EXPECT_STREQ(trigger->get_log_at(0)->get_name(), "l");
    std::string xml = to_xml(trigger->get_dom_node(false));
    EXPECT_THAT(xml, HasSubstr("<storage_qualifier_events>"));
    EXPECT_THAT(xml, Not(HasSubstr("<storage_qualifier>")));
    EXPECT_THAT(xml, HasSubstr("<log>"));
    EXPECT_THAT(m_messages, IsEmpty());
}

TEST_F(TRIGGER_SETTINGS, names_stay_unique) {
    MVR_DATA_TRIGGER* first = m_signals->create_trigger("first", false);
    MVR_DATA_TRIGGER* second = m_signals->create_trigger("second", false);
    MVR_DATA_TRIGGER* temporary = m_signals->create_trigger("temporary", true);
    EXPECT_FALSE(second->set_name("first"));
    EXPECT_FALSE(second->set_name(""));
    EXPECT_STREQ(second->get_name(), "second");
    // A trigger doesn't collide with itself, so setting the name it already has succeeds.
    EXPECT_TRUE(second->set_name(second->get_name()));

    // The temporary trigger never gets into the way of the named ones.
    EXPECT_FALSE(temporary->set_name("first"));
    EXPECT_TRUE(temporary->set_name("other"));
    EXPECT_EQ(m_signals->find_trigger("other"), temporary);
    temporary->remove();
    EXPECT_EQ(m_signals->find_trigger("other"), nullptr);
    EXPECT_EQ(m_signals->find_trigger("first"), first);
}

TEST_F(TRIGGER_SETTINGS, a_held_trigger_outlives_its_removal) {
    MVR_DATA_TRIGGER* trigger = m_signals->create_trigger("t", false);
    MVR_DATA_LOG* log = trigger->create_log("l", false);
    // The hold on the log is what keeps its trigger alive too; without it, the pointers used after
    // the removal would not be valid.
    log->hold();
    trigger->remove();
    EXPECT_EQ(m_signals->find_trigger("t"), nullptr);
    EXPECT_EQ(m_signals->get_num_triggers(), 0);
    EXPECT_TRUE(trigger->is_retired());

    // The acquisition goes on with what it holds.
    EXPECT_NE(trigger->create_log(nullptr, false), nullptr);
    EXPECT_EQ(log->get_trigger(), trigger);
    EXPECT_STREQ(trigger->get_name(), "t");
    // This gives up the hold, so neither the log nor the trigger may be used from here on.
    log->release();
}
