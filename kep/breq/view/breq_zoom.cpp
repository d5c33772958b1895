/*
 * Keeps the zoom as two fractions: ROOM divided by the level is the number of samples there is
 * room for, and the offset is the part of it left unused. Steps double or halve the level and
 * treat the offset the other way round, so the visible share halves or doubles too. limit() then
 * returns to the whole capture when more than that would show. The depth last fitted is kept in
 * m_depth, by which adapt() notices a new capture.
 */
#include "view/breq_zoom.h"

#include <algorithm>
#include <bit>
#include <limits>

namespace {

constexpr int ROOM = 131072;

// Halves an even denominator before it touches the numerator: 1/4 becomes 1/2, then 1/1, then 2/1.
// The numerator is capped first, so doubling cannot overflow.
void double_fraction(BREQ_DOUBLE& fraction) {
    if (fraction.m_denominator % 2 == 0)
        fraction.m_denominator /= 2;
    else
        fraction.m_numerator = std::min(fraction.m_numerator, std::numeric_limits<int>::max() / 2) * 2;
}

void halve_fraction(BREQ_DOUBLE& fraction) {
    if (fraction.m_numerator % 2 == 0)
        fraction.m_numerator /= 2;
    else
        fraction.m_denominator *= 2;
}

bool is_power_of_two(int part) {
    return part > 0 && (part & (part - 1)) == 0;
}

// What zooming makes, and what it can go on with without leaving the range of whole numbers.
bool is_made_by_zooming(const BREQ_DOUBLE& level, const BREQ_DOUBLE& offset) {
    return is_power_of_two(level.m_numerator) && level.m_numerator <= ROOM &&
           is_power_of_two(level.m_denominator) && level.m_denominator <= ROOM &&
           is_power_of_two(offset.m_denominator) && offset.m_denominator <= level.m_numerator &&
           offset.m_numerator >= 0;
}

double get_room(const BREQ_DOUBLE& level) {
    return ROOM / level.get_value();
}

} // namespace

// Values that fail a check leave the default zoom in place.
void BREQ_ZOOM::restore(const BREQ_DOUBLE& level, const BREQ_DOUBLE& offset, int depth, int stored_depth) {
    *this = BREQ_ZOOM();
    if (!is_made_by_zooming(level, offset)) return;
    // The last step out of a large capture may have room for more than there is.
    const double visible = get_room(level) - static_cast<int>(offset.get_value());
    if (visible < 1 || visible >= 2.0 * depth) return;
    m_level.m_numerator = level.m_numerator;
    m_level.m_denominator = level.m_denominator;
    m_offset.m_numerator = offset.m_numerator;
    m_offset.m_denominator = offset.m_denominator;
    // Whole steps keep the offset in proportion to what the capture has less than there is room for.
    const auto missing = static_cast<int>(offset.get_value() * level.get_value());
    // For a depth of 100000 the unused room is 31072 at every level. If the offset gives another
    // number and no depth was stored, the old depth is worked out from it.
    const bool is_same = missing == std::max(ROOM - depth, 0);
    m_depth = stored_depth > 0 ? stored_depth : is_same ? depth : ROOM - missing;
}

int BREQ_ZOOM::get_visible_samples(int depth) const {
    if (depth <= 0) return 0;
    const double visible = get_room(m_level) - static_cast<int>(m_offset.get_value());
    return static_cast<int>(std::clamp(visible, 1.0, static_cast<double>(depth)));
}

void BREQ_ZOOM::fit(int depth) {
    *this = BREQ_ZOOM();
    m_depth = depth;
    limit(depth);
}

void BREQ_ZOOM::show(int count, int depth) {
    count = std::clamp(count, 1, ROOM);
    fit(depth);
    // For 1000 samples, 131072 / 1000 is 131 and the level 128. That has room for 1024, so an
    // offset of 24 leaves exactly 1000.
    m_level.m_numerator = static_cast<int>(std::bit_floor(static_cast<unsigned>(ROOM / count)));
    m_offset.m_numerator = ROOM / m_level.m_numerator - count;
}

void BREQ_ZOOM::limit(int depth) {
    if (depth <= 0 || depth > ROOM || get_room(m_level) - m_offset.get_value() <= depth) return;
    *this = BREQ_ZOOM();
    m_depth = depth;
    m_offset.m_numerator = ROOM - depth;
}

bool BREQ_ZOOM::adapt(int depth) {
    if (depth <= 0 || depth == m_depth) return false;
    // Must be measured before fit() replaces m_depth. If 250 of 1000 samples were visible, a
    // capture of 4000 is zoomed in from 4000 over 2000, 1000 and 500 to 250 again.
    const int visible = get_visible_samples(m_depth);
    const bool was_whole = visible >= std::min(m_depth, ROOM);
    fit(depth);
    while (!was_whole && get_visible_samples(depth) > visible && zoom_in(depth)) {
    }
    return true;
}

bool BREQ_ZOOM::zoom_in(int depth) {
    if (get_visible_samples(depth) <= 1) return false;
    double_fraction(m_level);
    if (m_offset.m_numerator != 0) halve_fraction(m_offset);
    limit(depth);
    return true;
}

bool BREQ_ZOOM::zoom_out(int depth) {
    if (get_visible_samples(depth) == depth) return false;
    halve_fraction(m_level);
    if (m_offset.m_numerator != 0) double_fraction(m_offset);
    limit(depth);
    return true;
}
