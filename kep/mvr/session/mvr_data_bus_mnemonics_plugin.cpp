/*
 * Gives typed access to a DOM element that describes a mnemonics plugin. Plain settings are its
 * attributes, and options are child elements of two lists, user_option and internal_option.
 * Setters write straight to the DOM, so a change is part of the document at once. Options are read
 * by a first call and then next calls until one returns false. Both lists share the cursor
 * m_dom_option, so one walk has to end before the other begins.
 */
#include "mvr_data_bus_mnemonics_plugin.h"

#include "mvr_enum_text.h"
#include "mvr_xml.h"

#include <zyl_msg.h>

namespace {

// The text stays in the caller's buffer, so the returned pointer holds until the same getter is
// called again or the object goes away. A missing and an empty attribute both give null.
const char* read(std::string& buffer, const xercesc::DOMElement* element, const XMLCh* attribute) {
    buffer = mvr_xml_get_attribute(element, attribute).value_or("");
    return buffer.empty() ? nullptr : buffer.c_str();
}

// Replaces a list of options by an empty one at the end of its parent.
xercesc::DOMElement* replace_list(xercesc::DOMElement* parent, xercesc::DOMElement* list, const XMLCh* name) {
    MVR_XML_DOM_GUARD guard;
    if (list) mvr_xml_release(list);
    return mvr_xml_append_element(parent, name);
}

} // namespace

// Either list may be absent from the element; its pointer is then null until an append or clear
// call creates the list.
MVR_DATA_BUS_MNEMONICS_PLUGIN::MVR_DATA_BUS_MNEMONICS_PLUGIN(xercesc::DOMElement* element)
    : m_dom_node(element)
    , m_dom_user_option(mvr_xml_find_child_element_w(element, u"user_option"))
    , m_dom_internal_option(mvr_xml_find_child_element_w(element, u"internal_option")) {
    MSG_CHECK(m_dom_node != NULL, "MVR");
}

const char* MVR_DATA_BUS_MNEMONICS_PLUGIN::get_plugin_name() {
    return read(m_plugin_name, m_dom_node, u"plugin_name");
}

void MVR_DATA_BUS_MNEMONICS_PLUGIN::set_plugin_name(const char* name) {
    mvr_xml_set_attribute(m_dom_node, u"plugin_name", name);
}

const char* MVR_DATA_BUS_MNEMONICS_PLUGIN::get_table_name() {
    return read(m_table_name, m_dom_node, u"table_name");
}

void MVR_DATA_BUS_MNEMONICS_PLUGIN::set_table_name(const char* name) {
    mvr_xml_set_attribute(m_dom_node, u"table_name", name);
}

int MVR_DATA_BUS_MNEMONICS_PLUGIN::get_width() const {
    return mvr_xml_get_int_attribute(m_dom_node, u"width");
}

void MVR_DATA_BUS_MNEMONICS_PLUGIN::set_width(int width) {
    // The smallest accepted width is 1.
    if (width < 1) MSG_INTERNAL_ERROR("Mnemonics table width must be greater than 0", "MVR");
    mvr_xml_set_int_attribute(m_dom_node, u"width", width);
}

int MVR_DATA_BUS_MNEMONICS_PLUGIN::get_static_plugin_mnemonics_table_id() const {
    // Since the setter insists on an id of at least 0, -1 can stand for an attribute that is not
    // there.
    return mvr_xml_get_int_attribute(m_dom_node, u"static_plugin_mnemonics_table_id", -1);
}

void MVR_DATA_BUS_MNEMONICS_PLUGIN::set_static_plugin_mnemonics_table_id(int id) {
    MSG_CHECK(id >= 0, "MVR");
    mvr_xml_set_int_attribute(m_dom_node, u"static_plugin_mnemonics_table_id", id);
}

// Returns a string of its own instead of a pointer into a member, and an empty one when no symbol
// is set.
std::string MVR_DATA_BUS_MNEMONICS_PLUGIN::get_trigger_condition_symbol() const {
    return mvr_xml_get_attribute(m_dom_node, u"trigger_condition_symbol").value_or("");
}

void MVR_DATA_BUS_MNEMONICS_PLUGIN::set_trigger_condition_symbol(const char* symbol) {
    // A null or empty symbol removes the attribute instead of storing an empty one; the getter
    // returns an empty string afterwards.
    if (symbol && *symbol)
        mvr_xml_set_attribute(m_dom_node, u"trigger_condition_symbol", symbol);
    else
        mvr_xml_remove_attribute(m_dom_node, u"trigger_condition_symbol");
}

void MVR_DATA_BUS_MNEMONICS_PLUGIN::clear_user_options() {
    // The cursor may point to an option in the list that is about to be released. As it is shared,
    // a walk through the internal options is ended as well.
    m_dom_option = nullptr;
    m_dom_user_option = replace_list(m_dom_node, m_dom_user_option, u"user_option");
}

void MVR_DATA_BUS_MNEMONICS_PLUGIN::append_user_option(const char* name, const char* value,
                                                       MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE type,
                                                       const char* description) {
    MVR_XML_DOM_GUARD guard;
    // Clearing doubles as creation: without a list, it just appends an empty one and sets the
    // pointer to it.
    if (!m_dom_user_option) clear_user_options();
    xercesc::DOMElement* option = mvr_xml_append_element(m_dom_user_option, u"option");
    mvr_xml_set_attribute(option, u"name", name);
    mvr_xml_set_attribute(option, u"value", value);
    // The type is stored as text and turned back into the enum by read_user_option.
    mvr_xml_set_attribute(option, u"type", mvr_enum_to_text(type));
    mvr_xml_set_attribute(option, u"description", description);
}

void MVR_DATA_BUS_MNEMONICS_PLUGIN::clear_internal_options() {
    // Resets the shared cursor for the same reason as clear_user_options, so a walk through the
    // user options has to start again too.
    m_dom_option = nullptr;
    m_dom_internal_option = replace_list(m_dom_node, m_dom_internal_option, u"internal_option");
}

// Internal options carry a name and a value, without the type and description of user options. The
// new option goes to the end of the list, so a walk that has not yet ended will still reach it.
void MVR_DATA_BUS_MNEMONICS_PLUGIN::append_internal_option(const char* name, const char* value) {
    MVR_XML_DOM_GUARD guard;
    if (!m_dom_internal_option) clear_internal_options();
    xercesc::DOMElement* option = mvr_xml_append_element(m_dom_internal_option, u"option");
    mvr_xml_set_attribute(option, u"name", name);
    mvr_xml_set_attribute(option, u"value", value);
}

// Starts a walk from the beginning, wherever the cursor was.
bool MVR_DATA_BUS_MNEMONICS_PLUGIN::get_first_user_option(std::string* name, std::string* value,
                                                          MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type,
                                                          std::string* description) {
    return read_user_option(mvr_xml_find_child_element_w(m_dom_user_option, u"option"), name, value, type,
                            description);
}

// Continues from the option read last, whichever list that was in. After
// get_first_internal_option, this call would go on among the internal options, because the
// elements of both lists are named option.
bool MVR_DATA_BUS_MNEMONICS_PLUGIN::get_next_user_option(std::string* name, std::string* value,
                                                         MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type,
                                                         std::string* description) {
    return read_user_option(mvr_xml_find_next_sibling_element_w(m_dom_option, u"option"), name, value, type,
                            description);
}

bool MVR_DATA_BUS_MNEMONICS_PLUGIN::get_first_internal_option(std::string* name, std::string* value) {
    return read_option(mvr_xml_find_child_element_w(m_dom_internal_option, u"option"), name, value);
}

bool MVR_DATA_BUS_MNEMONICS_PLUGIN::get_next_internal_option(std::string* name, std::string* value) {
    return read_option(mvr_xml_find_next_sibling_element_w(m_dom_option, u"option"), name, value);
}

bool MVR_DATA_BUS_MNEMONICS_PLUGIN::read_option(xercesc::DOMElement* option, std::string* name,
                                                std::string* value) {
    MSG_CHECK(name != NULL, "MVR");
    MSG_CHECK(value != NULL, "MVR");
    // The cursor moves before the test, so the end of a list, or an empty one, leaves it null. The
    // output strings are then not touched.
    m_dom_option = option;
    if (!option) return false;
    *name = mvr_xml_get_attribute(option, u"name").value_or("");
    *value = mvr_xml_get_attribute(option, u"value").value_or("");
    return true;
}

bool MVR_DATA_BUS_MNEMONICS_PLUGIN::read_user_option(xercesc::DOMElement* option, std::string* name,
                                                     std::string* value,
                                                     MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE* type,
                                                     std::string* description) {
    // These checks come before read_option because that call already moves the cursor and writes
    // name and value.
    MSG_CHECK(type != NULL, "MVR");
    MSG_CHECK(description != NULL, "MVR");
    // At the end of the list, type and description keep what the caller had in them.
    if (!read_option(option, name, value)) return false;
    *type = mvr_text_to_enum<MVR_DATA_MNEMONICS_PLUGIN_OPTION_TYPE>(mvr_xml_get_attribute(option, u"type"));
    *description = mvr_xml_get_attribute(option, u"description").value_or("");
    return true;
}
