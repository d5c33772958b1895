#include "mvr_data_log_samples.h"

#include "mvr_data_log.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <string>

// The text has all wires of a sample side by side, a waveform wants all samples of a wire. Going from one to
// the other bit by bit touches a new part of memory for each; squares of 64 by 64 do it many times faster.

namespace {

static_assert(std::endian::native == std::endian::little, "bytes and bits are counted from the same end");

constexpr std::size_t SIDE = 64;
using SQUARE = std::array<std::uint64_t, SIDE>;

// One bit for each of 64 characters, the first in the lowest one.
template <class TEST> std::uint64_t pack(const char16_t* text, TEST test) {
    std::array<unsigned char, SIDE> is_set;
    for (std::size_t i = 0; i < SIDE; ++i)
        is_set[i] = test(text[i]);
    std::uint64_t word = 0;
    for (std::size_t i = 0; i < SIDE; i += 8) {
        std::uint64_t eight;
        std::memcpy(&eight, &is_set[i], 8);
        word |= (eight * 0x0102040810204080u >> 56) << i;
    }
    return word;
}

// The opposite: one byte, 0 or 1, for each bit.
void unpack(std::uint64_t word, bool* bits) {
    for (std::size_t i = 0; i < SIDE; i += 8) {
        const std::uint64_t spread = (word >> i & 0xFF) * 0x0101010101010101u & 0x8040201008040201u;
        const std::uint64_t eight = (spread + 0x7F7F7F7F7F7F7F7Fu) >> 7 & 0x0101010101010101u;
        std::memcpy(bits + i, &eight, 8);
    }
}

// Swaps rows and columns by swapping ever smaller quarters.
void transpose(SQUARE& square) {
    std::uint64_t mask = 0x00000000FFFFFFFFu;
    for (std::size_t side = SIDE / 2; side; side /= 2, mask ^= mask << side) {
        for (std::size_t i = 0; i < SIDE; i = ((i | side) + 1) & ~side) {
            const std::uint64_t swapped = (square[i] >> side ^ square[i | side]) & mask;
            square[i] ^= swapped << side;
            square[i | side] ^= swapped;
        }
    }
}

} // namespace

MVR_DATA_LOG_SAMPLES::MVR_DATA_LOG_SAMPLES(const MVR_XML_LONG_TEXT& text, std::size_t depth,
                                           std::size_t width)
    : m_width(width) {
    if (width == 0) return;
    m_depth = std::min(depth, (text.size() + width - 1) / width);
    // An odd length keeps the wires from sharing the same few places of the processor's cache.
    m_row = (m_depth + SIDE - 1) / SIDE | 1;
    m_words.resize(m_row * width);

    // 64 samples at a time, with room for the last square's columns. They may stand in several pieces.
    std::u16string copy(SIDE * width + SIDE, u'0');
    for (std::size_t sample = 0; sample < m_depth; sample += SIDE) {
        std::u16string_view rows = text.from(sample * width);
        if (rows.size() < copy.size() || m_depth - sample < SIDE) {
            const std::size_t count = std::min(SIDE, m_depth - sample) * width;
            std::fill(copy.begin() + text.copy(sample * width, count, copy.data()), copy.end(), u'0');
            rows = copy;
        }
        for (std::size_t wire = 0; wire < width; wire += SIDE) {
            SQUARE square;
            for (std::size_t i = 0; i < SIDE; ++i)
                square[i] = pack(&rows[i * width + wire], [](char16_t c) { return c == u'1'; });
            transpose(square);
            const std::size_t wires = std::min(SIDE, width - wire);
            for (std::size_t i = 0; i < wires; ++i)
                m_words[(wire + i) * m_row + sample / SIDE] = square[i];
        }
    }
}

bool MVR_DATA_LOG_SAMPLES::get(std::size_t wire, std::size_t sample) const {
    return wire < m_width && sample < m_depth && (m_words[wire * m_row + sample / SIDE] >> sample % SIDE & 1);
}

void MVR_DATA_LOG_SAMPLES::get(std::size_t wire, std::size_t first, std::size_t count, bool* bits) const {
    const std::size_t end = first + count;
    std::size_t sample = first;
    while (sample < end) {
        if (sample % SIDE == 0 && end - sample >= SIDE && wire < m_width && sample + SIDE <= m_depth) {
            unpack(m_words[wire * m_row + sample / SIDE], bits);
            bits += SIDE;
            sample += SIDE;
        } else {
            *bits++ = get(wire, sample++);
        }
    }
}

void MVR_DATA_LOG_SAMPLES::get(std::size_t wire, std::size_t first, std::size_t count,
                               std::uint64_t* words) const {
    const std::size_t length = (count + SIDE - 1) / SIDE;
    const std::size_t skipped = first / SIDE;
    const std::size_t available = wire < m_width && skipped < m_row ? m_row - skipped : 0;
    const std::uint64_t* row = available ? &m_words[wire * m_row + skipped] : nullptr;
    const std::size_t shift = first % SIDE;
    for (std::size_t i = 0; i < length; ++i) {
        words[i] = i < available ? row[i] >> shift : 0;
        if (shift && i + 1 < available) words[i] |= row[i + 1] << (SIDE - shift);
    }
    if (count % SIDE) words[length - 1] &= ~(~std::uint64_t(0) << count % SIDE);
}

MVR_DATA_LOG_MARKS mvr_read_marks(const MVR_XML_LONG_TEXT& text, std::size_t first, std::size_t count) {
    MVR_DATA_LOG_MARKS marks;
    marks.count = static_cast<int>(count);
    for (std::size_t done = 0; done < count; done += SIDE) {
        std::array<char16_t, SIDE> block;
        block.fill(u'0');
        text.copy(first + done, std::min(SIDE, count - done), block.data());
        marks.valid.push_back(pack(block.data(), [](char16_t c) { return c != u'0'; }));
        marks.triggers.push_back(pack(block.data(), [](char16_t c) { return c == u'T' || c == u'U'; }));
        marks.breaks.push_back(pack(block.data(), [](char16_t c) { return c == u'B' || c == u'U'; }));
    }
    return marks;
}
