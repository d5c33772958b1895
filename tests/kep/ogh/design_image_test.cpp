// A session's analyzers, from the programming file to samples in a log.

#include "design_fixture.h"

#include <gtest/gtest.h>
#include <kep_dosk.h>
#include <kep_dosk_image.h>
#include <kep_ogh.h>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <mvr_xml.h>
#include <tad_control.h>
#include <tad_control_ela_int.h>
#include <unistd.h>
#include <zyl_tst.h>

#include <filesystem>
#include <functional>

namespace {

// Builds analyzers in the fixture's session and brings them onto the modelled device. A test calls
// add_instance, adapts the trigger that it returns, and only then calls program, because the image
// is written from the session as it stands at that moment.
class DesignImageTest : public DesignFixture {
protected:
    // The first of three wires must rise, in the last of two levels.
    MVR_DATA_TRIGGER* add_instance(unsigned version) {
        MVR_DATA_INSTANCE* instance = session->create_wendrak_instance(nullptr);
        // The information is a copy, so the changed version has no effect until it is set again.
        MVR_DATA_INSTANCE_INFO info = instance->get_node_info();
        info.version = static_cast<std::uint8_t>(version);
        instance->set_node_info(info);
        MVR_DATA_SIGNAL_SET* signals = instance->create_signal_set("signals", false);
        for (const char* name : {"a", "b", "c"})
            signals->append(
                signals->create_wire(name, MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true, nullptr, false),
                true);
        signals->set_sample_depth(64);
        MVR_DATA_TRIGGER* trigger = signals->create_trigger("trigger", false);
        // Both levels have to exist before a condition can be set in the second one.
        trigger->append_new_level(true);
        trigger->append_new_level(true);
        trigger->create_storage_qualifier_levels(true);
        // The first index is the wire and the second the level, both from 0: wire "a" must rise in
        // the second level, while the other conditions keep their defaults.
        trigger->set_trigger_condition(0, 1, MVR_CTYPE_RISING_EDGE, false, true);
        // The centre of 64 samples is 32, which is where the tests expect the trigger.
        trigger->set_trigger_position(MVR_PTYPE_CENTER, false);
        return trigger;
    }

    void program() {
        const std::string image = directory / "design.sof";
        ASSERT_TRUE(ogh_write_design_image(session, image.c_str()));
        ASSERT_EQ(kep_program_device("cable", "device", image.c_str()), 0);
    }

    // Keeps only the latest status, so after a run it holds how the acquisition ended. Each
    // request gets its own object, so the results don't mix.
    struct Callback : TAD_CONTROL_ELA_INT {
        void report_status(unsigned code, unsigned param, void*) override { last = {code, param}; }
        std::pair<unsigned, unsigned> last;
    };
};

TEST_F(DesignImageTest, EveryKindOfTriggerRunsOnTheDevice) {
    // Each case changes the trigger made by add_instance. The flag has_conditions is false where
    // an expression or a state machine decides instead, as the samples then need not show a rising
    // edge of the first wire at the trigger.
    const struct {
        const char* what;
        unsigned version;
        std::function<void(MVR_DATA_TRIGGER&)> change;
        bool has_conditions;
    } cases[] = {
        {"first version", 0, [](auto&) {}, true},
        {"third version", 3, [](auto&) {}, true},
        {"fifth version", 5, [](auto&) {}, true},
        {"latest version", 6, [](auto&) {}, true},
        {"version that only the device knows", 255, [](auto&) {}, true},
        {"data wires that are no trigger inputs", 6,
         [](auto& trigger) {
             // The wires differ in their roles: t is for triggering only, d for data only, and e
             // for both. Counting all wires, e is the sixth, but it is the fifth among the trigger
             // inputs and the fifth among the data, so an index of one kind can't stand for
             // another.
             MVR_DATA_SIGNAL_SET* signals = trigger.get_signal_set();
             for (const auto& [name, type] :
                  {std::pair("t", MVR_WTYPE_TRIGGER), {"d", MVR_WTYPE_DATA}, {"e", MVR_WTYPE_BOTH}})
                 signals->append(
                     signals->create_wire(name, type, MVR_MTYPE_CLASSIC_TAP, true, nullptr, false), true);
             trigger.set_trigger_condition(3, 1, MVR_CTYPE_LOW, false, true);
             trigger.set_trigger_condition(4, 1, MVR_CTYPE_HIGH, false, true);
         },
         true},
        {"segments", 6,
         [](auto& trigger) {
             // Segments of 16 divide the depth of 64 into four, and the centre of each is sample
             // 8.
             trigger.set_trigger_type(MVR_TTYPE_SEGMENTED, false);
             trigger.set_segment_size(16, false);
         },
         true},
        {"power-up trigger", 6,
         [](auto& trigger) {
             // The power-up trigger gets a condition and a position of its own. The log is still
             // expected to have its trigger in the centre, so it must come from the normal trigger
             // and not from the one at power-up.
             trigger.set_power_up_mode(true);
             trigger.set_trigger_condition(1, 0, MVR_CTYPE_LOW, true, true);
             trigger.set_trigger_position(MVR_PTYPE_POST, true);
         },
         true},
        {"power-up trigger of the fifth version", 5,
         [](auto& trigger) {
             trigger.set_power_up_mode(true);
             trigger.set_trigger_condition(1, 0, MVR_CTYPE_LOW, true, true);
             trigger.set_trigger_position(MVR_PTYPE_POST, true);
         },
         true},
        {"spare wires", 6,
         [](auto& trigger) {
             // Spare wires widen the data and trigger inputs but must not shift the existing ones,
             // as bit 0 is still read as wire "a".
             trigger.get_signal_set()->set_reserved_data_node_size(9);
             trigger.get_signal_set()->set_reserved_trigger_node_size(7);
         },
         true},
        {"advanced condition", 6,
         [](auto& trigger) {
             // The level is switched from basic to advanced before it gets its expression.
             trigger.set_trigger_level_cond_expr_type(0, false);
             ASSERT_TRUE(trigger.set_advanced_trigger_expression(0, "'a' && !'b'", false));
         },
         false},
        {"flow control", 6,
         [](auto& trigger) {
             const std::string program = "state first: if (go) goto second;\nstate second: trigger;";
             // The program refers to a level by name in "if (go)", so the first level has to be
             // called that. Once it is met, the second state triggers.
             trigger.set_trigger_level_name(0, "go");
             trigger.set_state_machine_flow_control_mode(true);
             trigger.set_state_machine_flow_control_expr(&program);
             trigger.append_flow_control_resource_counter("count", 12, 0);
             trigger.append_flow_control_resource_flag("flag", 0);
         },
         false},
    };
    // All instances go into the session before the single call of program, so one image holds them
    // all and they run side by side.
    std::vector<MVR_DATA_TRIGGER*> triggers;
    for (const auto& c : cases) {
        triggers.push_back(add_instance(c.version));
        c.change(*triggers.back());
    }
    program();

    // The requests keep the addresses of these callbacks, so the vector has its full size from the
    // start and must not grow later.
    std::vector<Callback> callbacks(triggers.size());
    std::vector<TAD_CONTROL::ACQ_PARAMETER> requests(triggers.size());
    for (std::size_t i = 0; i < triggers.size(); ++i) {
        // The temporary log is supplied and reused, so its pointer can be read from the request
        // after the run.
        requests[i].log = triggers[i]->create_log(nullptr, true);
        requests[i].ela_int = &callbacks[i];
        requests[i].reuse_log = true;
    }
    tst_set_regtest_mode(true); // each log tells whether its samples fit the trigger
    const bool is_run = TAD_CONTROL::run_blocking_til_finish(requests);
    // The mode is global. It is switched off before the result is asserted, since a failed
    // assertion leaves the test at once and would leave the mode on for others.
    tst_set_regtest_mode(false);
    ASSERT_TRUE(is_run);
    for (std::size_t i = 0; i < triggers.size(); ++i) {
        SCOPED_TRACE(cases[i].what);
        EXPECT_EQ(callbacks[i].last, std::pair(12U, 0U));
        const MVR_DATA_LOG* log = requests[i].log;
        const auto* data = mvr_xml_find_child_element(log->get_dom_node(), "data");
        if (cases[i].has_conditions) {
            // The attribute is written only when samples contradict the trigger, so its absence is
            // the success.
            EXPECT_EQ(mvr_xml_get_attribute(data, "sanity_check_failure"), std::nullopt);
        }
        EXPECT_EQ(log->get_data_sample_depth(), 64);
        const int size = log->get_data_segment_size();
        // Only the segmented case has a segment size; 16 / 2 gives position 8. The others report
        // their position, which should be 32, give or take one sample.
        const int position = size > 0 ? size / 2 : log->get_data_trigger_position();
        EXPECT_NEAR(position, size > 0 ? 8 : 32, 1);
        if (cases[i].has_conditions) {
            // High at the trigger and low one sample before is the rising edge that add_instance
            // asked for.
            EXPECT_TRUE(log->get_bit(0, position) && !log->get_bit(0, position - 1));
        }
    }
}

// Sessions come from others.
TEST_F(DesignImageTest, NamesWriteNoLinesOfTheirOwn) {
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    trigger->set_storage_qualifier_type(MVR_SQTYPE_PORT);
    // The name tries to start a data entry and a second node. In the image each line break,
    // carriage return and '#' becomes a slash, so "\r\n" gives two, while brackets and equals
    // signs stay, as they mean nothing in the middle of a line.
    trigger->set_port_name("a\ndata = /dev/zero\r\n[node]#", MVR_MTYPE_CLASSIC_TAP);
    program();
    const auto image = KEP_IMAGE::read(directory / "design.sof");
    // A second node would show that the name had broken out of its line.
    ASSERT_TRUE(image && image->get_nodes().size() == 1);
    EXPECT_EQ(image->get_nodes()[0].get_text("data", "none"), "none");
    EXPECT_EQ(image->get_nodes()[0].get_text("unchecked_inputs"), "a/data = /dev/zero//[node]/;");
}

TEST_F(DesignImageTest, TriggersWithErrorsMakeNoDesign) {
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    const std::string image = directory / "design.sof";
    // Each failure has a single cause: a directory that doesn't exist, then a session that doesn't
    // exist, then a trigger with an error.
    EXPECT_FALSE(ogh_write_design_image(session, (directory / "missing/design.sof").c_str()));
    EXPECT_FALSE(ogh_write_design_image((directory / "missing.wdk").c_str(), image.c_str()));
    trigger->set_trigger_level_cond_expr_type(0, false); // without an expression
    EXPECT_FALSE(ogh_write_design_image(session, image.c_str()));
    // The last two calls were given this path, and neither may leave even a partial file there.
    EXPECT_FALSE(std::filesystem::exists(image));
}

} // namespace
