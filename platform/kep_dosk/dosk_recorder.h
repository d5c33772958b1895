#pragma once

#include "dosk_capture.h"
#include "dosk_clock.h"
#include "dosk_condition.h"
#include "dosk_program.h"

// An acquisition that captures what the design's signals do. For each sample it keeps the number of its
// cycle; the wires are looked up when the samples are read.
class DOSK_RECORDER {
public:
    // The layout must live as long.
    DOSK_RECORDER(const DOSK_LAYOUT& layout, std::shared_ptr<DOSK_CLOCK> clock)
        : m_layout(layout)
        , m_clock(std::move(clock)) {}
    // False when a key that belongs to the signals has a mistake.
    bool read(const KEP_IMAGE_SECTION& section, std::size_t flag_count, std::size_t counter_count);

    // Empties the sample memory, too.
    void load(const DOSK_BITS& configuration);
    void start();
    // Goes on for some time, or until the capture is complete. Gives the step that it has come to: 1 filling
    // the part before the trigger, one for each level that is waited for, one after the trigger, the last
    // complete.
    unsigned play();
    // Ends the capture and keeps the latest samples.
    void stop();

    unsigned get_segment() const { return m_segment; }
    // Of the flow program.
    unsigned get_state() const { return m_program ? m_program->get_state() : 0; }
    const DOSK_RESOURCES& get_resources() const { return m_resources; }

    // The read of the sample memory, with words of that width.
    DOSK_BITS make_samples(unsigned word_width) const;
    // Version 6: one record for each segment.
    DOSK_BITS make_marks() const;

private:
    using MOMENT = DOSK_EXPRESSION::MOMENT;
    using ACTIONS = DOSK_PROGRAM::ACTIONS;
    static constexpr std::uint32_t GAP_BIT = 1U << 31;
    // With the numbers that the programming file has for them.
    enum class STORAGE { ALL, CONDITIONAL, START_STOP, TRANSITIONAL, STATE_BASED, PORT };

    // A part of the sample memory, which is written round and round.
    struct SEGMENT {
        unsigned count = 0;
        // The word to be written next.
        unsigned next = 0;
        std::optional<unsigned> trigger;
    };
    // How a segment is told to a reader.
    struct RECORD {
        bool is_wrapped;
        unsigned trigger;
        unsigned last;
        // Samples that are left out, and the word of the next one.
        unsigned skipped;
        unsigned first;
    };

    bool read_inputs(const KEP_IMAGE_SECTION& section);
    bool read_trigger_in(const KEP_IMAGE_SECTION& section);
    bool read_conditions(const KEP_IMAGE_SECTION& section);
    void load_storage_qualifier(const DOSK_BITS& configuration, std::size_t position);

    void play_cycle();
    unsigned get_step() const;
    bool get_trigger_in(std::int64_t cycle) const;
    bool is_trigger_in_met() const;
    unsigned find_enabled_level(unsigned first) const;
    ACTIONS follow_levels();
    bool is_stored(const MOMENT& moment, const ACTIONS& actions);
    bool has_transition() const;
    void store();
    void trigger(const ACTIONS& actions);
    void end_segment();

    unsigned get_sample_count() const { return m_is_begun ? m_segments[m_segment].count : 0; }
    bool is_unfinished(unsigned segment) const;
    bool is_read_as_wrapped() const;
    unsigned get_last_segment() const;
    RECORD get_record(unsigned segment) const;
    // Place of the trigger among the samples.
    unsigned get_trigger_index(const SEGMENT& segment) const;
    // Writes the samples of a segment in the order of time.
    void copy_samples(unsigned segment, const RECORD& record, std::uint32_t* words) const;
    void append_word(DOSK_BITS& stream, std::uint32_t word, unsigned word_width) const;

    // What the design has.
    const DOSK_LAYOUT& m_layout;
    std::shared_ptr<DOSK_CLOCK> m_clock;
    unsigned m_instance = 0;
    std::shared_ptr<const DOSK_SIGNALS> m_signals;
    std::vector<unsigned> m_trigger_wires;
    std::vector<unsigned> m_storage_wires;
    std::vector<DOSK_CONDITION> m_levels;
    std::optional<DOSK_PROGRAM> m_program;
    STORAGE m_storage = STORAGE::ALL;
    unsigned m_storage_port = 0;
    std::vector<DOSK_CONDITION> m_storage_conditions;
    std::optional<unsigned> m_trigger_in_wire;
    std::optional<unsigned> m_trigger_in_instance;

    // What was loaded.
    DOSK_SETUP m_setup;
    std::vector<std::uint64_t> m_transitional_wires;
    bool m_is_storage_disabled = false;

    // The capture.
    std::int64_t m_cycle = 0;
    bool m_is_complete = false;
    bool m_is_open = false; // for levels and program
    DOSK_RESOURCES m_resources;
    unsigned m_level = 0;
    bool m_is_storing = false;
    std::int64_t m_latest_stored = 0;

    // In the lower bits the recorded cycle, in the highest whether the cycle before was left out.
    std::vector<std::uint32_t> m_memory;
    std::vector<SEGMENT> m_segments = std::vector<SEGMENT>(1);
    unsigned m_segment = 0;
    bool m_is_begun = false;       // the segment has a sample of its own
    bool m_is_overwriting = false; // all segments were filled, and the oldest ones are written again
    bool m_has_trigger_out = false;
    bool m_is_segment_trigger = false;
    std::optional<unsigned> m_missing; // samples after the trigger, when it came
};
