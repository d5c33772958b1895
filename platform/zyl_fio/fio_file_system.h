#pragma once

#include "fio_path.h"
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

struct FIO_FILE_STATUS {
    std::int64_t size = 0;              // bytes
    std::int64_t modification_time = 0; // nanoseconds since the epoch
    bool operator==(const FIO_FILE_STATUS&) const = default;
};

// What a file system does, without exceptions: false on failure. Thread-safe but for set_current_directory().
class FIO_FILE_SYSTEM {
public:
    // Whether there is a file or directory of that name.
    static bool exists(const FIO_PATH& path);
    // Whether the disk says that there is none. One that doesn't answer may have it.
    static bool is_missing(const FIO_PATH& path);
    static bool status(const FIO_PATH& path, FIO_FILE_STATUS* status);

    static bool remove(const FIO_PATH& path);
    // True also when nothing was there.
    static bool remove_if_exists(const FIO_PATH& path);
    static bool rename(const FIO_PATH& from, const FIO_PATH& to);
    static bool create_directory(const FIO_PATH& path);
    // A failed copy leaves no part of the target behind. Who may write a new file there may write the copy.
    static bool copy(const FIO_PATH& from, const FIO_PATH& to, bool overwrite, bool keep_time = false);

    // The one way to write a file that may exist. `write` fills a new file at the path it is given and
    // answers whether writing and closing it went well; that file then takes the target's place and
    // permissions, and a symbolic link stays one. On failure, also for a read-only target, the old file is
    // untouched and nothing lies beside it. A device or pipe is handed to `write` itself. A file whose folder
    // may not be changed, or that others could not use as before, gets its new contents written into it.
    static bool replace(const FIO_PATH& target, const std::function<bool(const std::string& path)>& write);
    // The same with the whole contents at hand.
    static bool replace(const FIO_PATH& target, std::string_view contents);
    // Whether that is allowed, also where folders have to be made first. Who replaces several files asks for
    // all of them before, so that none is replaced when one can't be.
    static bool can_replace(const FIO_PATH& target);

    static std::string get_current_directory();
    // False when the buffer is too small.
    static bool get_current_directory(char* buffer, std::size_t size);
    static bool set_current_directory(const FIO_PATH& path);

    // Takes a path apart: drive (empty but on Windows), directory with its trailing separator, name,
    // extension with its dot. Any output may be null.
    static void splitpath(const std::string& path, std::string* drive, std::string* directory,
                          std::string* name, std::string* extension);
};
