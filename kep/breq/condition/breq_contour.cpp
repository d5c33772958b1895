/*
 * Describes the outline of a drawn tree by one top and bottom per depth, so that two trees can be
 * moved together until they nearly touch at some shared depth.
 */
#include "condition/breq_contour.h"

#include <algorithm>

void BREQ_CONTOUR::merge(const BREQ_CONTOUR& other) {
    for (std::size_t i = 0; i < other.m_levels.size(); ++i) {
        const LEVEL& level = other.m_levels[i];
        if (i == m_levels.size())
            m_levels.push_back(level);
        else
            m_levels[i] = {std::min(m_levels[i].top, level.top), std::max(m_levels[i].bottom, level.bottom)};
    }
}

void BREQ_CONTOUR::set_shifted(const BREQ_CONTOUR& other) {
    m_levels.resize(1);
    m_levels.insert(m_levels.end(), other.m_levels.begin(), other.m_levels.end());
}

void BREQ_CONTOUR::offset(int delta) {
    for (LEVEL& level : m_levels)
        level = {level.top + delta, level.bottom + delta};
}

int BREQ_CONTOUR::required_separation(const BREQ_CONTOUR& upper, const BREQ_CONTOUR& lower) {
    constexpr int GAP = 10;
    int separation = 0;
    // Depths that just one tree reaches cannot collide. An upper bottom of 30 and a lower top of 5
    // ask for 35.
    for (std::size_t i = 0; i < std::min(upper.m_levels.size(), lower.m_levels.size()); ++i)
        separation = std::max(separation, upper.m_levels[i].bottom - lower.m_levels[i].top + GAP);
    return separation;
}
