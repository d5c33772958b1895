#pragma once

#include "mvr_data_instance_info.h"

#include <memory>

class MVR_DATA_INSTANCE;
class MVR_TX_CHANGE_STATUS;
class MVR_TX_SCRIPT_RECORDER;
class MVR_TX_SESSION;
class MVR_TX_UNDO_MANAGER;

// What an edit changes first of all.
enum MVR_TX_STEP_KIND { MVR_TX_STEP_DISPLAY, MVR_TX_STEP_FLOW_CONTROL, MVR_TX_STEP_SETUP };

// One analyzer instance of a transaction session: its undo history, its change flags, and the settings that
// belong to no editor. Every edit runs between begin_action() and end_action(), which make it one step for
// undo and redo.
class MVR_TX_INSTANCE {
public:
    // The data instance may be null.
    MVR_TX_INSTANCE(int instance_index, MVR_TX_SESSION* session, MVR_DATA_INSTANCE* data_instance,
                    MVR_TX_SCRIPT_RECORDER* script_recorder);
    ~MVR_TX_INSTANCE();
    MVR_TX_INSTANCE(const MVR_TX_INSTANCE&) = delete;
    MVR_TX_INSTANCE& operator=(const MVR_TX_INSTANCE&) = delete;

    // The instance's name, or what its power-up row is called.
    const char* get_name(bool power_up_row) const;
    // False when the name is taken. Links of other instances to this one follow.
    bool rename(const char* name);
    MVR_DATA_INSTANCE* get_data_instance() const { return m_data_instance; }

    MVR_DATA_INSTANCE_INFO get_node_info() const;
    bool is_wendrak_instance() const;
    int get_effective_version() const; // of the analyzer node; the current one while undefined
    bool is_current_version() const;
    bool is_newer_version() const; // than this software
    void update_to_current_version();

    // Whether the instance shows its node list with conditions, or else captured data.
    bool is_setup_tab_selected() const { return m_is_setup_tab_selected; }
    void set_setup_tab_selected(bool selected);
    // Whether it shows the power-up trigger's conditions, or else the normal ones.
    bool is_power_up_view() const { return m_is_power_up_view; }
    void set_power_up_view(bool on) { m_is_power_up_view = on; }

    void begin_action();
    bool end_action(); // false when the action had no changes and is dropped
    bool is_action_open() const;
    bool is_undo_available() const;
    bool is_redo_available() const;
    // False when there is nothing to undo. The instance shows the tab and the view of the edit then.
    bool undo();
    bool redo();
    MVR_TX_STEP_KIND get_next_step_kind(bool is_undo) const; // there must be a step to undo, or redo
    bool is_next_undo_committed() const;                     // by a save, or when a run started
    void set_max_undo_steps(int steps);
    int get_max_undo_steps() const;

    // Layout values of the editor, kept with the session. Not a modification.
    bool set_position_data(const char* key, int value);
    bool set_position_data(const char* key, const int* values, int count);
    int get_position_data(const char* key) const; // -1 when there is none
    // Copies the list, for which the buffer must have room, and gives its length; -1 when there is none.
    int get_position_data(const char* key, int* values) const;
    // The same for a buffer of that size.
    int get_position_data(const char* key, int* values, int room) const;
    bool set_expanded_status(bool expanded);
    bool is_expanded() const;

    // What changed since the last commit.
    bool is_modified() const;
    bool is_signal_set_modified() const;
    bool is_trigger_modified() const;
    bool is_full_compilation() const;
    bool is_trevalin_compilation() const;

private:
    friend class MVR_TX_SESSION;

    bool commit();
    MVR_TX_UNDO_MANAGER* get_undo_manager() const { return m_tx_undo_manager.get(); }
    MVR_TX_CHANGE_STATUS* get_change_status() const { return m_tx_change_status.get(); }

    std::unique_ptr<MVR_TX_CHANGE_STATUS> m_tx_change_status;
    std::unique_ptr<MVR_TX_UNDO_MANAGER> m_tx_undo_manager;
    MVR_TX_SESSION* m_tx_session;
    MVR_TX_SCRIPT_RECORDER* m_script_recorder;
    int m_instance_index; // the session changes it when an instance before this one goes
    MVR_DATA_INSTANCE* m_data_instance;
    bool m_is_setup_tab_selected = true;
    bool m_is_power_up_view = false;
};
