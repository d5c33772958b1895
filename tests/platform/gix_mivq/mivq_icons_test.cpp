/*
 * Renders icons into images and inspects the pixels, so that a glyph text that cannot be read
 * shows up as missing ink. It covers the numbered icon tables, the sharpness of lines at
 * fractional scales, stretched boxes, the animation and the splash pictures.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <memory>
#include <mivq_action_icons.h>
#include <mivq_glyph.h>
#include <mivq_icon_table.h>
#include <mivq_icons.h>
#include <QImage>
#include <QMovie>
#include <QPainter>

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
    // The range has to be without gaps: each number from first to last needs more than five
    // visible pixels at 16 by 16. Numbers outside it give a null icon.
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

TEST(MIVQ_ICONS, LinesAreSharpAtEachScale) {
    const QIcon icon = mivq_make_glyph_icon("R 2 2 12 12 S M 5 8 L 11 8 S");
    for (const double scale : {1.0, 1.25, 1.5, 2.0}) {
        // The image grows with the scale, so 1.25 gives 25 by 25 pixels for the same 20 logical
        // units.
        QImage image(QSize(20, 20) * scale, QImage::Format_ARGB32_Premultiplied);
        image.setDevicePixelRatio(scale);
        image.fill(Qt::transparent);
        QPainter painter(&image);
        icon.paint(&painter, 3, 1, 16, 16);
        painter.end();
        std::string column; // through the middle of the icon
        for (int y = 0; y < image.height(); ++y) {
            // The icon starts at 3 and is 16 wide, so its middle is at 3 + 8 = 11; at scale 1.25
            // that is pixel 14. Partly covered pixels become '?'.
            const int alpha = qAlpha(image.pixel(qRound(11 * scale), y));
            column += alpha == 0 ? ' ' : alpha == 255 ? '#' : '?';
        }
        // Three solid runs are the upper edge, the middle line and the lower edge. A single '?'
        // from a blurred edge breaks the match.
        EXPECT_THAT(column, testing::MatchesRegex(" +#+ +#+ +#+ +")) << scale;
    }
}

TEST(MIVQ_ICONS, CanvasBoxesFillTheirWholeArea) {
    const QImage image = mivq_make_glyph_icon("B eef3fa T <").pixmap(100, 20).toImage();
    ASSERT_EQ(image.size(), QSize(100, 20));
    // Pixels close to both ends must be painted; a square icon centred in the area would leave
    // them empty.
    EXPECT_GT(qAlpha(image.pixel(4, 10)), 0);
    EXPECT_GT(qAlpha(image.pixel(95, 10)), 0);
}

TEST(MIVQ_ICONS, BusyAnimationRunsAndSplashScreensExist) {
    const std::unique_ptr<QMovie> movie(mivq_get_movie(2));
    ASSERT_TRUE(movie->isValid()) << movie->lastErrorString().toStdString();
    // Starts null, so the first frame differs from it too.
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
