// How the tree is built: every movement is an undoable step.

#include "mvr_tx_node_tree_gen2.h"

#include "mvr_tx_change_status.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_undo_actions.h"
#include "mvr_tx_undo_manager.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <set>
#include <utility>

using NODE = MVR_TX_NODE_TREE_GEN2::NODE;

namespace {

// Groups carry this value as text: an empty one means no plug-in settings, and any other is turned
// into a number when the settings are removed.
constexpr const char* PLUGIN_ID = "mnemonics_plugin_id";
constexpr const char* DATA_INPUT = "is_data_input";
// append_signal tells the data input apart by comparing pointers, which works because the first
// entry is DATA_INPUT itself and not a second literal with the same text.
constexpr const char* INPUTS[] = {DATA_INPUT, "is_trigger_input", "is_storage_input"};

// "x[3]" and "x_3" are bit 3 of x.
struct BIT_NAME {
    // The last '[' decides, and '_' counts only where there is no bracket: "a_2[5]" gives base
    // "a_2" and index 5, while "x_valid" is no bit because no digit follows. A mark at the very
    // end meets the terminating null character and fails the digit test too.
    explicit BIT_NAME(const std::string& name) {
        std::size_t mark = name.rfind('[');
        if (mark == std::string::npos) mark = name.rfind('_');
        if (mark == std::string::npos || name[mark + 1] < '0' || name[mark + 1] > '9') return;
        is_bit = true;
        base = name.substr(0, mark);
        // The conversion stops at the first character that is not a digit, so the closing bracket
        // needs no handling.
        index = std::atoi(name.c_str() + mark + 1);
    }
    bool is_bit = false;
    std::string base;
    int index = 0;
};

// The defaults are the result for members that are not bits of one bus.
struct GROUP_NAME {
    std::string name = "Group";
    bool is_lsb_to_msb = true;
};

// Bits of one bus give "x[0..7]" or "x[7..0]", in the order in which they come.
GROUP_NAME make_group_name(const MVR_TX_NODE_TREE_GEN2::NODES& members) {
    // The list must not be empty: its first member gives the base that all others have to share,
    // and its index starts both ends of the range.
    const BIT_NAME first(mvr_tx_get_text(members.front(), "name"));
    int low = first.index;
    int high = first.index;
    // These count how often a new lowest or highest index turns up, which gives the direction even
    // where indices are skipped. x[0], x[1], x[2] raise highs twice and give "x[0..2]"; the
    // reverse order raises lows twice and gives "x[2..0]".
    int lows = 0;
    int highs = 0;
    for (NODE* member : members) {
        const BIT_NAME bit(mvr_tx_get_text(member, "name"));
        if (!bit.is_bit || bit.base != first.base) return {};
        if (bit.index < low) {
            low = bit.index;
            ++lows;
        }
        if (bit.index > high) {
            high = bit.index;
            ++highs;
        }
    }
    // A tie counts as falling, so a single x[3] becomes "x[3..3]" with the order msb_to_lsb.
    const bool is_rising = lows < highs;
    const std::string range = is_rising ? std::to_string(low) + ".." + std::to_string(high)
                                        : std::to_string(high) + ".." + std::to_string(low);
    return {first.base + "[" + range + "]", is_rising};
}

} // namespace

// What an edit takes from the tree, and what goes with it.
struct MVR_TX_NODE_TREE_GEN2::REMOVAL {
    NODES nodes;                   // taken out, with the members of groups
    std::set<NODE*> groups;        // that lost members
    std::set<std::string> signals; // names of lost ones, which may have further rows in the data tab
    std::set<std::string> plugin_ids;
    bool is_signal_lost = false;
    // Means something only together with is_signal_lost: it starts true, and one lost signal with
    // another tap mode clears it.
    bool is_all_probe_only = true;
};

MVR_TX_NODE_TREE_GEN2::NODES MVR_TX_NODE_TREE_GEN2::get_members(NODE* group) {
    // Callers get a list of their own, so they can move or remove members while going through it,
    // though that changes the sibling links.
    NODES members;
    for (NODE* member = group->get_first_child(); member; member = member->get_next_sibling())
        members.push_back(member);
    return members;
}

void MVR_TX_NODE_TREE_GEN2::put(NODE* node, PLACE& place) {
    // Both ways keep the order of successive nodes. Behind X, the anchor advances to the node just
    // put, so A and B give X, A, B; before X, the anchor stays and they give A, B, X.
    if (place.after || !place.before) {
        m_undo_manager->perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_AFTER>(m_front, place.after, node);
        place.after = node;
    } else {
        m_undo_manager->perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_BEFORE>(m_front, place.before, node);
    }
}

void MVR_TX_NODE_TREE_GEN2::append_member(NODE* group, NODE* member) {
    m_undo_manager->perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_APPEND_CHILD>(m_front, group, member);
}

NODE* MVR_TX_NODE_TREE_GEN2::find_last_top_level_node() const {
    // Starting from the last row of a tab shortens the walk along the siblings. The data tab
    // serves when the setup tab shows nothing, and the front node when neither has rows; an empty
    // tree gives null.
    const NODES& rows = get_rows(get_rows(SETUP_TAB).empty() ? DATA_TAB : SETUP_TAB);
    NODE* node = rows.empty() ? get_front() : rows.back();
    if (node && node->get_parent()) node = node->get_parent();
    // Nodes that the chosen tab does not show may still follow its last row.
    while (node && node->get_next_sibling())
        node = node->get_next_sibling();
    return node;
}

NODE* MVR_TX_NODE_TREE_GEN2::create_signal(const char* name, MVR_DATA_SIGNAL_TYPE type,
                                           MVR_DATA_WIRE_TAP_MODE mode) const {
    NODE* node = m_node_factory->create_node();
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER values(node->get_attributes());
    // The arguments for type and tap mode do not count in this case, as the copied attributes
    // bring those of the wire. The alias and the two view marks belong to a single row and are
    // reset.
    if (const NODES& appearances = get_appearances(name); !appearances.empty()) {
        // The wire is there already, with its use and its conditions.
        mvr_tx_copy_attributes(*node->get_attributes(), *appearances.front()->get_attributes());
        values.set_string_value("alias", "");
        values.set_bool_value("is_setup_view_only", false);
        values.set_bool_value("is_data_view_only", false);
        return node;
    }
    values.set_string_value("name", name);
    values.set_signal_type_value("type", type);
    values.set_tap_mode_value("tap_mode", mode);
    for (const char* input : INPUTS)
        values.set_bool_value(input, true);
    return node;
}

void MVR_TX_NODE_TREE_GEN2::append_signal(const char* name, MVR_DATA_SIGNAL_TYPE type,
                                          MVR_DATA_WIRE_TAP_MODE mode, bool is_shared) {
    // Has to be settled before anything is held or inserted, because the new node itself would
    // make has_signal true.
    const bool is_further_row = !is_shared && has_signal(name);
    // A group or alias must give up the name before hold_name claims it below. A further row
    // claims none, so nothing has to give way.
    if (!is_further_row) free_signal_name(name);
    NODE* node = create_signal(name, type, mode);
    if (is_further_row)
        node->get_attributes()->set_value("is_data_view_only", "true");
    else
        hold_name(name, is_shared);

    append_row(node);
    // Rows that the data tab lacks stay out of it, though the signal is captured now: callers count on the
    // new row being the only one.
    for (NODE* other : get_appearances(name))
        if (other != node && !mvr_tx_has_mark(other, DATA_INPUT) &&
            !mvr_tx_has_mark(other, "is_data_view_only"))
            set_value(other, "is_setup_view_only", true);
    // Loading would drop a second row of a name that is not marked as shared.
    if (is_shared) set_signal_value(node, "duplicate_name_allowed", "true");
    // Runs after the other rows got their setup-only mark, since switching on the data input for
    // the whole wire would otherwise bring them into the data tab. A further row asks only for the
    // data input and leaves trigger and storage use as they are.
    for (const char* input : INPUTS)
        if ((!is_further_row || input == DATA_INPUT) && set_wire_value(node, input, true)) inputs_changed();
    m_change_status->raise(mode == MVR_MTYPE_PROBEONLY_TAP ? MVR_TX_CHANGE_NODE_INCREMENTAL
                                                           : MVR_TX_CHANGE_NODE_FULL);
}

// A signal has its name from the design: a group or an alias gives way.
void MVR_TX_NODE_TREE_GEN2::free_signal_name(const char* name) {
    // If a signal has the name already, no group or alias can be the holder.
    if (!m_names.find(name) || has_signal(name)) return;
    for (MVR_TX_GENERIC_NODE_ITERATOR i(get_front()); !i.is_end(); i.next()) {
        NODE* node = i.get();
        // Such nodes hold no name, so they may keep one that equals the signal's.
        if (mvr_tx_has_mark(node, "is_data_view_only")) continue;
        // The old name is still held at this point, so a group "clk" is renamed to "clk (1)" or
        // the next free number.
        if (node->has_child() && std::strcmp(mvr_tx_get_text(node, "name"), name) == 0)
            rename_group(node, make_free_name(name).c_str());
        if (std::strcmp(mvr_tx_get_text(node, "alias"), name) == 0) set_alias(node, "");
    }
}

// ---- Groups

std::string MVR_TX_NODE_TREE_GEN2::make_free_name(const std::string& wanted) const {
    std::string name = wanted;
    // The wanted name is tried first, then numbers from 1: with "Group" and "Group (1)" in use the
    // result is "Group (2)".
    for (int i = 1; m_names.find(name); ++i)
        name = wanted + " (" + std::to_string(i) + ")";
    return name;
}

NODE* MVR_TX_NODE_TREE_GEN2::make_group(const NODES& members) {
    const GROUP_NAME made = make_group_name(members);
    // One member in the setup tab is enough to show the group there and make it hold a unique
    // name. Without one, the name may repeat.
    const bool is_data_tab_only =
        std::ranges::none_of(members, MVR_TX_GENERIC_NODE_ITERATOR::is_setup_tab_node);
    const std::string name = is_data_tab_only ? made.name : make_free_name(made.name);
    NODE* group = m_node_factory->create_node();
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes = group->get_attributes();
    attributes->set_value("name", name.c_str());
    attributes->set_value("type", mvr_tx_get_text(members.front(), "type"));
    attributes->set_value("order", made.is_lsb_to_msb ? "lsb_to_msb" : "msb_to_lsb");
    if (is_data_tab_only)
        attributes->set_value("is_data_view_only", "true");
    else
        hold_name(name.c_str(), false);

    // The new group goes in before the members move, while the first of them still marks the spot.
    // If that one sits in a group, the place is before its parent, because groups do not nest.
    PLACE place{nullptr, members.front()->get_parent() ? members.front()->get_parent() : members.front()};
    put(group, place);
    for (NODE* member : members)
        append_member(group, member);
    m_change_status->raise(MVR_TX_CHANGE_PRESENTATION);
    rows_changed();
    return group;
}

void MVR_TX_NODE_TREE_GEN2::group(NODE* first, NODE* last) {
    NODES members;
    REMOVAL removal;
    // The walk includes last, and first and last may be the same node.
    for (NODE* node = first; node; node = node == last ? nullptr : node->get_next_sibling()) {
        if (!node->has_child()) {
            members.push_back(node);
            continue;
        }
        // Its members all go to the new group, so remove_what_is_empty deletes it afterwards.
        removal.groups.insert(node);
        for (NODE* member : get_members(node))
            members.push_back(member);
    }
    // The old groups must still be in the tree here, as make_group may use one of them as the
    // anchor for the new group.
    make_group(members);
    remove_what_is_empty(removal);
    rows_changed();
}

void MVR_TX_NODE_TREE_GEN2::ungroup(NODE* group) {
    // Members line up behind the group in their order, and the group goes once it is empty: G(a,
    // b) becomes G, a, b and then a, b.
    PLACE place{group, nullptr};
    for (NODE* member : get_members(group))
        put(member, place);
    REMOVAL removal;
    removal.groups.insert(group);
    remove_what_is_empty(removal);
    m_change_status->raise(MVR_TX_CHANGE_PRESENTATION);
    rows_changed();
}

void MVR_TX_NODE_TREE_GEN2::move(const NODES& nodes, PLACE place) {
    // The anchor's parent decides, so one of the two anchors must be set.
    const bool is_into_group = (place.after ? place.after : place.before)->get_parent();
    REMOVAL removal;
    for (NODE* node : nodes) {
        if (is_into_group && node->has_child()) {
            removal.groups.insert(node);
            for (NODE* member : get_members(node))
                put(member, place);
        } else {
            // The parent is noted before put, which gives the node a new one. Groups that keep
            // other members are passed over later.
            if (node->get_parent()) removal.groups.insert(node->get_parent());
            put(node, place);
        }
    }
    remove_what_is_empty(removal);
    // By now the anchor may be the node put last, which has the same parent as the anchor given.
    if (is_into_group) show_in_setup_tab((place.after ? place.after : place.before)->get_parent());
    m_change_status->raise(MVR_TX_CHANGE_PRESENTATION);
    rows_changed();
}

void MVR_TX_NODE_TREE_GEN2::show_in_setup_tab(NODE* group) {
    // Nothing to do if the group was in the setup tab before, or if its members still belong to
    // the data tab alone.
    if (!mvr_tx_has_mark(group, "is_data_view_only") ||
        !MVR_TX_GENERIC_NODE_ITERATOR::is_setup_tab_node(group))
        return;
    // Until now the group held no name, so both its name and its alias may collide with ones in
    // use: the name gets a free form and the alias is dropped.
    const std::string name = make_free_name(mvr_tx_get_text(group, "name"));
    set_value(group, "name", name.c_str());
    set_value(group, "is_data_view_only", false);
    set_value(group, "alias", "");
    hold_name(name.c_str(), false);
}

// ---- Removing

void MVR_TX_NODE_TREE_GEN2::remove(const NODES& nodes) {
    REMOVAL removal;
    for (NODE* node : nodes) {
        if (node->get_parent()) removal.groups.insert(node->get_parent());
        if (node->has_child()) {
            for (NODE* member : get_members(node))
                lose_signal(member, removal);
            lose_group(node, removal);
        } else {
            lose_signal(node, removal);
        }
        take_out(node, removal);
    }
    // Copies go first because taking them out can empty further groups, which the next step then
    // deletes.
    remove_copies(removal);
    remove_what_is_empty(removal);
    // Losing just one row of a wire that stays elsewhere changes only the presentation.
    m_change_status->raise(!removal.is_signal_lost     ? MVR_TX_CHANGE_PRESENTATION
                           : removal.is_all_probe_only ? MVR_TX_CHANGE_NODE_INCREMENTAL
                                                       : MVR_TX_CHANGE_NODE_FULL);
    remove_from_rows(removal);
}

void MVR_TX_NODE_TREE_GEN2::take_out(NODE* node, REMOVAL& removal) {
    // The members are listed while they can still be reached from the group; a single signal adds
    // only itself.
    removal.nodes.push_back(node);
    for (NODE* member : get_members(node))
        removal.nodes.push_back(member);
    m_undo_manager->perform<MVR_TX_UNDO_ACTION_GENERIC_NODE_REMOVE>(m_front, node);
}

void MVR_TX_NODE_TREE_GEN2::remove_from_rows(const REMOVAL& removal) {
    // Deleting many rows one by one must not collect the rows each time.
    constexpr std::size_t FEW = 100;
    // The count includes members, copies and emptied groups: 100 nodes are erased from the
    // collected rows, 101 have them collected anew.
    if (removal.nodes.size() > FEW) {
        rows_changed();
        return;
    }
    const auto remove = [&](TAB tab, NODE* node) {
        const auto row = std::ranges::find(m_rows[tab], node);
        if (row != m_rows[tab].end()) m_rows[tab].erase(row);
    };
    for (const TAB tab : {SETUP_TAB, DATA_TAB}) {
        // A stale list is collected anew at its next use anyway.
        if (!m_is_fresh[tab]) continue;
        for (NODE* node : removal.nodes)
            remove(tab, node);
        // What is left of a group may belong to the other tab.
        for (NODE* group : removal.groups)
            if (!(tab == SETUP_TAB ? MVR_TX_GENERIC_NODE_ITERATOR::is_setup_tab_node(group)
                                   : MVR_TX_GENERIC_NODE_ITERATOR::is_data_tab_node(group)))
                remove(tab, group);
    }
    // The lists by name need no mark, since lose_signal and remove_copies have already taken the
    // nodes out of them.
    m_is_widths_fresh = false;
    m_is_changed = true;
}

void MVR_TX_NODE_TREE_GEN2::lose_signal(NODE* signal, REMOVAL& removal) {
    const std::string name = mvr_tx_get_text(signal, "name");
    release_names(signal);
    NODES& others = get_appearances(name);
    // Without this, remove_copies could take the same node out a second time.
    std::erase(others, signal);
    // A row of the data tab can be replaced by any other row of the wire, but one of the setup tab
    // only by another of the setup tab. So when the last setup row of clk goes, the wire counts as
    // lost even if data rows remain.
    const auto can_replace_it = [&](NODE* other) {
        return mvr_tx_has_mark(signal, "is_data_view_only") || !mvr_tx_has_mark(other, "is_data_view_only");
    };
    if (std::ranges::any_of(others, can_replace_it)) return;
    removal.signals.insert(name);
    removal.is_signal_lost = true;
    if (mvr_tx_get_tap_mode(signal) != MVR_MTYPE_PROBEONLY_TAP) removal.is_all_probe_only = false;
}

void MVR_TX_NODE_TREE_GEN2::lose_group(NODE* group, REMOVAL& removal) {
    group_goes(group);
    release_names(group);
    // The id is only noted here, because whether another group still uses the settings can be told
    // only after all removals.
    if (const char* id = mvr_tx_get_text(group, PLUGIN_ID); *id) removal.plugin_ids.insert(id);
}

void MVR_TX_NODE_TREE_GEN2::remove_copies(REMOVAL& removal) {
    // Each list is emptied as it is taken over, as none of its rows stays in the tree.
    for (const std::string& name : removal.signals)
        for (NODE* copy : std::exchange(get_appearances(name), {})) {
            if (copy->get_parent()) removal.groups.insert(copy->get_parent());
            take_out(copy, removal);
        }
}

void MVR_TX_NODE_TREE_GEN2::remove_what_is_empty(REMOVAL& removal) {
    for (NODE* group : removal.groups) {
        // A group without members would pass for a signal.
        if (group->has_child()) continue;
        lose_group(group, removal);
        take_out(group, removal);
    }
    // A copied group shares its plug-in settings with the original.
    for (const std::string& id : removal.plugin_ids)
        if (!is_plugin_used(id)) m_plugin_mnemonics->remove_item(std::atoi(id.c_str()));
}
