#pragma once

#include "hub/tad_control_node.h"
#include "tad_control_zev.h"

#include <string>

// The connection to the trigger controller that an instance describes, for one operation.
class TAD_CONTROL_NODE_ZEV {
public:
    explicit TAD_CONTROL_NODE_ZEV(const ZEVIO_INSTANCE& instance);

    // Opens the node and compares it with the instance.
    TAD_ZEV_ERROR_CODE open(const char* hardware_name, const char* device_name);
    TAD_ZEV_ERROR_CODE write_bank(std::uint32_t bank_index, bool is_tristated);
    TAD_ZEV_ERROR_CODE read_bank(std::uint32_t* bank_index, bool* is_tristated);

private:
    TAD_ZEV_ERROR_CODE verify();
    // What differs from the instance's description; empty when nothing does.
    std::string find_mismatch(const unsigned char* nibbles) const;
    unsigned get_select_bits() const;
    // Tells the user of an error.
    static TAD_ZEV_ERROR_CODE convert_error(int error);

    const ZEVIO_INSTANCE& m_instance;
    TAD_CONTROL_NODE m_control_node;
};
