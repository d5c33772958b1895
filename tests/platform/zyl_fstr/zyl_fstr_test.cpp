/*
 * Checks which flow numbers have a name and which carry a trait, with plain integers cast to the
 * enums.
 */
#include <gtest/gtest.h>
#include <zyl_fstr.h>

TEST(ZylFstr, KnowsFlowsAndTheirTraits) {
    EXPECT_STREQ(fstr_get_app_name(FSTR_FLOW_ENUM(14)), "Full Compilation");
    for (int flow : {0, 4, 999, -1}) {
        EXPECT_STREQ(fstr_get_app_name(FSTR_FLOW_ENUM(flow)), "") << flow;
        EXPECT_FALSE(fstr_test_trait_of(FSTR_FLOW_ENUM(flow), FSTR_FLOW_TRAIT_ENUM(10))) << flow;
    }
    for (int flow : {2, 3, 14, 42, 47, 78, 83})
        EXPECT_TRUE(fstr_test_trait_of(FSTR_FLOW_ENUM(flow), FSTR_FLOW_TRAIT_ENUM(10))) << flow;
    for (int flow : {1, 7, 10, 91})
        EXPECT_FALSE(fstr_test_trait_of(FSTR_FLOW_ENUM(flow), FSTR_FLOW_TRAIT_ENUM(10)));
    // Flow 14 has trait 10 but not trait 7, so the answer must depend on both arguments.
    EXPECT_FALSE(fstr_test_trait_of(FSTR_FLOW_ENUM(14), FSTR_FLOW_TRAIT_ENUM(7)));
}
