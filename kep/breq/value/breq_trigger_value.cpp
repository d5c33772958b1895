/*
 * Translates between what a user types for a bus and the trigger conditions of its signals. A text
 * first loses its marks in breq_drop_marks, which also settles its radix, and is then read either
 * as a pattern with a letter for each bit or as a number that must fit the bus. The result is
 * filled to the width of the bus, turned into bus order and mapped to conditions. The way back,
 * breq_get_trigger_pattern, collects the letters and tells whether the radix can show them. The
 * pattern functions at the end serve values and searches without conditions.
 */
#include "value/breq_trigger_value.h"

#include "value/breq_number.h"
#include "value/breq_radix.h"

#include <algorithm>
#include <mvr_condition_letter.h>
#include <mvr_data_mnemonics_table.h>

namespace {

constexpr QStringView PATTERN_LETTERS = u"01XLFRHE";
constexpr QStringView HEX_PREFIX = u"0x"; // a capital X stands for any value, as cells show it

bool consists_of(const QString& text, QStringView characters) {
    return std::all_of(text.begin(), text.end(),
                       [&](QChar c) { return characters.contains(c, Qt::CaseInsensitive); });
}

bool has_any_of(const QString& text, QStringView characters) {
    return std::any_of(text.begin(), text.end(),
                       [&](QChar c) { return characters.contains(c, Qt::CaseInsensitive); });
}

// Whether a text gives a letter for each bit instead of a number.
bool is_bit_pattern(const QString& text, const BREQ_TRIGGER_VALUE_BUS& bus) {
    const BREQ_RADIX& radix = breq_get_radix(bus.radix);
    if (radix.type == MVR_GTYPE_BIN) return true;
    // "FF" is no decimal number, but one of another radix, unless it has a letter for each bit.
    const QStringView letters = radix.digit_width || text.size() >= bus.width ? u"XLRHFE" : u"XLRH";
    const auto is_letter = [&](QChar c) {
        // What is a digit of the radix proves nothing: X, E and F say no more than "number" on a
        // hexadecimal bus, while L, R and H can only be conditions.
        return letters.contains(c, Qt::CaseInsensitive) && !radix.has_digit(c);
    };
    // "FE" and "1X0" may be either.
    return std::ranges::any_of(text, is_letter) || (radix.digit_width && consists_of(text, PATTERN_LETTERS) &&
                                                    !breq_does_value_fit(text, bus.radix, bus.width));
}

// In binary "0x" is itself a pattern of two signals, so no prefix is looked for there.
bool has_hex_prefix(const QString& text, int radix) {
    return radix != MVR_GTYPE_BIN && text.startsWith(HEX_PREFIX) && text.size() > HEX_PREFIX.size();
}

bool is_number(const QString& text, int radix) {
    const BREQ_RADIX& row = breq_get_radix(radix);
    // Only signed radixes accept a minus; alone it leaves no digits and is no number.
    const QString digits = text.mid(row.sign && text.startsWith('-'));
    return !digits.isEmpty() && std::ranges::all_of(digits, [&](QChar c) { return row.has_digit(c); });
}

// Without 0x, or what cells add: a letter or quotes.
BREQ_UNMARKED_VALUE drop_mark(const QString& text, int radix, int width) {
    // The order of the tests matters. Quotes win over everything, but need a character between
    // them. A fitting text on an ASCII bus is kept whole, so that "12h" there is three characters
    // and not a number with a mark.
    if (text.size() > 2 && text.startsWith('"') && text.endsWith('"'))
        return {text.mid(1, text.size() - 2), MVR_GTYPE_ASCII};
    if (radix == MVR_GTYPE_ASCII && breq_does_value_fit(text, radix, width)) return {text, radix};
    if (has_hex_prefix(text, radix)) return {text.mid(HEX_PREFIX.size()), MVR_GTYPE_HEX};
    // In a hexadecimal number b is a digit, and in a pattern H a condition, as mnemonic tables show it.
    const bool is_digit = radix == MVR_GTYPE_HEX ? text.endsWith('b', Qt::CaseInsensitive)
                                                 : radix == MVR_GTYPE_BIN && text.endsWith('H');
    // The last letter is a mark only if the rest is a number of that row: "17o" is octal 17, while
    // "9o" stays as it is.
    for (const BREQ_RADIX& row : breq_get_radixes())
        if (!is_digit && row.mark && text.endsWith(row.mark, Qt::CaseInsensitive) &&
            is_number(text.chopped(1), row.type))
            return {text.chopped(1), row.number_type};
    return {text, radix};
}

// A null `digits` with is_too_wide set means a readable value that the bus cannot hold; without it
// the text wasn't understood.
struct TYPED_VALUE {
    QString digits; // most significant first; null for a text that is no value of the bus
    bool is_pattern = false;
    bool is_too_wide = false;
};

// Of signals that a pattern doesn't name nothing is asked; a number has zeros there.
QString fill(const QString& digits, int width, bool is_pattern) {
    return digits.right(width).rightJustified(width, is_pattern || has_any_of(digits, u"XLFRHE") ? 'X' : '0');
}

TYPED_VALUE read_pattern(const QString& text, int width) {
    if (!consists_of(text, PATTERN_LETTERS)) return {};
    // Letters beyond the width are accepted if they ask for nothing that a missing signal would
    // contradict: "011" fits 2 signals, "111" doesn't.
    if (!consists_of(text.left(std::max<qsizetype>(text.size() - width, 0)), u"0LX"))
        return {.digits = {}, .is_too_wide = true};
    return {.digits = text, .is_pattern = true};
}

TYPED_VALUE read_value(const QString& text, const BREQ_TRIGGER_VALUE_BUS& bus) {
    const int radix = breq_get_radix(bus.radix).number_type;
    const BREQ_UNMARKED_VALUE value = breq_drop_marks(text, bus);
    // The radix is compared as well, because a pattern recognized by its letters alone keeps its
    // text and only changes to binary.
    const bool is_marked = value.text != text || value.radix != radix;
    if (is_marked ? value.radix == MVR_GTYPE_BIN : is_bit_pattern(text, bus)) {
        TYPED_VALUE pattern = read_pattern(value.text, bus.width);
        // Decides what fill puts in front. On an octal bus of 4 signals "101" doesn't fit as a
        // number and becomes X101, while "101b" is a binary number and becomes 0101.
        pattern.is_pattern = pattern.is_pattern && !is_marked && radix != MVR_GTYPE_BIN;
        return pattern;
    }
    if (!is_number(value.text, value.radix)) return {}; // a typing error, or a misspelt symbol
    if (!breq_does_value_fit(value.text, value.radix, bus.width)) return {.digits = {}, .is_too_wide = true};
    return {.digits = breq_get_radix(value.radix).read(value.text, bus.width)};
}

} // namespace

// Blanks stay at the end, since they are characters of an ASCII value.
QString breq_drop_line_end(QString text) {
    while (!text.isEmpty() && QStringView(u"\t\r\n").contains(text.back()))
        text.chop(1);
    return text;
}

BREQ_UNMARKED_VALUE breq_drop_marks(const QString& text, const BREQ_TRIGGER_VALUE_BUS& bus) {
    const int radix = breq_get_radix(bus.radix).number_type;
    const BREQ_UNMARKED_VALUE value = drop_mark(text, radix, bus.width);
    const bool is_marked = value.text != text;
    // After 0x the text is hexadecimal even if it is too wide, so the caller can report that. Any
    // other mark counts only if the rest fits; otherwise the text may still be a pattern.
    if (has_hex_prefix(text, radix) || (is_marked && breq_does_value_fit(value.text, value.radix, bus.width)))
        return value;
    // A letter for each bit: no number says which bits may have any value.
    const bool has_mark = text.endsWith('b', Qt::CaseInsensitive);
    const QString bits = text.chopped(has_mark);
    // Needs exactly one letter for each signal. On a hexadecimal bus "101b" is thus a pattern for
    // 3 signals, but the number 101B for 16.
    const bool are_bits = bits.size() == bus.width && consists_of(bits, PATTERN_LETTERS) &&
                          (has_mark || bus.is_shown_as_bits || has_any_of(bits, u"X"));
    return are_bits ? BREQ_UNMARKED_VALUE{bits, MVR_GTYPE_BIN} : value;
}

// Collects the letters in member order, without reversing them; only the grouping into digits
// below depends on the bit order.
BREQ_TRIGGER_PATTERN breq_get_trigger_pattern(const std::vector<MVR_DATA_TRIGGER_CONDITION>& members,
                                              int radix, bool lsb_to_msb) {
    BREQ_TRIGGER_PATTERN pattern;
    for (const MVR_DATA_TRIGGER_CONDITION condition : members)
        pattern.letters += mvr_get_condition_letter(condition);
    const qsizetype width = pattern.letters.size();
    const int digit_width = breq_get_radix(radix).digit_width;
    // Edges have no place in a number. An X has one only where a digit can be X, which the loop
    // then checks digit by digit.
    pattern.is_representable = !has_any_of(pattern.letters, digit_width ? u"RFE" : u"RFEX");
    for (qsizetype weight = 0; digit_width && weight < width; weight += digit_width) {
        const qsizetype count = std::min<qsizetype>(digit_width, width - weight);
        // Groups are counted from the lowest bit, as the writers do. With 6 signals and 4 bits for
        // each digit, most significant first, these are the letters 2 to 5 and then 0 and 1.
        const QString digit = pattern.letters.mid(lsb_to_msb ? weight : width - weight - count, count);
        // A digit is X as a whole or not at all: XXXX can be shown in hexadecimal, 1XX0 cannot.
        // The topmost digit is measured by the signals it really has.
        if (digit.contains('X') && digit.count('X') < count) pattern.is_representable = false;
    }
    return pattern;
}

// Gives one condition for each signal, in member order, or none when there is no valid value. A
// symbol's pattern takes precedence, and the text isn't looked at then.
std::vector<MVR_DATA_TRIGGER_CONDITION> breq_read_trigger_value(const QString& text,
                                                                const BREQ_TRIGGER_VALUE_BUS& bus,
                                                                const QString& symbol_pattern,
                                                                bool* is_too_wide) {
    const TYPED_VALUE value =
        symbol_pattern.isEmpty() ? read_value(text, bus) : read_pattern(symbol_pattern, bus.width);
    if (is_too_wide) *is_too_wide = value.is_too_wide;
    if (value.digits.isEmpty()) return {};
    QString pattern = fill(value.digits, bus.width, value.is_pattern);
    // Everything up to here has the most significant digit first; the conditions must follow the
    // members.
    if (bus.lsb_to_msb) std::reverse(pattern.begin(), pattern.end());
    std::vector<MVR_DATA_TRIGGER_CONDITION> conditions;
    for (const QChar letter : pattern)
        conditions.push_back(mvr_read_pattern_letter(letter.toLatin1()));
    return conditions;
}

// Fills with zeros here because fill would put X before a short pattern, and the symbol would then
// match more values than its own. Null when the table gives no value.
QString breq_get_symbol_pattern(const MVR_DATA_MNEMONICS_TABLE& table, const QString& symbol, int width) {
    const QString pattern = QString::fromUtf8(table.get_value(symbol.toStdString()));
    return pattern.isEmpty() ? QString() : pattern.rightJustified(width, '0');
}

// Sends the pattern through conditions and back to letters, so that both sides are compared in the
// same spelling and order. An empty pattern yields no conditions and doesn't match a bus that has
// signals.
bool breq_is_exact(const QString& symbol_pattern, const BREQ_TRIGGER_PATTERN& members, bool lsb_to_msb) {
    const BREQ_TRIGGER_VALUE_BUS bus{MVR_GTYPE_MNEMONICS, static_cast<int>(members.letters.size()),
                                     lsb_to_msb};
    return breq_get_trigger_pattern(breq_read_trigger_value({}, bus, symbol_pattern), bus.radix, lsb_to_msb)
               .letters == members.letters;
}

// Checks only the width: a signed text that is no number needs 0 digits and passes, so callers
// test is_number as well.
bool breq_does_value_fit(const QString& text, int radix, int width) {
    const BREQ_RADIX& row = breq_get_radix(radix);
    if (row.sign) return BREQ_NUMBER::get_binary_width(text, radix) <= width;
    const QString digits = row.read(text, width);
    const QString surplus = digits.left(std::max<qsizetype>(digits.size() - width, 0));
    const qsizetype zeros = std::ranges::find_if(surplus, [](QChar c) { return c != '0'; }) - surplus.begin();
    // Zeros in front may exceed the bus, and so may part of one digit X. On 3 signals a
    // hexadecimal "X" has one surplus X and fits, "F" has a surplus 1 and doesn't, and "XX" has 5
    // surplus digits, more than belong to one digit.
    return surplus.size() - zeros < std::max(row.digit_width, 1) && consists_of(surplus.mid(zeros), u"X");
}

// Fills with zeros even before an X, unlike breq_get_condition_pattern: hexadecimal "X1" on 12
// signals is 0000XXXX0001 here and XXXXXXXX0001 there. Both cut off what is too wide without a
// word, and give capitals because binary texts keep the case in which they were typed.
QString breq_get_value_pattern(const QString& text, int radix, int width) {
    return is_number(text, radix) ? BREQ_NUMBER::from_radix_string(text, radix, width).toUpper() : QString();
}

QString breq_get_condition_pattern(const QString& text, int radix, int width) {
    return is_number(text, radix) ? fill(breq_get_radix(radix).read(text, width), width, false).toUpper()
                                  : QString();
}

QString breq_get_search_pattern(const QString& text, int radix, int width) {
    // Trims only what isn't a number yet, because on an ASCII bus blanks at the ends belong to the
    // value.
    const BREQ_UNMARKED_VALUE value =
        breq_drop_marks(is_number(text, radix) ? text : text.trimmed(), {radix, width});
    if (!breq_does_value_fit(value.text, value.radix, width)) return {};
    // A search compares levels, so H and L become plain digits: "1XHL" on 4 signals gives 1X10.
    // Patterns that still hold an edge give null.
    QString pattern =
        breq_get_value_pattern(value.text, value.radix, width).replace('H', '1').replace('L', '0');
    return consists_of(pattern, u"01X") ? pattern : QString();
}
