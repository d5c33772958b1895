#pragma once

#include "dosk_bits.h"

#include <memory>
#include <vector>

/// What an analyzer node was built with.
struct DOSK_LAYOUT {
    unsigned version = 6;
    unsigned depth = 128;
    unsigned data_width = 1;
    unsigned trigger_width = 1;
    /// For each trigger input the data wire that it is, -1 for none. Those behind have the same number.
    std::vector<int> trigger_wires;
    unsigned levels = 1;
    /// Bits of a word in the sample memory.
    unsigned word_width = 1;
    unsigned segment_size = 128;
    /// States of the flow control, 0 without one.
    unsigned states = 0;
    /// Conditions that aren't written wire by wire.
    bool has_advanced_conditions = false;
    /// Samples to give instead of generated ones, `data_width` bits each; null for none.
    std::shared_ptr<const DOSK_BITS> recorded_samples;

    unsigned get_address_width() const;
    /// Whether a trigger input is also among the data, and where.
    bool find_data_wire(unsigned trigger_wire, unsigned* data_wire) const;
};

/// One acquisition: what the configuration asks for, and how far the sample memory was filled.
class DOSK_CAPTURE {
public:
    /// An empty memory.
    DOSK_CAPTURE() = default;
    DOSK_CAPTURE(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration);

    /// The trigger came and the memory is full.
    void complete() { m_is_complete = true; }
    /// Stopped before the trigger; without a clock there isn't any sample.
    void stop(bool had_clock);

    /// The read of the sample memory, with words of that width.
    DOSK_BITS make_samples(const DOSK_LAYOUT& layout, unsigned word_width) const;
    /// Version 6: one record for each segment.
    DOSK_BITS make_marks(const DOSK_LAYOUT& layout) const;

private:
    /// The numbers that the three characters of a condition make.
    enum CONDITION { LOW = 1, HIGH = 2, FALLING = 5, RISING = 6, EITHER = 7 };

    void read_position(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration, size_t& position);
    void read_post_trigger_count(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration, size_t& position);
    void append_sample(DOSK_BITS& stream, const DOSK_LAYOUT& layout, unsigned index,
                       unsigned word_width) const;
    /// Makes the samples around the trigger meet the conditions.
    void write_trigger(DOSK_BITS& stream, const DOSK_LAYOUT& layout, size_t start, unsigned word_width) const;
    static void write_condition(DOSK_BITS& stream, size_t bit, size_t previous_bit, bool has_previous,
                                unsigned condition);

    unsigned m_segment_size = 1;
    /// Sample of each segment at which the trigger comes.
    unsigned m_trigger_index = 0;
    /// Level by level, one number for each trigger wire.
    std::vector<std::vector<unsigned char>> m_conditions;
    bool m_is_complete = false;
    unsigned m_sample_count = 0;
};
