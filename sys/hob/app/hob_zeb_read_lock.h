#pragma once

#include <yux_zeb.h>

// Read access to the settings database for the length of a scope. Takes a lock only when nobody holds one,
// and gives back only its own.
class HOB_ZEB_READ_LOCK {
public:
    explicit HOB_ZEB_READ_LOCK(ZEB_REVISION_MANAGER* manager)
        : m_manager(manager)
        , m_held(manager->is_read_locked() || manager->is_write_locked())
        , m_taken(!m_held && manager->read_lock()) {}
    ~HOB_ZEB_READ_LOCK() {
        if (m_taken) m_manager->read_unlock();
    }
    HOB_ZEB_READ_LOCK(const HOB_ZEB_READ_LOCK&) = delete;
    HOB_ZEB_READ_LOCK& operator=(const HOB_ZEB_READ_LOCK&) = delete;

    // Whether the settings may be read.
    explicit operator bool() const { return m_held || m_taken; }

private:
    ZEB_REVISION_MANAGER* m_manager;
    bool m_held;
    bool m_taken;
};
