#include "view/breq_time_units.h"

#include "value/breq_sample_time.h"

#include <algorithm>
#include <array>
#include <cmath>

QString BREQ_TIME_UNITS::format(int samples, bool with_sign, bool is_number) const {
    const QString sign = with_sign && samples >= 0 ? QStringLiteral("+") : QString();
    const bool is_time = are_shown && !is_number;
    if (samples == 0) return sign + '0' + (with_sign && is_time ? unit : QString());
    if (!is_time) return sign + QString::number(samples);

    static const std::array<QString, 5> UNITS = {"ps", "ns", "us", "ms", "s"};
    const bool is_frequency = unit == "MHz";
    const auto row = std::find(UNITS.begin(), UNITS.end(), is_frequency ? QString("us") : unit);
    std::size_t i = row == UNITS.end() ? 1 : row - UNITS.begin();
    double time = std::abs(is_frequency ? samples / sample_period : samples * sample_period);
    for (; time < 1 && i > 0; --i)
        time *= 1000;
    for (; time >= 1000 && i + 1 < UNITS.size(); ++i)
        time /= 1000;
    const auto is_whole = [](double value) { return breq_round_near_whole(value) == std::round(value); };
    const int decimals = is_whole(time) ? 0 : is_whole(time * 10) ? 1 : 2;
    return (samples < 0 ? QStringLiteral("-") : sign) + QString::number(time, 'f', decimals) + UNITS[i];
}
