#pragma once

#include <Qt>

class BREQ_OBJECT;
class BREQ_OBJECT_ARRAY;

// Who shows boxes, such as the canvas. It signs off from the array (set_view) before it goes itself.
class BREQ_OBJECT_VIEW {
public:
    virtual bool is_powerup_trigger() const = 0; // which copy of the boxes' values is shown
    virtual Qt::CursorShape get_cursor_shape() const = 0;
    virtual void reveal_object(BREQ_OBJECT* object) = 0;

    // The box, or the whole array with its condition, is being destroyed: forget it.
    virtual void object_gone(BREQ_OBJECT* object) = 0;
    virtual void object_array_gone(BREQ_OBJECT_ARRAY* objects) = 0;

protected:
    ~BREQ_OBJECT_VIEW() = default;
};
