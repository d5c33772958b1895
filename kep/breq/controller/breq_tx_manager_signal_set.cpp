/*
 * Reads and edits the clock, sample depth, RAM type, segments and node counts of a signal set and
 * its trigger. Many getters test is_empty before they touch a node object, and then hand out a
 * default. The setters for clock, depth, RAM type and segments first ask can_edit, then return if
 * the value would stay the same, so that an action is opened only for a real change. Edits set the
 * modified flag when something changed, and send a hint where more than the value must be redrawn.
 * Depth and segment size are tied together: a change to the one may force a change to the other.
 */
#include "breq_messages.h"
#include "breq_setting_texts.h"
#include "breq_tx_manager.h"

#include <msg_failures.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>

namespace {

// What segments begin with when they are switched on: the size from before, or else two segments. A new
// trigger has segments of one sample, and the depth may have changed since.
int get_first_segment_size(int former_size, int depth) {
    // The former size is kept only strictly between 1 and the depth. With depth 128, a size of 32
    // stays and makes four segments, while 1 or 128 becomes 64 and makes two. Depth 0 gives 0 for
    // any former size.
    return former_size > 1 && former_size < depth ? former_size : depth / 2;
}

} // namespace

bool BREQ_TX_MANAGER::get_clock(QString* text, int row) const {
    text->clear();
    if (is_empty()) return false;
    *text = QString::fromUtf8(get_signal_nodes(row)->get_clock_source());
    return true;
}

bool BREQ_TX_MANAGER::get_sample_depth(QString* text, int row) const {
    *text = "128";
    // The default text stays in place here, so the caller has something to show even when the
    // result is false.
    if (is_empty()) return false;
    *text = breq_get_sample_depth_text(get_signal_nodes(row)->get_sample_depth());
    return true;
}

// The result tells a real depth of 0 from the 0 that only means there is nothing to read.
bool BREQ_TX_MANAGER::get_sample_depth(int* depth, int row) const {
    *depth = is_empty() ? 0 : get_signal_nodes(row)->get_sample_depth();
    return !is_empty();
}

bool BREQ_TX_MANAGER::is_zero_sample_depth() const {
    return is_empty() || get_signal_nodes(-1)->get_sample_depth() == 0;
}

bool BREQ_TX_MANAGER::get_ram_type(QString* text, int row) const {
    // The number of the RAM type is the index into this list, so the order of the texts must
    // follow the enum. set_ram_type relies on the same order in the other direction.
    const QStringList& texts = breq_get_ram_type_texts();
    if (is_empty()) {
        *text = texts.first();
        return false;
    }
    const int type = get_signal_nodes(row)->get_orbesk_ram_type();
    // A type outside the list leaves the caller's text as it was, and the result is still true.
    if (type >= 0 && type < texts.size()) *text = texts[type];
    return true;
}

MVR_ORBESK_RAM_TYPE BREQ_TX_MANAGER::get_orbesk_ram_type(int row) const {
    return m_tx_session ? m_tx_session->get_instance_ram_type_at(row) : MVR_ORBESK_RAM_AUTO;
}

bool BREQ_TX_MANAGER::is_segmented_acquisition_enabled(int row) const {
    return !is_empty() && get_trigger_nodes(row)->is_segment_enabled();
}

bool BREQ_TX_MANAGER::get_number_of_segments(QString* text, int row) const {
    int size = is_empty() ? 0 : get_trigger_nodes(row)->get_segment_size();
    int depth = 0;
    get_sample_depth(&depth, row);
    // While segments are off, the number shown is the one that switching them on would bring,
    // because set_segmented_acquisition_mode uses the same function. Depth 128 with a stored size
    // of 1 shows 2. Depth 0 ends in size 0, which the test in the next statement keeps out of the
    // division.
    if (!is_segmented_acquisition_enabled(row)) size = get_first_segment_size(size, depth);
    *text = breq_get_segments_text(size > 0 ? depth / size : 0);
    return true;
}

int BREQ_TX_MANAGER::get_segment_size() const {
    // The caller must already know that there is an instance, as the trigger is used without a
    // test.
    return get_trigger_nodes(-1)->get_segment_size();
}

bool BREQ_TX_MANAGER::is_segmented_trigger_position_enabled() const {
    return get_instance_at(-1)->is_current_version();
}

int BREQ_TX_MANAGER::get_trigger_nodes_allocated(int row) const {
    return is_empty() ? 0 : get_signal_nodes(row)->get_reserved_trigger_node_size();
}

int BREQ_TX_MANAGER::get_data_nodes_allocated(int row) const {
    return is_empty() ? 0 : get_signal_nodes(row)->get_reserved_data_node_size();
}

int BREQ_TX_MANAGER::get_gallowin_trigger_nodes_allocated(int row) const {
    return is_empty() ? 0 : get_signal_nodes(row)->get_gallowin_trigger_node_size();
}

int BREQ_TX_MANAGER::get_gallowin_data_nodes_allocated(int row) const {
    return is_empty() ? 0 : get_signal_nodes(row)->get_gallowin_data_node_size();
}

bool BREQ_TX_MANAGER::get_trigger_nodes_allocated(QString* text) const {
    *text = QString::number(get_trigger_nodes_allocated(-1));
    return true;
}

bool BREQ_TX_MANAGER::get_data_nodes_allocated(QString* text) const {
    *text = QString::number(get_data_nodes_allocated(-1));
    return true;
}

bool BREQ_TX_MANAGER::get_gallowin_trigger_nodes_allocated(QString* text) const {
    *text = QString::number(get_gallowin_trigger_nodes_allocated(-1));
    return true;
}

bool BREQ_TX_MANAGER::get_gallowin_data_nodes_allocated(QString* text) const {
    *text = QString::number(get_gallowin_data_nodes_allocated(-1));
    return true;
}

int BREQ_TX_MANAGER::get_trigger_nodes_used(int row) const {
    return is_empty() ? 0 : get_trigger_nodes(row)->get_trigger_wire_width();
}

int BREQ_TX_MANAGER::get_data_nodes_used(int row) const {
    return is_empty() ? 0 : get_trigger_nodes(row)->get_data_wire_width();
}

int BREQ_TX_MANAGER::get_storage_qualifier_nodes_used(int row) const {
    return is_empty() ? 0 : get_trigger_nodes(row)->get_storage_qualifier_wire_width();
}

bool BREQ_TX_MANAGER::get_trigger_nodes_used(QString* text) const {
    const int count = get_trigger_nodes_used(-1);
    *text = QString::number(count);
    // False marks a count of zero, be it that nothing is open or that nothing is in use. The forms
    // for allocated nodes return true in both cases.
    return count != 0;
}

bool BREQ_TX_MANAGER::get_data_nodes_used(QString* text) const {
    const int count = get_data_nodes_used(-1);
    *text = QString::number(count);
    return count != 0;
}

bool BREQ_TX_MANAGER::get_storage_qualifier_nodes_used(QString* text) const {
    const int count = get_storage_qualifier_nodes_used(-1);
    *text = QString::number(count);
    return count != 0;
}

// Holds the steps shared by the four node counts. The getter and setter passed in must belong to
// the same count, or the comparison would skip a needed change. False comes back only when there
// is no instance or the count is negative; an unchanged count is a success without an action.
bool BREQ_TX_MANAGER::set_node_size(int (MVR_TX_SIGNAL_SET::*get)() const,
                                    bool (MVR_TX_SIGNAL_SET::*set)(int), int count, int row) {
    if (is_empty() || count < 0) return false;
    MVR_TX_SIGNAL_SET* const nodes = get_signal_nodes(row);
    if ((nodes->*get)() == count) return true;
    // Opened only after the test for an unchanged count, and held to the end, so that the change,
    // the modified flag and the refresh all fall within one action.
    const BREQ_ACTION_GUARD guard(this, row);
    (nodes->*set)(count);
    update_modified_flag();
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
    return true;
}

bool BREQ_TX_MANAGER::set_trigger_nodes_allocated(int count, int row) {
    return set_node_size(&MVR_TX_SIGNAL_SET::get_reserved_trigger_node_size,
                         &MVR_TX_SIGNAL_SET::set_reserved_trigger_node_size, count, row);
}

bool BREQ_TX_MANAGER::set_data_nodes_allocated(int count, int row) {
    return set_node_size(&MVR_TX_SIGNAL_SET::get_reserved_data_node_size,
                         &MVR_TX_SIGNAL_SET::set_reserved_data_node_size, count, row);
}

bool BREQ_TX_MANAGER::set_gallowin_trigger_nodes_allocated(int count, int row) {
    return set_node_size(&MVR_TX_SIGNAL_SET::get_gallowin_trigger_node_size,
                         &MVR_TX_SIGNAL_SET::set_gallowin_trigger_node_size, count, row);
}

bool BREQ_TX_MANAGER::set_gallowin_data_nodes_allocated(int count, int row) {
    return set_node_size(&MVR_TX_SIGNAL_SET::get_gallowin_data_node_size,
                         &MVR_TX_SIGNAL_SET::set_gallowin_data_node_size, count, row);
}

namespace {

// Any text but a plain number asks for the largest count.
int read_node_size(const QString& text) {
    // toInt gives 0 for text it cannot read, so turning the number back into text tells a typed
    // "0" from a failure. "12" gives 12, while "auto" and "007" both give MAX_NODES. "-5" passes
    // here and is refused by set_node_size.
    const int count = text.toInt();
    return QString::number(count) == text ? count : BREQ_TX_MANAGER::MAX_NODES;
}

} // namespace

bool BREQ_TX_MANAGER::set_trigger_nodes_allocated(const QString& text) {
    return set_trigger_nodes_allocated(read_node_size(text), -1);
}

bool BREQ_TX_MANAGER::set_data_nodes_allocated(const QString& text) {
    return set_data_nodes_allocated(read_node_size(text), -1);
}

bool BREQ_TX_MANAGER::set_gallowin_trigger_nodes_allocated(const QString& text) {
    return set_gallowin_trigger_nodes_allocated(read_node_size(text), -1);
}

bool BREQ_TX_MANAGER::set_gallowin_data_nodes_allocated(const QString& text) {
    return set_gallowin_data_nodes_allocated(read_node_size(text), -1);
}

void BREQ_TX_MANAGER::set_clock(QString name, BREQ_IS_POST_FITTING_TYPE type) {
    // Shortened before anything else, since the comparison with the stored clock and the removal
    // of a signal both work on the short form.
    name = get_short_name(name);
    if (!can_edit() || name.isEmpty()) return;
    MVR_TX_SIGNAL_SET* const signal_set = get_signal_nodes(-1);
    // Off the Setup tab the stored mark does not count.
    const bool old_mark = is_clock_post_fitting();
    // BREQ_KEEP_FITTING carries the present mark over, so typing the same name again changes
    // nothing.
    const bool mark = type == BREQ_KEEP_FITTING ? old_mark : type == BREQ_POST_FITTING;
    if (name == QString::fromUtf8(signal_set->get_clock_source()) && mark == old_mark) return;

    bool is_signal = false;
    {
        // Both guards end with this block, so the message below is shown after the action is
        // closed. That is why is_signal is declared outside.
        const BREQ_ACTION_GUARD guard(this);
        const BREQ_GUI_UPDATE update;
        // A signal of the same name gives way to the clock. Its refresh is sent at once, as
        // set_clock_source may still report no change.
        is_signal = delete_signal(name);
        if (is_signal) emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
        if (signal_set->set_clock_source(name.toUtf8(), mark)) {
            // The invalid mark belonged to the former name, so it is cleared before the new one is
            // checked; clearing it afterwards could wipe out what the check finds.
            signal_set->set_clock_source_invalid(false);
            check_node_validity(-1);
            update_modified_flag();
            emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_CONFIG);
        }
    }
    if (!is_signal) return;
    const MSG_IGNORED_FAILURES ignored; // the clock is set
    tell(breq_msg_obreq_clk_conflict(name.toUtf8()));
}

void BREQ_TX_MANAGER::set_clock(QString name) {
    set_clock(name, BREQ_KEEP_FITTING);
}

void BREQ_TX_MANAGER::browse_clock() {
    if (!can_edit()) return;
    QString name;
    BREQ_IS_POST_FITTING_TYPE type = BREQ_KEEP_FITTING;
    if (!get_nif_node(&name, NODE_TYPE_CLOCK, &type)) return;
    set_clock(name, type);
    // set_clock returns early when the picked name and mark are the present ones, so the check and
    // refresh are made here for that case too.
    check_node_validity(-1);
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_CONFIG);
}

void BREQ_TX_MANAGER::set_sample_depth(QString text) {
    if (!can_edit() || text.isEmpty()) return;
    const int depth = breq_read_sample_depth(text);
    MVR_TX_SIGNAL_SET* const signal_set = get_signal_nodes(-1);
    const int old_depth = signal_set->get_sample_depth();
    if (depth == old_depth) return;
    edit([&] {
        if (!signal_set->set_sample_depth(depth)) return;
        // A segment must stay smaller than the depth. With segments of 64, going from 128 to 64
        // samples sets them to 32, which is two segments again.
        if (m_tx_trigger && m_tx_trigger->is_segment_enabled() && m_tx_trigger->get_segment_size() >= depth)
            m_tx_trigger->set_segment_size(depth / 2);
        // Only a step to or from depth 0 alters the layout; between other depths the modified flag
        // is enough.
        if (depth == 0 || old_depth == 0)
            emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_TRIGGER);
        update_modified_flag();
    });
}

void BREQ_TX_MANAGER::set_ram_type(QString text) {
    if (!can_edit()) return;
    // indexOf gives -1 for an unknown text, which max turns into 0, so such a text selects the
    // first type instead of being refused.
    const auto type =
        static_cast<MVR_ORBESK_RAM_TYPE>(std::max<qsizetype>(0, breq_get_ram_type_texts().indexOf(text)));
    MVR_TX_SIGNAL_SET* const signal_set = get_signal_nodes(-1);
    if (type == signal_set->get_orbesk_ram_type()) return;
    edit([&] { mark_if(signal_set->set_orbesk_ram_type(type)); });
}

void BREQ_TX_MANAGER::set_segmented_acquisition_mode(bool on) {
    if (!can_edit()) return;
    if (on == is_segmented_acquisition_enabled(-1)) return;
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(-1);
    edit([&] {
        if (!trigger->set_trigger_type(on ? MVR_TTYPE_SEGMENTED : MVR_TTYPE_CIRCULAR)) return;
        // Switching off leaves the segment size alone here, so switching on again can take it up,
        // provided it is still below the depth.
        if (on)
            trigger->set_segment_size(get_first_segment_size(trigger->get_segment_size(),
                                                             get_signal_nodes(-1)->get_sample_depth()));
        emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_TRIGGER);
        update_modified_flag();
    });
}

void BREQ_TX_MANAGER::set_number_of_segments(QString text) {
    if (!can_edit()) return;
    const int count = breq_read_segments(text);
    int depth = 0;
    get_sample_depth(&depth, -1);
    // The trigger stores a size, not a count: depth 128 in 4 segments gives 32. A count of 0 or
    // less gives size 0 and avoids a division by zero.
    const int size = count > 0 ? depth / count : 0;
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(-1);
    if (size == trigger->get_segment_size()) return;
    edit([&] { mark_if(trigger->set_segment_size(size)); });
}
