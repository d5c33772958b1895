#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <vector>

// What the analyzers of a device share: the time, and where they trigger one another. Each plays its capture
// by itself, and counts the cycles of its own clock. The signals of all cover the same time, so a cycle of
// one is found among those of another by the part of the signals that lies before it.
class DOSK_CLOCK {
public:
    // Before all else: how many cycles the signals of an instance have.
    void add_instance(unsigned instance, std::int64_t cycle_count) {
        const std::lock_guard guard(m_mutex);
        m_instances[instance].cycle_count = cycle_count;
    }

    // Starts a capture of an instance behind all that others have played or are playing, and gives its first
    // cycle.
    std::int64_t start(unsigned instance) {
        const std::lock_guard guard(m_mutex);
        INSTANCE& started = m_instances.at(instance);
        std::int64_t now = 0;
        for (const auto& [number, other] : m_instances) // rounded up
            now = std::max(now, -convert(-other.planned_end, other.cycle_count, started.cycle_count));
        started.end = started.planned_end = now;
        started.is_running = true;
        return now;
    }
    // Before an instance plays on from a cycle: how far it may do so. One that waits for a source goes no
    // further than that has been played, while it runs.
    std::int64_t plan(unsigned instance, std::int64_t cycle, std::int64_t end,
                      std::optional<unsigned> awaited_source) {
        const std::lock_guard guard(m_mutex);
        INSTANCE& player = m_instances.at(instance);
        const auto source = awaited_source ? m_instances.find(*awaited_source) : m_instances.end();
        if (source != m_instances.end() && source->second.is_running)
            end = std::min(end, convert(source->second.end, source->second.cycle_count, player.cycle_count));
        return player.planned_end = std::max(cycle, end);
    }
    // How far an instance's capture has been played, and whether it goes on.
    void report(unsigned instance, std::int64_t end, bool is_running) {
        const std::lock_guard guard(m_mutex);
        INSTANCE& player = m_instances.at(instance);
        player.end = player.planned_end = end;
        player.is_running = is_running;
    }

    // An instance's trigger out is active for one cycle.
    void add_trigger_out(unsigned instance, std::int64_t cycle) {
        const std::lock_guard guard(m_mutex);
        m_instances.at(instance).triggers.push_back(cycle);
    }
    void set_active_low(unsigned instance, bool is_active_low) {
        const std::lock_guard guard(m_mutex);
        m_instances.at(instance).is_active_low = is_active_low;
    }
    // What a listener sees of it in one of its own cycles.
    bool get_trigger_out(unsigned source, unsigned listener, std::int64_t cycle) const {
        const std::lock_guard guard(m_mutex);
        const auto found = m_instances.find(source);
        if (found == m_instances.end()) return false;
        const auto& [cycle_count, end, planned_end, is_running, is_active_low, triggers] = found->second;
        const std::int64_t own_count = m_instances.at(listener).cycle_count;
        const auto next = std::ranges::lower_bound(triggers, convert(cycle, own_count, cycle_count));
        const bool is_active = next != triggers.end() && convert(*next, cycle_count, own_count) <= cycle;
        return is_active != is_active_low;
    }

private:
    struct INSTANCE {
        std::int64_t cycle_count = 1;
        std::int64_t end = 0;         // of what has been played
        std::int64_t planned_end = 0; // of what is being played
        bool is_running = false;
        bool is_active_low = false;
        std::vector<std::int64_t> triggers; // rising
    };

    // The cycle of a clock in which a cycle of another one begins.
    static std::int64_t convert(std::int64_t cycle, std::int64_t from_count, std::int64_t to_count) {
        const std::int64_t rest = (cycle % from_count + from_count) % from_count;
        return (cycle - rest) / from_count * to_count + rest * to_count / from_count;
    }

    mutable std::mutex m_mutex;
    std::map<unsigned, INSTANCE> m_instances;
};
