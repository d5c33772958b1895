#pragma once

#include "tad_waits.h"

#include <algorithm>
#include <atomic>
#include <climits>

// Asks an acquisition to stop. What it needs of others, such as the lock of a node, it waits for through
// this.
class TAD_STOP_REQUEST {
public:
    static constexpr unsigned NO_LIMIT = UINT_MAX;

    void post() { m_is_posted = true; }
    void reset() { m_is_posted = false; }
    bool is_posted() const { return m_is_posted; }

    // Calls `attempt(milliseconds)`, which waits that long, until it gives true. False when the time is up,
    // or soon after the request.
    template <class ATTEMPT> bool wait(unsigned timeout_ms, ATTEMPT attempt) const {
        for (unsigned rest = timeout_ms;;) {
            const unsigned step = std::min(rest, TAD_WAITS::stop.load());
            if (attempt(step)) return true;
            rest -= step;
            if (rest == 0 || m_is_posted) return false;
        }
    }

private:
    std::atomic<bool> m_is_posted = false;
};
