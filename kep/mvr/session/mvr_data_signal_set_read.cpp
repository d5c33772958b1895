/*
 * Builds a signal set from its DOM element and completes the DOM where something is absent, so the
 * setters later find their elements. The simple settings come first, then the views, then the
 * wires, then the triggers, and the connection text last. The views must exist before the wires
 * are read, because new views are filled from them, and the triggers need the finished setup view.
 * Wires come either from the three input vectors or, when none of these exists, from the old
 * layout, which is converted on the way.
 */
#include "mvr_data_instance.h"
#include "mvr_data_manager.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_enum_text.h"
#include "mvr_msg.h"
#include "mvr_xml.h"

#include <zyl_gen.h>

namespace {

// Ignores ASCII case, and a missing attribute matches no word.
bool is_word(const std::optional<std::string>& text, const char* word) {
    return text && gen_ascii_stricmp(text->c_str(), word) == 0;
}

} // namespace

MVR_DATA_SIGNAL_SET::MVR_DATA_SIGNAL_SET(xercesc::DOMDocument* document, xercesc::DOMElement* element,
                                         MVR_DATA_INSTANCE* instance)
    : MVR_DATA_HELD(instance)
    , m_instance(instance)
    , m_dom_document(document)
    , m_dom_signal_set(element) {
    MVR_XML_DOM_GUARD guard;
    if (const auto name = mvr_xml_get_attribute(element, u"name")) {
        m_name = *name;
    } else {
        m_name = MVR_DATA_MANAGER::name_auto_gen("signal_set");
        // The generated name goes into the DOM as well, so the set keeps it when it is saved and
        // loaded again.
        mvr_xml_set_attribute(element, u"name", m_name.c_str());
    }
    // Expanded is the default: only a text of "false" turns it off.
    set_expanded_status(!is_word(mvr_xml_get_attribute(element, u"is_expanded"), "false"));
    read_clock();
    read_config();
    read_top_entity();

    m_dom_presentation = mvr_xml_find_child_element_w(element, u"presentation");
    if (!m_dom_presentation) m_dom_presentation = mvr_xml_append_element(element, u"presentation");
    // Each pointer is null if the file had the view. That tells read_signals which views it has to
    // fill.
    MVR_DATA_SIGNAL_VIEW* new_data_view = read_view(m_data_view, MVR_DATA_SIGNAL_VIEW::DATA_VIEW);
    MVR_DATA_SIGNAL_VIEW* new_setup_view = read_view(m_setup_view, MVR_DATA_SIGNAL_VIEW::SETUP_VIEW);

    if (xercesc::DOMElement* signal_vec = mvr_xml_find_child_element_w(element, u"signal_vec")) {
        read_signals(signal_vec, new_data_view, new_setup_view);
        read_triggers();
    } else {
        // A set without a signal vector gets an empty one with its input vectors, so wires can be
        // appended later. Its triggers are not read.
        create_input_vectors(mvr_xml_append_element(element, u"signal_vec"));
        mvr_msg_wmvr_empty_signal_set()->post();
    }
    // Builds the connection text from all data wires in one go, whatever append did while they
    // were read.
    create_signal_connections();
}

void MVR_DATA_SIGNAL_SET::read_clock() {
    m_dom_clock = mvr_xml_find_child_element_w(m_dom_signal_set, u"clock");
    if (!m_dom_clock) m_dom_clock = mvr_xml_append_element(m_dom_signal_set, u"clock");
    if (const auto name = mvr_xml_get_attribute(m_dom_clock, u"name"))
        m_clock_name = *name;
    else
        create_default_external_clock();
    // A missing attribute does not equal "negedge" and so gives POSEDGE.
    m_clock_polarity = mvr_xml_get_attribute(m_dom_clock, u"polarity") == "negedge" ? NEGEDGE : POSEDGE;
    m_clock_tap_mode =
        mvr_text_to_enum<MVR_DATA_WIRE_TAP_MODE>(mvr_xml_get_attribute(m_dom_clock, u"tap_mode"));
}

void MVR_DATA_SIGNAL_SET::read_config() {
    m_dom_config = mvr_xml_find_child_element_w(m_dom_signal_set, u"config");
    if (!m_dom_config) {
        m_dom_config = mvr_xml_append_element(m_dom_signal_set, u"config");
        // A new element gets the depth and RAM type that the members start with. The other
        // settings keep their initial values and get no attribute until they are set.
        set_sample_depth(m_sample_depth);
        set_orbesk_ram_type(m_ram_type);
        return;
    }
    const int depth = mvr_xml_get_int_attribute(m_dom_config, u"sample_depth", m_sample_depth);
    // The attribute is rewritten only when the depth needs correcting: 1024 is taken as it is,
    // while 1000 becomes 512 in both the member and the DOM. Zero counts as valid, and a negative
    // depth becomes 0.
    if (get_valid_sample_depth(depth) == depth)
        m_sample_depth = depth;
    else
        set_sample_depth(depth);
    read_trigger_in_out();

    // A count that is absent leaves the member and the DOM untouched. One that is present goes
    // through set_node_count, so a number out of range is corrected in the DOM too.
    const auto read_count = [this](const XMLCh* attribute, int& count) {
        if (mvr_xml_get_attribute(m_dom_config, attribute))
            set_node_count(count, attribute, mvr_xml_get_int_attribute(m_dom_config, attribute));
    };
    read_count(u"reserved_data_nodes", m_reserved_data_nodes);
    read_count(u"reserved_trigger_nodes", m_reserved_trigger_nodes);
    read_count(u"reserved_storage_qualifier_nodes", m_reserved_storage_qualifier_nodes);
    m_ram_type = mvr_text_to_enum<MVR_ORBESK_RAM_TYPE>(mvr_xml_get_attribute(m_dom_config, u"ram_type"));
}

void MVR_DATA_SIGNAL_SET::read_trigger_in_out() {
    const auto read = [this](const XMLCh* attribute) {
        return mvr_xml_get_attribute(m_dom_config, attribute);
    };
    m_is_trigger_in_enabled = read(u"trigger_in_enable") == "yes";
    m_trigger_in_pin = read(u"trigger_in_pin").value_or("");
    // One source at a time: a pin wins over a node, and both over the processor.
    if (m_trigger_in_pin.empty()) m_trigger_in_node = read(u"trigger_in_node").value_or("");
    m_trigger_in_tap_mode = mvr_text_to_enum<MVR_DATA_WIRE_TAP_MODE>(read(u"trigger_in_tap_mode"));
    m_is_ruv_trigger_out = m_trigger_in_pin.empty() && m_trigger_in_node.empty() &&
                           is_word(read(u"is_ruv_trigger_out_selected"), "true");

    m_is_trigger_out_enabled = read(u"trigger_out_enable") == "yes";
    m_trigger_out_pin = read(u"trigger_out_pin").value_or("");
    m_trigger_out_node = read(u"trigger_out_node").value_or("");
    m_is_ruv_trigger_in = is_word(read(u"is_ruv_trigger_in_selected"), "true");
    m_is_ruv_event = is_word(read(u"is_ruv_event_selected"), "true");
    m_ruv_event_index = mvr_xml_get_int_attribute(m_dom_config, u"ruv_event_index");
}

void MVR_DATA_SIGNAL_SET::read_top_entity() {
    m_dom_top_entity = mvr_xml_find_child_element_w(m_dom_signal_set, u"top_entity");
    // The new element has no name attribute, so the name below reads as empty.
    if (!m_dom_top_entity) m_dom_top_entity = mvr_xml_append_element(m_dom_signal_set, u"top_entity");
    m_top_entity_name = mvr_xml_get_attribute(m_dom_top_entity, u"name").value_or("");
}

// Returns the view when its element had to be made.
MVR_DATA_SIGNAL_VIEW* MVR_DATA_SIGNAL_SET::read_view(std::unique_ptr<MVR_DATA_SIGNAL_VIEW>& view,
                                                     MVR_DATA_SIGNAL_VIEW::VIEW_TYPE type) {
    const XMLCh* name = type == MVR_DATA_SIGNAL_VIEW::DATA_VIEW ? u"data_view" : u"setup_view";
    if (xercesc::DOMElement* element = mvr_xml_find_child_element_w(m_dom_presentation, name)) {
        // The view works on the element from the file, which already has its place in the DOM.
        view = std::make_unique<MVR_DATA_SIGNAL_VIEW>(m_dom_document, element, this);
        return nullptr;
    }
    view = std::make_unique<MVR_DATA_SIGNAL_VIEW>(m_dom_document, type, this);
    // A view built from a type brings its own element, which has to be hung under the presentation
    // here. The set owns the view; the returned pointer is only for filling it.
    mvr_xml_append(m_dom_presentation, view->get_dom_node());
    return view.get();
}

void MVR_DATA_SIGNAL_SET::read_signals(xercesc::DOMElement* signal_vec, MVR_DATA_SIGNAL_VIEW* new_data_view,
                                       MVR_DATA_SIGNAL_VIEW* new_setup_view) {
    // Decides the layout: one input vector is enough for the current one.
    if (find_input_vectors(signal_vec)) {
        read_current_signals();
    } else {
        // The groups are turned into view nodes only if at least one view is new and the
        // presentation has no unified view element. The conversion of the wires below happens in
        // either case.
        if ((new_data_view || new_setup_view) &&
            !mvr_xml_find_child_element_w(m_dom_presentation, u"unified_setup_data_view"))
            expand_old_style_dom_signals_without_presentation(signal_vec, new_data_view, new_setup_view);
        expand_old_style_dom_signals_without_separate_input_vec(signal_vec);
    }
    // A damaged file may lack a view in the current layout too; its signals would never be seen again.
    const auto fill_empty_view = [](MVR_DATA_SIGNAL_VIEW* view, const auto& wires) {
        // Leaves views from the file alone, and also new ones that the old layout has just filled,
        // which would otherwise show their wires twice.
        if (!view || !view->get_first_node().is_null()) return;
        for (const auto& wire : wires) {
            MVR_DATA_SIGNAL_VIEW_NODE node = view->create_net_node(wire->get_name());
            view->append_node(node);
        }
    };
    fill_empty_view(new_data_view, m_data_wires);
    // The setup view shows all wires of the set, the data view only those in the data list.
    fill_empty_view(new_setup_view, m_wires);
}

// False when there is none of the three: earlier versions had the wires directly in `signal_vec`.
bool MVR_DATA_SIGNAL_SET::find_input_vectors(xercesc::DOMElement* signal_vec) {
    const auto find = [&](const XMLCh* name) { return mvr_xml_find_child_element_w(signal_vec, name); };
    m_dom_trigger_input_vec = find(u"trigger_input_vec");
    m_dom_data_input_vec = find(u"data_input_vec");
    m_dom_storage_qualifier_input_vec = find(u"storage_qualifier_input_vec");
    if (!m_dom_trigger_input_vec && !m_dom_data_input_vec && !m_dom_storage_qualifier_input_vec) return false;

    // Creates a vector that is absent and puts it before the given node, or at the end if that
    // node is null.
    const auto complete = [&](xercesc::DOMElement*& vector, const XMLCh* name, xercesc::DOMNode* next) {
        if (vector) return;
        vector = mvr_xml_create_element(m_dom_document, name);
        signal_vec->insertBefore(vector, next);
    };
    complete(m_dom_trigger_input_vec, u"trigger_input_vec", signal_vec->getFirstChild());
    // Relies on the call above, after which the trigger vector is never null. If the file has only
    // a data vector, the trigger vector goes in front of the first child and the storage qualifier
    // vector to the end.
    complete(m_dom_data_input_vec, u"data_input_vec", m_dom_trigger_input_vec->getNextSibling());
    complete(m_dom_storage_qualifier_input_vec, u"storage_qualifier_input_vec", nullptr);
    return true;
}

void MVR_DATA_SIGNAL_SET::read_current_signals() {
    for (auto* element = mvr_xml_find_child_element_w(m_dom_trigger_input_vec, u"wire"); element;
         element = mvr_xml_find_next_sibling_element_w(element, u"wire")) {
        auto wire = std::make_unique<MVR_DATA_SIGNAL_WIRE>(m_dom_document, element, nullptr, nullptr, this);
        // A wire without a name cannot be looked up, so its object is dropped at once.
        if (!wire->get_name()) continue;
        // The element is already in its vector, hence false. The raw pointer that append files
        // away stays valid, as moving the unique_ptr does not move the wire.
        append(wire.get(), false);
        m_wires.push_back(std::move(wire));
    }
    read_further_wires(m_dom_data_input_vec, false);
    read_further_wires(m_dom_storage_qualifier_input_vec, true);
}

// A name that is known already is one more use of that wire.
void MVR_DATA_SIGNAL_SET::read_further_wires(const xercesc::DOMElement* vector, bool storage_qualifier) {
    for (auto* element = mvr_xml_find_child_element_w(vector, u"wire"); element;
         element = mvr_xml_find_next_sibling_element_w(element, u"wire")) {
        if (!mvr_xml_get_attribute(element, u"name")) continue;
        // The element goes into the data or the storage qualifier slot; the trigger slot stays
        // null, as the trigger vector has been read before.
        auto wire = std::make_unique<MVR_DATA_SIGNAL_WIRE>(m_dom_document, nullptr,
                                                           storage_qualifier ? nullptr : element,
                                                           storage_qualifier ? element : nullptr, this);
        if (MVR_DATA_SIGNAL_WIRE* known = m_wire_map.find_name(wire->get_name())) {
            // A wire "a" in both the trigger and the data vector ends as one object. Its second
            // use is merged in, append adds it to the lists it is not yet in, and the temporary
            // object goes away at the end of this pass.
            known->consolidate(*wire, false);
            append(known, false);
        } else {
            append(wire.get(), false);
            m_wires.push_back(std::move(wire));
        }
    }
}

void MVR_DATA_SIGNAL_SET::read_triggers() {
    m_setup_view->set_constant(true); // each term of their conditions may name a bus
    for (auto* element = mvr_xml_find_child_element_w(m_dom_signal_set, u"trigger"); element;
         element = mvr_xml_find_next_sibling_element_w(element, u"trigger")) {
        auto trigger = std::make_unique<MVR_DATA_TRIGGER>(m_dom_document, element, this);
        trigger->set_signal_set(this);
        if (trigger->is_global_temp()) {
            // This trigger is held by a raw pointer, so the former one has to be deleted here. If
            // the file has several, the last one stays.
            delete m_global_trigger;
            m_global_trigger = trigger.release();
        } else if (m_trigger_map.insert(trigger.get())) {
            m_triggers.push_back(std::move(trigger));
        } else {
            mvr_msg_wmvr_duplicate_name(trigger->get_name())->post();
        }
    }
    m_setup_view->set_constant(false);
}
