/*
 * Turns the values entered on boxes into the numbers that a condition works with. A bus value
 * passes through the mnemonic table, is read as binary digits, checked against the bus width and
 * written as a decimal number. Where something is wrong, the optional error receives a code and
 * the box, and a usable text is returned nevertheless. Counter and shift settings are brought into
 * range instead of being passed on as entered.
 */
#include "condition/breq_object_values.h"

#include "condition/breq_expression_error.h"
#include "condition/breq_object.h"
#include "value/breq_number.h"
#include "value/breq_trigger_value.h"

#include <algorithm>
#include <bit>
#include <mvr_data_mnemonics.h>

namespace {

constexpr int LONGEST_VALUE = 64; // that the compiler takes

// Null is allowed, as a value may have no parent; it then counts as unsigned.
bool is_signed_comparison(const BREQ_OBJECT* object) {
    return object && object->get_type() == BREQ_OTYPE_COMPARISON &&
           object->get_int_property(BREQ_IPROP_SIGNED_COMPARISON) == 1;
}

// The text that a symbol of the value's mnemonic table stands for, or the value as it was entered.
QString resolve_symbol(const BREQ_OBJECT* object, MVR_DATA_MNEMONICS* mnemonics, int* error_code) {
    const QString& text = object->get_properties().get_string_property(BREQ_SPROP_BUS_VALUE);
    const QString& table_name = object->get_properties().get_string_property(BREQ_SPROP_MNEMONIC_TABLE);
    if (!mnemonics || table_name.isEmpty()) return text;
    const MVR_DATA_MNEMONICS_TABLE* table = mnemonics->find_table(table_name.toUtf8().constData());
    const char* value = table ? table->get_value(text.toStdString()) : nullptr;
    // A missing table and a missing or empty symbol have codes of their own. The text returned
    // with a code is of no use, so the caller looks at the code first.
    if (!table)
        *error_code = BREQ_ERROR_MNEMONIC_TABLE;
    else if (!value || !*value)
        *error_code = BREQ_ERROR_MNEMONIC_SYMBOL;
    return value;
}

// The digits of a value, at least 64; empty for a text that is none.
std::string read_digits(const QString& text, int radix) {
    // The width grows with the text, so that no digit is cut off before the range check.
    const int width = std::max(BREQ_NUMBER::get_binary_width(text, radix), LONGEST_VALUE);
    const std::string digits = breq_get_value_pattern(text, radix, width).toStdString();
    return digits.find_first_not_of("01") == std::string::npos ? digits : std::string();
}

} // namespace

QString breq_quote_name(QString name) {
    // Backslashes go first; otherwise those put before the quotes would be doubled as well.
    return '\'' + name.replace('\\', "\\\\").replace('\'', "\\'") + '\'';
}

// An empty text gives an empty result without an error, while a failure gives "0" and fills in the
// error.
QString breq_get_bus_value(BREQ_OBJECT* value, int width, MVR_DATA_MNEMONICS* mnemonics,
                           BREQ_EXPRESSION_ERROR* error) {
    const auto fail = [&](int code) {
        if (error) *error = {code, value};
        return QString('0');
    };
    int code = 0;
    const QString text = resolve_symbol(value, mnemonics, &code);
    if (code) return fail(code);
    if (text.isEmpty()) return {};

    const int format = value->get_int_property(BREQ_IPROP_DISPLAY_FORMAT);
    const bool is_signed = is_signed_comparison(value->get_parent());
    // A decimal number in a signed comparison leaves the top bit to the sign, while other formats
    // may fill the whole width. On 8 bits decimal 200 is thus refused, but the pattern 11001000
    // passes and becomes -56.
    const bool has_sign = format == BREQ_BUS_VALUE_DECIMAL && is_signed;
    const bool is_negative = format == BREQ_BUS_VALUE_DECIMAL && text.startsWith('-');
    const std::string digits =
        read_digits(text, is_negative ? MVR_GTYPE_SIGNED_DEC : breq_get_format_radix(format).type);
    if (digits.empty()) return fail(BREQ_ERROR_BUS_VALUE);
    if (is_negative && !is_signed) return fail(BREQ_ERROR_NEGATIVE_VALUE);

    // All digits above the width repeat the sign.
    const std::size_t room = std::max(std::min(width, LONGEST_VALUE) - has_sign, 0);
    const char sign = is_negative ? '1' : '0';
    // On 4 signed bits room is 3, so the first 61 of 64 digits must equal the sign. For -8 the
    // first differing digit is at index 61, which fits; for -9 it is at 60, which fails. If no
    // digit differs, npos is larger than any limit.
    if (digits.find_first_not_of(sign) < digits.size() - std::min(room, digits.size()))
        return fail(width < LONGEST_VALUE ? BREQ_ERROR_VALUE_WIDER_THAN_BUS : BREQ_ERROR_VALUE_TOO_LARGE);
    // Cuts the repeated sign digits on a narrow bus and adds more of them on one wider than 64
    // bits.
    const QString bits = QString::fromStdString(digits).right(width).rightJustified(width, sign);
    const BREQ_NUMBER number(bits);
    return is_signed ? number.to_signed_decimal_string() : number.to_unsigned_decimal_string();
}

QString breq_get_counter_value(BREQ_OBJECT* counter, BREQ_EXPRESSION_ERROR* error) {
    const auto report = [&](int code) {
        if (error) *error = {code, counter};
    };
    const BREQ_PROPERTY::INT_ENTRY& entry = counter->get_properties().get_int_entry(BREQ_IPROP_COUNTER_VALUE);
    // An invalid or blank entry gives an empty text and reports nothing.
    if (!entry.valid || entry.blank) return {};
    const int maximum = counter->get_int_property(BREQ_IPROP_MAX_COUNTER_VALUE);
    if (maximum < 1) report(BREQ_ERROR_MAX_COUNTER_VALUE);
    // A second report overwrites the first, so with a bad maximum and a bad value the code for the
    // value remains.
    if (entry.value > std::max(maximum, 1))
        report(BREQ_ERROR_COUNTER_VALUE_ABOVE_MAX);
    else if (entry.value < 1)
        report(BREQ_ERROR_COUNTER_VALUE);
    // The upper bound is at least 1, as std::clamp needs ordered bounds. With a maximum of 10, an
    // entry of 12 gives "10" and 0 gives "1".
    return QString::number(std::clamp(entry.value, 1, std::max(maximum, 1)));
}

// The bits needed to hold the maximum itself: 4 for 15, but 5 for 16. A maximum below 1 counts as
// 1.
int breq_get_counter_width(const BREQ_OBJECT* counter) {
    const int maximum = std::max(counter->get_int_property(BREQ_IPROP_MAX_COUNTER_VALUE), 1);
    return std::bit_width(static_cast<unsigned>(maximum));
}

int breq_get_shift_distance(const BREQ_OBJECT* shift, int width) {
    const int distance = std::max(shift->get_int_property(BREQ_IPROP_SHIFT_DISTANCE), 0);
    // Without a known width the distance stays as entered, which also keeps the modulo from
    // dividing by zero.
    if (width < 1) return distance;
    const bool is_rotation = shift->get_int_property(BREQ_IPROP_SHIFT_TYPE) == 1;
    return is_rotation ? distance % width : std::min(distance, width);
}

// The width must be from 1 to 64, as 0 would shift the mask by 64, which is undefined. The helpers
// give 0 from a distance equal to the width on, for the same reason.
std::uint64_t breq_shift_constant(std::uint64_t value, int width, const BREQ_OBJECT* shift) {
    const std::uint64_t mask = ~std::uint64_t{0} >> (64 - width);
    const auto shift_left = [&](int distance) { return distance < width ? value << distance & mask : 0; };
    const auto shift_right = [&](int distance) { return distance < width ? value >> distance : 0; };
    // Bits above the width would otherwise come in with a shift to the right. The helpers hold
    // value by reference and see the masked one.
    value &= mask;
    const int distance = breq_get_shift_distance(shift, width);
    const bool is_left = shift->get_int_property(BREQ_IPROP_SHIFT_DIRECTION) == 0;
    switch (shift->get_int_property(BREQ_IPROP_SHIFT_TYPE)) {
    case 0:
        return is_left ? shift_left(distance) : shift_right(distance);
    case 1:
        // The bits that fall out come in at the other end: 1001 rotated left by 1 on 4 bits is
        // 0010 | 0001 = 0011.
        return is_left ? shift_left(distance) | shift_right(width - distance)
                       : shift_right(distance) | shift_left(width - distance);
    case 2: {
        if (is_left) return shift_left(distance);
        const bool is_negative = value >> (width - 1) & 1;
        // Fills the vacated bits with the sign: 1000 by 1 on 4 bits is 0100 | 1000 = 1100. At the
        // full width a negative value becomes all ones.
        return shift_right(distance) | (is_negative ? mask & ~(distance < width ? mask >> distance : 0) : 0);
    }
    default:
        return value;
    }
}
