#include "kep_ogh.h"

#include <fstream>
#include <kep_plv.h>
#include <mvr_data_instance.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <sstream>
#include <tad_utility.h>
#include <zyl_fio.h>

namespace {

constexpr int FIRST_ADVANCED_VERSION = 3;
constexpr int LATEST_VERSION = MVR_DATA_INSTANCE_INFO::CURRENT_VERSION;

bool has_advanced_condition(const MVR_DATA_TRIGGER& trigger) {
    for (int level = 0; level < trigger.get_event_levels(); ++level)
        if (!trigger.is_trigger_level_basic_condition(level)) return true;
    return false;
}

// False when the program has an error.
bool write_flow_control(MVR_DATA_TRIGGER& trigger, std::ostream& image) {
    const PLV_FLOW_CONTROL_FACTORY* program = trigger.get_flow_control_factory(false);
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
void write_trigger_wires(const MVR_DATA_SIGNAL_SET& signals, std::ostream& image) {
    std::string wires;
    bool has_defaults = true;
    for (int i = 0; i < signals.get_trigger_wire_width(); ++i) {
        const int wire = signals.get_trigger_wire_at(i)->get_data_wire_index();
        has_defaults = has_defaults && wire == i;
        wires += ' ' + std::to_string(wire);
    }
    if (!has_defaults) image << "trigger_wires =" << wires << '\n';
}

// What the node is built with. False when the trigger has an error.
bool write_node(MVR_DATA_TRIGGER& trigger, std::ostream& image) {
    const MVR_DATA_SIGNAL_SET& signals = *trigger.get_signal_set();
    const MVR_DATA_INSTANCE& instance = *signals.get_instance();
    const MVR_DATA_INSTANCE_INFO info = instance.get_node_info();
    const int version = instance.is_version_not_defined() ? LATEST_VERSION : info.version;
    image << "\n[node]\nkind = analyzer\ninstance = " << int(info.instance_id)
          << "\nmanufacturer = " << info.mfg_id << "\nnode_id = " << int(info.node_id)
          << "\nversion = " << version << "\nchecksum = " << std::hex << std::uppercase
          << trigger.get_expected_crc_value(version) << std::dec << "\ndepth = " << signals.get_sample_depth()
          << "\ndata_width = " << signals.get_data_wire_width()
          << "\nword_width = " << signals.get_ela_data_wire_width()
          << "\ntrigger_width = " << signals.get_ela_trigger_wire_width()
          << "\nlevels = " << trigger.get_event_levels() << '\n';
    write_trigger_wires(signals, image);
    if (trigger.is_segment_enabled(false))
        image << "segment_size = " << trigger.get_usable_segment_size(false) << '\n';
    if (version < FIRST_ADVANCED_VERSION) return true;

    if (has_advanced_condition(trigger)) image << "conditions = advanced\n";
    std::string base;
    if (!TAD_UTILITY::get_power_up_bitstream(&trigger, static_cast<unsigned>(version), &base)) return false;
    if (!base.empty()) image << "base = " << base << '\n';
    const bool has_flow_control =
        version == LATEST_VERSION && trigger.is_in_state_machine_flow_control_mode();
    return !has_flow_control || write_flow_control(trigger, image);
}

} // namespace

bool ogh_write_design_image(MVR_DATA_SESSION* session, const char* path) {
    std::ostringstream image;
    image << "# Nodes behind the JTAG hub of the design\n";
    for (int i = 0; i < session->get_num_instances(); ++i) {
        const MVR_DATA_INSTANCE* instance = session->get_instance_at(i);
        const MVR_DATA_SIGNAL_SET* signals =
            instance->is_wendrak_node() ? instance->get_last_signal_set() : nullptr;
        MVR_DATA_TRIGGER* trigger = signals && signals->has_inputs() ? signals->get_last_trigger() : nullptr;
        if (trigger && !write_node(*trigger, image)) return false;
    }
    return FIO_FILE_SYSTEM::replace(path, [&](const std::string& new_path) {
        std::ofstream file(new_path, std::ios::binary);
        file << image.str();
        file.close();
        return file.good();
    });
}

bool ogh_write_design_image(const char* session_file, const char* path) {
    MVR_DATA_MANAGER* manager = MVR_DATA_MANAGER::get_data_repository_manager();
    MVR_DATA_SESSION* session = manager->open_independent_session(session_file);
    if (!session) return false;
    const bool is_written = ogh_write_design_image(session, path);
    manager->close_independent_session(session);
    return is_written;
}
