#include "fio_file_system.h"
#include "fio_failure.h"
#include "fio_new_file.h"
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// Where a file of that name is really written: behind symbolic links, also one that leads to nothing yet.
fs::path behind_links(fs::path path) {
    std::error_code error;
    for (int links = 0; links < 40 && fs::is_symlink(path, error); ++links) {
        const fs::path next = fs::read_symlink(path, error);
        if (error) break;
        path = path.parent_path() / next; // an absolute `next` stands alone
    }
    return path;
}

fs::path get_folder(const fs::path& file) {
    return file.has_parent_path() ? file.parent_path() : ".";
}

bool may_write(const fs::path& path, int mode) {
    return ::faccessat(AT_FDCWD, path.c_str(), mode, AT_EACCESS) == 0;
}

// What keeps a file of that name from being written: an errno, or 0.
int find_obstacle(const fs::path& file) {
    struct stat old;
    if (::stat(file.c_str(), &old) == 0) {
        if (S_ISDIR(old.st_mode)) return EISDIR;
        // That nobody may write it counts for an administrator, too.
        if (S_ISREG(old.st_mode) && !(old.st_mode & (S_IWUSR | S_IWGRP | S_IWOTH))) return EACCES;
        return may_write(file, W_OK) ? 0 : errno;
    }
    return errno != ENOENT || !may_write(get_folder(file), W_OK | X_OK) ? errno : 0;
}

// The same when something kept it from being written, and `part` lies, or would lie, where that was tried.
int find_reason(const fs::path& file, const fs::path& part) {
    constexpr std::uintmax_t LITTLE = 1 << 20; // bytes
    if (const int obstacle = find_obstacle(file)) return obstacle;
    std::error_code error;
    const auto space = fs::space(get_folder(part), error);
    return !error && space.available < LITTLE ? ENOSPC : 0;
}

const char* explain(int error) {
    switch (error) {
    case EACCES:
    case EPERM:
        return FIO_NO_PERMISSION;
    case EDQUOT:
    case ENOSPC:
        return ": the disk is full";
    case EISDIR:
        return ": there is a folder of that name";
    case ENAMETOOLONG:
        return ": the name is too long";
    case ENOENT:
    case ENOTDIR:
        return ": its folder does not exist";
    case EROFS:
        return ": the disk is read-only";
    case ESTALE:
        return ": another program has written it meanwhile";
    default:
        return "";
    }
}

struct FAILURE {
    fs::path file;
    int error;
};
thread_local FAILURE last_failure;

} // namespace

bool FIO_FILE_SYSTEM::exists(const FIO_PATH& path) {
    std::error_code error;
    return !path.empty() && fs::exists(path.fullpath(), error);
}

bool FIO_FILE_SYSTEM::is_missing(const FIO_PATH& path) {
    std::error_code error;
    const auto type = fs::status(path.fullpath(), error).type();
    return type == fs::file_type::not_found || error == std::errc::filename_too_long;
}

bool FIO_FILE_SYSTEM::status(const FIO_PATH& path, FIO_FILE_STATUS* status) {
    struct stat data;
    if (path.empty() || ::stat(path.fullpath().c_str(), &data) != 0) return false;
    status->size = data.st_size;
    status->modification_time = std::int64_t{data.st_mtim.tv_sec} * 1'000'000'000 + data.st_mtim.tv_nsec;
    return true;
}

bool FIO_FILE_SYSTEM::remove(const FIO_PATH& path) {
    std::error_code error;
    return !path.empty() && fs::remove(path.fullpath(), error);
}

bool FIO_FILE_SYSTEM::remove_if_exists(const FIO_PATH& path) {
    std::error_code error;
    if (path.empty()) return true;
    fs::remove(path.fullpath(), error);
    return !error;
}

bool FIO_FILE_SYSTEM::rename(const FIO_PATH& from, const FIO_PATH& to) {
    std::error_code error;
    fs::rename(from.fullpath(), to.fullpath(), error);
    return !error;
}

bool FIO_FILE_SYSTEM::create_directory(const FIO_PATH& path) {
    std::error_code error;
    fs::create_directories(path.fullpath(), error);
    const int failure = error.value();
    if (fs::is_directory(path.fullpath(), error)) return true;
    last_failure = {path.fullpath(), failure};
    return false;
}

bool FIO_FILE_SYSTEM::copy(const FIO_PATH& from, const FIO_PATH& to, bool overwrite, bool keep_time) {
    if (!overwrite && exists(to)) return false;
    std::error_code error;
    const auto time = fs::last_write_time(from.fullpath(), error);
    const bool is_copied = replace(to, [&from](const std::string& path) {
        struct stat old, made;
        if (::stat(from.fullpath().c_str(), &old) != 0 || !S_ISREG(old.st_mode) ||
            ::stat(path.c_str(), &made) != 0)
            return false;
        // Who may not read the original may not read the copy, and a program stays one. That the original is
        // read-only doesn't count for the copy.
        const mode_t unread = ~old.st_mode & (S_IRGRP | S_IROTH);
        mode_t mode = made.st_mode & ~(unread | unread >> 1 | unread >> 2);
        mode |= old.st_mode & mode >> 2 & (S_IXUSR | S_IXGRP | S_IXOTH);
        // Some disks know one mode for all files, and refuse to set another.
        if (mode != made.st_mode) static_cast<void>(::chmod(path.c_str(), mode & 07777) == 0);
        std::ifstream original(from.fullpath(), std::ios::binary);
        std::ofstream copy(path, std::ios::binary);
        for (char part[1 << 16]; original.read(part, sizeof(part)).gcount() > 0;)
            copy.write(part, original.gcount());
        copy.close();
        return original.is_open() && !original.bad() && copy.good();
    });
    if (is_copied && keep_time && !error) fs::last_write_time(to.fullpath(), time, error);
    return is_copied;
}

bool FIO_FILE_SYSTEM::replace(const FIO_PATH& target,
                              const std::function<bool(const std::string& path)>& write) {
    if (target.filename().empty()) return false;
    const fs::path path = behind_links(target.fullpath());
    last_failure = {path, 0};
    struct stat old;
    if (::stat(path.c_str(), &old) == 0) {
        if (!S_ISREG(old.st_mode) && !S_ISDIR(old.st_mode)) return write(path.string());
        last_failure.error = find_obstacle(path);
        if (last_failure.error != 0) return false;
    }
    FIO_NEW_FILE file(path.string());
    const bool is_filled = !file.path().empty() && write(file.path());
    errno = 0;
    if (is_filled && file.take_place()) return true;
    int error = errno;
    // Asked while what was written still takes its room.
    if (error != ESTALE && error != ENOSPC && error != EDQUOT)
        error = find_reason(path, file.path().empty() ? path : fs::path(file.path()));
    last_failure = {path, error};
    return false;
}

bool FIO_FILE_SYSTEM::replace(const FIO_PATH& target, std::string_view contents) {
    return replace(target, [contents](const std::string& path) {
        std::ofstream file(path, std::ios::binary);
        file.write(contents.data(), static_cast<std::streamsize>(contents.size()));
        file.close();
        return file.good();
    });
}

bool FIO_FILE_SYSTEM::can_replace(const FIO_PATH& target) {
    fs::path path = target.fullpath();
    std::error_code error;
    while (fs::symlink_status(get_folder(path), error).type() == fs::file_type::not_found)
        path = get_folder(path);
    const int obstacle = find_obstacle(behind_links(path));
    if (obstacle != 0) last_failure = {behind_links(target.fullpath()), obstacle};
    return obstacle == 0;
}

std::string fio_get_failure(const FIO_PATH& path) {
    const fs::path file = behind_links(path.fullpath());
    return explain(file == last_failure.file ? last_failure.error : find_reason(file, file));
}

std::string FIO_FILE_SYSTEM::get_current_directory() {
    std::error_code error;
    return fs::current_path(error).string();
}

bool FIO_FILE_SYSTEM::get_current_directory(char* buffer, std::size_t size) {
    const std::string directory = get_current_directory();
    if (directory.empty() || directory.size() >= size) return false;
    std::memcpy(buffer, directory.c_str(), directory.size() + 1);
    return true;
}

bool FIO_FILE_SYSTEM::set_current_directory(const FIO_PATH& path) {
    std::error_code error;
    fs::current_path(path.fullpath(), error);
    return !error;
}

void FIO_FILE_SYSTEM::splitpath(const std::string& path, std::string* drive, std::string* directory,
                                std::string* name, std::string* extension) {
    const FIO_PATH parts(path);
    if (drive) drive->clear();
    if (directory) *directory = parts.full_directory();
    if (name) *name = parts.base();
    if (extension) *extension = parts.filename().substr(parts.base().size());
}
