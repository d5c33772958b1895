/*
 * Turns the capture into aligned text in two passes. The constructor picks the columns and
 * measures labels and bus values, because the heading is written before the rows and needs the
 * final widths. Writing then prints the legend, the heading and the rows, a portion of samples at
 * a time, adding one column after another to each portion. Both passes take the texts of bus
 * values from a cache in the column, so values formatted while measuring can serve again.
 */
#include "view/breq_data_table.h"

#include "controller/breq_tx_manager.h"
#include "view/breq_view.h"

#include <mvr_tx_signal_nodes.h>
#include <numeric>
#include <ostream>

namespace {

// Bounds the rows and values that are held at once, however deep the capture is.
constexpr int PORTION = 1024; // samples whose rows are made at once

// Text longer than the width is kept whole, not cut.
std::string fill(const QString& text, int width) {
    return text.leftJustified(width).toStdString();
}

} // namespace

BREQ_DATA_TABLE::BREQ_DATA_TABLE(const BREQ_VIEW* view)
    : m_view(view)
    , m_samples(view->get_samples())
    , m_units(view->get_time_units())
    , m_depth(view->get_sample_depth())
    , m_segment_size(view->get_tx_manager()->get_data_segment_size()) {
    // Every label is measured, as the longest need not be the last one. The extra 1 leaves a space
    // before the first column.
    for (int sample = 0; sample < m_depth; ++sample)
        m_label_width = std::max(m_label_width, static_cast<int>(get_label(sample).size()) + 1);
    MVR_TX_SIGNAL_NODES* nodes = view->get_tx_manager()->get_nodes(-1);
    // Members follow their group in the list, so this remembers whether the last node that is no
    // member was an expanded group. Members of a collapsed group get no column; the group's own
    // column has their values.
    bool is_expanded = false;
    for (int node = 0; node < nodes->get_node_count(); ++node) {
        const MVR_DATA_NODE_DISPLAY_TYPE type = nodes->get_node_display_type(node);
        const bool is_member =
            type == MVR_DTYPE_GROUP_MEMBER_NODE || type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE;
        if (!is_member || is_expanded) add_column(node);
        if (!is_member) is_expanded = type == MVR_DTYPE_EXPAND_GROUP_NODE;
    }
}

void BREQ_DATA_TABLE::add_column(int node) {
    MVR_TX_SIGNAL_NODES* nodes = m_view->get_tx_manager()->get_nodes(-1);
    const BREQ_NODE handle(m_view->get_tx_manager(), nodes, node);
    COLUMN column;
    column.title = QString::fromUtf8(nodes->get_node_name(node));
    column.wires = handle.get_wires();
    column.is_connected = m_samples.are_connected(column.wires);
    // The size before the column is added is its key, so the heading fits: key 12 needs two
    // characters.
    column.width = static_cast<int>(std::to_string(m_columns.size()).size());
    if (handle.is_group()) {
        column.format = handle.get_value_format();
        // Needs the wires and the format, which are set by now.
        if (column.is_connected) measure(&column, handle.get_longest_text());
    } else if (!column.is_connected) {
        column.title += " [failed connection]";
    }
    m_columns.push_back(std::move(column));
}

std::vector<std::string> BREQ_DATA_TABLE::read_values(const COLUMN& column, int first) const {
    // The last portion may be shorter: with a depth of 2500 the one from 2048 has 452 samples.
    std::vector<int> samples(std::min(PORTION, m_depth - first));
    std::iota(samples.begin(), samples.end(), first);
    return m_samples.read_values(column.wires, samples);
}

BREQ_DATA_TABLE::CELL BREQ_DATA_TABLE::get_cell(COLUMN* column, const std::string& value) {
    const auto make = [&] {
        const QString text = column->format.format(value).text;
        return CELL{text.toStdString(), static_cast<int>(text.size())};
    };
    constexpr std::size_t MANY = 1 << 12; // who has more values seldom has one again
    // The cache stops growing at 4097 values; from then on even the kept ones are formatted anew,
    // without a lookup.
    if (column->cells.size() > MANY) return make();
    const auto kept = column->cells.find(value);
    return kept != column->cells.end() ? kept->second : column->cells.emplace(value, make()).first->second;
}

// The widest text decides the column's width.
void BREQ_DATA_TABLE::measure(COLUMN* column, int longest) const {
    // Reading ends after the portion in which the width reaches the longest text, which spares the
    // rest of a deep capture.
    for (int first = 0; first < m_depth && column->width < longest; first += PORTION)
        for (const std::string& value : read_values(*column, first))
            column->width = std::max(column->width, get_cell(column, value).width);
}

std::string BREQ_DATA_TABLE::get_label(int sample) const {
    // With segments of 128 samples, sample 300 is labelled 2/44.
    if (m_segment_size > 0)
        return std::to_string(sample / m_segment_size) + '/' + std::to_string(sample % m_segment_size);
    // A negative trigger position counts as 0, so the labels then start from the first sample.
    const int trigger = std::max(m_samples.get_trigger_position(), 0);
    return m_units.format_exactly(sample - trigger).toStdString();
}

void BREQ_DATA_TABLE::add_cells(COLUMN* column, int first, std::vector<std::string>* rows) const {
    const std::vector<std::string> values =
        column->is_connected ? read_values(*column, first) : std::vector<std::string>();
    const CELL unknown = {"x", 1};
    for (std::size_t i = 0; i < rows->size(); ++i) {
        // The column's width must not be less than the cell's: the number of spaces is unsigned,
        // and a negative one would become huge.
        const auto add = [&](const CELL& cell) {
            (*rows)[i].append(cell.text).append(column->width + 1 - cell.width, ' ');
        };
        // The connection is tested first because an unconnected column has no values to index. A
        // column without a format is a single signal, whose value counts as one character, so the
        // full width in spaces completes it.
        if (!column->is_connected || !m_samples.is_valid(first + static_cast<int>(i)))
            add(unknown);
        else if (!column->format.format)
            (*rows)[i].append(values[i]).append(column->width, ' ');
        else
            add(get_cell(column, values[i]));
    }
}

void BREQ_DATA_TABLE::write(std::ostream& stream) {
    constexpr int KEY_WIDTH = 8;
    stream << "Signal Legend:\n\nKey        Signal Name\n\n";
    for (std::size_t key = 0; key < m_columns.size(); ++key)
        stream << fill(QString::number(key), KEY_WIDTH) << " = " << m_columns[key].title.toStdString()
               << '\n';
    stream << "\nData Table:\n\n" << fill("Signals->", m_label_width);
    for (std::size_t key = 0; key < m_columns.size(); ++key)
        stream << fill(QString::number(key), m_columns[key].width + 1);
    stream << "\n\n" << (m_segment_size > 0 ? "segment/\n" : "") << "sample\n\n";

    // The stream is tested once for each portion, so a failure ends the work before the next one
    // is read.
    for (int first = 0; first < m_depth && stream; first += PORTION) {
        std::vector<std::string> rows(std::min(PORTION, m_depth - first));
        for (std::size_t i = 0; i < rows.size(); ++i) {
            rows[i] = get_label(first + static_cast<int>(i));
            // Pads the label to the common width, so that the first column starts at the same
            // place in each row.
            rows[i].resize(m_label_width, ' ');
        }
        for (COLUMN& column : m_columns)
            add_cells(&column, first, &rows);
        for (const std::string& row : rows)
            stream << row << '\n';
    }
}
