/*
 * Manages a signal set as an object paired with its signal_set element: its name, its views and
 * its triggers. Named triggers are held in m_triggers for order and ownership and in m_trigger_map
 * for unique names; beside them there may be one global temporary trigger, kept in
 * m_global_trigger and in neither of the two. The constructor builds the element with its fixed
 * children, and set_instance links the set to its instance. remove undoes these links and retires
 * the set, whose destructor then gives up the element.
 */
#include "mvr_data_signal_set.h"

#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_trigger.h"
#include "mvr_enum_text.h"
#include "mvr_msg.h"
#include "mvr_xml.h"

#include <zyl_msg.h>

#include <algorithm>
#include <cstring>

MVR_DATA_SIGNAL_SET::MVR_DATA_SIGNAL_SET(xercesc::DOMDocument* document)
    : MVR_DATA_SIGNAL_SET(document, MVR_DATA_MANAGER::name_auto_gen("signal_set").c_str()) {}

MVR_DATA_SIGNAL_SET::MVR_DATA_SIGNAL_SET(xercesc::DOMDocument* document, const char* name)
    : m_name(name)
    , m_dom_document(document) {
    create_elements();
    create_signal_connections();
}

// m_global_trigger is a plain owning pointer and has to be deleted by hand. The triggers go first
// because their elements lie inside the one that is released below.
MVR_DATA_SIGNAL_SET::~MVR_DATA_SIGNAL_SET() {
    delete m_global_trigger;
    m_triggers.clear();
    // Whoever removes a set also gives up its samples, the largest part of a document.
    if (is_retired()) mvr_xml_release(m_dom_signal_set);
}

void MVR_DATA_SIGNAL_SET::create_elements() {
    MVR_XML_DOM_GUARD guard;
    m_dom_signal_set = mvr_xml_create_element(m_dom_document, u"signal_set");
    mvr_xml_set_attribute(m_dom_signal_set, u"name", m_name.c_str());
    m_dom_clock = mvr_xml_append_element(m_dom_signal_set, u"clock");
    create_default_external_clock();
    m_dom_config = mvr_xml_append_element(m_dom_signal_set, u"config");
    m_dom_top_entity = mvr_xml_append_element(m_dom_signal_set, u"top_entity");
    create_input_vectors(mvr_xml_append_element(m_dom_signal_set, u"signal_vec"));
    m_dom_presentation = mvr_xml_append_element(m_dom_signal_set, u"presentation");
    // The views come last because theirs are nodes under m_dom_presentation. get_setup_view
    // follows m_setup_view without a null test and so relies on it being filled here.
    read_view(m_data_view, MVR_DATA_SIGNAL_VIEW::DATA_VIEW);
    read_view(m_setup_view, MVR_DATA_SIGNAL_VIEW::SETUP_VIEW);
}

void MVR_DATA_SIGNAL_SET::create_input_vectors(xercesc::DOMElement* signal_vec) {
    m_dom_trigger_input_vec = mvr_xml_append_element(signal_vec, u"trigger_input_vec");
    m_dom_data_input_vec = mvr_xml_append_element(signal_vec, u"data_input_vec");
    m_dom_storage_qualifier_input_vec = mvr_xml_append_element(signal_vec, u"storage_qualifier_input_vec");
}

// Needs a set that belongs to an instance and whose element is in the document. Nothing is
// destroyed directly: the element is detached, and the destructor releases it when it finds the
// set retired.
void MVR_DATA_SIGNAL_SET::remove() {
    MVR_XML_DOM_GUARD guard;
    const xercesc::DOMNode* parent = m_dom_signal_set->getParentNode();
    MSG_CHECK(parent != NULL, "MVR");
    // The session has to let go first, or it could go on treating a removed set as the active one.
    if (MVR_DATA_SESSION* session = m_instance->get_session()) session->clear_active(this);
    // The global set is in neither the name map nor the vector of the instance, just in a pointer
    // of its own.
    if (is_global_temp()) {
        m_instance->set_global_signal_set(nullptr);
    } else {
        m_instance->delete_from_name_map(this);
        m_instance->delete_from_vector(this);
    }
    mvr_xml_detach(m_dom_signal_set);
    retire(this);
}

void MVR_DATA_SIGNAL_SET::set_instance(MVR_DATA_INSTANCE* instance) {
    m_instance = instance;
    set_held_parent(instance);
}

// False means an empty or a taken name, and the old name then still holds in the object, the map
// and the document alike. The attribute is written last, when the name is settled.
bool MVR_DATA_SIGNAL_SET::set_name(const char* name) {
    if (!name || !*name) return false;
    const std::string new_name = name;
    if (is_global_temp()) {
        // In no name map, but found by name after the named ones.
        if (new_name != m_name && m_instance->find_signal_set(name)) return false;
        m_name = new_name;
    } else {
        const std::string old_name = m_name;
        // The set leaves the map before m_name changes and returns afterwards, so the map does not
        // hold it under an outdated name. It also means that setting the present name again does
        // not clash with the set itself.
        m_instance->delete_from_name_map(this);
        m_name = new_name;
        const bool is_free = m_instance->insert_into_name_map(this);
        if (!is_free) {
            m_name = old_name;
            // The old name was given up a moment ago, so putting it back has to succeed; the check
            // guards that assumption.
            const bool ret = m_instance->insert_into_name_map(this);
            MSG_CHECK(ret, "MVR");
            return false;
        }
    }
    mvr_xml_set_attribute(m_dom_signal_set, u"name", m_name.c_str());
    return true;
}

bool MVR_DATA_SIGNAL_SET::set_expanded_status(bool expanded) {
    m_is_expanded = expanded;
    mvr_xml_set_attribute(m_dom_signal_set, u"is_expanded", mvr_bool_to_text(expanded));
    return true;
}

// The mark is kept in the document rather than in a member, so it is saved and read along with the
// set.
bool MVR_DATA_SIGNAL_SET::is_global_temp() const {
    const auto text = mvr_xml_get_attribute(m_dom_signal_set, u"global_temp");
    return text && text->front() == '1';
}

void MVR_DATA_SIGNAL_SET::set_global_temp() {
    mvr_xml_set_attribute(m_dom_signal_set, u"global_temp", "1");
}

// The text belongs to m_summary: the pointer holds until the next call or until the set is
// destroyed. Trigger in and out appear only when enabled.
const char* MVR_DATA_SIGNAL_SET::to_string() {
    const auto describe = [](const char* kind, const std::string& pin, const std::string& node) {
        return "   trigger " + std::string(kind) + " " + (pin.empty() ? "" : "pin = " + pin) +
               (node.empty() ? "" : "node = " + node) + "\n";
    };
    m_summary = "   clock = " + std::string(m_clock_polarity == NEGEDGE ? "negedge" : "posedge") + " " +
                (m_clock_name.empty() ? "auto_wdk_external_clock" : m_clock_name) + "\n";
    m_summary += "   trigger signal width = " + std::to_string(get_trigger_wire_width()) + "\n";
    m_summary += "   data signal width = " + std::to_string(get_data_wire_width()) + "\n";
    if (m_is_trigger_in_enabled) m_summary += describe("in", m_trigger_in_pin, m_trigger_in_node);
    if (m_is_trigger_out_enabled) m_summary += describe("out", m_trigger_out_pin, m_trigger_out_node);
    m_summary += "   sample depth = " + std::to_string(m_sample_depth);
    return m_summary.c_str();
}

// Makes a new view from the document at each call and destroys the former one, so a pointer from
// an earlier call must not be used any more.
MVR_DATA_SIGNAL_VIEW* MVR_DATA_SIGNAL_SET::get_data_view() {
    xercesc::DOMElement* node = mvr_xml_find_child_element_w(m_dom_presentation, u"data_view");
    MSG_CHECK(node != NULL, "MVR");
    m_data_view = std::make_unique<MVR_DATA_SIGNAL_VIEW>(m_dom_document, node, this);
    return m_data_view.get();
}

MVR_DATA_SIGNAL_VIEW* MVR_DATA_SIGNAL_SET::get_setup_view() {
    // A constant view is kept, so its pointer stays valid across calls; any other is rebuilt just
    // as in get_data_view.
    if (m_setup_view->is_constant()) return m_setup_view.get();
    xercesc::DOMElement* node = mvr_xml_find_child_element_w(m_dom_presentation, u"setup_view");
    MSG_CHECK(node != NULL, "MVR");
    m_setup_view = std::make_unique<MVR_DATA_SIGNAL_VIEW>(m_dom_document, node, this);
    return m_setup_view.get();
}

// Returns null only for a named trigger whose name is taken. A set has at most one global trigger,
// so making another removes the former one. That one's log goes first, while it can still be
// reached through the trigger.
MVR_DATA_TRIGGER* MVR_DATA_SIGNAL_SET::create_trigger(const char* name, bool global_temp) {
    MVR_XML_DOM_GUARD guard;
    if (global_temp && m_global_trigger) {
        if (MVR_DATA_LOG* log = m_global_trigger->get_global_log()) log->remove();
        m_global_trigger->remove();
    }
    auto trigger = name ? std::make_unique<MVR_DATA_TRIGGER>(m_dom_document, name)
                        : std::make_unique<MVR_DATA_TRIGGER>(m_dom_document);
    // Another program may have given a trigger its automatic name in the same second.
    while (!name && find_trigger(trigger->get_name()))
        trigger = std::make_unique<MVR_DATA_TRIGGER>(m_dom_document);
    // Insertion into the map decides before the element is attached, so a refused trigger leaves
    // no trace in the document. The global trigger is left out of the map, which is why
    // find_trigger looks at it separately.
    if (!global_temp && !m_trigger_map.insert(trigger.get())) {
        mvr_msg_wmvr_duplicate_name(trigger->get_name())->post();
        return nullptr;
    }
    MVR_DATA_TRIGGER* result = trigger.get();
    mvr_xml_append(m_dom_signal_set, result->get_dom_node(false));
    result->set_signal_set(this);
    if (global_temp) {
        // Ownership passes to the plain pointer that the destructor deletes, whereas named
        // triggers stay in unique_ptrs in m_triggers.
        m_global_trigger = trigger.release();
        result->set_global_temp();
    } else {
        m_triggers.push_back(std::move(trigger));
    }
    return result;
}

// Takes ownership only when it returns true; after a refusal the trigger still belongs to the
// caller. Unlike create_trigger it does not call set_signal_set. add_element is false for a
// trigger whose element is already in place.
bool MVR_DATA_SIGNAL_SET::append(MVR_DATA_TRIGGER* trigger, bool add_element) {
    const char* name = trigger->get_name();
    if (!name || !*name || !m_trigger_map.insert(trigger)) return false;
    m_triggers.emplace_back(trigger);
    if (add_element) mvr_xml_append(m_dom_signal_set, trigger->get_dom_node(false));
    return true;
}

MVR_DATA_TRIGGER* MVR_DATA_SIGNAL_SET::get_trigger_at(int i) const {
    return i >= 0 && i < get_num_triggers() ? m_triggers[i].get() : nullptr;
}

// The global trigger is not in m_triggers and needs its own step, or its checksum would survive.
void MVR_DATA_SIGNAL_SET::forget_crc_values() {
    for (const auto& trigger : m_triggers)
        mvr_xml_remove_attribute(trigger->get_dom_node(false), u"CRC");
    if (m_global_trigger) mvr_xml_remove_attribute(m_global_trigger->get_dom_node(false), u"CRC");
}

// Named triggers take precedence if the global one has the same name.
MVR_DATA_TRIGGER* MVR_DATA_SIGNAL_SET::find_trigger(const char* name) const {
    if (MVR_DATA_TRIGGER* trigger = m_trigger_map.find(name)) return trigger;
    return m_global_trigger && !std::strcmp(m_global_trigger->get_name(), name) ? m_global_trigger : nullptr;
}

// The session's active trigger comes first. Next is the global one, provided the session has no
// GUI logging, and then the last of the named ones. Without named triggers the global one is
// returned, which may be null; without a session the choice starts at the named ones.
MVR_DATA_TRIGGER* MVR_DATA_SIGNAL_SET::get_last_trigger() const {
    const MVR_DATA_SESSION* session = m_instance ? m_instance->get_session() : nullptr;
    if (session) {
        if (MVR_DATA_TRIGGER* active = session->find_active_trigger(m_instance)) return active;
        if (!session->is_gui_logging_enabled() && m_global_trigger) return m_global_trigger;
    }
    return m_triggers.empty() ? m_global_trigger : m_triggers.back().get();
}

void MVR_DATA_SIGNAL_SET::delete_from_vector(MVR_DATA_TRIGGER* trigger) {
    const auto entry = std::find_if(m_triggers.begin(), m_triggers.end(),
                                    [&](auto& other) { return other.get() == trigger; });
    if (entry == m_triggers.end()) return;
    // Gives up ownership before erasing; otherwise erase would destroy a trigger that the caller
    // still uses. From here on somebody else has to delete it.
    entry->release();
    m_triggers.erase(entry);
}

bool MVR_DATA_SIGNAL_SET::insert_into_name_map(MVR_DATA_TRIGGER* trigger) {
    return m_trigger_map.insert(trigger);
}

// Together with insert_into_name_map this allows a renaming in the manner of set_name: take out,
// change the name, insert again. The vector and the document are not touched.
void MVR_DATA_SIGNAL_SET::delete_from_name_map(MVR_DATA_TRIGGER* trigger) {
    m_trigger_map.remove(trigger);
}
