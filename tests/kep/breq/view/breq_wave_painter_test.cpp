/*
 * Paints waves, buses and charts from small logs into an image and checks the pixels. A bit wave
 * or the outline of a bus is read back as one letter per pixel column, so that the expected
 * drawing can be written as a string; the values of a bus are caught as texts and charts are
 * measured by their highest and lowest pixel. An axis is given by the number of samples, the first
 * one in sight, how many are in sight, the left edge and the pixels per sample.
 */
#include "sample_log.h"
#include "text_recorder.h"

#include "view/breq_wave_painter.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <QImage>
#include <QPainter>

#include <random>

using testing::ElementsAre;

namespace {

// The left edge is also that of the axes below, so letter 0 of a picture is pixel 10.
const QRect CELL(10, 5, 300, 20);
// The first wire is the higher digit, and neither is inverted.
const std::vector<BREQ_WIRE> PAIR{{0, false}, {1, false}};

BREQ_VALUE_TEXT show_digits(std::string_view digits) {
    // The view of the digits needn't end in a zero, so its length is passed along.
    return {QString::fromLatin1(digits.data(), digits.size()), false};
}

// One letter for each pixel column from the axis's first sample on: what is drawn at the level of ones, at
// that of zeros, and between them.
std::string picture(const BREQ_SAMPLES& samples, const BREQ_TIME_AXIS& axis, int width,
                    const std::function<void(BREQ_WAVE_PAINTER&)>& draw) {
    QImage image(400, 40, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    BREQ_WAVE_PAINTER wave_painter(&painter, samples, axis);
    draw(wave_painter);
    painter.end();
    std::string letters;
    for (int x = CELL.left(); x < CELL.left() + width; ++x) {
        // Looks at three heights of the cell: 6 for ones, 22 for zeros and 11 between them.
        // Anything drawn at the middle counts as an edge, whatever there is above or below.
        const auto is_drawn = [&](int y) { return image.pixelColor(x, y) != Qt::white; };
        const bool top = is_drawn(CELL.top() + 1);
        const bool bottom = is_drawn(CELL.bottom() - 2);
        const bool middle = is_drawn(CELL.center().y() - 3);
        letters += middle ? '|' : top && bottom ? '=' : top ? '-' : bottom ? '_' : ' ';
    }
    return letters;
}

std::string draw_bit(const SAMPLE_LOG& file, const BREQ_TIME_AXIS& axis, int width,
                     bool is_inverted = false) {
    return picture(file.samples, axis, width, [&](BREQ_WAVE_PAINTER& painter) {
        painter.draw_bit_wave(BREQ_WIRE{0, is_inverted}, CELL, false);
    });
}

} // namespace

TEST(WavePainter, DrawsEachSampleWhereThereIsRoom) {
    const SAMPLE_LOG file({"0011010"}, "1111011");
    const BREQ_TIME_AXIS whole(7, 0, 7, 10, 4);
    // At 4 pixels a sample, the rise at sample 2 is letter 8. Sample 4 is invalid and would be
    // letters 16 to 19; the line before it still ends on 16. After the gap the wave starts again
    // without an edge.
    EXPECT_EQ(draw_bit(file, whole, 30), " _______|--------   ----|_____");
    EXPECT_EQ(draw_bit(file, whole, 30, true), " -------|________   ____|-----");
    // What lies beside the samples in sight shows at the edges.
    EXPECT_EQ(draw_bit(file, BREQ_TIME_AXIS(7, 2, 1, 10, 6), 10), "|-------  ");
    // Samples 0 and 1 are equal, so there is no edge at the left; the rise to sample 2 shows after
    // six pixels.
    EXPECT_EQ(draw_bit(file, BREQ_TIME_AXIS(7, 1, 1, 10, 6), 10), "______|   ");
}

TEST(WavePainter, LosesNoChangeHoweverManySamplesThereAre) {
    std::string levels(100000, '0');
    levels[50000] = '1';
    std::string marks(100000, '1');
    const SAMPLE_LOG pulse({levels}, marks);
    // 500 samples share a pixel column, and sample 50000 falls on letter 100.
    const BREQ_TIME_AXIS axis(100000, 0, 100000, 10, 0.002);
    const std::string low(99, '_');
    EXPECT_EQ(draw_bit(pulse, axis, 202), " " + low + "|" + low + "__");
    // It is seen between two gaps, too.
    marks[49999] = marks[50001] = '0';
    EXPECT_EQ(draw_bit(SAMPLE_LOG({levels}, marks), axis, 202), " " + low + "|" + low + "__");
    // Without a valid sample nothing is drawn.
    EXPECT_EQ(draw_bit(SAMPLE_LOG({levels}, std::string(100000, '0')), axis, 202), std::string(202, ' '));

    // The fixed seed gives the same pulses in each run, about one in 700 samples.
    std::minstd_rand random(1);
    for (char& level : levels)
        level = random() % 700 ? '0' : '1';
    const SAMPLE_LOG noise({levels});
    std::string expected(200, '_');
    for (int i = 0; i < 100000; ++i)
        if (levels[i] == '1') expected[axis.get_painted_x(i) - 10] = '|';
    // A pulse at the end of a pixel column falls in the next one.
    for (int i = 1; i < 100000; ++i)
        if (levels[i - 1] == '1') expected[axis.get_painted_x(i) - 10] = '|';
    // The first column stays blank, as in the other pictures.
    expected[0] = ' ';
    EXPECT_EQ(draw_bit(noise, axis, 200), expected);
}

TEST(WavePainter, DrawsABusWithItsValues) {
    const SAMPLE_LOG file({"00001111", "00110011"}, "11111011");
    const auto draw = [&](const BREQ_TIME_AXIS& axis, int shortest) {
        TEXT_RECORDER texts(QSize(400, 40));
        QPainter painter(&texts);
        BREQ_WAVE_PAINTER(&painter, file.samples, axis)
            .draw_bus_wave(PAIR, {show_digits, shortest}, CELL, false);
        return texts.get_texts();
    };
    // Sample 5 is invalid, so "10" has sample 4 alone to stand in. The second axis begins in the
    // middle of "01", which is still named.
    EXPECT_THAT(draw(BREQ_TIME_AXIS(8, 0, 8, 10, 40), 2), ElementsAre("00", "01", "10", "11"));
    EXPECT_THAT(draw(BREQ_TIME_AXIS(8, 3, 2, 10, 40), 2), ElementsAre("01", "10"));
    EXPECT_THAT(draw(BREQ_TIME_AXIS(8, 0, 8, 10, 2), 2), ElementsAre()) << "no room";

    const auto draw_lines = [&](const BREQ_TIME_AXIS& axis, int width) {
        return picture(file.samples, axis, width, [&](BREQ_WAVE_PAINTER& painter) {
            // A text of at least 100 digits never fits, so the lines are drawn alone. Digits would
            // cover the middle and be read as edges.
            painter.draw_bus_wave(PAIR, {show_digits, 100}, CELL, false);
        });
    };
    // Lines cross over six pixels where the value changes, and end flat at a gap.
    const std::string lines = draw_lines(BREQ_TIME_AXIS(8, 0, 8, 10, 20), 163);
    // At 20 pixels a sample, the first change is at letter 40, so the crossing is looked for in 37
    // to 43. The next one, around 80, is skipped. The gap of sample 5 begins at 100, where the
    // line goes on to 101, and ends at 119.
    EXPECT_EQ(lines.substr(0, 37), " " + std::string(36, '='));
    EXPECT_NE(lines.substr(37, 7).find('|'), std::string::npos);
    EXPECT_EQ(lines.substr(44, 33), std::string(33, '='));
    EXPECT_EQ(lines.substr(84, 36), std::string(18, '=') + std::string(18, ' '));
    EXPECT_EQ(lines.substr(120, 43), std::string(42, '=') + ' ');
}

TEST(WavePainter, DrawsCharts) {
    // Values 0 to 3, then an invalid one.
    const SAMPLE_LOG file({"00110", "01010"}, "11110");
    const auto get_heights = [&](MVR_DATA_GROUP_DISPLAY_TYPE type, const BREQ_TIME_AXIS& axis, int offset) {
        QImage image(400, 100, QImage::Format_RGB32);
        image.fill(Qt::white);
        QPainter painter(&image);
        BREQ_WAVE_PAINTER(&painter, file.samples, axis).draw_chart(PAIR, type, QRect(10, 0, 200, 64), false);
        painter.end();
        std::vector<std::pair<int, int>> heights; // first and last pixel of each sample's column
        for (int i = 0; i < 5; ++i) {
            const int x = axis.get_x(i) + offset;
            int top = 0;
            int bottom = 99;
            // The bounds are tested before the pixel. An empty column runs through both loops and
            // ends as 100 and 0, which is "nothing" below.
            while (top < 100 && image.pixelColor(x, top) == Qt::white)
                ++top;
            while (bottom > 0 && image.pixelColor(x, bottom) == Qt::white)
                --bottom;
            heights.emplace_back(top, bottom);
        }
        return heights;
    };
    using PAIRS = std::vector<std::pair<int, int>>;
    const std::pair<int, int> nothing(100, 0);
    const BREQ_TIME_AXIS axis(5, 0, 5, 10, 20);
    // Offset 10 is the middle of a sample. The largest value, 3, takes 60 pixels, so each step is
    // 20: value 2 reaches from 61 up to 21.
    EXPECT_EQ(get_heights(MVR_GTYPE_BAR, axis, 10), (PAIRS{{61, 61}, {41, 61}, {21, 61}, {1, 61}, nothing}));
    // 0, 1, -2, -1 around the middle; -2 has no more room than -1.
    EXPECT_EQ(get_heights(MVR_GTYPE_BAR_SIGNED, axis, 10),
              (PAIRS{{31, 31}, {1, 31}, {31, 61}, {31, 61}, {31, 31}}));
    // The line is three pixels thick, one on each side of where the bar would end.
    EXPECT_EQ(get_heights(MVR_GTYPE_LINE, axis, 10), (PAIRS{{60, 62}, {40, 42}, {20, 22}, {0, 2}, nothing}));
    // The values 1 to 3 in one pixel column.
    const BREQ_TIME_AXIS narrow(5, 0, 5, 10, 0.4);
    EXPECT_EQ(get_heights(MVR_GTYPE_BAR, narrow, 1)[0], std::pair(1, 61));
    // From the upper edge of the line at 3 to the lower edge at 1; a bar shows just the highest
    // value.
    EXPECT_EQ(get_heights(MVR_GTYPE_LINE, narrow, 1)[0], std::pair(0, 42));
}
