#pragma once

#include "dosk_bits.h"

#include <memory>
#include <vector>

// What an analyzer node was built with.
struct DOSK_LAYOUT {
    unsigned version = 6;
    unsigned depth = 128;
    unsigned data_width = 1;
    unsigned trigger_width = 1;
    // For each trigger input the data wire that it is, -1 for none. Those behind have the same number.
    std::vector<int> trigger_wires;
    unsigned levels = 1;
    // Bits of a word in the sample memory.
    unsigned word_width = 1;
    unsigned segment_size = 128;
    // States of the flow control, 0 without one.
    unsigned states = 0;
    // Conditions that aren't written wire by wire.
    bool has_advanced_conditions = false;
    // Samples to give instead of generated ones, `data_width` bits each; null for none.
    std::shared_ptr<const DOSK_BITS> recorded_samples;

    unsigned get_address_width() const;
    // Bits that the condition of a wire takes.
    unsigned get_condition_width() const { return version <= 1 ? 4 : 3; }
    // Whether a trigger input is also among the data, and where.
    bool find_data_wire(unsigned trigger_wire, unsigned* data_wire) const;

    // Begins the read of the sample memory, and gives the number of words that fit into a scan.
    unsigned begin_samples(DOSK_BITS& stream, unsigned word_width, bool is_wrapped, unsigned last_address,
                           unsigned trigger_address) const;
    // Samples by which the trigger's address is late.
    unsigned get_latency() const { return version <= 1 ? 2 : version == 2 ? 1 : 0; }
};

// What a configuration begins with: all up to the conditions or the flow program.
class DOSK_SETUP {
public:
    DOSK_SETUP() = default;
    DOSK_SETUP(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration);

    bool is_trigger_out_high = true;
    // The condition's three bits.
    unsigned trigger_in = 0;
    // For each level; with a flow program there are none.
    std::vector<unsigned char> enabled_levels;
    unsigned segment_size = 1;
    // Sample of each segment at which the trigger comes.
    unsigned trigger_index = 0;
    // The bits that were read.
    size_t length = 0;

private:
    void read_position(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration);
    void read_post_trigger_count(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration);
    void read_levels(const DOSK_BITS& configuration, unsigned count);
};

// One acquisition: what the configuration asks for, and how far the sample memory was filled.
class DOSK_CAPTURE {
public:
    // An empty memory.
    DOSK_CAPTURE() = default;
    DOSK_CAPTURE(const DOSK_LAYOUT& layout, const DOSK_BITS& configuration);

    // The trigger came and the memory is full.
    void complete() { m_is_complete = true; }
    // Stopped before the trigger; without a clock there isn't any sample.
    void stop(bool had_clock);

    // The read of the sample memory, with words of that width.
    DOSK_BITS make_samples(const DOSK_LAYOUT& layout, unsigned word_width) const;
    // Version 6: one record for each segment.
    DOSK_BITS make_marks(const DOSK_LAYOUT& layout) const;

private:
    // The numbers that the three characters of a condition make.
    enum CONDITION { LOW = 1, HIGH = 2, FALLING = 5, RISING = 6, EITHER = 7 };

    void append_sample(DOSK_BITS& stream, const DOSK_LAYOUT& layout, unsigned index,
                       unsigned word_width) const;
    // Makes the samples around the trigger meet the conditions.
    void write_trigger(DOSK_BITS& stream, const DOSK_LAYOUT& layout, size_t start, unsigned word_width) const;
    static void write_condition(DOSK_BITS& stream, size_t bit, size_t previous_bit, bool has_previous,
                                unsigned condition);

    DOSK_SETUP m_setup;
    // Level by level, one number for each trigger wire.
    std::vector<std::vector<unsigned char>> m_conditions;
    bool m_is_complete = false;
    unsigned m_sample_count = 0;
};
