/*
 * Checks that regtest mode starts off and follows the switch both ways.
 */
#include <gtest/gtest.h>
#include <zyl_tst.h>

TEST(ZylTst, IsOffUntilSwitchedOn) {
    EXPECT_FALSE(tst_is_regtest_mode());
    tst_set_regtest_mode(true);
    EXPECT_TRUE(tst_is_regtest_mode());
    tst_set_regtest_mode(false);
    EXPECT_FALSE(tst_is_regtest_mode());
}
