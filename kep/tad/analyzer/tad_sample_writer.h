#pragma once

#include "tad_samples.h"

// Writes words of a capture, one behind the other, as a text of '0' and '1' characters.
class TAD_SAMPLE_WRITER {
public:
    TAD_SAMPLE_WRITER(const TAD_SAMPLE_LAYOUT& layout, const unsigned char* capture)
        : m_layout(layout)
        , m_capture(capture)
        , m_first_word(layout.get_first_word()) {}

    // False when there is no memory for that many samples.
    bool reserve(std::uint64_t count);
    void append(std::uint32_t word);
    TAD_BUFFER<char16_t> take_text();

private:
    const TAD_SAMPLE_LAYOUT& m_layout;
    const unsigned char* m_capture;
    const std::uint64_t m_first_word;
    TAD_BUFFER<char16_t> m_text;
    char16_t* m_end = nullptr;
};
