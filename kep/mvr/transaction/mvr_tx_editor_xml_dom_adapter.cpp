/*
 * Wraps elements of a Xerces document for the editors and copies them into generic nodes. Each
 * lookup ends in make_adapter, which stores the new adapter in the list of the first one, so
 * callers hold plain pointers and delete nothing. Searches by name share one walk over the whole
 * subtree, while access to children stays on one level. The functions at the end use only the
 * adapter interface to read attributes and subtrees, and the decorator escapes names for
 * expressions.
 */
#include "mvr_tx_editor_xml_dom_adapter.h"

#include "mvr_tx_generic_node.h"
#include "mvr_tx_node_factory.h"
#include "mvr_xml.h"

#include <zyl_msg.h>

namespace {

using xercesc::DOMElement;
using xercesc::DOMNode;

// The next element below root in document order.
DOMElement* next_element(DOMElement* root, DOMElement* element) {
    // Children come first, then the next sibling of the element or of its nearest ancestor that
    // has one. In a root with b, which holds c, and then d, the walk goes b, c, d: from c it
    // climbs to b and finds d.
    if (DOMElement* child = mvr_xml_first_child_element(element)) return child;
    // Stopping at root keeps the walk inside the subtree. A root without children ends it at once.
    for (DOMNode* node = element; node != root; node = node->getParentNode())
        if (DOMElement* sibling = mvr_xml_next_sibling_element(node)) return sibling;
    return nullptr;
}

// Visits the elements of that name below root until the visitor returns true.
template <class VISITOR> void visit_elements(DOMElement* root, const std::u16string& name, VISITOR visitor) {
    // Starts below root, so root itself is never visited. The next step begins at the current
    // element, so a visitor must not detach it.
    for (DOMElement* element = next_element(root, root); element; element = next_element(root, element))
        if (name == element->getTagName() && visitor(element)) return;
}

} // namespace

MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* MVR_TX_EDITOR_XML_DOM_ADAPTER::make_adapter(DOMElement* element) {
    if (!element) return nullptr;
    // Not make_unique: the constructor is private.
    std::unique_ptr<MVR_TX_EDITOR_XML_DOM_ADAPTER> adapter(
        new MVR_TX_EDITOR_XML_DOM_ADAPTER(m_document, element, m_first));
    // The list holds pointers, so adapters handed out earlier stay where they are when it grows.
    // It only gets longer until the first adapter is destroyed.
    return m_first->m_owned.emplace_back(std::move(adapter)).get();
}

void MVR_TX_EDITOR_XML_DOM_ADAPTER::get_attribute(const char* name, std::string* attribute) {
    MSG_CHECK((name != NULL) && name[0] != 0 && (attribute != NULL), "MVR");
    *attribute = mvr_xml_get_attribute(m_element, name).value_or("");
}

void MVR_TX_EDITOR_XML_DOM_ADAPTER::set_attribute(const char* name, const char* value) {
    MSG_CHECK(name != NULL && name[0] != 0, "MVR");
    // An empty text is not null: it leaves the attribute in place with an empty value.
    if (value)
        mvr_xml_set_attribute(m_element, name, value);
    else
        mvr_xml_remove_attribute(m_element, mvr_xml_to_wide(name).c_str());
}

std::vector<std::string> MVR_TX_EDITOR_XML_DOM_ADAPTER::get_attribute_names() {
    // The names are copies, so a caller may change attributes while going through them.
    std::vector<std::string> names;
    const xercesc::DOMNamedNodeMap* attributes = m_element->getAttributes();
    for (XMLSize_t i = 0; i < attributes->getLength(); ++i)
        names.push_back(mvr_xml_to_narrow(attributes->item(i)->getNodeName()));
    return names;
}

MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* MVR_TX_EDITOR_XML_DOM_ADAPTER::get_next_sibling() {
    return make_adapter(mvr_xml_next_sibling_element(m_element));
}

MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* MVR_TX_EDITOR_XML_DOM_ADAPTER::find_element(const char* name,
                                                                                     unsigned int index) {
    MSG_CHECK(name != NULL && name[0] != 0, "MVR");
    DOMElement* found = nullptr;
    visit_elements(m_element, mvr_xml_to_wide(name), [&](DOMElement* element) {
        // Counts down over the matches: with index 2, two are passed over and the third is taken.
        // The wrap of an index of 0 does no harm, as the walk ends there.
        if (index-- > 0) return false;
        found = element;
        return true;
    });
    return make_adapter(found);
}

MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE*
MVR_TX_EDITOR_XML_DOM_ADAPTER::get_child_element(unsigned int index) {
    DOMElement* child = mvr_xml_first_child_element(m_element);
    // An index past the last child ends with null, and so does the result.
    for (; child && index > 0; --index)
        child = mvr_xml_next_sibling_element(child);
    return make_adapter(child);
}

unsigned int MVR_TX_EDITOR_XML_DOM_ADAPTER::count_elements(const char* name) {
    unsigned int count = 0;
    // A name counts what find_element can reach, and null counts what get_child_element can reach,
    // so the count is the limit for the index of that method.
    if (name) {
        visit_elements(m_element, mvr_xml_to_wide(name), [&](DOMElement*) {
            ++count;
            return false;
        });
    } else {
        for (DOMElement* child = mvr_xml_first_child_element(m_element); child;
             child = mvr_xml_next_sibling_element(child))
            ++count;
    }
    return count;
}

DOMNode* MVR_TX_EDITOR_XML_DOM_ADAPTER::remove_child(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* element) {
    MSG_CHECK(element != NULL, "MVR");
    // The DOM element is needed, which this takes from the class itself, so an adapter of another
    // class fails the check.
    auto* this_element = dynamic_cast<MVR_TX_EDITOR_XML_DOM_ADAPTER*>(element);
    MSG_CHECK(this_element != NULL, "MVR");
    const MVR_XML_DOM_GUARD guard;
    // The node is detached but not released, so the caller can still use it.
    return m_element->removeChild(this_element->m_element);
}

MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE*
MVR_TX_EDITOR_XML_DOM_ADAPTER::append_child_element(const char* name) {
    MSG_CHECK(name != NULL && name[0] != 0, "MVR");
    return make_adapter(mvr_xml_append_element(m_element, mvr_xml_to_wide(name).c_str()));
}

std::string MVR_TX_EDITOR_XML_DOM_ADAPTER::get_tag_name() {
    return mvr_xml_to_narrow(m_element->getTagName());
}

void MVR_TX_EDITOR_XML_DOM_ADAPTER::set_text(const char* value) {
    MSG_CHECK(value != NULL, "MVR");
    const MVR_XML_DOM_GUARD guard;
    // The text must be created by the document that owns the element, or it can't be inserted.
    set_leading_text(m_document->createTextNode(mvr_xml_to_wide(value).c_str()));
}

void MVR_TX_EDITOR_XML_DOM_ADAPTER::set_cdata_text(const char* value) {
    MSG_CHECK(value != NULL, "MVR");
    const MVR_XML_DOM_GUARD guard;
    set_leading_text(m_document->createCDATASection(mvr_xml_to_wide(value).c_str()));
}

// Replaces one leading text or CDATA node and keeps all other content: "old" before a child
// element becomes "new", and an element that begins with a child gets the text in front of it.
void MVR_TX_EDITOR_XML_DOM_ADAPTER::set_leading_text(DOMNode* text) {
    DOMNode* first = m_element->getFirstChild();
    // With no first child, the DOM appends the text.
    m_element->insertBefore(text, first);
    if (first &&
        (first->getNodeType() == DOMNode::TEXT_NODE || first->getNodeType() == DOMNode::CDATA_SECTION_NODE))
        m_element->removeChild(first)->release();
}

MVR_TX_GENERIC_NODE_INTERFACE* mvr_tx_read_generic_subtree(MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* factory,
                                                           MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* element) {
    MVR_TX_GENERIC_NODE_INTERFACE* node = factory->create_node();
    mvr_tx_read_attributes_from_element(node->get_attributes(), element);
    node->set_type_name(element->get_tag_name().c_str());
    // Calls itself for each child and appends the result, which keeps the document order. The
    // recursion goes as deep as the elements are nested.
    for (auto* child = element->get_child_element(0); child; child = child->get_next_sibling())
        node->append_child(mvr_tx_read_generic_subtree(factory, child));
    return node;
}

void mvr_tx_read_attributes_from_element(MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes,
                                         MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* element) {
    std::string value;
    for (const std::string& name : element->get_attribute_names()) {
        element->get_attribute(name.c_str(), &value);
        attributes->set_value(name.c_str(), value.c_str());
    }
}

const char* MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR_WITH_NODE_NAME_ESCAPE::get_value(const char* name) {
    const char* value = MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR::get_value(name);
    // A missing value stays null and can be told from an empty one, which gives an empty text.
    if (!value) return nullptr;
    m_escaped.clear();
    for (; *value; ++value) {
        // For example, a'b becomes a\'b, and a\b becomes a\\b.
        if (*value == '\\' || *value == '\'') m_escaped += '\\';
        m_escaped += *value;
    }
    return m_escaped.c_str();
}
