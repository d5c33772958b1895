/*
 * Drags boxes out of the canvas and onto it, with m_clipboard as the one way in: whatever the
 * source, an accepted drop ends in paste(). start_drag() fills m_clipboard with the selection and
 * m_drag_rest with a copy of what would remain, and leaves the condition itself as it is.
 * evaluate_drag() then judges every enter, move and drop afresh, and marks a possible target by
 * selecting it.
 */
#include "advanced/breq_dropped_objects.h"
#include "advanced/breq_object_edits.h"
#include "advanced/breq_object_widget.h"
#include "advanced/breq_operator_widget.h"
#include "condition/breq_object.h"
#include "condition/breq_trigger_object.h"
#include "controller/breq_node_source.h"

#include <QDrag>
#include <QDropEvent>
#include <QMimeData>
#include <QScrollBar>

// Boxes come from the node list, from the operator library and from the canvas itself.

namespace {

// The source is null for a drag from another application, and the cast then gives null as well.
const BREQ_NODE_SOURCE* get_node_source(const QDropEvent* event) {
    return event->mimeData()->hasFormat(BREQ_NODE_FORMAT) ? dynamic_cast<BREQ_NODE_SOURCE*>(event->source())
                                                          : nullptr;
}

} // namespace

// ---- From the canvas

void BREQ_OBJECT_WIDGET::start_drag() {
    m_gesture.reset();
    if (!has_deletable_selection()) return;
    const BREQ_OBJECT_ARRAY& objects = *m_condition->get_objects();
    m_drag_rest.clear();
    m_drag_rest.copy_objects(objects);
    breq_delete_selected(&m_drag_rest);
    // The reference is the place of the press, turned into canvas units because paste() gets the
    // drop point in these too.
    breq_copy_selected(objects, to_canvas(m_press), &m_clipboard);

    auto* data = new QMimeData;
    data->setData("application/x-breq-objects", {}); // they are in the clipboard
    auto* drag = new QDrag(this);
    drag->setMimeData(data);
    // This blocks until the drag ends. Its result is ignored, because dropEvent() itself takes
    // away what has been moved.
    drag->exec(Qt::CopyAction | Qt::MoveAction);
}

// ---- Onto the canvas

// Shows by the selection where the boxes would go, and tells what the drop would do; IgnoreAction refuses it.
Qt::DropAction BREQ_OBJECT_WIDGET::evaluate_drag(const QDropEvent* event) {
    if (!m_condition) return Qt::IgnoreAction;
    BREQ_OBJECT_ARRAY* objects = m_condition->get_objects();
    const QPoint point = to_canvas(event->position().toPoint());
    BREQ_OBJECT* target = objects->object_at(point);
    const bool is_own = event->source() == this;
    const bool is_known = is_own || get_node_source(event) || BREQ_OPERATOR_WIDGET::find(event->source());
    const bool is_copy = !is_own || event->modifiers() & Qt::ControlModifier;
    // A target that the condition has and m_drag_rest lacks is one of the dragged boxes. A drop
    // with Shift would take it away, so only a copy with Ctrl may go there.
    const bool is_onto_itself = target && !is_copy && !m_drag_rest.object_at(point);
    const bool is_possible =
        can_change_structure() && !(target && !target->has_free_input()) && !is_onto_itself;
    // A drag from an unknown source is refused before it can change the selection.
    if (!is_known) return Qt::IgnoreAction;
    breq_select_only(objects, is_possible ? target : nullptr);
    update();
    if (!is_possible) return Qt::IgnoreAction;
    return is_own && event->modifiers() & Qt::ShiftModifier && !target ? Qt::MoveAction : Qt::CopyAction;
}

void BREQ_OBJECT_WIDGET::dragEnterEvent(QDragEnterEvent* event) {
    event->setDropAction(evaluate_drag(event));
    event->accept(); // or no move would be told
}

void BREQ_OBJECT_WIDGET::dragMoveEvent(QDragMoveEvent* event) {
    Qt::DropAction action = evaluate_drag(event);
    const QPoint point = to_canvas(event->position().toPoint());
    const QRect client = get_client_rect();
    constexpr int MARGIN = 10; // in which the canvas scrolls
    if (!client.contains(point)) {
        action = Qt::IgnoreAction;
    } else {
        // A move event scrolls by one unit: at 4 units from the left edge the value falls by 1,
        // and on_scroll() shifts the boxes right by 1.
        const auto scroll = [](QScrollBar* bar, int from_start, int from_end) {
            if (from_start < MARGIN) bar->setValue(bar->value() - 1);
            if (from_end < MARGIN) bar->setValue(bar->value() + 1);
        };
        scroll(m_hscroll, point.x() - client.left(), client.right() - point.x());
        scroll(m_vscroll, point.y() - client.top(), client.bottom() - point.y());
    }
    event->setDropAction(action);
    event->setAccepted(action != Qt::IgnoreAction);
}

void BREQ_OBJECT_WIDGET::dropEvent(QDropEvent* event) {
    const Qt::DropAction action = evaluate_drag(event);
    event->setDropAction(action);
    event->setAccepted(action != Qt::IgnoreAction);
    if (action == Qt::IgnoreAction) return;
    setFocus();
    if (const BREQ_NODE_SOURCE* source = get_node_source(event)) {
        breq_make_node_objects(&m_clipboard, *source, get_level() < 0);
    } else if (const BREQ_OPERATOR_WIDGET* library = BREQ_OPERATOR_WIDGET::find(event->source())) {
        breq_make_library_objects(&m_clipboard, library->get_selected_entries());
    } else if (event->modifiers() == Qt::ShiftModifier) {
        // The boxes that stay behind replace all boxes, then paste() adds the dragged ones at
        // their new place: together that is a move.
        m_condition->get_objects()->clear();
        m_condition->get_objects()->copy_objects(m_drag_rest);
    }
    paste(to_canvas(event->position().toPoint()));
}
