/*
 * Draws two lines of text with a RIBQ_TEXT onto a white image, once aligned left and top and once
 * right and bottom, and takes the bounding box of the pixels that are no longer white. Comparing
 * the two boxes with the text's rectangle shows where the text went without a reference picture,
 * which would depend on the fonts of the machine.
 */
#include <gix_ribq.h>
#include <gtest/gtest.h>
#include <QGuiApplication>
#include <QImage>
#include <QPainter>

// Where the drawn pixels lie.
static QRect ink(const QImage& image) {
    QRect rect;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            if (image.pixelColor(x, y) != Qt::white) rect |= QRect(x, y, 1, 1);
    return rect;
}

TEST(HeaderText, StandsWhereItsAlignmentSays) {
    int argc = 1;
    char name[] = "test";
    char* argv[] = {name, nullptr};
    QGuiApplication app(argc, argv);
    const QRect rect(20, 20, 200, 60);
    const auto draw = [&](Qt::Alignment horizontal, Qt::Alignment vertical) {
        QImage image(240, 100, QImage::Format_RGB32);
        image.fill(Qt::white);
        QPainter painter(&image);
        const QFont font = painter.font();
        RIBQ_TEXT text(rect, QFont("monospace", 8), horizontal, vertical);
        // With no text set, the extent has no width but already some height.
        EXPECT_EQ(text.get_text_extent(&painter).width(), 0);
        EXPECT_GT(text.get_text_extent(&painter).height(), 0);
        text.set_text("M\nM");
        text.draw(&painter);
        EXPECT_EQ(painter.font(), font);
        return ink(image);
    };
    const QRect left_top = draw(Qt::AlignLeft, Qt::AlignTop);
    const QRect right_bottom = draw(Qt::AlignRight, Qt::AlignBottom);
    // Without fonts nothing is drawn, and an empty box can't tell one alignment from another.
    if (left_top.isEmpty()) GTEST_SKIP() << "no fonts here";
    EXPECT_TRUE(rect.contains(left_top) && rect.contains(right_bottom));
    EXPECT_LT(left_top.right(), rect.center().x());
    EXPECT_GT(right_bottom.left(), rect.center().x());
    EXPECT_LT(left_top.bottom(), right_bottom.top()); // one line, so both fit
}
