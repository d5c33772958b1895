/*
 * Checks that a tree object appends its attributes to a vector of pairs, keeping what was there,
 * and takes all pairs back.
 */
#include "test_tree_object.h"

#include <gtest/gtest.h>

namespace {

TEST(TREE_OBJECT, attributes_travel_as_pairs) {
    TEST_TREE_OBJECT object;
    object.attributes = {{"a", "1"}, {"b", ""}};
    MVR_DATA_STRING_PAIR_VEC pairs{{"kept", "0"}};
    object.get_attributes(&pairs);
    EXPECT_EQ(pairs, (MVR_DATA_STRING_PAIR_VEC{{"kept", "0"}, {"a", "1"}, {"b", ""}}));
    TEST_TREE_OBJECT copy;
    copy.set_attributes(&pairs);
    EXPECT_EQ(copy.attributes.size(), 3u);
    EXPECT_EQ(copy.attributes["a"], "1");
}

} // namespace
