/*
 * Orders the stored messages by a column and rebuilds the rows from the result. sort_by_column
 * empties the rows, picks the sort method for the column and then signals the new sort indicator.
 * Apart from sort_time, the methods differ in the comparison they hand to sort, which works on a
 * copy so that m_msgs keeps its posting order. The rows are added through insert_msg_list, so the
 * display rules still apply.
 */
#include "hob_model.h"
#include "msg_text_location.h"

#include <algorithm>
#include <optional>
#include <zyl_gen.h>

namespace {

// Those that have the value come first, by the value.
template <class VALUE> auto by_optional(const VALUE& value) {
    // The lambda holds a copy of value because it outlives the call that made it. Two messages
    // without a value compare as equal, which a strict ordering needs.
    return [value](const MSG_POST* a, const MSG_POST* b) {
        const auto first = value(a);
        const auto second = value(b);
        return first && (!second || *first < *second);
    };
}

// Those that have a text come first, by the text without its case.
template <class TEXT> auto by_text(const TEXT& text) {
    return [text](const MSG_POST* a, const MSG_POST* b) {
        const std::string first = text(a);
        const std::string second = text(b);
        return !first.empty() && (second.empty() || gen_ilexcmp(first.c_str(), second.c_str()) < 0);
    };
}

// A type missing from ORDER, such as an error, gets 5, the length of the list, and so comes last
// when ascending.
int get_type_rank(const MSG_POST* msg) {
    constexpr MSG_POST_TYPE ORDER[] = {MSG_POST_TYPE_NOTE, MSG_POST_TYPE_INFO, MSG_POST_TYPE_WARNING,
                                       MSG_POST_TYPE_ALERT, MSG_POST_TYPE_DEBUG};
    return static_cast<int>(std::ranges::find(ORDER, msg->get_real_type()) - ORDER);
}

// A message without any location comes after one whose locations give no value.
template <class LESS> auto with_locations_first(const LESS& less) {
    return [less](const MSG_POST* a, const MSG_POST* b) {
        // False also when both lack locations, so they count as equal.
        if (a->get_locations().empty()) return false;
        return b->get_locations().empty() || less(a, b);
    };
}

} // namespace

// The rows must already be removed. Descending order is the ascending one reversed, so messages
// without a value come first there: IDs 7, none, 3 give 3, 7, none, and reversed none, 7, 3. Equal
// messages keep their posting order, or its reverse.
void HOB_MODEL::sort(bool ascending, const LESS& less) {
    std::vector<MSG_POST*> sorted = m_msgs;
    std::ranges::stable_sort(sorted, less);
    insert_msg_list(sorted, ascending);
}

void HOB_MODEL::sort_type(bool ascending) {
    sort(ascending, [](const MSG_POST* a, const MSG_POST* b) { return get_type_rank(a) < get_type_rank(b); });
}

void HOB_MODEL::sort_id(bool ascending) {
    sort(ascending, by_optional([](const MSG_POST* msg) {
             return msg->has_id() ? std::optional(msg->get_id()) : std::nullopt;
         }));
}

void HOB_MODEL::sort_flag(bool ascending) {
    // A message with a flagged sub-message counts as flagged here, though the icon in its row
    // marks only its own flag.
    sort(ascending, [this](const MSG_POST* a, const MSG_POST* b) { return is_flagged(a) && !is_flagged(b); });
}

void HOB_MODEL::sort_time(bool ascending) {
    insert_msg_list(m_msgs, ascending); // they were posted in this order
}

void HOB_MODEL::sort_source(bool ascending) {
    sort(ascending, by_text([](const MSG_POST* msg) { return msg->get_source(); }));
}

void HOB_MODEL::sort_file(bool ascending) {
    sort(ascending, with_locations_first(by_text([](const MSG_POST* msg) {
             const MSG_TEXT_LOCATION_SCHEMA* location = msg_get_text_location(*msg);
             return location ? location->get_source().get_string() : std::string();
         })));
}

void HOB_MODEL::sort_line(bool ascending) {
    sort(ascending, with_locations_first(by_optional([](const MSG_POST* msg) {
             const MSG_TEXT_LOCATION_SCHEMA* location = msg_get_text_location(*msg);
             // A line of -1 counts as no value; when ascending, such messages come after those
             // with a line but before those without locations.
             return location && location->get_line() != -1 ? std::optional(location->get_line())
                                                           : std::nullopt;
         })));
}

void HOB_MODEL::sort_partition(bool ascending) {
    sort(ascending,
         [](const MSG_POST* a, const MSG_POST* b) { return a->get_source_id() < b->get_source_id(); });
}

void HOB_MODEL::sort_text(bool ascending) {
    // Compares the text with its prefix, which the message column doesn't show.
    sort(ascending, by_text([](const MSG_POST* msg) { return msg->get_msg_text_with_prefix(); }));
}

void HOB_MODEL::emit_show_sort_indicator(int column, Qt::SortOrder order) {
    emit show_sort_indicator(column, order);
}

void HOB_MODEL::sort_by_column(int column, bool ascending) {
    // Tested before the rows are removed, so an unknown column leaves the view unchanged.
    if (column < 0 || column >= MSWQ_COL_COUNT) return;
    removeRows(0, rowCount());
    switch (column) {
    case MSWQ_COL_TYPE:
        sort_type(ascending);
        break;
    case MSWQ_COL_ID:
        sort_id(ascending);
        break;
    case MSWQ_COL_FLAG:
        sort_flag(ascending);
        break;
    case MSWQ_COL_TIME:
        sort_time(ascending);
        break;
    case MSWQ_COL_SOURCE:
        sort_source(ascending);
        break;
    case MSWQ_COL_FILE:
        sort_file(ascending);
        break;
    case MSWQ_COL_LINE:
        sort_line(ascending);
        break;
    case MSWQ_COL_PARTITION:
        sort_partition(ascending);
        break;
    case MSWQ_COL_MESSAGE:
        sort_text(ascending);
        break;
    }
    emit_show_sort_indicator(column, ascending ? Qt::AscendingOrder : Qt::DescendingOrder);
}
