#include "zyl_gen.h"
#include <mutex>

namespace {

struct PROJECT {
    std::string directory; // with its trailing separator; empty without a project
    std::string output;
    std::string library_paths;
    std::string revision;
};

std::mutex project_mutex;

PROJECT& shared_project() {
    // Never destroyed: workers may still read while the process ends.
    static PROJECT& project = *new PROJECT;
    return project;
}

PROJECT get_project() {
    const std::lock_guard lock(project_mutex);
    return shared_project();
}

// `path` as an absolute directory with its trailing separator, a relative one taken from `base`.
std::string directory_path(const std::string& path, const std::string& base = "") {
    FIO_PATH directory(path + "/");
    directory.become_absolute(base);
    return directory.fullpath();
}

// Never destroyed either.
const std::string& start_directory =
    *new std::string(directory_path(FIO_FILE_SYSTEM::get_current_directory()));

bool holds(const FIO_PATH& directory, const std::string& name, FIO_PATH* found) {
    *found = directory.fullpath() + name;
    found->become_simplified();
    return FIO_FILE_SYSTEM::exists(*found);
}

} // namespace

void gen_set_project(const FIO_PATH& directory, const FIO_PATH& output, const std::string& library_paths,
                     const std::string& revision) {
    PROJECT project;
    if (!directory.empty()) {
        project.directory = directory_path(directory.fullpath());
        if (!output.empty()) project.output = directory_path(output.fullpath(), project.directory);
        project.library_paths = library_paths;
        project.revision = revision;
    }
    const std::lock_guard lock(project_mutex);
    shared_project() = project;
}

FIO_PATH gen_get_project_dir_path() {
    const PROJECT project = get_project();
    return project.directory.empty() ? directory_path(FIO_FILE_SYSTEM::get_current_directory())
                                     : project.directory;
}

FIO_PATH gen_get_db_dir_path() {
    return gen_get_db_dir_path_string();
}

std::string gen_get_db_dir_path_string() {
    return gen_get_project_dir_path().fullpath() + GEN_DB_DIR_NAME + "/";
}

std::string gen_get_incr_db_dir_path_string() {
    return gen_get_project_dir_path().fullpath() + "incremental_db/";
}

FIO_PATH gen_get_project_output_directory() {
    const PROJECT project = get_project();
    return project.output.empty() ? gen_get_project_or_start_dir_path() : project.output;
}

std::string gen_get_project_revision() {
    return get_project().revision;
}

FIO_PATH gen_get_project_or_start_dir_path() {
    const PROJECT project = get_project();
    return project.directory.empty() ? start_directory : project.directory;
}

std::string gen_get_project_library_paths() {
    return get_project().library_paths;
}

std::vector<FIO_PATH> gen_project_lib_fio_paths() {
    const PROJECT project = get_project();
    std::vector<FIO_PATH> paths;
    for (const FIO_PATH& path : FIO_FIND(project.library_paths).get_paths())
        paths.emplace_back(directory_path(path.fullpath(), project.directory));
    return paths;
}

FIO_PATH gen_find_file(const std::string& name) {
    FIO_PATH found(name);
    if (found.empty()) return {};
    if (found.absolute()) return FIO_FILE_SYSTEM::exists(found) ? found : FIO_PATH();
    if (holds(gen_get_project_dir_path(), name, &found)) return found;
    for (const FIO_PATH& library : gen_project_lib_fio_paths())
        if (holds(library, name, &found)) return found;
    for (const FIO_PATH& library : gen_get_default_lib_fio_paths())
        if (holds(library, name, &found)) return found;
    return {};
}
