#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <vector>

/// What the analyzers of a device share: the count of cycles, and where they trigger one another. Each plays
/// its capture by itself.
class DOSK_CLOCK {
public:
    /// Where a capture begins that is started now: behind all that were played.
    std::int64_t get_now() const {
        const std::lock_guard guard(m_mutex);
        return m_now;
    }

    /// How far an instance's capture has been played, and whether it goes on.
    void report(unsigned instance, std::int64_t end, bool is_running) {
        const std::lock_guard guard(m_mutex);
        m_instances[instance].end = end;
        m_instances[instance].is_running = is_running;
        m_now = std::max(m_now, end);
    }
    /// The cycle that a running instance plays next.
    std::optional<std::int64_t> get_end(unsigned instance) const {
        const std::lock_guard guard(m_mutex);
        auto found = m_instances.find(instance);
        if (found == m_instances.end() || !found->second.is_running) return std::nullopt;
        return found->second.end;
    }

    /// An instance's trigger out is active for one cycle.
    void add_trigger_out(unsigned instance, std::int64_t cycle) {
        const std::lock_guard guard(m_mutex);
        m_instances[instance].triggers.push_back(cycle);
    }
    void set_active_low(unsigned instance, bool is_active_low) {
        const std::lock_guard guard(m_mutex);
        m_instances[instance].is_active_low = is_active_low;
    }
    bool get_trigger_out(unsigned instance, std::int64_t cycle) const {
        const std::lock_guard guard(m_mutex);
        auto found = m_instances.find(instance);
        if (found == m_instances.end()) return false;
        const INSTANCE& source = found->second;
        return std::ranges::binary_search(source.triggers, cycle) != source.is_active_low;
    }

private:
    struct INSTANCE {
        std::int64_t end = 0;
        bool is_running = false;
        bool is_active_low = false;
        std::vector<std::int64_t> triggers; // rising
    };

    mutable std::mutex m_mutex;
    std::int64_t m_now = 0;
    std::map<unsigned, INSTANCE> m_instances;
};
