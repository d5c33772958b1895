#include "controller/breq_tx_manager.h"
#include "value/breq_number.h"
#include "view/breq_node.h"
#include "view/breq_view.h"

#include <mivq_plain_tip.h>
#include <mivq_resources.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <QFontMetrics>
#include <QHelpEvent>
#include <QToolTip>

namespace {

QString get_type_text(MVR_DATA_SIGNAL_TYPE type) {
    switch (type) {
    case MVR_STYPE_MEMORY:
        return QStringLiteral("Memory");
    case MVR_STYPE_INPUT_PIN:
        return QStringLiteral("Input Pin");
    case MVR_STYPE_OUTPUT_PIN:
        return QStringLiteral("Output Pin");
    case MVR_STYPE_BIDIR_PIN:
        return QStringLiteral("Bidir Pin");
    case MVR_STYPE_REGISTER:
        return QStringLiteral("Registered");
    case MVR_STYPE_COMBINATORIAL:
        return QStringLiteral("Combinatorial");
    case MVR_STYPE_MACHINE:
        return QStringLiteral("State Machine");
    default:
        return {};
    }
}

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

// "... Enabled", "... Partially Enabled" or "... Disabled".
QString get_state_text(const char* what, bool is_on, bool is_mixed) {
    return QString("%1 %2").arg(what, is_mixed ? "Partially Enabled" : is_on ? "Enabled" : "Disabled");
}

} // namespace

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
    if (cell.row >= BREQ_HEADER_ROWS)
        text = get_node_tip(grid, cell, help->pos());
    else if (cell.column == BREQ_COLUMN_WAVE)
        text = get_wave_header_tip(grid, cell, help->pos());
    else if (cell.row > 0)
        text = get_header_tip(cell, help->pos());
    QToolTip::showText(help->globalPos(), mivq_get_plain_tip(text), this);
    return true;
}

QString BREQ_VIEW::get_node_tip(const BREQ_GRID& grid, const BREQ_CELL& cell, const QPoint& point) const {
    const int node = breq_get_row_node(cell.row);
    MVR_TX_SIGNAL_NODES* nodes = m_manager->get_nodes(-1);
    const BREQ_NODE handle(m_manager, nodes, node);
    bool is_mixed = false;
    switch (cell.column) {
    case BREQ_COLUMN_TYPE:
        return get_type_text(nodes->get_signal_type(node)) + (handle.is_group() ? " Bus" : "");
    case BREQ_COLUMN_ALIAS: {
        const QString alias = QString::fromUtf8(nodes->get_node_alias(node));
        return alias.isEmpty() ? QStringLiteral("click to set alias") : alias;
    }
    case BREQ_COLUMN_NAME:
        return QString::fromUtf8(nodes->get_node_name(node));
    case BREQ_COLUMN_INCREMENTAL_ROUTE:
        return m_manager->is_incremental_compile()
                   ? QStringLiteral("Incremental route disabled in incremental compilation mode")
                   : QStringLiteral("Incremental route disabled for Tarrow");
    case BREQ_COLUMN_DATA_ENABLE: {
        const bool is_on = handle.is_data_enabled(&is_mixed);
        return get_state_text("Data Capture", is_on, is_mixed);
    }
    case BREQ_COLUMN_TRIGGER_ENABLE: {
        const bool is_on = handle.is_trigger_enabled(&is_mixed);
        return get_state_text("Trigger", is_on, is_mixed);
    }
    case BREQ_COLUMN_STORAGE_ENABLE: {
        const bool is_on = handle.is_storage_qualifier_type(&is_mixed);
        return get_state_text("Storage Qualifier", is_on, is_mixed);
    }
    case BREQ_COLUMN_TRANSITIONAL: {
        const bool is_on = handle.is_transition_enabled(&is_mixed);
        if (!is_on && !handle.is_storage_qualifier_type())
            return QStringLiteral("Storage Qualifier Not Enabled");
        return get_state_text("Transition Storage Qualifier", is_on, is_mixed);
    }
    case BREQ_COLUMN_VALUE:
        return get_sample_tip(handle, m_time_bars.get_master());
    case BREQ_COLUMN_WAVE:
        return get_sample_tip(handle,
                              std::min(make_axis(grid).get_sample_at(point.x()), get_sample_depth() - 1));
    default:
        return get_level_tip(handle, node, breq_get_column_level(cell.column));
    }
}

QString BREQ_VIEW::get_level_tip(const BREQ_NODE& handle, int node, int level) const {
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

QString BREQ_VIEW::get_sample_tip(const BREQ_NODE& handle, int sample) const {
    const BREQ_SAMPLES& samples = get_samples();
    if (samples.get_depth() == 0) return QStringLiteral("No Samples");
    const std::vector<BREQ_WIRE> wires = handle.get_wires();
    if (!samples.is_valid(sample) || wires.empty()) return QStringLiteral("No Data");
    if (!samples.are_connected(wires)) return QStringLiteral("Unknown");
    const std::string digits = samples.read_values(wires, {&sample, 1}).front();
    return handle.is_group() ? BREQ_NUMBER::from_samples(digits, handle.is_lsb_to_msb()).to_hex_string(true)
                             : QString::fromStdString(digits);
}

bool BREQ_VIEW::is_in_level_box(const BREQ_CELL& cell, const QPoint& point) const {
    const int level = breq_get_column_level(cell.column);
    if (cell.row != 2 || level < 0 || level > 9) return false;
    const bool has_box =
        !(m_manager->is_sequential_mode(-1) && m_manager->is_segmented_acquisition_trigger(level) &&
          !m_manager->is_zero_sample_depth());
    const QFontMetrics metrics(*MIVQ_FONT(MIVQ_FONT_COLUMN_HEADER).get_font());
    const int width = metrics.boundingRect(QString::number(level + 1)).width() - 1;
    return has_box && breq_get_level_box(cell.get_content(), width).contains(point);
}

QString BREQ_VIEW::get_header_tip(const BREQ_CELL& cell, const QPoint& point) const {
    const auto add_count = [this](const char* title, bool (BREQ_TX_MANAGER::*get_count)(QString*) const) {
        QString count;
        return (m_manager->*get_count)(&count) ? QString("%1: %2 nodes used").arg(title, count)
                                               : QString(title);
    };
    switch (cell.column) {
    case BREQ_COLUMN_TYPE:
        return QStringLiteral("Node Type");
    case BREQ_COLUMN_ALIAS:
        return QStringLiteral("Node Alias");
    case BREQ_COLUMN_NAME:
        return QStringLiteral("Node Name");
    case BREQ_COLUMN_INCREMENTAL_ROUTE:
        return QStringLiteral("Incremental Route");
    case BREQ_COLUMN_DATA_ENABLE:
        return add_count("Data Capture Enable", &BREQ_TX_MANAGER::get_data_nodes_used);
    case BREQ_COLUMN_TRIGGER_ENABLE:
        return add_count("Trigger Enable", &BREQ_TX_MANAGER::get_trigger_nodes_used);
    case BREQ_COLUMN_STORAGE_ENABLE:
        return add_count("Storage Qualifier Enable", &BREQ_TX_MANAGER::get_storage_qualifier_nodes_used);
    case BREQ_COLUMN_TRANSITIONAL:
        return QStringLiteral("Transitional Storage Qualifier");
    case BREQ_COLUMN_CONDITIONAL:
        return QStringLiteral("Conditional Storage Qualifier");
    case BREQ_COLUMN_START:
        return QStringLiteral("Start Storage Qualifier");
    case BREQ_COLUMN_STOP:
        return QStringLiteral("Stop Storage Qualifier");
    case BREQ_COLUMN_VALUE:
        return cell.row == 1 ? QStringLiteral("Master Time Bar Segment Number")
                             : QStringLiteral("Master Time Bar Current Value");
    default: {
        const int level = breq_get_column_level(cell.column);
        if (m_manager->is_sequential_mode(-1)) {
            if (m_manager->is_segmented_acquisition_trigger(level))
                return QStringLiteral("Segmented Acquisition Trigger");
        } else if (is_in_level_box(cell, point)) {
            return QStringLiteral("All triggers are enabled because the state-based flow control feature is "
                                  "being used");
        }
        return QString("Trigger Condition %1").arg(level + 1);
    }
    }
}

QString BREQ_VIEW::get_wave_header_tip(const BREQ_GRID& grid, const BREQ_CELL& cell,
                                       const QPoint& point) const {
    const BREQ_TIME_AXIS axis = make_axis(grid);
    if (axis.get_depth() == 0) return QStringLiteral("No Samples");
    const BREQ_TIME_LABELS labels = make_labels(grid);
    const bool has_parts = labels.get_parts() != BREQ_PARTS_NONE;
    if (cell.row == 0) {
        const int bar = find_time_bar(axis, point);
        if (bar < 0) return QStringLiteral("click to insert time bar");
        const BREQ_TIME_LABELS::TEXTS texts = labels.get_bar_texts(bar);
        if (!has_parts) return "Sample " + texts.sample;
        return "Segment " + texts.part +
               (grid.get_row_height(2) > 0 ? ", Sample " + texts.sample : QString());
    }
    const int sample = axis.get_sample_at(point.x());
    const BREQ_TIME_LABELS::TEXTS texts = labels.get_sample_texts(sample);
    return cell.row == 1 ? "Segment " + texts.part : "Sample " + texts.sample;
}
