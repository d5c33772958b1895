#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>

static_assert(std::endian::native == std::endian::little, "bytes and bits are counted from the same end");

// One bit for each of 64 bytes that are 0 or 1, the first in the lowest one.
inline std::uint64_t mvr_pack_bits(const void* bytes) {
    std::uint64_t word = 0;
    for (std::size_t i = 0; i < 64; i += 8) {
        std::uint64_t eight;
        std::memcpy(&eight, static_cast<const char*>(bytes) + i, 8);
        word |= (eight * 0x0102040810204080u >> 56) << i;
    }
    return word;
}

// The opposite; what stands for 0 may be another byte, and the next one for 1.
inline void mvr_unpack_bits(std::uint64_t word, void* bytes, unsigned char zero = 0) {
    for (std::size_t i = 0; i < 64; i += 8) {
        const std::uint64_t spread = (word >> i & 0xFF) * 0x0101010101010101u & 0x8040201008040201u;
        const std::uint64_t eight =
            ((spread + 0x7F7F7F7F7F7F7F7Fu) >> 7 & 0x0101010101010101u) + zero * 0x0101010101010101u;
        std::memcpy(static_cast<char*>(bytes) + i, &eight, 8);
    }
}
