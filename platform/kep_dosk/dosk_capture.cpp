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

DOSK_CAPTURE::DOSK_CAPTURE(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration)
    : m_segment_size(std::max(layout.depth, 1U)) {
    bool is_old = layout.version <= 1;
    unsigned code_width = is_old ? 4 : 3;
    size_t position = 0;
    if (layout.version >= 6) {
        read_post_trigger_count(layout, configuration, position);
        position += 1 + 3 + 10;
    } else {
        // Clock edge, trigger out and in, levels.
        position += (is_old ? 3 : 2) + (layout.trigger_width > 0 ? layout.levels : 1);
        read_position(layout, configuration, position);
        position += code_width;
    }
    if (layout.has_advanced_conditions || layout.states > 0) return;
    m_conditions.assign(layout.levels, std::vector<unsigned char>(layout.trigger_width));
    for (auto& level : m_conditions) {
        for (unsigned char& condition : level) {
            condition = static_cast<unsigned char>(configuration.get(position, 3));
            position += code_width;
        }
    }
}

void DOSK_CAPTURE::read_post_trigger_count(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration,
                                           size_t& position) {
    m_segment_size = std::clamp(layout.segment_size, 1U, m_segment_size);
    unsigned span = m_segment_size - 1;
    unsigned width =
        m_segment_size < 4 || layout.word_width == 0 ? 1 : static_cast<unsigned>(std::bit_width(span));
    m_trigger_index = span - std::min(static_cast<unsigned>(configuration.get(position, width)), span);
    position += width;
}

void DOSK_CAPTURE::read_position(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration,
                                 size_t& position) {
    auto code = static_cast<unsigned>(configuration.get(position, 2));
    position += 2;
    if (layout.version >= 2) {
        bool is_segmented = configuration.get(position++);
        unsigned width = layout.depth > 1 ? static_cast<unsigned>(std::bit_width(layout.depth - 1))
                                          : layout.depth == 0 && layout.version >= 4;
        auto ones = static_cast<unsigned>(std::popcount(configuration.get(position, width)));
        position += width;
        if (is_segmented) m_segment_size = std::min(1U << ones, m_segment_size);
    }
    const unsigned indices[] = {m_segment_size / 2, m_segment_size / 8, m_segment_size / 8 * 7, 0};
    m_trigger_index = indices[code];
}

void DOSK_CAPTURE::stop(bool had_clock) {
    m_is_complete = had_clock && m_segment_size < 4;
    m_sample_count = had_clock ? m_segment_size / 2 : 0;
}

DOSK_BITS DOSK_CAPTURE::make_samples(const DOSK_LAYOUT& layout, unsigned word_width) const {
    DOSK_BITS stream;
    unsigned address_width = layout.get_address_width();
    // The length of a scan has 32 bits.
    size_t header = 1 + 2 * address_width + (layout.version > 0 ? word_width : 0);
    auto words = static_cast<unsigned>(std::min<size_t>(
        layout.depth, word_width ? (0xFFFFFFFF - std::min<size_t>(header, 0xFFFFFFFF)) / word_width : 0));
    stream.reserve(header + static_cast<size_t>(words) * word_width);

    unsigned latency = layout.version <= 1 ? 2 : layout.version == 2 ? 1 : 0;
    unsigned last_address = m_sample_count;
    unsigned trigger_address = 0;
    if (m_is_complete) {
        last_address = layout.version >= 6 ? layout.depth - 1 : 0;
        trigger_address = (m_trigger_index + latency) % std::max(layout.depth, 1U);
    }
    auto fit = [&](unsigned address) { return address & ((1ULL << address_width) - 1); };
    stream.append(m_is_complete, 1);
    stream.append(fit(last_address), address_width);
    stream.append(fit(trigger_address), address_width);
    stream.append_zeros(header - stream.get_size());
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
    for (size_t first = 0; first + m_segment_size <= layout.depth; first += m_segment_size) {
        // The last level comes with the trigger, each earlier one two samples before the next.
        unsigned index = m_trigger_index;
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
    auto width = static_cast<unsigned>(std::bit_width(m_segment_size - 1));
    for (size_t first = 0; first + m_segment_size <= layout.depth; first += m_segment_size) {
        marks.append(0, 1);
        marks.append(m_is_complete ? m_trigger_index : 0, width);
        marks.append(m_is_complete ? m_segment_size - 1 : first == 0 ? m_sample_count : 0, width);
    }
    return marks;
}
