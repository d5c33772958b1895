/*
 * Answers questions about the open project by asking the settings manager anew on each call, so no
 * name, path or revision is cached here. The one object keeps just the report sink and the loaded
 * design, which reset() drops; the flow flag belongs to the whole process and outlives a reset.
 * Changes go through the same manager: add_file() takes its write lock, adds an assignment and
 * releases the lock, and save() commits the settings files. PROJ_PROJECT::get_current() hands the
 * object out only while a project is open.
 */
#include "proj_open_project.h"
#include <filesystem>
#include <unistd.h>
#include <yux_zeb.h>
#include <zyl_gen.h>
#include <zyl_msg.h>

// Kept outside the object because set_flow_active() is static and needs no open project.
static bool is_flow_active = false;

static ZEB_MANAGER& zeb() {
    return *ZEB_MANAGER::get_zeb_manager();
}

void PROJ_PROJECT_BASE::set_flow_active(bool active) {
    is_flow_active = active;
}

PROJ_OPEN_PROJECT& PROJ_OPEN_PROJECT::get() {
    static PROJ_OPEN_PROJECT& project = *new PROJ_OPEN_PROJECT; // looked at until the process ends
    return project;
}

FIO_PATH PROJ_OPEN_PROJECT::get_project_file() {
    return zeb().get_project_full_path();
}
std::string PROJ_OPEN_PROJECT::get_directory() {
    return zeb().get_project_path();
}
std::string PROJ_OPEN_PROJECT::get_name() {
    return zeb().get_project_name();
}
std::string PROJ_OPEN_PROJECT::get_database_directory() {
    return gen_get_db_dir_path_string();
}
std::string PROJ_OPEN_PROJECT::get_revision() {
    return zeb().get_active_revision_name();
}

bool PROJ_OPEN_PROJECT::has_revision(const std::string& name) {
    return zeb().is_revision_included_in_project(name.c_str());
}

PROJ_STATUS PROJ_OPEN_PROJECT::add_revision(const std::string& name) {
    // A bad name and a name that is taken give the same status. With "a/b" the slash decides, and
    // the manager is not asked.
    if (contains_illegal_characters(name) || !zeb().find_revision(name).empty())
        return PROJ_ILLEGAL_REVISION_NAME;
    return zeb().add_revision_to_project(name.c_str(), false, nullptr) == ZEB_MANAGER::SUCCESS
               ? PROJ_SUCCESS
               : PROJ_ACCESS_DENIED;
}

PROJ_REVISION* PROJ_OPEN_PROJECT::get_active_revision_object() {
    // The address is that of a member, so it stays the same when another revision becomes active.
    return get_revision().empty() ? nullptr : &m_revision;
}

// A file without any write permission counts as read-only for everybody, the administrator included.
bool proj_is_read_only(const std::string& path) {
    std::error_code error;
    const auto status = std::filesystem::status(path, error);
    if (!std::filesystem::exists(status)) return false;
    constexpr auto WRITABLE = std::filesystem::perms::owner_write | std::filesystem::perms::group_write |
                              std::filesystem::perms::others_write;
    // Mode 0444 has none of the three bits and is read-only at once, even for root, whom access()
    // would let write. Mode 0644 passes that test through the owner's bit, and access() then
    // decides for this user.
    return (status.permissions() & WRITABLE) == std::filesystem::perms::none ||
           access(path.c_str(), W_OK) != 0;
}

bool PROJ_OPEN_PROJECT::has_read_only_settings() {
    return proj_is_read_only(zeb().get_project_full_path()) ||
           proj_is_read_only(zeb().get_active_revision_path());
}

std::string PROJ_OPEN_PROJECT::get_variable_value(int variable) {
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(variable);
    const char* value = zeb().get_global_assignment(&request);
    // A std::string can't be built from null. An absent assignment and an empty one therefore look
    // alike to the caller.
    return value ? value : "";
}

int PROJ_OPEN_PROJECT::check_ready_to_switch(bool, bool, bool, bool) {
    return is_flow_active ? 1 : 0;
}

int PROJ_OPEN_PROJECT::get_state() {
    return has_read_only_settings() ? 2 : 1;
}

// By another link, a file has another path, but the same one within the project.
static bool has_file(const std::string& relative) {
    const std::string name = FIO_PATH(relative).filename();
    std::vector<ZEB_ASSIGNMENT*> assignments;
    zeb().get_global_assignment_coll(nullptr, &assignments, true);
    // The tests go from cheap to dear. For "src/top.v", a stored "old/top.v" gets past the test of
    // the ending, and only the comparison of the relative paths rejects it.
    for (const ZEB_ASSIGNMENT* assignment : assignments)
        if (zeb_test_variable_trait_of(assignment->get_type(), ZEB_TRAIT_FILE) &&
            std::string_view(assignment->get_unmodified_value(false))
                .ends_with(name) && // spares most of them
            relative == FIO_PATH(assignment->get_value(false)).get_relative_to(zeb().get_project_path()))
            return true;
    return false;
}

bool PROJ_OPEN_PROJECT::add_file(const std::string& name) {
    FIO_PATH path = name;
    // Relative and absolute names both end as a path relative to the project, the form that
    // has_file() compares and the assignment stores.
    path.become_absolute(get_directory());
    const std::string relative = path.get_relative_to(get_directory());
    // Nothing to add counts as success and is settled before the lock is taken.
    if (name.empty() || has_file(relative)) return true;
    ZEB_WRITE_LOCK lock(&zeb());
    if (!lock) return false;
    const ZEB_VARIABLE_TYPE_ENUM type = zeb_fio_file_type_to_var_type(fio_get_file_type(name), false);
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(type != 0 ? type : ZEB_VARIABLE_SOURCE_FILE);
    request.set_value_string(relative.c_str());
    const bool added = zeb().set_global_assignment(&request);
    // release() stands first so that it is also called when the assignment was refused.
    return lock.release() && added;
}

bool PROJ_OPEN_PROJECT::save() {
    return zeb().commit_files_to_disk(true, false);
}

bool PROJ_OPEN_PROJECT::flow_is_active() {
    return is_flow_active;
}

void PROJ_OPEN_PROJECT::reset() {
    // The design is owned and freed here; the report belongs to its caller and is only forgotten.
    m_revision.uninit_lox_cmp_action_pt_instance();
    m_report = nullptr;
}
