#include "fio_new_file.h"
#include <algorithm>
#include <atomic>
#include <cerrno>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <grp.h>
#include <linux/magic.h>
#include <linux/posix_acl.h>
#include <linux/posix_acl_xattr.h>
#include <map>
#include <pwd.h>
#include <sys/file.h>
#include <sys/sendfile.h>
#include <sys/vfs.h>
#include <sys/xattr.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr std::string_view EXTENSION = ".new";

// ".NAME.PROCESS+NUMBER.new"; a former version takes those with a "-" for its own.
std::string get_prefix(const fs::path& target) {
    return "." + target.filename().string().substr(0, 200) + ".";
}

bool is_new_file(std::string_view name, std::string_view prefix) {
    constexpr std::string_view LOCK = ".lock"; // of who writes it in his own way
    if (name.ends_with(LOCK)) name.remove_suffix(LOCK.size());
    if (name.size() <= prefix.size() + EXTENSION.size() || !name.starts_with(prefix) ||
        !name.ends_with(EXTENSION))
        return false;
    name = name.substr(prefix.size(), name.size() - prefix.size() - EXTENSION.size());
    return name.find_first_not_of("0123456789+-") == name.npos;
}

// Locks one byte far behind the contents: on some shares nobody else may read or write what is locked, nor
// may this program when it opens the file once more.
bool lock(int file) {
    struct flock byte = {};
    byte.l_type = F_WRLCK;
    byte.l_whence = SEEK_SET;
    byte.l_start = off_t{1} << 62;
    byte.l_len = 1;
    return ::fcntl(file, F_OFD_SETLK, &byte) == 0;
}

void remove_unless_in_use(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDWR | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (file < 0) return;
    // A former version, and who writes it in his own way, locks the whole file.
    const bool is_whole_free = ::flock(file, LOCK_EX | LOCK_NB) == 0 && ::flock(file, LOCK_UN) == 0;
    if (is_whole_free && lock(file)) ::unlink(path.c_str());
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

// Who may use a file beside its owner, its group and everybody; empty when there are no others.
constexpr char ACCESS_LIST[] = "system.posix_acl_access";
constexpr char SERVERS_ACCESS_LIST[] = "system.nfs4_acl"; // in place of it, also when there are no others

std::string get_access_list(const std::string& path, const char* kind = ACCESS_LIST) {
    constexpr ssize_t MODE_SIZE = sizeof(posix_acl_xattr_header) + 3 * sizeof(posix_acl_xattr_entry);
    std::string list(1 << 16, '\0');
    const ssize_t size = ::getxattr(path.c_str(), kind, list.data(), list.size());
    list.resize(size > MODE_SIZE ? static_cast<std::size_t>(size) : 0); // some shares make a list of the mode
    return list;
}

bool set_access_list(const std::string& path, const std::string& list) {
    if (!list.empty()) return ::setxattr(path.c_str(), ACCESS_LIST, list.data(), list.size(), 0) == 0;
    ::removexattr(path.c_str(), ACCESS_LIST); // that the folder gives to new files
    return true;
}

// The same list for a file of another owner and, unless `has_group`, of another group: it names the former
// ones.
std::string name_former_owner(const std::string& list, const struct stat& old, bool has_group) {
    constexpr std::uint32_t NOBODY = ACL_UNDEFINED_ID;
    std::map<std::pair<std::uint16_t, std::uint32_t>, std::uint16_t> rights; // in the order of a list
    posix_acl_xattr_entry entry;
    std::string result = list.substr(0, sizeof(posix_acl_xattr_header));
    for (std::size_t at = result.size(); at + sizeof(entry) <= list.size(); at += sizeof(entry)) {
        std::memcpy(&entry, list.data() + at, sizeof(entry));
        rights[{entry.e_tag, entry.e_id}] = entry.e_perm;
    }
    rights[{ACL_USER, old.st_uid}] = rights[{ACL_USER_OBJ, NOBODY}];
    if (!has_group) {
        auto& group = rights[{ACL_GROUP_OBJ, NOBODY}];
        rights[{ACL_GROUP, old.st_gid}] |= group;
        group = rights[{ACL_OTHER, NOBODY}];
    }
    for (const auto& [who, may] : rights) {
        entry = {who.first, may, who.second};
        result.append(reinterpret_cast<const char*>(&entry), sizeof(entry));
    }
    return result;
}

bool is_in_group(uid_t user, gid_t group) {
    char texts[1 << 14];
    passwd entry, *found = nullptr;
    if (::getpwuid_r(user, &entry, texts, sizeof(texts), &found) != 0 || !found) return false;
    gid_t groups[1 << 10];
    int count = std::size(groups);
    return ::getgrouplist(entry.pw_name, entry.pw_gid, groups, &count) >= 0 &&
           std::find(groups, groups + count, group) != groups + count;
}

// Whether the folder, and not the file, is what may not be changed, or the file is a mount of its own.
bool is_refused(int error) {
    return error == EACCES || error == EPERM || error == EROFS || error == EBUSY || error == EXDEV;
}

// After a power cut the folder still has its new file.
void sync_folder(const fs::path& path) {
    const fs::path folder = path.has_parent_path() ? path.parent_path() : ".";
    const int file = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (file < 0) return;
    ::fsync(file);
    ::close(file);
}

// Writes the contents of one file into another. There is room for them before the old ones go.
bool copy_into(int from, int to) {
    struct stat source, target;
    if (::fstat(from, &source) != 0 || ::fstat(to, &target) != 0) return false;
    const off_t more = source.st_size - target.st_size;
    const int error = more > 0 ? ::posix_fallocate(to, target.st_size, more) : 0;
    if (error != 0) {
        static_cast<void>(::ftruncate(to, target.st_size) == 0);
        errno = error;
        return false;
    }
    for (off_t left = source.st_size; left > 0;) {
        const ssize_t copied = ::sendfile(to, from, nullptr, static_cast<std::size_t>(left));
        if (copied <= 0) return false;
        left -= copied;
    }
    return ::ftruncate(to, source.st_size) == 0 && ::fsync(to) == 0;
}

// Whether somebody has written the file since it was found, or found missing. One that is gone has nothing to
// lose. On a Windows share, a file that was just opened may look newer than it is for a moment.
bool is_written_since(const std::string& path, const std::optional<struct stat>& found) {
    struct stat now;
    if (::stat(path.c_str(), &now) != 0) return false;
    if (!found || now.st_size != found->st_size) return true;
    const auto get_time = [](const struct stat& file) {
        return std::pair(file.st_mtim.tv_sec, file.st_mtim.tv_nsec);
    };
    return get_time(now) > get_time(*found) ||
           (get_time(now) < get_time(*found) && now.st_ino != found->st_ino);
}

// Whether any program may have the file open, also on another computer.
bool may_be_open(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    // Only who is alone gets a lease. The signal tells him when somebody comes; the usual one would end the
    // program.
    const bool is_alone =
        file >= 0 && ::fcntl(file, F_SETSIG, SIGURG) == 0 && ::fcntl(file, F_SETLEASE, F_WRLCK) == 0;
    if (file >= 0) ::close(file);
    return !is_alone;
}

// On a Windows share no file takes the place of one that is open: the system then deletes that one, and fails
// all the same. So it steps aside first.
bool replace_on_share(const std::string& file, const std::string& target, const std::string& aside) {
    if (may_be_open(target) && ::rename(target.c_str(), aside.c_str()) != 0 && errno != ENOENT) return false;
    const bool is_done = ::rename(file.c_str(), target.c_str()) == 0;
    const int error = errno;
    static_cast<void>(is_done ? ::unlink(aside.c_str()) : ::rename(aside.c_str(), target.c_str()));
    errno = error;
    return is_done;
}

bool put_into_place(const fs::path& file, const std::string& target,
                    const std::optional<struct stat>& found) {
    struct statfs disk;
    const auto kind = ::statfs(file.c_str(), &disk) == 0 ? static_cast<std::uint32_t>(disk.f_type) : 0;
    if (kind != SMB2_SUPER_MAGIC && kind != CIFS_SUPER_MAGIC)
        return ::rename(file.c_str(), target.c_str()) == 0;
    const std::string shown = file.parent_path() / file.filename().string().substr(1);
    std::string from = file;
    // Who has a file open there may keep others from renaming it, or has the name of a deleted one. Most
    // close it soon.
    for (int tries = 0; !replace_on_share(from, target, shown + ".old"); ++tries) {
        const int error = errno;
        struct stat now;
        const bool is_deleted = ::stat(target.c_str(), &now) != 0 || now.st_nlink == 0;
        // Then nothing else may be left: the user finds the new contents, whatever ends the program.
        const bool is_name_taken = is_deleted && ::rename(from.c_str(), shown.c_str()) == 0;
        if (is_name_taken) from = shown;
        errno = error;
        if (tries == 100 || (!is_name_taken && error != EBUSY)) return false;
        ::usleep(100'000);
        if (is_written_since(target, found)) {
            errno = ESTALE;
            return false;
        }
    }
    return true;
}

} // namespace

FIO_NEW_FILE::FIO_NEW_FILE(const std::string& target)
    : m_target(target) {
    struct stat old;
    if (::stat(m_target.c_str(), &old) == 0) m_old = old;
    const fs::path path = m_target;
    remove_leftovers(path);
    create_in(path.parent_path());
    std::error_code error;
    if (!m_path.empty() || !m_old || !is_refused(errno)) return;
    create_in(fs::temp_directory_path(error));
    m_is_elsewhere = true;
}

void FIO_NEW_FILE::create_in(const fs::path& folder) {
    static std::atomic<unsigned> number = 0;
    for (int tries = 0; tries < 100 && m_path.empty(); ++tries) {
        const std::string name =
            get_prefix(m_target) + std::to_string(getpid()) + "+" + std::to_string(++number);
        if (!create((folder / name).string() + std::string(EXTENSION))) return;
    }
}

// False when another name would not help either.
bool FIO_NEW_FILE::create(const std::string& path) {
    const int file = ::open(path.c_str(), O_CREAT | O_EXCL | O_RDWR | O_CLOEXEC, m_old ? 0600 : 0666);
    if (file < 0) return errno == EEXIST;
    // Until it is locked, another program may take it for a leftover. Some disks know no locks.
    const bool is_taken = !lock(file) && errno == EWOULDBLOCK;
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

// Takes over the old file's permissions, access list and group, and its owner where the user may do that.
// False when somebody could use the old file, but not this one.
bool FIO_NEW_FILE::become_like(const struct stat& old) const {
    const std::string access_list = get_access_list(m_target);
    // Some disks know one owner and one mode for all files, and refuse to set even these.
    struct stat made;
    if (access_list.empty() && ::stat(m_path.c_str(), &made) == 0 && made.st_mode == old.st_mode &&
        made.st_uid == old.st_uid && made.st_gid == old.st_gid)
        return true;
    const bool has_owner = ::chown(m_path.c_str(), old.st_uid, old.st_gid) == 0;
    const bool has_group = has_owner || ::chown(m_path.c_str(), static_cast<uid_t>(-1), old.st_gid) == 0;
    if (!has_owner && !access_list.empty())
        return set_access_list(m_path, name_former_owner(access_list, old, has_group));
    const mode_t mode = old.st_mode & 07777;
    const bool is_same_for_all = (mode & 0777) == (mode & S_IRWXO) * 0111;
    const std::string servers_list = get_access_list(m_target, SERVERS_ACCESS_LIST);
    return (has_owner || is_same_for_all ||
            (has_group && (old.st_uid == 0 || is_in_group(old.st_uid, old.st_gid)))) &&
           set_access_list(m_path, access_list) && ::chmod(m_path.c_str(), mode) == 0 &&
           (get_access_list(m_path, SERVERS_ACCESS_LIST) == servers_list ||
            (has_owner && ::setxattr(m_path.c_str(), SERVERS_ACCESS_LIST, servers_list.data(),
                                     servers_list.size(), 0) == 0));
}

// On failure, errno says why: ESTALE when the target is no longer the one that was found.
bool FIO_NEW_FILE::take_place() {
    if (m_path.empty()) return false;
    // Where others may look around, it stays the user's alone.
    const bool may_replace = !m_is_elsewhere && (!m_old || become_like(*m_old));
    const int file = ::open(m_path.c_str(), O_RDONLY | O_CLOEXEC); // `write` may have put another one there
    if (file < 0) return false;
    bool done = ::fsync(file) == 0 || errno == EINVAL || errno == ENOTSUP;
    if (done && is_written_since(m_target, m_old)) {
        errno = ESTALE;
        done = false;
    } else if (done && may_replace && put_into_place(m_path, m_target, m_old)) {
        m_path.clear();
        sync_folder(m_target);
    } else if (done) {
        const bool may_write_into = !may_replace || (m_old && is_refused(errno));
        const int target = may_write_into ? ::open(m_target.c_str(), O_WRONLY | O_CLOEXEC) : -1;
        done = target >= 0 && copy_into(file, target);
        if (target >= 0) ::close(target);
    }
    ::close(file);
    return done;
}
