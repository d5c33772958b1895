#pragma once

#include "mvr_tx_shared_value.h"
#include "mvr_tx_trigger_in_out.h"
#include "mvr_tx_trigger_in_out_common.h"

#include <string>
#include <vector>

// Editor of an instance's trigger output. The names of the instances that listen to it are one text, with
// commas between them; a comma in a name has a backslash before it.
class MVR_TX_TRIGGER_OUT : public MVR_TX_TRIGGER_OUT_INTERFACE, public MVR_TX_TRIGGER_IN_OUT_COMMON {
public:
    // Attach a node before anything else.
    MVR_TX_TRIGGER_OUT(const char* instance_name, MVR_TX_SESSION* session, MVR_TX_TRIGGER_GEN2* trigger,
                       MVR_TX_UNDO_MANAGER* undo_manager, MVR_TX_CHANGE_STATUS* change_status)
        : MVR_TX_TRIGGER_IN_OUT_COMMON(instance_name, session, trigger, undo_manager, change_status) {}

    bool is_enabled() override { return get_bool("is_enabled"); }
    bool set_enabled(bool on) override;
    bool is_source_selected(SOURCE_TYPE type) override { return is_kind_selected(type); }
    const char* get_pin_name() override { return get_text("pin_name"); }
    const char* get_instance_name() override;
    const char* get_instance_tooltip() override;
    int get_ruv_event_index() override;
    void set_source_selected(SOURCE_TYPE type, bool selected) override;
    void set_pin_name(const char* name) override { set_text("pin_name", name); }
    void set_instance_name(const char* names) override;
    void set_ruv_event_index(int index) override;
    MVR_DATA_TRIGGER_CONDITION get_condition() override { return get_shown_condition(); }
    void set_condition(MVR_DATA_TRIGGER_CONDITION condition) override { set_shown_condition(condition); }

    static std::string join(const std::vector<std::string>& names);
    static std::vector<std::string> split(const char* text);
    std::vector<std::string> get_listeners() const;
    // What stands for them in the signal set, which has room for one; empty when no instance is driven.
    std::string get_target_node() const;
    void instance_renamed(const char* old_name, const char* new_name);
    // Shows what this instance chose, and is on for those who listen. Those it chose who wait for it, with an
    // input that is off, are listed while it drives no instance.
    void show_targets(const std::vector<std::string>& listening, const std::vector<std::string>& waiting);
    // After loading.
    void load_targets();

private:
    // What this instance chose, whoever listens.
    struct TARGETS {
        bool is_enabled = false;
        bool is_instance_selected = false;
        std::vector<std::string> listeners;

        bool operator==(const TARGETS&) const = default;
    };

    TARGETS get_shown_targets() const;
    // Those that are driven then follow.
    void set_targets(const TARGETS& targets);
    // Whether anything but instances is driven. An output drives no node, though its mark is set from the
    // start.
    bool has_other_target() const;

    MVR_TX_SHARED_VALUE<TARGETS> m_targets;
    std::string m_shown_name; // these two were handed out last
    std::string m_tooltip;
};
