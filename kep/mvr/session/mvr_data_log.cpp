/*
 * Keeps the samples of a log together with its DOM element, whose data child carries the name and
 * other attributes. Names are unique among the logs of a trigger, and a log takes part in the
 * trigger's name map unless it is global or retired. hand_over moves the samples into a new log
 * under the old name and leaves this one empty under a fresh name. copy_data does the copying and
 * matches wires by name where the signal sets differ.
 */
#include "mvr_data_log.h"

#include "mvr_data_instance.h"
#include "mvr_data_log_samples.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_static_plugin_mnemonics.h"
#include "mvr_data_trigger.h"
#include "mvr_xml.h"

#include <map>
#include <string_view>
#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

namespace {

// The views point at the names held by the wires, so they must not outlive the signal set or a
// renaming. A null signal set gives an empty list, a wire without a name an empty view.
std::vector<std::string_view> get_data_wire_names(const MVR_DATA_SIGNAL_SET* signal_set) {
    std::vector<std::string_view> names;
    for (int i = 0; signal_set && i < signal_set->get_data_wire_width(); ++i) {
        const char* name = signal_set->get_data_wire_at(i)->get_name();
        names.emplace_back(name ? name : "");
    }
    return names;
}

// For each data wire of the target the one of the source that has its name, or -1.
std::vector<int> match_data_wires(const MVR_DATA_SIGNAL_SET* target, const MVR_DATA_SIGNAL_SET* source) {
    // With a source of a, b, c and a target of c, x, a the result is 2, -1, 0. emplace keeps the
    // first position when the source has a name twice.
    std::map<std::string_view, int> positions;
    int position = 0;
    for (const std::string_view name : get_data_wire_names(source))
        positions.emplace(name, position++);
    std::vector<int> wires;
    for (const std::string_view name : get_data_wire_names(target)) {
        const auto found = positions.find(name);
        wires.push_back(found == positions.end() ? -1 : found->second);
    }
    return wires;
}

} // namespace

MVR_DATA_LOG::MVR_DATA_LOG(xercesc::DOMDocument* document)
    : MVR_DATA_LOG(document, MVR_DATA_MANAGER::name_auto_gen("log").c_str()) {}

MVR_DATA_LOG::MVR_DATA_LOG(xercesc::DOMDocument* document, const char* name)
    : m_started_acquisition(1) // its samples are still to come, and then to be processed
    , m_dom_document(document) {
    MVR_XML_DOM_GUARD guard;
    m_dom_log = mvr_xml_create_element(document, u"log");
    // The name is an attribute of the data child, so the children have to exist before it is
    // written.
    create_elements();
    use_name(name);
    mvr_xml_set_attribute(m_dom_data, u"name", name);
}

MVR_DATA_LOG::~MVR_DATA_LOG() {
    // retire sets the mark before it deletes, and remove has detached the element by then. A log
    // that goes without being retired leaves its element to the document.
    if (!is_retired()) return;
    MVR_XML_DOM_GUARD guard;
    delete_static_tables();
    mvr_xml_release(m_dom_log);
}

void MVR_DATA_LOG::create_elements() {
    if (!m_dom_data) m_dom_data = mvr_xml_append_element(m_dom_log, u"data");
    if (!m_dom_extradata) m_dom_extradata = mvr_xml_append_element(m_dom_log, u"extradata");
}

// The width is taken once, at this moment; it does not follow later changes to the signal set.
void MVR_DATA_LOG::set_signal_set(MVR_DATA_SIGNAL_SET* signal_set) {
    m_signal_set = signal_set;
    m_data_width = signal_set ? signal_set->get_data_wire_width() : 0;
}

void MVR_DATA_LOG::set_trigger(MVR_DATA_TRIGGER* trigger) {
    m_trigger = trigger;
    set_held_parent(trigger);
}

// Goes through signal set and instance, and gives null as soon as one link of that way is absent.
MVR_DATA_SESSION* MVR_DATA_LOG::get_session() const {
    const MVR_DATA_INSTANCE* instance = m_signal_set ? m_signal_set->get_instance() : nullptr;
    return instance ? instance->get_session() : nullptr;
}

// m_name points into m_names, which keeps the last 16 texts. A pointer that a reader got earlier
// therefore stays valid through 15 further renamings.
void MVR_DATA_LOG::use_name(const std::string& name) {
    m_name = m_names.emplace_back(name).c_str();
    m_is_named_ahead = false;
    if (m_names.size() > 16) m_names.pop_front();
}

bool MVR_DATA_LOG::set_name(const char* name) {
    if (!name || !*name) return false;
    MVR_XML_DOM_GUARD guard;
    // A retired log is no longer among the trigger's logs, so its name can neither clash nor be
    // entered in the map.
    const bool is_found_by_name = m_trigger && !is_retired();
    const MVR_DATA_LOG* other = is_found_by_name ? m_trigger->find_log(name) : nullptr;
    if (other && other != this) return false;
    // The global log has its own slot in the trigger and not a place in the map.
    const bool is_in_name_map = is_found_by_name && !is_global_temp();
    if (is_in_name_map) m_trigger->delete_from_name_map(this);
    use_name(name);
    if (is_in_name_map) m_trigger->insert_into_name_map(this);
    mvr_xml_set_attribute(m_dom_data, u"name", m_name);
    return true;
}

bool MVR_DATA_LOG::set_name_of_next_samples(const char* name) {
    MVR_XML_DOM_GUARD guard;
    // use_name clears the flag on each renaming, so it can be set only after set_name has
    // returned.
    m_is_named_ahead = set_name(name);
    return m_is_named_ahead;
}

bool MVR_DATA_LOG::is_global_temp() const {
    MVR_XML_DOM_GUARD guard;
    const auto text = mvr_xml_get_attribute(m_dom_data, u"global_temp");
    return text && text->front() == '1';
}

void MVR_DATA_LOG::set_global_temp() {
    mvr_xml_set_attribute(m_dom_data, u"global_temp", "1");
}

void MVR_DATA_LOG::remove() {
    MVR_XML_DOM_GUARD guard;
    if (is_retired()) return; // by somebody else, while the caller held it
    const xercesc::DOMNode* parent = m_dom_log->getParentNode();
    MSG_CHECK(parent != NULL, "MVR");
    // Done while signal set and instance are still linked, since the session is found through
    // them.
    if (MVR_DATA_SESSION* session = get_session()) session->clear_active(this);
    if (m_trigger->get_global_log() == this) {
        m_trigger->set_global_log(nullptr);
    } else {
        m_trigger->delete_from_name_map(this);
        m_trigger->delete_from_vector(this);
    }
    delete_static_tables();
    mvr_xml_detach(m_dom_log);
    // May delete the log, so nothing of it can be used after this.
    retire(this);
}

// Compares names and their order, so two distinct signal sets with equal wire lists count as the
// same.
bool MVR_DATA_LOG::has_wires_of(const MVR_DATA_SIGNAL_SET* signal_set) const {
    return signal_set == m_signal_set || get_data_wire_names(signal_set) == get_data_wire_names(m_signal_set);
}

// Takes over the samples of the source, or the unprocessed text of its nested data element if it
// has no samples yet. With null or the log itself as source, only the mark at the end is set.
void MVR_DATA_LOG::copy_data(MVR_DATA_LOG* source) {
    MVR_XML_DOM_GUARD guard;
    if (source && source != this) {
        const xercesc::DOMElement* nested = mvr_xml_find_child_element_w(source->m_dom_data, u"data");
        if (source->m_has_samples) {
            CAPTURE capture{source->m_samples,      source->m_status,           source->m_has_status,
                            source->m_sample_depth, source->m_trigger_position, source->m_is_power_up,
                            source->m_segment_size};
            std::string ports = source->m_unconnected_ports;
            const bool has_same_wires = source->has_wires_of(m_signal_set);
            if (!has_same_wires) {
                // The wires differ, so the samples are rearranged to this log's order. The decoded
                // samples of the source no longer fit and are not passed on.
                const std::vector<int> wires = match_data_wires(m_signal_set, source->m_signal_set);
                capture.samples =
                    std::make_shared<MVR_XML_PACKED_TEXT>(source->get_decoded_samples().arrange(wires));
                ports.clear();
                // Builds one digit per wire of this log. A wire without a partner has index -1,
                // which the source reports as unconnected if it has a signal set: matches 2 and -1
                // with wire 2 connected give "10".
                for (const int wire : wires)
                    ports += source->get_connection_status(wire) ? '1' : '0';
            }
            store(capture, has_same_wires ? source->m_decoded_samples : nullptr);
            set_unconnected_ports(ports);
            copy_state_mode(*source);
        } else if (const TEXT text = read_text(nested); !text->empty()) {
            store({text, std::make_shared<MVR_XML_PACKED_TEXT>(), false, source->m_sample_depth,
                   source->m_trigger_position, source->m_is_power_up, source->m_segment_size},
                  nullptr);
            set_unconnected_ports(source->m_unconnected_ports);
        }
        copy_static_tables(*source);
    }
    // Level with the started count, so no acquisition of this log is left waiting to be processed.
    m_processed_acquisition = m_started_acquisition.load();
}

void MVR_DATA_LOG::use_new_name() {
    while (!set_name(MVR_DATA_MANAGER::name_auto_gen("log").c_str())) {
    }
}

MVR_DATA_LOG* MVR_DATA_LOG::hand_over() {
    MVR_XML_DOM_GUARD guard;
    // A copy of the text, because the next line gives the log another name.
    std::string name = m_name.load();
    // Frees the old name first; otherwise the lookup below would find this very log under it.
    use_new_name();
    while (m_trigger->find_log(name.c_str())) // a kept log that was renamed meanwhile
        name = MVR_DATA_MANAGER::name_auto_gen("log");
    MVR_DATA_LOG* kept = m_trigger->create_log(name.c_str(), false);
    kept->copy_data(this);
    // One empty text serves as both samples and status. It is stored after the copy, which still
    // needs the old contents.
    const TEXT nothing = std::make_shared<MVR_XML_PACKED_TEXT>();
    store({nothing, nothing, false, 0, -1, false, 0}, nullptr);
    m_has_samples = false;
    return kept;
}

// Compares the texts and not the pointers, so separately stored but equal samples match.
bool MVR_DATA_LOG::has_samples_of(const MVR_DATA_LOG& other) const {
    MVR_XML_DOM_GUARD guard;
    return m_has_samples == other.m_has_samples && *m_samples == *other.m_samples;
}

// Without a signal set a wire counts as connected, outside its width as unconnected. Wires beyond
// the end of the ports text are connected: with "101" and a width of 6, wire 1 is unconnected and
// wire 5 connected.
bool MVR_DATA_LOG::get_connection_status(int wire) const {
    // Read once, at the first call; a later change of the setting has no effect on the running
    // program.
    static const bool is_always_connected = cfg_is_on("wdk_always_connected");
    MVR_XML_DOM_GUARD guard;
    if (!m_signal_set) return true;
    if (wire < 0 || wire >= m_signal_set->get_data_wire_width()) return false;
    return is_always_connected || static_cast<std::size_t>(wire) >= m_unconnected_ports.size() ||
           m_unconnected_ports[wire] != '0';
}

void MVR_DATA_LOG::set_unconnected_ports(const std::string& ports) {
    m_unconnected_ports = ports;
    // An empty text removes the attribute, which means the same as all wires being connected.
    if (ports.empty())
        mvr_xml_remove_attribute(m_dom_data, u"unconnected_ports");
    else
        mvr_xml_set_attribute(m_dom_data, u"unconnected_ports", ports.c_str());
}
