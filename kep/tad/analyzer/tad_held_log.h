#pragma once

#include "mvr_data_log.h"

// A log that an acquisition uses. It stays alive, with its trigger, signal set and instance, even when the
// user removes it from the session meanwhile.
class TAD_HELD_LOG {
public:
    explicit TAD_HELD_LOG(MVR_DATA_LOG* log)
        : m_log(log) {
        m_log->hold();
    }
    ~TAD_HELD_LOG() { m_log->release(); }
    TAD_HELD_LOG(const TAD_HELD_LOG&) = delete;
    TAD_HELD_LOG& operator=(const TAD_HELD_LOG&) = delete;

    void set(MVR_DATA_LOG* log) {
        log->hold();
        m_log->release();
        m_log = log;
    }
    MVR_DATA_LOG* get() const { return m_log; }
    MVR_DATA_LOG* operator->() const { return m_log; }

private:
    MVR_DATA_LOG* m_log;
};
