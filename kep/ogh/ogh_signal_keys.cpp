/*
 * Describes a trigger in key lines that name signals by number. The constructor does the whole
 * work: it numbers the data wires, then adds the keys in a fixed order, and get_number gives a
 * name the next number when it first meets it. Signals that aren't data wires therefore come after
 * them. m_numbers and m_wires grow together, which makes a number the index of its name in
 * m_wires. The two free functions serve callers that need no numbers.
 */
#include "ogh_signal_keys.h"

#include <algorithm>
#include <kep_plv.h>
#include <mvr_data_instance.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>

namespace {

std::string describe(const PLV_ADVANCED_TRIGGER_FACTORY* condition) {
    std::string text;
    // The text is what the checksum generator makes of the condition's tree. A missing condition
    // gives an empty text.
    if (condition)
        PLV_ADVANCED_TRIGGER_CRC_GENERATOR().create_advanced_trigger_crc(condition->get_root(), &text, false);
    return text;
}

// "#" would begin a comment, and a line's end another key.
std::string escape(std::string value) {
    // Where char is signed, the bytes of UTF-8 letters beyond ASCII are negative; without the test
    // for 0 they would pass for control characters.
    const auto is_special = [](char letter) { return letter == '#' || (letter >= 0 && letter < ' '); };
    std::ranges::replace_if(value, is_special, '/');
    return value;
}

} // namespace

// A semicolon ends each name, the last one too, as in "start;enable;".
std::string ogh_describe_unchecked_inputs(const MVR_DATA_TRIGGER& trigger) {
    const MVR_DATA_SIGNAL_SET& signals = *trigger.get_signal_set();
    std::string names;
    if (signals.is_trigger_in_enabled() && signals.get_trigger_in_pin())
        names += std::string(signals.get_trigger_in_pin()) + ';';
    const MVR_DATA_STORAGE_QUALIFIER_TYPE type = trigger.get_storage_qualifier_type(false);
    if (type == MVR_SQTYPE_PORT) names += std::string(trigger.get_port_name()) + ';';
    if (type == MVR_SQTYPE_CONDITIONAL || type == MVR_SQTYPE_START_STOP || type == MVR_SQTYPE_TRANSITIONAL)
        for (int i = 0; i < signals.get_storage_qualifier_wire_width(); ++i)
            names += std::string(signals.get_storage_qualifier_wire_at(i)->get_name()) + ';';
    return escape(names);
}

bool ogh_has_advanced_condition(const MVR_DATA_TRIGGER& trigger) {
    for (int level = 0; level < trigger.get_event_levels(); ++level)
        if (!trigger.is_trigger_level_basic_condition(level)) return true;
    return false;
}

OGH_SIGNAL_KEYS::OGH_SIGNAL_KEYS(MVR_DATA_TRIGGER& trigger, int version)
    : m_trigger(trigger) {
    const MVR_DATA_SIGNAL_SET& signals = *trigger.get_signal_set();
    // The data wires come first, so their numbers follow the data order. A repeated name keeps its
    // first number: a, b, a, c become 0, 1, 0, 2.
    for (int i = 0; i < signals.get_data_wire_width(); ++i)
        get_number(signals.get_data_wire_at(i)->get_name());
    std::string wires;
    for (int i = 0; i < signals.get_ela_trigger_wire_width(); ++i) {
        // An input without a wire gets -1, which keeps the later ones in their places.
        const MVR_DATA_SIGNAL_WIRE* wire = signals.get_trigger_wire_at(i);
        wires += (i > 0 ? " " : "") + get_number(wire ? wire->get_name() : nullptr);
    }
    add("trigger_wires", wires);
    if (version >= 3) add_conditions();
    if (version >= 6) add_storage_qualifier();
    if (signals.is_trigger_in_enabled()) add_trigger_in();
    if (version >= 4 && trigger.is_power_up_mode()) add("power_up", "running");
    // A negative delay is written as 0.
    add("trigger_out_delay", std::to_string(std::max(trigger.get_trigger_out_latency_delay(), 0)));
}

void OGH_SIGNAL_KEYS::add(const std::string& key, const std::string& value) {
    m_text += key + " = " + escape(value) + '\n';
}

std::string OGH_SIGNAL_KEYS::get_number(const char* wire) {
    if (!wire) return "-1";
    // The number is the size of m_wires before the name is appended. For a known name emplace
    // changes nothing, so its old number is returned.
    const auto [number, is_new] = m_numbers.emplace(wire, std::to_string(m_wires.size()));
    if (is_new) m_wires.emplace_back(wire);
    return number->second;
}

void OGH_SIGNAL_KEYS::add_conditions() {
    for (int level = 0; level < m_trigger.get_event_levels(); ++level)
        if (!m_trigger.is_trigger_level_basic_condition(level))
            add("condition" + std::to_string(level),
                describe(m_trigger.get_advanced_trigger_factory(level, false)));
}

void OGH_SIGNAL_KEYS::add_storage_qualifier() {
    // Written before the test for MVR_SQTYPE_OFF, so a program appears even when the storage keys
    // are left out.
    if (m_trigger.is_in_state_machine_flow_control_mode())
        if (const PLV_FLOW_CONTROL_FACTORY* program = m_trigger.get_flow_control_factory(false)) {
            std::string text;
            PLV_FLOW_CONTROL_CRC_GENERATOR().create_flow_control_crc_str(program->get_root(), &text, false);
            add("program", text);
        }
    const MVR_DATA_STORAGE_QUALIFIER_TYPE type = m_trigger.get_storage_qualifier_type(false);
    if (type == MVR_SQTYPE_OFF) return;
    add("storage", std::to_string(type));
    if (type == MVR_SQTYPE_PORT) add("storage_port", get_number(m_trigger.get_port_name()));
    std::string wires;
    const MVR_DATA_SIGNAL_SET& signals = *m_trigger.get_signal_set();
    for (int i = 0; i < signals.get_ela_storage_qualifier_wire_width(); ++i) {
        const MVR_DATA_SIGNAL_WIRE* wire = signals.get_storage_qualifier_wire_at(i);
        wires += (i > 0 ? " " : "") + get_number(wire ? wire->get_name() : nullptr);
    }
    add("storage_wires", wires);
    for (int level = 0; level < 3; ++level)
        if (!m_trigger.is_storage_qualifier_level_basic_condition(level))
            add("storage_condition" + std::to_string(level),
                describe(m_trigger.get_storage_qualifier_advanced_condition_factory(level, false)));
}

// Another instance is named by what it drives.
void OGH_SIGNAL_KEYS::add_trigger_in() {
    const MVR_DATA_SIGNAL_SET& signals = *m_trigger.get_signal_set();
    const std::string suffix = "|trigger_out";
    const std::string node = signals.get_trigger_in_node() ? signals.get_trigger_in_node() : "";
    const MVR_DATA_INSTANCE* source = nullptr;
    // For "abc|trigger_out" the instance abc is looked up. If there is none, the node's name is
    // treated as a wire; without a node the pin is used, and a null pin gives -1.
    if (node.ends_with(suffix))
        source = signals.get_instance()->get_session()->find_instance(
            node.substr(0, node.size() - suffix.size()).c_str());
    if (source)
        add("trigger_in", "instance " + std::to_string(source->get_node_info().instance_id));
    else
        add("trigger_in", get_number(node.empty() ? signals.get_trigger_in_pin() : node.c_str()));
}
