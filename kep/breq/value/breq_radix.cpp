/*
 * Holds the table of radixes, one constant row for each display type, together with the functions
 * that read typed text into binary digits. Callers look up a row by type or by format and then use
 * its fields and its read and write functions, so they need no switch over the types. The writers
 * live in BREQ_NUMBER, while the readers are here. Charts and mnemonic tables are copies of number
 * rows with a few fields changed. The readers for decimal texts share read_magnitude and then add
 * the sign.
 */
#include "value/breq_radix.h"

#include "value/breq_number.h"

#include <algorithm>
#include <zyl_big.h>

namespace {

// The digits of a number without its sign; null when the text is none.
QString read_magnitude(const QString& text, int) {
    const std::string digits = text.mid(text.startsWith('-')).toStdString();
    std::string bits;
    // A decimal digit needs less than 4 bits, so this is enough for any number, up to the cap of
    // 2^30.
    const unsigned room = static_cast<unsigned>(std::min<std::size_t>(digits.size() * 4, 1U << 30));
    if (!big_convert_radix(digits, BIG_RADIX_UNSIGNED, BIG_RADIX_BINARY, room, &bits)) return {};
    // Drops the zeros in front but leaves the last digit: 0101 becomes 101, and 0000 becomes 0.
    bits.erase(0, std::min(bits.find('1'), bits.size() - 1));
    return QString::fromStdString(bits);
}

// Only a negative number is brought to `width`, since its sign must stand in the first place: -3
// with 4 digits is 1 and 011. Others come back as short as they are, and the caller fills them up.
QString read_sign_magnitude(const QString& text, int width) {
    const QString magnitude = read_magnitude(text, width);
    if (magnitude.isNull() || !text.startsWith('-')) return magnitude;
    const int room = std::max(width - 1, 0);
    return '1' + magnitude.right(room).rightJustified(room, '0');
}

// Negates without an addition: the lowest 1 and the zeros behind it stay, and all digits before it
// are flipped. -6 with 4 digits goes from 0110 to 1010. In -0 there is no 1, so nothing is
// flipped.
QString read_two_complement(const QString& text, int width) {
    QString digits = read_magnitude(text, width);
    if (digits.isNull() || !text.startsWith('-')) return digits;
    digits = digits.right(width).rightJustified(width, '0');
    for (qsizetype i = digits.lastIndexOf('1') - 1; i >= 0; --i)
        digits[i] = digits[i] == '1' ? '0' : '1';
    return digits;
}

// A digit X stands for so many unknown bits.
template <int DIGIT_WIDTH> QString read_power_of_two(const QString& text, int) {
    // Empty but not null, because null would tell the caller that the text is no number.
    QString digits = "";
    for (const QChar c : text) {
        if (c == 'X' || c == 'x') {
            digits += QString(DIGIT_WIDTH, 'X');
            continue;
        }
        bool is_digit = false;
        // The base follows from the digit width, 16 for 4 bits and 8 for 3. "3X" in hexadecimal
        // gives 0011XXXX, and "17" in octal 001111.
        const int value = QString(c).toInt(&is_digit, 1 << DIGIT_WIDTH);
        if (is_digit && c.unicode() < 128)
            digits += QString::number(value, 2).rightJustified(DIGIT_WIDTH, '0');
    }
    return digits;
}

// Each character gives 8 digits, zeros in front included, so "A" is 01000001 and the length of the
// text alone sets the number of digits.
QString read_ascii(const QString& text, int) {
    QString digits = "";
    for (const QChar c : text)
        if (c >= ' ' && c <= '~') digits += QString::number(c.unicode(), 2).rightJustified(8, '0');
    return digits;
}

// A constant of its own because the mnemonic rows are made from it and unknown types fall back to
// it.
constexpr BREQ_RADIX HEX = {
    .type = MVR_GTYPE_HEX,
    .action = MIVQ_FORMAT_HEX_ACTION,
    .name = "Hexadecimal",
    .format = BREQ_BUS_VALUE_HEX,
    .digits = u"0123456789ABCDEFX",
    .digit_width = 4,
    .mark = 'h',
    .write = [](const BREQ_NUMBER& value, bool is_marked) { return value.to_hex_string(is_marked); },
    .read = read_power_of_two<4>};
constexpr BREQ_RADIX UNSIGNED = {
    .type = MVR_GTYPE_UNSIGNED_DEC,
    .action = MIVQ_FORMAT_UNSIGNED_ACTION,
    .name = "Unsigned Decimal",
    .format = BREQ_BUS_VALUE_DECIMAL,
    .digits = u"0123456789",
    .write = [](const BREQ_NUMBER& value, bool) { return value.to_unsigned_decimal_string(); },
    .read = read_magnitude};
constexpr BREQ_RADIX SIGNED = {
    .type = MVR_GTYPE_SIGNED_DEC,
    .action = MIVQ_FORMAT_SIGNED_ACTION,
    .name = "Signed Decimal in Two's Complement",
    .format = BREQ_BUS_VALUE_DECIMAL,
    .sign = BREQ_TWO_COMPLEMENT,
    .digits = u"0123456789",
    .write = [](const BREQ_NUMBER& value, bool) { return value.to_signed_decimal_string(); },
    .read = read_two_complement};

// Copies the row of the numbers under another type. number_type was set when that row was made and
// isn't touched, so it still names the radix in which the values of the chart are typed and
// written as text.
constexpr BREQ_RADIX make_chart(BREQ_CHART chart, BREQ_RADIX numbers, MVR_DATA_GROUP_DISPLAY_TYPE type,
                                MIVQ_ACTION_ENUM action) {
    numbers.type = type;
    numbers.action = action;
    numbers.chart = chart;
    return numbers;
}

// Here, too, number_type stays that of the copied row: values typed for a mnemonic bus are read as
// hexadecimal when they are no symbol.
constexpr BREQ_RADIX make_mnemonic(MVR_DATA_GROUP_DISPLAY_TYPE type) {
    BREQ_RADIX radix = HEX;
    radix.type = type;
    radix.action = MIVQ_NO_ACTION;
    radix.is_mnemonic = true;
    return radix;
}

// Lookups by format take the first match, so UNSIGNED has to stand before SIGNED and the other
// decimal rows, and HEX before the mnemonic ones.
constexpr BREQ_RADIX ROWS[] = {
    HEX,
    UNSIGNED,
    SIGNED,
    {.type = MVR_GTYPE_SIGN_MAGNITUDE_DEC,
     .action = MIVQ_FORMAT_SIGN_MAGNITUDE_ACTION,
     .name = "Signed Decimal in Sign Magnitude",
     .format = BREQ_BUS_VALUE_DECIMAL,
     .sign = BREQ_SIGN_MAGNITUDE,
     .digits = u"0123456789",
     .write = [](const BREQ_NUMBER& value, bool) { return value.to_sign_magnitude_decimal_string(); },
     .read = read_sign_magnitude},
    {.type = MVR_GTYPE_OCT,
     .action = MIVQ_FORMAT_OCTAL_ACTION,
     .name = "Octal",
     .format = BREQ_BUS_VALUE_OCTAL,
     .digits = u"01234567X",
     .digit_width = 3,
     .mark = 'o',
     .write = [](const BREQ_NUMBER& value, bool is_marked) { return value.to_octal_string(is_marked); },
     .read = read_power_of_two<3>},
    {.type = MVR_GTYPE_BIN,
     .action = MIVQ_FORMAT_BINARY_ACTION,
     .name = "Binary",
     .format = BREQ_BUS_VALUE_BINARY,
     .digits = u"01XLFRHE",
     .mark = 'b',
     .write = [](const BREQ_NUMBER& value, bool is_marked) { return value.to_binary_string(is_marked); },
     .read = [](const QString& text, int) { return text; }},
    {.type = MVR_GTYPE_ASCII,
     .action = MIVQ_FORMAT_ASCII_ACTION,
     .name = "8-bit ASCII",
     .format = BREQ_BUS_VALUE_ASCII,
     .write = [](const BREQ_NUMBER& value, bool is_marked) { return value.to_ascii_string(is_marked); },
     .read = read_ascii},
    make_chart(BREQ_BAR_CHART, UNSIGNED, MVR_GTYPE_BAR, MIVQ_FORMAT_BAR_ACTION),
    make_chart(BREQ_LINE_CHART, UNSIGNED, MVR_GTYPE_LINE, MIVQ_FORMAT_LINE_ACTION),
    make_chart(BREQ_BAR_CHART, SIGNED, MVR_GTYPE_BAR_SIGNED, MIVQ_FORMAT_SIGNED_BAR_ACTION),
    make_chart(BREQ_LINE_CHART, SIGNED, MVR_GTYPE_LINE_SIGNED, MIVQ_FORMAT_SIGNED_LINE_ACTION),
    make_mnemonic(MVR_GTYPE_MNEMONICS),
    make_mnemonic(MVR_GTYPE_MNEMONICS_PLUG_IN),
};
// Stops the build when a display type has no row or two, so that a lookup by type is complete and
// unambiguous.
static_assert([] {
    for (int type = 0; type < MVR_GTYPE_INVALID; ++type)
        if (std::ranges::count(ROWS, type, &BREQ_RADIX::type) != 1) return false;
    return true;
}());

} // namespace

// A row without a digit list is the ASCII one; there blanks and punctuation count as digits as
// well.
bool BREQ_RADIX::has_digit(QChar c) const {
    return digits.isNull() ? c >= ' ' && c <= '~' : digits.contains(c, Qt::CaseInsensitive);
}

// The rows have static storage, so the span and the references returned below stay valid for the
// whole run.
std::span<const BREQ_RADIX> breq_get_radixes() {
    return ROWS;
}

const BREQ_RADIX& breq_get_radix(int type) {
    const auto* row = std::ranges::find(ROWS, type, &BREQ_RADIX::type);
    return row == std::end(ROWS) ? HEX : *row; // as sessions read what they don't know
}

// Several rows share the decimal format; the order of ROWS makes the unsigned one win. Unknown
// formats are unsigned decimal, too, unlike unknown types.
const BREQ_RADIX& breq_get_format_radix(int format) {
    const auto* row = std::ranges::find(ROWS, format, &BREQ_RADIX::format);
    return row == std::end(ROWS) ? UNSIGNED : *row;
}
