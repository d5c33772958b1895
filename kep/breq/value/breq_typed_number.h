#pragma once

#include <climits>
#include <limits>
#include <optional>
#include <QString>

// What a user typed as a number. Nothing when the text is no number, or one outside the limits: then the
// former value stays, and a message says why.

std::optional<long long> breq_read_integer(const QString& text, long long min = LLONG_MIN,
                                           long long max = LLONG_MAX);

// With a decimal point, whatever the user's country writes.
std::optional<double> breq_read_decimal(const QString& text,
                                        double min = std::numeric_limits<double>::lowest(),
                                        double max = std::numeric_limits<double>::max());
