#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <utility>
#include <vector>

// What the analyzers of a device share: the time, and where they trigger one another. Each plays its capture
// by itself, and counts the cycles of its own clock. The signals of all cover the same time, so a cycle of
// one is found among those of another by its time, or else by the part of the signals that lies before it.
class DOSK_CLOCK {
public:
    // Before all else: how many cycles the signals of an instance have, when each ends, if that is known, and
    // how many its trigger out takes.
    void add_instance(unsigned instance, std::int64_t cycle_count, std::vector<std::uint64_t> ends,
                      unsigned trigger_out_delay) {
        const std::lock_guard guard(m_mutex);
        m_instances[instance].cycle_count = cycle_count;
        m_instances[instance].ends = std::move(ends);
        m_instances[instance].trigger_out_delay = trigger_out_delay;
    }

    // Starts a capture of an instance behind all that others have played or are playing, and gives its first
    // cycle. It may have begun before, as with a clock that pauses; what triggered until now doesn't count.
    std::int64_t start(unsigned instance) {
        const std::lock_guard guard(m_mutex);
        INSTANCE& started = m_instances.at(instance);
        std::int64_t now = 0;
        for (const auto& [number, other] : m_instances) {
            now = std::max(now, convert(other.planned_end, other, started));
            started.first_triggers[number] = other.planned_end;
        }
        started.end = started.planned_end = now;
        started.is_running = true;
        return now;
    }
    // Before an instance plays on from a cycle: how far it may do so. One that waits for a source goes no
    // further than that one's trigger out is known, while it runs. As that comes late, two may wait for each
    // other.
    std::int64_t plan(unsigned instance, std::int64_t cycle, std::int64_t end,
                      std::optional<unsigned> awaited_source) {
        const std::lock_guard guard(m_mutex);
        INSTANCE& player = m_instances.at(instance);
        const auto source = awaited_source ? m_instances.find(*awaited_source) : m_instances.end();
        if (source != m_instances.end() && source->second.is_running)
            end = std::min(
                end, convert(source->second.end + source->second.trigger_out_delay, source->second, player));
        return player.planned_end = std::max(cycle, end);
    }
    // How far an instance's capture has been played, and whether it goes on.
    void report(unsigned instance, std::int64_t end, bool is_running) {
        const std::lock_guard guard(m_mutex);
        INSTANCE& player = m_instances.at(instance);
        player.end = player.planned_end = end;
        player.is_running = is_running;
    }

    // An instance triggers, and its trigger out is active for one cycle.
    void add_trigger(unsigned instance, std::int64_t cycle) {
        const std::lock_guard guard(m_mutex);
        INSTANCE& source = m_instances.at(instance);
        source.triggers.push_back(cycle + source.trigger_out_delay);
    }
    void set_active_low(unsigned instance, bool is_active_low) {
        const std::lock_guard guard(m_mutex);
        m_instances.at(instance).is_active_low = is_active_low;
    }
    // What a listener sees of it in one of its own cycles.
    bool get_trigger_out(unsigned source, unsigned listener, std::int64_t cycle) {
        const std::lock_guard guard(m_mutex);
        const auto found = m_instances.find(source);
        if (found == m_instances.end()) return false;
        const INSTANCE& other = found->second;
        INSTANCE& own = m_instances.at(listener);
        const auto next = std::ranges::lower_bound(
            other.triggers, std::max(convert(cycle, own, other), own.first_triggers[source]));
        const bool is_active = next != other.triggers.end() && convert(*next, other, own) <= cycle;
        return is_active != other.is_active_low;
    }

private:
    struct INSTANCE {
        std::int64_t cycle_count = 1;
        // Of the cycles; none when all are equal.
        std::vector<std::uint64_t> ends;
        unsigned trigger_out_delay = 0;
        std::int64_t end = 0;         // of what has been played
        std::int64_t planned_end = 0; // of what is being played
        bool is_running = false;
        bool is_active_low = false;
        std::vector<std::int64_t> triggers;              // rising
        std::map<unsigned, std::int64_t> first_triggers; // cycles of each source from which they count
    };

    // The cycle of a clock in which a cycle of another one begins.
    static std::int64_t convert(std::int64_t cycle, const INSTANCE& from, const INSTANCE& to) {
        --cycle; // its end
        const std::int64_t rest = (cycle % from.cycle_count + from.cycle_count) % from.cycle_count;
        const std::int64_t part =
            from.ends.empty() || to.ends.empty()
                ? (rest + 1) * to.cycle_count / from.cycle_count
                : std::ranges::upper_bound(to.ends, from.ends[static_cast<std::size_t>(rest)]) -
                      to.ends.begin();
        return (cycle - rest) / from.cycle_count * to.cycle_count + part;
    }

    std::mutex m_mutex;
    std::map<unsigned, INSTANCE> m_instances;
};
