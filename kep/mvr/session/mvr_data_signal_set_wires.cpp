/*
 * Holds the wires of a signal set and finds them by name, alias or position. m_wires owns the
 * objects, while the name map and the data, trigger and storage qualifier lists only point to
 * them. A wire enters the map and the lists through append and remembers its position in each
 * list, a negative index meaning that it is not there. Alias changes go through change_alias,
 * which keeps the map right, and are then passed on to the trigger conditions. The connection text
 * has one character for each data wire, in list order.
 */
#include "mvr_data_instance.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_xml.h"

#include <zyl_msg.h>

#include <algorithm>

namespace {

// An index outside the list, negative ones included, gives null.
MVR_DATA_SIGNAL_WIRE* get_at(const std::vector<MVR_DATA_SIGNAL_WIRE*>& wires, int i) {
    return i >= 0 && i < static_cast<int>(wires.size()) ? wires[i] : nullptr;
}

const char* get_shown_name(const MVR_DATA_SIGNAL_WIRE* wire) {
    // A null wire is let through, so the callers can pass on the result for an index out of range.
    if (!wire) return nullptr;
    const char* alias = wire->get_alias();
    return alias && *alias ? alias : wire->get_name();
}

} // namespace

bool MVR_DATA_SIGNAL_SET::is_incremental_route_available() const {
    // A set without an instance has no incremental routing.
    return m_instance && m_instance->is_incremental_route_available();
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_SIGNAL_SET::create_wire(const char* name,
                                                       MVR_DATA_WIRE_CAPTURE_TYPE capture_type,
                                                       MVR_DATA_WIRE_TAP_MODE tap_mode, bool connected,
                                                       const char* alias, bool is_storage_qualifier) {
    if (MVR_DATA_SIGNAL_WIRE* known = m_wire_map.find_name(name)) {
        // For a known name only the capture type is merged in; the tap mode, alias, connection
        // status and storage qualifier flag passed by the caller are not used.
        known->consolidate(capture_type, true, true);
        return known;
    }
    // m_wires owns the wire from here on, but the name map does not know it until append is
    // called. Append it before creating another of the same name, or the lookup above will miss
    // it.
    auto& wire = m_wires.emplace_back(std::make_unique<MVR_DATA_SIGNAL_WIRE>(
        m_dom_document, name, alias, capture_type, this, is_storage_qualifier));
    wire->set_tap_mode(tap_mode);
    if (is_incremental_route_available()) wire->set_connection_status(connected);
    return wire.get();
}

bool MVR_DATA_SIGNAL_SET::append(MVR_DATA_SIGNAL_WIRE* wire, bool add_element) {
    // Has to be looked up before the insert, which may change what this name leads to.
    const MVR_DATA_SIGNAL_WIRE* namesake = m_wire_map.find(wire->get_name());
    m_wire_map.insert(wire);
    if (namesake && namesake != wire) update_condition_texts({namesake}); // by its alias
    const auto list = [&](bool belongs, WIRES& wires, int& index, auto* vector, auto* element) {
        // Makes append repeatable: a wire that has an index in a list is not listed again, so a
        // further use only adds it to the lists it lacks.
        if (!belongs || index >= 0) return false;
        // The position is the size before the push, so the first wire gets 0.
        index = static_cast<int>(wires.size());
        wires.push_back(wire);
        if (add_element) mvr_xml_append(vector, element);
        return true;
    };
    // True only when the wire has just entered the data list, so that it adds one character to the
    // connection text and not one for each call. A rebuild of the whole text covers it already, as
    // it is in the list by then.
    const bool is_new_data = list(wire->m_capture_type & MVR_WTYPE_DATA, m_data_wires, wire->m_data_index,
                                  m_dom_data_input_vec, wire->m_dom_data);
    list(wire->m_capture_type & MVR_WTYPE_TRIGGER, m_trigger_wires, wire->m_trigger_index,
         m_dom_trigger_input_vec, wire->m_dom_trigger);
    list(wire->m_is_storage_qualifier, m_storage_qualifier_wires, wire->m_storage_qualifier_index,
         m_dom_storage_qualifier_input_vec, wire->m_dom_storage_qualifier);

    // Building the whole text for each wire would make long lists slow.
    if (m_is_connections_stale)
        create_signal_connections();
    else if (is_new_data)
        add_signal_connection(*wire);
    return true;
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_SIGNAL_SET::get_wire(const char* key) const {
    return m_wire_map.find(key);
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_SIGNAL_SET::get_named_wire(const char* name) const {
    // A real name goes before an alias: if one wire is named "a" and another has the alias "a",
    // this returns the first.
    MVR_DATA_SIGNAL_WIRE* wire = m_wire_map.find_name(name);
    return wire ? wire : m_wire_map.find(name);
}

bool MVR_DATA_SIGNAL_SET::rename_signal_alias(const char* orig_name, const char* alias) {
    MSG_CHECK(orig_name != NULL, "MVR");
    MVR_DATA_SIGNAL_WIRE* wire = m_wire_map.find(orig_name);
    return wire && rename_signal_alias(wire, alias);
}

// A null alias means the same as an empty one and removes the alias. Returns true if nothing had
// to change and false if the alias is taken, in which case the wire and the conditions stay as
// they were.
bool MVR_DATA_SIGNAL_SET::rename_signal_alias(MVR_DATA_SIGNAL_WIRE* wire, const char* alias) {
    const std::string new_alias = alias ? alias : "";
    if (new_alias == (wire->get_alias() ? wire->get_alias() : "")) return true;
    if (!change_alias(wire, new_alias)) return false;
    update_condition_texts({wire});
    return true;
}

void MVR_DATA_SIGNAL_SET::rename_signal_aliases(
    const std::vector<std::pair<MVR_DATA_SIGNAL_WIRE*, std::string>>& aliases) {
    std::vector<const MVR_DATA_SIGNAL_WIRE*> wires;
    for (const auto& [wire, alias] : aliases) {
        // All old aliases are cleared first so that wires can trade them. If w1 has "x" and w2 has
        // "y", giving "y" to w1 directly would be refused, because w2 still holds it.
        change_alias(wire, "");
        wires.push_back(wire);
    }
    for (const auto& [wire, alias] : aliases)
        change_alias(wire, alias);
    // One update for all wires, after the last alias is in place, so no condition text is built
    // from a half finished state.
    update_condition_texts(wires);
}

// False when the alias is taken.
bool MVR_DATA_SIGNAL_SET::change_alias(MVR_DATA_SIGNAL_WIRE* wire, const std::string& alias) {
    if (!alias.empty() && m_wire_map.find(alias)) return false;
    // The wire must leave the map while it still has its old alias and return with the new one, or
    // the map would keep an outdated key.
    m_wire_map.remove(wire);
    if (alias.empty())
        wire->del_alias();
    else
        wire->set_alias(alias.c_str());
    m_wire_map.insert(wire);
    return true;
}

void MVR_DATA_SIGNAL_SET::update_condition_texts(const std::vector<const MVR_DATA_SIGNAL_WIRE*>& wires) {
    for (const auto& trigger : m_triggers)
        trigger->update_aliases(wires);
    // The global trigger is not in m_triggers and needs its own call.
    if (m_global_trigger) m_global_trigger->update_aliases(wires);
}

int MVR_DATA_SIGNAL_SET::get_ela_data_wire_width() const {
    // The larger number counts: 20 wires with 32 reserved nodes give 32, and 40 wires give 40.
    // Without incremental routing the reserve is 0 and the wires decide.
    return std::max(get_data_wire_width(), get_reserved_data_node_size());
}

int MVR_DATA_SIGNAL_SET::get_ela_trigger_wire_width() const {
    return std::max(get_trigger_wire_width(), get_reserved_trigger_node_size());
}

int MVR_DATA_SIGNAL_SET::get_ela_storage_qualifier_wire_width() const {
    return std::max(get_storage_qualifier_wire_width(), get_reserved_storage_qualifier_node_size());
}

// Reserved nodes alone are enough, even if no wire has been added.
bool MVR_DATA_SIGNAL_SET::has_inputs() const {
    return get_ela_data_wire_width() > 0 || get_ela_trigger_wire_width() > 0 ||
           get_ela_storage_qualifier_wire_width() > 0;
}

int MVR_DATA_SIGNAL_SET::get_wire_size() const {
    // A wire used for both data and trigger is in both lists, so only pure trigger wires are added
    // to the data wires. Two wires for both and one for trigger alone give 2 + 1 = 3.
    return get_data_wire_width() + static_cast<int>(std::count_if(
                                       m_trigger_wires.begin(), m_trigger_wires.end(), [](const auto* wire) {
                                           return wire->get_capture_type() == MVR_WTYPE_TRIGGER;
                                       }));
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_SIGNAL_SET::get_data_wire_at(int i) const {
    return get_at(m_data_wires, i);
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_SIGNAL_SET::get_trigger_wire_at(int i) const {
    return get_at(m_trigger_wires, i);
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_SIGNAL_SET::get_storage_qualifier_wire_at(int i) const {
    return get_at(m_storage_qualifier_wires, i);
}

const char* MVR_DATA_SIGNAL_SET::get_trigger_wire_alias_at(int i) const {
    return get_shown_name(get_trigger_wire_at(i));
}

const char* MVR_DATA_SIGNAL_SET::get_storage_qualifier_wire_alias_at(int i) const {
    return get_shown_name(get_storage_qualifier_wire_at(i));
}

bool MVR_DATA_SIGNAL_SET::create_signal_connections() {
    m_connections.clear();
    // Starting from true, a set without data wires counts as fully connected and has an empty
    // text.
    m_is_all_connected = true;
    for (const MVR_DATA_SIGNAL_WIRE* wire : m_data_wires)
        add_signal_connection(*wire);
    m_is_connections_stale = false;
    return true;
}

void MVR_DATA_SIGNAL_SET::add_signal_connection(const MVR_DATA_SIGNAL_WIRE& wire) {
    const bool is_connected = wire.get_connection_status();
    m_connections += is_connected ? '1' : '0';
    // Once false, this stays false until create_signal_connections starts over. Wires that are
    // connected, not connected and connected give "101" and false.
    m_is_all_connected = m_is_all_connected && is_connected;
}

bool MVR_DATA_SIGNAL_SET::get_connection_status() const {
    // Without incremental routing the state of the single wires does not matter and the set counts
    // as connected.
    return m_is_all_connected || !is_incremental_route_available();
}
