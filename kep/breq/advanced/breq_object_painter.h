#pragma once

#include "condition/breq_bus_widths.h"

#include <optional>
#include <QPainter>

class BREQ_OBJECT;

// Draws the boxes of a condition with their wires, once. The painter's units are the canvas's.
class BREQ_OBJECT_PAINTER {
public:
    // Names look different in a project with incremental compilation.
    BREQ_OBJECT_PAINTER(QPainter* painter, bool has_focus, bool is_incremental);

    void draw_box(BREQ_OBJECT* object);
    // `wire_end` is the mouse's place while it links the moving boxes.
    void draw_wires(BREQ_OBJECT* object, std::optional<QPoint> wire_end);
    // Drawn before the boxes, it surrounds one.
    void draw_error_ring(const BREQ_OBJECT* object);

private:
    void draw_selection(const BREQ_OBJECT* object);
    void draw_texts(BREQ_OBJECT* object);
    // Narrows a text that is too wide before it cuts it.
    void draw_elided_text(const QRect& rect, const QString& text, const QColor& color,
                          Qt::Alignment alignment = Qt::AlignCenter, Qt::TextElideMode cut = Qt::ElideLeft);
    void draw_width_mark(const BREQ_OBJECT* object);
    void draw_wire_to_parent(const BREQ_OBJECT* object);
    void draw_free_inputs(const BREQ_OBJECT* object);
    void draw_free_output(const BREQ_OBJECT* object, std::optional<QPoint> wire_end);

    QPainter* m_painter;
    const bool m_has_focus;
    const bool m_is_incremental;
    BREQ_BUS_WIDTHS m_widths;
};
