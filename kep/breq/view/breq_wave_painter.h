#pragma once

#include "view/breq_samples.h"
#include "view/breq_time_axis.h"
#include "view/breq_value_text.h"

#include <mvr_data_global_enum.h>
#include <QFont>
#include <QPen>
#include <QRect>
#include <vector>

class QPainter;

// Draws the samples of signals and buses into cells of one column, for one paint. What that costs depends on
// the cell's width, not on how many samples it shows; a change of a single sample stays visible all the same.
class BREQ_WAVE_PAINTER {
public:
    // A value cell shows one sample and what it says; the others show all that the axis has.
    BREQ_WAVE_PAINTER(QPainter* painter, const BREQ_SAMPLES& samples, const BREQ_TIME_AXIS& axis,
                      bool is_value_cell = false);

    // All draw into the inside of a cell, in the colours of a focused selection when it is highlighted, and
    // leave the painter's pen and font behind.
    void draw_bit_wave(const BREQ_WIRE& wire, const QRect& content, bool is_highlighted);
    void draw_bus_wave(BREQ_WIRES wires, const BREQ_VALUE_FORMAT& format, const QRect& content,
                       bool is_highlighted);
    // One of the four chart types. The first wire is the most significant; those after the 25th are left out.
    void draw_chart(BREQ_WIRES wires, MVR_DATA_GROUP_DISPLAY_TYPE type, const QRect& content,
                    bool is_highlighted);

private:
    // A stretch of a bus that has one value, and the room for its text.
    struct BOX {
        int sample;
        int left;
        int right;
    };

    // How far the lines of a bus need to cross.
    int get_transition_width() const;
    void draw_values(BREQ_WIRES wires, const BREQ_VALUE_FORMAT& format, std::vector<BOX> boxes, int top,
                     int bottom, bool is_highlighted);

    QPainter* m_painter;
    const BREQ_SAMPLES& m_samples;
    BREQ_TIME_AXIS m_axis;
    std::vector<BREQ_AXIS_COLUMN> m_columns;
    bool m_is_value_cell;
    QPen m_high;
    QPen m_low;
    QPen m_value;
    QPen m_symbol;
    QPen m_highlighted;
    QPen m_highlighted_symbol;
    QColor m_zero_line;
    QFont m_value_font;
    QFont m_symbol_font;
};
