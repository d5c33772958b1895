/*
 * Reads and edits when a trigger fires and what it stores: levels, position, flow control, storage
 * qualifier and the condition of each node. Position and qualifier type use their lists of texts
 * as tables, where the index is the enum value, so getters look up by index and setters by text.
 * The setters for the current trigger ask can_edit, return when nothing would change, and make the
 * change inside edit. Flow control and qualifier depend on each other, since a state-based
 * qualifier needs state-based flow, and both setters keep to that. set_trigger also keeps the
 * header of a group in step with its members.
 */
#include "breq_messages.h"
#include "breq_setting_texts.h"
#include "breq_tx_manager.h"
#include "breq_window.h"

#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <zyl_msg.h>

namespace {

// Getters show this text and setters compare against it. The entry in the storage qualifier texts
// must read the same, or the check in set_storage_qualifier_type would not catch it.
constexpr char STATE_BASED[] = "State-based";
constexpr char SEQUENTIAL[] = "Sequential";
// For changes that can alter which tabs or columns there are, and not just a value: level count,
// flow control and qualifier type.
constexpr unsigned TABS_CHANGED = BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_TRIGGER;

} // namespace

bool BREQ_TX_MANAGER::get_trigger_level(int* count, int row) const {
    *count = is_empty() ? 0 : get_trigger_nodes(row)->get_trigger_level();
    return !is_empty();
}

bool BREQ_TX_MANAGER::get_trigger_level(QString* text, int row) const {
    int count = 0;
    // With nothing open the text form says 1, while the number form gives 0; both return false.
    const bool is_open = get_trigger_level(&count, row);
    *text = is_open ? QString::number(count) : QString("1");
    return is_open;
}

const char* BREQ_TX_MANAGER::get_trigger_level_name(int level, int row) const {
    return get_trigger_nodes(row)->get_trigger_level_name(level);
}

bool BREQ_TX_MANAGER::set_trigger_level_name(const QString& typed, int level, int row) {
    const BREQ_ACTION_GUARD guard(this, row);
    const QString name = read_flow_name(typed);
    // An empty or unchanged name returns false without a message. Only a name that the trigger
    // itself turns down leads to the one about duplicates.
    if (name.isEmpty() || name == QString::fromUtf8(get_trigger_level_name(level, row))) return false;
    const bool is_renamed = get_trigger_nodes(row)->set_trigger_level_name(level, name.toUtf8());
    if (!is_renamed) tell(breq_msg_obreq_duplicate_name());
    return is_renamed;
}

bool BREQ_TX_MANAGER::get_trigger_position(QString* text, int row) const {
    *text = "Pre";
    // The default text set above stays when nothing is open. Otherwise value() gives an empty text
    // for a position outside the list instead of failing.
    if (is_empty()) return false;
    *text = breq_get_position_texts().value(get_trigger_nodes(row)->get_trigger_position());
    return true;
}

bool BREQ_TX_MANAGER::get_trigger_position(int* sample) const {
    const MVR_DATA_HELD_LOG log(get_data_log());
    *sample = log.get() ? log->get_data_trigger_position() : -1;
    if (*sample >= 0) return true;
    *sample = 0;
    return false;
}

bool BREQ_TX_MANAGER::get_trigger_flow_control(QString* text, int row) const {
    *text = is_sequential_mode(row) ? SEQUENTIAL : STATE_BASED;
    return !is_empty();
}

bool BREQ_TX_MANAGER::is_sequential_mode(int row) const {
    // Nothing open counts as sequential, so get_trigger_flow_control has a text to show in that
    // case as well.
    return is_empty() || !get_trigger_nodes(row)->is_in_state_machine_flow_control_mode();
}

bool BREQ_TX_MANAGER::is_segmented_acquisition_trigger(int level) const {
    return m_tx_trigger && m_tx_trigger->is_segment_enabled() &&
           level + 1 == m_tx_trigger->get_trigger_level();
}

bool BREQ_TX_MANAGER::get_storage_qualifier_type(QString* text, int row) const {
    // Without samples, or with segments on, there is no type to show. The text is then not
    // written, so it may be used only after a true result.
    if (is_empty() || get_signal_nodes(row)->get_sample_depth() == 0) return false;
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(row);
    if (trigger->is_segment_enabled()) return false;
    *text = breq_get_storage_qualifier_texts().value(trigger->get_storage_qualifier_mode());
    return true;
}

bool BREQ_TX_MANAGER::get_storage_qualifier_input_port(QString* name, bool* is_post_fitting, int row) const {
    name->clear();
    *is_post_fitting = false;
    if (is_empty()) return false;
    const MVR_TX_TRIGGER* const trigger = get_trigger_nodes(row);
    *name = QString::fromUtf8(trigger->get_storage_qualifier_port());
    *is_post_fitting = trigger->is_storage_qualifier_port_post_fitting();
    return true;
}

bool BREQ_TX_MANAGER::is_record_data_discontinuities_enabled(int row) const {
    return !is_empty() && get_trigger_nodes(row)->is_storage_qualifier_gap_record();
}

bool BREQ_TX_MANAGER::is_disable_storage_qualifier_enabled(int row) const {
    return !is_empty() && get_trigger_nodes(row)->is_storage_qualifier_disabled();
}

void BREQ_TX_MANAGER::get_trigger_expression(QString* text, const char* instance, const char* signal_set,
                                             const char* trigger) const {
    const MVR_DATA_SESSION* const session = m_tx_session ? m_tx_session->get_data_session() : nullptr;
    const MVR_DATA_INSTANCE* const found = session ? session->find_instance(instance) : nullptr;
    const MVR_DATA_SIGNAL_SET* const set = found ? found->find_signal_set(signal_set) : nullptr;
    const MVR_DATA_TRIGGER* const data_trigger = set ? set->find_trigger(trigger) : nullptr;
    // The expression is appended, so text already there is kept. A name that is not found gives
    // null, which passes down the chain and leaves the text as it was.
    if (data_trigger) *text += QString::fromUtf8(data_trigger->to_string(false));
}

bool BREQ_TX_MANAGER::set_trigger(int node, int level, MVR_DATA_TRIGGER_CONDITION condition, int row) {
    // Levels -3 to -1 stand for storage qualifier conditions 0 to 2, and those from 0 up for
    // trigger levels. Level -1 thus sets qualifier condition 2.
    MSG_CHECK(level >= -3, "BREQ");
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(row);
    const auto set = [&](int target) {
        return level < 0 ? trigger->set_storage_qualifier_condition(target, level + 3, condition)
                         : trigger->set_trigger_condition(target, level, condition);
    };
    bool is_changed = false;
    // A condition set on a header goes to its members, the unbroken run of child rows right below
    // it. With the header at 4 and members at 5 to 7, those three are set and the loop stops at 8.
    // The plugin symbol of the header is emptied first, since it no longer describes them.
    if (is_parent_item(node, row)) {
        set_plugin_trigger_condition_symbol({}, node, level, row);
        const int count = trigger->get_node_count();
        // The |= calls set for each member, also after one has changed; an || would stop at the
        // first change.
        for (int member = node + 1; member < count && is_child_item(member, row); ++member)
            is_changed |= set(member);
    } else {
        if (is_child_item(node, row)) {
            // Setting a single member also makes the symbol of its header out of date. The search
            // walks up from the row above, so member 7 tries 6 and 5 before it reaches a header at
            // 4, and ends at -1 if there is none.
            int group = node - 1;
            while (group >= 0 && !is_parent_item(group, row))
                --group;
            if (group >= 0) set_plugin_trigger_condition_symbol({}, group, level, row);
        }
        is_changed = set(node);
    }
    return mark_if(is_changed);
}

void BREQ_TX_MANAGER::set_trigger_level(QString text) {
    if (!can_edit()) return;
    const int count = text.toInt();
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(-1);
    // toInt gives 0 for text that is no number, so the lower limit refuses that too.
    if (count < 1 || count == trigger->get_trigger_level()) return;
    edit([&] {
        if (!trigger->set_trigger_level(count)) return;
        emit updated(nullptr, TABS_CHANGED);
        update_modified_flag();
    });
}

void BREQ_TX_MANAGER::set_trigger_position(QString text) {
    if (!can_edit()) return;
    // indexOf gives -1 for a text that is not in the list; the test for a negative value is there
    // to drop it.
    const auto position = static_cast<MVR_DATA_TRIGGER_POSITION>(breq_get_position_texts().indexOf(text));
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(-1);
    if (position < 0 || position == trigger->get_trigger_position()) return;
    edit([&] { mark_if(trigger->set_trigger_position(position)); });
}

void BREQ_TX_MANAGER::set_trigger_flow_control(QString text) {
    if (!can_edit()) return;
    // Any text other than this one selects sequential flow.
    const bool is_state_based = text == STATE_BASED;
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(-1);
    if (is_state_based == trigger->is_in_state_machine_flow_control_mode()) return;
    edit([&] {
        trigger->set_state_machine_flow_control(is_state_based);
        if (is_state_based) show_tab({BREQ_WINDOW::TAB_STATE_FLOW});
        // Samples that a state stores would never be stored.
        else if (trigger->get_storage_qualifier_mode() == MVR_SQTYPE_STATE_BASED)
            trigger->set_storage_qualifier_mode(MVR_SQTYPE_OFF);
        emit updated(nullptr, TABS_CHANGED);
        update_modified_flag();
    });
}

void BREQ_TX_MANAGER::set_storage_qualifier_type(QString text) {
    if (!can_edit()) return;
    // A state-based qualifier has no meaning in sequential flow. The refresh after the prompt lets
    // the view show the stored type again in place of the refused one.
    if (text == STATE_BASED && is_sequential_mode(-1)) {
        breq_msg_obreq_state_based_storage_qualifier_not_available()->prompt();
        emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_CONFIG);
        return;
    }
    const auto type =
        static_cast<MVR_DATA_STORAGE_QUALIFIER_TYPE>(breq_get_storage_qualifier_texts().indexOf(text));
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(-1);
    if (type < 0 || type == trigger->get_storage_qualifier_mode()) return;
    edit([&] {
        if (!trigger->set_storage_qualifier_mode(type)) return;
        // The tab is shown only once the trigger has accepted the type.
        if (type == MVR_SQTYPE_STATE_BASED) show_tab({BREQ_WINDOW::TAB_STATE_FLOW});
        emit updated(nullptr, TABS_CHANGED);
        update_modified_flag();
    });
}

void BREQ_TX_MANAGER::set_storage_qualifier_input_port(QString name, BREQ_IS_POST_FITTING_TYPE type) {
    if (!can_edit()) return;
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(-1);
    name = get_short_name(name);
    const bool old_mark = trigger->is_storage_qualifier_port_post_fitting();
    const bool mark = type == BREQ_KEEP_FITTING ? old_mark : type == BREQ_POST_FITTING;
    // An empty name is not refused, unlike in set_clock, and goes on to the trigger like any
    // other.
    if (name == QString::fromUtf8(trigger->get_storage_qualifier_port()) && mark == old_mark) return;
    edit([&] {
        const bool is_changed = trigger->set_storage_qualifier_port(name.toUtf8(), mark);
        // Clearing the invalid mark stands first because || skips its right side once the left is
        // true; the other way round, a changed port would keep its old mark.
        mark_if(trigger->set_storage_qualifier_port_invalid(false) || is_changed);
    });
}

void BREQ_TX_MANAGER::set_storage_qualifier_input_port(QString name) {
    set_storage_qualifier_input_port(name, BREQ_KEEP_FITTING);
}

void BREQ_TX_MANAGER::browse_storage_qualifier_input_port() {
    if (!can_edit()) return;
    QString name;
    BREQ_IS_POST_FITTING_TYPE type = BREQ_KEEP_FITTING;
    if (!get_nif_node(&name, NODE_TYPE_INPUT, &type)) return;
    set_storage_qualifier_input_port(name, type);
    // Needed when the picked port is the present one, as the setter then returns without a
    // refresh.
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_CONFIG);
}

void BREQ_TX_MANAGER::enable_data_discontinuities(bool on) {
    if (!can_edit()) return;
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(-1);
    if (on == trigger->is_storage_qualifier_gap_record()) return;
    edit([&] { mark_if(trigger->set_storage_qualifier_gap_record(on)); });
}

void BREQ_TX_MANAGER::disable_storage_qualifier(bool on) {
    if (!can_edit()) return;
    MVR_TX_TRIGGER* const trigger = get_trigger_nodes(-1);
    if (on == trigger->is_storage_qualifier_disabled()) return;
    edit([&] {
        // mark_if passes the result on, so the wider refresh is sent only after a real change.
        if (!mark_if(trigger->set_storage_qualifier_disabled(on))) return;
        emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
    });
}
