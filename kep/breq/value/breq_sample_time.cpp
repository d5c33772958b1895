/*
 * Converts sample periods and typed times between units and finds the sample for a time.
 * Conversions go through picoseconds, with MHz handled as the reciprocal of a length in us.
 * breq_time_to_sample doesn't convert, so time and period must come to it in the same unit.
 */
#include "value/breq_sample_time.h"

#include "value/breq_typed_number.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <QLocale>

namespace {

double get_picoseconds(const QString& unit) {
    if (unit == "s") return 1e12;
    if (unit == "ms") return 1e9;
    if (unit == "us" || unit == "MHz") return 1e6;
    return unit == "ps" ? 1 : 1e3;
}

} // namespace

QStringList breq_get_period_units() {
    return {"s", "ms", "us", "ns", "ps", "MHz"};
}

// 100 MHz in ns is 1 / 100 * 1e6 / 1e3 = 10. Equal units return early, so the value isn't changed
// by rounding.
double breq_convert_period(double period, const QString& unit, const QString& new_unit) {
    if (unit == new_unit) return period;
    const double length =
        (unit == "MHz" ? 1 / period : period) * get_picoseconds(unit) / get_picoseconds(new_unit);
    return new_unit == "MHz" ? 1 / length : length;
}

std::optional<BREQ_TYPED_TIME> breq_read_time(const QString& text, const QString& unit) {
    QString number = text, own_unit = unit;
    // The loop runs on after a match: for "5ms" the "s" first leaves "5m", then "ms" replaces both
    // results.
    for (const char* other : {"s", "ms", "us", "ns", "ps"}) // all of them end in the first one
        if (text.endsWith(other)) {
            own_unit = other;
            number = text.chopped(own_unit.size());
        }
    number.replace(QLocale().decimalPoint(), ".");
    const std::optional<double> time = breq_read_decimal(number);
    if (!time) return {};
    const qsizetype decimals = number.section('.', 1).size();
    // Half a unit of the last decimal: "1.25us" read for ns gives 1250 with a rounding of 5.
    const double rounding = std::pow(10, -decimals) / 2;
    return BREQ_TYPED_TIME{breq_convert_period(*time, own_unit, unit),
                           decimals < 2 ? 0 : breq_convert_period(rounding, own_unit, unit)};
}

int breq_time_to_sample(double time, double period) {
    // Without the rounding first, 3.0000000001 would become sample 4.
    const double sample = std::ceil(breq_round_near_whole(time / period));
    // Limits the value before the cast, which is undefined outside the range of int.
    return static_cast<int>(std::clamp<double>(sample, INT_MIN, INT_MAX));
}

// The tolerance is absolute up to 1 and relative above; from 5e8 on it reaches a half, so every
// value is rounded.
double breq_round_near_whole(double value) {
    constexpr double TOLERANCE = 1e-9;
    const double whole = std::round(value);
    return std::abs(value - whole) <= TOLERANCE * std::max(1.0, std::abs(value)) ? whole : value;
}
