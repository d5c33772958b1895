/*
 * Checks the conversion of sample periods between units and frequencies, and the search for the
 * sample that belongs to a time.
 */
#include "value/breq_sample_time.h"

#include <gtest/gtest.h>

TEST(BREQ_SAMPLE_TIME, converts_between_units) {
    // MHz is a frequency, so the value is inverted: 0.01 us gives 100 MHz. An empty unit counts as
    // ns.
    struct {
        double period;
        const char* unit;
        const char* new_unit;
        double converted;
    } const cases[] = {
        {10, "ns", "us", 0.01}, {0.01, "us", "MHz", 100}, {100, "MHz", "ns", 10}, {100, "MHz", "MHz", 100},
        {2, "s", "ps", 2e12},   {5, "ps", "ms", 5e-9},    {3, "", "us", 0.003},
    };
    for (const auto& c : cases)
        EXPECT_DOUBLE_EQ(breq_convert_period(c.period, c.unit, c.new_unit), c.converted)
            << c.unit << c.new_unit;
}

TEST(BREQ_SAMPLE_TIME, finds_the_sample_of_a_time) {
    // A time between two samples goes to the later one: 1.11 / 0.1 gives 12, and -1.5 gives -1.
    // Rounding errors must not add a sample, as 0.07 / 0.01 is slightly above 7 in floating point.
    // Huge times end at the largest int.
    struct {
        double time;
        double period;
        int sample;
    } const cases[] = {
        {0.07, 0.01, 7},     {1.1, 0.1, 11}, {1.11, 0.1, 12},
        {-5.12, 0.01, -512}, {-1.5, 1, -1},  {1e300, 1e-9, 2147483647},
    };
    for (const auto& c : cases)
        EXPECT_EQ(breq_time_to_sample(c.time, c.period), c.sample) << c.time;
}
