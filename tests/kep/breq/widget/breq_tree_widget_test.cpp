#include <gtest/gtest.h>
#include <widget/breq_tree_widget.h>

// What the user enters is kept within its limits, shown so and told once.
TEST(BREQ_TREE_WIDGET_TEST, KeepsNumbersWithinTheirLimits) {
    BREQ_TREE_WIDGET tree(1, 32, 255);
    tree.setColumnCount(4);
    std::string told;
    QObject::connect(&tree, &BREQ_TREE_WIDGET::column_zero_changed, [&](int row, const QString* name) {
        told += std::to_string(row) + "=" + name->toStdString() + " ";
    });
    QObject::connect(&tree, &BREQ_TREE_WIDGET::column_one_changed, [&](int row, int value) {
        told += std::to_string(row) + ":" + std::to_string(value) + " ";
    });
    QObject::connect(&tree, &BREQ_TREE_WIDGET::column_two_changed, [&](int row, unsigned value) {
        told += std::to_string(row) + "/" + std::to_string(value) + " ";
    });
    tree.add_row({"a", "8", "0", "3"});
    tree.add_row({"b", "8", "0", "3"});
    EXPECT_EQ(told, "");

    const struct {
        int column;
        const char* entered;
        const char* shown;
        const char* told;
    } cases[] = {
        {0, "counter", "counter", "1=counter "},
        {1, "0", "1", "1:1 "},
        {1, "99", "32", "1:32 "},
        {1, "abc", "1", "1:1 "},
        {2, "-5", "0", "1/0 "},
        {2, "1000", "255", "1/255 "},
        {2, "", "0", "1/0 "},
        {3, "seven", "seven", ""},
    };
    for (const auto& test : cases) {
        told.clear();
        tree.topLevelItem(1)->setText(test.column, test.entered);
        EXPECT_EQ(tree.topLevelItem(1)->text(test.column), test.shown) << test.entered;
        EXPECT_EQ(told, test.told) << test.entered;
    }
}
