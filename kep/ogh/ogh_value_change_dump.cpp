/*
 * Turns a value change dump into lists of the clock cycles in which each wanted wire changes, or
 * writes down the names of the signals that a dump declares. Both begin with the header, whose
 * scopes and variables fill the tables. Reading then picks the scope that stands for the design,
 * ties each wanted bit to the code of its variable, and only then runs through the values, one
 * time after another. The latest word stays in a shared member, where callers judge it after a
 * parser returns. Nothing resets the members, so an object serves for one dump.
 */
#include "ogh_value_change_dump.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <filesystem>
#include <map>
#include <utility>
#include <zlib.h>
#include <zyl_gen.h>
#include <zyl_mem.h>

namespace {

// Bounds the memory that one word takes when a file has no spaces in it.
constexpr std::size_t LONGEST_WORD = 1 << 20;
constexpr char DISK_FAILURE[] = "it can't be read to its end";

// Takes "[left:right]" or "[index]" off the end of a name.
bool split_bounds(std::string* name, int* left, int* right) {
    // The last bracket counts, so "mem[3][5]" gives up "[5]" and keeps "mem[3]". The name is cut
    // only after the numbers were read in full. On failure it stays whole, but the numbers may be
    // overwritten already.
    const std::size_t bracket = name->rfind('[');
    if (!name->ends_with(']') || bracket == name->npos) return false;
    const std::string bounds = name->substr(bracket + 1, name->size() - bracket - 2);
    const std::size_t colon = std::min(bounds.find(':'), bounds.size());
    const auto read = [&](std::size_t begin, std::size_t end, int* number) {
        // An empty part is an error to from_chars, and the number must reach the end of its part,
        // so "[]", "[3:]" and "[3x]" are refused.
        const auto [rest, error] = std::from_chars(&bounds[begin], &bounds[end], *number);
        return error == std::errc() && rest == &bounds[end];
    };
    if (!read(0, colon, left)) return false;
    *right = *left;
    if (colon < bounds.size() && !read(colon + 1, bounds.size(), right)) return false;
    name->resize(bracket);
    return true;
}

// The instances above a wire, without their entities, and its own name.
std::vector<std::string> split_path(const std::string& wire) {
    // "cpu:u1|data[7:0]" gives "u1" and "data[7:0]". Empty names, as from a leading bar, are
    // dropped.
    std::vector<std::string> names;
    for (std::size_t begin = 0; begin <= wire.size();) {
        const std::size_t end = std::min(wire.find('|', begin), wire.size());
        std::string name = wire.substr(begin, end - begin);
        std::erase(name, '\\');
        // The last name isn't cut at a colon, as that may belong to bounds like "[7:0]".
        const std::size_t colon = end < wire.size() ? name.find(':') : name.npos;
        if (!name.empty()) names.push_back(name.substr(colon + 1)); // npos + 1 is 0
        begin = end + 1;
    }
    // Callers use the first and the last element without a test, so there must be one.
    if (names.empty()) names.emplace_back();
    return names;
}

// As many as the device keeps.
std::uint64_t get_most_cycles(const OGH_VALUE_CHANGE_DUMP::ANALYZER& analyzer) {
    // Reckons 8 bytes a cycle for every full 64 wires and 8 more: 100 wires make 2 words, and 2^28
    // / 8 / 2 is 16,777,216 cycles. The result is at most 2^25, so a cycle within it fits into the
    // 32 bits in which changes are stored.
    return OGH_VALUE_CHANGE_DUMP::MOST_BYTES / 8 / (analyzer.wires.size() / 64 + 1);
}

} // namespace

std::string OGH_VALUE_CHANGE_DUMP::read(const std::string& path, std::vector<ANALYZER>* analyzers,
                                        const std::vector<std::string>& design_names,
                                        const std::string& design_root) {
    // Without any wires the file isn't even opened, so a missing dump is no reason then.
    if (std::ranges::all_of(*analyzers, [](const ANALYZER& analyzer) { return analyzer.wires.empty(); }))
        return "";
    if (const std::string reason = read_head(path); !reason.empty()) return reason;
    if (!connect(*analyzers, design_names, design_root)) return "it has none of the analyzer's signals";
    // Words are taken from the stream's buffer directly, past the error handling of the stream
    // itself, so a failing disk may show up as an exception.
    try {
        return read_changes(analyzers);
    } catch (const std::ios_base::failure&) {
        return DISK_FAILURE;
    }
}

std::string OGH_VALUE_CHANGE_DUMP::read_checksum(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    unsigned long checksum = 0;
    // The last block is shorter and fails as a read, but its bytes still count; the loop ends when
    // none come.
    for (char bytes[1 << 16]; file.read(bytes, sizeof(bytes)).gcount() > 0;)
        checksum = crc32(checksum, reinterpret_cast<const Bytef*>(bytes), static_cast<uInt>(file.gcount()));
    // Only a file that was read to its end has the mark. One that couldn't be opened, or failed
    // midway, gives the empty text, while an empty file gives "0".
    return file.eof() ? std::to_string(checksum) : "";
}

std::string OGH_VALUE_CHANGE_DUMP::read_head(const std::string& path) {
    std::error_code error;
    // Directories and pipes are not opened, and with the error code a failing test doesn't throw;
    // both end in the reason below.
    if (std::filesystem::is_regular_file(path, error)) m_file.open(path, std::ios::binary);
    if (!m_file.is_open()) return "it can't be read";
    gen_skip_utf8_mark(m_file);
    try {
        if (read_header()) return "";
        // At the end of the file read_word leaves an empty word, while a header that breaks a rule
        // leaves the word at which reading stopped.
        return m_word.empty() ? "it ends before its first values" : "it is not a value change dump";
    } catch (const std::ios_base::failure&) {
        return DISK_FAILURE;
    }
}

// The end that was met stays the end, as a simulation that still runs may write more behind it.
bool OGH_VALUE_CHANGE_DUMP::read_word() {
    m_word.clear();
    if (m_file.eof()) return false;
    std::streambuf* buffer = m_file.rdbuf();
    int character = buffer->sbumpc();
    while (character != EOF && character <= ' ')
        character = buffer->sbumpc();
    for (; character > ' ' && m_word.size() < LONGEST_WORD; character = buffer->sbumpc())
        m_word += static_cast<char>(character);
    // sbumpc doesn't touch the state of the stream, so the end is marked by hand. A word that
    // touches the end is still given out with the mark set, by which read_changes knows that it
    // may be cut off.
    if (character == EOF) m_file.setstate(std::ios::eofbit);
    return !m_word.empty();
}

bool OGH_VALUE_CHANGE_DUMP::skip_section() {
    while (read_word())
        if (m_word == "$end") return true;
    return false;
}

bool OGH_VALUE_CHANGE_DUMP::read_header() {
    std::map<std::pair<int, std::string>, int> scopes; // a scope may be opened more than once
    // -1 is the level outside of all scopes, here and wherever a scope is a number.
    int scope = -1;
    while (read_word() && m_word.starts_with('$')) {
        if (m_word == "$enddefinitions") return skip_section();
        if (m_word == "$dumpvars") return true; // the line above may be missing
        if (m_word == "$var") {
            if (!read_variable(scope)) return false;
            continue;
        }
        if (m_word == "$scope" && read_word()) {
            const std::string type = m_word;
            if (m_word != "$end") read_word(); // its name, which may be missing
            std::string name = m_word != "$end" ? m_word : "";
            std::erase(name, '\\');
            // The number is the place that a new scope will have in the list. A parent is thus
            // listed before its children, on which the single pass in write_names relies.
            const auto [found, is_new] =
                scopes.emplace(std::pair(scope, name), static_cast<int>(m_scopes.size()));
            if (is_new) m_scopes.push_back({name, scope, type});
            scope = found->second;
        } else if (m_word == "$upscope" && scope >= 0) {
            scope = m_scopes[static_cast<std::size_t>(scope)].parent;
        }
        // Sections that mean nothing here, such as $date, are skipped as well. When the word is
        // $end already, skipping would swallow the section that follows.
        if (m_word != "$end" && !skip_section()) return false;
    }
    return false;
}

// $var TYPE WIDTH CODE NAME [BOUNDS] $end
bool OGH_VALUE_CHANGE_DUMP::read_variable(int scope) {
    static const std::set<std::string> no_signals = {"event", "parameter", "real", "realtime", "string"};
    VARIABLE variable{"", scope, 0, 0, "", ""};
    std::string& name = variable.name;
    if (!read_word()) return false;
    const bool is_signal = !no_signals.contains(m_word);
    if (m_word[0] < '0' || m_word[0] > '9') { // viewers may leave the type out
        variable.type = m_word;
        if (!read_word()) return false;
    }
    const char* const end = m_word.data() + m_word.size();
    int width = 0; // stays so for texts and empty ranges
    // A number too large for an int is consumed to its end but leaves the width at 0, so the
    // variable counts as one without signals and not as damage.
    if (std::from_chars(m_word.data(), end, width).ptr != end || width < 0) return false;
    // Without bounds of its own, a variable of width 8 is taken as [7:0].
    variable.left = width - 1;
    if (!read_word()) return false;
    variable.code = m_word;
    // The name may be apart from its bounds or not: "data [7:0]" and "data[7:0]" become the same.
    while (read_word() && m_word != "$end")
        name += m_word;
    std::erase(name, '\\');
    // Tried on a copy, as the bounds may turn out to be none. "data[7:0]" becomes "data" from 7 to
    // 0, and "data[3]" of width 1 becomes bit 3 of "data", but "mem[3]" of width 8 keeps its name
    // and has bits 7 to 0.
    VARIABLE vector = variable;
    vector.has_bounds = split_bounds(&vector.name, &vector.left, &vector.right);
    // A wider one with one index is an element of an array.
    if (vector.has_bounds && (vector.left != vector.right || width == 1)) variable = vector;
    // Every code gets an entry, though perhaps without targets, since read_change takes a code
    // that has none for damage.
    m_targets[variable.code];
    if (is_signal && width > 0) {
        // The name refers into the variable, so it has lost its bounds by now if they were
        // accepted.
        m_variables[stl_tolower(name)].push_back(variable);
        if (scope >= 0) m_scopes[scope].has_signals = true;
    }
    return m_word == "$end";
}

// A VHDL simulator may write names with other capitals than the design has.
std::map<int, OGH_VALUE_CHANGE_DUMP::SOURCE>
OGH_VALUE_CHANGE_DUMP::find_sources(const std::string& wire) const {
    std::map<int, SOURCE> sources;
    std::vector<std::string> path = split_path(wire);
    int index = 0;
    // Both ends go to one number, as a wire has a single index.
    const bool is_bit = split_bounds(&path.back(), &index, &index);
    const auto variables = m_variables.find(stl_tolower(path.back()));
    if (variables == m_variables.end()) return sources;
    for (const VARIABLE& variable : variables->second) {
        const auto [least, most] = std::minmax(variable.left, variable.right);
        // A wire with an index needs a variable whose range has it; one without needs a variable
        // of a single bit.
        if (is_bit ? index < least || index > most : least != most) continue;
        int scope = variable.scope;
        bool is_exact = variable.name == path.back();
        std::size_t depth = path.size() - 1;
        // Climbs from the variable's scope while the instances of the path agree, from the
        // innermost on. When all are used up, the scope that is reached is the one in which the
        // path would begin.
        for (; depth > 0 && is_called(scope, path[depth - 1]); --depth) {
            is_exact = is_exact && m_scopes[scope].name == path[depth - 1];
            scope = m_scopes[scope].parent;
        }
        // Counts from the right end, whichever way the range runs: index 3 is bit 3 of [7:0] but
        // bit 4 of [0:7].
        const std::int64_t bit = is_bit ? std::abs(std::int64_t(index) - variable.right) : 0;
        // A name with the same capitals isn't replaced by one without. The code is kept as a
        // pointer into the table of variables, which therefore must not change after the header.
        if (depth == 0 && (is_exact || !sources[scope].is_exact))
            sources[scope] = {&variable.code, static_cast<std::size_t>(bit), is_exact};
    }
    return sources;
}

bool OGH_VALUE_CHANGE_DUMP::is_called(int scope, const std::string& name) const {
    return scope >= 0 && gen_stricmp(m_scopes[scope].name.c_str(), name.c_str()) == 0;
}

// Names that were chosen while a test bench around the scope passed for the design begin with the scope's.
std::optional<OGH_VALUE_CHANGE_DUMP::SOURCE> OGH_VALUE_CHANGE_DUMP::find_source(const std::string& wire,
                                                                                int scope) const {
    const std::map<int, SOURCE> sources = find_sources(wire);
    if (const auto source = sources.find(scope); source != sources.end()) return source->second;
    // Takes the first instance off when it is called like the scope: within "dut", "dut|count[0]"
    // is looked for as "count[0]". The wire gets shorter each time, so this ends.
    const std::size_t end = wire.find('|');
    if (end == wire.npos || !is_called(scope, split_path(wire).front())) return {};
    return find_source(wire.substr(end + 1), scope);
}

// Where others have as many of the names, the analyzers' wires decide, then the name of the root, and at last
// the first instance: test benches have the names of the design's ports, but no signals around them.
int OGH_VALUE_CHANGE_DUMP::find_scope(const std::vector<std::string>& names,
                                      const std::vector<std::string>& wires,
                                      const std::string& design_root) const {
    // The order of the fields is the order of precedence, as the comparison goes through them from
    // the first to the last.
    struct MATCH {
        std::size_t names = 0, wires = 0;
        bool is_root = false, is_instance = false;
        auto operator<=>(const MATCH&) const = default;
    };
    std::map<int, MATCH> matches;
    const auto count = [&](const std::vector<std::string>& wanted, std::size_t MATCH::*number) {
        for (const std::string& name : wanted)
            for (const auto& [scope, source] : find_sources(name))
                ++(matches[scope].*number);
    };
    count(names, &MATCH::names);
    count(wires, &MATCH::wires);
    const int root = find_design(design_root);
    for (auto& [scope, match] : matches) {
        // find_design may fall back on a scope of another name, which earns no preference here.
        match.is_root = scope == root && is_called(scope, design_root);
        for (int outer = scope; outer >= 0 && !match.is_instance; outer = m_scopes[outer].parent)
            match.is_instance = outer != scope && m_scopes[outer].has_signals;
    }
    // Among equals the first is taken, which is the scope that was declared earliest. Without any
    // match the result is -1, the same as for the outermost level.
    const auto best = std::ranges::max_element(matches, {}, [](const auto& match) { return match.second; });
    return best != matches.end() ? best->first : -1;
}

bool OGH_VALUE_CHANGE_DUMP::connect(const std::vector<ANALYZER>& analyzers,
                                    const std::vector<std::string>& design_names,
                                    const std::string& design_root) {
    std::vector<std::string> all_wires;
    for (const ANALYZER& analyzer : analyzers)
        all_wires.insert(all_wires.end(), analyzer.wires.begin(), analyzer.wires.end());
    const auto find_lost = [&](int scope) {
        std::vector<std::string> lost;
        std::ranges::copy_if(all_wires, std::back_inserter(lost),
                             [&](const std::string& wire) { return !find_source(wire, scope); });
        return lost;
    };
    // With design names the choice is made by counting them; without, by the name of the root
    // alone.
    int scope =
        design_names.empty() ? find_design(design_root) : find_scope(design_names, all_wires, design_root);
    const std::vector<std::string> lost = find_lost(scope);
    // A test bench that passes for the design has those of its signals that are called like its own.
    const bool is_test_bench = design_names.empty() && !is_called(scope, design_root);
    if (lost.size() == all_wires.size() || (is_test_bench && !lost.empty())) {
        const int other = find_scope(lost, all_wires, design_root);
        // The other scope is taken only if it loses fewer of all the wires, not just of those that
        // it was chosen by.
        if (find_lost(other).size() < lost.size()) {
            scope = other;
            m_detour = !is_test_bench ? "the design has none of them"
                       : design_root.empty()
                           ? "the project names no top-level entity"
                           : "no instance is called like the top-level entity \"" + design_root + '"';
            // Only where the simulation gave the names, and would give those of this instance.
            if (design_names.empty() && scope >= 0 && find_design(m_scopes[scope].name) == scope)
                m_detour += " -- to change that, type in the Tcl Console: set_global_assignment -name "
                            "TOP_ENTITY " +
                            m_scopes[scope].name;
        } else if (lost.size() == all_wires.size()) {
            return false;
        }
    }
    m_place = describe(scope);

    m_clocks.resize(analyzers.size());
    for (std::size_t i = 0; i < analyzers.size(); ++i) {
        // A name that is missing is listed once, however many analyzers ask for it. Targets are
        // added only here, before any value is read, because m_news later points into these
        // vectors.
        const auto add = [&](const std::string& name, std::size_t wire, int place,
                             std::vector<std::string>* missing) {
            const std::optional<SOURCE> source = find_source(name, place);
            if (source)
                m_targets[*source->code].push_back({source->bit, i, wire});
            else if (std::ranges::count(*missing, name) == 0)
                missing->push_back(name);
            return source.has_value();
        };
        const std::vector<std::string>& wires = analyzers[i].wires;
        for (std::size_t wire = 0; wire < wires.size(); ++wire)
            add(wires[wire], wire, scope, &m_missing_wires);
        const std::string& clock = analyzers[i].clock;
        int place = scope; // the port may be called otherwise than the wire that drives it
        // Looks outward from the design, and ends at -1 when no scope on the way has the clock;
        // the search below then tries the outermost level.
        while (place >= 0 && !find_source(clock, place))
            place = m_scopes[place].parent;
        // The number behind the last wire marks the target as the clock, which end_time tests for.
        m_clocks[i].is_present = add(clock, wires.size(), place, &m_missing_clocks);
        if (m_clocks[i].is_present && place != scope) m_outer_clocks.insert(clock + " in " + describe(place));
    }
    return true;
}

std::string OGH_VALUE_CHANGE_DUMP::describe(int scope) const {
    if (scope < 0) return "its outermost level";
    std::string path = m_scopes[scope].name;
    for (int outer = m_scopes[scope].parent; outer >= 0; outer = m_scopes[outer].parent)
        path.insert(0, m_scopes[outer].name + '|');
    return '"' + path + '"';
}

// The scope that is called like the top entity, or else the whole simulation with its test bench. -1 is what
// stands outside of all scopes.
int OGH_VALUE_CHANGE_DUMP::find_design(const std::string& top_entity) const {
    std::vector<std::size_t> sizes(m_scopes.size()); // there are scopes without signals
    bool has_outer_signals = false;
    for (const auto& [name, variables] : m_variables)
        for (const VARIABLE& variable : variables) {
            has_outer_signals = has_outer_signals || variable.scope < 0;
            // A variable counts for its scope and for all those around it, so a size of 0 means
            // that there are no signals anywhere below.
            for (int scope = variable.scope; scope >= 0; scope = m_scopes[scope].parent)
                ++sizes[scope];
        }
    int namesake = -1;  // but for its capitals
    int outermost = -1; // and the largest, as there may be packages beside it
    for (int i = 0; i < std::ssize(m_scopes); ++i) {
        if (sizes[i] == 0) continue;
        if (m_scopes[i].name == top_entity) return i;
        if (namesake < 0 && gen_stricmp(m_scopes[i].name.c_str(), top_entity.c_str()) == 0) namesake = i;
        if (m_scopes[i].parent < 0 && (outermost < 0 || sizes[i] > sizes[outermost])) outermost = i;
    }
    // With signals outside of all scopes and no namesake this gives -1, so that the outermost
    // level, which holds them, is the design.
    return namesake >= 0 || has_outer_signals ? namesake : outermost;
}

std::string OGH_VALUE_CHANGE_DUMP::write_names(const std::string& path, const std::string& top_entity,
                                               std::ostream& names) {
    if (const std::string reason = read_head(path); !reason.empty()) return reason;
    const int design = find_design(top_entity);
    // The bar and the colon separate instances and entities in a path, so a name with one of them
    // would be split wrongly.
    const auto is_usable = [](const std::string& name) {
        return !name.empty() && name.find_first_of("|:") == name.npos;
    };
    std::string root = design >= 0 ? m_scopes[design].name : top_entity;
    if (!is_usable(root)) root = "design";
    names << "name\t" << root << "\t100\t" << top_entity << '\n';
    constexpr std::size_t LONGEST_PATH = 10'000;         // of a damaged file
    // Shifted by one, so that the level outside of all scopes, -1, has the first place.
    std::vector<std::string> paths(m_scopes.size() + 1); // none outside of the design
    paths[design + 1] = root;
    for (std::size_t i = 0; i < m_scopes.size(); ++i) {
        const auto& [name, parent, type, has_signals] = m_scopes[i];
        // An empty path means that the scope above is left out, and so this one is, too. The
        // design's own path was set before the loop and stays, as its parent has none.
        const std::string& above = paths[parent + 1];
        if (above.empty() || above.size() > LONGEST_PATH || !is_usable(name) || type == "function" ||
            type == "task")
            continue;
        paths[i + 1] = above + '|' + name;
        names << "name\t" << paths[i + 1] << "\t100\n";
    }

    constexpr std::int64_t WIDEST = 2048; // that an analyzer takes; wider ones are memories
    // Some simulators write each bit by itself.
    std::map<std::pair<int, std::string>, std::vector<const VARIABLE*>> signals;
    // Parts of one signal meet under the same scope and name: "data[1]" and "data[0]", each of
    // width 1, become two parts of "data". The difference is taken in 64 bits, as the bounds of a
    // damaged file may be far apart.
    for (const auto& [key, variables] : m_variables)
        for (const VARIABLE& variable : variables)
            if (!paths[variable.scope + 1].empty() && is_usable(variable.name) &&
                std::abs(std::int64_t(variable.left) - variable.right) < WIDEST)
                signals[{variable.scope, variable.name}].push_back(&variable);
    constexpr std::size_t MOST_BITS = 1'000'000; // more exhaust the memory of those who read the names
    constexpr std::int64_t MOST_ROWS = 256;
    std::map<std::pair<int, std::string>, std::int64_t> row_counts; // some simulators write chosen rows only
    for (const auto& [place, parts] : signals) {
        std::pair array = place;
        // Only elements of arrays still have an index in their name here, so this counts the rows
        // of each array.
        if (int index = 0; split_bounds(&array.second, &index, &index)) ++row_counts[array];
    }
    std::size_t bit_count = 0;
    for (const auto& [place, parts] : signals) {
        // Others write an array and then its elements, or a memory row by row, of which the first will do.
        std::string array = place.second;
        int index = 0;
        // With rows 0 to 999, row 256 is left out because row 0 is there, and row 255 stays
        // because there is no row -1, which leaves the first 256. Rows that were chosen far apart
        // stay, as none is found 256 below them.
        if (split_bounds(&array, &index, &index) &&
            (signals.contains({place.first, array}) ||
             (row_counts[{place.first, array}] > MOST_ROWS &&
              signals.contains({place.first, array + '[' + std::to_string(index - MOST_ROWS) + ']'}))))
            continue;
        // A set, as parts may overlap and come in any order.
        std::set<int> bits;
        // The loop counts in 64 bits, so it also ends where a range reaches the largest int.
        for (const VARIABLE* part : parts)
            for (std::int64_t bit = std::min(part->left, part->right);
                 bit <= std::max(part->left, part->right); ++bit)
                bits.insert(static_cast<int>(bit));
        bit_count += bits.size();
        // Lines for earlier signals are in the stream by then, so its contents are of use only
        // when no reason is returned.
        if (bit_count > MOST_BITS)
            return "it has more than a million bits; \"" +
                   std::filesystem::path(path).stem().stem().string() +
                   ".names\" can list those that you need";
        const std::string& type = parts.front()->type;
        const std::string kind = type == "reg" || type == "logic" ? "40" : "80";
        const std::string name = "name\t" + paths[place.first + 1] + '|' + place.second;
        // Starts out ascending. A single part keeps its direction, so [0:7] stays 0 to 7, while
        // single bits that were gathered are written from the highest down.
        auto [left, right] = std::pair(*bits.begin(), *bits.rbegin());
        // The order of parts tells nothing.
        if (parts.size() > 1 || parts.front()->left > parts.front()->right) std::swap(left, right);
        if (left != right)
            names << name << "\t800003" << kind << "\t\t\t\t\t" << left << '\t' << right << '\n';
        for (const int bit : bits) {
            names << name;
            // A signal of one bit has an index only if the dump gave it one: "data[3]" alone stays
            // "data[3]", and "ready" stays "ready".
            if (left != right || parts.front()->has_bounds) names << '[' << bit << ']';
            names << "\t800001" << kind << '\n';
        }
    }
    return "";
}

std::string OGH_VALUE_CHANGE_DUMP::read_changes(std::vector<ANALYZER>* analyzers) {
    for (ANALYZER& analyzer : *analyzers)
        analyzer.changes.resize(analyzer.wires.size());
    while (!m_is_too_long && read_word()) {
        if (m_word[0] == '#' ? read_time(analyzers) : read_change()) continue;
        // A simulation that was stopped, or still runs, may have written a part of its last word only.
        if (m_file.eof()) break;
        return "it is damaged after time " + std::to_string(m_time);
    }
    // The changes of the last time are still waiting, as no later time has come to close it.
    end_time(analyzers);
    for (std::size_t i = 0; i < analyzers->size(); ++i) {
        const ANALYZER& analyzer = (*analyzers)[i];
        const std::uint64_t most = get_most_cycles(analyzer);
        if (analyzer.cycles <= most) continue;
        const std::string clock = "the clock \"" + analyzer.clock + '"';
        if (!m_clocks[i].is_present)
            return "it doesn't have " + clock + ", and is too long without one: " + std::to_string(most) +
                   " units of time are the most";
        return "it is too long: " + std::to_string(most) + " cycles of " + clock +
               " are the most; a dump of a shorter part will do";
    }
    for (ANALYZER& analyzer : *analyzers) {
        if (analyzer.cycles == 0) return "it has no cycle of the clock \"" + analyzer.clock + '"';
        // Edges make the runs, so they are missing only where there is no clock. Then each cycle
        // is one unit of time.
        if (analyzer.runs.empty()) analyzer.runs.emplace_back(analyzer.cycles, 1); // units of time
        // Cycles count from 0, so a change in the cycle with the number of the total came after
        // the last sample and was never seen. One test is enough, as the numbers in a list rise
        // strictly.
        for (std::vector<std::uint32_t>& changes : analyzer.changes)
            if (!changes.empty() && changes.back() == analyzer.cycles) changes.pop_back();
    }
    return "";
}

bool OGH_VALUE_CHANGE_DUMP::read_time(std::vector<ANALYZER>* analyzers) {
    std::uint64_t time = 0;
    const char* const end = m_word.data() + m_word.size();
    const auto [rest, error] = std::from_chars(m_word.data() + 1, end, time);
    // Fractions are cut off, so "#12.5" is time 12. A time may repeat but not go back, since
    // lengths of cycles are differences without a sign.
    if (error != std::errc() || (rest != end && *rest != '.') || time < m_time) return false;
    // Must come before the new time is set, as the waiting changes belong to the old one.
    end_time(analyzers);
    m_time = time;
    return true;
}

bool OGH_VALUE_CHANGE_DUMP::read_change() {
    static const std::set<std::string> keywords = {"$dumpvars", "$dumpall", "$dumpoff", "$dumpon", "$end"};
    if (m_word == "$comment") return skip_section();
    // Where a dump pauses, all its signals are said to be unknown. They stay as they were.
    if (m_word == "$dumpoff" || m_word == "$dumpon") m_is_paused = m_word == "$dumpoff";
    if (m_word[0] == '$') return keywords.count(m_word) > 0;
    std::string value = m_word.substr(0, 1);
    if (std::strchr("bBrRsS", value[0])) { // a number of bits, a real number or a text stands apart
        value = m_word.substr(1);
        const bool has_bits = m_word[0] == 'b' || m_word[0] == 'B';
        if (value.starts_with("0b")) value.erase(0, 2); // some write "b0b0101"
        if (!read_word()) return false;
        // Real numbers and texts drive no wire, but their code must be known all the same.
        if (!has_bits) return m_targets.count(m_word) > 0;
    } else {
        m_word.erase(0, 1);
    }
    const auto targets = m_targets.find(m_word);
    // Checked during a pause, too, so damage is noticed there as well.
    if (targets == m_targets.end() || value.find_first_not_of("01xXzZuUwWlLhH-") != value.npos) return false;
    if (m_is_paused) return true;
    for (const TARGET& target : targets->second) {
        // Bits count from the right, and those that a shortened value leaves out are low: "b101"
        // has bits 0 and 2 high, and bit 3 low. Unknown and floating values are low as well.
        const char bit = target.bit < value.size() ? value[value.size() - 1 - target.bit] : '0';
        m_news.emplace_back(&target, bit == '1' || bit == 'h' || bit == 'H');
    }
    // Set even if no analyzer needs the wire, as without a clock the time of any change lengthens
    // the recording.
    m_has_changes = true;
    return true;
}

// Changes come after a clock's edge at the same time.
void OGH_VALUE_CHANGE_DUMP::end_time(std::vector<ANALYZER>* analyzers) {
    const auto is_clock = [&](const TARGET& target) {
        return target.wire == (*analyzers)[target.analyzer].wires.size();
    };
    // The last value at this time wins, so a clock that goes up and down again within one time has
    // no edge.
    for (const auto& [target, value] : m_news)
        if (is_clock(*target)) m_clocks[target->analyzer].next = value;
    for (std::size_t i = 0; i < analyzers->size(); ++i) {
        ANALYZER& analyzer = (*analyzers)[i];
        CLOCK& clock = m_clocks[i];
        // Without a clock a change at time 9 makes 10 cycles, 0 to 9. With one, the test of
        // clock.value asks whether there is an earlier value, not whether it is high; an edge then
        // needs a value that differs from it and has the wanted direction.
        if (!clock.is_present)
            analyzer.cycles = m_time + m_has_changes;
        else if (clock.value && clock.next != clock.value && clock.next != analyzer.is_falling_edge) {
            ++analyzer.cycles;
            // The first length is counted from time 0. Rising edges at 5, 15 and 25 give one cycle
            // of length 5 and a run of two of length 10.
            const std::uint64_t length = m_time - std::exchange(clock.edge, m_time);
            if (analyzer.runs.empty() || analyzer.runs.back().length != length)
                analyzer.runs.emplace_back(0, length);
            ++analyzer.runs.back().count;
        }
        clock.value = clock.next;
        m_is_too_long = m_is_too_long || analyzer.cycles > get_most_cycles(analyzer);
    }
    // Runs after all clocks were advanced: a change at the time of the first edge is put into
    // cycle 1, so the sample of cycle 0 still has the old value.
    for (const auto& [target, value] : m_news) {
        if (is_clock(*target) || m_is_too_long) continue;
        std::vector<std::uint32_t>& changes = (*analyzers)[target->analyzer].changes[target->wire];
        // A wire starts low and each entry flips it, so an odd number of entries means that it is
        // high now. A value that is merely repeated adds nothing.
        if (value == (changes.size() % 2 != 0)) continue;
        const std::uint64_t cycle =
            m_clocks[target->analyzer].is_present ? (*analyzers)[target->analyzer].cycles : m_time;
        // Two flips before the same sample cancel each other: a pulse that rises and falls within
        // cycle 3 leaves no entry. This also keeps the numbers of a list strictly rising.
        if (!changes.empty() && changes.back() == cycle)
            changes.pop_back();
        else
            changes.push_back(static_cast<std::uint32_t>(cycle));
    }
    m_has_changes = false;
    m_news.clear();
}
