#include "controller/breq_tx_manager.h"
#include "view/breq_ruler_painter.h"
#include "view/breq_view_painter.h"

#include <mivq_resources.h>
#include <QFontMetrics>
#include <QPainter>

namespace {

// Titles of the first columns in the two rows below the captions.
constexpr const char* UPPER_TITLES[] = {"Node",
                                        "Node",
                                        "Node",
                                        "",
                                        "",
                                        "Data Enable",
                                        "Trigger Enable",
                                        "Storage Enable",
                                        "Storage Qualifier",
                                        "Storage Qualifier"};
constexpr const char* LOWER_TITLES[] = {"Type", "Alias", "Name", "Incremental\nRoute", "Debug Port\nOut"};

QRect get_upper_half(const QRect& rect) {
    const int half = (rect.bottom() - rect.top() + 1) / 2;
    return QRect(rect.topLeft(), QPoint(rect.right(), rect.top() + half));
}

QRect get_lower_half(const QRect& rect) {
    const int half = (rect.bottom() - rect.top() + 1) / 2;
    return QRect(QPoint(rect.left(), rect.bottom() - half - 1), rect.bottomRight());
}

QRect get_content(const QRect& frame) {
    return frame.adjusted(2, 2, -2, -2);
}

} // namespace

void BREQ_VIEW_PAINTER::paint_title(const QString& text, const QRect& content) {
    m_painter->save();
    m_painter->setPen(m_header_color);
    m_painter->setFont(m_header_font);
    m_painter->drawText(content, Qt::AlignCenter, text);
    m_painter->restore();
}

void BREQ_VIEW_PAINTER::paint_header_row(int row, BREQ_RULER_PAINTER* ruler) {
    if (row == 0) {
        // The captions stay where they are when columns are scrolled.
        paint_captions(QRect(0, 0, m_view->width(), m_grid.get_row_height(0)));
        const BREQ_CELL waves = m_grid.get_cell(0, BREQ_COLUMN_WAVE);
        if (waves) ruler->draw_ruler(waves.get_content());
    } else if (m_is_setup_mode) {
        paint_setup_header(row);
    } else {
        paint_list_header(row, ruler);
    }
}

void BREQ_VIEW_PAINTER::paint_setup_header(int row) {
    const auto paint_span = [&](int first, int last, const char* title) {
        const BREQ_CELL cell = m_grid.get_cell(row, first);
        if (!cell) return;
        const QRect frame = m_grid.get_span(cell.frame, first, last);
        paint_sunken(frame);
        paint_title(title, get_content(frame));
    };
    if (row == 1) {
        paint_span(BREQ_COLUMN_TYPE, BREQ_COLUMN_NAME, "Node");
        for (int column = BREQ_COLUMN_DATA_ENABLE; column <= BREQ_COLUMN_CONDITIONAL; ++column)
            paint_span(column, column, UPPER_TITLES[column]);
        paint_span(BREQ_COLUMN_START, BREQ_COLUMN_STOP, "Storage Qualifier");
        paint_trigger_conditions_title();
        return;
    }
    for (int column = 0; column <= BREQ_COLUMN_LEVEL_9; ++column) {
        const BREQ_CELL cell = m_grid.get_cell(row, column);
        if (!cell) continue;
        const bool is_high = column == BREQ_COLUMN_INCREMENTAL_ROUTE || column == BREQ_COLUMN_DEBUG_PORT;
        const QRect frame = cell.frame.adjusted(0, is_high ? -m_grid.get_row_height(1) : 0, 0, 0);
        const QRect content = get_content(frame);
        paint_sunken(frame);
        QString text;
        if (column <= BREQ_COLUMN_DEBUG_PORT)
            text = LOWER_TITLES[column];
        else if (column == BREQ_COLUMN_DATA_ENABLE)
            m_manager->get_data_nodes_used(&text);
        else if (column == BREQ_COLUMN_TRIGGER_ENABLE)
            m_manager->get_trigger_nodes_used(&text);
        else if (column == BREQ_COLUMN_STORAGE_ENABLE)
            m_manager->get_storage_qualifier_nodes_used(&text);
        else if (column == BREQ_COLUMN_TRANSITIONAL)
            text = "Transitional";
        if (column >= BREQ_COLUMN_LEVEL_0) {
            paint_level_header(breq_get_column_level(column), content);
        } else if (column == BREQ_COLUMN_START || column == BREQ_COLUMN_STOP) {
            m_painter->save();
            m_painter->setPen(m_header_color);
            m_painter->setFont(m_header_font);
            m_painter->drawText(content.adjusted(2, 1, 0, 0), Qt::AlignLeft | Qt::AlignVCenter,
                                column == BREQ_COLUMN_START ? "Start" : "Stop");
            m_painter->restore();
        } else {
            paint_title(text, content);
        }
    }
}

// One title over all levels; below it, with a state-based flow, the levels' names.
void BREQ_VIEW_PAINTER::paint_trigger_conditions_title() {
    const BREQ_CELL first = m_grid.get_cell(1, BREQ_COLUMN_LEVEL_0);
    if (!first || m_level_count == 0) return;
    const QRect span =
        m_grid.get_span(first.frame, BREQ_COLUMN_LEVEL_0, BREQ_COLUMN_LEVEL_0 + m_level_count - 1);
    const QRect title = m_is_sequential ? span : get_upper_half(span);
    paint_sunken(title);
    paint_title("Trigger Conditions", get_content(title));
    for (int level = 0; level < m_level_count && !m_is_sequential; ++level) {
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

void BREQ_VIEW_PAINTER::paint_level_header(int level, const QRect& content) {
    m_painter->save();
    m_painter->setFont(m_header_font);
    const QRect text = content.adjusted(2, 0, 0, 0);
    if (m_is_sequential && m_manager->is_segmented_acquisition_trigger(level) &&
        !m_manager->is_zero_sample_depth()) {
        m_painter->drawText(text, Qt::AlignLeft | Qt::AlignVCenter, "Seg");
    } else {
        const QString number = QString::number(level + 1);
        m_painter->drawText(text, Qt::AlignLeft | Qt::AlignVCenter, number);
        const int width = m_painter->fontMetrics().boundingRect(number).width() - 1;
        // With a state-based flow every level is in use.
        paint_check_box(!m_is_sequential || m_manager->is_pattern_enabled(level),
                        breq_get_level_box(content, width), m_is_sequential && m_is_edit_allowed,
                        m_is_power_up);
    }
    m_painter->restore();
}

void BREQ_VIEW_PAINTER::paint_list_header(int row, BREQ_RULER_PAINTER* ruler) {
    const bool is_single_row = row == 1 && m_grid.get_row_height(2) == 0;
    if (row == 1 && !is_single_row) {
        const QRect frame =
            m_grid.get_span(m_grid.get_cell(row, BREQ_COLUMN_TYPE).frame, BREQ_COLUMN_TYPE, BREQ_COLUMN_NAME);
        paint_sunken(frame);
        paint_title("Node", get_content(frame));
    }
    for (int column = 0; column < BREQ_COLUMN_COUNT; ++column) {
        const BREQ_CELL cell = m_grid.get_cell(row, column);
        if (!cell || (column <= BREQ_COLUMN_NAME && row == 1 && !is_single_row)) continue;
        paint_sunken(cell.frame);
        if (column <= BREQ_COLUMN_NAME)
            paint_title(LOWER_TITLES[column], cell.get_content());
        else if (column == BREQ_COLUMN_VALUE)
            paint_value_title(row, cell.get_content(), ruler);
        else if (column == BREQ_COLUMN_WAVE)
            paint_wave_header(row, cell.get_content(), ruler);
    }
}

// Between the numbers of the master time bar's sample and the next one.
void BREQ_VIEW_PAINTER::paint_value_title(int row, const QRect& content, BREQ_RULER_PAINTER* ruler) {
    const int master = m_labels.get_bars().get_master();
    QRect room = content;
    if (m_axis.get_depth() > 0 && master >= 0 && master <= m_axis.get_depth()) {
        ruler->paint_value_ruler(content, row);
        const QFontMetrics metrics(*MIVQ_FONT(row == 1 ? MIVQ_FONT_SEGMENT : MIVQ_FONT_SAMPLE).get_font());
        const auto get_width = [&](int sample) {
            const BREQ_TIME_LABELS::TEXTS texts = m_labels.get_sample_texts(sample);
            return metrics.boundingRect(row == 1 ? texts.part : texts.sample).width();
        };
        room.setLeft(content.left() + get_width(master) + 2);
        room.setRight(content.right() - get_width(master + 1) - 1);
    }
    const QString title = row == 1 && m_grid.get_row_height(2) > 0 ? "Segment" : "Value";
    const bool does_fit = QFontMetrics(m_header_font).horizontalAdvance(' ' + title + ' ') <= room.width();
    if (does_fit) paint_title(title, room);
}

// With the marks that go down over the node rows, which leave them visible.
void BREQ_VIEW_PAINTER::paint_wave_header(int row, const QRect& content, BREQ_RULER_PAINTER* ruler) {
    if (m_axis.get_depth() == 0) return;
    ruler->paint_header_ruler(content, row);
    if (row != 2) return;
    const QRect area(QPoint(content.left(), content.bottom() + 1),
                     QPoint(content.right(), m_view->height() - 1));
    ruler->paint_trigger_marks(area);
    ruler->paint_sample_bounds(area);
}
