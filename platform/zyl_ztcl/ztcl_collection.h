#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

// Walks the elements of a Tcl collection. It starts at the first element and keeps its place between uses.
class ZTCL_TCL_COLLECTION_ITER {
public:
    virtual ~ZTCL_TCL_COLLECTION_ITER() = default;

    virtual std::uintptr_t current() = 0;
    virtual void first() = 0;
    // Moves on; false when that leaves the last element behind.
    virtual bool next() = 0;
    virtual bool is_done() = 0;
    // Whether there is a current element.
    virtual bool is_valid() = 0;
    virtual std::size_t count() = 0;
    // The current element as text: current() in decimal.
    virtual std::string current_string();

protected:
    friend const char* ztcl_create_collection(ZTCL_TCL_COLLECTION_ITER* iterator, bool use_text);

    std::string m_name; // the collection's name, once it has one
};

// Takes the iterator over and returns the name of its new collection, which lives until the interpreter is
// deleted. A loop shows current_string() when `use_text`, else current() in decimal.
const char* ztcl_create_collection(ZTCL_TCL_COLLECTION_ITER* iterator, bool use_text);
// Null for an unknown name.
ZTCL_TCL_COLLECTION_ITER* ztcl_get_collection_iter(const char* name);
