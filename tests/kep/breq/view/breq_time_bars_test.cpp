/*
 * Checks the list of time bars and the texts for positions. The order in BREQ_TIME_BARS carries
 * meaning, as the first sample is the master, so the cases compare whole lists after a change. A
 * drag may put bars outside the capture or on top of one another, and drop then decides which of
 * them stay. BREQ_TIME_UNITS turns counts of samples into numbers or times, rounded or exact.
 */
#include "view/breq_time_bars.h"
#include "view/breq_time_units.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <numeric>
#include <set>

using testing::ElementsAre;

namespace {

BREQ_TIME_BARS make_bars(const std::vector<int>& samples, int depth = 1000) {
    BREQ_TIME_BARS bars;
    bars.restore(samples, depth);
    return bars;
}

} // namespace

TEST(TimeBars, TakeWhatWasStoredWithinTheCapture) {
    // A bar may stand at the depth itself, here 100, one past the last sample. The others keep
    // their order, so 50 becomes the master.
    EXPECT_THAT(make_bars({-1, 50, 100, 101, 0}, 100).get_samples(), ElementsAre(50, 100, 0));
    std::vector<int> many(500);
    std::iota(many.begin(), many.end(), 0);
    BREQ_TIME_BARS bars = make_bars(many);
    EXPECT_EQ(bars.get_count(), 100);
    EXPECT_FALSE(bars.add(700));
    // With 100 bars the list is full. Marking needs a new bar beside the old master and changes
    // nothing, while inserting puts 700 in the place of 0.
    bars.mark_as_master(700);
    EXPECT_EQ(bars.get_master(), 0);
    bars.insert_master(700);
    EXPECT_EQ(bars.get_master(), 700);
    EXPECT_EQ(bars.find(0), -1) << "there was no room for the old master";
}

TEST(TimeBars, ChangeTheirMaster) {
    BREQ_TIME_BARS inserted = make_bars({10, 20, 30});
    inserted.insert_master(20);
    EXPECT_THAT(inserted.get_samples(), ElementsAre(20, 30, 10));
    BREQ_TIME_BARS marked = make_bars({10, 20, 30});
    marked.mark_as_master(30);
    EXPECT_THAT(marked.get_samples(), ElementsAre(30, 20, 10));
    marked.mark_as_master(5);
    // Marking swaps places with the old master, where inserting sends it to the end. As 5 has no
    // bar yet, it joins 30, 20, 10 at the end and is then swapped with 30.
    EXPECT_THAT(marked.get_samples(), ElementsAre(5, 20, 10, 30));
    BREQ_TIME_BARS moved = make_bars({10, 20, 30});
    moved.move_master(20);
    EXPECT_THAT(moved.get_samples(), ElementsAre(20, 30));
    moved.remove(0);
    EXPECT_EQ(moved.get_master(), 30);
}

TEST(TimeBars, AreFoundNearAPoint) {
    const BREQ_TIME_BARS bars = make_bars({100, 107, 103, 90});
    EXPECT_EQ(bars.find_near(102, 99, 109), 2) << "the nearest on either side";
    EXPECT_EQ(bars.find_near(101, 96, 106), 0);
    EXPECT_EQ(bars.find_near(107, 99, 109), 1);
    EXPECT_EQ(bars.find_near(106, 105, 106), -1) << "samples are wider than the reach";
    EXPECT_EQ(bars.find_near(50, 40, 60), -1);
}

TEST(TimeBars, DropOntoOneAnother) {
    BREQ_TIME_BARS bars = make_bars({10, 20, 30});
    bars.drag(1, 30, false);
    EXPECT_TRUE(bars.drop(1, false, 1000));
    EXPECT_THAT(bars.get_samples(), ElementsAre(10, 30));
    bars.drag(0, 30, false);
    EXPECT_FALSE(bars.drop(0, false, 1000));
    EXPECT_THAT(bars.get_samples(), ElementsAre(30, 30)) << "the master stays with the other";

    BREQ_TIME_BARS all = make_bars({10, 20, 30});
    all.drag(1, 5, true);
    EXPECT_THAT(all.get_samples(), ElementsAre(-5, 5, 15));
    // Moving 20 to 5 took the others along by -15. With a depth of 14, -5 and 15 lie outside and
    // go, which leaves 5 as the master.
    EXPECT_TRUE(all.drop(1, true, 14));
    EXPECT_THAT(all.get_samples(), ElementsAre(5));
}

TEST(TimeUnits, TellPositionsAsNumbersOrTimes) {
    // In MHz the period is given as a frequency: 100 MHz means 10 ns, so 7 samples last 70 ns. A
    // zero with its sign takes the unit of the period, which is us for MHz.
    const struct {
        double period;
        const char* unit;
        int samples;
        const char* text;
        const char* with_sign;
    } cases[] = {
        {1.0, "ns", 1500, "1.5us", "+1.5us"},
        {100.0, "MHz", 7, "70ns", "+70ns"},
        {100.0, "ns", 0, "0", "+0ns"},
        {100.0, "MHz", 0, "0", "+0us"},
        {12.5, "us", 1, "12.5us", "+12.5us"},
        {0.1, "ns", 3, "300ps", "+300ps"},
        {1.1, "ns", -1000, "-1.1us", "-1.1us"},
        {0.3, "s", 10000, "3000s", "+3000s"},

        {1.0 / 3, "us", 2, "666.67ns", "+666.67ns"},
    };
    for (const auto& row : cases) {
        const BREQ_TIME_UNITS units{true, row.period, row.unit};
        EXPECT_EQ(units.format(row.samples, false), row.text);
        EXPECT_EQ(units.format(row.samples, true), row.with_sign);
        EXPECT_EQ(units.format(row.samples, false, true), QString::number(row.samples));
    }
    EXPECT_EQ(BREQ_TIME_UNITS().format(5, true), "+5");
}

TEST(TimeUnits, TellNeighboursApartWhereTheyAreExact) {
    EXPECT_EQ((BREQ_TIME_UNITS{true, 3, "ns"}.format_exactly(4001)), "12.003us");
    for (const char* unit : {"ns", "MHz"}) {
        const BREQ_TIME_UNITS units{true, 3, unit};
        std::set<QString> texts;
        for (int sample = -1000; sample < 131072; ++sample)
            texts.insert(units.format_exactly(sample));
        // The loop makes 1000 texts below zero and 131072 from zero on. Two equal ones would leave
        // the set smaller.
        EXPECT_EQ(texts.size(), 132072u) << unit;
    }
}
