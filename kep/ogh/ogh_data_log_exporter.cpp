/*
 * Copies captured samples out of a log and writes them as an aligned table, comma-separated text
 * or a value change dump. create_vector_database must succeed first: under the DOM guard it takes
 * the bits of each signal, the validity of the samples and their positions into SAMPLES.
 * export_file then works on that copy alone and no longer needs the log. The two text formats
 * share write_lines, which builds lines in portions, while the dump goes sample by sample and
 * writes changes only.
 */
#include "kep_ogh.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <fstream>
#include <limits>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_signal_set.h>
#include <mvr_xml_lock.h>
#include <set>
#include <string_view>
#include <unordered_map>
#include <vector>
#include <zyl_fio.h>

namespace {

// A bit of a signal at each sample.
struct LEVELS {
    // When false, bits is empty, so this must be tested before a bit is accessed.
    bool are_known = false;
    std::vector<bool> bits;
};

struct COLUMN {
    OGH_EXPORTED_SIGNAL signal; // its name in one line
    std::vector<LEVELS> levels; // of its bits

    // Plug-ins may take long to find the text of a value.
    std::string format(const std::string& digits) const {
        constexpr std::size_t MANY = 1 << 12; // who has more values seldom has one again
        // Once more than 4096 texts are kept, the cache is neither extended nor searched, which
        // bounds its memory.
        if (texts.size() > MANY) return signal.format(digits);
        const auto kept = texts.find(digits);
        return kept != texts.end() ? kept->second
                                   : texts.emplace(digits, signal.format(digits)).first->second;
    }
    // Filled from const methods, so two threads must not format the same column at once.
    mutable std::unordered_map<std::string, std::string> texts;
};

LEVELS take_levels(const MVR_DATA_LOG& log, const OGH_EXPORTED_SIGNAL::BIT& bit, int depth) {
    constexpr int PIECE = 4096;
    // Such a bit gets no levels and appears as 'x' in each sample.
    if (bit.wire < 0 || !log.get_connection_status(bit.wire)) return {};
    LEVELS levels = {true, {}};
    levels.bits.reserve(depth);
    bool bits[PIECE];
    // Reads through a fixed buffer: a depth of 10000 takes pieces of 4096, 4096 and 1808 samples.
    for (int first = 0; first < depth; first += PIECE) {
        const int count = std::min(PIECE, depth - first);
        const int found = log.get_wire_bits(bit.wire, first, count, bits);
        levels.bits.insert(levels.bits.end(), bits, bits + found);
    }
    levels.bits.resize(depth); // a wire that was added after the capture reads as 0
    // Comes after the resize, so samples that were filled up with 0 read as 1 for an inverted bit.
    if (bit.is_inverted) levels.bits.flip();
    return levels;
}

COLUMN take_column(const MVR_DATA_LOG& log, OGH_EXPORTED_SIGNAL signal, int depth) {
    // The characters are compared as unsigned, or bytes of letters beyond ASCII could be negative
    // and become blanks too.
    std::replace_if(
        signal.name.begin(), signal.name.end(), [](unsigned char c) { return c < ' '; }, ' ');
    COLUMN column = {std::move(signal), {}, {}};
    // Goes through column.signal, as the parameter has been moved from.
    for (const OGH_EXPORTED_SIGNAL::BIT& bit : column.signal.bits)
        column.levels.push_back(take_levels(log, bit, depth));
    return column;
}

std::vector<OGH_EXPORTED_SIGNAL> get_data_wires(const MVR_DATA_LOG& log) {
    std::vector<OGH_EXPORTED_SIGNAL> signals;
    for (int wire = 0; wire < log.get_signal_set()->get_data_wire_width(); ++wire) {
        const char* name = log.get_signal_set()->get_data_wire_at(wire)->get_name();
        // One bit for each wire, without range or formatter, so its value is written as the plain
        // digit.
        signals.push_back({name ? name : "", {{wire}}, "", nullptr});
    }
    return signals;
}

// The marks of a segmented capture tell the trigger of each segment.
int find_trigger(const MVR_DATA_LOG& log, int first, int end, int absent) {
    // Looks in [first, end) and falls back to absent when no sample there is marked.
    while (first < end && !log.is_bit_trigger(first))
        ++first;
    return first < end ? first : absent;
}

// Where a sample stands: its distance to the trigger, and the segments or gaps before it.
struct POSITION {
    int sample;
    int part;
};

// With segments of 4, 8 samples and triggers at 1 and 6, the distances are -1 0 1 2 and -2 -1 0 1,
// and the parts are 0 for the first four and 1 for the rest. Without segments there is one
// trigger, and the part counts the breaks so far: with the trigger at 3 and a break before sample
// 5, that sample gets distance 2 and part 1.
std::vector<POSITION> get_positions(const MVR_DATA_LOG& log, int depth) {
    std::vector<POSITION> positions;
    const int segment_size = log.get_data_segment_size();
    // Without a marked sample the log's trigger position is used, raised to 0 if negative.
    int trigger =
        segment_size > 0 ? 0 : find_trigger(log, 0, depth, std::max(log.get_data_trigger_position(), 0));
    int gaps = 0;
    for (int sample = 0; sample < depth; ++sample) {
        // Each segment starts with its own trigger. If it has no mark, its first sample counts as
        // the trigger.
        if (segment_size > 0 && sample % segment_size == 0)
            trigger = find_trigger(log, sample, std::min(depth, sample + segment_size), sample);
        gaps += log.is_break_previous(sample);
        positions.push_back({sample - trigger, segment_size > 0 ? sample / segment_size : gaps});
    }
    return positions;
}

// The short names of variables in a value-change dump: numbers with all visible characters as digits.
std::string get_code(std::size_t number) {
    constexpr std::size_t FIRST = '!', COUNT = '~' - '!' + 1;
    std::string code;
    do
        code += static_cast<char>(FIRST + number % COUNT);
    while ((number /= COUNT) > 0);
    return code;
}

// Blanks end a name there, and viewers refuse colons, letters beyond ASCII and a bracket as the first one.
std::string get_dump_name(std::string name) {
    // Dropping the continuation bytes first leaves one byte for each UTF-8 letter, so "Zähler:1"
    // becomes "Z_hler_1" with a single underscore for the letter. An empty name becomes "_".
    std::erase_if(name, [](unsigned char c) { return (c & 0xC0) == 0x80; }); // the rest of such a letter
    std::replace_if(
        name.begin(), name.end(), [](unsigned char c) { return c <= ' ' || c == ':' || c > '~'; }, '_');
    return name.empty() || name[0] == '[' ? '_' + name : name;
}

// Instances are scopes without their entities, as simulators write them.
std::string get_scopes(const std::string& name) {
    std::string scopes;
    for (std::size_t begin = 0, end; (end = name.find('|', begin)) != std::string::npos; begin = end + 1) {
        const std::string instance = name.substr(begin, end - begin);
        if (instance.empty()) continue;
        // Without a colon find gives npos, which wraps to 0 when 1 is added, so the whole part is
        // the instance name.
        scopes += "$scope module " + get_dump_name(instance.substr(instance.find(':') + 1)) + " $end\n";
    }
    return scopes;
}

// A bus may be called "q[7..0]" already, and "m[7]" is a row of an array.
std::string get_variable(const OGH_EXPORTED_SIGNAL& signal) {
    const std::string name = signal.name.substr(signal.name.rfind('|') + 1);
    if (signal.range.empty()) return get_dump_name(name);
    // A bracket at the end is cut when a dot or colon follows it, as it is a range then. With the
    // range "[7:0]", "q[7..0]" becomes "q [7:0]", while "m[7]" keeps its index and becomes "m[7]
    // [7:0]".
    std::size_t end = name.ends_with(']') ? name.rfind('[') : std::string::npos;
    if (name.find_first_of(".:", end) == std::string::npos) end = std::string::npos;
    return get_dump_name(name.substr(0, end)) + ' ' + signal.range;
}

// As a text that no spreadsheet takes for a formula.
std::string get_quoted(const std::string& name) {
    std::string text = "\"";
    // The apostrophe makes a spreadsheet take the cell as text. Quotes inside are doubled below,
    // as the format demands.
    if (!name.empty() && std::string_view("=+-@").find(name[0]) != std::string_view::npos) text += '\'';
    for (const char c : name)
        text.append(c == '"' ? 2 : 1, c);
    return text + '"';
}

// Numbers stay numbers.
std::string get_cell(const std::string& value) {
    // "-5", "1F" and "x" stay bare, while "-a", "3.5" and texts with blanks are quoted. A sign
    // excuses digits only, since "-a" could be read as a formula.
    const bool is_negative = value.size() > 1 && value[0] == '-';
    const bool is_plain = std::all_of(value.begin() + is_negative, value.end(), [&](unsigned char c) {
        return std::isdigit(c) || (!is_negative && std::isalpha(c));
    });
    return is_plain ? value : get_quoted(value);
}

// Readers may make a sample of each unit, so it is the longest that divides the interval.
struct TIMESCALE {
    // For an interval of 20000 ps the length grows to 10000, as 100000 doesn't divide it; the text
    // is "10 ns" and a sample lasts 2 units. The interval must be above 0, because 0 would pass
    // each test up to the limit. The limit also keeps the index within the four units.
    explicit TIMESCALE(double interval) {
        constexpr int LONGEST = 11; // 100 ms
        int power = 0;
        for (; power < LONGEST && std::fmod(interval, 10.0 * length) == 0; ++power)
            length *= 10;
        constexpr const char* UNITS[] = {"ps", "ns", "us", "ms"};
        text = std::string("1") + std::string(power % 3, '0') + ' ' + UNITS[power / 3];
    }
    long long length = 1; // in ps
    std::string text;
};

} // namespace

// Vectors over samples have one entry for each sample, and is_valid.size() serves as their number.
// The levels of a column are in the order of its bits, the most significant first.
struct OGH_DATA_LOG_EXPORTER::SAMPLES {
    OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT format;
    std::string instance_name;
    std::vector<COLUMN> columns;
    std::vector<bool> is_valid;
    std::vector<POSITION> positions;
    std::string part_title; // of what the positions count; empty when no cycles are missing
    double interval;        // 0: samples are numbered

    // A digit for each bit.
    std::string get_digits(const COLUMN& column, std::size_t sample) const {
        std::string digits;
        // Validity and are_known are tested before the bit, as an unknown bit has no levels to
        // index.
        for (const LEVELS& levels : column.levels)
            digits += !is_valid[sample] || !levels.are_known ? 'x' : levels.bits[sample] ? '1' : '0';
        return digits;
    }
    std::string get_value(const COLUMN& column, std::size_t sample) const {
        std::string digits = get_digits(column, sample);
        // One unknown bit makes the whole value "x", so a formatter is called with zeros and ones
        // only.
        if (digits.find('x') != std::string::npos) return "x";
        return column.signal.format ? column.format(digits) : std::move(digits);
    }
    std::string get_time_title() const { return interval > 0 ? "time (ps)" : "sample"; }
    // Rounded only here, or late samples would be far off.
    long long get_length(long long cycles) const {
        // Multiplying before rounding keeps the error below one picosecond: 1000 cycles of 3333.3
        // ps give 3333300, whereas a rounded interval would give 3333000. Distances before the
        // trigger are negative and work alike.
        return interval > 0 ? std::llround(static_cast<long double>(interval) * cycles) : cycles;
    }
    std::string get_time(std::size_t sample) const {
        return std::to_string(get_length(positions[sample].sample));
    }
    bool has_gap_before(std::size_t sample) const {
        return sample > 0 && positions[sample].part != positions[sample - 1].part;
    }

    void write(std::ostream& file) const;
    template <class BEGIN, class ADD>
    void write_lines(std::ostream& file, const BEGIN& begin, const ADD& add) const;
    void write_table(std::ostream& file) const;
    void write_comma_separated(std::ostream& file) const;
    void write_value_change_dump(std::ostream& file) const;
};

// Constructor and destructor are defined here because unique_ptr needs the complete SAMPLES to
// delete it.
OGH_DATA_LOG_EXPORTER::OGH_DATA_LOG_EXPORTER() = default;
OGH_DATA_LOG_EXPORTER::~OGH_DATA_LOG_EXPORTER() = default;

bool OGH_DATA_LOG_EXPORTER::create_vector_database(MVR_DATA_LOG* log,
                                                   OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT format,
                                                   double clock_interval,
                                                   std::vector<OGH_EXPORTED_SIGNAL> signals) {
    const MVR_XML_DOM_GUARD guard; // an acquisition may be replacing the samples
    // Dropped before the checks, so after a failed call export_file returns false rather than
    // writing earlier data.
    m_samples.reset();
    if (!log || !log->is_data_available(true) || format < OGH_DATA_LOG_TABLE ||
        format > OGH_DATA_LOG_VALUE_CHANGE_DUMP)
        return false;
    // With a storage qualifier the samples needn't be evenly spaced, so they are numbered instead
    // of timed.
    if (log->has_storage_qualifier()) clock_interval = 0;
    // The depth also limits the interval below. With a gap before nearly each sample a dump counts
    // almost twice the depth in cycles, and that many intervals must fit a long long. A depth
    // below 1 is refused before the division.
    const int depth = log->get_data_sample_depth();
    // Each sample of a dump may have a gap before it.
    if (depth < 1 || clock_interval < 0 || clock_interval > std::numeric_limits<long long>::max() / depth / 2)
        return false;
    auto samples = std::make_unique<SAMPLES>();
    samples->format = format;
    const char* instance_name = log->get_signal_set()->get_instance()->get_name();
    samples->instance_name = instance_name ? instance_name : "";
    samples->interval = clock_interval;
    if (signals.empty()) signals = get_data_wires(*log);
    for (OGH_EXPORTED_SIGNAL& signal : signals)
        samples->columns.push_back(take_column(*log, std::move(signal), depth));
    for (int sample = 0; sample < depth; ++sample)
        samples->is_valid.push_back(log->is_bit_valid(sample));
    samples->positions = get_positions(*log, depth);
    // A segmented capture gets the column even with a single segment. Otherwise the last position
    // is enough to tell whether there are gaps, as their count never falls.
    if (log->get_data_segment_size() > 0)
        samples->part_title = "segment";
    else if (samples->positions.back().part > 0)
        samples->part_title = "gap";
    m_samples = std::move(samples);
    return true;
}

bool OGH_DATA_LOG_EXPORTER::export_file(const char* path) {
    return m_samples && FIO_FILE_SYSTEM::replace(path, [&](const std::string& new_path) {
               std::ofstream file(new_path, std::ios::binary);
               m_samples->write(file);
               // Closed before its state is asked, so that an error while the last characters are
               // flushed counts too. Binary mode keeps line ends the same on each platform.
               file.close();
               return file.good();
           });
}

void OGH_DATA_LOG_EXPORTER::SAMPLES::write(std::ostream& file) const {
    switch (format) {
    case OGH_DATA_LOG_TABLE:
        write_table(file);
        break;
    case OGH_DATA_LOG_COMMA_SEPARATED:
        write_comma_separated(file);
        break;
    case OGH_DATA_LOG_VALUE_CHANGE_DUMP:
        write_value_change_dump(file);
        break;
    }
}

// A line for each sample, with the value of each column. They are made column by column, as the samples of
// one lie side by side.
template <class BEGIN, class ADD>
void OGH_DATA_LOG_EXPORTER::SAMPLES::write_lines(std::ostream& file, const BEGIN& begin,
                                                 const ADD& add) const {
    // Bounds the memory for finished lines: 2500 samples are built as 1024, 1024 and 452. The loop
    // also ends early once the stream has failed.
    constexpr std::size_t PORTION = 1024;
    for (std::size_t first = 0; first < is_valid.size() && file; first += PORTION) {
        std::vector<std::string> lines(std::min(PORTION, is_valid.size() - first));
        for (std::size_t i = 0; i < lines.size(); ++i)
            lines[i] = begin(first + i);
        for (std::size_t column = 0; column < columns.size(); ++column)
            for (std::size_t i = 0; i < lines.size(); ++i)
                add(&lines[i], column, get_value(columns[column], first + i));
        for (const std::string& line : lines)
            file << line << '\n';
    }
}

// A legend that numbers the signals, and a line for each sample with a column for each number.
void OGH_DATA_LOG_EXPORTER::SAMPLES::write_table(std::ostream& file) const {
    constexpr std::size_t KEY_WIDTH = 8;
    // Counts the UTF-8 bytes that begin a character, so letters beyond ASCII don't shift the
    // columns.
    const auto get_width = [](const std::string& text) { // in characters
        return static_cast<std::size_t>(
            std::ranges::count_if(text, [](unsigned char c) { return (c & 0xC0) != 0x80; }));
    };
    // Aligns to the right, with one more blank as separator unless the line is empty. "7F" in a
    // width of 4 gets two blanks and the separator. A text that is too wide isn't cut; it pushes
    // the rest of the line.
    const auto add = [&](std::string* line, const std::string& text, std::size_t width) {
        const std::size_t blanks = !line->empty() + width - std::min(width, get_width(text));
        line->append(blanks, ' ').append(text);
    };
    std::vector<std::size_t> widths;
    file << "Signal Legend:\n\nKey        Signal Name\n\n";
    for (const COLUMN& column : columns) {
        const std::string key = std::to_string(widths.size());
        file << key << std::string(KEY_WIDTH - key.size(), ' ') << " = " << column.signal.name << '\n';
        widths.push_back(key.size());
        const std::size_t longest = column.signal.format ? column.signal.longest : 0;
        // Starts from the width of the key, which is the column's title. The scan ends as soon as
        // the longest possible text is reached, so not each sample must be formatted. Without a
        // formatter nothing is scanned.
        for (std::size_t sample = 0; widths.back() < longest && sample < is_valid.size(); ++sample)
            widths.back() = std::max(widths.back(), get_width(get_value(column, sample)));
    }
    file << "\nData Table:\n\n";

    const std::size_t time_width =
        std::max({get_time_title().size(), get_time(0).size(), get_time(is_valid.size() - 1).size()});
    const auto begin = [&](const std::string& time, const std::string& part) {
        std::string line;
        add(&line, time, time_width);
        if (!part_title.empty()) add(&line, part, part_title.size());
        return line;
    };
    // Titles go through the same function as the samples, so they stand above their columns.
    std::string titles = begin(get_time_title(), part_title);
    for (std::size_t column = 0; column < columns.size(); ++column)
        add(&titles, std::to_string(column), widths[column]);
    file << titles << '\n';
    write_lines(
        file,
        [&](std::size_t sample) { return begin(get_time(sample), std::to_string(positions[sample].part)); },
        [&](std::string* line, std::size_t column, const std::string& value) {
            add(line, value, widths[column]);
        });
}

void OGH_DATA_LOG_EXPORTER::SAMPLES::write_comma_separated(std::ostream& file) const {
    file << get_time_title();
    if (!part_title.empty()) file << ',' << part_title;
    for (const COLUMN& column : columns)
        file << ',' << get_quoted(column.signal.name);
    file << '\n';
    // With gaps a line may read "40000,1,1F,x": time, part and one cell for each column. The part
    // appears here under the same condition as its title, or the cells would shift.
    write_lines(
        file,
        [&](std::size_t sample) {
            return get_time(sample) +
                   (part_title.empty() ? "" : ',' + std::to_string(positions[sample].part));
        },
        [](std::string* line, std::size_t, const std::string& value) { (*line += ',') += get_cell(value); });
}

void OGH_DATA_LOG_EXPORTER::SAMPLES::write_value_change_dump(std::ostream& file) const {
    // An interval of 0 gets the unit 1 ps, and the times are then sample numbers.
    const TIMESCALE scale(std::max(interval, 1.0));
    file << "$timescale " << scale.text << " $end\n$scope module " << get_dump_name(instance_name)
         << " $end\n";
    std::vector<std::string> codes;
    std::set<std::string> names;
    for (const COLUMN& column : columns) {
        // The size before the insertion is the index of the column, so codes[i] belongs to
        // columns[i] in the loop below.
        codes.push_back(get_code(codes.size()));
        const std::string scopes = get_scopes(column.signal.name);
        std::string variable = get_variable(column.signal);
        // Names are compared with their scopes, so equal names in different instances stay. Within
        // one scope a second "q" becomes "_q" and a third "__q".
        while (!names.insert(scopes + variable).second) // viewers would take both for bits of a bus
            variable.insert(0, 1, '_');
        file << scopes << "$var wire " << column.levels.size() << ' ' << codes.back() << ' ' << variable
             << " $end\n";
        // As many scopes are closed as were opened, which leads back to the scope of the analyzer
        // instance. That one is closed after the last variable.
        for (auto depth = std::ranges::count(scopes, '\n'); depth > 0; --depth)
            file << "$upscope $end\n";
    }
    file << "$upscope $end\n$enddefinitions $end\n";

    // Times start at 0 here, not at the trigger. The empty texts in last differ from any value, so
    // the first sample writes every signal that has bits.
    long long cycles = 0, time = 0;
    std::vector<std::string> last(columns.size());
    const auto write_sample = [&](const auto& get_value) {
        std::string changes;
        for (std::size_t i = 0; i < columns.size(); ++i) {
            std::string value = get_value(columns[i]);
            if (value == last[i]) continue;
            // A single bit is written as "1" and the code, several as "b1010", a blank and the
            // code.
            changes += (value.size() > 1 ? 'b' + value + ' ' : value) + codes[i] + '\n';
            last[i] = std::move(value);
        }
        if (time == 0) changes = "$dumpvars\n" + changes + "$end\n";
        // A sample without changes leaves no line, but its time still passes.
        if (!changes.empty()) file << '#' << time << '\n' << changes;
        // Calculated from the number of all cycles so far instead of adding up, so rounding errors
        // don't accumulate. With 20000 ps and a unit of 10 ns the times are 0, 2, 4.
        time = get_length(++cycles) / scale.length;
    };
    for (std::size_t sample = 0; sample < is_valid.size() && file; ++sample) {
        // A gap takes one cycle of unknown values and delays what follows. Since last then holds
        // x, known values are written again after it even if they equal those before the gap.
        if (has_gap_before(sample))
            write_sample([](const COLUMN& column) { return std::string(column.levels.size(), 'x'); });
        write_sample([&](const COLUMN& column) { return get_digits(column, sample); });
    }
    // Or the last sample would have no length.
    file << '#' << time << '\n';
}
