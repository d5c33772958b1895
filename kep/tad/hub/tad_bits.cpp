/*
 * Packs texts into bits, reads numbers out of packed bits, and computes the nodes' checksum, by
 * table for whole bytes and bit by bit for the rest.
 */
#include "tad_bits.h"

#include <array>
#include <bit>
#include <cstring>

namespace {

constexpr unsigned POLYNOMIAL = 0x1021;

constexpr unsigned shift(unsigned crc) {
    return crc & 1 ? crc >> 1 ^ POLYNOMIAL : crc >> 1;
}

// Entry i is what eight single shifts make of i, so one lookup replaces eight steps.
constexpr auto CRC_TABLE = [] {
    std::array<std::uint16_t, 256> table{};
    for (unsigned byte = 0; byte < table.size(); ++byte) {
        unsigned crc = byte;
        for (int i = 0; i < 8; ++i)
            crc = shift(crc);
        table[byte] = static_cast<std::uint16_t>(crc);
    }
    return table;
}();

} // namespace

std::vector<unsigned char> tad_bits_to_bytes(std::string_view text) {
    std::vector<unsigned char> bytes((text.size() + 7) / 8);
    // "1101" gives 0x0B. Characters other than '1' count as 0.
    for (std::size_t i = 0; i < text.size(); ++i)
        if (text[i] == '1') bytes[i / 8] |= static_cast<unsigned char>(1 << i % 8);
    return bytes;
}

std::uint64_t tad_get_bits(const unsigned char* bytes, std::uint64_t position, unsigned count) {
    static_assert(std::endian::native == std::endian::little);
    std::uint64_t word;
    std::memcpy(&word, bytes + position / 8, sizeof word);
    // Up to seven bits are dropped first, which leaves 57 usable. Position 13 loads from byte 1
    // and drops five.
    return word >> position % 8 & ((std::uint64_t(1) << count) - 1);
}

std::uint16_t tad_crc16(const unsigned char* bytes, std::uint64_t bit_count) {
    unsigned crc = 0;
    for (std::uint64_t i = 0; i < bit_count / 8; ++i)
        crc = crc >> 8 ^ CRC_TABLE[(crc ^ bytes[i]) & 0xFF];
    // With 20 bits, these are bits 16 to 19.
    for (std::uint64_t i = bit_count / 8 * 8; i < bit_count; ++i)
        crc = shift(crc ^ (bytes[i / 8] >> i % 8 & 1));
    return static_cast<std::uint16_t>(crc);
}
