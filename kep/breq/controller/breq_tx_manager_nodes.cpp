/*
 * Answers questions about the rows of the signal lists and passes edits on to them. A row is read
 * either from the list that get_nodes returns or from the trigger's own list, which
 * get_trigger_nodes returns, so a node number holds only for the list it was taken from. Edits go
 * to the list first. Most of them then bring the modified flag up to date, some only when the list
 * reports a change. Grouping and renaming also emit an update with hints for the views. The
 * yes-or-no questions rest on a row's display type, which tells headings, members and standalone
 * nodes apart.
 */
#include "breq_design.h"
#include "breq_messages.h"
#include "breq_tx_manager.h"

#include <algorithm>
#include <mvr_data_instance.h>
#include <mvr_data_log.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <yux_lox.h>

namespace {

// A heading has one display type while open and another while closed, and both count as a group
// here.
bool is_group(MVR_DATA_NODE_DISPLAY_TYPE type) {
    return type == MVR_DTYPE_EXPAND_GROUP_NODE || type == MVR_DTYPE_COLLAPSE_GROUP_NODE;
}

// The last member of a group has a display type of its own, so a test for the plain member type
// alone would miss it.
bool is_member(MVR_DATA_NODE_DISPLAY_TYPE type) {
    return type == MVR_DTYPE_GROUP_MEMBER_NODE || type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE;
}

// A capture type that the lists take as "not this one any more".
constexpr auto SWITCH_OVER = static_cast<MVR_DATA_WIRE_CAPTURE_TYPE>(4);

} // namespace

// An empty manager answers 0 without asking for a list, so a loop over the rows doesn't run at
// all.
int BREQ_TX_MANAGER::get_node_count(int instance) const {
    return is_empty() ? 0 : get_nodes(instance)->get_node_count();
}

// Fills only the outputs whose pointer isn't null, so a caller asks just for what it needs. The
// answer is true even where the condition is left untouched, so a caller who passes one must give
// it a value first.
bool BREQ_TX_MANAGER::get_node(int node, MVR_DATA_NODE_DISPLAY_TYPE* type, QString* name,
                               MVR_DATA_SIGNAL_TYPE* signal_type, QString* alias, QString* debug_port,
                               bool* data, bool* trigger, int level,
                               MVR_DATA_TRIGGER_CONDITION* condition) const {
    MVR_TX_SIGNAL_NODES* const nodes = get_nodes(-1);
    if (type) *type = nodes->get_node_display_type(node);
    if (name) *name = QString::fromUtf8(nodes->get_node_name(node));
    if (signal_type) *signal_type = nodes->get_signal_type(node);
    if (alias) *alias = QString::fromUtf8(nodes->get_node_alias(node));
    if (debug_port)
        *debug_port =
            nodes->is_debug_port(node) ? QString::fromUtf8(nodes->get_debug_port_name(node)) : QString();
    // One capture type gives both flags: MVR_WTYPE_BOTH sets the two of them, and a type that is
    // none of the three named here clears both.
    const MVR_DATA_WIRE_CAPTURE_TYPE capture = nodes->get_capture_type(node);
    if (data) *data = capture == MVR_WTYPE_DATA || capture == MVR_WTYPE_BOTH;
    if (trigger) *trigger = capture == MVR_WTYPE_TRIGGER || capture == MVR_WTYPE_BOTH;

    // Levels from 0 up are trigger levels, and -3 to -1 are the storage qualifiers 0 to 2: level
    // -2 reads qualifier -2 + 3 = 1. A level below -3, or one at or past the trigger's level
    // count, leaves the condition as it was.
    if (!condition || level < -3) return true;
    MVR_TX_TRIGGER* const tx_trigger = get_trigger_nodes(-1);
    if (level >= tx_trigger->get_trigger_level()) return true;
    // This test comes before the split by sign, so it holds for the storage qualifiers as well: a
    // classic tap has no condition to show where the level is an advanced one.
    if (is_advanced_trigger(level, -1) && tx_trigger->get_tap_mode(node) == MVR_MTYPE_CLASSIC_TAP)
        *condition = MVR_CTYPE_INVALID_COND;
    else if (level < 0)
        *condition = tx_trigger->get_storage_qualifier_condition(node, level + 3);
    else
        *condition = tx_trigger->get_trigger_condition(node, level);
    return true;
}

// The lock counts only while there is a window. Under the route-only lock, nodes with a classic
// tap must stay, and the list decides on all the others.
bool BREQ_TX_MANAGER::is_node_deletable(int node) const {
    MVR_TX_SIGNAL_NODES* const nodes = get_nodes(-1);
    if (m_window && m_lock_mode == BREQ_LOCK_INCREMENTAL_ROUTE_ONLY &&
        nodes->get_tap_mode(node) == MVR_MTYPE_CLASSIC_TAP)
        return false;
    return nodes->is_node_deletable(node);
}

// Members follow their heading directly, so the first row that is not a member ends the count.
// With a heading at row 4 and members at 5, 6 and 7, the loop stops at 8 and the result is 8 - 4 -
// 1 = 3. A row that is no heading gives 0.
int BREQ_TX_MANAGER::get_child_item_count(int node, int instance) const {
    if (!is_parent_item(node, instance)) return 0;
    const int count = get_trigger_node_count(instance);
    int member = node + 1;
    while (member < count && is_child_item(member, instance))
        ++member;
    return member - node - 1;
}

bool BREQ_TX_MANAGER::is_node_expanded(int node) const {
    return get_nodes(-1)->is_group_member_expanded(node);
}

bool BREQ_TX_MANAGER::is_standalone_node(int node) const {
    return get_nodes(-1)->get_node_display_type(node) == MVR_DTYPE_STANDALONE_NODE;
}

// May be asked of an empty manager, too, which answers false before any list is fetched.
bool BREQ_TX_MANAGER::is_group_node(int node) const {
    return !is_empty() && is_group(get_nodes(-1)->get_node_display_type(node));
}

bool BREQ_TX_MANAGER::is_group_member(int node) const {
    return is_member(get_nodes(-1)->get_node_display_type(node));
}

bool BREQ_TX_MANAGER::is_last_group_member(int node) const {
    return get_nodes(-1)->get_node_display_type(node) == MVR_DTYPE_LAST_GROUP_MEMBER_NODE;
}

// The test for node >= 1 comes first and keeps row -1 from being asked for. With a heading at row
// 4, row 5 is the first member, but row 6 isn't, as row 5 is no heading.
bool BREQ_TX_MANAGER::is_first_group_member(int node) const {
    return node >= 1 && is_group_member(node) && is_group_node(node - 1);
}

bool BREQ_TX_MANAGER::get_node_alias(int node, QString* alias) const {
    *alias = QString::fromUtf8(get_nodes(-1)->get_node_alias(node));
    return true;
}

// Instance -1 reads the list of get_nodes, any other the trigger's list of that instance. The type
// is written even when the answer is false. The comparison relies on the enumeration's order, in
// which usable types come before MVR_GTYPE_INVALID.
bool BREQ_TX_MANAGER::get_node_group_display_type(int node, MVR_DATA_GROUP_DISPLAY_TYPE* type,
                                                  int instance) const {
    MVR_TX_SIGNAL_NODES* const nodes = instance == -1 ? get_nodes(-1) : get_trigger_nodes(instance);
    *type = nodes->get_node_group_display_type(node);
    return *type < MVR_GTYPE_INVALID;
}

// Chooses the list in the same way as get_node_group_display_type, so both answers for a row come
// from one list.
bool BREQ_TX_MANAGER::get_node_lsb_to_msb(int node, bool* lsb_to_msb, int instance) const {
    const MVR_TX_SIGNAL_NODES* const nodes = instance == -1 ? get_nodes(-1) : get_trigger_nodes(instance);
    *lsb_to_msb = nodes->is_node_lsb_to_msb(node);
    return true;
}

// Asks the trigger's list, where is_group_node asks the one from get_nodes. The same difference
// lies between is_child_item and is_group_member.
bool BREQ_TX_MANAGER::is_parent_item(int node, int instance) const {
    return is_group(get_trigger_nodes(instance)->get_node_display_type(node));
}

bool BREQ_TX_MANAGER::is_child_item(int node, int instance) const {
    return is_member(get_trigger_nodes(instance)->get_node_display_type(node));
}

int BREQ_TX_MANAGER::get_trigger_node_count(int instance) const {
    return is_empty() ? 0 : get_trigger_nodes(instance)->get_node_count();
}

MVR_DATA_WIRE_TAP_MODE BREQ_TX_MANAGER::get_node_tap_mode(int node, int instance) const {
    return get_trigger_nodes(instance)->get_tap_mode(node);
}

MVR_DATA_WIRE_CAPTURE_TYPE BREQ_TX_MANAGER::get_node_capture_type(int node) const {
    return get_trigger_nodes(-1)->get_capture_type(node);
}

bool BREQ_TX_MANAGER::get_connection_status(int node) const {
    const MVR_DATA_HELD_LOG log(get_data_log());
    if (!log.get() || !log->is_data_available(false)) return false;
    // The log knows wires, not rows, so the row is translated first. A node without a data wire
    // gives -1, which must not reach the log, and counts as not connected.
    const int wire = get_signal_nodes(-1)->get_data_wire_index(node);
    return wire != -1 && log->get_connection_status(wire);
}

// Each lookup is tried only if the one before it found something. The names are appended, so the
// text keeps what it held and stays as it is when the session, the instance or the set isn't
// found.
void BREQ_TX_MANAGER::get_signals_names(QString* text, const char* instance, const char* signal_set) const {
    const MVR_DATA_SESSION* const session = m_tx_session ? m_tx_session->get_data_session() : nullptr;
    const MVR_DATA_INSTANCE* const found = session ? session->find_instance(instance) : nullptr;
    MVR_DATA_SIGNAL_SET* const set = found ? found->find_signal_set(signal_set) : nullptr;
    if (set) *text += QString::fromUtf8(set->to_string());
}

int BREQ_TX_MANAGER::delete_node(int first, int last) {
    const int count = get_nodes(-1)->delete_node(first, last);
    if (count != 0) update_modified_flag();
    return count;
}

bool BREQ_TX_MANAGER::delete_node(const char* name) {
    const bool is_deleted = get_nodes(-1)->delete_node(name);
    if (is_deleted) update_modified_flag();
    return is_deleted;
}

// Deletes each node of that name but leaves group headings that bear it.
bool BREQ_TX_MANAGER::delete_signal(const QString& name) {
    MVR_TX_TRIGGER* const nodes = get_trigger_nodes(-1);
    bool is_deleted = false;
    // Runs from the last row up, because a deletion shifts the rows behind it. With matches at
    // rows 3 and 4, deleting 3 first would move the other one to 3 while the loop went on to 4.
    for (int node = nodes->get_node_count() - 1; node >= 0; --node) {
        if (is_parent_item(node, -1) || name != QString::fromUtf8(nodes->get_node_name(node))) continue;
        is_deleted |= nodes->delete_node(node, node) != 0;
    }
    return is_deleted;
}

int BREQ_TX_MANAGER::move_before_node(int first, int last, int before, bool into_group) {
    const int row = get_nodes(-1)->move_before_node(first, last, before, into_group);
    update_modified_flag();
    return row;
}

int BREQ_TX_MANAGER::copy_before_node(int first, int last, int before, bool into_group) {
    const int row = get_nodes(-1)->copy_before_node(first, last, before, into_group);
    update_modified_flag();
    return row;
}

// The two ends may come in either order: rows 7 and 4 make 4 members, and the new heading is then
// looked for at row 4, the smaller one. Too large a range is refused before the list is touched.
bool BREQ_TX_MANAGER::group_node(int first, int last) {
    const int member_count = std::abs(last - first) + 1;
    if (member_count > MAX_NODES) return false;
    MVR_TX_SIGNAL_NODES* const nodes = get_nodes(-1);
    const bool is_grouped = nodes->group_node(first, last, nullptr);
    bool result = is_grouped;
    if (is_grouped) set_declared_order(std::min(first, last));
    // With linking configured, the answer is that of the linking and may be false although the
    // group was made. The update below therefore goes by is_grouped.
    if (is_grouped && cfg_link_groups())
        result = nodes->link_group_node(std::min(first, last), get_link_type());
    if (is_grouped && has_at_least_one_basic_or_trigger_level()) emit updated(nullptr, BREQ_HINT_INSTANCES);
    update_modified_flag();
    return result;
}

// Sets the group's bit order from the way its bus is declared in the design. The group must be a
// heading's row with at least one member below it, as the first bit is read without a test.
void BREQ_TX_MANAGER::set_declared_order(int group) {
    MVR_TX_SIGNAL_NODES* const nodes = get_nodes(-1);
    std::vector<BREQ_BIT_NAME> bits;
    for (int row = group + 1; row < nodes->get_node_count() && is_group_member(row); ++row)
        bits.emplace_back(QString::fromUtf8(nodes->get_node_name(row)));
    const BREQ_DESIGN design(is_using_pre_synthesis_filter());
    const LOX_INSTANCE_NAME* const bus =
        design ? design->get_instance_name(bits.front().bus.toUtf8()) : nullptr;
    // Bits of different buses have no common direction, and a bus without a dimension has none at
    // all. The group's order is left alone then, as it is without a design.
    if (!bus || !bus->has_dimension() ||
        std::ranges::any_of(bits, [&](const BREQ_BIT_NAME& bit) { return bit.bus != bits.front().bus; }))
        return;
    // The left bound is the most significant one.
    nodes->set_node_lsb_to_msb(group, (bits.back().index <=> bits.front().index) ==
                                          (bus->get_left_bound() <=> bus->get_right_bound()));
}

// The basic link is always part of the result, and each setting adds its own bit. The bits are
// joined as an integer, hence the cast back.
MVR_DATA_GROUP_LINKING_TYPE BREQ_TX_MANAGER::get_link_type() {
    int mask = MVR_LINK_BASIC;
    if (cfg_link_properties()) mask |= MVR_LINK_BIT_ORDER;
    if (cfg_link_order()) mask |= MVR_LINK_WIRE_ORDER;
    if (cfg_link_mnemonics()) mask |= MVR_LINK_RADIX;
    return static_cast<MVR_DATA_GROUP_LINKING_TYPE>(mask);
}

bool BREQ_TX_MANAGER::ungroup_node(int node) {
    const bool is_ungrouped = get_nodes(-1)->ungroup_node(node);
    if (is_ungrouped && has_at_least_one_basic_or_trigger_level()) emit updated(nullptr, BREQ_HINT_INSTANCES);
    update_modified_flag();
    return is_ungrouped;
}

bool BREQ_TX_MANAGER::toggle_node(int node) {
    const bool is_toggled = get_nodes(-1)->toggle_node(node);
    update_modified_flag();
    return is_toggled;
}

// An empty alias removes the present one. A taken alias gets a number instead of being refused: if
// "clk" is taken, "clk (1)" is tried, then "clk (2)". The call in the loop's condition does the
// work, so the body is empty, and the row count bounds the tries should the list go on refusing.
// The answer for an alias that isn't empty is true, whichever form was set.
bool BREQ_TX_MANAGER::set_node_alias(int node, const QString& alias) {
    MVR_TX_SIGNAL_NODES* const nodes = get_nodes(-1);
    if (node < 0 || node >= nodes->get_node_count()) return false;
    bool result = true;
    if (alias.isEmpty()) result = nodes->set_node_alias(node, nullptr);
    // The list refuses a name that another node bears, and takes the node's own without a change.
    else if (alias != QString::fromUtf8(nodes->get_node_alias(node)) &&
             !nodes->set_node_alias(node, alias.toUtf8()))
        for (int i = 1; !nodes->set_node_alias(node, (alias + QString(" (%1)").arg(i)).toUtf8()) &&
                        i <= nodes->get_node_count();
             ++i) {
        }
    update_modified_flag();
    return result;
}

// Hands the list's answer through, so a setter can report it and update the flag in one statement.
bool BREQ_TX_MANAGER::mark_if(bool is_changed) {
    if (is_changed) update_modified_flag();
    return is_changed;
}

bool BREQ_TX_MANAGER::set_node_group_display_type(int node, MVR_DATA_GROUP_DISPLAY_TYPE type) {
    return mark_if(get_nodes(-1)->set_node_group_display_type(node, type));
}

bool BREQ_TX_MANAGER::set_node_mnemonics_table_name(int node, const QString& name) {
    return mark_if(get_nodes(-1)->set_node_mnemonics_table_name(node, name.toUtf8()));
}

bool BREQ_TX_MANAGER::set_node_lsb_to_msb(int node, bool lsb_to_msb) {
    return mark_if(get_nodes(-1)->set_node_lsb_to_msb(node, lsb_to_msb));
}

// An empty name is turned down without a message, and one that the list refuses with a message.
// The views are told only after a rename that took place.
bool BREQ_TX_MANAGER::rename_group(int node, const QString& name) {
    if (name.isEmpty()) return false;
    if (!get_nodes(-1)->set_group_node_name(node, name.toUtf8())) {
        tell(breq_msg_obreq_duplicate_name());
        return false;
    }
    update_modified_flag();
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_HIERARCHY);
    return true;
}

// Whether the rename worked is judged by reading the name back, not by the list's answer. A
// clock's name is never offered to the list, so it ends in the same message as a taken name. An
// empty or unchanged name returns false silently. False alone thus doesn't tell a caller that the
// name stayed the same.
bool BREQ_TX_MANAGER::rename_node(int node, const QString& typed) {
    const QString name = get_short_name(typed);
    const auto has_name = [&] { return name == QString::fromUtf8(get_nodes(-1)->get_node_name(node)); };
    if (name.isEmpty() || has_name()) return false;
    // The data tab's list answers false also after a rename.
    const bool result = !is_clock(name) && get_nodes(-1)->set_node_name(node, name.toUtf8());
    if (!has_name()) {
        tell(breq_msg_obreq_duplicate_name());
        return false;
    }
    check_node_validity(-1);
    update_modified_flag();
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_ACTION_ENDED | BREQ_HINT_HIERARCHY);
    return result;
}

// Switches the data half of the capture type and keeps the trigger half: trigger becomes both, and
// both becomes trigger. A node of any other type starts to capture data.
bool BREQ_TX_MANAGER::toggle_data(int node) {
    MVR_DATA_WIRE_CAPTURE_TYPE type = MVR_WTYPE_DATA;
    switch (get_node_capture_type(node)) {
    case MVR_WTYPE_DATA:
        // Without data this node would have neither half left, and no named type used here stands
        // for that.
        type = SWITCH_OVER;
        break;
    case MVR_WTYPE_TRIGGER:
        type = MVR_WTYPE_BOTH;
        break;
    case MVR_WTYPE_BOTH:
        type = MVR_WTYPE_TRIGGER;
        break;
    default:
        break;
    }
    return set_node_capture_type(node, type);
}

// The mirror image of toggle_data: here the trigger half changes and the data half stays.
bool BREQ_TX_MANAGER::toggle_trigger(int node) {
    MVR_DATA_WIRE_CAPTURE_TYPE type = MVR_WTYPE_TRIGGER;
    switch (get_node_capture_type(node)) {
    case MVR_WTYPE_DATA:
        type = MVR_WTYPE_BOTH;
        break;
    case MVR_WTYPE_TRIGGER:
        type = SWITCH_OVER;
        break;
    case MVR_WTYPE_BOTH:
        type = MVR_WTYPE_DATA;
        break;
    default:
        break;
    }
    return set_node_capture_type(node, type);
}

// Writes to the list that get_node_capture_type reads, so the two toggles work on one and the same
// row.
bool BREQ_TX_MANAGER::set_node_capture_type(int node, MVR_DATA_WIRE_CAPTURE_TYPE type) {
    return mark_if(get_trigger_nodes(-1)->set_node_capture_type(node, type));
}

bool BREQ_TX_MANAGER::set_node_tap_mode(int node, MVR_DATA_WIRE_TAP_MODE mode) {
    return mark_if(get_trigger_nodes(-1)->set_node_tap_mode(node, mode));
}

// An advanced tap is left as it is, and the flag isn't touched. Otherwise a classic tap becomes
// probe-only, and any other mode becomes classic.
bool BREQ_TX_MANAGER::toggle_node_tap_mode(int node) {
    MVR_TX_TRIGGER* const nodes = get_trigger_nodes(-1);
    const MVR_DATA_WIRE_TAP_MODE mode = nodes->get_tap_mode(node);
    if (mode == MVR_MTYPE_ADVANCED_TAP) return false;
    const bool result = nodes->set_node_tap_mode(node, mode == MVR_MTYPE_CLASSIC_TAP ? MVR_MTYPE_PROBEONLY_TAP
                                                                                     : MVR_MTYPE_CLASSIC_TAP);
    update_modified_flag();
    return result;
}

void BREQ_TX_MANAGER::sync_upon_capture_type_change() {
    if (m_tx_trigger) m_tx_trigger->sync_upon_capture_type_change();
}

// The flags may have several of these bits set, so the order of the list is the order of
// precedence: a name marked both as an input pin and as a register counts as an input pin.
MVR_DATA_SIGNAL_TYPE BREQ_TX_MANAGER::get_type(unsigned flags) {
    // A register that is a memory, too, counts as a register.
    for (const MVR_DATA_SIGNAL_TYPE type :
         {MVR_STYPE_INPUT_PIN, MVR_STYPE_OUTPUT_PIN, MVR_STYPE_BIDIR_PIN, MVR_STYPE_REGISTER,
          MVR_STYPE_COMBINATORIAL, MVR_STYPE_MEMORY, MVR_STYPE_MACHINE})
        if (flags & static_cast<unsigned>(type)) return type;
    return MVR_STYPE_UNKNOWN;
}

MVR_DATA_SIGNAL_TYPE BREQ_TX_MANAGER::get_type(const LOX_INSTANCE_NAME* name) {
    return name ? get_type(name->get_flags().value()) : MVR_STYPE_UNKNOWN;
}
