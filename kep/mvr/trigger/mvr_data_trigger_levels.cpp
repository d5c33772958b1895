/*
 * Keeps the levels of a trigger or of its storage qualifier in memory, side by side with their XML
 * elements. Each level has a normal and a power-up copy; whether it is basic or advanced holds for
 * both. Reading appends an empty level, ties it to its element, joins the condition text and hands
 * that to the parser together with the trigger and the level's position. Setters change the memory
 * first and then the element, if the level has one. The flag given to the constructor decides
 * which wires and which element names are used.
 */
#include "mvr_data_trigger_levels.h"

#include "mvr_data_signal_set.h"
#include "mvr_data_signal_wire.h"
#include "mvr_data_trigger.h"
#include "mvr_lang_parser.h"
#include "mvr_xml.h"

#include <kep_plv.h>

#include <algorithm>

using xercesc::DOMElement;
using xercesc::DOMNode;
using xercesc::DOMText;

namespace {

// Accepts null, which ends the joining loop at the last sibling. A CDATA section has another node
// type and does not count.
bool is_text(const DOMNode* node) {
    return node && node->getNodeType() == DOMNode::TEXT_NODE;
}

} // namespace

MVR_DATA_TRIGGER_LEVELS::MVR_DATA_TRIGGER_LEVELS(MVR_DATA_TRIGGER& trigger, bool is_storage_qualifier)
    : m_trigger(trigger)
    , m_is_storage_qualifier(is_storage_qualifier) {}

// Defined here, where the PLV types are complete; the header only declares them, and its unique
// pointers could not delete them there.
MVR_DATA_TRIGGER_LEVELS::~MVR_DATA_TRIGGER_LEVELS() = default;

MVR_DATA_SIGNAL_SET* MVR_DATA_TRIGGER_LEVELS::get_signals() const {
    return m_trigger.get_signal_set();
}

// Without a signal set there are zero wires. The accessors below have no such check and need a
// signal set.
int MVR_DATA_TRIGGER_LEVELS::get_wire_width() const {
    const MVR_DATA_SIGNAL_SET* signals = get_signals();
    if (!signals) return 0;
    return m_is_storage_qualifier ? signals->get_storage_qualifier_wire_width()
                                  : signals->get_trigger_wire_width();
}

int MVR_DATA_TRIGGER_LEVELS::get_ela_wire_width() const {
    return m_is_storage_qualifier ? get_signals()->get_ela_storage_qualifier_wire_width()
                                  : get_signals()->get_ela_trigger_wire_width();
}

MVR_DATA_SIGNAL_WIRE* MVR_DATA_TRIGGER_LEVELS::get_wire_at(int i) const {
    return m_is_storage_qualifier ? get_signals()->get_storage_qualifier_wire_at(i)
                                  : get_signals()->get_trigger_wire_at(i);
}

const char* MVR_DATA_TRIGGER_LEVELS::get_wire_alias_at(int i) const {
    return m_is_storage_qualifier ? get_signals()->get_storage_qualifier_wire_alias_at(i)
                                  : get_signals()->get_trigger_wire_alias_at(i);
}

int MVR_DATA_TRIGGER_LEVELS::get_wire_index(const MVR_DATA_SIGNAL_WIRE& wire) const {
    return m_is_storage_qualifier ? wire.get_storage_qualifier_wire_index() : wire.get_trigger_wire_index();
}

// With `write_dom` false the level starts without elements, which `read_level` then fills in.
// Returns the index of the new level.
int MVR_DATA_TRIGGER_LEVELS::append(bool write_dom) {
    LEVEL& level = m_levels.emplace_back();
    if (!write_dom) return get_count() - 1;

    MVR_XML_DOM_GUARD guard;
    DOMElement* parent = m_element;
    for (COPY& copy : level.copies) {
        // The first pass still has the container as parent and makes the level element; the second
        // has that element as parent and makes `power_up` inside it.
        const XMLCh* name = parent != m_element      ? u"power_up"
                            : m_is_storage_qualifier ? u"storage_qualifier_level"
                                                     : u"level";
        copy.element = mvr_xml_append_element(parent, name);
        // An empty text node holds the place of the conditions as first child, where
        // `read_condition_text` looks for them.
        copy.condition_text = copy.element->getOwnerDocument()->createTextNode(u"");
        copy.element->appendChild(copy.condition_text);
        parent = copy.element;
    }
    return get_count() - 1;
}

// The limit is on the total: with 3 levels present and a limit of 10, at most 7 more are read.
void MVR_DATA_TRIGGER_LEVELS::read(int max_count) {
    const XMLCh* name = m_is_storage_qualifier ? u"storage_qualifier_level" : u"level";
    for (DOMElement* element = mvr_xml_find_child_element_w(m_element, name);
         element && get_count() < max_count; element = mvr_xml_find_next_sibling_element_w(element, name))
        read_level(element);
}

void MVR_DATA_TRIGGER_LEVELS::read_level(DOMElement* element) {
    // The level must be in the list before its text is parsed, since the parser is given its
    // index.
    int level = append(false);
    LEVEL& data = m_levels.back();
    data.copies[false].element = element;
    // Only the exact value "no" disables a level; a missing attribute leaves it enabled. Levels of
    // a storage qualifier are always read as enabled.
    data.copies[false].enabled = m_is_storage_qualifier || mvr_xml_get_attribute(element, u"enabled") != "no";
    // Anything but "advanced", also a missing type, makes the level basic.
    data.is_basic = mvr_xml_get_attribute(element, u"type") != "advanced";
    read_condition_text(level, false);
    read_power_up(level);
    if (DOMElement* tree = mvr_xml_find_child_element_w(element, u"op_node"))
        data.tree = std::make_unique<MVR_DATA_TRIGGER_ADV_TREE_OBJ>(tree);
}

void MVR_DATA_TRIGGER_LEVELS::read_power_up(int level) {
    COPY& copy = get_copy(level, true);
    DOMElement* element = get_copy(level, false).element;
    copy.element = mvr_xml_find_child_element_w(element, u"power_up");
    if (copy.element) {
        copy.enabled = m_is_storage_qualifier || mvr_xml_get_attribute(copy.element, u"enabled") != "no";
        read_condition_text(level, true);
    }
    if (m_is_storage_qualifier || copy.condition_text) return;

    // A trigger level always gets the place for its power-up conditions.
    MVR_XML_DOM_GUARD guard;
    if (!copy.element) copy.element = mvr_xml_append_element(element, u"power_up");
    copy.condition_text = element->getOwnerDocument()->createTextNode(u"");
    copy.element->insertBefore(copy.condition_text, copy.element->getFirstChild()); // where it is read
}

// Does nothing unless the first child is a text node, so `condition_text` stays null and
// `read_power_up` can tell that the place is still missing.
void MVR_DATA_TRIGGER_LEVELS::read_condition_text(int level, bool power_up) {
    COPY& copy = get_copy(level, power_up);
    DOMNode* first = copy.element->getFirstChild();
    if (!is_text(first)) return;
    copy.condition_text = static_cast<DOMText*>(first);
    // The conditions of thousands of wires come in several nodes.
    for (DOMNode* next = first->getNextSibling(); is_text(next); next = first->getNextSibling()) {
        copy.condition_text->appendData(next->getNodeValue());
        // The node is gone after this, which is why the loop asks `first` for its next sibling
        // again.
        mvr_xml_release(next);
    }
    mvr_lang_parse(mvr_xml_to_narrow(first->getNodeValue()), m_trigger,
                   {level, m_is_storage_qualifier, power_up});
}

// A level that does not exist counts as enabled, and in `is_basic` as basic.
bool MVR_DATA_TRIGGER_LEVELS::is_enabled(int level, bool power_up) const {
    return !contains(level) || m_levels[level].copies[power_up].enabled;
}

void MVR_DATA_TRIGGER_LEVELS::set_enabled(int level, bool on, bool power_up) {
    if (!contains(level)) return;
    COPY& copy = get_copy(level, power_up);
    copy.enabled = on;
    if (copy.element) mvr_xml_set_bool_attribute(copy.element, "enabled", on);
}

bool MVR_DATA_TRIGGER_LEVELS::is_basic(int level) const {
    return !contains(level) || m_levels[level].is_basic;
}

void MVR_DATA_TRIGGER_LEVELS::set_basic(int level, bool basic) {
    if (!contains(level)) return;
    m_levels[level].is_basic = basic;
    // The type is written to the normal element only, as the power-up copy has none of its own.
    if (DOMElement* element = get_copy(level, false).element)
        mvr_xml_set_attribute(element, u"type", basic ? "basic" : "advanced");
}

// Also true when there are no levels.
bool MVR_DATA_TRIGGER_LEVELS::are_all_advanced() const {
    return std::none_of(m_levels.begin(), m_levels.end(), [](const LEVEL& level) { return level.is_basic; });
}

// A missing level, element or attribute gives an empty string, so the caller cannot tell these
// cases apart.
std::string MVR_DATA_TRIGGER_LEVELS::get_attribute(int level, const XMLCh* name) const {
    const DOMElement* element = contains(level) ? m_levels[level].copies[false].element : nullptr;
    return element ? mvr_xml_get_attribute(element, name).value_or("") : "";
}

void MVR_DATA_TRIGGER_LEVELS::set_attribute(int level, const XMLCh* name, const char* value) {
    DOMElement* element = contains(level) ? get_copy(level, false).element : nullptr;
    if (element) mvr_xml_set_attribute(element, name, value);
}
