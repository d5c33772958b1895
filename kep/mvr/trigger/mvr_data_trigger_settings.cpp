/*
 * Reads and changes a trigger's settings and mirrors the changes in XML. Settings that exist twice
 * lie in m_settings, indexed by the power_up flag; the others have one member and are written with
 * power_up false. A setter updates the member first and then the XML, while the getters don't
 * consult the XML, so both sides must change together. Segment size and trigger type are read
 * through get_versioned_settings, which may answer a power-up request from the copy at false.
 */
#include "mvr_data_trigger.h"

#include "mvr_data_instance.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger_flow_control.h"
#include "mvr_data_trigger_levels.h"
#include "mvr_xml.h"
#include "session/mvr_enum_text.h"

#include <algorithm>
#include <bit>
#include <zyl_msg.h>

namespace {

// The place of a text is the value of its enum constant, and both directions rely on that: the
// setter indexes the table by mode, and the converter casts a found place back to a mode. A new
// mode needs its text at the matching place.
constexpr const char* STORAGE_QUALIFIER_TEXTS[MVR_SQTYPE_INVALID_TYPE] = {
    "off", "conditional", "start_stop", "transitional", "state_based", "port",
};

} // namespace

MVR_DATA_TRIGGER_POSITION MVR_DATA_TRIGGER::get_trigger_position(bool power_up) const {
    return m_settings[power_up].position;
}

void MVR_DATA_TRIGGER::set_trigger_position(MVR_DATA_TRIGGER_POSITION position, bool power_up) {
    // Continuous is replaced before anything is stored, so the member and the attribute agree on
    // pre.
    if (position == MVR_PTYPE_CONTINUOUS) position = MVR_PTYPE_PRE;
    m_settings[power_up].position = position;
    write(power_up, u"position", mvr_enum_to_text(position));
}

MVR_DATA_TRIGGER_CONDITION MVR_DATA_TRIGGER::get_trigger_in(bool power_up) const {
    return m_settings[power_up].trigger_in;
}

void MVR_DATA_TRIGGER::set_trigger_in(MVR_DATA_TRIGGER_CONDITION condition, bool power_up) {
    m_settings[power_up].trigger_in = condition;
    write(power_up, u"trigger_in", mvr_enum_to_text(condition));
}

MVR_DATA_TRIGGER_CONDITION MVR_DATA_TRIGGER::get_trigger_out(bool power_up) const {
    return m_settings[power_up].trigger_out;
}

void MVR_DATA_TRIGGER::set_trigger_out(MVR_DATA_TRIGGER_CONDITION condition, bool power_up) {
    m_settings[power_up].trigger_out = condition;
    write(power_up, u"trigger_out", mvr_enum_to_text(condition));
}

// Nodes of the current version, and those of no known version, share segmentation and type.
const MVR_DATA_TRIGGER::SETTINGS& MVR_DATA_TRIGGER::get_versioned_settings(bool power_up) const {
    // Without a signal set there is no instance, and the node then doesn't count as an older one.
    const MVR_DATA_INSTANCE* instance = m_signals ? m_signals->get_instance() : nullptr;
    bool is_older_node =
        instance && instance->get_node_info().version < MVR_DATA_INSTANCE_INFO::CURRENT_VERSION;
    // The copy at true is used when both hold: a power-up request and a node older than
    // CURRENT_VERSION. For a current node get_segment_size(true) thus gives the size that was set
    // with power_up false.
    return m_settings[power_up && is_older_node];
}

int MVR_DATA_TRIGGER::get_segment_size(bool power_up) const {
    return get_versioned_settings(power_up).segment_size;
}

// set_segment_size fitted the size to the sample depth of that moment. It is fitted again here
// because the depth may have changed: a stored 1024 gives 256 once the depth is 256.
int MVR_DATA_TRIGGER::get_usable_segment_size(bool power_up) const {
    return get_valid_segment_size(get_segment_size(power_up));
}

// Gives the largest power of two that exceeds neither the size nor the sample depth, and at least
// 1. With a depth of 1000, 300 becomes 256, 5000 becomes 512, and 0 becomes 1.
int MVR_DATA_TRIGGER::get_valid_segment_size(int size) const {
    int depth = m_signals ? m_signals->get_sample_depth() : 0;
    // Must come before std::clamp, whose upper bound may not be below its lower one.
    if (depth < 1) return 1;
    return static_cast<int>(std::bit_floor(static_cast<unsigned>(std::clamp(size, 1, depth))));
}

// Stores the fitted size, not the requested one. False means that the size was adjusted, not that
// it was refused: with a depth of 1000, 300 stores 256 and returns false.
bool MVR_DATA_TRIGGER::set_segment_size(int size, bool power_up) {
    int stored_size = get_valid_segment_size(size);
    m_settings[power_up].segment_size = stored_size;
    mvr_xml_set_int_attribute(m_settings[power_up].element, u"segment_size", stored_size);
    return stored_size == size;
}

bool MVR_DATA_TRIGGER::is_segment_enabled(bool power_up) const {
    return get_trigger_type(power_up) == MVR_TTYPE_SEGMENTED;
}

MVR_DATA_TRIGGER_TYPE MVR_DATA_TRIGGER::get_trigger_type(bool power_up) const {
    return get_versioned_settings(power_up).type;
}

// The member keeps the type as given, whereas the attribute gets circular for anything but
// segmented. False reports a type that is neither of the two, although it has been stored.
bool MVR_DATA_TRIGGER::set_trigger_type(MVR_DATA_TRIGGER_TYPE type, bool power_up) {
    m_settings[power_up].type = type;
    write(power_up, u"trigger_type",
          mvr_enum_to_text(type == MVR_TTYPE_SEGMENTED ? type : MVR_TTYPE_CIRCULAR));
    return type == MVR_TTYPE_CIRCULAR || type == MVR_TTYPE_SEGMENTED;
}

bool MVR_DATA_TRIGGER::set_attribute_mem_mode(bool on) {
    m_attribute_mem_mode = on;
    write(false, u"attribute_mem_mode", on);
    return true;
}

void MVR_DATA_TRIGGER::set_power_up_mode(bool on) {
    m_power_up_mode = on;
    write(false, u"power_up_trigger_mode", on);
}

bool MVR_DATA_TRIGGER::set_expanded_status(bool on) {
    m_expanded = on;
    write(false, u"is_expanded", on);
    return true;
}

MVR_DATA_STORAGE_QUALIFIER_TYPE MVR_DATA_TRIGGER::convert_to_storage_qualifier_type(const char* text) {
    // Compares contents, with case. The text must not be null, as the view measures its length.
    // Unknown texts give off.
    auto found = std::find(std::begin(STORAGE_QUALIFIER_TEXTS), std::end(STORAGE_QUALIFIER_TEXTS),
                           std::string_view(text));
    if (found == std::end(STORAGE_QUALIFIER_TEXTS)) return MVR_SQTYPE_OFF;
    return static_cast<MVR_DATA_STORAGE_QUALIFIER_TYPE>(found - std::begin(STORAGE_QUALIFIER_TEXTS));
}

MVR_DATA_STORAGE_QUALIFIER_TYPE MVR_DATA_TRIGGER::get_storage_qualifier_type(bool stored) const {
    // While the type at false is segmented, the qualifier is reported as off, but the member keeps
    // its mode. Pass stored as true to get that mode; otherwise it shows again once the type is no
    // longer segmented.
    return !stored && m_settings[false].type == MVR_TTYPE_SEGMENTED ? MVR_SQTYPE_OFF
                                                                    : m_storage_qualifier_type;
}

bool MVR_DATA_TRIGGER::set_storage_qualifier_type(MVR_DATA_STORAGE_QUALIFIER_TYPE mode) {
    // Guards the table access below. A refused mode leaves the member and the attribute as they
    // were.
    if (mode < MVR_SQTYPE_OFF || mode >= MVR_SQTYPE_INVALID_TYPE) return false;
    m_storage_qualifier_type = mode;
    write(false, u"storage_mode", STORAGE_QUALIFIER_TEXTS[mode]);
    return true;
}

void MVR_DATA_TRIGGER::set_storage_qualifier_gap_record(bool on) {
    m_gap_record = on;
    write(false, u"gap_record", on);
}

bool MVR_DATA_TRIGGER::is_storage_qualifier_disabled(bool power_up) const {
    return m_settings[power_up].is_storage_qualifier_disabled;
}

bool MVR_DATA_TRIGGER::set_storage_qualifier_disabled(bool on, bool power_up) {
    m_settings[power_up].is_storage_qualifier_disabled = on;
    write(power_up, u"storage_qualifier_disabled", on ? "yes" : "no");
    return true;
}

bool MVR_DATA_TRIGGER::get_storage_qualifier_transitional(int input, bool power_up) const {
    const std::u16string& mask = m_settings[power_up].transitional_mask;
    // An input is off just where the mask has a '0'. Inputs outside the mask count as on, so an
    // empty mask turns all of them on. For "101", input 1 gives false, and 0, 2 and 7 give true.
    return input < 0 || static_cast<std::size_t>(input) >= mask.size() || mask[input] != u'0';
}

bool MVR_DATA_TRIGGER::commit_storage_qualifier_transitional(const XMLCh* mask, bool power_up) {
    MVR_XML_DOM_GUARD guard;
    SETTINGS& settings = m_settings[power_up];
    settings.transitional_mask = mask ? mask : u"";
    xercesc::DOMNode* first = settings.transitional->getFirstChild();
    // A leading text node is the former mask and goes before the new one comes in. Any other first
    // child stays, and the new text is put in front of it. The first child is asked for again
    // below, since this one may be released by then.
    if (first && first->getNodeType() == xercesc::DOMNode::TEXT_NODE) mvr_xml_release(first);
    settings.transitional->insertBefore(m_document->createTextNode(settings.transitional_mask.c_str()),
                                        settings.transitional->getFirstChild());
    return true;
}

void MVR_DATA_TRIGGER::set_port_name(const char* name, MVR_DATA_WIRE_TAP_MODE tap_mode) {
    MSG_CHECK(name != NULL, "MVR");
    std::string port_name = name; // perhaps the very text that is replaced now
    // An empty name asks for the automatic port, which is always a pin. A given name leaves the
    // pin flag as it was.
    if (port_name.empty()) {
        port_name = "auto_wdk_external_storage_qualifier";
        set_port_is_pin(true);
    }
    m_port_name = std::move(port_name);
    write(false, u"storage_qualifier_port_name", m_port_name.c_str());
    set_port_tap_mode(tap_mode);
}

void MVR_DATA_TRIGGER::set_port_tap_mode(MVR_DATA_WIRE_TAP_MODE mode) {
    m_port_tap_mode = mode;
    write(false, u"storage_qualifier_port_tap_mode", mvr_enum_to_text(mode));
}

void MVR_DATA_TRIGGER::set_port_is_pin(bool on) {
    m_port_is_pin = on;
    write(false, u"storage_qualifier_port_is_pin", on);
}

// The text lies in a member of the trigger, so the pointer holds at most until the next call. Copy
// it to keep it. Without a signal set the lines for trigger in and out are left out.
const char* MVR_DATA_TRIGGER::to_string(bool power_up) const {
    const SETTINGS& settings = m_settings[power_up];
    m_text_buffer = "   trigger levels = " + std::to_string(get_event_levels()) +
                    "\tsegment_size = " + std::to_string(get_segment_size(power_up));
    if (settings.type == MVR_TTYPE_CIRCULAR || settings.type == MVR_TTYPE_SEGMENTED)
        m_text_buffer += std::string("\n   trigger type = ") + mvr_enum_to_text(settings.type);
    m_text_buffer += std::string("\n   trigger position = ") + mvr_enum_to_text(settings.position);
    if (m_signals && m_signals->is_trigger_in_enabled())
        m_text_buffer += std::string("\n   trigger in = ") + mvr_enum_to_text(settings.trigger_in);
    if (m_signals && m_signals->is_trigger_out_enabled())
        m_text_buffer += std::string("\n   trigger out = ") + mvr_enum_to_text(settings.trigger_out);
    return m_text_buffer.c_str();
}
