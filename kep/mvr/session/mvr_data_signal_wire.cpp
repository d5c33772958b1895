/*
 * Keeps one signal in step with up to three wire elements: one for triggering, one for data and
 * one for the storage qualifier. The members hold the values, loaded from one of the elements, and
 * the setters write a new value to all the elements that exist. Merging entries of the same name
 * widens the capture type, then either creates the missing elements or takes over those of the
 * other entry. The code here gives new elements no place in the tree.
 */
#include "mvr_data_signal_wire.h"

#include "mvr_data_instance.h"
#include "mvr_data_signal_set.h"
#include "mvr_enum_text.h"
#include "mvr_msg.h"
#include "mvr_xml.h"

#include <zyl_msg.h>

MVR_DATA_SIGNAL_WIRE::MVR_DATA_SIGNAL_WIRE(xercesc::DOMDocument* document, const char* name,
                                           const char* alias, MVR_DATA_WIRE_CAPTURE_TYPE capture_type,
                                           MVR_DATA_SIGNAL_SET* signal_set, bool is_storage_qualifier)
    : m_name(name)
    , m_capture_type(capture_type)
    , m_signal_set(signal_set)
    , m_is_storage_qualifier(is_storage_qualifier)
    , m_dom_document(document) {
    // Must come before set_alias(), which writes only to elements that exist. The name has to be
    // set by now, as each new element gets it.
    create_missing_elements();
    if (alias) set_alias(alias);
}

MVR_DATA_SIGNAL_WIRE::MVR_DATA_SIGNAL_WIRE(xercesc::DOMDocument* document, const char* name,
                                           MVR_DATA_WIRE_CAPTURE_TYPE capture_type,
                                           MVR_DATA_SIGNAL_SET* signal_set, bool is_storage_qualifier)
    : MVR_DATA_SIGNAL_WIRE(document, name, nullptr, capture_type, signal_set, is_storage_qualifier) {}

MVR_DATA_SIGNAL_WIRE::MVR_DATA_SIGNAL_WIRE(xercesc::DOMDocument* document,
                                           xercesc::DOMElement* trigger_element,
                                           xercesc::DOMElement* data_element,
                                           xercesc::DOMElement* storage_qualifier_element,
                                           MVR_DATA_SIGNAL_SET* signal_set)
    : m_capture_type(data_element      ? MVR_WTYPE_DATA
                     : trigger_element ? MVR_WTYPE_TRIGGER
                                       : MVR_WTYPE_NONE)
    , m_signal_set(signal_set)
    , m_is_storage_qualifier(storage_qualifier_element)
    , m_dom_document(document)
    , m_dom_data(data_element)
    , m_dom_trigger(trigger_element)
    , m_dom_storage_qualifier(storage_qualifier_element) {
    // One element supplies the values: the storage qualifier's if there is one, else the data
    // element, else the trigger element.
    read(storage_qualifier_element ? storage_qualifier_element
         : data_element            ? data_element
                                   : trigger_element);
}

MVR_DATA_SIGNAL_WIRE::~MVR_DATA_SIGNAL_WIRE() = default;

void MVR_DATA_SIGNAL_WIRE::read(xercesc::DOMElement* element) {
    const auto name = mvr_xml_get_attribute(element, u"name");
    // A nameless element leaves the other members at their defaults and m_name empty, and
    // create_element() raises an internal error on an empty name.
    if (!name) {
        mvr_msg_wmvr_missing_name("signal")->post();
        return;
    }
    m_name = *name;
    m_alias = mvr_xml_get_attribute(element, u"alias");
    m_is_debug_port = mvr_xml_get_attribute(element, u"debug_port") == "yes";
    m_signal_type = mvr_text_to_enum<MVR_DATA_SIGNAL_TYPE>(mvr_xml_get_attribute(element, u"type"));
    // The setter also writes the mode to the other elements of the wire. Without the attribute the
    // default stays and nothing is written.
    if (const auto mode = mvr_xml_get_attribute(element, u"tap_mode"))
        set_tap_mode(mvr_text_to_enum<MVR_DATA_WIRE_TAP_MODE>(mode));
    // Read after the tap mode, because set_connection_status() keeps a classic tap connected. Only
    // the first letter counts: "false" disconnects, "true" connects.
    if (const auto status = mvr_xml_get_attribute(element, u"connection_status"))
        set_connection_status(status->front() != 'f');
    // The fallback name matters later: consolidate() passes it to set_debug_port(), which checks
    // that a port which is on has one.
    m_debug_port_name = mvr_xml_get_attribute(element, u"debug_port_name");
    if (m_is_debug_port && !m_debug_port_name) m_debug_port_name = ""; // a port always has a name
}

xercesc::DOMElement* MVR_DATA_SIGNAL_WIRE::create_element() {
    if (m_name.empty()) MSG_INTERNAL_ERROR("m_name != NULL", "MVR");
    xercesc::DOMElement* element = mvr_xml_create_element(m_dom_document, u"wire");
    mvr_xml_set_attribute(element, u"name", m_name.c_str());
    return element;
}

// Treats the capture type as bits and leaves existing elements alone. With both bits set and only
// the data element present, it creates the trigger element and returns true, which tells
// consolidate() that values must be copied.
bool MVR_DATA_SIGNAL_WIRE::create_missing_elements() {
    bool created = false;
    const auto create = [&](bool needed, xercesc::DOMElement*& element) {
        if (!needed || element) return;
        element = create_element();
        created = true;
    };
    create(m_capture_type & MVR_WTYPE_TRIGGER, m_dom_trigger);
    create(m_capture_type & MVR_WTYPE_DATA, m_dom_data);
    create(m_is_storage_qualifier, m_dom_storage_qualifier);
    return created;
}

// A null value removes the attribute. Elements the wire doesn't have are skipped and get their
// values later from consolidate().
void MVR_DATA_SIGNAL_WIRE::write(const XMLCh* attribute, const char* value) {
    for (xercesc::DOMElement* element : {m_dom_trigger, m_dom_data, m_dom_storage_qualifier}) {
        if (!element) continue;
        if (value)
            mvr_xml_set_attribute(element, attribute, value);
        else
            mvr_xml_remove_attribute(element, attribute);
    }
}

void MVR_DATA_SIGNAL_WIRE::set_alias(const char* alias) {
    // The copy is complete before the member changes, so the member's own text may be passed in,
    // as consolidate() does.
    m_alias = std::string(alias);
    write(u"alias", m_alias->c_str());
}

void MVR_DATA_SIGNAL_WIRE::del_alias() {
    m_alias.reset();
    write(u"alias", nullptr);
}

void MVR_DATA_SIGNAL_WIRE::set_tap_mode(MVR_DATA_WIRE_TAP_MODE mode) {
    m_tap_mode = mode;
    write(u"tap_mode", mvr_enum_to_text(mode));
}

void MVR_DATA_SIGNAL_WIRE::set_signal_type(MVR_DATA_SIGNAL_TYPE type) {
    m_signal_type = type;
    write(u"type", mvr_enum_to_text(type));
}

// Without incremental routing a wire counts as connected, whatever was stored.
bool MVR_DATA_SIGNAL_WIRE::get_connection_status() const {
    return m_is_connected || !m_signal_set->is_incremental_route_available();
}

bool MVR_DATA_SIGNAL_WIRE::set_connection_status(bool connected) {
    if (!m_signal_set->is_incremental_route_available()) return false;
    const bool was_connected = m_is_connected;
    // A classic tap can't be disconnected: a request for false leaves it connected, and the last
    // line then returns false because the wish was not met.
    m_is_connected = connected || m_tap_mode == MVR_MTYPE_CLASSIC_TAP;
    // Only a real change on a wire with a data index makes the signal set's connections stale.
    // Repeating the current state does not.
    if (m_data_index >= 0 && m_is_connected != was_connected) m_signal_set->m_is_connections_stale = true;
    write(u"connection_status", mvr_bool_to_text(m_is_connected));
    return m_is_connected == connected;
}

void MVR_DATA_SIGNAL_WIRE::set_debug_port(bool on, const char* debug_port_name) {
    // Switching off removes just the debug_port attribute. The port's name stays in the member and
    // in the elements.
    m_is_debug_port = on;
    if (!on) {
        write(u"debug_port", nullptr);
        return;
    }
    MSG_CHECK(debug_port_name != NULL, "MVR");
    m_debug_port_name = std::string(debug_port_name);
    write(u"debug_port", "yes");
    write(u"debug_port_name", m_debug_port_name->c_str());
}

void MVR_DATA_SIGNAL_WIRE::consolidate(MVR_DATA_WIRE_CAPTURE_TYPE capture_type, bool is_storage_qualifier,
                                       bool create_elements) {
    // Checked before the OR below, which would mix stray bits into the type for good. Merging only
    // adds bits: a trigger wire merged with a data wire ends up with both.
    if (capture_type < MVR_WTYPE_NONE || capture_type > MVR_WTYPE_BOTH)
        MSG_INTERNAL_ERROR("Invalid capture type", "MVR");
    m_capture_type = static_cast<MVR_DATA_WIRE_CAPTURE_TYPE>(m_capture_type | capture_type);
    m_is_storage_qualifier = is_storage_qualifier;
    // Without new elements there is nothing to fill in, as the setters have kept the existing ones
    // up to date.
    if (!create_elements || !create_missing_elements()) return;

    // The new elements lack everything but the name.
    if (m_alias && !m_alias->empty()) set_alias(m_alias->c_str());
    // Passing the members back through their setters writes them to every element, the new ones
    // included. A debug port that is off may have no name, since set_debug_port() returns before
    // its check.
    set_connection_status(get_connection_status());
    set_debug_port(m_is_debug_port, get_debug_port_name());
    set_signal_type(m_signal_type);
    set_tap_mode(m_tap_mode);
}

void MVR_DATA_SIGNAL_WIRE::consolidate(const MVR_DATA_SIGNAL_WIRE& other, bool create_elements) {
    if (m_name != other.m_name) MSG_INTERNAL_ERROR("m_name->compare( dup_wire->get_name() ) == 0", "MVR");
    consolidate(other.m_capture_type, other.m_is_storage_qualifier, create_elements);
    if (create_elements) return;
    // Only gaps are filled, with the other wire's elements as they stand. Both wires then point to
    // the same element, and neither releases it, as the destructor does nothing with them.
    if (!m_dom_data) m_dom_data = other.m_dom_data;
    if (!m_dom_trigger) m_dom_trigger = other.m_dom_trigger;
    if (!m_dom_storage_qualifier) m_dom_storage_qualifier = other.m_dom_storage_qualifier;
}

const char* MVR_DATA_SIGNAL_WIRE::convert_to_signal_type_str(MVR_DATA_SIGNAL_TYPE type) {
    return mvr_enum_to_text(type);
}

MVR_DATA_SIGNAL_TYPE MVR_DATA_SIGNAL_WIRE::convert_to_signal_type(const char* text) {
    // Starts from zero, so the result is defined even if the conversion leaves it alone.
    MVR_DATA_SIGNAL_TYPE type{};
    MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(text, &type);
    return type;
}
