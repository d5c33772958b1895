/*
 * Reads and writes node attributes for the rows of one tab. Getters take the text of an attribute
 * through get_text(), which turns an empty value into null, and convert it with a default for the
 * null case. Setters find the node and leave the change to the shared tree, which reports whether
 * something changed; where more depends on the edit, such as signal flags, inputs or the rows of
 * the other tab, they announce it after the write and only when it took effect. Most attributes
 * are stored as words, so a setter and its getter must agree on the spelling.
 */
#include "mvr_tx_signal_nodes_gen2.h"

#include "mvr_tx_change_status.h"
#include "mvr_tx_generic_node_attrib_decorator.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <zyl_msg.h>

namespace {

// The absent parameter doubles as the output of the conversion, so with null text the default
// comes back unchanged.
template <class ENUM> ENUM to_enum(const char* text, ENUM absent) {
    if (text) MVR_DATA_GLOBAL_ENUM::convert_string_to_enum(text, &absent);
    return absent;
}

bool to_bool(const char* text, bool absent) {
    if (text) MVR_DATA_GLOBAL_ENUM::convert_string_to_bool(text, &absent);
    return absent;
}

} // namespace

MVR_TX_SIGNAL_NODES_GEN2::NODE* MVR_TX_SIGNAL_NODES_GEN2::get_node(int row) const {
    const NODES& rows = get_rows();
    // With three rows, 0 to 2 are valid, and -1 and 3 give null. Setters rely on this to refuse
    // bad rows.
    return row >= 0 && row < static_cast<int>(rows.size()) ? rows[row] : nullptr;
}

int MVR_TX_SIGNAL_NODES_GEN2::find_row(NODE* node) const {
    const NODES& rows = get_rows();
    // For a node that is not shown the search ends at rows.end(), so the result is the row count,
    // one past the last valid row.
    return static_cast<int>(std::ranges::find(rows, node) - rows.begin());
}

const char* MVR_TX_SIGNAL_NODES_GEN2::get_text(int row, const char* name) const {
    const char* text =
        MVR_TX_VECTERIZED_VIEW_NODE_ATTRIB_DECORATOR(nullptr, row, &get_rows(), nullptr).get_value(name);
    return text && *text ? text : nullptr; // undoing a first value leaves an empty one
}

const char* MVR_TX_SIGNAL_NODES_GEN2::get_node_name(int row) const {
    const char* name = get_text(row, "name");
    // Null is kept for rows that do not exist, so callers can tell them from a nameless node,
    // which gives an empty text.
    return name || !get_node(row) ? name : ""; // a file may have a group without a name
}

const char* MVR_TX_SIGNAL_NODES_GEN2::get_node_alias(int row) const {
    return get_text(row, "alias");
}

MVR_DATA_SIGNAL_TYPE MVR_TX_SIGNAL_NODES_GEN2::get_signal_type(int row) {
    return to_enum(get_text(row, "type"), MVR_STYPE_UNKNOWN);
}

MVR_DATA_WIRE_CAPTURE_TYPE MVR_TX_SIGNAL_NODES_GEN2::get_capture_type(int row) {
    NODE* node = get_node(row);
    // A missing row gives a value beyond the defined types, so it cannot be mistaken for a real
    // one.
    return node ? mvr_tx_get_capture_type(node) : static_cast<MVR_DATA_WIRE_CAPTURE_TYPE>(MVR_WTYPE_BOTH + 1);
}

bool MVR_TX_SIGNAL_NODES_GEN2::is_storage_qualifier_type(int row) const {
    return to_bool(get_text(row, "is_storage_input"), false);
}

MVR_DATA_WIRE_TAP_MODE MVR_TX_SIGNAL_NODES_GEN2::get_tap_mode(int row) {
    return to_enum(get_text(row, "tap_mode"), MVR_MTYPE_CLASSIC_TAP);
}

MVR_DATA_NODE_DISPLAY_TYPE MVR_TX_SIGNAL_NODES_GEN2::get_node_display_type(int row) {
    NODE* node = get_node(row);
    // Grouping in the first-generation list needs this value too: it is what makes a range with a
    // missing row fail there.
    if (!node) return MVR_DTYPE_INVALID_NODE;
    // Members that only the other tab shows may follow.
    return is_last_member(row) ? MVR_DTYPE_LAST_GROUP_MEMBER_NODE
                               : MVR_TX_GENERIC_NODE_ITERATOR(node).get_display_type();
}

MVR_DATA_GROUP_DISPLAY_TYPE MVR_TX_SIGNAL_NODES_GEN2::get_node_group_display_type(int row) {
    NODE* node = get_node(row);
    // A signal is hexadecimal whatever radix text it may carry.
    return node && node->has_child() ? to_enum(get_text(row, "radix"), MVR_GTYPE_HEX) : MVR_GTYPE_HEX;
}

const char* MVR_TX_SIGNAL_NODES_GEN2::get_node_mnemonics_table_name(int row) const {
    return get_text(row, "mnemonics");
}

MVR_TX_PLUGIN_MNEMONICS_INFO* MVR_TX_SIGNAL_NODES_GEN2::get_mnemonics_plugin_info(int row) {
    // This test also sorts out missing rows and signals, which count as hexadecimal, so the node
    // passed to find_plugin() exists and is a group.
    if (get_node_group_display_type(row) != MVR_GTYPE_MNEMONICS_PLUG_IN) return nullptr;
    return m_tree->find_plugin(get_node(row));
}

bool MVR_TX_SIGNAL_NODES_GEN2::is_node_lsb_to_msb(int row) const {
    const char* order = get_text(row, "order");
    // A node without a stored order counts as LSB to MSB; a text other than "lsb_to_msb" means the
    // reverse.
    return !order || std::strcmp(order, "lsb_to_msb") == 0;
}

bool MVR_TX_SIGNAL_NODES_GEN2::is_node_signal_inverted(int row) const {
    return to_bool(get_text(row, "is_signal_inverted"), true);
}

bool MVR_TX_SIGNAL_NODES_GEN2::is_node_invalid(int row) const {
    // The attribute says valid and the method says invalid, hence the negation. A node that was
    // never marked is valid.
    return !to_bool(get_text(row, "is_node_valid"), true);
}

int MVR_TX_SIGNAL_NODES_GEN2::get_data_wire_index(int row) const {
    const char* index = get_text(row, "data_index");
    // -1 means no index is stored, which keeps it apart from wire 0.
    return index ? std::atoi(index) : -1;
}

bool MVR_TX_SIGNAL_NODES_GEN2::is_group_member_expanded(int row) const {
    NODE* node = get_node(row);
    // The state belongs to the parent, and its first letter decides: "expand" gives true, while
    // "collapse" and an empty state give false. Nodes without a parent give false.
    return node && node->get_parent() && *mvr_tx_get_text(node->get_parent(), "state") != 'c' &&
           *mvr_tx_get_text(node->get_parent(), "state");
}

// ---- Setters

bool MVR_TX_SIGNAL_NODES_GEN2::set_presentation(int row, const char* name, const char* value) {
    NODE* node = get_node(row);
    return node && m_tree->set_presentation(node, name, value);
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_name(int row, const char* name) {
    NODE* node = get_node(row);
    if (!node || !name || !*name) return false;
    return node->has_child() ? m_tree->rename_group(node, name) : m_tree->rename_signal(node, name);
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_group_node_name(int row, const char* name) {
    MSG_CHECK(name != NULL && *name != '\0', "MVR");
    NODE* node = get_node(row);
    return node && m_tree->rename_group(node, name);
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_alias(int row, const char* alias) {
    NODE* node = get_node(row);
    // Null clears the alias, just as an empty text does.
    return node && m_tree->set_alias(node, alias ? alias : "");
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_capture_type(int row, MVR_DATA_WIRE_CAPTURE_TYPE type) {
    NODE* node = get_node(row);
    if (!node) return false;
    // The type is read as a set of bits: one with only the trigger bit writes false to
    // is_data_input and true to is_trigger_input. The results are joined with |=, so the second
    // write runs whatever the first returned.
    bool is_changed = m_tree->set_wire_value(node, "is_data_input", (type & MVR_WTYPE_DATA) != 0);
    if (!m_tree->is_further_row(node)) // its own row says what the signal does for the trigger
        is_changed |= m_tree->set_wire_value(node, "is_trigger_input", (type & MVR_WTYPE_TRIGGER) != 0);
    if (!is_changed) return false;
    // Reached once for both writes, and not at all when neither changed a value.
    m_tree->raise_signal_flag(node);
    m_tree->inputs_changed();
    return true;
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_storage_qualifier_type(int row, bool on) {
    NODE* node = get_node(row);
    if (!node || !m_tree->set_wire_value(node, "is_storage_input", on)) return false;
    m_tree->raise_signal_flag(node);
    m_tree->inputs_changed();
    return true;
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_tap_mode(int row, MVR_DATA_WIRE_TAP_MODE mode) {
    NODE* node = get_node(row);
    if (!node || !m_tree->set_wire_value(node, "tap_mode", mvr_tx_to_text(mode))) return false;
    m_tree->get_change_status()->raise(MVR_TX_CHANGE_NODE_FULL);
    return true;
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_group_display_type(int row, MVR_DATA_GROUP_DISPLAY_TYPE radix) {
    // The radix must be stored first, because get_mnemonics_plugin_info() below gives null for any
    // other radix. A true result also proves that the row has a node.
    if (!set_presentation(row, "radix", mvr_tx_to_text(radix))) return false;
    NODE* node = get_node(row);
    // A group whose plug-in entry is found keeps it; a new one is added only when there is none.
    if (radix == MVR_GTYPE_MNEMONICS_PLUG_IN && node->has_child() && !get_mnemonics_plugin_info(row)) {
        MVR_TX_PLUGIN_MNEMONICS_INFO_SET* plugins = m_tree->get_plugin_mnemonics();
        const int table_id = plugins->get_new_static_plugin_mnemonics_table_id();
        MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM* item = plugins->add_item();
        item->set_static_table_id(table_id);
        // Ties the group to the new entry by its id.
        m_tree->set_value(node, "mnemonics_plugin_id", std::to_string(item->get_plugin_id()).c_str());
    }
    return true;
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_mnemonics_table_name(int row, const char* name) {
    MSG_CHECK(name != NULL && *name != '\0', "MVR");
    // Leaves the radix alone; the first-generation override sets both together.
    return set_presentation(row, "mnemonics", name);
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_lsb_to_msb(int row, bool on) {
    return set_presentation(row, "order", on ? "lsb_to_msb" : "msb_to_lsb");
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_signal_inverted(int row, bool on) {
    return set_presentation(row, "is_signal_inverted", on ? "true" : "false");
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_invalid(int row, bool on) {
    NODE* node = get_node(row);
    if (!node) return false;
    // Compared before the write, which would hide the difference. Marking a node valid that has no
    // such attribute still writes "true", but announces no commit.
    if (is_node_invalid(row) != on) m_tree->get_change_status()->expect_commit();
    return node->get_attributes()->set_value("is_node_valid", on ? "false" : "true");
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_is_setup_tab_only(int row, bool on) {
    if (!set_presentation(row, "is_setup_view_only", on ? "true" : "false")) return false;
    // The mark decides what the data tab shows, so only that tab's rows are reported as changed,
    // and only after the mark is stored.
    m_tree->rows_changed(TREE::DATA_TAB);
    return true;
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_node_is_data_tab_only(int row, bool on) {
    NODE* node = get_node(row);
    return node && m_tree->set_data_tab_only(node, on);
}

bool MVR_TX_SIGNAL_NODES_GEN2::toggle_node(int row) {
    NODE* node = get_node(row);
    if (!node || !node->has_child()) return false;
    const char first = *mvr_tx_get_text(node, "state");
    // A group with no state yet counts as collapsed, so its first toggle expands it. This agrees
    // with is_group_member_expanded().
    set_presentation(row, "state", first == 'c' || first == '\0' ? "expand" : "collapse");
    return true;
}

bool MVR_TX_SIGNAL_NODES_GEN2::set_group_signal_type(int row, MVR_DATA_SIGNAL_TYPE type) {
    NODE* node = get_node(row);
    return node && node->has_child() && m_tree->set_presentation(node, "type", mvr_tx_to_text(type));
}
