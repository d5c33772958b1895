#pragma once

#include <optional>
#include <QStringList>

// Times of samples. A period is the length of a sample in a unit: "s", "ms", "us", "ns" or "ps"; for "MHz" it
// is the frequency of the sample clock.

QStringList breq_get_period_units();

// The same period in another unit. An unknown unit counts as "ns".
double breq_convert_period(double period, const QString& unit, const QString& new_unit);

struct BREQ_TYPED_TIME {
    double time;
    double rounding; // by so much the ruler may have rounded it: it shows two decimals or a whole number
};
// Understands a time with its own unit, too, as the ruler shows it: "-1.25us", and the user's decimal comma.
std::optional<BREQ_TYPED_TIME> breq_read_time(const QString& text, const QString& unit);

// The first sample at that time or after it; times count from sample 0. The period must be above 0.
int breq_time_to_sample(double time, double period);

// Values that come from times are whole numbers but for the last few bits.
double breq_round_near_whole(double value);
