#pragma once

#include <utility>
#include <zeb_revision_manager.h>

// The locks of the settings for the length of a scope. Converted to bool they say whether they were granted.

class ZEB_READ_LOCK {
public:
    explicit ZEB_READ_LOCK(ZEB_REVISION_MANAGER* manager)
        : m_manager(manager)
        , m_is_granted(manager->read_lock()) {}
    ~ZEB_READ_LOCK() {
        if (m_is_granted) m_manager->read_unlock();
    }
    ZEB_READ_LOCK(const ZEB_READ_LOCK&) = delete;
    ZEB_READ_LOCK& operator=(const ZEB_READ_LOCK&) = delete;

    explicit operator bool() const { return m_is_granted; }

private:
    ZEB_REVISION_MANAGER* m_manager;
    bool m_is_granted;
};

class ZEB_WRITE_LOCK {
public:
    explicit ZEB_WRITE_LOCK(ZEB_REVISION_MANAGER* manager)
        : m_manager(manager)
        , m_is_held(manager->write_lock(false)) {}
    // For early returns: writes nothing.
    ~ZEB_WRITE_LOCK() {
        if (m_is_held) m_manager->write_unlock(false);
    }
    ZEB_WRITE_LOCK(const ZEB_WRITE_LOCK&) = delete;
    ZEB_WRITE_LOCK& operator=(const ZEB_WRITE_LOCK&) = delete;

    explicit operator bool() const { return m_is_held; }
    // Gives the lock back, and the outermost one writes the settings. False when that fails or the lock was
    // not granted.
    [[nodiscard]] bool release() { return std::exchange(m_is_held, false) && m_manager->write_unlock(true); }

private:
    ZEB_REVISION_MANAGER* m_manager;
    bool m_is_held;
};
