#include "fio_new_file.h"
#include <algorithm>
#include <atomic>
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr std::string_view EXTENSION = ".new";

// ".NAME.PROCESS-NUMBER.new"
std::string get_prefix(const fs::path& target) {
    return "." + target.filename().string().substr(0, 200) + ".";
}

bool is_new_file(std::string_view name, std::string_view prefix) {
    if (name.size() <= prefix.size() + EXTENSION.size() || !name.starts_with(prefix) ||
        !name.ends_with(EXTENSION))
        return false;
    name = name.substr(prefix.size(), name.size() - prefix.size() - EXTENSION.size());
    return name.find_first_not_of("0123456789-") == name.npos;
}

void remove_unless_in_use(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDWR | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (file < 0) return;
    if (::flock(file, LOCK_EX | LOCK_NB) == 0) ::unlink(path.c_str());
    ::close(file);
}

void remove_leftovers(const fs::path& target) {
    const std::string prefix = get_prefix(target);
    std::error_code error;
    const fs::path directory = target.has_parent_path() ? target.parent_path() : ".";
    for (fs::directory_iterator entry(directory, error), end; !error && entry != end; entry.increment(error))
        if (is_new_file(entry->path().filename().string(), prefix))
            remove_unless_in_use(entry->path().string());
}

} // namespace

FIO_NEW_FILE::FIO_NEW_FILE(const std::string& target)
    : m_target(target) {
    struct stat old;
    if (::stat(m_target.c_str(), &old) == 0) m_old = old;
    const fs::path path = m_target;
    remove_leftovers(path);
    static std::atomic<unsigned> number = 0;
    for (int tries = 0; tries < 100 && m_path.empty(); ++tries) {
        const std::string name = get_prefix(path) + std::to_string(getpid()) + "-" + std::to_string(++number);
        if (!create((path.parent_path() / name).string() + std::string(EXTENSION))) return;
    }
}

// False when another name would not help either.
bool FIO_NEW_FILE::create(const std::string& path) {
    const int file = ::open(path.c_str(), O_CREAT | O_EXCL | O_RDWR | O_CLOEXEC, m_old ? 0600 : 0666);
    if (file < 0) return errno == EEXIST;
    // Until it is locked, another program may take it for a leftover. Some disks know no locks.
    const bool is_taken = ::flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    struct stat made;
    if (is_taken || ::fstat(file, &made) != 0 || made.st_nlink == 0) {
        ::close(file);
        return true;
    }
    m_lock = file;
    m_path = path;
    return true;
}

FIO_NEW_FILE::~FIO_NEW_FILE() {
    if (!m_path.empty()) ::unlink(m_path.c_str());
    if (m_lock >= 0) ::close(m_lock);
}

// Takes over the old file's permissions and group, and its owner where the user may do that.
bool FIO_NEW_FILE::become_like(const struct stat& old) const {
    // Some disks know one owner and one mode for all files, and refuse to set even these.
    struct stat made;
    if (::stat(m_path.c_str(), &made) == 0 && made.st_mode == old.st_mode && made.st_uid == old.st_uid &&
        made.st_gid == old.st_gid)
        return true;
    mode_t mode = old.st_mode & 07777;
    const bool has_group = ::chown(m_path.c_str(), old.st_uid, old.st_gid) == 0 ||
                           ::chown(m_path.c_str(), static_cast<uid_t>(-1), old.st_gid) == 0;
    // The user's own group may do no more than everybody.
    if (!has_group) mode = (mode & ~S_IRWXG) | (mode & S_IRWXO) << 3;
    return ::chmod(m_path.c_str(), mode) == 0;
}

bool FIO_NEW_FILE::take_place() {
    if (m_path.empty() || (m_old && !become_like(*m_old))) return false;
    const int file = ::open(m_path.c_str(), O_RDONLY | O_CLOEXEC); // `write` may have put another one there
    if (file < 0) return false;
    const bool synced = ::fsync(file) == 0 || errno == EINVAL || errno == ENOTSUP;
    ::close(file);
    if (!synced || ::rename(m_path.c_str(), m_target.c_str()) != 0) return false;
    m_path.clear();
    return true;
}
