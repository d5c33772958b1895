// Many runs of several nodes at once, with everything that can go wrong or come in between. The environment
// variable KETTRIC_ACQUISITION_RUNS sets how many; run it with the thread and the address checker.

#include "acquisition_fixture.h"
#include "message_collector.h"

#include <analyzer/tad_waits.h>
#include <zyl_thr.h>

#include <algorithm>
#include <cstdlib>
#include <random>

namespace {

constexpr int node_count = 3;

class EnduranceTest : public AcquisitionTest {
protected:
    EnduranceTest() {
        TAD_WAITS::poll = 1;
        if (const char* text = std::getenv("KETTRIC_ACQUISITION_RUNS")) runs = std::atoi(text);
    }
    ~EnduranceTest() override { TAD_WAITS::poll = 100; }

    bool chance(int percent) { return static_cast<int>(random() % 100) < percent; }

    /// Faults of the hub, another design on the device, a design that never triggers.
    std::string get_random_keys() {
        if (chance(15))
            return "fault = " + std::to_string(1 + random() % 12) + " " + std::to_string(random() % 40);
        if (chance(5)) return "checksum = 1";
        return chance(25) ? "run = no_trigger" : "";
    }

    MessageCollector messages; // there are many
    std::mt19937 random{20261225};
    int runs = 40;
};

TEST_F(EnduranceTest, EveryRunEndsAndLeavesTheInstancesFree) {
    std::vector<MVR_DATA_TRIGGER*> triggers;
    for (int i = 0; i < node_count; ++i)
        triggers.push_back(add_instance(6 - 2 * static_cast<unsigned>(i)));
    int successes = 0;
    int failures = 0;
    for (int run = 0; run < runs; ++run) {
        SCOPED_TRACE(run);
        for (int i = 0; i < node_count; ++i)
            set_keys(i, get_random_keys());
        program();

        std::vector<Reports> reports(node_count);
        std::vector<TAD_CONTROL::ACQ_PARAMETER> requests;
        for (int i = 0; i < node_count; ++i) {
            requests.push_back(request(triggers[i]->create_log(nullptr, chance(20)), &reports[i]));
            requests.back().repetitive = chance(30);
            requests.back().limit = 2;
        }
        ASSERT_TRUE(TAD_CONTROL::run(requests));

        thr_msleep(random() % 8);
        if (chance(20)) TAD_CONTROL::stop(triggers[random() % node_count]->get_signal_set()->get_instance());
        if (chance(30)) {
            EXPECT_TRUE(session->save_as(path("saved.wdk").c_str(), true, true));
        }
        // The user throws away what is being written.
        if (chance(10)) {
            MVR_DATA_LOG* log = triggers[random() % node_count]->get_log_at(0);
            if (log) log->remove();
        }
        const auto has_ended = [](const Reports& report) { return report.end() >= 0; };
        for (int i = 0; i < 20000 && !std::all_of(reports.begin(), reports.end(), has_ended); ++i) {
            if (i == 20) TAD_CONTROL::stop(); // those that never trigger
            thr_msleep(1);
        }
        for (int i = 0; i < node_count; ++i) {
            ASSERT_TRUE(has_ended(reports[i])) << i;
            (reports[i].end() == 16 ? failures : successes) += 1;
            EXPECT_FALSE(TAD_CONTROL::stop(triggers[i]->get_signal_set()->get_instance()));
            for (int log = triggers[i]->get_num_logs() - 1; log >= 0; --log) {
                EXPECT_TRUE(triggers[i]->get_log_at(log)->is_data_available(true));
                triggers[i]->get_log_at(log)->remove();
            }
        }
    }
    EXPECT_GT(successes, runs / 2);
    EXPECT_GT(failures, runs / 10);
}

} // namespace
