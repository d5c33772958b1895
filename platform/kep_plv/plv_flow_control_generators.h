#pragma once

#include <string>

class PLV_FLOW_CONTROL_FACTORY;
class PLV_FLOW_CONTROL_STATE_MACHINE;

// Makes the text that says what of a flow-control program is built into the design.
class PLV_FLOW_CONTROL_CRC_GENERATOR {
public:
    // Replaces `text`. With `power_up` it includes what can change on the running device, because the design
    // carries it as start values. Empty for a null root only.
    bool create_flow_control_crc_str(PLV_FLOW_CONTROL_STATE_MACHINE* root, std::string* text, bool power_up);
};

// Makes the bits that give a running node what can change of a program.
class PLV_FLOW_CONTROL_BITSTREAM_GENERATOR {
public:
    // Appends '0' and '1' characters. Their number depends on what is built into the design only.
    void create_flow_control_bitstream(PLV_FLOW_CONTROL_FACTORY* factory, std::string* bits);
};
