#include "proj_database.h"
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <unistd.h>
#include <zyl_fio.h>

static constexpr char DATABASE_VERSION[] = "Version 1.0";

static std::string get_version_path(const std::string& directory, const std::string& revision) {
    return directory + revision + ".version";
}

PROJ_STATUS proj_check_database_version(const std::string& directory, const std::string& revision,
                                        std::string* version) {
    std::ifstream file(get_version_path(directory, revision));
    std::string text;
    if (revision.empty() || !file || (std::getline(file, text) && text == DATABASE_VERSION))
        return PROJ_COMPATIBLE;
    if (version) *version = text;
    return PROJ_OTHER_VERSION;
}

void proj_note_database_version(const std::string& directory, const std::string& revision) {
    const std::string path = get_version_path(directory, revision);
    if (!revision.empty() && !FIO_FILE_SYSTEM::exists(path)) std::ofstream(path) << DATABASE_VERSION << "\n";
}

bool proj_is_database_writable(const std::string& directory, const std::string& revision) {
    std::error_code error;
    for (std::filesystem::directory_iterator entry(directory, error), end; entry != end;
         entry.increment(error)) {
        if (error) return false;
        const std::string name = entry->path().filename();
        if (name.starts_with(revision + ".") && access(entry->path().c_str(), W_OK) != 0) return false;
    }
    std::string probe = directory + "probeXXXXXX";
    const int file = mkstemp(probe.data());
    if (file < 0) return false;
    close(file);
    unlink(probe.c_str());
    return true;
}
