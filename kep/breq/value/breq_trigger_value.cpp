#include "value/breq_trigger_value.h"

#include "value/breq_number.h"

#include <algorithm>
#include <mvr_condition_letter.h>

namespace {

constexpr QStringView PATTERN_LETTERS = u"01XLFRHE";

bool consists_of(const QString& text, QStringView characters) {
    return std::all_of(text.begin(), text.end(),
                       [&](QChar c) { return characters.contains(c, Qt::CaseInsensitive); });
}

bool has_any_of(const QString& text, QStringView characters) {
    return std::any_of(text.begin(), text.end(),
                       [&](QChar c) { return characters.contains(c, Qt::CaseInsensitive); });
}

// Bits that share a digit, for radixes that can write "any value" as a digit; 0 for the others.
int get_digit_width(int radix) {
    switch (radix) {
    case MVR_GTYPE_HEX:
    case MVR_GTYPE_MNEMONICS:
    case MVR_GTYPE_MNEMONICS_PLUG_IN:
        return 4;
    case MVR_GTYPE_OCT:
        return 3;
    default:
        return 0;
    }
}

// The radix in which a bus's texts are read, charts and tables being numbers too.
int get_number_radix(int radix) {
    switch (radix) {
    case MVR_GTYPE_MNEMONICS:
    case MVR_GTYPE_MNEMONICS_PLUG_IN:
        return MVR_GTYPE_HEX;
    case MVR_GTYPE_BAR:
    case MVR_GTYPE_LINE:
        return MVR_GTYPE_UNSIGNED_DEC;
    case MVR_GTYPE_BAR_SIGNED:
    case MVR_GTYPE_LINE_SIGNED:
        return MVR_GTYPE_SIGNED_DEC;
    default:
        return radix;
    }
}

// Whether a text gives a letter for each bit instead of a number.
bool is_bit_pattern(const QString& text, const BREQ_TRIGGER_VALUE_BUS& bus) {
    if (bus.is_shown_as_bits && text.size() == bus.width && consists_of(text, PATTERN_LETTERS)) return true;
    switch (get_number_radix(bus.radix)) {
    case MVR_GTYPE_BIN:
        return true;
    case MVR_GTYPE_SIGNED_DEC:
    case MVR_GTYPE_SIGN_MAGNITUDE_DEC:
    case MVR_GTYPE_UNSIGNED_DEC:
        return has_any_of(text, u"XLFRHE");
    case MVR_GTYPE_OCT:
        return has_any_of(text, u"LFRHE");
    case MVR_GTYPE_HEX:
        // "FE" may be either.
        return has_any_of(text, u"LRH") ||
               (consists_of(text, u"01FE") && BREQ_NUMBER::get_binary_width(text, MVR_GTYPE_HEX) > bus.width);
    default:
        return false;
    }
}

// Most significant first; null for a text that is no value of the bus.
QString read_pattern(const QString& text, const BREQ_TRIGGER_VALUE_BUS& bus) {
    if (is_bit_pattern(text, bus)) return consists_of(text, PATTERN_LETTERS) ? text : QString();
    const bool is_symbol_bus = bus.radix == MVR_GTYPE_MNEMONICS || bus.radix == MVR_GTYPE_MNEMONICS_PLUG_IN;
    if (is_symbol_bus && !consists_of(text, u"0123456789ABCDEFX")) return {}; // a misspelt symbol
    return BREQ_NUMBER::read_digits(text, get_number_radix(bus.radix), bus.width);
}

} // namespace

BREQ_TRIGGER_PATTERN breq_get_trigger_pattern(const std::vector<MVR_DATA_TRIGGER_CONDITION>& members,
                                              int radix, bool lsb_to_msb) {
    BREQ_TRIGGER_PATTERN pattern;
    for (const MVR_DATA_TRIGGER_CONDITION condition : members)
        pattern.letters += mvr_get_condition_letter(condition);
    const qsizetype width = pattern.letters.size();
    const int digit_width = get_digit_width(radix);
    pattern.is_representable = !has_any_of(pattern.letters, digit_width ? u"RFE" : u"RFEX");
    for (qsizetype weight = 0; digit_width && weight < width; weight += digit_width) {
        const qsizetype count = std::min<qsizetype>(digit_width, width - weight);
        const QString digit = pattern.letters.mid(lsb_to_msb ? weight : width - weight - count, count);
        if (digit.contains('X') && digit.count('X') < count) pattern.is_representable = false;
    }
    return pattern;
}

std::vector<MVR_DATA_TRIGGER_CONDITION> breq_read_trigger_value(const QString& text,
                                                                const BREQ_TRIGGER_VALUE_BUS& bus,
                                                                const QString& symbol_pattern) {
    QString pattern = symbol_pattern.isEmpty() ? read_pattern(text, bus) : symbol_pattern;
    if (pattern.isEmpty()) return {};
    // Of signals that a pattern doesn't name nothing is asked; a number has zeros there.
    const bool is_pattern = !symbol_pattern.isEmpty() ||
                            (bus.radix != MVR_GTYPE_BIN && is_bit_pattern(text, bus)) ||
                            has_any_of(pattern, u"XLFRHE");
    pattern = pattern.right(bus.width).rightJustified(bus.width, is_pattern ? 'X' : '0');
    if (bus.lsb_to_msb) std::reverse(pattern.begin(), pattern.end());
    std::vector<MVR_DATA_TRIGGER_CONDITION> conditions;
    for (const QChar letter : pattern)
        conditions.push_back(mvr_read_pattern_letter(letter.toLatin1()));
    return conditions;
}

QString breq_get_value_pattern(const QString& text, int radix, int width) {
    return BREQ_NUMBER::from_radix_string(text, radix, width).toUpper();
}

QString breq_get_search_pattern(const QString& text, int radix, int width) {
    QString pattern = breq_get_value_pattern(text, radix, width).replace('H', '1').replace('L', '0');
    return consists_of(pattern, u"01X") ? pattern : QString();
}
