/*
 * Turns a raw scan of a node's sample memory into samples in the order of time. The scan begins
 * with the wrapped bit, the last address and the trigger address, and the layout computes where
 * the words start behind them. Both decoders reject a last address outside the memory, unroll the
 * ring through TAD_SAMPLE_WRITER and then express the trigger as an index into the result. The
 * segmented decoder does this for each segment by its own record and writes a mark beside each
 * sample.
 */
#include "tad_samples.h"

#include "hub/tad_bits.h"
#include "tad_sample_writer.h"

#include <bit>
#include <vector>

namespace {

struct SEGMENT_RECORD {
    bool is_wrapped;
    std::uint32_t trigger;
    std::uint32_t last;
};

SEGMENT_RECORD read_segment_record(const unsigned char* records, std::uint32_t segment,
                                   std::uint32_t segment_size) {
    // Undoes tad_get_segment_record_width: a segment of 8 words has records of 7 bits, thus
    // addresses of 3 bits, and the record of segment 2 starts at bit 14.
    const std::uint32_t width = (tad_get_segment_record_width(segment_size) - 1) / 2;
    const std::uint64_t position = std::uint64_t(segment) * (2 * width + 1);
    return {tad_get_bits(records, position, 1) != 0,
            static_cast<std::uint32_t>(tad_get_bits(records, position + 1, width)),
            static_cast<std::uint32_t>(tad_get_bits(records, position + 1 + width, width))};
}

// Oldest first. After the memory was filled once, the segment behind the last one is the oldest.
std::vector<std::uint32_t> get_segment_order(std::uint32_t count, std::uint32_t last, bool is_wrapped) {
    // With 4 segments and the last one 1, a wrapped memory gives 2, 3, 0, 1, and one that isn't
    // wrapped gives 0, 1.
    std::vector<std::uint32_t> order;
    if (is_wrapped)
        for (std::uint32_t segment = last + 1; segment < count; ++segment)
            order.push_back(segment);
    for (std::uint32_t segment = 0; segment <= last; ++segment)
        order.push_back(segment);
    return order;
}

// Position of a segment's newest sample.
std::uint32_t get_end(const SEGMENT_RECORD& record, std::uint32_t segment_size, bool is_complete,
                      bool is_memory_wrapped) {
    if (is_complete) return record.last;
    // A capture that was stopped ends before the address it would have written next.
    if (record.last > 0) return record.last - 1;
    // Address 0 has no word before it in the segment, so in a wrapped memory the newest sample is
    // in the segment's last word.
    return is_memory_wrapped ? segment_size - 1 : 0;
}

// Whether samples were left out before the word.
bool is_behind_gap(const TAD_SAMPLE_LAYOUT& layout, const unsigned char* capture, std::uint32_t word) {
    const std::uint64_t position = layout.get_first_word() + std::uint64_t(word) * layout.word_width;
    return layout.has_gap_bits && tad_get_bits(capture, position + layout.data_width, 1) != 0;
}

char16_t get_mark(bool is_trigger, bool has_gap) {
    if (is_trigger) return has_gap ? u'U' : u'T';
    return has_gap ? u'B' : u'1';
}

// The -1 is what trigger_index uses for a trigger that isn't among the samples.
int get_index_among(std::uint64_t index, std::uint32_t count) {
    return index < count ? static_cast<int>(index) : -1;
}

} // namespace

std::uint32_t TAD_SAMPLE_LAYOUT::get_address_width() const {
    // The logarithm rounded down: a depth of 1024 gives 10. Depth 0 is handled apart because
    // subtracting 1 from its bit width of 0 would wrap around.
    return depth == 0 ? 1 : static_cast<std::uint32_t>(std::bit_width(depth)) - 1;
}

std::uint64_t TAD_SAMPLE_LAYOUT::get_first_word() const {
    // A depth of 1024 with words of 8 bits gives 1 + 20 + 8 = 29, or 21 without the leading word.
    return 1 + 2 * get_address_width() + (has_leading_word ? word_width : 0);
}

std::uint64_t TAD_SAMPLE_LAYOUT::get_read_length() const {
    // Widened first, since depth times word width may exceed 32 bits.
    return get_first_word() + std::uint64_t(depth) * word_width;
}

TAD_SAMPLE_HEADER TAD_SAMPLE_LAYOUT::read_header(const unsigned char* capture) const {
    const std::uint32_t width = get_address_width();
    return {tad_get_bits(capture, 0, 1) != 0, static_cast<std::uint32_t>(tad_get_bits(capture, 1, width)),
            static_cast<std::uint32_t>(tad_get_bits(capture, 1 + width, width))};
}

TAD_DECODE_RESULT tad_decode_samples(const TAD_SAMPLE_LAYOUT& layout, const unsigned char* capture,
                                     unsigned latency, TAD_SAMPLES* samples) {
    const TAD_SAMPLE_HEADER header = layout.read_header(capture);
    const std::uint32_t depth = layout.depth;
    // This refuses a depth of 0 too, so the remainders below never divide by zero.
    if (header.last_address >= depth) return TAD_DECODE_RESULT::INVALID;
    // The word at the last address doesn't belong to the newest samples: it is the oldest one
    // after wrapping, and left out before.
    const std::uint32_t count = header.is_wrapped ? depth : header.last_address;

    TAD_SAMPLE_WRITER writer(layout, capture);
    if (!writer.reserve(count)) return TAD_DECODE_RESULT::NO_MEMORY;
    // Depth 8 with last address 3 gives the words 3 to 7 here when wrapped, then 0 to 2 in the
    // next loop.
    for (std::uint32_t word = header.last_address; header.is_wrapped && word < depth; ++word)
        writer.append(word);
    for (std::uint32_t word = 0; word < header.last_address; ++word)
        writer.append(word);
    samples->text = writer.take_text();
    samples->count = count;

    // Adding the depth first keeps the unsigned difference from going below zero. With depth 8,
    // trigger address 1 and latency 3 the trigger is at 6.
    const std::uint64_t trigger = (std::uint64_t(header.trigger_address) + depth - latency % depth) % depth;
    const std::uint32_t first = header.is_wrapped ? header.last_address : 0;
    // In a wrapped memory that starts at 3, address 6 becomes index 3. Without wrapping, an
    // address at or behind the count gives -1.
    samples->trigger_index = get_index_among((trigger + depth - first) % depth, count);
    return TAD_DECODE_RESULT::OK;
}

std::uint32_t tad_get_segment_record_width(std::uint32_t segment_size) {
    // Two addresses within the segment and the wrapped bit: 8 words need 2 * 3 + 1 = 7 bits. The
    // size must not be 0.
    return 2 * static_cast<std::uint32_t>(std::bit_width(segment_size - 1)) + 1;
}

TAD_DECODE_RESULT tad_decode_segments(const TAD_SAMPLE_LAYOUT& layout, const unsigned char* capture,
                                      std::uint32_t segment_size, const unsigned char* records,
                                      bool is_complete, TAD_SAMPLES* samples) {
    const TAD_SAMPLE_HEADER header = layout.read_header(capture);
    const std::uint32_t segment_count = layout.depth / segment_size;
    const std::uint32_t last_segment = header.last_address / segment_size;
    // Catches a last address in an incomplete segment at the end of the memory, and a depth of 0,
    // which has no segments.
    if (last_segment >= segment_count) return TAD_DECODE_RESULT::INVALID;
    const auto order = get_segment_order(segment_count, last_segment, header.is_wrapped);
    const bool is_segmented = segment_size < layout.depth;

    TAD_SAMPLE_WRITER writer(layout, capture);
    const std::uint64_t room = order.size() * std::uint64_t(segment_size);
    // One more than the samples, for the zero that ends the text.
    samples->marks = tad_make_buffer<char16_t>(room + 1);
    if (!samples->marks || !writer.reserve(room)) return TAD_DECODE_RESULT::NO_MEMORY;

    char16_t* mark = samples->marks.get();
    std::uint32_t trigger = 0; // among the samples of the last segment
    // In a stopped capture, trigger address 0 is taken to mean that no trigger came.
    const bool has_trigger = is_complete || header.trigger_address != 0;
    for (const std::uint32_t segment : order) {
        const SEGMENT_RECORD record = read_segment_record(records, segment, segment_size);
        const std::uint32_t first = record.is_wrapped ? (record.last + 1) % segment_size : 0;
        const std::uint32_t end = get_end(record, segment_size, is_complete, header.is_wrapped);
        // One of several segments holds a sample at least.
        const bool is_empty = first == end && order.size() == 1;
        // With 8 words, first 5 and end 4 give 7 % 8 + 1 = 8 samples, and first 0 and end 2 give
        // 3.
        const std::uint32_t count = is_empty ? 0 : (segment_size - first + end) % segment_size + 1;
        // Each round overwrites it, so the value left after the loop belongs to the newest
        // segment.
        trigger = (segment_size - first + record.trigger) % segment_size;

        // Segmented captures write whole segments, so that each has the same length in the text.
        // Words beyond the count are copied as well, but marked '0'.
        for (std::uint32_t i = 0; i < (is_segmented ? segment_size : count); ++i) {
            const std::uint32_t word = segment * segment_size + (first + i) % segment_size;
            writer.append(word);
            *mark++ = i < count ? get_mark(has_trigger && i == trigger, is_behind_gap(layout, capture, word))
                                : u'0';
        }
    }
    *mark = 0;
    samples->text = writer.take_text();
    samples->count = static_cast<std::uint32_t>(mark - samples->marks.get());
    samples->trigger_index = has_trigger ? get_index_among(trigger, samples->count) : -1;
    return TAD_DECODE_RESULT::OK;
}
