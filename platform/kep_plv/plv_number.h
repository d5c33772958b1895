#pragma once

#include <optional>
#include <string_view>

// Number of bits that hold an unsigned number, at least 1.
int plv_get_unsigned_width(unsigned long long value);
// Number of bits that hold a number; a negative one counts its sign.
int plv_get_width(long long value);

// Reads decimal digits; nothing when the text holds something else or the number is above `maximum`.
std::optional<unsigned long long> plv_read_number(std::string_view digits, unsigned long long maximum);
