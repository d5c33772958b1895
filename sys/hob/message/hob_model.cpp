/*
 * Keeps the posted messages in m_msgs and shows those that pass the display rules as rows of a
 * tree. A new message goes through append_msg, which stores it, tests it, counts it and adds its
 * row. When a type is shown or hidden, the rows are thrown away and built again from m_msgs, so
 * that list, not the rows, holds what was posted. The counts are then taken anew from the rows
 * that the filter model lets through. Filter and search requests for the view are passed on as
 * signals.
 */
#include "hob_model.h"

#include "hob_item.h"

#include <algorithm>
#include <mivq_icons.h>
#include <mivq_resources.h>
#include <mivq_wait_cursor.h>
#include <QTimer>
#include <zyl_cfg_ini.h>

namespace {

// Indexed by MSWQ_COL_ENUM, so the order must follow that enum.
constexpr const char* HEADERS[MSWQ_COL_COUNT] = {
    "Type", "  ID  ", "Flag", "Time", "Source", "File", "Line", "Partition", "Message",
};

int get_color_id(int type) {
    switch (type) {
    case MSG_POST_TYPE_ERROR:
        return MIVQ_COLOR_MSG_ERROR;
    case MSG_POST_TYPE_INFO:
        return MIVQ_COLOR_MSG_INFO;
    case MSG_POST_TYPE_WARNING:
        return MIVQ_COLOR_MSG_WARNING;
    case MSG_POST_TYPE_NOTE:
        return MIVQ_COLOR_MSG_TYPE_4;
    case MSG_POST_TYPE_ALERT:
        return MIVQ_COLOR_MSG_TYPE_5;
    default:
        return MIVQ_COLOR_TEXT;
    }
}

} // namespace

// The setting is worded the other way round: with msw_dont_hide_suppressed on, m_hide_suppressed
// is false.
HOB_MODEL::HOB_MODEL(QObject* parent)
    : MIVQ_TREE_FILTER_MODEL(parent)
    , m_hide_suppressed(!cfg_is_on("msw_dont_hide_suppressed"))
    , m_flag_icon(mivq_get_icon(MIVQ_ICON_FLAG))
    , m_cell_font(*MIVQ_FONT(MIVQ_FONT_MSG_CELL).get_font()) {
    constexpr MIVQ_ICON_ENUM ICONS[MSG_POST_TYPE_COUNT] = {MIVQ_ICON_MSG_TYPE_0, MIVQ_ICON_MSG_TYPE_1,
                                                           MIVQ_ICON_MSG_TYPE_2, MIVQ_ICON_MSG_TYPE_3,
                                                           MIVQ_ICON_MSG_TYPE_4, MIVQ_ICON_MSG_TYPE_5};
    for (int type = 0; type < MSG_POST_TYPE_COUNT; ++type) {
        // Each type needs an entry here, because get_show_type takes a type without one as hidden.
        m_shown_types[static_cast<MSG_POST_TYPE>(type)] = true;
        m_type_icons[type] = mivq_get_icon(ICONS[type]);
        m_type_brushes[type] = MIVQ_COLOR(get_color_id(type)).get_color();
    }
    for (int column = 0; column < MSWQ_COL_COUNT; ++column) {
        auto* header = new QStandardItem(get_header_for_column(static_cast<MSWQ_COL_ENUM>(column)));
        header->setFont(*MIVQ_FONT(MIVQ_FONT_MSG_HEADER).get_font());
        header->setTextAlignment(column == MSWQ_COL_MESSAGE ? Qt::AlignLeft : Qt::AlignHCenter);
        setHorizontalHeaderItem(column, header);
    }
}

HOB_MODEL::~HOB_MODEL() = default;

QString HOB_MODEL::get_header_for_column(MSWQ_COL_ENUM column) {
    if (column < 0 || column >= MSWQ_COL_COUNT) MSG_INTERNAL_ERROR("Unknown message column type!", "HOB");
    return QString::fromLatin1(HEADERS[column]);
}

bool HOB_MODEL::is_suppressed(const MSG_POST* msg) const {
    return m_hide_suppressed && (msg->is_suppressed() || msg->is_hidden());
}

// Stores the message before the display test, so one that is hidden now can appear after a later
// rebuild. A rebuild passes false for add_to_list, since the message is already in m_msgs and
// would otherwise be stored twice.
void HOB_MODEL::append_msg(MSG_POST* msg, bool add_to_list) {
    if (!msg) MSG_INTERNAL_ERROR("no msg parameter", "HOB");
    if (add_to_list) m_msgs.push_back(msg);
    // With m_only_flagged set, the message's own flag alone decides: a flagged message is shown
    // even if its type is off or it is suppressed.
    if (m_only_flagged ? !msg->is_flagged() : !get_show_type(msg->get_real_type()) || is_suppressed(msg))
        return;
    if (add_to_list) {
        increment_message_count(msg->get_real_type(), true);
        if (msg->is_flagged()) increment_flag_count(true);
    }
    appendRow(make_row(msg));
}

// Adds to the rows already there, so they must be removed first. Reversing a copy leaves the
// caller's list alone, which matters because m_msgs itself is passed here.
void HOB_MODEL::insert_msg_list(const std::vector<MSG_POST*>& msgs, bool forward) {
    std::vector<MSG_POST*> ordered = msgs;
    if (!forward) std::ranges::reverse(ordered);
    for (MSG_POST* msg : ordered)
        append_msg(msg, false);
}

void HOB_MODEL::clear_msg() {
    const MIVQ_WAIT_CURSOR wait;
    clear_total_messages_count();
    m_msgs.clear();
    // Unlike clear(), removeRows keeps the column headers.
    removeRows(0, rowCount());
}

// Rows come back in the order of m_msgs, whatever column they were sorted by before. Counting
// comes last because it reads the new rows.
void HOB_MODEL::update_rule_changed() {
    m_update_pending = false;
    removeRows(0, rowCount());
    insert_msg_list(m_msgs, true);
    update_total_messages_count();
}

void HOB_MODEL::set_show_type(MSG_POST_TYPE type, bool show) {
    m_shown_types[type] = show;
}

bool HOB_MODEL::get_show_type(MSG_POST_TYPE type) const {
    const auto shown = m_shown_types.find(type);
    return shown != m_shown_types.end() && shown->second;
}

// The rebuild waits for the event loop: if three types change in a row, the first schedules it and
// the other two find m_update_pending set, so one rebuild serves them.
void HOB_MODEL::set_type_shown(int type, bool shown) {
    if (get_show_type(static_cast<MSG_POST_TYPE>(type)) == shown) return;
    set_show_type(static_cast<MSG_POST_TYPE>(type), shown);
    // The message window changes several types at once, and rebuilding many rows takes long.
    if (!m_update_pending) QTimer::singleShot(0, this, &HOB_MODEL::update_rule_changed);
    m_update_pending = true;
}

bool HOB_MODEL::is_msgs_hidden() const {
    return m_prev_cmp_msgs_hidden ||
           std::ranges::any_of(m_shown_types, [](const auto& type) { return !type.second; });
}

unsigned HOB_MODEL::get_message_count(MSG_POST_TYPE type) const {
    const auto count = m_counts.find(type);
    return count == m_counts.end() ? 0 : count->second;
}

void HOB_MODEL::increment_message_count(MSG_POST_TYPE type, bool notify) {
    const unsigned count = ++m_counts[type];
    if (notify) emit updated_message_count(type, static_cast<int>(count));
}

void HOB_MODEL::increment_flag_count(bool notify) {
    ++m_flag_count;
    if (notify) emit updated_flag_count(m_flag_count);
}

void HOB_MODEL::clear_total_messages_count() {
    m_flag_count = 0;
    m_counts.clear();
    for (int type = 0; type < MSG_POST_TYPE_COUNT; ++type)
        m_counts[static_cast<MSG_POST_TYPE>(type)] = 0;
    emit updated_total_messages_count();
}

// Counts top-level rows only, without their sub-messages. No signal is sent per message, just one
// at the end; the early return needs none, as the clearing has already sent it.
void HOB_MODEL::update_total_messages_count() {
    clear_total_messages_count();
    if (!get_filter_model() || get_row_count() == 0) return;
    for (int row = 0; row < get_row_count(); ++row) {
        const MSG_POST* msg = get_msg(get_index_on_row_col(row, 0));
        MSG_CHECK(msg != nullptr, "HOB");
        increment_message_count(msg->get_real_type(), false);
        if (msg->is_flagged()) increment_flag_count(false);
    }
    emit updated_total_messages_count();
}

// True also if a sub-message at any depth is flagged; null counts as not flagged.
bool HOB_MODEL::is_flagged(const MSG_POST* msg) const {
    return msg && (msg->is_flagged() || std::ranges::any_of(msg->get_msgs(), [this](const auto& sub) {
                       return is_flagged(sub.get());
                   }));
}

void HOB_MODEL::view_option_changed(QString text, bool first, bool second) {
    m_filter_search_status = !text.isEmpty();
    emit view_update_option_changed(text, first, second);
}

void HOB_MODEL::view_reset_filter() {
    m_filter_search_status = false;
    emit view_update_reset_filter();
}

// Unlike view_reset_filter, this leaves m_filter_search_status as it was.
void HOB_MODEL::view_reset_search() {
    emit view_update_reset_search();
}

void HOB_MODEL::view_tab_changed(int tab) {
    emit view_update_tab_changed(tab);
}
