// What needs processes of its own: switches that are read once, and a lack of memory.

#include "acquisition_fixture.h"
#include "message_collector.h"

#include <hub/tad_waits.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <zyl_cfg_ini.h>
#include <zyl_mem.h>

#include <cstdlib>

namespace {

class ProcessTest : public AcquisitionTest {
protected:
    // This style starts the test program anew for each death test instead of only forking, so the
    // child hasn't read any switch yet and repeats the test up to its EXPECT_EXIT.
    ProcessTest() { GTEST_FLAG_SET(death_test_style, "threadsafe"); }

    // Ends the process without the fixture's destructor.
    [[noreturn]] void leave(int status) const {
        // _Exit() runs no destructors, so the directory is removed here. The parent learns of
        // failed expectations only through the status, hence 1 whatever status was asked for.
        std::error_code ignored;
        std::filesystem::remove_all(directory, ignored);
        std::_Exit(HasFailure() ? 1 : status);
    }
};

TEST_F(ProcessTest, SimulationNeedsNoHardware) {
    const auto simulate = [this] {
        // Must come before the first use of the control in this process, or the switch would be
        // read too early.
        cfg_set_value("ogh_simulation", "on");
        for (const auto& [version, codes] :
             {std::pair(3U, std::vector<unsigned>{0, 1, 2, 4, 6, 6, 6, 8, 10, 12}),
              {6U, std::vector<unsigned>{0, 1, 3, 5, 7, 7, 7, 9, 10, 12}}}) {
            MVR_DATA_TRIGGER* trigger = add_instance(version);
            Reports reports;
            TAD_CONTROL::run_blocking_til_finish({request(trigger->create_log(nullptr, false), &reports)});
            EXPECT_EQ(reports.codes(), codes);
            EXPECT_EQ(trigger->get_num_logs(), 1);
            EXPECT_FALSE(TAD_CONTROL::run_in_single_thread(trigger->get_log_at(0), &reports, 0, false, 0));
        }
        // Nobody complains that several don't start together.
        MessageCollector messages;
        Reports reports[2];
        std::vector<TAD_CONTROL::ACQ_PARAMETER> requests;
        for (Reports& each : reports)
            requests.push_back(request(add_instance(6)->create_log(nullptr, false), &each));
        EXPECT_TRUE(TAD_CONTROL::run_blocking_til_finish(requests));
        EXPECT_TRUE(messages.take_ids().empty());
        std::vector<std::string> names;
        TAD_CONTROL::get_jtag_chain(&names, true);
        leave(names == std::vector<std::string>{"Wireling : LPT1", "Cordwell : COM1@115200"} ? 0 : 1);
    };
    EXPECT_EXIT(simulate(), testing::ExitedWithCode(0), "");
}

TEST_F(ProcessTest, ChecksumsCanBeBypassed) {
    const auto acquire = [this] {
        cfg_set_value("wdk_bypass_crc_check", "on");
        MVR_DATA_TRIGGER* trigger = add_instance(1, "checksum = 0");
        program();
        Reports reports;
        TAD_CONTROL::run_blocking_til_finish({request(trigger->create_log(nullptr, false), &reports)});
        // 12 is also the code that ends the simulated runs above. This run gets there although the
        // checksum of the instance is given as 0.
        leave(reports.end() == 12 ? 0 : 1);
    };
    EXPECT_EXIT(acquire(), testing::ExitedWithCode(0), "");
}

// A checker's own allocator stops by itself.
#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)
TEST_F(ProcessTest, ACaptureThatDoesNotFitIntoMemoryFailsAlone) {
    TAD_WAITS::poll = 1;
    MVR_DATA_TRIGGER* trigger = add_instance(6);
    MVR_DATA_SIGNAL_SET* signals = trigger->get_signal_set();
    for (int i = 0; i < 100; ++i)
        signals->append(signals->create_wire(("d" + std::to_string(i)).c_str(), MVR_WTYPE_DATA,
                                             MVR_MTYPE_CLASSIC_TAP, true, nullptr, false),
                        true);
    // 100 wires of 131072 samples are 13,107,200 bits, about 1.6 MB for each copy.
    signals->set_sample_depth(131072);
    program();
    const auto acquire = [&](unsigned megabytes) {
        // Counts from what the process already uses, so megabytes is the room left for the
        // capture. The hard limit is lowered too and binds the whole process, so this belongs in
        // the child only.
        const rlim_t limit = mem_info_get_process_current_virtual_used() + (rlim_t(megabytes) << 20);
        const rlimit limits{limit, limit};
        setrlimit(RLIMIT_AS, &limits);
        Reports reports;
        TAD_CONTROL::run_in_single_thread(trigger->create_log(nullptr, true), &reports, 0, false, 0);
        // 6 means that the last report was the one for a lack of memory; a finished run gives 12.
        leave(reports.get().back() == Reports::Report{16, 6} ? 6 : reports.end());
    };
    // Whichever buffer is the first without room.
    int failures = 0;
    bool has_succeeded = false;
    for (unsigned megabytes = 1; megabytes < 100 && !has_succeeded; ++megabytes) {
        const auto is_expected = [&](int status) {
            // This runs in the parent, so it can keep count over the passes. A child killed by a
            // signal gives -1, which fails the test.
            const int code = WIFEXITED(status) ? WEXITSTATUS(status) : -1;
            failures += code == 6;
            has_succeeded = code == 12;
            return has_succeeded || code == 6;
        };
        EXPECT_EXIT(acquire(megabytes), is_expected, "") << megabytes;
    }
    EXPECT_TRUE(has_succeeded);
    // The room grows by one megabyte a pass, so more than three failures mean that the first
    // success came with 5 or more.
    EXPECT_GT(failures, 3);
}
#endif

} // namespace
