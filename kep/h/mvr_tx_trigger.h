#pragma once

#include "mvr_tx_signal_nodes.h"

#include <kep_plv.h>
#include <wux_dev.h>

#include <functional>
#include <string>

class MVR_DATA_TRIGGER;
class MVR_TX_TREE_OBJECT;
class MVR_TX_TRIGGER_IN_INTERFACE;
class MVR_TX_TRIGGER_OUT_INTERFACE;

// Editor of an instance's trigger: the rows of the setup tab and all that configures the trigger. The order
// of the operations is fixed. Setters as in the node list.
//
// An instance in power-up trigger mode has two triggers, the normal one and the power-up one. The view
// chooses which of them the operations on levels, conditions and settings read and write. Trigger levels and
// storage-qualifier levels each count from 0; `row` is a row of the node list.
class MVR_TX_TRIGGER : public virtual MVR_TX_SIGNAL_NODES {
public:
    using MVR_TX_SIGNAL_NODES::append_node;
    // Adds a signal to the trigger, and so to the instance. Refuses one that is there unless duplicates are
    // allowed. A group or an alias of its name gives way.
    virtual bool append_node(const char* name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode,
                             bool duplicate_name_allowed) = 0;
    // Whether the next commit may keep the configuration checksum of the last compilation.
    virtual void set_crc_value_inheritable(bool on) = 0;
    virtual void sync_upon_capture_type_change() = 0;

    virtual int get_data_wire_width() const = 0;
    virtual int get_trigger_wire_width() const = 0;
    virtual int get_storage_qualifier_wire_width() const = 0;
    // The same without incrementally routed wires.
    virtual int get_trigger_wire_width_non_inc_rted() const = 0;
    virtual int get_storage_qualifier_wire_width_non_inc_rted() const = 0;

    virtual int get_trigger_level() const = 0; // number of levels in use
    virtual MVR_DATA_TRIGGER_POSITION get_trigger_position() = 0;

    virtual bool is_in_state_machine_flow_control_mode() const = 0;
    virtual MVR_TX_TREE_OBJECT* get_state_machine_flow_control() const = 0;
    virtual int get_flow_control_counter_count() const = 0;
    virtual int get_flow_control_flag_count() const = 0;
    // Name of a resource, null out of range; outputs may be null.
    virtual const char* get_flow_control_flag_at(int index, int* initial_value) const = 0;
    virtual const char* get_flow_control_counter_at(int index, int* width,
                                                    unsigned int* initial_value) const = 0;
    virtual bool
    is_flow_control_feature_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option) const = 0;
    virtual int get_flow_control_lcell_usage(DEV_FAMILY_ENUM family) const = 0;

    virtual const char* get_trigger_level_name(int level) const = 0;
    virtual MVR_DATA_TRIGGER_LEVEL_TYPE get_trigger_level_type(int level) = 0;
    virtual MVR_DATA_TRIGGER_LEVEL_TYPE get_storage_qualifier_level_type(int level) = 0;
    virtual bool is_trigger_level_enabled(int level) const = 0;
    virtual MVR_DATA_TRIGGER_CONDITION get_trigger_condition(int row, int level) = 0;
    virtual MVR_DATA_TRIGGER_CONDITION get_storage_qualifier_condition(int row, int level) = 0;
    virtual MVR_TX_TREE_OBJECT* get_trigger_adv_condition_root(int level) = 0;
    virtual MVR_TX_TREE_OBJECT* get_storage_qualifier_adv_condition_root(int level) = 0;
    virtual int get_adv_trigger_level_lcell_usage(int level, DEV_FAMILY_ENUM family) const = 0;
    virtual int get_adv_storage_qualifier_level_lcell_usage(int level, DEV_FAMILY_ENUM family) const = 0;

    virtual int get_segment_size() const = 0;
    virtual bool is_segment_enabled() const = 0;
    virtual bool is_attribute_mem_mode() const = 0;
    virtual MVR_DATA_TRIGGER_TYPE get_trigger_type() = 0;
    virtual bool is_expanded() = 0;

    virtual bool is_valid_advanced_trigger_condition_input_node(const char* name) const = 0;
    // Compiled advanced condition of the shown trigger, or null. The editor owns it.
    virtual PLV_ADVANCED_TRIGGER_FACTORY* get_advanced_trigger_condition_factory(int level) = 0;
    virtual PLV_ADVANCED_TRIGGER_FACTORY* get_advanced_storage_qualifier_condition_factory(int level) = 0;

    virtual bool is_power_up_trigger_mode() const = 0;
    virtual bool is_power_up_trigger_view() const = 0;
    virtual bool duplicate_trigger_to_other(bool from_power_up) = 0;
    virtual unsigned long get_commited_crc_value() const = 0; // 0 without a data trigger
    // Sets what the edits need since the last commit; the caller clears both first.
    virtual void check_compilation_type(bool* is_full, bool* is_trevalin) const = 0;

    virtual bool set_trigger_level(int count) = 0;
    virtual bool set_trigger_level_name(int level, const char* name) = 0;
    virtual bool set_trigger_level_enabled(int level, bool enabled) = 0;
    virtual bool set_trigger_level_type(int level, MVR_DATA_TRIGGER_LEVEL_TYPE type) = 0;
    // Reports an edited condition tree, which is then compiled again.
    virtual bool set_trigger_level_adv_condition_modified(int level, bool check_compilation,
                                                          bool modified) = 0;
    virtual bool set_trigger_condition(int row, int level, MVR_DATA_TRIGGER_CONDITION condition) = 0;
    virtual bool set_trigger_position(MVR_DATA_TRIGGER_POSITION position) = 0;

    virtual bool set_state_machine_flow_control(bool on) = 0;
    virtual bool set_flow_control_counter_count(int count) = 0;
    virtual bool set_flow_control_flag_count(int count) = 0;
    // Null arguments leave that part as it is.
    virtual bool set_flow_control_flag_at(int index, const char* name, int* initial_value) = 0;
    virtual bool set_flow_control_counter_at(int index, const char* name, int* width,
                                             unsigned int* initial_value) = 0;
    virtual bool set_flow_control_feature_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option,
                                                       bool on) = 0;
    virtual void set_flow_control_modified() = 0;
    // Compiles the flow-control program; on failure gives the first error and its line, where asked for.
    virtual bool evaluate_flow_control_description(std::string* error_message, int* error_line) = 0;

    virtual bool set_segment_size(int size) = 0;
    virtual bool set_attribute_mem_mode(bool on) = 0;
    virtual bool set_trigger_type(MVR_DATA_TRIGGER_TYPE type) = 0;
    virtual bool set_expanded_status(bool expanded) = 0;
    virtual void set_power_up_trigger_mode(bool on) = 0;
    virtual void set_power_up_trigger_view(bool on) = 0; // neither undoable nor a change

    virtual MVR_TX_TRIGGER_IN_INTERFACE* get_trigger_in() = 0;
    virtual MVR_TX_TRIGGER_OUT_INTERFACE* get_trigger_out() = 0;
    virtual MVR_DATA_TRIGGER_CONDITION get_trigger_in_condition() = 0;
    virtual MVR_DATA_TRIGGER_CONDITION get_trigger_out_condition() = 0;
    virtual bool set_trigger_in_condition(MVR_DATA_TRIGGER_CONDITION condition) = 0;
    virtual bool set_trigger_out_condition(MVR_DATA_TRIGGER_CONDITION condition) = 0;

    virtual bool set_storage_qualifier_level_type(int level, MVR_DATA_TRIGGER_LEVEL_TYPE type) = 0;
    virtual bool set_storage_qualifier_condition(int row, int level,
                                                 MVR_DATA_TRIGGER_CONDITION condition) = 0;
    virtual bool set_storage_qualifier_transitional_enable(int row, bool enabled) = 0;
    virtual bool set_storage_qualifier_level_adv_condition_modified(int level, bool check_compilation,
                                                                    bool modified) = 0;
    virtual bool set_storage_qualifier_mode(MVR_DATA_STORAGE_QUALIFIER_TYPE mode) = 0;
    virtual bool set_storage_qualifier_gap_record(bool on) = 0;
    virtual bool set_storage_qualifier_port(const char* name, bool post_fitting) = 0;
    virtual bool set_storage_qualifier_port_invalid(bool invalid) = 0;
    virtual bool set_storage_qualifier_disabled(bool disabled) = 0;
    virtual bool is_storage_qualifier_transitional_enable(int row) = 0;
    virtual MVR_DATA_STORAGE_QUALIFIER_TYPE get_storage_qualifier_mode() = 0;
    virtual bool is_storage_qualifier_gap_record() const = 0;
    virtual const char* get_storage_qualifier_port() const = 0;
    virtual bool is_storage_qualifier_port_post_fitting() const = 0;
    virtual bool is_storage_qualifier_port_invalid() const = 0;
    virtual bool is_storage_qualifier_disabled() const = 0;

    // Counts the wires again from the node list; undo does not restore the widths.
    virtual void recount_data_trigger_width() = 0;
    // The data trigger that the editor is bound to; null until the first commit of a new trigger.
    virtual MVR_DATA_TRIGGER* get_data_trigger() const = 0;

    // Changes the object of the flow-control program so that it can be undone, which
    // set_flow_control_modified() alone does not give. Changes in a row with the same number are one step; 0
    // is always one of its own.
    virtual void edit_flow_control(const std::function<void()>& change, int typing) = 0;
    // Whether the flow-control programs compile; true when none is used. Unlike the evaluation, it leaves all
    // as it is.
    virtual bool is_flow_control_valid() const = 0;
};
