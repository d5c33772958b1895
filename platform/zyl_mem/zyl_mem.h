#pragma once

// Names of the memory manager, and small helpers for the standard library.

#include <cstdarg>
#include <cstdint>
#include <cstring>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

template <class T> using MEM_STL_ALLOCATOR = std::allocator<T>;

// One static object in each library. From the first one on, `new` never fails: a process that runs out of
// memory stops with an internal error.
class MEM_INITIALIZER {
public:
    explicit MEM_INITIALIZER(const char* module_tag);
};

// While one exists, `new` does fail on this thread, with std::bad_alloc: for memory whose size the user's
// settings decide, and whose lack somebody up the stack can report.
class MEM_FALLIBLE_SCOPE {
public:
    MEM_FALLIBLE_SCOPE();
    ~MEM_FALLIBLE_SCOPE();
    MEM_FALLIBLE_SCOPE(const MEM_FALLIBLE_SCOPE&) = delete;
    MEM_FALLIBLE_SCOPE& operator=(const MEM_FALLIBLE_SCOPE&) = delete;
};

// Virtual memory of the process in bytes; 0 when unknown.
std::uint64_t mem_info_get_process_current_virtual_used();

// Lowers ASCII letters.
std::string stl_tolower(std::string text);

// printf into a string of any length.
[[gnu::format(printf, 1, 2)]] std::string stl_sprintf(const char* format, ...);

// Orders texts byte by byte, not pointers.
struct STL_CASE_SENSITIVE_LESS {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const { return a < b; }
};

// Hash and equality of the text behind a pointer, for unordered containers.
struct STL_CASE_SENSITIVE_HASH_COMPARE {
    std::size_t operator()(const char* text) const { return std::hash<std::string_view>()(text); }
    bool operator()(const char* a, const char* b) const { return std::strcmp(a, b) == 0; }
};
