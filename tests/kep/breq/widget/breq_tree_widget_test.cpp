/*
 * Checks that the tree reports edited cells by row, column and text, but stays silent when rows
 * are added.
 */
#include <gtest/gtest.h>
#include <widget/breq_tree_widget.h>

TEST(BREQ_TREE_WIDGET_TEST, TellsWhatTheUserEntersAndNotWhatIsShown) {
    BREQ_TREE_WIDGET tree;
    tree.setColumnCount(4);
    std::string told;
    // Connected before the first row is added, so that a report from add_row() would show up. A
    // change of row 1, column 0 to "counter" is noted as "10counter ".
    QObject::connect(&tree, &BREQ_TREE_WIDGET::entered, [&](int row, int column, const QString& text) {
        told += std::to_string(row) + std::to_string(column) + text.toStdString() + ' ';
    });
    tree.add_row({"a", "8", "0", "3"});
    tree.add_row({"b", "8", "0", "3"});
    EXPECT_EQ(told, "");
    tree.topLevelItem(1)->setText(0, "counter");
    tree.topLevelItem(0)->setText(2, "1,000");
    EXPECT_EQ(told, "10counter 021,000 ");
}
