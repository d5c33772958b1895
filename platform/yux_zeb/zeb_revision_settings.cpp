/*
 * Keeps one revision's assignments as an ordered list of lines, with an index by key beside it,
 * and turns that list into Tcl text and back. Reading fills lines and index together; store()
 * finds the place for a key, notes the old state through begin_change() and then overwrites it, so
 * that take_back_changes() can undo it until keep_changes() is called. take_over_file() merges
 * what others wrote, which it detects by comparing the file's status with m_file. The lines own
 * the assignments, while index, undo list and callers hold plain pointers to them, so an
 * assignment is marked as removed rather than deleted.
 */
#include "zeb_revision_settings.h"
#include "zeb_command.h"
#include "zeb_table.h"
#include "zeb_text_lines.h"
#include <algorithm>
#include <climits>
#include <sstream>
#include <zyl_fio.h>
#include <zyl_gen.h>
#include <zyl_mem.h>

// A file that lies there and is not read is replaced.
ZEB_REVISION_SETTINGS::ZEB_REVISION_SETTINGS(const std::string& name, const std::string& directory)
    : m_name(name)
    , m_directory(directory)
    , m_path(name.empty() ? "" : directory + name + ".ksf")
    , m_file(get_file_status()) {}

FIO_FILE_STATUS ZEB_REVISION_SETTINGS::get_file_status() const {
    FIO_FILE_STATUS status;
    FIO_FILE_SYSTEM::status(m_path, &status);
    return status;
}

bool ZEB_REVISION_SETTINGS::read() {
    // Taken before the lines are read: if somebody writes in between, the noted status is the
    // older one and the next take_over_file() reads again.
    m_file = get_file_status();
    if (FIO_FILE_SYSTEM::is_missing(m_path)) return true;
    std::vector<std::string> lines;
    if (!zeb_read_lines(m_path, &lines)) return false;
    read_lines(lines);
    return true;
}

void ZEB_REVISION_SETTINGS::read_lines(const std::vector<std::string>& lines) {
    for (const ZEB_COMMAND_LINE& line : zeb_join_lines(lines)) {
        ZEB_MGR_INPUT_PARAMETERS request;
        ZEB_ASSIGNMENT::KIND kind = ZEB_ASSIGNMENT::GLOBAL;
        if (zeb_read_command(line.command, &request, &kind)) {
            ZEB_ASSIGNMENT assignment = make_assignment(request, kind);
            // The original text is kept so that get_text() can give back an unchanged line exactly
            // as it was written, not in the form of zeb_write_command().
            assignment.m_text = line.text;
            assignment.m_settings = this;
            *find_place(get_key(assignment)) = std::move(assignment);
        } else {
            m_lines.push_back({nullptr, line.text});
        }
    }
}

std::string ZEB_REVISION_SETTINGS::get_text() const {
    std::string text;
    for (const LINE& line : m_lines) {
        if (line.assignment && line.assignment->is_removed()) continue;
        // Only changed assignments are written anew as commands; the others keep their own
        // spelling and spacing from the file.
        const bool has_changed = line.assignment && line.assignment->has_changed();
        text += has_changed       ? zeb_write_command(*line.assignment)
                : line.assignment ? line.assignment->m_text
                                  : line.text;
        text += '\n';
    }
    return text;
}

bool ZEB_REVISION_SETTINGS::write() {
    if (!m_changed || m_path.empty()) return true;
    if (!zeb_write_lines(m_path, get_text())) return false;
    // Taken after writing, so that the next take_over_file() does not mistake this write for
    // somebody else's.
    m_file = get_file_status();
    m_changed = false;
    // Removed assignments lose their mark here too. Removed and unchanged then means that the file
    // no longer has the line, and take_over_file() relies on this to tell a finished removal from
    // a pending one.
    for (const LINE& line : m_lines) {
        if (!line.assignment || !line.assignment->m_changed) continue;
        line.assignment->m_text = zeb_write_command(*line.assignment);
        line.assignment->m_changed = false;
    }
    // Must follow the clearing of m_changed, as it makes the present value the one that a later
    // undo goes back to.
    keep_changes();
    return true;
}

// Takes the file's lines in their order, with the assignments that scripts may hold in their places.
bool ZEB_REVISION_SETTINGS::take_over_file(bool* is_taken) {
    const FIO_FILE_STATUS status = get_file_status();
    // An all-zero status means there is no file to take from, and an equal one that nobody else
    // has written; both leave memory as it is.
    if (status == FIO_FILE_STATUS() || status == m_file) return true;
    ZEB_REVISION_SETTINGS file(m_name, m_directory);
    if (!file.read()) return false;
    if (file.m_lines.empty()) return true; // an accident, such as a full disk
    std::unordered_map<std::string, LINE*> own;
    for (LINE& line : m_lines) {
        // A removal that is already in the file has no say any more: if others have added the same
        // assignment again, it comes in as a new one.
        if (!line.assignment || (line.assignment->m_removed && !line.assignment->m_changed)) continue;
        LINE*& last = own[get_key(*line.assignment)];
        // When an assignment was removed and then stored again, both lines have the same key. The
        // later, living one replaces the removed one here.
        if (!last || last->assignment->m_removed) last = &line;
    }
    for (LINE& line : file.m_lines) {
        const auto found = line.assignment ? own.find(get_key(*line.assignment)) : own.end();
        if (found == own.end()) continue;
        std::unique_ptr<ZEB_ASSIGNMENT>& mine = found->second->assignment;
        // Copies the file's values into our own object instead of swapping objects, so pointers
        // that callers hold stay good. The copy also brings along the m_settings of the temporary
        // `file`, which is set right further down.
        if (!mine->m_changed) *mine = *line.assignment;
        line.assignment = std::move(mine);
    }
    // What is still here was not matched in the file. Changed assignments are kept behind the
    // file's lines, and unchanged ones stay as removed objects; plain lines are dropped, because
    // the file's own have taken their place.
    for (LINE& line : m_lines) {
        if (!line.assignment) continue;
        if (!line.assignment->m_changed) line.assignment->m_removed = true; // by others
        file.m_lines.push_back(std::move(line));
    }
    m_lines = std::move(file.m_lines);
    m_file = file.m_file;
    for (ZEB_ASSIGNMENT* assignment : get_assignments())
        assignment->m_settings = this;
    // Lines that are new in the file brought new objects, which the index does not know yet.
    fill_keys();
    if (is_taken) *is_taken = true;
    return true;
}

void ZEB_REVISION_SETTINGS::fill_keys() {
    m_by_key.clear();
    for (ZEB_ASSIGNMENT* assignment : get_assignments())
        m_by_key[get_key(*assignment)] = assignment;
}

void ZEB_REVISION_SETTINGS::begin_change(ZEB_ASSIGNMENT* assignment) {
    // The copy is made before the marks are set, so undoing also restores whether the assignment
    // counted as changed.
    m_changes.push_back({assignment, *assignment});
    assignment->m_changed = true;
    m_changed = true;
}

void ZEB_REVISION_SETTINGS::keep_changes() {
    m_changes.clear();
    m_was_changed = m_changed;
}

void ZEB_REVISION_SETTINGS::take_back_changes() {
    // The second condition catches changes that note no assignment, such as sorting, which only
    // sets m_changed.
    if (m_changes.empty() && m_changed == m_was_changed) return;
    // Newest first: if a value went from A to B to C, the list holds A and B, and going backwards
    // ends at A.
    for (auto change = m_changes.rbegin(); change != m_changes.rend(); ++change)
        *change->assignment = std::move(change->before);
    m_changes.clear();
    m_changed = m_was_changed;
    // Undoing can bring a removed assignment back or make a new one count as removed again, so the
    // index is built afresh.
    fill_keys();
    m_file = {}; // what others wrote to the changed ones was not taken over
    take_over_file();
}

void ZEB_REVISION_SETTINGS::copy_from(const ZEB_REVISION_SETTINGS& other) {
    // Going through the text gives this revision objects of its own, with the other's unsaved
    // changes included.
    std::istringstream text(other.get_text());
    std::vector<std::string> lines;
    for (std::string line; std::getline(text, line);)
        lines.push_back(line);
    read_lines(lines);
    mark_changed();
}

void ZEB_REVISION_SETTINGS::relocate_files(const std::function<std::string(const std::string&)>& relocate) {
    for (ZEB_ASSIGNMENT* assignment : get_assignments()) {
        if (assignment->m_value.empty()) continue;
        const ZEB_VARIABLE_TYPE_ENUM type = assignment->m_type;
        // Without this mark get_text() would write the old line instead of the new value.
        assignment->m_changed = true;
        // Both library variables are plain strings in the table, so they are named here; the value
        // type alone would not pick them out.
        if (type == ZEB_VARIABLE_LIBRARY_PATHS) {
            std::string paths;
            std::istringstream list(assignment->m_value);
            // Empty entries between others are kept but not relocated: "a;;b" becomes the new a,
            // then ";", then ";" and the new b.
            for (std::string path; std::getline(list, path, ';');)
                paths += (paths.empty() ? "" : ";") + (path.empty() ? path : relocate(path));
            assignment->m_value = paths;
        } else if (type == ZEB_VARIABLE_LIBRARY_PATH || zeb_get_value_type(type) == ZEB_VALUE_FILE) {
            assignment->m_value = relocate(assignment->m_value);
        }
    }
    m_changed = true;
}

// Remarks and unknown lines go with the assignment that follows them. Those at the top belong to the file
// when an empty line ends them, and so do those behind the last assignment.
void ZEB_REVISION_SETTINGS::sort_by_file_category() {
    struct GROUP {
        int category;
        std::vector<LINE> lines;
    };
    constexpr int TOP = -1;
    std::vector<GROUP> groups(1);
    for (LINE& line : m_lines) {
        // For "# note", "", FAMILY the first two lines form the top group. Without the empty line
        // the note would be in FAMILY's group and move with it.
        const bool ends_top = groups.size() == 1 && !line.assignment && line.text.empty();
        GROUP& group = groups.back();
        // INT_MAX stands until an assignment closes the group, so lines behind the last assignment
        // sort to the end.
        group.category = ends_top ? TOP : INT_MAX;
        if (line.assignment) group.category = zeb_get_file_category(line.assignment->get_type());
        group.lines.push_back(std::move(line));
        // Looks at the group because `line` has been moved from. Adding a group may move the
        // others in memory, so `group` must not be used after this.
        if (ends_top || group.lines.back().assignment) groups.emplace_back();
    }
    // Stable, so that assignments of one category keep their order in the file.
    std::ranges::stable_sort(groups, {}, &GROUP::category);
    m_lines.clear();
    for (GROUP& group : groups)
        std::ranges::move(group.lines, std::back_inserter(m_lines));
    m_changed = true;
}

std::vector<ZEB_ASSIGNMENT*> ZEB_REVISION_SETTINGS::get_assignments() const {
    std::vector<ZEB_ASSIGNMENT*> assignments;
    for (const LINE& line : m_lines)
        if (line.assignment && !line.assignment->is_removed()) assignments.push_back(line.assignment.get());
    return assignments;
}

bool ZEB_REVISION_SETTINGS::selects(const ZEB_MGR_INPUT_PARAMETERS& request,
                                    const ZEB_ASSIGNMENT& assignment) {
    // Parameters have no type of their own and are told apart by name, regardless of case, as in
    // get_key().
    if (assignment.get_kind() == ZEB_ASSIGNMENT::PARAMETER) {
        if (gen_stricmp(request.get_variable_string(), assignment.get_variable_string()) != 0) return false;
    } else if (request.get_variable_type() != assignment.get_type()) {
        return false;
    }
    return assignment.m_section == request.get_section_identifier() &&
           assignment.m_entity == request.get_entity_name() && assignment.m_target == request.get_to() &&
           assignment.m_source == request.get_from();
}

ZEB_ASSIGNMENT ZEB_REVISION_SETTINGS::make_assignment(const ZEB_MGR_INPUT_PARAMETERS& request,
                                                      ZEB_ASSIGNMENT::KIND kind) {
    ZEB_ASSIGNMENT assignment;
    assignment.m_kind = kind;
    // No record has type 0, so get_key() finds none for a parameter and leaves its value out of
    // the key.
    assignment.m_type = kind == ZEB_ASSIGNMENT::PARAMETER ? 0 : request.get_variable_type();
    assignment.m_variable_string = kind == ZEB_ASSIGNMENT::PARAMETER ? request.get_variable_string() : "";
    assignment.m_source = request.get_from();
    assignment.m_target = request.get_to();
    assignment.m_entity = request.get_entity_name();
    assignment.m_section = request.get_section_identifier();
    assignment.m_comments = request.get_comments();
    assignment.m_value = request.get_value_string();
    assignment.m_arguments = request.get_arguments();
    assignment.m_ignored = request.get_is_ignored();
    return assignment;
}

std::string ZEB_REVISION_SETTINGS::get_key(const ZEB_ASSIGNMENT& assignment) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(assignment.m_type);
    // Where several may stand side by side the value is part of the key: two SOURCE_FILE lines
    // with different names both stay, while a second FAMILY replaces the first.
    const bool several = record && record->is(ZEB_VARIABLE_RECORD::SEVERAL);
    std::string key = std::to_string(assignment.m_kind) + " " + std::to_string(assignment.m_type);
    key += stl_tolower(assignment.m_variable_string);
    for (const std::string* text : {&assignment.m_section, &assignment.m_entity, &assignment.m_target,
                                    &assignment.m_source, several ? &assignment.m_value : nullptr})
        if (text) (key += '\0') += *text;
    return key;
}

ZEB_ASSIGNMENT* ZEB_REVISION_SETTINGS::find_place(const std::string& key) {
    ZEB_ASSIGNMENT*& place = m_by_key[key];
    if (place && !place->is_removed()) return place;
    // A removed object is not used again, since the undo list may still point to it. The list may
    // grow freely, as the assignments themselves do not move.
    m_lines.push_back({std::make_unique<ZEB_ASSIGNMENT>(), ""});
    place = m_lines.back().assignment.get();
    // begin_change() copies this state, so undoing the first store makes the new line count as
    // removed.
    place->m_removed = true;
    return place;
}

// Those who hold an assignment see its new value.
ZEB_ASSIGNMENT* ZEB_REVISION_SETTINGS::store(const ZEB_MGR_INPUT_PARAMETERS& request,
                                             ZEB_ASSIGNMENT::KIND kind) {
    ZEB_ASSIGNMENT stored = make_assignment(request, kind);
    stored.m_settings = this;
    // Set here as well as in begin_change(), because the assignment below overwrites the whole
    // object with its marks.
    stored.m_changed = true;
    ZEB_ASSIGNMENT* place = find_place(get_key(stored));
    const bool is_file_there = get_file_status() == m_file; // others may have removed it
    if (!place->m_removed && is_file_there && zeb_write_command(*place) == zeb_write_command(stored))
        return place;
    begin_change(place);
    *place = std::move(stored);
    return place;
}

std::vector<std::string> ZEB_REVISION_SETTINGS::get_included_files() const {
    std::vector<std::string> files;
    for (const LINE& line : m_lines) {
        // Lines with an assignment have an empty text here and give no name.
        const std::vector<std::string> words = zeb_split_words(line.text);
        if (words.size() == 2 && words[0] == "source") files.push_back(words[1]);
    }
    return files;
}

const std::vector<ZEB_ASSIGNMENT*>& ZEB_REVISION_SETTINGS::get_defaults() {
    // Built at the first call and shared by all revisions. This list owns the objects and the
    // second one holds the pointers to them, so both last as long as the program.
    static const auto assignments = [] {
        std::vector<std::unique_ptr<ZEB_ASSIGNMENT>> defaults;
        for (const ZEB_VARIABLE_RECORD& record : zeb_get_variable_records()) {
            // FAMILY with "ZK40" gets an assignment, SOURCE_FILE with its empty default gets none.
            if (!*record.default_value) continue;
            ZEB_MGR_INPUT_PARAMETERS request;
            request.set_variable_type(record.type);
            request.set_value_string(record.default_value);
            defaults.push_back(
                std::make_unique<ZEB_ASSIGNMENT>(make_assignment(request, ZEB_ASSIGNMENT::GLOBAL)));
            defaults.back()->m_is_default = true;
        }
        return defaults;
    }();
    static const auto pointers = [] {
        std::vector<ZEB_ASSIGNMENT*> list;
        for (const auto& assignment : assignments)
            list.push_back(assignment.get());
        return list;
    }();
    return pointers;
}
