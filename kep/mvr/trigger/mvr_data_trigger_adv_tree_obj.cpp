/*
 * Wraps one op_node element of a DOM tree in a light handle, through which the tree is walked,
 * extended and given attributes. A handle may hold no element; changes through it then do nothing.
 */
#include "mvr_data_trigger_adv_tree_obj.h"

#include "mvr_xml.h"

#include <memory>
#include <zyl_msg.h>

MVR_DATA_TRIGGER_ADV_TREE_OBJ MVR_DATA_TRIGGER_ADV_TREE_OBJ::get_first_child() const {
    return MVR_DATA_TRIGGER_ADV_TREE_OBJ(mvr_xml_find_child_element_w(m_element, u"op_node"));
}

MVR_DATA_TRIGGER_ADV_TREE_OBJ MVR_DATA_TRIGGER_ADV_TREE_OBJ::get_next_sibling() const {
    return MVR_DATA_TRIGGER_ADV_TREE_OBJ(mvr_xml_find_next_sibling_element_w(m_element, u"op_node"));
}

MVR_DATA_TRIGGER_ADV_TREE_OBJ MVR_DATA_TRIGGER_ADV_TREE_OBJ::append_child() {
    return MVR_DATA_TRIGGER_ADV_TREE_OBJ(m_element ? mvr_xml_append_element(m_element, u"op_node") : nullptr);
}

// Swaps the node for a blank one, without the former attributes and children. The parent is
// fetched before the release, and the new node goes behind all siblings, whatever place the old
// one had. Other handles into the old subtree must not be used afterwards.
void MVR_DATA_TRIGGER_ADV_TREE_OBJ::recreate() {
    if (!m_element) return;
    MVR_XML_DOM_GUARD guard;
    xercesc::DOMNode* parent = m_element->getParentNode();
    mvr_xml_release(m_element);
    m_element = mvr_xml_append_element(parent, u"op_node");
}

void MVR_DATA_TRIGGER_ADV_TREE_OBJ::set_attributes(const MVR_DATA_STRING_PAIR_VEC* attr_vec) {
    MSG_CHECK(attr_vec != NULL, "MVR");
    if (!m_element) return;
    for (const auto& [name, value] : *attr_vec)
        mvr_xml_set_attribute(m_element, name.c_str(), value.c_str());
}

// The caller owns the list. Null means no element; an element without attributes gives an empty
// list.
MVR_DATA_STRING_PAIR_VEC* MVR_DATA_TRIGGER_ADV_TREE_OBJ::get_attributes() const {
    if (!m_element) return nullptr;
    auto list = std::make_unique<MVR_DATA_STRING_PAIR_VEC>();
    const xercesc::DOMNamedNodeMap* attributes = m_element->getAttributes();
    for (XMLSize_t i = 0; i < attributes->getLength(); ++i) {
        const xercesc::DOMNode* attribute = attributes->item(i);
        list->emplace_back(mvr_xml_to_narrow(attribute->getNodeName()),
                           mvr_xml_to_narrow(attribute->getNodeValue()));
    }
    return list.release();
}
