#pragma once

#include "view/breq_time_labels.h"

#include <array>
#include <QPen>
#include <QRect>

class QPainter;

// The header that the ruler belongs to, and which lines the user wants to see below it.
struct BREQ_RULER_STYLE {
    std::array<int, 3> row_heights{};
    int bottom = 0; // where lines over the node rows end
    bool show_horz_grid = true;
    bool show_vert_grid = false;
    bool show_time_bars = true;
};

// Draws the header of the waveforms, for one paint: the ruler with the time bars, the two number rows below
// it, and the lines that go down from there over the node rows. The first number row has segments or breaks,
// the second one samples.
class BREQ_RULER_PAINTER {
public:
    BREQ_RULER_PAINTER(QPainter* painter, const BREQ_SAMPLES& samples, const BREQ_TIME_AXIS& axis,
                       const BREQ_TIME_LABELS& labels, const BREQ_RULER_STYLE& style);

    // All take the inside of a header cell.
    void draw_ruler(const QRect& content);
    void paint_header_ruler(const QRect& content, int row);
    // In the column of values: the numbers of the master's sample and the next one.
    void paint_value_ruler(const QRect& content, int row);

    // Below the header, for the waveform column.
    void paint_trigger_marks(const QRect& area);
    void paint_sample_bounds(const QRect& area);

private:
    class NUMBER_ROW;

    void draw_time_bar(const QRect& ruler, int bar);
    void draw_lines(const std::vector<int>& columns, const QRect& area, const QPen& pen);
    // What the number row says of a sample.
    QString get_number(int sample, int row) const;
    long long find_part(long long sample) const;
    // Of a tick that stands for all samples that begin at one pixel; 0 for no tick.
    int get_tick_length(int first, int end, int row) const;

    QPainter* m_painter;
    const BREQ_SAMPLES& m_samples;
    BREQ_TIME_AXIS m_axis;
    const BREQ_TIME_LABELS& m_labels;
    BREQ_RULER_STYLE m_style;
    int m_step;
};

// Whether one of the numbers from `first` to before `end` is a multiple.
bool breq_has_multiple(int first, int end, int step);

struct BREQ_LABEL {
    QRect place;
    QString text;
};
// Leaves out what the labels at both ends of a row overlap, as they were moved inwards.
void breq_separate_labels(std::vector<BREQ_LABEL>* labels);

// The place of a label that is centred at x, but stays within a rectangle, in the painter's font.
QRect breq_label_rect(QPainter* painter, const QRect& clip, const QString& text, int x);
