/*
 * Turns a tab-separated names file into a design: a tree of names with their source files and
 * entities. read() passes each line to the method for its first field; the links of buses and
 * synonyms wait until the whole file is read, as they may concern later lines. Then the connect
 * methods and order_names finish the design, and their order matters: buses and synonyms are
 * looked up in m_names, whose objects order_names moves to the design, and connect_files walks the
 * list that order_names fills. A bad line is reported and reading goes on.
 */
#include "lox_design_reader.h"
#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <zyl_gen.h>
#include <zyl_msg_loc.h>

// Every name repeats the names and entities above it: without a limit a small file could take all memory.
static constexpr std::size_t LONGEST_PATH = 10000;

// Empty fields count, so that the later ones keep their places: "a||b" split at the bar gives "a",
// "" and "b". An empty text gives one empty field.
static std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> fields;
    for (std::size_t begin = 0;;) {
        const std::size_t end = text.find(separator, begin);
        fields.push_back(text.substr(begin, end - begin));
        // Must come before the next step, as npos + 1 wraps to 0 and the search would start over.
        if (end == text.npos) return fields;
        begin = end + 1;
    }
}

// Gives 0 when the text does not begin with a number or the number is out of range, and ignores
// what follows the digits. connect_buses relies on that: "12]" gives 12.
template <class NUMBER> static NUMBER to_number(const std::string& text, int base = 10) {
    NUMBER number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number, base);
    return number;
}

// Stricter than to_number: the whole text must be one number within the type's range, so "", " 5"
// and "12x" fail.
template <class NUMBER> static bool is_number(const std::string& text, int base = 10) {
    NUMBER number = 0;
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number, base);
    return error == std::errc() && rest == end;
}

static std::string quote(const std::string& text) {
    constexpr std::size_t LONGEST = 200;
    return '"' + (text.size() > LONGEST ? text.substr(0, LONGEST) + "..." : text) + '"';
}

LOX_DESIGN_READER::LOX_DESIGN_READER(LOX_ACTION_PT_INSTANCE& design, bool with_post_fitting_names)
    : m_design(design)
    , m_with_post_fitting_names(with_post_fitting_names) {}

bool LOX_DESIGN_READER::read(const std::string& path) {
    std::error_code error;
    std::ifstream file;
    if (std::filesystem::is_regular_file(path, error)) file.open(path);
    // No return is needed here: no line will be read, m_root stays null, and this message is kept
    // until the end.
    if (!file.is_open()) m_mistake = "it can't be read";
    gen_skip_utf8_mark(file);
    for (std::string line; std::getline(file, line);) {
        ++m_line;
        // With Windows line ends the carriage return would otherwise stick to the last field.
        if (!line.empty() && line.back() == '\r') line.pop_back();
        if (!line.starts_with('#') && line.find_first_not_of(" \t") != line.npos) read_line(line);
    }
    // The loop ends with the stream in a failed state in any case; only bad() tells a read error
    // from the end of the file.
    if (file.bad()) {
        m_mistake = "it can't be read to its end";
        return false;
    }
    // An earlier message, such as that of a bad first line, says more about why there is no root,
    // so it is kept.
    if (!m_root && m_mistake.empty()) m_mistake = "it has no names";
    if (!m_root) return false;
    connect_buses();
    connect_synonyms();
    order_names();
    connect_files();
    return true;
}

void LOX_DESIGN_READER::report(int line, const std::string& reason) {
    if (m_first_bad_line > 0 && m_first_bad_line <= line) return;
    m_first_bad_line = line;
    m_mistake = "line " + std::to_string(line) + ": " + reason;
}

void LOX_DESIGN_READER::read_line(const std::string& line) {
    // Text saved as UTF-16 ends up here, as its plain letters contain zero bytes.
    if (line.find('\0') != line.npos) return report(m_line, "it is no text in UTF-8");
    FIELDS fields = split(line, '\t');
    if (fields.size() == 1) return report(m_line, "it has no tabs between its fields");
    // A name line has the most fields, nine with its keyword. From here on the methods may use
    // indexes up to 8 without a test: missing fields are empty, and surplus ones are dropped.
    fields.resize(9);
    if (fields[0] == "name")
        read_name(fields);
    else if (fields[0] == "file")
        read_file(fields);
    else if (fields[0] == "entity")
        read_entity(fields);
    else if (fields[0] == "param")
        read_parameter(fields);
    else if (fields[0] == "synonym")
        m_synonyms.emplace_back(m_line, fields);
    else
        report(m_line, quote(fields[0]) + " is none of name, file, entity, param and synonym");
}

// A relative name starts at the project directory. The result is kept for each name, as many lines
// may mention the same file.
const std::string& LOX_DESIGN_READER::get_full_path(const std::string& file) {
    const auto [found, is_new] = m_full_paths.try_emplace(file);
    if (is_new) {
        FIO_PATH path = file;
        path.become_absolute(gen_get_project_dir_path().fullpath());
        found->second = path.fullpath();
    }
    return found->second;
}

std::unique_ptr<MSG_LOCATION_SCHEMA> LOX_DESIGN_READER::make_location(const std::string& file,
                                                                      const std::string& line) {
    if (file.empty()) return nullptr;
    return std::make_unique<MSG_TEXT_LOCATION_SCHEMA>(get_full_path(file),
                                                      line.empty() ? -1 : to_number<int>(line));
}

LOX_INSTANCE_NAME* LOX_DESIGN_READER::find_name(const std::string& path) const {
    const auto name = m_names.find(path);
    return name != m_names.end() ? name->second.get() : nullptr;
}

void LOX_DESIGN_READER::read_name(const FIELDS& fields) {
    ++m_last_id; // counts the names that are left out too, so that a name has one number in every view
    const std::string& path = fields[1];
    const auto separator = path.rfind('|');
    LOX_INSTANCE_NAME* parent = separator == path.npos ? nullptr : find_name(path.substr(0, separator));
    const LOX_INSTANCE_NAME_FLAG flags(to_number<unsigned>(fields[2], 16));
    if (path.empty()) return report(m_line, "it has no path");
    if (find_name(path)) return report(m_line, quote(path) + " stands there twice");
    if (!m_root && separator != path.npos) return report(m_line, "the root must stand before " + quote(path));
    if (m_root && separator == path.npos)
        return report(m_line, quote(path) + " doesn't begin with " + quote(m_root->m_unit_name + "|"));
    // A name that was left out takes its descendants along, since find_name does not know it as
    // their parent.
    if (m_root && !parent)
        return report(m_line, quote(path.substr(0, separator)) + " must stand before " + quote(path));
    // This only reports. The name is still added, with whatever to_number makes of its fields.
    check_name(fields);
    if (flags.test_flag(LOX_NAME_POST_FITTING) && !m_with_post_fitting_names) return;
    // The short path will contain the entity of each level, so these count too. For "top|a|b" with
    // the entities "top", "core" and "reg" the sum is 7 + 3 + 4 + 3 = 17.
    std::size_t length = path.size() + fields[3].size();
    for (const LOX_INSTANCE_NAME* above = parent; above; above = above->m_parent)
        if (above->m_component) length += above->m_component->get_entity_name().size();
    if (length > LONGEST_PATH) return report(m_line, "its path is too long");

    auto name = std::make_unique<LOX_INSTANCE_NAME>();
    name->m_design = &m_design;
    name->m_id = m_last_id;
    name->m_flags = flags;
    // For the root, separator is npos, and npos + 1 wraps to 0, so its whole path becomes the unit
    // name.
    name->m_unit_name = path.substr(separator + 1);
    name->m_parent = parent;
    // A root without an entity field takes its own name for it, so get_assignment has a top-level
    // entity to give.
    const std::string& entity = fields[3].empty() && !parent ? name->m_unit_name : fields[3];
    if (!entity.empty()) name->m_component = std::make_unique<LOX_SOURCE_COMPONENT>(entity, fields[4]);
    name->m_location = make_location(fields[5], fields[6]);
    if (!fields[7].empty()) {
        name->m_left = to_number<int>(fields[7]);
        name->m_right = to_number<int>(fields[8]);
        m_buses.emplace_back(m_line, name.get());
    }
    if (parent)
        parent->m_children.push_back(name.get());
    else
        m_root = name.get();
    // The map becomes the owner last. The pointers stored above stay good, since the object itself
    // does not move.
    m_names[path] = std::move(name);
}

// Most of these come from a tab too few or too many.
void LOX_DESIGN_READER::check_name(const FIELDS& fields) {
    const LOX_INSTANCE_NAME_FLAG flags(to_number<unsigned>(fields[2], 16));
    const bool has_bounds = is_number<int>(fields[7]) && is_number<int>(fields[8]);
    // One misplaced tab can make several fields look wrong, so only the first fault that applies
    // is reported.
    if (fields[1].starts_with(' ') || fields[1].ends_with(' '))
        report(m_line, quote(fields[1]) + " begins or ends with a blank");
    else if (!is_number<unsigned>(fields[2], 16))
        report(m_line, quote(fields[2]) + " is no hexadecimal number of flags");
    else if (!fields[3].empty() && flags.test_flag(LOX_NAME_CAN_BE_TAPPED))
        report(m_line, quote(fields[3]) + " is taken for its entity, which signals don't have");
    else if (!fields[4].empty() && fields[3].empty())
        report(m_line, quote(fields[4]) + " is taken for the library of an entity, which it doesn't have");
    else if (!fields[6].empty() && !is_number<int>(fields[6]))
        report(m_line, quote(fields[6]) + " is no line number");
    else if (!has_bounds && (!fields[7].empty() || !fields[8].empty() || flags.test_flag(LOX_NAME_BUS)))
        report(m_line, "a bus needs two numbers as its bounds");
}

// Finds the file or creates it, as an entity line may mention a file before its own line does, or
// without one. Keys count from 1 in the order of first mention.
LOX_SOURCE_FILE* LOX_DESIGN_READER::get_file(const std::string& name) {
    if (name.empty()) return nullptr;
    for (LOX_SOURCE_FILE* file : m_design.m_file_list)
        if (file->m_unmodified_filename == name) return file;
    auto file = std::make_unique<LOX_SOURCE_FILE>();
    file->m_key = static_cast<int>(m_design.m_files.size()) + 1;
    file->m_type = LOX_SOURCE_FILE::path_to_file_type(name);
    file->m_unmodified_filename = name;
    file->m_filename = get_full_path(name);
    m_design.m_file_list.push_back(file.get());
    m_design.m_files.push_back(std::move(file));
    // `file` is null after the move, so the result is taken from the list.
    return m_design.m_file_list.back();
}

void LOX_DESIGN_READER::read_file(const FIELDS& fields) {
    LOX_SOURCE_FILE* file = get_file(fields[1]);
    if (!file) return report(m_line, "it has no file name");
    // Splitting an empty field gives one empty string, which would otherwise be entered as flag 0.
    for (const std::string& flag : split(fields[2], ','))
        if (!flag.empty()) file->m_flags.insert(to_number<int>(flag));
    file->m_library = fields[3];
    file->m_hdl_version = fields[4];
}

void LOX_DESIGN_READER::read_entity(const FIELDS& fields) {
    auto unit = std::make_unique<LOX_DESIGN_UNIT>();
    unit->m_name = fields[1];
    unit->m_file = get_file(fields[2]);
    unit->m_location = make_location(fields[2], fields[3]);
    // A later line for the same entity replaces the earlier one.
    m_design.m_units[fields[1]] = std::move(unit);
}

void LOX_DESIGN_READER::read_parameter(const FIELDS& fields) {
    LOX_INSTANCE_NAME* name = find_name(fields[1]);
    if (!name) return report(m_line, quote(fields[1]) + " must stand before its parameters");
    name->m_options.m_options.emplace_back(fields[2], fields[3], to_number<int>(fields[4]));
}

// A bus has the bits that the compiler left of it.
void LOX_DESIGN_READER::connect_buses() {
    for (const auto& [line, bus] : m_buses) {
        // The path grows from the inside out until it has the form of the keys in m_names: for the
        // bus d in "top|a" it is "d[", then "a|d[" and at last "top|a|d[".
        std::string path = bus->m_unit_name + "[";
        for (const LOX_INSTANCE_NAME* parent = bus->m_parent; parent; parent = parent->m_parent)
            path = parent->m_unit_name + "|" + path;
        const auto [least, most] = std::minmax(bus->m_left, bus->m_right);
        std::map<int, LOX_INSTANCE_NAME*> bits;
        // The keys are sorted, so those with this beginning stand together, and the first that
        // lacks it ends the search.
        for (auto name = m_names.lower_bound(path); name != m_names.end() && name->first.starts_with(path);
             ++name) {
            const int index = to_number<int>(name->first.substr(path.size()));
            // Writing the number back rejects keys that merely look like a bit: "d[3]" passes,
            // while "d[03]", "d[3]|q" and "d[3][0]" do not.
            const bool is_bit = name->first == path + std::to_string(index) + "]";
            if (is_bit && index >= least && index <= most) bits[index] = name->second.get();
        }
        if (bits.empty()) report(line, "the bits of " + quote(bus->m_unit_name) + " need lines of their own");
        for (const auto& [index, bit] : bits)
            bus->m_members.push_back(bit);
        // The map yields rising indexes, but members go from the left bound to the right one. For
        // the bounds 7 and 0 with the bits 0, 3 and 7 left, the order becomes 7, 3, 0.
        if (bus->m_left > bus->m_right) std::ranges::reverse(bus->m_members);
    }
}

void LOX_DESIGN_READER::connect_synonyms() {
    for (const auto& [line, fields] : m_synonyms) {
        LOX_INSTANCE_NAME* first = find_name(fields[1]);
        LOX_INSTANCE_NAME* second = find_name(fields[2]);
        // Names the first of the two paths that is unknown. The synonym is then skipped, as is a
        // name paired with itself, which would end up in its own list.
        if (!first || !second) report(line, "there is no " + quote(fields[first ? 2 : 1]));
        if (!first || !second || first == second) continue;
        first->m_synonyms.push_back(second);
        second->m_synonyms.push_back(first);
    }
}

// Puts the names in an order where each is followed by its descendants, and gives them their paths.
void LOX_DESIGN_READER::order_names() {
    m_design.m_names.reserve(m_names.size());
    m_design.m_name_list.reserve(m_names.size());
    m_design.m_names_by_id.reserve(m_names.size());
    m_design.m_names_by_path.reserve(2 * m_names.size());
    std::vector<LOX_INSTANCE_NAME*> waiting = {m_root};
    while (!waiting.empty()) {
        LOX_INSTANCE_NAME* name = waiting.back();
        waiting.pop_back();
        // The last element is taken next, so the children go in backwards to come out in the order
        // of the file. With the children a and b, b goes in first; a and all its descendants are
        // then listed before b.
        waiting.insert(waiting.end(), name->m_children.rbegin(), name->m_children.rend());
        // Together with m_descendants this marks a name's descendants: they are the entries right
        // after its position, as many as the count says.
        name->m_position = m_design.m_name_list.size();
        m_design.m_name_list.push_back(name);
        if (const LOX_INSTANCE_NAME* parent = name->m_parent) {
            const std::string separator = parent == m_root ? "" : "|";
            const std::string entity = name->m_component ? name->m_component->get_entity_name() + ":" : "";
            name->m_plain_path = parent->m_plain_path + separator + name->m_unit_name;
            // Take the root "top", its child a of the entity "E" and a child b of a without one.
            // Then b has the plain path "a|b", the short path "E:a|b" and the hierarchy path
            // "|top|E:a|b".
            name->m_short_path = parent->m_short_path + separator + entity + name->m_unit_name;
            // The keys are views of the names' own strings, so both paths must be final before
            // this. emplace keeps an existing entry, so for equal paths the second call changes
            // nothing.
            m_design.m_names_by_path.emplace(name->m_short_path, name);
            m_design.m_names_by_path.emplace(name->m_plain_path, name);
        }
        name->m_hierarchy_path = "|" + m_root->m_unit_name + (name == m_root ? "" : "|" + name->m_short_path);
        m_design.m_names_by_id[name->m_id] = name;
    }
    // Going backwards, a name's count is complete before it is added to its parent's. For a chain
    // of top, a and b, a gets 1 and top then gets 2.
    for (auto name = m_design.m_name_list.rbegin(); name != m_design.m_name_list.rend(); ++name)
        if ((*name)->m_parent) (*name)->m_parent->m_descendants += (*name)->m_descendants + 1;
    // From here on the design owns the names, and m_names has only null pointers left, so
    // find_name is of no more use.
    for (auto& [path, name] : m_names)
        m_design.m_names.push_back(std::move(name));
}

// Notes for each file which others use it: when an entity from a.v contains an instance of one
// from b.v, a.v is entered under b.v. Instances within one file don't count, nor do names whose
// entity or file is unknown.
void LOX_DESIGN_READER::connect_files() {
    std::map<LOX_SOURCE_FILE*, LOX_SOURCE_FILE_SET, LOX_SOURCE_FILE_LESS> users;
    const auto file_of = [this](const LOX_INSTANCE_NAME* name) -> LOX_SOURCE_FILE* {
        if (!name || !name->m_component) return nullptr;
        const LOX_DESIGN_UNIT* unit =
            m_design.find_entity(name->m_component->get_entity_name().c_str(), false);
        return unit ? unit->get_file() : nullptr;
    };
    for (const LOX_INSTANCE_NAME* name : m_design.m_name_list) {
        LOX_SOURCE_FILE* used = file_of(name);
        LOX_SOURCE_FILE* user = file_of(name->m_parent);
        if (used && user && used != user) users[used].insert(user);
    }
    m_design.m_dependencies.m_forward.assign(users.begin(), users.end());
}
