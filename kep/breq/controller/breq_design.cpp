#include "breq_design.h"

#include <cstdlib>
#include <string_view>
#include <tuple>

namespace {

// "m[2][1]" as its name, its first index, and what follows.
std::tuple<std::string_view, long, std::string_view> split_index(std::string_view path) {
    const std::size_t bracket = path.find('[');
    if (bracket == path.npos) return {path, 0, {}};
    const std::string_view index = path.substr(bracket + 1);
    return {path.substr(0, bracket), std::atol(std::string(index).c_str()),
            index.substr(std::min(index.find(']'), index.size()))};
}

} // namespace

bool breq_instance_name_greater(const LOX_INSTANCE_NAME* a, const LOX_INSTANCE_NAME* b) {
    const auto [name_a, index_a, rest_a] = split_index(a->get_short_hpath());
    const auto [name_b, index_b, rest_b] = split_index(b->get_short_hpath());
    return std::tuple(name_a, index_a, split_index(rest_a)) >
           std::tuple(name_b, index_b, split_index(rest_b));
}
