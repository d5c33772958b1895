/*
 * Builds a trigger's DOM element with its fixed children and keeps the name in step between the
 * member, the signal set's name map and the DOM. Settings come in pairs indexed by a bool, false
 * for the normal trigger and true for power-up, while two level objects hold the trigger events
 * and the storage qualifier. A trigger needs its signal set and a parent element before remove(),
 * which unhooks it from both and retires it; the destructor then releases the element.
 */
#include "mvr_data_trigger.h"

#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger_flow_control.h"
#include "mvr_data_trigger_levels.h"
#include "mvr_xml.h"

#include <zyl_msg.h>

using xercesc::DOMDocument;
using xercesc::DOMElement;

// The generated name is a temporary, but it outlives the delegated constructor, which copies it
// into m_name.
MVR_DATA_TRIGGER::MVR_DATA_TRIGGER(DOMDocument* document)
    : MVR_DATA_TRIGGER(document, MVR_DATA_MANAGER::name_auto_gen("trigger").c_str()) {}

MVR_DATA_TRIGGER::MVR_DATA_TRIGGER(DOMDocument* document, const char* name)
    : m_document(document)
    , m_name(name)
    , m_levels(std::make_unique<MVR_DATA_TRIGGER_LEVELS>(*this, false))
    , m_storage_qualifier_levels(std::make_unique<MVR_DATA_TRIGGER_LEVELS>(*this, true)) {
    m_settings[false].segment_size = 1;
    create_elements();
}

void MVR_DATA_TRIGGER::create_elements() {
    MVR_XML_DOM_GUARD guard;
    DOMElement* trigger = mvr_xml_create_element(m_document, u"trigger");
    m_settings[false].element = trigger;
    mvr_xml_set_attribute(trigger, u"name", m_name.c_str());
    mvr_xml_set_attribute(trigger, u"storage_mode", "off");
    mvr_xml_set_attribute(trigger, u"record_data_gap", "true");
    m_settings[true].element = mvr_xml_append_element(trigger, u"power_up_trigger");
    m_levels->set_dom_node(mvr_xml_append_element(trigger, u"events"));
    m_storage_qualifier_levels->set_dom_node(mvr_xml_append_element(trigger, u"storage_qualifier_events"));
    // Needs the node that set_dom_node() has just been given. The power-up element nests inside
    // the normal one, not beside it.
    m_settings[false].transitional =
        mvr_xml_append_element(m_storage_qualifier_levels->get_dom_node(), u"transitional");
    m_settings[true].transitional =
        mvr_xml_append_element(m_settings[false].transitional, u"pwr_up_transitional");
}

MVR_DATA_TRIGGER::~MVR_DATA_TRIGGER() {
    // The trigger owns its logs through plain pointers; a null global log is harmless to delete.
    delete m_global_log;
    for (MVR_DATA_LOG* log : m_logs)
        delete log;
    // A removed trigger was the last to use its element. Any other element belongs to the session.
    if (is_retired()) mvr_xml_release(m_settings[false].element);
}

void MVR_DATA_TRIGGER::remove() {
    MVR_XML_DOM_GUARD guard;
    const xercesc::DOMNode* parent = m_settings[false].element->getParentNode();
    MSG_CHECK(parent != NULL, "MVR");
    // A global temporary trigger sits in a slot of its own in the signal set, not in the name map
    // or the vector, so only that slot is emptied.
    if (is_global_temp()) {
        m_signals->set_global_trigger(nullptr);
    } else {
        m_signals->delete_from_name_map(this);
        m_signals->delete_from_vector(this);
    }
    // The session must not go on holding a removed trigger as its active one. A signal set may
    // have no instance, and an instance no session.
    if (MVR_DATA_INSTANCE* instance = m_signals->get_instance(); instance && instance->get_session())
        instance->get_session()->clear_active(this);
    mvr_xml_detach(m_settings[false].element);
    // Comes last, after the element has left the tree: a retired trigger releases its element when
    // it is destroyed.
    retire(this);
}

const char* MVR_DATA_TRIGGER::get_name() const {
    return m_name.c_str();
}

bool MVR_DATA_TRIGGER::set_name(const char* name) {
    std::string other_name = name ? name : ""; // perhaps the very text that is replaced now
    if (other_name.empty()) return false;
    MVR_XML_DOM_GUARD guard;
    if (is_global_temp()) {
        // Not in the name map, but it must not hide behind a sibling either.
        const MVR_DATA_TRIGGER* sibling = m_signals->find_trigger(other_name.c_str());
        if (sibling && sibling != this) return false;
        m_name.swap(other_name);
    } else {
        // The entry is taken out while the trigger still bears the old name, and put back under
        // the new one.
        if (m_signals) m_signals->delete_from_name_map(this);
        m_name.swap(other_name);
        if (m_signals && !m_signals->insert_into_name_map(this)) {
            // Renaming "a" to "b" when a sibling is called "b" ends here: the second swap brings
            // "a" back, and inserting it must succeed as its entry was freed just before. The DOM
            // still says "a", since it is written only after success.
            m_name.swap(other_name);
            bool ret = m_signals->insert_into_name_map(this);
            MSG_CHECK(ret, "MVR");
            return false;
        }
    }
    write(false, u"name", m_name.c_str());
    return true;
}

void MVR_DATA_TRIGGER::set_signal_set(MVR_DATA_SIGNAL_SET* signals) {
    m_signals = signals;
    set_held_parent(signals);
}

DOMElement* MVR_DATA_TRIGGER::get_dom_node(bool power_up) const {
    return m_settings[power_up].element;
}

bool MVR_DATA_TRIGGER::is_global_temp() const {
    MVR_XML_DOM_GUARD guard;
    // An absent attribute counts as not temporary, as does a value that does not begin with 1.
    return mvr_xml_get_attribute(m_settings[false].element, u"global_temp").value_or("").starts_with('1');
}

void MVR_DATA_TRIGGER::set_global_temp() {
    write(false, u"global_temp", "1");
}

int MVR_DATA_TRIGGER::get_event_levels() const {
    return m_levels->get_count();
}

int MVR_DATA_TRIGGER::append_new_level(bool write_dom) {
    return m_levels->append(write_dom);
}

int MVR_DATA_TRIGGER::append_storage_qualifier_level(bool write_dom) {
    return m_storage_qualifier_levels->append(write_dom);
}

// The checksum code reads level 0 for the conditional type and levels 1 and 2 for start and stop,
// hence three levels. The result is that of the last append.
int MVR_DATA_TRIGGER::create_storage_qualifier_levels(bool write_dom) {
    append_storage_qualifier_level(write_dom);
    append_storage_qualifier_level(write_dom);
    return append_storage_qualifier_level(write_dom);
}

std::string MVR_DATA_TRIGGER::get_trigger_level_editor(int level) const {
    return m_levels->get_attribute(level, u"editor");
}

void MVR_DATA_TRIGGER::set_trigger_level_editor(int level, const char* editor) {
    MSG_CHECK(editor != NULL, "MVR");
    m_levels->set_attribute(level, u"editor", editor);
}

std::string MVR_DATA_TRIGGER::get_storage_qualifier_level_editor(int level) const {
    return m_storage_qualifier_levels->get_attribute(level, u"editor");
}

void MVR_DATA_TRIGGER::set_storage_qualifier_level_editor(int level, const char* editor) {
    MSG_CHECK(editor != NULL, "MVR");
    m_storage_qualifier_levels->set_attribute(level, u"editor", editor);
}

void MVR_DATA_TRIGGER::write(bool power_up, const XMLCh* name, const char* value) {
    mvr_xml_set_attribute(m_settings[power_up].element, name, value);
}

// String literals still go to the other overload, because array to pointer ranks above a
// conversion to bool.
void MVR_DATA_TRIGGER::write(bool power_up, const XMLCh* name, bool value) {
    const char* text = nullptr;
    MVR_DATA_GLOBAL_ENUM::convert_bool_to_string(value, &text);
    write(power_up, name, text);
}
