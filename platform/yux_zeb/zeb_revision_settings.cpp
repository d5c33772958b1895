#include "zeb_revision_settings.h"
#include "zeb_command.h"
#include "zeb_table.h"
#include <algorithm>
#include <fstream>
#include <sstream>
#include <zyl_fio.h>
#include <zyl_gen.h>

ZEB_REVISION_SETTINGS::ZEB_REVISION_SETTINGS(const std::string& name, const std::string& directory)
    : m_name(name)
    , m_directory(directory)
    , m_path(name.empty() ? "" : directory + name + ".ksf") {}

bool ZEB_REVISION_SETTINGS::read() {
    if (m_path.empty() || !FIO_FILE_SYSTEM::exists(m_path)) return true;
    std::ifstream file(m_path);
    for (std::string line; std::getline(file, line);) {
        if (!line.empty() && line.back() == '\r') line.pop_back();
        read_line(line);
    }
    return file.eof() && !file.bad();
}

void ZEB_REVISION_SETTINGS::read_line(const std::string& line) {
    ZEB_MGR_INPUT_PARAMETERS request;
    ZEB_ASSIGNMENT::KIND kind = ZEB_ASSIGNMENT::GLOBAL;
    LINE entry;
    if (zeb_read_command(line, &request, &kind)) {
        entry.assignment = make_assignment(request, kind);
        entry.assignment->m_settings = this;
    } else {
        entry.text = line;
    }
    m_lines.push_back(std::move(entry));
}

std::string ZEB_REVISION_SETTINGS::get_text() const {
    std::string text;
    for (const LINE& line : m_lines) {
        if (!line.assignment)
            text += line.text + "\n";
        else if (!line.assignment->is_removed())
            text += zeb_write_command(*line.assignment) + "\n";
    }
    return text;
}

bool ZEB_REVISION_SETTINGS::write() {
    if (!m_changed || m_path.empty()) return true;
    if (!FIO_FILE_SYSTEM::replace(m_path, get_text())) return false;
    m_changed = false;
    for (LINE& line : m_lines)
        if (line.assignment) line.assignment->m_changed = false;
    return true;
}

void ZEB_REVISION_SETTINGS::copy_from(const ZEB_REVISION_SETTINGS& other) {
    const std::string text = other.get_text();
    for (std::size_t begin = 0; begin < text.size();) {
        const std::size_t end = text.find('\n', begin);
        read_line(text.substr(begin, end - begin));
        begin = end + 1;
    }
    m_changed = true;
}

void ZEB_REVISION_SETTINGS::relocate_files(const std::function<std::string(const std::string&)>& relocate) {
    for (ZEB_ASSIGNMENT* assignment : get_assignments()) {
        const ZEB_VARIABLE_TYPE_ENUM type = assignment->m_type;
        if (type == ZEB_VARIABLE_LIBRARY_PATHS) {
            std::string paths;
            std::istringstream list(assignment->m_value);
            for (std::string path; std::getline(list, path, ';');)
                paths += (paths.empty() ? "" : ";") + (path.empty() ? path : relocate(path));
            assignment->m_value = paths;
        } else if (type == ZEB_VARIABLE_LIBRARY_PATH || zeb_get_value_type(type) == ZEB_VALUE_FILE) {
            assignment->m_value = relocate(assignment->m_value);
        }
    }
    m_changed = true;
}

void ZEB_REVISION_SETTINGS::sort_by_file_category() {
    const auto category = [](const LINE& line) {
        return line.assignment ? zeb_get_file_category(line.assignment->get_type()) : -1;
    };
    std::ranges::stable_sort(m_lines, {}, category);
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
    if (assignment.get_kind() == ZEB_ASSIGNMENT::PARAMETER) {
        if (gen_stricmp(request.get_variable_string(), assignment.get_variable_string()) != 0) return false;
    } else if (request.get_variable_type() != assignment.get_type()) {
        return false;
    }
    return assignment.m_section == request.get_section_identifier() &&
           assignment.m_entity == request.get_entity_name() && assignment.m_target == request.get_to() &&
           assignment.m_source == request.get_from();
}

std::unique_ptr<ZEB_ASSIGNMENT>
ZEB_REVISION_SETTINGS::make_assignment(const ZEB_MGR_INPUT_PARAMETERS& request, ZEB_ASSIGNMENT::KIND kind) {
    auto assignment = std::make_unique<ZEB_ASSIGNMENT>();
    assignment->m_kind = kind;
    assignment->m_type = kind == ZEB_ASSIGNMENT::PARAMETER ? 0 : request.get_variable_type();
    assignment->m_variable_string = kind == ZEB_ASSIGNMENT::PARAMETER ? request.get_variable_string() : "";
    assignment->m_source = request.get_from();
    assignment->m_target = request.get_to();
    assignment->m_entity = request.get_entity_name();
    assignment->m_section = request.get_section_identifier();
    assignment->m_comments = request.get_comments();
    assignment->m_value = request.get_value_string();
    assignment->m_arguments = request.get_arguments();
    assignment->m_ignored = request.get_is_ignored();
    return assignment;
}

ZEB_ASSIGNMENT* ZEB_REVISION_SETTINGS::store(const ZEB_MGR_INPUT_PARAMETERS& request,
                                             ZEB_ASSIGNMENT::KIND kind) {
    const ZEB_VARIABLE_RECORD* record = zeb_find_variable_record(request.get_variable_type());
    const bool several =
        kind != ZEB_ASSIGNMENT::PARAMETER && record && record->is(ZEB_VARIABLE_RECORD::SEVERAL);
    std::unique_ptr<ZEB_ASSIGNMENT> stored = make_assignment(request, kind);
    stored->m_settings = this;
    stored->m_changed = true;
    m_changed = true;
    for (ZEB_ASSIGNMENT* assignment : get_assignments()) {
        if (assignment->m_kind != kind || !selects(request, *assignment)) continue;
        if (several && assignment->m_value != stored->m_value) continue;
        *assignment = *stored; // keeps its place in the file, and those who hold it see the new value
        return assignment;
    }
    m_lines.push_back({std::move(stored), ""});
    return m_lines.back().assignment.get();
}

std::vector<std::string> ZEB_REVISION_SETTINGS::get_included_files() const {
    std::vector<std::string> files;
    for (const LINE& line : m_lines) {
        const std::vector<std::string> words = zeb_split_words(line.text);
        if (words.size() == 2 && words[0] == "source") files.push_back(words[1]);
    }
    return files;
}

const std::vector<ZEB_ASSIGNMENT*>& ZEB_REVISION_SETTINGS::get_defaults() {
    static const auto assignments = [] {
        std::vector<std::unique_ptr<ZEB_ASSIGNMENT>> defaults;
        for (const ZEB_VARIABLE_RECORD& record : zeb_get_variable_records()) {
            if (!*record.default_value) continue;
            ZEB_MGR_INPUT_PARAMETERS request;
            request.set_variable_type(record.type);
            request.set_value_string(record.default_value);
            defaults.push_back(make_assignment(request, ZEB_ASSIGNMENT::GLOBAL));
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
