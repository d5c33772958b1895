/*
 * Draws bits, buses and charts pixel column by pixel column. Each entry of m_columns has an x and
 * its first sample, and the next entry's first sample ends it, so the last entry only marks the
 * right end. The draw functions ask the bit rows about a whole column at once, collect lines,
 * edges and boxes, and paint them after the loop. Bus texts come last, through draw_values(),
 * which works on the boxes that draw_bus_wave() has gathered. Each public draw function saves the
 * painter first and restores it at the end.
 */
#include "view/breq_wave_painter.h"

#include "value/breq_radix.h"
#include "view/breq_font.h"

#include <algorithm>
#include <mivq_resources.h>
#include <QFontMetrics>
#include <QLine>
#include <QList>
#include <QPainter>

namespace {

// What is said of the pixel columns in which something changes holds for the columns beside them, too, when
// there are more samples than pixels: many vertical lines are one rectangle.
class EDGES {
public:
    // The top must not lie below the bottom, since both become corners of a QRect.
    EDGES(int top, int bottom)
        : m_top(top)
        , m_bottom(bottom) {}

    // Expects x in rising order. After 10, 11 and 12 there is one rectangle from 10 to 12; a 14
    // then starts another, because column 13 is free.
    void add(int x) {
        if (!m_rects.isEmpty() && m_rects.back().right() >= x - 1)
            m_rects.back().setRight(x);
        else
            m_rects.append(QRect(QPoint(x, m_top), QPoint(x, m_bottom)));
    }
    // Whether lines between the last edge and one at x would be hidden by them.
    bool reaches(int x) const { return !m_rects.isEmpty() && m_rects.back().right() >= x - 1; }

    void draw(QPainter* painter, const QColor& color) const {
        for (const QRect& rect : m_rects)
            painter->fillRect(rect, color);
    }

private:
    int m_top;
    int m_bottom;
    QList<QRect> m_rects;
};

void add_line(QList<QLine>* lines, int x1, int y1, int x2, int y2) {
    lines->append(QLine(x1, y1, x2, y2));
}

} // namespace

// The samples are kept by reference and must outlive the painter object, while the axis is a copy.
// The columns are computed once here, so all cells drawn with this object share them.
BREQ_WAVE_PAINTER::BREQ_WAVE_PAINTER(QPainter* painter, const BREQ_SAMPLES& samples,
                                     const BREQ_TIME_AXIS& axis, bool is_value_cell)
    : m_painter(painter)
    , m_samples(samples)
    , m_axis(axis)
    , m_columns(axis.get_columns())
    , m_is_value_cell(is_value_cell)
    , m_high(*MIVQ_PEN(MIVQ_PEN_HIGH).get_pen())
    , m_low(*MIVQ_PEN(MIVQ_PEN_LOW).get_pen())
    , m_value(MIVQ_COLOR(MIVQ_COLOR_BUS).get_color())
    , m_symbol(MIVQ_COLOR(MIVQ_COLOR_DATA_MNEMONIC).get_color())
    , m_highlighted(*MIVQ_PEN(MIVQ_PEN_VALUE_FOCUSED).get_pen())
    , m_highlighted_symbol(*MIVQ_PEN(MIVQ_PEN_HIGHLIGHTED_TEXT).get_pen())
    , m_zero_line(MIVQ_COLOR(MIVQ_COLOR_TEXT).get_color())
    , m_value_font(breq_get_font(MIVQ_FONT_BUS, painter))
    , m_symbol_font(breq_get_font(MIVQ_FONT_DATA_MNEMONIC, painter)) {}

// Rounds down, so less than one pixel per sample gives 0, which makes a bus draw solid edges
// instead of crossings. With 3.7 pixels the width is 3, with 20 it is 6.
int BREQ_WAVE_PAINTER::get_transition_width() const {
    constexpr double WIDEST = 6;
    return static_cast<int>(std::min(m_axis.get_pixels_per_sample(), WIDEST));
}

void BREQ_WAVE_PAINTER::draw_bit_wave(const BREQ_WIRE& wire, const QRect& content, bool is_highlighted) {
    if (content.width() < 3 || m_columns.empty()) return;
    // Indexed by level: the low line is at the bottom, the high line at the top. The same index
    // picks the list of lines and the pen.
    const int y[] = {content.bottom() - 2, content.top() + 1};
    const int first = m_axis.get_first();
    const int end = m_axis.get_end();
    // One sample more on either side is read, because an edge at the border depends on the
    // neighbour outside of the axis.
    const BREQ_BIT_ROW low = m_samples.read(wire, false, first - 1, end + 1);
    const BREQ_BIT_ROW high = m_samples.read(wire, true, first - 1, end + 1);
    // A sample that is neither high nor low is a gap and has level -1, which must not be used as
    // an index.
    const auto get_level = [&](int sample) { return high.get(sample) ? 1 : low.get(sample) ? 0 : -1; };

    QList<QLine> lines[2];
    EDGES edges(y[1], y[0]);
    int level = get_level(first - 1); // -1 in a gap
    int start = m_columns.front().x + (first == 0 && !m_is_value_cell);
    for (std::size_t i = 0; i + 1 < m_columns.size(); ++i) {
        const int x = std::max(m_columns[i].x, start);
        const int sample = m_columns[i].first;
        const int next = m_columns[i + 1].first;
        const bool is_low = low.has_any(sample, next);
        const bool is_high = high.has_any(sample, next);
        // A column has an edge if it holds both levels or starts with the opposite of the level
        // before it. If only sample 45 of 40 to 49 is high, the column is an edge, yet the level
        // after it is 0 again, taken from sample 49.
        const bool is_edge =
            (is_low && is_high) || (level == 0 && high.get(sample)) || (level == 1 && low.get(sample));
        const int next_level = get_level(next - 1);
        if (!is_edge && next_level == level) continue;
        // Ends the line that has run since start. It is left out if it has no length, or if it
        // would lie between two edges that merge into one rectangle.
        if (level >= 0 && x > start && !(is_edge && edges.reaches(x)))
            add_line(&lines[level], start, y[level], x, y[level]);
        if (is_edge)
            edges.add(x);
        else if (next_level < 0 && (is_low || is_high)) // short between two gaps
            add_line(&lines[is_high], x, y[is_high], x, y[is_high]);
        level = next_level;
        start = x;
    }
    const int right = m_columns.back().x;
    // The sample behind the axis, or a gap at the end of the data. If it has the opposite level,
    // the wave ends with a vertical line on the border.
    const int level_behind = end < m_axis.get_depth() ? get_level(end) : -1;
    if (level >= 0 && level_behind >= 0 && level_behind != level) {
        add_line(&lines[level], start, y[level], right, y[level]);
        // Goes into the low list whatever the level is, so that this edge gets the same colour as
        // the others.
        add_line(&lines[0], right, y[level], right, level_behind ? y[1] - 1 : y[0] + 1);
    } else if (level >= 0) {
        add_line(&lines[level], start, y[level], right + 1, y[level]);
    }

    m_painter->save();
    edges.draw(m_painter, (is_highlighted ? m_highlighted : m_low).color());
    for (int i = 0; i < 2; ++i) {
        m_painter->setPen(is_highlighted ? m_highlighted : i ? m_high : m_low);
        m_painter->drawLines(lines[i]);
        // After the loop, level is that of the last sample on the axis. The digit is written in
        // the pass of its own level, so it has the matching pen, and only if it fits.
        if (!m_is_value_cell || level != i) continue;
        const QRect room(QPoint(m_columns.front().x, y[1]), QPoint(right - 1, y[0]));
        const QString digit = QString::number(level);
        if (m_painter->fontMetrics().boundingRect(digit).width() <= room.width())
            m_painter->drawText(room, Qt::AlignCenter, digit);
    }
    m_painter->restore();
}

// Walks over the columns and keeps one open box for the current value. A change or a cut closes
// the box, and the next one starts in the same column; columns without either only let it grow.
void BREQ_WAVE_PAINTER::draw_bus_wave(BREQ_WIRES wires, const BREQ_VALUE_FORMAT& format, const QRect& content,
                                      bool is_highlighted) {
    if (content.width() < 3 || m_columns.empty()) return;
    const int top = content.top() + 1;
    const int bottom = content.bottom() - 2;
    const int width = get_transition_width();
    const int half = width / 2;
    const int first = m_axis.get_first();
    const int end = m_axis.get_end();
    const BREQ_BIT_ROW& changes = m_samples.get_edges(wires);
    const BREQ_BIT_ROW& valid = m_samples.get_valid();

    QList<QLine> lines;
    EDGES edges(top, bottom);
    std::vector<BOX> boxes;
    BOX box{-1, 0, 0}; // no sample in a gap
    int start = 0;     // of the box's lines
    // Draws the two rails of the open box, from start to x, and puts it on the list with the right
    // end of its text. The sample is then -1, so the box cannot be closed twice.
    const auto close = [&](int x, int text_right) {
        add_line(&lines, start, top, x, top);
        add_line(&lines, start, bottom, x, bottom);
        box.right = text_right;
        boxes.push_back(box);
        box.sample = -1;
    };
    for (std::size_t i = 0; i + 1 < m_columns.size(); ++i) {
        const int x = m_columns[i].x;
        const int sample = m_columns[i].first;
        const int next = m_columns[i + 1].first;
        const bool is_change = changes.has_any(sample, next);
        const bool is_cut = m_samples.get_cuts().has_any(sample, next);
        // The first column is handled in any case, since it has to open the first box.
        if (i > 0 && !is_change && !is_cut) continue;
        // Two edges side by side leave no pixel for the value between them, so its box is dropped
        // without rails or text.
        if (box.sample >= 0 && is_change && width == 0 && edges.reaches(x))
            box.sample = -1; // nothing of it can be seen
        else if (box.sample >= 0 && is_cut)
            close(x + 1, x + 1);
        else if (box.sample >= 0)
            close(x - half, x - half);

        start = x;
        // The start of the next box depends on the room for a crossing. With a width of 6 and x at
        // 100, the lines cross between 97 and 103: the old rails end at 97 and the new ones start
        // at 103.
        if (is_change && width == 0) {
            edges.add(x);
        } else if (is_change && i == 0) {
            // At the left border only the right half of the crossing is drawn, opening from the
            // middle of the cell.
            const int middle = top + (bottom - top + 1) / 2;
            start = x + half;
            add_line(&lines, start, bottom, x, middle);
            add_line(&lines, x, middle, start, top);
        } else if (is_change) {
            start = x - half + width;
            add_line(&lines, x - half, top, start, bottom);
            add_line(&lines, x - half, bottom, start, top);
        } else if (i == 0 && first == 0 && !m_is_value_cell) {
            ++start;
        }
        box.left = start + is_change;
        if (valid.get(next - 1)) {
            // The last sample of the column stands for the box, as it comes after any change in
            // that column, and the columns that follow without a change have the same value.
            box.sample = next - 1;
        } else if (valid.has_any(sample, next)) { // short between two gaps
            add_line(&lines, x, top, x, top);
            add_line(&lines, x, bottom, x, bottom);
        }
    }
    const int right = m_columns.back().x;
    // A change right behind the axis closes the box with the left half of a crossing, the
    // counterpart of the one at the left border.
    if (box.sample >= 0 && changes.get(end)) {
        const int middle = top + (bottom - top) / 2;
        add_line(&lines, right - half, top, right, middle);
        add_line(&lines, right, middle, right - half, bottom);
        close(right - half, right - half);
    } else if (box.sample >= 0) {
        close(right + 1, end == m_axis.get_depth() ? right : right + 1);
    }

    m_painter->save();
    m_painter->setPen(is_highlighted ? m_highlighted : m_value);
    m_painter->drawLines(lines);
    edges.draw(m_painter, m_painter->pen().color());
    draw_values(wires, format, std::move(boxes), top, bottom, is_highlighted);
    m_painter->restore();
}

// Changes the painter's font and pen and does not put them back; the caller's save and restore do
// that.
void BREQ_WAVE_PAINTER::draw_values(BREQ_WIRES wires, const BREQ_VALUE_FORMAT& format, std::vector<BOX> boxes,
                                    int top, int bottom, bool is_highlighted) {
    // Values are made only where their shortest text has room.
    const QFontMetrics metrics(m_value_font);
    // A cheap estimate from the width of a dot. If the shortest text has 4 characters and a dot
    // takes 3 pixels, boxes narrower than 9 are dropped before any value is read.
    const int shortest = (format.shortest - 1) * metrics.horizontalAdvance('.');
    std::erase_if(boxes, [&](const BOX& box) { return box.right - box.left < std::max(shortest, 2); });
    std::vector<int> samples;
    for (const BOX& box : boxes)
        samples.push_back(box.sample);
    // Reads all values in one call. They come in the order of the samples, so values and boxes
    // must keep the same index.
    const std::vector<std::string> values = m_samples.read_values(wires, samples);
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        const BREQ_VALUE_TEXT value = format.format(values[i]);
        const QRect room(QPoint(boxes[i].left, top + 1), QPoint(boxes[i].right, bottom));
        // The font has to be set before the text is measured, because symbols and numbers may have
        // different ones.
        m_painter->setFont(value.is_symbol ? m_symbol_font : m_value_font);
        if (m_painter->fontMetrics().boundingRect(value.text).width() > room.width()) continue;
        if (value.is_symbol)
            m_painter->setPen(is_highlighted ? m_highlighted_symbol : m_symbol);
        else
            m_painter->setPen(is_highlighted ? m_highlighted : m_value);
        m_painter->drawText(room, Qt::AlignCenter, value.text);
    }
}

void BREQ_WAVE_PAINTER::draw_chart(BREQ_WIRES wires, MVR_DATA_GROUP_DISPLAY_TYPE type, const QRect& content,
                                   bool is_highlighted) {
    if (content.width() < 3 || m_columns.empty() || wires.empty()) return;
    const bool is_signed = breq_get_radix(type).sign;
    const bool is_line = breq_get_radix(type).chart == BREQ_LINE_CHART;
    const int first = m_axis.get_first();
    const int end = m_axis.get_end();

    constexpr std::size_t WIDEST = 25;
    std::vector<BREQ_BIT_ROW> rows;
    for (const BREQ_WIRE& wire : wires.first(std::min(wires.size(), WIDEST)))
        // With its sign turned round, a signed number is an unsigned one that is larger by half of the range.
        rows.push_back(m_samples.read(wire, !(is_signed && rows.empty()), first - 1, end + 1));
    // Needs at least one row, hence the test for empty wires above; the limit of 25 rows keeps the
    // shift and the doubled range within an int.
    const int half_range = 1 << (rows.size() - 1);

    const int top = content.top() + 2;
    const int bottom = content.bottom() - 2;
    const int zero = is_signed ? top + (bottom - top) / 2 : bottom;
    const int height = zero - top + 1;
    // One signed wire has a half range of 1, which would make the highest value 0 and the divisor
    // in get_y() with it.
    const int highest = is_signed ? std::max(half_range - 1, 1) : 2 * half_range - 1;
    const auto get_y = [&](unsigned number) {
        const int value = static_cast<int>(number) - (is_signed ? half_range : 0);
        // The negative side reaches one further than the positive: with four wires, -8 of 7 would
        // go beyond the height and is held at it.
        return zero - std::max(static_cast<int>(static_cast<double>(value) / highest * height), -height);
    };
    const BREQ_BIT_ROW& valid = m_samples.get_valid();
    const auto get_sample_y = [&](int sample) {
        BREQ_VALUE_RANGE value;
        breq_get_value_range(rows, valid, sample, sample + 1, &value);
        return get_y(value.lowest);
    };
    const auto is_continued = [&](int sample) {
        return sample > 0 && sample < m_axis.get_depth() && !m_samples.get_cuts().get(sample);
    };

    m_painter->save();
    m_painter->setPen(is_highlighted ? m_highlighted : m_value);
    const int width = static_cast<int>(m_axis.get_pixels_per_sample());
    const int transition = get_transition_width();
    QList<QLine> lines;
    QPoint last;
    // Points lie in the middle of their samples, so the line from the sample before crosses the
    // border halfway: between heights 20 and 40 it enters at 30. The right border is treated
    // alike.
    if (is_line && is_continued(first))
        last = QPoint(m_columns.front().x, (get_sample_y(first) + get_sample_y(first - 1)) / 2);
    for (std::size_t i = 0; i + 1 < m_columns.size(); ++i) {
        const int sample = m_columns[i].first;
        const int next = m_columns[i + 1].first;
        BREQ_VALUE_RANGE range;
        if (!breq_get_value_range(rows, valid, sample, next, &range)) continue;
        const int high = get_y(range.highest);
        const int low = get_y(range.lowest);
        if (is_line) {
            const int x = m_columns[i].x + width / 2;
            // Joins the previous point with the column's first sample. After a cut there is no
            // such line, and the curve starts afresh.
            if (is_continued(sample)) lines.append(QLine(last, QPoint(x, get_sample_y(sample))));
            // Spans all values in the column, so a single deviating sample shows. One value alone
            // still gives a mark three pixels high.
            add_line(&lines, x, high - 1, x, low + 1);
            last = QPoint(x, valid.get(next - 1) ? get_sample_y(next - 1) : low);
        } else {
            // A bar reaches from the zero line to its value, up or down. At 20 pixels per sample
            // it covers offsets 3 to 17 and leaves a space before the next; below one pixel it is
            // still one column wide.
            const int x = m_columns[i].x + transition / 2;
            m_painter->fillRect(
                QRect(QPoint(x, std::min(high, zero)), QPoint(x + width - transition, std::max(low, zero))),
                m_painter->pen().color());
        }
    }
    if (is_line && is_continued(end))
        lines.append(
            QLine(last, QPoint(m_columns.back().x, (get_sample_y(end) + get_sample_y(end - 1)) / 2)));
    m_painter->drawLines(lines);
    if (is_signed) {
        // Drawn last, so that bars and curve do not cover it.
        m_painter->setPen(m_zero_line);
        m_painter->drawLine(content.left(), zero, content.right() - 1, zero);
    }
    m_painter->restore();
}
