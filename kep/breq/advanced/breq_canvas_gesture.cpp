#include "advanced/breq_canvas_gesture.h"

#include "advanced/breq_object_edits.h"
#include "condition/breq_object.h"
#include "condition/breq_object_array.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <set>

namespace {

// A click on an expand box, which acts at once.
class TOGGLE : public BREQ_CANVAS_GESTURE {
public:
    TOGGLE(BREQ_OBJECT_ARRAY* objects, BREQ_OBJECT* object)
        : BREQ_CANVAS_GESTURE(objects) {
        object->set_expanded(!object->is_expanded());
        for (BREQ_OBJECT* other : objects->get_objects())
            if (other->is_hidden()) other->set_selected(false);
    }
    void move(QPoint) override {}
    bool release(QPoint) override { return true; }
};

// A click that extends the selection, or the beginning of a drag.
class DRAG : public BREQ_CANVAS_GESTURE {
public:
    DRAG(BREQ_OBJECT_ARRAY* objects, BREQ_OBJECT* object)
        : BREQ_CANVAS_GESTURE(objects) {
        object->set_selected(true);
    }
    void move(QPoint) override {}
    bool release(QPoint) override { return false; }
    bool is_drag() const override { return true; }
};

class BAND : public BREQ_CANVAS_GESTURE {
public:
    BAND(BREQ_OBJECT_ARRAY* objects, const BREQ_CANVAS_MOUSE& mouse)
        : BREQ_CANVAS_GESTURE(objects)
        , m_press(mouse.point)
        , m_current(mouse.point)
        , m_is_adding(mouse.modifiers & Qt::ShiftModifier)
        , m_is_toggling(mouse.modifiers & Qt::ControlModifier) {}

    void move(QPoint point) override {
        m_current = point;
        for (BREQ_OBJECT* object : m_objects->get_objects())
            if (!object->is_hidden())
                object->set_selected(get_band()->intersects(object->get_rect()), m_is_adding, m_is_toggling);
    }
    bool release(QPoint) override { return false; }
    void scroll(QPoint delta) override { m_press += delta; }
    std::optional<QRect> get_band() const override { return QRect(m_press, m_current).normalized(); }

private:
    QPoint m_press;
    QPoint m_current;
    const bool m_is_adding;
    const bool m_is_toggling;
};

// Moves or links the boxes that are marked as moving.
class MOVING_GESTURE : public BREQ_CANVAS_GESTURE {
public:
    bool release(QPoint point) override {
        if (point == m_press && !m_is_changed)
            breq_select_only(m_objects, m_objects->object_at(point));
        else
            finish_links();
        for (BREQ_OBJECT* object : m_objects->get_objects()) {
            if (!object->is_moving()) object->set_selected(false);
            object->set_moving(false);
        }
        return m_is_changed;
    }

protected:
    MOVING_GESTURE(BREQ_OBJECT_ARRAY* objects, QPoint press)
        : BREQ_CANVAS_GESTURE(objects)
        , m_press(press) {}

    // Whether the box is an input of the target now.
    bool link(BREQ_OBJECT* object, BREQ_OBJECT* target) {
        if (target->attach_child(object, true)) m_is_changed = true;
        if (object->get_parent() != target) return false;
        m_linked.insert(object);
        return true;
    }

    const QPoint m_press;
    bool m_is_changed = false;

private:
    void finish_links();

    std::set<const BREQ_OBJECT*> m_linked; // by this gesture, as long as they still have a parent
};

void MOVING_GESTURE::finish_links() {
    BREQ_KIND_ADAPTERS adapters;
    const std::vector<BREQ_OBJECT*> objects = m_objects->get_objects(); // without the adapters
    // A wire has chosen its port, and the input that was there keeps its own.
    const auto keeps_ports = [this](const BREQ_OBJECT* parent) {
        return get_wire_end() && parent->get_symbol().input_count == 2 &&
               !std::ranges::all_of(parent->get_children(), &BREQ_OBJECT::is_moving);
    };
    for (BREQ_OBJECT* object : objects) {
        BREQ_OBJECT* parent = object->get_parent();
        if (!parent || parent->is_moving() == object->is_moving()) continue;
        if (parent->is_expanded() && object->is_moving() && !keeps_ports(parent)) parent->reorder_children();
        if (!parent->is_expanded() && object->is_selected()) parent->set_expanded(true);
    }
    for (BREQ_OBJECT* object : objects) {
        BREQ_OBJECT* parent = object->get_parent();
        if (parent && m_linked.contains(object) && adapters.insert(parent, object)) m_is_changed = true;
    }
    // Linked boxes go beside their port, and would hide those there that wait for a link.
    if (m_linked.empty()) return;
    for (BREQ_OBJECT* object : objects)
        if (!object->get_parent() && object->get_children().empty()) m_objects->raise(object);
}

class MOVE : public MOVING_GESTURE {
public:
    // Moves the selected boxes with their inputs.
    MOVE(BREQ_OBJECT_ARRAY* objects, QPoint press, bool can_link);

    void move(QPoint point) override;

private:
    bool is_near_port(const BREQ_OBJECT* input) const;
    void update_link(BREQ_OBJECT* object);

    const bool m_can_link;
    // Around the inputs of each box as they were at the press; relative to the box.
    std::map<const BREQ_OBJECT*, QRect> m_areas;
};

MOVE::MOVE(BREQ_OBJECT_ARRAY* objects, QPoint press, bool can_link)
    : MOVING_GESTURE(objects, press)
    , m_can_link(can_link) {
    for (const BREQ_OBJECT* object : objects->get_objects()) {
        QRect area(object->get_input_port_position(2), QSize(1, 1));
        if (object->is_expanded())
            for (const BREQ_OBJECT* input : object->get_children())
                area |= input->get_rect();
        m_areas[object] = area.translated(-object->get_position());
    }
}

void MOVE::move(QPoint point) {
    if (point != m_press) m_is_changed = true;
    if (!m_is_changed) return;
    const std::vector<BREQ_OBJECT*> objects = m_objects->get_objects();
    for (BREQ_OBJECT* object : objects) {
        if (object->is_moving()) object->move_to_drag_point(point);
        if (m_can_link) update_link(object);
    }
}

// Whether the box is still as high as an input of its parent may be.
bool MOVE::is_near_port(const BREQ_OBJECT* input) const {
    const BREQ_OBJECT* parent = input->get_parent();
    int room = 20;
    for (const BREQ_OBJECT* other : parent->get_children())
        if (other->is_moving() != parent->is_moving()) room += other->get_box_height(); // to pass the others
    const QRect area = m_areas.at(parent).translated(parent->get_position());
    return input->get_position().y() <= area.bottom() + room && input->get_bottom() >= area.top() - room;
}

void MOVE::update_link(BREQ_OBJECT* object) {
    constexpr int MINIMUM_DISTANCE = 63;
    constexpr int MAXIMUM_DISTANCE = 160;
    if (BREQ_OBJECT* parent = object->get_parent()) {
        if (parent->is_moving() == object->is_moving()) return;
        const int distance = parent->get_position().x() - object->get_position().x();
        const bool is_beside = distance >= MINIMUM_DISTANCE && distance <= MAXIMUM_DISTANCE;
        if (is_beside && is_near_port(object)) {
            parent->choose_port(object->get_vertical_center());
            return;
        }
        (is_beside || !parent->is_moving() ? parent : object)->set_selected(false);
        object->detach();
    }
    for (BREQ_OBJECT* target : m_objects->get_objects() | std::views::reverse) {
        if (target->is_moving() == object->is_moving() || !object->is_near_input_of(target) ||
            !link(object, target))
            continue;
        (target->is_moving() ? object : target)->set_selected(true);
        // An operator that brings no operand along takes those that it meets as they stand.
        if (std::ranges::none_of(target->get_children(), &BREQ_OBJECT::is_moving)) target->reorder_children();
        return;
    }
}

// Links the selected boxes to the one under the mouse.
class CONNECT : public MOVING_GESTURE {
public:
    CONNECT(BREQ_OBJECT_ARRAY* objects, QPoint press, BREQ_OBJECT* source)
        : MOVING_GESTURE(objects, press)
        , m_current(press)
        , m_source(source) {}

    void move(QPoint point) override;
    bool release(QPoint point) override;
    std::optional<QPoint> get_wire_end() const override { return m_current; }

private:
    void choose_port();

    QPoint m_current;
    BREQ_OBJECT* const m_source; // where the wire begins
    BREQ_OBJECT* m_target = nullptr;
};

void CONNECT::move(QPoint point) {
    constexpr int SLIP = 10; // of a click
    m_current = point;
    m_target = m_objects->object_at(point);
    const bool is_slip = !m_target && (point - m_press).manhattanLength() < SLIP;
    if (!m_is_changed && (m_target == m_source || is_slip)) return;
    // Between two of the selected boxes the wire is that of the first one alone.
    const bool is_single = m_target && m_target->is_moving();
    const bool has_room = m_target && m_target->has_free_input();
    const std::vector<BREQ_OBJECT*> objects = m_objects->get_objects();
    for (BREQ_OBJECT* object : objects) {
        if (!object->is_moving()) continue;
        object->set_selected(!is_single || object == m_source);
        if (has_room && object->is_selected()) {
            // Among other inputs its place is as high as the mouse.
            const QPoint position = object->get_position();
            object->set_position({position.x(), point.y() - object->get_box_height() / 2});
            // A closed box has no input area: the next movement would take the link back. One with other
            // inputs stays closed, as it would sort them.
            if (link(object, m_target) && m_target->get_children().size() == 1) m_target->set_expanded(true);
            object->set_position(position);
        }
        if (object->get_parent() && object->get_parent() != m_target) {
            object->detach();
            m_is_changed = true;
        }
    }
    for (BREQ_OBJECT* object : objects)
        if (!object->is_moving()) object->set_selected(false);
    if (BREQ_OBJECT* parent = m_source->get_parent()) parent->set_selected(true);
    choose_port();
}

bool CONNECT::release(QPoint point) {
    BREQ_OBJECT* parent = m_source->get_parent();
    if (parent && parent->is_moving())
        for (BREQ_OBJECT* object : m_objects->get_objects())
            object->set_moving(object == m_source);
    MOVING_GESTURE::release(point);
    choose_port(); // several signals have become one bus
    return m_is_changed;
}

// Where both ports are free, the wire takes the one nearest to the mouse.
void CONNECT::choose_port() {
    if (!m_target || m_target->get_symbol().input_count != 2 || m_target->get_children().size() != 1 ||
        !m_source->is_descendant_of(m_target->get_first_child()))
        return;
    const bool was_first_empty = m_target->is_first_port_empty();
    m_target->choose_port(m_current.y());
    if (m_target->is_first_port_empty() != was_first_empty) m_is_changed = true;
}

} // namespace

Qt::CursorShape breq_get_canvas_cursor(const BREQ_OBJECT_ARRAY& objects, const BREQ_CANVAS_MOUSE& mouse,
                                       bool can_link) {
    const bool moves_trees = mouse.is_middle_button || mouse.modifiers & Qt::AltModifier;
    const BREQ_OBJECT* object = objects.object_at(mouse.point);
    if (!object) return moves_trees ? Qt::OpenHandCursor : Qt::ArrowCursor;
    if (object->get_expand_box_rect().contains(mouse.point)) return Qt::ArrowCursor;
    if (!can_link) return Qt::OpenHandCursor;
    if (object->get_symbol().output_kind != BREQ_SIGNAL_NONE &&
        object->get_output_port_rect().contains(mouse.point))
        return Qt::CrossCursor;
    if (mouse.modifiers & (Qt::ShiftModifier | Qt::ControlModifier)) return Qt::ArrowCursor;
    return !moves_trees && object->get_parent() ? Qt::SizeAllCursor : Qt::OpenHandCursor;
}

std::unique_ptr<BREQ_CANVAS_GESTURE>
BREQ_CANVAS_GESTURE::press(BREQ_OBJECT_ARRAY* objects, const BREQ_CANVAS_MOUSE& mouse, bool can_link) {
    const bool moves_trees = mouse.is_middle_button || mouse.modifiers & Qt::AltModifier;
    const Qt::CursorShape cursor =
        moves_trees ? Qt::OpenHandCursor : breq_get_canvas_cursor(*objects, mouse, can_link);
    BREQ_OBJECT* hit = objects->object_at(mouse.point);
    for (BREQ_OBJECT* object : objects->get_objects()) {
        object->set_moving(false); // the last release may have got lost in a dialog
        object->remember_selection();
    }
    if (hit && cursor == Qt::ArrowCursor) {
        if (hit->get_expand_box_rect().contains(mouse.point)) return std::make_unique<TOGGLE>(objects, hit);
        return std::make_unique<DRAG>(objects, hit);
    }

    if (hit ? !hit->is_selected() : !(mouse.modifiers & Qt::ShiftModifier)) breq_select_only(objects, hit);
    if (!hit && cursor != Qt::OpenHandCursor) return std::make_unique<BAND>(objects, mouse);
    // Look first, as a moving box is no longer hidden.
    std::vector<BREQ_OBJECT*> grabbed = objects->get_objects();
    std::erase_if(grabbed, [&](const BREQ_OBJECT* object) {
        return object->is_hidden() || (hit && !object->is_selected());
    });
    // The wires within a group stay.
    if (cursor == Qt::CrossCursor && std::ranges::any_of(grabbed, [](const BREQ_OBJECT* object) {
            return object->get_parent() && object->get_parent()->is_selected();
        }))
        grabbed = {hit};
    for (BREQ_OBJECT* object : grabbed) {
        if (cursor == Qt::CrossCursor)
            object->set_moving(true);
        else
            (cursor == Qt::OpenHandCursor ? object->get_root_object() : object)->set_drag_anchor(mouse.point);
    }
    if (cursor == Qt::CrossCursor) return std::make_unique<CONNECT>(objects, mouse.point, hit);
    return std::make_unique<MOVE>(objects, mouse.point, can_link);
}
