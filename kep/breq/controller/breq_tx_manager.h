#pragma once

#include "breq_action_guard.h"
#include "breq_hint.h"
#include "breq_node_messages.h"
#include "breq_obstacle.h"
#include "breq_plugin_struct.h"
#include "breq_user_settings.h"
#include "breq_window.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mivq_instance_name.h>
#include <mvr_data_global_enum.h>
#include <mvr_data_held_log.h>
#include <plv_constants.h>
#include <QMap>
#include <QObject>
#include <QPointer>
#include <QSize>
#include <QString>
#include <QStringList>
#include <QVariant>
#include <string>
#include <tad_control.h>
#include <vector>
#include <wux_dev.h>

enum MIVQ_ACTION_ENUM : int;

class BREQ_PLUGIN;
class BREQ_PLUGINS;
class BREQ_STATE_MACHINE_OBJECT;
class BREQ_TRIGGER_OBJECT;
class HOB_FRAME_WND;
class LOX_ACTION_PT_INSTANCE;
class LOX_INSTANCE_NAME;
class MSG_O;
class MVR_DATA_INSTANCE;
class MVR_DATA_MNEMONICS;
class MVR_DATA_MNEMONICS_TABLE;
class MVR_DATA_SIGNAL_SET;
class MVR_DATA_TRIGGER;
class MVR_TX_INSTANCE;
class MVR_TX_PLUGIN_MNEMONICS_INFO;
class MVR_TX_SESSION;
class MVR_TX_SIGNAL_NODES;
class MVR_TX_SIGNAL_SET;
class MVR_TX_TRIGGER;
class MVR_TX_TRIGGER_IN_INTERFACE;
class MVR_TX_TRIGGER_OUT_INTERFACE;
class QAction;

// What the user may change; also the order of the names in the lock-mode box.
enum BREQ_LOCK_MODE : int {
    BREQ_LOCK_INCREMENTAL_ROUTE_ONLY = 0,
    BREQ_LOCK_TRIGGER_CONDITIONS_ONLY = 1,
    BREQ_LOCK_NONE = 2,
};
const QMap<QString, BREQ_LOCK_MODE>& breq_get_lock_mode_map(); // by the name that users see

// How a node that a setter takes, or that the node finder gives, is marked.
enum BREQ_IS_POST_FITTING_TYPE : int { BREQ_POST_FITTING = 0, BREQ_PRE_SYNTHESIS = 1, BREQ_KEEP_FITTING = 2 };

// Where a flow program is wrong.
struct BREQ_STATE_MACHINE_ERROR {
    bool is_error = false;
    QString message;
    int line = 0;       // of the whole text, from 1
    int state = 0;      // that holds the line, from 0
    int state_line = 0; // in the state's own text; 0 is its header
};

// The door to the open analyzer session: every panel, view, dialog and command of the editor reads and
// changes it here. It knows which instance is current, makes undoable steps of edits, keeps the window's
// modified mark right, runs acquisitions, and tells of each change by updated(). GUI thread only.
//
// An instance argument is a row of the session's list: an instance in power-up trigger mode has a second row,
// its power-up row. -1 is the current row. Rows move with undo, removals and power-up triggers, also during a
// run: what must last holds the instance. A trigger level of -3 to -1 is one of the storage qualifier's.
//
// Setters that take a text or a flag are slots for the panels' controls. They do nothing for a value that is
// set already, and while a BREQ_GUI_UPDATE lives; else they are one undoable step.
class BREQ_TX_MANAGER : public QObject {
    Q_OBJECT

public:
    // Most signals that an instance takes, and bits that a new bus may have.
    static constexpr int MAX_NODES = 2048;

    // What the node finder is asked for.
    enum NODE_TYPE { NODE_TYPE_CLOCK = 0, NODE_TYPE_INPUT = 1, NODE_TYPE_TRIGGER_OUT = 2 };

    // Without a window (null) nothing is asked that only a window can answer, and every change is allowed.
    explicit BREQ_TX_MANAGER(BREQ_WINDOW* window);
    ~BREQ_TX_MANAGER() override; // closes the document

    // --- the current instance and its objects (breq_tx_manager.cpp) ---

    int get_current_instance_index() const { return m_current_row; } // -1: none
    MVR_TX_SESSION* get_tx_session() const { return m_tx_session; }
    MVR_TX_SESSION* get_session() const { return m_tx_session; }
    MVR_TX_INSTANCE* get_tx_instance() const { return m_tx_instance; }
    MVR_TX_SIGNAL_SET* get_signals() const { return m_tx_signal_set; }
    MVR_TX_TRIGGER* get_trigger_object() const { return m_tx_trigger; }
    // The shown capture; null without one, and once it was removed. A worker may remove it at any moment:
    // hold it (MVR_DATA_HELD_LOG) for as long as you read.
    MVR_DATA_LOG* get_data_log() const;
    BREQ_WINDOW* get_window() const { return m_window; }
    HOB_FRAME_WND* get_frame_wnd() const; // null without a window

    // Objects of a row. One that is missing is an internal error.
    MVR_TX_INSTANCE* get_instance_at(int row) const;
    MVR_TX_SIGNAL_SET* get_signal_nodes(int row) const;
    MVR_TX_TRIGGER* get_trigger_nodes(int row) const;
    MVR_TX_TRIGGER_IN_INTERFACE* get_trigger_in(int row) const;
    MVR_TX_TRIGGER_OUT_INTERFACE* get_trigger_out(int row) const;
    // The node list that the row shows: the signal set's on the Data tab and in list view mode, else the
    // trigger's.
    MVR_TX_SIGNAL_NODES* get_nodes(int row) const;

    // Reads the current objects anew; for callers that changed rows themselves.
    void refresh_tx_cache();
    void refresh_data_log_cache();
    bool is_power_up_row(int row) const; // false for a row that is not there

    // --- edits as undoable steps; see also BREQ_ACTION_GUARD ---

    // For callers that cannot use a scope. Each end belongs to the latest begin; inside an open action they
    // join it.
    void begin_action(int row = -1);
    void end_action();
    // Shows a message now, or when the open action has ended, as a box runs the event loop.
    void tell(std::unique_ptr<MSG_O> message);
    int get_max_undo_steps() const;
    void set_max_undo_steps(int steps);

    // Brings the window's modified mark up to date with the session.
    void update_modified_flag();
    void set_modified_flag(bool modified);
    void update_all_views(QObject* sender, int hint) { emit updated(sender, hint); }

    // --- modes ---

    bool is_wizard_mode() const { return !m_window; } // no window
    bool is_setup_mode() const;                       // false without a window
    bool is_data_mode(int row = -1) const;            // false without a window
    // Whether a drawn condition is shown; without a window always, with the level of set_trigger_level(int).
    bool is_advanced_mode(int* level = nullptr) const;
    bool is_state_mode() const;
    // Of the current instance; the window follows the next hint for its layout.
    void show_tab(const BREQ_WINDOW::TAB& tab);
    // While on, it is in data mode whatever is shown. Only BREQ_LIST_VIEW_MODE switches it.
    void set_list_view_mode(bool on) { m_list_view_mode = on; }
    bool is_list_view_mode() const { return m_list_view_mode; }

    // With the flag, a power-up row allows changes of conditions only.
    BREQ_LOCK_MODE get_lock_mode(bool power_up_view_counts) const;
    // The mode for incremental routing needs reserved nodes: it asks to reserve those in use.
    void set_lock_mode(BREQ_LOCK_MODE mode, bool notify);

    // --- actions of the editor's menus, toolbars and panels ---

    // Made on first use, disabled; the switches of the panels are checked and stand in the View menu.
    QAction* get_action(MIVQ_ACTION_ENUM id, const QVariant& data = {});
    void insert_action(MIVQ_ACTION_ENUM id, QAction* action);
    void enable_action(MIVQ_ACTION_ENUM id, bool enable);

    const char* get_help_prefix() const { return "BRE"; }
    unsigned& progress_var() { return m_progress; }

    // --- documents (breq_tx_manager_document.cpp, ..._save.cpp) ---

    // A failure leaves the open document as it is.
    bool new_document(const char* path);
    // `was_renamed` tells of a stripped file that got back its name, which is then in `name`.
    bool open_document(const char* path, bool* was_renamed, std::string* name);
    // Shows a session that stays its maker's.
    bool open_document(MVR_TX_SESSION* session);
    void close_document();
    bool save_document(const char* path);
    bool save_modified(); // false, after a message, while an acquisition runs
    void commit_session();
    bool is_empty() const { return !m_tx_trigger && !m_tx_signal_set; } // no instance is current

    void set_instance(int row);
    void set_instance(const QString& name); // nothing when no instance is called so
    bool add_instance();                    // and makes it the current one
    bool remove_instance(int row);
    // Shows the named objects; empty names none. False without a change when one is missing or the user, who
    // has to agree to lose unsaved edits, declined.
    bool set_active(const QString& signal_set, const QString& trigger, const QString& log);

    // Not undoable. An empty name and an unknown old one change nothing; a taken one gives a message.
    void rename_instance_set(const char* new_name, const char* old_name);
    void rename_signal_set(const char* new_name, const char* old_name);
    void rename_trigger_set(const char* new_name, const char* old_name, const char* signal_set);
    void rename_log_set(const char* new_name, const char* old_name, const char* trigger,
                        const char* signal_set);

    // Names that the session keeps of the JTAG chain; true when not empty.
    bool get_jtag_hardware(QString* name) const;
    bool get_jtag_device(QString* name) const;
    bool get_sof_file_name(QString* name) const;
    bool set_jtag_chain(const QString& programming_file);
    bool set_jtag_hardware(const QString& name, bool notify);
    bool set_jtag_device(const QString& name, bool notify);

    // Keeps a copy of a programming file in the session; `name` gets its name without the folder.
    bool embed_sof_file(const QString& path, QString* name);
    // The analyzer nodes of a programming file with their checksums; unchanged when it has none.
    void retrieve_sof_file_info_str(const QString& path, QString* info) const;

    int get_num_instances() const; // rows
    // Names of the current objects; null without one.
    const char* get_instance() const;
    const char* get_signal_set() const;
    const char* get_trigger() const;
    const char* get_log() const;
    const char* get_instance_name_at(int row, bool* is_expanded = nullptr) const;
    int get_num_signal_sets(int row) const;
    const char* get_signal_set_name_at(int row, int set, bool* is_expanded = nullptr) const;
    int get_num_triggers(int row, int set) const;
    const char* get_trigger_name_at(int row, int set, int trigger, bool* is_expanded = nullptr) const;
    int get_num_logs(int row, int set, int trigger) const;
    const char* get_log_name_at(int row, int set, int trigger, int log) const;
    void get_top_entity_name(QString* name) const;
    // The name below the design's top-level entity, whichever way it was typed.
    QString get_short_name(const QString& name) const;
    static int get_int_length(int value);
    bool is_gallowin_generated() const; // the current instance was made by the IP wizard
    bool can_locate() const;            // a project is open
    void set_using_pre_synthesis_filter(bool on) { m_pre_synthesis_filter = on; }
    bool is_using_pre_synthesis_filter() const;

    // --- the user's settings and the session's layout values (breq_tx_manager_settings.cpp) ---

    static const BREQ_USER_SETTINGS& get_user_settings() { return m_cfg; }
    static bool cfg_show_duplicate_buttons() { return m_cfg.show_duplicate_buttons; }
    static bool cfg_link_groups() { return m_cfg.link_groups; }
    static bool cfg_link_properties() { return m_cfg.link_properties; }
    static bool cfg_link_order() { return m_cfg.link_order; }
    static bool cfg_link_mnemonics() { return m_cfg.link_mnemonics; }
    static bool cfg_auto_recompile() { return m_cfg.auto_recompile; }
    static bool cfg_show_horz_grid() { return m_cfg.show_horz_grid; }
    static int cfg_inter_line_spacing() { return m_cfg.inter_line_spacing; }
    static bool cfg_msb_first() { return m_cfg.msb_first; }
    static bool cfg_show_leading_zeroes() { return m_cfg.show_leading_zeroes; }
    static bool cfg_show_vert_grid() { return m_cfg.show_vert_grid; }
    static bool cfg_show_time_bars() { return m_cfg.show_time_bars; }
    void cfg_initialize_user_registry_settings();

    bool cfg_align_left() const { return m_view_settings.align_left; }
    void set_cfg_align_left(bool on) { m_view_settings.align_left = on; }
    int get_page_fit_type() const { return m_view_settings.page_fit_type; }
    void set_page_fit_type(int type) { m_view_settings.page_fit_type = type; }
    int get_row_pp() const { return m_view_settings.rows_per_page; }
    void set_row_pp(int rows) { m_view_settings.rows_per_page = rows; }
    int get_column_pp() const { return m_view_settings.columns_per_page; }
    void set_column_pp(int columns) { m_view_settings.columns_per_page = columns; }
    int get_pages_wide() const { return m_view_settings.pages_wide; }
    void set_pages_wide(int pages) { m_view_settings.pages_wide = pages; }
    int get_pages_tall() const { return m_view_settings.pages_tall; }
    void set_pages_tall(int pages) { m_view_settings.pages_tall = pages; }
    int get_name_width() const { return m_view_settings.name_width; }
    void set_name_width(int percent) { m_view_settings.name_width = percent; }
    bool get_show_type() const { return m_view_settings.show_type; }
    void set_show_type(bool on) { m_view_settings.show_type = on; }
    bool get_show_alias() const { return m_view_settings.show_alias; }
    void set_show_alias(bool on) { m_view_settings.show_alias = on; }

    // Layout values of the session, or of one instance. -1 counts as missing. Not a modification.
    QSize get_size_state(const char* key, QSize fallback) const;
    void set_size_state(const char* key, QSize size);
    bool get_visible_state(const char* key, bool fallback) const;
    void set_visible_state(const char* key, bool visible);
    int get_int_state(const char* key, int fallback) const;
    void set_int_state(const char* key, int value);
    int get_int_state(int row, const char* key, int fallback) const;
    void set_int_state(int row, const char* key, int value);
    bool save_active_tabs();
    bool load_active_instance_tab();
    // Of the innermost named object in the data log tree.
    void set_expanded(bool expanded, const QString& instance, const QString& signal_set,
                      const QString& trigger);

    // --- acquisitions and captured data (breq_tx_manager_acquisition.cpp, ..._data.cpp) ---

    // Starts the requests; their callbacks are BREQ_CONTROL_CMD_ELA_INTs, whose instances say what to run.
    // Deletes the callbacks of requests that it drops from the list or never starts. May ask for a
    // compilation first.
    void run(std::vector<TAD_CONTROL::ACQ_PARAMETER>* requests);
    void stop(int row);
    bool read_data(int row, unsigned* status = nullptr); // gets the TAD_NODE_STATUS of a failure
    void program() {}
    // What keeps the rows' instances from running; one without nodes keeps nobody. Looks at the device, too,
    // unless an acquisition uses it.
    BREQ_OBSTACLE find_obstacle(std::vector<int> rows) const;
    bool is_incremental_compile() const;
    bool is_incremental_route_available(int row) const;
    bool check_nodes_allocated(int row) const; // tells when an instance has nodes but no clock

    // The latest BREQ_ACQ_STATUS of an instance. By row for what is shown, by instance for what lasts.
    void set_instance_acq_state(int row, unsigned status);
    void set_instance_acq_state(const MVR_DATA_INSTANCE* instance, unsigned status);
    unsigned get_instance_acq_state(int row) const;
    // The instance's normal row; -1 when it is gone.
    int find_row(const MVR_DATA_INSTANCE* instance) const;
    bool is_instance_acquiring(int row) const;
    bool is_any_instance_acquiring() const;
    bool is_acquiring_data() const; // into the shown log
    // "compatible" when the instance could run with the programming file that has this record, else empty.
    const char* get_sof_compatibility_state(int row, const char* record) const;

    bool get_logging() const;
    // For a log that samples arrived in: finishes it, and shows it unless the user has opened another one
    // since its acquisition was started. Whether it is shown.
    bool set_view_log(int row, MVR_DATA_LOG* log);
    // Removes the innermost named object, or the current instance when no signal set is named.
    void remove_log_tree_item(const char* signal_set, const char* trigger, const char* log);
    // Whether a run of the current instance would end without that object, as its samples go there.
    bool is_needed_by_run(const char* signal_set, const char* trigger, const char* log) const;
    bool is_data_available(bool accept_unprocessed, int row, MVR_DATA_LOG** log = nullptr) const;
    bool is_stopped_at_trigger() const;
    // The capture's depth and true, or else the configured one and false.
    bool get_data_sample_depth(int* depth, int row = -1) const;
    int get_data_segment_size() const;
    // Captured levels of a row of the signal set's list, inverted where the node is. For sample -1 all of
    // them, at most `room`; else three: the sample before, the sample, and the one behind.
    bool get_wave(int node, bool* levels, int room, int sample, bool accept_unprocessed, int row = -1) const;
    bool get_wave_mask(bool* levels, int room, int sample, bool accept_unprocessed, int row = -1) const;
    bool has_at_least_one_basic_or_trigger_level() const;
    unsigned long get_le_usage(int row, DEV_FAMILY_ENUM family) const;
    unsigned long get_nubo_usage(int row) const;

    bool is_powerup_trigger(int row, int set, int trigger, int log) const; // whether it captured that log
    bool is_powerup_trigger_enabled(int row) const;
    bool is_powerup_trigger(int row) const; // whether it is a power-up row
    bool enable_powerup_trigger(int row, bool enable);
    bool duplicate_powerup_trigger(int row); // copies the row's trigger over its counterpart

    // --- nodes (breq_tx_manager_nodes.cpp); rows of the list that is shown ---

    int get_node_count(int instance = -1) const;
    // Fills what is not null. The condition stays as it is when the trigger has no such level; it is 9 for a
    // condition that is drawn.
    bool get_node(int node, MVR_DATA_NODE_DISPLAY_TYPE* type, QString* name,
                  MVR_DATA_SIGNAL_TYPE* signal_type, QString* alias, QString* debug_port, bool* data,
                  bool* trigger, int level, MVR_DATA_TRIGGER_CONDITION* condition) const;
    bool is_node_deletable(int node) const;
    int get_child_item_count(int node, int instance) const;
    bool is_node_expanded(int node) const;
    bool is_standalone_node(int node) const;
    bool is_group_node(int node) const;
    bool is_group_member(int node) const;
    bool is_last_group_member(int node) const;
    bool is_first_group_member(int node) const;
    bool get_node_alias(int node, QString* alias) const;
    bool get_node_group_display_type(int node, MVR_DATA_GROUP_DISPLAY_TYPE* type, int instance = -1) const;
    bool get_node_lsb_to_msb(int node, bool* lsb_to_msb, int instance = -1) const;
    // These take rows of the trigger's list.
    bool is_parent_item(int node, int instance) const;
    bool is_child_item(int node, int instance) const;
    int get_trigger_node_count(int instance) const;
    MVR_DATA_WIRE_TAP_MODE get_node_tap_mode(int node, int instance) const;
    MVR_DATA_WIRE_CAPTURE_TYPE get_node_capture_type(int node) const;
    // Whether the shown capture has the node's samples; a row of the signal set's list.
    bool get_connection_status(int node) const;
    bool is_bypass_tap_flag() const { return m_bypass_tap; }
    void get_signals_names(QString* text, const char* instance, const char* signal_set) const;

    // Edits of the list: each records its steps in the open action.
    int delete_node(int first, int last);
    bool delete_node(const char* name);
    // Give the new row of what stood at `before`.
    int move_before_node(int first, int last, int before, bool into_group);
    int copy_before_node(int first, int last, int before, bool into_group);
    bool group_node(int first, int last);
    bool ungroup_node(int node);
    bool toggle_node(int node); // expands or collapses a group
    bool set_node_alias(int node, const QString& alias);
    bool set_node_group_display_type(int node, MVR_DATA_GROUP_DISPLAY_TYPE type);
    bool set_node_mnemonics_table_name(int node, const QString& name);
    bool set_node_lsb_to_msb(int node, bool lsb_to_msb);
    bool rename_group(int node, const QString& name);
    bool rename_node(int node, const QString& name);
    // These take rows of the trigger's list.
    bool toggle_data(int node);
    bool toggle_trigger(int node);
    bool set_node_capture_type(int node, MVR_DATA_WIRE_CAPTURE_TYPE type);
    bool set_node_tap_mode(int node, MVR_DATA_WIRE_TAP_MODE mode);
    bool toggle_node_tap_mode(int node);
    void sync_upon_capture_type_change();

    // --- nodes of the design (breq_tx_manager_insert.cpp, ..._validity.cpp) ---

    bool insert_node(const QString& name, MVR_DATA_SIGNAL_TYPE type, MVR_DATA_WIRE_TAP_MODE mode,
                     bool allow_duplicate_node_name);
    // The bits of a state machine as a group, whose row is the result.
    int insert_nodes(const QString& group, const QStringList& names, MVR_DATA_WIRE_TAP_MODE mode,
                     bool allow_duplicate_node_name);
    bool insert_node(const MIVQ_INSTANCE_NAME& name); // every bit of a bus
    bool insert_nodes(const MIVQ_INSTANCE_NAME_LIST& names);
    bool insert_node(const QString& name, MVR_DATA_WIRE_TAP_MODE mode); // looks the name up in the design
    // Of which only the names are known, as one undoable step; false when one of them could not be inserted.
    bool insert_named_nodes(const QStringList& names);

    // Marks what the compiled design does not have; true when there is any. -1 checks every instance.
    bool check_node_validity(int row);
    // Whether the node's design partition keeps another netlist than the node needs; then the user was told.
    bool check_node_partition(const QString& name, MVR_DATA_WIRE_TAP_MODE mode);
    // Collects a node that may not be tapped. Null shows all messages about nodes that were inserted, when
    // the open action has ended.
    void show_untappable_msg(const char* name);
    bool is_node_invalid(int node) const;
    bool is_clock(const QString& node_name) const; // and so can't be a signal, too
    bool is_clock_invalid() const;
    bool is_clock_post_fitting() const;
    // Whether a drawn condition has no use for the node; -1 asks for all together.
    bool is_node_hidden_in_storage_qualifier_mode(int node) const;
    bool is_node_hidden_in_advanced_mode(int node) const;

    // --- signal set (breq_tx_manager_signal_set.cpp) ---

    // The texts are those of the configuration panel's controls. False, with a neutral value, when no
    // instance is open.
    bool get_clock(QString* text, int row) const;
    bool get_sample_depth(QString* text, int row) const;
    bool get_sample_depth(int* depth, int row) const;
    bool is_zero_sample_depth() const;
    bool get_ram_type(QString* text, int row) const;
    MVR_ORBESK_RAM_TYPE get_orbesk_ram_type(int row) const;
    bool is_segmented_acquisition_enabled(int row) const;
    bool get_number_of_segments(QString* text, int row) const;
    int get_segment_size() const;
    bool is_segmented_trigger_position_enabled() const;
    int get_trigger_nodes_allocated(int row) const;
    int get_data_nodes_allocated(int row) const;
    int get_gallowin_trigger_nodes_allocated(int row) const;
    int get_gallowin_data_nodes_allocated(int row) const;
    bool get_trigger_nodes_allocated(QString* text) const;
    bool get_data_nodes_allocated(QString* text) const;
    bool get_gallowin_trigger_nodes_allocated(QString* text) const;
    bool get_gallowin_data_nodes_allocated(QString* text) const;
    int get_trigger_nodes_used(int row) const;
    int get_data_nodes_used(int row) const;
    int get_storage_qualifier_nodes_used(int row) const;
    bool get_trigger_nodes_used(QString* text) const;
    bool get_data_nodes_used(QString* text) const;
    bool get_storage_qualifier_nodes_used(QString* text) const;
    bool set_trigger_nodes_allocated(int count, int row);
    bool set_data_nodes_allocated(int count, int row);
    bool set_gallowin_trigger_nodes_allocated(int count, int row);
    bool set_gallowin_data_nodes_allocated(int count, int row);
    bool set_trigger_nodes_allocated(const QString& text);
    bool set_data_nodes_allocated(const QString& text);
    bool set_gallowin_trigger_nodes_allocated(const QString& text);
    bool set_gallowin_data_nodes_allocated(const QString& text);

    // --- trigger (breq_tx_manager_trigger.cpp) ---

    bool get_trigger_level(int* count, int row) const;
    bool get_trigger_level(QString* text, int row) const;
    const char* get_trigger_level_name(int level, int row) const;
    bool set_trigger_level_name(const QString& name, int level, int row);
    // The level that is_advanced_mode() tells while there is no window.
    void set_trigger_level(int level) { m_wizard_trigger_level = level; }
    int get_trigger_level() const { return m_wizard_trigger_level; }
    bool get_trigger_position(QString* text, int row) const;
    bool get_trigger_position(int* sample) const; // of the shown capture
    bool get_trigger_flow_control(QString* text, int row) const;
    bool is_sequential_mode(int row) const;
    bool is_segmented_acquisition_trigger(int level) const;
    bool get_storage_qualifier_type(QString* text, int row) const;
    bool get_storage_qualifier_input_port(QString* name, bool* is_post_fitting, int row) const;
    bool is_record_data_discontinuities_enabled(int row) const;
    bool is_disable_storage_qualifier_enabled(int row) const;
    void get_trigger_expression(QString* text, const char* instance, const char* signal_set,
                                const char* trigger) const;
    // Sets a node's condition, or that of all members of a group, in the open action.
    bool set_trigger(int node, int level, MVR_DATA_TRIGGER_CONDITION condition, int row);
    // Sets those of a group's members, the first one first, or those that a typed value or symbol stands for;
    // in the open action, and only where they differ. False when nothing changed (..._trigger_value.cpp).
    bool set_trigger_conditions(const std::vector<MVR_DATA_TRIGGER_CONDITION>& conditions, int node,
                                int level, int row);
    bool set_trigger_value(const QString& text, int node, int level, int row);

    // --- trigger in and out (breq_tx_manager_trigger_in_out.cpp) ---

    bool is_trigger_in_enabled(int row) const;
    MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE get_trigger_in_source(int row) const;
    bool get_trigger_in_pin_name(QString* name, int row) const;
    bool get_trigger_in_node_name(QString* name, int row) const;
    bool get_trigger_in_instance_name(QString* name, int row) const;
    bool is_trigger_in_node_post_fitting(int row) const;
    bool is_trigger_in_node_valid(int row) const;
    bool get_trigger_in_condition(QString* text, int row) const;
    bool is_trigger_out_enabled(int row) const;
    bool is_trigger_out_pin_selected(int row) const;
    bool is_trigger_out_instance_selected(int row) const;
    bool is_trigger_out_ruv_trigger_in_selected(int row) const;
    bool is_trigger_out_ruv_event_index_selected(int row) const;
    bool get_trigger_out_pin(QString* name, int row) const;
    bool get_trigger_out_instance(QString* name, int row) const;
    bool get_trigger_out_instance_tooltip(QString* names, int row) const;
    bool get_trigger_out_ruv_event_index(QString* text, int row) const;
    bool get_trigger_out_condition(QString* text, int row) const;
    bool get_trigger_out_latency_delay(QString* text, int row) const;
    QStringList get_trigger_instance_list(int row) const; // the other instances
    bool set_trigger_in_source(MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE source, int row);

    // --- state-based flow (breq_tx_manager_flow.cpp) ---

    BREQ_STATE_MACHINE_OBJECT* get_state_machine_object(int row) const; // only with a state-based flow
    int get_state_count(int row) const;
    QString get_state_name(int state, int row) const;
    QStringList get_state_names(int row) const;
    QString get_state_text(int state, int row) const;
    QString get_unified_state_text(int row) const;
    int get_state_type(int state, int row) const;
    bool get_state_display_mode() const { return m_view_settings.state_display_mode; }
    int get_state_current_value(int row) const; // in a run, else in the shown capture; or -1
    int get_flag_count(int row) const;
    int get_counter_count(int row) const;
    const char* get_flag_name(int flag, int row, int* initial_value = nullptr) const;
    const char* get_counter_name(int counter, int row, int* width = nullptr,
                                 unsigned* initial_value = nullptr) const;
    QStringList get_flag_names(int row) const;
    QStringList get_counter_names(int row) const;
    bool get_flag_current_value(int flag, int row, int* value) const;
    bool get_counter_current_value(int counter, int row, int* value) const;
    bool is_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option, int row) const;
    int get_condition_count(int row) const;
    QStringList get_condition_names(int row) const;
    bool is_state_name(const QString& text, int row) const;
    bool is_condition_name(const QString& text, int row) const;
    bool is_counter_name(const QString& text, int row) const;
    bool is_flag_name(const QString& text, int row) const;
    void check_state_machine(BREQ_STATE_MACHINE_ERROR* error, int row);
    void set_state_name(int state, const QString& name);
    void set_state_type(int state, int type);

    // --- drawn conditions (breq_tx_manager_advanced.cpp) ---

    int get_trigger_level_type(int level, int row) const; // a MVR_DATA_TRIGGER_LEVEL_TYPE
    bool is_advanced_trigger(int level, int row) const;
    void set_advanced_trigger(int level, MVR_DATA_TRIGGER_LEVEL_TYPE type);
    // The tab of a drawn condition that is incomplete, or of a flow program with an error; else empty.
    QString find_incomplete_condition(int row) const;
    bool is_pattern_enabled(int level) const;
    void toggle_pattern(int level);
    // Whether the condition for incrementally routed nodes takes part in the level; -1 asks for any.
    bool is_advanced_trigger_pattern_enabled(int level, int row) const;
    bool update_advanced_trigger_pattern();
    bool is_counter_operator_used() const;
    bool is_advanced_nodes_used(int row) const;
    // Root of the condition that is shown, with its boxes and its history; null when none is.
    BREQ_TRIGGER_OBJECT* get_shown_condition() const;
    BREQ_TRIGGER_OBJECT* get_condition_root(int level, int row) const; // null for a level that is not drawn
    // After an undo or redo: what is back may be what was compiled, also after a save or a refused run.
    void recognize_compiled_setup(int row);
    // Null is the shown condition.
    void update_advanced_modified_flag(bool level_modified, bool modified,
                                       const BREQ_TRIGGER_OBJECT* condition = nullptr);

    // --- analyzer plug-ins (breq_tx_manager_plugin.cpp) ---

    static int get_plugin_count();
    static QStringList get_plugin_names();
    static bool get_plugin_name(int index, QString* name);
    // Adds the signals that a plug-in knows, as a step of its own: it asks the user before and afterwards, so
    // no action may be open. `test` uses fixed names instead of the compiled design.
    bool open_plugin(const QString& name, bool test);
    bool get_plugin_hierarchy(QString* hierarchy, const QStringList& entities);
    bool get_plugin_discovered_node_list(QStringList* nodes, const QString& hierarchy);
    // The options of a node's plug-in table; none for other nodes.
    std::optional<BREQ_PLUGIN_STRUCT> get_plugin_struct(int node) const;
    bool get_plugin_user_options(BREQ_PLUGIN_STRUCT_LIST* tables); // asks the user
    // Hands the options over as one undoable step. False when a plug-in refuses one: then all stay as they
    // were, and what the plug-ins say is in the options' messages.
    bool set_plugin_user_options(BREQ_PLUGIN_STRUCT_LIST* tables);
    bool show_plugin_error_msg(const QString& plugin);
    void show_plugin_text(const QString& text); // in a box

    // --- mnemonic tables of nodes (breq_tx_manager_mnemonics.cpp) ---

    bool add_plugin_tables(BREQ_PLUGIN_STRUCT_LIST* tables, const QString& prefix);
    bool is_data_plugin_node(const QString& name, const BREQ_PLUGIN_STRUCT_LIST& tables) const;
    bool is_setup_plugin_node(const QString& name, const BREQ_PLUGIN_STRUCT_LIST& tables) const;
    bool open_plugin_mnemonic_table(int node, BREQ_PLUGIN_STRUCT* table);
    bool open_plugin_mnemonic_tables();
    bool get_plugin_mnemonic(QString* symbol, const char* value, int node,
                             MVR_TX_SIGNAL_NODES* nodes = nullptr) const;
    bool get_plugin_mnemonic_width(int* width, int node) const;
    bool get_plugin_mnemonic_table_name_menu_string(QString* text, int node,
                                                    MVR_TX_SIGNAL_NODES* nodes = nullptr) const;
    bool set_plugin_trigger_condition_symbol(const QString& symbol, int node, int level, int row);
    bool get_plugin_trigger_condition_symbol(QString* symbol, int node, int level, int row) const;
    // Whether the plug-in's table still has the symbol. Where the plug-in is missing, nobody knows better.
    bool is_plugin_symbol_known(const QString& symbol, int node) const;
    // The pattern of a symbol; false where the plug-in knows none.
    bool get_plugin_trigger(QString* pattern, const QString& symbol, int node,
                            MVR_TX_SIGNAL_NODES* nodes) const;
    // An index past the session's tables stands for a plug-in table.
    bool get_mnemonics_table_name(int index, QString* name) const;
    bool is_plugin_mnemonic_table(int index) const;
    bool get_node_mnemonics_table_name(int node, QString* name, MVR_TX_SIGNAL_NODES* nodes = nullptr) const;
    // True also without a symbol: test the text.
    bool get_node_mnemonics_symbol(int node, const QString& value, QString* symbol,
                                   MVR_TX_SIGNAL_NODES* nodes = nullptr) const;
    // What a symbol of a group's table asks of the members, most significant first; empty for no symbol.
    QString get_symbol_pattern(const QString& symbol, int node, MVR_TX_SIGNAL_NODES* nodes) const;
    bool set_node_mnemonics_symbol(int node, const QString& value, const QString& symbol);
    bool get_node_mnemonics_width(int node, int* width) const; // false without a table
    void create_mnemonic_table(int node, const QString& name, const QStringList& symbols,
                               const QStringList& patterns, MVR_TX_SIGNAL_NODES* nodes = nullptr);

    // Set while controls are filled or a setter is at work: see BREQ_GUI_UPDATE.
    static bool m_updating_gui;

signals:
    // A set of BREQ_HINT bits; `sender` is not used.
    void updated(QObject* sender, int hint);

public slots:
    void set_lock_mode(QString name);

    void set_clock(QString name, BREQ_IS_POST_FITTING_TYPE type);
    void set_clock(QString name);
    void browse_clock();
    void set_sample_depth(QString text);
    void set_ram_type(QString text);
    void set_segmented_acquisition_mode(bool on);
    void set_number_of_segments(QString text);

    void set_storage_qualifier_type(QString text);
    void set_storage_qualifier_input_port(QString name, BREQ_IS_POST_FITTING_TYPE type);
    void set_storage_qualifier_input_port(QString name);
    void browse_storage_qualifier_input_port();
    void enable_data_discontinuities(bool on);
    void disable_storage_qualifier(bool on);
    void set_trigger_flow_control(QString text);
    void set_trigger_position(QString text);
    void set_trigger_level(QString text);

    void enable_trigger_in(bool on);
    void set_trigger_in_source(int source);
    void set_trigger_in_pin(QString name);
    void set_trigger_in_node(QString name, BREQ_IS_POST_FITTING_TYPE type);
    void set_trigger_in_node(QString name);
    void browse_trigger_in();
    void set_trigger_in_instance(QString name);
    void set_trigger_in_condition(QString text);
    void enable_trigger_out(bool on);
    void set_trigger_out_condition(QString text);
    void set_trigger_out_pin(QString name);
    void set_trigger_out_instance(QString name);
    void set_trigger_out_ruv_event_index(QString text);
    void set_trigger_out_pin_selected(bool on);
    void set_trigger_out_instance_selected(bool on);
    void set_trigger_out_ruv_trigger_in_selected(bool on);
    void set_trigger_out_ruv_event_selected(bool on);

    void set_state_count(int count);
    void set_state_display_mode(bool unified);
    void set_flag_count(int count);
    void set_counter_count(int count);
    void set_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option, bool on);
    // Changes in a row with the same number are one undoable step; 0 is always one of its own.
    void set_state_text(int state, QString text, int typing = 0);
    void set_unified_state_text(QString text, int typing = 0);
    void set_flag_initial_value(int flag, int value);
    void set_flag_name(int flag, const QString* name);
    void set_counter_initial_value(int counter, unsigned value);
    void set_counter_name(int counter, const QString* name);
    void set_counter_width(int counter, int width);

    void on_update_mnemonic(bool* enable) { *enable = true; }
    void on_node_insert(); // asks the node finder
    void on_edit_undo();
    void on_update_edit_undo();
    void on_edit_redo();
    void on_update_edit_redo();
    void save_to_log();
    void set_logging(bool on);

private:
    friend class BREQ_ACTION_GUARD;

    // --- rows; what is not there is null ---

    MVR_TX_INSTANCE* find_instance(int row) const;
    MVR_DATA_INSTANCE* get_data_instance(int row) const;
    MVR_DATA_SIGNAL_SET* get_data_signal_set(int row, int set) const;
    MVR_DATA_TRIGGER* get_data_trigger(int row, int set, int trigger) const;
    MVR_DATA_LOG* get_listed_log(int row, int set, int trigger, int log) const;
    MVR_DATA_LOG* get_log_at(int row) const;
    const MVR_DATA_LOG* get_flow_log(int row) const; // hold the document lock while using it

    // Keeps the current instance current while rows move: remember, change, restore.
    struct PLACE {
        const MVR_DATA_INSTANCE* instance = nullptr;
        bool is_power_up = false;
    };
    PLACE remember_place() const;
    // Its power-up row if that is still there, else its normal one, or, when the instance is gone,
    // `fallback`.
    void restore_place(const PLACE& place, int fallback);

    // --- edits ---

    void start_action(MVR_TX_INSTANCE* instance);
    void finish_action(MVR_TX_INSTANCE* instance);
    // Before a change that cannot be undone and takes the nodes away that the action's steps are about.
    void leave_action(MVR_TX_INSTANCE* instance);
    // Runs a task that shows boxes: now, or when the open action has ended.
    void after_action(std::function<void()> task);
    bool can_undo_or_redo(bool is_undo) const;
    void undo_or_redo(bool is_undo); // and shows what it was
    // With all that follows from the step; gives the trigger that it edited.
    PLACE replay_step(bool is_undo, QStringList* plugin_errors);
    std::vector<std::string> get_captured_signals() const;
    void update_undo_actions();
    bool mark_if(bool is_changed); // brings the modified mark up to date after a change

    // Not while controls are being filled, and not without an instance.
    bool can_edit() const { return m_tx_instance && !m_updating_gui; }
    // Runs a setter's change as one undoable step.
    template <class CHANGE> void edit(CHANGE&& change) {
        if (!can_edit()) return;
        const BREQ_ACTION_GUARD guard(this);
        change();
    }
    template <class CHANGE> void edit_program(unsigned hint, CHANGE&& change, int typing = 0);
    template <class CHANGE>
    void edit_resources(CHANGE&& change, unsigned hint = BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
    template <class CHANGE>
    void rename_resource(const QString& present_name, const QString& typed, CHANGE&& change);
    // The name of a condition, counter or flag. Empty when programs can't use it, which is told.
    QString read_flow_name(const QString& typed);

    // --- documents ---

    // In place of the present one, which is closed when it is the controller's own.
    void show_session(MVR_TX_SESSION* session, std::unique_ptr<MVR_TX_SESSION> owned);
    // Whether the project compiles the session of that file; also true when no project has a say in it.
    bool is_compiled(const char* path) const;
    // Saves the session and compiles the project; one that compiles another session is set to this one first.
    void compile(bool is_other_compiled);
    bool may_replace(const char* path) const; // asks before a save loses what others wrote
    void warn_of_conditions();
    void warn_of_inputs(bool in_one_message);
    // Tells the user when the name is taken.
    template <class RENAME> bool rename(const char* name, RENAME&& set_name);
    template <class OBJECT> void rename_data(const char* name, OBJECT* object);

    // --- acquisitions ---

    // Commits what the requests need, and tells or asks when something is missing; false when nothing is to
    // run.
    bool may_run(const std::vector<TAD_CONTROL::ACQ_PARAMETER>& requests);
    // In the instance and the design alone. A record of an attached programming file takes the place of the
    // project's design.
    BREQ_OBSTACLE find_obstacle(int row, const char* record) const;
    BREQ_OBSTACLE find_obstacle_in_device(const std::vector<int>& rows) const;
    bool is_in_record(int row, const char* record) const;
    // That is the programming file which the session names; true also when there is none.
    bool are_in_chosen_file(const std::vector<int>& rows) const;
    bool is_condition_complete(int level, int row) const; // also when none is drawn
    bool commit_instance(int row);
    // Of buses that a plug-in made: their trigger symbols become conditions; their values' symbols are kept
    // with the log.
    void apply_plugin_symbols(int row);
    void keep_plugin_symbols(int row, MVR_DATA_LOG* log);

    // --- nodes ---

    static MVR_DATA_SIGNAL_TYPE get_type(unsigned flags);
    static MVR_DATA_SIGNAL_TYPE get_type(const LOX_INSTANCE_NAME* name);
    static MVR_DATA_GROUP_LINKING_TYPE get_link_type();
    MIVQ_INSTANCE_NAME_LIST ask_for_nodes() const;
    bool get_nif_node(QString* name, NODE_TYPE type, BREQ_IS_POST_FITTING_TYPE* post_fitting);
    void store_top_entity(const LOX_ACTION_PT_INSTANCE& design);
    // Makes a group of the trigger's last rows; its row, or -1.
    int group_new_nodes(int first, const QString& group, bool is_lsb_first, bool has_further_rows);
    // Of all its bits, the most significant first. Those that are there already get a second row; a bus that
    // is there whole is refused.
    bool insert_bus(const QString& name, const QStringList& bits, MVR_DATA_SIGNAL_TYPE type,
                    MVR_DATA_WIRE_TAP_MODE mode);
    // Orders a group's bits as the design declares their bus.
    void set_declared_order(int group);
    // Makes a group of the last rows of the first generation's data tab, linked to that of the trigger.
    void group_new_data_rows(int count, int trigger_group);
    int find_group(const std::string& name) const; // its row in the list that is shown, or -1
    // All rows of the signal itself: a group, or another signal with that alias, may be called so, too.
    bool delete_signal(const QString& name);
    void show_node_messages();
    bool check_nodes_of_stage(int row, bool post_fitting, bool is_incremental);
    template <class CONDITION> bool is_hidden(int node, CONDITION&& is_of_use) const;

    // --- settings ---

    bool reserve_nodes(); // for incremental routing; false when there are none or the user declined
    bool set_node_size(int (MVR_TX_SIGNAL_SET::*get)() const, bool (MVR_TX_SIGNAL_SET::*set)(int), int count,
                       int row);
    BREQ_STATE_MACHINE_OBJECT* find_state_machine(int row) const; // null without a state-based flow
    // Leaves the symbol of a plug-in as it is.
    bool set_member_conditions(const std::vector<MVR_DATA_TRIGGER_CONDITION>& conditions, int node, int level,
                               int row);
    // Settings that the trigger's input and output have in common.
    template <class END>
    void set_end_text(END* (BREQ_TX_MANAGER::*get_end)(int) const, const char* (END::*get)(),
                      void (END::*set)(const char*), const QString& text);
    template <class END>
    void set_end_condition(END* (BREQ_TX_MANAGER::*get_end)(int) const, const QString& text);
    template <class CHANGE> void choose_listener(CHANGE&& change);
    void select_trigger_out(MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE target, bool on, bool notify);

    // --- plug-ins and mnemonic tables ---

    const BREQ_PLUGIN* find_plugin(MVR_TX_PLUGIN_MNEMONICS_INFO* info) const;
    // Hands a table's stored options to its plug-in. What that one says against them is added to the list.
    bool apply_plugin_options(MVR_TX_PLUGIN_MNEMONICS_INFO* info, QStringList* errors) const;
    // The stored options of the current instance's tables.
    using PLUGIN_OPTIONS = std::map<MVR_TX_PLUGIN_MNEMONICS_INFO*, std::vector<BREQ_PLUGIN_USER_OPTION>>;
    PLUGIN_OPTIONS read_plugin_options() const;
    void refresh_plugin_mnemonics(int node, MVR_TX_SIGNAL_NODES* nodes, QStringList* errors) const;
    void show_plugin_errors(QStringList errors); // each once, though several buses may have it
    // Where each tab has rows of its own, and where both show the same nodes.
    bool add_plugin_tables_using_tx_gen1(BREQ_PLUGIN_STRUCT_LIST* tables, const QString& prefix);
    bool add_plugin_tables_using_tx_gen2(BREQ_PLUGIN_STRUCT_LIST* tables, const QString& prefix);
    bool add_plugin_buses(BREQ_PLUGIN_STRUCT_LIST* tables, const QString& prefix, MVR_DATA_WIRE_TAP_MODE mode,
                          bool setup);
    bool add_plugin_table(BREQ_PLUGIN_STRUCT* table, const BREQ_PLUGIN_STRUCT_LIST& tables,
                          const QString& prefix, MVR_DATA_WIRE_TAP_MODE mode);
    bool insert_plugin_data_nodes(const BREQ_PLUGIN_STRUCT_LIST& tables, const QString& prefix,
                                  MVR_DATA_WIRE_TAP_MODE mode);
    MVR_DATA_MNEMONICS* get_mnemonics() const;
    MVR_DATA_MNEMONICS_TABLE* find_node_table(int node, MVR_TX_SIGNAL_NODES* nodes) const;

    static BREQ_USER_SETTINGS m_cfg;

    BREQ_WINDOW* m_window;
    std::shared_ptr<const BREQ_PLUGINS> m_plugins;
    MVR_TX_SESSION* m_tx_session = nullptr;
    std::unique_ptr<MVR_TX_SESSION> m_own_session; // null when another one's session is shown
    int m_current_row = -1;
    // Objects of the current row.
    MVR_TX_INSTANCE* m_tx_instance = nullptr;
    MVR_TX_SIGNAL_SET* m_tx_signal_set = nullptr;
    MVR_TX_TRIGGER* m_tx_trigger = nullptr;
    MVR_DATA_HELD_LOG m_data_log;
    std::vector<std::unique_ptr<BREQ_ACTION_GUARD>> m_begun_actions; // by begin_action()
    int m_open_action_count = 0;
    // Whose output chose a listener in the latest step; null after anything else, also a save or run.
    const MVR_TX_INSTANCE* m_choosing_instance = nullptr;
    bool m_is_choice_undone = false; // as all was back where it had been
    std::vector<std::function<void()>> m_after_action;

    BREQ_VIEW_SETTINGS m_view_settings;
    BREQ_LOCK_MODE m_lock_mode = BREQ_LOCK_NONE;
    bool m_list_view_mode = false;
    int m_wizard_trigger_level = 0;
    bool m_bypass_tap = false;
    bool m_pre_synthesis_filter = false;
    bool m_has_invalid_nodes = false; // as last announced
    bool m_is_to_be_compiled = false; // the user wants this session compiled: saving it doesn't ask
    BREQ_NODE_MESSAGES m_node_messages;
    std::map<const MVR_DATA_INSTANCE*, unsigned> m_acq_states; // of instances that have run
    std::map<MIVQ_ACTION_ENUM, QPointer<QAction>> m_actions;
    unsigned m_progress = 0;
};

// While one lives, the controller is in data mode whatever is shown, as files and prints of captured data
// need it. Nothing that shows a window may stand inside.
class BREQ_LIST_VIEW_MODE {
public:
    explicit BREQ_LIST_VIEW_MODE(BREQ_TX_MANAGER* manager)
        : m_manager(manager)
        , m_was_on(manager->is_list_view_mode()) {
        manager->set_list_view_mode(true);
    }
    ~BREQ_LIST_VIEW_MODE() { m_manager->set_list_view_mode(m_was_on); }
    BREQ_LIST_VIEW_MODE(const BREQ_LIST_VIEW_MODE&) = delete;
    BREQ_LIST_VIEW_MODE& operator=(const BREQ_LIST_VIEW_MODE&) = delete;

private:
    BREQ_TX_MANAGER* m_manager;
    bool m_was_on;
};
