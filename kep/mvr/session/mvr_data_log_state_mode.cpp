/*
 * Keeps the flags, counters and last state of a log in members and carries them to the XML. The
 * setters for single values change only the members; write_to_dom has to be called to bring them
 * into the elements. The numbers of flags and counters are different: set_number_flags and
 * set_number_counters write them to the XML at once, and write_to_dom does not, so a change of
 * size has to go through them.
 */
#include "mvr_data_log.h"
#include "mvr_data_trigger.h"
#include "mvr_xml.h"

#include <zyl_msg.h>

namespace {

// The loop ends because releasing a child also takes it out of the element.
void clear(xercesc::DOMElement* element) {
    while (xercesc::DOMNode* child = element->getFirstChild())
        mvr_xml_release(child);
}

void check_index(int index, std::size_t size, const char* text) {
    if (index < 0 || static_cast<std::size_t>(index) >= size) MSG_INTERNAL_ERROR(text, "MVR");
}

} // namespace

// Returns true if it had to add something, and false if flags and counters were both there
// already.
bool MVR_DATA_LOG::set_use_state_mode_on() {
    if (m_dom_flags && m_dom_counters) return false;
    MVR_XML_DOM_GUARD guard;
    // A file may lack a part of it.
    if (!m_dom_state_mode_data) m_dom_state_mode_data = mvr_xml_append_element(m_dom_log, u"state_mode_data");
    if (!m_dom_flags) m_dom_flags = mvr_xml_append_element(m_dom_state_mode_data, u"flags");
    if (!m_dom_counters) m_dom_counters = mvr_xml_append_element(m_dom_state_mode_data, u"counters");
    return true;
}

bool MVR_DATA_LOG::set_number_flags(int size) {
    MSG_CHECK(size >= 0 && size <= 1024, "MVR");
    MVR_XML_DOM_GUARD guard;
    // A size of 0 adds no elements, but a count that is already in the XML is still set to 0.
    if (size > 0) set_use_state_mode_on();
    if (m_dom_flags) mvr_xml_set_int_attribute(m_dom_flags, u"flag_count", size);
    // Added flags are false; the values of those that remain are kept.
    m_flag_values.resize(size);
    return true;
}

bool MVR_DATA_LOG::set_number_counters(int size) {
    MSG_CHECK(size >= 0, "MVR");
    MVR_XML_DOM_GUARD guard;
    if (size > 0) set_use_state_mode_on();
    if (m_dom_counters) mvr_xml_set_int_attribute(m_dom_counters, u"counter_count", size);
    m_counter_values.resize(size);
    return true;
}

bool MVR_DATA_LOG::get_flag_value(int index) const {
    MVR_XML_DOM_GUARD guard;
    check_index(index, m_flag_values.size(), "(index >= 0) && (index < m_number_flags)");
    return m_flag_values[index];
}

bool MVR_DATA_LOG::set_flag_value(int index, bool value) {
    MVR_XML_DOM_GUARD guard;
    check_index(index, m_flag_values.size(), "index >= 0 && index < m_number_flags");
    m_flag_values[index] = value;
    return true;
}

int MVR_DATA_LOG::get_counter_value(int index) const {
    MVR_XML_DOM_GUARD guard;
    check_index(index, m_counter_values.size(), "(index >= 0) && (index < m_number_counters)");
    return m_counter_values[index];
}

bool MVR_DATA_LOG::set_counter_value(int index, int value) {
    MVR_XML_DOM_GUARD guard;
    check_index(index, m_counter_values.size(), "index >= 0 && index < m_number_counters");
    m_counter_values[index] = value;
    return true;
}

bool MVR_DATA_LOG::set_state_value(int value) {
    MSG_CHECK(value >= 0, "MVR");
    m_state_value = value;
    return true;
}

bool MVR_DATA_LOG::write_to_dom() {
    MVR_XML_DOM_GUARD guard;
    // Outside of this mode the elements are not created here, so a log that has none returns false
    // and stays as it is.
    if (m_trigger->is_in_state_machine_flow_control_mode()) set_use_state_mode_on();
    if (!m_dom_flags || !m_dom_counters) return false;
    mvr_xml_set_int_attribute(m_dom_state_mode_data, u"last_state", m_state_value);

    // Old content has to go first, or each call would add to it.
    clear(m_dom_flags);
    std::u16string flags;
    // One character for each flag, so true, false, true gives "101", which read_state_mode takes
    // apart again.
    for (const bool value : m_flag_values)
        flags += value ? u'1' : u'0';
    if (!flags.empty()) mvr_xml_append(m_dom_flags, m_dom_document->createTextNode(flags.c_str()));

    clear(m_dom_counters);
    for (const int value : m_counter_values)
        mvr_xml_set_int_attribute(mvr_xml_append_element(m_dom_counters, u"counter_value"), u"value", value);
    return true;
}

// The sizes are set first, as that also writes the counts; then the values are replaced and
// written. A source without flags and counters adds no elements by itself.
void MVR_DATA_LOG::copy_state_mode(const MVR_DATA_LOG& source) {
    m_state_value = source.m_state_value.load();
    set_number_flags(source.get_number_flags());
    m_flag_values = source.m_flag_values;
    set_number_counters(source.get_number_counters());
    m_counter_values = source.m_counter_values;
    write_to_dom();
}
