/*
 * Checks how header and footer texts are expanded, stored and drawn. get_values() supplies fixed
 * page, project and revision data, and expand() puts one template through the left header, so a
 * table of cases can test the macro rules alone. Storage is tested by writing with one object and
 * reading with a fresh one, through the user's settings and through a text stream. Drawing is
 * tested on an image whose resolution is set by hand.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <hob_header_footer.h>
#include <QDate>
#include <QImage>
#include <QIODevice>
#include <QLocale>
#include <QPainter>

namespace {

HOB_MACRO_VALUES get_values() {
    HOB_MACRO_VALUES values;
    values.file_path = "/p/top.v";
    values.page_number = 3;
    values.page_count = 7;
    values.project_name = "design";
    values.revision = "rev1";
    return values;
}

std::string expand(const char* text, const HOB_MACRO_VALUES& values) {
    HOB_HEADER_FOOTER texts;
    texts.set_header_left(false, text);
    return texts.get_expanded_header_left(values);
}

} // namespace

TEST(HOB_HEADER_FOOTER, DefaultsExpandWithABlankAtTheRight) {
    const HOB_HEADER_FOOTER texts;
    const HOB_MACRO_VALUES values = get_values();
    const auto today = [] {
        return "Date: " + QLocale::c().toString(QDate::currentDate(), "MMMM dd, yyyy").toStdString();
    };
    const std::string before = today(); // midnight may lie between
    EXPECT_THAT(texts.get_expanded_header_left(values), testing::AnyOf(before, today()));
    EXPECT_EQ(texts.get_expanded_header_middle(values), "top.v");
    EXPECT_EQ(texts.get_expanded_header_right(values), "Project: design ");
    EXPECT_EQ(texts.get_expanded_footer_left(values), "");
    EXPECT_EQ(texts.get_expanded_footer_middle(values), "Page 3 of 7");
    EXPECT_EQ(texts.get_expanded_footer_right(values), "Revision: rev1 ");
}

TEST(HOB_HEADER_FOOTER, OnlyKnownMacrosAreReplaced) {
    HOB_MACRO_VALUES values = get_values();
    // The value holds %f itself. "%h" must give "100%f" and not "100top.v", so inserted text is
    // not scanned for macros again.
    values.h_text = "100%f";
    // A page number of zero expands to nothing, which leaves two blanks in "Page  of 7".
    values.page_number = 0;
    const struct {
        const char* text;
        const char* expanded;
    } cases[] = {
        {"%%", "%%"}, {"%F", "%F"}, {"50%", "50%"}, {"%h", "100%f"}, {"Page %p of %P", "Page  of 7"},
        {"%d%t", ""},
    };
    for (const auto& test : cases)
        EXPECT_EQ(expand(test.text, values), test.expanded) << test.text;
}

TEST(HOB_HEADER_FOOTER, GroupsOfTheUserAreKeptApart) {
    HOB_HEADER_FOOTER texts;
    texts.set_footer_left(false, "mine");
    texts.serialize(true, "MY GROUP");
    HOB_HEADER_FOOTER other;
    // Constructing an object does not load the stored group; the text arrives with
    // serialize(false, ...).
    EXPECT_EQ(other.get_literal_footer_left(), "");
    other.serialize(false, "MY GROUP");
    EXPECT_EQ(other.get_literal_footer_left(), "mine");
    other.serialize(false, "NO GROUP");
    EXPECT_EQ(other.get_literal_header_middle(), "%f");
}

TEST(HOB_HEADER_FOOTER, LongTextsAndLineBreaksStayInTheirFieldOfAStream) {
    HOB_HEADER_FOOTER texts;
    const std::string long_text(300, 'x');
    texts.set_header_left(false, long_text);
    texts.set_header_middle(false, "two\nlines");
    texts.set_footer_right(false, "last");
    QString written = "something else\n";
    QTextStream out(&written, QIODevice::Append);
    EXPECT_TRUE(texts.serialize(true, out));
    // The stream buffers its output, so without the flush the second stream could miss texts in
    // written.
    out.flush();

    HOB_HEADER_FOOTER read;
    QTextStream in(&written, QIODevice::ReadOnly);
    EXPECT_TRUE(read.serialize(false, in));
    EXPECT_EQ(read.get_literal_header_left(), long_text);
    EXPECT_EQ(read.get_literal_header_middle(), "two lines");
    EXPECT_EQ(read.get_literal_footer_right(), "last");
    // The first read skipped "something else" to reach the marker and went past it, so this one
    // finds none, fails and keeps the texts it had.
    EXPECT_FALSE(read.serialize(false, in)) << "no second marker";
    EXPECT_EQ(read.get_literal_footer_right(), "last");
}

TEST(HOB_HEADER_FOOTER, BodyShrinksByTextsAndGapWhetherDrawnOrNot) {
    QImage image(600, 800, QImage::Format_RGB32);
    // 600 dots on 0.0254 m are 600 dpi, so the page is one inch wide and the 75 pixels below are
    // an eighth of an inch.
    image.setDotsPerMeterX(qRound(600 / 0.0254));
    image.setDotsPerMeterY(qRound(600 / 0.0254));
    image.fill(Qt::white);
    const QImage blank = image;
    QPainter painter(&image);
    const HOB_HEADER_FOOTER texts;
    const QRect measured = texts.print(&painter, image.rect(), get_values(), false);
    EXPECT_EQ(image, blank);
    EXPECT_GT(measured.top(), 75);
    EXPECT_LT(measured.bottom(), 799 - 75);
    EXPECT_EQ(texts.print(&painter, image.rect(), get_values(), true), measured);
    EXPECT_NE(image, blank);
}
