/*
 * Collects numbered signals with their names, conditions and groups, then transfers them to a
 * signal set and a trigger. morph_signals() has to run before set_trigger_conditions(), which
 * finds the wires it created by name. A second index leads from a name to its numbers, since a
 * name may occur more than once.
 */
#include "mvr_wdk_signal_set.h"

#include "mvr_condition_letter.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"

#include <zyl_msg.h>

void MVR_WDK_SIGNAL_SET::set_signal_name(const std::string& name, int index) {
    std::string& old_name = m_signals[index].name;
    // Takes the number away from its former name, so a renamed signal is no longer found under it.
    // The emptied set stays behind, which is why find_signal() also tests for empty.
    if (!old_name.empty()) m_numbers[old_name].erase(index);
    old_name = name;
    m_numbers[name].insert(index);
}

int MVR_WDK_SIGNAL_SET::find_signal(const std::string& name) const {
    const auto entry = m_numbers.find(name);
    return entry == m_numbers.end() || entry->second.empty() ? -1 : *entry->second.begin();
}

void MVR_WDK_SIGNAL_SET::set_signal_condition(const std::string& name, const std::string& value) {
    const int index = find_signal(name);
    // The condition letter is the second character, and a shorter value passes a null character
    // instead. Unknown names are ignored.
    if (index >= 0)
        m_signals[index].condition = mvr_read_condition_letter(value.size() > 1 ? value[1] : '\0');
}

void MVR_WDK_SIGNAL_SET::set_signal_group(const std::string& wire_name, const std::string& group_name) {
    const int index = find_signal(wire_name);
    if (index >= 0) m_signals[index].group = group_name;
}

void MVR_WDK_SIGNAL_SET::morph_signals(MVR_DATA_SIGNAL_SET* signals) {
    MSG_CHECK(signals != NULL, "MVR");
    MVR_DATA_SIGNAL_VIEW* const views[] = {signals->get_data_view(), signals->get_setup_view()};
    MVR_DATA_SIGNAL_VIEW_NODE groups[2];
    std::string open_group;
    for (const auto& [number, signal] : m_signals) {
        signals->append(signals->create_wire(signal.name.c_str(), MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true,
                                             nullptr, false),
                        true);
        // A bus opens when the group differs from the last one opened, and ungrouped signals don't
        // close it. The groups A, none, A give one bus with two nets, while A, B, A give three
        // buses.
        const bool is_new_group = !signal.group.empty() && signal.group != open_group;
        if (is_new_group) open_group = signal.group;
        // Each view gets nodes of its own, because an element can have only one parent.
        for (int i = 0; i < 2; ++i) {
            if (is_new_group) {
                groups[i] = views[i]->create_bus_node(signal.group.c_str());
                views[i]->append_node(groups[i]);
            }
            MVR_DATA_SIGNAL_VIEW_NODE node = views[i]->create_net_node(signal.name.c_str());
            if (signal.group.empty())
                views[i]->append_node(node);
            else
                groups[i].append_child(node);
        }
    }
    m_morph_signals_done = true;
}

void MVR_WDK_SIGNAL_SET::set_trigger_conditions(MVR_DATA_TRIGGER* trigger) const {
    MSG_CHECK(trigger != NULL, "MVR");
    MSG_CHECK(m_morph_signals_done, "MVR");
    const int level = trigger->append_new_level(true);
    // A number may be skipped and a name repeated in the file: the wire's own position counts.
    std::map<int, MVR_DATA_TRIGGER_CONDITION> conditions;
    // Signals that share a wire share one entry, and the last condition wins. The map's order also
    // makes rbegin() the last wire visited below.
    for (const auto& [number, signal] : m_signals)
        if (signal.condition != MVR_CTYPE_DONT_CARE)
            conditions
                [trigger->get_signal_set()->get_named_wire(signal.name.c_str())->get_trigger_wire_index()] =
                    signal.condition;
    // The same conditions are set twice, first normal, then power-up. With the wires 2 and 5,
    // `is_last` is true for 5 in both rounds.
    for (const bool power_up : {false, true}) {
        for (const auto& [wire, condition] : conditions) {
            const bool is_last = wire == conditions.rbegin()->first; // then the level's text is written
            trigger->set_trigger_condition(wire, level, condition, power_up, is_last);
        }
    }
}
