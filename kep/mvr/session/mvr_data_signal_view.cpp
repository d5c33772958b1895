/*
 * Wraps one view element of the signal set's DOM document and hands out its net and bus children
 * as light node objects. Nodes created here start outside the view and enter it only when they are
 * appended or inserted. Buses are looked up by name or alias, by walking the tree or, while the
 * view is declared constant, through a map. Clearing the view swaps its element for an empty one
 * and keeps the old one until the destructor.
 */
#include "mvr_data_signal_view.h"

#include "mvr_xml.h"
#include "mvr_xml_descendants.h"

#include <zyl_msg.h>

MVR_DATA_SIGNAL_VIEW::MVR_DATA_SIGNAL_VIEW(xercesc::DOMDocument* document, xercesc::DOMElement* view,
                                           MVR_DATA_SIGNAL_SET* signal_set)
    : m_signal_set(signal_set)
    , m_dom_document(document)
    , m_dom_view(view) {}

MVR_DATA_SIGNAL_VIEW::MVR_DATA_SIGNAL_VIEW(xercesc::DOMDocument* document, VIEW_TYPE type,
                                           MVR_DATA_SIGNAL_SET* signal_set)
    : MVR_DATA_SIGNAL_VIEW(document,
                           mvr_xml_create_element(document, type == DATA_VIEW ? u"data_view" : u"setup_view"),
                           signal_set) {}

MVR_DATA_SIGNAL_VIEW::~MVR_DATA_SIGNAL_VIEW() {
    // Released only here, so nodes handed out before remove_all_view_nodes() keep pointing to live
    // elements while the view exists.
    for (xercesc::DOMElement* view : m_dom_replaced)
        mvr_xml_release(view);
}

MVR_DATA_SIGNAL_VIEW_NODE MVR_DATA_SIGNAL_VIEW::get_first_node() {
    MSG_CHECK(m_dom_view != NULL, "MVR");
    return MVR_DATA_SIGNAL_VIEW_NODE::find(m_dom_view->getFirstChild(), &xercesc::DOMNode::getNextSibling,
                                           m_signal_set);
}

void MVR_DATA_SIGNAL_VIEW::insert_first_node(MVR_DATA_SIGNAL_VIEW_NODE& node) {
    MVR_DATA_SIGNAL_VIEW_NODE first = get_first_node();
    // Null means that the view has no net or bus yet, though it may hold text or other elements.
    if (first.is_null())
        append_node(node);
    else
        first.insert_before(node);
}

void MVR_DATA_SIGNAL_VIEW::append_node(MVR_DATA_SIGNAL_VIEW_NODE& node) {
    if (!node.is_null()) mvr_xml_append(m_dom_view, node.get_dom_node());
}

MVR_DATA_SIGNAL_VIEW_NODE MVR_DATA_SIGNAL_VIEW::find_bus_node(const char* text) {
    const std::u16string wanted = mvr_xml_to_wide(text);
    if (wanted.empty()) return {}; // what a bus without alias has
    // The map answers alone, without falling back on the tree: a bus added or renamed after
    // set_constant(true) is found only after the next call of it.
    if (m_buses) {
        const auto bus = m_buses->find(wanted);
        return bus == m_buses->end() ? MVR_DATA_SIGNAL_VIEW_NODE()
                                     : MVR_DATA_SIGNAL_VIEW_NODE(bus->second, m_signal_set);
    }
    for (xercesc::DOMElement* bus : mvr_xml_get_descendants(m_dom_view, u"bus"))
        if (bus->getAttribute(u"name") == wanted || bus->getAttribute(u"alias") == wanted)
            return {bus, m_signal_set};
    return {};
}

void MVR_DATA_SIGNAL_VIEW::set_constant(bool is_constant) {
    if (!is_constant) {
        m_buses.reset();
        return;
    }
    // Discards an earlier map, so calling this again rebuilds it from the current tree.
    m_buses.emplace();
    // A key already in the map stays with its first bus: if one bus is named x and a later one has
    // the alias x, x finds the former. Buses without an alias enter under the empty text, which
    // find_bus_node() turns away before it looks here.
    for (xercesc::DOMElement* bus : mvr_xml_get_descendants(m_dom_view, u"bus"))
        for (const XMLCh* attribute : {u"name", u"alias"})
            m_buses->emplace(bus->getAttribute(attribute), bus);
}

void MVR_DATA_SIGNAL_VIEW::remove_all_view_nodes() {
    MSG_CHECK(m_dom_view != NULL, "MVR");
    MVR_XML_DOM_GUARD guard;
    // Has to be read before the detach, which takes the parent away. A view without a parent gets
    // a replacement without one.
    xercesc::DOMNode* parent = m_dom_view->getParentNode();
    xercesc::DOMElement* view = mvr_xml_create_element(m_dom_document, m_dom_view->getTagName());
    mvr_xml_detach(m_dom_view);
    m_dom_replaced.push_back(m_dom_view);
    if (parent) mvr_xml_append(parent, view);
    m_dom_view = view;
}

MVR_DATA_SIGNAL_VIEW_NODE MVR_DATA_SIGNAL_VIEW::create_net_node(const char* name) {
    MSG_CHECK(name != NULL, "MVR");
    MVR_DATA_SIGNAL_VIEW_NODE node(MVR_DATA_SIGNAL_VIEW_NODE::NET, m_signal_set);
    node.set_name(name);
    return node;
}

MVR_DATA_SIGNAL_VIEW_NODE MVR_DATA_SIGNAL_VIEW::create_bus_node(const char* name) {
    MSG_CHECK(name != NULL, "MVR");
    MVR_DATA_SIGNAL_VIEW_NODE node(MVR_DATA_SIGNAL_VIEW_NODE::BUS, m_signal_set);
    node.set_name(name);
    return node;
}
