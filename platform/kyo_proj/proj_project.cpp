#include "proj_database.h"
#include "proj_open_project.h"
#include <algorithm>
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
    // The files of ".." would be called "...kpf" and the like, which hides them.
    const bool has_no_name = name.find_first_not_of(". ") == name.npos;
    if (has_no_name && which) *which = name.substr(0, 1);
    return has_no_name;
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
    if (with_revision) file.revisions.push_back(name);
    // Settings that lie there already become the revision's.
    const std::string settings = path.full_directory() + name + ".ksf";
    const bool needs_settings = with_revision && !FIO_FILE_SYSTEM::exists(settings);
    if (needs_settings && !FIO_FILE_SYSTEM::replace(settings, "")) return PROJ_ACCESS_DENIED;
    if (file.write(path.fullpath())) return PROJ_SUCCESS;
    if (needs_settings) FIO_FILE_SYSTEM::remove(settings);
    return PROJ_ACCESS_DENIED;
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

std::string PROJ_PROJECT::find_sharing_project(const std::string& revision) {
    const std::filesystem::path own_file = zeb().get_project_full_path();
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(own_file.parent_path(), error)) {
        const std::filesystem::path& file = entry.path();
        std::vector<std::string> names;
        if (file.extension() == own_file.extension() && file.filename() != own_file.filename() &&
            zeb().get_list_of_revisions_for_project(file.c_str(), &names) &&
            std::ranges::find(names, revision) != names.end())
            return file.stem();
    }
    return {};
}

bool PROJ_PROJECT::copy_sdc_file(const std::string& revision, const std::string& based_on,
                                 std::string* unwritten) {
    const std::string directory = zeb().get_project_path();
    for (const char* extension : REVISION_INPUTS) {
        const std::string original = directory + based_on + extension,
                          copy = directory + revision + extension;
        if (!FIO_FILE_SYSTEM::exists(original) || FIO_FILE_SYSTEM::exists(copy) ||
            FIO_FILE_SYSTEM::copy(original, copy, false))
            continue;
        if (unwritten) *unwritten = copy;
        return false;
    }
    return true;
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
                                       std::vector<std::string>* files, bool overwrite) {
    if (contains_illegal_characters(name)) return PROJ_ILLEGAL_PROJECT_NAME;
    if (!zeb().is_revision_included_in_project(revision.c_str())) return PROJ_NO_SUCH_REVISION;
    const std::string origin = zeb().get_project_path();
    FIO_PATH target = directory + "/";
    target.become_absolute();
    std::error_code error;
    if (std::filesystem::equivalent(target.fullpath(), origin, error)) // the copy would replace the original
        return PROJ_ACCESS_DENIED;

    std::vector<std::string> copied;
    const auto relocate = [&](const std::string& file) {
        FIO_PATH path = file;
        path.become_absolute(origin);
        const std::string relative = path.get_relative_to(origin);
        const bool is_below = FIO_PATH(relative).relative() && !relative.starts_with("../");
        if (!copy_source || !is_below || !std::filesystem::is_regular_file(path.fullpath(), error))
            return path.fullpath();
        copied.push_back(relative);
        if (files) files->push_back(path.fullpath());
        return relative;
    };
    std::string settings;
    if (!zeb().export_revision(revision, relocate, &settings)) return PROJ_ACCESS_DENIED;
    for (const char* extension : REVISION_INPUTS)
        if (FIO_FILE_SYSTEM::exists(origin + revision + extension)) copied.push_back(revision + extension);

    const std::string settings_file = target.fullpath() + revision + ".ksf";
    const std::string project_file = target.fullpath() + name + ".kpf";
    const auto is_taken = [&](const std::string& file) {
        return FIO_FILE_SYSTEM::exists(target.fullpath() + file);
    };
    if (!overwrite && (FIO_FILE_SYSTEM::exists(settings_file) || FIO_FILE_SYSTEM::exists(project_file) ||
                       std::ranges::any_of(copied, is_taken)))
        return PROJ_ACCESS_DENIED;
    ZEB_PROJECT_FILE project;
    project.revisions = {revision};
    const bool is_written =
        FIO_FILE_SYSTEM::create_directory(target) &&
        std::ranges::all_of(copied, [&](const auto& file) { return copy_along(file, target.fullpath()); }) &&
        FIO_FILE_SYSTEM::replace(settings_file, settings) && project.write(project_file);
    if (is_written) return PROJ_SUCCESS;
    if (overwrite) return PROJ_ACCESS_DENIED;
    // What is there would be in the way of the next try.
    for (const std::string& file : copied)
        FIO_FILE_SYSTEM::remove(target.fullpath() + file);
    FIO_FILE_SYSTEM::remove(settings_file);
    return PROJ_ACCESS_DENIED;
}
