/*
 * Places rows and columns in pixels and turns points back into cells. The constructor adds the
 * header rows; after it the column widths are set and the nodes added in list order, as a row
 * starts at the bottom that the previous ones left and a member depends on the group before it.
 * hit_test(), get_cell() and get_span() read the tops and widths gathered this way, while
 * lay_out() needs all nodes present to size the scroll bars.
 */
#include "view/breq_grid.h"

#include <numeric>

QRect breq_get_expand_box(const QRect& frame) {
    const int y = (frame.top() + frame.bottom()) / 2;
    return QRect(QPoint(frame.left() + 5, y - 5), QPoint(frame.left() + 15, y + 5));
}

QRect breq_get_check_box(const QRect& frame) {
    const int x = (frame.left() + frame.right()) / 2;
    const int y = (frame.top() + frame.bottom()) / 2;
    return QRect(QPoint(x - 6, y - 6), QPoint(x + 5, y + 5));
}

QRect breq_get_level_box(const QRect& content, int label_width) {
    const int x = content.left() + 2 + label_width;
    return QRect(QPoint(x + 2, content.top() - 2), QPoint(x + 19, content.bottom() + 1));
}

BREQ_GRID::BREQ_GRID(const std::array<int, BREQ_HEADER_ROWS>& header_heights, int scrolled_rows,
                     int scrolled_x)
    : m_rows_to_scroll(scrolled_rows)
    , m_scrolled_x(scrolled_x) {
    for (const int height : header_heights)
        add_row(MVR_DTYPE_INVALID_NODE, height, true);
}

// A row scrolled out of sight gets a top of -1 and leaves m_bottom alone but keeps its height, by
// which get_shown_nodes_before() and get_page() still count it.
void BREQ_GRID::add_row(MVR_DATA_NODE_DISPLAY_TYPE type, int height, bool is_in_sight) {
    m_rows.push_back({type, height, height > 0 && is_in_sight ? m_bottom : -1});
    if (m_rows.back().top >= 0) m_bottom += height;
}

bool BREQ_GRID::can_show_next(MVR_DATA_NODE_DISPLAY_TYPE type) const {
    return !breq_is_member_type(type) || !m_is_in_collapsed_group;
}

void BREQ_GRID::add_node(MVR_DATA_NODE_DISPLAY_TYPE type, int height) {
    // A node that is no member ends the previous group. This must come before can_show_next(),
    // which reads the flag.
    if (!breq_is_member_type(type)) m_is_in_collapsed_group = type == MVR_DTYPE_COLLAPSE_GROUP_NODE;
    if (!can_show_next(type)) height = 0;
    add_row(type, height, m_rows_to_scroll <= 0);
    // Only shown nodes use up the scrolled rows. With 2 to scroll, the first two shown nodes find
    // 2 and 1 and get no top; the third finds 0 and is in sight.
    if (height > 0) --m_rows_to_scroll;
}

int BREQ_GRID::get_width_before(int column) const {
    return std::accumulate(m_widths.begin(), m_widths.begin() + column, 0);
}

int BREQ_GRID::get_header_height() const {
    return m_rows[0].height + m_rows[1].height + m_rows[2].height;
}

int BREQ_GRID::get_shown_nodes_before(int row) const {
    return static_cast<int>(std::count_if(m_rows.begin() + BREQ_HEADER_ROWS, m_rows.begin() + row,
                                          [](const ROW& node) { return node.height > 0; }));
}

bool BREQ_GRID::is_group(int node) const {
    return breq_is_group_type(get_node_type(node));
}

bool BREQ_GRID::is_member(int node) const {
    return breq_is_member_type(get_node_type(node));
}

int BREQ_GRID::get_member_count(int node) const {
    if (!is_group(node)) return 0;
    int end = node + 1;
    while (end < get_node_count() && is_member(end))
        ++end;
    return end - node - 1;
}

// The pixel right of a cell and the one below it still belong to it.
BREQ_CELL BREQ_GRID::hit_test(const QPoint& point) const {
    const BREQ_CELL nothing{get_row_count(), -1, QRect()};
    const auto row = std::ranges::find_if(m_rows, [&](const ROW& candidate) {
        return candidate.top >= 0 && candidate.top + candidate.height + 1 >= point.y();
    });
    if (row == m_rows.end()) return nothing;
    int right = -m_scrolled_x;
    for (int column = 0; column < BREQ_COLUMN_COUNT; ++column) {
        right += m_widths[column];
        if (m_widths[column] > 0 && right + 1 >= point.x())
            return get_cell(static_cast<int>(row - m_rows.begin()), column);
    }
    return nothing;
}

BREQ_CELL BREQ_GRID::get_cell(int row, int column) const {
    if (m_rows[row].top < 0 || m_widths[column] == 0) return {row, -1, QRect()};
    const QPoint corner(get_width_before(column) - m_scrolled_x, m_rows[row].top);
    // A column 50 wide at x = 0 gets a frame from 0 to 51, as both corners belong to a QRect; the
    // next one starts at 50.
    return {row, column, QRect(corner, corner + QPoint(m_widths[column] + 1, m_rows[row].height + 1))};
}

QRect BREQ_GRID::get_span(const QRect& frame, int first_column, int last_column) const {
    QRect span = frame;
    span.setLeft(get_width_before(first_column) - m_scrolled_x);
    span.setRight(get_width_before(last_column + 1) - m_scrolled_x + 1);
    return span;
}

// Counts back from the end because a bar at its maximum has to bring the last row into sight. With
// a room of 50 and rows of 20, the room falls to 30, 10 and -10, which gives 2; a row that uses
// the room up exactly isn't counted.
int BREQ_GRID::get_page(int room) const {
    int page = 0;
    for (auto row = m_rows.rbegin(); row != m_rows.rend() - BREQ_HEADER_ROWS; ++row) {
        room -= row->height;
        if (room <= 0) break;
        page += row->height > 0;
    }
    return std::max(page, 1);
}

BREQ_GRID_LAYOUT BREQ_GRID::lay_out(const QSize& size, const QSize& bars, int depth,
                                    int visible_samples) const {
    BREQ_GRID_LAYOUT layout;
    if (depth > 0 && visible_samples != depth)
        layout.horizontal = {true, depth - visible_samples, visible_samples};
    const int shown = get_shown_nodes_before(get_row_count());
    // A vertical bar can push the columns out of sight, and the horizontal bar that they then need takes the
    // room of rows.
    for (bool is_settled = false; !is_settled;) {
        const int width = size.width() - (layout.vertical.is_shown ? bars.width() : 0);
        const int list_width = get_list_width() + 1;
        layout.are_columns_scrolled = list_width > width;
        // This replaces a range set for samples: a list of 400 in a width of 300 gives a maximum
        // of 101 and a page of 300.
        if (layout.are_columns_scrolled) layout.horizontal = {true, list_width - width, std::max(width, 1)};
        const int height = size.height() - (layout.horizontal.is_shown ? bars.height() : 0);
        const int page = get_page(height - 1 - get_header_height());
        // The loop runs at most twice: the first pass may add the vertical bar, and the second,
        // with less width and never more room for rows, ends it.
        is_settled = layout.vertical.is_shown || shown <= page;
        if (shown > page) layout.vertical = {true, shown - page, page};
    }
    return layout;
}
