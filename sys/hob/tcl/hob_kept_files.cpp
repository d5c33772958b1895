/*
 * Moves existing files into a directory of their own by renaming them, and back when the object
 * ends. The list of moves ties the methods together: keep() adds to it, the destructor restores
 * from it, and give_up() deletes what it names and empties it, so that nothing is left to restore.
 */
#include "hob_kept_files.h"

#include <filesystem>
#include <zyl_fio.h>

namespace fs = std::filesystem;

HOB_KEPT_FILES::HOB_KEPT_FILES(const std::string& directory, const std::string& name)
    : m_directory(directory) {
    // With "old" and "old1" taken, the place becomes "old2".
    std::string place = directory + name;
    for (int i = 1; FIO_FILE_SYSTEM::exists(place); ++i)
        place = directory + name + std::to_string(i);
    m_place = place + "/";
}

HOB_KEPT_FILES::~HOB_KEPT_FILES() {
    for (const auto& [path, kept] : m_files)
        FIO_FILE_SYSTEM::rename(kept, path);
    // Without this, give_up() would delete files that could not be moved back.
    m_files.clear();
    give_up();
}

bool HOB_KEPT_FILES::keep(const std::string& path) {
    std::error_code error;
    // Looks at a link itself, so one that leads nowhere is moved, too.
    if (!fs::exists(fs::symlink_status(path, error))) return true;
    const FIO_PATH kept = m_place + FIO_PATH(path).get_relative_to(m_directory);
    if (fs::is_directory(path, error) || !FIO_FILE_SYSTEM::create_directory(kept.full_directory()) ||
        !FIO_FILE_SYSTEM::rename(path, kept))
        return false;
    m_files.emplace_back(path, kept.fullpath());
    return true;
}

void HOB_KEPT_FILES::give_up() {
    for (const auto& [path, kept] : m_files)
        FIO_FILE_SYSTEM::remove(kept);
    m_files.clear();
    // What could not be moved or removed stays there for the user.
    std::error_code error;
    std::vector<fs::path> directories{m_place};
    for (fs::recursive_directory_iterator entry(m_place, error), end; !error && entry != end;
         entry.increment(error))
        if (entry->is_directory(error)) directories.push_back(entry->path());
    // Parents were listed before their children, so going from the back empties a directory before
    // its own turn. One that still holds something is not removed.
    for (; !directories.empty(); directories.pop_back())
        fs::remove(directories.back(), error);
}
