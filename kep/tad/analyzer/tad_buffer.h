#pragma once

#include <cstdint>
#include <cstdlib>
#include <memory>

struct TAD_FREE {
    void operator()(void* memory) const { std::free(memory); }
};

// Memory whose size the user's settings decide. Unlike `new`, which stops the process, this gives null when
// there is not enough. The contents are not set.
template <class T> using TAD_BUFFER = std::unique_ptr<T[], TAD_FREE>;

template <class T> TAD_BUFFER<T> tad_make_buffer(std::uint64_t count) {
    if (count > SIZE_MAX / sizeof(T)) return nullptr;
    return TAD_BUFFER<T>(static_cast<T*>(std::malloc(count * sizeof(T))));
}
