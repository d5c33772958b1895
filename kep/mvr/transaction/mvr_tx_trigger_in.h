#pragma once

#include "mvr_tx_shared_value.h"
#include "mvr_tx_trigger_in_out.h"
#include "mvr_tx_trigger_in_out_common.h"

// Editor of an instance's trigger input.
class MVR_TX_TRIGGER_IN : public MVR_TX_TRIGGER_IN_INTERFACE, public MVR_TX_TRIGGER_IN_OUT_COMMON {
public:
    // Attach a node before anything else.
    MVR_TX_TRIGGER_IN(const char* instance_name, MVR_TX_SESSION* session, MVR_TX_TRIGGER_GEN2* trigger,
                      MVR_TX_UNDO_MANAGER* undo_manager, MVR_TX_CHANGE_STATUS* change_status)
        : MVR_TX_TRIGGER_IN_OUT_COMMON(instance_name, session, trigger, undo_manager, change_status) {}

    bool is_enabled() override { return get_bool("is_enabled"); }
    bool set_enabled(bool on) override;
    SOURCE_TYPE get_source_selected() override;
    const char* get_pin_name() override { return get_text("pin_name"); }
    const char* get_node_name() override { return get_text("node_name"); }
    bool is_node_post_fitting() override { return get_bool("is_node_post_fitting"); }
    bool is_node_valid() override { return get_bool("is_node_valid"); }
    const char* get_instance_name() override { return get_text("instance_name"); }
    void set_source_selected(SOURCE_TYPE type) override;
    void set_pin_name(const char* name) override { set_text("pin_name", name); }
    void set_node_name(const char* name) override { set_text("node_name", name); }
    void set_node_post_fitting(bool on) override { set_bool("is_node_post_fitting", on); }
    void set_node_valid(bool on) override;
    void set_instance_name(const char* name) override;
    MVR_DATA_TRIGGER_CONDITION get_condition() override { return get_shown_condition(); }
    void set_condition(MVR_DATA_TRIGGER_CONDITION condition) override { set_shown_condition(condition); }

    // The link that the edits ask for now, after an undo or a new name too.
    void show_link();
    // The trigger output of that instance now drives this input, or no longer does. The edit belongs to the
    // history given.
    void follow(const std::string& instance_name, bool on, MVR_TX_UNDO_MANAGER* undo_manager);
    void instance_renamed(const char* old_name, const char* new_name);
    // After loading.
    void load_link();
    void set_committed();
    // Whether an edit of this instance, or of the one that drives it, made another link than was there then.
    bool is_link_edited() const { return m_link.get() != m_former_link; }
    // Switches the input off when the instance that it listens to is gone or has another name now.
    void drop_missing_source();

private:
    // What the outputs of other instances change, too.
    struct LINK {
        bool is_enabled = false;
        SOURCE_TYPE source{};
        std::string instance_name;

        bool operator==(const LINK&) const = default;
    };

    void load(const LINK& link);
    void set_link(const LINK& link, MVR_TX_UNDO_MANAGER* undo_manager);

    MVR_TX_SHARED_VALUE<LINK> m_link;
    LINK m_former_link; // loaded or committed
};
