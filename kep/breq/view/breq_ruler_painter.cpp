/*
 * Draws the header of a waveform table and the vertical lines that run down from it. The axis maps
 * samples to x positions and groups them into pixel columns, the labels supply units, step and
 * time bars, and the samples supply triggers and breaks. The step between labels is worked out
 * once, in the constructor, and shared by the ruler and the number rows. A number row gathers its
 * labels and ticks in a NUMBER_ROW, which paints them when it goes out of scope, after overlapping
 * labels were dropped.
 */
#include "view/breq_ruler_painter.h"

#include <mivq_resources.h>
#include <QFontMetrics>
#include <QLine>
#include <QList>
#include <QPainter>

bool breq_has_multiple(int first, int end, int step) {
    // get_tick_length() comes here with half of its step, which is 0 for a step of 1; the modulo
    // below would then divide by zero.
    if (step <= 0) return false;
    // The rest has the sign of `first`, so the way up to the next multiple is step - rest or
    // -rest. For 7, 11 and step 5 the rest is 2 and the way is 3; the range is 4 long, so 10 lies
    // in it. From -7 the rest is -2, and -5 is 2 away.
    const int rest = first % step;
    return rest == 0 || end - first > (rest > 0 ? step - rest : -rest);
}

void breq_separate_labels(std::vector<BREQ_LABEL>* labels) {
    // Compares neighbours, so the labels have to be in order from left to right.
    const auto is_overlapped = [labels](std::size_t label) {
        return (*labels)[label].place.left() < (*labels)[label - 1].place.right();
    };
    if (labels->size() > 1 && is_overlapped(1)) labels->erase(labels->begin() + 1);
    // The last label is kept at the cost of its left neighbour. When two are left and still
    // overlap, the first one wins and the last one goes.
    if (labels->size() > 1 && is_overlapped(labels->size() - 1))
        labels->erase(labels->end() - (labels->size() > 2 ? 2 : 1));
}

// Measures in the font that the painter has now, so a caller sets the font first. The height is
// that of the clip. A text wider than the clip is moved to one edge, and the intersection at the
// end cuts what sticks out at the other.
QRect breq_label_rect(QPainter* painter, const QRect& clip, const QString& text, int x) {
    QRect rect = painter->fontMetrics().boundingRect(text).adjusted(0, 0, 2, 0);
    rect.moveCenter(QPoint(x, 0));
    rect.setTop(clip.top());
    rect.setBottom(clip.bottom());
    if (rect.right() > clip.right())
        rect.moveRight(clip.right());
    else if (rect.left() < clip.left())
        rect.moveLeft(clip.left());
    return rect & clip;
}

// Labels and ticks in a cell of a number row.
class BREQ_RULER_PAINTER::NUMBER_ROW {
public:
    // The font has to be set here because add_label() measures with it. The save() is undone by
    // the destructor, so other saves and restores must be balanced while the object lives.
    NUMBER_ROW(QPainter* painter, const QRect& content, int row)
        : m_painter(painter)
        , m_cell(content)
        , m_row(content.adjusted(0, 0, -1, -1)) {
        m_painter->save();
        m_painter->setFont(*MIVQ_FONT(row == 1 ? MIVQ_FONT_SEGMENT : MIVQ_FONT_SAMPLE).get_font());
        m_painter->setPen(
            MIVQ_COLOR(row == 1 ? MIVQ_COLOR_SEGMENT_NUMBER : MIVQ_COLOR_SAMPLE_NUMBER).get_color());
    }
    // Painting waits until here because a label may still be dropped for a neighbour that is added
    // later. The ticks come last and lie over the texts.
    ~NUMBER_ROW() {
        breq_separate_labels(&m_labels);
        // The intersection matters for a label that just fits: in a cell from 10 to 59 a box 49
        // wide is moved to end at 57 and so begins at 9, one pixel outside.
        for (const BREQ_LABEL& label : m_labels)
            m_painter->drawText((label.place & m_cell).translated(0, -1), Qt::AlignLeft | Qt::AlignVCenter,
                                label.text);
        m_painter->setPen(MIVQ_COLOR(MIVQ_COLOR_TIME_BAR).get_color());
        m_painter->drawLines(m_ticks);
        m_painter->restore();
    }

    // The right edge of the label; -1 when the row has no room for it.
    int add_label(int x, const QString& text, int left_limit = 0) {
        QRect box = m_painter->fontMetrics().boundingRect(text).adjusted(0, 0, 2, 0);
        if (box.width() > m_row.width()) return -1;
        box.moveTopLeft(QPoint(x - box.width() / 2, m_row.top()));
        if (box.right() > m_cell.right() - 2)
            box.moveRight(m_cell.right() - 2);
        else if (box.left() < m_cell.left() + 1)
            box.moveLeft(m_cell.left() + 1);
        // Tested after the box was moved, so a label that was pushed left against an earlier one
        // is refused too.
        if (box.left() < left_limit) return -1;
        m_labels.push_back({box, text});
        return box.right();
    }
    // Goes up from the bottom of the row. Both end points are drawn, so a length of 5 covers
    // bottom - 4 to bottom.
    void add_tick(int x, int length) {
        if (length > 0) m_ticks.append(QLine(x, m_row.bottom(), x, m_row.bottom() - (length - 1)));
    }

private:
    QPainter* m_painter;
    QRect m_cell;
    QRect m_row;
    std::vector<BREQ_LABEL> m_labels;
    QList<QLine> m_ticks;
};

// Axis and style are copied, but samples and labels are kept as references and must outlive the
// painter object. The step depends on the font the painter has at this moment.
BREQ_RULER_PAINTER::BREQ_RULER_PAINTER(QPainter* painter, const BREQ_SAMPLES& samples,
                                       const BREQ_TIME_AXIS& axis, const BREQ_TIME_LABELS& labels,
                                       const BREQ_RULER_STYLE& style)
    : m_painter(painter)
    , m_samples(samples)
    , m_axis(axis)
    , m_labels(labels)
    , m_style(style)
    , m_step(labels.get_step(axis, painter->fontMetrics())) {}

// Row 1 gives the segment, or without segments the count of breaks up to and including the sample,
// where the capture's end adds one. Row 2 gives the position within the segment, or the distance
// from the trigger: with a trigger at 100, sample 130 is formatted as 30.
QString BREQ_RULER_PAINTER::get_number(int sample, int row) const {
    const int segment_size = m_labels.get_segment_size();
    const bool is_segmented = segment_size > 0;
    if (row == 1)
        return QString::number(is_segmented
                                   ? m_samples.get_segment_position(sample, segment_size).part
                                   : m_samples.count_breaks(sample) + (sample == m_axis.get_depth()));
    return m_labels.get_units().format(is_segmented
                                           ? m_samples.get_segment_position(sample, segment_size).sample
                                           : sample - m_labels.get_trigger(),
                                       false);
}

int BREQ_RULER_PAINTER::get_tick_length(int first, int end, int row) const {
    if (row == 1) {
        const bool is_part =
            m_labels.get_segment_size() > 0
                ? breq_has_multiple(first, end, m_labels.get_segment_size())
                : first == 0 || end > m_axis.get_depth() || m_samples.get_breaks().has_any(first, end);
        return is_part ? 5 : 0;
    }
    // Ticks are counted from the trigger, as the labels are. With a trigger at 3 and a step of 10,
    // sample 13 gets 5 pixels, sample 8 gets 3 as half a step, and sample 9 gets 2.
    const int trigger = m_labels.get_trigger();
    if (breq_has_multiple(first - trigger, end - trigger, m_step)) return 5;
    return breq_has_multiple(first - trigger, end - trigger, m_step / 2) ? 3 : 2;
}

// The first segment or break from that sample on; the capture's end counts as a break.
long long BREQ_RULER_PAINTER::find_part(long long sample) const {
    // Rounds up to a multiple: with segments of 64, sample 130 gives 192. The result may lie
    // behind the axis, which ends the caller's loop.
    if (const int size = m_labels.get_segment_size(); size > 0) return (sample + size - 1) / size * size;
    // Keeps samples behind the axis away from the cast to int and from a search that would start
    // after its end.
    if (sample > m_axis.get_end()) return sample;
    const int found = m_samples.get_breaks().find(static_cast<int>(sample), m_axis.get_end() + 1);
    // A result behind the axis means that no break was found. If the axis reaches the capture's
    // end, that end is returned as the last break, otherwise the result stays outside and stops
    // the caller.
    return found > m_axis.get_end() && m_axis.get_end() == m_axis.get_depth() ? m_axis.get_end() : found;
}

void BREQ_RULER_PAINTER::paint_header_ruler(const QRect& content, int row) {
    const std::vector<BREQ_AXIS_COLUMN> columns = m_axis.get_columns();
    if (content.width() < 3 || columns.empty()) return;
    NUMBER_ROW numbers(m_painter, content, row);
    for (std::size_t i = 0; i < columns.size(); ++i) {
        // A column stands for the samples up to the first one of the next column, so a tick shows
        // what falls on any of them. The last column stands for one sample.
        const int end = i + 1 < columns.size() ? columns[i + 1].first : columns[i].first + 1;
        numbers.add_tick(columns[i].x, get_tick_length(columns[i].first, end, row));
    }
    if (row == 1) {
        // The first sample tells its segment, or how many breaks were before it.
        const bool is_segmented = m_labels.get_segment_size() > 0;
        for (long long sample = m_axis.get_first(); sample <= m_axis.get_end();) {
            const int part = static_cast<int>(sample);
            if (is_segmented && part == m_axis.get_depth()) break; // no segment begins there
            if (numbers.add_label(m_axis.get_x(part), get_number(part, row)) < 0) break;
            // Searches from one step further on, which leaves room for the label and skips parts
            // that lie too close: with segments of 64 and a step of 100, the label after 0 is at
            // 128. At least 1 is added so that the loop advances when the step is 0.
            sample = find_part(sample + std::max(m_step, 1));
        }
        return;
    }
    if (m_step <= 0) return;
    const int trigger = m_labels.get_trigger();
    // Finds the first labelled sample at or after the axis start. With a trigger at 30, a step of
    // 20 and a start at 45 the rest is 15, so labels begin at 50; with a start at 0 the rest is
    // -10, and they begin at 10.
    const int rest = (m_axis.get_first() - trigger) % m_step;
    // The counter is a long long so that adding the step near the largest int can't overflow.
    for (long long sample = m_axis.get_first() + (rest > 0 ? m_step - rest : -rest);
         sample <= m_axis.get_end(); sample += m_step) {
        const int labelled = static_cast<int>(sample);
        if (numbers.add_label(m_axis.get_x(labelled), get_number(labelled, row)) < 0) break;
    }
}

// The left edge of the cell stands for the master's sample and the right edge for the next one.
void BREQ_RULER_PAINTER::paint_value_ruler(const QRect& content, int row) {
    if (content.width() < 3) return;
    const int sample = m_labels.get_bars().get_master();
    NUMBER_ROW numbers(m_painter, content, row);
    const int right = numbers.add_label(content.left(), get_number(sample, row));
    numbers.add_tick(content.left(), row == 2 ? 5 : get_tick_length(sample, sample + 1, row));
    // Segments and breaks are told where they begin.
    const bool is_told = row == 2 || get_number(sample + 1, row) != get_number(sample, row);
    // Without room for the left number the right one is left out as well.
    if (right < 0 || !is_told) return;
    const int x = content.right();
    // The right edge of the first label is the limit for the second, so they can't overlap. The
    // tick is drawn if its number found a place.
    if (numbers.add_label(x, get_number(sample + 1, row), right) >= 0) numbers.add_tick(x, 5);
}

void BREQ_RULER_PAINTER::draw_lines(const std::vector<int>& columns, const QRect& area, const QPen& pen) {
    QList<QLine> lines;
    for (const int x : columns)
        lines.append(QLine(x, area.top() - 1, x, area.bottom() + 3));
    m_painter->save();
    m_painter->setPen(pen);
    m_painter->drawLines(lines);
    m_painter->restore();
}

// Without parts there is one line at the trigger. Otherwise the columns are walked once to gather
// the x positions of part starts and of triggers, with a segment size of 0 standing for breaks.
void BREQ_RULER_PAINTER::paint_trigger_marks(const QRect& area) {
    if (m_samples.get_depth() == 0) return;
    const QPen trigger_pen(MIVQ_COLOR(MIVQ_COLOR_TRIGGER_BAR).get_color(), 1, Qt::DashLine);
    const int trigger = m_samples.get_trigger_position();
    if (m_labels.get_parts() == BREQ_PARTS_NONE) {
        if (trigger >= m_axis.get_first() && trigger <= m_axis.get_end())
            draw_lines({m_axis.get_x(trigger)}, area, trigger_pen);
        return;
    }
    const int segment_size = m_labels.get_parts() == BREQ_PARTS_SEGMENTS ? m_labels.get_segment_size() : 0;
    if (segment_size > 0 && trigger < 0) return;

    constexpr double NARROWEST_SEGMENT = 2;
    // Dense starts would merge into a solid area. Segments of 64 samples at 0.03 pixels per sample
    // are 1.92 pixels wide and get no start lines; at 0.05 they are 3.2 wide and do.
    const bool has_starts = segment_size * m_axis.get_pixels_per_sample() > NARROWEST_SEGMENT;
    const std::vector<BREQ_AXIS_COLUMN> columns = m_axis.get_columns();
    std::vector<int> parts;
    std::vector<int> triggers;
    for (std::size_t i = 0; i < columns.size(); ++i) {
        const int first = columns[i].first;
        const int end = i + 1 < columns.size() ? columns[i + 1].first : first + 1;
        if (segment_size > 0 ? has_starts && breq_has_multiple(first, end, segment_size)
                             : m_samples.get_breaks().has_any(first, end))
            parts.push_back(columns[i].x);
        // A trigger at the begin of its segment is marked by that.
        int marked = m_samples.get_triggers().find(first, end);
        // Another trigger in the same column may still need its line: with segments of 64 and a
        // column from 128 to 135, a trigger at 128 is passed over and one at 131 is found.
        if (segment_size > 0 && marked < end && marked % segment_size == 0)
            marked = m_samples.get_triggers().find(marked + 1, end);
        if (marked < end) triggers.push_back(columns[i].x);
    }
    draw_lines(parts, area, QPen(MIVQ_BRUSH(MIVQ_BRUSH_OUTLINE).get_brush()->color(), 1, Qt::DashLine));
    // Drawn second, so a trigger line covers a part line at the same x.
    draw_lines(triggers, area, trigger_pen);
}

void BREQ_RULER_PAINTER::paint_sample_bounds(const QRect& area) {
    if (area.isEmpty()) return;
    const int top = area.top() - 2;
    // Without a horizontal grid or without samples the bars are short stubs. For an area from 100
    // to 399 they run from 98 to 402, or to 104 as stubs.
    const int bottom =
        (m_style.show_horz_grid && m_axis.get_depth() > 0 ? area.bottom() : area.top() + 1) + 3;
    const QColor color = MIVQ_COLOR(MIVQ_COLOR_END_BAR).get_color();
    if (m_axis.get_first() == 0)
        m_painter->fillRect(QRect(QPoint(area.left() - 1, top), QPoint(area.left(), bottom)), color);
    if (m_axis.get_end() == m_axis.get_depth())
        m_painter->fillRect(QRect(QPoint(area.right() - 1, top), QPoint(area.right(), bottom)), color);
}

void BREQ_RULER_PAINTER::draw_ruler(const QRect& content) {
    QRect ruler = content.adjusted(-2, -2, 0, -1);
    if (content.isEmpty() || ruler.isEmpty()) return;
    m_painter->fillRect(ruler, *MIVQ_BRUSH(MIVQ_BRUSH_SHADED).get_brush());
    m_painter->fillRect(QRect(ruler.topLeft(), ruler.bottomLeft()),
                        MIVQ_BRUSH(MIVQ_BRUSH_OUTLINE).get_brush()->color());
    ruler.setLeft(ruler.left() + 1);
    if (ruler.isEmpty() || m_step == 0) return;

    m_painter->save();
    if (m_style.show_vert_grid) {
        // Grid lines start below the three header rows, so they don't cross the numbers.
        const int top =
            ruler.top() + m_style.row_heights[0] + m_style.row_heights[1] + m_style.row_heights[2];
        QList<QLine> lines;
        for (long long sample = (m_axis.get_first() + m_step - 1LL) / m_step * m_step;
             sample <= m_axis.get_end(); sample += m_step) {
            const int x = m_axis.get_x(static_cast<int>(sample));
            lines.append(QLine(x, top, x, m_style.bottom));
        }
        m_painter->setPen(MIVQ_COLOR(MIVQ_COLOR_GRID).get_color());
        m_painter->drawLines(lines);
    }
    if (m_labels.get_bars().is_empty()) {
        m_painter->setPen(*MIVQ_PEN(MIVQ_PEN_GREYED_TEXT).get_pen());
        m_painter->drawText(ruler, Qt::AlignCenter, QStringLiteral("click to insert time bar"));
    } else {
        // Gives the texts a filled background, so that a label drawn later covers the ones beneath
        // it. The restore() below ends this mode.
        m_painter->setBackgroundMode(Qt::OpaqueMode);
        // The master lies on top of the others.
        for (int bar = 1; bar < m_labels.get_bars().get_count(); ++bar)
            draw_time_bar(ruler, bar);
        draw_time_bar(ruler, 0);
    }
    m_painter->restore();
}

void BREQ_RULER_PAINTER::draw_time_bar(const QRect& ruler, int bar) {
    const int sample = m_labels.get_bars().get_samples()[bar];
    const bool is_last = sample == m_axis.get_end();
    const bool is_master = bar == 0;
    int x = m_axis.get_x(sample);
    // Beside the mark of a segment or of the trigger, so that both are seen.
    const bool is_on_mark = m_labels.get_parts() == BREQ_PARTS_SEGMENTS
                                ? sample % m_labels.get_segment_size() == 0
                                : sample == m_labels.get_trigger();
    // On the last sample the bar moves left, since a move to the right would lead away from the
    // waveforms.
    if (is_on_mark) x += is_last ? -1 : 1;
    const int top = ruler.top() + m_painter->fontMetrics().height();
    // A bar outside the ruler is skipped completely, with its labels and its line over the rows.
    // This also happens when the ruler isn't higher than one line of text.
    if (!ruler.contains(x, top)) return;

    m_painter->save();
    const QColor color = MIVQ_COLOR(MIVQ_COLOR_TIME_BAR).get_color();
    const int left = is_master && !is_last ? x - 1 : x;
    // The master is two pixels wide and the others one, as is_master counts as 1 in the sum.
    m_painter->fillRect(QRect(QPoint(left, top), QPoint(left + is_master, ruler.bottom())), color);

    const BREQ_TIME_LABELS::TEXTS texts = m_labels.get_bar_texts(bar);
    int label_top = 0;
    // The font is set before breq_label_rect() because that measures with the painter's current
    // font. label_top is captured by reference, so a change below moves the next text.
    const auto draw_label = [&](const QString& text, int font, int label_color) {
        m_painter->setFont(*MIVQ_FONT(font).get_font());
        m_painter->setPen(MIVQ_COLOR(label_color).get_color());
        m_painter->drawText(breq_label_rect(m_painter, ruler, text, x).translated(0, label_top),
                            Qt::AlignLeft | Qt::AlignTop, text);
    };
    const bool has_parts = m_style.row_heights[1] > 0;
    if (has_parts)
        draw_label(texts.part, is_master ? MIVQ_FONT_MASTER_BAR_SEGMENT : MIVQ_FONT_SEGMENT,
                   MIVQ_COLOR_SEGMENT_NUMBER);
    // The sample text goes into a second line below the part if there is a sample row, and takes
    // the first line if there are no parts.
    if (!has_parts || m_style.row_heights[2] > 0) {
        const int font = is_master ? MIVQ_FONT_MASTER_BAR_SAMPLE : MIVQ_FONT_SAMPLE;
        if (has_parts) label_top = QFontMetrics(*MIVQ_FONT(font).get_font()).height();
        draw_label(texts.sample, font, MIVQ_COLOR_SAMPLE_NUMBER);
    }
    if (m_style.show_time_bars)
        m_painter->fillRect(
            QRect(QPoint(x, ruler.bottom() + m_style.row_heights[2]), QPoint(x + is_master, m_style.bottom)),
            color);
    m_painter->restore();
}
