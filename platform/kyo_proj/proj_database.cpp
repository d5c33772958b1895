/*
 * Looks after the files of a revision's compiled database: which version wrote them, and whether
 * they can be written. The version is one line in a note named after the revision. An opening
 * first clears a database of another version, then opens the settings and notes this version last.
 * The note is written only where none is, so it doesn't hide another version's. Directories must
 * end in a slash, as names are appended to them directly.
 */
#include "proj_database.h"
#include "proj_open_project.h"
#include <cstdlib>
#include <fio_list.h>
#include <fstream>
#include <unistd.h>
#include <yux_dbm.h>
#include <zyl_fio.h>

static constexpr char DATABASE_VERSION[] = "Version 1.0";

static std::string get_version_path(const std::string& directory, const std::string& revision) {
    return directory + revision + ".version";
}

// An empty note is left where its writing was cut off, and says as little as none, or as one that can't be
// read.
static bool has_note(const std::string& path) {
    FIO_FILE_STATUS status;
    return FIO_FILE_SYSTEM::status(path, &status) && status.size > 0;
}

// `version` may be null and is set only when the result is PROJ_OTHER_VERSION. An empty revision
// name counts as compatible.
PROJ_STATUS proj_check_database_version(const std::string& directory, const std::string& revision,
                                        std::string* version) {
    const std::string path = get_version_path(directory, revision);
    std::ifstream file(path);
    std::string text;
    // getline takes off the line break that the note is written with, so the text compares equal
    // to the bare version.
    if (revision.empty() || !has_note(path) || !std::getline(file, text) || text == DATABASE_VERSION)
        return PROJ_COMPATIBLE;
    if (version) *version = text;
    return PROJ_OTHER_VERSION;
}

bool proj_clear_other_version(const std::string& directory, const std::string& revision) {
    // The deletion runs only when the check finds another version; a compatible database is left
    // alone and gives true.
    return proj_check_database_version(directory, revision, nullptr) == PROJ_COMPATIBLE ||
           DBM_INFO::delete_revision(revision.c_str(), directory.c_str(), false, nullptr, nullptr);
}

void proj_note_database_version(const std::string& directory, const std::string& revision) {
    const std::string path = get_version_path(directory, revision);
    if (!revision.empty() && !has_note(path))
        FIO_FILE_SYSTEM::replace(path, DATABASE_VERSION + std::string("\n"));
}

void proj_free_names(const std::string& directory) {
    std::vector<std::string> files;
    fio_list(directory, &files);
    for (const std::string& name : files) {
        const std::string file = directory + name, copy = file + ".copy"; // they may be somebody else's
        // Changing permissions is for a file's owner, while a rename depends on rights to the
        // directory, so a copy takes the file's place. When the copy fails, the file stays as it
        // was.
        if (name.ends_with(".names") && proj_is_read_only(file) && FIO_FILE_SYSTEM::copy(file, copy, true))
            FIO_FILE_SYSTEM::rename(copy, file);
    }
}

bool proj_can_make_database(const std::string& project_directory) {
    std::string probe = project_directory + "probeXXXXXX";
    // mkdtemp puts the name it chose into the string, where rmdir finds it. The folder is gone
    // again on success.
    return mkdtemp(probe.data()) && rmdir(probe.c_str()) == 0;
}

bool proj_is_database_writable(const std::string& directory, const std::string& revision) {
    // Both tests are needed: a writable directory may hold read-only files, and writable files may
    // lie in a directory that takes no new ones.
    for (const std::string& name : DBM_INFO::get_files(revision, directory))
        if (proj_is_read_only(directory + name)) return false;
    std::string probe = directory + "probeXXXXXX";
    const int file = mkstemp(probe.data());
    if (file < 0) return false;
    // The probe is closed and removed at once, so that it doesn't stay among the database files.
    close(file);
    unlink(probe.c_str());
    return true;
}
