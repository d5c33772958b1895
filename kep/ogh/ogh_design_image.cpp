/*
 * Turns the analyzers of a debug session into a text image, with one [node] section for each
 * analyzer that has inputs and a trigger. Reading the session fills m_nodes with finished text;
 * read_signals can then add the wire changes of a simulation dump to these nodes, and write puts
 * both into one file. The session has to be read first, because the dump reader is handed the
 * clocks and wires found there. Its results are matched to the nodes by index, so the order of
 * m_nodes must not change in between.
 */
#include "kep_ogh.h"

#include "ogh_signal_keys.h"
#include "ogh_value_change_dump.h"

#include <algorithm>
#include <fstream>
#include <kep_plv.h>
#include <mvr_data_instance.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_signal_view.h>
#include <mvr_data_trigger.h>
#include <sstream>
#include <tad_utility.h>
#include <utility>
#include <zyl_fio.h>

namespace {

constexpr int LATEST_VERSION = MVR_DATA_INSTANCE_INFO::CURRENT_VERSION;

// False when the program has an error.
bool write_flow_control(MVR_DATA_TRIGGER& trigger, std::ostream& image) {
    const PLV_FLOW_CONTROL_FACTORY* program = trigger.get_flow_control_factory(false);
    // A program without a table of state names counts as an error too, which ends the reading of
    // the whole session.
    if (!program || !program->get_state_name_map()) return false;
    image << "states = " << program->get_state_name_map()->get_name_count() << '\n';
    if (const auto* flags = program->get_flag_name_map())
        image << "flags = " << flags->get_name_count() << '\n';
    const auto* counters = program->get_counter_name_map();
    if (!counters || counters->get_name_count() == 0) return true;
    image << "counters =";
    for (int i = 0; i < counters->get_name_count(); ++i)
        image << ' ' << counters->find_table_entry(counters->get_name_at(i))->width;
    image << '\n';
    return true;
}

// By default a trigger input and the data wire of the same number are one signal.
std::string describe_trigger_wires(const MVR_DATA_SIGNAL_SET& signals) {
    std::string wires;
    // Inputs on data wires 0 1 2 give no line, while 0 2 1 gives "trigger_wires = 0 2 1". Without
    // trigger inputs the defaults hold as well.
    bool has_defaults = true;
    for (int i = 0; i < signals.get_trigger_wire_width(); ++i) {
        const int wire = signals.get_trigger_wire_at(i)->get_data_wire_index();
        has_defaults = has_defaults && wire == i;
        wires += ' ' + std::to_string(wire);
    }
    return has_defaults ? "" : "trigger_wires =" + wires + '\n';
}

// The compilation makes the pins of the analyzer that the design doesn't have.
bool is_made_pin(const MVR_DATA_SIGNAL_SET& signals, const std::string& name) {
    const char* pin = signals.get_trigger_in_pin();
    return name.starts_with("auto_wdk_") || (pin && name == pin);
}

std::vector<OGH_DESIGN_IMAGE::GROUP> read_groups(MVR_DATA_SIGNAL_VIEW& view) {
    std::vector<OGH_DESIGN_IMAGE::GROUP> groups;
    for (auto node = view.get_first_node(); !node.is_null(); node = node.get_next_sibling()) {
        // Only named buses at the top level become groups. A bus within a bus adds its own name
        // and not its wires.
        if (!node.is_bus() || !node.get_name()) continue;
        OGH_DESIGN_IMAGE::GROUP& group = groups.emplace_back(node.get_name());
        for (auto member = node.get_first_child(); !member.is_null(); member = member.get_next_sibling())
            if (const char* name = member.get_name()) group.wires.emplace_back(name);
    }
    return groups;
}

// The node's text and its signal keys both take the version from here, so that their version
// checks agree.
int get_version(const MVR_DATA_INSTANCE& instance) {
    return instance.is_version_not_defined() ? LATEST_VERSION : instance.get_node_info().version;
}

// What the node is built with. False when the trigger has an error.
bool write_node(MVR_DATA_TRIGGER& trigger, std::ostream& image) {
    const MVR_DATA_SIGNAL_SET& signals = *trigger.get_signal_set();
    const MVR_DATA_INSTANCE& instance = *signals.get_instance();
    const MVR_DATA_INSTANCE_INFO info = instance.get_node_info();
    const int version = get_version(instance);
    // The checksum alone is in hexadecimal. Without the return to std::dec a depth of 1024 would
    // be written as 400.
    image << "\n[node]\nkind = analyzer\ninstance = " << int(info.instance_id)
          << "\nmanufacturer = " << info.mfg_id << "\nnode_id = " << int(info.node_id)
          << "\nversion = " << version << "\nchecksum = " << std::hex << std::uppercase
          << trigger.get_expected_crc_value(version) << std::dec << "\ndepth = " << signals.get_sample_depth()
          << "\ndata_width = " << signals.get_data_wire_width()
          << "\nword_width = " << signals.get_ela_data_wire_width()
          << "\ntrigger_width = " << signals.get_ela_trigger_wire_width()
          << "\nlevels = " << trigger.get_event_levels() << '\n';
    if (const std::string inputs = ogh_describe_unchecked_inputs(trigger); !inputs.empty())
        image << "unchecked_inputs = " << inputs << '\n';
    if (trigger.is_segment_enabled(false))
        image << "segment_size = " << trigger.get_usable_segment_size(false) << '\n';
    // Nodes of older versions are complete here.
    if (version < OGH_FIRST_ADVANCED_VERSION) return true;

    if (ogh_has_advanced_condition(trigger)) image << "conditions = advanced\n";
    std::string base;
    if (!TAD_UTILITY::get_power_up_bitstream(&trigger, static_cast<unsigned>(version), &base)) return false;
    if (!base.empty()) image << "base = " << base << '\n';
    const bool has_flow_control =
        version == LATEST_VERSION && trigger.is_in_state_machine_flow_control_mode();
    return !has_flow_control || write_flow_control(trigger, image);
}

} // namespace

// The three texts come first and in this order because read_session fills them by position; all
// three are strings, so swapped fields would still compile.
struct OGH_DESIGN_IMAGE::NODE {
    std::string text;
    std::string trigger_wires;
    // These take the place of the trigger wires when there are signals.
    std::string signal_keys;
    OGH_VALUE_CHANGE_DUMP::ANALYZER signals;
    // Stays empty for an analyzer that the design's source connects.
    std::vector<std::string> design_signals;
};

// Constructor and destructor are defined here because NODE, which m_nodes holds, is complete only
// from this point on.
OGH_DESIGN_IMAGE::OGH_DESIGN_IMAGE() = default;
OGH_DESIGN_IMAGE::~OGH_DESIGN_IMAGE() = default;

// Appends to m_nodes and m_groups, so a second session would be added to the first. The first node
// with an error ends the reading and leaves the earlier ones in place.
bool OGH_DESIGN_IMAGE::read_session(MVR_DATA_SESSION* session) {
    for (int i = 0; i < session->get_num_instances(); ++i) {
        const MVR_DATA_INSTANCE* instance = session->get_instance_at(i);
        MVR_DATA_SIGNAL_SET* signals =
            instance->is_wendrak_node() ? instance->get_last_signal_set() : nullptr;
        // A missing signal set, inputs or trigger skips the instance without an error.
        MVR_DATA_TRIGGER* trigger = signals && signals->has_inputs() ? signals->get_last_trigger() : nullptr;
        if (!trigger) continue;
        std::ostringstream text;
        if (!write_node(*trigger, text)) return false;
        const OGH_SIGNAL_KEYS keys(*trigger, get_version(*instance));
        NODE& node = m_nodes.emplace_back(text.str(), describe_trigger_wires(*signals), keys.get_text());
        if (const char* clock = signals->get_clock_name()) node.signals.clock = clock;
        node.signals.is_falling_edge = signals->get_clock_polarity() == MVR_DATA_SIGNAL_SET::NEGEDGE;
        // The place in this list is the number that the signal keys use for a wire, so it must not
        // be sorted or filtered.
        node.signals.wires = keys.get_wires();
        if (!instance->is_auto_node()) continue; // the design's source connects it
        node.design_signals = keys.get_wires();
        if (!node.signals.clock.empty()) node.design_signals.push_back(node.signals.clock);
        // Comes after the clock is added, because the clock can be a made pin as well. The list in
        // node.signals keeps such pins.
        std::erase_if(node.design_signals,
                      [&](const std::string& name) { return is_made_pin(*signals, name); });
        std::ranges::move(read_groups(*signals->get_setup_view()), std::back_inserter(m_groups));
    }
    return true;
}

bool OGH_DESIGN_IMAGE::read_session(const char* session_file) {
    MVR_DATA_MANAGER* manager = MVR_DATA_MANAGER::get_data_repository_manager();
    MVR_DATA_SESSION* session = manager->open_independent_session(session_file);
    if (!session) return false;
    // The result is kept aside so that the session is closed after a failure too.
    const bool is_read = read_session(session);
    manager->close_independent_session(session);
    return is_read;
}

std::vector<std::string> OGH_DESIGN_IMAGE::get_signals() const {
    std::vector<std::string> signals;
    for (const NODE& node : m_nodes)
        signals.insert(signals.end(), node.design_signals.begin(), node.design_signals.end());
    // std::ranges::unique drops only equal neighbours, hence the sorting. Lists of b, clk and a,
    // clk become a, b, clk.
    std::ranges::sort(signals);
    signals.erase(std::ranges::unique(signals).begin(), signals.end());
    return signals;
}

// Returns an empty string on success and the reason otherwise. The members change after the last
// check, so a failed dump leaves the image as it was.
std::string OGH_DESIGN_IMAGE::read_signals(const std::string& dump,
                                           const std::vector<std::string>& design_names,
                                           const std::string& design_root) {
    if (m_nodes.empty()) return ""; // nothing would tell of the simulation
    FIO_FILE_STATUS file, read_file;
    // Taken before the reading and compared with the state afterwards. If they differ, the signals
    // are kept but m_simulation isn't set from this dump.
    FIO_FILE_SYSTEM::status(dump, &file);
    std::vector<OGH_VALUE_CHANGE_DUMP::ANALYZER> analyzers;
    for (const NODE& node : m_nodes)
        analyzers.push_back(node.signals);
    OGH_VALUE_CHANGE_DUMP reader;
    std::string reason = reader.read(dump, &analyzers, design_names, design_root);
    if (!reason.empty()) return reason;
    const std::string checksum = OGH_VALUE_CHANGE_DUMP::read_checksum(dump);
    if (checksum.empty()) return "it can't be read to its end";
    FIO_FILE_SYSTEM::status(dump, &read_file);
    if (read_file == file) // else it was written meanwhile, and is another one
        m_simulation = "simulation_size = " + std::to_string(file.size) +
                       "\nsimulation_time = " + std::to_string(file.modification_time) +
                       "\nsimulation_checksum = " + checksum + '\n';
    m_place = reader.get_place();
    m_detour = reader.get_detour();
    m_missing_wires = reader.get_missing_wires();
    m_missing_clocks = reader.get_missing_clocks();
    m_outer_clocks = reader.get_outer_clocks();
    for (std::size_t i = 0; i < m_nodes.size(); ++i)
        m_nodes[i].signals = std::move(analyzers[i]);
    return "";
}

// Numbers of cycles from change to change. Several analyzers need the times of their cycles, too.
static void write_signals(const OGH_VALUE_CHANGE_DUMP::ANALYZER& signals, bool with_times,
                          std::ostream& image) {
    image << "cycles = " << signals.cycles << "\nwires = " << signals.wires.size() << '\n';
    if (with_times) {
        image << "cycle_times =";
        for (const OGH_VALUE_CHANGE_DUMP::RUN& run : signals.runs)
            image << ' ' << run.count << '*' << run.length;
        image << '\n';
    }
    for (std::size_t wire = 0; wire < signals.wires.size(); ++wire) {
        image << "wire" << wire << " =";
        // Starts anew for each wire. Changes in cycles 3, 7 and 12 are written as 3 4 5; the
        // cycles have to ascend, or the unsigned difference wraps around to a huge number.
        std::uint32_t former = 0;
        for (const std::uint32_t cycle : signals.changes[wire])
            image << ' ' << cycle - std::exchange(former, cycle);
        image << '\n';
    }
}

bool OGH_DESIGN_IMAGE::write(const std::string& path) const {
    // The text goes to the path that replace hands over, not to the target itself.
    return FIO_FILE_SYSTEM::replace(path, [&](const std::string& new_path) {
        std::ofstream file(new_path, std::ios::binary);
        file << "# Nodes behind the JTAG hub of the design\n";
        for (const NODE& node : m_nodes) {
            // Without cycles from a dump the node gets its plain trigger wires, since the wire
            // numbers in signal_keys refer to the wire lines written below.
            const bool has_signals = node.signals.cycles > 0;
            file << node.text << m_simulation << (has_signals ? node.signal_keys : node.trigger_wires);
            if (has_signals) write_signals(node.signals, m_nodes.size() > 1, file);
        }
        // Closing flushes what is still buffered, so a full disk may show only here. A file that
        // couldn't be opened ends in false too.
        file.close();
        return file.good();
    });
}

std::string ogh_write_design_names(const std::string& dump, const std::string& top_entity,
                                   std::ostream& names) {
    return OGH_VALUE_CHANGE_DUMP().write_names(dump, top_entity, names);
}

// After an error in the session nothing is written, so what is at the path stays.
bool ogh_write_design_image(MVR_DATA_SESSION* session, const char* path) {
    OGH_DESIGN_IMAGE image;
    return image.read_session(session) && image.write(path);
}

bool ogh_write_design_image(const char* session_file, const char* path) {
    OGH_DESIGN_IMAGE image;
    return image.read_session(session_file) && image.write(path);
}
