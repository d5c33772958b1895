#pragma once

#include <string>

class PLV_ADVANCED_TRIGGER_BASE;
class PLV_ADVANCED_TRIGGER_FACTORY;

// Makes the text that says what of a condition is built into the design.
class PLV_ADVANCED_TRIGGER_CRC_GENERATOR {
public:
    // Replaces `text`. With `power_up` it includes the values that can change on the running device, because
    // the design carries them as start values. Empty for a null root only.
    bool create_advanced_trigger_crc(PLV_ADVANCED_TRIGGER_BASE* root, std::string* text, bool power_up);
};

// Makes the bits that give a running node the values of a condition that can change.
class PLV_ADVANCED_TRIGGER_BITSTREAM_GENERATOR {
public:
    // Appends '0' and '1' characters. Their number depends on what is built into the design only.
    void create_advanced_trigger_bitstream(PLV_ADVANCED_TRIGGER_FACTORY* factory, std::string* bits);
};
