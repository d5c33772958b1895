/*
 * Checks where a grid of rows and columns has its cells and how far scroll bars have to move it.
 * The tests share one small table, whose bus can be collapsed and which can be scrolled, and
 * compare hits, frames and layouts with fixed pixels. Rows count from the first header row, so the
 * first node is row 3.
 */
#include "view/breq_grid.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

// Three columns of 30, 50 and 100 pixels, header rows of 23 and 20 with a hidden one between them, and two
// signals behind a bus of two members.
BREQ_GRID make_grid(MVR_DATA_NODE_DISPLAY_TYPE bus = MVR_DTYPE_EXPAND_GROUP_NODE, int scrolled_rows = 0,
                    int scrolled_x = 0) {
    // Rows 0 to 2 are the headers, 3 is the bus, 4 and 5 are its members, 6 is the signal without
    // height and 7 the one of 60 pixels.
    BREQ_GRID grid({23, 0, 20}, scrolled_rows, scrolled_x);
    grid.set_column_width(BREQ_COLUMN_TYPE, 30);
    grid.set_column_width(BREQ_COLUMN_NAME, 50);
    grid.set_column_width(BREQ_COLUMN_WAVE, 100);
    grid.add_node(bus, 20);
    grid.add_node(MVR_DTYPE_GROUP_MEMBER_NODE, 20);
    grid.add_node(MVR_DTYPE_LAST_GROUP_MEMBER_NODE, 20);
    grid.add_node(MVR_DTYPE_STANDALONE_NODE, 0);
    grid.add_node(MVR_DTYPE_STANDALONE_NODE, 60);
    return grid;
}

std::pair<int, BREQ_COLUMN> hit(const BREQ_GRID& grid, int x, int y) {
    const BREQ_CELL cell = grid.hit_test(QPoint(x, y));
    return {cell.row, static_cast<BREQ_COLUMN>(cell.column)};
}

} // namespace

TEST(Grid, FindsTheCellAtAPoint) {
    const BREQ_GRID grid = make_grid();
    const auto nothing = std::pair(grid.get_row_count(), static_cast<BREQ_COLUMN>(-1));
    // The pixel behind a cell still belongs to it.
    EXPECT_EQ(hit(grid, 31, 24), std::pair(0, BREQ_COLUMN_TYPE));
    // The frame of the first column reaches 31 although the next one begins at 30, and the earlier
    // column wins there. So 32 is the first hit for the name.
    EXPECT_EQ(hit(grid, 32, 24), std::pair(0, BREQ_COLUMN_NAME));
    EXPECT_EQ(hit(grid, 31, 25), std::pair(2, BREQ_COLUMN_TYPE));
    EXPECT_EQ(hit(grid, 100, 45), std::pair(3, BREQ_COLUMN_WAVE));
    EXPECT_EQ(hit(grid, 181, 105), std::pair(7, BREQ_COLUMN_WAVE));
    EXPECT_EQ(hit(grid, 182, 105), nothing);
    EXPECT_EQ(hit(grid, 100, 164), std::pair(7, BREQ_COLUMN_WAVE));
    EXPECT_EQ(hit(grid, 100, 165), nothing);
    EXPECT_EQ(grid.get_cell(3, BREQ_COLUMN_NAME).frame, QRect(QPoint(30, 43), QPoint(81, 64)));
    const QRect type = grid.get_cell(2, BREQ_COLUMN_TYPE).frame;
    EXPECT_EQ(grid.get_span(type, BREQ_COLUMN_TYPE, BREQ_COLUMN_NAME), QRect(QPoint(0, 23), QPoint(81, 44)));
    EXPECT_FALSE(grid.get_cell(1, BREQ_COLUMN_NAME)) << "hidden row";
    EXPECT_FALSE(grid.get_cell(3, BREQ_COLUMN_ALIAS)) << "absent column";
}

TEST(Grid, HidesMembersOfCollapsedGroupsAndScrollsWhatIsLeft) {
    const BREQ_GRID collapsed = make_grid(MVR_DTYPE_COLLAPSE_GROUP_NODE);
    // Without the members row 7 begins at 43 + 20 = 63.
    EXPECT_EQ(hit(collapsed, 0, 70), std::pair(7, BREQ_COLUMN_TYPE));
    EXPECT_EQ(collapsed.get_member_count(0), 2);
    EXPECT_EQ(collapsed.get_member_count(1), 0);
    // Only the bus counts, as its members are collapsed and row 6 has no height.
    EXPECT_EQ(collapsed.get_shown_nodes_before(7), 1);

    const BREQ_GRID scrolled = make_grid(MVR_DTYPE_EXPAND_GROUP_NODE, 3, 20);
    // The rows scrolled away were 60 pixels high, so row 7 begins at 43, right below the headers.
    // These stay in place vertically but move 20 pixels to the left like the rest.
    EXPECT_EQ(hit(scrolled, 10, 50), std::pair(7, BREQ_COLUMN_TYPE));
    EXPECT_EQ(hit(scrolled, 12, 0), std::pair(0, BREQ_COLUMN_NAME));
    EXPECT_FALSE(scrolled.get_cell(5, BREQ_COLUMN_TYPE));
    EXPECT_EQ(scrolled.get_bottom(), 103);
}

TEST(Grid, GivesScrollBarsTheRangeThatIsOutOfSight) {
    const QSize bars(10, 12);
    const BREQ_GRID grid = make_grid();
    const struct {
        const char* what;
        // The columns need 30 + 50 + 1 = 81 pixels without the wave column. That leaves 81 - 60 =
        // 21 to scroll, or 81 - 75 = 6 once a vertical bar has taken 10 of 85.
        QSize size;
        int depth;
        int visible;
        // The last two rows need 80 pixels and one more. A height of 125 leaves 125 - 43 = 82
        // below the headers, so both make a page; 135 with a horizontal bar leaves 135 - 12 - 43 =
        // 80, so only one does.
        BREQ_GRID_LAYOUT expected;
    } cases[] = {
        {"all fits", {300, 200}, 0, 0, {false, {false, 0, 1}, {false, 0, 1}}},
        {"samples", {300, 200}, 100, 30, {false, {true, 70, 30}, {false, 0, 1}}},
        {"the last row and the one before it", {300, 125}, 0, 0, {false, {false, 0, 1}, {true, 2, 2}}},
        {"columns", {60, 200}, 100, 30, {true, {true, 21, 60}, {false, 0, 1}}},
        {"one bar makes the other needed", {85, 135}, 0, 0, {true, {true, 6, 75}, {true, 3, 1}}},
        {"no room at all", {300, 20}, 0, 0, {false, {false, 0, 1}, {true, 3, 1}}},
    };
    for (const auto& row : cases) {
        const BREQ_GRID_LAYOUT layout = grid.lay_out(row.size, bars, row.depth, row.visible);
        const auto list = [](const BREQ_GRID_LAYOUT& one) {
            return std::vector<int>{one.are_columns_scrolled, one.horizontal.is_shown, one.horizontal.maximum,
                                    one.horizontal.page,      one.vertical.is_shown,   one.vertical.maximum,
                                    one.vertical.page};
        };
        EXPECT_EQ(list(layout), list(row.expected)) << row.what;
    }
}
