/*
 * Paints the header rows of the list. paint_header_row draws captions and a ruler in row 0, then
 * titles in rows 1 and 2: shared titles of neighbouring columns go through paint_groups, those of
 * single columns through paint_column_title. Columns of samples get a part in both lower rows,
 * filled largely by the ruler painter. If row 2 has no height, row 1 carries the single titles
 * itself. Frames are painted before their content.
 */
#include "controller/breq_tx_manager.h"
#include "view/breq_ruler_painter.h"
#include "view/breq_view_painter.h"

#include <mivq_resources.h>
#include <QFontMetrics>
#include <QPainter>
#include <string_view>

namespace {

// Columns of samples have numbers in both rows below the captions.
bool has_samples(int column) {
    return column == BREQ_COLUMN_VALUE || column == BREQ_COLUMN_WAVE;
}

// The halves overlap so that their borders meet. For a rectangle from 20 to 39, half is 10: the
// upper part is 20 to 30, the lower 28 to 39. The one painted last covers the shared rows.
QRect get_upper_half(const QRect& rect) {
    const int half = (rect.bottom() - rect.top() + 1) / 2;
    return QRect(rect.topLeft(), QPoint(rect.right(), rect.top() + half));
}

QRect get_lower_half(const QRect& rect) {
    const int half = (rect.bottom() - rect.top() + 1) / 2;
    return QRect(QPoint(rect.left(), rect.bottom() - half - 1), rect.bottomRight());
}

QRect get_content(const QRect& frame) {
    // Leaves the two outer pixels on each side to the frame.
    return frame.adjusted(2, 2, -2, -2);
}

} // namespace

void BREQ_VIEW_PAINTER::paint_title(const QString& text, const QRect& content, int alignment) {
    m_painter->save();
    m_painter->setPen(m_header_color);
    m_painter->setFont(m_header_font);
    m_painter->drawText(content, alignment, text);
    m_painter->restore();
}

void BREQ_VIEW_PAINTER::paint_header_row(int row, BREQ_RULER_PAINTER* ruler) {
    if (row == 0) {
        // The captions stay where they are when columns are scrolled.
        paint_captions(QRect(0, 0, m_view->width(), m_grid.get_row_height(0)));
        // The cell is false when there is no waveform column to draw in. The ruler follows the
        // captions, which span the full width of the view and would cover it.
        const BREQ_CELL waves = m_grid.get_cell(0, BREQ_COLUMN_WAVE);
        if (waves) ruler->draw_ruler(waves.get_content());
        return;
    }
    const bool has_groups = row == 1 && m_grid.get_row_height(2) > 0;
    if (has_groups) paint_groups();
    for (int column = 0; column < BREQ_COLUMN_COUNT; ++column) {
        const BREQ_CELL cell = m_grid.get_cell(row, column);
        // With groups in row 1, single titles wait for row 2. Columns of samples are the
        // exception, as they have something to show in both rows.
        if (cell && (!has_groups || has_samples(column))) paint_column_title(cell, ruler);
    }
}

// One title over neighbours of the same group. With a state-based flow that of the trigger levels leaves room
// for their names.
void BREQ_VIEW_PAINTER::paint_groups() {
    const QRect row = m_grid.get_cell(1, BREQ_COLUMN_NAME).frame;
    int end = 0;
    for (int first = 0; first < BREQ_COLUMN_COUNT; first = end) {
        // Finds runs of neighbours with the same group title. The inner loop moves at least one
        // column on, since the first matches itself, so the outer loop ends. Groups "", "A", "A",
        // "" give the runs 0, 1 to 2, and 3.
        const std::string_view title = breq_get_column_row(first).group;
        while (end < BREQ_COLUMN_COUNT && breq_get_column_row(end).group == title)
            ++end;
        // Nothing is painted for columns without a group, or for a run whose columns together have
        // no width.
        if (title.empty() || m_grid.get_width_before(end) == m_grid.get_width_before(first)) continue;
        const bool has_level_names = first == BREQ_COLUMN_LEVEL_0 && !m_is_sequential;
        const QRect span = m_grid.get_span(row, first, end - 1);
        const QRect frame = has_level_names ? get_upper_half(span) : span;
        paint_sunken(frame);
        paint_title(title.data(), get_content(frame));
        // Comes after the group's title, because the lower halves reach a little into the upper
        // one.
        if (has_level_names) paint_level_names();
    }
}

void BREQ_VIEW_PAINTER::paint_level_names() {
    for (int level = 0; level < m_level_count; ++level) {
        const QRect frame = get_lower_half(m_grid.get_cell(1, BREQ_COLUMN_LEVEL_0 + level).frame);
        const QRect content = get_content(frame);
        paint_outline(frame, m_outline);
        if (!m_is_structure_edit_allowed) paint_grey(content);
        m_painter->save();
        m_painter->setPen(QColor(128, 0, 128));
        paint_text(QString::fromUtf8(m_manager->get_trigger_level_name(level, -1)), content);
        m_painter->restore();
    }
}

void BREQ_VIEW_PAINTER::paint_column_title(const BREQ_CELL& cell, BREQ_RULER_PAINTER* ruler) {
    const BREQ_COLUMN_ROW& column = breq_get_column_row(cell.column);
    // A column without a group has the room of both titles.
    const bool is_high = cell.row == 2 && !*column.group && !has_samples(cell.column);
    // Moves the top up over row 1, which paint_header_row left free for such a column: with row 1
    // being 20 high, a frame from 40 to 59 becomes 20 to 59.
    const QRect frame = cell.frame.adjusted(0, is_high ? -m_grid.get_row_height(1) : 0, 0, 0);
    const QRect content = get_content(frame);
    paint_sunken(frame);
    // Trigger levels are tested before level columns in general, which include them; the other way
    // round they would lose their number and box.
    if (cell.column == BREQ_COLUMN_VALUE) {
        paint_value_title(cell.row, content, ruler);
    } else if (cell.column == BREQ_COLUMN_WAVE) {
        paint_wave_header(cell.row, content, ruler);
    } else if (breq_is_trigger_level_column(cell.column)) {
        paint_level_header(breq_get_column_level(cell.column), content);
    } else if (breq_is_level_column(cell.column)) { // beside its box
        paint_title(column.title, content.adjusted(2, 1, 0, 0), Qt::AlignLeft | Qt::AlignVCenter);
    } else {
        QString title = column.title;
        // Lets the manager change the title through the pointer, for columns that show a count.
        if (column.get_count) (m_manager->*column.get_count)(&title);
        paint_title(title, content);
    }
}

void BREQ_VIEW_PAINTER::paint_level_header(int level, const QRect& content) {
    m_painter->save();
    m_painter->setFont(m_header_font);
    const QRect text = content.adjusted(2, 0, 0, 0);
    // A segmented trigger level has no box to switch it, so "Seg" takes the place of both number
    // and box.
    if (m_is_sequential && m_manager->is_segmented_acquisition_trigger(level) &&
        !m_manager->is_zero_sample_depth()) {
        m_painter->drawText(text, Qt::AlignLeft | Qt::AlignVCenter, "Seg");
    } else {
        // Levels count from 0 inside and from 1 on screen: level 0 is shown as "1".
        const QString number = QString::number(level + 1);
        m_painter->drawText(text, Qt::AlignLeft | Qt::AlignVCenter, number);
        // Measured in the header font set above, so that the box lands right beside the number,
        // whether it has one digit or two.
        const int width = m_painter->fontMetrics().boundingRect(number).width() - 1;
        // With a state-based flow every level is in use.
        paint_check_box(!m_is_sequential || m_manager->is_pattern_enabled(level),
                        breq_get_level_box(content, width), m_is_sequential && m_is_edit_allowed,
                        m_is_power_up);
    }
    m_painter->restore();
}

// Between the numbers of the master time bar's sample and the next one.
void BREQ_VIEW_PAINTER::paint_value_title(int row, const QRect& content, BREQ_RULER_PAINTER* ruler) {
    const int master = m_labels.get_bars().get_master();
    QRect room = content;
    // A bar at the very end, equal to the depth, is still accepted here, although the value cells
    // are blank there.
    if (m_axis.get_depth() > 0 && master >= 0 && master <= m_axis.get_depth()) {
        ruler->paint_value_ruler(content, row);
        const QFontMetrics metrics(*MIVQ_FONT(row == 1 ? MIVQ_FONT_SEGMENT : MIVQ_FONT_SAMPLE).get_font());
        const auto get_width = [&](int sample) {
            const BREQ_TIME_LABELS::TEXTS texts = m_labels.get_sample_texts(sample);
            return metrics.boundingRect(row == 1 ? texts.part : texts.sample).width();
        };
        // Takes the room of both numbers off the title's. With content from 100 to 179 and numbers
        // 20 and 25 wide, 122 to 153 is left.
        room.setLeft(content.left() + get_width(master) + 2);
        room.setRight(content.right() - get_width(master + 1) - 1);
    }
    const QString title = row == 1 && m_grid.get_row_height(2) > 0 ? m_labels.get_part_name() : "Value";
    // Measured with a space on each side. A title that doesn't fit is left out, not cut, so the
    // numbers stay readable.
    const bool does_fit = QFontMetrics(m_header_font).horizontalAdvance(' ' + title + ' ') <= room.width();
    if (does_fit) paint_title(title, room);
}

// With the marks that go down over the node rows, which leave them visible.
void BREQ_VIEW_PAINTER::paint_wave_header(int row, const QRect& content, BREQ_RULER_PAINTER* ruler) {
    if (m_axis.get_depth() == 0) return;
    ruler->paint_header_ruler(content, row);
    // The marks belong to the whole column, from below the header to the bottom of the view, so
    // they are painted with one row and not twice.
    if (row != 2) return;
    const QRect area(QPoint(content.left(), content.bottom() + 1),
                     QPoint(content.right(), m_view->height() - 1));
    ruler->paint_trigger_marks(area);
    ruler->paint_sample_bounds(area);
}
