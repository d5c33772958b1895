#pragma once

#include <kep_dosk.h>

// An open hub of a device; closed with the object. Results are error codes of the hub library, 0 for success.
class TAD_HUB {
public:
    TAD_HUB() = default;
    ~TAD_HUB() { close(); }
    TAD_HUB(const TAD_HUB&) = delete;
    TAD_HUB& operator=(const TAD_HUB&) = delete;

    int open(const char* hardware_name, const char* device_name);
    int close();
    int get_handle() const { return m_handle; } // -1 while closed

    // Write what they find to the debug output.
    int get_number_of_nodes(unsigned char* count) const;
    int get_node_info(unsigned char index, KEP_NODE_INFO* info) const;

private:
    int m_handle = -1;
};
