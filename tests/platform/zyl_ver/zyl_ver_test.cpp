/*
 * Checks that the product name is exactly the expected text.
 */
#include <gtest/gtest.h>
#include <zyl_ver.h>

TEST(ZylVer, NamesTheSuite) {
    EXPECT_STREQ(ver_get_vandrel_product_name(), "Kettric II");
}
