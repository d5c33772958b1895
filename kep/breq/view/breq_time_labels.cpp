/*
 * Turns samples and time bars into label texts: a sample is first split into a distance and a part
 * number, then both are formatted. The samples and bars are held by reference and must outlive
 * this object, while the units are a copy.
 */
#include "view/breq_time_labels.h"

#include <algorithm>
#include <QFontMetrics>

BREQ_TIME_LABELS::BREQ_TIME_LABELS(const BREQ_SAMPLES& samples, const BREQ_TIME_BARS& bars,
                                   const BREQ_TIME_UNITS& units, BREQ_PART_KIND parts, int segment_size)
    : m_samples(samples)
    , m_bars(bars)
    , m_units(units)
    , m_parts(parts)
    , m_segment_size(segment_size) {}

int BREQ_TIME_LABELS::get_trigger() const {
    // Without a trigger the position is -1, and samples then count from the capture's begin.
    return std::max(m_samples.get_trigger_position(), 0);
}

BREQ_POSITION BREQ_TIME_LABELS::get_position(int sample) const {
    if (m_parts == BREQ_PARTS_SEGMENTS) return m_samples.get_segment_position(sample, m_segment_size);
    return {sample - get_trigger(), m_parts == BREQ_PARTS_BREAKS ? m_samples.count_breaks(sample) : 0};
}

BREQ_TIME_LABELS::TEXTS BREQ_TIME_LABELS::get_texts(const BREQ_POSITION& position, bool is_distance) const {
    // The part is a count of segments or breaks, so it is formatted as a number even when times
    // are shown.
    return {m_units.format(position.sample, is_distance),
            m_parts == BREQ_PARTS_NONE ? QString() : m_units.format(position.part, is_distance, true)};
}

BREQ_TIME_LABELS::TEXTS BREQ_TIME_LABELS::get_sample_texts(int sample) const {
    return get_texts(get_position(sample), false);
}

BREQ_TIME_LABELS::TEXTS BREQ_TIME_LABELS::get_bar_texts(int bar) const {
    if (bar == 0) return get_sample_texts(m_bars.get_master());
    // Both numbers are subtracted separately. Bars equally far from the triggers of segments 1 and
    // 3 are 0 samples and 2 segments apart.
    const BREQ_POSITION master = get_position(m_bars.get_master());
    const BREQ_POSITION position = get_position(m_bars.get_samples()[bar]);
    return get_texts({position.sample - master.sample, position.part - master.part}, true);
}

int BREQ_TIME_LABELS::get_step(const BREQ_TIME_AXIS& axis, const QFontMetrics& metrics) const {
    // Measures the text for the end of the range in sight, with an M added as spare room.
    return axis.get_label_step(metrics.boundingRect(m_units.format(axis.get_end(), false) + 'M').width());
}
