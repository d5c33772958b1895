/*
 * Keeps the trees of the setup tab and the data tab in step. A change is made in one tree and
 * carried to m_other, mostly by calls qualified with BASE, which do not come back here and so
 * cannot go round in a circle. Signals are matched by name, linked groups by name and link mask,
 * so a partner has to be looked up before a change to what it is found by. The setup tab's tree
 * decides on names, since data tab rows hold none. m_other is used without a check, so set_other()
 * must have been called.
 */
#include "mvr_tx_node_tree_gen1.h"

#include "mvr_tx_change_status.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <ranges>
#include <set>

namespace {

using NODE = MVR_TX_NODE_TREE_GEN1::NODE;

constexpr const char* DATA_INPUT = "is_data_input";
constexpr const char* SETUP_TAB_ONLY = "is_setup_view_only";

// What links two groups in a value that they show.
int get_link_for(const char* name, const char* value) {
    const std::string_view text = name;
    if (text == "order") return MVR_LINK_BIT_ORDER;
    // Each has plug-in settings of its own.
    const bool is_plugin = std::strcmp(value, mvr_tx_to_text(MVR_GTYPE_MNEMONICS_PLUG_IN)) == 0;
    // A name that gives no link makes find_linked_group() return null, and the value then stays in
    // one tree.
    return text == "mnemonics" || (text == "radix" && !is_plugin) ? MVR_LINK_RADIX : MVR_LINK_NONE;
}

} // namespace

// ---- Loading

void MVR_TX_NODE_TREE_GEN1::clear() {
    BASE::clear();
    // The other tree's own clear() would call this one again without end.
    m_other->BASE::clear();
}

void MVR_TX_NODE_TREE_GEN1::load_plugin_mnemonics(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* presentation) {
    BASE::load_plugin_mnemonics(presentation);
    // From here both trees use one set, which is why is_plugin_used() has to ask both of them.
    m_other->m_plugin_mnemonics = m_plugin_mnemonics;
}

bool MVR_TX_NODE_TREE_GEN1::is_plugin_used(const std::string& id) const {
    return BASE::is_plugin_used(id) || m_other->BASE::is_plugin_used(id);
}

void MVR_TX_NODE_TREE_GEN1::load_missing_rows() {
    // The nodes were loaded past the lists, so the lists are dropped before the signals are looked
    // up.
    rows_changed();
    NODE* last = get_front();
    while (last && last->get_next_sibling())
        last = last->get_next_sibling();
    // get_signals() gives each name once. So no signal gets two rows, though the lists do not know
    // the new rows until the end of the loop.
    for (NODE* signal : m_other->get_signals()) {
        if (find_signal(mvr_tx_get_text(signal, "name"))) continue;
        NODE* row = create_row(signal);
        if (last)
            last->insert_after(row);
        else
            get_front_holder()->set_front(row);
        last = row;
    }
    rows_changed();
}

// ---- Signals

NODE* MVR_TX_NODE_TREE_GEN1::find_signal(const std::string& name) const {
    // The first appearance in tree order stands for the signal.
    const NODES& appearances = get_appearances(name);
    return appearances.empty() ? nullptr : appearances.front();
}

NODE* MVR_TX_NODE_TREE_GEN1::create_row(NODE* signal) const {
    NODE* row = get_node_factory()->create_node();
    mvr_tx_copy_attributes(*row->get_attributes(), *signal->get_attributes());
    // With this mark the row holds no name of its own, so renaming or removing it leaves the name
    // set alone.
    row->get_attributes()->set_value("is_data_view_only", "true");
    return row;
}

int MVR_TX_NODE_TREE_GEN1::count_rows(const std::string& signal) const {
    // Hidden rows are appearances too but do not count.
    return static_cast<int>(
        std::ranges::count_if(get_appearances(signal), MVR_TX_GENERIC_NODE_ITERATOR::is_data_tab_node));
}

bool MVR_TX_NODE_TREE_GEN1::set_wire_value(NODE* signal, const char* name, const char* value) {
    if (signal->has_child()) return BASE::set_wire_value(signal, name, value);
    const std::string signal_name = mvr_tx_get_text(signal, "name");
    bool is_changed = set_signal_value(signal, name, value);
    // The other tree gets the plain setter, for its set_wire_value() would come back here.
    if (NODE* other = m_other->find_signal(signal_name))
        is_changed |= m_other->set_signal_value(other, name, value);
    if (!is_changed) return false;
    // Data that is captured from now on has a row.
    MVR_TX_NODE_TREE_GEN1& data_tab = m_is_setup_tab ? *m_other : *this;
    // When the data input changes and the data tab shows no row of the signal, its first row loses
    // the mark that hides it. A row that is shown already makes this needless.
    if (NODE* row = data_tab.find_signal(signal_name);
        row && std::strcmp(name, DATA_INPUT) == 0 && data_tab.count_rows(signal_name) == 0)
        data_tab.set_value(row, SETUP_TAB_ONLY, false);
    // Only the other tree's lists are dropped here. Those of this tree are left to the caller, as
    // in add_further_row().
    m_other->inputs_changed();
    return true;
}

bool MVR_TX_NODE_TREE_GEN1::rename_signal(NODE* node, const char* name) {
    // A copy, since the node itself gets the new name before the other tree is searched for the
    // old one.
    const std::string old_name = mvr_tx_get_text(node, "name");
    // The setup tab holds the names and can refuse, so a rename from the data tab starts there and
    // comes back through rename_appearances().
    if (!m_is_setup_tab) {
        NODE* signal = m_other->find_signal(old_name);
        return signal && m_other->rename_signal(signal, name);
    }
    if (!BASE::rename_signal(node, name)) return false;
    m_other->rename_appearances(old_name, name);
    return true;
}

bool MVR_TX_NODE_TREE_GEN1::set_alias(NODE* node, const char* alias) {
    MVR_TX_NODE_TREE_GEN1& setup_tab = m_is_setup_tab ? *this : *m_other;
    MVR_TX_NODE_TREE_GEN1& data_tab = m_is_setup_tab ? *m_other : *this;
    if (!node->has_child()) {
        const std::string name = mvr_tx_get_text(node, "name");
        NODE* signal = m_is_setup_tab ? node : setup_tab.find_signal(name);
        // The setup tab comes first: if the alias is taken, no row has been touched yet.
        if (!signal || !setup_tab.BASE::set_alias(signal, alias)) return false;
        for (NODE* row : data_tab.get_appearances(name))
            data_tab.BASE::set_alias(row, alias);
        return true;
    }
    if (std::strcmp(mvr_tx_get_text(node, "alias"), alias) == 0) return true;
    NODE* linked = find_linked_group(node);
    if (!linked) return BASE::set_alias(node, alias);
    // The data tab gets a free alias in place of a taken one, while the setup tab is refused. An
    // empty alias needs no search, for it is never held.
    const std::string free = m_is_setup_tab || !*alias ? alias : setup_tab.make_free_name(alias);
    // Setup tab first again, so a refusal leaves the data tab's group as it was.
    return setup_tab.BASE::set_alias(m_is_setup_tab ? node : linked, free.c_str()) &&
           data_tab.BASE::set_alias(m_is_setup_tab ? linked : node, free.c_str());
}

void MVR_TX_NODE_TREE_GEN1::append_signal(const char* name, MVR_DATA_SIGNAL_TYPE type,
                                          MVR_DATA_WIRE_TAP_MODE mode, bool is_shared) {
    if (!m_is_setup_tab) {
        // For a signal that is not there yet the setup tab does the work, and its append_row()
        // call below brings the row to this tree.
        if (NODE* signal = m_other->find_signal(name))
            add_further_row(signal);
        else
            m_other->append_signal(name, type, mode, is_shared);
        return;
    }
    // Asked before the signal is added, for afterwards the name is always found.
    const bool is_new = !find_signal(name);
    BASE::append_signal(name, type, mode, is_shared);
    // The newest appearance is the last one, since rows are appended at the end of the top level.
    NODE* signal = get_appearances(name).back();
    if (is_new)
        for (const char* mark : {"is_transition_enabled", "pwr_is_transition_enabled"})
            signal->get_attributes()->set_value(mark, "false");
    m_other->append_row(m_other->create_row(signal));
}

// Shows one more row of a signal in the data tab. Hidden rows get the setup-only mark first,
// because turning the data input on would otherwise bring them up along with the new row.
void MVR_TX_NODE_TREE_GEN1::add_further_row(NODE* signal) {
    const std::string name = mvr_tx_get_text(signal, "name");
    // Callers count on the new row being the only one that appears.
    for (NODE* hidden : get_appearances(name))
        if (!MVR_TX_GENERIC_NODE_ITERATOR::is_data_tab_node(hidden)) set_value(hidden, SETUP_TAB_ONLY, true);
    NODE* row = create_row(signal);
    // The copy may have brought the hiding mark with it.
    row->get_attributes()->set_value(SETUP_TAB_ONLY, "false");
    append_row(row);
    get_change_status()->raise(MVR_TX_CHANGE_PRESENTATION);
    // False when the signal captures data already. Then only the presentation has changed, and no
    // signal flag is raised.
    if (!set_wire_value(row, DATA_INPUT, true)) return;
    inputs_changed();
    raise_signal_flag(row);
}

void MVR_TX_NODE_TREE_GEN1::remove(const NODES& nodes) {
    if (!m_is_setup_tab) {
        BASE::remove(nodes);
        return;
    }
    // Names and linked groups are gathered before the removal, while the groups still have their
    // members and their links.
    std::set<std::string> names;
    NODES linked;
    for (NODE* node : nodes) {
        for (NODE* signal : node->has_child() ? get_members(node) : NODES{node})
            names.insert(mvr_tx_get_text(signal, "name"));
        if (NODE* group = find_linked_group(node)) linked.push_back(group);
    }
    BASE::remove(nodes);

    NODES rows;
    // Rows go only when the setup tab has lost the last appearance. If "a" is removed from a group
    // but also stands at the top level, its rows stay.
    for (const std::string& name : names)
        if (!find_signal(name)) std::ranges::copy(m_other->get_appearances(name), std::back_inserter(rows));
    if (!rows.empty()) m_other->BASE::remove(rows);
    // Its signals may be in the setup tab a second time.
    for (NODE* group : linked)
        if (group->has_child()) m_other->BASE::ungroup(group);
}

MVR_TX_NODE_TREE_GEN1::NODES MVR_TX_NODE_TREE_GEN1::get_removable(const NODES& rows) const {
    std::map<std::string, int> left;
    NODES removable;
    // Goes from the end, so that the row that is kept is the earliest of those given. With three
    // rows shown and all three given, the count falls from 3 to 2 to 1, and the first row stays.
    // The result is in reverse order.
    for (NODE* row : rows | std::views::reverse) {
        const std::string name = mvr_tx_get_text(row, "name");
        const auto [count, is_new] = left.try_emplace(name);
        if (is_new) count->second = count_rows(name);
        if (count->second < 2) continue;
        --count->second;
        removable.push_back(row);
    }
    return removable;
}

// ---- Groups

MVR_DATA_GROUP_LINKING_TYPE MVR_TX_NODE_TREE_GEN1::get_link_type(NODE* group) {
    MVR_DATA_GROUP_LINKING_TYPE mask = MVR_LINK_NONE;
    // A group without the text is linked in nothing.
    if (const char* text = mvr_tx_get_text(group, "link"); *text)
        MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(text, &mask);
    return mask;
}

bool MVR_TX_NODE_TREE_GEN1::set_link_type(NODE* group, MVR_DATA_GROUP_LINKING_TYPE mask) {
    std::string text;
    MVR_DATA_GLOBAL_ENUM::convert_enum_to_string(mask, &text);
    return get_link_type(group) != mask && BASE::set_presentation(group, "link", text.c_str());
}

NODE* MVR_TX_NODE_TREE_GEN1::find_linked_group(NODE* group, int mask) const {
    // The mask is tested on this group alone. Of the other it is enough that it has some link,
    // since link() gives both the same mask.
    if (!(get_link_type(group) & mask)) return nullptr;
    const std::string name = mvr_tx_get_text(group, "name");
    NODE* other = m_other->get_front();
    while (other && !(other->has_child() && get_link_type(other) && name == mvr_tx_get_text(other, "name")))
        other = other->get_next_sibling();
    return other;
}

// The next group of its name is another one.
void MVR_TX_NODE_TREE_GEN1::group_goes(NODE* group) {
    if (NODE* linked = find_linked_group(group)) m_other->set_link_type(linked, MVR_LINK_NONE);
}

bool MVR_TX_NODE_TREE_GEN1::set_presentation(NODE* node, const char* name, const char* value) {
    NODE* linked = find_linked_group(node, get_link_for(name, value));
    const bool is_changed = BASE::set_presentation(node, name, value);
    if (linked) m_other->BASE::set_presentation(linked, name, value);
    return is_changed;
}

bool MVR_TX_NODE_TREE_GEN1::rename_group(NODE* group, const char* name) {
    // Must come first: for a group that holds names BASE::rename_group() would find the group's
    // own name in the set and refuse it.
    if (std::strcmp(mvr_tx_get_text(group, "name"), name) == 0) return true;
    NODE* linked = find_linked_group(group);
    // A linked group of the data tab has to take a name that the setup tab can take as well, so
    // both get the free one.
    const std::string free = m_is_setup_tab || !linked ? name : m_other->make_free_name(name);
    if (!BASE::rename_group(group, free.c_str())) return false;
    return !linked || m_other->BASE::rename_group(linked, free.c_str());
}

void MVR_TX_NODE_TREE_GEN1::ungroup(NODE* group) {
    // Looked up while the group still has its name and link.
    NODE* linked = find_linked_group(group);
    BASE::ungroup(group);
    if (linked) m_other->BASE::ungroup(linked);
}

void MVR_TX_NODE_TREE_GEN1::move(const NODES& nodes, PLACE place) {
    // Taken before the move. Only when all nodes still have this parent afterwards was it a move
    // within one group that the linked group can follow. The list must not be empty.
    NODE* group = nodes.front()->get_parent();
    BASE::move(nodes, place);
    if (!group || std::ranges::any_of(nodes, [&](NODE* node) { return node->get_parent() != group; })) return;
    if (NODE* linked = find_linked_group(group, MVR_LINK_WIRE_ORDER)) m_other->set_order(linked, group);
}

// Brings the members of a group into the order of the model. With c a x b and the model a b c,
// first a goes to the front, then b behind it, and c is already next: a b c x. Members that the
// model lacks end up behind the others.
void MVR_TX_NODE_TREE_GEN1::set_order(NODE* group, NODE* model) {
    NODES left = get_members(group);
    NODE* last = nullptr;
    for (NODE* wanted : get_members(model)) {
        const auto found = std::ranges::find_if(left, [&](NODE* member) {
            return std::strcmp(mvr_tx_get_text(member, "name"), mvr_tx_get_text(wanted, "name")) == 0;
        });
        if (found == left.end()) continue;
        NODE* const member = *found;
        // Each member is used once, so a name that stands twice in the model finds two members.
        left.erase(found);
        PLACE place{last, last ? nullptr : group->get_first_child()};
        // A member that stands in its place already is not put again.
        if (member != (last ? last->get_next_sibling() : place.before)) put(member, place);
        last = member;
    }
    rows_changed();
}

bool MVR_TX_NODE_TREE_GEN1::link(NODE* group, MVR_DATA_GROUP_LINKING_TYPE mask) {
    NODES rows;
    for (NODE* member : get_members(group)) {
        const NODES& appearances = m_other->get_appearances(mvr_tx_get_text(member, "name"));
        // A signal that is twice in the group needs two different rows.
        const auto is_free = [&](NODE* row) { return std::ranges::find(rows, row) == rows.end(); };
        const auto found = std::ranges::find_if(appearances, is_free);
        if (found != appearances.end()) rows.push_back(*found);
    }
    // Up to here nothing has been changed, so the caller can go on as if it had not asked.
    if (rows.empty()) return false;
    // The parent is asked for anew for each row, since rows of one group are all set free with the
    // first of them.
    for (NODE* row : rows)
        if (row->get_parent()) m_other->BASE::ungroup(row->get_parent());
    std::string name = mvr_tx_get_text(group, "name");
    // The setup tab's name is kept as it is. From the data tab the name may be taken over there,
    // so both groups get a free one.
    if (!m_is_setup_tab) name = m_other->make_free_name(name);
    NODE* linked = m_other->make_group(rows);
    m_other->BASE::rename_group(linked, name.c_str());
    BASE::rename_group(group, name.c_str());
    // The same bits have the same value, whatever order each tab may give them later.
    m_other->BASE::set_presentation(linked, "order", mvr_tx_get_text(group, "order"));
    // A radix that stands for a plug-in gives no link and is not carried over.
    for (const char* shown : {"radix", "mnemonics"})
        if (const char* value = mvr_tx_get_text(group, shown); mask & get_link_for(shown, value))
            m_other->BASE::set_presentation(linked, shown, value);
    // The masks come last, when both names agree, for find_linked_group() goes by name.
    set_link_type(group, mask);
    m_other->set_link_type(linked, mask);
    return true;
}

// ---- What else a wire has

bool MVR_TX_NODE_TREE_GEN1::set_debug_port(NODE* signal, bool on, const std::string& name) {
    std::set<std::string> taken;
    // The signal's own port does not count, so it can keep its name when it is set again.
    for (NODE* other : get_signals())
        if (mvr_tx_has_mark(other, "debug_port") &&
            std::strcmp(mvr_tx_get_text(other, "name"), mvr_tx_get_text(signal, "name")) != 0)
            taken.insert(mvr_tx_get_text(other, "debug_port_name"));
    std::string free = name;
    // If "dbg" is taken it becomes "dbg_1", and if that is taken too, "dbg_2".
    for (int i = 1; taken.contains(free); ++i)
        free = name + "_" + std::to_string(i);
    const bool is_switched =
        mvr_tx_has_mark(signal, "debug_port") != on && set_wire_value(signal, "debug_port", on);
    // The name is written only while the port is on. Switching it off leaves the old name in
    // place.
    const bool is_renamed = on && set_wire_value(signal, "debug_port_name", free.c_str());
    if (!is_switched && !is_renamed) return false;
    // The wire setter raises no flag, so it is done here, once for both changes.
    get_change_status()->raise(mvr_tx_get_tap_mode(signal) == MVR_MTYPE_CLASSIC_TAP
                                   ? MVR_TX_CHANGE_DEBUG_PORT_FULL
                                   : MVR_TX_CHANGE_DEBUG_PORT_INCREMENTAL);
    return true;
}

bool MVR_TX_NODE_TREE_GEN1::set_connected(NODE* signal, bool connected) {
    // The mark says the opposite of the argument: with the mark off and true asked for, the signal
    // is connected already and nothing changes.
    if (mvr_tx_has_mark(signal, "is_unconnected") != connected) return false;
    set_wire_value(signal, "is_unconnected", !connected);
    get_change_status()->raise(MVR_TX_CHANGE_NODE_FULL);
    return true;
}
