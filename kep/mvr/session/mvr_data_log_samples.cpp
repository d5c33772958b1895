/*
 * Turns the text of a log into bits grouped by wire and gives them back singly, as bools, as
 * packed words or as text in another wire order. The constructor fills m_words once: each wire has
 * a row of m_row words, and sample s is bit s % 64 of word s / 64 in it. Bits behind the last
 * sample stay 0, and the reading of whole words relies on that.
 */
#include "mvr_data_log_samples.h"

#include "mvr_bits.h"

#include <algorithm>
#include <array>
#include <string>

// The text has all wires of a sample side by side, a waveform wants all samples of a wire. Going from one to
// the other bit by bit touches a new part of memory for each; squares of 64 by 64 do it many times faster.

namespace {

constexpr std::size_t SIDE = 64;
using SQUARE = std::array<std::uint64_t, SIDE>;

// Swaps rows and columns by swapping ever smaller quarters.
void transpose(SQUARE& square) {
    std::uint64_t mask = 0x00000000FFFFFFFFu;
    for (std::size_t side = SIDE / 2; side; side /= 2, mask ^= mask << side) {
        // Visits the rows whose side bit is clear: with side 16, row 15 is followed by row 32.
        for (std::size_t i = 0; i < SIDE; i = ((i | side) + 1) & ~side) {
            const std::uint64_t swapped = (square[i] >> side ^ square[i | side]) & mask;
            square[i] ^= swapped << side;
            square[i | side] ^= swapped;
        }
    }
}

} // namespace

MVR_DATA_LOG_SAMPLES::MVR_DATA_LOG_SAMPLES(const MVR_XML_PACKED_TEXT& text, std::size_t depth,
                                           std::size_t width)
    : m_width(width) {
    if (width == 0) return;
    // A last sample that is only begun counts too: 20 characters on 8 wires are 3 samples.
    m_depth = std::min(depth, (text.size() + width - 1) / width);
    // An odd length keeps the wires from sharing the same few places of the processor's cache.
    m_row = (m_depth + SIDE - 1) / SIDE | 1;
    m_words.resize(m_row * width);
    for (std::size_t sample = 0; sample < m_depth; sample += SIDE) {
        const std::size_t samples = std::min(SIDE, m_depth - sample);
        for (std::size_t wire = 0; wire < width; wire += SIDE) {
            // Starts as zeros, so samples missing from the last square read as 0. With fewer than
            // 64 wires left, find also brings in characters of the next sample; after the
            // transpose these are in rows that are not copied.
            SQUARE square{};
            for (std::size_t i = 0; i < samples; ++i)
                square[i] = text.find((sample + i) * width + wire, '1');
            transpose(square);
            const std::size_t wires = std::min(SIDE, width - wire);
            for (std::size_t i = 0; i < wires; ++i)
                m_words[(wire + i) * m_row + sample / SIDE] = square[i];
        }
    }
}

MVR_XML_PACKED_TEXT MVR_DATA_LOG_SAMPLES::arrange(const std::vector<int>& wires) const {
    MVR_XML_PACKED_TEXT text;
    std::u16string rows(SIDE * wires.size(), u'0');
    for (std::size_t sample = 0; sample < m_depth; sample += SIDE) {
        for (std::size_t i = 0; i < wires.size(); ++i) {
            const std::size_t wire = static_cast<std::size_t>(wires[i]);
            // An entry of -1 became a huge number in the cast and gives zeros here.
            const std::uint64_t word = wire < m_width ? m_words[wire * m_row + sample / SIDE] : 0;
            for (std::size_t row = 0; row < SIDE; ++row)
                rows[row * wires.size() + i] = word >> row & 1 ? u'1' : u'0';
        }
        // At depth 100 the second block has 36 samples, and the rest of the buffer is cut off.
        text.append(std::u16string_view(rows).substr(0, std::min(SIDE, m_depth - sample) * wires.size()));
    }
    return text;
}

bool MVR_DATA_LOG_SAMPLES::get(std::size_t wire, std::size_t sample) const {
    return wire < m_width && sample < m_depth && (m_words[wire * m_row + sample / SIDE] >> sample % SIDE & 1);
}

void MVR_DATA_LOG_SAMPLES::get(std::size_t wire, std::size_t first, std::size_t count, bool* bits) const {
    const std::size_t end = first + count;
    std::size_t sample = first;
    while (sample < end) {
        // With first 60 and count 100, samples 60 to 63 go singly, 64 to 127 as one word and 128
        // to 159 singly.
        if (sample % SIDE == 0 && end - sample >= SIDE && wire < m_width && sample + SIDE <= m_depth) {
            mvr_unpack_bits(m_words[wire * m_row + sample / SIDE], bits);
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
        // From sample 70 on, a result word joins the upper 58 bits of word 1 with the low 6 of
        // word 2. At shift 0 there is nothing to join, and a shift by 64 is undefined.
        if (shift && i + 1 < available) words[i] |= row[i + 1] << (SIDE - shift);
    }
    if (count % SIDE) words[length - 1] &= ~(~std::uint64_t(0) << count % SIDE);
}
