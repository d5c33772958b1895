/*
 * Reads a folder's entries through error codes and then sorts the whole vector, so names the
 * caller left in it are sorted in too.
 */
#include "fio_list.h"
#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

bool fio_list(const FIO_PATH& folder, std::vector<std::string>* names) {
    std::error_code error;
    fs::directory_iterator entry(folder.fullpath(), error);
    for (; !error && entry != fs::directory_iterator(); entry.increment(error))
        names->push_back(entry->path().filename().string());
    std::ranges::sort(*names);
    return !error || error == std::errc::no_such_file_or_directory;
}
