/*
 * Prints the list and its waveforms on square pages of 800 by 800 units, whose mapping to paper is
 * left to the caller. The constructor works out how many rows and samples a page takes and thereby
 * the pages across and down. draw_page() then picks the nodes, samples and column widths of one
 * page with get_page() and draws the header and the nodes through draw_row(), whose last cell goes
 * to draw_ruler_cell() or draw_wave(). Both place samples by make_axis(), so that ruler and waves
 * line up.
 */
#include "view/breq_printout.h"

#include "controller/breq_tx_manager.h"
#include "view/breq_font.h"
#include "view/breq_node.h"
#include "view/breq_ruler_painter.h"
#include "view/breq_view_painter.h"
#include "view/breq_wave_painter.h"

#include <mivq_resources.h>
#include <qdrawutil.h>
#include <QFontMetrics>
#include <QPainter>

namespace {

constexpr int PAGE_SIZE = 800;
constexpr int NUMBER_WIDTH = 50;
constexpr int TYPE_WIDTH = 50;
constexpr int LETTER_WIDTH = 9;

// Rounds up: 801 samples at 400 a page take 3 pages. The sum is made in long long, so that a count
// near the limit of int doesn't overflow.
int divide_up(long long count, int size) {
    return static_cast<int>((count + size - 1) / size);
}

// A group gets its letter twice, such as RR for registers, and a type outside the table gives an
// empty text.
QString get_type_letters(const BREQ_NODE& node) {
    constexpr std::pair<MVR_DATA_SIGNAL_TYPE, char> LETTERS[] = {
        {MVR_STYPE_INPUT_PIN, 'I'}, {MVR_STYPE_OUTPUT_PIN, 'O'}, {MVR_STYPE_BIDIR_PIN, 'B'},
        {MVR_STYPE_MEMORY, 'M'},    {MVR_STYPE_REGISTER, 'R'},   {MVR_STYPE_COMBINATORIAL, 'C'},
        {MVR_STYPE_MACHINE, 'S'}};
    for (const auto& [type, letter] : LETTERS)
        if (type == node.get_signal_type()) return QString(node.is_group() ? 2 : 1, letter);
    return {};
}

QRect get_content(const QRect& frame) {
    return frame.adjusted(2, 2, -2, -2);
}

enum FRAME { FRAME_HEADER, FRAME_RAISED, FRAME_PLAIN };

void draw_frame(QPainter* painter, const QRect& frame, FRAME kind) {
    painter->save();
    if (kind != FRAME_PLAIN)
        qDrawShadeRect(painter, frame.adjusted(1, 1, -2, -2), QPalette(), kind == FRAME_HEADER, 1, 0,
                       MIVQ_BRUSH(MIVQ_BRUSH_SHADED).get_brush());
    painter->setPen(Qt::black);
    painter->setBrush(Qt::NoBrush);
    // A frame reaches two units into the next one, and the right line has to fall on that one's
    // left line: a width of 50 gives a frame of 52 and lines at 0 and 50.
    painter->drawRect(frame.left(), frame.top(), frame.width() - 2, frame.height() - 2);
    painter->restore();
}

void draw_text_cell(QPainter* painter, const QRect& frame, FRAME kind, const QString& text) {
    draw_frame(painter, frame, kind);
    painter->drawText(get_content(frame), Qt::AlignCenter, text);
}

} // namespace

BREQ_PRINTOUT::BREQ_PRINTOUT(const BREQ_VIEW* view)
    : m_view(view)
    , m_manager(view->get_tx_manager())
    , m_depth(view->get_sample_depth())
    , m_rows_per_page(std::max(m_manager->get_row_pp(), 1))
    , m_samples_per_page(std::max(m_manager->get_column_pp(), 1)) {
    if (m_manager->is_empty()) return;
    const BREQ_LIST_VIEW_MODE mode(m_manager);
    const int rows = static_cast<int>(get_shown_nodes(view->make_grid()).size());
    if (m_manager->get_page_fit_type() == 1) {
        // The added 1 keeps the printout within the pages asked for: 100 rows on 3 pages give 34 a
        // page, where 33 would need a fourth.
        m_rows_per_page = rows / std::max(m_manager->get_pages_tall(), 1) + 1;
        m_samples_per_page = m_depth / std::max(m_manager->get_pages_wide(), 1) + 1;
    }
    m_rows_per_page = std::min(m_rows_per_page, PAGE_SIZE - 1); // a row is at least one unit high
    m_pages_across = divide_up(m_depth, m_samples_per_page);
    m_pages_down = divide_up(rows, m_rows_per_page);
}

// Goes by height and not by top, so nodes scrolled out of sight are printed as well.
std::vector<int> BREQ_PRINTOUT::get_shown_nodes(const BREQ_GRID& grid) const {
    std::vector<int> nodes;
    for (int node = 0; node < grid.get_node_count(); ++node)
        if (grid.get_row_height(breq_get_node_row(node)) > 0) nodes.push_back(node);
    return nodes;
}

BREQ_PRINTOUT::PAGE BREQ_PRINTOUT::get_page(const BREQ_GRID& grid, long long page) const {
    PAGE result{};
    // Pages run across first: with 3 across, page 7 is the second across (7 % 3 = 1) in the third
    // row of pages (7 / 3 = 2).
    result.first_sample = static_cast<int>(page % m_pages_across) * m_samples_per_page;
    result.end_sample = std::min(result.first_sample + m_samples_per_page, m_depth);
    const std::vector<int> shown = get_shown_nodes(grid);
    // The grid is made anew for each page; the limits give a page without nodes if the list has
    // become shorter since the pages were counted.
    const std::size_t first = std::min<std::size_t>(page / m_pages_across * m_rows_per_page, shown.size());
    const std::size_t end = std::min(first + m_rows_per_page, shown.size());
    result.nodes.assign(shown.begin() + first, shown.begin() + end);
    result.first_number = static_cast<int>(first);

    // The header takes one more row: 40 rows give 800 / 41 = 19, while 10 would give 72 and are
    // held to 30. The number of nodes on this page plays no part, so a last page with few nodes
    // keeps the height of the others.
    result.row_height =
        std::min(30, PAGE_SIZE / (std::min(m_rows_per_page, std::max(grid.get_node_count(), 1)) + 1));
    // Only the pages with the first samples have the list.
    for (int column = 0; column < BREQ_COLUMN_COUNT && result.first_sample == 0; ++column) {
        // A column that stays at a width of 0 is skipped by draw_row(), which leaves its room to
        // the waveforms.
        const auto is_printed = breq_get_column_row(column).is_printed;
        if (is_printed && is_printed(*m_manager))
            result.widths[column] = get_width(grid, column, result.nodes);
    }
    return result;
}

// Room for the longest text up to the last of the nodes.
int BREQ_PRINTOUT::get_width(const BREQ_GRID& grid, int column, const std::vector<int>& nodes) const {
    if (column == BREQ_COLUMN_TYPE) return TYPE_WIDTH;
    const bool is_name = column == BREQ_COLUMN_NAME;
    const BREQ_COLUMN_ROW& row = breq_get_column_row(column);
    qsizetype letters = QString(row.title).size();
    // This measures the nodes of earlier pages and hidden ones too, so for the same list a column
    // never gets narrower from one page to the next one down. Without nodes only the title counts.
    for (int node = 0; node <= (nodes.empty() ? -1 : nodes.back()); ++node) {
        const int indent = !is_name ? 0 : grid.is_group(node) ? 2 : grid.is_member(node) ? 5 : 0;
        const BREQ_NODE handle(m_manager, m_manager->get_nodes(-1), node);
        letters = std::max(letters, row.get_text(handle).size() + indent);
    }
    constexpr int LONGEST = PAGE_SIZE / LETTER_WIDTH;
    const int width = static_cast<int>(std::min<qsizetype>(letters, LONGEST)) * LETTER_WIDTH;
    const int widest = std::max(m_manager->get_name_width(), 1) * PAGE_SIZE / 100;
    return is_name ? std::min(width, widest) : width;
}

void BREQ_PRINTOUT::draw_page(QPainter* painter, long long page) const {
    const BREQ_LIST_VIEW_MODE mode(m_manager);
    const PAGE content = get_page(m_view->make_grid(), page);
    painter->setRenderHint(QPainter::Antialiasing); // a preview has fewer pixels than lines are thin
    painter->setFont(breq_get_font(MIVQ_FONT_APPLICATION, painter));
    painter->fillRect(0, 0, PAGE_SIZE, PAGE_SIZE, MIVQ_COLOR(MIVQ_COLOR_BACKGROUND).get_color());
    BREQ_VIEW_PAINTER cells(m_view, painter, true);
    int y = 0;
    draw_row(painter, content, &cells, -1, 0, y);
    int number = content.first_number;
    // The header took y = 0, so y moves on before each node. Numbers count shown nodes through all
    // pages down, and so differ from the node's index when some before it are hidden.
    for (const int node : content.nodes)
        draw_row(painter, content, &cells, node, number++, y += content.row_height);
}

long long BREQ_PRINTOUT::get_preview_limit() const {
    constexpr long long MEMORY = 300'000'000;
    constexpr long long PAGE = 30'000;
    constexpr long long VALUE = 700; // a box with its text
    constexpr int MOST_VALUES = 200; // narrower ones have no text
    // A page of 40 rows and 100 samples is taken for 30,000 + 700 * 4,000 = 2,830,000, which
    // allows 106 pages.
    return std::max(MEMORY / (PAGE + VALUE * m_rows_per_page * std::min(m_samples_per_page, MOST_VALUES)),
                    1LL);
}

void BREQ_PRINTOUT::draw_preview_end(QPainter* painter) const {
    painter->setFont(breq_get_font(MIVQ_FONT_APPLICATION, painter));
    painter->drawText(
        QRect(0, 0, PAGE_SIZE, PAGE_SIZE), Qt::AlignCenter | Qt::TextWordWrap,
        QString("The preview ends here. The whole printout has %1 pages.").arg(get_page_count()));
}

// A node of -1 is the header.
void BREQ_PRINTOUT::draw_row(QPainter* painter, const PAGE& page, BREQ_VIEW_PAINTER* cells, int node,
                             int number, int y) const {
    const bool is_header = node < 0;
    const FRAME kind = is_header ? FRAME_HEADER : FRAME_RAISED;
    int x = 0;
    // Moves x on with each call, so cells have to be asked for from left to right.
    const auto get_frame = [&](int width) {
        const QRect frame(QPoint(x, y), QPoint(x + width + 1, y + page.row_height + 1));
        x += width;
        return frame;
    };
    draw_text_cell(painter, get_frame(NUMBER_WIDTH), kind, is_header ? "Row" : QString::number(number));
    for (int column = 0; column < BREQ_COLUMN_COUNT; ++column) {
        if (page.widths[column] == 0) continue;
        const BREQ_COLUMN_ROW& row = breq_get_column_row(column);
        const QRect frame = get_frame(page.widths[column]);
        if (is_header) {
            draw_text_cell(painter, frame, kind, row.title);
        } else if (column == BREQ_COLUMN_NAME) {
            draw_frame(painter, frame, FRAME_PLAIN);
            cells->paint_name_cell(node, false, get_content(frame));
        } else {
            const BREQ_NODE handle(m_manager, m_manager->get_nodes(-1), node);
            draw_text_cell(painter, frame, kind,
                           column == BREQ_COLUMN_TYPE ? get_type_letters(handle) : row.get_text(handle));
        }
    }
    const QRect frame = get_frame(PAGE_SIZE - x);
    if (is_header) {
        draw_ruler_cell(painter, page, frame);
    } else {
        draw_frame(painter, frame, FRAME_PLAIN);
        draw_wave(painter, page, node, get_content(frame));
    }
}

// Whole units for each sample, where there is at least one.
BREQ_TIME_AXIS BREQ_PRINTOUT::make_axis(const PAGE& page, const QRect& content) const {
    const int count = page.end_sample - page.first_sample;
    // On a page without list columns the content is 748 units wide: 100 samples get 7 units each
    // instead of 7.47, so all are equally wide and the right end stays empty, while 1000 samples
    // keep 0.747.
    const double scale = (content.width() - 1.0) / std::max(count, 1);
    return BREQ_TIME_AXIS(m_depth, page.first_sample, count, content.left(),
                          scale >= 1 ? static_cast<int>(scale) : scale);
}

void BREQ_PRINTOUT::draw_wave(QPainter* painter, const PAGE& page, int node, const QRect& content) const {
    const BREQ_SAMPLES& samples = m_view->get_samples();
    const BREQ_NODE handle(m_manager, m_manager->get_nodes(-1), node);
    const std::vector<BREQ_WIRE> wires = handle.get_wires();
    painter->save();
    if (!samples.are_connected(wires)) {
        painter->fillRect(content.adjusted(1, 1, -1, -4), QBrush(Qt::black, Qt::DiagCrossPattern));
        painter->restore();
        return;
    }
    const BREQ_TIME_AXIS axis = make_axis(page, content);
    BREQ_WAVE_PAINTER waves(painter, samples, axis);
    if (handle.is_group())
        waves.draw_bus_wave(wires, handle.get_value_format(), content, false);
    else
        waves.draw_bit_wave(wires.front(), content, false);

    // Where the capture begins and ends, and its trigger.
    const int top = content.top() - 1;
    const int bottom = content.bottom() + 1;
    const auto draw_end = [&](int x) {
        painter->fillRect(QRect(QPoint(x, top), QPoint(x + 1, bottom)), Qt::black);
    };
    if (page.first_sample == 0) draw_end(content.left() - 1);
    if (page.end_sample == m_depth) draw_end(axis.get_x(page.end_sample));
    const int trigger = samples.get_trigger_position();
    // A trigger on the border of two pages is drawn on both, at the end of one and the start of
    // the next. A negative position fails the first test, so no line is drawn.
    if (trigger >= page.first_sample && trigger <= page.end_sample) {
        painter->setPen(Qt::DotLine);
        painter->drawLine(axis.get_x(trigger), content.top(), axis.get_x(trigger), bottom);
    }
    painter->restore();
}

// Segments above samples, where there are any.
void BREQ_PRINTOUT::draw_ruler_cell(QPainter* painter, const PAGE& page, const QRect& frame) const {
    if (m_manager->get_data_segment_size() <= 0) {
        draw_frame(painter, frame, FRAME_HEADER);
        draw_ruler(painter, page, get_content(frame), false);
        return;
    }
    const int middle = frame.center().y();
    const QRect upper(frame.topLeft(), QPoint(frame.right(), middle));
    const QRect lower(QPoint(frame.left(), middle), frame.bottomRight());
    for (const QRect& half : {upper, lower}) {
        draw_frame(painter, half, FRAME_HEADER);
        draw_ruler(painter, page, get_content(half), half == upper);
    }
}

void BREQ_PRINTOUT::draw_ruler(QPainter* painter, const PAGE& page, const QRect& content,
                               bool has_segments) const {
    const BREQ_TIME_AXIS axis = make_axis(page, content);
    BREQ_TIME_UNITS units = m_view->get_time_units();
    if (m_manager->get_data_segment_size() > 0) units.are_shown = false; // cycles are missing between them
    const QFontMetrics metrics = painter->fontMetrics();
    const int step = std::max(
        axis.get_label_step(metrics.boundingRect(units.format(page.end_sample, false) + 'M').width()), 1);
    const int trigger = std::max(m_view->get_samples().get_trigger_position(), 0);
    // Segments are told where they begin, at whole distances from the trigger.
    const int origin = has_segments ? trigger : 0;
    const int tick_step = has_segments ? m_manager->get_data_segment_size() : 1;
    // Rounds up to whole segments: a step of 100 with segments of 64 gives 128.
    const int label_step = (step + tick_step - 1) / tick_step * tick_step;

    const std::vector<BREQ_AXIS_COLUMN> columns = axis.get_columns();
    for (std::size_t i = 0; i < columns.size(); ++i) {
        const int first = columns[i].first - origin;
        // A column can stand for several samples, so it gets a tick when any of them, up to the
        // first of the next column, is a multiple.
        const int end = i + 1 < columns.size() ? columns[i + 1].first - origin : first + 1;
        if (!breq_has_multiple(first, end, tick_step)) continue;
        const int length = breq_has_multiple(first, end, label_step)       ? 5
                           : breq_has_multiple(first, end, label_step / 2) ? 3
                                                                           : 2;
        painter->drawLine(columns[i].x, content.bottom(), columns[i].x, content.bottom() - length);
    }
    std::vector<BREQ_LABEL> labels;
    // The remainder keeps the sign of the left side, hence the two cases below. From sample 130
    // with origin 0 and a step of 50, rest is 30 and the first label is at 150; from 30 with
    // origin 100 and a step of 64, rest is -6 and it is at 36, one step before the origin.
    const int rest = (page.first_sample - origin) % label_step;
    for (long long sample = page.first_sample + (rest > 0 ? label_step - rest : -rest);
         sample <= page.end_sample; sample += label_step) {
        const QString text = units.format(static_cast<int>(sample) - trigger, false);
        QRect label = metrics.boundingRect(text);
        label.moveTopLeft(
            QPoint(axis.get_x(static_cast<int>(sample)) - label.width() / 2, content.top() - 1));
        // Labels at the edges are pushed inside. The inner maximum keeps the bounds in order for
        // std::clamp when a label is wider than the content.
        label.moveLeft(std::clamp(label.left(), content.left(),
                                  std::max(content.right() - label.width(), content.left())));
        labels.push_back({label.adjusted(0, 0, 1, 0), text});
    }
    // Comes after all labels are placed, since pushing them inside can bring neighbours together.
    breq_separate_labels(&labels);
    for (const BREQ_LABEL& label : labels)
        painter->drawText(label.place, Qt::AlignCenter | Qt::TextDontClip, label.text);
}
