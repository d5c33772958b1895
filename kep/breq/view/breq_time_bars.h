#pragma once

#include <vector>

// The time bars of a waveform view: samples of the capture that are marked. The first one is the master, to
// which the others are measured; the rest keep the order in which they came.
class BREQ_TIME_BARS {
public:
    static constexpr int MAXIMUM = 100;

    const std::vector<int>& get_samples() const { return m_samples; }
    int get_count() const { return static_cast<int>(m_samples.size()); }
    bool is_empty() const { return m_samples.empty(); }
    // The master's sample; -1 without time bars.
    int get_master() const { return m_samples.empty() ? -1 : m_samples.front(); }

    // Takes the first bars of a stored list, without those that lie outside a capture of that depth.
    void restore(const std::vector<int>& samples, int depth);
    void clear() { m_samples.clear(); }

    // The first bar at the sample; -1 when there is none.
    int find(int sample) const;
    // The bar that somebody means who points at a sample and somewhere from `low` to `high`.
    int find_near(int sample, int low, int high) const;

    // False when a bar is there already, or when there are too many.
    bool add(int sample);
    void remove(int bar);
    void set_master(int sample) { m_samples.front() = sample; }

    // Makes the sample the master's. The old master stays as another bar, when there is room for it.
    void insert_master(int sample);
    // Adds a bar at the sample, when there is none, and lets it change places with the master.
    void mark_as_master(int sample);
    // Moves the master onto the sample; a bar that was there goes.
    void move_master(int sample);

    // Moves one bar, or all of them by the same distance.
    void drag(int bar, int sample, bool all);
    // Ends that: a bar other than the master goes when it lies on another one, and when all were moved so do
    // those that left the capture. False when nothing went.
    bool drop(int bar, bool all, int depth);

private:
    std::vector<int> m_samples;
};
