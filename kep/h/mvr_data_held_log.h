#pragma once

#include "mvr_data_log.h"

// A log, or none, that stays readable for its holder, with all that it belongs to, even when somebody removes
// it from the session meanwhile.
class MVR_DATA_HELD_LOG {
public:
    explicit MVR_DATA_HELD_LOG(MVR_DATA_LOG* log = nullptr) { set(log); }
    ~MVR_DATA_HELD_LOG() { set(nullptr); }
    MVR_DATA_HELD_LOG(const MVR_DATA_HELD_LOG&) = delete;
    MVR_DATA_HELD_LOG& operator=(const MVR_DATA_HELD_LOG&) = delete;

    void set(MVR_DATA_LOG* log) {
        if (log) log->hold();
        if (m_log) m_log->release();
        m_log = log;
    }
    MVR_DATA_LOG* get() const { return m_log; }
    MVR_DATA_LOG* operator->() const { return m_log; }
    bool is_gone() const { return m_log && m_log->is_gone(); }

private:
    MVR_DATA_LOG* m_log = nullptr;
};
