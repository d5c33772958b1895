// The switches that are read once need processes of their own.

#include "acquisition_fixture.h"

#include <zyl_cfg_ini.h>

#include <cstdlib>

namespace {

class SwitchTest : public AcquisitionTest {
protected:
    SwitchTest() { GTEST_FLAG_SET(death_test_style, "threadsafe"); }

    static void leave(bool is_good) { std::_Exit(is_good && !HasFailure() ? 0 : 1); }
};

TEST_F(SwitchTest, SimulationNeedsNoHardware) {
    const auto simulate = [this] {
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
        std::vector<std::string> names;
        TAD_CONTROL::get_jtag_chain(&names, true);
        leave(names == std::vector<std::string>{"Wireling : LPT1", "Cordwell : COM1@115200"});
    };
    EXPECT_EXIT(simulate(), testing::ExitedWithCode(0), "");
}

TEST_F(SwitchTest, ChecksumsCanBeBypassed) {
    const auto acquire = [this] {
        cfg_set_value("wdk_bypass_crc_check", "on");
        MVR_DATA_TRIGGER* trigger = add_instance(1, "checksum = 0");
        program();
        Reports reports;
        TAD_CONTROL::run_blocking_til_finish({request(trigger->create_log(nullptr, false), &reports)});
        leave(reports.end() == 12);
    };
    EXPECT_EXIT(acquire(), testing::ExitedWithCode(0), "");
}

} // namespace
