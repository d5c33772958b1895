/*
 * Checks how the samples of a log are read as rows of bits and searched for marks, changes and
 * values. Small logs that are written out cover the kinds of marks and the ends of the data. A
 * pseudo-random one of 9000 samples, the same in each run, covers searches over many words; there
 * a plain loop over single bits of the log gives the expected results.
 */
#include "sample_log.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

using testing::ElementsAre;

namespace {

// Gives the samples in [first, end) whose bits are set. The search returns end when there is none
// left, which stops the loop.
std::vector<int> list(const BREQ_BIT_ROW& row, int first, int end) {
    std::vector<int> samples;
    for (int sample = row.find(first, end); sample < end; sample = row.find(sample + 1, end))
        samples.push_back(sample);
    return samples;
}

// Values are read in this order, with the first wire as the highest digit; the last one is
// inverted.
const std::vector<BREQ_WIRE> ALL{{0, false}, {1, false}, {2, true}};

// Long enough for several words and portions, with changes that are rare in places.
struct RANDOM_LOG : SAMPLE_LOG {
    RANDOM_LOG()
        : SAMPLE_LOG(make_wires(), make_marks()) {}

    static std::vector<std::string> make_wires() {
        std::minstd_rand random(1);
        std::vector<std::string> wires(3, std::string(9000, '0'));
        // A level is drawn anew with a chance of 1 in 2000 before sample 4500 and 1 in 5 from
        // there on, and a draw can also repeat the old level.
        for (std::string& wire : wires)
            for (std::size_t i = 1; i < wire.size(); ++i)
                wire[i] = random() % (i < 4500 ? 2000 : 5) ? wire[i - 1] : '0' + random() % 2;
        return wires;
    }
    static std::string make_marks() {
        std::minstd_rand random(2);
        std::string marks(9000, '1');
        for (std::size_t i = 0; i < marks.size(); ++i)
            if (random() % 900 == 0) marks.replace(i, 3, "00B");
        // Close to the end fewer than three marks are left to replace, so the string may have
        // grown.
        return marks.substr(0, 9000);
    }

    bool changes(int sample) const {
        return sample > 0 && std::ranges::any_of(ALL, [&](const BREQ_WIRE& wire) {
                   return log->get_bit(wire.index, sample) != log->get_bit(wire.index, sample - 1);
               });
    }
    // Of a stretch of invalid samples only the first one stops a search. A valid sample does so
    // when a level differs from the one before.
    bool stops(int sample) const {
        return log->is_bit_valid(sample) ? changes(sample) : sample > 0 && log->is_bit_valid(sample - 1);
    }
};

} // namespace

TEST(BitRow, FindsBitsAcrossWords) {
    BREQ_BIT_ROW row(70, 300);
    // Rows begin at a whole word of 64 bits, so 70 goes down to 64.
    EXPECT_EQ(row.get_first(), 64);
    for (const int sample : {64, 127, 128, 299})
        row.get_words()[(sample - 64) / 64] |= std::uint64_t(1) << sample % 64;
    EXPECT_THAT(list(row, 0, 400), ElementsAre(64, 127, 128, 299));
    EXPECT_EQ(row.find(129, 299), 299) << "the end: there is none";
    EXPECT_EQ(row.find_last(0, 1000), 299);
    EXPECT_EQ(row.find_last(0, 299), 128);
    EXPECT_EQ(row.find_last(129, 299), -1);
    EXPECT_FALSE(row.get(63) || row.get(100) || row.get(100000));
    EXPECT_FALSE(BREQ_BIT_ROW().has_any(0, 10));
}

TEST(Samples, TellMarksAndPositions) {
    // T is a trigger, B a break, U both of them, and 0 an invalid sample.
    const SAMPLE_LOG file({"01100110"}, "1TB011U0", 1);
    const BREQ_SAMPLES& samples = file.samples;
    EXPECT_EQ(samples.get_depth(), 8);
    EXPECT_FALSE(samples.is_valid(3) || samples.is_valid(8) || samples.is_valid(-1));
    EXPECT_TRUE(samples.is_valid(6));
    // Cuts are where validity changes: 3 is invalid, 4 valid again and 7 invalid. The break at 2
    // is not among them.
    EXPECT_THAT(list(samples.get_cuts(), 1, 8), ElementsAre(3, 4, 7));
    EXPECT_EQ(samples.count_breaks(1), 0);
    EXPECT_EQ(samples.count_breaks(2), 1);
    EXPECT_EQ(samples.count_breaks(100), 2);
    const auto get_position = [&](int sample, int size) {
        const BREQ_POSITION position = samples.get_segment_position(sample, size);
        return std::pair(position.sample, position.part);
    };
    EXPECT_EQ(get_position(0, 4), std::pair(-1, 0));
    // Sample 7 is in the segment that begins at 4 and counts from the U at 6.
    EXPECT_EQ(get_position(7, 4), std::pair(1, 1));
    EXPECT_EQ(get_position(3, 2), std::pair(1, 1)) << "a segment without a trigger counts from its begin";
    EXPECT_EQ(get_position(3, 0), std::pair(3, 0));
}

TEST(Samples, AreReadAgainWhenTheyAreOtherOnes) {
    SAMPLE_LOG file({"0110"});
    file.log->start_acquisition();
    // It is the same log as before, but an acquisition has started, so the old depth of 4 must not
    // stay.
    file.samples.set_log(file.log);
    EXPECT_EQ(file.samples.get_depth(), 0);
    file.log->end_acquisition();
    file.acquire({"0"}, "0");
    EXPECT_EQ(file.samples.get_depth(), 1);
    EXPECT_FALSE(file.samples.is_valid(0));
    // A log that somebody removes stays readable.
    file.log->remove();
    EXPECT_TRUE(file.samples.read(BREQ_WIRE{0, true}, true, 0, 1).get_words().size() == 1);
    file.samples.set_log(nullptr);
    EXPECT_EQ(file.samples.get_depth(), 0);
    EXPECT_EQ(file.samples.find_next_change({}, 0), 0);
    EXPECT_FALSE(file.samples.are_connected(ALL));
}

TEST(Samples, GiveValuesAndWhereTheyChange) {
    const RANDOM_LOG file;
    const std::vector<int> places{0, 63, 64, 4700, 8999};
    const std::vector<std::string> values = file.samples.read_values(ALL, places);
    for (std::size_t i = 0; i < places.size(); ++i) {
        std::string expected;
        for (const BREQ_WIRE& wire : ALL)
            expected += file.log->get_bit(wire.index, places[i]) != wire.is_inverted ? '1' : '0';
        EXPECT_EQ(values[i], expected) << places[i];
    }
    std::vector<int> edges;
    // Unlike the stops of the searches, an edge needs valid samples on both sides.
    for (int sample = 1; sample < 9000; ++sample)
        if (file.changes(sample) && file.log->is_bit_valid(sample) && file.log->is_bit_valid(sample - 1))
            edges.push_back(sample);
    EXPECT_EQ(list(file.samples.get_edges(ALL), 0, 9000), edges);
}

TEST(Samples, FindTheNearestChange) {
    const RANDOM_LOG file;
    // Where nothing changes before a sample, the search backwards ends at sample 0.
    int before = 0;
    for (int sample = 1; sample < 9000; ++sample) {
        if (!file.stops(sample)) continue;
        ASSERT_EQ(file.samples.find_next_change(ALL, before), sample);
        ASSERT_EQ(file.samples.find_previous_change(ALL, sample), before);
        before = sample;
    }
    // With no change ahead the result is the depth, which is no sample.
    EXPECT_EQ(file.samples.find_next_change(ALL, before), 9000);
    EXPECT_EQ(file.samples.find_previous_change(ALL, 100000), before);
}

TEST(Samples, FindAValue) {
    // With the second wire inverted the values are 01, 00, 11, 10, 01, 00, 11 and 10, and the mark
    // at 3 rules out the first 10.
    const SAMPLE_LOG file({"00110011", "01010101"}, "11101111");
    const std::vector<BREQ_WIRE> wires{{0, false}, {1, true}};
    const struct {
        const char* digits;
        int from;
        bool forward;
        int found;
    } cases[] = {
        {"10", 0, true, 7}, // not at 3, where there is no valid sample
        {"01", 0, true, 0}, {"01", 1, true, 4},   {"01", 3, false, 0},
        {"1X", 0, true, 2}, {"xx", 99, false, 7}, {"00", 6, true, -1},
        {"0", 0, true, -1}, {"1R", 0, true, -1},  {"11", -5, false, -1},
    };
    // An x of either case matches both levels. Too few digits, another letter or a search
    // backwards from before the data find nothing.
    for (const auto& row : cases)
        EXPECT_EQ(file.samples.find_value(wires, row.digits, row.from, row.forward), row.found)
            << row.digits << " from " << row.from;
}

TEST(Samples, TellTheExtremesOfAStretch) {
    const RANDOM_LOG file;
    std::vector<BREQ_BIT_ROW> rows;
    for (const BREQ_WIRE& wire : ALL)
        rows.push_back(file.samples.read(wire, true, 4400, 6000));
    for (const auto& [first, end] : {std::pair(4500, 4501), std::pair(4600, 4663), std::pair(4601, 4900)}) {
        std::vector<unsigned> values;
        for (int sample = first; sample < end; ++sample)
            if (file.log->is_bit_valid(sample))
                values.push_back(rows[0].get(sample) * 4 + rows[1].get(sample) * 2 + rows[2].get(sample));
        BREQ_VALUE_RANGE range;
        // A stretch without valid samples ends the test here, as the minimum and maximum below
        // need at least one value.
        ASSERT_TRUE(breq_get_value_range(rows, file.samples.get_valid(), first, end, &range));
        EXPECT_EQ(range.lowest, std::ranges::min(values));
        EXPECT_EQ(range.highest, std::ranges::max(values));
    }
    const SAMPLE_LOG invalid({"11"}, "00");
    const BREQ_BIT_ROW row = invalid.samples.read(BREQ_WIRE{0, false}, true, 0, 2);
    BREQ_VALUE_RANGE range;
    // Both samples are invalid, so there is no range to give.
    EXPECT_FALSE(breq_get_value_range({&row, 1}, invalid.samples.get_valid(), 0, 2, &range));
}
