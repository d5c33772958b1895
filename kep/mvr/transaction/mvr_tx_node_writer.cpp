#include "mvr_tx_node_writer.h"

#include "mvr_data_signal_view.h"
#include "mvr_tx_editor_xml_dom_adapter.h"
#include "mvr_tx_generic_node.h"
#include "mvr_xml.h"

#include <utility>

namespace {

using xercesc::DOMElement;
using NODE = MVR_TX_GENERIC_NODE_INTERFACE;

// Gives the element the node's attributes and no others.
void write_attributes(DOMElement* element, NODE* node) {
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes = node->get_attributes();
    const std::set<std::string>& names = *attributes->get_names();
    for (const std::string& name : names) {
        const std::u16string wide_name = mvr_xml_to_wide(name);
        const char* value = attributes->get_value(name.c_str());
        const xercesc::DOMAttr* present = element->getAttributeNode(wide_name.c_str());
        if (!present || mvr_xml_to_wide(value) != present->getValue())
            mvr_xml_set_attribute(element, wide_name.c_str(), value);
    }
    const xercesc::DOMNamedNodeMap* present = element->getAttributes();
    for (XMLSize_t i = present->getLength(); present->getLength() > names.size() && i-- > 0;) {
        const std::u16string name = present->item(i)->getNodeName();
        if (!names.contains(mvr_xml_to_narrow(name))) mvr_xml_remove_attribute(element, name.c_str());
    }
}

void write_node(DOMElement* element, NODE* node,
                const std::function<std::u16string(NODE*)>& get_element_name) {
    write_attributes(element, node);
    if (const char* text = node->get_text(); *text)
        MVR_TX_EDITOR_XML_DOM_ADAPTER(element->getOwnerDocument(), element).set_text(text);
    mvr_tx_write_nodes(element, node->get_first_child(), get_element_name);
}

std::u16string get_type_name(NODE* node) {
    return mvr_xml_to_wide(node->get_type_name());
}

} // namespace

void mvr_tx_write_nodes(DOMElement* parent, NODE* first,
                        const std::function<std::u16string(NODE*)>& get_element_name) {
    const MVR_XML_DOM_GUARD guard;
    DOMElement* next = mvr_xml_first_child_element(parent); // not written yet
    for (NODE* node = first; node; node = node->get_next_sibling()) {
        const std::u16string name = get_element_name(node);
        if (name.empty()) continue;
        DOMElement* element = next;
        if (element && name == element->getTagName()) {
            next = mvr_xml_next_sibling_element(element);
        } else {
            element = mvr_xml_create_element(parent->getOwnerDocument(), name.c_str());
            parent->insertBefore(element, next);
        }
        write_node(element, node, get_element_name);
    }
    while (next)
        mvr_xml_release(std::exchange(next, mvr_xml_next_sibling_element(next)));
}

void mvr_tx_write_child(DOMElement* parent, NODE* node) {
    const MVR_XML_DOM_GUARD guard;
    write_node(mvr_tx_get_single_child(parent, get_type_name(node).c_str()), node, get_type_name);
}

void mvr_tx_write_signal_view(MVR_DATA_SIGNAL_VIEW* view, NODE* front, bool (*is_shown)(NODE*)) {
    mvr_tx_write_nodes(view->get_dom_node(), front, [is_shown](NODE* node) -> std::u16string {
        if (!is_shown(node)) return {};
        return node->has_child() ? u"bus" : u"net";
    });
}

DOMElement* mvr_tx_get_single_child(DOMElement* parent, const XMLCh* name) {
    DOMElement* child = mvr_xml_find_child_element_w(parent, name);
    if (!child) return mvr_xml_append_element(parent, name);
    while (DOMElement* further = mvr_xml_find_next_sibling_element_w(child, name))
        mvr_xml_release(further);
    return child;
}
