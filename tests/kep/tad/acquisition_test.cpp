// Acquisitions on a modelled device, as a program runs them that knows nothing but the public headers.

#include "acquisition_fixture.h"

namespace {

// Puts one node of each version from 0 to 6 on the same device and runs them one after the other.
// The second half saves the session and checks that the samples survive in a reopened copy.
TEST_F(AcquisitionTest, EveryNodeVersionDeliversSamplesThatMeetTheTrigger) {
    std::vector<MVR_DATA_TRIGGER*> triggers;
    for (unsigned version = 0; version <= 6; ++version)
        triggers.push_back(add_instance(version));
    program();

    for (unsigned version = 0; version <= 6; ++version) {
        SCOPED_TRACE(version);
        Reports reports;
        MVR_DATA_LOG* log = triggers[version]->create_log(nullptr, false);
        ASSERT_TRUE(TAD_CONTROL::run_blocking_til_finish({request(log, &reports)}));
        // Code 2 comes once for each of the two levels. Erasing index 3 removes the first of them,
        // so version 6 expects {0, 1, 4, 2, 6, 8, 10, 12}.
        std::vector<unsigned> codes = {0, 1, 4, 2, 2, 6, 8, 10, 12};
        if (version == 6) codes.erase(codes.begin() + 3); // tells that a level was met, but not which one
        EXPECT_EQ(reports.codes(), codes);
        EXPECT_EQ(reports.logs(), std::vector{log});
        EXPECT_FALSE(log->is_acquiring_data());
        // request() asks for a name by trigger time in each run, but just version 6 yields one.
        EXPECT_EQ(std::string(log->get_name()).find("Trig @") != std::string::npos, version == 6);
        expect_triggered(log);
    }

    ASSERT_TRUE(session->save_as(path("saved.wdk").c_str(), true, true));
    MVR_DATA_MANAGER* manager = MVR_DATA_MANAGER::get_data_repository_manager();
    MVR_DATA_SESSION* reopened = manager->open_session(path("saved.wdk").c_str());
    ASSERT_TRUE(reopened);
    for (int version = 0; version <= 6; ++version) {
        SCOPED_TRACE(version);
        // Instances were added in the order of their versions, so the index equals the version.
        const MVR_DATA_TRIGGER* trigger =
            reopened->get_instance_at(version)->get_signal_set_at(0)->get_trigger_at(0);
        ASSERT_EQ(trigger->get_num_logs(), 1);
        expect_triggered(trigger->get_log_at(0));
    }
    manager->close_session(path("saved.wdk").c_str());
}

} // namespace
