/*
 * Writes a number of samples as it is or as a time in a unit that suits its size. The public
 * methods deal with zero themselves, because format_time() divides by the number of samples. It
 * first picks the unit, then the decimals.
 */
#include "view/breq_time_units.h"

#include "value/breq_sample_time.h"

#include <algorithm>
#include <array>
#include <cmath>

QString BREQ_TIME_UNITS::format(int samples, bool with_sign, bool is_number) const {
    // Negative numbers bring their own minus.
    const QString sign = with_sign && samples >= 0 ? QStringLiteral("+") : QString();
    const bool is_time = are_shown && !is_number;
    if (samples == 0) return sign + '0' + (with_sign && is_time ? get_time_unit() : QString());
    return sign + (is_time ? format_time(samples, false) : QString::number(samples));
}

QString BREQ_TIME_UNITS::format_exactly(int samples) const {
    return are_shown && samples != 0 ? format_time(samples, true) : QString::number(samples);
}

QString BREQ_TIME_UNITS::get_time_unit() const {
    // One divided by a frequency in MHz is a time in microseconds.
    return unit == "MHz" ? QStringLiteral("us") : unit;
}

QString BREQ_TIME_UNITS::format_time(int samples, bool is_exact) const {
    static const std::array<QString, 5> UNITS = {"ps", "ns", "us", "ms", "s"};
    const auto row = std::find(UNITS.begin(), UNITS.end(), get_time_unit());
    // A unit that isn't in the table counts as ns.
    std::size_t i = row == UNITS.end() ? 1 : row - UNITS.begin();
    // At 100 MHz, 50 samples are 50 / 100 = 0.5 us, which the first loop below turns into 500 ns.
    double time = unit == "MHz" ? samples / sample_period : samples * sample_period;
    for (; std::abs(time) < 1 && i > 0; --i)
        time *= 1000;
    for (; std::abs(time) >= 1000 && i + 1 < UNITS.size(); ++i)
        time /= 1000;
    // The period in the unit just chosen sets how many decimals neighbours need. At 4 ns, 300000
    // samples are 1.2 ms and the period is 0.000004 ms, which allows up to 6 + 1 = 7 decimals. The
    // loop below stops earlier when the time passes as whole.
    const double period = time / samples;
    const int most_decimals =
        is_exact ? std::max(static_cast<int>(std::ceil(-std::log10(period))) + 1, 2) : 2;
    const auto is_whole = [](double value) { return breq_round_near_whole(value) == std::round(value); };
    int decimals = 0;
    while (decimals < most_decimals && !is_whole(time * std::pow(10, decimals)))
        ++decimals;
    return QString::number(time, 'f', decimals) + UNITS[i];
}
