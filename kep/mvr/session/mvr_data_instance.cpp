/*
 * Represents one instance of a session and keeps its fields and its DOM element in step. It is
 * built either around a new element, which still has to be put into the document, or from an
 * existing one, whose attributes and child elements are read. Ordinary signal sets are kept twice,
 * in a vector for their order and in a map for lookup by name; one global temporary set lives
 * apart from both. An instance leaves through remove, which unlinks it from document and session
 * and then hands it to retire, so that current holders can finish with it.
 */
#include "mvr_data_instance.h"

#include "mvr_data_log.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_msg.h"
#include "mvr_xml.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <functional>
#include <utility>
#include <zyl_gen.h>

namespace {

// Stand in for absent attributes when an instance is read, and are then written into its element
// by the setters.
constexpr char DEFAULT_ENTITY_NAME[] = "kep_wendrak";
constexpr char DEFAULT_SOURCE_FILENAME[] = "kep_wendrak.vhd";

// Keeps as many low bits of the number as T has.
template <class T> void read_number(const xercesc::DOMElement* element, const XMLCh* name, T* number) {
    // An absent attribute leaves the number alone, so defaults set beforehand survive. Text
    // without leading digits reads as 0.
    if (const auto text = mvr_xml_get_attribute(element, name))
        *number = static_cast<T>(std::strtoll(text->c_str(), nullptr, 10));
}

} // namespace

// The new element is not attached to the document here. As long as it has no parent, the
// destructor is responsible for it.
MVR_DATA_INSTANCE::MVR_DATA_INSTANCE(xercesc::DOMDocument* document, const char* name)
    : m_name(name)
    , m_dom_doc(document)
    , m_dom_instance(mvr_xml_create_element(document, u"instance")) {
    mvr_xml_set_attribute(m_dom_instance, u"name", name);
    m_dom_node_ip_info = mvr_xml_append_element(m_dom_instance, u"node_ip_info");
    m_position_data.set_dom_node(mvr_xml_append_element(m_dom_instance, u"position_info"));
}

// The session becomes the held parent right away, so a hold on the instance also counts for the
// session. The node info starts with an undefined version and is then overwritten by the
// attributes that exist.
MVR_DATA_INSTANCE::MVR_DATA_INSTANCE(xercesc::DOMDocument* document, xercesc::DOMElement* element,
                                     MVR_DATA_SESSION* session)
    : MVR_DATA_HELD(session)
    , m_session(session)
    , m_node_info{0, MVR_DATA_INSTANCE_INFO::WENDRAK_MFG_ID, MVR_DATA_INSTANCE_INFO::WENDRAK_NODE_ID,
                  MVR_DATA_INSTANCE_INFO::VERSION_NOT_DEFINED, MVR_DATA_INSTANCE_INFO::VERSION_NOT_DEFINED}
    , m_dom_doc(document)
    , m_dom_instance(element) {
    m_name = mvr_xml_get_attribute(element, u"name");
    // Reading ends here for an element without a name. The object still exists afterwards, but
    // without signal sets, node info or positions.
    if (!m_name) {
        mvr_msg_wmvr_missing_name("instance")->post();
        return;
    }
    // Going through the setters writes the value back, so an element without these attributes has
    // them after loading.
    set_entity_name(mvr_xml_get_attribute(element, u"entity_name").value_or(DEFAULT_ENTITY_NAME).c_str());
    set_source_filename(
        mvr_xml_get_attribute(element, u"source_file").value_or(DEFAULT_SOURCE_FILENAME).c_str());
    const std::string expanded = mvr_xml_get_attribute(element, u"is_expanded").value_or("");
    // Anything but "false" means expanded, which makes an absent attribute expanded too.
    set_expanded_status(gen_ascii_stricmp(expanded.c_str(), "false") != 0);
    const std::string auto_node = mvr_xml_get_attribute(element, u"is_auto_node").value_or("");
    // Accepts "yes", "true" or a number from 1 up, so "2" is true while "0", empty text and an
    // absent attribute are false. The field is set directly, which leaves the attribute in its
    // original spelling.
    m_auto_node = gen_ascii_stricmp(auto_node.c_str(), "yes") == 0 ||
                  gen_ascii_stricmp(auto_node.c_str(), "true") == 0 || gen_atoi(auto_node.c_str()) >= 1;
    read_node_info();
    read_signal_sets();
    m_position_data.read_all(m_dom_instance, u"position_info", false);
}

MVR_DATA_INSTANCE::~MVR_DATA_INSTANCE() {
    delete m_global_signal_set;
    for (MVR_DATA_SIGNAL_SET* set : m_signal_sets)
        delete set;
    // An element with a parent belongs to the document tree and is freed with it. One that was
    // detached by remove, or never attached, has no other owner.
    if (!m_dom_instance->getParentNode()) mvr_xml_release(m_dom_instance);
}

void MVR_DATA_INSTANCE::read_node_info() {
    m_dom_node_ip_info = mvr_xml_find_child_element_w(m_dom_instance, u"node_ip_info");
    // An empty element is added so that set_node_info has somewhere to write. The defaults from
    // the constructor stay in force.
    if (!m_dom_node_ip_info) {
        m_dom_node_ip_info = mvr_xml_append_element(m_dom_instance, u"node_ip_info");
        return;
    }
    read_number(m_dom_node_ip_info, u"mfg_id", &m_node_info.mfg_id);
    read_number(m_dom_node_ip_info, u"node_id", &m_node_info.node_id);
    read_number(m_dom_node_ip_info, u"version", &m_node_info.version);
    read_number(m_dom_node_ip_info, u"instance_id", &m_node_info.instance_id);
    // Depends on the version just read: 4 still turns the flag on, 5 turns it off.
    m_incremental_route = m_node_info.version <= 4;
}

// Creates the sets in document order, which becomes the order of m_signal_sets and so decides
// which one get_last_signal_set takes as the last.
void MVR_DATA_INSTANCE::read_signal_sets() {
    for (xercesc::DOMElement* element = mvr_xml_find_child_element_w(m_dom_instance, u"signal_set"); element;
         element = mvr_xml_find_next_sibling_element_w(element, u"signal_set")) {
        // The unique_ptr owns the set until it has found a place. A set refused by the name map is
        // destroyed at the end of the pass, so the first of two equal names wins.
        auto set = std::make_unique<MVR_DATA_SIGNAL_SET>(m_dom_doc, element, this);
        if (set->is_global_temp()) {
            // If several sets are marked as global, the last one read replaces those before it.
            delete m_global_signal_set;
            m_global_signal_set = set.release();
        } else if (m_signal_set_map.insert(set.get())) {
            m_signal_sets.push_back(set.release());
        } else {
            mvr_msg_wmvr_duplicate_name(set->get_name())->post();
        }
    }
}

// Takes the instance out of the document and the session. It must still be attached to a parent
// element, so it cannot be called twice.
void MVR_DATA_INSTANCE::remove() {
    MVR_XML_DOM_GUARD guard;
    const xercesc::DOMNode* parent = m_dom_instance->getParentNode();
    MSG_CHECK(parent != NULL, "MVR");
    // Without a parent the element is released by the destructor, whenever that runs.
    mvr_xml_detach(m_dom_instance);
    // The session has to drop its pointers before retire, which may delete the object on the spot.
    if (m_session) {
        m_session->clear_active(this);
        m_session->delete_from_name_map(this);
        m_session->delete_from_vector(this);
    }
    // Must stay the last use of the object, as it is deleted here if nobody holds it.
    retire(this);
}

// Changing the held parent also moves the holds already on this instance from the old session to
// the new one.
void MVR_DATA_INSTANCE::set_session(MVR_DATA_SESSION* session) {
    m_session = session;
    set_held_parent(session);
}

// Returns the name as it is; the optional string gets a copy usable as an identifier, in which
// "my-inst 1" becomes "my_inst_1". A name of digits keeps its leading digit.
const char* MVR_DATA_INSTANCE::get_name(std::string* identifier) const {
    if (identifier) {
        *identifier = m_name.value_or("");
        // Fixed ASCII ranges keep the result independent of the locale. A character of several
        // bytes gives one underscore for each byte.
        const auto is_plain = [](char c) {
            return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
        };
        std::replace_if(identifier->begin(), identifier->end(), std::not_fn(is_plain), '_');
    }
    return mvr_c_str(m_name);
}

// Refuses an empty name and one that another instance of the session has. On refusal nothing has
// changed yet.
bool MVR_DATA_INSTANCE::set_name(const char* name) {
    if (!m_name) MSG_INTERNAL_ERROR("m_name != NULL", "MVR");
    if (!name || !*name) return false;
    const std::string new_name = name; // may be our own text
    // The lookup also finds this instance itself, so setting the present name again has to be let
    // through.
    if (m_session && m_session->find_instance(name) && new_name != *m_name) return false;
    // Leaves the map under the old name and enters it again under the new one; changing m_name
    // first would take away the name it was entered with.
    if (m_session) m_session->delete_from_name_map(this);
    m_name = new_name;
    if (m_session) m_session->insert_into_name_map(this);
    mvr_xml_set_attribute(m_dom_instance, u"name", new_name.c_str());
    return true;
}

const char* MVR_DATA_INSTANCE::get_entity_name() const {
    return mvr_c_str(m_entity_name);
}

void MVR_DATA_INSTANCE::set_entity_name(const char* entity_name) {
    MSG_CHECK(entity_name != NULL, "MVR");
    m_entity_name = entity_name;
    mvr_xml_set_attribute(m_dom_instance, u"entity_name", m_entity_name->c_str());
}

const char* MVR_DATA_INSTANCE::get_source_filename() const {
    return mvr_c_str(m_source_filename);
}

void MVR_DATA_INSTANCE::set_source_filename(const char* source_filename) {
    MSG_CHECK(source_filename != NULL, "MVR");
    m_source_filename = source_filename;
    mvr_xml_set_attribute(m_dom_instance, u"source_file", m_source_filename->c_str());
}

bool MVR_DATA_INSTANCE::set_expanded_status(bool expanded) {
    m_expanded = expanded;
    // "false" is the one text that the constructor reads as not expanded, so the two have to
    // agree.
    mvr_xml_set_attribute(m_dom_instance, u"is_expanded", expanded ? "true" : "false");
    return true;
}

void MVR_DATA_INSTANCE::set_auto_node(bool auto_node) {
    m_auto_node = auto_node;
    mvr_xml_set_bool_attribute(m_dom_instance, "is_auto_node", auto_node);
}

void MVR_DATA_INSTANCE::set_node_info(const MVR_DATA_INSTANCE_INFO& info) {
    m_node_info = info;
    mvr_xml_set_int_attribute(m_dom_node_ip_info, u"mfg_id", static_cast<int>(info.mfg_id));
    mvr_xml_set_int_attribute(m_dom_node_ip_info, u"node_id", info.node_id);
    // An undefined version is not written, so the marker does not end up in the document as if it
    // were a real version. The inferred version is not written here either.
    if (!is_version_not_defined()) mvr_xml_set_int_attribute(m_dom_node_ip_info, u"version", info.version);
    mvr_xml_set_int_attribute(m_dom_node_ip_info, u"instance_id", info.instance_id);
}

bool MVR_DATA_INSTANCE::is_wendrak_node() const {
    return m_node_info.mfg_id == MVR_DATA_INSTANCE_INFO::WENDRAK_MFG_ID &&
           (m_node_info.node_id == MVR_DATA_INSTANCE_INFO::WENDRAK_NODE_ID || is_wendrak_hdl_node());
}

bool MVR_DATA_INSTANCE::is_wendrak_hdl_node() const {
    return m_node_info.mfg_id == MVR_DATA_INSTANCE_INFO::WENDRAK_MFG_ID &&
           m_node_info.node_id == MVR_DATA_INSTANCE_INFO::WENDRAK_HDL_NODE_ID;
}

bool MVR_DATA_INSTANCE::is_version_not_defined() const {
    return m_node_info.version == MVR_DATA_INSTANCE_INFO::VERSION_NOT_DEFINED;
}

// An undefined version counts as current, which is why update_to_current_version leaves it
// undefined.
bool MVR_DATA_INSTANCE::is_current_version() const {
    return m_node_info.version == MVR_DATA_INSTANCE_INFO::CURRENT_VERSION || is_version_not_defined();
}

bool MVR_DATA_INSTANCE::is_newer_version() const {
    // The marker for an undefined version is ruled out explicitly, so the answer does not depend
    // on its numeric value.
    return m_node_info.version > MVR_DATA_INSTANCE_INFO::CURRENT_VERSION && !is_version_not_defined();
}

bool MVR_DATA_INSTANCE::is_inferred_version_defined() const {
    return m_node_info.inferred_version != MVR_DATA_INSTANCE_INFO::VERSION_NOT_DEFINED;
}

int MVR_DATA_INSTANCE::get_current_version() {
    return MVR_DATA_INSTANCE_INFO::CURRENT_VERSION;
}

void MVR_DATA_INSTANCE::set_inferred_node_version(std::uint8_t version) {
    // An inferred version is meant for instances that state none, so the stated version has to be
    // undefined.
    MSG_CHECK(is_version_not_defined(), "MVR");
    m_node_info.inferred_version = version;
}

// The result tells only whether the version changed. The route flag and the CRC values are reset
// in either case.
bool MVR_DATA_INSTANCE::update_to_current_version() {
    const bool changed = !is_current_version();
    if (changed) {
        m_node_info.version = MVR_DATA_INSTANCE_INFO::CURRENT_VERSION;
        mvr_xml_set_int_attribute(m_dom_node_ip_info, u"version", m_node_info.version);
    }
    m_incremental_route = false;
    forget_crc_values();
    return changed;
}

void MVR_DATA_INSTANCE::forget_crc_values() {
    // Works on a copy of the pointers, so that the global set can join the loop without entering
    // m_signal_sets. It may be null, hence the test below.
    std::vector<MVR_DATA_SIGNAL_SET*> sets = m_signal_sets;
    sets.push_back(m_global_signal_set);
    for (MVR_DATA_SIGNAL_SET* set : sets)
        if (set) set->forget_crc_values();
}

bool MVR_DATA_INSTANCE::set_position_data(const char* key, int value, bool memory_only) {
    return m_position_data.set(key, value, memory_only);
}

bool MVR_DATA_INSTANCE::set_position_data(const char* key, const int* values, int count, bool memory_only) {
    return m_position_data.set(key, values, count, memory_only);
}

int MVR_DATA_INSTANCE::get_position_data(const char* key) const {
    return m_position_data.get(key);
}

int MVR_DATA_INSTANCE::get_position_data(const char* key, int* buffer, int room) const {
    return m_position_data.get_array(key, buffer, room);
}

int MVR_DATA_INSTANCE::get_position_data(const char* key, int* buffer) const {
    return m_position_data.get_array(key, buffer, INT_MAX);
}

// Creates a set, registers it and attaches its element. Without a name it gets an automatic one,
// renewed until it is free; a given name that is empty or taken yields null.
MVR_DATA_SIGNAL_SET* MVR_DATA_INSTANCE::create_signal_set(const char* name, bool global_temp) {
    auto set = name ? std::make_unique<MVR_DATA_SIGNAL_SET>(m_dom_doc, name)
                    : std::make_unique<MVR_DATA_SIGNAL_SET>(m_dom_doc);
    // Another program may have given a signal set its automatic name in the same second.
    while (!name && find_signal_set(set->get_name()))
        set = std::make_unique<MVR_DATA_SIGNAL_SET>(m_dom_doc);
    if (global_temp) {
        // The previous global set goes first, as there is one slot for it.
        remove_global_signal_set();
        // From here a raw pointer is stored while the unique_ptr still owns the set. No return may
        // come between this and the release at the end, or the pointer would dangle.
        m_global_signal_set = set.get();
    } else if (gen_is_empty_string(set->get_name()) || !m_signal_set_map.insert(set.get())) {
        mvr_msg_wmvr_duplicate_name(set->get_name())->post();
        return nullptr;
    } else {
        m_signal_sets.push_back(set.get());
    }
    // Attached only after the set was accepted, so a refused one never appears in the document.
    mvr_xml_append(m_dom_instance, set->get_dom_node());
    set->set_instance(this);
    if (global_temp) set->set_global_temp();
    return set.release();
}

// From the log upwards: a log takes its mnemonic tables along.
void MVR_DATA_INSTANCE::remove_global_signal_set() {
    if (!m_global_signal_set) return;
    if (MVR_DATA_TRIGGER* trigger = m_global_signal_set->get_global_trigger()) {
        if (MVR_DATA_LOG* log = trigger->get_global_log()) log->remove();
        trigger->remove();
    }
    m_global_signal_set->remove();
}

// Turns the global temporary set, and its global trigger if there is one, into ordinary members of
// the tree. Without a global set nothing happens.
void MVR_DATA_INSTANCE::keep_global_signal_set() {
    MVR_XML_DOM_GUARD guard;
    // Tries to append the object and gives it a fresh automatic name after each refusal, then
    // takes off the mark that made it temporary.
    const auto keep = [](auto* parent, auto* object, xercesc::DOMElement* element, const char* kind) {
        while (!parent->append(object, true))
            object->set_name(MVR_DATA_MANAGER::name_auto_gen(kind).c_str());
        mvr_xml_remove_attribute(element, u"global_temp");
    };
    // Empties the slot before the set moves to m_signal_sets. If it stayed in both places, the
    // destructor would delete it twice.
    MVR_DATA_SIGNAL_SET* set = std::exchange(m_global_signal_set, nullptr);
    if (!set) return;
    if (MVR_DATA_TRIGGER* trigger = set->get_global_trigger()) {
        set->set_global_trigger(nullptr);
        keep(set, trigger, trigger->get_dom_node(false), "trigger");
    }
    keep(this, set, set->get_dom_node(), "signal_set");
}

// Returns false for an empty or duplicate name and then leaves vector and document as they were.
// Pass false for add_element when the element is already in its place.
bool MVR_DATA_INSTANCE::append(MVR_DATA_SIGNAL_SET* set, bool add_element) {
    if (gen_is_empty_string(set->get_name()) || !m_signal_set_map.insert(set)) return false;
    m_signal_sets.push_back(set);
    if (add_element) mvr_xml_append(m_dom_instance, set->get_dom_node());
    return true;
}

int MVR_DATA_INSTANCE::get_num_signal_sets() const {
    return static_cast<int>(m_signal_sets.size());
}

MVR_DATA_SIGNAL_SET* MVR_DATA_INSTANCE::get_signal_set_at(int index) const {
    return index >= 0 && index < get_num_signal_sets() ? m_signal_sets[index] : nullptr;
}

// The global set is not in the map, so it needs its own comparison; on equal names the ordinary
// set wins.
MVR_DATA_SIGNAL_SET* MVR_DATA_INSTANCE::find_signal_set(const char* name) const {
    if (MVR_DATA_SIGNAL_SET* set = m_signal_set_map.find(name)) return set;
    const bool is_global = m_global_signal_set && gen_strcmp(m_global_signal_set->get_name(), name) == 0;
    return is_global ? m_global_signal_set : nullptr;
}

// Prefers the set that the session has as active. Next comes the global one, if GUI logging is
// off, then the newest ordinary set. With no ordinary sets the global one is returned, which may
// be null.
MVR_DATA_SIGNAL_SET* MVR_DATA_INSTANCE::get_last_signal_set() const {
    if (MVR_DATA_SIGNAL_SET* active = m_session ? m_session->find_active_signal_set(this) : nullptr)
        return active;
    const bool prefer_global = m_session && !m_session->is_gui_logging_enabled() && m_global_signal_set;
    return prefer_global || m_signal_sets.empty() ? m_global_signal_set : m_signal_sets.back();
}

// Removes the pointer without deleting the set, and ignores a set that is not there. The name map
// has to be updated separately.
void MVR_DATA_INSTANCE::delete_from_vector(MVR_DATA_SIGNAL_SET* set) {
    const auto at = std::find(m_signal_sets.begin(), m_signal_sets.end(), set);
    if (at != m_signal_sets.end()) m_signal_sets.erase(at);
}

bool MVR_DATA_INSTANCE::insert_into_name_map(MVR_DATA_SIGNAL_SET* set) {
    return m_signal_set_map.insert(set);
}

void MVR_DATA_INSTANCE::delete_from_name_map(MVR_DATA_SIGNAL_SET* set) {
    m_signal_set_map.remove(set);
}
