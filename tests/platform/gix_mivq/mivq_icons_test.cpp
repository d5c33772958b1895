#include <gtest/gtest.h>
#include <memory>
#include <mivq_action_icons.h>
#include <mivq_glyph.h>
#include <mivq_icon_table.h>
#include <mivq_icons.h>
#include <QImage>
#include <QMovie>

namespace {

// Pixels that are not transparent; a glyph that cannot be read draws fewer or none.
int count_pixels(const QIcon& icon, const QSize& size, QIcon::Mode mode = QIcon::Normal) {
    const QImage image = icon.pixmap(size, mode).toImage();
    int count = 0;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            count += qAlpha(image.pixel(x, y)) > 0;
    return count;
}

} // namespace

TEST(MIVQ_ICONS, EveryNumberDrawsSomething) {
    for (int id = MIVQ_ICON_FIRST; id <= MIVQ_ICON_LAST; ++id)
        EXPECT_GT(count_pixels(mivq_get_icon(static_cast<MIVQ_ICON_ENUM>(id)), {16, 16}), 5) << id;
    EXPECT_TRUE(mivq_get_icon(static_cast<MIVQ_ICON_ENUM>(0)).isNull());
    EXPECT_TRUE(mivq_get_icon(static_cast<MIVQ_ICON_ENUM>(593)).isNull());
    for (int i = 0; i < MIVQ_ACTION_ICON_COUNT; ++i)
        EXPECT_GT(
            count_pixels(mivq_get_action_icon(static_cast<MIVQ_ACTION_ENUM>(MIVQ_ACTION_ICON_TABLE[i].id)),
                         {16, 16}),
            5)
            << MIVQ_ACTION_ICON_TABLE[i].id;
}

TEST(MIVQ_ICONS, CanvasBoxesFillTheirWholeArea) {
    const QImage image = mivq_make_glyph_icon("B eef3fa T <").pixmap(100, 20).toImage();
    ASSERT_EQ(image.size(), QSize(100, 20));
    EXPECT_GT(qAlpha(image.pixel(4, 10)), 0);
    EXPECT_GT(qAlpha(image.pixel(95, 10)), 0);
}

TEST(MIVQ_ICONS, BusyAnimationRunsAndSplashScreensExist) {
    const std::unique_ptr<QMovie> movie(mivq_get_movie(2));
    ASSERT_TRUE(movie->isValid()) << movie->lastErrorString().toStdString();
    QImage last;
    for (int frame = 0; frame < 8; ++frame) {
        ASSERT_TRUE(movie->jumpToNextFrame()) << frame;
        EXPECT_EQ(movie->currentImage().size(), QSize(16, 16));
        EXPECT_NE(movie->currentImage(), last) << frame;
        last = movie->currentImage();
    }
    EXPECT_FALSE(mivq_get_pixmap(1).isNull());
    EXPECT_FALSE(mivq_get_pixmap(2).isNull());
    EXPECT_TRUE(mivq_get_pixmap(3).isNull());
}
