/*
 * Copies the sample bits of chosen capture words into one packed text, leaving out the other bits
 * of each word.
 */
#include "tad_sample_writer.h"

#include "hub/tad_bits.h"

#include <algorithm>
#include <new>
#include <zyl_mem.h>

bool TAD_SAMPLE_WRITER::reserve(std::uint64_t count) {
    try {
        const MEM_FALLIBLE_SCOPE scope;
        m_text.reserve(count * m_layout.data_width);
        return true;
    } catch (const std::bad_alloc&) {
        return false;
    }
}

void TAD_SAMPLE_WRITER::append(std::uint32_t word) {
    // The most bits that are fetched at once: a data width of 100 is copied as pieces of 56 and
    // 44.
    constexpr unsigned PIECE = 56;
    std::uint64_t position = m_first_word + std::uint64_t(word) * m_layout.word_width;
    const std::uint64_t end = position + m_layout.data_width;
    for (; position < end; position += PIECE) {
        const unsigned count = static_cast<unsigned>(std::min<std::uint64_t>(PIECE, end - position));
        m_text.append(tad_get_bits(m_capture, position, count), count);
    }
}
