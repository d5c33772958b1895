#pragma once

#include "mvr_tx_internal_interfaces.h"
#include "mvr_tx_properties.h"
#include "mvr_tx_signal_nodes_gen2.h"

#include <string>

class MVR_TX_TRIGGER_GEN2;

// The second-generation signal-set editor: the rows of the data tab and the acquisition settings. Trigger in
// and out belong to the trigger editor; the operations for them pass on.
class MVR_TX_SIGNAL_SET_GEN2 : public MVR_TX_SIGNAL_SET_INTERNAL_INTERFACE,
                               public MVR_TX_SIGNAL_NODES_GEN2,
                               public MVR_TX_SIGNAL_SET_PROPERTIES_OWNER {
public:
    // Empty; init() loads it, once it knows its trigger editor.
    MVR_TX_SIGNAL_SET_GEN2(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context, std::shared_ptr<TREE> tree);
    void set_tx_trigger(MVR_TX_TRIGGER_GEN2* trigger) { m_tx_trigger = trigger; }

    const char* get_name() const override;
    int get_data_wire_index(int row) const override;
    // Always false, although the signal is renamed when the name is free.
    bool set_node_name(int row, const char* name) override;
    // Only nodes that the data tab alone shows are deleted here.
    bool is_node_deletable(int row) const override;
    using MVR_TX_SIGNAL_NODES_GEN2::delete_node;
    int delete_node(int first_row, int last_row) override;
    // The copies are shown by the data tab alone.
    int copy_before_node(int first_row, int last_row, int target_row, bool into_group) override;

    const char* get_clock_source() const override;
    bool is_trigger_in_enabled() const override;
    bool is_trigger_in_post_fitting() const override;
    bool is_trigger_out_enabled() const override;
    const char* get_trigger_in_source() const override;
    const char* get_trigger_out_source() const override;
    const char* get_top_entity_name() const override;
    int get_sample_depth() const override { return m_settings.m_sample_depth; }
    int get_reserved_data_node_size() const override { return m_settings.m_reserved_data_node_size; }
    int get_reserved_trigger_node_size() const override { return m_settings.m_reserved_trigger_node_size; }
    int get_reserved_storage_qualifier_node_size() const override {
        return m_settings.m_reserved_storage_qualifier_node_size;
    }
    int get_gallowin_data_node_size() const override { return m_gallowin_data_node_size; }
    int get_gallowin_trigger_node_size() const override { return m_gallowin_trigger_node_size; }
    int get_gallowin_storage_qualifier_node_size() const override {
        return m_gallowin_storage_qualifier_node_size;
    }
    MVR_ORBESK_RAM_TYPE get_orbesk_ram_type() override { return m_settings.m_ram_type; }
    bool is_expanded() override;
    bool is_clock_source_invalid() const override { return m_is_clock_source_invalid; }
    bool is_clock_source_post_fitting() const override { return m_settings.m_is_clock_post_fitting; }
    void check_compilation_type(bool* is_full, bool* is_trevalin) const override;

    bool set_clock_source(const char* clock_name, bool post_fitting) override;
    bool set_trigger_in_enabled(bool on) override;
    bool set_trigger_out_enabled(bool on) override;
    bool set_trigger_in_node(const char* name, bool post_fitting) override;
    bool set_trigger_out_node(const char*) override { return true; }
    bool set_trigger_in_pin(const char* name) override;
    bool set_trigger_out_pin(const char* name) override;
    bool set_sample_depth(int depth) override;
    bool set_top_entity_name(const char* entity_name) override;
    bool set_reserved_data_node_size(int count) override;
    bool set_reserved_trigger_node_size(int count) override;
    bool set_reserved_storage_qualifier_node_size(int count) override;
    // These three are not undoable.
    bool set_gallowin_data_node_size(int count) override;
    bool set_gallowin_trigger_node_size(int count) override;
    bool set_gallowin_storage_qualifier_node_size(int count) override;
    bool set_orbesk_ram_type(MVR_ORBESK_RAM_TYPE type) override;
    bool set_expanded_status(bool expanded) override;
    bool set_clock_source_invalid(bool invalid) override;

    // The trigger editor loads the tree.
    bool init(MVR_DATA_SIGNAL_SET* signal_set) override;
    bool init() override;
    bool commit(MVR_DATA_INSTANCE* instance, bool discard_unlogged) override;
    MVR_DATA_SIGNAL_SET* get_data_signal_set() override { return m_data_signal_set; }
    void set_instance_index(int) override {}
    void set_sampled_signal_set(MVR_DATA_SIGNAL_SET* signal_set) override {
        m_sampled_signal_set = signal_set;
    }
    MVR_DATA_SIGNAL_SET* get_sampled_signal_set() const { return m_sampled_signal_set; }
    // Whether the design needs another trigger output than the one that is written there.
    bool is_trigger_out_changed(const MVR_DATA_SIGNAL_SET& set) const;

    bool restore_properties(const MVR_TX_SIGNAL_SET_PROPERTIES* properties) override;

protected:
    // The signals in a range of rows, and all members of a group that ends it.
    NODES get_signals(int first_row, int last_row) const;

    MVR_TX_SESSION* m_session;
    MVR_TX_TRIGGER_GEN2* m_tx_trigger = nullptr;

private:
    static constexpr int DEFAULT_SAMPLE_DEPTH = 128;

    template <class VALUE> bool set_setting(VALUE MVR_TX_SIGNAL_SET_PROPERTIES::*setting, const VALUE& value);
    bool set_gallowin(int& setting, int count);
    void change_settings(const MVR_TX_SIGNAL_SET_PROPERTIES& settings);

    struct SOURCE {
        NODE* node;
        NODES members; // of a group, as far as the data tab shows them
    };
    static SOURCE make_source(NODE* node);
    NODE* create_copy(NODE* node);
    void put_copy(const SOURCE& source, TREE::PLACE& place, bool is_flat); // flat: a group's members alone

    // The signal set that the next commit writes to.
    bool is_rebinding_needed() const;
    void rebind(MVR_DATA_INSTANCE* instance, bool discard_unlogged);
    bool is_signal_set_needed(const MVR_DATA_INSTANCE& instance) const;
    void commit_settings(MVR_DATA_INSTANCE* instance);

    static MVR_TX_SIGNAL_SET_PROPERTIES read_settings(const MVR_DATA_SIGNAL_SET& set);
    // What the next commit makes of the settings.
    MVR_TX_SIGNAL_SET_PROPERTIES get_written_settings(const MVR_DATA_INSTANCE& instance) const;

    bool is_reserve_changed() const;
    bool is_reserve_too_small() const;
    bool is_trigger_in_changed(const MVR_DATA_SIGNAL_SET& set, bool* is_trevalin) const;

    MVR_DATA_SIGNAL_SET* m_data_signal_set = nullptr;
    MVR_DATA_SIGNAL_SET* m_sampled_signal_set = nullptr; // of the shown log, which may be an older one
    MVR_TX_SIGNAL_SET_PROPERTIES m_settings;
    std::string m_automatic_clock; // what the last commit called a clock without a name; no step knows it
    bool m_is_clock_source_invalid = false;
    int m_gallowin_data_node_size = 0;
    int m_gallowin_trigger_node_size = 0;
    int m_gallowin_storage_qualifier_node_size = 0;
    bool m_is_settings_due = false; // the signal set to commit to is new
};
