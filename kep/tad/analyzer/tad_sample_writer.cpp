#include "tad_sample_writer.h"

#include <array>
#include <cstring>

namespace {

using GROUP = std::array<char16_t, 8>;

// The characters of eight bits, so that a capture of many millions is written in one go.
constexpr auto GROUPS = [] {
    std::array<GROUP, 256> groups{};
    for (unsigned byte = 0; byte < groups.size(); ++byte)
        for (unsigned bit = 0; bit < 8; ++bit)
            groups[byte][bit] = byte >> bit & 1 ? u'1' : u'0';
    return groups;
}();

} // namespace

bool TAD_SAMPLE_WRITER::reserve(std::uint64_t count) {
    // The last group may reach beyond the samples.
    m_text = tad_make_buffer<char16_t>(count * m_layout.data_width + std::tuple_size_v<GROUP>);
    m_end = m_text.get();
    return m_end != nullptr;
}

void TAD_SAMPLE_WRITER::append(std::uint32_t word) {
    std::uint64_t position = m_first_word + std::uint64_t(word) * m_layout.word_width;
    const unsigned shift = position % 8;
    const unsigned char* bytes = m_capture + position / 8;
    char16_t* target = m_end;
    m_end += m_layout.data_width;
    for (; target < m_end; target += std::tuple_size_v<GROUP>, ++bytes) {
        const unsigned byte = (bytes[0] | bytes[1] << 8) >> shift & 0xFF;
        std::memcpy(target, &GROUPS[byte], sizeof(GROUP));
    }
}

TAD_BUFFER<char16_t> TAD_SAMPLE_WRITER::take_text() {
    *m_end = 0;
    return std::move(m_text);
}
