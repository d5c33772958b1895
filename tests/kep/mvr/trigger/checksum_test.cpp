/*
 * Pins the checksum of a trigger, first by fixed values of the two CRC functions and then by the
 * text that goes into the checksum of a whole trigger. Tests build a trigger in a signal set of
 * their own, choose a node version and compare the result with a fixed number or with join, which
 * computes both halves from text spelled out in the test. Passing true to get_crc_value calculates
 * anew and stores nothing, while false keeps its result in the trigger's element and returns that
 * from then on. Tests that change a trigger between checks therefore pass true.
 */
#include "trigger_fixture.h"

#include <future>

using testing::IsEmpty;

namespace {

// The function takes a first bit and a number of bits, not bytes: "123456789" is 72 bits from bit
// 0.
std::uint32_t crc16(const std::string& text) {
    return MVR_DATA_TRIGGER::calculate_16_bit_crc(reinterpret_cast<const unsigned char*>(text.data()), 0,
                                                  text.size() * 8);
}

std::uint32_t crc8(const std::string& text) {
    return MVR_DATA_TRIGGER::calculate_8_bit_crc(reinterpret_cast<const unsigned char*>(text.data()), 0,
                                                 text.size() * 8);
}

} // namespace

// Instance and signal set of its own: the checksum covers every name.
class CHECKSUM : public TRIGGER_FIXTURE {
protected:
    // Replaces the fixture's signal set in m_signals, so add_wire fills the new set and the seven
    // wires of the fixture stay out of the checksum.
    CHECKSUM() {
        m_signals = m_instance->create_signal_set("checksum", false);
        m_signals->set_clock("clk", MVR_DATA_SIGNAL_SET::POSEDGE, MVR_MTYPE_CLASSIC_TAP);
    }

    // Wires are added before this is called, so that the level has a place for each of them. The
    // signal set hands out the pointer, and the tests don't delete it.
    MVR_DATA_TRIGGER* create_trigger() {
        MVR_DATA_TRIGGER* trigger = m_signals->create_trigger("t", false);
        trigger->append_new_level(true);
        trigger->create_storage_qualifier_levels(true);
        return trigger;
    }

    // For nodes that are not routed incrementally.
    static std::uint32_t join(const std::string& critical, const std::string& non_critical) {
        // The critical half goes to the upper 16 bits: 0x1234 and 0xABCD give 0x1234ABCD. The
        // shift binds tighter than the bitwise or, so no parentheses are needed.
        return crc16(critical) << 16 | crc16(non_critical);
    }
};

TEST(TRIGGER_CRC, check_values) {
    EXPECT_EQ(crc16("123456789"), 0x4B37u);
    EXPECT_EQ(crc8("123456789"), 0xC2u);
    // With no bits to take in, the result is the starting value of the register.
    EXPECT_EQ(crc16(""), 0xFFFFu);
    EXPECT_EQ(crc8(""), 0xFFu);
    // Three zero bytes are 24 bits, two full rounds of 12, so the register is back at its starting
    // value.
    EXPECT_EQ(crc8(std::string(3, '\0')), 0xFFu); // the register repeats after 12 bits
    // The bytes are 0x10 and 0x03, the character '1' (0x31) moved up by four bits. Reading eight
    // bits from bit 4 takes the upper half of the first byte as the low digit and the lower half
    // of the second as the high digit, which shows that bits count from the least significant one.
    const unsigned char shifted[] = {0x31 << 4 & 0xFF, 0x31 >> 4};
    EXPECT_EQ(MVR_DATA_TRIGGER::calculate_16_bit_crc(shifted, 4, 8), crc16("1"));
}

TEST_F(CHECKSUM, current_node) {
    add_wire("a");
    add_wire("b");
    set_node_version(6);
    MVR_DATA_TRIGGER* trigger = create_trigger();
    EXPECT_EQ(trigger->get_crc_value(true), 0xF76C40FEu);
    // Calculating anew must leave the document as it was; only the next call, with false, writes
    // the attribute.
    EXPECT_EQ(mvr_xml_get_attribute(trigger->get_dom_node(false), "CRC"), std::nullopt);
    EXPECT_EQ(trigger->get_crc_value(false), 0xF76C40FEu);
    // Stored as hexadecimal digits in capitals, without a prefix.
    EXPECT_EQ(mvr_xml_get_attribute(trigger->get_dom_node(false), "CRC"), "F76C40FE");

    // The stored value holds, whatever changes.
    m_signals->set_sample_depth(256);
    EXPECT_EQ(trigger->get_crc_value(false), 0xF76C40FEu);
    EXPECT_NE(trigger->get_crc_value(true), 0xF76C40FEu);
    // A zero that was set explicitly is a stored value like any other and is not replaced by a
    // calculation.
    trigger->set_crc_value(0);
    EXPECT_EQ(trigger->get_crc_value(false), 0u);
}

TEST_F(CHECKSUM, unknown_versions_have_none) {
    add_wire("a");
    MVR_DATA_TRIGGER* trigger = create_trigger();
    // The inferred version is left at 255 here, so 255 as the version has nothing to fall back on.
    for (int version : {0, 7, 254, 255}) {
        set_node_version(version);
        EXPECT_EQ(trigger->get_crc_value(false), 0u) << version;
    }
    // With 255 as the version, the inferred version 6 decides. The same trigger gave 0 several
    // times before, so a zero for an unknown version must not have been stored, or it would come
    // back here.
    set_node_version(255, 6);
    EXPECT_NE(trigger->get_crc_value(false), 0u);
}

// The message may be a box that stands until somebody reads it.
TEST_F(CHECKSUM, an_unknown_version_is_reported_without_the_document_lock) {
    // Asks, at the moment the message is shown, whether another thread could take the document
    // lock. The thread that shows the message can't test this itself: it might be the owner, and
    // try_lock on a mutex one already holds proves nothing.
    class DISPLAY : public POSTED_MESSAGES {
        void internal_error_display(const char*) override {
            is_document_free = std::async(std::launch::async, [] {
                                   const bool is_free = mvr_xml_dom_mutex().try_lock();
                                   // Given back at once, as the calculation may need the lock
                                   // again after the message.
                                   if (is_free) mvr_xml_dom_mutex().unlock();
                                   return is_free;
                               }).get();
        }

    public:
        // Stays empty if no message came, so the comparison with true below fails for a missing
        // message as well as for a held lock.
        std::optional<bool> is_document_free;
    } display;
    set_node_version(7);
    EXPECT_EQ(create_trigger()->get_crc_value(false), 0u);
    EXPECT_EQ(display.is_document_free, true);
}

TEST_F(CHECKSUM, what_counts_for_each_version) {
    add_wire("a", MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true);
    add_wire("b");
    m_signals->enable_trigger_in(true);
    m_signals->set_trigger_in_node("tin", MVR_MTYPE_CLASSIC_TAP);
    m_signals->set_trigger_out_node("tout"); // not enabled, so not counted
    m_signals->set_ruv_event_enabled(true);
    MVR_DATA_TRIGGER* trigger = create_trigger();
    trigger->set_power_up_mode(true);
    trigger->set_trigger_position(MVR_PTYPE_CENTER, true);
    trigger->set_trigger_in(MVR_CTYPE_HIGH, true);
    trigger->set_trigger_condition(1, 0, MVR_CTYPE_RISING_EDGE, true, true);
    trigger->set_storage_qualifier_type(MVR_SQTYPE_CONDITIONAL);
    trigger->set_storage_qualifier_condition(0, 0, MVR_CTYPE_HIGH, true, true);

    // Clock, then both wires twice because they were added as MVR_WTYPE_BOTH, then the trigger-in
    // node and the event. It is the same for every version, and "tout" is absent.
    const std::string rest = "clk^a;b;^a;b;^tin^ruvevent";
    const std::string critical = "2|2|1|128|Y|N";
    const std::string power_up = "pwruponccntedcre";
    // All versions see the same trigger. Versions 1 to 3 leave out what was set for power-up, 4
    // and 5 append it, and 6 also has one more field before "Y" and the storage qualifier at the
    // end.
    struct {
        int version;
        std::string critical;
    } const cases[] = {
        {1, critical},
        {2, critical},
        {3, critical}, // a level without expression adds nothing
        {4, critical + power_up},
        {5, critical + power_up},
        {6, "2|2|1|128|1|Y|N" + power_up + "sqc1|1|gronh"},
    };
    for (const auto& test : cases) {
        set_node_version(test.version);
        // Must calculate anew, or each later version would get the value stored for the first.
        EXPECT_EQ(trigger->get_crc_value(true), join(test.critical, rest)) << test.version;
    }

    trigger->set_storage_qualifier_type(MVR_SQTYPE_TRANSITIONAL);
    // Turns "gron" in the text into "groff", which then stays for the port type below.
    trigger->set_storage_qualifier_gap_record(false);
    trigger->commit_storage_qualifier_transitional(u"0", true);
    EXPECT_EQ(trigger->get_crc_value(true), join("2|2|1|128|1|Y|N" + power_up + "sqt1|1|groffd", rest));
    trigger->set_storage_qualifier_type(MVR_SQTYPE_PORT);
    EXPECT_EQ(trigger->get_crc_value(true), join("2|2|1|128|1|Y|N" + power_up + "sqp1|groff", rest));

    // The segment size 32 shows up twice, as the field before "Y" and in "s32", and "cnt" moves to
    // the end of the power-up part.
    trigger->set_trigger_type(MVR_TTYPE_SEGMENTED, false);
    trigger->set_segment_size(32, false);
    EXPECT_EQ(trigger->get_crc_value(true), join("2|2|1|128|32|Y|Npwrupons32edcrecnt", rest));
    // The size of 32 is still set, but outside the segmented type the field is 1 again.
    trigger->set_trigger_type(MVR_TTYPE_CIRCULAR, false);
    EXPECT_EQ(trigger->get_crc_value(true), join("2|2|1|128|1|Y|N" + power_up + "sqp1|groff", rest));

    // A high trigger-in left no mark in the text above; a low one adds "inl" between the power-up
    // part and the storage qualifier. Disabling the qualifier for power-up adds the last "off".
    trigger->set_trigger_in(MVR_CTYPE_LOW, true);
    trigger->set_storage_qualifier_disabled(true, true);
    trigger->set_trigger_out(MVR_CTYPE_ACTIVE_LOW, true); // not enabled
    EXPECT_EQ(trigger->get_crc_value(true), join("2|2|1|128|1|Y|N" + power_up + "inlsqp1|groffoff", rest));
}

TEST_F(CHECKSUM, expressions_and_programs_count) {
    add_wire("a");
    set_node_version(6);
    MVR_DATA_TRIGGER* trigger = create_trigger();
    // The program below refers to the level by this name.
    trigger->set_trigger_level_name(0, "c");
    std::uint32_t basic = trigger->get_crc_value(true);
    // False switches the level from basic conditions to an expression, which has to happen before
    // its text can count.
    trigger->set_trigger_level_cond_expr_type(0, false);
    ASSERT_TRUE(trigger->set_advanced_trigger_expression(0, "'a'", false));
    // Taken from the trigger because its form is not fixed by this test. The check that it isn't
    // empty keeps the comparison with join from passing without any expression in it.
    const std::string expression = trigger->get_advanced_trigger_crc_string(0);
    EXPECT_FALSE(expression.empty());
    EXPECT_EQ(trigger->get_crc_value(true), join("1|1|1|128|1|N|N" + expression, "clk^a;^a;^"));
    EXPECT_NE(trigger->get_crc_value(true), basic);

    const std::string program = "if (c) trigger;";
    trigger->set_state_machine_flow_control_expr(&program);
    // A stored program counts only once the mode is on. Until then the result is null, and a
    // std::string must not be made from it.
    EXPECT_EQ(trigger->get_state_machine_flow_control_crc_string(), nullptr);
    trigger->set_state_machine_flow_control_mode(true);
    const std::string flow = trigger->get_state_machine_flow_control_crc_string();
    EXPECT_FALSE(flow.empty());
    EXPECT_EQ(trigger->get_crc_value(true), join("1|1|1|128|1|N|N" + expression + flow, "clk^a;^a;^"));
}

// Wires routed after the compilation exist only in designs with older nodes, which are known from their file.
TEST_F(CHECKSUM, incremental_route) {
    MVR_DATA_SESSION* session =
        read(R"(<session><instance name="i"><node_ip_info version="4"/><signal_set name="s">
        <clock name="clk"/><config sample_depth="128"/>
        <signal_vec>
          <trigger_input_vec><wire name="a"/><wire name="c" tap_mode="advanced"/></trigger_input_vec>
          <data_input_vec><wire name="a"/><wire name="b" tap_mode="advanced"/></data_input_vec>
          <storage_qualifier_input_vec/>
        </signal_vec>
        <presentation><unified_setup_data_view/><data_view/><setup_view/></presentation>
        <trigger name="t"><events><level/></events></trigger>
        </signal_set></instance></session>)");
    MVR_DATA_TRIGGER* trigger = session->get_instance_at(0)->get_signal_set_at(0)->get_trigger_at(0);
    // Checked first because join does not describe such a trigger, so the value below is a number
    // written out. One trigger input and one data input have the advanced tap mode.
    EXPECT_TRUE(trigger->is_using_incremental_route());
    EXPECT_EQ(trigger->get_crc_value(true), 0x20003DFEu);
}
