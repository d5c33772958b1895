#pragma once

#include "mvr_basic_error_code.h"
#include "mvr_xml_fwd.h"

#include <memory>
#include <string>
#include <vector>

class MVR_BASIC_SESSION;
class MVR_BASIC_UNDO_BUFFER;

// One element of a basic session's document, with its child elements. Text and other nodes stay in the
// document and are not represented.
class MVR_BASIC_ELEMENT {
public:
    MVR_BASIC_ELEMENT(MVR_BASIC_SESSION* session, xercesc::DOMElement* element,
                      xercesc::DOMElement* root_node, MVR_BASIC_ELEMENT* parent,
                      MVR_BASIC_UNDO_BUFFER* undo_buffer);

    // A copy of the whole tree, not attached to the document. Nothing in it has a parent or a root node.
    MVR_BASIC_ELEMENT(const MVR_BASIC_ELEMENT& source);
    MVR_BASIC_ELEMENT& operator=(const MVR_BASIC_ELEMENT&) = delete;

    // Gives back the element too, unless it hangs in the document.
    virtual ~MVR_BASIC_ELEMENT();

    xercesc::DOMElement* get_dom_node() const { return m_dom_element; }
    xercesc::DOMElement* get_root_node() const { return m_root_node; }
    MVR_BASIC_ELEMENT* get_parent_element() const { return m_parent; }
    MVR_BASIC_UNDO_BUFFER* get_undo_buffer() const { return m_undo_buffer; }
    MVR_BASIC_SESSION* get_session() const { return m_session; }

    // The tag.
    MVR_BASIC_ERROR_CODE get_name(std::string* name) const;

    MVR_BASIC_ERROR_CODE set_attribute(const char* name, const char* value);

    // Empty and NOT_FOUND when there is no such attribute.
    MVR_BASIC_ERROR_CODE get_attribute(const char* name, std::string* value) const;

    // An empty attribute stays and counts as not found.
    MVR_BASIC_ERROR_CODE remove_attribute(const char* name);

    // Of all descendants with that tag ("*" for any); null counts the children.
    int get_number_of_child_elements(const char* tag) const;

    // The descendant of that number among those with the tag, if it is a child; else null.
    MVR_BASIC_ELEMENT* get_child_element(const char* tag, int index) const;
    MVR_BASIC_ELEMENT* get_child_element(unsigned index) const;

    // New children belong to this element. A given child leaves the element that had it before.
    MVR_BASIC_ELEMENT* append_child_element(const char* tag);
    MVR_BASIC_ELEMENT* append_child_element(MVR_BASIC_ELEMENT* child);
    MVR_BASIC_ELEMENT* insert_child_element(const char* tag, unsigned position);
    MVR_BASIC_ERROR_CODE insert_child_element(MVR_BASIC_ELEMENT* child, MVR_BASIC_ELEMENT* before);

    // Moves a child before another one, or to the end for null.
    MVR_BASIC_ERROR_CODE move_child_element(MVR_BASIC_ELEMENT* element, MVR_BASIC_ELEMENT* before);

    // The caller owns the element from now on.
    MVR_BASIC_ERROR_CODE remove_child_element(MVR_BASIC_ELEMENT* element);

    // Builds the children of a top-level element; call it once.
    MVR_BASIC_ERROR_CODE populate_element_tree(MVR_BASIC_UNDO_BUFFER* undo_buffer);

    // Whether both trees have the same shape and attributes; tags and text do not count.
    bool operator==(const MVR_BASIC_ELEMENT& other) const;

private:
    using CHILDREN = std::vector<std::unique_ptr<MVR_BASIC_ELEMENT>>;

    MVR_BASIC_ELEMENT(const MVR_BASIC_ELEMENT& source, xercesc::DOMElement* element);
    void populate_element_tree_recurse(MVR_BASIC_UNDO_BUFFER* undo_buffer);
    CHILDREN::iterator find_child(const MVR_BASIC_ELEMENT* element);
    void take(MVR_BASIC_ELEMENT* child, const MVR_BASIC_ELEMENT* before);

    MVR_BASIC_ELEMENT* m_parent = nullptr;
    MVR_BASIC_ELEMENT* m_owner = nullptr; // the element whose child this is, also within a copy
    CHILDREN m_children;
    MVR_BASIC_UNDO_BUFFER* m_undo_buffer = nullptr;
    MVR_BASIC_SESSION* m_session = nullptr;
    xercesc::DOMElement* m_dom_element = nullptr;
    xercesc::DOMElement* m_root_node = nullptr;
};
