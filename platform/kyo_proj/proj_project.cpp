#include "proj_database.h"
#include "proj_open_project.h"
#include <cstring>
#include <filesystem>
#include <yux_zeb.h>
#include <zyl_gen.h>
#include <zyl_ntfq.h>

static ZEB_MANAGER& zeb() {
    return *ZEB_MANAGER::get_zeb_manager();
}

PROJ_PROJECT* PROJ_PROJECT::get_current() {
    return zeb().is_project_open() ? &PROJ_OPEN_PROJECT::get() : nullptr;
}

bool PROJ_PROJECT::exists(const std::string& project) {
    return !project.empty() && FIO_FILE_SYSTEM::exists(to_project_file(project));
}

bool PROJ_PROJECT::contains_illegal_characters(const std::string& name, std::string* which) {
    for (const char c : name) {
        const bool control = static_cast<unsigned char>(c) < ' ' || c == 0x7F;
        if (!control && !std::strchr("/\\:*?\"<>|", c)) continue;
        if (which) *which = c;
        return true;
    }
    return name.empty();
}

PROJ_STATUS PROJ_PROJECT::create(const std::string& project, const std::string& revision,
                                 bool with_revision) {
    const FIO_PATH path = to_project_file(project);
    if (contains_illegal_characters(path.base())) return PROJ_ILLEGAL_PROJECT_NAME;
    const std::string name = revision.empty() ? path.base() : revision;
    if (with_revision && contains_illegal_characters(name)) return PROJ_ILLEGAL_REVISION_NAME;
    if (FIO_FILE_SYSTEM::exists(path) || !FIO_FILE_SYSTEM::create_directory(path.full_directory()))
        return PROJ_ACCESS_DENIED;
    ZEB_PROJECT_FILE file;
    if (with_revision) {
        // Settings that lie there already become the revision's.
        const std::string settings = path.full_directory() + name + ".ksf";
        if (!FIO_FILE_SYSTEM::exists(settings) && !FIO_FILE_SYSTEM::replace(settings, ""))
            return PROJ_ACCESS_DENIED;
        file.revisions.push_back(name);
    }
    return file.write(path.fullpath()) ? PROJ_SUCCESS : PROJ_ACCESS_DENIED;
}

PROJ_STATUS PROJ_PROJECT::set_active_revision(const std::string& revision) {
    if (!zeb().is_revision_included_in_project(revision.c_str())) return PROJ_NO_SUCH_REVISION;
    const std::string database = gen_get_db_dir_path_string();
    if (!proj_clear_other_version(database, revision)) return PROJ_OLD_DATABASE_NOT_REMOVED;
    if (!zeb().set_active_revision_name(revision.c_str(), true, true)) return PROJ_ACCESS_DENIED;
    proj_note_database_version(database, revision);
    ntfq_broadcast_notify(NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED); // windows show the current revision
    return PROJ_SUCCESS;
}

PROJ_STATUS PROJ_PROJECT::check_database_and_setting_files(const std::string& project, std::string* version,
                                                           const std::string& revision) {
    const FIO_PATH path = to_project_file(project);
    std::string name = revision;
    if (name.empty()) zeb().get_active_revision_for_project(path.full_directory(), path.base(), "", &name);
    return proj_check_database_version(path.full_directory() + GEN_DB_DIR_NAME + "/", name, version);
}

bool PROJ_PROJECT::copy_sdc_file(const std::string& revision, const std::string& based_on) {
    const std::string directory = zeb().get_project_path();
    const std::string original = directory + based_on + ".sdc";
    return !FIO_FILE_SYSTEM::exists(original) ||
           FIO_FILE_SYSTEM::copy(original, directory + revision + ".sdc", true);
}

void PROJ_PROJECT::set_archived_files_list(std::vector<std::string>*) {}

// Copies a file that lies below the project's directory to the same place below another.
static bool copy_along(const std::string& relative, const std::string& directory) {
    const FIO_PATH target = directory + relative;
    return FIO_FILE_SYSTEM::create_directory(target.full_directory()) &&
           FIO_FILE_SYSTEM::copy(zeb().get_project_path() + relative, target, true);
}

PROJ_STATUS PROJ_PROJECT::copy_project(const std::string& directory, const std::string& name,
                                       const std::string& revision, bool copy_source,
                                       std::vector<std::string>* files) {
    if (contains_illegal_characters(name)) return PROJ_ILLEGAL_PROJECT_NAME;
    if (!zeb().is_revision_included_in_project(revision.c_str())) return PROJ_NO_SUCH_REVISION;
    const std::string origin = zeb().get_project_path();
    FIO_PATH target = directory + "/";
    target.become_absolute();
    std::error_code error;
    if (std::filesystem::equivalent(target.fullpath(), origin,
                                    error) || // the copy would replace the original
        !FIO_FILE_SYSTEM::create_directory(target))
        return PROJ_ACCESS_DENIED;

    bool copied = true;
    const auto relocate = [&](const std::string& file) {
        FIO_PATH path = file;
        path.become_absolute(origin);
        const std::string relative = path.get_relative_to(origin);
        const bool is_below = FIO_PATH(relative).relative() && !relative.starts_with("../");
        if (!copy_source || !is_below || !std::filesystem::is_regular_file(path.fullpath()))
            return path.fullpath();
        copied = copy_along(relative, target.fullpath()) && copied;
        if (files) files->push_back(path.fullpath());
        return relative;
    };
    ZEB_PROJECT_FILE project_file;
    project_file.revisions = {revision};
    if (!zeb().export_revision(revision, target.fullpath(), relocate) || !copied ||
        !project_file.write(target.fullpath() + name + ".kpf"))
        return PROJ_ACCESS_DENIED;
    // What the compiler finds by the revision's name.
    for (const char* extension : {".sdc", ".parts", ".names", ".sim.vcd"})
        if (FIO_FILE_SYSTEM::exists(origin + revision + extension) &&
            !copy_along(revision + extension, target.fullpath()))
            return PROJ_ACCESS_DENIED;
    return PROJ_SUCCESS;
}
