/*
 * Checks the data and helper layer under the widgets: drag data, user colours and fonts, the tree
 * model, checked signal connections and wait cursors. Much of what is tested is held for the whole
 * process, such as the application font, the user colours, the error handler and the override
 * cursor. A test that changes one of these therefore puts the former value back before it ends, so
 * that the order of the tests does not matter.
 */
#include <gtest/gtest.h>
#include <mivq_data_transfer_manager.h>
#include <mivq_resources.h>
#include <mivq_safe_connect.h>
#include <mivq_tree_model.h>
#include <mivq_wait_cursor.h>
#include <QApplication>
#include <QMimeData>
#include <QPalette>
#include <stdexcept>
#include <vector>
#include <zyl_msg.h>

TEST(MIVQ_DATA, DraggedNodesComeBackAndDamagedOnesDoNot) {
    const MIVQ_INSTANCE_NAME_LIST names{
        {"top|clk", 0, MIVQ_INSTANCE_NAME::OUTPUT_PIN},
        {"top|bus", 1, MIVQ_INSTANCE_NAME::POST_FITTING, {7, 0}, {3, 1}},
    };
    const auto* manager = MIVQ_DATA_TRANSFER_MANAGER::get_instance();
    QMimeData data;
    EXPECT_FALSE(manager->get_instance_name_list_transfer_data(&data).isValid());
    manager->set_instance_name_list_transfer_data(&data, names);
    EXPECT_EQ(manager->get_instance_name_list_transfer_data(&data).value<MIVQ_INSTANCE_NAME_LIST>(), names);

    const QString format = data.formats().constFirst();
    const QByteArray good = data.data(format);
    // Cutting three bytes off the end leaves a list that stops in the middle; the result must be
    // invalid, not a shorter list.
    data.setData(format, good.chopped(3));
    EXPECT_FALSE(manager->get_instance_name_list_transfer_data(&data).isValid());
    // Here the length stays right and just the first four bytes are overwritten, so a check of the
    // size alone would not notice.
    data.setData(format, QByteArray(4, '\xff') + good.mid(4));
    EXPECT_FALSE(manager->get_instance_name_list_transfer_data(&data).isValid());
}

TEST(MIVQ_DATA, UserColorsAndFontsReplaceDefaultsUntilReset) {
    const QColor before = MIVQ_COLOR(MIVQ_COLOR_HIGH).get_color();
    mivq_set_user_color(MIVQ_COLOR_HIGH, QColor(1, 2, 3));
    EXPECT_EQ(MIVQ_COLOR(MIVQ_COLOR_HIGH).get_color(), QColor(1, 2, 3));
    EXPECT_EQ(MIVQ_PEN(MIVQ_PEN_HIGH).get_pen()->color(), QColor(1, 2, 3));
    mivq_delete_gdi_manager(); // read from the settings again
    EXPECT_EQ(MIVQ_COLOR(MIVQ_COLOR_HIGH).get_color(), QColor(1, 2, 3));
    // An invalid QColor means reset: the colour read at the start must return.
    mivq_set_user_color(MIVQ_COLOR_HIGH, QColor());
    EXPECT_EQ(MIVQ_COLOR(MIVQ_COLOR_HIGH).get_color(), before);

    QFont font = *MIVQ_FONT(MIVQ_FONT_BUS).get_font();
    const QFont font_before = font;
    font.setPointSize(31);
    mivq_set_user_font(MIVQ_FONT_BUS, font);
    EXPECT_EQ(MIVQ_FONT(MIVQ_FONT_BUS).get_font()->pointSize(), 31);
    mivq_set_user_font(MIVQ_FONT_BUS, QFont());
    EXPECT_EQ(*MIVQ_FONT(MIVQ_FONT_BUS).get_font(), font_before);
    // A number without a colour of its own falls back to the palette's text colour.
    EXPECT_EQ(MIVQ_COLOR(4711).get_color(), QGuiApplication::palette().color(QPalette::WindowText));
}

TEST(MIVQ_DATA, DefaultFontsGrowWithTheDesktops) {
    const QFont before = QApplication::font();
    QFont font = before;
    std::vector<int> sizes;
    for (const int size : {7, 10, 20}) {
        font.setPointSize(size);
        QApplication::setFont(font);
        sizes.push_back(mivq_get_default_font(MIVQ_FONT_GROUP).pointSize());
    }
    // Restored before the check, as the application font is shared with later tests.
    QApplication::setFont(before);
    // Desktop sizes 7 and 10 both give 9, while 20 gives 18: small desktops meet a lower bound,
    // larger ones scale.
    EXPECT_EQ(sizes, (std::vector{9, 9, 18}));
}

TEST(MIVQ_DATA, TreeCountsLevelsAndLastRow) {
    MIVQ_TREE_MODEL model;
    EXPECT_FALSE(model.get_last_index().isValid());
    auto* first = new QStandardItem("a");
    auto* last = new QStandardItem("b");
    auto* leaf = new QStandardItem("c");
    last->appendRow(leaf);
    model.appendRow(first);
    model.appendRow(last);
    EXPECT_EQ(model.get_level(first), 0);
    EXPECT_EQ(model.get_level(leaf), 1);
    EXPECT_EQ(model.get_total_item(), 3);
    // The last index is the deepest one at the end, so the child "c" and not its parent "b".
    EXPECT_EQ(model.get_last_index(), leaf->index());
}

TEST(MIVQ_DATA, FailedConnectionNamesBothSides) {
    QObject object;
    EXPECT_TRUE(mivq_safe_connect(&object, SIGNAL(destroyed()), &object, SLOT(deleteLater())));
    // The handler throws, which brings the error text out of mivq_safe_connect to the catch below.
    const auto old = msg_set_internal_error_handler(
        [](const char* text, const char*, const char*, int) { throw std::runtime_error(text); });
    try {
        mivq_safe_connect(&object, SIGNAL(destroyed()), &object, SLOT(no_such_slot()));
        ADD_FAILURE();
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find("no_such_slot()"), std::string::npos);
        EXPECT_NE(std::string(error.what()).find("destroyed()"), std::string::npos);
    }
    msg_set_internal_error_handler(old);
}

TEST(MIVQ_DATA, WaitCursorsNest) {
    // An end without a beginning must not count below zero, or the outer cursor would not show.
    MIVQ_WAIT_CURSOR::end();
    {
        const MIVQ_WAIT_CURSOR outer;
        { const MIVQ_WAIT_CURSOR inner; }
        // The inner object is gone by now, but the outer one still holds the cursor.
        EXPECT_NE(QGuiApplication::overrideCursor(), nullptr);
    }
    EXPECT_EQ(QGuiApplication::overrideCursor(), nullptr);
}
