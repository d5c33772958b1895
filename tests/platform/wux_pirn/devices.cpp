/*
 * Checks how device names become enum values and back, and what the family and part tables answer
 * for values they don't know.
 */
#include <gtest/gtest.h>
#include <wux_dev.h>
#include <wux_pirn.h>

TEST(Devices, NamesAreForgiving) {
    EXPECT_EQ(pirn_get_dev_family_enum_by_string(" zk20 "), DEV_FAMILY_ZK20);
    EXPECT_EQ(pirn_get_dev_family_enum_by_string(nullptr), DEV_FAMILY_NONE);
    EXPECT_FALSE(pirn_exists_dev_family_enum_by_string("ZK2"));
    EXPECT_STREQ(pirn_get_user_string(DEV_FAMILY_ZK40), "ZK40");
    // An unknown value must give an empty string and not null, as EXPECT_STREQ tells the two
    // apart.
    EXPECT_STREQ(pirn_get_user_string(static_cast<DEV_FAMILY_ENUM>(99)), "");
    EXPECT_EQ(pirn_get_dev_part_enum_by_string("zk40m400b"), DEV_PART_ZK40M400B);
    EXPECT_EQ(pirn_get_dev_part_enum_by_string(" auto"), DEV_PART_GENERIC);
    EXPECT_EQ(pirn_get_dev_part_enum_by_string("ZK40"), DEV_PART_INVALID);
    // The lookup above turns "auto" into DEV_PART_GENERIC, yet the existence check denies it, so
    // one can't replace the other.
    EXPECT_FALSE(pirn_exists_dev_part_enum_by_string("AUTO"));
}

TEST(Devices, FactsOfUnknownOnesAreEmpty) {
    std::vector<DEV_FAMILY_ENUM> families;
    EXPECT_TRUE(DEV_FAMILY_MANAGER::filter_family_list(&families, DEV_FAMILY_NONE, {9, 10}, true));
    EXPECT_EQ(families.size(), 3u);
    EXPECT_FALSE(DEV_FAMILY_MANAGER::filter_family_list(&families, DEV_FAMILY_NONE, {9, 60}, true));
    EXPECT_EQ(DEV_PART_MANAGER::get_family_of(DEV_PART_ZK40M400B), DEV_FAMILY_DEFAULT);
    EXPECT_EQ(DEV_PART_MANAGER::get_device_resource_count_of(DEV_PART_ZK40M800B, 34), 1);
    // 99 is cast to get a value beside the named ones; it has to be answered like the two special
    // parts.
    for (const DEV_PART_ENUM part : {DEV_PART_INVALID, DEV_PART_GENERIC, static_cast<DEV_PART_ENUM>(99)}) {
        EXPECT_EQ(DEV_PART_MANAGER::get_device_resource_count_of(part, 34), 0);
        EXPECT_EQ(DEV_PART_MANAGER::get_family_of(part), DEV_FAMILY_NONE);
    }
}
