#pragma once

#include <cstddef>
#include <string>
#include <vector>

class LOX_INSTANCE_NAME;

inline constexpr unsigned LOX_SEARCH_PRE_SYNTHESIS = 0x4;
inline constexpr unsigned LOX_SEARCH_POST_FITTING = 0x8;
inline constexpr unsigned LOX_SEARCH_POST_SYNTHESIS = 0x80000;
inline constexpr unsigned LOX_SEARCH_INPUT = 0x40;
inline constexpr unsigned LOX_SEARCH_OUTPUT = 0x80;
inline constexpr unsigned LOX_SEARCH_BIDIR = 0x100;
inline constexpr unsigned LOX_SEARCH_REGISTER = 0x200;
inline constexpr unsigned LOX_SEARCH_COMBINATORIAL = 0x400;
inline constexpr unsigned LOX_SEARCH_MEMORY = 0x1800;
inline constexpr unsigned LOX_SEARCH_BUS = 0x8000;
inline constexpr unsigned LOX_SEARCH_HIERARCHY = 0x40000;
inline constexpr unsigned LOX_SEARCH_FROM_SETTINGS = 0x2000000;

// Walks the names below a starting point whose path from there matches a regular expression as a whole.
class LOX_SEARCH_ENGINE {
public:
    // An empty path starts at the root. The flags choose kinds of names and steps of the compilation.
    LOX_SEARCH_ENGINE(LOX_INSTANCE_NAME* root, const std::string& path, const std::string& pattern,
                      unsigned flags, bool flag);

    // False when the starting point does not exist or the expression is malformed.
    bool is_ready() const { return m_ready; }
    // Null at the end.
    LOX_INSTANCE_NAME* find_next();

private:
    bool m_ready = false;
    std::vector<LOX_INSTANCE_NAME*> m_found;
    std::size_t m_next = 0;
};
