/*
 * Works on projects by name and on the open one: creates them, switches and adds revisions, and
 * copies one revision into a project of its own. Names and existing files are checked first,
 * inputs and settings are written next, and the entry that makes them a project or a revision
 * comes last, so that a failure on the way leaves loose files rather than a half-made project. The
 * files named in REVISION_INPUTS go along both when a revision is added and when a project is
 * copied. The settings manager is the shared state that supplies the open project's path and
 * revisions.
 */
#include "proj_database.h"
#include "proj_open_project.h"
#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fio_list.h>
#include <fstream>
#include <yux_zeb.h>
#include <zyl_gen.h>
#include <zyl_msg.h>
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
        // Without the cast, where char is signed, the bytes of UTF-8 letters would be negative and
        // count as control characters: 0xC3 would be -61, which is below the space.
        const bool control = static_cast<unsigned char>(c) < ' ' || c == 0x7F;
        if (!control && !std::strchr("/\\:*?\"<>|", c)) continue;
        if (which) *which = c;
        return true;
    }
    // The files of ".." would be called "...kpf" and the like, which hides them.
    const bool has_no_name = name.find_first_not_of(". ") == name.npos;
    // An empty name is illegal too; `which` then becomes empty, as there is no character to show.
    if (has_no_name && which) *which = name.substr(0, 1);
    return has_no_name;
}

PROJ_STATUS PROJ_PROJECT::create(const std::string& project, const std::string& revision,
                                 bool with_revision) {
    const FIO_PATH path = to_project_file(project);
    if (contains_illegal_characters(path.base())) return PROJ_ILLEGAL_PROJECT_NAME;
    // Without a revision this name is not checked, because nothing is written under it.
    const std::string name = revision.empty() ? path.base() : revision;
    if (with_revision && contains_illegal_characters(name)) return PROJ_ILLEGAL_REVISION_NAME;
    // A project file that exists is never replaced here, and the directory is only made once that
    // is settled.
    if (FIO_FILE_SYSTEM::exists(path) || !FIO_FILE_SYSTEM::create_directory(path.full_directory()))
        return PROJ_ACCESS_DENIED;
    ZEB_PROJECT_FILE file;
    if (with_revision) file.revisions.push_back(name);
    // Settings that lie there already become the revision's.
    const std::string settings = path.full_directory() + name + ".ksf";
    // Remembers whether the settings file is made by this call, for only then may the failure path
    // below remove it.
    const bool needs_settings = with_revision && FIO_FILE_SYSTEM::is_missing(settings);
    if (needs_settings && !FIO_FILE_SYSTEM::replace(settings, "")) return PROJ_ACCESS_DENIED;
    // The project file comes last, since exists() takes it as the sign that there is a project.
    if (file.write(path.fullpath())) return PROJ_SUCCESS;
    if (needs_settings) FIO_FILE_SYSTEM::remove(settings);
    return PROJ_ACCESS_DENIED;
}

PROJ_STATUS PROJ_PROJECT::set_active_revision(const std::string& revision) {
    if (!zeb().is_revision_included_in_project(revision.c_str())) return PROJ_NO_SUCH_REVISION;
    const std::string database = gen_get_db_dir_path_string();
    // This can delete a database, so it follows the membership test: a mistyped name costs
    // nothing. It precedes the switch, so that a database which can't be removed leaves the active
    // revision as it was.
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
    // The project is given by its directory and base name, not taken from the open one.
    if (name.empty()) zeb().get_active_revision_for_project(path.full_directory(), path.base(), "", &name);
    return proj_check_database_version(path.full_directory() + GEN_DB_DIR_NAME + "/", name, version);
}

std::string PROJ_PROJECT::find_sharing_project(const std::string& revision) {
    const std::filesystem::path own_file = zeb().get_project_full_path(), folder = own_file.parent_path();
    std::vector<std::string> files;
    const bool is_whole = fio_list(folder.string(), &files);
    for (const std::filesystem::path name : files) {
        std::error_code error;
        std::vector<std::string> names;
        // With a.kpf open and the revision "r1", notes.txt falls out by its extension and a.kpf as
        // the project itself, while a b.kpf that lists "r1" gives "b". A list that can't be read
        // skips the search in `names` and counts as a match.
        if (name.extension() == own_file.extension() && name != own_file.filename() &&
            std::filesystem::is_regular_file(folder / name, error) &&
            (!zeb().get_list_of_revisions_for_project((folder / name).c_str(), &names) ||
             std::ranges::find(names, revision) != names.end()))
            return name.stem();
    }
    // After an incomplete listing the folder's path is the answer, because any text that isn't
    // empty means that the settings may be shared.
    return is_whole ? "" : folder.string();
}

bool PROJ_PROJECT::has_input(const std::string& path) {
    std::error_code error;
    // symlink_status() looks at the link itself, so a link without a target still counts. A name
    // that is too long for the file system can't exist, and that error is therefore taken like
    // not_found.
    const auto type = std::filesystem::symlink_status(path, error).type();
    // Any other error is that of a disk which doesn't answer.
    return type != std::filesystem::file_type::not_found && error != std::errc::filename_too_long;
}

bool PROJ_PROJECT::have_same_bytes(const std::string& first, const std::string& second) {
    std::error_code error;
    const auto size = std::filesystem::file_size(first, error); // only files have one
    // On an error file_size() returns the largest uintmax_t, which differs from the first size, so
    // a missing second file gives false.
    if (error || std::filesystem::file_size(second, error) != size) return false;
    std::ifstream one(first, std::ios::binary), other(second, std::ios::binary);
    // A short last block sets the stream's fail bit, but gcount() still tells its length. 100000
    // bytes are compared as 65536 and 34464, and the third read yields 0 and ends the loop.
    for (char bytes[1 << 16], others[1 << 16]; one.read(bytes, sizeof(bytes)).gcount() > 0;)
        if (!other.read(others, one.gcount()) || std::memcmp(bytes, others, one.gcount()) != 0) return false;
    // The loop ends alike at the end of the file, on a read error and when the file was never
    // opened; these tests tell them apart. Two empty files are equal without a single pass.
    return one.is_open() && !one.bad();
}

// A copy keeps its time, by which a compilation knows whether the sources are newer than their simulation. A
// link to what can't be reached now stays one: its copy must not pass for a revision without that file.
static bool copy_file(const FIO_PATH& from, const FIO_PATH& to) {
    if (FIO_FILE_SYSTEM::exists(from)) return FIO_FILE_SYSTEM::copy(from, to, true, true);
    // copy_symlink() fails when something is already at the target.
    FIO_FILE_SYSTEM::remove_if_exists(to);
    std::error_code error;
    std::filesystem::copy_symlink(from.fullpath(), to.fullpath(), error);
    return !error;
}

static void tell_used_file(const std::string& path) {
    MSG_W message;
    message.fill_args("The revision uses the file %1!s!, which was there already./WPROJ_FILE_IS_USED", path);
    message.post();
}

// False when one can't be written, which is the last of `copies`.
static bool copy_inputs(const std::string& from, const std::string& to, std::vector<std::string>* copies) {
    const std::string directory = zeb().get_project_path();
    for (const char* extension : PROJ_PROJECT::REVISION_INPUTS) {
        const std::string original = directory + from + extension, copy = directory + to + extension;
        // What lies under the new name goes before the original. From "a" to "b", an existing
        // b.sdc is kept and told of, while a.parts is still copied to b.parts. An empty `from`
        // copies nothing, but files that are there are told of all the same.
        if (PROJ_PROJECT::has_input(copy)) {
            tell_used_file(copy);
        } else if (!from.empty() && PROJ_PROJECT::has_input(original)) {
            // Noted before the copy is tried, so that the caller can remove a half-written file
            // and finds its path at the end of the list.
            copies->push_back(copy);
            if (!copy_file(original, copy)) return false;
        }
    }
    return true;
}

// The revision comes last: on a full disk it could not be taken out of the project again.
bool PROJ_PROJECT::add_revision_based_on(const std::string& based_on, const std::string& revision,
                                         std::string* unwritten) {
    std::vector<std::string> copies;
    const bool is_copied = copy_inputs(based_on, revision, &copies);
    // The manager is only asked once all copies exist.
    if (is_copied && zeb().add_revision_to_project(revision.c_str(), !based_on.empty(), based_on.c_str()) ==
                         ZEB_MANAGER::SUCCESS)
        return true;
    if (!is_copied) *unwritten = copies.back();
    // The list holds just what this call set out to copy, so inputs that the revision had before
    // stay.
    for (const std::string& copy : copies)
        FIO_FILE_SYSTEM::remove(copy);
    return false;
}

void PROJ_PROJECT::set_archived_files_list(std::vector<std::string>*) {}

namespace {

// A project with one revision of the open one, in another directory.
class PROJECT_COPY {
public:
    // `directory` must end with a separator, since file names are appended to it as they are.
    PROJECT_COPY(const std::string& directory, const std::string& name, const std::string& revision)
        : m_directory(directory)
        , m_revision(revision)
        , m_project_file(directory + name + ".kpf")
        , m_settings_file(directory + revision + ".ksf") {}

    // Finds out what belongs to it; `sources` gets the paths of the source files that are copied.
    bool plan(bool copy_source, std::vector<std::string>* sources) {
        // The answer is a relative path for a file that goes along or is already in the target,
        // and otherwise the original's full path, which holds from any directory.
        const auto relocate = [&](const std::string& file) {
            FIO_PATH path = file;
            path.become_absolute(m_origin);
            const std::string relative = path.get_relative_to(m_origin);
            // A path such as "../lib/b.v" leaves the project, and appended to the target's
            // directory it would leave that too.
            const bool is_below = FIO_PATH(relative).relative() && !relative.starts_with("../");
            std::error_code error;
            // Or the copy would save into the original's session.
            const bool is_wanted = copy_source || fio_get_extension_type(file) == FIO_EXTENSION_TYPE_WDK;
            if (!is_wanted || !is_below || !std::filesystem::is_regular_file(path.fullpath(), error))
                return path.fullpath();
            // That of an earlier copy has its captures.
            if (const std::string target = m_directory + relative;
                !copy_source && !FIO_FILE_SYSTEM::is_missing(target)) {
                if (!PROJ_PROJECT::have_same_bytes(path.fullpath(), target)) tell_used_file(target);
                return relative;
            }
            m_files.push_back(relative);
            if (sources) sources->push_back(path.fullpath());
            return relative;
        };
        if (!zeb().export_revision(m_revision, relocate, &m_settings)) return false;
        // These are found by name and not through the settings. They join the files to copy but
        // not `sources`, so the caller's list doesn't show them.
        for (const char* extension : PROJ_PROJECT::REVISION_INPUTS)
            if (PROJ_PROJECT::has_input(m_origin + m_revision + extension))
                m_files.push_back(m_revision + extension);
        return true;
    }

    // Those that are there already as they would be written belong to others.
    void leave_identical_files() {
        // A file taken off the list is neither written nor removed later. A target that is the
        // original itself, as through a link, stays on the list, so has_existing_files() still
        // finds it.
        std::erase_if(m_files, [this](const std::string& file) {
            const std::string original = m_origin + file, target = m_directory + file;
            std::error_code error;
            return !std::filesystem::equivalent(original, target, error) &&
                   PROJ_PROJECT::have_same_bytes(original, target);
        });
    }

    bool has_existing_files() const {
        return !FIO_FILE_SYSTEM::is_missing(m_settings_file) ||
               !FIO_FILE_SYSTEM::is_missing(m_project_file) ||
               std::ranges::any_of(m_files, [this](const std::string& file) {
                   return !FIO_FILE_SYSTEM::is_missing(m_directory + file);
               });
    }

    // A link that is copied as one goes into the place of what is there.
    bool can_write() const {
        return FIO_FILE_SYSTEM::can_replace(m_settings_file) &&
               FIO_FILE_SYSTEM::can_replace(m_project_file) &&
               std::ranges::all_of(m_files, [this](const std::string& file) {
                   return !FIO_FILE_SYSTEM::exists(m_origin + file) ||
                          FIO_FILE_SYSTEM::can_replace(m_directory + file);
               });
    }

    bool write() const {
        ZEB_PROJECT_FILE project;
        project.revisions = {m_revision};
        // The chain stops at the first failure: directory, files, settings, and the project file
        // at the end.
        return FIO_FILE_SYSTEM::create_directory(m_directory) &&
               std::ranges::all_of(m_files, [this](const std::string& file) { return copy(file); }) &&
               FIO_FILE_SYSTEM::replace(m_settings_file, m_settings) && project.write(m_project_file);
    }

    // Removes what was written before the project file failed.
    void remove() const {
        // Goes through the whole list, including files that the failed write never reached. The
        // caller must have learnt from has_existing_files() that none of them was there before.
        for (const std::string& file : m_files)
            FIO_FILE_SYSTEM::remove(m_directory + file);
        FIO_FILE_SYSTEM::remove(m_settings_file);
    }

private:
    bool copy(const std::string& file) const {
        const FIO_PATH target = m_directory + file;
        // A file such as "src/a.v" needs its own subdirectory in the target first.
        return FIO_FILE_SYSTEM::create_directory(target.full_directory()) &&
               copy_file(m_origin + file, target);
    }

    const std::string m_origin = zeb().get_project_path();
    const std::string m_directory, m_revision, m_project_file, m_settings_file;
    std::string m_settings;
    std::vector<std::string> m_files; // relative to both directories
};

} // namespace

PROJ_STATUS PROJ_PROJECT::copy_project(const std::string& directory, const std::string& name,
                                       const std::string& revision, bool copy_source,
                                       std::vector<std::string>* files, bool overwrite) {
    if (contains_illegal_characters(name)) return PROJ_ILLEGAL_PROJECT_NAME;
    if (!zeb().is_revision_included_in_project(revision.c_str())) return PROJ_NO_SUCH_REVISION;
    // The slash is needed because file names are appended directly: "/tmp/x" and "b" must give
    // "/tmp/x/b.kpf".
    FIO_PATH target = directory + "/";
    target.become_absolute();
    std::error_code error;
    // Compares the directories themselves and not their text, so a link to the project's directory
    // is recognised. A target that doesn't exist yet gives false and is accepted.
    if (std::filesystem::equivalent(target.fullpath(), zeb().get_project_path(), error))
        return PROJ_ACCESS_DENIED; // the copy would replace the original

    PROJECT_COPY copy(target.fullpath(), name, revision);
    // Must come first, as the steps below work on the list of files that it fills.
    if (!copy.plan(copy_source, files)) return PROJ_ACCESS_DENIED;
    if (!overwrite) copy.leave_identical_files();
    if (!overwrite && copy.has_existing_files()) return PROJ_ACCESS_DENIED;
    // Asked for all files before the first is written, so that an overwrite doesn't stop halfway
    // for a reason that can be known now.
    if (!copy.can_write()) return PROJ_ACCESS_DENIED;
    if (copy.write()) return PROJ_SUCCESS;
    // With `overwrite` the files stay, because the list may name some that were there before.
    if (!overwrite) copy.remove(); // what is there would be in the way of the next try
    return PROJ_ACCESS_DENIED;
}
