#pragma once

#include "mvr_data_global_enum.h"

#include <map>
#include <string>

class MVR_TX_CHANGE_STATUS;
class MVR_TX_GENERIC_NODE_INTERFACE;
class MVR_TX_SESSION;
class MVR_TX_TRIGGER_GEN2;
class MVR_TX_UNDO_MANAGER;

// What the editors of trigger input and trigger output have in common. Their values are attributes of one
// node. An input may listen to the output of another instance: then both show the other's name. The input
// does what was asked of it last, by its own instance or by that of an output; an output shows what its
// instance chose and who listens.
class MVR_TX_TRIGGER_IN_OUT_COMMON {
public:
    using SOURCE_TYPE = MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE;

    MVR_TX_GENERIC_NODE_INTERFACE* get_node() const { return m_node; }
    // As it was committed. Not taken over.
    void attach_node(MVR_TX_GENERIC_NODE_INTERFACE* node) {
        m_node = node;
        set_committed();
    }
    void set_committed() { m_committed_texts.clear(); }
    // Whether anything but the conditions differs from what was committed.
    bool is_changed() const;

    const std::string& get_own_instance() const { return m_instance_name; }
    bool is_used() const { return get_bool("is_enabled"); }
    // Both conditions, whichever is shown.
    void get_bit_conditions(MVR_DATA_TRIGGER_CONDITION* normal, MVR_DATA_TRIGGER_CONDITION* power_up) const;

protected:
    MVR_TX_TRIGGER_IN_OUT_COMMON(const char* instance_name, MVR_TX_SESSION* session,
                                 MVR_TX_TRIGGER_GEN2* trigger, MVR_TX_UNDO_MANAGER* undo_manager,
                                 MVR_TX_CHANGE_STATUS* change_status);
    ~MVR_TX_TRIGGER_IN_OUT_COMMON() = default;

    const char* get_text(const char* name) const; // empty when there is none
    bool get_bool(const char* name) const;
    bool is_kind_selected(SOURCE_TYPE type) const;

    // True when the value changed, which is a step of this instance's history then.
    bool set_text(const char* name, const char* text);
    bool set_bool(const char* name, bool value);
    bool select_kind(SOURCE_TYPE type, bool on);
    void set_default_pin_name(const char* prefix);

    MVR_DATA_TRIGGER_CONDITION get_shown_condition() const;
    void set_shown_condition(MVR_DATA_TRIGGER_CONDITION condition);

    // The trigger editor of that instance; null when there is none.
    MVR_TX_TRIGGER_GEN2* find_trigger(const std::string& instance_name) const;
    // The own name follows when it is the one; a null name stands for an instance that is gone.
    void own_instance_renamed(const char* old_name, const char* new_name);
    void replace_committed_text(const char* name, const char* old_text, const char* new_text);

    // After an edit of a link: all inputs and outputs show it.
    void match_links();
    // For what follows from the edits of all instances: no step of a history.
    void put_text(const char* name, const std::string& text);
    void put_kind(SOURCE_TYPE type, bool on);

    std::string m_instance_name;
    MVR_TX_UNDO_MANAGER* const m_undo_manager;

private:
    bool is_power_up_shown() const;

    MVR_TX_SESSION* const m_session;
    MVR_TX_TRIGGER_GEN2* const m_tx_trigger;
    MVR_TX_CHANGE_STATUS* const m_change_status;
    MVR_TX_GENERIC_NODE_INTERFACE* m_node = nullptr;
    std::map<std::string, std::string> m_committed_texts; // of all that changed since, by name
};
