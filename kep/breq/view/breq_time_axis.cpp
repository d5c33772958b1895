/*
 * Converts between sample numbers and x by one linear scale, and groups samples by pixel for
 * painting. The constructor forces the range into the capture and sets the scale to 0 when the
 * range is empty; whatever divides by the scale tests for that first. Columns are built from the
 * painted positions, so they agree with what get_painted_x() tells for a single sample.
 */
#include "view/breq_time_axis.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace {

// Samples far out of sight may lie further away than a whole number can tell.
int truncate(double value) {
    constexpr double LIMIT = 1 << 30;
    // Clamped before the cast, since casting a double that an int can't hold is undefined.
    return static_cast<int>(std::clamp(value, -LIMIT, LIMIT));
}

} // namespace

BREQ_TIME_AXIS::BREQ_TIME_AXIS(int depth, int first, int count, int x, double pixels_per_sample)
    : m_depth(std::max(depth, 0))
    , m_first(std::clamp(first, 0, m_depth))
    , m_end(m_first + std::clamp(count, 0, m_depth - m_first))
    , m_x(x)
    , m_scale(get_count() > 0 ? std::max(pixels_per_sample, 0.0) : 0) {}

int BREQ_TIME_AXIS::get_x(int sample) const {
    return truncate(m_scale * (static_cast<double>(sample) - m_first) + m_x);
}

int BREQ_TIME_AXIS::get_painted_x(int sample) const {
    // Keeps the left edge for the first sample alone, even where several samples share a pixel.
    return sample <= m_first ? m_x : std::max(get_x(sample), m_x + 1);
}

int BREQ_TIME_AXIS::get_sample_at(int x) const {
    if (m_scale <= 0) return -1;
    // The added 1 makes up for get_x() dropping fractions: at 2.5 pixels per sample, sample 1
    // begins at pixel 2, and (2 + 1) / 2.5 gives 1 where 2 / 2.5 would give 0.
    return std::clamp(truncate((x - m_x + 1) / m_scale) + m_first, 0, m_depth);
}

int BREQ_TIME_AXIS::get_nearest_sample_at(int x) const {
    const int sample = get_sample_at(x);
    return sample >= 0 && sample < m_depth && x > m_scale / 2 + get_x(sample) ? sample + 1 : sample;
}

std::vector<BREQ_AXIS_COLUMN> BREQ_TIME_AXIS::get_columns() const {
    std::vector<BREQ_AXIS_COLUMN> columns;
    if (m_scale <= 0) return columns;
    for (int sample = m_first; sample < m_end;) {
        const int x = get_painted_x(sample);
        columns.push_back({x, sample});
        // The estimate can be one off, as x is rounded.
        int next = std::clamp(truncate((x + 1 - m_x) / m_scale) + m_first, sample + 1, m_end);
        // These loops settle on the first sample painted right of x. At 0.25 pixels per sample
        // from 0 on, the estimate for sample 0 is 4 and goes back to 1, as samples 1 to 7 are all
        // painted at pixel 1. The lower bound of sample + 1 makes sure that the outer loop moves
        // on.
        while (next - 1 > sample && get_painted_x(next - 1) > x)
            --next;
        while (next < m_end && get_painted_x(next) <= x)
            ++next;
        sample = next;
    }
    columns.push_back({get_painted_x(m_end), m_end});
    return columns;
}

int BREQ_TIME_AXIS::get_label_step(int label_width) const {
    if (m_scale <= 0) return 0;
    // Half a width is left as a gap: a label of 40 pixels at 0.5 pixels per sample needs 60 / 0.5
    // = 120 samples, so the step is 128. The limit in truncate() is a power of two itself, so the
    // result still fits an int.
    const unsigned samples = truncate(std::ceil(static_cast<int>(label_width * 1.5) / m_scale));
    return static_cast<int>(std::bit_ceil(samples));
}
