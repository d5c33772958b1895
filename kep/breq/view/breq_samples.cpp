/*
 * Holds what is known of a capture as rows of bits, one bit for a sample, and answers questions
 * about levels, changes and values by working on whole 64-bit words. set_log() loads the marks for
 * valid samples, triggers and breaks and derives cuts and gaps from them; the other methods rely
 * on these rows. Wire levels are read from the log when they are needed, and the edges of a group
 * of wires are cached until the next capture. Searches run over portions, with a callback that
 * turns each portion into a row of hits.
 */
#include "view/breq_samples.h"

#include <algorithm>

namespace {

constexpr int WORD = BREQ_BIT_ROW::WORD;

// For each sample the bit of the one before it.
std::vector<std::uint64_t> delay(const std::vector<std::uint64_t>& words) {
    // The lowest bit is the earliest sample, so a shift to the left delays by one, and the top bit
    // of a word is carried into the next. The first sample gets 0, as if an invalid one came
    // before it.
    std::vector<std::uint64_t> delayed(words.size());
    std::uint64_t before = 0;
    for (std::size_t i = 0; i < words.size(); ++i) {
        delayed[i] = words[i] << 1 | before >> (WORD - 1);
        before = words[i];
    }
    return delayed;
}

// A word of a row that covers the whole capture, for the word `i` of another row.
std::uint64_t get_word(const BREQ_BIT_ROW& whole, const BREQ_BIT_ROW& row, std::size_t i) {
    // Both rows must have words that begin at multiples of WORD samples. For a row from sample 128
    // on, word 1 is word 3 of the whole capture. Behind the capture the result is 0, so nothing
    // there counts as set.
    const std::size_t word = row.get_first() / WORD + i;
    return word < whole.get_words().size() ? whole.get_words()[word] : 0;
}

} // namespace

void BREQ_SAMPLES::set_log(MVR_DATA_LOG* log) {
    const bool has_data = log && log->is_data_available(false);
    const unsigned acquisition = has_data ? log->get_acquisition() : 0;
    // Nothing is read again while log, availability and acquisition stay the same, which also
    // keeps the cached edges.
    if (log == m_log.get() && has_data == (m_depth > 0) && acquisition == m_acquisition) return;
    m_log.set(log);
    m_acquisition = acquisition;
    MVR_DATA_LOG_MARKS marks;
    if (has_data) {
        marks = log->get_marks(0, log->get_data_sample_depth());
        log->get_bit(0, 0);
    }
    m_depth = marks.count;
    // Negative positions become -1, so a single value stands for no trigger.
    m_trigger_position = has_data ? std::max(log->get_data_trigger_position(), -1) : -1;
    m_has_times = !has_data || !log->has_storage_qualifier();
    m_valid = BREQ_BIT_ROW(0, m_depth);
    m_cuts = m_gaps = m_triggers = m_breaks = m_valid;
    const std::vector<std::uint64_t> valid_before = delay(marks.valid);
    for (std::size_t i = 0; i < valid_before.size(); ++i) {
        // A cut is a sample that can't be compared with the one before, a gap is the first invalid
        // sample after a valid one. If samples 0 to 5 are valid, valid, invalid, invalid, valid,
        // valid, then 0, 2, 3 and 4 are cuts and 2 is a gap.
        m_cuts.get_words()[i] = ~(marks.valid[i] & valid_before[i]);
        m_gaps.get_words()[i] = ~marks.valid[i] & valid_before[i];
    }
    // The marks are moved away here, so cuts and gaps have to be derived before.
    m_valid.get_words() = std::move(marks.valid);
    m_triggers.get_words() = std::move(marks.triggers);
    m_breaks.get_words() = std::move(marks.breaks);
    // The cached rows belong to the previous capture.
    m_edges.clear();
    // Filled in ascending order, which the binary search in count_breaks() needs.
    m_break_samples.clear();
    for (int sample = m_breaks.find(0, m_depth); sample < m_depth;
         sample = m_breaks.find(sample + 1, m_depth))
        m_break_samples.push_back(sample);
}

bool BREQ_SAMPLES::is_connected(const BREQ_WIRE& wire) const {
    return m_depth > 0 && wire.index >= 0 && m_log->get_connection_status(wire.index);
}

bool BREQ_SAMPLES::are_connected(BREQ_WIRES wires) const {
    // all_of() is true for an empty list, so that case is excluded first.
    return !wires.empty() &&
           std::ranges::all_of(wires, [this](const BREQ_WIRE& wire) { return is_connected(wire); });
}

int BREQ_SAMPLES::count_breaks(int sample) const {
    // A break at the sample itself counts: with breaks at 10 and 20 the result is 1 for sample 19
    // and 2 for sample 20.
    return static_cast<int>(std::ranges::upper_bound(m_break_samples, sample) - m_break_samples.begin());
}

BREQ_POSITION BREQ_SAMPLES::get_segment_position(int sample, int segment_size) const {
    if (segment_size <= 0) return {sample, 0};
    // The capture's end still belongs to the last segment. With 256 samples and segments of 64,
    // sample 256 is in segment 3; its position is 64 from the segment's start, or 56 if that
    // segment has its trigger at 200.
    const int segment = std::min(sample, std::max(m_depth - 1, 0)) / segment_size;
    const int first = segment * segment_size;
    const int end = std::min(m_depth, first + segment_size);
    const int trigger = m_triggers.find(first, end);
    return {sample - (trigger < end ? trigger : first), segment};
}

void BREQ_SAMPLES::read(int wire, BREQ_BIT_ROW* row) const {
    if (!row->get_words().empty() && m_log.get())
        m_log->get_wire_words(wire, row->get_first(), row->get_end() - row->get_first(),
                              row->get_words().data());
}

BREQ_BIT_ROW BREQ_SAMPLES::read(const BREQ_WIRE& wire, bool level, int first, int end) const {
    BREQ_BIT_ROW row(first, end);
    read(wire.index, &row);
    // Flips the words if the wanted level is stored as 0, which is so for low on a plain wire and
    // for high on an inverted one. Invalid samples are cleared for either level.
    const std::uint64_t flipped = wire.is_inverted == level ? ~std::uint64_t(0) : 0;
    for (std::size_t i = 0; i < row.get_words().size(); ++i)
        row.get_words()[i] = (row.get_words()[i] ^ flipped) & get_word(m_valid, row, i);
    return row;
}

BREQ_BIT_ROW BREQ_SAMPLES::read_changes(BREQ_WIRES wires, int first, int end) const {
    // Starts one sample early, so that a change at `first` can be seen. Inversion is ignored
    // because it doesn't move changes, and masking invalid samples is left to the callers.
    BREQ_BIT_ROW changes(first - 1, end);
    std::vector<std::uint64_t>& result = changes.get_words();
    if (result.empty()) return changes;
    BREQ_BIT_ROW levels = changes;
    const std::vector<std::uint64_t>& words = levels.get_words();
    for (const BREQ_WIRE& wire : wires) {
        read(wire.index, &levels);
        result[0] |= words[0] ^ words[0] << 1;
        for (std::size_t i = 1; i < words.size(); ++i)
            result[i] |= words[i] ^ (words[i] << 1 | words[i - 1] >> (WORD - 1));
    }
    result[0] &= ~std::uint64_t(1); // nothing is known of the sample before
    return changes;
}

const BREQ_BIT_ROW& BREQ_SAMPLES::get_edges(BREQ_WIRES wires) const {
    // The key is the order of wire indexes without their inversion. The returned reference must
    // not be kept across set_log() or a further call, since both may empty the cache.
    std::vector<int> indexes;
    for (const BREQ_WIRE& wire : wires)
        indexes.push_back(wire.index);
    const auto known = m_edges.find(indexes);
    if (known != m_edges.end()) return known->second;

    constexpr std::size_t MAXIMUM = 256; // buses that are regrouped leave their old rows behind
    if (m_edges.size() >= MAXIMUM) m_edges.clear();
    BREQ_BIT_ROW edges = read_changes(wires, 0, m_depth);
    // Removes differences against an invalid neighbour, which are no real edges.
    for (std::size_t i = 0; i < edges.get_words().size(); ++i)
        edges.get_words()[i] &= m_valid.get_words()[i] & ~m_cuts.get_words()[i];
    return m_edges.emplace(std::move(indexes), std::move(edges)).first->second;
}

std::vector<std::string> BREQ_SAMPLES::read_values(BREQ_WIRES wires, std::span<const int> samples) const {
    std::vector<std::string> values(samples.size(), std::string(wires.size(), '0'));
    if (samples.empty()) return values;
    // The row spans from the lowest to the highest sample, so the samples may come in any order,
    // but far apart ones cost a long read for each wire. Validity isn't looked at.
    const auto [first, last] = std::ranges::minmax(samples);
    BREQ_BIT_ROW row(first, last + 1);
    for (std::size_t i = 0; i < wires.size(); ++i) {
        read(wires[i].index, &row);
        for (std::size_t k = 0; k < samples.size(); ++k)
            values[k][i] = row.get(samples[k]) != wires[i].is_inverted ? '1' : '0';
    }
    return values;
}

namespace {

// The first or last hit in a range. It is read in portions, so that what is near is found at once.
template <class READ> int search(int first, int end, bool forward, const READ& read) {
    constexpr int PORTION = 64 * WORD;
    first = std::max(first, 0);
    while (first < end) {
        // Portions end at multiples of 4096. Forward from 5000 the first one is 5000 to 8192;
        // backward from an end of 5000 it is 4096 to 5000, then 0 to 4096.
        const int from = forward ? first : std::max(first, (end - 1) / PORTION * PORTION);
        const int to = forward ? std::min(end, (first / PORTION + 1) * PORTION) : end;
        const BREQ_BIT_ROW hits = read(from, to);
        // The bounds matter, as a callback's row may have bits before `from`, like that of
        // read_changes().
        const int hit = forward ? hits.find(from, to) : hits.find_last(from, to);
        if (hit >= 0 && hit < to) return hit;
        (forward ? first : end) = forward ? to : from;
    }
    return -1;
}

} // namespace

int BREQ_SAMPLES::find_change(BREQ_WIRES wires, int first, int end, bool forward) const {
    return search(first, end, forward, [&](int from, int to) {
        // The start of a gap is a stop too, even if no wire changes there.
        BREQ_BIT_ROW stops = read_changes(wires, from, to);
        for (std::size_t i = 0; i < stops.get_words().size(); ++i)
            stops.get_words()[i] =
                (stops.get_words()[i] & get_word(m_valid, stops, i)) | get_word(m_gaps, stops, i);
        return stops;
    });
}

int BREQ_SAMPLES::find_next_change(BREQ_WIRES wires, int sample) const {
    // Begins after the sample, so repeated calls move on. Without a change the result is the
    // capture's end.
    const int change = find_change(wires, sample + 1, m_depth, true);
    return change < 0 ? m_depth : change;
}

int BREQ_SAMPLES::find_previous_change(BREQ_WIRES wires, int sample) const {
    // The end is exclusive, so a change at the sample itself isn't found. Without a change the
    // result is 0.
    return std::max(find_change(wires, 0, std::min(sample, m_depth), false), 0);
}

int BREQ_SAMPLES::find_value(BREQ_WIRES wires, std::string_view digits, int sample, bool forward) const {
    // There must be one digit for each wire, in the same order; X matches both levels.
    if (digits.size() != wires.size() || digits.find_first_not_of("01Xx") != digits.npos) return -1;
    const int first = forward ? sample : 0;
    // Unlike the search for changes, this one includes the start sample in both directions.
    const int end = forward ? m_depth : std::min(sample, m_depth - 1) + 1;
    return search(first, end, forward, [&](int from, int to) {
        BREQ_BIT_ROW hits(from, to);
        for (std::size_t i = 0; i < hits.get_words().size(); ++i)
            hits.get_words()[i] = get_word(m_valid, hits, i);
        BREQ_BIT_ROW levels = hits;
        // Starts from the valid samples and strikes out those that miss a digit; it stops reading
        // wires once no candidate is left.
        for (std::size_t wire = 0; wire < wires.size() && hits.has_any(from, to); ++wire) {
            if (digits[wire] != '0' && digits[wire] != '1') continue;
            read(wires[wire].index, &levels);
            const std::uint64_t missed = (digits[wire] == '1') != wires[wire].is_inverted ? 0 : ~0ull;
            for (std::size_t i = 0; i < hits.get_words().size(); ++i)
                hits.get_words()[i] &= levels.get_words()[i] ^ missed;
        }
        return hits;
    });
}

namespace {

// The highest or lowest number among samples of one word: narrows them down, one digit after the other.
unsigned get_extreme(std::span<const BREQ_BIT_ROW> rows, std::size_t word, std::uint64_t samples,
                     bool is_highest) {
    // The first row is the highest digit. For samples with the values 1 and 2, the highest number
    // keeps the second sample at the first digit and ends as binary 10. If no sample has the
    // wanted digit, the candidates stay and the other digit is appended. `samples` must not be 0.
    unsigned number = 0;
    for (const BREQ_BIT_ROW& row : rows) {
        const std::uint64_t digits = row.get_words()[word];
        const std::uint64_t narrowed = samples & (is_highest ? digits : ~digits);
        if (narrowed) samples = narrowed;
        number = number << 1 | ((narrowed != 0) == is_highest);
    }
    return number;
}

} // namespace

// Needs at least one row, and rows that begin at the same sample. Without a valid sample it
// returns false and leaves the range untouched.
bool breq_get_value_range(std::span<const BREQ_BIT_ROW> rows, const BREQ_BIT_ROW& valid, int first, int end,
                          BREQ_VALUE_RANGE* range) {
    bool is_found = false;
    const int begin = rows.front().get_first();
    for (int word = (first - begin) / WORD; begin + word * WORD < end; ++word) {
        std::uint64_t samples = get_word(valid, rows.front(), word);
        const int start = begin + word * WORD;
        // Clears samples before `first`: for 70 in the word from 64 on, the lowest 6 bits.
        if (start < first) samples &= ~std::uint64_t(0) << (first - start);
        // Clears samples from `end` on. The test is needed because a shift by the full word width
        // is undefined.
        if (end - start < WORD) samples &= ~(~std::uint64_t(0) << (end - start));
        if (!samples) continue;
        const unsigned lowest = get_extreme(rows, word, samples, false);
        const unsigned highest = get_extreme(rows, word, samples, true);
        range->lowest = is_found ? std::min(range->lowest, lowest) : lowest;
        range->highest = is_found ? std::max(range->highest, highest) : highest;
        is_found = true;
    }
    return is_found;
}
