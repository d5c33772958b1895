/*
 * Answers tooltip requests with a text for the cell under the mouse. event() finds the cell on a
 * freshly made grid and picks one function for node rows, one for the header over the waveforms
 * and one for the other header rows. For a node, the column decides whether the text comes from
 * its column row, its trigger level or a sample. These functions return their text and leave
 * showing it to event(), and an empty string means that the place has nothing to tell.
 */
#include "controller/breq_tx_manager.h"
#include "value/breq_number.h"
#include "view/breq_node.h"
#include "view/breq_view.h"

#include <mivq_plain_tip.h>
#include <mivq_resources.h>
#include <QFontMetrics>
#include <QHelpEvent>
#include <QToolTip>

namespace {

// A condition without a case here gives a null string, and so an empty tip for the trigger cell.
QString get_condition_text(MVR_DATA_TRIGGER_CONDITION condition) {
    switch (condition) {
    case MVR_CTYPE_HIGH:
        return QStringLiteral("High");
    case MVR_CTYPE_LOW:
        return QStringLiteral("Low");
    case MVR_CTYPE_RISING_EDGE:
        return QStringLiteral("Rising Edge");
    case MVR_CTYPE_FALLING_EDGE:
        return QStringLiteral("Falling Edge");
    case MVR_CTYPE_EITHER_EDGE:
        return QStringLiteral("Either Edge");
    case MVR_CTYPE_DONT_CARE:
        return QStringLiteral("Don't Care");
    default:
        return {};
    }
}

} // namespace

// Other events go to the base class. A tooltip event ends here with true, even where no cell is
// hit; there the tip that is still up is hidden and the event ignored.
bool BREQ_VIEW::event(QEvent* event) {
    if (event->type() != QEvent::ToolTip) return QWidget::event(event);
    const auto* help = static_cast<QHelpEvent*>(event);
    const BREQ_GRID grid = make_grid();
    const BREQ_CELL cell = grid.hit_test(help->pos());
    if (!cell) {
        QToolTip::hideText();
        event->ignore();
        return true;
    }
    QString text;
    // The order matters: node rows are taken first, so the test for the wave column holds for
    // header rows only, and the title is left for row 0 within the node width.
    if (cell.row >= BREQ_HEADER_ROWS)
        text = get_node_tip(grid, cell, help->pos());
    else if (cell.column == BREQ_COLUMN_WAVE)
        text = get_wave_header_tip(grid, cell, help->pos());
    else if (cell.row > 0)
        text = get_header_tip(grid, cell, help->pos());
    else if (help->pos().x() < grid.get_node_width())
        text = get_title(); // it may be cut
    QToolTip::showText(help->globalPos(), mivq_get_plain_tip(text), this);
    return true;
}

// A column row with get_text is answered by that alone, one with is_on by its state. Only columns
// with neither reach the switch, where the column number decides.
QString BREQ_VIEW::get_node_tip(const BREQ_GRID& grid, const BREQ_CELL& cell, const QPoint& point) const {
    const int node = breq_get_row_node(cell.row);
    const BREQ_NODE handle(m_manager, m_manager->get_nodes(-1), node);
    const BREQ_COLUMN_ROW& column = breq_get_column_row(cell.column);
    if (column.get_text) {
        const QString text = column.get_text(handle);
        // An empty text becomes a hint where the column can be set: with the title "Name" the tip
        // reads "click to set name". Without set_text it stays empty.
        return text.isEmpty() && column.set_text ? "click to set " + QString(column.title).toLower() : text;
    }
    if (column.is_on) {
        bool is_mixed = false;
        // The call also fills is_mixed, which is tested before is_on below, so a mixed node reads
        // "Partially Enabled" whatever is_on says.
        const bool is_on = (handle.*column.is_on)(&is_mixed);
        if (cell.column == BREQ_COLUMN_TRANSITIONAL && !is_on && !handle.is_storage_qualifier_type())
            return QStringLiteral("Storage Qualifier Not Enabled");
        return QString("%1 %2").arg(column.enabled_thing, is_mixed ? "Partially Enabled"
                                                          : is_on  ? "Enabled"
                                                                   : "Disabled");
    }
    switch (cell.column) {
    case BREQ_COLUMN_INCREMENTAL_ROUTE:
        return m_manager->is_incremental_compile()
                   ? QStringLiteral("Incremental route disabled in incremental compilation mode")
                   : QStringLiteral("Incremental route disabled for Tarrow");
    case BREQ_COLUMN_VALUE:
        return get_sample_tip(handle, m_time_bars.get_master());
    case BREQ_COLUMN_WAVE:
        // A point behind the last sample counts as the last one: with a depth of 1024, sample 1024
        // becomes 1023.
        return get_sample_tip(handle,
                              std::min(make_axis(grid).get_sample_at(point.x()), get_sample_depth() - 1));
    default:
        return breq_is_level_column(cell.column)
                   ? get_level_tip(handle, node, breq_get_column_level(cell.column))
                   : QString();
    }
}

QString BREQ_VIEW::get_level_tip(const BREQ_NODE& handle, int node, int level) const {
    // A negative level stands for the storage qualifier, the others for trigger levels. The
    // advanced trigger is asked about first, since it explains why the node's own condition is
    // off.
    if (!handle.is_trigger_enabled_at(level)) {
        if (m_manager->is_advanced_trigger(level, -1)) return QStringLiteral("Advanced Trigger");
        return level < 0 ? QStringLiteral("Storage Qualifier Not Enabled")
                         : QStringLiteral("Trigger Not Enabled");
    }
    if (handle.is_group()) return handle.format_trigger_value(level, true).text;
    MVR_DATA_TRIGGER_CONDITION condition = MVR_CTYPE_DISABLE;
    m_manager->get_node(node, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, nullptr, level,
                        &condition);
    return get_condition_text(condition);
}

// The checks go from the whole capture to the single node, and each has its own text. The values
// are read only after all of them have passed, so there is a valid sample and at least one
// connected wire.
QString BREQ_VIEW::get_sample_tip(const BREQ_NODE& handle, int sample) const {
    const BREQ_SAMPLES& samples = get_samples();
    if (samples.get_depth() == 0) return QStringLiteral("No Samples");
    const std::vector<BREQ_WIRE> wires = handle.get_wires();
    if (!samples.is_valid(sample) || wires.empty()) return QStringLiteral("No Data");
    if (!samples.are_connected(wires)) return QStringLiteral("Unknown");
    const std::string digits = samples.read_values(wires, {&sample, 1}).front();
    if (!handle.is_group()) return QString::fromStdString(digits);
    const QString number = BREQ_NUMBER::from_samples(digits, handle.is_lsb_to_msb()).to_hex_string(true);
    const BREQ_VALUE_TEXT shown = handle.get_value_format().format(digits);
    // A group shows its number in hexadecimal. If the node's format finds a symbol for the value,
    // the symbol comes first and the number follows in brackets.
    return shown.is_symbol ? QString("%1 (%2)").arg(shown.text, number) : number;
}

// Only row 2 of a trigger level column can have the box. Its size follows from the width of the
// level's number, which is counted from 1 on screen: level 0 is measured as "1".
bool BREQ_VIEW::is_in_level_box(const BREQ_CELL& cell, const QPoint& point) const {
    const int level = breq_get_column_level(cell.column);
    if (cell.row != 2 || !breq_is_trigger_level_column(cell.column)) return false;
    const bool has_box =
        !(m_manager->is_sequential_mode(-1) && m_manager->is_segmented_acquisition_trigger(level) &&
          !m_manager->is_zero_sample_depth());
    const QFontMetrics metrics(*MIVQ_FONT(MIVQ_FONT_COLUMN_HEADER).get_font());
    const int width = metrics.boundingRect(QString::number(level + 1)).width() - 1;
    return has_box && breq_get_level_box(cell.get_content(), width).contains(point);
}

QString BREQ_VIEW::get_header_tip(const BREQ_GRID& grid, const BREQ_CELL& cell, const QPoint& point) const {
    const BREQ_COLUMN_ROW& column = breq_get_column_row(cell.column);
    const int level = breq_get_column_level(cell.column);
    if (cell.column == BREQ_COLUMN_VALUE && cell.row == 1)
        return QString("Master Time Bar %1 Number").arg(make_labels(grid).get_part_name());
    if (!breq_is_trigger_level_column(cell.column)) {
        QString count;
        // The count is added only when the column has a counter and that counter returns true;
        // otherwise the tip stands alone.
        const bool has_count = column.get_count && (m_manager->*column.get_count)(&count);
        return has_count ? QString("%1: %2 nodes used").arg(column.tip, count) : column.tip;
    }
    // In sequential mode the box is not asked about, and a level that is not the segmented
    // acquisition trigger falls through to its plain number.
    if (m_manager->is_sequential_mode(-1)) {
        if (m_manager->is_segmented_acquisition_trigger(level))
            return QStringLiteral("Segmented Acquisition Trigger");
    } else if (is_in_level_box(cell, point)) {
        return QStringLiteral("All triggers are enabled because the state-based flow control feature is "
                              "being used");
    }
    return QString("Trigger Condition %1").arg(level + 1);
}

QString BREQ_VIEW::get_wave_header_tip(const BREQ_GRID& grid, const BREQ_CELL& cell,
                                       const QPoint& point) const {
    const BREQ_TIME_AXIS axis = make_axis(grid);
    if (axis.get_depth() == 0) return QStringLiteral("No Samples");
    const BREQ_TIME_LABELS labels = make_labels(grid);
    const bool has_parts = labels.get_parts() != BREQ_PARTS_NONE;
    // Row 0 belongs to the time bars. A place without one invites a click, and a bar tells its
    // part as well as its sample only if the labels have parts and row 2 has a height.
    if (cell.row == 0) {
        const int bar = find_time_bar(axis, point);
        if (bar < 0) return QStringLiteral("click to insert time bar");
        const BREQ_TIME_LABELS::TEXTS texts = labels.get_bar_texts(bar);
        if (!has_parts) return "Sample " + texts.sample;
        return labels.get_part_name() + ' ' + texts.part +
               (grid.get_row_height(2) > 0 ? ", Sample " + texts.sample : QString());
    }
    const int sample = axis.get_sample_at(point.x());
    const BREQ_TIME_LABELS::TEXTS texts = labels.get_sample_texts(sample);
    return cell.row == 1 ? labels.get_part_name() + ' ' + texts.part : "Sample " + texts.sample;
}
