/*
 * Finds, reads and changes elements, attributes and section texts of a Xerces document, with
 * narrow strings converted on the way in and out. Functions that change the tree hold an
 * MVR_XML_DOM_GUARD, and several call each other while holding it, so the guard has to allow
 * nesting on one thread. Released elements are emptied and parked in their document by tag, and
 * creating an element takes a parked one before it makes a new one.
 */
#include "mvr_xml.h"

#include "mvr_data_global_enum.h"
#include "mvr_xml_packed_text.h"

#include <cstdarg>
#include <zyl_gen.h>
#include <zyl_msg.h>

using xercesc::DOMElement;
using xercesc::DOMNode;

namespace {

bool has_tag(const DOMNode* node, const XMLCh* name) {
    return node->getNodeType() == DOMNode::ELEMENT_NODE &&
           xercesc::XMLString::equals(node->getNodeName(), name);
}

// The first element from `node` on among its siblings; any tag for a null name.
DOMElement* find_from(DOMNode* node, const XMLCh* name) {
    for (; node; node = node->getNextSibling()) {
        if (name ? has_tag(node, name) : node->getNodeType() == DOMNode::ELEMENT_NODE)
            return static_cast<DOMElement*>(node);
    }
    return nullptr;
}

// A document keeps most of the memory of an element that it releases until it is closed itself. So elements
// wait for the next one of their tag, below one that the document has for each.
DOMElement* create_element(xercesc::DOMDocument* document, const XMLCh* name) {
    // The user data under the tag name is the parent of the parked elements, null until the first
    // release of that tag. An element taken from there is as empty as a new one, since
    // keep_for_reuse has stripped it.
    auto* released = static_cast<DOMNode*>(document->getUserData(name));
    DOMNode* element = released ? released->getLastChild() : nullptr;
    return element ? static_cast<DOMElement*>(released->removeChild(element)) : document->createElement(name);
}

void keep_for_reuse(DOMElement* element) {
    // This also drops a packed text, and it passes child elements to mvr_xml_release, so a whole
    // subtree ends up parked, each element under its own tag.
    MVR_XML_PACKED_TEXT::set(element, nullptr); // and no children
    const xercesc::DOMNamedNodeMap* attributes = element->getAttributes();
    // Each pass takes the last attribute out, so the count is read anew until it reaches 0.
    while (const XMLSize_t count = attributes->getLength())
        element->removeAttributeNode(static_cast<xercesc::DOMAttr*>(attributes->item(count - 1)))->release();
    xercesc::DOMDocument* document = element->getOwnerDocument();
    auto* released = static_cast<DOMNode*>(document->getUserData(element->getTagName()));
    if (!released) {
        // This parent is reachable only through the user data and is never put into the tree, so
        // searches and saving do not meet parked elements.
        released = document->createElement(u"released");
        document->setUserData(element->getTagName(), released, nullptr);
    }
    released->appendChild(element);
}

} // namespace

DOMElement* mvr_xml_find_child_element(const DOMNode* node, const char* element_name) {
    MSG_CHECK(element_name != NULL, "MVR");
    return mvr_xml_find_child_element_w(node, mvr_xml_to_wide(element_name).c_str());
}

// Looks at direct children only, and a null node simply gives null, so lookups can be chained
// without a test after each.
DOMElement* mvr_xml_find_child_element_w(const DOMNode* node, const XMLCh* element_name) {
    MSG_CHECK(element_name != NULL, "MVR");
    return node ? find_from(node->getFirstChild(), element_name) : nullptr;
}

DOMElement* mvr_xml_find_next_sibling_element(const DOMNode* node, const char* element_name) {
    MSG_CHECK(element_name != NULL, "MVR");
    return mvr_xml_find_next_sibling_element_w(node, mvr_xml_to_wide(element_name).c_str());
}

DOMElement* mvr_xml_find_next_sibling_element_w(const DOMNode* node, const XMLCh* element_name) {
    MSG_CHECK(element_name != NULL, "MVR");
    return node ? find_from(node->getNextSibling(), element_name) : nullptr;
}

DOMElement* mvr_xml_first_child_element(const DOMNode* node) {
    return node ? find_from(node->getFirstChild(), nullptr) : nullptr;
}

DOMElement* mvr_xml_next_sibling_element(const DOMNode* node) {
    return node ? find_from(node->getNextSibling(), nullptr) : nullptr;
}

std::optional<std::string> mvr_xml_get_attribute(const DOMElement* element, const char* name) {
    return mvr_xml_get_attribute(element, mvr_xml_to_wide(name).c_str());
}

// Xerces gives an empty string for an attribute that is not there, so a missing and an empty
// attribute both come back as no value.
std::optional<std::string> mvr_xml_get_attribute(const DOMElement* element, const XMLCh* name) {
    const XMLCh* value = element->getAttribute(name);
    if (!value || !*value) return std::nullopt;
    return mvr_xml_to_narrow(value);
}

// The fallback stands in for a missing or empty attribute only; other text goes to gen_atoi,
// whatever it holds.
int mvr_xml_get_int_attribute(const DOMElement* element, const XMLCh* name, int absent) {
    const std::optional<std::string> text = mvr_xml_get_attribute(element, name);
    return text ? gen_atoi(text->c_str()) : absent;
}

void mvr_xml_set_attribute(DOMElement* element, const char* name, const char* value) {
    mvr_xml_set_attribute(element, mvr_xml_to_wide(name).c_str(), value);
}

void mvr_xml_set_attribute(DOMElement* element, const XMLCh* name, const char* value) {
    // Converted before the guard is taken, which keeps the time under the lock short.
    const std::u16string text = mvr_xml_to_wide(value);
    MVR_XML_DOM_GUARD guard;
    // A new text looks through all that the document has released for one with enough room, which takes long
    // after many. An empty one takes the first and grows.
    if (!element->getAttributeNode(name)) element->setAttribute(name, u"");
    // A single text node is overwritten in place and keeps its room for later values. With no node
    // or several, setAttribute replaces the whole value.
    DOMNode* node = element->getAttributeNode(name)->getFirstChild();
    if (node && !node->getNextSibling())
        node->setNodeValue(text.c_str());
    else
        element->setAttribute(name, text.c_str());
}

void mvr_xml_set_int_attribute(DOMElement* element, const XMLCh* name, int value) {
    mvr_xml_set_attribute(element, name, std::to_string(value).c_str());
}

void mvr_xml_remove_attribute(DOMElement* element, const XMLCh* name) {
    MVR_XML_DOM_GUARD guard;
    element->removeAttribute(name);
}

void mvr_xml_set_bool_attribute(DOMElement* element, const char* name, bool value) {
    mvr_xml_set_attribute(element, name, value ? "yes" : "no");
}

// The result starts as false and stays so when the conversion does not set it.
bool mvr_xml_get_bool_attribute(const DOMElement* element, const char* name) {
    bool value = false;
    MVR_DATA_GLOBAL_ENUM::convert_string_to_bool(mvr_c_str(mvr_xml_get_attribute(element, name)), &value);
    return value;
}

// Attributes are looked up in b by name, so their order does not matter. The counts are compared
// first because the loop walks only those of a and would not notice an extra one in b.
bool mvr_xml_same_attributes(const DOMElement& a, const DOMElement& b) {
    const xercesc::DOMNamedNodeMap* attributes = a.getAttributes();
    const XMLSize_t count = attributes->getLength();
    if (count != b.getAttributes()->getLength()) return false;
    for (XMLSize_t i = 0; i < count; ++i) {
        const DOMNode* attribute = attributes->item(i);
        if (!xercesc::XMLString::equals(attribute->getNodeValue(), b.getAttribute(attribute->getNodeName())))
            return false;
    }
    return true;
}

// The element has no parent yet; the caller has to append it or release it.
DOMElement* mvr_xml_create_element(xercesc::DOMDocument* document, const XMLCh* name) {
    MVR_XML_DOM_GUARD guard;
    return create_element(document, name);
}

// The parent must be a node within a document, not the document itself, whose owner document is
// null.
DOMElement* mvr_xml_append_element(DOMNode* parent, const XMLCh* name) {
    MVR_XML_DOM_GUARD guard;
    DOMElement* element = create_element(parent->getOwnerDocument(), name);
    parent->appendChild(element);
    return element;
}

void mvr_xml_append_text(DOMElement* parent, const XMLCh* text) {
    MVR_XML_DOM_GUARD guard;
    parent->appendChild(parent->getOwnerDocument()->createTextNode(text));
}

void mvr_xml_append(DOMNode* parent, DOMNode* child) {
    MVR_XML_DOM_GUARD guard;
    parent->appendChild(child);
}

// The node stays owned by its document and can be appended elsewhere; one without a parent is left
// as it is.
void mvr_xml_detach(DOMNode* node) {
    MVR_XML_DOM_GUARD guard;
    if (DOMNode* parent = node->getParentNode()) parent->removeChild(node);
}

// The pointer must not be used afterwards: the next element created with the same tag may be this
// very object. Detaching comes first, because Xerces refuses to release a node that still has a
// parent.
void mvr_xml_release(DOMNode* node) {
    if (!node) return;
    MVR_XML_DOM_GUARD guard;
    mvr_xml_detach(node);
    if (node->getNodeType() == DOMNode::ELEMENT_NODE)
        keep_for_reuse(static_cast<DOMElement*>(node));
    else
        node->release();
}

// No value means a null element or one without children; children without any text give an empty
// string. Sections are taken unchanged, while plain text goes through gen_trim, and all pieces are
// joined in order. A packed text is not among the children, so it is not seen here.
std::optional<std::string> mvr_xml_get_section_text(const DOMElement* element) {
    const DOMNode* node = element ? element->getFirstChild() : nullptr;
    if (!node) return std::nullopt;
    std::string text;
    for (; node; node = node->getNextSibling()) {
        const DOMNode::NodeType type = node->getNodeType();
        if (type == DOMNode::CDATA_SECTION_NODE) text += mvr_xml_to_narrow(node->getNodeValue());
        if (type == DOMNode::TEXT_NODE) text += gen_trim(mvr_xml_to_narrow(node->getNodeValue()));
    }
    return text;
}

xercesc::DOMCDATASection* mvr_xml_set_section_text(DOMElement* element, const char* text) {
    const std::u16string wide = mvr_xml_to_wide(text);
    MVR_XML_DOM_GUARD guard;
    // Releasing detaches the child, so the first child is a different one on each pass and the
    // loop ends.
    while (DOMNode* child = element->getFirstChild())
        mvr_xml_release(child);
    xercesc::DOMCDATASection* section = element->getOwnerDocument()->createCDATASection(wide.c_str());
    element->appendChild(section);
    return section;
}

// A variadic function cannot hand its arguments on directly, so they travel as a va_list.
void mvr_debug_printf(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    msg_local_vdebug("MVR", 2, format, arguments);
    va_end(arguments);
}
