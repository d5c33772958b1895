/*
 * Moves the settings of a trigger input and a trigger output between their editable nodes, the
 * saved elements in the session document, and the signal set with its trigger. Loading starts from
 * the saved node, or from a new one that is filled from the signal set if that direction is in
 * use. The conditions of a used direction come from the trigger in both cases. Committing saves
 * the node first and passes on sources, targets and conditions only while the direction is
 * enabled. An input has one source, while an output may have several targets at once.
 */
#include "mvr_tx_editor_trigger_in_out.h"

#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_tx_editor_xml_dom_adapter.h"
#include "mvr_tx_node_factory.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_writer.h"
#include "mvr_tx_trigger_in.h"
#include "mvr_tx_trigger_out.h"
#include "mvr_xml.h"

#include <string>
#include <zyl_msg.h>

namespace {

using NODE = MVR_TX_GENERIC_NODE_INTERFACE;

// load_node searches for these names, and mvr_tx_rename_trigger_in_source edits the first element
// in place. With another name here, a saved session would load as if nothing had been saved.
constexpr const char* TRIGGER_IN_ELEMENT = "trigger_in_editor";
constexpr const char* TRIGGER_OUT_ELEMENT = "trigger_out_editor";

// Other instances are named by what they drive or listen with.
const std::string trigger_out_suffix = "|trigger_out";
const std::string trigger_in_suffix = "|trigger_in";

// The name without the suffix; empty when it ends otherwise.
std::string get_instance_name(const char* node, const std::string& suffix) {
    const std::string name = node ? node : "";
    // For example, "u1|trigger_out" gives "u1" with the suffix "|trigger_out". The bare suffix
    // gives an empty name too, so callers treat it like a name that ends otherwise.
    return name.ends_with(suffix) ? name.substr(0, name.size() - suffix.size()) : "";
}

// The saved node, or a new one with the defaults. True for a saved one.
bool load_node(MVR_TX_TRIGGER_IN_OUT_COMMON& target, const char* element_name,
               MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* presentation,
               MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory) {
    // Without a presentation nothing counts as saved, and the callers fall back to the signal set.
    auto* element = presentation ? presentation->find_element(element_name, 0) : nullptr;
    target.attach_node(element ? mvr_tx_read_generic_subtree(node_factory, element)
                               : node_factory->create_node());
    return element;
}

// The saved node belongs to the signal set; each of its triggers has conditions of its own. One that does not
// use them may have none.
void load_conditions(MVR_TX_TRIGGER_IN_OUT_COMMON& target, bool is_used, MVR_DATA_TRIGGER_CONDITION normal,
                     MVR_DATA_TRIGGER_CONDITION power_up) {
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER values(target.get_node()->get_attributes());
    const auto load = [&](const char* name, MVR_DATA_TRIGGER_CONDITION condition) {
        // An unused trigger that is disabled or set to don't care writes nothing, and the node
        // keeps what it has. A used one writes even these two values, since the shared saved node
        // may still hold the condition of another trigger.
        if (is_used || (condition != MVR_CTYPE_DISABLE && condition != MVR_CTYPE_DONT_CARE))
            values.set_condition_value(name, condition);
    };
    load("bit_condition", normal);
    load("power_up_bit_condition", power_up);
}

void commit_node(NODE* node, MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* presentation) {
    // This has to come first, because the next call writes the node as it stands then.
    mvr_tx_store_default_attributes(node);
    mvr_tx_write_child(presentation->get_dom_element(), node);
}

// Each kind has a bool attribute of its own, so the other kinds stay as they are.
void select(MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER& values, MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE type, bool on) {
    values.set_bool_value(mvr_tx_to_text(type), on);
}

// Writes false for the kinds that are not chosen, so that no earlier selection stays on beside the
// new one. It relies on the kinds being numbered from 0 up to MVR_TRIG_IO_TYPE_INVALID.
void select_only(MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER& values, MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE type) {
    for (int kind = 0; kind < MVR_TRIG_IO_TYPE_INVALID; ++kind)
        select(values, static_cast<MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE>(kind), kind == type);
}

} // namespace

// ---- Trigger in

MVR_TX_EDITOR_TRIGGER_IN::MVR_TX_EDITOR_TRIGGER_IN(MVR_DATA_TRIGGER* data_trigger,
                                                   MVR_TX_TRIGGER_IN* trigger_in,
                                                   MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation,
                                                   MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory)
    : m_data_trigger(data_trigger)
    , m_trigger_in(trigger_in)
    , m_xml_presentation(xml_presentation)
    , m_node_factory(node_factory) {
    // Loading needs the factory, whether a node was saved or not. A missing presentation is
    // accepted here and fails only in commit.
    MSG_CHECK(node_factory != NULL, "MVR");
}

// A saved node decides the source of a used input, but its conditions are overwritten from the
// trigger. If the input is unused, a saved node stays as it was read, while a new one still takes
// conditions other than disabled or don't care.
void MVR_TX_EDITOR_TRIGGER_IN::load() {
    const bool is_saved = load_node(*m_trigger_in, TRIGGER_IN_ELEMENT, m_xml_presentation, m_node_factory);
    const bool is_used = m_data_trigger && m_data_trigger->get_signal_set()->is_trigger_in_enabled();
    if (is_used && !is_saved) load_source();
    if (is_used || (m_data_trigger && !is_saved))
        load_conditions(*m_trigger_in, is_used, m_data_trigger->get_trigger_in(false),
                        m_data_trigger->get_trigger_in(true));
    // Comes last, when the attributes have been filled in.
    m_trigger_in->load_link();
}

// The first match wins, in the order of the tests below. If nothing matches, the input is enabled
// with the selection that the new node came with.
void MVR_TX_EDITOR_TRIGGER_IN::load_source() {
    const MVR_DATA_SIGNAL_SET& set = *m_data_trigger->get_signal_set();
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER values(m_trigger_in->get_node()->get_attributes());
    values.set_bool_value("is_enabled", true);
    const std::string instance_name = get_instance_name(set.get_trigger_in_node(), trigger_out_suffix);
    if (set.get_trigger_in_pin()) {
        select_only(values, MVR_TRIG_IO_TYPE_PIN);
        values.set_string_value("pin_name", set.get_trigger_in_pin());
    } else if (!instance_name.empty()) {
        // Tested before the plain node, because both are stored in the same field:
        // "u1|trigger_out" would otherwise be loaded as a node name.
        select_only(values, MVR_TRIG_IO_TYPE_INSTANCE);
        values.set_string_value("instance_name", instance_name.c_str());
    } else if (set.get_trigger_in_node()) {
        select_only(values, MVR_TRIG_IO_TYPE_NODE);
        values.set_string_value("node_name", set.get_trigger_in_node());
        values.set_bool_value("is_node_post_fitting",
                              set.get_trigger_in_tap_mode() == MVR_MTYPE_PROBEONLY_TAP);
    } else if (set.is_ruv_trigger_out_enabled()) {
        select_only(values, MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT);
    }
}

// Needs a data trigger, which load can do without. A disabled input is still saved in the
// presentation, but the source in the signal set and the conditions in the trigger keep their
// earlier values.
void MVR_TX_EDITOR_TRIGGER_IN::commit() {
    MSG_CHECK(this->m_xml_presentation != NULL, "MVR");
    commit_node(m_trigger_in->get_node(), m_xml_presentation);
    m_data_trigger->get_signal_set()->enable_trigger_in(m_trigger_in->is_enabled());
    if (!m_trigger_in->is_enabled()) return;
    commit_source();
    MVR_DATA_TRIGGER_CONDITION conditions[2];
    // The first is the normal condition and the second the one for power-up, matching false and
    // true in the calls below and in load.
    m_trigger_in->get_bit_conditions(&conditions[0], &conditions[1]);
    m_data_trigger->set_trigger_in(conditions[0], false);
    m_data_trigger->set_trigger_in(conditions[1], true);
}

void MVR_TX_EDITOR_TRIGGER_IN::commit_source() {
    MVR_DATA_SIGNAL_SET& set = *m_data_trigger->get_signal_set();
    const std::string instance_name = m_trigger_in->get_instance_name();
    const auto source = m_trigger_in->get_source_selected();
    switch (source) {
    case MVR_TRIG_IO_TYPE_PIN:
        set.set_trigger_in_pin(m_trigger_in->get_pin_name());
        break;
    case MVR_TRIG_IO_TYPE_NODE:
        // The reverse of load_source, which reads a probe-only tap as post-fitting.
        set.set_trigger_in_node(m_trigger_in->get_node_name(), m_trigger_in->is_node_post_fitting()
                                                                   ? MVR_MTYPE_PROBEONLY_TAP
                                                                   : MVR_MTYPE_CLASSIC_TAP);
        break;
    case MVR_TRIG_IO_TYPE_INSTANCE:
        // Without a chosen instance the node name becomes empty instead of a bare suffix.
        set.set_trigger_in_node(instance_name.empty() ? "" : (instance_name + trigger_out_suffix).c_str(),
                                MVR_MTYPE_CLASSIC_TAP);
        break;
    case MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT:
        set.set_trigger_in_pin("");
        break;
    // Other kinds leave the signal set as it is, including the flag set below.
    default:
        return;
    }
    // Runs for each source handled above, so that choosing a pin, node or instance also clears the
    // flag of an earlier choice.
    set.set_ruv_trigger_out_enabled(source == MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT);
}

// The saved element and the signal set are changed independently, as either may hold the old name
// alone. Renaming "a" to "b" turns a saved "a" into "b" and the node "a|trigger_out" into
// "b|trigger_out"; a null new name empties both.
void mvr_tx_rename_trigger_in_source(MVR_DATA_SIGNAL_SET* set, const char* old_name, const char* new_name) {
    xercesc::DOMElement* saved =
        mvr_xml_find_child_element(set->get_presentation_dom_node(), TRIGGER_IN_ELEMENT);
    if (saved && mvr_xml_get_attribute(saved, "instance_name") == old_name)
        mvr_xml_set_attribute(saved, "instance_name", new_name ? new_name : "");
    // A set that listens to something else keeps its node and its CRC values.
    if (get_instance_name(set->get_trigger_in_node(), trigger_out_suffix) != old_name) return;
    set->set_trigger_in_node(new_name ? (new_name + trigger_out_suffix).c_str() : "", MVR_MTYPE_CLASSIC_TAP);
    set->forget_crc_values();
}

// ---- Trigger out

MVR_TX_EDITOR_TRIGGER_OUT::MVR_TX_EDITOR_TRIGGER_OUT(
    MVR_DATA_TRIGGER* data_trigger, MVR_TX_TRIGGER_OUT* trigger_out,
    MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* xml_presentation,
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory)
    : m_data_trigger(data_trigger)
    , m_trigger_out(trigger_out)
    , m_xml_presentation(xml_presentation)
    , m_node_factory(node_factory) {
    MSG_CHECK(node_factory != NULL, "MVR");
}

// As for the input, a saved node decides the targets, and the trigger decides the conditions of a
// used output.
void MVR_TX_EDITOR_TRIGGER_OUT::load() {
    const bool is_saved = load_node(*m_trigger_out, TRIGGER_OUT_ELEMENT, m_xml_presentation, m_node_factory);
    const bool is_used = m_data_trigger && m_data_trigger->get_signal_set()->is_trigger_out_enabled();
    if (is_used && !is_saved) load_targets();
    if (is_used || (m_data_trigger && !is_saved))
        load_conditions(*m_trigger_out, is_used, m_data_trigger->get_trigger_out(false),
                        m_data_trigger->get_trigger_out(true));
    m_trigger_out->load_targets();
}

// Targets don't exclude each other, so each is tested by itself and only switched on, without
// select_only.
void MVR_TX_EDITOR_TRIGGER_OUT::load_targets() {
    const MVR_DATA_SIGNAL_SET& set = *m_data_trigger->get_signal_set();
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER values(m_trigger_out->get_node()->get_attributes());
    values.set_bool_value("is_enabled", true);
    if (set.get_trigger_out_pin()) {
        select(values, MVR_TRIG_IO_TYPE_PIN, true);
        values.set_string_value("pin_name", set.get_trigger_out_pin());
    }
    const std::string instance_name = get_instance_name(set.get_trigger_out_node(), trigger_in_suffix);
    // A node that doesn't end in "|trigger_in" gives an empty name and is not loaded as a target.
    if (!instance_name.empty()) {
        select(values, MVR_TRIG_IO_TYPE_INSTANCE, true);
        // The attribute takes the joined form of a list, here with a single entry.
        values.set_string_value("instance_name", MVR_TX_TRIGGER_OUT::join({instance_name}).c_str());
    }
    if (set.is_ruv_trigger_in_enabled()) select(values, MVR_TRIG_IO_TYPE_RUV_TRIGGER_IN, true);
    if (set.is_ruv_event_enabled()) {
        select(values, MVR_TRIG_IO_TYPE_RUV_EVENT, true);
        values.set_int_value("ruv_event_index", set.get_ruv_event_index());
    }
}

// Needs a data trigger. A disabled output is saved too, but its targets and conditions are not
// passed on.
void MVR_TX_EDITOR_TRIGGER_OUT::commit() {
    MSG_CHECK(this->m_xml_presentation != NULL, "MVR");
    commit_node(m_trigger_out->get_node(), m_xml_presentation);
    m_data_trigger->get_signal_set()->enable_trigger_out(m_trigger_out->is_enabled());
    if (!m_trigger_out->is_enabled()) return;
    commit_targets();
    MVR_DATA_TRIGGER_CONDITION conditions[2];
    m_trigger_out->get_bit_conditions(&conditions[0], &conditions[1]);
    m_data_trigger->set_trigger_out(conditions[0], false);
    m_data_trigger->set_trigger_out(conditions[1], true);
}

// Targets that are not selected are written as well, as an empty pin or false, so that an earlier
// choice doesn't stay active.
void MVR_TX_EDITOR_TRIGGER_OUT::commit_targets() {
    MVR_DATA_SIGNAL_SET& set = *m_data_trigger->get_signal_set();
    const bool is_event = m_trigger_out->is_source_selected(MVR_TRIG_IO_TYPE_RUV_EVENT);
    set.set_trigger_out_node(m_trigger_out->get_target_node().c_str());
    set.set_trigger_out_pin(
        m_trigger_out->is_source_selected(MVR_TRIG_IO_TYPE_PIN) ? m_trigger_out->get_pin_name() : "");
    set.set_ruv_trigger_in_enabled(m_trigger_out->is_source_selected(MVR_TRIG_IO_TYPE_RUV_TRIGGER_IN));
    set.set_ruv_event_enabled(is_event);
    // The index keeps its earlier value while the event is off.
    if (is_event) set.set_ruv_event_index(m_trigger_out->get_ruv_event_index());
}
