// What can come in between while acquisitions run, and what their callers are told.

#include "acquisition_fixture.h"
#include "message_collector.h"

#include <functional>
#include <gmock/gmock.h>
#include <hub/tad_waits.h>
#include <kep_dosk.h>
#include <zyl_cfg_ini.h>
#include <zyl_thr.h>

#include <algorithm>
#include <chrono>
#include <thread>

namespace {

// Shortens the polling for each test and collects the messages. The waits are static and outlive a
// test, so the destructor sets all four, including those that only single tests change. A test
// that changes a further wait has to have it put back here too.
class ControlTest : public AcquisitionTest {
protected:
    ControlTest() { TAD_WAITS::poll = 1; }
    ~ControlTest() override {
        TAD_WAITS::poll = 100;
        TAD_WAITS::poll_lock = 10000;
        TAD_WAITS::second = 1000;
        TAD_WAITS::stop = 500;
    }

    // Blocks until the acquisition has ended, so the reports are complete afterwards. True does
    // not mean that samples came: a node with a wrong checksum ends with code 16 and still gives
    // true. False is for requests that could not be started, such as one for version 7.
    static bool run(const TAD_CONTROL::ACQ_PARAMETER& request) {
        return TAD_CONTROL::run_blocking_til_finish({request});
    }
    // Needs at least one report, since back() on an empty vector is undefined.
    static std::vector<Reports::Report> last(const Reports& reports) { return {reports.get().back()}; }
    using Last = std::vector<Reports::Report>;

    MessageCollector messages;
};

// Each case replaces one value in the description of the node, so that instance and device
// disagree or the device fails. The run has begun by then, which is why {0, 0} comes before {16,
// status} and run() gives true.
TEST_F(ControlTest, FailuresEndWithTheirStatusAndMessageAndLeaveNoLog) {
    const struct {
        const char* keys;
        unsigned status;
        std::vector<unsigned> messages;
    } cases[] = {
        {"checksum = 1", 7, {261009}}, {"instance = 9", 5, {261005}},
        {"version = 5", 8, {261011}},  {"fault = 7 1", 6, {261007}}, // while the checksum is read
        {"fault = 4 1", 1, {261004}},
    };
    MVR_DATA_TRIGGER* trigger = add_instance(4);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.keys);
        set_keys(0, c.keys);
        program();
        Reports reports;
        EXPECT_TRUE(run(request(trigger->create_log(nullptr, false), &reports)));
        EXPECT_EQ(reports.get(), (std::vector<Reports::Report>{{0, 0}, {16, c.status}}));
        EXPECT_EQ(messages.take_ids(), c.messages);
        // The log made for the failed run was an ordinary one and has been removed with it, so the
        // count is back at 0 for the next case.
        EXPECT_EQ(trigger->get_num_logs(), 0);
        // A temporary log belongs to the trigger.
        Reports others;
        EXPECT_TRUE(run(request(trigger->create_log(nullptr, true), &others)));
        EXPECT_TRUE(trigger->get_global_log());
        // Drops the messages of the second run; otherwise the next case would find them in front
        // of its own.
        messages.take_ids();
    }
}

// The levels change their type after the device was programmed and get no expression, so there is
// nothing valid to compile. Counting the message instead of comparing the whole list leaves room
// for others beside it.
TEST_F(ControlTest, AdvancedConditionsMustCompile) {
    MVR_DATA_TRIGGER* trigger = add_instance(3);
    program();
    trigger->set_trigger_level_cond_expr_type(0, false);
    trigger->set_trigger_level_cond_expr_type(1, false);
    Reports reports;
    run(request(trigger->create_log(nullptr, false), &reports));
    EXPECT_EQ(last(reports), (Last{{16, 9}}));
    const std::vector<unsigned> ids = messages.take_ids();
    EXPECT_EQ(std::count(ids.begin(), ids.end(), 261010U), 2); // one for each level
}

TEST_F(ControlTest, FlowProgramsMustCompile) {
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    program();
    // The name in the condition belongs to no level and no resource of this trigger, which is
    // enough to make the program fail. It ends with the same status 9 as a bad condition.
    const std::string flow = "if (nobody_knows) trigger;";
    trigger->set_state_machine_flow_control_mode(true);
    trigger->set_state_machine_flow_control_expr(&flow);
    Reports reports;
    run(request(trigger->create_log(nullptr, false), &reports));
    EXPECT_EQ(last(reports), (Last{{16, 9}}));
    EXPECT_EQ(messages.take_ids(), std::vector{261010U});
}

TEST_F(ControlTest, CapturesThatNoScanCanReadAreRefused) {
    MVR_DATA_TRIGGER* trigger = add_instance(2);
    program();
    MVR_DATA_SIGNAL_SET* signals = trigger->get_signal_set();
    // These two wires carry data only. They widen a sample from 3 to 5 bits while the trigger
    // keeps its three wires.
    for (const char* name : {"d", "e"})
        signals->append(
            signals->create_wire(name, MVR_WTYPE_DATA, MVR_MTYPE_CLASSIC_TAP, true, nullptr, false), true);
    // 5 * 2^30 is 5368709120, while 32 bits end at 4294967295. A product cut to 32 bits would look
    // like a capture of ordinary size.
    signals->set_sample_depth(1 << 30); // 5 times as many bits don't fit into 32 bits
    Reports reports;
    run(request(trigger->create_log(nullptr, false), &reports));
    EXPECT_EQ(last(reports), (Last{{16, 6}}));
    EXPECT_EQ(messages.take_ids(), std::vector{261007U});
}

// Tries a node id of 1 and then a version of 7, one above the highest that the other tests use.
// Both are found before the run starts, so run() gives false and {16, 5} is the only report,
// without the {0, 0} that a started run sends first.
TEST_F(ControlTest, NodesThatCannotRunAreReportedOnce) {
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    MVR_DATA_INSTANCE* instance = trigger->get_signal_set()->get_instance();
    MVR_DATA_INSTANCE_INFO info = instance->get_node_info();
    program();
    for (const auto& [node_id, version, message] : {std::tuple(1, 6, 261008U), {0, 7, 261005U}}) {
        info.node_id = static_cast<std::uint8_t>(node_id);
        info.version = static_cast<std::uint8_t>(version);
        instance->set_node_info(info);
        Reports reports;
        EXPECT_FALSE(run(request(trigger->create_log(nullptr, false), &reports)));
        EXPECT_EQ(reports.get(), (Last{{16, 5}}));
        EXPECT_EQ(messages.take_ids(), std::vector{message});
        EXPECT_EQ(trigger->get_num_logs(), 0);
        MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
        EXPECT_FALSE(TAD_CONTROL::offload(log));
        // offload leaves a log that it could not fill, so the test removes it. The next round
        // expects to count 0 logs.
        log->remove();
        messages.take_ids();
    }
}

// The instance says 255, and the added key makes the node say 2. What is found on the device goes
// into inferred_version. How the run itself ends is not checked, since only the learnt version
// matters here.
TEST_F(ControlTest, UndefinedVersionIsLearntFromTheDevice) {
    MVR_DATA_TRIGGER* trigger = add_instance(255);
    set_keys(0, "version = 2\nchecksum = " + std::string("0"));
    program();
    Reports reports;
    run(request(trigger->create_log(nullptr, false), &reports));
    EXPECT_EQ(trigger->get_signal_set()->get_instance()->get_node_info().inferred_version, 2);
}

TEST_F(ControlTest, NoVersionIsLookedForOnADeviceWithoutAName) {
    MVR_DATA_TRIGGER* trigger = add_instance(255);
    program();
    // The instance needs its version from the device, as in the test before, but without names
    // there is no device to ask. The run is refused with the message for a version that doesn't
    // fit.
    session->set_jtag_chain_name("");
    session->set_jtag_device_name("");
    Reports reports;
    EXPECT_FALSE(run(request(trigger->create_log(nullptr, false), &reports)));
    EXPECT_EQ(messages.take_ids(), std::vector{261005U});
}

// Refuses an empty list, one with 255 entries and one that names the same instance twice. None of
// them may send a report, not even for entries that would be fine alone.
TEST_F(ControlTest, ListsAreCheckedBeforeAnythingStarts) {
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    program();
    Reports reports;
    EXPECT_FALSE(TAD_CONTROL::run(std::vector<TAD_CONTROL::ACQ_PARAMETER>()));
    const auto one = request(trigger->create_log(nullptr, false), &reports);
    EXPECT_FALSE(TAD_CONTROL::run(std::vector(255, one)));
    EXPECT_FALSE(TAD_CONTROL::run({one, request(trigger->create_log(nullptr, false), &reports)}));
    EXPECT_TRUE(reports.get().empty());
    // A refused list leaves its logs where they are, unlike an entry that started and failed.
    EXPECT_EQ(trigger->get_num_logs(), 2);
}

// Four nodes of different versions run as one list, and in each round another one has a wrong
// checksum. The other three must still reach 12; if they waited for the broken one to get ready,
// the blocking call would not come back.
TEST_F(ControlTest, NobodyWaitsForANodeThatIsMissing) {
    std::vector<MVR_DATA_TRIGGER*> triggers;
    for (unsigned version : {6, 4, 2, 1})
        triggers.push_back(add_instance(version));
    for (std::size_t broken = 0; broken < triggers.size(); ++broken) {
        SCOPED_TRACE(broken);
        // Clears the key of the round before as well, so that exactly one node is broken.
        for (std::size_t i = 0; i < triggers.size(); ++i)
            set_keys(static_cast<int>(i), i == broken ? "checksum = 1" : "");
        program();
        // Reports holds a mutex and can be neither copied nor moved, so the vector gets its full
        // size at once. The requests keep pointers to its elements.
        std::vector<Reports> reports(triggers.size());
        std::vector<TAD_CONTROL::ACQ_PARAMETER> requests;
        for (std::size_t i = 0; i < triggers.size(); ++i)
            requests.push_back(request(triggers[i]->create_log(nullptr, false), &reports[i]));
        EXPECT_TRUE(TAD_CONTROL::run_blocking_til_finish(requests));
        for (std::size_t i = 0; i < triggers.size(); ++i)
            EXPECT_EQ(reports[i].end(), i == broken ? 16 : 12);
        const std::vector<unsigned> ids = messages.take_ids();
        // One message for the whole list, not one for each node that goes on without the broken
        // one.
        EXPECT_EQ(std::count(ids.begin(), ids.end(), 261012U), 1);
    }
}

// The middle node already has a complete capture and ends with 13, while the two around it start
// as a group and end with 12. No message may say that one of the group is missing, because a node
// that delivers its power-up capture has not failed.
TEST_F(ControlTest, APowerUpCaptureKeepsNobodyFromStartingTogether) {
    std::vector<MVR_DATA_TRIGGER*> triggers = {add_instance(6), add_instance(6, "power_up = complete"),
                                               add_instance(6)};
    triggers[1]->set_power_up_mode(true);
    program();
    std::vector<Reports> reports(3);
    std::vector<TAD_CONTROL::ACQ_PARAMETER> requests;
    for (int i = 0; i < 3; ++i)
        requests.push_back(request(triggers[i]->create_log(nullptr, false), &reports[i]));
    EXPECT_TRUE(TAD_CONTROL::run_blocking_til_finish(requests));
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(reports[i].end(), i == 1 ? 13 : 12);
    EXPECT_TRUE(messages.take_ids().empty());
}

TEST_F(ControlTest, AStopReachesNodesThatWaitForOthers) {
    TAD_WAITS::stop = 10;
    std::vector<MVR_DATA_TRIGGER*> triggers = {add_instance(6), add_instance(2), add_instance(6)};
    program();
    int hub = -1;
    int node = -1;
    ASSERT_EQ(kep_hub_open(HARDWARE, DEVICE, &hub), 0);
    ASSERT_EQ(kep_node_open(hub, 1, &node), 0);
    // With its lock held here, node 1 can't get ready, and nodes 0 and 2 keep waiting for it.
    ASSERT_EQ(kep_node_lock(node, 1000), 0); // another program has it
    std::vector<Reports> reports(3);
    std::vector<TAD_CONTROL::ACQ_PARAMETER> requests;
    for (int i = 0; i < 3; ++i)
        requests.push_back(request(triggers[i]->create_log(nullptr, false), &reports[i]));
    const auto start = std::chrono::steady_clock::now();
    ASSERT_TRUE(TAD_CONTROL::run(requests));
    // Gives the runs time to reach that wait, so that the stop meets them there.
    thr_msleep(50);
    // One alone, which the others then don't wait for, and the rest.
    TAD_CONTROL::stop(triggers[0]->get_signal_set()->get_instance());
    EXPECT_TRUE(reports[0].wait_for(12));
    // Stopping one instance must leave the rest of the list running.
    EXPECT_EQ(reports[2].end(), -1);
    TAD_CONTROL::stop();
    // The locked node never came to run and ends as a failure. Node 2 was only waiting for it and
    // ends in the ordinary way.
    EXPECT_TRUE(reports[1].wait_for(16));
    EXPECT_TRUE(reports[2].wait_for(12));
    // Shows that the stops cut the waits short instead of letting them run out.
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
    kep_node_close(node);
    kep_hub_close(hub);
}

TEST_F(ControlTest, EveryEntryOfABrokenListGetsItsEnd) {
    std::vector<MVR_DATA_TRIGGER*> triggers = {add_instance(6), add_instance(6), add_instance(6)};
    program();
    // The version changes after program(), so the device still has three good nodes and only the
    // request for the second is bad.
    MVR_DATA_INSTANCE* newer = triggers[1]->get_signal_set()->get_instance();
    MVR_DATA_INSTANCE_INFO info = newer->get_node_info();
    info.version = 7;
    newer->set_node_info(info);
    std::vector<Reports> reports(3);
    std::vector<TAD_CONTROL::ACQ_PARAMETER> requests;
    for (int i = 0; i < 3; ++i)
        requests.push_back(request(triggers[i]->create_log(nullptr, false), &reports[i]));
    EXPECT_FALSE(TAD_CONTROL::run_blocking_til_finish(requests));
    // The entry before the bad one runs to its end. The bad one gets status 5, and the one after
    // it gets status 0, since it was given up without a fault of its own. Only the first keeps its
    // log, which makes the sum 1.
    EXPECT_EQ(reports[0].end(), 12);
    EXPECT_EQ(reports[1].get(), (Last{{16, 5}}));
    EXPECT_EQ(reports[2].get(), (Last{{16, 0}}));
    EXPECT_EQ(triggers[0]->get_num_logs() + triggers[1]->get_num_logs() + triggers[2]->get_num_logs(), 1);
}

// Adds a further instance in each round, and program() describes those of earlier rounds again.
// Only the newest one is run.
TEST_F(ControlTest, AStoppedRunKeepsWhatWasCaptured) {
    for (unsigned version : {1, 2, 4, 6}) {
        SCOPED_TRACE(version);
        MVR_DATA_TRIGGER* trigger = add_instance(version, "run = no_trigger");
        MVR_DATA_INSTANCE* instance = trigger->get_signal_set()->get_instance();
        program();
        // Nothing runs yet, so there is nothing to stop. This must not spoil the run that follows
        // either.
        EXPECT_FALSE(TAD_CONTROL::stop(instance));
        Reports reports;
        MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
        ASSERT_TRUE(TAD_CONTROL::run({request(log, &reports)}));
        // Code 4 tells that the node waits for its trigger. A stop before that could end the run
        // without any samples.
        ASSERT_TRUE(reports.wait_for(4));
        EXPECT_FALSE(TAD_CONTROL::offload(log)); // not while the node is running
        EXPECT_TRUE(TAD_CONTROL::stop(log));
        ASSERT_TRUE(reports.wait_for(12));
        // Without a trigger the position is -1. The trigger would sit in the middle of 64 samples,
        // so 32 are there to be kept.
        EXPECT_EQ(log->get_data_trigger_position(), -1);
        EXPECT_EQ(log->get_data_sample_depth(), 32);
    }
}

TEST_F(ControlTest, TimeOutsStopANode) {
    // Shortens a second of the time-out to 30 ms, so the 4 seconds below take 120 ms.
    TAD_WAITS::second = 30;
    for (const auto& [keys, code] : {std::pair("run = no_clock", 14U), {"run = no_trigger", 4U}}) {
        MVR_DATA_TRIGGER* trigger = add_instance(2, keys);
        program();
        Reports reports;
        auto timed = request(trigger->create_log(nullptr, false), &reports);
        timed.timeout = 4;
        EXPECT_TRUE(run(timed));
        // A missing clock shows as 14 where a missing trigger shows as 4. Either way the time-out
        // ends the run like a stop, with 10 and 12 and not with a failure.
        EXPECT_EQ(reports.codes(), (std::vector<unsigned>{0, 1, code, 10, 12}));
    }
}

TEST_F(ControlTest, ABusyCableIsTriedAgainUntilTheRunIsStopped) {
    // Replaces the pause of 1 from the constructor, since the count of tries below is worked out
    // from 10 ms. The short wait for the lock makes each try fail quickly.
    TAD_WAITS::poll = 10;
    TAD_WAITS::poll_lock = 1;
    MVR_DATA_TRIGGER* trigger = add_instance(6, "run = no_trigger");
    program();
    Reports reports;
    MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
    ASSERT_TRUE(TAD_CONTROL::run({request(log, &reports)}));
    ASSERT_TRUE(reports.wait_for(4));
    int hub = -1;
    int node = -1;
    ASSERT_EQ(kep_hub_open(HARDWARE, DEVICE, &hub), 0);
    ASSERT_EQ(kep_node_open(hub, 0, &node), 0);
    const auto start = std::chrono::steady_clock::now();
    // The test takes the lock while the node is already running, so it is the run's next look that
    // finds it taken.
    ASSERT_EQ(kep_node_lock(node, 1000), 0);
    ASSERT_TRUE(reports.wait_for(15));
    thr_msleep(50);
    // The codes are copied before the time is taken, so the time can't be shorter than the span in
    // which they came.
    const std::vector<unsigned> codes = reports.codes();
    const auto passed = std::chrono::steady_clock::now() - start; // with a pause after each try
    // With a pause of 10 ms after each try, 55 ms allow 1 + 5 = 6 reports. More would mean that
    // the run asks without a pause.
    EXPECT_LE(std::count(codes.begin(), codes.end(), 15U), 1 + passed / std::chrono::milliseconds(10));
    TAD_CONTROL::stop();
    ASSERT_TRUE(reports.wait_for(16));
    // The lock is still held when the run is stopped, so the samples can't be fetched. The run
    // ends with a failure and its log goes away.
    EXPECT_EQ(last(reports), (Last{{16, 4}}));
    EXPECT_EQ(messages.take_ids(), std::vector{261006U});
    EXPECT_EQ(trigger->get_num_logs(), 0);
    kep_node_close(node);
    kep_hub_close(hub);
}

TEST_F(ControlTest, DamagedSamplesArriveWithAWarning) {
    // The key makes the model spoil samples on their way. The run must still end with 12 and keep
    // the log; only the message tells of the damage.
    MVR_DATA_TRIGGER* trigger = add_instance(6, "damages_samples = yes");
    program();
    Reports reports;
    MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
    EXPECT_TRUE(run(request(log, &reports)));
    EXPECT_EQ(reports.end(), 12);
    EXPECT_EQ(messages.take_ids(), std::vector{12852U});
    expect_triggered(log);
}

TEST_F(ControlTest, RepeatedRunsFillOneLogAfterTheOther) {
    for (unsigned version : {2, 4, 6}) {
        SCOPED_TRACE(version);
        MVR_DATA_TRIGGER* trigger = add_instance(version);
        program();
        for (const bool temporary : {false, true}) {
            Reports reports;
            auto repeated = request(trigger->create_log(nullptr, temporary), &reports);
            repeated.repetitive = true;
            repeated.limit = 3;
            EXPECT_TRUE(run(repeated));
            EXPECT_EQ(reports.end(), 12);
            EXPECT_EQ(reports.logs().size(), 3U);
            // The first round leaves three ordinary logs. The second fills the temporary log three
            // times, and that one isn't counted, so the number stays at 3.
            EXPECT_EQ(trigger->get_num_logs(), 3);
        }
        // The temporary log is found by its name although it is not among the counted ones.
        EXPECT_EQ(trigger->find_log(trigger->get_global_log()->get_name()), trigger->get_global_log());
    }
}

// Of the two captures asked for, the first is the one from power-up and the second an ordinary
// run. That is why 11 and 10 come once each and the last code is 12, not the 13 of a run that
// brings a power-up capture alone.
TEST_F(ControlTest, PowerUpCaptureIsDeliveredOnce) {
    // The capture may be finished before the run looks at the node or still be under way; the
    // result must be the same.
    for (const char* keys : {"power_up = complete", "power_up = running"}) {
        for (unsigned version : {4, 6}) {
            SCOPED_TRACE(keys + std::to_string(version));
            MVR_DATA_TRIGGER* trigger = add_instance(version, keys);
            trigger->set_power_up_mode(true);
            program();
            Reports reports;
            auto repeated = request(trigger->create_log(nullptr, false), &reports);
            repeated.repetitive = true;
            repeated.limit = 2;
            EXPECT_TRUE(run(repeated));
            const std::vector<unsigned> codes = reports.codes();
            EXPECT_EQ(std::count(codes.begin(), codes.end(), 11U), 1);
            EXPECT_EQ(std::count(codes.begin(), codes.end(), 10U), 1);
            EXPECT_EQ(codes.back(), 12U);
            ASSERT_EQ(trigger->get_num_logs(), 2);
            EXPECT_TRUE(trigger->get_log_at(0)->is_power_up_trigger());
            EXPECT_FALSE(trigger->get_log_at(1)->is_power_up_trigger());
        }
    }
}

// The first run after programming ends with 13 because it fetches the power-up capture. Later runs
// end with 12, as the capture has been used up. Programming the device once more makes it
// available again.
TEST_F(ControlTest, EachRunBringsAPowerUpCaptureOnceUntilTheDeviceIsProgrammed) {
    for (unsigned version : {4, 6}) {
        SCOPED_TRACE(version);
        MVR_DATA_TRIGGER* trigger = add_instance(version, "power_up = complete");
        trigger->set_power_up_mode(true);
        program();
        const auto acquire = [&] {
            Reports reports;
            run(request(trigger->create_log(nullptr, false), &reports));
            return reports.end();
        };
        EXPECT_EQ(acquire(), 13);
        EXPECT_EQ(acquire(), 12);
        EXPECT_EQ(acquire(), 12);
        // Version 4 was added first and version 6 second, so their nodes have the indexes 0 and 1.
        // The extra line changes the text of the description, so that the device is programmed
        // anew.
        set_keys(version == 4 ? 0 : 1, "power_up = complete\nrun = trigger"); // described in another way
        program();
        EXPECT_EQ(acquire(), 13);
        EXPECT_EQ(acquire(), 12);
    }
}

// Stops an acquisition while it waits for a trigger, the second one of a repeated acquisition.
struct WaitingReports : Reports {
    // Which occurrence of code 4 stops the run: 2 lets the first capture finish, 1 stops before
    // there is any.
    int awaited = 2;
    void report_status(unsigned code, unsigned param, void* data) override {
        // Has to come first so that codes() includes the present report. The base has let go of
        // its mutex when it returns, so nothing is locked during the stop.
        Reports::report_status(code, param, data);
        const std::vector<unsigned> all = codes();
        if (code == 4 && std::count(all.begin(), all.end(), 4U) == awaited) TAD_CONTROL::stop();
    }
};

// The first capture completes and the second is stopped while it waits. If both share one log, the
// wait must not wipe the samples or the name of the first. If each has its own log, the first
// stays as it is and the second holds what came without a trigger.
TEST_F(ControlTest, AStopBeforeTheTriggerLeavesTheLastCaptureAndItsName) {
    for (unsigned version : {2, 4, 6}) {
        for (const bool is_reused : {true, false}) {
            SCOPED_TRACE(std::to_string(version) + (is_reused ? " one log" : " a log for each"));
            MVR_DATA_TRIGGER* trigger = add_instance(version);
            program();
            WaitingReports reports;
            MVR_DATA_LOG* first = trigger->create_log(nullptr, is_reused);
            auto repeated = request(first, &reports);
            repeated.repetitive = true;
            EXPECT_TRUE(run(repeated));
            EXPECT_EQ(reports.end(), 12);
            expect_triggered(first);
            // The shared log is the temporary one, which isn't counted. Otherwise there is one log
            // for each of the two captures.
            EXPECT_EQ(trigger->get_num_logs(), is_reused ? 0 : 2);
            const auto is_named_by_trigger = [](const MVR_DATA_LOG* log) {
                return std::string(log->get_name()).find("Trig @") != std::string::npos;
            };
            EXPECT_EQ(is_named_by_trigger(first), version == 6);
            if (!is_reused) {
                EXPECT_EQ(trigger->get_log_at(1)->get_data_trigger_position(), -1);
                EXPECT_FALSE(is_named_by_trigger(trigger->get_log_at(1)));
                continue;
            }
            // Runs the same log again and stops in the first wait, so this run captures nothing of
            // its own. The samples and the name of the earlier run must still be there.
            WaitingReports single;
            single.awaited = 1;
            EXPECT_TRUE(run(request(first, &single)));
            EXPECT_EQ(single.end(), 12);
            expect_triggered(first);
            EXPECT_EQ(is_named_by_trigger(first), version == 6);
        }
    }
}

// What the user does while the run waits for its trigger.
struct BusyUser : Reports {
    // Has to be set before the run starts, since calling an empty std::function throws.
    std::function<void()> act;
    void report_status(unsigned code, unsigned param, void* data) override {
        Reports::report_status(code, param, data);
        if (code == 4) act();
    }
};

// Version 6 would name the log after its trigger time, as request() asks. A name set while the run
// waits takes precedence.
TEST_F(ControlTest, ALogKeepsTheNameThatItGotDuringTheRun) {
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    program();
    MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
    BusyUser user;
    user.act = [log] { log->set_name("reset glitch"); };
    EXPECT_TRUE(run(request(log, &user)));
    EXPECT_STREQ(log->get_name(), "reset glitch");
}

TEST_F(ControlTest, ACaptureIsNamedAfterTheOneBeforeWasKept) {
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    program();
    MVR_DATA_LOG* log = trigger->create_log(nullptr, true);
    BusyUser user;
    // In the first run the log is still empty and nothing happens. In the second it holds the
    // first capture, which is handed over to the trigger's kept logs while the run waits for the
    // next one.
    user.act = [log] {
        if (log->has_samples()) log->hand_over();
    };
    const auto expect_named = [](const MVR_DATA_LOG* named) {
        EXPECT_THAT(named->get_name(), testing::HasSubstr("Trig @"));
    };
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(run(request(log, &user)));
        expect_named(log);
    }
    // Only the first capture was handed over. Both the kept log and the one filled afterwards must
    // carry a name by trigger time.
    ASSERT_EQ(trigger->get_num_logs(), 1);
    expect_named(trigger->get_log_at(0));
}

TEST_F(ControlTest, TwoSessionsTakeTurnsOnANode) {
    MVR_DATA_TRIGGER* trigger = add_instance(6, "run = no_trigger");
    program();
    MVR_DATA_MANAGER* manager = MVR_DATA_MANAGER::get_data_repository_manager();
    // Puts the new session into the fixture's member so that add_instance builds in it. The old
    // one is kept for the end of the test. The device isn't programmed again, so both sessions aim
    // at the node described for the first.
    MVR_DATA_SESSION* first_session =
        std::exchange(session, manager->create_session(path("other.wdk").c_str()));
    session->set_jtag_chain_name(HARDWARE);
    session->set_jtag_device_name(DEVICE);
    MVR_DATA_TRIGGER* other = add_instance(6);

    Reports first;
    ASSERT_TRUE(TAD_CONTROL::run({request(trigger->create_log(nullptr, false), &first)}));
    ASSERT_TRUE(first.wait_for(4));
    Reports refused;
    // The first session's run still waits for its trigger, so the second is refused at once
    // instead of being queued.
    EXPECT_FALSE(run(request(other->create_log(nullptr, false), &refused)));
    EXPECT_EQ(refused.get(), (Last{{16, TAD_NODE_BUSY}}));
    EXPECT_EQ(other->get_num_logs(), 0);
    unsigned status = 0;
    EXPECT_FALSE(TAD_CONTROL::offload(other->create_log(nullptr, true), &status));
    EXPECT_EQ(status, TAD_NODE_BUSY);
    // One message from the refused run and one from the refused offload.
    EXPECT_EQ(messages.take_ids(), (std::vector{261006U, 261006U}));
    EXPECT_EQ(first.end(), -1);
    EXPECT_TRUE(TAD_CONTROL::is_device_in_use(HARDWARE, DEVICE));
    EXPECT_FALSE(TAD_CONTROL::is_device_in_use(HARDWARE, "other"));

    // One that is being stopped is waited for.
    TAD_CONTROL::stop(trigger->get_signal_set()->get_instance());
    Reports second;
    auto timed = request(other->create_log(nullptr, false), &second);
    // The node never triggers, so the second run needs a time-out to end: 1 second of 10 ms.
    TAD_WAITS::second = 10;
    timed.timeout = 1;
    EXPECT_TRUE(run(timed));
    // The second run was allowed to begin only after the first had ended, so its end is there
    // without waiting.
    EXPECT_EQ(first.end(), 12);
    EXPECT_EQ(second.end(), 12);
    EXPECT_FALSE(TAD_CONTROL::is_device_in_use(HARDWARE, DEVICE));
    // The fixture still remembers the trigger of this session, so program() must not be called
    // after it is closed. The destructor then closes the first session.
    manager->close_session(session->get_name());
    session = first_session;
}

// Stops the acquisition when it reports the post-trigger phase: the model is complete at the next look.
struct StoppingReports : Reports {
    void report_status(unsigned code, unsigned param, void* data) override {
        Reports::report_status(code, param, data);
        // An ordinary run reports 6 for this phase, a power-up capture 7.
        if (code == 6 || code == 7) TAD_CONTROL::stop();
    }
};

// The stop arrives after the trigger but before the samples are fetched. The log must hold all 64
// samples with the trigger, not the 32 of a run that is stopped while it waits.
TEST_F(ControlTest, ACaptureThatIsCompleteWhenStoppedIsWhole) {
    for (unsigned version : {1, 2, 4, 6}) {
        SCOPED_TRACE(version);
        MVR_DATA_TRIGGER* trigger = add_instance(version);
        program();
        StoppingReports reports;
        MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
        EXPECT_TRUE(run(request(log, &reports)));
        expect_triggered(log);
    }
}

TEST_F(ControlTest, APowerUpCaptureStoppedAtOnceIsStillOne) {
    StoppingReports reports;
    MVR_DATA_TRIGGER* trigger = add_instance(6, "power_up = running");
    trigger->set_power_up_mode(true);
    program();
    MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
    EXPECT_TRUE(run(request(log, &reports)));
    // The stop comes with the 7, yet the run goes on to fetch the capture and ends with 13, as it
    // would without a stop.
    EXPECT_EQ(reports.codes(), (std::vector<unsigned>{0, 7, 9, 11, 13}));
    EXPECT_TRUE(log->is_power_up_trigger());
}

TEST_F(ControlTest, SegmentsComeWithTheirTriggers) {
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    trigger->set_trigger_type(MVR_TTYPE_SEGMENTED, false);
    trigger->set_segment_size(16, false);
    program();
    Reports reports;
    MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
    EXPECT_TRUE(run(request(log, &reports)));
    EXPECT_EQ(log->get_data_segment_size(), 16);
    for (int sample = 0; sample < 64; ++sample) {
        // Each segment of 16 samples has its trigger in the middle, so the samples 8, 24, 40 and
        // 56 are marked and no others.
        EXPECT_EQ(log->is_bit_trigger(sample), sample % 16 == 8) << sample;
        if (log->is_bit_trigger(sample)) {
            EXPECT_TRUE(log->get_bit(1, sample) && !log->get_bit(1, sample - 1));
        }
    }
}

TEST_F(ControlTest, ASegmentIsNoLongerThanTheSamples) {
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    trigger->set_trigger_type(MVR_TTYPE_SEGMENTED, false);
    trigger->set_segment_size(64, false);
    trigger->get_signal_set()->set_sample_depth(32); // leaves the size as it was
    program();
    Reports reports;
    MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
    EXPECT_TRUE(run(request(log, &reports)));
    EXPECT_EQ(log->get_data_sample_depth(), trigger->get_signal_set()->get_sample_depth());
    // The segment was set to 64 samples and only 32 are taken, so the log has one segment of 32.
    EXPECT_EQ(log->get_data_segment_size(), log->get_data_sample_depth());
}

TEST_F(ControlTest, FlowControlTellsItsStatesFlagsAndCounters) {
    // The model has to have as many states, flags and counters as the flow program and the
    // resources below.
    MVR_DATA_TRIGGER* trigger = add_instance(6, "states = 3\nflags = 2\ncounters = 4, 12");
    const std::string flow = "state first: if (go) goto second;\n"
                             "state second: increment c1;\nstate third: trigger;";
    trigger->set_trigger_level_name(0, "go");
    trigger->set_state_machine_flow_control_mode(true);
    trigger->set_state_machine_flow_control_expr(&flow);
    trigger->append_flow_control_resource_counter("c1", 4, 0);
    trigger->append_flow_control_resource_counter("c2", 12, 0);
    trigger->append_flow_control_resource_flag("f1", 0);
    trigger->append_flow_control_resource_flag("f2", 0);
    ASSERT_TRUE(trigger->get_flow_control_factory(false));
    program();
    // Asks for the status message that is compared at the end. The fixture doesn't reset this
    // setting, so the test does it right after the run.
    cfg_set_value("wdk_show_state_status", "on");
    Reports reports;
    MVR_DATA_LOG* log = trigger->create_log(nullptr, false);
    EXPECT_TRUE(run(request(log, &reports)));
    cfg_set_value("wdk_show_state_status", "");
    // The modelled node goes on by one state each time and counts with the first counter.
    const std::vector<Reports::Report> all = reports.get();
    // Code 2 carries the state as its complement: ~2U stands for state 2, the third when counted
    // from 0. It matches get_state_value() and the name in the message below.
    EXPECT_NE(std::find(all.begin(), all.end(), Reports::Report{2, ~2U}), all.end());
    EXPECT_EQ(log->get_number_flags(), 2);
    EXPECT_EQ(log->get_number_counters(), 2);
    EXPECT_EQ(log->get_counter_value(0), 5);
    EXPECT_EQ(log->get_state_value(), 2);
    const std::string name = trigger->get_signal_set()->get_instance()->get_name();
    EXPECT_EQ(messages.take_texts().back(),
              "Instance " + name +
                  " current status:\nFlow control state: third\nFlag resource f1 value: 0\n"
                  "Flag resource f2 value: 0\nCounter resource c1 value: 5\nCounter resource c2 value: 0");
}

// After each run, offload reads the same node into a second log, which must match the first. The
// runs cover versions 0 to 6, each with a full capture and with one that was cut off by a
// time-out.
TEST_F(ControlTest, DataCanBeReadWithoutARun) {
    TAD_WAITS::second = 10;
    MVR_DATA_TRIGGER* trigger = nullptr;
    MVR_DATA_LOG* log = nullptr;
    for (int version = 0; version <= 6; ++version) {
        trigger = add_instance(static_cast<unsigned>(version));
        for (const bool has_trigger : {true, false}) {
            SCOPED_TRACE(std::to_string(version) + (has_trigger ? " complete" : " stopped"));
            set_keys(version, has_trigger ? "" : "run = no_trigger");
            program();
            Reports reports;
            MVR_DATA_LOG* acquired = trigger->create_log(nullptr, false);
            auto timed = request(acquired, &reports);
            // A node that never triggers needs a limit, or the blocking run would not return.
            timed.timeout = has_trigger ? 0 : 1;
            EXPECT_TRUE(run(timed));
            log = trigger->create_log(nullptr, false);
            EXPECT_TRUE(TAD_CONTROL::offload(log));
            EXPECT_EQ(log->get_data_sample_depth(), has_trigger ? 64 : 32);
            EXPECT_EQ(log->get_data_trigger_position(), acquired->get_data_trigger_position());
            // Compares wire b, the one whose rising edge is the trigger.
            for (int sample = 0; sample < log->get_data_sample_depth(); ++sample)
                EXPECT_EQ(log->get_bit(1, sample), acquired->get_bit(1, sample));
        }
    }
    const int log_count = trigger->get_num_logs();

    // The samples of another design would be read wrongly.
    set_keys(6, "checksum = 1");
    program();
    unsigned status = 0;
    EXPECT_FALSE(TAD_CONTROL::offload(log, &status));
    EXPECT_EQ(status, TAD_NODE_CHECKSUM);
    // This log comes from the last round, version 6 without a trigger, and has 32 samples. The
    // refused offload must not touch them.
    EXPECT_EQ(log->get_data_sample_depth(), 32);

    trigger->get_signal_set()->set_sample_depth(0);
    // The checksum is still wrong, but with a depth of 0 there is nothing to read from the device,
    // so this succeeds and empties the log.
    EXPECT_TRUE(TAD_CONTROL::offload(log));
    EXPECT_EQ(log->get_data_sample_depth(), 0);
    // Nothing but the device can fail.
    trigger->get_signal_set()->set_sample_depth(64);
    session->set_jtag_device_name("gone");
    EXPECT_FALSE(TAD_CONTROL::offload(log));
    // offload neither adds a log nor removes the one it failed to fill.
    EXPECT_EQ(trigger->get_num_logs(), log_count);
}

// run_in_single_thread keeps the connection to the node between calls. The test goes through what
// must not be carried over with it: a failure, a stop, a device that was programmed anew and
// another choice of device.
TEST_F(ControlTest, CallersThreadKeepsItsNodeButNotItsFailures) {
    MVR_DATA_TRIGGER* trigger = add_instance(6, "run = no_trigger");
    MVR_DATA_INSTANCE* instance = trigger->get_signal_set()->get_instance();
    program();
    const auto acquire = [&](Reports& reports, std::uint32_t timeout) {
        return TAD_CONTROL::run_in_single_thread(trigger->create_log(nullptr, false), &reports, timeout,
                                                 false, 0);
    };
    session->set_jtag_device_name("gone");
    Reports lost;
    EXPECT_FALSE(acquire(lost, 0));
    EXPECT_EQ(last(lost), (Last{{16, 2}}));

    session->set_jtag_device_name(DEVICE);
    Reports stopped;
    // The call blocks this thread, so the stop has to come from another. It waits for code 4 to
    // meet the run while it is waiting for its trigger.
    std::thread stopper([&] {
        stopped.wait_for(4);
        TAD_CONTROL::stop(instance);
    });
    EXPECT_TRUE(acquire(stopped, 0));
    stopper.join();

    // Makes the time-out of 2 last 20 ms, since this node does not trigger.
    TAD_WAITS::second = 10;
    Reports again;
    EXPECT_TRUE(acquire(again, 2));
    EXPECT_TRUE(again.wait_for(4)); // not stopped before it began

    // The old connection leads nowhere after the device was configured anew.
    set_keys(0, "");
    program();
    Reports old_design;
    Reports new_design;
    // The first try still uses the old connection and fails, which also drops it. The second opens
    // a new one and succeeds.
    EXPECT_FALSE(acquire(old_design, 2));
    EXPECT_TRUE(acquire(new_design, 2));
    // Nor does it hold when the user has chosen another device.
    session->set_jtag_device_name("other");
    Reports other_device;
    EXPECT_FALSE(acquire(other_device, 2));
    // The first call still finds something to clear, the second doesn't.
    EXPECT_TRUE(TAD_CONTROL::clear_single_thread_context(instance));
    EXPECT_FALSE(TAD_CONTROL::clear_single_thread_context(instance));
}

TEST_F(ControlTest, CallersThreadGetsANodeOfTheInstancesPresentVersion) {
    MVR_DATA_TRIGGER* trigger = add_instance(4);
    program();
    const auto acquire = [&] {
        Reports reports;
        TAD_CONTROL::run_in_single_thread(trigger->create_log(nullptr, false), &reports, 0, false, 0);
        return reports.end();
    };
    EXPECT_EQ(acquire(), 12);
    // The connection kept from the first run is for version 4. The next run has to notice the new
    // version and reach 12 at the first try, without a failure in between.
    trigger->get_signal_set()->get_instance()->update_to_current_version();
    program();
    EXPECT_EQ(acquire(), 12);
}

TEST_F(ControlTest, ClearingTheContextSparesRunningNodes) {
    MVR_DATA_TRIGGER* trigger = add_instance(6, "run = no_trigger");
    program();
    Reports reports;
    ASSERT_TRUE(TAD_CONTROL::run({request(trigger->create_log(nullptr, false), &reports)}));
    ASSERT_TRUE(reports.wait_for(4));
    // The instance is in use by the run, so its context can't be cleared. The call for all
    // contexts gives true and leaves the running node alone, as the empty reports of the second
    // run show.
    EXPECT_FALSE(TAD_CONTROL::clear_single_thread_context(trigger->get_signal_set()->get_instance()));
    EXPECT_TRUE(TAD_CONTROL::clear_single_thread_context());
    // Another run of the instance waits for the first.
    Reports second;
    std::thread runner([&] { run(request(trigger->create_log(nullptr, false), &second)); });
    thr_msleep(20);
    EXPECT_TRUE(second.get().empty());
    // A single stop could come before the second run has begun and would then end only the first.
    // So it is repeated until the second has reported its end.
    while (second.end() < 0) {
        TAD_CONTROL::stop();
        thr_msleep(1);
    }
    runner.join();
    EXPECT_EQ(reports.end(), 12);
    EXPECT_EQ(second.end(), 12);
}

// The repeated run has no limit, no time-out and no trigger to meet, and nobody stops it. Removing
// the trigger is the only thing that can end it, and it must end with 12 like a stopped run.
TEST_F(ControlTest, ARunEndsWhenItsTriggerIsRemoved) {
    MVR_DATA_TRIGGER* trigger = add_instance(6, "run = no_trigger");
    // Fetched beforehand, because the trigger can't be asked once it has been removed.
    MVR_DATA_SIGNAL_SET* signals = trigger->get_signal_set();
    program();
    Reports reports;
    auto repeated = request(trigger->create_log(nullptr, true), &reports);
    repeated.repetitive = true;
    ASSERT_TRUE(TAD_CONTROL::run({repeated}));
    ASSERT_TRUE(reports.wait_for(4));
    trigger->remove();
    ASSERT_TRUE(reports.wait_for(12));
    EXPECT_EQ(signals->get_num_triggers(), 0);
}

TEST_F(ControlTest, TheChainIsListed) {
    add_instance(6);
    program();
    // The old entry shows that the list is replaced and not added to. A failed query empties it
    // too.
    std::vector<std::string> names = {"old"};
    EXPECT_TRUE(TAD_CONTROL::get_jtag_chain(&names, true));
    EXPECT_EQ(names, std::vector<std::string>{HARDWARE});
    EXPECT_TRUE(TAD_CONTROL::get_jtag_device(HARDWARE, &names, false));
    EXPECT_EQ(names, std::vector<std::string>{DEVICE});
    EXPECT_FALSE(TAD_CONTROL::get_jtag_device("other", &names, true));
    EXPECT_TRUE(names.empty());

    // Values that no failed call may leave behind: the id must become 0 and the name null.
    std::uint32_t id = 7;
    const char* name = "old";
    EXPECT_FALSE(TAD_CONTROL::get_jtag_chain_persistent_id("other", &id));
    EXPECT_EQ(id, 0U);
    EXPECT_FALSE(TAD_CONTROL::get_jtag_chain_by_persisten_id(id, &name));
    EXPECT_EQ(name, nullptr);
    EXPECT_TRUE(TAD_CONTROL::get_jtag_chain_persistent_id(HARDWARE, &id));
    EXPECT_TRUE(TAD_CONTROL::get_jtag_chain_by_persisten_id(id, &name));
    EXPECT_STREQ(name, HARDWARE);
}

TEST_F(ControlTest, ASessionMayBeClosedWhileItsNodesRun) {
    MVR_DATA_TRIGGER* triggers[] = {add_instance(1, "run = no_trigger"), add_instance(6, "run = no_trigger")};
    program();
    Reports reports[2];
    for (int i = 0; i < 2; ++i) {
        // The first run uses an ordinary log and the second the temporary one, so that both kinds
        // disappear under a running node.
        auto repeated = request(triggers[i]->create_log(nullptr, i == 1), &reports[i]);
        repeated.repetitive = true;
        ASSERT_TRUE(TAD_CONTROL::run({repeated}));
        ASSERT_TRUE(reports[i].wait_for(4));
    }
    // Takes the triggers and logs away while both runs still wait. From here on only the reports
    // may be looked at, since they belong to the test.
    MVR_DATA_MANAGER::get_data_repository_manager()->close_session(session->get_name());
    // Keeps the destructor from asking the closed session for its name.
    session = nullptr;
    TAD_CONTROL::stop();
    EXPECT_TRUE(reports[0].wait_for(12));
    EXPECT_TRUE(reports[1].wait_for(12));
}

} // namespace
