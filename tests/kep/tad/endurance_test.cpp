// Many runs of several nodes at once, with everything that can go wrong or come in between. Run it with the
// thread and the address checker, too.

#include "../../random_steps.h"
#include "acquisition_fixture.h"
#include "message_collector.h"

#include <hub/tad_waits.h>
#include <mvr_xml_lock.h>
#include <zyl_thr.h>

#include <algorithm>
#include <random>

namespace {

constexpr int NODE_COUNT = 3;

class EnduranceTest : public AcquisitionTest {
protected:
    EnduranceTest() { TAD_WAITS::poll = 1; }
    ~EnduranceTest() override { TAD_WAITS::poll = 100; }

    bool chance(int percent) { return static_cast<int>(random() % 100) < percent; }

    // Faults of the hub, another design on the device, a design that never triggers.
    std::string get_random_keys() {
        if (chance(15))
            return "fault = " + std::to_string(1 + random() % 12) + " " + std::to_string(random() % 40);
        if (chance(5)) return "checksum = 1";
        return chance(25) ? "run = no_trigger" : "";
    }

    // Shows the samples and changes a setting, as a user does while acquisitions run.
    void look_and_edit(MVR_DATA_TRIGGER* trigger) {
        const MVR_XML_DOM_GUARD guard; // as a commit has it; and the log stays while it is shown
        trigger->set_trigger_position(chance(50) ? MVR_PTYPE_PRE : MVR_PTYPE_POST, false);
        const MVR_DATA_LOG* log = trigger->get_last_log();
        bool bit;
        if (log && log->is_data_available(true)) {
            EXPECT_EQ(log->get_wire_bits(0, 0, 1, &bit), log->get_data_sample_depth() > 0);
        }
    }

    // Whatever workers wrote meanwhile, a saved log has all of its samples or none.
    void save_and_reopen() {
        EXPECT_TRUE(session->save_as(path("saved.wdk").c_str(), true, true));
        MVR_DATA_MANAGER* manager = MVR_DATA_MANAGER::get_data_repository_manager();
        MVR_DATA_SESSION* saved = manager->open_independent_session(path("saved.wdk").c_str());
        ASSERT_TRUE(saved);
        for (int i = 0; i < NODE_COUNT; ++i) {
            const MVR_DATA_TRIGGER* trigger =
                saved->get_instance_at(i)->get_signal_set_at(0)->get_trigger_at(0);
            for (int j = 0; j < trigger->get_num_logs(); ++j) {
                const MVR_DATA_LOG* log = trigger->get_log_at(j);
                const int position = log->get_data_trigger_position();
                if (!log->is_data_available(true) || position < 0) continue;
                const int last = log->get_data_sample_depth() - 1;
                for (int wire = 0; wire < 3; ++wire) // they count
                    EXPECT_EQ(log->get_bit(wire, last), last >> wire & 1) << last;
                EXPECT_TRUE(log->get_bit(1, position) && !log->get_bit(1, position - 1));
                ++reopened_logs;
            }
        }
        manager->close_independent_session(saved);
    }

    MessageCollector messages; // there are many
    std::mt19937 random{static_cast<unsigned>(get_test_seed())};
    int reopened_logs = 0;
};

TEST_F(EnduranceTest, EveryRunEndsAndLeavesTheInstancesFree) {
    std::vector<MVR_DATA_TRIGGER*> triggers;
    for (int i = 0; i < NODE_COUNT; ++i)
        triggers.push_back(add_instance(6 - 2 * static_cast<unsigned>(i)));
    triggers[0]->get_signal_set()->set_sample_depth(16384); // so that writing takes its time
    const int runs = 40 * get_test_length();
    int successes = 0;
    int failures = 0;
    for (int run = 0; run < runs; ++run) {
        SCOPED_TRACE(run);
        for (int i = 0; i < NODE_COUNT; ++i)
            set_keys(i, get_random_keys());
        program();

        std::vector<Reports> reports(NODE_COUNT);
        std::vector<TAD_CONTROL::ACQ_PARAMETER> requests;
        for (int i = 0; i < NODE_COUNT; ++i) {
            requests.push_back(request(triggers[i]->create_log(nullptr, chance(20)), &reports[i]));
            requests.back().repetitive = chance(30);
            requests.back().limit = 2;
        }
        ASSERT_TRUE(TAD_CONTROL::run(requests));

        thr_msleep(random() % 8);
        if (chance(20)) TAD_CONTROL::stop(triggers[random() % NODE_COUNT]->get_signal_set()->get_instance());
        if (chance(30)) save_and_reopen();
        // The user throws away what is being written.
        if (chance(10)) {
            const MVR_DATA_TRIGGER* trigger = triggers[random() % NODE_COUNT];
            MVR_DATA_LOG* log = trigger->get_log_at(trigger->get_num_logs() - 1);
            if (log) log->remove();
        }
        const auto has_ended = [](const Reports& report) { return report.end() >= 0; };
        for (int i = 0; i < 20000 && !std::all_of(reports.begin(), reports.end(), has_ended); ++i) {
            if (i == 20) TAD_CONTROL::stop(); // those that never trigger
            look_and_edit(triggers[i % NODE_COUNT]);
            thr_msleep(1);
        }
        for (int i = 0; i < NODE_COUNT; ++i) {
            ASSERT_TRUE(has_ended(reports[i])) << i;
            (reports[i].end() == 16 ? failures : successes) += 1;
            EXPECT_FALSE(TAD_CONTROL::stop(triggers[i]->get_signal_set()->get_instance()));
            for (int log = triggers[i]->get_num_logs() - 1; log >= 0; --log)
                EXPECT_TRUE(triggers[i]->get_log_at(log)->is_data_available(true));
            while (triggers[i]->get_num_logs() > 3)
                triggers[i]->get_log_at(0)->remove();
        }
    }
    EXPECT_GT(successes, runs / 2);
    EXPECT_GT(failures, runs / 10);
    EXPECT_GT(reopened_logs, runs / 2);
}

} // namespace
