#pragma once

#include <string>
#include <utility>
#include <vector>

// (name, value) pairs in the order in which they were added: the attributes of a tree object.
struct MVR_DATA_STRING_PAIR_VEC : std::vector<std::pair<std::string, std::string>> {
    using std::vector<std::pair<std::string, std::string>>::vector;
};
