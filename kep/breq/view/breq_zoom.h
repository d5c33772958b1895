#pragma once

#include "value/breq_number.h"

// How much of a capture the waveform column shows. At level 1 it has room for 131072 samples, at level 2 for
// half of them, and so on; the offset takes off what a capture has less than that, so that all of it can be
// shown. Both are fractions of whole numbers, as the session keeps them.
class BREQ_ZOOM {
public:
    const BREQ_DOUBLE& get_level() const { return m_level; }
    const BREQ_DOUBLE& get_offset() const { return m_offset; }
    int get_depth() const { return m_depth; } // of the capture that it was made for
    // What a session kept; older ones have no depth, but their zoom was only made in whole steps. Fractions
    // that don't make sense for a capture of that depth count as level 1.
    void restore(const BREQ_DOUBLE& level, const BREQ_DOUBLE& offset, int depth, int stored_depth = -1);

    // Samples that are shown, never more than there are; 0 for an empty capture.
    int get_visible_samples(int depth) const;
    // Everything, or the first 131072 samples.
    void fit(int depth);
    // So many samples, which may be any part of the capture.
    void show(int count, int depth);
    // After a change of the depth: everything is shown again if it was, else as many samples as before.
    // False when the depth is the same.
    bool adapt(int depth);
    // False when a single sample, or everything, is shown already.
    bool zoom_in(int depth);
    bool zoom_out(int depth);

private:
    // Shows everything when there is room for more.
    void limit(int depth);

    BREQ_DOUBLE m_level{1, 1, 1};
    BREQ_DOUBLE m_offset{0, 1, 0};
    int m_depth = 0;
};
