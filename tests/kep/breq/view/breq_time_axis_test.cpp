/*
 * Checks how many samples a zoom leaves in sight and how samples map to pixels. The zoom cases set
 * a BREQ_ZOOM by fit, show or restore, let adapt take in the depth of a capture, and step in or
 * out through two helpers that gather the counts on the way. The axis cases build BREQ_TIME_AXIS
 * from plain numbers and compare both directions of the mapping, including its ends, its rounding
 * and axes without samples.
 */
#include "view/breq_time_axis.h"
#include "view/breq_zoom.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

namespace {

// The count before the first step opens the list, so a zoom that can't go further in still gives
// one entry. The helper below leaves it out.
std::vector<int> zoom_in_fully(BREQ_ZOOM* zoom, int depth) {
    std::vector<int> visible{zoom->get_visible_samples(depth)};
    while (zoom->zoom_in(depth))
        visible.push_back(zoom->get_visible_samples(depth));
    return visible;
}

std::vector<int> zoom_out_fully(BREQ_ZOOM* zoom, int depth) {
    std::vector<int> visible;
    while (zoom->zoom_out(depth))
        visible.push_back(zoom->get_visible_samples(depth));
    return visible;
}

} // namespace

TEST(Zoom, HalvesAndDoublesWhatIsVisible) {
    BREQ_ZOOM zoom;
    zoom.fit(1000);
    EXPECT_THAT(zoom_in_fully(&zoom, 1000), ElementsAre(1000, 500, 250, 125, 63, 32, 16, 8, 4, 2, 1));
    // Halves are rounded up, 62.5 to 63, yet the way back leads from 63 to 125 and not to 126, so
    // the zoom must keep its exact level and not the rounded count.
    EXPECT_THAT(zoom_out_fully(&zoom, 1000), ElementsAre(2, 4, 8, 16, 32, 63, 125, 250, 500, 1000));
}

TEST(Zoom, ShowsNeverMoreThanThereIs) {
    BREQ_ZOOM zoom;
    zoom.fit(200000);
    EXPECT_EQ(zoom.get_visible_samples(200000), 131072);
    EXPECT_THAT(zoom_out_fully(&zoom, 200000), ElementsAre(200000));
    EXPECT_EQ(zoom.get_visible_samples(0), 0);
    // A shorter capture takes its place.
    zoom.adapt(10);
    EXPECT_EQ(zoom.get_visible_samples(10), 10);
    EXPECT_FALSE(zoom.zoom_out(10));
}

TEST(Zoom, ShowsAsMuchOfTheNextCapture) {
    BREQ_ZOOM zoom;
    zoom.fit(128);
    EXPECT_FALSE(zoom.adapt(128));
    EXPECT_TRUE(zoom.adapt(1000));
    EXPECT_EQ(zoom.get_visible_samples(1000), 1000) << "everything was in sight";
    zoom.zoom_in(1000);
    zoom.zoom_in(1000);
    EXPECT_FALSE(zoom.adapt(1000));
    EXPECT_TRUE(zoom.adapt(4000));
    // Two steps in left 250 of 1000 samples. That count is kept, not the share, which would be
    // 1000 of 4000. A capture of 100 is too short for it and is shown whole.
    EXPECT_EQ(zoom.get_visible_samples(4000), 250);
    EXPECT_TRUE(zoom.adapt(100));
    EXPECT_EQ(zoom.get_visible_samples(100), 100);
}

TEST(Zoom, ShowsAnyPart) {
    BREQ_ZOOM zoom;
    zoom.show(300, 1000);
    EXPECT_FALSE(zoom.adapt(1000));
    BREQ_ZOOM restored;
    restored.restore(zoom.get_level(), zoom.get_offset(), 1000, zoom.get_depth());
    EXPECT_FALSE(restored.adapt(1000));
    EXPECT_EQ(restored.get_visible_samples(1000), 300);
    EXPECT_THAT(zoom_out_fully(&zoom, 1000), ElementsAre(600, 1000));
    zoom.show(0, 1000);
    EXPECT_EQ(zoom.get_visible_samples(1000), 1);
}

TEST(Zoom, BelievesOnlyStoredValuesThatMakeSense) {
    BREQ_ZOOM made;
    made.fit(1000);
    made.zoom_in(1000);
    const struct {
        const char* what;
        BREQ_DOUBLE level;
        BREQ_DOUBLE offset;
        int visible;
    } cases[] = {
        {"as it was stored", made.get_level(), made.get_offset(), 500},
        {"nothing stored", {-1, -1}, {-1, -1}, 1000},
        {"zero", {1, 0}, {0, 1}, 1000},
        {"more than there is", {1, 1}, {0, 1}, 1000},
        {"less than one sample", {131072, 1}, {1, 1}, 1000},
        {"what can't be doubled", {2147483647, 40001}, {0, 1}, 1000},
        {"negative", {-1, 1}, {0, 1}, 1000},
    };
    for (const auto& row : cases) {
        BREQ_ZOOM zoom;
        zoom.restore(row.level, row.offset, 1000);
        zoom.adapt(1000);
        EXPECT_EQ(zoom.get_visible_samples(1000), row.visible) << row.what;
        // A wrong level could hide behind the cap at the depth, so the zoom is also stepped down
        // to one sample.
        zoom_in_fully(&zoom, 1000);
        EXPECT_EQ(zoom.get_visible_samples(1000), 1) << row.what;
    }
    BREQ_ZOOM large;
    large.fit(200000);
    large.zoom_out(200000);
    BREQ_ZOOM restored;
    restored.restore(large.get_level(), large.get_offset(), 200000);
    // A fresh fit would give 131072, so the full 200000 shows that the stored level was used.
    EXPECT_EQ(restored.get_visible_samples(200000), 200000);
}

TEST(TimeAxis, TurnsSamplesIntoPlacesAndBack) {
    const BREQ_TIME_AXIS wide(1000, 100, 50, 202, 4.5);
    EXPECT_EQ(wide.get_x(100), 202);
    EXPECT_EQ(wide.get_x(103), 215);
    // Sample 103 is at 202 + 3 * 4.5 = 215.5, cut to 215. Pixel 215 therefore belongs to it,
    // although (215 - 202) / 4.5 is only 2.89: the lookup must agree with get_x.
    EXPECT_EQ(wide.get_sample_at(214), 102);
    EXPECT_EQ(wide.get_sample_at(215), 103);
    EXPECT_EQ(wide.get_nearest_sample_at(212), 102);
    EXPECT_EQ(wide.get_nearest_sample_at(214), 103);
    // The border of the cell, left of the first sample.
    const BREQ_TIME_AXIS narrow(131072, 0, 131072, 202, 0.01);
    EXPECT_EQ(narrow.get_sample_at(200), 0);
    EXPECT_EQ(narrow.get_sample_at(5000), 131072);
    EXPECT_EQ(BREQ_TIME_AXIS().get_sample_at(10), -1);
    EXPECT_EQ(BREQ_TIME_AXIS(0, 0, 0, 10, 5).get_nearest_sample_at(10), -1);
}

TEST(TimeAxis, GoesThroughAllSamplesByPixel) {
    for (const double scale : {0.003, 0.37, 1.0, 1.3, 9.7}) {
        const BREQ_TIME_AXIS axis(100000, 77, 50000, 30, scale);
        const std::vector<BREQ_AXIS_COLUMN> columns = axis.get_columns();
        ASSERT_EQ(columns.front().first, 77);
        ASSERT_EQ(columns.back().first, axis.get_end());
        // The last column is only an end mark, so column + 1 stays within the list. At a scale of
        // 0.003 a column stands for some 333 samples, which must share one painted x, and x must
        // grow from column to column.
        std::size_t column = 0;
        int wrong = 0;
        for (int sample = 77; sample < axis.get_end(); ++sample) {
            if (columns[column + 1].first == sample) ++column;
            wrong += columns[column].x != axis.get_painted_x(sample);
            wrong += column > 0 && columns[column].x <= columns[column - 1].x;
        }
        EXPECT_EQ(wrong, 0) << scale;
    }
    EXPECT_TRUE(BREQ_TIME_AXIS().get_columns().empty());
}

TEST(TimeAxis, LeavesRoomBetweenLabels) {
    const auto get_step = [](double scale) {
        return BREQ_TIME_AXIS(1000, 0, 100, 0, scale).get_label_step(20);
    };
    // Steps of 4 samples would be 16 pixels wide, less than the 20 asked for, so 8 is taken. At
    // 3.0, 8 samples make 24 pixels and are still refused: some room is wanted beyond the 20.
    EXPECT_EQ(get_step(4.0), 8);
    EXPECT_EQ(get_step(3.0), 16);
    EXPECT_EQ(get_step(100), 1);
    EXPECT_EQ(get_step(0), 0);
}
