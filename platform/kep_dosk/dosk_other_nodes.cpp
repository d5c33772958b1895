/*
 * Models three simple kinds of nodes: a memory or constant, source and probe bits, and a bank
 * selector. Each remembers the latest instruction, which decides what a following data scan means,
 * and answers it with a freshly built stream. The base class calls these handlers with its mutex
 * held, so they don't lock. Section values go through check(), so a bad one keeps create() from
 * returning the node.
 */
#include "dosk_other_nodes.h"

#include <algorithm>
#include <sstream>

DOSK_MEMORY_NODE::DOSK_MEMORY_NODE(const KEP_IMAGE_SECTION& section)
    : DOSK_NODE(section)
    , m_word_width(check(section.get_number("width", 8, 0xFFF)))
    , m_depth(check(section.get_number("depth", 256, 1U << 24)))
    , m_is_constant(section.is_on("constant", false))
    , m_is_readable(section.is_on("readable", true))
    , m_name(section.get_text("name")) {
    // A constant has one word, whatever depth the section gives. This must come before the storage
    // is sized.
    if (m_is_constant) m_depth = 1;
    m_words.append_zeros(static_cast<size_t>(m_word_width) * m_depth);
    read_words(section);
    m_initial_words = m_words;
}

// Hexadecimal numbers, the word at address 0 first.
void DOSK_MEMORY_NODE::read_words(const KEP_IMAGE_SECTION& section) {
    std::istringstream words(section.get_text("words"));
    words >> std::hex;
    std::uint64_t word = 0;
    // Each word is stored lowest bit first: with a width of 4, "a 3" becomes 0101 1100. Wider
    // words than 64 bits get zeros above, as a longer shift would be undefined. Words beyond the
    // depth are ignored.
    for (size_t start = 0; start < m_words.get_size() && words >> word; start += m_word_width)
        for (unsigned bit = 0; bit < std::min(m_word_width, 64U); ++bit)
            m_words.set(start + bit, word >> bit & 1);
    // Running out of text sets both fail and eof and is fine, the remaining words stay 0. A word
    // that isn't hexadecimal stops before the end and makes the node invalid.
    check(words.fail() && !words.eof() ? std::nullopt : std::optional(true));
}

unsigned DOSK_MEMORY_NODE::handle_instruction(unsigned instruction) {
    // The shift captures the value from before this instruction, so a reader sees what the
    // previous accesses left.
    unsigned captured = m_continuity;
    m_instruction = instruction;
    DOSK_BITS stream;
    switch (instruction) {
    case DESCRIBE:
        m_continuity = 1;
        stream = make_description();
        break;
    case READ:
        // An unreadable memory answers with an empty stream. The case then goes on, since reading
        // and writing both begin at the present address.
        if (m_is_readable) stream = make_words();
        [[fallthrough]];
    case WRITE:
        m_write_position = static_cast<size_t>(m_address) * m_word_width;
        // A constant takes no address that could change the value, so it alternates between 1 and
        // 3 with each read or write.
        if (m_is_constant) m_continuity = m_continuity == 1 ? 3 : 1;
        break;
    case ADDRESS:
        // For a constant this instruction undoes all edits instead of taking an address.
        if (m_is_constant) m_words = m_initial_words;
        break;
    case RELEASE:
        m_continuity = 0;
        break;
    default:
        break;
    }
    set_stream(std::move(stream));
    return captured;
}

DOSK_BITS DOSK_MEMORY_NODE::make_description() const {
    DOSK_BITS stream;
    stream.append(m_is_constant, 1);
    stream.append(m_is_readable, 1);
    stream.append(!m_name.empty(), 2);
    stream.append(m_word_width, 12);
    // The depth is left out for a constant, so the name follows at bit 16 there and at bit 48
    // otherwise.
    if (!m_is_constant) stream.append(m_depth, 32);
    if (!m_name.empty()) append_name(stream, m_name);
    return stream;
}

// Words of two bits come two bits late.
DOSK_BITS DOSK_MEMORY_NODE::make_words() const {
    DOSK_BITS stream;
    if (m_word_width == 2 && !m_is_constant) stream.append_zeros(2);
    size_t start = static_cast<size_t>(m_address) * m_word_width;
    // Runs from the address to the end of the memory. An address behind the end gives a length of
    // 0 instead of wrapping around: with 256 words of 8 bits, address 300 starts at 2400 and 2048
    // - 2048 remain.
    stream.append(m_words, start, m_words.get_size() - std::min(start, m_words.get_size()));
    return stream;
}

bool DOSK_MEMORY_NODE::takes_data() const {
    return m_instruction == WRITE || (m_instruction == ADDRESS && !m_is_constant);
}

void DOSK_MEMORY_NODE::handle_data(const DOSK_BITS& data) {
    if (m_instruction == ADDRESS) {
        m_address = static_cast<unsigned>(data.get(0, 32));
        // Address 5 gives 11. The lowest bit is always set, which keeps the value apart from the 0
        // after RELEASE; addresses 16 apart give the same value.
        m_continuity = m_address % 16 * 2 + 1;
        return;
    }
    // The position is kept between scans, so a long write may be split into several.
    for (size_t bit = 0; bit < data.get_size(); ++bit)
        m_words.set(m_write_position++, data.get(bit));
}

DOSK_PROBES_NODE::DOSK_PROBES_NODE(const KEP_IMAGE_SECTION& section)
    : DOSK_NODE(section)
    , m_source_width(check(section.get_number("source_width", 1, 511)))
    , m_probe_width(check(section.get_number("probe_width", 1, 511)))
    , m_name(section.get_text("name")) {
    m_sources.append_zeros(m_source_width);
}

unsigned DOSK_PROBES_NODE::handle_instruction(unsigned instruction) {
    m_instruction = instruction;
    DOSK_BITS stream;
    if (instruction == DESCRIBE) {
        // Widths of 0 and above 256 are encoded apart.
        auto is_special = [](unsigned width) { return width == 0 || width > 256; };
        // Widths 1 to 256 give 0 to 255. With the special bit set, 257 gives 1 and 511 gives 255,
        // which leaves 0 for a width of 0.
        auto get_code = [](unsigned width) { return width == 0 ? 0 : (width - 1) % 256 + (width > 256); };
        stream.append(!m_name.empty(), 1);
        stream.append(is_special(m_probe_width), 1);
        stream.append(is_special(m_source_width), 2);
        stream.append(get_code(m_probe_width), 8);
        stream.append(get_code(m_source_width), 8);
        if (!m_name.empty()) append_name(stream, m_name);
    } else if (instruction == READ_SOURCES) {
        stream = m_sources;
    } else if (instruction == READ_PROBES) {
        // The probes show the source bits. When there are more probes than sources, the stream
        // ends with the last source.
        stream.append(m_sources, 0, std::min(m_source_width, m_probe_width));
    }
    set_stream(std::move(stream));
    return 0;
}

// Each scan sets all sources from the first one on; unlike a memory write, it doesn't continue the
// scan before.
void DOSK_PROBES_NODE::handle_data(const DOSK_BITS& data) {
    for (unsigned bit = 0; bit < m_source_width; ++bit)
        m_sources.set(bit, data.get(bit));
}

DOSK_BANKS_NODE::DOSK_BANKS_NODE(const KEP_IMAGE_SECTION& section)
    : DOSK_NODE(section)
    , m_select_bits(check(section.get_number("select_bits", 1, 32)))
    , m_bank_count(check(section.get_number("banks", 2, 0xFF)))
    , m_bank_width(check(section.get_number("bank_width", 1, 0xFF)))
    , m_power_up_state(check(section.get_number("power_up_state", 0, 1)))
    , m_capture_mode(check(section.get_number("capture_mode", 0, 1)))
    , m_checksum(check(section.get_hexadecimal("checksum"))) {
    // One bit more than the bank's number needs, for the control bit: 3 select bits make a
    // selection of 4.
    m_selection.append_zeros(m_select_bits + 1);
}

unsigned DOSK_BANKS_NODE::handle_instruction(unsigned instruction) {
    m_instruction = instruction;
    DOSK_BITS stream;
    if (instruction == DESCRIBE) {
        // The fields add up to 36 bits, and their order and sizes are what a reader has to unpack.
        stream.append(m_power_up_state, 1);
        stream.append(m_capture_mode, 3);
        stream.append(m_bank_count, 8);
        stream.append(m_bank_width, 8);
        stream.append(m_checksum & 0xFFFF, 16);
    } else if (instruction == READ) {
        stream = m_selection;
    }
    set_stream(std::move(stream));
    return 0;
}

void DOSK_BANKS_NODE::handle_data(const DOSK_BITS& data) {
    // The bound is included on purpose, as the control bit lies behind the select bits.
    for (unsigned bit = 0; bit <= m_select_bits; ++bit)
        m_selection.set(bit, data.get(bit));
}
