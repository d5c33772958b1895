/*
 * Steps a cursor through a fixed list of elements for a Tcl collection, where a cursor equal to
 * the size means the end and first() starts over.
 */
#pragma once

#include <utility>
#include <vector>
#include <ztcl_collection.h>
#include <zyl_msg.h>

// A collection of elements that stay as they were when it was made.
template <class ELEMENT> class HOB_LIST_COLLECTION : public ZTCL_TCL_COLLECTION_ITER {
public:
    void first() override { m_cursor = 0; }
    // Must not be called at the end. With 2 elements, the first call returns true and the second
    // false.
    bool next() override {
        MSG_CHECK(!this->is_done(), "HOB");
        ++m_cursor;
        return !is_done();
    }
    bool is_done() override { return m_cursor == m_elements.size(); }
    bool is_valid() override { return !is_done(); }
    std::size_t count() override { return m_elements.size(); }

protected:
    explicit HOB_LIST_COLLECTION(std::vector<ELEMENT> elements)
        : m_elements(std::move(elements)) {}

    // An empty collection is done from the start, so it has no current element.
    const ELEMENT& get_current() {
        MSG_CHECK(!this->is_done(), "HOB");
        return m_elements[m_cursor];
    }

    const std::vector<ELEMENT> m_elements;
    std::size_t m_cursor = 0;
};
