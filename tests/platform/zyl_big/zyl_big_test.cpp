/*
 * Checks big_convert_radix on numbers of a given bit width, with tables of accepted and refused
 * input.
 */
#include <gtest/gtest.h>
#include <zyl_big.h>

namespace {

constexpr int BIN = 0, UNS = 1, HEX = 2, OCT = 3, SIG = 4;

std::string convert(const std::string& text, int from, int to, unsigned width) {
    // Tells apart a conversion that reports success without writing a result ("unchanged") and one
    // that refuses ("false").
    std::string out = "unchanged";
    return big_convert_radix(text, from, to, width, &out) ? out : "false";
}

} // namespace

TEST(ZylBig, Converts) {
    // Binary output is padded to the width. Signed values are two's complement: in 5 bits -16 is
    // 32 - 16 = 16, hence 10000. The 80-bit rows exceed any 64-bit integer, and leading zeros such
    // as in "007" do not count against the width.
    const struct {
        const char* text;
        int from, to;
        unsigned width;
        const char* out;
    } cases[] = {
        {"5", HEX, BIN, 8, "00000101"},
        {"aB", HEX, BIN, 8, "10101011"},
        {"17", OCT, BIN, 6, "001111"},
        {"0", UNS, BIN, 3, "000"},
        {"255", UNS, BIN, 8, "11111111"},
        {"-1", SIG, BIN, 5, "11111"},
        {"-16", SIG, BIN, 5, "10000"},
        {"15", SIG, BIN, 5, "01111"},
        {"-0", SIG, BIN, 2, "00"},
        {"11111", BIN, SIG, 5, "-1"},
        {"10000", BIN, SIG, 5, "-16"},
        {"01111", BIN, SIG, 5, "15"},
        {"000", BIN, HEX, 3, "0"},
        {"1101111", BIN, OCT, 7, "157"},
        {"FFFFFFFFFFFFFFFFFFFF", HEX, UNS, 80, "1208925819614629174706175"},
        {"1208925819614629174706175", UNS, HEX, 80, "FFFFFFFFFFFFFFFFFFFF"},
        {"-604462909807314587353088", SIG, HEX, 80, "80000000000000000000"},
        {"007", HEX, BIN, 3, "111"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(convert(c.text, c.from, c.to, c.width), c.out) << c.text;
}

TEST(ZylBig, RefusesWhatDoesNotFit) {
    // Eight bits hold 0 to 255 unsigned and -128 to 127 signed, so 256, 128 and -129 fail by one.
    // The last row uses 5, which is no radix.
    const struct {
        const char* text;
        int from;
        unsigned width;
    } cases[] = {
        {"", HEX, 8},     {"-", SIG, 8},  {"2", BIN, 8},   {"8", OCT, 8},   {"G", HEX, 8},
        {"-1", UNS, 8},   {"A", UNS, 8},  {"256", UNS, 8}, {"100", HEX, 8}, {"128", SIG, 8},
        {"-129", SIG, 8}, {"1 ", HEX, 8}, {"1", 5, 8},
    };
    for (const auto& c : cases)
        EXPECT_EQ(convert(c.text, c.from, BIN, c.width), "false") << c.text;
}
