/*
 * Writes node trees into a Xerces DOM by walking the nodes and the existing child elements side by
 * side. write_node handles one pair of node and element: attributes, then text, then the children
 * through ELEMENTS, which hands out an old or a new element for each child and releases the
 * leftovers when it goes out of scope. A FORM decides how children are named and which are left
 * out, so one recursion serves plain trees and signal views.
 */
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
    // The loop above has set all names, so a count above names.size() means surplus attributes.
    // With names a and b on an element that had a and c, the count is 3; c goes, and at 2 the loop
    // stops. The map is live, hence the walk from the back.
    const xercesc::DOMNamedNodeMap* present = element->getAttributes();
    for (XMLSize_t i = present->getLength(); present->getLength() > names.size() && i-- > 0;) {
        const std::u16string name = present->item(i)->getNodeName();
        if (!names.contains(mvr_xml_to_narrow(name))) mvr_xml_remove_attribute(element, name.c_str());
    }
}

std::u16string get_type_name(NODE* node) {
    return mvr_xml_to_wide(node->get_type_name());
}

// The child elements of a parent, to be written over one after the other. Those that are left go in the end.
class ELEMENTS {
public:
    explicit ELEMENTS(DOMElement* parent)
        : m_parent(parent)
        , m_next(mvr_xml_first_child_element(parent)) {}
    ~ELEMENTS() {
        // The sibling is read before the release, while the element still stands in the tree.
        while (m_next)
            mvr_xml_release(std::exchange(m_next, mvr_xml_next_sibling_element(m_next)));
    }
    ELEMENTS(const ELEMENTS&) = delete;
    ELEMENTS& operator=(const ELEMENTS&) = delete;

    // Compares with the next old element only and does not search ahead. For old elements net, bus
    // and wanted names net, net, bus, the first net is reused, the second is inserted before bus,
    // and bus is reused.
    DOMElement* take(const std::u16string& name) {
        if (m_next && name == m_next->getTagName())
            return std::exchange(m_next, mvr_xml_next_sibling_element(m_next));
        DOMElement* element = mvr_xml_create_element(m_parent->getOwnerDocument(), name.c_str());
        m_parent->insertBefore(element, m_next);
        return element;
    }

private:
    DOMElement* m_parent;
    DOMElement* m_next;
};

struct FORM {
    std::function<std::u16string(NODE*)> get_element_name;
    std::function<NODE*(NODE*)> get_further_node; // behind the children
};

void write_node(DOMElement* element, NODE* node, const FORM& form) {
    write_attributes(element, node);
    if (const char* text = node->get_text(); *text)
        MVR_TX_EDITOR_XML_DOM_ADAPTER(element->getOwnerDocument(), element).set_text(text);
    ELEMENTS elements(element);
    for (NODE* child = node->get_first_child(); child; child = child->get_next_sibling())
        if (const std::u16string name = form.get_element_name(child); !name.empty())
            write_node(elements.take(name), child, form);
    // The further node and its children go by their type names and get no further nodes of their
    // own.
    if (NODE* further = form.get_further_node ? form.get_further_node(node) : nullptr)
        write_node(elements.take(get_type_name(further)), further, {get_type_name, {}});
}

void write_nodes(DOMElement* parent, NODE* first, const FORM& form) {
    const MVR_XML_DOM_GUARD guard;
    // Declared after the guard, so that its destructor still releases the leftovers under the
    // guard.
    ELEMENTS elements(parent);
    for (NODE* node = first; node; node = node->get_next_sibling())
        if (const std::u16string name = form.get_element_name(node); !name.empty())
            write_node(elements.take(name), node, form);
}

} // namespace

void mvr_tx_write_nodes(DOMElement* parent, NODE* first,
                        const std::function<std::u16string(NODE*)>& get_element_name) {
    write_nodes(parent, first, {get_element_name, {}});
}

void mvr_tx_write_child(DOMElement* parent, NODE* node) {
    const MVR_XML_DOM_GUARD guard;
    write_node(mvr_tx_get_single_child(parent, get_type_name(node).c_str()), node, {get_type_name, {}});
}

void mvr_tx_write_signal_view(MVR_DATA_SIGNAL_VIEW* view, NODE* front, bool (*is_shown)(NODE*),
                              const std::function<NODE*(NODE*)>& get_further_node) {
    // Asked at each level, so a hidden group takes its members with it.
    const auto get_element_name = [is_shown](NODE* node) -> std::u16string {
        if (!is_shown(node)) return {};
        return node->has_child() ? u"bus" : u"net";
    };
    write_nodes(view->get_dom_node(), front, {get_element_name, get_further_node});
}

DOMElement* mvr_tx_get_single_child(DOMElement* parent, const XMLCh* name) {
    DOMElement* child = mvr_xml_find_child_element_w(parent, name);
    if (!child) return mvr_xml_append_element(parent, name);
    // Searches from the kept child each time, as that one stays in place while the others go.
    while (DOMElement* further = mvr_xml_find_next_sibling_element_w(child, name))
        mvr_xml_release(further);
    return child;
}
