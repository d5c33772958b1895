/*
 * Adds signals, buses and arrays to the trigger node list, from picks in the node finder or from
 * plain names. The insert_node overloads break a name down, by the design's hierarchy where it is
 * found there and else by the bounds that came with it, until single signals reach the overload
 * that appends one row. A bus is grouped from the rows appended since a remembered index, so
 * nothing else may add or remove rows in between. Notes about nodes pile up in m_node_messages
 * during a batch and are shown at its end.
 */
#include "breq_design.h"
#include "breq_messages.h"
#include "breq_tx_manager.h"
#include "breq_window.h"

#include <algorithm>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <QSet>
#include <tool_functions.h>
#include <yux_zeb.h>

namespace {

constexpr int SINGLE_NODE = 0;
constexpr int UNTAPPABLE_KIND = 3;

MVR_DATA_WIRE_TAP_MODE get_tap_mode(const MIVQ_INSTANCE_NAME& name) {
    return name.get_flags() & MIVQ_INSTANCE_NAME::POST_FITTING ? MVR_MTYPE_PROBEONLY_TAP
                                                               : MVR_MTYPE_CLASSIC_TAP;
}

// The bits of a bus, from the first bound to the second; none when there are too many for an instance.
QStringList get_bits(const QString& bus, std::pair<int, int> first, std::pair<int, int> second) {
    constexpr long long LIMIT = BREQ_TX_MANAGER::MAX_NODES;
    const auto [from, to] = first;
    const bool has_second = second.first >= 1 && second.second >= 1;
    const long long rows = std::abs(static_cast<long long>(to) - from) + 1;
    const long long columns =
        has_second ? std::abs(static_cast<long long>(second.second) - second.first) + 1 : 1;
    // Each size is compared alone before the product is formed: two sizes near 2^32 would overflow
    // even a long long when multiplied.
    if (rows > LIMIT || columns > LIMIT || rows * columns > LIMIT) return {};
    QStringList bits;
    for (int i = 0; i < rows; ++i) {
        // Counts from the first bound towards the second, whichever is larger: {7, 4} gives [7],
        // [6], [5], [4] and {0, 2} gives [0], [1], [2].
        const QString bit = bus + QString("[%1]").arg(from < to ? from + i : from - i);
        if (has_second)
            bits += get_bits(bit, second, {});
        else
            bits += bit;
    }
    return bits;
}

// Of a bus or an array.
int count_signals(const LOX_INSTANCE_NAME& name) {
    // Only names without a dimension count, so an array of 4 buses with 8 bits each gives 4 * 8 =
    // 32.
    int count = name.has_dimension() ? 0 : 1;
    for (const LOX_INSTANCE_NAME* member : name.get_members())
        count += count_signals(*member);
    return count;
}

} // namespace

void BREQ_TX_MANAGER::show_node_messages() {
    after_action([this] { m_node_messages.show(); });
}

void BREQ_TX_MANAGER::store_top_entity(const LOX_ACTION_PT_INSTANCE& design) {
    const char* top_entity = design.get_assignment(ZEB_VARIABLE_TOP_ENTITY);
    if (top_entity) get_signal_nodes(-1)->set_top_entity_name(top_entity);
}

// Appends one row. False means that none was added, because the name is the clock or append_node
// refused it. Notes about untappable nodes are only collected here; batch callers such as
// insert_nodes show them.
bool BREQ_TX_MANAGER::insert_node(const QString& name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode,
                                  bool allow_duplicate_node_name) {
    if (is_clock(name)) {
        tell(breq_msg_obreq_clk_conflict(name.toUtf8()));
        return false;
    }
    MVR_TX_TRIGGER* const nodes = get_trigger_nodes(-1);
    const bool has_design = m_window && !m_window->is_main_window();
    const BREQ_ACTION_GUARD guard(this);
    if (const BREQ_DESIGN design(is_using_pre_synthesis_filter()); design) store_top_entity(*design);
    if (!nodes->append_node(name.toUtf8(), type, mode, allow_duplicate_node_name)) return false;
    if (!has_design) return true;
    if (is_incremental_compile())
        check_node_partition(name, mode);
    else if (mode != MVR_MTYPE_CLASSIC_TAP)
        m_node_messages.add_untappable(name.toStdString());
    return true;
}

// Turns the rows from first to the end of the list into one group and returns its row, which is
// first again, with the members after it. Returns -1 if no row was appended or the rows can't be
// grouped.
int BREQ_TX_MANAGER::group_new_nodes(int first, const QString& group, bool is_lsb_first,
                                     bool has_further_rows) {
    MVR_TX_TRIGGER* const nodes = get_trigger_nodes(-1);
    const int count = nodes->get_node_count() - first;
    if (count == 0 || !nodes->group_node(first, first + count - 1, nullptr)) return -1;
    // The name may belong to a node already.
    QString free_name = group;
    // Tries bus, bus (1), bus (2) and so on. With n rows in the list, up to n + 1 different names
    // are tried, so one is left even if each row holds another of them.
    for (int i = 1; !nodes->set_group_node_name(first, free_name.toUtf8()) && i <= nodes->get_node_count();
         ++i)
        free_name = group + QString(" (%1)").arg(i);
    nodes->set_node_lsb_to_msb(first, is_lsb_first);
    // A signal that was there already has several rows in a data tab of its own: its last one is meant.
    if (has_further_rows && !m_tx_session->is_using_gen2_code_base())
        group_new_data_rows(count, first);
    else if (cfg_link_groups())
        nodes->link_group_node(first, get_link_type());
    return first;
}

// Repeats the trigger group in the data tab with the last rows there: with 20 data rows and 8 new
// nodes it starts at row 12. The name is copied, so the trigger group needs its final name before
// this call.
void BREQ_TX_MANAGER::group_new_data_rows(int count, int trigger_group) {
    MVR_TX_TRIGGER* const nodes = get_trigger_nodes(-1);
    MVR_TX_SIGNAL_SET* const data_rows = get_signal_nodes(-1);
    const int first = data_rows->get_node_count() - count;
    if (first < 0 || !data_rows->group_node(first, first + count - 1, nullptr)) return;
    data_rows->set_group_node_name(first, nodes->get_node_name(trigger_group));
    data_rows->set_node_lsb_to_msb(first, nodes->is_node_lsb_to_msb(trigger_group));
    data_rows->set_group_node_link_type(first, get_link_type());
    nodes->set_group_node_link_type(trigger_group, get_link_type());
}

// Names that insert_node refuses are left out and the others still form the group; if none is
// accepted, the result is -1.
int BREQ_TX_MANAGER::insert_nodes(const QString& group, const QStringList& names, MVR_DATA_WIRE_TAP_MODE mode,
                                  bool allow_duplicate_node_name) {
    if (names.isEmpty() || names.size() > MAX_NODES) return -1;
    const BREQ_ACTION_GUARD guard(this);
    const int first = get_trigger_node_count(-1);
    for (const QString& name : names)
        insert_node(name, MVR_STYPE_MACHINE, mode, allow_duplicate_node_name);
    const int row = group_new_nodes(first, group, true, allow_duplicate_node_name);
    if (row < 0) return -1;
    update_modified_flag();
    // The list that is shown may have other rows.
    return find_group(get_trigger_nodes(-1)->get_node_name(row));
}

// Searches from the end, so of several groups with this name the last one is found.
int BREQ_TX_MANAGER::find_group(const std::string& name) const {
    for (int node = get_node_count() - 1; node >= 0; --node)
        if (is_group_node(node) && name == get_nodes(-1)->get_node_name(node)) return node;
    return -1;
}

// Appends all bits even if some are in the list already, so that the new group is complete: with 3
// of 8 bits present, 8 rows are added and 3 of them are allowed as duplicates. If all are present,
// nothing is added.
bool BREQ_TX_MANAGER::insert_bus(const QString& name, const QStringList& bits, MVR_DATA_SIGNAL_TYPE type,
                                 MVR_DATA_WIRE_TAP_MODE mode) {
    // get_bits gives an empty list for a bus over the limit.
    if (bits.isEmpty()) {
        tell(breq_msg_obreq_limit_passed());
        return false;
    }
    // The clock is no signal, and without it the bus would show other values.
    const auto clock = std::ranges::find_if(bits, [this](const QString& bit) { return is_clock(bit); });
    // insert_node reports the clock conflict and returns false, so nothing of the bus is added.
    if (clock != bits.end()) return insert_node(*clock, type, mode, false);
    const MVR_TX_TRIGGER* const nodes = get_trigger_nodes(-1);
    QSet<QString> names;
    for (int node = 0; node < nodes->get_node_count(); ++node)
        if (!is_parent_item(node, -1)) names += QString::fromUtf8(nodes->get_node_name(node));
    const auto count = std::ranges::count_if(bits, [&](const QString& bit) { return names.contains(bit); });
    if (count == bits.size()) return false;
    const BREQ_ACTION_GUARD guard(this);
    // The bus itself is no signal, though it may have been added as one before the first compilation.
    delete_signal(name);
    // Read after delete_signal, which may shift the rows.
    const int first = nodes->get_node_count();
    for (const QString& bit : bits)
        insert_node(bit, type, mode, names.contains(bit));
    return group_new_nodes(first, name, false, count > 0) >= 0;
}

bool BREQ_TX_MANAGER::insert_node(const MIVQ_INSTANCE_NAME& name) {
    const QString short_name = get_short_name(name.get_name());
    if (short_name.isEmpty() || name.get_node_type() == UNTAPPABLE_KIND) return false;
    const MVR_DATA_SIGNAL_TYPE type = get_type(name.get_flags());
    if (name.get_node_type() == SINGLE_NODE) return insert_node(short_name, type, get_tap_mode(name), false);

    // The design knows whether the bits are buses themselves.
    if (const BREQ_DESIGN design(is_using_pre_synthesis_filter());
        design && design->get_instance_name(short_name.toUtf8()))
        return insert_node(short_name, get_tap_mode(name));
    // The bounds in the pick are the fallback for when the design can't be opened or doesn't have
    // the name.
    return insert_bus(short_name,
                      get_bits(short_name, name.get_first_dimension(), name.get_second_dimension()), type,
                      get_tap_mode(name));
}

bool BREQ_TX_MANAGER::insert_nodes(const MIVQ_INSTANCE_NAME_LIST& names) {
    if (names.isEmpty()) return true;
    // The first name decides for the whole list how the design is opened, while the tap mode still
    // follows each name's own flags.
    m_pre_synthesis_filter = !(names.first().get_flags() & MIVQ_INSTANCE_NAME::POST_FITTING);
    bool is_full = false;
    {
        const BREQ_ACTION_GUARD guard(this);
        for (const MIVQ_INSTANCE_NAME& name : names) {
            // Looked at before each name, so the message about the limit comes up only when a name
            // was left out.
            is_full = get_trigger_node_count(-1) >= MAX_NODES;
            if (is_full) break;
            insert_node(name);
        }
    }
    show_node_messages();
    check_node_validity(-1);
    if (is_full) tell(breq_msg_obreq_limit_passed());
    return true;
}

// Goes by what the design has under the name: a plain signal is appended, a bus of plain signals
// goes to insert_bus, and anything deeper is split into its members, each of which comes back
// here.
bool BREQ_TX_MANAGER::insert_node(const QString& name, MVR_DATA_WIRE_TAP_MODE mode) {
    const BREQ_DESIGN design(is_using_pre_synthesis_filter());
    const QString short_name = get_short_name(name);
    const LOX_INSTANCE_NAME* const found = design ? design->get_instance_name(short_name.toUtf8()) : nullptr;
    // What the design doesn't have yet may be the bus that is there.
    if (!found)
        return find_group(short_name.toStdString()) < 0 &&
               insert_node(short_name, MVR_STYPE_UNKNOWN, mode, false);
    if (found == design.get_root()) return false;
    if (!found->has_dimension()) return insert_node(short_name, get_type(found), mode, false);
    const std::vector<LOX_INSTANCE_NAME*>& members = found->get_members();
    if (std::ranges::none_of(members, &LOX_INSTANCE_NAME::has_dimension))
        return insert_bus(short_name,
                          get_bits(QString::fromStdString(found->get_short_hpath()),
                                   {found->get_left_bound(), found->get_right_bound()}, {}),
                          get_type(found), mode);
    // Counted over all levels up front, so that an array over the limit is refused whole instead
    // of being added in part.
    if (count_signals(*found) > MAX_NODES) {
        tell(breq_msg_obreq_limit_passed());
        return false;
    }
    const BREQ_ACTION_GUARD guard(this);
    bool is_inserted = delete_signal(short_name); // added before the first compilation, too
    for (const LOX_INSTANCE_NAME* member : members)
        is_inserted |= insert_node(QString::fromStdString(member->get_short_hpath()), mode);
    return is_inserted;
}

bool BREQ_TX_MANAGER::insert_named_nodes(const QStringList& names) {
    const MVR_DATA_WIRE_TAP_MODE mode =
        is_incremental_compile() ? MVR_MTYPE_PROBEONLY_TAP : MVR_MTYPE_CLASSIC_TAP;
    bool are_inserted = true;
    bool is_full = false;
    {
        const BREQ_ACTION_GUARD guard(this);
        for (const QString& name : names) {
            is_full = get_trigger_node_count(-1) >= MAX_NODES;
            if (is_full) break;
            // &= has no short circuit, so the names after a failed one are still tried.
            are_inserted &= insert_node(name, mode);
        }
    }
    check_node_validity(-1);
    show_node_messages();
    if (is_full) breq_msg_obreq_limit_passed()->prompt();
    return are_inserted && !is_full;
}

// --- the node finder ---

MIVQ_INSTANCE_NAME_LIST BREQ_TX_MANAGER::ask_for_nodes() const {
    MIVQ_INSTANCE_NAME_LIST picked;
    const QString title =
        is_using_pre_synthesis_filter() ? "Wendrak II: pre-synthesis" : "Wendrak II: post-fitting";
    hob_call_tool(NIFQ_NODE_FINDER, get_frame_wnd(), &picked, title);
    return picked;
}

void BREQ_TX_MANAGER::on_node_insert() {
    if (!m_tx_instance) return;
    if (get_int_state(-1, BREQ_WINDOW::ACTIVE_TAB, -1) != BREQ_WINDOW::TAB_SETUP) {
        show_tab({BREQ_WINDOW::TAB_SETUP});
        emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT);
    }
    const MIVQ_INSTANCE_NAME_LIST picked = ask_for_nodes();
    // The instance was there before the finder opened, but may be gone when it returns.
    if (!m_tx_instance) return;
    insert_nodes(picked);
    emit updated(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER | BREQ_HINT_HIERARCHY | BREQ_HINT_CONFIG);
}

// Uses the first pick only and appends nothing. name and post_fitting are already written when the
// check for an output pin fails, so callers must go by the return value.
bool BREQ_TX_MANAGER::get_nif_node(QString* name, NODE_TYPE type, BREQ_IS_POST_FITTING_TYPE* post_fitting) {
    const MIVQ_INSTANCE_NAME_LIST picked = ask_for_nodes();
    if (picked.isEmpty() || !m_tx_instance) return false;
    const MIVQ_INSTANCE_NAME& node = picked.first();
    if (node.get_node_type() != SINGLE_NODE) {
        breq_msg_obreq_no_bus_node_allowed()->prompt();
        return false;
    }
    const MVR_DATA_WIRE_TAP_MODE mode = get_tap_mode(node);
    *name = get_short_name(node.get_name());
    m_pre_synthesis_filter = mode == MVR_MTYPE_CLASSIC_TAP;
    if (post_fitting) *post_fitting = m_pre_synthesis_filter ? BREQ_PRE_SYNTHESIS : BREQ_POST_FITTING;
    if (type == NODE_TYPE_TRIGGER_OUT && !(node.get_flags() & MIVQ_INSTANCE_NAME::OUTPUT_PIN)) {
        breq_msg_obreq_invalid_wendrak_trigger_out_assignment_item(name->toUtf8())->prompt();
        return false;
    }
    if (is_incremental_compile())
        check_node_partition(*name, mode);
    else if (mode != MVR_MTYPE_CLASSIC_TAP)
        m_node_messages.add_untappable(name->toStdString());
    show_node_messages();
    return true;
}
