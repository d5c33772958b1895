#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <sys/stat.h>

// A new empty file, hidden beside the one that it is for, and gone with this object unless it takes that
// one's place. Those that killed programs left behind for the same file are removed when the next one is
// made. When a file exists whose folder takes no new one, it lies among the temporary files.
class FIO_NEW_FILE {
public:
    // Nobody else may read it while it is made for a file that exists.
    explicit FIO_NEW_FILE(const std::string& target);
    ~FIO_NEW_FILE();
    FIO_NEW_FILE(const FIO_NEW_FILE&) = delete;
    FIO_NEW_FILE& operator=(const FIO_NEW_FILE&) = delete;

    const std::string& path() const { return m_path; } // empty when it could not be made

    // Takes over the place and the permissions of the target, after a power cut with all contents or not at
    // all. False when that is not possible; the target is untouched then, or the contents lie beside it where
    // a Windows share has deleted it. Where a file cannot be put into its place, or others could not use it
    // as they did, the contents are written into the target.
    bool take_place();

private:
    void create_in(const std::filesystem::path& folder);
    bool create(const std::string& path);
    bool become_like(const struct stat& old) const;

    std::string m_target;
    std::optional<struct stat> m_old; // the target as it was found
    std::string m_path;
    bool m_is_elsewhere = false; // among the temporary files
    int m_lock = -1;             // open for as long as the file is in use, and locked
};
