#pragma once

#include "mvr_data_instance_info.h"

#include <cstdint>
#include <string>
#include <vector>

class TAD_HUB;
struct KEP_NODE_INFO;

// The analyzer nodes of one device and the checksums of the designs they were built from. The results stay
// until another hardware or device is named.
class TAD_CONTROL_NODES_SCAN {
public:
    void set_hardware_name(const char* hardware_name);
    void set_device_name(const char* device_name);

    // Both names must be set.
    void rescan();

    // Whether the node is there, scanning first when needed. The checksum is 0 when it could not be read or
    // the node's version is not known.
    bool get_node_crc_value(const MVR_DATA_INSTANCE_INFO& info, std::uint32_t* crc_value);

    // After a scan only.
    unsigned get_number_of_nodes() const;
    bool is_wdk_instance_present() const;
    bool is_device_available() const;
    bool is_jtag_comm_error() const; // the device is there, but does not answer as it should

private:
    struct NODE_INFO_CRC_PAIR {
        MVR_DATA_INSTANCE_INFO info;
        std::uint32_t crc_value;
    };

    void set_name(const char* name, std::string* stored_name);
    int keep(int error); // also returns it
    void scan_node(const TAD_HUB& hub, unsigned char index);
    std::uint32_t read_crc_value(const TAD_HUB& hub, unsigned char index, const KEP_NODE_INFO& node);
    void check_scanned() const;

    std::vector<NODE_INFO_CRC_PAIR> m_nodes; // in the hub's order
    bool m_is_stale = true;
    std::string m_hardware_name;
    std::string m_device_name;
    int m_status = 0; // the first error of the latest scan
};
