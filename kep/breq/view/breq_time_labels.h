#pragma once

#include "view/breq_samples.h"
#include "view/breq_time_axis.h"
#include "view/breq_time_bars.h"
#include "view/breq_time_units.h"

class QFontMetrics;

// What the upper of the two number rows below the ruler tells.
enum BREQ_PART_KIND { BREQ_PARTS_NONE, BREQ_PARTS_SEGMENTS, BREQ_PARTS_BREAKS };

// The texts that tell where samples and time bars stand.
class BREQ_TIME_LABELS {
public:
    struct TEXTS {
        QString sample;
        QString part; // segment or breaks before; empty where there are none
    };

    BREQ_TIME_LABELS(const BREQ_SAMPLES& samples, const BREQ_TIME_BARS& bars, const BREQ_TIME_UNITS& units,
                     BREQ_PART_KIND parts, int segment_size);

    const BREQ_TIME_BARS& get_bars() const { return m_bars; }
    const BREQ_TIME_UNITS& get_units() const { return m_units; }
    BREQ_PART_KIND get_parts() const { return m_parts; }
    QString get_part_name() const { return m_parts == BREQ_PARTS_BREAKS ? "Gap" : "Segment"; }
    int get_segment_size() const { return m_segment_size; }
    // The sample that counts as 0.
    int get_trigger() const;

    BREQ_POSITION get_position(int sample) const;
    TEXTS get_sample_texts(int sample) const;
    // The master's position, or the distance of another bar to it.
    TEXTS get_bar_texts(int bar) const;

    // Samples between two labels of the ruler, in that font; 0 when there is nothing to show.
    int get_step(const BREQ_TIME_AXIS& axis, const QFontMetrics& metrics) const;

private:
    TEXTS get_texts(const BREQ_POSITION& position, bool is_distance) const;

    const BREQ_SAMPLES& m_samples;
    const BREQ_TIME_BARS& m_bars;
    BREQ_TIME_UNITS m_units;
    BREQ_PART_KIND m_parts;
    int m_segment_size;
};
