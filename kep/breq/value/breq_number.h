#pragma once

#include <cstdint>
#include <mvr_data_global_enum.h>
#include <QString>
#include <string>
#include <string_view>

// The value of a bus, of any width, in all radixes in which the editor shows and reads values. A radix is a
// MVR_DATA_GROUP_DISPLAY_TYPE. Digits are one character for each bit; besides '0' and '1' a pattern may hold
// the letters of trigger conditions, which count as 0.
class BREQ_NUMBER {
public:
    // `digits` begins with the first member of the bus, which is its most significant bit unless the order
    // says otherwise.
    explicit BREQ_NUMBER(const QString& digits, bool lsb_to_msb = false);
    // A captured value. Where more digits are asked for than it has, 'X' stands for the missing ones.
    static BREQ_NUMBER from_samples(std::string_view digits, bool lsb_to_msb);

    int get_width() const { return static_cast<int>(m_digits.size()); }
    bool operator==(const BREQ_NUMBER&) const = default;

    // --- the value as text, most significant digit first ---

    // The lowest `digit_count` bits, as they stand in a pattern; all for -1.
    QString to_binary_string(bool suffix, int digit_count = -1) const;
    QString to_unsigned_decimal_string() const;
    QString to_signed_decimal_string() const; // of two's complement
    QString to_sign_magnitude_decimal_string() const;
    // A digit whose last bit is 'X' is 'X'.
    QString to_hex_string(bool suffix) const;
    QString to_octal_string(bool suffix) const;
    QString to_ascii_string(bool quotes) const; // a blank for what cannot be printed
    // Without suffix or quotes. For the mnemonic radixes: binary, or hexadecimal when all bits are letters.
    QString to_radix_string(int radix) const;
    // As the node's cell shows it when no mnemonic symbol stands for it; a pattern that the radix cannot
    // represent bit by bit.
    QString to_node_string(int radix, bool is_representable, bool suffix, bool leading_zeroes) const;

    // --- the value as a number: of the last 32 bits, the first one the most significant ---

    std::uint32_t to_uint() const;
    std::int32_t to_int() const; // of two's complement

    // --- from text to digits ---

    // Exactly `width` digits, the most significant first: higher ones are cut off, missing ones are 0. Null
    // for a decimal text that is no number; see BREQ_RADIX::read.
    static QString from_radix_string(const QString& text, int radix, int width, bool lsb_to_msb = false);
    // The digits that the text needs, with one for the sign in signed radixes. Zeroes in front count only in
    // ASCII texts.
    static int get_binary_width(const QString& text, int radix);

private:
    std::string get_bits() const; // most significant first, letters as 0
    QString to_power_of_two_string(int bits_per_digit) const;

    QString m_digits;
    bool m_lsb_to_msb;
    bool m_is_captured = false;
};

// A fraction, as the session stores the view's zoom.
struct BREQ_DOUBLE {
    int m_numerator = 0;
    int m_denominator = 1;
    int m_default_numerator = 0; // with the denominator 1, when the session has no value

    double get_value() const { return static_cast<double>(m_numerator) / m_denominator; }
};
