/*
 * Checks the texts and lines that the painter of the sample ruler puts on its header, its time
 * bars and the table below. The tests build logs whose marks set breaks and triggers, wrap them in
 * a ruler of fixed scale and call one paint method at a time. Texts go to a recording device,
 * lines to a white image that is probed at the place of each sample.
 */
#include "sample_log.h"
#include "text_recorder.h"

#include "view/breq_ruler_painter.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <QImage>
#include <QPainter>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const QRect CELL(10, 2, 600, 18);

// A capture of 64 samples at 9 pixels each, whose texts and lines are kept.
struct RULER {
    RULER(const SAMPLE_LOG& log, BREQ_PART_KIND parts, int segment_size = 0, std::vector<int> time_bars = {},
          const BREQ_TIME_UNITS& units = {})
        : log(log)
        , labels(log.samples, bars, units, parts, segment_size)
        , axis(64, 0, 64, CELL.left(), 9) {
        // The labels are constructed before the bars are filled and still have to show them, so
        // they depend on this very member. It must therefore be declared before them and live as
        // long.
        bars.restore(time_bars, 64);
        style.row_heights = {38, parts == BREQ_PARTS_NONE ? 0 : 20, 20};
        style.bottom = 99;
    }

    QStringList get_texts(const std::function<void(BREQ_RULER_PAINTER&)>& draw) const {
        TEXT_RECORDER texts(QSize(700, 100));
        QPainter painter(&texts);
        BREQ_RULER_PAINTER ruler(&painter, log.samples, axis, labels, style);
        draw(ruler);
        painter.end();
        return texts.get_texts();
    }
    // Samples at which something is drawn in that line of pixels.
    std::vector<int> get_marks(int y, const std::function<void(BREQ_RULER_PAINTER&)>& draw) const {
        QImage image(700, 100, QImage::Format_RGB32);
        image.fill(Qt::white);
        QPainter painter(&image);
        BREQ_RULER_PAINTER ruler(&painter, log.samples, axis, labels, style);
        draw(ruler);
        painter.end();
        std::vector<int> samples;
        // There is no sample 64, but the line at the end of the last sample is drawn at its place.
        for (int sample = 0; sample <= 64; ++sample)
            if (image.pixelColor(axis.get_x(sample), y) != Qt::white) samples.push_back(sample);
        return samples;
    }

    const SAMPLE_LOG& log;
    BREQ_TIME_BARS bars;
    BREQ_TIME_LABELS labels;
    BREQ_TIME_AXIS axis;
    BREQ_RULER_STYLE style;
};

// Starts with 64 valid samples and replaces marks by their index, for example {20, 'B'} for a
// break at sample 20.
std::string make_marks(const std::map<int, char>& special) {
    std::string marks(64, '1');
    for (const auto& [sample, mark] : special)
        marks[sample] = mark;
    return marks;
}

const std::string LEVELS(64, '0');

} // namespace

TEST(RulerPainter, NumbersSamplesFromTheTrigger) {
    const SAMPLE_LOG log({LEVELS}, "", 8);
    const RULER ruler(log, BREQ_PARTS_NONE);
    // Numbers stand at every eighth sample, from 0 - 8 = -8 to 64 - 8 = 56.
    const auto draw = [](BREQ_RULER_PAINTER& painter) { painter.paint_header_ruler(CELL, 2); };
    EXPECT_THAT(ruler.get_texts(draw), ElementsAre("-8", "0", "8", "16", "24", "32", "40", "48", "56"));
    // Ticks of five, three and two pixels.
    EXPECT_EQ(ruler.get_marks(CELL.bottom() - 1 - 4, draw).size(), 9u);
    // Ticks grow upwards from the same line. Two pixels above it are those at every fourth sample,
    // 64 / 4 + 1 = 17, and on the line itself all 65.
    EXPECT_EQ(ruler.get_marks(CELL.bottom() - 1 - 2, draw).size(), 17u);
    EXPECT_EQ(ruler.get_marks(CELL.bottom() - 1, draw).size(), 65u);
    EXPECT_THAT(
        ruler.get_marks(50, [](auto& painter) { painter.paint_trigger_marks(QRect(10, 50, 600, 49)); }),
        ElementsAre(8));
}

TEST(RulerPainter, LeavesOutWhatALabelAtTheEdgeWouldCover) {
    const SAMPLE_LOG log({LEVELS});
    const RULER ruler(log, BREQ_PARTS_NONE, 0, {}, {true, 123456, "ns"}); // long texts
    const auto draw = [](BREQ_RULER_PAINTER& painter) {
        // With 23 pixels less the cell ends at 586, just where sample 64 is: 10 + 64 * 9. Its
        // text, 64 * 123456 ns = 7.90ms, has to move to the left and displaces that of sample 56,
        // which is 6.91ms.
        painter.paint_header_ruler(CELL.adjusted(0, 0, -23, 0), 2);
    };
    const QStringList texts = ruler.get_texts(draw);
    EXPECT_EQ(texts.front(), "0");
    EXPECT_EQ(texts.back(), "7.90ms");
    EXPECT_FALSE(texts.contains("6.91ms"));
}

TEST(RulerPainter, CountsBreaks) {
    const SAMPLE_LOG log({LEVELS}, make_marks({{20, 'B'}, {22, 'B'}, {40, 'U'}}), 40);
    // Bar 22 is 18 samples before the trigger at 40 and has 2 breaks up to it. Bar 41 is 19
    // samples farther, with one more break between them, hence +19 and +1.
    const RULER ruler(log, BREQ_PARTS_BREAKS, 0, {22, 41});
    const auto draw = [](BREQ_RULER_PAINTER& painter) { painter.paint_header_ruler(CELL, 1); };
    EXPECT_THAT(ruler.get_texts(draw), ElementsAre("0", "1", "3", "4"));
    EXPECT_THAT(ruler.get_marks(CELL.bottom() - 1, draw), ElementsAre(0, 20, 22, 40, 64));
    EXPECT_THAT(
        ruler.get_marks(50, [](auto& painter) { painter.paint_trigger_marks(QRect(10, 50, 600, 49)); }),
        ElementsAre(20, 22, 40));
    // The master bar says where it is, the other one how far away from it.
    EXPECT_THAT(ruler.get_texts([](auto& painter) { painter.draw_ruler(QRect(10, 2, 600, 34)); }),
                ElementsAre("+1", "+19", "2", "-18"));
    EXPECT_THAT(ruler.get_texts([](auto& painter) { painter.paint_value_ruler(QRect(10, 2, 80, 18), 2); }),
                ElementsAre("-18", "-17"));
    EXPECT_THAT(ruler.get_texts([](auto& painter) { painter.paint_value_ruler(QRect(10, 2, 80, 18), 1); }),
                ElementsAre("2"));
}

TEST(RulerPainter, NumbersSegments) {
    // The triggers lie in segments 0, 1 and 2, so these count from 3, 16 and 37 and begin with -3,
    // 0 and -5. Segment 3 has none and counts from its begin at 48, which makes the end 16.
    const SAMPLE_LOG log({LEVELS}, make_marks({{3, 'T'}, {16, 'T'}, {37, 'T'}}), 0);
    const RULER ruler(log, BREQ_PARTS_SEGMENTS, 16, {16});
    EXPECT_THAT(ruler.get_texts([](auto& painter) { painter.paint_header_ruler(CELL, 1); }),
                ElementsAre("0", "1", "2", "3"));
    EXPECT_THAT(ruler.get_texts([](auto& painter) { painter.paint_header_ruler(CELL, 2); }),
                ElementsAre("-3", "5", "0", "8", "-5", "3", "0", "8", "16"));
    EXPECT_THAT(
        ruler.get_marks(50, [](auto& painter) { painter.paint_trigger_marks(QRect(10, 50, 600, 49)); }),
        ElementsAre(0, 3, 16, 32, 37, 48, 64));
    // The bar at 16 is in segment 1 and right on its trigger, sample 0.
    EXPECT_THAT(ruler.get_texts([](auto& painter) { painter.draw_ruler(QRect(10, 2, 600, 34)); }),
                ElementsAre("1", "0"));
    // Wherever the trigger is.
    const SAMPLE_LOG late({LEVELS}, make_marks({{3, 'T'}, {19, 'T'}, {35, 'T'}, {51, 'T'}}), 3);
    EXPECT_THAT(RULER(late, BREQ_PARTS_SEGMENTS, 16).get_texts([](auto& painter) {
        painter.paint_header_ruler(CELL, 1);
    }),
                ElementsAre("0", "1", "2", "3"));
}

TEST(RulerPainter, ShowsWhereSamplesBeginAndEnd) {
    const SAMPLE_LOG log({LEVELS});
    RULER ruler(log, BREQ_PARTS_NONE);
    const auto draw = [](BREQ_RULER_PAINTER& painter) {
        // The width is 64 * 9 and one more pixel for the line behind the last sample.
        painter.paint_sample_bounds(QRect(10, 50, 577, 40));
    };
    EXPECT_THAT(ruler.get_marks(80, draw), ElementsAre(0, 64));
    ruler.style.show_horz_grid = false;
    EXPECT_THAT(ruler.get_marks(80, draw), IsEmpty());
    EXPECT_THAT(ruler.get_marks(52, draw), ElementsAre(0, 64));
    EXPECT_THAT(ruler.get_texts([](auto& painter) { painter.draw_ruler(QRect(10, 2, 600, 34)); }),
                ElementsAre("click to insert time bar"));
}
