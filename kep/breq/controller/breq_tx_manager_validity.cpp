/*
 * Finds out which tapped nodes and clocks still exist in the design, and answers what the node
 * lists ask about validity and visibility. check_node_validity() compares the names with one or
 * two stages of the design, stores the marks in the signal sets and triggers, and emits updated()
 * when the overall result flips. The queries further down only read those marks and the types of
 * the nodes.
 */
#include "breq_design.h"
#include "breq_tx_manager.h"

#include <cstring>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <yux_zeb.h>

bool BREQ_TX_MANAGER::check_node_partition(const QString& name, MVR_DATA_WIRE_TAP_MODE mode) {
    return !m_node_messages.check_partition(name.toStdString(), mode);
}

// Called once for each name and then with null, which ends the series and shows what has been
// gathered.
void BREQ_TX_MANAGER::show_untappable_msg(const char* name) {
    if (name)
        m_node_messages.add_untappable(name);
    else
        show_node_messages();
}

bool BREQ_TX_MANAGER::check_node_validity(int row) {
    bool has_invalid = false;
    // Without an open project, or for a generated instance, there is no design to compare with,
    // and the result is that nothing is invalid.
    if (ZEB_MANAGER::get_zeb_manager()->is_project_open() && !is_gallowin_generated()) {
        // Incremental compilation takes post-fitting nodes from what the last one made.
        const bool is_incremental = is_incremental_compile();
        has_invalid = check_nodes_of_stage(row, false, is_incremental);
        if (is_incremental) has_invalid |= check_nodes_of_stage(row, true, true);
    }
    // Only a change of the overall result is announced, so repeated checks with the same outcome
    // don't refresh the windows.
    if (has_invalid != m_has_invalid_nodes) {
        m_has_invalid_nodes = has_invalid;
        emit updated(nullptr,
                     BREQ_HINT_REFRESH | BREQ_HINT_VALIDITY | BREQ_HINT_INSTANCES | BREQ_HINT_TRIGGER);
    }
    return has_invalid;
}

// Checks one row, or all rows for -1, against one stage. An incremental compilation needs two
// passes, each taking the nodes of its own stage; otherwise a single pass takes them all.
bool BREQ_TX_MANAGER::check_nodes_of_stage(int row, bool post_fitting, bool is_incremental) {
    const BREQ_DESIGN design(!post_fitting);
    bool has_invalid = false;
    const auto is_missing = [&](const char* name) {
        if (!design) return false; // only the compilation can tell
        const LOX_INSTANCE_NAME* found = design.get_root()->find_in_descendants(name, false);
        // A name that belongs to something other than a signal counts as missing, and so does a
        // node without the post-fitting flag in the post-fitting pass.
        const bool is_there =
            found && found->is_signal() && (!post_fitting || found->check_flag(LOX_NAME_POST_FITTING));
        has_invalid |= !is_there;
        return !is_there;
    };
    // The first commit gives a missing clock this name, and the compilation makes its pin.
    constexpr std::string_view AUTOMATIC_CLOCK = "auto_wdk_external_clock";

    const int first = row == -1 ? 0 : row;
    const int last = row == -1 ? get_num_instances() - 1 : row;
    for (int i = first; i <= last; ++i) {
        MVR_TX_SIGNAL_SET* const signal_set = get_signal_nodes(i);
        // The clock source may be null, which can't be put into a string_view. As the view spans a
        // whole C string, its data() can be passed on as a name below.
        const std::string_view clock = signal_set->get_clock_source() ? signal_set->get_clock_source() : "";
        if (clock.empty() || clock.starts_with(AUTOMATIC_CLOCK))
            signal_set->set_clock_source_invalid(false);
        else if (!is_incremental || signal_set->is_clock_source_post_fitting() == post_fitting)
            signal_set->set_clock_source_invalid(is_missing(clock.data()));
        MVR_TX_TRIGGER* const nodes = get_trigger_nodes(i);
        for (int node = 0; node < nodes->get_node_count(); ++node) {
            const bool is_post_fitting = nodes->get_tap_mode(node) == MVR_MTYPE_PROBEONLY_TAP;
            // Group rows are no nodes of the design, so only their members are looked up. Nodes of
            // the other stage keep the mark from their own pass.
            if (is_parent_item(node, i) || (is_incremental && is_post_fitting != post_fitting)) continue;
            const bool is_invalid = is_missing(nodes->get_node_name(node));
            if (nodes->is_node_invalid(node) != is_invalid) nodes->set_node_invalid(node, is_invalid);
        }
    }
    return has_invalid;
}

bool BREQ_TX_MANAGER::is_node_invalid(int node) const {
    const MVR_TX_TRIGGER* const nodes = get_trigger_nodes(-1);
    // In setup mode, a row is also the index in the trigger. On the other tab, the node is found
    // by its name, and one without a name or a match counts as valid.
    if (is_setup_mode()) return nodes->is_node_invalid(node);
    // The tabs have different rows.
    const char* name = get_signal_nodes(-1)->get_node_name(node);
    for (int i = 0; name && i < nodes->get_node_count(); ++i)
        if (std::strcmp(nodes->get_node_name(i), name) == 0) return nodes->is_node_invalid(i);
    return false;
}

bool BREQ_TX_MANAGER::is_clock(const QString& node_name) const {
    // An empty name must be excluded, as it would equal a clock source that isn't set.
    return m_tx_signal_set && !node_name.isEmpty() &&
           node_name == QString::fromUtf8(m_tx_signal_set->get_clock_source());
}

bool BREQ_TX_MANAGER::is_clock_invalid() const {
    return is_setup_mode() && m_tx_signal_set && m_tx_signal_set->is_clock_source_invalid();
}

bool BREQ_TX_MANAGER::is_clock_post_fitting() const {
    return is_setup_mode() && m_tx_signal_set && m_tx_signal_set->is_clock_source_post_fitting();
}

// For -1, tells whether the whole list is hidden, which an empty list is not. A group is hidden if
// none of its members is of use: with a group at 4 and members 5 and 6, a useful 6 keeps row 4
// visible although 5 is hidden.
template <class CONDITION> bool BREQ_TX_MANAGER::is_hidden(int node, CONDITION&& is_of_use) const {
    const int count = get_node_count();
    if (node == -1) {
        for (int i = 0; i < count; ++i)
            if (!is_hidden(i, is_of_use)) return false;
        return count > 0;
    }
    if (!is_group_node(node)) return !is_of_use(node);
    // The members end at the first row that isn't one, or at the end of the list.
    while (++node < count && is_group_member(node))
        if (is_of_use(node)) return false;
    return true;
}

bool BREQ_TX_MANAGER::is_node_hidden_in_storage_qualifier_mode(int node) const {
    return is_hidden(node, [this](int i) { return get_nodes(-1)->is_storage_qualifier_type(i); });
}

bool BREQ_TX_MANAGER::is_node_hidden_in_advanced_mode(int node) const {
    return is_hidden(node, [this](int i) {
        const MVR_DATA_WIRE_CAPTURE_TYPE type = get_nodes(-1)->get_capture_type(i);
        return type == MVR_WTYPE_TRIGGER || type == MVR_WTYPE_BOTH;
    });
}
