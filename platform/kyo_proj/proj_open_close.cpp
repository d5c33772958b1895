#include "proj_database.h"
#include "proj_lock.h"
#include "proj_open_project.h"
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <msg_tell.h>
#include <proj_dyn_impl.h>
#include <yux_zeb.h>
#include <zyl_gen.h>
#include <zyl_ntfq.h>

static ZEB_MANAGER& zeb() {
    return *ZEB_MANAGER::get_zeb_manager();
}

static PROJ_LOCK& project_lock() {
    static PROJ_LOCK& lock = *new PROJ_LOCK;
    return lock;
}

// A link to a project file elsewhere, such as one on a desktop, stands for that file, unless settings lie
// beside the link.
static FIO_PATH behind_link(const FIO_PATH& path) {
    std::error_code error;
    if (!std::filesystem::is_symlink(path.fullpath(), error)) return path;
    const std::string target = std::filesystem::canonical(path.fullpath(), error);
    std::string revision;
    zeb().get_active_revision_for_project(path.full_directory(), path.base(), "", &revision);
    return error || FIO_FILE_SYSTEM::exists(path.full_directory() + revision + ".ksf") ? path
                                                                                       : FIO_PATH(target);
}

FIO_PATH PROJ_PROJECT::to_project_file(const std::string& project) {
    FIO_PATH path = project;
    if (gen_stricmp(path.extension().c_str(), "kpf") != 0) path = project + ".kpf";
    path.become_absolute();
    return behind_link(path);
}

static std::string get_lock_file(const FIO_PATH& project) {
    return project.full_directory() + GEN_DB_DIR_NAME + "/lock_" + project.base();
}

// Whether nobody refuses: the first of the two asks, the second lets windows save and close.
static bool ask(const char* first, const char* second) {
    return ntfq_broadcast_notify(first) && ntfq_broadcast_notify(second);
}

// Returns the status of an opening that has told its reason.
static PROJ_STATUS tell(const std::string& reason) {
    MSG_O message;
    message.fill_args("%1!s!/OPROJ_NOT_OPENED", reason);
    msg_tell(message, MSG_POST_TYPE_ERROR);
    return PROJ_NOT_OPENED;
}

// What an opening does between the question to the windows and its last notification.
static PROJ_STATUS open_files(const FIO_PATH& path, std::string revision, bool force) {
    const std::string database = path.full_directory() + GEN_DB_DIR_NAME + "/";
    if (revision.empty())
        zeb().get_active_revision_for_project(path.full_directory(), path.base(), "", &revision);
    if (!FIO_FILE_SYSTEM::create_directory(database)) return PROJ_NO_DATABASE_DIRECTORY;
    if (!project_lock().take(get_lock_file(path)) && !force) return PROJ_OPEN_ELSEWHERE;
    if (!proj_clear_other_version(database, revision)) return PROJ_OLD_DATABASE_NOT_REMOVED;
    if (!zeb().open_project(path.full_directory().c_str(), path.base().c_str(), revision.c_str())) {
        const bool is_read = zeb().get_last_error_status() != ZEB_MANAGER::FILE_NOT_READ;
        return is_read ? PROJ_ACCESS_DENIED : tell(zeb().get_failure());
    }
    proj_note_database_version(database, revision);
    return PROJ_SUCCESS;
}

PROJ_STATUS PROJ_PROJECT::check_files(const FIO_PATH& path, const std::string& revision) {
    const std::string settings = path.full_directory() + revision + ".ksf";
    if (!ZEB_MANAGER::can_read_file(settings)) return tell(ZEB_MANAGER::explain_unread_file(settings));
    const std::string database = path.full_directory() + GEN_DB_DIR_NAME + "/";
    if (!FIO_FILE_SYSTEM::exists(database)) {
        const bool can_be_made = FIO_FILE_SYSTEM::can_replace(get_lock_file(path)) &&
                                 proj_can_make_database(path.full_directory());
        return can_be_made ? PROJ_SUCCESS : PROJ_NO_DATABASE_DIRECTORY;
    }
    proj_free_names(database);
    return proj_is_database_writable(database, revision) ? PROJ_SUCCESS : PROJ_DATABASE_READ_ONLY;
}

// Whether another process has the project open.
static bool is_open_elsewhere(const FIO_PATH& path) {
    const std::string lock = get_lock_file(path);
    return FIO_FILE_SYSTEM::exists(lock) && !PROJ_LOCK().take(lock);
}

PROJ_STATUS PROJ_PROJECT::open(const std::string& project, const std::string& revision, bool force) {
    const FIO_PATH path = to_project_file(project);
    if (!FIO_FILE_SYSTEM::exists(path)) return PROJ_FILE_NOT_FOUND;
    std::error_code error;
    if (!std::filesystem::is_regular_file(path.fullpath(), error) || !std::ifstream(path.fullpath()))
        return PROJ_ACCESS_DENIED;
    std::vector<std::string> revisions;
    if (!zeb().get_list_of_revisions_for_project(path.fullpath().c_str(), &revisions))
        return tell(ZEB_MANAGER::explain_unread_file(path.fullpath()));
    if (!revision.empty() && std::ranges::find(revisions, revision) == revisions.end()) {
        tell("Project \"" + path.fullpath() + "\" has no revision \"" + revision + '"');
        return PROJ_NO_SUCH_REVISION;
    }
    // The open project stays until there is nothing in the way of this one, which may be the same. By a link,
    // projects may share their file.
    force = force || std::filesystem::equivalent(get_lock_file(path),
                                                 get_lock_file(zeb().get_project_full_path()), error);
    if (!force && is_open_elsewhere(path)) return PROJ_OPEN_ELSEWHERE;
    PROJ_STATUS status =
        check_files(path, revision.empty() && !revisions.empty() ? revisions.front() : revision);
    if (status != PROJ_SUCCESS) return status;
    if (zeb().is_project_open() && !proj_dyn_impl_close_project()) return PROJ_NOT_OPENED;
    project_lock().release();

    status = PROJ_NOT_OPENED;
    if (ask(NTFQ_MSG_PRE_NOTIFY_PROJECT_OPEN, NTFQ_MSG_NOTIFY_PROJECT_OPEN))
        status = open_files(path, revision, force);
    if (status != PROJ_SUCCESS) project_lock().release();
    ntfq_broadcast_notify(NTFQ_MSG_POST_NOTIFY_PROJECT_OPEN, static_cast<std::uint64_t>(status));
    return status;
}

// Writes the settings and closes the project. Settings that are read-only stay as they were, as the user was
// told when he opened the project or changed them. When the project's folder is gone, there is no place for
// them.
static bool close_files() {
    if (zeb().close_project(true)) return true;
    const auto& unwritten = zeb().get_unwritten_files();
    if (!FIO_FILE_SYSTEM::exists(zeb().get_project_path()) ||
        std::ranges::all_of(unwritten, proj_is_read_only))
        return zeb().close_project(false);
    MSG_YN question;
    question.fill_args("%1!s!. Do you want to close the project without these "
                       "settings?/YNPROJ_CANT_WRITE_SETTINGS",
                       zeb().get_failure());
    return msg_tell(question, MSG_POST_TYPE_ERROR) == MSG_PROMPT::MSG_VALUE_YES && zeb().close_project(false);
}

bool proj_dyn_impl_close_project() {
    if (!zeb().is_project_open()) return false;
    const bool closed =
        ask(NTFQ_MSG_PRE_NOTIFY_PROJECT_CLOSE, NTFQ_MSG_NOTIFY_PROJECT_CLOSE) && close_files();
    if (closed) {
        PROJ_OPEN_PROJECT::get().reset();
        project_lock().release();
    }
    ntfq_broadcast_notify(NTFQ_MSG_POST_NOTIFY_PROJECT_CLOSE, closed ? 1 : 0);
    return closed;
}

PROJ_PROJECT_BASE* proj_dyn_impl_get_current() {
    return PROJ_PROJECT::get_current();
}

PROJ_STATUS proj_dyn_impl_open_project(const std::string& project_file, const std::string& revision,
                                       bool force) {
    return PROJ_PROJECT::open(project_file, revision, force);
}

PROJ_STATUS proj_dyn_impl_check_database(const std::string& project_file, const std::string& revision,
                                         std::string* version) {
    return PROJ_PROJECT::check_database_and_setting_files(project_file, version, revision);
}
