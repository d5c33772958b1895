/*
 * Joins several roles in one object: the trigger interface for callers, the list of signal nodes,
 * the owner of restorable properties and an observer. Settings, levels, flow control resources and
 * both link ends are members here, while the nodes and the change status are reached through
 * m_tree. init() comes first, setters then change the members and raise flags, and commit() takes
 * the signal set that receives the result. Private functions with a LEVEL_KIND argument serve
 * trigger and storage qualifier levels with shared code; those with a power_up argument name the
 * trigger outright instead of relying on the shown view.
 */
#pragma once

#include "mvr_tx_editor.h"
#include "mvr_tx_internal_interfaces.h"
#include "mvr_tx_node_factory.h"
#include "mvr_tx_properties.h"
#include "mvr_tx_signal_nodes_gen2.h"
#include "mvr_tx_trigger_in.h"
#include "mvr_tx_trigger_out.h"
#include "mvr_tx_undo_manager.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class MVR_DATA_SIGNAL_WIRE;
class MVR_DATA_TRIGGER_ADV_TREE_OBJ;
class MVR_TX_EDITOR_XML_DOM_ADAPTER;
class MVR_TX_SIGNAL_SET_GEN2;

// The second-generation trigger editor: the rows of the setup tab and all that configures the trigger. It
// works on a copy; the model changes only on commit. Pairs hold the normal and the power-up value.
class MVR_TX_TRIGGER_GEN2 : public MVR_TX_TRIGGER_INTERNAL_INTERFACE,
                            public MVR_TX_SIGNAL_NODES_GEN2,
                            public MVR_TX_TRIGGER_PROPERTIES_OWNER,
                            public MVR_TX_OBSERVER_INTERFACE {
public:
    // Empty; init() loads it.
    MVR_TX_TRIGGER_GEN2(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context, std::shared_ptr<TREE> tree,
                        MVR_TX_SIGNAL_SET_GEN2* tx_signal_set);
    ~MVR_TX_TRIGGER_GEN2() override;

    // --- nodes ---

    const char* get_name() const override;
    // Rows can go whatever their index, which is not checked here.
    bool is_node_deletable(int) const override { return true; }
    // Not a valid call for this class: the implementation reports an internal error. Callers have
    // to use the overload below and say whether a name may occur twice.
    bool append_node(const char* name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode) override;
    bool append_node(const char* name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode,
                     bool duplicate_name_allowed) override;
    // Copies nothing and answers -1 whatever the arguments.
    int copy_before_node(int, int, int, bool) override { return -1; }

    // The widths are asked of the tree on each call, so this class has no count of its own that
    // could go stale. For the same reason recount_data_trigger_width() merely tells the tree that
    // its inputs changed.
    int get_data_wire_width() const override { return m_tree->get_widths().data; }
    int get_trigger_wire_width() const override { return m_tree->get_widths().trigger; }
    int get_storage_qualifier_wire_width() const override { return m_tree->get_widths().storage_qualifier; }
    int get_trigger_wire_width_non_inc_rted() const override;
    int get_storage_qualifier_wire_width_non_inc_rted() const override;
    void recount_data_trigger_width() override { m_tree->inputs_changed(); }
    void sync_upon_capture_type_change() override {}
    // Whether the wires of a signal set are those that the nodes ask for.
    bool is_signal_compatible(const MVR_DATA_SIGNAL_SET* signal_set) const;

    // --- levels and basic conditions ---

    int get_trigger_level() const override { return m_settings.m_trigger_level; }
    // The count in use can be lower than the number of levels held. Code that walks the levels has
    // to stop at the count, as duplicate_trigger_to_other() does, and not at the size of the
    // vector.
    bool set_trigger_level(int count) override;
    const char* get_trigger_level_name(int level_index) const override;
    bool set_trigger_level_name(int level_index, const char* name) override;
    MVR_DATA_TRIGGER_LEVEL_TYPE get_trigger_level_type(int level_index) override;
    bool set_trigger_level_type(int level_index, MVR_DATA_TRIGGER_LEVEL_TYPE type) override;
    bool is_trigger_level_enabled(int level_index) const override;
    bool set_trigger_level_enabled(int level_index, bool enabled) override;
    // The shown view decides whose condition is read here and written by the setter below.
    // duplicate_trigger_to_other() depends on this: it turns the view between the two calls to
    // carry a value across.
    MVR_DATA_TRIGGER_CONDITION get_trigger_condition(int row, int level) override;
    bool set_trigger_condition(int row, int level, MVR_DATA_TRIGGER_CONDITION condition) override;

    MVR_DATA_TRIGGER_LEVEL_TYPE get_storage_qualifier_level_type(int level_index) override;
    bool set_storage_qualifier_level_type(int level_index, MVR_DATA_TRIGGER_LEVEL_TYPE type) override;
    MVR_DATA_TRIGGER_CONDITION get_storage_qualifier_condition(int row, int level) override;
    bool set_storage_qualifier_condition(int row, int level, MVR_DATA_TRIGGER_CONDITION condition) override;
    // Belongs to a row and not to a level, so copying between the triggers walks the rows once
    // more after the levels.
    bool is_storage_qualifier_transitional_enable(int row) override;
    bool set_storage_qualifier_transitional_enable(int row, bool enabled) override;

    // --- settings ---

    MVR_DATA_STORAGE_QUALIFIER_TYPE get_storage_qualifier_mode() override {
        return m_settings.m_storage_qualifier_mode;
    }
    // There is one mode for both triggers, as there is one port and one gap record setting. The
    // disabled flag further down is the exception here: it has a value for each trigger and
    // follows the view.
    bool set_storage_qualifier_mode(MVR_DATA_STORAGE_QUALIFIER_TYPE mode) override;
    bool is_storage_qualifier_gap_record() const override {
        return m_settings.m_is_storage_qualifier_gap_record;
    }
    bool set_storage_qualifier_gap_record(bool on) override;
    const char* get_storage_qualifier_port() const override {
        // Points into m_settings, so the text is good only until the settings change next. Copy it
        // to keep it longer.
        return m_settings.m_storage_qualifier_port.c_str();
    }
    bool is_storage_qualifier_port_post_fitting() const override {
        return m_settings.m_is_storage_qualifier_port_post_fitting;
    }
    bool set_storage_qualifier_port(const char* name, bool post_fitting) override;
    bool is_storage_qualifier_port_invalid() const override {
        return m_settings.m_is_storage_qualifier_port_invalid;
    }
    bool set_storage_qualifier_port_invalid(bool invalid) override;
    bool is_storage_qualifier_disabled() const override;
    bool set_storage_qualifier_disabled(bool disabled) override;

    MVR_DATA_TRIGGER_POSITION get_trigger_position() override;
    // The position has its own value for each trigger at every node version. Segment size and
    // trigger type differ: later nodes share them, and setting one then changes both triggers.
    bool set_trigger_position(MVR_DATA_TRIGGER_POSITION position) override;
    int get_segment_size() const override;
    bool set_segment_size(int size) override;
    bool is_segment_enabled() const override;
    MVR_DATA_TRIGGER_TYPE get_trigger_type() override;
    bool set_trigger_type(MVR_DATA_TRIGGER_TYPE type) override;
    bool is_attribute_mem_mode() const override { return m_settings.m_is_attribute_mem_mode; }
    bool set_attribute_mem_mode(bool on) override;
    bool is_power_up_trigger_mode() const override { return m_settings.m_is_power_up_trigger_mode; }
    void set_power_up_trigger_mode(bool on) override;
    bool is_power_up_trigger_view() const override { return m_is_power_up_trigger_view; }
    // Switching the view is not an edit: it adds no undo step and raises no flag. It does redirect
    // the getters and setters of paired values, so code that turns it for a while has to put it
    // back.
    void set_power_up_trigger_view(bool on) override { m_is_power_up_trigger_view = on; }
    bool duplicate_trigger_to_other(bool from_power_up) override;
    bool is_expanded() override;
    bool set_expanded_status(bool expanded) override;

    // Points to a member, so the pointer is good for as long as this trigger lives.
    // get_tx_trigger_in() gives the same object by its full type.
    MVR_TX_TRIGGER_IN_INTERFACE* get_trigger_in() override { return &m_trigger_in; }
    MVR_TX_TRIGGER_OUT_INTERFACE* get_trigger_out() override { return &m_trigger_out; }
    MVR_TX_TRIGGER_IN& get_tx_trigger_in() { return m_trigger_in; }
    MVR_TX_TRIGGER_OUT& get_tx_trigger_out() { return m_trigger_out; }
    MVR_DATA_TRIGGER_CONDITION get_trigger_in_condition() override { return m_trigger_in.get_condition(); }
    MVR_DATA_TRIGGER_CONDITION get_trigger_out_condition() override { return m_trigger_out.get_condition(); }
    bool set_trigger_in_condition(MVR_DATA_TRIGGER_CONDITION condition) override;
    bool set_trigger_out_condition(MVR_DATA_TRIGGER_CONDITION condition) override;

    // --- advanced conditions ---

    MVR_TX_TREE_OBJECT* get_trigger_adv_condition_root(int level_index) override;
    MVR_TX_TREE_OBJECT* get_storage_qualifier_adv_condition_root(int level_index) override;
    int get_adv_trigger_level_lcell_usage(int level, DEV_FAMILY_ENUM family) const override;
    int get_adv_storage_qualifier_level_lcell_usage(int level, DEV_FAMILY_ENUM family) const override;
    bool is_valid_advanced_trigger_condition_input_node(const char* name) const override;
    PLV_ADVANCED_TRIGGER_FACTORY* get_advanced_trigger_condition_factory(int level_index) override;
    PLV_ADVANCED_TRIGGER_FACTORY* get_advanced_storage_qualifier_condition_factory(int level_index) override;
    bool set_trigger_level_adv_condition_modified(int level_index, bool check_compilation,
                                                  bool modified) override;
    bool set_storage_qualifier_level_adv_condition_modified(int level_index, bool check_compilation,
                                                            bool modified) override;
    // Builds the expressions of all basic-OR levels again when nodes or their conditions changed.
    void update_basic_or_adv_condition_if_modified();
    void notify() override;

    // --- state-machine flow control ---

    bool is_in_state_machine_flow_control_mode() const override {
        return m_settings.m_is_state_machine_flow_control_mode;
    }
    bool set_state_machine_flow_control(bool on) override;
    MVR_TX_TREE_OBJECT* get_state_machine_flow_control() const override;
    int get_flow_control_counter_count() const override;
    int get_flow_control_flag_count() const override;
    const char* get_flow_control_counter_at(int index, int* width,
                                            unsigned int* initial_value) const override;
    const char* get_flow_control_flag_at(int index, int* initial_value) const override;
    bool is_flow_control_feature_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option) const override;
    int get_flow_control_lcell_usage(DEV_FAMILY_ENUM family) const override;
    bool set_flow_control_counter_count(int count) override;
    bool set_flow_control_flag_count(int count) override;
    bool set_flow_control_counter_at(int index, const char* name, int* width,
                                     unsigned int* initial_value) override;
    bool set_flow_control_flag_at(int index, const char* name, int* initial_value) override;
    bool set_flow_control_feature_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option,
                                               bool on) override;
    void set_flow_control_modified() override;
    void edit_flow_control(const std::function<void()>& change, int typing) override;
    // set_power_up_trigger_mode() passes null for both outputs, so an implementation has to cope
    // with that.
    bool evaluate_flow_control_description(std::string* error_message, int* error_line) override;
    bool is_flow_control_valid() const override;

    // --- loading and committing ---

    bool init(MVR_DATA_TRIGGER* data_trigger) override;
    bool init(MVR_DATA_SIGNAL_VIEW* view) override;
    bool init() override;
    void refresh_conditions() override;
    bool commit(MVR_DATA_SIGNAL_SET* signal_set, bool discard_unlogged) override;
    // Gives a signal set without wires those that the nodes ask for.
    void commit_signal_set(MVR_DATA_SIGNAL_SET* signal_set);
    // Whether the trigger is as a new one, apart from its nodes.
    bool is_at_defaults() const;
    MVR_DATA_TRIGGER* get_data_trigger() const override { return m_data_trigger; }
    // The data trigger is held by a plain pointer that get_name(), is_expanded() and
    // get_commited_crc_value() follow whenever it is not null. Left in place after the removal, it
    // would lead them to a dead object.
    void forget_data_trigger();              // before it is removed
    void set_instance_index(int) override {} // for script lines, which this generation does not write
    int get_post_fill_count_width() const override;
    void instance_renamed(const char* old_name, const char* new_name) override;
    void links_loaded() override;
    // Trigger in and out of all instances show what the edits of all ask for.
    void match_links() const;
    // After a change of the trigger input or output.
    void update_link_flag();
    unsigned long get_commited_crc_value() const override;
    // Switching on takes over the value that the data trigger has stored at that moment; a later
    // change there is not followed. Switching off sets it to zero.
    void set_crc_value_inheritable(bool on) override;
    void check_compilation_type(bool* is_full, bool* is_trevalin) const override;

    bool restore_properties(const MVR_TX_TRIGGER_PROPERTIES* properties) override;
    bool restore_properties(int level, const MVR_TX_TRIGGER_LEVEL_CONFIGURATION* properties) override;

protected:
    // Moves the nodes between the trees and the signal set.
    virtual std::unique_ptr<MVR_TX_EDITOR_INTERFACE>
    create_node_editor(MVR_DATA_SIGNAL_SET* signal_set, MVR_TX_EDITOR_XML_DOM_ADAPTER* presentation);

private:
    using LEVEL = MVR_TX_TRIGGER_LEVEL_CONFIGURATION;
    using LEVELS = std::vector<LEVEL>;
    using SETTINGS = MVR_TX_TRIGGER_PROPERTIES;

    // Where no other name is given.
    static constexpr const char* AUTOMATIC_STORAGE_QUALIFIER_PORT = "auto_wdk_external_storage_qualifier";

    // The two kinds of levels differ in their inputs and in what the data trigger offers for them.
    enum LEVEL_KIND { TRIGGER_LEVEL, STORAGE_QUALIFIER_LEVEL };

    struct FLOW_CONTROL_RESOURCE {
        std::string name;
        int width = 0; // of a counter
        unsigned int initial_value = 0;

        // Compares name, width and initial value. Two RESOURCES lists are therefore equal only
        // with the same entries in the same order; swapping two counters makes them differ.
        bool operator==(const FLOW_CONTROL_RESOURCE&) const = default;
    };
    using RESOURCES = std::vector<FLOW_CONTROL_RESOURCE>;
    class FLOW_CONTROL_SNAPSHOT;
    class FLOW_CONTROL_STEP;

    // What the nodes of one name ask for.
    struct WIRE {
        // The default means that the signal is not captured. Such a wire is still wanted if it is
        // a storage qualifier input, as is_used() tells; without that mark too, get_wires() leaves
        // it out.
        MVR_DATA_WIRE_CAPTURE_TYPE capture_type = MVR_WTYPE_NONE;
        MVR_DATA_WIRE_TAP_MODE tap_mode{};
        MVR_DATA_SIGNAL_TYPE signal_type{};
        bool is_storage_qualifier = false;
        std::string alias;
        // No value means that no debug port was asked for, while an empty string is a debug port
        // whose name is empty. has_debug_port_of() tells the two apart.
        std::optional<std::string> debug_port;
        bool is_connected = true;

        bool has_debug_port_of(const MVR_DATA_SIGNAL_WIRE& wire) const;
        bool is_used() const { return capture_type != MVR_WTYPE_NONE || is_storage_qualifier; }
    };
    using WIRES = std::map<std::string, WIRE>;
    WIRES get_wires() const;

    // The status is taken from the tree, so flags raised by this class and those read for the
    // nodes are in one place. is_signal_compatible() relies on that to skip its comparison when no
    // node flag is raised.
    MVR_TX_CHANGE_STATUS* get_change_status() const { return m_tree->get_change_status(); }

    // Settings: the change is a step, and raises the flags.
    void change_settings(const SETTINGS& settings, std::initializer_list<int> flags);
    // The helpers take a pointer to a member, which lets one body serve many settings. This one is
    // for settings with a single value; the two below are for pairs, given as arrays of two. Each
    // returns false for an unchanged value.
    template <class VALUE>
    bool set_setting(VALUE SETTINGS::*setting, const VALUE& value, std::initializer_list<int> flags);
    // Writes the half of the pair that belongs to the shown trigger. The flags given are used for
    // the normal trigger; the power-up trigger raises MVR_TX_CHANGE_TRIGGER_FULL instead.
    template <class VALUE>
    bool set_shown_setting(VALUE (SETTINGS::*setting)[2], const VALUE& value,
                           std::initializer_list<int> flags);
    // For the pairs that describe the buffer. Below version 6 it acts as set_shown_setting(); from
    // version 6 on it writes both halves in one step. Setting a segment size of 256 in either view
    // then leaves 256 in both.
    template <class VALUE> bool set_buffer_setting(VALUE (SETTINGS::*setting)[2], const VALUE& value);
    int get_buffer_copy() const; // later nodes have one buffer layout for both triggers
    class LEVEL_TREE_COPY_STEP;

    std::vector<MVR_TX_TRIGGER_GEN2*> get_all_triggers() const; // of the session

    // Levels.
    LEVELS& get_levels(LEVEL_KIND kind) {
        return kind == TRIGGER_LEVEL ? m_trigger_level_config_vec : m_storage_qualifier_level_config_vec;
    }
    // The result points into a vector, so it must not be kept across anything that adds or removes
    // levels. Code that outlives such a change, like an undo step, keeps the kind and the index
    // and looks the level up again.
    LEVEL* find_level(LEVEL_KIND kind, int level_index);
    const LEVEL* find_level(LEVEL_KIND kind, int level_index) const;
    // Differs from the size of the vector: three storage qualifier levels are always there, but
    // duplicate_trigger_to_other() handles just as many as this returns.
    int get_level_count(LEVEL_KIND kind) const; // in use
    void add_levels(LEVEL_KIND kind, int count);
    void remove_levels(LEVEL_KIND kind);
    bool is_level_name_used(const LEVELS& levels, const std::string& name) const;
    template <class CHANGE> void change_level(LEVEL_KIND kind, int level_index, int flag, CHANGE change);
    bool set_level_type(LEVEL_KIND kind, int level_index, MVR_DATA_TRIGGER_LEVEL_TYPE type);
    void resolve_duplicate_level_condition_name();

    // Conditions of a node: which attribute, and whether the node has it.
    static std::string get_condition_key(LEVEL_KIND kind, int level, bool power_up);
    NODE* find_input(LEVEL_KIND kind, int row, int level) const;
    bool set_input_value(NODE* node, const char* name, const char* value, int normal_flag);
    bool set_condition(LEVEL_KIND kind, int row, int level, MVR_DATA_TRIGGER_CONDITION condition);

    // Advanced conditions.
    PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP* get_name_index_map(LEVEL_KIND kind) const;
    void update_name_index_maps();
    // The caller owns the result. The plain pointers from get_factory() and
    // get_committed_factory() carry no such ownership in their type.
    std::unique_ptr<PLV_ADVANCED_TRIGGER_FACTORY> compile(LEVEL_KIND kind, int level_index,
                                                          const std::string& text) const;
    std::string get_equation(LEVEL& level, int level_index, bool power_up);
    std::string build_basic_or_expression(LEVEL_KIND kind, int level_index, bool power_up) const;
    // LEVEL_TREE_COPY_STEP calls this with check_compilation on, both after copying a tree and
    // after taking the copy back, so the mark follows undo and redo.
    bool set_adv_condition_modified(LEVEL_KIND kind, int level_index, bool check_compilation, bool modified);
    bool update_advanced_expressions(LEVEL_KIND kind, int level_index);
    bool is_equation_changed(LEVEL_KIND kind, int level_index);
    void update_basic_or_level(LEVEL_KIND kind, int level_index);
    static const PLV_ADVANCED_TRIGGER_FACTORY* get_factory(const LEVEL& level, bool power_up);
    void coordinate_latencies(LEVEL_KIND kind, bool power_up);
    void update_crc_strings(LEVEL_KIND kind);
    void update_adv_condition_flags();
    int get_lcell_usage(const LEVEL* level, DEV_FAMILY_ENUM family) const;

    // Flow control.
    struct FLOW_PROGRAM;
    void create_flow_control_objects();
    // Called by the destructor, so it has to work in whatever state the trigger is then, including
    // one that was never loaded.
    void remove_flow_control_objects();
    bool has_program(bool power_up) const;
    std::string get_program(bool power_up) const;
    void set_program(bool power_up, const std::string& text);
    FLOW_PROGRAM compile_flow_control(bool power_up) const;
    void populate_flow_contrl_resource_maps(PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* conditions,
                                            PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* counters,
                                            PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* flags) const;
    bool evaluate_power_up_program(bool is_normal_valid, std::string* error_message, int* error_line);
    bool is_resource_name_used(const RESOURCES& resources, const std::string& name) const;
    bool set_resource_count(RESOURCES& resources, int count, char letter, int width);
    bool set_resource(RESOURCES& resources, int index, const char* name, const int* width,
                      const unsigned int* initial_value);

    // Loading.
    static SETTINGS get_default_settings();
    void reset();
    void init_node_presentation(MVR_DATA_SIGNAL_SET* signal_set);
    void load_companions(MVR_TX_EDITOR_XML_DOM_ADAPTER* presentation);
    void finish_loading();
    void load_settings();
    void load_flow_control();
    void load_levels(LEVEL_KIND kind);
    void load_level_conditions(LEVEL_KIND kind, int level_index);
    // Of the groups that each plug-in setting belongs to.
    std::map<MVR_TX_PLUGIN_MNEMONICS_INFO_ITEM*, std::string> get_plugin_conditions(int level_index) const;
    void load_expressions(LEVEL_KIND kind); // as they were committed
    void load_level_tree(LEVEL_KIND kind, int level_index);
    MVR_DATA_TRIGGER_LEVEL_TYPE convert_level_type(LEVEL_KIND kind, int level_index) const;
    std::string get_committed_expression(LEVEL_KIND kind, int level_index, bool power_up) const;
    PLV_ADVANCED_TRIGGER_FACTORY* get_committed_factory(LEVEL_KIND kind, int level_index,
                                                        bool power_up) const;
    const char* get_committed_crc_string(LEVEL_KIND kind, int level_index) const;

    // Committing.
    bool choose_data_trigger(MVR_DATA_SIGNAL_SET* signal_set, bool discard_unlogged);
    bool is_data_trigger_kept(const MVR_DATA_SIGNAL_SET* signal_set) const;
    void commit_wire_settings(MVR_DATA_SIGNAL_SET* signal_set) const;
    void commit_looks_of_capture(const MVR_DATA_SIGNAL_SET* signal_set);
    void commit_looks(MVR_DATA_SIGNAL_SET* signal_set); // rows, aliases and radixes
    void commit_trigger_in_out(MVR_DATA_SIGNAL_SET* signal_set);
    void commit_settings();
    void commit_levels(LEVEL_KIND kind, bool is_new);
    void commit_advanced_level(LEVEL_KIND kind, int level_index);
    void commit_level_trees(LEVEL_KIND kind);
    void commit_flow_control();
    static void create_wire(MVR_DATA_SIGNAL_SET* signal_set, const std::string& name, const WIRE& wanted);
    void commit_hdl_wires(MVR_DATA_SIGNAL_SET* signal_set) const;

    // Checks for what the edits need.
    bool is_settings_compilation_needed() const;
    bool is_storage_qualifier_compilation_needed() const;
    void check_wires(const MVR_DATA_SIGNAL_SET& set, bool* is_full, bool* is_trevalin) const;
    bool is_trigger_compilation_needed() const;
    bool is_flow_control_compilation_needed() const;
    bool is_power_up_compilation_needed() const;
    bool is_power_up_transition_changed() const;
    bool is_power_up_condition_changed(LEVEL_KIND kind, int level_index) const;
    bool is_expression_compilation_needed(LEVEL_KIND kind, int level_index) const;

    // These pointers are set once in the constructor and not owned, so what they point to has to
    // outlive their use here. The session leads to the other triggers for matching links, the
    // instance gives the node version that decides on the buffer layout, and the signal set gives
    // the sample depth for the post-fill count when the buffer is not segmented.
    MVR_TX_SESSION* const m_session;
    MVR_TX_INSTANCE* const m_tx_instance;
    MVR_TX_SIGNAL_SET_GEN2* const m_tx_signal_set;
    MVR_TX_TREE_OBJECT* const m_tree_object_prototype; // may be null

    // Edit through change_settings(), which records the whole state before and after; a direct
    // write would leave undo with nothing to go back to. restore_properties() is the exception, as
    // it puts back a given state.
    SETTINGS m_settings;
    // Also the index into the pairs: false is 0 and true is 1. It lies outside m_settings, so
    // restoring the settings leaves the shown view as it is.
    bool m_is_power_up_trigger_view = false;
    // Lowering the count from 3 to 1 leaves three levels here, so restore_properties() can accept
    // the old count of 3 again. Dropping the other two would make its check fail.
    LEVELS m_trigger_level_config_vec;           // those beyond the level count wait for it to grow again
    LEVELS m_storage_qualifier_level_config_vec; // always three
    std::unique_ptr<PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP> m_adv_trigger_name_index_map;
    std::unique_ptr<PLV_ADVANCED_TRIGGER_NAME_INDEX_MAP> m_storage_qualifier_adv_condition_name_index_map;

    RESOURCES m_flow_control_counter_vec;
    RESOURCES m_flow_control_flag_vec;
    int m_flow_control_configurable_mask = 0;
    std::string m_flow_control_crc_string;
    bool m_is_flow_control_modified = false;
    // The two entries are the normal and the power-up program, in that order. Being plain
    // pointers, they need remove_flow_control_objects() before this trigger goes.
    MVR_TX_TREE_OBJECT* m_state_machine_flow_control[2] = {}; // belong to the prototype
    std::string m_flow_control_expression[2];                 // for a session without such objects

    // Code has to allow for null: get_name() then returns null, get_commited_crc_value() returns 0
    // and is_expanded() returns true.
    MVR_DATA_TRIGGER* m_data_trigger = nullptr; // null until the first commit of a new trigger
    std::string m_name;                         // for the next one; empty: an automatic one
    bool m_create_new_trigger = true;
    bool m_is_signal_set_committed = false;  // the wires are new, so the trigger must be too
    // Zero means that there is nothing to inherit, so a stored value of 0 cannot be told from a
    // missing one.
    std::uint32_t m_inherited_crc_value = 0; // for the next commit of a node in the design's own HDL

    MVR_TX_TRIGGER_IN_NODE_FACTORY_WITH_DEFAULT_ATTRIB m_trigger_in_node_factory;
    MVR_TX_TRIGGER_OUT_NODE_FACTORY_WITH_DEFAULT_ATTRIB m_trigger_out_node_factory;
    // The two link ends are declared last, so they are built when the members above already have
    // their values, and they are destroyed before those. They are given a pointer to this trigger
    // while its constructor still runs, so moving them up would let them reach members that do not
    // exist yet.
    MVR_TX_TRIGGER_IN m_trigger_in;
    MVR_TX_TRIGGER_OUT m_trigger_out;
};

// Defined in the header so that any source file that includes it can use it with a type of its
// own. The helpers for pairs have their bodies in a source file and can be instantiated only
// there.
template <class VALUE>
bool MVR_TX_TRIGGER_GEN2::set_setting(VALUE SETTINGS::*setting, const VALUE& value,
                                      std::initializer_list<int> flags) {
    // Setting the same value again leaves no empty step in the undo list and asks for no
    // compilation.
    if (m_settings.*setting == value) return false;
    // The change is made to a copy, because change_settings() needs m_settings untouched to save
    // it as the state before.
    SETTINGS settings = m_settings;
    settings.*setting = value;
    change_settings(settings, flags);
    return true;
}
