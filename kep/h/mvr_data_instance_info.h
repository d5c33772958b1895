#pragma once

#include <cstdint>

// The identity of an analyzer node on the device's JTAG hub.
struct MVR_DATA_INSTANCE_INFO {
    static constexpr std::uint8_t VERSION_NOT_DEFINED = 255;
    static constexpr std::uint8_t CURRENT_VERSION = 6;
    static constexpr std::uint32_t WENDRAK_MFG_ID = 110;
    static constexpr std::uint8_t WENDRAK_NODE_ID = 0;
    static constexpr std::uint8_t WENDRAK_HDL_NODE_ID = 2; // instantiated in the design's own HDL

    std::uint8_t instance_id = 0; // number among the nodes of the same kind on the hub
    std::uint32_t mfg_id = 0;
    std::uint8_t node_id = 0;
    std::uint8_t version = 0;
    std::uint8_t inferred_version = 0; // learnt from the hardware while `version` is not defined
};
