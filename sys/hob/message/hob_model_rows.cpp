/*
 * Turns a message into a row of items and leads from an index back to its message. make_row puts
 * the HOB_ITEM that holds the message in column 0 and hangs the sub-messages below it, so lookups
 * and tree walks go through column 0. Where a filter model is set, the counting and index methods
 * work on its rows; get_item needs an index of this model, so a filter index must be mapped back
 * first.
 */
#include "hob_item.h"
#include "hob_locate.h"
#include "hob_model.h"
#include "msg_text_location.h"

#include <zyl_gen.h>

QList<QStandardItem*> HOB_MODEL::make_row(MSG_POST* msg) const {
    if (!msg) MSG_INTERNAL_ERROR("no msg", "HOB");
    const int type = msg->get_real_type();
    auto* first = new HOB_ITEM(msg);
    if (const auto icon = m_type_icons.find(type); icon != m_type_icons.end()) first->setIcon(icon->second);
    // Sub-messages are tested for suppression only, so one whose type is switched off still shows
    // below its parent.
    for (const auto& sub : msg->get_msgs())
        if (!is_suppressed(sub.get())) first->appendRow(make_row(sub.get()));

    // A cell stays empty where the message lacks the value: a timestamp of 0 or a line below 0
    // gives no text. The flag cell gets no text either, only an icon.
    QString texts[MSWQ_COL_COUNT];
    if (msg->has_id()) texts[MSWQ_COL_ID] = QString::number(msg->get_id());
    if (msg->get_timestamp())
        texts[MSWQ_COL_TIME] =
            QString::fromStdString(gen_get_iso_style_date_and_time(msg->get_timestamp() / 1000));
    texts[MSWQ_COL_SOURCE] = QString::fromStdString(msg->get_source());
    if (const MSG_TEXT_LOCATION_SCHEMA* location = msg_get_text_location(*msg)) {
        texts[MSWQ_COL_FILE] = QString::fromUtf8(location->get_source().c_str());
        if (location->get_line() >= 0) texts[MSWQ_COL_LINE] = QString::number(location->get_line());
    }
    if (msg->has_source_id()) texts[MSWQ_COL_PARTITION] = QString::number(msg->get_source_id());
    texts[MSWQ_COL_MESSAGE] = QString::fromUtf8(msg->get_msg_text_c_str());

    QList<QStandardItem*> row{first};
    for (int column = 1; column < MSWQ_COL_COUNT; ++column) {
        auto* item = new QStandardItem(texts[column]);
        item->setFont(m_cell_font);
        if (const auto brush = m_type_brushes.find(type); brush != m_type_brushes.end())
            item->setForeground(brush->second);
        if (column == MSWQ_COL_ID) item->setTextAlignment(Qt::AlignRight | Qt::AlignVCenter);
        if (column == MSWQ_COL_FLAG && msg->is_flagged()) item->setIcon(m_flag_icon);
        row.append(item);
    }
    return row;
}

// Only column 0 holds a HOB_ITEM, so the cast relies on moving there first from whichever cell was
// given.
HOB_ITEM* HOB_MODEL::get_item(const QModelIndex& index) const {
    return static_cast<HOB_ITEM*>(itemFromIndex(index.siblingAtColumn(0)));
}

QModelIndex HOB_MODEL::map_from_source(const QModelIndex& index) const {
    return get_filter_model() ? get_filter_model()->mapFromSource(index) : index;
}

// Takes an index of this model or of the filter model and tells them apart by index.model().
MSG_POST* HOB_MODEL::get_msg(const QModelIndex& index) const {
    const bool filtered = get_filter_model() && index.model() == get_filter_model();
    const HOB_ITEM* item = get_item(filtered ? get_filter_model()->mapToSource(index) : index);
    if (!item) MSG_INTERNAL_ERROR("no item", "HOB");
    return item->get_msg();
}

// The row counts in this model, not in the filter model.
MSG_POST* HOB_MODEL::get_msg(int row) const {
    return get_msg(index(row, 0));
}

int HOB_MODEL::get_row_count(const QModelIndex& parent) const {
    return get_filter_model() ? get_filter_model()->rowCount(parent) : rowCount(parent);
}

QModelIndex HOB_MODEL::get_index_on_row_col(int row, int column, const QModelIndex& parent) const {
    return get_filter_model() ? get_filter_model()->index(row, column, parent) : index(row, column, parent);
}

QModelIndex HOB_MODEL::get_index_from_source(int row) const {
    return map_from_source(index(row, 0));
}

// Counts the rows at every depth below parent. With two rows of which the first has three
// childless sub-rows, total starts at 2, row 1 adds 0 and row 0 adds 3, giving 5.
int HOB_MODEL::get_total_item(const QModelIndex& parent) const {
    if (!get_filter_model()) return MIVQ_TREE_FILTER_MODEL::get_total_item(parent);
    int total = get_row_count(parent);
    for (int row = get_row_count(parent) - 1; row >= 0; --row)
        total += get_total_item(get_index_on_row_col(row, 0, parent));
    return total;
}

// Follows the last row down until one has no children; a parent without rows gives an invalid
// index.
QModelIndex HOB_MODEL::get_last_index(const QModelIndex& parent) const {
    if (!get_filter_model()) return MIVQ_TREE_FILTER_MODEL::get_last_index(parent);
    QModelIndex last = parent;
    while (const int rows = get_row_count(last))
        last = get_index_on_row_col(rows - 1, 0, last);
    return last == parent ? QModelIndex() : last;
}

QString HOB_MODEL::get_prefixed_msg_text(const HOB_ITEM* item) const {
    MSG_CHECK(item != nullptr, "HOB");
    const MSG_POST* message = item->get_msg();
    MSG_CHECK(message != nullptr, "HOB");
    // One tab per level keeps the nesting of sub-messages visible in plain text.
    return QString(get_level(item), u'\t') + QString::fromStdString(message->get_msg_text_with_prefix()) +
           u'\n';
}

QString HOB_MODEL::get_prefixed_msg_text(const QModelIndex& index) const {
    return get_prefixed_msg_text(get_item(index));
}

QString HOB_MODEL::get_prefixed_msg_text_from_filter_index(const QModelIndex& index) const {
    return get_prefixed_msg_text(get_filter_model() ? get_filter_model()->mapToSource(index) : index);
}

// The index may come from either model, since get_msg maps it; a message without a text location
// is ignored.
void HOB_MODEL::show_location(const QModelIndex& row) {
    const MSG_TEXT_LOCATION_SCHEMA* location = msg_get_text_location(*get_msg(row));
    if (location) hob_show_in_design_file(*location);
}
