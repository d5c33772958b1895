/*
 * Keeps marked samples in a list whose front is the master, so changing the master means writing
 * or swapping the front. add() keeps out duplicates and more than MAXIMUM bars. A drag may break
 * the first rule and leave the capture; drop() has to follow it to clear that up. Numbers of bars
 * are places in the list and shift when a bar before them goes.
 */
#include "view/breq_time_bars.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

void BREQ_TIME_BARS::restore(const std::vector<int>& samples, int depth) {
    m_samples = samples;
    // Cut before the filter, so bars behind the first MAXIMUM don't move up for dropped ones. A
    // bar at the depth itself, the capture's end, stays.
    if (get_count() > MAXIMUM) m_samples.resize(MAXIMUM);
    std::erase_if(m_samples, [depth](int sample) { return sample < 0 || sample > depth; });
}

int BREQ_TIME_BARS::find(int sample) const {
    const auto bar = std::ranges::find(m_samples, sample);
    return bar == m_samples.end() ? -1 : static_cast<int>(bar - m_samples.begin());
}

int BREQ_TIME_BARS::find_near(int sample, int low, int high) const {
    const int bar = find(sample);
    // Where a sample is wider than the reach, only the bar at the sample itself is meant.
    if (bar >= 0 || sample < 0 || sample == low || sample == high) return bar;
    int nearest = -1;
    for (int i = 0; i < get_count(); ++i) {
        if (m_samples[i] < low || m_samples[i] > high) continue;
        // Of two bars equally far away, the one earlier in the list wins.
        if (nearest < 0 || std::abs(m_samples[i] - sample) < std::abs(m_samples[nearest] - sample))
            nearest = i;
    }
    return nearest;
}

bool BREQ_TIME_BARS::add(int sample) {
    if (find(sample) >= 0 || get_count() >= MAXIMUM) return false;
    m_samples.push_back(sample);
    return true;
}

void BREQ_TIME_BARS::remove(int bar) {
    if (bar >= 0 && bar < get_count()) m_samples.erase(m_samples.begin() + bar);
}

void BREQ_TIME_BARS::insert_master(int sample) {
    if (is_empty()) {
        add(sample);
    } else if (get_master() != sample) {
        // Removing a bar at the sample first avoids a duplicate and makes room for the old master:
        // 10, 20, 30 with 20 inserted becomes 20, 30, 10.
        remove(find(sample));
        const int old_master = get_master();
        set_master(sample);
        add(old_master);
    }
}

void BREQ_TIME_BARS::mark_as_master(int sample) {
    add(sample);
    // Nothing is found when the list was full and had no bar there; then the master stays.
    // Otherwise the two swap places: 10, 20, 30 with 30 marked becomes 30, 20, 10.
    const int bar = find(sample);
    if (bar > 0) std::swap(m_samples.front(), m_samples[bar]);
}

void BREQ_TIME_BARS::move_master(int sample) {
    if (is_empty() || get_master() == sample) return;
    // This can't hit the master, whose sample was just found to differ, so the front stays in
    // place.
    remove(find(sample));
    set_master(sample);
}

void BREQ_TIME_BARS::drag(int bar, int sample, bool all) {
    // Taken before the loop, which changes this bar too. The bar must exist.
    const int distance = sample - m_samples[bar];
    if (all)
        for (int& other : m_samples)
            other += distance;
    else
        m_samples[bar] = sample;
}

bool BREQ_TIME_BARS::drop(int bar, bool all, int depth) {
    const int count = get_count();
    // The master stays even when it lies on another bar. Bars moved together keep their distances,
    // so only leaving the capture can cost them their place; if the master goes that way, the next
    // bar left becomes the master.
    if (bar > 0 && std::ranges::count(m_samples, m_samples[bar]) > 1) {
        remove(bar);
        bar = -1;
    }
    if (all) std::erase_if(m_samples, [depth](int sample) { return sample < 0 || sample > depth; });
    return get_count() != count;
}
