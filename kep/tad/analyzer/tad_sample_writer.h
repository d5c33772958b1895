#pragma once

#include "tad_samples.h"

#include <utility>

// Puts words of a capture one behind the other.
class TAD_SAMPLE_WRITER {
public:
    TAD_SAMPLE_WRITER(const TAD_SAMPLE_LAYOUT& layout, const unsigned char* capture)
        : m_layout(layout)
        , m_capture(capture)
        , m_first_word(layout.get_first_word()) {}

    // False when there is no memory for that many samples.
    bool reserve(std::uint64_t count);
    void append(std::uint32_t word);
    MVR_XML_PACKED_TEXT take_text() { return std::move(m_text); }

private:
    const TAD_SAMPLE_LAYOUT& m_layout;
    const unsigned char* m_capture;
    const std::uint64_t m_first_word;
    MVR_XML_PACKED_TEXT m_text;
};
