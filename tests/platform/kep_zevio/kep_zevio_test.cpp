/*
 * Writes node descriptions into a temporary file, lets ZEVIO_INSTANCE::read_file turn them into
 * instances and checks their fields, as well as the empty result for a bad or missing file.
 */
#include <gtest/gtest.h>
#include <kep_zevio.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace {

std::vector<std::unique_ptr<ZEVIO_INSTANCE>> read(const std::string& text) {
    auto path = std::filesystem::temp_directory_path() / ("zevio_" + std::to_string(::getpid()));
    // The temporary stream closes at the end of the statement, so the text is on disk before it is
    // read.
    std::ofstream(path) << text;
    auto instances = ZEVIO_INSTANCE::read_file(path.c_str());
    std::filesystem::remove(path);
    return instances;
}

TEST(ZevioTest, ReadsTheTriggerControllersOfAFile) {
    auto instances =
        read("[node]\nkind = probes\n[node]\nkind = banks\ninstance = 2\ninstance_name = lai 1\n"
             "select_bits = 3\nbanks = 6\nbank_width = 20\npower_up_state = 1\ncapture_mode = 1\n"
             "checksum = 1BEEF\n");
    // The probes node gives no instance; only the banks node does.
    ASSERT_EQ(instances.size(), 1U);
    const ZEVIO_INSTANCE& instance = *instances[0];
    EXPECT_EQ(instance.get_node_info().instance_id, 2);
    EXPECT_EQ(instance.get_node_info().node_id, 12);
    EXPECT_STREQ(instance.get_name(), "lai 1");
    EXPECT_EQ(instance.get_bank_sel_bits(), 3U);
    EXPECT_EQ(instance.get_bank_count(), 6U);
    EXPECT_EQ(instance.get_pin_count(), 20U);
    EXPECT_EQ(instance.get_power_up_state(), 1);
    EXPECT_EQ(instance.get_capture_mode(), 1);
    // The checksum is read as hexadecimal, without a prefix.
    EXPECT_EQ(instance.get_crc_value(), 0x1BEEFU);
}

TEST(ZevioTest, GivesNothingForABadFile) {
    EXPECT_TRUE(read("[node]\nkind = banks\nselect_bits = 33\n").empty());
    EXPECT_TRUE(ZEVIO_INSTANCE::read_file("/missing").empty());
}

} // namespace
