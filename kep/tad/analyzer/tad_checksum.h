#pragma once

#include <cstdint>

class TAD_CONTROL_NODE;

// Reads the checksum of the design that an analyzer node was built from; 0 after an error, which is the
// result. Version 0 has none.
int tad_read_checksum(TAD_CONTROL_NODE& connection, unsigned version, std::uint32_t* checksum);
