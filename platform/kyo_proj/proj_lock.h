#pragma once

#include <string>

// Keeps a project open in one process only. The system takes the lock back when the process ends.
class PROJ_LOCK {
public:
    PROJ_LOCK() = default;
    ~PROJ_LOCK() { release(); }
    PROJ_LOCK(const PROJ_LOCK&) = delete;
    PROJ_LOCK& operator=(const PROJ_LOCK&) = delete;

    // False only when another process holds it: a file that cannot be made locks nobody out.
    bool take(const std::string& path);
    void release();

private:
    int m_file = -1;
};
