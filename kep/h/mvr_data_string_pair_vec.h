#pragma once

#include <string>
#include <utility>
#include <vector>

// Attributes of an advanced condition's tree object, as (name, value) pairs in their order.
class MVR_DATA_STRING_PAIR_VEC : public std::vector<std::pair<std::string, std::string>> {
public:
    using std::vector<std::pair<std::string, std::string>>::vector;
};
