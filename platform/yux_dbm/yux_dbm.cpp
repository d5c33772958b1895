#include <cstring>
#include <filesystem>
#include <yux_dbm.h>
#include <zyl_fio.h>
#include <zyl_gen.h>

// The dot belongs to the comparison, so that revision "a" does not get the files of "a_b".
static std::vector<std::string> find_files(const std::string& revision, const std::string& directory) {
    std::vector<std::string> names;
    std::error_code error;
    for (std::filesystem::directory_iterator entry(directory, error), end; entry != end;
         entry.increment(error)) {
        const std::string name = entry->path().filename();
        if (name.starts_with(revision + ".") && entry->is_regular_file(error)) names.push_back(name);
        if (error) break;
    }
    return names;
}

std::vector<std::string> DBM_INFO::get_files(const std::string& revision, const std::string& directory) {
    std::vector<std::string> names = find_files(revision, directory);
    // Another revision may be called "a.b". Every database has a note of the version that wrote it; other
    // directories of the project have none.
    static constexpr char NOTE[] = ".version";
    std::vector<std::string> notes = find_files(revision, gen_get_db_dir_path_string());
    notes.insert(notes.end(), names.begin(), names.end());
    for (const std::string& note : notes) {
        if (!note.ends_with(NOTE) || note == revision + NOTE) continue;
        const std::string other = note.substr(0, note.size() - std::strlen(NOTE)) + ".";
        std::erase_if(names, [&](const std::string& name) { return name.starts_with(other); });
    }
    return names;
}

bool DBM_INFO::delete_revision(const char* revision, const char* directory, bool, void*, void*) {
    bool done = true;
    for (const std::string& name : get_files(revision, directory))
        done = FIO_FILE_SYSTEM::remove(std::string(directory) + "/" + name) && done;
    return done;
}

bool DBM_INFO::copy_revision(const char* from, const char* from_dir, const char* to, const char* to_dir,
                             bool overwrite) {
    bool done = true;
    for (const std::string& name : get_files(from, from_dir)) {
        const std::string target = std::string(to_dir) + "/" + to + name.substr(std::string(from).size());
        done = FIO_FILE_SYSTEM::copy(std::string(from_dir) + "/" + name, target, overwrite) && done;
    }
    return done;
}
