// What the programming file tells of a recorder, and what the samples look like when they are read.

#include "dosk_recorder.h"

#include <algorithm>
#include <bit>
#include <sstream>

namespace {

// No stored word looks like this, since recorded cycle numbers leave many of the lower bits clear.
constexpr std::uint32_t NO_SAMPLE = ~0U;
// More than any design has; a damaged file may ask for it.
constexpr std::uint64_t MOST_SAMPLES = 1U << 22;
constexpr std::uint64_t MOST_CONDITIONS = 1U << 22;

// Numbers of wires, -1 for an input that isn't connected.
bool read_wires(const std::string& text, const DOSK_SIGNALS& signals, std::vector<unsigned>* wires) {
    std::istringstream list(text);
    for (std::int64_t wire = 0; list >> wire;) {
        if (wire < -1 || wire >= signals.get_wire_count()) return false;
        // The unconnected wire has a place in the signals' words like the others, so users of the
        // list need no special case.
        wires->push_back(wire < 0 ? signals.get_unconnected_wire() : static_cast<unsigned>(wire));
    }
    // Tells the end of the text from a character that is no number. An empty text is a valid list
    // of no wires.
    return list.eof();
}

// When each cycle ends, from runs of equal ones.
bool read_cycle_times(const std::string& text, std::size_t cycle_count, std::vector<std::uint64_t>* ends) {
    std::istringstream list(text);
    std::uint64_t end = 0;
    for (std::uint64_t count = 0; list >> count;) {
        char sign = 0;
        std::uint64_t length = 0;
        // "3*10 2*5" gives the ends 10, 20, 30, 35, 40. The count is checked against the cycles
        // still open before anything is appended, and the length by division, so that the sum
        // can't overflow.
        if (!(list >> sign >> length) || sign != '*' || count == 0 || count > cycle_count - ends->size() ||
            length > (~0ULL - end) / count)
            return false;
        while (count-- > 0)
            ends->push_back(end += length);
    }
    // Either no times are given or there is one for each cycle.
    return list.eof() && (ends->empty() || ends->size() == cycle_count);
}

} // namespace

bool DOSK_RECORDER::read(const KEP_IMAGE_SECTION& section, std::size_t flag_count,
                         std::size_t counter_count) {
    // Checked before anything is sized by these numbers, with the product taken in 64 bits.
    if (m_layout.depth > MOST_SAMPLES ||
        m_layout.levels * std::uint64_t(m_layout.trigger_width) > MOST_CONDITIONS)
        return false;
    m_resources.levels.resize(m_layout.levels);
    m_resources.flags.resize(flag_count);
    m_resources.counters.resize(counter_count);
    m_signals = DOSK_SIGNALS::read(section);
    // The order matters: the wires are checked against the signals, and the conditions are read
    // with the wires. The data width is limited because append_word takes the samples from the
    // first wires.
    return m_signals && m_layout.data_width <= m_signals->get_wire_count() && read_inputs(section) &&
           read_trigger_in(section) && read_conditions(section);
}

bool DOSK_RECORDER::read_inputs(const KEP_IMAGE_SECTION& section) {
    if (!read_wires(section.get_text("trigger_wires"), *m_signals, &m_trigger_wires) ||
        !read_wires(section.get_text("storage_wires"), *m_signals, &m_storage_wires))
        return false;
    // By default an input is the wire of the same number.
    for (auto wire = static_cast<unsigned>(m_trigger_wires.size()); wire < m_layout.trigger_width; ++wire)
        m_trigger_wires.push_back(std::min(wire, m_signals->get_unconnected_wire()));
    // For a width of 4, a list of "7 8" becomes 7, 8, 2, 3, and what is listed beyond the width is
    // cut off. Storage wires get no such defaults.
    m_trigger_wires.resize(m_layout.trigger_width);
    return true;
}

bool DOSK_RECORDER::read_trigger_in(const KEP_IMAGE_SECTION& section) {
    const auto instance = section.get_number("instance", 0);
    const auto delay = section.get_number("trigger_out_delay", 0);
    const std::int64_t cycle_count = m_signals->get_cycle_count();
    std::vector<std::uint64_t> ends;
    if (!instance || !delay ||
        !read_cycle_times(section.get_text("cycle_times"), static_cast<std::size_t>(cycle_count), &ends))
        return false;
    m_instance = *instance;
    m_clock->add_instance(m_instance, cycle_count, std::move(ends), *delay);
    // Either "instance 2" for the trigger output of another recorder, or exactly one wire. Empty
    // means that there is no source, and start then opens the capture at once.
    const std::string source = section.get_text("trigger_in");
    const std::string prefix = "instance ";
    unsigned number = 0;
    if (source.empty()) return true;
    if (source.starts_with(prefix)) {
        std::istringstream(source.substr(prefix.size())) >> number;
        m_trigger_in_instance = number;
        return true;
    }
    std::vector<unsigned> wires;
    if (!read_wires(source, *m_signals, &wires) || wires.size() != 1) return false;
    m_trigger_in_wire = wires.front();
    return true;
}

bool DOSK_RECORDER::read_conditions(const KEP_IMAGE_SECTION& section) {
    const DOSK_EXPRESSION::SCOPE trigger_scope{m_trigger_wires, m_resources};
    const DOSK_EXPRESSION::SCOPE storage_scope{m_storage_wires, m_resources};
    m_levels.resize(m_layout.levels);
    for (std::size_t i = 0; i < m_levels.size(); ++i)
        if (!m_levels[i].read(section.get_text("condition" + std::to_string(i)), trigger_scope)) return false;
    // The program exists only for a layout with states. Where it does, play_cycle runs it in place
    // of follow_levels.
    if (m_layout.states > 0 &&
        !m_program.emplace().read(section.get_text("program"), m_resources, m_layout.states))
        return false;

    // The limit is the last enumerator, so the cast below gives a known kind.
    const auto storage = section.get_number("storage", 0, static_cast<unsigned>(STORAGE::PORT));
    const auto port = section.get_number("storage_port", 0, m_signals->get_wire_count());
    if (!storage || !port) return false;
    m_storage = static_cast<STORAGE>(*storage);
    m_storage_port = *port;
    // Both kinds get all three, so that is_stored can use fixed places: 0 for the condition, 1 for
    // start and 2 for stop.
    if (m_storage == STORAGE::CONDITIONAL || m_storage == STORAGE::START_STOP) m_storage_conditions.resize(3);
    for (std::size_t i = 0; i < m_storage_conditions.size(); ++i)
        if (!m_storage_conditions[i].read(section.get_text("storage_condition" + std::to_string(i)),
                                          storage_scope))
            return false;
    return true;
}

bool DOSK_RECORDER::is_unfinished(unsigned segment) const {
    return segment == m_segment && m_is_begun && !m_is_complete;
}

unsigned DOSK_RECORDER::get_trigger_index(const SEGMENT& segment) const {
    const unsigned size = m_setup.segment_size;
    // The oldest sample is count words before next. In a full segment of 8 with next 3 and the
    // trigger in word 6, (6 + 8 - 3 + 8) % 8 gives 3: words 3, 4 and 5 are older.
    return segment.trigger ? (*segment.trigger + size - segment.next + segment.count) % size : size - 1;
}

// Readers take the last word of a stopped capture for the one to be written next. So a full segment is told
// in a way that gives the same samples whether the capture was stopped or not, where there is one.
DOSK_RECORDER::RECORD DOSK_RECORDER::get_record(unsigned number) const {
    const SEGMENT& segment = m_segments[number];
    const unsigned size = m_setup.segment_size;
    const unsigned trigger = get_trigger_index(segment);
    // With 5 samples a complete capture tells 4, the last word written, and a stopped one 5, the
    // word to be written next.
    if (segment.count < size)
        return {false, trigger, segment.count - (m_is_complete && segment.count > 0), 0, 0};
    // Leaves out the oldest sample to free the last word: of 8 samples, 1 to 7 go to words 0 to 6,
    // and 7 is told as next. The trigger's place can't fall below 0, because an unfinished segment
    // still misses a sample, so at least one is older than the trigger.
    if (is_unfinished(number) && m_segments.size() > 1)
        return {false, segment.trigger ? trigger - 1 : trigger, size - 1, 1, 0};
    if (!m_is_complete && is_read_as_wrapped()) return {false, trigger, 0, 0, 0};
    // Turned by one word: in a segment of 8 the oldest sample is in word 1 and the latest in word
    // 0, which is told as the last. A trigger at place 7 is thus in word 0.
    return {true, (trigger + 1) % size, 0, 0, 1 % size};
}

bool DOSK_RECORDER::is_read_as_wrapped() const {
    const bool is_stopped_full =
        m_segments.size() == 1 && !m_is_complete && m_segments[0].count == m_setup.segment_size;
    return m_is_overwriting || is_stopped_full;
}

// One without samples is not told.
unsigned DOSK_RECORDER::get_last_segment() const {
    const auto count = static_cast<unsigned>(m_segments.size());
    const unsigned previous = (m_segment + count - 1) % count;
    // With segments of one word, get_record leaves out the only sample of an unfinished segment,
    // so it counts as empty too.
    const bool is_empty = !m_is_begun || (is_unfinished(m_segment) && count > 1 && m_setup.segment_size == 1);
    return is_empty && m_segments[previous].count > 0 ? previous : m_segment;
}

void DOSK_RECORDER::copy_samples(unsigned number, const RECORD& record, std::uint32_t* words) const {
    const SEGMENT& segment = m_segments[number];
    const unsigned size = m_setup.segment_size;
    // Here i counts from the oldest sample. Words that get none keep what the caller put there,
    // which is NO_SAMPLE in make_samples.
    for (unsigned i = record.skipped; i < segment.count; ++i)
        words[(record.first + i - record.skipped) % size] =
            m_memory[number * size + (segment.next + size - segment.count + i) % size];
}

DOSK_BITS DOSK_RECORDER::make_samples(unsigned word_width) const {
    std::vector<std::uint32_t> words(std::max(m_layout.depth, 1U), NO_SAMPLE);
    DOSK_BITS stream;
    unsigned count = 0;
    if (m_layout.version >= 6) {
        bool has_trigger = false;
        for (unsigned i = 0; i < m_segments.size(); ++i) {
            // Each segment keeps its own range of words, even when it is partly filled.
            copy_samples(i, get_record(i), &words[i * m_setup.segment_size]);
            has_trigger = has_trigger || m_segments[i].trigger;
        }
        // The records tell where it is. Address 0 stands for none.
        count = m_layout.begin_samples(stream, word_width, is_read_as_wrapped(),
                                       get_last_segment() * m_setup.segment_size, has_trigger);
    } else {
        // All samples in the order of time.
        unsigned end = 0;
        // An empty record skips nothing and begins at word 0. The end moves on by the samples of
        // each segment, so segments that aren't full leave no holes.
        for (unsigned i = 0; i < m_segments.size(); end += m_segments[i++].count)
            copy_samples(i, {}, words.data() + end);
        const bool is_full = end == words.size();
        const unsigned trigger =
            m_is_complete ? get_trigger_index(m_segments[0]) + m_layout.get_latency() : 0;
        count = m_layout.begin_samples(stream, word_width, is_full, is_full ? 0 : end, trigger);
    }
    for (unsigned i = 0; i < count; ++i)
        append_word(stream, words[i], word_width);
    return stream;
}

void DOSK_RECORDER::append_word(DOSK_BITS& stream, std::uint32_t word, unsigned word_width) const {
    if (word == NO_SAMPLE) return stream.append_zeros(word_width);
    const unsigned width = std::min(m_layout.data_width, word_width);
    const unsigned index = word & ~GAP_BIT;
    for (unsigned wire = 0; wire < width; wire += 64) {
        // A width of 70 takes 64 bits, then 6. The count is at least 1, which keeps the shift
        // below 64.
        const unsigned count = std::min(width - wire, 64U);
        stream.append(m_signals->get_word(wire / 64, index) & ~0ULL >> (64 - count), count);
    }
    // Must come before the gap bit, which takes one of the remaining bits; the count of zeros
    // below would otherwise wrap around.
    if (word_width == width) return;
    // The first bit behind the samples, for those who ask for one more than was built.
    stream.append(word_width > m_layout.word_width && (word & GAP_BIT), 1);
    stream.append_zeros(word_width - width - 1);
}

DOSK_BITS DOSK_RECORDER::make_marks() const {
    DOSK_BITS marks;
    // Numbers below 1024 need 10 bits. With segments of one word the width is 0, and only the
    // wrapped bit carries anything.
    const auto width = static_cast<unsigned>(std::bit_width(m_setup.segment_size - 1));
    for (unsigned i = 0; i < m_segments.size(); ++i) {
        const RECORD record = get_record(i);
        marks.append(record.is_wrapped, 1);
        marks.append(record.trigger, width);
        marks.append(record.last, width);
    }
    return marks;
}
