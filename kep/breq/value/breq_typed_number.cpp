/*
 * Parses typed text with Qt's conversions and passes on a number only when the whole text parsed
 * and the result lies within limits that are themselves allowed.
 */
#include "value/breq_typed_number.h"

template <class NUMBER>
static std::optional<NUMBER> take_if_within(NUMBER number, bool is_number, NUMBER min, NUMBER max) {
    // A NaN fails both comparisons and infinity exceeds the default maximum, so neither passes.
    return is_number && number >= min && number <= max ? std::optional(number) : std::nullopt;
}

std::optional<long long> breq_read_integer(const QString& text, long long min, long long max) {
    bool is_number = false;
    const long long number = text.toLongLong(&is_number);
    return take_if_within(number, is_number, min, max);
}

std::optional<double> breq_read_decimal(const QString& text, double min, double max) {
    bool is_number = false;
    const double number = text.toDouble(&is_number);
    return take_if_within(number, is_number, min, max);
}
