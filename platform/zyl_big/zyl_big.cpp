/*
 * Converts numbers of any length between radixes by way of a string of bits. Reading turns digits
 * into bits, drops leading zeros and checks them against the width of the word; writing turns the
 * bits into digits of the other radix. Zero is the empty string in between. A negative number
 * travels as its two's complement, so "FF" in a word of 8 bits reads as 255 unsigned and -1
 * signed.
 */
#include "zyl_big.h"
#include <algorithm>
#include <cstdint>
#include <vector>

namespace {

// Numbers travel as bits, most significant first, without leading zeros.

unsigned bits_per_digit(int radix) {
    return radix == BIG_RADIX_HEX ? 4 : radix == BIG_RADIX_OCTAL ? 3 : 1;
}

// The digit's value, or -1 when the radix does not have it.
int digit_value(char c, int base) {
    int value = -1;
    if (c >= '0' && c <= '9') value = c - '0';
    if (c >= 'a' && c <= 'f') value = c - 'a' + 10;
    if (c >= 'A' && c <= 'F') value = c - 'A' + 10;
    return value < base ? value : -1;
}

// Without a one, find gives npos, and min limits the erase to the whole string: zero becomes
// empty.
void strip_zeros(std::string* bits) {
    bits->erase(0, std::min(bits->find('1'), bits->size()));
}

bool read_digits(const std::string& text, unsigned digit_bits, std::string* bits) {
    for (char c : text) {
        const int value = digit_value(c, 1 << digit_bits);
        if (value < 0) return false;
        for (unsigned bit = digit_bits; bit-- > 0;)
            *bits += value >> bit & 1 ? '1' : '0';
    }
    return true;
}

bool read_decimal(const std::string& text, std::string* bits) {
    std::vector<std::uint32_t> limbs; // least significant first
    for (char c : text) {
        const int value = digit_value(c, 10);
        if (value < 0) return false;
        // Each digit multiplies the number so far by ten and is added as the first carry. For
        // 4294967296 the last step leaves 0 in the lowest limb and carries 1 into a new one. The
        // products need 64 bits.
        std::uint64_t carry = static_cast<std::uint64_t>(value);
        for (std::uint32_t& limb : limbs) {
            carry += std::uint64_t{limb} * 10;
            limb = static_cast<std::uint32_t>(carry);
            carry >>= 32;
        }
        if (carry) limbs.push_back(static_cast<std::uint32_t>(carry));
    }
    for (std::size_t bit = limbs.size() * 32; bit-- > 0;)
        *bits += limbs[bit / 32] >> bit % 32 & 1 ? '1' : '0';
    return true;
}

std::string write_digits(std::string bits, unsigned digit_bits) {
    // Fills up to whole digits from the left: five bits in hexadecimal need (4 - 1) % 4 = 3 zeros,
    // so 11010 becomes 00011010 and then "1A". The outer remainder avoids a needless digit when
    // the length already fits.
    bits.insert(0, (digit_bits - bits.size() % digit_bits) % digit_bits, '0');
    std::string text;
    for (std::size_t i = 0; i < bits.size(); i += digit_bits)
        text += "0123456789ABCDEF"[std::stoi(bits.substr(i, digit_bits), nullptr, 2)];
    return text.empty() ? "0" : text;
}

std::string write_decimal(const std::string& bits) {
    constexpr std::uint64_t BASE = 1000000000; // nine digits in each limb
    std::vector<std::uint32_t> limbs{0};       // least significant first
    for (std::size_t i = 0; i < bits.size(); i += 32) {
        const std::string piece = bits.substr(i, 32);
        std::uint64_t carry = std::stoul(piece, nullptr, 2);
        for (std::uint32_t& limb : limbs) {
            // Shifts by the length of the piece, as the last one may have fewer than 32 bits. A
            // limb below BASE shifted by 32 still fits 64 bits with the carry.
            carry += std::uint64_t{limb} << piece.size();
            limb = static_cast<std::uint32_t>(carry % BASE);
            carry /= BASE;
        }
        // The carry may reach beyond BASE and then needs two limbs.
        for (; carry; carry /= BASE)
            limbs.push_back(static_cast<std::uint32_t>(carry % BASE));
    }
    std::string digits = std::to_string(limbs.back());
    for (std::size_t i = limbs.size() - 1; i-- > 0;) {
        const std::string limb = std::to_string(limbs[i]);
        // Limbs below the top one need their zeros: a limb of 5 stands for "000000005".
        digits += std::string(9 - limb.size(), '0') + limb;
    }
    return digits;
}

// The two's complement of a word; `bits` may be shorter than the word.
std::string negated(std::string bits, unsigned width) {
    // The bits must not be longer than the width, or the subtraction wraps around. read_number
    // checks this beforehand.
    bits.insert(0, width - bits.size(), '0');
    const std::size_t last_one = bits.rfind('1');
    // Inverting the bits above the lowest one equals inverting all and adding 1. In four bits 3 is
    // 0011 and becomes 1101. Zero has no one and stays zero.
    for (std::size_t i = 0; last_one != std::string::npos && i < last_one; ++i)
        bits[i] = bits[i] == '1' ? '0' : '1';
    strip_zeros(&bits);
    return bits;
}

// Whether the magnitude fits a signed word: below the sign bit, or the one lowest number.
bool fits_signed(const std::string& bits, bool negative, unsigned width) {
    // In four bits 7 fits and 8 does not, but -8 does: its magnitude 1000 is a single one at the
    // sign bit.
    const bool is_lowest = negative && bits.size() == width && bits.find('1', 1) == std::string::npos;
    return bits.size() < width || is_lowest;
}

// Expects empty bits, as the readers append to them. A minus is taken in the signed radix alone;
// elsewhere it fails as a digit, and a minus without digits fails too.
bool read_number(const std::string& text, int radix, unsigned width, std::string* bits) {
    const bool negative = radix == BIG_RADIX_SIGNED && text.starts_with('-');
    const std::string digits = text.substr(negative ? 1 : 0);
    const bool decimal = radix == BIG_RADIX_UNSIGNED || radix == BIG_RADIX_SIGNED;
    if (digits.empty()) return false;
    if (!(decimal ? read_decimal(digits, bits) : read_digits(digits, bits_per_digit(radix), bits)))
        return false;
    strip_zeros(bits);
    // Has to come before the negation, which needs a magnitude that fits. Zero skips the check, so
    // it is accepted even when the width is 0.
    if (radix == BIG_RADIX_SIGNED && !bits->empty() && !fits_signed(*bits, negative, width)) return false;
    if (negative) *bits = negated(*bits, width);
    return bits->size() <= width;
}

std::string write_number(const std::string& bits, int radix, unsigned width) {
    switch (radix) {
    case BIG_RADIX_BINARY:
        return std::string(width - bits.size(), '0') + bits;
    case BIG_RADIX_UNSIGNED:
        return write_decimal(bits);
    case BIG_RADIX_SIGNED: {
        // A full-length number has its top bit set, which is the sign. Without the test of the
        // width, zero in a word of no bits would be written as "-0".
        const bool negative = width > 0 && bits.size() == width;
        return negative ? "-" + write_decimal(negated(bits, width)) : write_decimal(bits);
    }
    default:
        return write_digits(bits, bits_per_digit(radix));
    }
}

} // namespace

bool big_convert_radix(const std::string& text, int from_radix, int to_radix, unsigned width,
                       std::string* out) {
    const auto is_radix = [](int radix) { return radix >= BIG_RADIX_BINARY && radix <= BIG_RADIX_SIGNED; };
    std::string bits;
    // The output is left untouched on failure, since it is assigned after everything has been
    // checked.
    if (!is_radix(from_radix) || !is_radix(to_radix) || !read_number(text, from_radix, width, &bits))
        return false;
    *out = write_number(bits, to_radix, width);
    return true;
}
