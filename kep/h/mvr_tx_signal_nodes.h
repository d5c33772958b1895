#pragma once

#include "mvr_data_global_enum.h"

#include <string>

class MVR_DATA_SIGNAL_VIEW_NODE;
class MVR_TX_PLUGIN_MNEMONICS_INFO;

// The node list of an analyzer instance as its editors show it: one row for each signal, group and group
// member. First part of the signal-set and of the trigger interface.
//
// Rows count from 0. A row without a node is no error: getters give their neutral value, setters return
// false. Setters return whether something changed, add undo steps to the action that the instance has open
// and raise its change flags.
class MVR_TX_SIGNAL_NODES {
public:
    struct NODE_TYPE;

    virtual ~MVR_TX_SIGNAL_NODES() = default;

    // Name of the edited signal set or trigger; null without one.
    virtual const char* get_name() const = 0;
    virtual int get_node_count() const = 0;

    virtual const char* get_node_name(int row) const = 0;
    virtual const char* get_node_alias(int row) const = 0; // null when there is none
    virtual MVR_DATA_SIGNAL_TYPE get_signal_type(int row) = 0;
    virtual MVR_DATA_WIRE_CAPTURE_TYPE get_capture_type(int row) = 0;
    virtual bool is_storage_qualifier_type(int row) const = 0;
    virtual MVR_DATA_WIRE_TAP_MODE get_tap_mode(int row) = 0;
    virtual bool get_connection_status(int row) const = 0;
    virtual MVR_DATA_NODE_DISPLAY_TYPE get_node_display_type(int row) = 0;
    virtual bool is_debug_port(int row) const = 0;
    virtual const char* get_debug_port_name(int row) const = 0;
    virtual MVR_DATA_GROUP_DISPLAY_TYPE get_node_group_display_type(int row) = 0;
    virtual const char* get_node_mnemonics_table_name(int row) const = 0;
    // Settings of a node whose radix is plug-in mnemonics, else null. The node list owns them.
    virtual MVR_TX_PLUGIN_MNEMONICS_INFO* get_mnemonics_plugin_info(int row) = 0;
    virtual bool is_node_lsb_to_msb(int row) const = 0;
    virtual bool is_node_signal_inverted(int row) const = 0;
    virtual bool is_node_invalid(int row) const = 0;    // not found in the design
    virtual int get_data_wire_index(int row) const = 0; // -1 when the node has no data wire

    virtual bool set_debug_out(int row, bool on, const char* port_name) = 0;
    virtual bool set_node_name(int row, const char* name) = 0;
    virtual bool set_group_node_name(int row, const char* name) = 0;
    virtual bool set_node_alias(int row, const char* alias) = 0; // null clears the alias
    virtual bool set_node_capture_type(int row, MVR_DATA_WIRE_CAPTURE_TYPE type) = 0;
    virtual bool set_node_storage_qualifier_type(int row, bool on) = 0;
    virtual bool set_node_tap_mode(int row, MVR_DATA_WIRE_TAP_MODE mode) = 0; // never probe-only
    virtual bool set_node_connection_status(int row, bool connected) = 0;
    virtual bool set_node_group_display_type(int row, MVR_DATA_GROUP_DISPLAY_TYPE radix) = 0;
    virtual bool set_node_mnemonics_table_name(int row, const char* name) = 0;
    virtual bool set_node_lsb_to_msb(int row, bool on) = 0;
    virtual bool set_node_signal_inverted(int row, bool on) = 0;
    virtual bool set_node_invalid(int row, bool on) = 0; // neither undoable nor a change
    virtual bool set_node_is_setup_tab_only(int row, bool on) = 0;
    virtual bool set_node_is_data_tab_only(int row, bool on) = 0;
    virtual bool is_group_member_expanded(int row) const = 0;

    virtual bool is_node_deletable(int row) const = 0;
    virtual bool delete_node(const char* name) = 0;
    // Deletes the rows between the two, in either order, with the members of deleted groups; gives their
    // number.
    virtual int delete_node(int first_row, int last_row) = 0;
    virtual bool append_node(const char* name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode) = 0;
    virtual bool ungroup_node(int row) = 0;
    // Groups the rows; `group` describes the new group where the implementation takes one, else it is null.
    virtual bool group_node(int first_row, int last_row, NODE_TYPE* group) = 0;
    virtual bool set_group_node_link_type(int row, MVR_DATA_GROUP_LINKING_TYPE mask) = 0;
    virtual bool link_group_node(int row, MVR_DATA_GROUP_LINKING_TYPE mask) = 0;
    // Moves or copies the rows before the target row, past the last row to the end. Gives the target's new
    // row.
    virtual int move_before_node(int first_row, int last_row, int target_row, bool into_group) = 0;
    virtual int copy_before_node(int first_row, int last_row, int target_row, bool into_group) = 0;
    // Expands or collapses a group.
    virtual bool toggle_node(int row) = 0;
    // A new group has the type of its first member.
    virtual bool set_group_signal_type(int row, MVR_DATA_SIGNAL_TYPE type) = 0;
};

// One row as a record of its own.
struct MVR_TX_SIGNAL_NODES::NODE_TYPE {
    MVR_DATA_SIGNAL_TYPE signal_type = static_cast<MVR_DATA_SIGNAL_TYPE>(0);
    MVR_DATA_WIRE_CAPTURE_TYPE capture_type = static_cast<MVR_DATA_WIRE_CAPTURE_TYPE>(3); // both
    bool storage_qualifier = true;
    MVR_DATA_WIRE_TAP_MODE tap_mode = static_cast<MVR_DATA_WIRE_TAP_MODE>(0); // classic
    bool connection_status = true;
    MVR_DATA_NODE_DISPLAY_TYPE display_type = static_cast<MVR_DATA_NODE_DISPLAY_TYPE>(5); // not yet placed
    std::string name;
    std::string alias;
    bool lsb_to_msb = false;
    bool signal_inverted = false;
    MVR_DATA_GROUP_DISPLAY_TYPE group_display_type = static_cast<MVR_DATA_GROUP_DISPLAY_TYPE>(5); // hex
    MVR_DATA_GROUP_LINKING_TYPE group_linking_type = static_cast<MVR_DATA_GROUP_LINKING_TYPE>(0);
    std::string mnemonics_table_name;
    MVR_TX_PLUGIN_MNEMONICS_INFO* mnemonics_plugin_info = nullptr; // the node list owns it
    bool debug_port = false;
    std::string debug_port_name;
    int data_wire_index = -1;
    int trigger_wire_index = -1;
    int storage_qualifier_wire_index = -1;
    MVR_DATA_SIGNAL_VIEW_NODE* data_view_node = nullptr; // the view entry that the row mirrors
    bool data_capture_changed = false;                   // data capture was switched since loading
    bool view_entry_orphaned = false;                    // the view entry has no wire
    bool invalid = false;                                // not found in the design
};
