#include "dosk_capture.h"

#include <algorithm>
#include <bit>

unsigned DOSK_LAYOUT::get_address_width() const {
    return depth == 0 ? 1 : static_cast<unsigned>(std::bit_width(depth)) - 1;
}

bool DOSK_LAYOUT::find_data_wire(unsigned trigger_wire, unsigned* data_wire) const {
    int wire =
        trigger_wire < trigger_wires.size() ? trigger_wires[trigger_wire] : static_cast<int>(trigger_wire);
    *data_wire = static_cast<unsigned>(wire);
    return wire >= 0 && *data_wire < std::min(data_width, word_width);
}

unsigned DOSK_LAYOUT::begin_samples(DOSK_BITS& stream, unsigned word_width, bool is_wrapped,
                                    unsigned last_address, unsigned trigger_address) const {
    unsigned address_width = get_address_width();
    // The length of a scan has 32 bits.
    size_t header = 1 + 2 * address_width + (version > 0 ? word_width : 0);
    auto words = static_cast<unsigned>(std::min<size_t>(
        depth, word_width ? (0xFFFFFFFF - std::min<size_t>(header, 0xFFFFFFFF)) / word_width : 0));
    stream.reserve(header + static_cast<size_t>(words) * word_width);
    auto fit = [&](unsigned address) { return address & ((1ULL << address_width) - 1); };
    stream.append(is_wrapped, 1);
    stream.append(fit(last_address), address_width);
    stream.append(fit(trigger_address), address_width);
    stream.append_zeros(header - stream.get_size());
    return words;
}

DOSK_SETUP::DOSK_SETUP(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration)
    : segment_size(std::max(layout.depth, 1U)) {
    bool has_trigger_in = true;
    if (layout.version <= 1) ++length; // clock edge
    if (layout.version >= 6) read_post_trigger_count(layout, configuration);
    is_trigger_out_high = configuration.get(length++);
    if (layout.version < 6) {
        has_trigger_in = configuration.get(length++);
        read_levels(configuration, layout.trigger_width > 0 ? layout.levels : 1);
        read_position(layout, configuration);
    }
    if (has_trigger_in) trigger_in = static_cast<unsigned>(configuration.get(length, 3));
    length += layout.get_condition_width();
    if (layout.version >= 6 && layout.states == 0) read_levels(configuration, 10);
}

void DOSK_SETUP::read_levels(const DOSK_BITS& configuration, unsigned count) {
    for (unsigned level = 0; level < count; ++level)
        enabled_levels.push_back(configuration.get(length++));
}

void DOSK_SETUP::read_post_trigger_count(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration) {
    segment_size = std::clamp(layout.segment_size, 1U, segment_size);
    unsigned span = segment_size - 1;
    unsigned width =
        segment_size < 4 || layout.word_width == 0 ? 1 : static_cast<unsigned>(std::bit_width(span));
    trigger_index = span - std::min(static_cast<unsigned>(configuration.get(length, width)), span);
    length += width;
}

void DOSK_SETUP::read_position(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration) {
    auto code = static_cast<unsigned>(configuration.get(length, 2));
    length += 2;
    if (layout.version >= 2) {
        bool is_segmented = configuration.get(length++);
        unsigned width = layout.depth > 1 ? static_cast<unsigned>(std::bit_width(layout.depth - 1))
                                          : layout.depth == 0 && layout.version >= 4;
        auto ones = static_cast<unsigned>(std::popcount(configuration.get(length, width)));
        length += width;
        if (is_segmented) segment_size = std::min(1U << ones, segment_size);
    }
    const unsigned indices[] = {segment_size / 2, segment_size / 8, segment_size / 8 * 7, 0};
    trigger_index = indices[code];
}

DOSK_CAPTURE::DOSK_CAPTURE(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration)
    : m_setup(layout, configuration) {
    if (layout.has_advanced_conditions || layout.states > 0) return;
    size_t position = m_setup.length;
    m_conditions.assign(layout.levels, std::vector<unsigned char>(layout.trigger_width));
    for (auto& level : m_conditions) {
        for (unsigned char& condition : level) {
            condition = static_cast<unsigned char>(configuration.get(position, 3));
            position += layout.get_condition_width();
        }
    }
}

void DOSK_CAPTURE::stop(bool had_clock) {
    m_is_complete = had_clock && m_setup.segment_size < 4;
    m_sample_count = had_clock ? m_setup.segment_size / 2 : 0;
}

DOSK_BITS DOSK_CAPTURE::make_samples(const DOSK_LAYOUT& layout, unsigned word_width) const {
    unsigned last_address = m_sample_count;
    unsigned trigger_address = 0;
    if (m_is_complete) {
        last_address = layout.version >= 6 ? layout.depth - 1 : 0;
        trigger_address = (m_setup.trigger_index + layout.get_latency()) % std::max(layout.depth, 1U);
    }
    DOSK_BITS stream;
    unsigned words = layout.begin_samples(stream, word_width, m_is_complete, last_address, trigger_address);
    const size_t header = stream.get_size();
    for (unsigned index = 0; index < words; ++index)
        append_sample(stream, layout, index, word_width);
    if (m_is_complete && !layout.recorded_samples) write_trigger(stream, layout, header, word_width);
    return stream;
}

void DOSK_CAPTURE::append_sample(DOSK_BITS& stream, const DOSK_LAYOUT& layout, unsigned index,
                                 unsigned word_width) const {
    unsigned width = std::min(layout.data_width, word_width);
    if (layout.recorded_samples) {
        size_t count = layout.recorded_samples->get_size() / layout.data_width;
        stream.append(*layout.recorded_samples, index % count * layout.data_width, width);
    } else {
        // The wires count, again after each sixteenth.
        std::uint64_t pattern = (index & 0xFFFF) * 0x0001000100010001ULL;
        unsigned rest = width;
        for (; rest >= 64; rest -= 64)
            stream.append(pattern, 64);
        stream.append(pattern & ((1ULL << rest) - 1), rest);
    }
    stream.append_zeros(word_width - width);
}

void DOSK_CAPTURE::write_trigger(DOSK_BITS& stream, const DOSK_LAYOUT& layout, size_t start,
                                 unsigned word_width) const {
    for (size_t first = 0; first + m_setup.segment_size <= layout.depth; first += m_setup.segment_size) {
        // The last level comes with the trigger, each earlier one two samples before the next.
        unsigned index = m_setup.trigger_index;
        for (auto level = m_conditions.rbegin(); level != m_conditions.rend(); ++level, index -= 2) {
            for (unsigned wire = 0, data_wire; wire < layout.trigger_width; ++wire) {
                if (!layout.find_data_wire(wire, &data_wire)) continue;
                size_t bit = start + (first + index) * word_width + data_wire;
                write_condition(stream, bit, bit - word_width, index > 0, (*level)[wire]);
            }
            if (index < 2) break;
        }
    }
}

void DOSK_CAPTURE::write_condition(DOSK_BITS& stream, size_t bit, size_t previous_bit, bool has_previous,
                                   unsigned condition) {
    bool value = condition == HIGH || condition == RISING;
    if (condition == EITHER)
        value = has_previous && !stream.get(previous_bit);
    else if (condition != LOW && condition != FALLING && !value)
        return;
    stream.set(bit, value);
    if (has_previous && (condition == RISING || condition == FALLING)) stream.set(previous_bit, !value);
}

DOSK_BITS DOSK_CAPTURE::make_marks(const DOSK_LAYOUT& layout) const {
    DOSK_BITS marks;
    auto width = static_cast<unsigned>(std::bit_width(m_setup.segment_size - 1));
    for (size_t first = 0; first + m_setup.segment_size <= layout.depth; first += m_setup.segment_size) {
        marks.append(0, 1);
        marks.append(m_is_complete ? m_setup.trigger_index : 0, width);
        marks.append(m_is_complete ? m_setup.segment_size - 1 : first == 0 ? m_sample_count : 0, width);
    }
    return marks;
}
