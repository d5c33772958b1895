/*
 * Turns mouse events into gestures on the boxes, scrolling and zooming. A press creates m_gesture,
 * moves drive it, and finish_gesture ends it and records an undo step if it changed something.
 * Events arrive in widget pixels and are converted to canvas coordinates for the boxes, while drag
 * distances stay in pixels. The cursor shape is shared state as well: double-clicks and tooltips
 * depend on it.
 */
#include "advanced/breq_object_edits.h"
#include "advanced/breq_object_widget.h"
#include "condition/breq_object.h"
#include "condition/breq_trigger_object.h"

#include <mivq_plain_tip.h>
#include <QApplication>
#include <QMouseEvent>
#include <QScrollBar>

// What the mouse does: BREQ_CANVAS_GESTURE has the rules.

BREQ_CANVAS_MOUSE BREQ_OBJECT_WIDGET::get_mouse(const QMouseEvent* event) const {
    // Both are needed: on release the button is no longer among buttons(), and during a move
    // button() names none.
    return {to_canvas(event->position().toPoint()), event->modifiers(),
            ((event->buttons() | event->button()) & Qt::MiddleButton) != 0};
}

void BREQ_OBJECT_WIDGET::show_cursor(const BREQ_CANVAS_MOUSE& mouse) {
    m_cursor_shape = can_edit()
                         ? breq_get_canvas_cursor(*m_condition->get_objects(), mouse, can_change_structure())
                         : Qt::ArrowCursor;
    setCursor(m_cursor_shape);
}

void BREQ_OBJECT_WIDGET::mousePressEvent(QMouseEvent* event) {
    QWidget::mousePressEvent(event);
    // Ignores a second button that is pressed while another is held, so the gesture of the first
    // one goes on undisturbed.
    if (!m_condition || event->buttons() != event->button()) return;
    setFocus(); // also for the context menu
    BREQ_OBJECT_ARRAY* objects = m_condition->get_objects();
    const BREQ_CANVAS_MOUSE mouse = get_mouse(event);
    finish_gesture(mouse.point); // its release may have got lost in a dialog
    m_press = event->position().toPoint();
    // In canvas coordinates, and kept after the press: copy and paste use it later as their point.
    m_menu_point = mouse.point;
    if (event->button() == Qt::RightButton) {
        BREQ_OBJECT* object = objects->object_at(mouse.point);
        // A right click on a selected box keeps the whole selection, so that the menu's commands
        // apply to all of it.
        if (!object || !object->is_selected()) breq_select_only(objects, object);
    } else if (can_edit() && event->button() & (Qt::LeftButton | Qt::MiddleButton)) {
        show_cursor(mouse);
        m_gesture = BREQ_CANVAS_GESTURE::press(objects, mouse, can_change_structure());
    }
    update_scroll_bars();
    update_actions();
    update();
}

void BREQ_OBJECT_WIDGET::mouseMoveEvent(QMouseEvent* event) {
    QWidget::mouseMoveEvent(event);
    if (!m_condition) return;
    const BREQ_CANVAS_MOUSE mouse = get_mouse(event);
    // While a button is held, the cursor keeps the shape it got at the press.
    if (event->buttons() == Qt::NoButton) show_cursor(mouse);
    if (m_gesture && can_edit() && event->buttons() != Qt::NoButton) {
        const int distance = (event->position().toPoint() - m_press).manhattanLength();
        // Such a gesture waits until the mouse is far enough from the press and then hands over to
        // start_drag. The distance adds both directions: with a limit of 10, 6 pixels right and 4
        // down are enough.
        if (m_gesture->is_drag()) {
            if (distance >= QApplication::startDragDistance()) start_drag();
            return;
        }
        scroll_towards(mouse.point);
        m_gesture->move(mouse.point);
        update_scroll_bars();
        update();
    }
    setToolTip(mivq_get_plain_tip(get_tooltip(mouse.point)));
}

void BREQ_OBJECT_WIDGET::mouseReleaseEvent(QMouseEvent* event) {
    QWidget::mouseReleaseEvent(event);
    // With several buttons down, only the release of the last one ends the gesture.
    if (event->buttons() == Qt::NoButton) finish_gesture(get_mouse(event).point);
}

// Does nothing without a gesture, so a press or an insertion can call it just in case. The gesture
// is cleared before record runs, so that the actions and the next painting find it over, and the
// boxes are arranged first so that the step has their final places.
void BREQ_OBJECT_WIDGET::finish_gesture(QPoint point) {
    if (!m_gesture) return;
    const bool is_changed = m_gesture->release(point);
    m_gesture.reset();
    m_condition->get_objects()->arrange();
    if (is_changed)
        record();
    else
        update_actions();
    update();
}

void BREQ_OBJECT_WIDGET::mouseDoubleClickEvent(QMouseEvent* event) {
    if (!can_edit() || event->button() != Qt::LeftButton) return;
    const BREQ_CANVAS_MOUSE mouse = get_mouse(event);
    // Has to run before the test below, which reads the shape it sets.
    show_cursor(mouse);
    if (m_cursor_shape == Qt::SizeAllCursor || m_cursor_shape == Qt::OpenHandCursor)
        on_properties();
    else if (!m_condition->get_objects()->object_at(mouse.point) && can_change_structure())
        insert_at(mouse.point);
}

void BREQ_OBJECT_WIDGET::wheelEvent(QWheelEvent* event) {
    event->accept();
    constexpr int NOTCH = 120;
    constexpr int DISTANCE = 30;
    const QPoint angle = event->angleDelta();
    const bool is_sideways = std::abs(angle.x()) > std::abs(angle.y());
    m_wheel_angle += is_sideways ? angle.x() : angle.y();
    const int notches = m_wheel_angle / NOTCH;
    // Keeps the rest for the next event, as fine wheels send less than a notch at a time: three
    // turns of 50 make 150, which is one notch with 30 left over. Division rounds towards zero, so
    // turning back works alike.
    m_wheel_angle %= NOTCH;
    if (notches == 0) return;
    if (event->modifiers() & Qt::ControlModifier) {
        // A turn away from the user counts as positive and lowers m_zoom, which enlarges the
        // boxes.
        set_zoom(m_zoom - notches);
        return;
    }
    QScrollBar* bar = is_sideways || event->modifiers() & Qt::ShiftModifier ? m_hscroll : m_vscroll;
    bar->setValue(bar->value() - notches * DISTANCE);
}

// Makes at most one step in one direction per call, vertical before horizontal. A bar that is
// already at its end fails its test, so with the mouse beyond a corner the other bar gets its
// turn.
void BREQ_OBJECT_WIDGET::scroll_towards(QPoint point) {
    const QRect visible = to_canvas(rect());
    if (point.y() > visible.bottom() && m_vscroll->value() < m_vscroll->maximum())
        m_vscroll->triggerAction(QScrollBar::SliderSingleStepAdd);
    else if (point.y() < visible.top() && m_vscroll->value() > 0)
        m_vscroll->triggerAction(QScrollBar::SliderSingleStepSub);
    else if (point.x() > visible.right() && m_hscroll->value() < m_hscroll->maximum())
        m_hscroll->triggerAction(QScrollBar::SliderSingleStepAdd);
    else if (point.x() < visible.left() && m_hscroll->value() > 0)
        m_hscroll->triggerAction(QScrollBar::SliderSingleStepSub);
}

QString BREQ_OBJECT_WIDGET::get_tooltip(QPoint point) const {
    if (!can_edit()) return "this Advanced Trigger is disabled";
    const BREQ_OBJECT* object = m_condition->get_objects()->object_at(point);
    return object ? object->get_tooltip(m_cursor_shape) : "double-click to insert a new object";
}
