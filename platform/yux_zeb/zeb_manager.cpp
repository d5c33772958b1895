/*
 * Manages the open project: its project file with the list of revisions, the active revision's
 * settings and the other loaded ones. Opening reads the project file, then one revision's
 * settings, and publishes the result; closing writes what changed, then retires the settings
 * instead of destroying them. m_file holds the revisions as they stand here, m_written_revisions
 * those last read from or written to disk. Their difference is what was changed here, and it
 * decides both whether to write and how to merge with a file that others changed meanwhile.
 */
#include "zeb_revision_settings.h"
#include "zeb_table.h"
#include "zeb_text_lines.h"
#include <algorithm>
#include <msg_tell.h>
#include <utility>
#include <wux_pirn.h>
#include <zeb_manager.h>
#include <zyl_fio.h>
#include <zyl_gen.h>
#include <zyl_ntfq.h>

ZEB_MANAGER::ZEB_MANAGER()
    : ZEB_REVISION_MANAGER(this) {}

ZEB_MANAGER::~ZEB_MANAGER() = default;

ZEB_MANAGER* ZEB_MANAGER::get_zeb_manager() {
    // Never destroyed: its assignments are looked at until the end.
    static ZEB_MANAGER* const manager = new ZEB_MANAGER;
    return manager;
}

// --- the project ---

bool ZEB_MANAGER::open_project(const char* directory, const char* name, const char* revision, bool, bool,
                               bool, bool, bool) {
    // The project that is open is closed first, with its changes written; if that fails, it stays
    // open and the new one is not read.
    if (m_open && !close_project(true)) return false;
    const FIO_PATH path = ZEB_PROJECT_FILE::find(directory ? directory : "", name);
    ZEB_PROJECT_FILE file;
    if (!file.read(path.fullpath())) return fail_to_read(path.fullpath());
    std::string current = revision ? revision : "";
    // Without a requested revision the first one in the file becomes active; a project without
    // revisions goes on with an empty name.
    if (current.empty() && !file.revisions.empty()) current = file.revisions.front();
    if (!current.empty() && !file.has(current)) return fail(UNKNOWN_ERROR);

    // Nothing of the new project is stored before this point, so the returns above need no
    // cleanup. From here on a failure has to go through forget_project().
    m_name = name;
    m_directory = path.full_directory();
    m_project_file = path.fullpath();
    m_file = std::move(file);
    m_written_revisions = m_file.revisions;
    m_open = true;
    auto settings = load_settings(current);
    if (!settings) {
        forget_project();
        return false;
    }
    set_settings(std::move(settings));
    publish_project();
    return true;
}

bool ZEB_MANAGER::close_project(bool write_files) {
    if (!m_open) return false;
    // Comes before the writing below, because it may add a revision to the project.
    if (write_files && !m_transient && !keep_settings_without_revision()) return false;
    // Returns before anything is dropped, so after a failed write the project is still open with
    // its changes in memory.
    if (write_files && !write_changed_files(get_all_settings())) return false;
    forget_project();
    return true;
}

bool ZEB_MANAGER::keep_settings_without_revision() {
    // Only assignments made in a project without a revision need care. They become a revision
    // named after the project, unless a settings file of that name exists; then they are only
    // listed in a warning, and closing goes on.
    if (!m_settings->get_name().empty() || m_settings->get_assignments().empty()) return true;
    const std::string path = get_settings_path(m_name);
    if (!FIO_FILE_SYSTEM::exists(path))
        return add_revision_to_project(m_name.c_str(), false, nullptr) == SUCCESS;
    MSG_O message;
    message.fill_args(
        "Project \"%1!s!\" has no revision, and the settings file \"%2!s!\" is not its own. What "
        "was set in the project is not kept:\n%3!s!/OZEB_SETTINGS_NOT_KEPT",
        m_name, path, m_settings->get_text());
    msg_tell(message, MSG_POST_TYPE_WARNING);
    return true;
}

void ZEB_MANAGER::forget_project() {
    m_open = false;
    reset_filters();
    reset_locks();
    m_side_revisions.clear();
    // Assignments point to their settings and may be looked at after closing, so the settings move
    // to the retired ones.
    for (auto& [name, settings] : m_loaded)
        m_retired.push_back(std::move(settings));
    m_loaded.clear();
    m_retired.push_back(m_settings); // that of a project without a revision is not among them
    // Nameless, empty settings take the place of the old ones, so m_settings can still be used
    // without a project.
    set_settings(std::make_shared<ZEB_REVISION_SETTINGS>("", ""));
    m_file = {};
    m_written_revisions.clear();
    m_name.clear();
    m_directory.clear();
    m_project_file.clear();
    publish_project();
}

void ZEB_MANAGER::publish_project() const {
    std::string libraries;
    // Joins the library paths in the order of the assignments: "a" and "b" give "a;b".
    for (const ZEB_ASSIGNMENT* assignment : m_settings->get_assignments())
        if (assignment->get_type() == ZEB_VARIABLE_LIBRARY_PATHS ||
            assignment->get_type() == ZEB_VARIABLE_LIBRARY_PATH)
            libraries +=
                (libraries.empty() ? "" : ";") + std::string(assignment->get_unmodified_value(false));
    gen_set_project(m_directory, FIO_PATH(), libraries, get_active_revision_name());
}

void ZEB_MANAGER::publish_libraries(ZEB_VARIABLE_TYPE_ENUM type) const {
    if (type == ZEB_VARIABLE_LIBRARY_PATHS || type == ZEB_VARIABLE_LIBRARY_PATH) publish_project();
}

bool ZEB_MANAGER::set_revisions(NAMES revisions) {
    // After the swap `revisions` holds the former list, so swapping again restores it when the
    // file cannot be written.
    m_file.revisions.swap(revisions);
    if (write_project_file()) return true;
    m_file.revisions.swap(revisions);
    return fail_to_write(m_project_file);
}

bool ZEB_MANAGER::write_project_file() {
    if (m_transient || m_file.revisions == m_written_revisions) return true;
    if (!m_file.write(m_project_file)) return false;
    m_written_revisions = m_file.revisions;
    return true;
}

// Merges the file on disk with the changes made here. Say a and b were last written, the list here
// is a and c, and the file now has a, b and d: b was removed here and goes, c was added here and
// is appended, d came from elsewhere and stays, which gives a, d, c. A revision that only the file
// dropped goes here too, unless it is the active one.
ZEB_PROJECT_FILE ZEB_MANAGER::read_project_file(NAMES* written) const {
    ZEB_PROJECT_FILE file;
    if (!file.read(m_project_file) || (file.revisions.empty() && file.other_lines.empty()))
        return m_file; // gone or empty by an accident, such as a full disk
    // Taken before the merge, so that it is the file's own list and the merged one still counts as
    // unwritten where it differs.
    if (written) *written = file.revisions;
    const auto is_changed_here = [&](const std::string& name) {
        return m_file.has(name) !=
               (std::ranges::find(m_written_revisions, name) != m_written_revisions.end());
    };
    std::erase_if(file.revisions,
                  [&](const std::string& name) { return is_changed_here(name) && !m_file.has(name); });
    for (const std::string& name : m_file.revisions)
        if (!file.has(name) && (is_changed_here(name) || name == get_active_revision_name()))
            file.revisions.push_back(name);
    return file;
}

bool ZEB_MANAGER::take_over_project_file() {
    // A project file with a mistake in it is refused here, before the write that would replace it.
    if (!zeb_find_mistake(m_project_file).empty()) return fail_to_read(m_project_file);
    // A separate copy, since read_project_file() still compares with m_written_revisions while it
    // fills this one. It keeps the former list when the file is gone or empty.
    NAMES written = m_written_revisions;
    m_file = read_project_file(&written);
    m_written_revisions = std::move(written);
    return true;
}

bool ZEB_MANAGER::take_over(ZEB_REVISION_SETTINGS* settings) {
    bool is_taken = false;
    if (!settings->take_over_file(&is_taken)) return fail_to_read(settings->get_path());
    if (!is_taken) return true;
    publish_project();
    if (!is_write_locked()) ntfq_broadcast_notify(NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED); // else the unlock tells
    return true;
}

std::string ZEB_MANAGER::explain_unread_file(const std::string& path) {
    const std::string mistake = zeb_find_mistake(path);
    return "Can't read file \"" + path + '"' + (mistake.empty() ? "" : ": " + mistake);
}

bool ZEB_MANAGER::can_read_file(const std::string& path) {
    NAMES lines;
    // A missing file counts as readable; only one that is there but fails to read does not.
    return FIO_FILE_SYSTEM::is_missing(path) || zeb_read_lines(path, &lines);
}

ZEB_REVISION_MANAGER::SETTINGS ZEB_MANAGER::get_all_settings() const {
    SETTINGS all;
    for (const auto& [name, settings] : m_loaded)
        all.push_back(settings.get());
    if (m_settings->get_name().empty()) all.push_back(m_settings.get());
    return all;
}

ZEB_REVISION_MANAGER::SETTINGS ZEB_MANAGER::get_locked_settings() const {
    SETTINGS all = get_all_settings();
    // Leaves out a side revision while its own manager holds a write lock. The active settings
    // stay in even then.
    std::erase_if(all, [this](const ZEB_REVISION_SETTINGS* settings) {
        const auto side = m_side_revisions.find(settings->get_name());
        return settings != m_settings.get() && side != m_side_revisions.end() &&
               side->second.manager->is_write_locked();
    });
    return all;
}

bool ZEB_MANAGER::write_changed_files(const SETTINGS& all) {
    if (m_transient) return true;
    m_unwritten_files.clear();
    // Merges with the file on disk only when the list changed here, so that revisions added by
    // others survive the write.
    bool written = m_file.revisions == m_written_revisions || take_over_project_file();
    if (written) written = write_project_file() || fail_to_write(m_project_file);
    // The settings come first in the condition, so they are written even when the project file
    // could not be.
    return ZEB_REVISION_MANAGER::write_changed_files(all) && written;
}

bool ZEB_MANAGER::commit_files_to_disk(bool, bool) {
    m_last_error = NO_ERROR_STATUS;
    return write_changed_files(get_all_settings());
}

bool ZEB_MANAGER::write_revision_file_using_file_category_model() {
    m_last_error = NO_ERROR_STATUS;
    // Takes over the settings file before sorting, so that the sorting works on its present
    // content.
    if (!take_over_settings_file()) return false;
    m_settings->sort_by_file_category();
    const bool written = write_changed_files(get_all_settings());
    // Inside a write lock the changes are left as they are; outside of one, a failed write takes
    // them back.
    if (!written && !is_write_locked()) take_back_changes({m_settings.get()});
    return written;
}

long long ZEB_MANAGER::get_latest_actual_time_of_files() {
    long long latest = 0;
    // The later time of the two files counts; files without a path or status are passed over, and
    // 0 means that neither had one.
    for (const std::string& path : {m_project_file, m_settings->get_path()}) {
        FIO_FILE_STATUS status;
        if (!path.empty() && FIO_FILE_SYSTEM::status(path, &status))
            latest = std::max<long long>(latest, status.modification_time);
    }
    return latest;
}

int ZEB_MANAGER::get_project_family_enum() {
    PARAMS request;
    request.set_variable_type(ZEB_VARIABLE_FAMILY);
    return pirn_get_dev_family_enum_by_string(get_global_unmodified_assignment(&request));
}

const char* ZEB_MANAGER::get_assignment_default_value(ZEB_VARIABLE_TYPE_ENUM type, const char* reserved,
                                                      bool flag, int family) {
    return zeb_get_variable_default_value(type, reserved, flag, family);
}

// --- filters and sections ---

bool ZEB_MANAGER::passes_filters(const ZEB_ASSIGNMENT& assignment) const {
    // A filter of 0 lets everything through. A type without a record fails any section filter that
    // is set.
    if (m_trait_filter != 0 && !zeb_test_variable_trait_of(assignment.get_type(), m_trait_filter))
        return false;
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(assignment.get_type());
    return m_section_filter == 0 || (record && record->section == m_section_filter);
}

bool ZEB_MANAGER::remove_all_assignments_in_section(const char* section, const char* entity) {
    if (!is_write_locked()) return fail(NOT_WRITE_LOCKED);
    const std::string wanted_section = section, wanted_entity = entity ? entity : "";
    bool removed = false;
    // An empty section matches nothing, while an empty or null entity stands for any entity. The
    // section itself must not be null.
    for (ZEB_ASSIGNMENT* assignment : m_settings->get_assignments())
        if (!wanted_section.empty() && wanted_section == assignment->get_section_identifier() &&
            (wanted_entity.empty() || wanted_entity == assignment->get_entity_name()))
            removed = assignment->remove_assignment() || removed;
    // The removal stands before `||`, so it is still carried out after an earlier one has
    // succeeded.
    return removed;
}

bool ZEB_MANAGER::check_if_assignments_exist_for_section(int kind, const char* section) {
    NAMES sections;
    get_list_of_section_identifiers(kind, &sections, "");
    // Compares whole identifiers, with upper and lower case told apart.
    return std::ranges::find(sections, section) != sections.end();
}
