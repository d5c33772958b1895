// Builds a trigger from its element and brings the element up to the current layout.

#include "mvr_data_trigger.h"

#include "mvr_data_log.h"
#include "mvr_data_manager.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger_flow_control.h"
#include "mvr_data_trigger_levels.h"
#include "mvr_msg.h"
#include "mvr_xml.h"

#include <limits>
#include <strings.h>

using xercesc::DOMDocument;
using xercesc::DOMElement;
using xercesc::DOMNode;

namespace {

// Conditional storage uses the first level and start-stop the other two, so these indexes must
// exist whatever the file contains.
constexpr int STORAGE_QUALIFIER_LEVELS = 3;

// An absent attribute equals no word, so callers get false for it.
bool equals_ignoring_case(const std::optional<std::string>& text, const char* word) {
    return text && strcasecmp(text->c_str(), word) == 0;
}

// Without white space, as formatters put some around it.
std::u16string get_mask(const DOMElement* element) {
    // Looks at the first child alone: the regular mask's element also contains the power-up
    // element, whose text must not be mixed in.
    const DOMNode* first = element->getFirstChild();
    std::u16string mask = first && first->getNodeType() == DOMNode::TEXT_NODE ? first->getNodeValue() : u"";
    // Drops control characters such as tabs and line breaks along with spaces: "1 0" on two lines
    // and "10" give the same mask.
    std::erase_if(mask, [](char16_t c) { return c <= ' '; });
    return mask;
}

} // namespace

MVR_DATA_TRIGGER::MVR_DATA_TRIGGER(DOMDocument* document, DOMElement* element, MVR_DATA_SIGNAL_SET* signals)
    : MVR_DATA_HELD(signals)
    , m_document(document)
    , m_signals(signals)
    , m_levels(std::make_unique<MVR_DATA_TRIGGER_LEVELS>(*this, false))
    , m_storage_qualifier_levels(std::make_unique<MVR_DATA_TRIGGER_LEVELS>(*this, true)) {
    // Held for the whole construction, since reading also changes the document.
    MVR_XML_DOM_GUARD guard;
    // Comes before the reading steps, because they and find_or_create_child start from this
    // element.
    m_settings[false].element = element;
    m_settings[false].segment_size = 1;
    read_mode_attributes();
    read_settings(false);
    read_storage_qualifier_attributes();
    m_settings[true].element = find_or_create_child(u"power_up_trigger");
    read_settings(true);
    // Has to run before the masks are read, as they sit inside the storage-qualifier element that
    // is found or created here.
    read_levels();
    read_transitional_masks();
    read_logs();
}

// Adds a missing child at once, so the rest of the code can count on the element being there.
DOMElement* MVR_DATA_TRIGGER::find_or_create_child(const XMLCh* name) {
    DOMElement* trigger = m_settings[false].element;
    DOMElement* child = mvr_xml_find_child_element_w(trigger, name);
    return child ? child : mvr_xml_append_element(trigger, name);
}

void MVR_DATA_TRIGGER::read_mode_attributes() {
    DOMElement* element = m_settings[false].element;
    if (auto name = mvr_xml_get_attribute(element, u"name")) {
        m_name = *name;
    } else {
        m_name = MVR_DATA_MANAGER::name_auto_gen("trigger");
        // Written back so that the generated name is in the element as well and the next load
        // finds the same one.
        write(false, u"name", m_name.c_str());
    }
    // Expanded unless the attribute says "false", so a missing one means expanded.
    set_expanded_status(!equals_ignoring_case(mvr_xml_get_attribute(element, u"is_expanded"), "false"));
    if (mvr_xml_get_attribute(element, u"sample_depth")) {
        // Older files; the depth is the signal set's now.
        m_signals->set_sample_depth(mvr_xml_get_int_attribute(element, u"sample_depth"));
        // Removed once it is handed over; otherwise a later load would overwrite the signal set's
        // depth with this old value.
        mvr_xml_remove_attribute(element, u"sample_depth");
    }
    if (auto mode = mvr_xml_get_attribute(element, u"power_up_trigger_mode"))
        set_power_up_mode(mode == "true");
    if (auto mode = mvr_xml_get_attribute(element, u"attribute_mem_mode"))
        set_attribute_mem_mode(mode == "true");
}

// What is absent keeps the value of a new trigger.
void MVR_DATA_TRIGGER::read_settings(bool power_up) {
    SETTINGS& settings = m_settings[power_up];
    DOMElement* element = settings.element;
    // The present value is passed as the default, so a missing attribute changes nothing.
    settings.segment_size = mvr_xml_get_int_attribute(element, u"segment_size", settings.segment_size);
    if (auto type = mvr_xml_get_attribute(element, u"trigger_type"))
        MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(type->c_str(), &settings.type);
    if (auto position = mvr_xml_get_attribute(element, u"position"))
        MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(position->c_str(), &settings.position);
    // A continuous position is not kept but turned into the pre-trigger position.
    if (settings.position == MVR_PTYPE_CONTINUOUS) settings.position = MVR_PTYPE_PRE;

    // "disable" stands in older files; trigger in and out are switched off in the signal set now.
    if (auto condition = mvr_xml_get_attribute(element, u"trigger_in")) {
        MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(condition->c_str(), &settings.trigger_in);
        if (settings.trigger_in == MVR_CTYPE_DISABLE) {
            m_signals->enable_trigger_in(false);
            // Without the attribute, the next load does not switch trigger in off again after the
            // user has enabled it.
            mvr_xml_remove_attribute(element, u"trigger_in");
        }
    }
    if (auto condition = mvr_xml_get_attribute(element, u"trigger_out")) {
        MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(condition->c_str(), &settings.trigger_out);
        if (settings.trigger_out == MVR_CTYPE_DISABLE) {
            m_signals->enable_trigger_out(false);
            mvr_xml_remove_attribute(element, u"trigger_out");
        }
    }
    // Here the word is "yes", not "true" as in the mode attributes, and a missing attribute means
    // not disabled.
    settings.is_storage_qualifier_disabled =
        equals_ignoring_case(mvr_xml_get_attribute(element, u"storage_qualifier_disabled"), "yes");
}

// These attributes are read from the trigger's own element alone and have no power-up counterpart.
void MVR_DATA_TRIGGER::read_storage_qualifier_attributes() {
    const DOMElement* element = m_settings[false].element;
    set_storage_qualifier_type(convert_to_storage_qualifier_type(
        mvr_xml_get_attribute(element, u"storage_mode").value_or("").c_str()));
    // A missing attribute counts as "true", so gaps are recorded unless the file says otherwise.
    set_storage_qualifier_gap_record(mvr_xml_get_attribute(element, u"gap_record").value_or("true") ==
                                     "true");
    m_port_name = mvr_xml_get_attribute(element, u"storage_qualifier_port_name").value_or("");
    // The opposite default: an empty optional does not equal "true", so a missing attribute means
    // that the port is not a pin.
    set_port_is_pin(mvr_xml_get_attribute(element, u"storage_qualifier_port_is_pin") == "true");
    if (auto mode = mvr_xml_get_attribute(element, u"storage_qualifier_port_tap_mode"))
        MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(mode->c_str(), &m_port_tap_mode);
    else
        set_port_tap_mode(MVR_MTYPE_CLASSIC_TAP);
}

void MVR_DATA_TRIGGER::read_levels() {
    DOMElement* events = find_or_create_child(u"events");
    m_levels->set_dom_node(events);
    // Ordinary levels have no upper limit, in contrast to the storage qualifier's below.
    m_levels->read(std::numeric_limits<int>::max());
    m_flow_control_mode = mvr_xml_get_bool_attribute(events, "use_custom_flow_control");

    DOMElement* trigger = m_settings[false].element;
    DOMElement* old_events = mvr_xml_find_child_element_w(trigger, u"storage_qualifier");
    // Renamed only if the new element is absent, so that there are never two of them. This must
    // precede find_or_create_child, which would otherwise add an empty element and leave the old
    // levels unread.
    if (old_events && !mvr_xml_find_child_element_w(trigger, u"storage_qualifier_events"))
        m_document->renameNode(old_events, nullptr, u"storage_qualifier_events");
    m_storage_qualifier_levels->set_dom_node(find_or_create_child(u"storage_qualifier_events"));
    m_storage_qualifier_levels->read(STORAGE_QUALIFIER_LEVELS);
    // Fills up what the file lacks: with one level read, two more are appended.
    while (m_storage_qualifier_levels->get_count() < STORAGE_QUALIFIER_LEVELS)
        append_storage_qualifier_level(true);
}

void MVR_DATA_TRIGGER::read_transitional_masks() {
    DOMElement* parent = m_storage_qualifier_levels->get_dom_node();
    // The order matters: the regular element is the parent of the power-up one, so it must be
    // found or created first.
    for (bool power_up : {false, true}) {
        const XMLCh* name = power_up ? u"pwr_up_transitional" : u"transitional";
        SETTINGS& settings = m_settings[power_up];
        settings.transitional = mvr_xml_find_child_element_w(parent, name);
        if (!settings.transitional) settings.transitional = mvr_xml_append_element(parent, name);
        settings.transitional_mask = get_mask(settings.transitional);
        // Makes the second round search inside the element of the first.
        parent = settings.transitional;
    }
}

void MVR_DATA_TRIGGER::read_logs() {
    DOMElement* trigger = m_settings[false].element;
    for (DOMElement* child = mvr_xml_first_child_element(trigger); child;) {
        // Fetched before the child is handled, because wrapping a data element moves it out of
        // this list of siblings.
        DOMElement* next = mvr_xml_next_sibling_element(child);
        std::u16string name = child->getTagName();
        if (name == u"log") {
            read_log(child);
        } else if (name == u"data") {
            // Older files have no `log` around it.
            DOMElement* log = mvr_xml_create_element(m_document, u"log");
            // The new element takes the old one's place, which keeps the order of the logs, and
            // then takes the data element in.
            trigger->replaceChild(log, child);
            log->appendChild(child);
            read_log(log);
        }
        child = next;
    }
    // In sessions of older programs it may have the name of the capture that it replaced.
    if (m_global_log && m_log_name_map.find(m_global_log->get_name()))
        m_global_log->set_name((m_global_log->get_name() + std::string(" (2)")).c_str());
}

// Sorts a log into the same two stores that create_log fills, but its element is already in the
// document and is not appended.
void MVR_DATA_TRIGGER::read_log(DOMElement* element) {
    auto log = std::make_unique<MVR_DATA_LOG>(m_document, element, m_signals, this);
    if (log->is_global_temp()) {
        // If the file has several global logs, the last one wins.
        delete m_global_log;
        m_global_log = log.release();
    } else if (m_log_name_map.insert(log.get())) {
        // The map was asked first, with the unique_ptr still owning the log, so a duplicate is
        // destroyed on return and the first log of that name stays.
        m_logs.push_back(log.release());
    } else {
        mvr_msg_wmvr_duplicate_name(log->get_name())->post();
    }
}
