/*
 * Computes a 16-bit checksum over a run of bits, taking whole bytes through a table made at
 * compile time and the last bits one by one.
 */
#include "dosk_checksum.h"

#include <algorithm>
#include <array>

namespace {

constexpr unsigned POLYNOMIAL = 0x1021;

constexpr unsigned shift(unsigned checksum, unsigned bits) {
    for (unsigned i = 0; i < bits; ++i)
        checksum = checksum & 1 ? checksum >> 1 ^ POLYNOMIAL : checksum >> 1;
    return checksum;
}

constexpr std::array<unsigned, 256> make_table() {
    std::array<unsigned, 256> table{};
    for (unsigned byte = 0; byte < 256; ++byte)
        table[byte] = shift(byte, 8);
    return table;
}

constexpr std::array<unsigned, 256> TABLE = make_table();

} // namespace

unsigned short dosk_get_checksum(const DOSK_BITS& bits, size_t position, size_t count) {
    std::array<unsigned char, 4096> bytes;
    unsigned checksum = 0;
    // A count of 40005 is taken as 4096 bytes, then 904 bytes, and leaves 5 bits.
    while (count >= 8) {
        size_t piece = std::min(count / 8, bytes.size());
        bits.copy(position, piece * 8, bytes.data());
        for (size_t i = 0; i < piece; ++i)
            checksum = checksum >> 8 ^ TABLE[(checksum ^ bytes[i]) & 0xFF];
        position += piece * 8;
        count -= piece * 8;
    }
    auto rest = static_cast<unsigned>(count);
    // Five bits give the mask 0x1F. Without a rest the mask is 0 and the checksum stays as it is.
    unsigned mask = (1U << rest) - 1;
    return static_cast<unsigned short>(checksum >> rest ^
                                       shift((checksum ^ bits.get(position, rest)) & mask, rest));
}
