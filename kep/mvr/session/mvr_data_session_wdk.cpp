/*
 * Imports the older text format into a session. WDK_FILE goes through the lines, remembers which
 * section it is in and hands each line to the reader for signals or for acquisition, which collect
 * their findings in an MVR_WDK_SIGNAL_SET and an MVR_WDK_TRIGGER. parse_wdk_file then transfers
 * both to a newly created instance with one signal set and, if signals were found, one trigger.
 * Unknown keys and sections are passed over.
 */
#include "mvr_data_instance.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_wdk_signal_set.h"
#include "mvr_wdk_trigger.h"
#include "mvr_xml.h"

#include <zyl_gen.h>

#include <fstream>

// The older text format: lines of the form key=value in two sections.

namespace {

constexpr std::string_view SIGNAL_HEADER = "[Signal]";
constexpr std::string_view ACQUISITION_HEADER = "[ACQ=\"Kettric ELA\"]";

bool is_key(const std::string& text, const char* key) {
    return gen_ascii_stricmp(text.c_str(), key) == 0;
}

// Compares only the start of the line, without regard to case, so text may follow a header. The
// header is passed on as a C string and therefore has to be a literal or otherwise end in a zero.
bool has_header(const std::string& line, std::string_view header) {
    return is_key(line.substr(0, header.size()), header.data());
}

// Both ends may be the same character.
std::string strip(const std::string& text, char quote) {
    // Quotes are removed only as a pair: a text with just one of them stays whole. Two quotes with
    // nothing between, or a single quote character, give an empty text.
    if (text.empty() || text.front() != quote || text.back() != quote) return text;
    return text.size() > 2 ? text.substr(1, text.size() - 2) : "";
}

// Splits a line at its first '=' and ends the value at a second one: "a=b=c" gives the key "a" and
// the value "b". A line without '=' becomes a key with an empty value.
struct ENTRY {
    explicit ENTRY(const std::string& line)
        : key(line.substr(0, line.find('='))) {
        if (key.size() == line.size()) return;
        value = line.substr(key.size() + 1);
        value.resize(std::min(value.size(), value.find('=')));
    }

    std::string key;
    std::string value;
};

// `max_number` keeps a damaged number from making millions of signals.
void read_signal_line(const std::string& line, std::int64_t max_number, MVR_WDK_SIGNAL_SET& signals) {
    // The first character of the value decides: a digit means a signal with its number, a
    // quotation mark means a condition if the key ends in this suffix and a list of group members
    // otherwise. Other lines are ignored.
    static constexpr std::string_view CONDITION = ":P1";
    const ENTRY entry(line);
    if (entry.value.empty()) return;
    if (entry.value[0] >= '0' && entry.value[0] <= '9') {
        const int number = gen_atoi(entry.value.c_str());
        const std::string name = strip(entry.key, '`');
        // Reading name[0] of an empty string gives a zero character, so a nameless signal is
        // dropped. The limit is the file's size in bytes.
        if (number <= max_number && name[0]) signals.set_signal_name(name, number);
    } else if (entry.value[0] == '"') {
        if (entry.key.ends_with(CONDITION)) {
            const std::string name = entry.key.substr(0, entry.key.size() - CONDITION.size());
            signals.set_signal_condition(strip(name, '`'), entry.value);
            return;
        }
        const std::string group = strip(entry.key, '`');
        // The key is the group and the value lists its members. For "a,b" in quotes, start goes
        // from 1 to 3 to 5, adding a and then b; a gap between two commas adds nothing.
        for (std::size_t start = 1; start < entry.value.size();) {
            const std::size_t end = std::min(entry.value.find_first_of(",\"", start), entry.value.size());
            if (end > start) signals.set_signal_group(entry.value.substr(start, end - start), group);
            start = end + 1;
        }
    }
}

void read_acquisition_line(const std::string& line, MVR_WDK_TRIGGER& trigger) {
    const ENTRY entry(line);
    // Tested on the line itself and before the keys, because the name after the prefix may contain
    // '=' and would be cut short by ENTRY.
    if (is_key(line.substr(0, 4), "dpo:"))
        trigger.add_debug_port(strip(line.substr(4), '`'));
    else if (is_key(entry.key, "clk"))
        trigger.set_clock_name(strip(entry.value, '"'));
    else if (is_key(entry.key, "depth"))
        trigger.set_depth(gen_atoi(entry.value.c_str()));
    else if (is_key(entry.key, "tpos"))
        trigger.set_position_percent(gen_atoi(entry.value.c_str()));
    else if (is_key(entry.key, "ti"))
        trigger.set_trigger_in_char(entry.value);
    else if (is_key(entry.key, "to"))
        trigger.set_trigger_out_char(entry.value);
}

class WDK_FILE {
public:
    void read(std::istream& file, std::int64_t size) {
        enum { NONE, SIGNALS, ACQUISITION } section = NONE;
        std::string line;
        while (read_line(file, line)) {
            if (has_header(line, SIGNAL_HEADER)) {
                section = SIGNALS;
                signals = std::make_unique<MVR_WDK_SIGNAL_SET>();
                // The line after a header is content whatever it looks like. If the file ends
                // here, the section still counts as present, just empty.
                if (!read_line(file, line)) break; // never a header itself
            } else if (has_header(line, ACQUISITION_HEADER)) {
                section = ACQUISITION;
                trigger = std::make_unique<MVR_WDK_TRIGGER>();
                if (!read_line(file, line)) break;
            } else if (line.starts_with('[') && line.ends_with(']')) {
                // Another bracketed line ends the current section, so the lines after it are not
                // mistaken for signals or settings.
                section = NONE;
            }
            if (section == SIGNALS) read_signal_line(line, size, *signals);
            if (section == ACQUISITION) read_acquisition_line(line, *trigger);
        }
    }

    // The last section of each kind counts; null when there was none.
    std::unique_ptr<MVR_WDK_SIGNAL_SET> signals;
    std::unique_ptr<MVR_WDK_TRIGGER> trigger;

private:
    static bool read_line(std::istream& file, std::string& line) {
        if (!std::getline(file, line)) return false;
        // Files with CRLF line ends may keep the '\r', which would otherwise become part of the
        // last value.
        if (line.ends_with('\r')) line.pop_back();
        line = mvr_xml_to_narrow(mvr_xml_to_wide(line)); // a name has to be the same here and in the document
        return true;
    }
};

} // namespace

// The instance and its signal set are made before the file is read, so they exist even when it
// cannot be. The automatic name is neither empty nor taken, which is why the instance is used
// without a null test.
void MVR_DATA_SESSION::parse_wdk_file() {
    MVR_DATA_SIGNAL_SET* signal_set =
        create_wendrak_instance(nullptr)->create_signal_set("signals_imported", false);
    const std::optional<FILE_STATE> state = get_name() ? get_file_state(get_name()) : std::nullopt;
    if (!state) return;
    std::ifstream stream(get_name());
    WDK_FILE file;
    file.read(stream, state->size);
    // Reaching the end of the file sets the eof and fail bits, so only bad() tells of a real read
    // error.
    if (!stream.is_open() || stream.bad()) return; // without a state, no save replaces it unasked
    m_file = state;
    MVR_DATA_TRIGGER* trigger = nullptr;
    // The signals go into the set before the trigger is created and given their conditions. An
    // acquisition section without a signal section still updates the set, but there is no trigger
    // to update.
    if (file.signals) {
        file.signals->morph_signals(signal_set);
        trigger = signal_set->create_trigger("trigger_imported", false);
        file.signals->set_trigger_conditions(trigger);
    }
    if (file.trigger) {
        file.trigger->update_signal_set(signal_set);
        if (trigger) file.trigger->update_trigger(trigger);
    }
}
