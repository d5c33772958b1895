/*
 * Searches sample bits word by word in both directions: a shift drops the bits on the far side of
 * the start, and counting zeros finds the nearest one left.
 */
#include "view/breq_bit_row.h"

#include <algorithm>
#include <bit>

// A range of 100 to 130 starts at 64 and takes two words, so it ends at 192.
BREQ_BIT_ROW::BREQ_BIT_ROW(int first, int end)
    : m_first(std::max(first, 0) / WORD * WORD)
    , m_words(end > m_first ? (static_cast<std::size_t>(end) - m_first + WORD - 1) / WORD : 0) {}

int BREQ_BIT_ROW::find(int first, int end) const {
    int sample = std::max(first, m_first);
    const int stop = std::min(end, get_end());
    while (sample < stop) {
        const std::uint64_t rest = m_words[(sample - m_first) / WORD] >> (sample - m_first) % WORD;
        if (rest != 0) {
            sample += std::countr_zero(rest);
            // The word may reach past the range, so a bit found there doesn't count.
            return sample < stop ? sample : end;
        }
        sample += WORD - (sample - m_first) % WORD;
    }
    return end;
}

int BREQ_BIT_ROW::find_last(int first, int end) const {
    int sample = std::min(end, get_end()) - 1;
    const int stop = std::max(first, m_first);
    while (sample >= stop) {
        const int bit = (sample - m_first) % WORD;
        const std::uint64_t rest = m_words[(sample - m_first) / WORD] << (WORD - 1 - bit);
        if (rest != 0) {
            sample -= std::countl_zero(rest);
            return sample >= stop ? sample : -1;
        }
        sample -= bit + 1;
    }
    return -1;
}
