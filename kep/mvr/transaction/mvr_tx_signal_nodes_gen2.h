/*
 * Presents one tab of an instance's node tree as a numbered list, through which nodes are read and
 * edited by row. A row number is looked up in the rows the tree gives for m_tab, and the node
 * found there is handed to the tree for the edit, so lists that share a tree work on the same
 * nodes. The protected part offers this lookup, the node ranges and the group bounds to derived
 * editors. Debug ports, connection status and group links have fixed answers here, which the
 * first-generation layer overrides.
 */
#pragma once

#include "mvr_tx_node_tree_gen2.h"
#include "mvr_tx_signal_nodes.h"

#include <memory>

// The node list of the second-generation editors: the rows that one tab shows of the instance's node tree.
class MVR_TX_SIGNAL_NODES_GEN2 : public virtual MVR_TX_SIGNAL_NODES {
public:
    using TREE = MVR_TX_NODE_TREE_GEN2;
    using NODE = TREE::NODE;
    using NODES = TREE::NODES;

    int get_node_count() const override { return static_cast<int>(get_rows().size()); }
    const char* get_node_name(int row) const override;
    const char* get_node_alias(int row) const override;
    MVR_DATA_SIGNAL_TYPE get_signal_type(int row) override;
    MVR_DATA_WIRE_CAPTURE_TYPE get_capture_type(int row) override;
    bool is_storage_qualifier_type(int row) const override;
    MVR_DATA_WIRE_TAP_MODE get_tap_mode(int row) override;
    // There is no unconnected state here, so a row counts as connected even if it does not exist.
    bool get_connection_status(int) const override { return true; }
    MVR_DATA_NODE_DISPLAY_TYPE get_node_display_type(int row) override;
    bool is_debug_port(int) const override { return false; }
    const char* get_debug_port_name(int) const override { return nullptr; }
    MVR_DATA_GROUP_DISPLAY_TYPE get_node_group_display_type(int row) override;
    const char* get_node_mnemonics_table_name(int row) const override;
    MVR_TX_PLUGIN_MNEMONICS_INFO* get_mnemonics_plugin_info(int row) override;
    bool is_node_lsb_to_msb(int row) const override;
    bool is_node_signal_inverted(int row) const override;
    bool is_node_invalid(int row) const override;
    int get_data_wire_index(int row) const override;

    // Accepts the call and changes nothing. True does not mean that a port was set, as
    // is_debug_port() still gives false.
    bool set_debug_out(int, bool, const char*) override { return true; }
    bool set_node_name(int row, const char* name) override;
    bool set_group_node_name(int row, const char* name) override;
    bool set_node_alias(int row, const char* alias) override;
    bool set_node_capture_type(int row, MVR_DATA_WIRE_CAPTURE_TYPE type) override;
    bool set_node_storage_qualifier_type(int row, bool on) override;
    bool set_node_tap_mode(int row, MVR_DATA_WIRE_TAP_MODE mode) override;
    bool set_node_connection_status(int, bool) override { return true; }
    bool set_node_group_display_type(int row, MVR_DATA_GROUP_DISPLAY_TYPE radix) override;
    bool set_node_mnemonics_table_name(int row, const char* name) override;
    bool set_node_lsb_to_msb(int row, bool on) override;
    bool set_node_signal_inverted(int row, bool on) override;
    bool set_node_invalid(int row, bool on) override;
    bool set_node_is_setup_tab_only(int row, bool on) override;
    bool set_node_is_data_tab_only(int row, bool on) override;
    bool is_group_member_expanded(int row) const override;

    bool delete_node(const char* name) override;
    int delete_node(int first_row, int last_row) override;
    bool append_node(const char* name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode) override;
    bool ungroup_node(int row) override;
    bool group_node(int first_row, int last_row, NODE_TYPE* bus_node_clone) override;
    // Like the link call below, reports success without looking at the row or the mask.
    bool set_group_node_link_type(int, MVR_DATA_GROUP_LINKING_TYPE) override { return true; }
    bool link_group_node(int, MVR_DATA_GROUP_LINKING_TYPE) override { return true; }
    int move_before_node(int first_row, int last_row, int target_row, bool into_group) override;
    bool toggle_node(int row) override;
    bool set_group_signal_type(int row, MVR_DATA_SIGNAL_TYPE type) override;

protected:
    // Nodes that follow each other in the tree; a group stands for its members.
    struct RANGE {
        NODE* first;
        NODE* last;

        // The marks tell of its first and last row, as is_first_member() and is_last_member() give them.
        void widen_for_move(bool is_first_member, bool is_last_member);
        void widen_for_copy(bool is_first_member, bool is_last_member);
        NODES get_nodes() const;
    };

    // Shares ownership of the tree, so it lives at least as long as this list. The tab is fixed
    // for the life of the object.
    MVR_TX_SIGNAL_NODES_GEN2(std::shared_ptr<TREE> tree, TREE::TAB tab)
        : m_tree(std::move(tree))
        , m_tab(tab) {}

    // Asks the tree afresh on each call and copies nothing. Edits can change the rows, so a row
    // number or a reference from before an edit should not be relied on after it; look the node up
    // again with find_row().
    const NODES& get_rows() const { return m_tree->get_rows(m_tab); }
    NODE* get_node(int row) const;  // null when there is none
    int find_row(NODE* node) const; // the number of rows when it has none

    // Of a group, as far as this tab shows it.
    bool is_first_member(int row) const;
    bool is_last_member(int row) const;

    // Only the pointer is const: the list cannot move to another tree, but its methods do change
    // the tree.
    const std::shared_ptr<TREE> m_tree;

private:
    const char* get_text(int row, const char* name) const; // null when there is none
    // False when the row has no node; otherwise the tree's own answer.
    bool set_presentation(int row, const char* name, const char* value);

    const TREE::TAB m_tab;
};
