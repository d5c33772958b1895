/*
 * Holds the nodes of an instance and what is derived from them: the rows of both tabs, the
 * appearances of each signal name and the input widths. These lists are built when they are asked
 * for and dropped by rows_changed() or inputs_changed(), so one of these has to follow a change
 * that the lists do not know of. Values are written through the undo manager, and flags in the
 * change status tell what an edit affects. Names are held in m_names with a count, except for
 * nodes marked is_data_view_only, which hold none.
 */
#include "mvr_tx_node_tree_gen2.h"

#include "mvr_tx_change_status.h"
#include "mvr_tx_generic_node_attrib_decorator.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_undo_manager.h"

#include <algorithm>
#include <cstdlib>
#include <string_view>
#include <unordered_set>
#include <utility>
#include <zyl_msg.h>

using NODE = MVR_TX_NODE_TREE_GEN2::NODE;

MVR_TX_NODE_TREE_GEN2::MVR_TX_NODE_TREE_GEN2(MVR_TX_UNDO_MANAGER* undo_manager,
                                             MVR_TX_CHANGE_STATUS* change_status,
                                             MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory,
                                             MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* front)
    : m_undo_manager(undo_manager)
    , m_change_status(change_status)
    , m_node_factory(node_factory)
    , m_front(front) {
    MSG_CHECK(front != NULL, "MVR");
    m_names.set_undo_manager(undo_manager);
}

NODE* MVR_TX_NODE_TREE_GEN2::get_front() const {
    return m_front->get_front();
}

void MVR_TX_NODE_TREE_GEN2::load_plugin_mnemonics(MVR_TX_EDITOR_XML_DOM_ADAPTER_INTERFACE* presentation) {
    // This tree lets go of the old set before nodes are deleted. While an action is open its steps
    // may still lead to those nodes, so they are kept.
    m_plugin_mnemonics.reset();
    if (!m_undo_manager->is_action_open()) m_plugin_node_factory.delete_nodes();
    m_plugin_mnemonics = std::make_shared<MVR_TX_PLUGIN_MNEMONICS_INFO_SET>(
        &m_plugin_node_factory, presentation, m_change_status, m_undo_manager);
    m_plugin_mnemonics->load();
    m_plugin_mnemonics->set_xml_presentation(nullptr); // the next one comes with the commit
}

MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* MVR_TX_NODE_TREE_GEN2::find_plugin(NODE* group) const {
    const char* id = mvr_tx_get_text(group, "mnemonics_plugin_id");
    // Null for a group without an id. With an id the settings must have been loaded.
    return *id ? m_plugin_mnemonics->find_item(std::atoi(id)) : nullptr;
}

bool MVR_TX_NODE_TREE_GEN2::is_plugin_used(const std::string& id) const {
    // The top level is enough, since groups do not stand inside groups.
    for (NODE* node = get_front(); node; node = node->get_next_sibling())
        if (id == mvr_tx_get_text(node, "mnemonics_plugin_id")) return true;
    return false;
}

void MVR_TX_NODE_TREE_GEN2::clear() {
    // The nodes are taken out of the tree, the lists and the undo steps in turn, and only then may
    // they be deleted.
    m_front->set_front(nullptr);
    m_names.clear();
    rows_changed();
    m_undo_manager->clear();
    // Only steps still lead to the old nodes; who looks at one log after the other loads many times.
    if (!m_undo_manager->is_action_open()) m_node_factory->delete_nodes();
}

void MVR_TX_NODE_TREE_GEN2::forget_changes() {
    m_undo_manager->clear(); // first: it leaves the flags of its actions behind
    for (const int flag :
         {MVR_TX_CHANGE_NODE_FULL, MVR_TX_CHANGE_NODE_INCREMENTAL, MVR_TX_CHANGE_DEBUG_PORT_FULL,
          MVR_TX_CHANGE_DEBUG_PORT_INCREMENTAL, MVR_TX_CHANGE_PRESENTATION})
        m_change_status->clear(flag);
}

// ---- Rows

const MVR_TX_NODE_TREE_GEN2::NODES& MVR_TX_NODE_TREE_GEN2::get_rows(TAB tab) const {
    // The exchange marks the list as fresh and tells whether it was so before, so it is collected
    // once until the next change. A reference to it shows later contents when it is rebuilt.
    if (!std::exchange(m_is_fresh[tab], true))
        m_rows[tab] = tab == SETUP_TAB ? MVR_TX_NODE_VECTORIZATION_SETUP_TAB::collect(get_front())
                                       : MVR_TX_NODE_VECTORIZATION_DATA_TAB::collect(get_front());
    return m_rows[tab];
}

// For nodes that come, go or move. Everything that is derived from the tree is dropped.
void MVR_TX_NODE_TREE_GEN2::rows_changed() {
    m_is_appearances_fresh = false;
    m_is_fresh[SETUP_TAB] = false;
    inputs_changed();
}

// For input marks alone, which decide what the data tab shows and how wide each input is. The
// setup rows and the appearances stay valid.
void MVR_TX_NODE_TREE_GEN2::inputs_changed() {
    m_is_fresh[DATA_TAB] = false;
    m_is_widths_fresh = false;
    m_is_changed = true;
}

void MVR_TX_NODE_TREE_GEN2::append_row(NODE* node) {
    // The node comes last in the tree, so adding it at the end of each list gives the same order
    // as collecting anew.
    PLACE place{find_last_top_level_node(), nullptr};
    put(node, place);
    // Adding many signals one by one must not collect the rows each time.
    if (m_is_fresh[SETUP_TAB] && MVR_TX_GENERIC_NODE_ITERATOR::is_setup_tab_node(node))
        m_rows[SETUP_TAB].push_back(node);
    if (m_is_fresh[DATA_TAB] && MVR_TX_GENERIC_NODE_ITERATOR::is_data_tab_node(node))
        m_rows[DATA_TAB].push_back(node);
    // A list that is not fresh is left alone: it will find the node when it is built.
    if (m_is_appearances_fresh) m_appearances[mvr_tx_get_text(node, "name")].push_back(node);
    m_is_widths_fresh = false;
    m_is_changed = true;
}

bool MVR_TX_NODE_TREE_GEN2::take_changed_mark() {
    // Asking takes the mark away, so a change is reported once.
    return std::exchange(m_is_changed, false);
}

MVR_TX_NODE_TREE_GEN2::NODES MVR_TX_NODE_TREE_GEN2::get_signals() const {
    NODES signals;
    std::unordered_set<std::string_view> names;
    // Two passes, so that a node of the setup tab stands for its signal wherever one exists. A
    // data-only row is taken only for a name that the first pass did not find.
    for (const bool is_data_tab_only : {false, true})
        for (MVR_TX_GENERIC_NODE_ITERATOR i(get_front()); !i.is_end(); i.next())
            if (i.is_leaf_node() && mvr_tx_has_mark(i.get(), "is_data_view_only") == is_data_tab_only &&
                names.insert(mvr_tx_get_text(i.get(), "name")).second)
                signals.push_back(i.get());
    return signals;
}

MVR_TX_NODE_TREE_GEN2::NODES& MVR_TX_NODE_TREE_GEN2::get_appearances(const std::string& name) const {
    // Set before the loop, as only the index itself is filled here. The order in each list is that
    // of the tree.
    if (!std::exchange(m_is_appearances_fresh, true)) {
        m_appearances.clear();
        for (MVR_TX_GENERIC_NODE_ITERATOR i(get_front()); !i.is_end(); i.next())
            if (i.is_leaf_node()) m_appearances[mvr_tx_get_text(i.get(), "name")].push_back(i.get());
    }
    // An unknown name gets an empty list, so there is always something to refer to. The reference
    // must not be kept across rows_changed(), for the next call clears all lists.
    return m_appearances[name];
}

bool MVR_TX_NODE_TREE_GEN2::has_signal(const std::string& name) const {
    // Rows that are in the data tab alone do not make a signal.
    return std::ranges::any_of(get_appearances(name),
                               [](NODE* node) { return !mvr_tx_has_mark(node, "is_data_view_only"); });
}

bool MVR_TX_NODE_TREE_GEN2::is_further_row(NODE* signal) const {
    return mvr_tx_has_mark(signal, "is_data_view_only") && has_signal(mvr_tx_get_text(signal, "name"));
}

const MVR_TX_NODE_TREE_GEN2::WIDTHS& MVR_TX_NODE_TREE_GEN2::get_widths() const {
    if (std::exchange(m_is_widths_fresh, true)) return m_widths;
    m_widths = {};
    // Each signal counts once however many rows it has: one with three rows and the data mark adds
    // 1 to the data width.
    for (NODE* signal : get_signals()) {
        m_widths.data += mvr_tx_has_mark(signal, "is_data_input");
        m_widths.trigger += mvr_tx_has_mark(signal, "is_trigger_input");
        m_widths.storage_qualifier += mvr_tx_has_mark(signal, "is_storage_input");
    }
    return m_widths;
}

// ---- Values

bool MVR_TX_NODE_TREE_GEN2::set_value(NODE* node, const char* name, const char* value) {
    MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR attrib(node, m_undo_manager);
    return MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(&attrib).set_string_value(name, value);
}

bool MVR_TX_NODE_TREE_GEN2::set_value(NODE* node, const char* name, bool value) {
    return set_value(node, name, value ? "true" : "false");
}

bool MVR_TX_NODE_TREE_GEN2::set_signal_value(NODE* node, const char* name, const char* value) {
    // A group has no further appearances, so its value is set on it alone.
    if (node->has_child()) return set_value(node, name, value);
    bool is_changed = false;
    // All appearances are set even after the first one changed. The name is not to be set this
    // way, since the index goes by it; rename_appearances() keeps both together.
    for (NODE* appearance : get_appearances(mvr_tx_get_text(node, "name")))
        is_changed |= set_value(appearance, name, value);
    return is_changed;
}

bool MVR_TX_NODE_TREE_GEN2::set_wire_value(NODE* signal, const char* name, const char* value) {
    return set_signal_value(signal, name, value);
}

bool MVR_TX_NODE_TREE_GEN2::set_wire_value(NODE* signal, const char* name, bool value) {
    return set_wire_value(signal, name, value ? "true" : "false");
}

bool MVR_TX_NODE_TREE_GEN2::set_presentation(NODE* node, const char* name, const char* value) {
    // A value that stays the same raises no flag.
    if (!set_value(node, name, value)) return false;
    m_change_status->raise(MVR_TX_CHANGE_PRESENTATION);
    return true;
}

void MVR_TX_NODE_TREE_GEN2::raise_signal_flag(NODE* node) {
    // A classic tap needs the full change, other modes the incremental one.
    m_change_status->raise(mvr_tx_get_tap_mode(node) == MVR_MTYPE_CLASSIC_TAP
                               ? MVR_TX_CHANGE_NODE_FULL
                               : MVR_TX_CHANGE_NODE_INCREMENTAL);
}

bool MVR_TX_NODE_TREE_GEN2::rename_signal(NODE* node, const char* name) {
    const std::string old_name = mvr_tx_get_text(node, "name");
    const NOT_SO_UNIQ_NODE_NAME_INFO* old_info = m_names.find(old_name);
    // Refused for a name that is held or that a row bears, the signal's own name included, and
    // also when the old name is shared, since the other holders would be renamed too.
    if (m_names.find(name) || !get_appearances(name).empty() || (old_info && old_info->count > 0))
        return false;
    rename_appearances(old_name, name);
    raise_signal_flag(node);
    // Without an entry the signal held no name, as with rows of the data tab alone, and it gets
    // none now.
    if (old_info) {
        m_names.erase(old_name);
        m_names.insert(name, 0);
    }
    m_is_changed = true;
    return true;
}

void MVR_TX_NODE_TREE_GEN2::rename_appearances(const std::string& old_name, const char* name) {
    for (NODE* appearance : get_appearances(old_name))
        set_value(appearance, "name", name);
    // Swapping the lists keeps the index fresh without a rebuild. After the check in
    // rename_signal() the new name's list was empty, so the old name is left with nothing.
    get_appearances(name).swap(get_appearances(old_name));
}

bool MVR_TX_NODE_TREE_GEN2::rename_group(NODE* group, const char* name) {
    const std::string old_name = mvr_tx_get_text(group, "name");
    // A group of the data tab alone is not checked against the names, nor does it take one.
    const bool is_holding_names = !mvr_tx_has_mark(group, "is_data_view_only");
    if (is_holding_names && m_names.find(name)) return false;
    if (old_name == name) return true;
    // Qualified, so that the version of a derived class does not run.
    MVR_TX_NODE_TREE_GEN2::set_presentation(group, "name", name);
    if (is_holding_names) {
        m_names.erase(old_name);
        m_names.insert(name, 0);
    }
    return true;
}

bool MVR_TX_NODE_TREE_GEN2::set_alias(NODE* node, const char* alias) {
    const std::string old_alias = mvr_tx_get_text(node, "alias");
    if (old_alias == alias) return true;
    const bool is_holding_names = !mvr_tx_has_mark(node, "is_data_view_only");
    // An empty alias is never held, so clearing one cannot be refused.
    if (is_holding_names && *alias && m_names.find(alias)) return false;
    MVR_TX_NODE_TREE_GEN2::set_presentation(node, "alias", alias);
    if (is_holding_names) {
        // The old alias is let go only after the new one passed the check, so a refusal leaves
        // both the node and the names as they were.
        if (!old_alias.empty()) release_name(old_alias.c_str());
        if (*alias) m_names.insert(alias, 0);
    }
    return true;
}

bool MVR_TX_NODE_TREE_GEN2::set_data_tab_only(NODE* node, bool on) {
    if (mvr_tx_has_mark(node, "is_data_view_only") == on) return false;
    // A group cannot be marked against what it is: not as data-only while it still counts as a
    // node of the setup tab, and not the other way round.
    if (node->has_child() && MVR_TX_GENERIC_NODE_ITERATOR::is_setup_tab_node(node) == on) return false;
    const char* name = mvr_tx_get_text(node, "name");
    const char* alias = mvr_tx_get_text(node, "alias");
    if (on) {
        // Must come before the mark is set, for release_names() passes over marked nodes.
        release_names(node);
    } else {
        // Both names are checked before either is taken, so a refusal leaves nothing half done.
        if (m_names.find(name) || m_names.find(alias)) return false;
        hold_name(name, false);
        if (*alias) hold_name(alias, false);
    }
    MVR_TX_NODE_TREE_GEN2::set_presentation(node, "is_data_view_only", on ? "true" : "false");
    // The mark decides in which tabs the node is shown, so all lists are dropped.
    rows_changed();
    return true;
}

// ---- Names

void MVR_TX_NODE_TREE_GEN2::hold_name(const char* name, bool is_shared) {
    const NOT_SO_UNIQ_NODE_NAME_INFO* known = m_names.find(name);
    // 0 stands for a name held by one node alone. A holder that did not share counts as one when a
    // sharer joins it: 0 becomes 2, 2 becomes 3, and an unknown name starts at 1.
    const int count = is_shared ? (known ? std::max(known->count, 1) : 0) + 1 : 0;
    m_names.erase(name);
    m_names.insert(name, count);
}

void MVR_TX_NODE_TREE_GEN2::release_name(const char* name) {
    const NOT_SO_UNIQ_NODE_NAME_INFO* known = m_names.find(name);
    // The count is read before the entry goes.
    const int count = known ? known->count : 0;
    m_names.erase(name);
    // With other holders left the name is entered again with one less, so 3 becomes 2. From 1 or 0
    // it becomes free.
    if (count > 1) m_names.insert(name, count - 1);
}

void MVR_TX_NODE_TREE_GEN2::release_names(NODE* node) {
    // Such a node never took its names, and releasing them would take them from the signal or
    // group that holds them.
    if (mvr_tx_has_mark(node, "is_data_view_only")) return;
    release_name(mvr_tx_get_text(node, "name"));
    if (const char* alias = mvr_tx_get_text(node, "alias"); *alias) release_name(alias);
}
