/*
 * Wraps the DOM elements of a session document in a tree of objects, so that callers can read and
 * edit attributes and children by pointer. Each wrapper owns the wrappers in its m_children.
 * Structural edits change the DOM first and then m_children, which keeps the wrappers in the order
 * of their nodes. A tree is built over an existing DOM by populate_element_tree, or grows through
 * the append and insert calls. m_owner tells whose list holds a wrapper, and take relies on it to
 * move ownership.
 */
#include "mvr_basic_element.h"

#include "mvr_basic_session.h"
#include "mvr_xml.h"

#include <algorithm>
#include <zyl_msg.h>

using xercesc::DOMElement;
using xercesc::DOMNode;

namespace {

// Tests a child before its own descendants, which gives document order; the starting element
// itself is not tested. If a root has children B and C and C holds another B, a search for B finds
// the outer one first.
void collect(const DOMElement* element, const std::u16string& tag, std::vector<const DOMElement*>* found) {
    for (const DOMElement* child = mvr_xml_first_child_element(element); child;
         child = mvr_xml_next_sibling_element(child)) {
        if (tag == u"*" || tag == child->getTagName()) found->push_back(child);
        collect(child, tag, found);
    }
}

// All descendants with the tag, in document order; "*" or null for any.
std::vector<const DOMElement*> get_descendants(const DOMElement* element, const char* tag) {
    std::vector<const DOMElement*> found;
    collect(element, mvr_xml_to_wide(tag ? tag : "*"), &found);
    return found;
}

} // namespace

// The new wrapper is not entered in the parent's list; that is left to the caller.
MVR_BASIC_ELEMENT::MVR_BASIC_ELEMENT(MVR_BASIC_SESSION* session, DOMElement* element, DOMElement* root_node,
                                     MVR_BASIC_ELEMENT* parent, MVR_BASIC_UNDO_BUFFER* undo_buffer)
    : m_parent(parent)
    , m_owner(parent)
    , m_undo_buffer(undo_buffer)
    , m_session(session)
    , m_dom_element(element)
    , m_root_node(root_node) {}

MVR_BASIC_ELEMENT::MVR_BASIC_ELEMENT(const MVR_BASIC_ELEMENT& source)
    : MVR_BASIC_ELEMENT(source, nullptr) {}

// A null element marks the top of a copy, where the whole DOM subtree is cloned once. The
// recursive calls for the children pass their node inside that clone. Session and undo buffer are
// shared with the source.
MVR_BASIC_ELEMENT::MVR_BASIC_ELEMENT(const MVR_BASIC_ELEMENT& source, DOMElement* element)
    : m_undo_buffer(source.m_undo_buffer)
    , m_session(source.m_session)
    , m_dom_element(element) {
    if (!element) {
        MVR_XML_DOM_GUARD guard;
        m_dom_element = static_cast<DOMElement*>(source.m_dom_element->cloneNode(true));
    }
    const DOMElement* original = mvr_xml_first_child_element(source.m_dom_element);
    DOMElement* copy = mvr_xml_first_child_element(m_dom_element);
    // Walks both DOM child lists in step, so that a copied wrapper gets the clone of its source's
    // node. Elements without a wrapper are stepped over on both sides. This needs m_children in
    // DOM order, or the search would run past the last sibling.
    for (const auto& child : source.m_children) {
        for (; original != child->m_dom_element; original = mvr_xml_next_sibling_element(original))
            copy = mvr_xml_next_sibling_element(copy);
        m_children.emplace_back(new MVR_BASIC_ELEMENT(*child, copy));
        m_children.back()->m_owner = this;
    }
}

MVR_BASIC_ELEMENT::~MVR_BASIC_ELEMENT() {
    // Children go first because their destructors still look at nodes inside this subtree. A node
    // with a DOM parent belongs to that tree and stays; a detached one, such as the top of a
    // clone, is released here.
    m_children.clear();
    if (m_dom_element && !m_dom_element->getParentNode()) mvr_xml_release(m_dom_element);
}

MVR_BASIC_ERROR_CODE MVR_BASIC_ELEMENT::get_name(std::string* name) const {
    MSG_CHECK(m_dom_element != NULL, "MVR");
    if (!name) return MVR_BASIC_ERROR_CODE_INVALID_ARGUMENT;
    *name = mvr_xml_to_narrow(m_dom_element->getTagName());
    return MVR_BASIC_ERROR_CODE_OK;
}

MVR_BASIC_ERROR_CODE MVR_BASIC_ELEMENT::set_attribute(const char* name, const char* value) {
    MSG_CHECK(m_dom_element != NULL, "MVR");
    mvr_xml_set_attribute(m_dom_element, name, value);
    return MVR_BASIC_ERROR_CODE_OK;
}

MVR_BASIC_ERROR_CODE MVR_BASIC_ELEMENT::get_attribute(const char* name, std::string* value) const {
    MSG_CHECK(m_dom_element != NULL, "MVR");
    if (!name || !value) return MVR_BASIC_ERROR_CODE_INVALID_ARGUMENT;
    *value = mvr_xml_get_attribute(m_dom_element, name).value_or("");
    // The value is empty both for a missing and for an empty attribute, so the return code needs
    // this separate test to tell them apart.
    const bool is_present = m_dom_element->hasAttribute(mvr_xml_to_wide(name).c_str());
    return is_present ? MVR_BASIC_ERROR_CODE_OK : MVR_BASIC_ERROR_CODE_NOT_FOUND;
}

MVR_BASIC_ERROR_CODE MVR_BASIC_ELEMENT::remove_attribute(const char* name) {
    // An attribute that is present but empty counts as not found and stays. A null name ends the
    // same way, since get_attribute then leaves value empty.
    std::string value;
    get_attribute(name, &value);
    if (value.empty()) return MVR_BASIC_ERROR_CODE_NOT_FOUND;
    mvr_xml_remove_attribute(m_dom_element, mvr_xml_to_wide(name).c_str());
    return MVR_BASIC_ERROR_CODE_OK;
}

// With a tag this counts matching descendants at any depth, without one the direct child wrappers.
int MVR_BASIC_ELEMENT::get_number_of_child_elements(const char* tag) const {
    return static_cast<int>(tag ? get_descendants(m_dom_element, tag).size() : m_children.size());
}

// The index counts matching descendants at any depth, but a wrapper comes back just for a direct
// child. If the match at index 0 is a grandchild, the result is null even when a later match is a
// child. Index 0 is accepted with no match at all and gives null.
MVR_BASIC_ELEMENT* MVR_BASIC_ELEMENT::get_child_element(const char* tag, int index) const {
    const std::vector<const DOMElement*> descendants = get_descendants(m_dom_element, tag);
    const int size = static_cast<int>(descendants.size());
    MSG_CHECK(index < size || (index == 0), "MVR");
    if (index < 0 || index >= size) return nullptr;
    for (const auto& child : m_children)
        if (child->m_dom_element == descendants[index]) return child.get();
    return nullptr;
}

MVR_BASIC_ELEMENT* MVR_BASIC_ELEMENT::get_child_element(unsigned index) const {
    MSG_CHECK(m_children.size() > index, "MVR");
    return m_children[index].get();
}

MVR_BASIC_ELEMENT* MVR_BASIC_ELEMENT::append_child_element(const char* tag) {
    DOMElement* element = mvr_xml_append_element(m_dom_element, mvr_xml_to_wide(tag).c_str());
    m_children.emplace_back(new MVR_BASIC_ELEMENT(m_session, element, m_root_node, this, nullptr));
    return m_children.back().get();
}

MVR_BASIC_ELEMENT* MVR_BASIC_ELEMENT::append_child_element(MVR_BASIC_ELEMENT* child) {
    mvr_xml_append(m_dom_element, child->m_dom_element);
    take(child, nullptr);
    return child;
}

// Inserts before an existing child, so the position must be below the number of children; adding
// at the end is the task of append_child_element.
MVR_BASIC_ELEMENT* MVR_BASIC_ELEMENT::insert_child_element(const char* tag, unsigned position) {
    MSG_CHECK(position < m_children.size(), "MVR");
    MVR_XML_DOM_GUARD guard;
    DOMElement* element =
        mvr_xml_create_element(m_dom_element->getOwnerDocument(), mvr_xml_to_wide(tag).c_str());
    m_dom_element->insertBefore(element, m_children[position]->m_dom_element);
    auto child = std::make_unique<MVR_BASIC_ELEMENT>(m_session, element, m_root_node, this, nullptr);
    return m_children.insert(m_children.begin() + position, std::move(child))->get();
}

MVR_BASIC_ERROR_CODE MVR_BASIC_ELEMENT::insert_child_element(MVR_BASIC_ELEMENT* child,
                                                             MVR_BASIC_ELEMENT* before) {
    // A null before is in no list and therefore fails here as well.
    if (!child || find_child(before) == m_children.end()) return MVR_BASIC_ERROR_CODE_FAILED;
    if (child == before) return MVR_BASIC_ERROR_CODE_OK;
    MVR_XML_DOM_GUARD guard;
    // The DOM moves the node out of its old place by itself; take then does the same for the
    // wrapper.
    m_dom_element->insertBefore(child->m_dom_element, before->m_dom_element);
    take(child, before);
    return MVR_BASIC_ERROR_CODE_OK;
}

// Reorders children of this element. Unlike insert_child_element, it reports failure when both
// arguments are the same child. A null before moves the element to the end.
MVR_BASIC_ERROR_CODE MVR_BASIC_ELEMENT::move_child_element(MVR_BASIC_ELEMENT* element,
                                                           MVR_BASIC_ELEMENT* before) {
    if (!element || element == before || find_child(element) == m_children.end())
        return MVR_BASIC_ERROR_CODE_FAILED;
    if (before) return insert_child_element(element, before);
    append_child_element(element);
    return MVR_BASIC_ERROR_CODE_OK;
}

MVR_BASIC_ERROR_CODE MVR_BASIC_ELEMENT::remove_child_element(MVR_BASIC_ELEMENT* element) {
    MSG_CHECK(element != NULL, "MVR");
    MVR_XML_DOM_GUARD guard;
    m_dom_element->removeChild(element->m_dom_element); // throws when it is no child
    const auto at = find_child(element);
    if (at == m_children.end()) return MVR_BASIC_ERROR_CODE_OK;
    // The wrapper is released, not deleted: the caller holds it from here on and may hand it to an
    // append or insert call, where take becomes its owner again.
    at->release();
    m_children.erase(at);
    element->m_owner = nullptr;
    element->m_parent = nullptr;
    return MVR_BASIC_ERROR_CODE_OK;
}

MVR_BASIC_ELEMENT::CHILDREN::iterator MVR_BASIC_ELEMENT::find_child(const MVR_BASIC_ELEMENT* element) {
    return std::find_if(m_children.begin(), m_children.end(),
                        [&](const auto& child) { return child.get() == element; });
}

// Takes over a child from whoever has it, before another child or at the end.
void MVR_BASIC_ELEMENT::take(MVR_BASIC_ELEMENT* child, const MVR_BASIC_ELEMENT* before) {
    std::unique_ptr<MVR_BASIC_ELEMENT> taken;
    // The old owner may be this very element, when a child is just moved within its list.
    if (child->m_owner) {
        const auto at = child->m_owner->find_child(child);
        taken = std::move(*at);
        child->m_owner->m_children.erase(at);
    } else {
        // A wrapper without an owner is either held by the session, which gives it up here, or
        // held by nobody, as after remove_child_element; then the raw pointer is adopted.
        taken = m_session->release_instance(child);
        if (!taken) taken.reset(child);
    }
    child->m_parent = this;
    child->m_owner = this;
    // The place is looked up after the erase above, which would have invalidated an earlier
    // iterator. Moving C before A in A, B, C leaves A, B first and then gives C, A, B. A null
    // before is not found, which yields the end.
    m_children.insert(find_child(before), std::move(taken));
}

// Works on top-level wrappers, those with neither parent nor root node. It adds to m_children
// without clearing it, so it expects a wrapper that has no children yet.
MVR_BASIC_ERROR_CODE MVR_BASIC_ELEMENT::populate_element_tree(MVR_BASIC_UNDO_BUFFER* undo_buffer) {
    if (m_parent || m_root_node) return MVR_BASIC_ERROR_CODE_NOT_TOP_LEVEL;
    populate_element_tree_recurse(undo_buffer);
    return MVR_BASIC_ERROR_CODE_OK;
}

void MVR_BASIC_ELEMENT::populate_element_tree_recurse(MVR_BASIC_UNDO_BUFFER* undo_buffer) {
    for (DOMElement* element = mvr_xml_first_child_element(m_dom_element); element;
         element = mvr_xml_next_sibling_element(element)) {
        m_children.emplace_back(new MVR_BASIC_ELEMENT(m_session, element, m_dom_element, this, undo_buffer));
        m_children.back()->populate_element_tree_recurse(undo_buffer);
    }
}

// Two wrappers without a node are equal. Otherwise the children are compared pairwise in order,
// and a different number of them makes the trees unequal.
bool MVR_BASIC_ELEMENT::operator==(const MVR_BASIC_ELEMENT& other) const {
    if (!m_dom_element || !other.m_dom_element) return m_dom_element == other.m_dom_element;
    return mvr_xml_same_attributes(*m_dom_element, *other.m_dom_element) &&
           std::equal(m_children.begin(), m_children.end(), other.m_children.begin(), other.m_children.end(),
                      [](const auto& a, const auto& b) { return *a == *b; });
}
