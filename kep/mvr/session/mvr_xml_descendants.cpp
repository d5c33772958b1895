/*
 * Walks the tree below a node without recursion, so deep nesting costs no stack.
 */
#include "mvr_xml_descendants.h"

#include "mvr_xml.h"

namespace {

const xercesc::DOMNode* get_next_in_document(const xercesc::DOMNode* node, const xercesc::DOMNode* root) {
    if (const xercesc::DOMNode* child = node->getFirstChild()) return child;
    // Climbs until an ancestor has a next sibling. Stopping at the root keeps the root's own
    // siblings out.
    for (; node != root; node = node->getParentNode())
        if (const xercesc::DOMNode* sibling = node->getNextSibling()) return sibling;
    return nullptr;
}

} // namespace

std::vector<xercesc::DOMElement*> mvr_xml_get_descendants(const xercesc::DOMNode* root, const XMLCh* name) {
    std::vector<xercesc::DOMElement*> elements;
    // The node advances before it is tested, so the root itself is never in the result.
    for (const xercesc::DOMNode* node = root; (node = get_next_in_document(node, root));)
        if (node->getNodeType() == xercesc::DOMNode::ELEMENT_NODE &&
            xercesc::XMLString::equals(node->getNodeName(), name))
            elements.push_back(static_cast<xercesc::DOMElement*>(const_cast<xercesc::DOMNode*>(node)));
    return elements;
}
