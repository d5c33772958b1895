#pragma once

#include "view/breq_bit_row.h"

#include <map>
#include <mvr_data_held_log.h>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A signal's wire among those that a log has samples of, or none.
struct BREQ_WIRE {
    int index = -1;
    bool is_inverted = false;
};
// The members of a bus; the first one stands first in its value.
using BREQ_WIRES = std::span<const BREQ_WIRE>;

// Where a sample stands in a capture: its distance to the trigger, that of its segment where there are
// segments, and the segments or breaks before it.
struct BREQ_POSITION {
    int sample = 0;
    int part = 0;
};

// The samples of the log that the view shows, as painting and searching want them: many at a time. It knows
// the log and numbers of wires only.
class BREQ_SAMPLES {
public:
    // Looks at a log, or at none, and keeps it readable. Reads its marks only when it has other samples than
    // before; the first look at a log from a file takes a moment.
    void set_log(MVR_DATA_LOG* log);
    MVR_DATA_LOG* get_log() const { return m_log.get(); }

    // 0 without samples that may be shown.
    int get_depth() const { return m_depth; }
    bool is_connected(const BREQ_WIRE& wire) const;
    bool are_connected(BREQ_WIRES wires) const; // false for none

    // ---- Marks

    bool is_valid(int sample) const { return m_valid.get(sample); }
    const BREQ_BIT_ROW& get_valid() const { return m_valid; }
    // Samples where nothing goes on from the one before: one of the two is not valid.
    const BREQ_BIT_ROW& get_cuts() const { return m_cuts; }
    const BREQ_BIT_ROW& get_triggers() const { return m_triggers; }
    const BREQ_BIT_ROW& get_breaks() const { return m_breaks; }
    // -1 when no sample is the trigger.
    int get_trigger_position() const { return m_trigger_position; }
    // Whether a sample's number tells its time.
    bool has_times() const { return m_has_times; }
    // Breaks up to the sample.
    int count_breaks(int sample) const;
    // Distance to the trigger of the sample's segment, or to the segment's begin when it has none. The
    // capture's end belongs to the last segment.
    BREQ_POSITION get_segment_position(int sample, int segment_size) const;

    // ---- Levels and values

    // The valid samples at which the wire has that level.
    BREQ_BIT_ROW read(const BREQ_WIRE& wire, bool level, int first, int end) const;
    // Where the value of a bus differs from that of the sample before, both being valid. Made at the first
    // call for these wires and kept; the reference holds until the next call.
    const BREQ_BIT_ROW& get_edges(BREQ_WIRES wires) const;
    // A digit, 0 or 1, for each wire, at each of the samples.
    std::vector<std::string> read_values(BREQ_WIRES wires, std::span<const int> samples) const;

    // ---- Searches

    // The nearest sample behind that one, or before it, where a wire changes or valid samples end. Without
    // one it is the capture's end or begin.
    int find_next_change(BREQ_WIRES wires, int sample) const;
    int find_previous_change(BREQ_WIRES wires, int sample) const;
    // The first valid sample from that one on, in either direction, whose value has these digits; X stands
    // for both. -1 when there is none.
    int find_value(BREQ_WIRES wires, std::string_view digits, int sample, bool forward) const;

private:
    void read(int wire, BREQ_BIT_ROW* row) const;
    BREQ_BIT_ROW read_changes(BREQ_WIRES wires, int first, int end) const;
    int find_change(BREQ_WIRES wires, int first, int end, bool forward) const; // -1 when there is none

    MVR_DATA_HELD_LOG m_log;
    unsigned m_acquisition = 0;
    int m_depth = 0;
    int m_trigger_position = -1;
    bool m_has_times = true;
    BREQ_BIT_ROW m_valid;
    BREQ_BIT_ROW m_cuts;
    BREQ_BIT_ROW m_gaps; // first samples that are not valid
    BREQ_BIT_ROW m_triggers;
    BREQ_BIT_ROW m_breaks;
    std::vector<int> m_break_samples;
    mutable std::map<std::vector<int>, BREQ_BIT_ROW> m_edges; // by the indexes of the wires
};

struct BREQ_VALUE_RANGE {
    unsigned lowest = 0;
    unsigned highest = 0;
};
// The lowest and the highest number among the valid samples of a range; false when there are none. All rows
// are of one range, the first is the most significant, and there are at most 32.
bool breq_get_value_range(std::span<const BREQ_BIT_ROW> rows, const BREQ_BIT_ROW& valid, int first, int end,
                          BREQ_VALUE_RANGE* range);
