#pragma once

#include <string>

enum BIG_RADIX {
    BIG_RADIX_BINARY = 0,
    BIG_RADIX_UNSIGNED = 1,
    BIG_RADIX_HEX = 2,
    BIG_RADIX_OCTAL = 3,
    BIG_RADIX_SIGNED = 4,
};

// Converts a number of any length. `width` is the word size in bits: signed decimal is its two's complement,
// and binary output has at least that many digits. False for a digit that the radix does not have and for a
// value that does not fit.
bool big_convert_radix(const std::string& text, int from_radix, int to_radix, unsigned width,
                       std::string* out);

class BIG_TIME {
public:
    enum TIME_UNIT { PS = 2, NS = 3, US = 4, MS = 5, S = 6, MHZ = 7 };
};
