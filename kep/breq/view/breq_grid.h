#pragma once

#include "view/breq_column.h"

#include <algorithm>
#include <array>
#include <mvr_data_global_enum.h>
#include <QRect>
#include <QSize>
#include <vector>

// Rows 0 to 2 are the header: captions or the ruler, segment numbers or titles, sample numbers or titles.
constexpr int BREQ_HEADER_ROWS = 3;
constexpr int breq_get_node_row(int node) {
    return node + BREQ_HEADER_ROWS;
}
constexpr int breq_get_row_node(int row) {
    return row - BREQ_HEADER_ROWS;
}

constexpr bool breq_is_group_type(MVR_DATA_NODE_DISPLAY_TYPE type) {
    return type == MVR_DTYPE_EXPAND_GROUP_NODE || type == MVR_DTYPE_COLLAPSE_GROUP_NODE;
}
constexpr bool breq_is_member_type(MVR_DATA_NODE_DISPLAY_TYPE type) {
    return type == MVR_DTYPE_GROUP_MEMBER_NODE || type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE;
}

// A cell with its frame: neighbours share the two pixels of the border between them.
struct BREQ_CELL {
    int row = 0;
    int column = -1; // -1: no cell
    QRect frame;

    explicit operator bool() const { return column >= 0; }
    // What lies inside the border.
    QRect get_content() const { return frame.adjusted(2, 2, -2, -2); }
};

// Where the boxes lie that a cell shows beside its text.
QRect breq_get_expand_box(const QRect& frame); // of a group's name
QRect breq_get_check_box(const QRect& frame);
// The enable box of a trigger level's header, behind a number of that width.
QRect breq_get_level_box(const QRect& content, int label_width);

// What a scroll bar is to show.
struct BREQ_SCROLL_RANGE {
    bool is_shown = false;
    int maximum = 0;
    int page = 1;
};

struct BREQ_GRID_LAYOUT {
    bool are_columns_scrolled = false; // the horizontal bar moves columns, not samples
    BREQ_SCROLL_RANGE horizontal;
    BREQ_SCROLL_RANGE vertical;
};

// Rows and columns of the view, where they lie and what lies at a point. It knows no widget and no session:
// the view makes a new one of its node list for each event, so that it can't be out of date.
class BREQ_GRID {
public:
    // Heights of the header rows; a row without height is hidden. `scrolled_rows` of the shown nodes are out
    // of sight above, and all columns lie `scrolled_x` further to the left.
    explicit BREQ_GRID(const std::array<int, BREQ_HEADER_ROWS>& header_heights = {}, int scrolled_rows = 0,
                       int scrolled_x = 0);

    // A column without a width is absent.
    void set_column_width(int column, int width) { m_widths[column] = std::max(width, 0); }
    // The next node of the list. Members of a collapsed group are hidden, whatever their height.
    void add_node(MVR_DATA_NODE_DISPLAY_TYPE type, int height);
    // False when the next node is such a member.
    bool can_show_next(MVR_DATA_NODE_DISPLAY_TYPE type) const;

    int get_column_width(int column) const { return m_widths[column]; }
    // All columns but the waveforms.
    int get_list_width() const { return get_width_before(BREQ_COLUMN_WAVE); }
    // Those that tell which node it is, on all tabs.
    int get_node_width() const { return get_width_before(BREQ_COLUMN_INCREMENTAL_ROUTE); }
    int get_width_before(int column) const;

    int get_row_count() const { return static_cast<int>(m_rows.size()); }
    int get_row_height(int row) const { return m_rows[row].height; }
    int get_header_height() const;
    // Top of a row that is in sight, else -1.
    int get_row_top(int row) const { return m_rows[row].top; }
    // Where the rows end.
    int get_bottom() const { return m_bottom; }
    // How many node rows before that one have a height.
    int get_shown_nodes_before(int row) const;

    int get_node_count() const { return breq_get_row_node(get_row_count()); }
    MVR_DATA_NODE_DISPLAY_TYPE get_node_type(int node) const { return m_rows[breq_get_node_row(node)].type; }
    bool is_group(int node) const;
    bool is_member(int node) const;
    // Members that follow the node; 0 when it is no group.
    int get_member_count(int node) const;

    // A point outside all cells gives a cell without column; its row is then the row count.
    BREQ_CELL hit_test(const QPoint& point) const;
    // No cell when the row is hidden or scrolled away, or the column absent.
    BREQ_CELL get_cell(int row, int column) const;
    // The cell stretched from the left edge of one column to the right edge of another.
    QRect get_span(const QRect& frame, int first_column, int last_column) const;

    // The scroll bars of a view of that size, given the thickness of the vertical and the horizontal one, the
    // samples that there are, and how many of them the waveform column shows.
    BREQ_GRID_LAYOUT lay_out(const QSize& size, const QSize& bars, int depth, int visible_samples) const;

private:
    struct ROW {
        MVR_DATA_NODE_DISPLAY_TYPE type;
        int height;
        int top;
    };

    void add_row(MVR_DATA_NODE_DISPLAY_TYPE type, int height, bool is_in_sight);
    // How many rows fit into the room, counted from the last one.
    int get_page(int room) const;

    std::array<int, BREQ_COLUMN_COUNT> m_widths{};
    std::vector<ROW> m_rows;
    int m_rows_to_scroll;
    int m_scrolled_x;
    int m_bottom = 0;
    bool m_is_in_collapsed_group = false;
};
