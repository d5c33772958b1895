#include "advanced/breq_object_edits.h"
#include "advanced/breq_object_widget.h"
#include "advanced/breq_operator_widget.h"
#include "condition/breq_object.h"
#include "condition/breq_trigger_object.h"
#include "controller/breq_node_source.h"
#include "controller/breq_tx_manager.h"

#include <algorithm>
#include <QDrag>
#include <QDropEvent>
#include <QMimeData>
#include <QScrollBar>

// Boxes come from the node list, from the operator library and from the canvas itself.

namespace {

const BREQ_NODE_SOURCE* get_node_source(const QDropEvent* event) {
    return event->mimeData()->hasFormat(BREQ_NODE_FORMAT) ? dynamic_cast<BREQ_NODE_SOURCE*>(event->source())
                                                          : nullptr;
}

const BREQ_OPERATOR_WIDGET* get_library(const QDropEvent* event) {
    const auto* source = qobject_cast<QWidget*>(event->source());
    return source ? qobject_cast<BREQ_OPERATOR_WIDGET*>(source->parentWidget()) : nullptr;
}

bool is_group_member(MVR_DATA_NODE_DISPLAY_TYPE type) {
    return type == MVR_DTYPE_GROUP_MEMBER_NODE || type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE;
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
    breq_copy_selected(objects, to_canvas(m_press), &m_clipboard);

    auto* data = new QMimeData;
    data->setData("application/x-breq-objects", {}); // they are in the clipboard
    auto* drag = new QDrag(this);
    drag->setMimeData(data);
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
    const bool is_known = is_own || get_node_source(event) || get_library(event);
    const bool is_copy = !is_own || event->modifiers() & Qt::ControlModifier;
    const bool is_onto_itself = target && !is_copy && !m_drag_rest.object_at(point);
    const bool is_possible =
        can_change_structure() && !(target && !target->has_free_input()) && !is_onto_itself;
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
        add_node_objects(*source);
    } else if (const BREQ_OPERATOR_WIDGET* library = get_library(event)) {
        add_palette_objects(library->get_selected_entries());
    } else if (event->modifiers() == Qt::ShiftModifier) {
        m_condition->get_objects()->clear();
        m_condition->get_objects()->copy_objects(m_drag_rest);
    }
    paste(to_canvas(event->position().toPoint()));
}

void BREQ_OBJECT_WIDGET::add_palette_objects(const QStringList& entries) {
    constexpr int GAP = 10;
    m_clipboard.clear();
    int top = 0;
    for (const QString& entry : entries) {
        BREQ_OBJECT* object = m_clipboard.create({0, top});
        object->set_symbol(entry);
        object->set_selected(true);
        object->set_expanded(true);
        object->set_drag_anchor({});
        top += object->get_box_height() + GAP;
    }
}

void BREQ_OBJECT_WIDGET::add_node_objects(const BREQ_NODE_SOURCE& source) {
    constexpr int DISTANCE = 30;
    const std::vector<int> selected = source.get_selected_nodes();
    BREQ_TX_MANAGER* manager = source.get_tx_manager();
    const int count = manager->get_node_count();
    const bool is_storage_qualifier = get_level() < 0;
    m_clipboard.clear();
    int top = 0;
    const auto is_selected = [&](int node) { return std::ranges::find(selected, node) != selected.end(); };
    const auto get_type = [&](int node) {
        MVR_DATA_NODE_DISPLAY_TYPE type = MVR_DTYPE_STANDALONE_NODE;
        manager->get_node(node, &type, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, 0, nullptr);
        return type;
    };
    const auto get_name = [&](int node) {
        QString name;
        manager->get_node(node, nullptr, &name, nullptr, nullptr, nullptr, nullptr, nullptr, 0, nullptr);
        return name;
    };
    const auto add = [&](int type) {
        BREQ_OBJECT* object = m_clipboard.create({0, top});
        object->set_type(type);
        return object;
    };
    for (int node = 0; node < count; ++node) {
        if (!is_selected(node)) continue;
        const MVR_DATA_NODE_DISPLAY_TYPE type = get_type(node);
        const bool is_group = type == MVR_DTYPE_EXPAND_GROUP_NODE || type == MVR_DTYPE_COLLAPSE_GROUP_NODE;
        BREQ_OBJECT* object = add(is_group ? BREQ_OTYPE_BUS : BREQ_OTYPE_NODE);
        object->set_selected(true);
        if (!is_group) object->set_name(get_name(node));
        if (is_group) {
            bool is_lsb_first = false;
            manager->get_node_lsb_to_msb(node, &is_lsb_first);
            object->get_properties().set_string_property(BREQ_SPROP_BUS_NAME, get_name(node));
            object->get_properties().set_int_property(BREQ_IPROP_BIT_ORDER, is_lsb_first);
            std::vector<int> members;
            while (node + 1 < count && is_group_member(get_type(node + 1)))
                members.push_back(++node);
            // The members that were chosen in an open group, else all that can be used.
            const bool are_some_selected =
                type == MVR_DTYPE_EXPAND_GROUP_NODE && std::ranges::any_of(members, is_selected);
            object->set_expanded(are_some_selected);
            for (const int member : members) {
                const bool is_hidden = is_storage_qualifier
                                           ? manager->is_node_hidden_in_storage_qualifier_mode(member)
                                           : manager->is_node_hidden_in_advanced_mode(member);
                if (are_some_selected ? !is_selected(member) : is_hidden) continue;
                BREQ_OBJECT* input = add(BREQ_OTYPE_NODE);
                input->set_name(get_name(member));
                input->set_selected(are_some_selected);
                object->attach_child(input, false);
            }
        }
        object->set_drag_anchor({});
        top += DISTANCE;
    }
}
