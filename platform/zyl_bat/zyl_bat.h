#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <memory>
#include <utility>

// Progress of one flow. Its clock starts with the object; the flow may update it on any thread.
class BAT_STATUS_BOX {
public:
    // 0 to 100.
    int get_percentage() const { return m_percentage; }
    void set_percentage(int percentage) {
        m_percentage = percentage < 0 ? 0 : percentage > 100 ? 100 : percentage;
    }

    // Seconds since the flow started; stands still once it has ended.
    std::int64_t get_current_elapsed_time() const {
        const std::int64_t end = m_end;
        return ((end == RUNNING ? now() : end) - m_start) / 1000;
    }
    void set_ended() {
        std::int64_t running = RUNNING;
        m_end.compare_exchange_strong(running, now());
    }

private:
    static constexpr std::int64_t RUNNING = -1;
    static std::int64_t now() {
        using namespace std::chrono;
        return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
    }

    const std::int64_t m_start = now(); // milliseconds
    std::atomic<std::int64_t> m_end = RUNNING;
    std::atomic<int> m_percentage = 0;
};

// What a flow publishes. Copies share the box, which outlives the flow with them.
class BAT_STATUS_OBJECT {
public:
    BAT_STATUS_OBJECT() = default;
    explicit BAT_STATUS_OBJECT(std::shared_ptr<const BAT_STATUS_BOX> box)
        : m_box(std::move(box)) {}

    // Null when there is none, which counts as 0 percent.
    const BAT_STATUS_BOX* get_status_box() const { return m_box.get(); }

private:
    std::shared_ptr<const BAT_STATUS_BOX> m_box;
};
