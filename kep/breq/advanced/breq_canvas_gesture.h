#pragma once

#include <memory>
#include <optional>
#include <QPoint>
#include <QRect>
#include <Qt>

class BREQ_OBJECT_ARRAY;

// Where the mouse is on the canvas, in its units, and what is held with it.
struct BREQ_CANVAS_MOUSE {
    QPoint point;
    Qt::KeyboardModifiers modifiers;
    bool is_middle_button = false;
};

// What a press at that place would start, shown by the cursor: a cross links boxes, the arrows of size-all
// move them, the open hand moves whole trees, the arrow does the rest. Without `can_link` only trees move.
Qt::CursorShape breq_get_canvas_cursor(const BREQ_OBJECT_ARRAY& objects, const BREQ_CANVAS_MOUSE& mouse,
                                       bool can_link);

// What the left or middle mouse button does to the boxes, from its press to its release.
class BREQ_CANVAS_GESTURE {
public:
    static std::unique_ptr<BREQ_CANVAS_GESTURE> press(BREQ_OBJECT_ARRAY* objects,
                                                      const BREQ_CANVAS_MOUSE& mouse, bool can_link);
    virtual ~BREQ_CANVAS_GESTURE() = default;
    BREQ_CANVAS_GESTURE(const BREQ_CANVAS_GESTURE&) = delete;
    BREQ_CANVAS_GESTURE& operator=(const BREQ_CANVAS_GESTURE&) = delete;

    virtual void move(QPoint point) = 0;
    // Links that were made get what they need. True when the boxes changed.
    virtual bool release(QPoint point) = 0;

    // The boxes moved under the mouse, as the canvas was scrolled.
    virtual void scroll(QPoint) {}
    // Whether the selection shall leave the canvas by drag and drop as soon as the mouse moves.
    virtual bool is_drag() const { return false; }
    virtual std::optional<QRect> get_band() const { return {}; }      // that selects boxes
    virtual std::optional<QPoint> get_wire_end() const { return {}; } // of boxes that are being linked

protected:
    explicit BREQ_CANVAS_GESTURE(BREQ_OBJECT_ARRAY* objects)
        : m_objects(objects) {}

    BREQ_OBJECT_ARRAY* m_objects;
};
