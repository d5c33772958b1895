#pragma once

#include <QString>

// How the view tells positions and distances of samples: as numbers or as times.
struct BREQ_TIME_UNITS {
    bool are_shown = false;
    double sample_period = 100; // a frequency when the unit is MHz
    QString unit = QStringLiteral("ns");

    bool operator==(const BREQ_TIME_UNITS&) const = default;

    // With a sign, positive distances begin with "+". Some numbers, such as those of segments, never are
    // times.
    QString format(int samples, bool with_sign, bool is_number = false) const;
    // With as many decimals as tell neighbours apart.
    QString format_exactly(int samples) const;

private:
    QString get_time_unit() const;
    QString format_time(int samples, bool is_exact) const;
};
