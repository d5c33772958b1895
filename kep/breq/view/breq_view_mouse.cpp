/*
 * Turns the view's mouse, wheel and key events into actions, led by what lies under the pointer.
 * The answer of get_hover picks the cursor while the left button is up and also steers a press. A
 * press records its point and sets state that later moves and the release read: a dragged time
 * bar, a zoom, a possible row drag or a pending click. These are tested in a fixed order, and the
 * release clears the one it acts on. Grid and time axis are built anew where they are needed, so
 * scrolling or resizing between two events leaves no stale positions.
 */
#include "controller/breq_tx_manager.h"
#include "controller/breq_window.h"
#include "view/breq_edit.h"
#include "view/breq_node.h"
#include "view/breq_view.h"
#include "view/breq_view_host.h"

#include <mivq_action_enum.h>
#include <mivq_icons.h>
#include <QApplication>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QRubberBand>
#include <QScrollBar>
#include <QWheelEvent>

// --- what lies under the pointer ---

BREQ_VIEW::HOVER BREQ_VIEW::get_hover(const BREQ_GRID& grid, const BREQ_CELL& cell,
                                      const QPoint& point) const {
    if (!cell) return HOVER_NOTHING;
    const bool is_node = cell.row >= BREQ_HEADER_ROWS;
    // Borders are tested before the content of a column, so near an edge resizing wins over text
    // and waveforms. They can be grabbed in the header rows below the first, not in row 0 or in
    // node rows.
    if (!is_node && cell.row > 0 && get_border_column(grid, cell, point) >= 0) return HOVER_COLUMN_BORDER;
    if (cell.column == BREQ_COLUMN_WAVE) {
        const BREQ_TIME_AXIS axis = make_axis(grid);
        if (axis.get_depth() == 0) return HOVER_NOTHING;
        // Lower header rows count as waveforms too, so a zoom may start there. Row 0 is shared by
        // the ruler and the time bars.
        if (cell.row > 0) return HOVER_WAVES;
        return find_time_bar(axis, point) < 0 ? HOVER_RULER : HOVER_TIME_BAR;
    }
    // A node cell takes text when its column has a setter or its bus level can be typed. In the
    // header it is row 1 of a trigger level column, outside sequential mode and while the
    // structure may be edited.
    const bool is_text = is_node ? breq_get_column_row(cell.column).set_text ||
                                       can_edit_level(breq_get_row_node(cell.row), cell.column)
                                 : cell.row == 1 && breq_is_trigger_level_column(cell.column) &&
                                       !m_manager->is_sequential_mode(-1) && is_structure_edit_allowed();
    return is_text ? HOVER_TEXT : HOVER_NOTHING;
}

// The column that ends near the point; -1 for none.
int BREQ_VIEW::get_border_column(const BREQ_GRID& grid, const BREQ_CELL& cell, const QPoint& point) {
    constexpr int REACH = 3;
    // With a right edge at 99, a point at 96 is 3 pixels away and grabs this column; one at 95
    // does not. The right edge of the waveform column is no border.
    if (cell.column < BREQ_COLUMN_WAVE && cell.frame.right() - point.x() <= REACH) return cell.column;
    if (point.x() - cell.frame.left() > REACH) return -1;
    // Just right of an edge, the column before is meant. Columns of width 0 are stepped over, or
    // the drag would widen one that isn't shown; if none is left the loop ends at -1.
    int column = cell.column - 1;
    while (column >= 0 && grid.get_column_width(column) == 0)
        --column;
    return column;
}

// Whether a click on a bus's value at a level types another one.
bool BREQ_VIEW::can_edit_level(int node, int column) const {
    // The column is tested first, so that breq_get_column_level is asked for level columns only.
    if (!breq_is_level_column(column) || !m_manager->is_group_node(node) || !is_edit_allowed()) return false;
    const int level = breq_get_column_level(column);
    // A level with an advanced trigger also needs its advanced pattern enabled; the last test
    // passes at once for other levels.
    return m_manager->is_pattern_enabled(level) &&
           BREQ_NODE(m_manager, m_manager->get_nodes(-1), node).is_trigger_enabled_at(level) &&
           (!m_manager->is_advanced_trigger(level, -1) ||
            m_manager->is_advanced_trigger_pattern_enabled(level, -1));
}

// --- pressing ---

void BREQ_VIEW::mousePressEvent(QMouseEvent* event) {
    const QPoint point = event->position().toPoint();
    const BREQ_GRID grid = make_grid();
    const BREQ_CELL cell = grid.hit_test(point);
    m_press = point;
    m_is_click_pending = m_can_drag = false;
    // Set before the return for other buttons, because a right press over the waveforms must be
    // remembered: its release zooms out.
    m_has_zoom_press = get_hover(grid, cell, point) == HOVER_WAVES;
    if (event->buttons() != Qt::LeftButton) return;
    // A point in no cell also answers true, so a click on empty space drops the selection.
    if (press_cell(grid, cell, *event)) {
        select_all_nodes(false);
        update();
        return;
    }
    // A selected row may be the begin of a drag: only the release, or a move, tells.
    const Qt::KeyboardModifiers keys = event->modifiers();
    const auto is_on_selected_row = [&] {
        return !(keys & Qt::ShiftModifier) && m_selection.is_selected(breq_get_row_node(cell.row)) && cell;
    };
    // The selection is left alone for now: clearing it here would reduce a drag of several rows to
    // one. With Shift the press goes on to select_at_point at once.
    m_is_click_pending = m_can_drag = is_on_selected_row();
    if (m_is_click_pending) return;
    if (!(keys & (Qt::ShiftModifier | Qt::ControlModifier))) m_selection.clear();
    select_at_point(point, keys);
    // Beside a canvas, rows are there to be dragged to it.
    m_can_drag = m_manager->is_advanced_mode() && is_on_selected_row();
}

// True when the press was for something in the cell, false when it is about the selection.
bool BREQ_VIEW::press_cell(const BREQ_GRID& grid, const BREQ_CELL& cell, const QMouseEvent& event) {
    if (!cell) return true;
    const QPoint point = event.position().toPoint();
    const bool is_node = cell.row >= BREQ_HEADER_ROWS;
    const HOVER hover = get_hover(grid, cell, point);
    // mouseMoveEvent has stored the column in m_resize_column before the press, and later moves
    // resize it, so there is nothing to start here.
    if (hover == HOVER_COLUMN_BORDER) return false;
    if (cell.column == BREQ_COLUMN_WAVE) {
        if (event.button() == Qt::LeftButton) press_waves(grid, hover, event);
        return true;
    }
    if (breq_is_level_column(cell.column)) return press_level(cell, hover, event);
    // Header cells of the remaining columns use the press up, so the code below deals with node
    // rows alone.
    if (!is_node) return true;

    const int node = breq_get_row_node(cell.row);
    const BREQ_COLUMN_ROW& column = breq_get_column_row(cell.column);
    if (column.set_text) {
        m_edit = BREQ_EDIT::open(this, node, cell.column);
        return true;
    }
    // A press beside the box, or on one that can't be turned now, answers false and so selects the
    // row. The expand box of a group works the same way.
    if (column.toggle)
        return breq_get_check_box(cell.frame).contains(point) && toggle_enable(node, cell.column);
    return cell.column == BREQ_COLUMN_NAME && grid.is_group(node) &&
           breq_get_expand_box(cell.frame).contains(point) && toggle_node_expansion(node);
}

// For a press over the waveforms themselves nothing is done here: mousePressEvent has already
// noted it for a zoom.
void BREQ_VIEW::press_waves(const BREQ_GRID& grid, HOVER hover, const QMouseEvent& event) {
    const QPoint point = event.position().toPoint();
    const BREQ_TIME_AXIS axis = make_axis(grid);
    if (hover == HOVER_RULER) {
        if (m_time_bars.add(axis.get_nearest_sample_at(point.x()))) store_time_bars();
    } else if (hover == HOVER_TIME_BAR) {
        m_dragged_time_bar = find_time_bar(axis, point);
        // Keeps the bar from jumping to the pointer. With the bar at 103 and the pointer nearest
        // to 100 the distance is 3, and a drag to 150 puts the bar at 153.
        m_time_bar_distance =
            m_time_bars.get_samples()[m_dragged_time_bar] - axis.get_nearest_sample_at(point.x());
        // Shift counts as it was at the press; letting go of it during the drag doesn't change
        // which bars move.
        m_move_all_time_bars = event.modifiers() & Qt::ShiftModifier;
    }
}

bool BREQ_VIEW::press_level(const BREQ_CELL& cell, HOVER hover, const QMouseEvent& event) {
    const int level = breq_get_column_level(cell.column);
    // Row 2 toggles the pattern of a level in sequential mode. The press is used up even when it
    // misses the box or editing is off.
    if (cell.row == 2) {
        if (m_manager->is_sequential_mode(-1) && is_edit_allowed() &&
            is_in_level_box(cell, event.position().toPoint())) {
            {
                // The inner braces end the guard before the views are told of the change.
                const BREQ_ACTION_GUARD guard(m_manager);
                m_manager->toggle_pattern(level);
            }
            m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
        }
        return true;
    }
    // With nothing to edit, a press in the header stops here, while one in a node row returns
    // false and selects the row.
    if (hover != HOVER_TEXT || event.button() != Qt::LeftButton) return cell.row < BREQ_HEADER_ROWS;
    m_edit =
        BREQ_EDIT::open(this, cell.row == 1 ? BREQ_EDIT::HEADER : breq_get_row_node(cell.row), cell.column);
    return true;
}

// False when the box can't be turned now.
bool BREQ_VIEW::toggle_enable(int node, int column) {
    BREQ_NODE handle(m_manager, m_manager->get_nodes(-1), node);
    // Tested before the guard exists, so a refused press begins no action and the caller can
    // select the row.
    if (!can_toggle(handle, node, column)) return false;
    {
        const BREQ_ACTION_GUARD guard(m_manager);
        (handle.*breq_get_column_row(column).toggle)();
    }
    m_manager->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_CONFIG);
    return true;
}

// --- moving and releasing ---

void BREQ_VIEW::mouseMoveEvent(QMouseEvent* event) {
    const QPoint point = event->position().toPoint();
    if (event->buttons() & Qt::LeftButton) {
        // The first state that is set takes the move. Hover isn't looked up while the button is
        // down, so the column being resized stays the same when the pointer leaves its border.
        if (m_resize_column >= 0) {
            set_column_width(m_resize_column, point.x());
        } else if (m_dragged_time_bar >= 0) {
            drag_time_bar_to(point, true);
        } else if (m_has_zoom_press) {
            // With Shift the release zooms out about the press point, so there is no band to show.
            const QRect band = event->modifiers() & Qt::ShiftModifier ? QRect() : get_zoom_band(point);
            m_zoom_band->setGeometry(band);
            m_zoom_band->setVisible(!band.isEmpty());
        } else if (m_can_drag && is_arranging_allowed() &&
                   (point - m_press).manhattanLength() >= QApplication::startDragDistance()) {
            // Cleared before the drag, so that no further move starts a second one and no release
            // counts as a click.
            m_is_click_pending = m_can_drag = false;
            drag_nodes();
        }
        return;
    }
    const BREQ_GRID grid = make_grid();
    const BREQ_CELL cell = grid.hit_test(point);
    const HOVER hover = get_hover(grid, cell, point);
    // Kept for the press that may follow. Away from a border it must be -1, or the next drag would
    // resize a column.
    m_resize_column = hover == HOVER_COLUMN_BORDER ? get_border_column(grid, cell, point) : -1;
    switch (hover) {
    case HOVER_COLUMN_BORDER:
        setCursor(Qt::SplitHCursor);
        break;
    case HOVER_RULER:
        setCursor(Qt::PointingHandCursor);
        break;
    case HOVER_TIME_BAR:
        setCursor(Qt::SizeHorCursor);
        break;
    case HOVER_TEXT:
        setCursor(Qt::IBeamCursor);
        break;
    case HOVER_WAVES:
        setCursor(mivq_get_cursor(event->modifiers() & Qt::ShiftModifier ? MIVQ_CURSOR_ZOOM_OUT
                                                                         : MIVQ_CURSOR_ZOOM_IN));
        break;
    default:
        setCursor(Qt::ArrowCursor);
    }
}

void BREQ_VIEW::mouseReleaseEvent(QMouseEvent* event) {
    // buttons() no longer holds the button just released, so this ignores the release of another
    // one while the right is still down.
    if (event->buttons() & Qt::RightButton) return;
    const QPoint point = event->position().toPoint();
    if (m_dragged_time_bar >= 0) {
        finish_time_bar_drag(point);
    } else if (std::exchange(m_has_zoom_press, false)) {
        m_zoom_band->hide();
        const QRect band = get_zoom_band(point);
        // An empty band has no range to zoom to, so the view zooms in at the press point instead.
        // The cast is there because both arms of the conditional must be void.
        if (event->button() == Qt::RightButton || event->modifiers() & Qt::ShiftModifier)
            zoom_out(m_press);
        else
            band.isEmpty() ? static_cast<void>(zoom_in(m_press)) : zoom_to(band);
    } else if (std::exchange(m_is_click_pending, false)) {
        click_selected_row(event->modifiers());
    }
    if (m_host) m_host->update_menus();
}

// A press on a selected row that did not become a drag.
void BREQ_VIEW::click_selected_row(Qt::KeyboardModifiers keys) {
    // Ctrl leaves the other selected rows as they are, so nothing is cleared first.
    if (keys & Qt::ControlModifier) {
        select_at_point(m_press, keys);
        return;
    }
    // Must be read before the clear. The press was on a selected row, so a lone selected node is
    // the one clicked; with several selected, the click only narrows the selection and starts no
    // rename.
    const bool was_alone = single_selected_node() >= 0;
    m_selection.clear();
    const int node = select_at_point(m_press, keys);
    // A second click on a name changes it.
    if (was_alone && m_selection.is_selected(node) &&
        make_grid().hit_test(m_press).column == BREQ_COLUMN_NAME && on_update_node_rename())
        on_node_rename();
}

void BREQ_VIEW::mouseDoubleClickEvent(QMouseEvent* event) {
    // Qt sends a double-click in place of the second press. Without this call the second of two
    // quick clicks on a check box would be lost.
    mousePressEvent(event);
    const BREQ_WINDOW* window = m_manager->get_window();
    // The grid is built again because the press may have changed the rows. Inserting nodes needs a
    // point outside the cells and a window other than the main one.
    if (m_host && window && !window->is_main_window() && event->button() == Qt::LeftButton &&
        !make_grid().hit_test(event->position().toPoint()))
        m_manager->get_action(MIVQ_NODE_INSERT_ACTION)->trigger();
}

// --- time bars ---

// A bar that is dragged beside the waveforms scrolls them, and goes when it is dropped there.
void BREQ_VIEW::drag_time_bar_to(const QPoint& point, bool scrolls) {
    const BREQ_GRID grid = make_grid();
    const BREQ_TIME_AXIS axis = make_axis(grid);
    const QRect column = grid.get_cell(0, BREQ_COLUMN_WAVE).frame;
    // Many samples may share a pixel: a bar that is only clicked stays at its own.
    int sample = std::clamp(axis.get_nearest_sample_at(point.x()) + m_time_bar_distance, 0, axis.get_depth());
    if (is_over_waves(grid, point)) {
        setCursor(Qt::SizeHorCursor);
    } else {
        // Above or below the view the bar still follows the pointer; beside the column it scrolls
        // and sticks to an edge.
        setCursor(Qt::ForbiddenCursor);
        const bool is_left = point.x() < column.left();
        if (scrolls && !m_hscroll->isHidden()) {
            // Half a label step for each move, but at least 1: a step of 10 gives 5, while a step
            // of 1 would give 0 and never scroll.
            const int step = std::max(make_labels(grid).get_step(axis, fontMetrics()) / 2, 1);
            if (is_left || point.x() > column.right())
                m_hscroll->setValue(m_hscroll->value() + (is_left ? -step : step));
        }
        // The scroll may have moved the shown range, so the edge where the bar is put comes from a
        // fresh axis.
        const BREQ_TIME_AXIS scrolled = make_axis(grid);
        if (is_left || point.x() > column.right())
            sample = is_left ? scrolled.get_first() : scrolled.get_end();
    }
    // Read before the drag changes it, as the old place has to be repainted too.
    const int old_sample = m_time_bars.get_samples()[m_dragged_time_bar];
    m_time_bars.drag(m_dragged_time_bar, sample, m_move_all_time_bars);
    update_transition_buttons();
    if (m_move_all_time_bars) {
        update();
        return;
    }
    constexpr int REACH = 1; // a bar lies beside the mark of the trigger or of a segment
    // For a bar at x 200 the strip starts at 199 and is 4 pixels wide, over the full height.
    for (const int place : {old_sample, sample})
        update(axis.get_x(place) - REACH, 0, 2 + 2 * REACH, height());
    update(column); // the labels tell distances to the master
    const QRect values = grid.get_cell(0, BREQ_COLUMN_VALUE).frame;
    update(values.left(), 0, values.width(), height());
}

bool BREQ_VIEW::is_over_waves(const BREQ_GRID& grid, const QPoint& point) const {
    // Row 0 gives the horizontal range; vertically the whole widget counts.
    const QRect column = grid.get_cell(0, BREQ_COLUMN_WAVE).frame;
    return rect().contains(point) && point.x() >= column.left() && point.x() <= column.right();
}

void BREQ_VIEW::finish_time_bar_drag(const QPoint& point) {
    if (is_over_waves(make_grid(), point)) {
        // Placed once more without scrolling, so that the bar ends where the button was released.
        drag_time_bar_to(point, false);
        m_time_bars.drop(m_dragged_time_bar, m_move_all_time_bars, get_sample_depth());
    } else if (m_move_all_time_bars) {
        m_time_bars.clear();
    } else {
        m_time_bars.remove(m_dragged_time_bar);
    }
    // Reset after the calls above, which need the index. From here on moves and releases see no
    // bar held.
    m_dragged_time_bar = -1;
    store_time_bars();
    save_positions();
}

// --- wheel and keys ---

void BREQ_VIEW::wheelEvent(QWheelEvent* event) {
    // What a scroll bar under the pointer doesn't use is not for the other one.
    if (qobject_cast<QScrollBar*>(childAt(event->position().toPoint()))) {
        event->ignore();
        return;
    }
    const bool is_sideways = std::abs(event->angleDelta().x()) > std::abs(event->angleDelta().y());
    // Ctrl turns a vertical wheel sideways: an angle of (0, 120) becomes (120, 0) and goes to the
    // horizontal bar. A wheel that is already sideways stays as it is.
    const bool is_turned = !is_sideways && event->modifiers() & Qt::ControlModifier;
    const QPoint angle = is_turned ? event->angleDelta().transposed() : event->angleDelta();
    const QPoint pixels = is_turned ? event->pixelDelta().transposed() : event->pixelDelta();
    // Sent without modifiers, because a Qt scroll bar moves by whole pages while Ctrl or Shift is
    // held.
    QWheelEvent forwarded(event->position(), event->globalPosition(), pixels, angle, Qt::NoButton,
                          Qt::NoModifier, event->phase(), event->inverted());
    QScrollBar* bar = is_sideways || is_turned ? m_hscroll : m_vscroll;
    // If the bar is hidden or doesn't accept the copy, the original goes to the base class, which
    // leaves it to the parent.
    if (bar->isHidden() || !QApplication::sendEvent(bar, &forwarded) || !forwarded.isAccepted())
        QWidget::wheelEvent(event);
}

void BREQ_VIEW::keyPressEvent(QKeyEvent* event) {
    // Scroll bars have keys of their own, but take left for right.
    const bool has_control = event->modifiers() & Qt::ControlModifier;
    QScrollBar* paged = has_control ? m_hscroll : m_vscroll;
    // Keys that a child widget ignores arrive here as well. Without the focus 0 is used, which
    // matches no case, so they go to the base class.
    switch (hasFocus() ? event->key() : 0) {
    case Qt::Key_Delete:
        // Where the menu's entry is off its key arrives here.
        if (m_manager->is_setup_mode() && on_update_edit_delete()) on_edit_delete();
        break;
    case Qt::Key_Home:
        paged->triggerAction(QScrollBar::SliderToMinimum);
        break;
    case Qt::Key_End:
        paged->triggerAction(QScrollBar::SliderToMaximum);
        break;
    case Qt::Key_PageUp:
        paged->triggerAction(QScrollBar::SliderPageStepSub);
        break;
    case Qt::Key_PageDown:
        paged->triggerAction(QScrollBar::SliderPageStepAdd);
        break;
    case Qt::Key_Left:
        m_hscroll->triggerAction(QScrollBar::SliderSingleStepSub);
        break;
    case Qt::Key_Right:
        m_hscroll->triggerAction(QScrollBar::SliderSingleStepAdd);
        break;
    case Qt::Key_Up:
        // Ctrl moves the selection to the neighbouring row instead of scrolling. Left and Right
        // scroll with or without it.
        has_control ? select_neighbour(-1, event->modifiers())
                    : m_vscroll->triggerAction(QScrollBar::SliderSingleStepSub);
        break;
    case Qt::Key_Down:
        has_control ? select_neighbour(1, event->modifiers())
                    : m_vscroll->triggerAction(QScrollBar::SliderSingleStepAdd);
        break;
    default:
        QWidget::keyPressEvent(event);
    }
}
