/*
 * Acts as a handle on one net or bus element: moving calls walk or edit the DOM tree, the others
 * read or write attributes. A node without an element stands for "none" and is what a walk returns
 * at its end. A bus keeps alias and type in its own attributes, while a net passes both on to the
 * wire of the same name in the signal set. Name, alias and mnemonics table are cached in the
 * handle, and its setters drop that cache.
 */
#include "mvr_data_signal_view_node.h"

#include "mvr_data_signal_set.h"
#include "mvr_enum_text.h"
#include "mvr_msg.h"
#include "mvr_xml.h"

#include <zyl_gen.h>
#include <zyl_msg.h>

using xercesc::DOMNode;

namespace {

// A processing instruction can have net as its node name too, so the type test is what makes the
// cast to DOMElement in find() valid.
bool has_tag(const DOMNode* node, const XMLCh* tag) {
    return node->getNodeType() == DOMNode::ELEMENT_NODE &&
           xercesc::XMLString::equals(node->getNodeName(), tag);
}

// At the end for a null `next`. False for a node that would come to lie within itself.
bool insert(DOMNode* node, DOMNode* parent, DOMNode* next) {
    if (node == parent) return false; // the one case that the library lets pass
    MVR_XML_DOM_GUARD guard;
    try {
        // A node that already has a place in the tree is taken out of it first, so this moves as
        // well as inserts. The library throws if the parent lies within the node or belongs to
        // another document.
        parent->insertBefore(node, next);
    } catch (const xercesc::DOMException&) {
        return false;
    }
    return true;
}

} // namespace

MVR_DATA_SIGNAL_VIEW_NODE::MVR_DATA_SIGNAL_VIEW_NODE(xercesc::DOMElement* element,
                                                     MVR_DATA_SIGNAL_SET* signal_set)
    : m_element(element)
    , m_signal_set(signal_set) {}

// Needs a signal set, because the element has to come from its document. The element has no parent
// and no name yet.
MVR_DATA_SIGNAL_VIEW_NODE::MVR_DATA_SIGNAL_VIEW_NODE(NODE_TYPE type, MVR_DATA_SIGNAL_SET* signal_set)
    : m_element(mvr_xml_create_element(signal_set->get_dom_doc(), type == BUS ? u"bus" : u"net"))
    , m_signal_set(signal_set) {}

// Tests the start node too, then follows `step` past text, comments and other elements. With the
// children text, mnemonics_plugin and net, a forward walk returns the net. A null start or a walk
// without a match gives a null node.
MVR_DATA_SIGNAL_VIEW_NODE MVR_DATA_SIGNAL_VIEW_NODE::find(DOMNode* start, STEP step,
                                                          MVR_DATA_SIGNAL_SET* signal_set) {
    DOMNode* node = start;
    while (node && !has_tag(node, u"net") && !has_tag(node, u"bus"))
        node = (node->*step)();
    return {static_cast<xercesc::DOMElement*>(node), signal_set};
}

bool MVR_DATA_SIGNAL_VIEW_NODE::is_bus() const {
    return m_element && has_tag(m_element, u"bus");
}

MVR_DATA_SIGNAL_VIEW_NODE MVR_DATA_SIGNAL_VIEW_NODE::get_first_child() const {
    if (!is_bus()) return {};
    return find(m_element->getFirstChild(), &DOMNode::getNextSibling, m_signal_set);
}

MVR_DATA_SIGNAL_VIEW_NODE MVR_DATA_SIGNAL_VIEW_NODE::get_last_child() const {
    if (!is_bus()) return {};
    return find(m_element->getLastChild(), &DOMNode::getPreviousSibling, m_signal_set);
}

MVR_DATA_SIGNAL_VIEW_NODE MVR_DATA_SIGNAL_VIEW_NODE::get_next_sibling() const {
    if (is_null()) return {};
    return find(m_element->getNextSibling(), &DOMNode::getNextSibling, m_signal_set);
}

MVR_DATA_SIGNAL_VIEW_NODE MVR_DATA_SIGNAL_VIEW_NODE::get_prev_sibling() const {
    if (is_null()) return {};
    return find(m_element->getPreviousSibling(), &DOMNode::getPreviousSibling, m_signal_set);
}

// The copy has no parent and empty caches. A shallow copy of a bus keeps the attributes but loses
// the nets and buses inside.
MVR_DATA_SIGNAL_VIEW_NODE MVR_DATA_SIGNAL_VIEW_NODE::clone(bool deep) const {
    if (is_null()) return {};
    MVR_XML_DOM_GUARD guard;
    return {static_cast<xercesc::DOMElement*>(m_element->cloneNode(deep)), m_signal_set};
}

// Puts `other` in front of this node, which must have a parent. A node put before itself is
// already in place and counts as success.
bool MVR_DATA_SIGNAL_VIEW_NODE::insert_before(MVR_DATA_SIGNAL_VIEW_NODE& other) {
    if (is_null() || other.is_null() || !m_element->getParentNode()) return false;
    return other.m_element == m_element || insert(other.m_element, m_element->getParentNode(), m_element);
}

bool MVR_DATA_SIGNAL_VIEW_NODE::append_after(MVR_DATA_SIGNAL_VIEW_NODE& other) {
    if (is_null() || other.is_null() || !m_element->getParentNode()) return false;
    // The next net or bus serves as the anchor, so `other` lands behind any text in between. For
    // the siblings a and b, a.append_after(b) finds b as the anchor and succeeds without moving
    // anything.
    MVR_DATA_SIGNAL_VIEW_NODE next = get_next_sibling();
    return next.is_null() ? insert(other.m_element, m_element->getParentNode(), nullptr)
                          : next.insert_before(other);
}

bool MVR_DATA_SIGNAL_VIEW_NODE::append_child(MVR_DATA_SIGNAL_VIEW_NODE& other) {
    return is_bus() && !other.is_null() && insert(other.m_element, m_element, nullptr);
}

bool MVR_DATA_SIGNAL_VIEW_NODE::remove() {
    if (is_null() || !m_element->getParentNode()) return false;
    // The element is only taken out of the tree, not released here. This handle then becomes null,
    // while other handles on the element can still use it.
    mvr_xml_detach(m_element);
    *this = {};
    return true;
}

// What is absent or empty is read again on every call.
const char* MVR_DATA_SIGNAL_VIEW_NODE::read(std::optional<std::string>& cache, const XMLCh* attribute) const {
    // The text lives in the cache inside this node, so a returned pointer is good only until the
    // node goes away or its setter resets the cache.
    if (!cache && m_element) cache = mvr_xml_get_attribute(m_element, attribute);
    return mvr_c_str(cache);
}

const char* MVR_DATA_SIGNAL_VIEW_NODE::get_name() {
    return read(m_name, u"name");
}

bool MVR_DATA_SIGNAL_VIEW_NODE::set_name(const char* name) {
    if (is_null()) return false;
    mvr_xml_set_attribute(m_element, u"name", name);
    // Makes the next get_name() read the element again. Another handle on the same element has its
    // own cache and is not told.
    m_name.reset();
    return true;
}

const char* MVR_DATA_SIGNAL_VIEW_NODE::get_alias() {
    if (is_bus()) return read(m_alias, u"alias");
    const MVR_DATA_SIGNAL_WIRE* wire = get_data_wire(false);
    return wire ? wire->get_alias() : nullptr;
}

// For a net the alias belongs to the wire, so every net with that name shows the change. Without
// such a wire nothing is written and the result is false.
bool MVR_DATA_SIGNAL_VIEW_NODE::set_alias(const char* alias) {
    if (is_bus()) {
        set_bus_attribute(u"alias", alias);
        m_alias.reset();
        return true;
    }
    MVR_DATA_SIGNAL_WIRE* wire = get_data_wire(false);
    if (wire) m_signal_set->rename_signal_alias(wire, alias);
    return wire;
}

MVR_DATA_SIGNAL_TYPE MVR_DATA_SIGNAL_VIEW_NODE::get_signal_type() {
    if (is_bus()) return mvr_text_to_enum<MVR_DATA_SIGNAL_TYPE>(mvr_xml_get_attribute(m_element, u"type"));
    const MVR_DATA_SIGNAL_WIRE* wire = get_data_wire(false);
    return wire ? wire->get_signal_type() : MVR_STYPE_UNKNOWN;
}

bool MVR_DATA_SIGNAL_VIEW_NODE::set_signal_type(MVR_DATA_SIGNAL_TYPE type) {
    if (is_bus()) return set_bus_attribute(u"type", mvr_enum_to_text(type));
    MVR_DATA_SIGNAL_WIRE* wire = get_data_wire(false);
    if (wire) wire->set_signal_type(type);
    return wire;
}

// Turns away nets and null nodes, so the bus setters that go through here need no check of their
// own.
bool MVR_DATA_SIGNAL_VIEW_NODE::set_bus_attribute(const XMLCh* attribute, const char* value) {
    if (!is_bus()) return false;
    mvr_xml_set_attribute(m_element, attribute, value);
    return true;
}

MVR_DATA_GROUP_DISPLAY_TYPE MVR_DATA_SIGNAL_VIEW_NODE::get_bus_display_type() {
    if (!is_bus()) return MVR_GTYPE_HEX;
    // A mnemonics table outranks the radix: a bus with both reports MVR_GTYPE_MNEMONICS, and a
    // radix set meanwhile shows only once the table is gone.
    if (get_mnemonics_table()) return MVR_GTYPE_MNEMONICS;
    return mvr_text_to_enum(mvr_xml_get_attribute(m_element, u"radix"), MVR_GTYPE_HEX);
}

bool MVR_DATA_SIGNAL_VIEW_NODE::set_bus_display_type(MVR_DATA_GROUP_DISPLAY_TYPE radix) {
    return set_bus_attribute(u"radix", mvr_enum_to_text(radix));
}

MVR_DATA_GROUP_LINKING_TYPE MVR_DATA_SIGNAL_VIEW_NODE::get_bus_linking_type() const {
    if (!is_bus()) return MVR_LINK_NONE;
    return mvr_text_to_enum<MVR_DATA_GROUP_LINKING_TYPE>(mvr_xml_get_attribute(m_element, u"link"));
}

bool MVR_DATA_SIGNAL_VIEW_NODE::set_bus_linking_type(MVR_DATA_GROUP_LINKING_TYPE flags) {
    std::string text;
    MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(flags, &text);
    return set_bus_attribute(u"link", text.c_str());
}

const char* MVR_DATA_SIGNAL_VIEW_NODE::get_mnemonics_table() {
    return is_bus() ? read(m_mnemonics_table, u"mnemonics") : nullptr;
}

bool MVR_DATA_SIGNAL_VIEW_NODE::set_mnemonics_table(const char* table) {
    const bool written = set_bus_attribute(u"mnemonics", table);
    m_mnemonics_table.reset();
    return written;
}

bool MVR_DATA_SIGNAL_VIEW_NODE::is_lsb_to_msb() const {
    const auto order = is_null() ? std::nullopt : mvr_xml_get_attribute(m_element, u"order");
    // A missing order means lsb_to_msb, and so does a null node. Any other text than lsb_to_msb
    // counts as the reverse.
    return !order || order == "lsb_to_msb";
}

bool MVR_DATA_SIGNAL_VIEW_NODE::set_lsb_to_msb(bool lsb_to_msb) {
    return set_bus_attribute(u"order", lsb_to_msb ? "lsb_to_msb" : "msb_to_lsb");
}

bool MVR_DATA_SIGNAL_VIEW_NODE::is_bus_expanded() const {
    // An absent attribute also differs from "collapse", so a bus without a state is expanded, as
    // are nets and null nodes.
    return !is_bus() || mvr_xml_get_attribute(m_element, u"state") != "collapse";
}

bool MVR_DATA_SIGNAL_VIEW_NODE::set_bus_display_state(bool expanded) {
    return set_bus_attribute(u"state", expanded ? "expand" : "collapse");
}

bool MVR_DATA_SIGNAL_VIEW_NODE::is_signal_inverted() const {
    const auto text = is_null() ? std::nullopt : mvr_xml_get_attribute(m_element, u"is_signal_inverted");
    return text && gen_ascii_stricmp(text->c_str(), "yes") == 0;
}

// Applies to nets as well as buses, hence the write without set_bus_attribute().
bool MVR_DATA_SIGNAL_VIEW_NODE::set_signal_inverted(bool inverted) {
    if (is_null()) return false;
    mvr_xml_set_attribute(m_element, u"is_signal_inverted", inverted ? "yes" : "no");
    return true;
}

// A node without a name is not looked up. `warn` only decides whether a message is posted, the
// result is the same.
MVR_DATA_SIGNAL_WIRE* MVR_DATA_SIGNAL_VIEW_NODE::get_data_wire(bool warn) {
    const char* name = get_name();
    MVR_DATA_SIGNAL_WIRE* wire = name ? m_signal_set->get_named_wire(name) : nullptr;
    if (!wire && warn) mvr_msg_wmvr_invalid_signal_ref(name ? name : "unspecified")->post();
    return wire;
}

std::unique_ptr<MVR_DATA_BUS_MNEMONICS_PLUGIN> MVR_DATA_SIGNAL_VIEW_NODE::get_mnemonics_plugin() {
    // Nets and null nodes report MVR_GTYPE_HEX and leave here, so m_element is a bus below.
    if (get_bus_display_type() != MVR_GTYPE_MNEMONICS_PLUG_IN) return nullptr;
    xercesc::DOMElement* plugin = mvr_xml_find_child_element_w(m_element, u"mnemonics_plugin");
    // The first call for such a bus changes the document by adding the child, which find() skips
    // when it walks the nets and buses.
    if (!plugin) plugin = mvr_xml_append_element(m_element, u"mnemonics_plugin");
    return std::make_unique<MVR_DATA_BUS_MNEMONICS_PLUGIN>(plugin);
}
