#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

// One bit for each sample of a range, read and combined 64 at a time. Samples outside the range read as 0.
class BREQ_BIT_ROW {
public:
    static constexpr int WORD = 64;

    BREQ_BIT_ROW() = default;
    // The range is widened to whole words of the capture, so that rows of one range fit one another.
    BREQ_BIT_ROW(int first, int end);

    int get_first() const { return m_first; }
    int get_end() const { return m_first + static_cast<int>(m_words.size()) * WORD; }
    std::vector<std::uint64_t>& get_words() { return m_words; }
    const std::vector<std::uint64_t>& get_words() const { return m_words; }

    bool get(int sample) const {
        return sample >= m_first && sample < get_end() &&
               (m_words[(sample - m_first) / WORD] >> (sample - m_first) % WORD & 1);
    }

    // The first sample from `first` on whose bit is set, else `end`.
    int find(int first, int end) const;
    // The last one before `end`, else -1.
    int find_last(int first, int end) const;
    bool has_any(int first, int end) const { return find(first, end) < end; }

private:
    int m_first = 0;
    std::vector<std::uint64_t> m_words;
};
