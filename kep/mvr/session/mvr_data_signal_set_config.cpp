/*
 * Keeps the clock, configuration and top entity settings of a signal set in two places at once: a
 * member for fast reading and an attribute of the matching DOM element for saving. Each setter
 * changes the member and then writes the same value to the DOM, so the two must not be changed
 * separately. The DOM elements have to exist before a setter runs; read_clock, read_config and
 * read_top_entity find or create them during construction. Depths and node counts are brought into
 * range first, and the corrected number is what both places receive.
 */
#include "mvr_data_signal_set.h"
#include "mvr_enum_text.h"
#include "mvr_xml.h"

#include <zyl_msg.h>

#include <algorithm>
#include <bit>

namespace {

// More than any device has. The setup of a node has characters for each, and the number comes from a file.
constexpr int MAX_RESERVED_NODES = 1 << 20;

} // namespace

void MVR_DATA_SIGNAL_SET::set_clock(POLARITY polarity) {
    m_clock_polarity = polarity;
    // read_clock takes exactly "negedge" as the falling edge and everything else as POSEDGE, so
    // this text has to stay as it is.
    mvr_xml_set_attribute(m_dom_clock, u"polarity", polarity == NEGEDGE ? "negedge" : "posedge");
}

void MVR_DATA_SIGNAL_SET::set_clock(MVR_DATA_WIRE_TAP_MODE tap_mode) {
    m_clock_tap_mode = tap_mode;
    mvr_xml_set_attribute(m_dom_clock, u"tap_mode", mvr_enum_to_text(tap_mode));
}

// An empty name asks for the default external clock, while a null name is not accepted. The name
// is settled here; polarity and tap mode go through their own overloads, which write their
// attributes.
void MVR_DATA_SIGNAL_SET::set_clock(const char* name, POLARITY polarity, MVR_DATA_WIRE_TAP_MODE tap_mode) {
    MSG_CHECK(name != NULL, "MVR");
    if (*name) {
        m_clock_name = name;
        mvr_xml_set_attribute(m_dom_clock, u"name", m_clock_name.c_str());
    } else {
        create_default_external_clock();
    }
    set_clock(polarity);
    set_clock(tap_mode);
}

void MVR_DATA_SIGNAL_SET::create_default_external_clock() {
    MSG_CHECK(m_dom_clock != NULL, "MVR");
    m_clock_name = "auto_wdk_external_clock";
    mvr_xml_set_attribute(m_dom_clock, u"name", m_clock_name.c_str());
}

// Rounds down to a power of two but not below 64, and gives 0 for zero or negative input. So 1000
// becomes 512, 100 becomes 64, and 5, rounded to 4 first, is raised to 64.
int MVR_DATA_SIGNAL_SET::get_valid_sample_depth(int depth) {
    if (depth <= 0) return 0;
    return std::max(64, static_cast<int>(std::bit_floor(static_cast<unsigned>(depth))));
}

void MVR_DATA_SIGNAL_SET::set_sample_depth(int depth) {
    // The rounded depth passes through get_valid_sample_depth unchanged, so read_config accepts it
    // as it stands at the next load.
    m_sample_depth = get_valid_sample_depth(depth);
    mvr_xml_set_int_attribute(m_dom_config, u"sample_depth", m_sample_depth);
}

void MVR_DATA_SIGNAL_SET::set_orbesk_ram_type(MVR_ORBESK_RAM_TYPE type) {
    m_ram_type = type;
    write_config(u"ram_type", mvr_enum_to_text(type));
}

// The stored count survives while incremental routing is unavailable and only reads as 0. It
// counts again as soon as routing is available, so a getter may differ from what its setter was
// given.
int MVR_DATA_SIGNAL_SET::get_reserved_data_node_size() const {
    return is_incremental_route_available() ? m_reserved_data_nodes : 0;
}

int MVR_DATA_SIGNAL_SET::get_reserved_trigger_node_size() const {
    return is_incremental_route_available() ? m_reserved_trigger_nodes : 0;
}

int MVR_DATA_SIGNAL_SET::get_reserved_storage_qualifier_node_size() const {
    return is_incremental_route_available() ? m_reserved_storage_qualifier_nodes : 0;
}

void MVR_DATA_SIGNAL_SET::set_reserved_data_node_size(int count) {
    set_node_count(m_reserved_data_nodes, u"reserved_data_nodes", count);
}

void MVR_DATA_SIGNAL_SET::set_reserved_trigger_node_size(int count) {
    set_node_count(m_reserved_trigger_nodes, u"reserved_trigger_nodes", count);
}

void MVR_DATA_SIGNAL_SET::set_reserved_storage_qualifier_node_size(int count) {
    set_node_count(m_reserved_storage_qualifier_nodes, u"reserved_storage_qualifier_nodes", count);
}

void MVR_DATA_SIGNAL_SET::set_node_count(int& value, const XMLCh* attribute, int count) {
    // The reference is one of the reserved count members. A count of -5 is stored as 0 and 2000000
    // as 1048576, and the attribute gets the limited number too.
    value = std::clamp(count, 0, MAX_RESERVED_NODES);
    mvr_xml_set_int_attribute(m_dom_config, attribute, value);
}

void MVR_DATA_SIGNAL_SET::set_top_entity_name(const char* name) {
    MSG_CHECK(name != NULL, "MVR");
    m_top_entity_name = name;
    mvr_xml_set_attribute(m_dom_top_entity, u"name", m_top_entity_name.c_str());
}

void MVR_DATA_SIGNAL_SET::enable_trigger_in(bool enable) {
    m_is_trigger_in_enabled = enable;
    // read_trigger_in_out compares with "yes" exactly; any other text reads as disabled.
    write_config(u"trigger_in_enable", enable ? "yes" : "no");
}

void MVR_DATA_SIGNAL_SET::set_trigger_in_pin(const char* name) {
    set_config_text(m_trigger_in_pin, u"trigger_in_pin", name);
    m_trigger_in_node.clear(); // a file may have a text for it that was not read
    // With the attribute left in place, a later load with an empty pin would bring the old node
    // back.
    mvr_xml_remove_attribute(m_dom_config, u"trigger_in_node");
}

void MVR_DATA_SIGNAL_SET::set_trigger_in_node(const char* name, MVR_DATA_WIRE_TAP_MODE tap_mode) {
    set_config_text(m_trigger_in_node, u"trigger_in_node", name);
    m_trigger_in_pin.clear();
    // This has to go, since read_trigger_in_out looks at the pin first: a pin left in the DOM
    // would hide the new node at the next load.
    mvr_xml_remove_attribute(m_dom_config, u"trigger_in_pin");
    set_trigger_in_node(tap_mode);
}

void MVR_DATA_SIGNAL_SET::set_trigger_in_node(MVR_DATA_WIRE_TAP_MODE tap_mode) {
    m_trigger_in_tap_mode = tap_mode;
    write_config(u"trigger_in_tap_mode", mvr_enum_to_text(tap_mode));
}

void MVR_DATA_SIGNAL_SET::enable_trigger_out(bool enable) {
    m_is_trigger_out_enabled = enable;
    write_config(u"trigger_out_enable", enable ? "yes" : "no");
}

void MVR_DATA_SIGNAL_SET::set_trigger_out_pin(const char* name) {
    set_config_text(m_trigger_out_pin, u"trigger_out_pin", name);
}

void MVR_DATA_SIGNAL_SET::set_trigger_out_node(const char* name) {
    set_config_text(m_trigger_out_node, u"trigger_out_node", name);
}

void MVR_DATA_SIGNAL_SET::set_ruv_trigger_out_enabled(bool enable) {
    m_is_ruv_trigger_out = enable;
    write_config(u"is_ruv_trigger_out_selected", mvr_bool_to_text(enable));
}

void MVR_DATA_SIGNAL_SET::set_ruv_trigger_in_enabled(bool enable) {
    m_is_ruv_trigger_in = enable;
    write_config(u"is_ruv_trigger_in_selected", mvr_bool_to_text(enable));
}

void MVR_DATA_SIGNAL_SET::set_ruv_event_enabled(bool enable) {
    m_is_ruv_event = enable;
    write_config(u"is_ruv_event_selected", mvr_bool_to_text(enable));
}

void MVR_DATA_SIGNAL_SET::set_ruv_event_index(int index) {
    m_ruv_event_index = index;
    mvr_xml_set_int_attribute(m_dom_config, u"ruv_event_index", index);
}

// Writes the DOM side only; the caller has already set the member.
void MVR_DATA_SIGNAL_SET::write_config(const XMLCh* attribute, const char* value) {
    mvr_xml_set_attribute(m_dom_config, attribute, value);
}

void MVR_DATA_SIGNAL_SET::set_config_text(std::string& value, const XMLCh* attribute, const char* name) {
    // Null has to be ruled out before the assignment below, because a std::string cannot be
    // assigned from a null pointer.
    MSG_CHECK(name != NULL, "MVR");
    value = name;
    write_config(attribute, value.c_str());
}
