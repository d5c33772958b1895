/*
 * Works out how many bits numbers need and reads decimal text strictly, with an empty optional for
 * whatever doesn't fit.
 */
#include "plv_number.h"

#include <bit>
#include <charconv>

int plv_get_unsigned_width(unsigned long long value) {
    return value == 0 ? 1 : std::bit_width(value);
}

int plv_get_width(long long value) {
    if (value >= 0) return plv_get_unsigned_width(static_cast<unsigned long long>(value));
    // The complement drops the repeated sign bits: -4 becomes 3, which takes 2 bits, and the sign
    // makes 3. For -1 the complement is 0, so the width is 1.
    return std::bit_width(~static_cast<unsigned long long>(value)) + 1;
}

std::optional<unsigned long long> plv_read_number(std::string_view digits, unsigned long long maximum) {
    unsigned long long value = 0;
    const char* end = digits.data() + digits.size();
    auto [last, error] = std::from_chars(digits.data(), end, value);
    // Empty text, a sign and overflow of 64 bits are errors of from_chars; the comparison with the
    // end refuses trailing characters such as the x in 12x.
    if (error != std::errc() || last != end || value > maximum) return std::nullopt;
    return value;
}
