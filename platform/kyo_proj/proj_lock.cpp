/*
 * Holds a lock through an open file: flock ties it to the descriptor, so closing that gives it up.
 * The file itself stays on disk.
 */
#include "proj_lock.h"
#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

bool PROJ_LOCK::take(const std::string& path) {
    // A lock still held on the same file would refuse the new one, even within this process.
    release();
    m_file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666);
    // When the file can't be opened, this returns true with m_file negative, and release() then
    // has nothing to close.
    if (m_file < 0 || flock(m_file, LOCK_EX | LOCK_NB) == 0) return true;
    if (errno != EWOULDBLOCK && errno != EACCES) return true; // the second is what Windows shares say
    release();
    return false;
}

void PROJ_LOCK::release() {
    if (m_file >= 0) close(m_file);
    m_file = -1;
}
