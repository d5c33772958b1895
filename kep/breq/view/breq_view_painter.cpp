/*
 * Paints the view from the back to the front: background, tint of a power-up capture, header and
 * node rows, then the space below them. A painter object serves one paint; its constructor reads
 * layout, modes, colours and fonts, and the methods work from these copies. The ruler and waveform
 * painters are created once in paint and handed down to the rows. Rows outside the rectangle to be
 * painted are skipped. Where no node is shown, a line of text tells why.
 */
#include "view/breq_view_painter.h"

#include "controller/breq_tx_manager.h"
#include "controller/breq_window.h"
#include "view/breq_node.h"
#include "view/breq_ruler_painter.h"
#include "view/breq_wave_painter.h"

#include <cmath>
#include <mivq_resources.h>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <qdrawutil.h>
#include <QPainter>
#include <zeb_manager.h>

// Saving and restoring keeps the font and the pens set below from reaching whatever the caller
// paints next.
void BREQ_VIEW::paint_frame(QPainter* painter, const QRect& rect) {
    painter->save();
    painter->setFont(font());
    BREQ_VIEW_PAINTER(this, painter).paint(rect);
    painter->restore();
}

// Members are initialised in the order the class declares them, not the order of this list. The
// grid must stay declared before the axis and the labels, which are made from it. m_nodes is null
// for an empty manager, and the code below tests it.
BREQ_VIEW_PAINTER::BREQ_VIEW_PAINTER(const BREQ_VIEW* view, QPainter* painter, bool is_printout)
    : m_view(view)
    , m_manager(view->m_manager)
    , m_painter(painter)
    , m_grid(view->make_grid())
    , m_axis(view->make_axis(m_grid))
    , m_samples(view->get_samples())
    , m_labels(view->make_labels(m_grid))
    , m_nodes(m_manager->is_empty() ? nullptr : m_manager->get_nodes(-1))
    , m_level_count(view->get_level_count())
    , m_is_setup_mode(m_manager->is_setup_mode())
    , m_is_data_mode(m_manager->is_data_mode())
    , m_is_sequential(m_manager->is_sequential_mode(-1))
    , m_is_power_up(m_manager->is_power_up_row(-1))
    , m_is_edit_allowed(view->is_edit_allowed())
    , m_is_structure_edit_allowed(view->is_structure_edit_allowed())
    , m_is_post_fitting_marked(is_printout || m_manager->is_incremental_compile())
    , m_has_focus(view->has_actions())
    , m_text_color(MIVQ_COLOR(MIVQ_COLOR_TEXT).get_color())
    , m_selection_color(MIVQ_COLOR(MIVQ_COLOR_SELECTION).get_color())
    , m_background(MIVQ_COLOR(MIVQ_COLOR_BACKGROUND).get_color())
    , m_shaded(*MIVQ_BRUSH(MIVQ_BRUSH_SHADED).get_brush())
    , m_unfocused_selection(QColor(190, 203, 222))
    , m_outline(MIVQ_BRUSH(MIVQ_BRUSH_OUTLINE).get_brush()->color())
    , m_text_pen(*MIVQ_PEN(MIVQ_PEN_TEXT).get_pen())
    , m_highlighted_pen(*MIVQ_PEN(MIVQ_PEN_HIGHLIGHTED_TEXT).get_pen())
    , m_greyed_pen(*MIVQ_PEN(MIVQ_PEN_GREYED_TEXT).get_pen())
    , m_header_font(*MIVQ_FONT(MIVQ_FONT_COLUMN_HEADER).get_font())
    , m_header_color(MIVQ_COLOR(MIVQ_COLOR_COLUMN_HEADER).get_color()) {}

void BREQ_VIEW_PAINTER::paint(const QRect& rect) {
    // The tint goes over this background and under the rows, so the order of these two calls
    // matters.
    m_painter->fillRect(rect, m_nodes ? m_background : m_shaded);
    paint_power_up_tint(rect);
    BREQ_RULER_PAINTER ruler(m_painter, m_samples, m_axis, m_labels,
                             {{m_grid.get_row_height(0), m_grid.get_row_height(1), m_grid.get_row_height(2)},
                              m_view->height() - 1,
                              BREQ_TX_MANAGER::cfg_show_horz_grid(),
                              BREQ_TX_MANAGER::cfg_show_vert_grid(),
                              BREQ_TX_MANAGER::cfg_show_time_bars()});
    BREQ_WAVE_PAINTER waves(m_painter, m_samples, m_axis);
    for (int row = 0; row < m_grid.get_row_count(); ++row) {
        const int top = m_grid.get_row_top(row);
        // Ends the loop at the first row below the rectangle, which relies on tops that grow with
        // the row.
        if (top > rect.bottom()) break;
        // A negative top means the row isn't painted, but later rows may be, so the loop goes on.
        // A row with top 40 and height 16 is left out once the rectangle starts at 57 or lower.
        if (top < 0 || top + m_grid.get_row_height(row) + 1 <= rect.top()) continue;
        if (row < BREQ_HEADER_ROWS)
            paint_header_row(row, &ruler);
        else
            paint_node_row(row, &waves);
    }
    // Comes after the rows, because its mark for a drop at the end lies on the last lines above
    // the bottom.
    paint_end(rect);
}

// A capture of the power-up trigger looks different from one of the normal trigger.
void BREQ_VIEW_PAINTER::paint_power_up_tint(const QRect& rect) {
    // Without a log there is no capture to tell apart, and the null test must come before the
    // question to it.
    if (!m_is_data_mode || !m_samples.get_log() || !m_samples.get_log()->is_power_up_trigger()) return;
    QRect waves = rect;
    waves.setLeft(rect.left() + m_grid.get_node_width());
    m_painter->fillRect(waves, breq_get_power_up_brush());
}

// The name of what is shown, and on the Setup tab the label of the box for the lock mode.
void BREQ_VIEW_PAINTER::paint_captions(const QRect& rect) {
    m_painter->save();
    // The second fill leaves out the bottom line, which keeps the outline colour as a border under
    // the caption.
    m_painter->fillRect(rect, m_outline);
    m_painter->fillRect(rect.adjusted(0, 0, 0, -1), m_shaded);
    m_painter->setFont(*MIVQ_FONT(MIVQ_FONT_VIEW_TITLE).get_font());
    m_painter->setPen(MIVQ_COLOR(MIVQ_COLOR_VIEW_TITLE).get_color());
    QRect room = rect;
    // On the Setup and Data tabs the title is kept to the width of the node columns, and a longer
    // one is cut with an ellipsis. Elsewhere it may use the full width.
    if (m_is_setup_mode || m_is_data_mode) room.setWidth(m_grid.get_node_width());
    m_painter->drawText(
        room, Qt::AlignLeft | Qt::AlignVCenter,
        m_painter->fontMetrics().elidedText("   " + m_view->get_title(), Qt::ElideRight, room.width()));
    m_painter->restore();
    if (!m_is_setup_mode) return;

    // Starts where the title's room ends and spares the bottom line, so the border drawn above
    // stays whole.
    QRect label = rect.adjusted(m_grid.get_node_width(), 0, 0, -1);
    m_painter->save();
    m_painter->fillRect(label, m_shaded);
    m_painter->setPen(m_outline);
    m_painter->drawLine(label.topLeft(), label.bottomLeft());
    m_painter->setPen(m_text_pen);
    m_painter->drawText(label.adjusted(6, 0, 0, 0), Qt::AlignLeft | Qt::AlignVCenter, "Lock mode:");
    m_painter->restore();
}

void BREQ_VIEW_PAINTER::paint_node_row(int row, BREQ_WAVE_PAINTER* waves) {
    const int node = breq_get_row_node(row);
    const BREQ_NODE handle(m_view->m_manager, m_nodes, node);
    const bool is_selected = m_view->m_selection.is_selected(node);
    for (int column = 0; column < BREQ_COLUMN_COUNT; ++column) {
        const BREQ_CELL cell = m_grid.get_cell(row, column);
        if (!cell) continue;
        // Columns with a text getter, apart from the name, look like buttons. They show a
        // selection by being sunken instead of by a fill, so is_raised is the opposite of
        // is_selected.
        const bool is_button = breq_get_column_row(column).get_text && column != BREQ_COLUMN_NAME;
        if (is_button)
            paint_sunken(cell.frame, !is_selected);
        else if (column != BREQ_COLUMN_WAVE)
            paint_outline(cell.frame, m_outline);
        else if (BREQ_TX_MANAGER::cfg_show_horz_grid() && m_axis.get_depth() > 0)
            paint_outline(cell.frame, MIVQ_BRUSH(MIVQ_BRUSH_GRID).get_brush()->color());
        // Keeps clear of the outline: for a frame from 0 to 99 the outline runs from 0 to 98 and
        // the fill from 1 to 97. Without the focus the selection gets a paler colour.
        if (is_selected && !is_button)
            m_painter->fillRect(cell.frame.adjusted(1, 1, -2, -2),
                                m_has_focus ? QBrush(m_selection_color) : m_unfocused_selection);
        if (column == BREQ_COLUMN_WAVE)
            paint_wave_cell(handle, node, cell.get_content(), waves);
        else
            paint_cell(column, handle, node, cell.get_content());
    }
}

void BREQ_VIEW_PAINTER::paint_end(const QRect& rect) {
    const int bottom = m_grid.get_bottom();
    // When the rows reach past the rectangle, this comes out empty and nothing is filled: a bottom
    // of 300 and a rectangle ending at 250 give a top of 301.
    const QRect rest(QPoint(rect.left(), bottom + 1), rect.bottomRight());
    if (!rest.isEmpty()) m_painter->fillRect(rest, m_nodes ? m_background : m_shaded);
    // The header gives the horizontal place of the name column, even where there is no node row to
    // ask.
    const BREQ_CELL names = m_grid.get_cell(BREQ_HEADER_ROWS - 1, BREQ_COLUMN_NAME);
    // A drop node equal to the node count means behind the last node. Its mark is a bar of 3
    // pixels, from bottom - 2 to bottom.
    if (m_nodes && m_view->m_drop.node == m_grid.get_node_count() && names) {
        const QRect name = names.get_content();
        m_painter->fillRect(QRect(QPoint(name.left(), bottom - 2), QPoint(name.right(), bottom)),
                            m_text_color);
    }
    // Some node is shown, so no explanation is needed.
    if (m_grid.get_shown_nodes_before(m_grid.get_row_count()) > 0) return;
    m_painter->save();
    m_painter->setPen(m_greyed_pen);
    m_painter->drawText(rest.adjusted(10, 0, 0, 0), Qt::AlignLeft | Qt::AlignTop, get_empty_text());
    m_painter->restore();
}

QString BREQ_VIEW_PAINTER::get_empty_text() const {
    if (!m_nodes) return QStringLiteral("No nodes");
    // Nodes without a use in advanced mode are treated like no nodes at all, so the text goes on
    // to the hints below instead of calling them hidden.
    const bool has_no_use = m_manager->is_advanced_mode() && m_manager->is_node_hidden_in_advanced_mode(-1);
    if (m_grid.get_node_count() > 0 && !has_no_use) return QStringLiteral("All nodes hidden");
    const BREQ_WINDOW* window = m_manager->get_window();
    // The window is tested for null before it is asked for its kind.
    if (!window) return QStringLiteral("Zero trigger input port width");
    if (window->is_main_window()) return QStringLiteral("Open a Wendrak II file to continue");
    return ZEB_MANAGER::get_zeb_manager()->is_project_open() ? QStringLiteral("Double-click to add nodes")
                                                             : QStringLiteral("Open a project to add nodes");
}

void BREQ_VIEW_PAINTER::paint_sunken(const QRect& frame, bool is_raised) {
    // This fill remains visible as a border of one pixel, since the shaded rectangle starts one
    // pixel further in on each side.
    m_painter->fillRect(frame.adjusted(0, 0, -1, -1), m_text_color);
    qDrawShadeRect(m_painter, frame.adjusted(1, 1, -2, -2), m_view->palette(), !is_raised, 1, 0, &m_shaded);
}

void BREQ_VIEW_PAINTER::paint_outline(const QRect& frame, const QColor& color) {
    const QRect outline = frame.adjusted(0, 0, -1, -1);
    const double scale = m_painter->device()->devicePixelRatio();
    if (scale != std::floor(scale)) { // sides of a rectangle would differ in width
        qDrawPlainRect(m_painter, outline, color);
        return;
    }
    // The outline less its inside leaves strips one pixel thick. Rectangles of a QRegion don't
    // overlap, so no corner is painted twice.
    for (const QRect& side : QRegion(outline) - outline.adjusted(1, 1, -1, -1))
        m_painter->fillRect(side, color);
}

void BREQ_VIEW_PAINTER::paint_text(const QString& text, const QRect& content) {
    // Text exactly as wide as the cell still counts as fitting. Centring a wider one would cut off
    // both ends, so it is aligned left.
    const bool does_fit = m_painter->fontMetrics().horizontalAdvance(text) <= content.width();
    m_painter->drawText(content, (does_fit ? Qt::AlignHCenter : Qt::AlignLeft) | Qt::AlignVCenter, text);
}

void BREQ_VIEW_PAINTER::paint_grey(const QRect& content) {
    // Grows the content by a pixel at the left and the top; right and bottom stay.
    m_painter->fillRect(content.adjusted(-1, -1, 0, 0), m_shaded);
}
