/*
 * Checks how BREQ_NUMBER writes a string of bit letters in a radix, and how its static functions
 * read text back into bits and tell how many bits a text needs. The digits may be 0 and 1, X, or
 * an edge letter such as R. Most tests walk a table of independent cases, so a row can be added
 * anywhere; the radix or text printed on failure tells which row it was.
 */
#include "value/breq_number.h"

#include <gtest/gtest.h>
#include <mvr_data_global_enum.h>

namespace {

constexpr int BIN = MVR_GTYPE_BIN, SIGNED = MVR_GTYPE_SIGNED_DEC, MAGNITUDE = MVR_GTYPE_SIGN_MAGNITUDE_DEC,
              UNSIGNED = MVR_GTYPE_UNSIGNED_DEC, HEX = MVR_GTYPE_HEX, OCT = MVR_GTYPE_OCT,
              ASCII = MVR_GTYPE_ASCII;

} // namespace

TEST(BREQ_NUMBER, shows_a_value_in_every_radix) {
    // Hexadecimal and octal digits are grouped from the least significant bit: 10110 is 1|0110,
    // "16", and 10|110, "26". A group with an X in it shows as X, even 1X1X. For sign and
    // magnitude the first bit is only the sign, so 10000000 is "-0" and 1011 is "-3". A character
    // that can't be printed becomes a space.
    struct {
        const char* digits;
        // If true, the first digit is the least significant: 10000000 then means 00000001, which
        // is 1 in each radix.
        bool lsb_to_msb;
        int radix;
        const char* text;
    } const cases[] = {
        {"10000000", false, UNSIGNED, "128"},
        {"10000000", false, SIGNED, "-128"},
        {"10000000", false, MAGNITUDE, "-0"},
        {"10000000", false, HEX, "80"},
        {"10000000", false, OCT, "200"},
        {"10000000", true, UNSIGNED, "1"},
        {"10000000", true, HEX, "01"},
        {"10000000", true, SIGNED, "1"},
        {"10000000", true, BIN, "00000001"},
        {"10110", false, HEX, "16"},
        {"10110", false, OCT, "26"},
        {"1000", false, SIGNED, "-8"},
        {"1", false, SIGNED, "-1"},
        {"1011", false, MAGNITUDE, "-3"},
        {"01000001", false, ASCII, "A"},
        {"00000111", false, ASCII, " "},
        {"1X0R", false, BIN, "1X0R"},
        {"0001XXXX", false, HEX, "1X"},
        {"1X1X", false, HEX, "X"},
        {"XXXX", false, MVR_GTYPE_MNEMONICS, "X"},
        {"X1XX", false, MVR_GTYPE_MNEMONICS, "X1XX"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(BREQ_NUMBER(c.digits, c.lsb_to_msb).to_radix_string(c.radix), c.text)
            << c.digits << " " << c.radix;

    // The flag adds the suffix b. A width of 6 fills the four samples up with X in front, but
    // leaves 1X0R as it is.
    EXPECT_EQ(BREQ_NUMBER::from_samples("1011", false).to_binary_string(true, 6), "XX1011b");
    EXPECT_EQ(BREQ_NUMBER("1X0R").to_binary_string(true, 6), "1X0Rb");
    // A smaller width keeps the least significant bits: 1011 ends in 11, while read from the other
    // end it is 1101 and ends in 01.
    EXPECT_EQ(BREQ_NUMBER("1011").to_binary_string(false, 2), "11");
    EXPECT_EQ(BREQ_NUMBER("1011", true).to_binary_string(false, 2), "01");
    EXPECT_EQ(BREQ_NUMBER("01000001").to_ascii_string(true), "\"A\"");
}

TEST(BREQ_NUMBER, leaves_leading_zeroes_out_of_cells) {
    // One zero stays where nothing else would be left, and also before an X: 0000XXXX is "0Xh",
    // since "Xh" would mean that all eight bits are X. Decimal numbers get no suffix even if one
    // is asked for, and a value without a mnemonic is shown in hexadecimal.
    struct {
        const char* digits;
        int radix;
        bool suffix;
        const char* text;
    } const cases[] = {
        {"0000000000001010", HEX, false, "A"},
        {"0000000000000000", HEX, false, "0"},
        {"0000000000000000", HEX, true, "0h"},
        {"00101", BIN, true, "101b"},
        {"0000000R", BIN, true, "0000000Rb"}, // "R" would leave the others open
        {"0000XXXX", HEX, true, "0Xh"},
        {"000000", OCT, true, "0o"},
        {"00000101", UNSIGNED, true, "5"},
        {"00000101", MVR_GTYPE_LINE_SIGNED, true, "5"},
        {"00000101", MVR_GTYPE_MNEMONICS, true, "5h"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(BREQ_NUMBER(c.digits).to_node_string(c.radix, true, c.suffix, false), c.text) << c.digits;
    EXPECT_EQ(BREQ_NUMBER("0000").to_node_string(HEX, true, true, true), "0h");
    // With the second argument false the radix is set aside: the bits are shown with b, and their
    // leading zero stays.
    EXPECT_EQ(BREQ_NUMBER("01X1").to_node_string(HEX, false, true, true), "01X1b");
}

TEST(BREQ_NUMBER, reads_text_in_every_radix) {
    // The result has exactly the given width. Higher bits are dropped without notice: 19 is 10011
    // and gives 0011. Negative numbers are two's complement for SIGNED, so -3 is 1101, and a sign
    // bit before the amount for MAGNITUDE, 1011; UNSIGNED ignores the minus. Empty text is zero,
    // whereas text that is no number gives an empty string.
    struct {
        const char* text;
        int radix;
        int width;
        const char* digits;
    } const cases[] = {
        {"1F", HEX, 6, "011111"},     {"x", HEX, 2, "XX"},         {"g1", HEX, 4, "0001"},
        {"1X0", BIN, 5, "001X0"},     {"17", OCT, 6, "001111"},    {"A", ASCII, 8, "01000001"},
        {"5", UNSIGNED, 4, "0101"},   {"-5", UNSIGNED, 4, "0101"}, {"-3", SIGNED, 4, "1101"},
        {"-3", MAGNITUDE, 4, "1011"}, {"-0", SIGNED, 4, "0000"},   {"-8", SIGNED, 4, "1000"},
        {"19", UNSIGNED, 4, "0011"},  {"", UNSIGNED, 4, "0000"},   {"", HEX, 4, "0000"},
        {"1 2", UNSIGNED, 4, ""},     {"+5", SIGNED, 4, ""},       {"12 ", UNSIGNED, 4, ""},
        {"-", SIGNED, 4, ""},
    };
    for (const auto& c : cases)
        EXPECT_EQ(BREQ_NUMBER::from_radix_string(c.text, c.radix, c.width), c.digits)
            << c.text << " " << c.radix;
    // The last argument puts the least significant bit first: 011111 becomes 111110.
    EXPECT_EQ(BREQ_NUMBER::from_radix_string("1F", HEX, 6, true), "111110");
}

TEST(BREQ_NUMBER, tells_how_many_digits_a_text_needs) {
    // Since from_radix_string drops what does not fit, this width is the way to notice it. Leading
    // zeroes don't count, but an X does. Four signed bits hold -8 to 7, so 8 and -9 need five;
    // with sign and magnitude both 8 and -8 need four bits and the sign.
    struct {
        const char* text;
        int radix;
        int width;
    } const cases[] = {
        {"0F", HEX, 4},    {"000", HEX, 0},     {"255", UNSIGNED, 8}, {"", HEX, 0},
        {"0011", BIN, 2},  {"X1", BIN, 2},      {"ab", ASCII, 16},    {"-8", SIGNED, 4},
        {"-9", SIGNED, 5}, {"-1", SIGNED, 1},   {"7", SIGNED, 4},     {"8", SIGNED, 5},
        {"0", SIGNED, 1},  {"8", MAGNITUDE, 5}, {"-8", MAGNITUDE, 5}, {"", SIGNED, 0},
    };
    for (const auto& c : cases)
        EXPECT_EQ(BREQ_NUMBER::get_binary_width(c.text, c.radix), c.width) << c.text;
}

TEST(BREQ_NUMBER, takes_any_width) {
    // A one and 5000 zeroes, far beyond any built-in integer type.
    const QString digits = '1' + QString(5000, '0');
    const QString decimal = BREQ_NUMBER(digits).to_unsigned_decimal_string();
    // 5000 times log10(2) is about 1505.15, hence 1506 digits.
    EXPECT_EQ(decimal.size(), 1506); // of 2 to the power 5000
    EXPECT_TRUE(decimal.startsWith("1412467032"));
    EXPECT_EQ(BREQ_NUMBER::from_radix_string(decimal, UNSIGNED, 5001), digits);
    // Each four zeroes make one digit, 5000 / 4 = 1250, and the leading one stands in a group of
    // its own.
    EXPECT_EQ(BREQ_NUMBER(digits).to_hex_string(false), '1' + QString(1250, '0'));
}

TEST(BREQ_NUMBER, is_a_number_for_charts) {
    // The sign is taken from the number's own first bit and not from bit 31: 1111 is -1, but 0111
    // is 7.
    EXPECT_EQ(BREQ_NUMBER("1111").to_int(), -1);
    EXPECT_EQ(BREQ_NUMBER("1111").to_uint(), 15u);
    EXPECT_EQ(BREQ_NUMBER("0111").to_int(), 7);
    EXPECT_EQ(BREQ_NUMBER(QString(32, '1')).to_int(), -1);
}
