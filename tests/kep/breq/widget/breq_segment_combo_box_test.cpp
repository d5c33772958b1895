/*
 * Checks which divisions into segments the box offers for a sample depth, given by its index, and
 * that refilling the list is silent.
 */
#include <gtest/gtest.h>
#include <widget/breq_segment_combo_box.h>

TEST(BREQ_SEGMENT_COMBO_BOX_TEST, OffersTheWaysToDivideADepth) {
    BREQ_SEGMENT_COMBO_BOX box;
    int changes = 0;
    QObject::connect(&box, &QComboBox::currentIndexChanged, [&] { ++changes; });
    // Segments times samples give the depth, and the segments double from 2 up to one sample each:
    // 64 samples allow 2, 4, 8, 16, 32 and 64, which is 6 entries, and 128 K is 2 to the 17th,
    // which is 17.
    const struct {
        int depth_index;
        int count;
        const char* first;
        const char* last;
    } cases[] = {
        {1, 6, "2  32 sample segments", "64  1 sample segments"},
        {12, 17, "2  64 K sample segments", "128 K  1 sample segments"},
        {0, 1, "0 segments", "0 segments"},
    };
    for (const auto& test : cases) {
        box.sample_depth_changed(test.depth_index);
        EXPECT_EQ(box.count(), test.count);
        EXPECT_EQ(box.itemText(0), test.first);
        EXPECT_EQ(box.itemText(box.count() - 1), test.last);
    }
    // The last case was depth 0, whose single entry leaves nothing to choose.
    EXPECT_FALSE(box.isEnabled());
    EXPECT_EQ(changes, 0) << "nobody chose anything";
}
