#include <cstring>
#include <filesystem>
#include <fio_list.h>
#include <yux_dbm.h>
#include <zyl_fio.h>
#include <zyl_gen.h>

// The dot belongs to the comparison, so that revision "a" does not get the files of "a_b". False when the
// folder can't be read to its end.
static bool find_files(const std::string& revision, const std::string& directory,
                       std::vector<std::string>* names) {
    const bool is_whole = fio_list(directory, names);
    std::erase_if(*names, [&](const std::string& name) {
        std::error_code error;
        return !name.starts_with(revision + ".") ||
               !std::filesystem::is_regular_file(directory + "/" + name, error);
    });
    return is_whole;
}

std::vector<std::string> DBM_INFO::get_files(const std::string& revision, const std::string& directory,
                                             bool* is_whole) {
    std::vector<std::string> names, notes;
    const bool is_found = find_files(revision, directory, &names);
    // Another revision may be called "a.b". Every database has a note of the version that wrote it; other
    // directories of the project have none.
    static constexpr char NOTE[] = ".version";
    const bool is_noted = find_files(revision, gen_get_db_dir_path_string(), &notes);
    if (is_whole) *is_whole = is_found && is_noted;
    notes.insert(notes.end(), names.begin(), names.end());
    for (const std::string& note : notes) {
        if (!note.ends_with(NOTE) || note == revision + NOTE) continue;
        const std::string other = note.substr(0, note.size() - std::strlen(NOTE)) + ".";
        std::erase_if(names, [&](const std::string& name) { return name.starts_with(other); });
    }
    return names;
}

bool DBM_INFO::delete_revision(const char* revision, const char* directory, bool, void*, void*) {
    bool done = false;
    const std::vector<std::string> names = get_files(revision, directory, &done);
    if (!done) return false; // some may be another revision's
    for (const std::string& name : names)
        done = FIO_FILE_SYSTEM::remove(std::string(directory) + "/" + name) && done;
    return done;
}

bool DBM_INFO::copy_revision(const char* from, const char* from_dir, const char* to, const char* to_dir,
                             bool overwrite) {
    bool done = false;
    for (const std::string& name : get_files(from, from_dir, &done)) {
        const std::string target = std::string(to_dir) + "/" + to + name.substr(std::string(from).size());
        done = FIO_FILE_SYSTEM::copy(std::string(from_dir) + "/" + name, target, overwrite) && done;
    }
    return done;
}
