#pragma once

#include "mvr_tx_signal_nodes_gen1.h"
#include "mvr_tx_trigger_gen2.h"

// The first-generation trigger editor.
class MVR_TX_TRIGGER_GEN1 : public MVR_TX_SIGNAL_NODES_GEN1<MVR_TX_TRIGGER_GEN2> {
public:
    MVR_TX_TRIGGER_GEN1(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context,
                        const std::shared_ptr<MVR_TX_NODE_TREE_GEN1>& setup_tab,
                        MVR_TX_SIGNAL_SET_GEN2* tx_signal_set)
        : MVR_TX_SIGNAL_NODES_GEN1(context, setup_tab, tx_signal_set) {}

    bool append_node(const char* name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode) override;
    bool append_node(const char* name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode,
                     bool duplicate_name_allowed) override;
    bool delete_node(const char* name) override;
    int delete_node(int first_row, int last_row) override;
    void recount_data_trigger_width() override;
    void sync_upon_capture_type_change() override; // the data tab has followed already

    // Basic-OR levels come with files of the second generation alone: a level that is to become one becomes a
    // basic level.
    MVR_DATA_TRIGGER_LEVEL_TYPE get_trigger_level_type(int level_index) override;
    bool set_trigger_level_type(int level_index, MVR_DATA_TRIGGER_LEVEL_TYPE type) override;
    bool set_storage_qualifier_level_type(int level_index, MVR_DATA_TRIGGER_LEVEL_TYPE type) override;
    bool set_trigger_level(int count) override;
    bool set_trigger_level_enabled(int level_index, bool enabled) override;
    bool set_trigger_condition(int row, int level, MVR_DATA_TRIGGER_CONDITION condition) override;
    bool set_storage_qualifier_condition(int row, int level, MVR_DATA_TRIGGER_CONDITION condition) override;
    bool set_storage_qualifier_transitional_enable(int row, bool enabled) override;

    bool set_storage_qualifier_mode(MVR_DATA_STORAGE_QUALIFIER_TYPE mode) override;
    bool set_storage_qualifier_gap_record(bool on) override;
    bool set_storage_qualifier_port(const char* name, bool post_fitting) override;
    bool set_storage_qualifier_disabled(bool disabled) override;
    bool set_trigger_position(MVR_DATA_TRIGGER_POSITION position) override;
    bool set_segment_size(int size) override;
    bool set_trigger_type(MVR_DATA_TRIGGER_TYPE type) override;
    bool set_attribute_mem_mode(bool on) override;
    bool set_trigger_in_condition(MVR_DATA_TRIGGER_CONDITION condition) override;
    bool set_trigger_out_condition(MVR_DATA_TRIGGER_CONDITION condition) override;
    void set_power_up_trigger_mode(bool on) override;
    bool duplicate_trigger_to_other(bool from_power_up) override;

    bool init(MVR_DATA_TRIGGER* data_trigger) override;
    bool init(MVR_DATA_SIGNAL_VIEW* view) override;
    bool init() override;
    bool commit(MVR_DATA_SIGNAL_SET* signal_set, bool discard_unlogged) override;

private:
    using BASE = MVR_TX_TRIGGER_GEN2;

    std::unique_ptr<MVR_TX_EDITOR_INTERFACE>
    create_node_editor(MVR_DATA_SIGNAL_SET* signal_set, MVR_TX_EDITOR_XML_DOM_ADAPTER* presentation) override;
};
