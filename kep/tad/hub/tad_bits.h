#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

// Bits travel packed: bit i of a scan is bit i mod 8 of byte i div 8.

// Packs a text of '0' and '1' characters, the first one first.
std::vector<unsigned char> tad_bits_to_bytes(std::string_view text);

// A number of up to 57 bits, lowest bit first. Reads eight bytes from the one that holds the first bit on.
std::uint64_t tad_get_bits(const unsigned char* bytes, std::uint64_t position, unsigned count);

// The checksum that nodes make of what they shift out. It shifts to the right but takes the polynomial
// 0x1021 as it is: no published checksum gives the same values.
std::uint16_t tad_crc16(const unsigned char* bytes, std::uint64_t bit_count);
