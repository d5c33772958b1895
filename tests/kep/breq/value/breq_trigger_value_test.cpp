/*
 * Checks how text for a trigger value becomes one condition for each member of a bus, and which
 * patterns a radix can show. Two helpers translate between condition vectors and strings of
 * letters, so that the tables can be written and compared as text. An empty result means that the
 * text was refused, and a separate flag tells whether it needed too many bits. One test sends the
 * text that BREQ_NUMBER makes for a cell back through the reader, which ties the two together: a
 * change to how values are shown must be matched by how they are read.
 */
#include "value/breq_trigger_value.h"

#include <cmath>
#include <gtest/gtest.h>
#include <mvr_condition_letter.h>
#include <tuple>
#include <value/breq_number.h>

namespace {

// The first letter is the first member. A letter that is not listed, such as the ? used below,
// stands for a disabled member.
std::vector<MVR_DATA_TRIGGER_CONDITION> conditions(const QString& letters) {
    std::vector<MVR_DATA_TRIGGER_CONDITION> result;
    for (const QChar letter : letters)
        result.push_back(letter == '1'   ? MVR_CTYPE_HIGH
                         : letter == '0' ? MVR_CTYPE_LOW
                         : letter == 'R' ? MVR_CTYPE_RISING_EDGE
                         : letter == 'F' ? MVR_CTYPE_FALLING_EDGE
                         : letter == 'E' ? MVR_CTYPE_EITHER_EDGE
                         : letter == 'X' ? MVR_CTYPE_DONT_CARE
                                         : MVR_CTYPE_DISABLE);
    return result;
}

// An empty vector gives an empty string, which is how the tables below write a refusal.
QString letters(const std::vector<MVR_DATA_TRIGGER_CONDITION>& conditions) {
    QString text;
    for (const MVR_DATA_TRIGGER_CONDITION condition : conditions)
        text += mvr_get_condition_letter(condition);
    return text;
}

} // namespace

TEST(BREQ_TRIGGER_VALUE, tells_which_patterns_a_radix_can_show) {
    // A hexadecimal or octal digit can show its group if the bits are all known or all X. Groups
    // start at the least significant end: 10XXXX is 10|XXXX and fits, while XXXX10 is XX|XX10 and
    // fits only if the first member is the least significant, as it then reads 01|XXXX. Decimal
    // radices need every bit known, and an edge has no digit.
    struct {
        const char* members;
        int radix;
        bool lsb_to_msb;
        bool is_representable;
    } const cases[] = {
        {"0001XXXX", MVR_GTYPE_HEX, false, true},       {"10XXXX", MVR_GTYPE_HEX, false, true},
        {"0X11", MVR_GTYPE_HEX, false, false},          {"XXXX10", MVR_GTYPE_HEX, true, true},
        {"XXXX10", MVR_GTYPE_HEX, false, false},        {"1XXX", MVR_GTYPE_OCT, false, true},
        {"1XXX", MVR_GTYPE_UNSIGNED_DEC, false, false}, {"1010", MVR_GTYPE_UNSIGNED_DEC, false, true},
        {"1R10", MVR_GTYPE_HEX, false, false},          {"XXXX", MVR_GTYPE_MNEMONICS, false, true},
        {"XXXX", MVR_GTYPE_BIN, false, false},
    };
    for (const auto& c : cases) {
        const BREQ_TRIGGER_PATTERN pattern =
            breq_get_trigger_pattern(conditions(c.members), c.radix, c.lsb_to_msb);
        // The letters keep the order of the members, whatever lsb_to_msb says.
        EXPECT_EQ(pattern.letters, c.members);
        EXPECT_EQ(pattern.is_representable, c.is_representable) << c.members << " " << c.radix;
    }
    // A disabled member is shown like one that does not matter.
    EXPECT_EQ(breq_get_trigger_pattern(conditions("1?0"), MVR_GTYPE_BIN, false).letters, "1X0");
}

TEST(BREQ_TRIGGER_VALUE, reads_what_is_typed_for_a_bus) {
    // A number is preferred while it fits the bus. FE on eight bits is 11111110; on four bits it
    // would need eight, so it is read as two edge letters and gives XXFE. Numbers are filled up
    // with 0 but letters with X, as in 0001 for "1" and XX10 for "hL".
    struct {
        const char* text;
        // Radix, width, lsb_to_msb, and whether the cell shows bits instead of the radix. With the
        // last one set, 00000011 on a hexadecimal bus is eight bits and not a number of eight
        // digits.
        BREQ_TRIGGER_VALUE_BUS bus;
        // In the order of the members: 7 on a bus with its least significant bit first is
        // 11100000.
        const char* members;
        // The bits of the mnemonic that the text names, or empty if there is none. A symbol that
        // is shorter than the bus leaves the members in front at X: 01 gives XX01.
        const char* symbol = "";
    } const cases[] = {
        {"FE", {MVR_GTYPE_HEX, 8}, "11111110"},
        {"FE", {MVR_GTYPE_HEX, 4}, "XXFE"},
        {"2X", {MVR_GTYPE_HEX, 8}, "0010XXXX"},
        {"X", {MVR_GTYPE_HEX, 8}, "XXXXXXXX"},
        // A letter for each bit where a number would need more bits than there are.
        {"1X0", {MVR_GTYPE_HEX, 3}, "1X0"},
        {"1XXXXXX0", {MVR_GTYPE_HEX, 8}, "1XXXXXX0"},
        {"XX1XXXXX", {MVR_GTYPE_HEX, 8}, "XX1XXXXX"},
        {"1X0", {MVR_GTYPE_OCT, 3}, "1X0"},
        {"1X0", {MVR_GTYPE_HEX, 12}, "0001XXXX0000"},
        // As the cell shows it.
        {"10h", {MVR_GTYPE_HEX, 8}, "00010000"},
        {"1Bh", {MVR_GTYPE_HEX, 8}, "00011011"},
        {"7h", {MVR_GTYPE_MNEMONICS, 8}, "00000111"},
        {"Xh", {MVR_GTYPE_HEX, 3}, "XXX"},
        {"17o", {MVR_GTYPE_OCT, 6}, "001111"},
        {"110b", {MVR_GTYPE_BIN, 4}, "0110"},
        {"1XR0b", {MVR_GTYPE_HEX, 4, false, true}, "1XR0"},
        {"\"B\"", {MVR_GTYPE_ASCII, 8}, "01000010"},
        {"1XXXXXXH", {MVR_GTYPE_HEX, 8}, "1XXXXXX1"},
        {"XXXXXXXH", {MVR_GTYPE_HEX, 8}, "XXXXXXX1"},
        {"5", {MVR_GTYPE_UNSIGNED_DEC, 3}, "101"},
        {"-1", {MVR_GTYPE_SIGNED_DEC, 4}, "1111"},
        {"1r", {MVR_GTYPE_UNSIGNED_DEC, 4}, "XX1R"},
        {"7", {MVR_GTYPE_HEX, 8, true}, "11100000"},
        {"1", {MVR_GTYPE_BIN, 4}, "0001"},
        {"hL", {MVR_GTYPE_BIN, 4}, "XX10"},
        {"1a", {MVR_GTYPE_BIN, 4}, ""},
        {"", {MVR_GTYPE_HEX, 4}, ""},
        // No numbers.
        {"1 2", {MVR_GTYPE_UNSIGNED_DEC, 8}, ""},
        {"+5", {MVR_GTYPE_BAR_SIGNED, 8}, ""},
        {"12 ", {MVR_GTYPE_LINE, 8}, ""},
        {"-5", {MVR_GTYPE_UNSIGNED_DEC, 8}, ""},
        {"1,5", {MVR_GTYPE_HEX, 8}, ""},
        {"1 5", {MVR_GTYPE_HEX, 8}, ""},
        {"19", {MVR_GTYPE_OCT, 6}, ""},
        {"\xc3\xa4", {MVR_GTYPE_ASCII, 8}, ""},
        // A small x belongs to a prefix, a capital one is a digit.
        {"0x1F", {MVR_GTYPE_HEX, 8}, "00011111"},
        {"0x7", {MVR_GTYPE_HEX, 3, false, true}, "111"},
        {"0X1F", {MVR_GTYPE_HEX, 16}, "0000XXXX00011111"},
        {"0x1G", {MVR_GTYPE_HEX, 8}, ""},
        {"0x100", {MVR_GTYPE_UNSIGNED_DEC, 12}, "000100000000"},
        {"0x17", {MVR_GTYPE_OCT, 6}, "010111"},
        {"0x41", {MVR_GTYPE_ASCII, 8}, "01000001"},
        {"0x1", {MVR_GTYPE_BIN, 4}, "X0X1"},
        // Hexadecimal numbers, not edges.
        {"FF", {MVR_GTYPE_UNSIGNED_DEC, 8}, ""},
        {"1E", {MVR_GTYPE_LINE_SIGNED, 8}, ""},
        {"FF", {MVR_GTYPE_SIGNED_DEC, 2}, "FF"},
        // Symbols, and what could be one.
        {"IDLE", {MVR_GTYPE_MNEMONICS, 4}, "XX01", "01"},
        {"Done", {MVR_GTYPE_MNEMONICS, 8}, ""},
        {"Half", {MVR_GTYPE_MNEMONICS, 8}, ""},
        {"3", {MVR_GTYPE_MNEMONICS, 4}, "0011"},
        // The cell shows bits, so bits are typed.
        {"1111", {MVR_GTYPE_UNSIGNED_DEC, 4, false, true}, "1111"},
        {"00000011", {MVR_GTYPE_HEX, 8, false, true}, "00000011"},
        {"XXXXXXX1", {MVR_GTYPE_ASCII, 8, false, true}, "XXXXXXX1"},
        {"7", {MVR_GTYPE_UNSIGNED_DEC, 4, false, true}, "0111"},
    };
    for (const auto& c : cases) {
        // Starts as true so that the call has to clear it, also for text that is refused because
        // it is no number.
        bool is_too_wide = true;
        EXPECT_EQ(letters(breq_read_trigger_value(c.text, c.bus, c.symbol, &is_too_wide)), c.members)
            << c.text << " " << c.bus.radix;
        EXPECT_FALSE(is_too_wide) << c.text;
    }
}

TEST(BREQ_TRIGGER_VALUE, reads_back_what_cells_show) {
    // Goes through each string of 0, 1 and X up to seven members: 3279 patterns, each in two
    // radices, two bit orders, and with and without a suffix. Seven bits give two hexadecimal or
    // three octal groups, so incomplete leading groups occur too.
    for (const int radix : {MVR_GTYPE_HEX, MVR_GTYPE_OCT})
        for (const bool lsb_to_msb : {false, true})
            for (int width = 1; width <= 7; ++width)
                for (int number = 0; number < std::pow(3, width); ++number) {
                    QString members;
                    // The digits of the number to base 3 choose the letters, lowest first: 5 with
                    // width 2 gives "X1". The loop stops at the width and not when the rest is 0,
                    // so that the remaining members become 0.
                    for (int rest = number; members.size() < width; rest /= 3)
                        members += QStringView(u"01X")[rest % 3];
                    // This decides twice below: the cell shows bits if the radix can't show the
                    // pattern, and the bus must say so, or those bits could be read as digits.
                    const bool is_representable =
                        breq_get_trigger_pattern(conditions(members), radix, lsb_to_msb).is_representable;
                    for (const bool suffix : {false, true}) {
                        const QString text = BREQ_NUMBER(members, lsb_to_msb)
                                                 .to_node_string(radix, is_representable, suffix, false);
                        const BREQ_TRIGGER_VALUE_BUS bus{radix, width, lsb_to_msb, !is_representable};
                        // An assertion, so that the first mismatch ends the test instead of
                        // printing thousands.
                        ASSERT_EQ(letters(breq_read_trigger_value(text, bus)), members)
                            << text.toStdString() << " " << radix;
                    }
                }
}

// Whatever the radix of the bus that it is typed for, in cells and in searches.
TEST(BREQ_TRIGGER_VALUE, takes_what_others_show_as_they_mean_it) {
    // The suffix, the quotes or the number of letters tell what is meant, so the expected bits are
    // the same for each radix in the loop.
    const struct {
        const char* text;
        const char* members;
    } cases[] = {
        {"10h", "00010000"},      {"43h", "01000011"},       {"4Xh", "0100XXXX"}, {"17o", "00001111"},
        {"\"C\"", "01000011"},    {"00000101b", "00000101"}, {"1XXb", "1XX"},     {"00X", "00X"},
        {"1XX0XX01", "1XX0XX01"}, {"101b", "101"},           {"1R0Xb", "1R0X"},
    };
    for (const int radix : {MVR_GTYPE_HEX, MVR_GTYPE_OCT, MVR_GTYPE_BIN, MVR_GTYPE_UNSIGNED_DEC,
                            MVR_GTYPE_SIGNED_DEC, MVR_GTYPE_SIGN_MAGNITUDE_DEC, MVR_GTYPE_ASCII,
                            MVR_GTYPE_MNEMONICS, MVR_GTYPE_BAR, MVR_GTYPE_LINE_SIGNED})
        for (const auto& [text, members] : cases) {
            const QString bits = members;
            // The bus is just as wide as the expected bits, so nothing is filled up beyond what
            // the row spells out: 17o is 00001111 on eight bits.
            const int width = static_cast<int>(bits.size());
            EXPECT_EQ(letters(breq_read_trigger_value(text, {radix, width})), bits) << text << " " << radix;
            // A search looks for values and has no edges, so 1R0Xb gives an empty pattern here
            // although the trigger value accepts it.
            EXPECT_EQ(breq_get_search_pattern(text, radix, width), bits.contains('R') ? QString() : bits)
                << text << " " << radix;
        }
    // Where a text can be two things, it is what the bus itself shows.
    const std::tuple<const char*, BREQ_TRIGGER_VALUE_BUS, const char*> own_texts[] = {
        {"5h", {MVR_GTYPE_ASCII, 16}, "0011010101101000"},
        {"1b", {MVR_GTYPE_HEX, 8}, "00011011"},
        {"10H", {MVR_GTYPE_BIN, 4}, "X101"}, // as mnemonic tables show it
        {"Xh", {MVR_GTYPE_HEX, 2}, "XX"},
    };
    // On an ASCII bus of 16 bits "5h" is two characters, 00110101 and 01101000. On a hexadecimal
    // bus of eight bits "1b" is the digits 1 and B, not a single bit with a suffix.
    for (const auto& [text, bus, members] : own_texts)
        EXPECT_EQ(letters(breq_read_trigger_value(text, bus)), members) << text;
}

TEST(BREQ_TRIGGER_VALUE, refuses_what_needs_more_bits_than_the_bus_has) {
    // Many rows miss by a single bit: 9 needs four bits, 300 needs nine, and 8 or -9 as signed
    // numbers need five. The texts are well formed, so their width is the reason for the refusal.
    const std::pair<const char*, BREQ_TRIGGER_VALUE_BUS> cases[] = {
        {"9", {MVR_GTYPE_HEX, 3}},        {"123", {MVR_GTYPE_HEX, 8}},
        {"0x1F", {MVR_GTYPE_HEX, 4}},     {"123h", {MVR_GTYPE_MNEMONICS, 8}},
        {"101", {MVR_GTYPE_BIN, 2}},      {"300", {MVR_GTYPE_UNSIGNED_DEC, 8}},
        {"8", {MVR_GTYPE_SIGNED_DEC, 4}}, {"-9", {MVR_GTYPE_LINE_SIGNED, 4}},
        {"AB", {MVR_GTYPE_ASCII, 8}},     {"10h", {MVR_GTYPE_UNSIGNED_DEC, 3}},
    };
    for (const auto& [text, bus] : cases) {
        // Starts as false here, the reverse of the test for accepted text, so that the call itself
        // must set it.
        bool is_too_wide = false;
        EXPECT_TRUE(breq_read_trigger_value(text, bus, {}, &is_too_wide).empty()) << text;
        EXPECT_TRUE(is_too_wide) << text;
    }
    // The symbol has four bits and the bus three; it is refused as a whole and not cut down to the
    // low bits.
    EXPECT_TRUE(breq_read_trigger_value("alarm", {MVR_GTYPE_MNEMONICS, 3}, "1001").empty())
        << "the table is for more bits";
}

TEST(BREQ_TRIGGER_VALUE, makes_patterns_of_dialog_values) {
    // Small letters come back as capitals, and an edge is allowed here, unlike in the search
    // patterns below.
    EXPECT_EQ(breq_get_value_pattern("1x0r", MVR_GTYPE_BIN, 4), "1X0R");
    EXPECT_EQ(breq_get_value_pattern("1F", MVR_GTYPE_HEX, 8), "00011111");
    // A minus counts only at the front of a number.
    EXPECT_EQ(breq_get_value_pattern("1-2", MVR_GTYPE_SIGNED_DEC, 8), "");
    EXPECT_EQ(breq_get_value_pattern("1,5", MVR_GTYPE_HEX, 8), "");
    // The letters for high and low become 1 and 0, since a search compares values.
    EXPECT_EQ(breq_get_search_pattern("hLx1", MVR_GTYPE_BIN, 4), "10X1");
    EXPECT_EQ(breq_get_search_pattern("1R", MVR_GTYPE_BIN, 4), "");
    EXPECT_EQ(breq_get_search_pattern("9", MVR_GTYPE_HEX, 3), "") << "no value of three bits";
    // The digit 4 is 0100, whose leading zero may be dropped to fit three bits.
    EXPECT_EQ(breq_get_search_pattern("0x4", MVR_GTYPE_HEX, 3), "100");
    EXPECT_EQ(breq_get_search_pattern("\"A\"", MVR_GTYPE_ASCII, 8), "01000001");
    // With a capital X this is no prefix but three digits, and the middle one leaves its four bits
    // open.
    EXPECT_EQ(breq_get_search_pattern("0X4", MVR_GTYPE_HEX, 12), "0000XXXX0100");
}
