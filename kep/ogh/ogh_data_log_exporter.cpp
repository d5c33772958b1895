#include "kep_ogh.h"

#include <algorithm>
#include <cstdint>
#include <fstream>
#include <limits>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_signal_set.h>
#include <mvr_xml_lock.h>
#include <string_view>
#include <vector>
#include <zyl_fio.h>

namespace {

struct WIRE {
    std::string name; // in one line
    bool is_connected;
    std::vector<bool> bits;
};

WIRE take_wire(const MVR_DATA_LOG& log, int index, int depth) {
    constexpr int PIECE = 4096;
    const char* name = log.get_signal_set()->get_data_wire_at(index)->get_name();
    WIRE wire = {name ? name : "", log.get_connection_status(index), {}};
    std::replace_if(
        wire.name.begin(), wire.name.end(), [](unsigned char c) { return c < ' '; }, ' ');
    wire.bits.reserve(depth);
    bool bits[PIECE];
    for (int first = 0; first < depth; first += PIECE) {
        const int count = std::min(PIECE, depth - first);
        const int found = log.get_wire_bits(index, first, count, bits);
        wire.bits.insert(wire.bits.end(), bits, bits + found);
    }
    wire.bits.resize(depth); // a wire that was added after the capture reads as 0
    return wire;
}

// The marks of a segmented capture tell the trigger of each segment; time counts from the first.
int find_trigger(const MVR_DATA_LOG& log, int depth) {
    for (int sample = 0; sample < depth; ++sample)
        if (log.is_bit_trigger(sample)) return sample;
    return std::max(log.get_data_trigger_position(), 0);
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

// Blanks end a name there.
std::string get_dump_name(std::string name) {
    std::replace_if(
        name.begin(), name.end(), [](unsigned char c) { return c <= ' '; }, '_');
    return name.empty() ? "_" : name;
}

// As a text that no spreadsheet takes for a formula.
std::string get_quoted(const std::string& name) {
    std::string text = "\"";
    if (!name.empty() && std::string_view("=+-@").find(name[0]) != std::string_view::npos) text += '\'';
    for (const char c : name)
        text.append(c == '"' ? 2 : 1, c);
    return text + '"';
}

// Readers may make a sample of each unit, so it is the longest that divides the interval.
struct TIMESCALE {
    explicit TIMESCALE(long long interval) {
        constexpr int LONGEST = 11; // 100 ms
        int power = 0;
        for (; power < LONGEST && interval % (10 * length) == 0; ++power)
            length *= 10;
        constexpr const char* units[] = {"ps", "ns", "us", "ms"};
        text = std::string("1") + std::string(power % 3, '0') + ' ' + units[power / 3];
    }
    long long length = 1; // in ps
    std::string text;
};

} // namespace

struct OGH_DATA_LOG_EXPORTER::SAMPLES {
    OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT format;
    std::string instance_name;
    std::vector<WIRE> wires;
    std::vector<bool> is_valid;
    int trigger_position;
    long long interval;

    char get(const WIRE& wire, std::size_t sample) const {
        return !is_valid[sample] || !wire.is_connected ? 'x' : wire.bits[sample] ? '1' : '0';
    }
    long long get_time_from_trigger(std::size_t sample) const {
        return (static_cast<long long>(sample) - trigger_position) * interval;
    }

    void write(std::ostream& file) const;
    void write_table(std::ostream& file) const;
    void write_comma_separated(std::ostream& file) const;
    void write_value_change_dump(std::ostream& file) const;
};

OGH_DATA_LOG_EXPORTER::OGH_DATA_LOG_EXPORTER() = default;
OGH_DATA_LOG_EXPORTER::~OGH_DATA_LOG_EXPORTER() = default;

bool OGH_DATA_LOG_EXPORTER::create_vector_database(MVR_DATA_LOG* log,
                                                   OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT format,
                                                   long long clock_interval) {
    const MVR_XML_DOM_GUARD guard; // an acquisition may be replacing the samples
    m_samples.reset();
    if (!log || !log->is_data_available(true) || format < OGH_DATA_LOG_TABLE ||
        format > OGH_DATA_LOG_VALUE_CHANGE_DUMP)
        return false;
    const int depth = log->get_data_sample_depth();
    if (depth < 1 || clock_interval < 0 || clock_interval > std::numeric_limits<long long>::max() / depth)
        return false;
    auto samples = std::make_unique<SAMPLES>();
    samples->format = format;
    const char* instance_name = log->get_signal_set()->get_instance()->get_name();
    samples->instance_name = instance_name ? instance_name : "";
    samples->interval = std::max(clock_interval, 1LL);
    samples->trigger_position = find_trigger(*log, depth);
    for (int i = 0; i < log->get_signal_set()->get_data_wire_width(); ++i)
        samples->wires.push_back(take_wire(*log, i, depth));
    for (int sample = 0; sample < depth; ++sample)
        samples->is_valid.push_back(log->is_bit_valid(sample));
    m_samples = std::move(samples);
    return true;
}

bool OGH_DATA_LOG_EXPORTER::export_file(const char* path) {
    return m_samples && FIO_FILE_SYSTEM::replace(path, [&](const std::string& new_path) {
               std::ofstream file(new_path, std::ios::binary);
               m_samples->write(file);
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

// A legend that numbers the signals, and a line for each sample, in which a signal takes two characters: with
// its name above it, it would take as many as that has. Its number stands there, read downwards.
void OGH_DATA_LOG_EXPORTER::SAMPLES::write_table(std::ostream& file) const {
    constexpr std::size_t KEY_WIDTH = 8;
    std::vector<std::string> keys;
    file << "Signal Legend:\n\nKey        Signal Name\n\n";
    for (const WIRE& wire : wires) {
        keys.push_back(std::to_string(keys.size()));
        file << keys.back() << std::string(KEY_WIDTH - keys.back().size(), ' ') << " = " << wire.name << '\n';
    }
    file << "\nData Table:\n\n";

    const std::string heading = "time";
    const std::size_t time_width =
        std::max({heading.size(), std::to_string(get_time_from_trigger(0)).size(),
                  std::to_string(get_time_from_trigger(is_valid.size() - 1)).size()});
    const auto align = [&](const std::string& time) {
        return std::string(time_width - time.size(), ' ') + time;
    };
    const std::size_t digits = keys.empty() ? 1 : keys.back().size();
    for (std::size_t left = digits; left > 0; --left) {
        std::string line = align(left == 1 ? heading : "");
        for (const std::string& key : keys) {
            line += ' ';
            line += left <= key.size() ? key[key.size() - left] : ' ';
        }
        file << line << '\n';
    }
    for (std::size_t sample = 0; sample < is_valid.size() && file; ++sample) {
        std::string line = align(std::to_string(get_time_from_trigger(sample)));
        for (const WIRE& wire : wires) {
            line += ' ';
            line += get(wire, sample);
        }
        file << line << '\n';
    }
}

void OGH_DATA_LOG_EXPORTER::SAMPLES::write_comma_separated(std::ostream& file) const {
    file << "time";
    for (const WIRE& wire : wires)
        file << ',' << get_quoted(wire.name);
    file << '\n';
    for (std::size_t sample = 0; sample < is_valid.size() && file; ++sample) {
        std::string line = std::to_string(get_time_from_trigger(sample));
        for (const WIRE& wire : wires) {
            line += ',';
            line += get(wire, sample);
        }
        file << line << '\n';
    }
}

void OGH_DATA_LOG_EXPORTER::SAMPLES::write_value_change_dump(std::ostream& file) const {
    const TIMESCALE scale(interval);
    const long long step = interval / scale.length;
    file << "$timescale " << scale.text << " $end\n$scope module " << get_dump_name(instance_name)
         << " $end\n";
    std::vector<std::string> codes;
    for (const WIRE& wire : wires) {
        codes.push_back(get_code(codes.size()));
        file << "$var wire 1 " << codes.back() << ' ' << get_dump_name(wire.name) << " $end\n";
    }
    file << "$upscope $end\n$enddefinitions $end\n";
    for (std::size_t sample = 0; sample < is_valid.size() && file; ++sample) {
        std::string changes;
        for (std::size_t i = 0; i < wires.size(); ++i) {
            const char value = get(wires[i], sample);
            if (sample > 0 && value == get(wires[i], sample - 1)) continue;
            changes += value;
            changes += codes[i];
            changes += '\n';
        }
        if (sample == 0) changes = "$dumpvars\n" + changes + "$end\n";
        if (!changes.empty()) file << '#' << static_cast<long long>(sample) * step << '\n' << changes;
    }
    // Or the last sample would have no length.
    file << '#' << static_cast<long long>(is_valid.size()) * step << '\n';
}
