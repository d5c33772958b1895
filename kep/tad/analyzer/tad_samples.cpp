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
    const std::uint32_t width = (tad_get_segment_record_width(segment_size) - 1) / 2;
    const std::uint64_t position = std::uint64_t(segment) * (2 * width + 1);
    return {tad_get_bits(records, position, 1) != 0,
            static_cast<std::uint32_t>(tad_get_bits(records, position + 1, width)),
            static_cast<std::uint32_t>(tad_get_bits(records, position + 1 + width, width))};
}

// Oldest first. After the memory was filled once, the segment behind the last one is the oldest.
std::vector<std::uint32_t> get_segment_order(std::uint32_t count, std::uint32_t last, bool is_wrapped) {
    std::vector<std::uint32_t> order;
    if (is_wrapped)
        for (std::uint32_t segment = last + 1; segment < count; ++segment)
            order.push_back(segment);
    for (std::uint32_t segment = 0; segment <= last; ++segment)
        order.push_back(segment);
    return order;
}

int get_index_among(std::uint64_t index, std::uint32_t count) {
    return index < count ? static_cast<int>(index) : -1;
}

} // namespace

std::uint32_t TAD_SAMPLE_LAYOUT::get_address_width() const {
    return depth == 0 ? 1 : static_cast<std::uint32_t>(std::bit_width(depth)) - 1;
}

std::uint64_t TAD_SAMPLE_LAYOUT::get_first_word() const {
    return 1 + 2 * get_address_width() + (has_leading_word ? word_width : 0);
}

std::uint64_t TAD_SAMPLE_LAYOUT::get_read_length() const {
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
    if (header.last_address >= depth) return TAD_DECODE_RESULT::INVALID;
    const std::uint32_t count = header.is_wrapped ? depth : header.last_address;

    TAD_SAMPLE_WRITER writer(layout, capture);
    if (!writer.reserve(count)) return TAD_DECODE_RESULT::NO_MEMORY;
    for (std::uint32_t word = header.last_address; header.is_wrapped && word < depth; ++word)
        writer.append(word);
    for (std::uint32_t word = 0; word < header.last_address; ++word)
        writer.append(word);
    samples->text = writer.take_text();
    samples->count = count;

    const std::uint64_t trigger = (std::uint64_t(header.trigger_address) + depth - latency % depth) % depth;
    const std::uint32_t first = header.is_wrapped ? header.last_address : 0;
    samples->trigger_index = get_index_among((trigger + depth - first) % depth, count);
    return TAD_DECODE_RESULT::OK;
}

std::uint32_t tad_get_segment_record_width(std::uint32_t segment_size) {
    return 2 * static_cast<std::uint32_t>(std::bit_width(segment_size - 1)) + 1;
}

TAD_DECODE_RESULT tad_decode_segments(const TAD_SAMPLE_LAYOUT& layout, const unsigned char* capture,
                                      std::uint32_t segment_size, const unsigned char* records,
                                      bool is_complete, TAD_SAMPLES* samples) {
    const TAD_SAMPLE_HEADER header = layout.read_header(capture);
    const std::uint32_t segment_count = layout.depth / segment_size;
    const std::uint32_t last_segment = header.last_address / segment_size;
    if (last_segment >= segment_count) return TAD_DECODE_RESULT::INVALID;
    const auto order = get_segment_order(segment_count, last_segment, header.is_wrapped);
    const bool is_segmented = segment_size < layout.depth;

    TAD_SAMPLE_WRITER writer(layout, capture);
    const std::uint64_t room = order.size() * std::uint64_t(segment_size);
    samples->marks = tad_make_buffer<char16_t>(room + 1);
    if (!samples->marks || !writer.reserve(room)) return TAD_DECODE_RESULT::NO_MEMORY;

    char16_t* mark = samples->marks.get();
    std::uint64_t trigger_index = 0; // of the last segment
    const bool has_trigger = is_complete || header.trigger_address != 0;
    for (const std::uint32_t segment : order) {
        const SEGMENT_RECORD record = read_segment_record(records, segment, segment_size);
        const std::uint32_t first = record.is_wrapped ? (record.last + 1) % segment_size : 0;
        trigger_index = (std::uint64_t(segment_size) - first + record.trigger) % segment_size;
        std::uint32_t end = record.last;
        // A capture that was stopped ends before the address it would have written next.
        if (!is_complete && end > 0)
            --end;
        else if (!is_complete && header.is_wrapped)
            end = segment_size - 1;
        bool is_valid = first != end || order.front() != last_segment;

        for (std::uint32_t i = 0; i < segment_size && (is_valid || is_segmented); ++i) {
            const std::uint32_t index = (first + i) % segment_size;
            const std::uint32_t word = segment * segment_size + index;
            writer.append(word);
            const bool is_trigger = has_trigger && index == record.trigger;
            const bool has_gap = layout.has_gap_bits &&
                                 tad_get_bits(capture,
                                              layout.get_first_word() +
                                                  std::uint64_t(word) * layout.word_width + layout.data_width,
                                              1) != 0;
            *mark++ = !is_valid ? u'0' : is_trigger ? (has_gap ? u'U' : u'T') : (has_gap ? u'B' : u'1');
            if (index == end) is_valid = false;
        }
    }
    *mark = 0;
    samples->text = writer.take_text();
    samples->count = static_cast<std::uint32_t>(mark - samples->marks.get());
    samples->trigger_index = has_trigger ? get_index_among(trigger_index, samples->count) : -1;
    return TAD_DECODE_RESULT::OK;
}
