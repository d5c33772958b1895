#pragma once

#include <algorithm>
#include <cstdlib>

// What the environment says to all tests that take random steps.

inline int get_positive_variable(const char* name) {
    const char* text = std::getenv(name);
    return text ? std::max(std::atoi(text), 1) : 1;
}

// How many times longer than usual they run.
inline int get_test_length() {
    return get_positive_variable("KETTRIC_TEST_LENGTH");
}

// Another number leads to other steps.
inline int get_test_seed() {
    return get_positive_variable("KETTRIC_TEST_SEED");
}
