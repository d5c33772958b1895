#pragma once

#include <vector>

// Samples that begin at the same x.
struct BREQ_AXIS_COLUMN {
    int x;
    int first; // ends where the next column begins
};

// Where the samples of a range lie on the screen or on paper.
class BREQ_TIME_AXIS {
public:
    // `count` samples from `first` on, the first of them at x; `depth` is the whole capture's.
    BREQ_TIME_AXIS(int depth, int first, int count, int x, double pixels_per_sample);
    BREQ_TIME_AXIS() = default;

    int get_depth() const { return m_depth; }
    int get_first() const { return m_first; }
    int get_end() const { return m_end; } // behind the last sample in sight
    int get_count() const { return m_end - m_first; }
    double get_pixels_per_sample() const { return m_scale; } // 0 when there is nothing to show

    // Where a sample begins; it may lie out of sight.
    int get_x(int sample) const;
    // The same for painting a sample in sight and the end of the last one: only the first begins at the left
    // edge.
    int get_painted_x(int sample) const;
    // The sample at x, up to the capture's depth; -1 when there is nothing to show.
    int get_sample_at(int x) const;
    // The same, or the next one when that begins nearer to x.
    int get_nearest_sample_at(int x) const;

    // What painting goes through: the samples in sight by the pixel that they begin at, and the end of the
    // last one. So many samples cost no more than there are pixels.
    std::vector<BREQ_AXIS_COLUMN> get_columns() const;

    // A power of two of samples that leaves room for labels of that width; 0 when there is nothing to show.
    int get_label_step(int label_width) const;

private:
    int m_depth = 0;
    int m_first = 0;
    int m_end = 0;
    int m_x = 0;
    double m_scale = 0;
};
