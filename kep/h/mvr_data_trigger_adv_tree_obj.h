#pragma once

#include "mvr_data_string_pair_vec.h"
#include "mvr_xml_fwd.h"

// One `op_node` element: an object of the saved editor tree of an advanced condition. A value that owns
// nothing; the element belongs to the session document.
class MVR_DATA_TRIGGER_ADV_TREE_OBJ {
public:
    explicit MVR_DATA_TRIGGER_ADV_TREE_OBJ(xercesc::DOMElement* element = nullptr)
        : m_element(element) {}

    bool is_null() const { return !m_element; }
    bool is_valid() const { return m_element; }

    // Null objects when there is none.
    MVR_DATA_TRIGGER_ADV_TREE_OBJ get_first_child() const;
    MVR_DATA_TRIGGER_ADV_TREE_OBJ get_next_sibling() const;

    // A new last child; a null object gives a null object.
    MVR_DATA_TRIGGER_ADV_TREE_OBJ append_child();

    // Replaces the element by an empty one, which becomes its parent's last child.
    void recreate();

    // Sets the given attributes and leaves the others.
    void set_attributes(const MVR_DATA_STRING_PAIR_VEC* list);

    // All attributes, in a new list that the caller deletes; null for a null object.
    MVR_DATA_STRING_PAIR_VEC* get_attributes() const;

private:
    xercesc::DOMElement* m_element;
};
