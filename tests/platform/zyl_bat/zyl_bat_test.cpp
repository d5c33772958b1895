/*
 * Checks that copied status objects share one box and that elapsed time stops at the end.
 */
#include <gtest/gtest.h>
#include <thread>
#include <zyl_bat.h>

TEST(ZylBat, CopiesShareTheFlowsProgress) {
    auto box = std::make_shared<BAT_STATUS_BOX>();
    const BAT_STATUS_OBJECT object(box);
    const BAT_STATUS_OBJECT copy = object;
    // 130 is capped to 100, and the copy keeps the box alive after the reset.
    box->set_percentage(130);
    box.reset();
    EXPECT_EQ(copy.get_status_box()->get_percentage(), 100);
    EXPECT_EQ(BAT_STATUS_OBJECT().get_status_box(), nullptr);
}

TEST(ZylBat, ElapsedTimeStandsStillAfterTheEnd) {
    BAT_STATUS_BOX running, ended;
    ended.set_ended();
    std::this_thread::sleep_for(std::chrono::milliseconds(1010));
    // Ending again must not move the end.
    ended.set_ended();
    EXPECT_EQ(ended.get_current_elapsed_time(), 0);
    EXPECT_GE(running.get_current_elapsed_time(), 1);
}
