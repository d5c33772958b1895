#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

// A row of bits that is written and read in pieces of many bits. Behind its end it reads as zeros.
class DOSK_BITS {
public:
    DOSK_BITS() = default;
    // From packed bytes, bit i being bit i mod 8 of byte i div 8; null bytes give zeros.
    DOSK_BITS(const unsigned char* bytes, size_t count);
    // From '0' and '1' characters.
    explicit DOSK_BITS(std::string_view text);

    size_t get_size() const { return m_size; }
    bool get(size_t position) const { return get(position, 1) != 0; }
    // Up to 64 bits, the first one lowest.
    std::uint64_t get(size_t position, unsigned count) const;
    void set(size_t position, bool value);

    void reserve(size_t size) { m_words.reserve(size / 64 + 2); }
    // Up to 64 bits, the lowest one first; those above `count` must be 0.
    void append(std::uint64_t value, unsigned count);
    void append_zeros(size_t count);
    void append(const DOSK_BITS& other, size_t position, size_t count);

    // Packs bits into bytes; the bits behind them in the last byte stay.
    void copy(size_t position, size_t count, unsigned char* bytes) const;

private:
    std::vector<std::uint64_t> m_words;
    size_t m_size = 0;
};
