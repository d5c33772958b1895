#pragma once

#include "mvr_tx_signal_nodes_gen1.h"
#include "mvr_tx_signal_set_gen2.h"

// The first-generation signal-set editor. Its rows stand for signals of the setup tab, where they are added
// and deleted.
class MVR_TX_SIGNAL_SET_GEN1 : public MVR_TX_SIGNAL_NODES_GEN1<MVR_TX_SIGNAL_SET_GEN2> {
public:
    MVR_TX_SIGNAL_SET_GEN1(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context,
                           const std::shared_ptr<MVR_TX_NODE_TREE_GEN1>& data_tab)
        : MVR_TX_SIGNAL_NODES_GEN1(context, data_tab) {}

    // A row can go while its signal has another one.
    bool is_node_deletable(int row) const override;
    bool delete_node(const char* name) override;
    int delete_node(int first_row, int last_row) override;
    bool append_node(const char* name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode) override;

    bool set_clock_source(const char* clock_name, bool post_fitting) override;
    bool set_trigger_in_enabled(bool on) override;
    bool set_trigger_out_enabled(bool on) override;
    bool set_trigger_in_node(const char* name, bool post_fitting) override;
    bool set_trigger_out_node(const char* name) override;
    bool set_trigger_in_pin(const char* name) override;
    bool set_trigger_out_pin(const char* name) override;
    bool set_sample_depth(int depth) override;
    bool set_top_entity_name(const char* entity_name) override;
    bool set_reserved_data_node_size(int count) override;
    bool set_reserved_trigger_node_size(int count) override;
    bool set_reserved_storage_qualifier_node_size(int count) override;
    bool set_gallowin_data_node_size(int count) override;
    bool set_gallowin_trigger_node_size(int count) override;
    bool set_gallowin_storage_qualifier_node_size(int count) override;
    bool set_orbesk_ram_type(MVR_ORBESK_RAM_TYPE type) override;

    bool init(MVR_DATA_SIGNAL_SET* signal_set) override;
    bool init() override;
    bool commit(MVR_DATA_INSTANCE* instance, bool discard_unlogged) override;

private:
    using BASE = MVR_TX_SIGNAL_SET_GEN2;
};
