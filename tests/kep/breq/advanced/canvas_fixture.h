#pragma once

#include "../condition/condition_fixture.h"

#include <advanced/breq_canvas_gesture.h>
#include <sstream>

// Boxes on a canvas without a window.
class CANVAS_FIXTURE : public CONDITION_FIXTURE {
protected:
    CANVAS_FIXTURE() { objects.set_view(&view); }
    ~CANVAS_FIXTURE() override { objects.set_view(nullptr); }

    // The trees from top to bottom, such as "and(a b) c"; what is selected has a star. In "=(_ a)" only the
    // first port is free.
    std::string trees() const {
        std::vector<BREQ_OBJECT*> roots = objects.get_top_level();
        std::ranges::stable_sort(roots, {}, &BREQ_OBJECT::get_vertical_center);
        std::ostringstream text;
        for (const BREQ_OBJECT* root : roots)
            write(root == roots.front() ? "" : " ", root, text);
        return text.str();
    }

    BREQ_OBJECT* place(BREQ_OBJECT* object, int x, int y) {
        object->set_position({x, y});
        return object;
    }
    static QPoint center(const BREQ_OBJECT* object) { return object->get_rect().center(); }
    static QPoint output(const BREQ_OBJECT* object) { return object->get_output_port_rect().center(); }

    // Presses at the first point, moves over the others and releases at the last one. Tells whether there is
    // something to record.
    bool drag(const std::vector<QPoint>& path, Qt::KeyboardModifiers modifiers = {},
              bool is_middle_button = false) {
        const BREQ_CANVAS_MOUSE mouse{path.front(), modifiers, is_middle_button};
        view.cursor =
            is_middle_button ? Qt::OpenHandCursor : breq_get_canvas_cursor(objects, mouse, can_link);
        const auto gesture = BREQ_CANVAS_GESTURE::press(&objects, mouse, can_link);
        for (const QPoint& point : path)
            gesture->move(point);
        const bool is_changed = gesture->release(path.back());
        objects.arrange();
        view.cursor = Qt::ArrowCursor;
        return is_changed;
    }

    TEST_VIEW view;
    bool can_link = true;

private:
    static void write(const char* separator, const BREQ_OBJECT* object, std::ostream& text) {
        const QString name = object->get_name();
        text << separator << (name.isEmpty() ? object->get_symbol_label() : name).toStdString()
             << (object->is_selected() ? "*" : "");
        if (object->get_children().empty()) return;
        const bool is_first_free = object->get_symbol().input_count == 2 && object->is_first_port_empty();
        for (const BREQ_OBJECT* child : object->get_children())
            write(child != object->get_first_child() ? " " : is_first_free ? "(_ " : "(", child, text);
        text << ')';
    }
};
