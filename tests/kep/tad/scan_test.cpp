/*
 * Checks how a scan finds the analyzer instances of a device and reads their checksums. The test
 * adds seven instances, programs the device and asks one scan object about single instances, then
 * about the device as a whole. After each later change, a fault or another device name, it calls
 * rescan() before it asks again.
 */
#include "acquisition_fixture.h"

#include <tad_control_nodes_scan.h>

namespace {

TEST_F(AcquisitionTest, ScanFindsAnalyzersAndTheirChecksums) {
    add_instance(6, "instance = 0\nchecksum = ABCD1234");
    add_instance(2, "instance = 1\nchecksum = 77");
    add_instance(0, "instance = 2");
    add_instance(6, "instance = 3\nversion = 7");
    add_instance(6, "instance = 4\nnode_id = 2\nchecksum = 5");
    add_instance(6, "instance = 5\nnode_id = 1");
    add_instance(6, "instance = 6\nmanufacturer = 111");
    program();
    TAD_CONTROL_NODES_SCAN scan;
    scan.set_hardware_name(HARDWARE);
    scan.set_device_name(DEVICE);

    constexpr std::uint8_t UNDEFINED = MVR_DATA_INSTANCE_INFO::VERSION_NOT_DEFINED;
    // Version 5 doesn't match an instance of version 6, so nothing is found. With the version
    // undefined, a 6 in the last field is enough; with both undefined the instance is found, but
    // its checksum reads 0.
    const struct {
        MVR_DATA_INSTANCE_INFO info;
        bool found;
        std::uint32_t checksum;
    } cases[] = {
        {{0, 110, 0, 6, 0}, true, 0xABCD1234},
        {{1, 110, 0, 2, 0}, true, 0x77},
        {{2, 110, 0, 0, 0}, true, 0},
        {{0, 110, 0, 5, 0}, false, 0},
        {{0, 110, 0, UNDEFINED, 6}, true, 0xABCD1234},
        {{0, 110, 0, UNDEFINED, UNDEFINED}, true, 0},
        {{4, 110, 2, 6, 0}, true, 5},
        {{5, 110, 1, 6, 0}, false, 0},
    };
    for (const auto& c : cases) {
        // Not 0, so the 0 expected of a failed search must have been written by the call.
        std::uint32_t checksum = 1;
        EXPECT_EQ(scan.get_node_crc_value(c.info, &checksum), c.found);
        EXPECT_EQ(checksum, c.checksum);
    }
    EXPECT_EQ(scan.get_number_of_nodes(), 5U);
    EXPECT_TRUE(scan.is_device_available());
    EXPECT_FALSE(scan.is_jtag_comm_error());

    set_keys(0, "fault = 7 1"); // while a checksum is read
    program();
    scan.rescan();
    EXPECT_TRUE(scan.is_jtag_comm_error());
    EXPECT_EQ(scan.get_number_of_nodes(), 5U);
    // The fault has to go first, as the next scan is expected to report no communication error.
    set_keys(0, "");
    program();

    scan.set_device_name("gone");
    scan.rescan();
    EXPECT_FALSE(scan.is_wdk_instance_present());
    EXPECT_FALSE(scan.is_device_available());
    EXPECT_FALSE(scan.is_jtag_comm_error());
}

} // namespace
