#pragma once

#include "mvr_data_global_enum.h"

#include <functional>
#include <memory>
#include <vector>
#include <wux_dev.h>

class MVR_DATA_INSTANCE;
class MVR_DATA_LOG;
class MVR_DATA_MANAGER;
class MVR_DATA_SESSION;
class MVR_DATA_SIGNAL_SET;
class MVR_DATA_TRIGGER;
class MVR_TX_INSTANCE;
class MVR_TX_SCRIPT_RECORDER;
class MVR_TX_SIGNAL_SET;
class MVR_TX_TREE_OBJECT;
class MVR_TX_TRIGGER;

// An open analyzer session as the editor and its commands see it. Every edit goes through the objects it
// hands out for each analyzer instance; the model and the file change only on commit and save.
//
// Rows count from 0: one for each instance, and a second one, its power-up row, for an instance in power-up
// trigger mode. Operations take a row unless they say otherwise. GUI thread only.
class MVR_TX_SESSION {
public:
    // Takes over the prototype of the editor's condition objects, which may be null. The ini switches
    // `use_mvr_tx_gen1` and `use_mvr_tx_gen2` override the choice of the editors' generation.
    explicit MVR_TX_SESSION(MVR_TX_TREE_OBJECT* tree_object = nullptr, bool use_gen2 = true);
    // Call close_session() first.
    ~MVR_TX_SESSION();
    MVR_TX_SESSION(const MVR_TX_SESSION&) = delete;
    MVR_TX_SESSION& operator=(const MVR_TX_SESSION&) = delete;

    bool is_using_gen2_code_base() const { return m_use_gen2; }
    MVR_DATA_SESSION* get_data_session() const { return m_data_session; }

    // --- opening, saving, closing ---

    // Opens a file, or creates a session under a path that does not exist. False when the file cannot be
    // read.
    bool open_session(const char* path);
    // Opens a session that is already in memory, in place of the present one.
    bool open_session(MVR_DATA_SESSION* session);
    // A new session with one instance.
    bool create_session(const char* path);
    bool close_session(); // false when none is open
    // Writes all edits into the model; stops at the first failure.
    bool commit_session();
    bool commit_instance(int row);
    // Commits and writes the file, under its own path for null. False, and still modified, when that failed.
    bool save_session(const char* path);
    // Builds all editors again from the model. Always false.
    bool refresh_after_version_upgrade();
    bool is_modified() const;
    void set_undoable_modified_flag();
    void set_log_change_flag();
    // Copies without captured data that a compilation leaves behind.
    bool is_stripped_version() const;
    bool rename_a_stripped_version();

    // --- rows ---

    int get_num_instances() const; // number of rows
    // The objects of a row, or of an instance index; null out of range.
    MVR_TX_INSTANCE* get_instance_at(int index, bool by_instance_index) const;
    MVR_TX_SIGNAL_SET* get_signal_set_at(int index, bool by_instance_index) const;
    MVR_TX_TRIGGER* get_trigger_at(int index, bool by_instance_index) const;
    MVR_DATA_LOG* get_log_at(int index, bool by_instance_index) const; // the shown log; null in setup mode
    bool is_power_up_trigger(int row) const;
    bool is_power_up_view(int row) const;             // the row must exist
    int find_instance_index(const char* name) const;  // first row of the instance, or -1
    bool set_power_up_trigger_mode(int row, bool on); // true when the mode changed
    // Copies the row's trigger over the other one of its instance.
    bool duplicate_trigger_to_other(int row);

    // --- instances, signal sets, triggers and logs; not undoable ---

    int create_wendrak_instance(const char* name); // null: named automatically; instance index, or -1
    bool remove_wendrak_instance(int row);
    // Shows the named objects, each below the one before; null names none.
    bool set_active(int row, const char* signal_set, const char* trigger, const char* log);
    // Removes the innermost named object, or the instance when no signal set is named.
    bool remove(int row, const char* signal_set, const char* trigger, const char* log);
    // For a log that samples arrived in. Shows it, unless another one was opened since its acquisition was
    // started; false then, and when the instance has none of its signals any more.
    bool set_active_log(int row, MVR_DATA_LOG* log);
    // After an undo: shows the log again that a commit without any of its signals has hidden.
    void restore_log(int row);
    void remove_current_log(int row);
    // A log for the next acquisition; null when none could be made. While it is without samples, what was
    // shown before stays.
    MVR_DATA_LOG* create_new_log(int row);
    // The same for samples that the device has already, which `read` gets. Gives the log that has them: the
    // new one, or that of the run that brought them; null when the reading failed or brought none.
    MVR_DATA_LOG* read_log(int row, const std::function<bool(MVR_DATA_LOG*)>& read);
    // To be called when that acquisition has ended, with or without samples.
    void end_run(int row);
    // The one whose logs that acquisition fills; null when none runs.
    const MVR_DATA_TRIGGER* get_running_trigger(int row) const;
    // The one that it fills at present; null between two passes, too. Hold the document lock while using it.
    const MVR_DATA_LOG* get_running_log(int row) const;
    // Keeps the shown acquisition as a log; false when there is none.
    bool save_to_log(int row);
    // Makes a temporary log of the instance, which the next acquisition may replace, one that stays.
    MVR_DATA_LOG* keep_log(int row, MVR_DATA_LOG* log);
    // The trigger inputs of the other instances; the texts are valid until the next call.
    void get_all_available_trigger_out_target_at(int row, std::vector<const char*>* targets) const;

    // --- settings of the session ---

    const char* get_jtag_chain_name() const;
    void set_jtag_chain_name(const char* name);
    const char* get_jtag_device_name() const;
    void set_jtag_device_name(const char* name);
    const char* get_sof_file_name() const;
    void set_sof_file_name(const char* name);
    // Whether every acquisition is kept as a log.
    bool is_gui_logging_enabled() const;
    void set_gui_logging(bool on);
    // Layout values of the editor. Not a modification.
    bool set_global_data(const char* key, int value);
    bool set_global_data(const char* key, const int* values, int count);
    int get_global_data(const char* key) const; // -1 when there is none
    // Copies the list, for which the buffer must have room, and gives its length; -1 when there is none.
    int get_global_data(const char* key, int* values) const;
    // The same for a buffer of that size.
    int get_global_data(const char* key, int* values, int room) const;
    void disable_script_recording();

    // --- programming files kept in the session ---

    int get_embedded_sof_file_count() const;
    const char* get_embedded_sof_filename_at(int index) const;
    const char* get_embedded_sof_inst_id_crc_at(int index) const;
    bool set_embedded_sof_inst_id_crc_at(int index, const char* text);
    bool rename_embedded_sof_filename_at(int index, const char* name);
    bool remove_embedded_sof_at(int index);
    bool embed_sof_file(const char* path, const char* name);
    bool extract_sof_file(int index, const char* path);

    // --- cost and compilation ---

    // Logic cells of the instance with its share of the JTAG hub; 0 for a power-up row.
    unsigned long get_instance_estimated_lcell_count_at(int row, DEV_FAMILY_ENUM family) const;
    unsigned long get_instance_ram_bits_usage_at(int row) const;
    MVR_ORBESK_RAM_TYPE get_instance_ram_type_at(int row) const; // one past the last type out of range
    // Whether the edits need a full compilation, or an incremental re-route.
    void check_instance_compilation_type_at(int row, bool* is_full, bool* is_trevalin);

private:
    friend class MVR_TX_INSTANCE;
    struct DATA_GROUP;

    struct NAMED_OBJECTS {
        MVR_DATA_SIGNAL_SET* signal_set = nullptr;
        MVR_DATA_TRIGGER* trigger = nullptr;
        MVR_DATA_LOG* log = nullptr;
    };

    int translate_instance_index(int row) const;
    DATA_GROUP* find_group(int index, bool by_instance_index) const;

    void bind(MVR_DATA_SESSION* session, const char* path);
    void update_data_group_from_model(int instance_index);
    void update_data_group(int instance_index, MVR_DATA_INSTANCE* instance, MVR_DATA_SIGNAL_SET* signal_set,
                           MVR_DATA_TRIGGER* trigger);

    bool commit_instance_at(int instance_index, bool flag);
    bool commit_editors(DATA_GROUP& group, bool flag);
    void rebuild_active_tree();

    static void adopt_temporary_signal_set(const DATA_GROUP& group);
    static std::vector<MVR_DATA_LOG*> get_temporary_logs(const DATA_GROUP& group);
    static bool can_show(const DATA_GROUP& group, const MVR_DATA_LOG& log);
    static bool is_kept(const MVR_DATA_LOG& log);
    static void remove_replaced_logs(const DATA_GROUP& group, const MVR_DATA_LOG* new_log);
    MVR_DATA_LOG* keep_log(DATA_GROUP& group, MVR_DATA_LOG* log);
    MVR_DATA_LOG* show_same_capture(DATA_GROUP& group, MVR_DATA_LOG* log);

    // Trigger in and out of all instances follow; null when the instance is gone.
    void instance_renamed(const char* old_name, const char* new_name);
    NAMED_OBJECTS find_objects(const DATA_GROUP& group, const char* signal_set, const char* trigger,
                               const char* log) const;
    void load_trigger(DATA_GROUP& group, MVR_DATA_SIGNAL_SET* signal_set, MVR_DATA_TRIGGER* trigger);
    MVR_DATA_LOG* find_last_log(const DATA_GROUP& group, const MVR_DATA_TRIGGER& trigger);
    void show_last_log(DATA_GROUP& group);
    void remove_trigger(DATA_GROUP& group, MVR_DATA_SIGNAL_SET* signal_set, MVR_DATA_TRIGGER* trigger);
    void remove_signal_set(DATA_GROUP& group, MVR_DATA_SIGNAL_SET* signal_set);

    void set_name(const char* method, const char* name, const char* present_name,
                  void (MVR_DATA_SESSION::*set)(const char*));
    bool mark_modified_if(bool is_changed);

    unsigned long get_instance_lcell_usage_alone(int instance_index, DEV_FAMILY_ENUM family) const;
    unsigned long get_hub_lcell_usage_per_inst() const;
    void check_compilation_type(const DATA_GROUP& group, bool* is_full, bool* is_trevalin) const;

    std::vector<std::unique_ptr<DATA_GROUP>> m_data_group; // in the order of the data session's instances
    bool m_modified = false;                               // changes outside the instances' editors
    bool m_use_gen2;
    MVR_DATA_MANAGER* m_data_manager;
    MVR_DATA_SESSION* m_data_session = nullptr;
    std::unique_ptr<MVR_TX_TREE_OBJECT> m_tree_object;
    std::unique_ptr<MVR_TX_SCRIPT_RECORDER> m_script_recorder;
};
