#pragma once

#include "mvr_xml_fwd.h"

#include <map>
#include <string>
#include <vector>

// Named integers and lists of integers that the editor keeps in a session (`global_info`) and in an instance
// (`position_info`): `single` and `multi` elements below one element.
class MVR_DATA_SETTINGS {
public:
    // The element that holds the entries.
    xercesc::DOMElement* get_dom_node() const { return m_dom; }
    void set_dom_node(xercesc::DOMElement* element) { m_dom = element; }

    // False for a null key, or when numbers are missing. With `memory_only` the document doesn't learn of it.
    bool set(const char* key, int value, bool memory_only);
    bool set(const char* key, const int* values, int count, bool memory_only);

    // -1 when there is none.
    int get(const char* key) const;

    // Copies at most `room` numbers and returns how many; -1 when there is no list.
    int get_array(const char* key, int* buffer, int room) const;

    // Reads the entries of all elements of that name in `parent`, lists of size 0 only when asked. A new
    // element at its end takes their place and has all entries, sorted by key.
    void read_all(xercesc::DOMElement* parent, const XMLCh* name, bool empty_lists);

private:
    void read(const xercesc::DOMElement* element, bool empty_lists);

    std::map<std::string, int> m_single;
    std::map<std::string, std::vector<int>> m_multi;
    xercesc::DOMElement* m_dom = nullptr;
};
