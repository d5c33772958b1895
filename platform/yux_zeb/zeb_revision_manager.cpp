/*
 * Reads and changes the assignments of one revision, held as shared settings in memory, under
 * counted locks. Readers take the first assignment that fits a request or collect all that do.
 * Changes need a write lock: store checks a request before it enters m_settings, and the removals
 * edit what is there. The last write_unlock writes changed files if it or an inner one asked for
 * that, and takes the changes back on failure. Failure texts, filters and the transient mode sit
 * in m_project, which side managers share.
 */
#include "zeb_revision_settings.h"
#include "zeb_table.h"
#include "zeb_text_lines.h"
#include <algorithm>
#include <fio_failure.h>
#include <zeb_manager.h>
#include <zyl_gen.h>
#include <zyl_ntfq.h>

// Empty settings without a name stand in until set_settings is called, because the other methods
// use m_settings without testing for null.
ZEB_REVISION_MANAGER::ZEB_REVISION_MANAGER(ZEB_MANAGER* project)
    : m_project(project)
    , m_settings(std::make_shared<ZEB_REVISION_SETTINGS>("", "")) {}

ZEB_REVISION_MANAGER::~ZEB_REVISION_MANAGER() = default;

const char* ZEB_REVISION_MANAGER::get_active_revision_name() const {
    return m_settings->get_name().c_str();
}

const char* ZEB_REVISION_MANAGER::get_active_revision_path() const {
    return m_settings->get_path().c_str();
}

void ZEB_REVISION_MANAGER::set_settings(std::shared_ptr<ZEB_REVISION_SETTINGS> settings) {
    m_settings = std::move(settings);
}

// Returns false so that a caller can set the status and leave in one statement.
bool ZEB_REVISION_MANAGER::fail(ERROR_STATUS status) {
    m_last_error = status;
    return false;
}

// The path and text go to the project, which gathers them for all its managers, while the status
// stays with the manager that failed.
bool ZEB_REVISION_MANAGER::fail_to_write(const std::string& path) {
    m_project->m_unwritten_files.push_back(path);
    m_project->m_failure = "Can't write file \"" + path + '"' + fio_get_failure(path);
    return fail(FILE_NOT_WRITTEN);
}

bool ZEB_REVISION_MANAGER::fail_to_read(const std::string& path) {
    // Unreadable files join the same list as unwritten ones.
    m_project->m_unwritten_files.push_back(path);
    m_project->m_failure = ZEB_MANAGER::explain_unread_file(path);
    return fail(FILE_NOT_READ);
}

// Drops all holds at once, and with them a pending request to write. An unlock that comes later
// finds a count of 0 and returns false.
void ZEB_REVISION_MANAGER::reset_locks() {
    m_read_locks = m_write_locks = 0;
    m_write_wanted = false;
}

bool ZEB_REVISION_MANAGER::read_lock() {
    if (!m_project->is_project_open()) return false;
    // Only the outermost lock takes in what others wrote to the file. If a nested one did, values
    // could change under an operation that is still at work.
    if (m_read_locks == 0 && m_write_locks == 0) m_project->take_over(m_settings.get());
    ++m_read_locks;
    return true;
}

// Write locks nest. A reader without a write lock blocks them, but in the order write, read, write
// the last is granted, because m_write_locks is already 1.
bool ZEB_REVISION_MANAGER::write_lock(bool /*flag*/) {
    if (!m_project->is_project_open()) return false;
    // Whoever reads inside its own write lock may go on writing.
    if (m_write_locks == 0 && m_read_locks > 0) {
        m_project->m_failure = "Another operation uses them";
        return fail(UNKNOWN_ERROR);
    }
    ++m_write_locks;
    return true;
}

bool ZEB_REVISION_MANAGER::read_unlock() {
    if (m_read_locks == 0) return false;
    --m_read_locks;
    return true;
}

bool ZEB_REVISION_MANAGER::write_unlock(bool write_files) {
    if (m_write_locks == 0) return false;
    // An inner unlock only records its wish. With two locks, write_unlock(true) returns true with
    // nothing written yet, and the following write_unlock(false) writes the files. If no unlock
    // asks, the changes stay in memory.
    m_write_wanted = m_write_wanted || write_files;
    if (--m_write_locks > 0 || !m_write_wanted) return true;
    m_write_wanted = false;
    const SETTINGS all = get_locked_settings();
    const bool written = write_changed_files(all);
    if (written)
        std::ranges::for_each(all, &ZEB_REVISION_SETTINGS::keep_changes);
    else
        take_back_changes(all);
    // Sent after a failure too, since taking changes back also alters what others see.
    ntfq_broadcast_notify(NTFQ_MSG_ZEB_ASSIGNMENTS_CHANGED);
    return written;
}

// True does not prove that a file was written: unchanged settings and transient mode also give it.
bool ZEB_REVISION_MANAGER::write(ZEB_REVISION_SETTINGS* settings) {
    if (m_project->m_transient || !settings->has_changed()) return true;
    const std::string& path = settings->get_path();
    // What others wrote to the file is taken in first, or writing would overwrite it.
    if (settings->take_over_file() && settings->write()) return true;
    // Either step may have failed. A mistake found in the file is reported as a failure to read,
    // anything else as a failure to write.
    return zeb_find_mistake(path).empty() ? fail_to_write(path) : fail_to_read(path);
}

// Covers this manager's own settings alone; ZEB_MANAGER overrides it with a wider set.
ZEB_REVISION_MANAGER::SETTINGS ZEB_REVISION_MANAGER::get_locked_settings() const {
    return {m_settings.get()};
}

bool ZEB_REVISION_MANAGER::write_changed_files(const SETTINGS& all) {
    bool written = true;
    for (ZEB_REVISION_SETTINGS* settings : all)
        written = write(settings) && written;
    return written;
}

void ZEB_REVISION_MANAGER::take_back_changes(const SETTINGS& all) {
    std::ranges::for_each(all, &ZEB_REVISION_SETTINGS::take_back_changes);
    // The general utilities were told of libraries while changes were being made, so they have to
    // be told again once these are gone.
    m_project->publish_project();
}

void ZEB_REVISION_MANAGER::set_bool_data(int, bool) {}

void ZEB_REVISION_MANAGER::set_bypass_project_open_failure_status(bool) {}

// --- reading ---

ZEB_ASSIGNMENT* ZEB_REVISION_MANAGER::find_global_assignment(const PARAMS& request, bool with_ignored) const {
    // Target and source are cleared in a copy, so a request last used for an instance still finds
    // the global assignment, and the caller's own stays as it is.
    PARAMS global = request;
    global.set_to("");
    global.set_from("");
    // The first match in the settings' order wins. The value getters skip ignored assignments,
    // while get_global_assignment_ptr also returns those.
    for (ZEB_ASSIGNMENT* assignment : m_settings->get_assignments())
        if (assignment->get_kind() == ZEB_ASSIGNMENT::GLOBAL && (with_ignored || !assignment->is_ignored()) &&
            ZEB_REVISION_SETTINGS::selects(global, *assignment))
            return assignment;
    return nullptr;
}

ZEB_ASSIGNMENT* ZEB_REVISION_MANAGER::get_global_assignment_ptr(PARAMS* request) {
    return find_global_assignment(*request, true);
}

// Null means that no active assignment exists; no default is filled in.
const char* ZEB_REVISION_MANAGER::get_global_assignment(PARAMS* request) {
    const ZEB_ASSIGNMENT* assignment = find_global_assignment(*request, false);
    return assignment ? assignment->get_value(false) : nullptr;
}

const char* ZEB_REVISION_MANAGER::get_global_unmodified_assignment(PARAMS* request) {
    const ZEB_ASSIGNMENT* assignment = find_global_assignment(*request, false);
    return assignment ? assignment->get_unmodified_value(false) : nullptr;
}

int ZEB_REVISION_MANAGER::get_global_enum_assignment(PARAMS* request) {
    const char* value = get_global_unmodified_assignment(request);
    // An assignment that is not set gives 0.
    return value ? zeb_string_to_enum_type(value) : 0;
}

bool ZEB_REVISION_MANAGER::get_bool_assignment(PARAMS* request) {
    const char* value = get_global_unmodified_assignment(request);
    // Without an assignment the variable's default decides. Only "on", in any capitals, counts as
    // true, so a value of 1 gives false.
    if (!value) value = zeb_get_variable_default_value(request->get_variable_type(), nullptr, false, 0);
    return gen_stricmp(value, "on") == 0;
}

// A request narrows a collection by type, and by section and entity where it gives them. Callers compare the
// other texts by rules of their own.
static bool may_match(const ZEB_MGR_INPUT_PARAMETERS& request, const ZEB_ASSIGNMENT& assignment) {
    // An empty text or a lone * accepts everything; other texts have to be equal apart from
    // capitals.
    const auto matches = [](const char* wanted, const char* text) {
        return !*wanted || std::string_view(wanted) == "*" || gen_stricmp(wanted, text) == 0;
    };
    if (request.get_variable_type() != 0 && request.get_variable_type() != assignment.get_type())
        return false;
    // An assignment without an entity fits whatever entity is asked for. A request for top gets
    // those of TOP and those without one, but not those of cpu.
    return matches(request.get_section_identifier(), assignment.get_section_identifier()) &&
           (!*assignment.get_entity_name() ||
            matches(request.get_entity_name(), assignment.get_entity_name()));
}

// Replaces what `found` held. Its pointers belong to the settings, not to the caller. The
// project's filters apply here, also for side managers, but not to the lookups of a single global
// assignment. A null request narrows nothing.
void ZEB_REVISION_MANAGER::collect(const PARAMS* request, ASSIGNMENTS* found,
                                   bool (*wanted)(const ZEB_ASSIGNMENT&)) {
    found->clear();
    for (ZEB_ASSIGNMENT* assignment : m_settings->get_assignments())
        if (wanted(*assignment) && m_project->passes_filters(*assignment) &&
            (!request || may_match(*request, *assignment)))
            found->push_back(assignment);
}

void ZEB_REVISION_MANAGER::get_global_assignment_coll(PARAMS* request, ASSIGNMENTS* found, bool) {
    collect(request, found, [](const ZEB_ASSIGNMENT& a) { return a.get_kind() == ZEB_ASSIGNMENT::GLOBAL; });
}

void ZEB_REVISION_MANAGER::get_instance_assignment_coll(PARAMS* request, ASSIGNMENTS* found) {
    collect(request, found, [](const ZEB_ASSIGNMENT& a) { return a.get_kind() == ZEB_ASSIGNMENT::INSTANCE; });
}

void ZEB_REVISION_MANAGER::get_freeform_assignment_coll(ASSIGNMENTS* found, const char* entity) {
    PARAMS request;
    // A null entity becomes an empty text and so brings the parameters of all entities.
    request.set_entity_name(entity);
    collect(&request, found,
            [](const ZEB_ASSIGNMENT& a) { return a.get_kind() == ZEB_ASSIGNMENT::PARAMETER; });
}

void ZEB_REVISION_MANAGER::get_assignment_coll(PARAMS* request, ASSIGNMENTS* found, bool) {
    collect(request, found, [](const ZEB_ASSIGNMENT&) { return true; });
}

bool ZEB_REVISION_MANAGER::get_list_of_include_files(std::vector<std::string>* names) {
    *names = m_settings->get_included_files();
    return true;
}

ZEB_REVISION_MANAGER::ASSIGNMENTS::const_iterator ZEB_REVISION_MANAGER::get_assignment_defaults_begin_iter() {
    return ZEB_REVISION_SETTINGS::get_defaults().begin();
}

ZEB_REVISION_MANAGER::ASSIGNMENTS::const_iterator ZEB_REVISION_MANAGER::get_assignment_defaults_end_iter() {
    return ZEB_REVISION_SETTINGS::get_defaults().end();
}

bool ZEB_REVISION_MANAGER::get_list_of_section_identifiers(int kind, std::vector<std::string>* names,
                                                           const char*) {
    names->clear();
    for (const ZEB_ASSIGNMENT* assignment : m_settings->get_assignments()) {
        const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(assignment->get_type());
        const std::string section = assignment->get_section_identifier();
        // Each section is listed once, in order of first appearance. Types without a record are
        // passed over, as their kind of section is unknown.
        if (record && record->section == kind && !section.empty() &&
            std::ranges::find(*names, section) == names->end())
            names->push_back(section);
    }
    return !names->empty();
}

// --- writing ---

static ZEB_REVISION_MANAGER::ERROR_STATUS check_parameter(const ZEB_MGR_INPUT_PARAMETERS& request) {
    const std::string name = request.get_variable_string();
    // A blank or line end in the name is refused; the value is not checked for parameters.
    if (name.empty() || name.find_first_of(" \t\r\n") != name.npos)
        return ZEB_REVISION_MANAGER::ILLEGAL_PARAMETER;
    return ZEB_REVISION_MANAGER::SUCCESS;
}

// The tests run in a fixed order and the first that fails gives the status, so a request with a
// wrong target and a wrong value reports the target.
static ZEB_REVISION_MANAGER::ERROR_STATUS check_assignment(const ZEB_MGR_INPUT_PARAMETERS& request,
                                                           bool is_global) {
    using MANAGER = ZEB_REVISION_MANAGER;
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(request.get_variable_type());
    if (!record) return MANAGER::ILLEGAL_ASSIGNMENT;
    if (!record->is(is_global ? ZEB_VARIABLE_RECORD::GLOBAL : ZEB_VARIABLE_RECORD::INSTANCE))
        return MANAGER::ILLEGAL_TARGET;
    // A global assignment must have no target and an instance must have one. A global request with
    // a target compares false with true and is refused.
    if ((*request.get_to() == 0) != is_global) return MANAGER::ILLEGAL_TARGET;
    if (*request.get_from() && !record->is(ZEB_VARIABLE_RECORD::TAKES_SOURCE)) return MANAGER::ILLEGAL_SOURCE;
    const bool has_section = *request.get_section_identifier() != 0;
    // A given section is illegal where the variable takes none; a missing one is illegal only
    // where the variable needs it.
    if (has_section ? record->section == ZEB_SECTION_NONE : record->is(ZEB_VARIABLE_RECORD::NEEDS_SECTION))
        return MANAGER::ILLEGAL_SECTION;
    const std::string value = request.get_value_string();
    // A value of nothing but spaces counts as missing, whatever the record would allow.
    if (value.find_first_not_of(' ') == value.npos || !zeb_is_value_legal(*record, value))
        return MANAGER::ILLEGAL_VALUE;
    return MANAGER::SUCCESS;
}

ZEB_ASSIGNMENT* ZEB_REVISION_MANAGER::store(const PARAMS& request, ZEB_ASSIGNMENT::KIND kind) {
    // The lock is tested first, so a caller without one gets NOT_WRITE_LOCKED even for a faulty
    // request. Nothing is stored unless the status is SUCCESS.
    m_last_error = !is_write_locked() ? NOT_WRITE_LOCKED
                   : kind == ZEB_ASSIGNMENT::PARAMETER
                       ? check_parameter(request)
                       : check_assignment(request, kind == ZEB_ASSIGNMENT::GLOBAL);
    if (m_last_error != SUCCESS) return nullptr;
    ZEB_ASSIGNMENT* assignment = m_settings->store(request, kind);
    // Has to follow the storing, so that the utilities hear of the new state.
    m_project->publish_libraries(assignment->get_type());
    return assignment;
}

ZEB_ASSIGNMENT* ZEB_REVISION_MANAGER::set_global_assignment(PARAMS* request) {
    return store(*request, ZEB_ASSIGNMENT::GLOBAL);
}

ZEB_ASSIGNMENT* ZEB_REVISION_MANAGER::set_instance_assignment(PARAMS* request) {
    return store(*request, ZEB_ASSIGNMENT::INSTANCE);
}

ZEB_ASSIGNMENT* ZEB_REVISION_MANAGER::set_freeform_assignment(PARAMS* request) {
    return store(*request, ZEB_ASSIGNMENT::PARAMETER);
}

// False has two meanings: without a write lock the status is set, but when nothing matched it
// keeps its earlier value.
bool ZEB_REVISION_MANAGER::remove(const PARAMS& request, ZEB_ASSIGNMENT::KIND kind) {
    if (!is_write_locked()) return fail(NOT_WRITE_LOCKED);
    // An empty value removes every match. Otherwise only assignments with exactly this unmodified
    // value go, which picks one out of several that differ only there.
    const std::string value = request.get_value_string();
    bool removed = false;
    for (ZEB_ASSIGNMENT* assignment : m_settings->get_assignments())
        if (assignment->get_kind() == kind && ZEB_REVISION_SETTINGS::selects(request, *assignment) &&
            (value.empty() || value == assignment->get_unmodified_value(false)))
            removed = assignment->remove_assignment() || removed;
    m_project->publish_libraries(request.get_variable_type());
    return removed;
}

bool ZEB_REVISION_MANAGER::remove_global_assignment(PARAMS* request) {
    return remove(*request, ZEB_ASSIGNMENT::GLOBAL);
}

bool ZEB_REVISION_MANAGER::remove_instance_assignment(PARAMS* request) {
    return remove(*request, ZEB_ASSIGNMENT::INSTANCE);
}

bool ZEB_REVISION_MANAGER::remove_freeform_assignment(PARAMS* request) {
    return remove(*request, ZEB_ASSIGNMENT::PARAMETER);
}

void ZEB_REVISION_MANAGER::remove_all_assignments_of_type(ZEB_VARIABLE_TYPE_ENUM type) {
    if (!is_write_locked()) {
        fail(NOT_WRITE_LOCKED);
        return;
    }
    // Goes through all kinds of assignment. Type 0 removes nothing here, although in a collection
    // request it stands for every type.
    for (ZEB_ASSIGNMENT* assignment : m_settings->get_assignments())
        if (type != 0 && assignment->get_type() == type) assignment->remove_assignment();
    m_project->publish_libraries(type);
}

// Stored values are written even when they equal the default, so there is nothing to note.
void ZEB_REVISION_MANAGER::set_default_status(ZEB_ASSIGNMENT*, bool) {}
