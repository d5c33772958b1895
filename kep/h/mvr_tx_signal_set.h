#pragma once

#include "mvr_tx_signal_nodes.h"

// Editor of an instance's signal set: the rows of the data tab and the acquisition settings. The order of the
// operations is fixed. Setters as in the node list.
class MVR_TX_SIGNAL_SET : public virtual MVR_TX_SIGNAL_NODES {
public:
    virtual const char* get_clock_source() const = 0; // null when there is none
    virtual bool is_trigger_in_enabled() const = 0;
    virtual bool is_trigger_in_post_fitting() const = 0;
    virtual bool is_trigger_out_enabled() const = 0;
    virtual const char* get_trigger_in_source() const = 0;
    virtual const char* get_trigger_out_source() const = 0;
    virtual const char* get_top_entity_name() const = 0;
    virtual int get_sample_depth() const = 0;
    // Nodes kept free for incremental routing.
    virtual int get_reserved_data_node_size() const = 0;
    virtual int get_reserved_trigger_node_size() const = 0;
    virtual int get_reserved_storage_qualifier_node_size() const = 0;
    // Nodes fixed by the IP parameterisation wizard.
    virtual int get_gallowin_data_node_size() const = 0;
    virtual int get_gallowin_trigger_node_size() const = 0;
    virtual int get_gallowin_storage_qualifier_node_size() const = 0;
    virtual MVR_ORBESK_RAM_TYPE get_orbesk_ram_type() = 0;
    virtual bool is_expanded() = 0;
    virtual bool is_clock_source_invalid() const = 0;
    virtual bool is_clock_source_post_fitting() const = 0;
    // Sets what the edits need since the last commit; the caller clears both first.
    virtual void check_compilation_type(bool* is_full, bool* is_trevalin) const = 0;

    virtual bool set_clock_source(const char* name, bool post_fitting) = 0;
    virtual bool set_trigger_in_enabled(bool on) = 0;
    virtual bool set_trigger_out_enabled(bool on) = 0;
    virtual bool set_trigger_in_node(const char* name, bool post_fitting) = 0;
    virtual bool set_trigger_out_node(const char* name) = 0;
    virtual bool set_trigger_in_pin(const char* name) = 0;
    virtual bool set_trigger_out_pin(const char* name) = 0;
    virtual bool set_sample_depth(int depth) = 0;
    virtual bool set_top_entity_name(const char* name) = 0;
    virtual bool set_reserved_data_node_size(int count) = 0;
    virtual bool set_reserved_trigger_node_size(int count) = 0;
    virtual bool set_reserved_storage_qualifier_node_size(int count) = 0;
    virtual bool set_gallowin_data_node_size(int count) = 0;
    virtual bool set_gallowin_trigger_node_size(int count) = 0;
    virtual bool set_gallowin_storage_qualifier_node_size(int count) = 0;
    virtual bool set_orbesk_ram_type(MVR_ORBESK_RAM_TYPE type) = 0;
    virtual bool set_expanded_status(bool expanded) = 0;
    virtual bool set_clock_source_invalid(bool invalid) = 0;
};
