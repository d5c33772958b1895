#pragma once

#include "mvr_xml_packed_text.h"

#include <cstddef>
#include <cstdint>
#include <vector>

// The samples of a log, one bit each and wire by wire, as a waveform is read.
class MVR_DATA_LOG_SAMPLES {
public:
    // Decodes a text of one character for each sample and wire, all wires of sample 0 first; only '1' counts
    // as set. A text for more than `depth` samples is cut, and what a shorter one lacks reads as 0.
    MVR_DATA_LOG_SAMPLES(const MVR_XML_PACKED_TEXT& text, std::size_t depth, std::size_t width);

    std::size_t get_depth() const { return m_depth; } // samples that the text has
    bool get(std::size_t wire, std::size_t sample) const;
    // Fills one entry for each sample from `first` on.
    void get(std::size_t wire, std::size_t first, std::size_t count, bool* bits) const;
    // The same with one bit for each sample; the bits behind the last one are 0.
    void get(std::size_t wire, std::size_t first, std::size_t count, std::uint64_t* words) const;

    // The text of these wires in this order; what is no wire, such as -1, has no samples set.
    MVR_XML_PACKED_TEXT arrange(const std::vector<int>& wires) const;

private:
    std::size_t m_depth = 0; // each wire has a row of words for them
    std::size_t m_width;
    std::size_t m_row = 0;
    std::vector<std::uint64_t> m_words;
};
