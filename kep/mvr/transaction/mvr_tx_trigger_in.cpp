#include "mvr_tx_trigger_in.h"

#include "mvr_tx_generic_node_attrib_decorator.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_trigger_out.h"

#include <cstring>
#include <zyl_msg.h>

bool MVR_TX_TRIGGER_IN::set_enabled(bool on) {
    const bool is_changed = set_bool("is_enabled", on, m_undo_manager);
    if (get_source_selected() == MVR_TRIG_IO_TYPE_INSTANCE) set_listening(on, m_undo_manager);
    return is_changed;
}

MVR_TX_TRIGGER_IN::SOURCE_TYPE MVR_TX_TRIGGER_IN::get_source_selected() {
    for (int type = MVR_TRIG_IO_TYPE_INVALID - 1; type >= 0; --type)
        if (is_kind_selected(static_cast<SOURCE_TYPE>(type))) return static_cast<SOURCE_TYPE>(type);
    return MVR_TRIG_IO_TYPE_NODE;
}

void MVR_TX_TRIGGER_IN::select_only(SOURCE_TYPE type, MVR_TX_UNDO_MANAGER* undo_manager) {
    for (int kind = 0; kind < MVR_TRIG_IO_TYPE_INVALID; ++kind)
        select_kind(static_cast<SOURCE_TYPE>(kind), kind == type, undo_manager);
}

void MVR_TX_TRIGGER_IN::set_source_selected(SOURCE_TYPE type) {
    select_only(type, m_undo_manager);
    set_listening(type == MVR_TRIG_IO_TYPE_INSTANCE, m_undo_manager);
    if (type == MVR_TRIG_IO_TYPE_PIN) set_default_pin_name("auto_wdk_trigger_in");
}

void MVR_TX_TRIGGER_IN::set_node_valid(bool on) {
    // What a look at the design found is no edit of the trigger input.
    MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR attrib(get_node(), m_undo_manager);
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(&attrib).set_bool_value("is_node_valid", on);
}

void MVR_TX_TRIGGER_IN::set_instance_name(const char* name) {
    MSG_CHECK(this->get_source_selected() == MVR_TRIG_IO_TYPE_INSTANCE, "MVR");
    if (std::strcmp(get_instance_name(), name ? name : "") == 0) {
        set_listening(true, m_undo_manager);
        return;
    }
    set_listening(false, m_undo_manager);
    set_text("instance_name", name, m_undo_manager);
    set_listening(true, m_undo_manager);
}

void MVR_TX_TRIGGER_IN::set_listening(bool on, MVR_TX_UNDO_MANAGER* undo_manager) {
    const char* name = get_instance_name();
    if (!*name) return;
    if (MVR_TX_TRIGGER_GEN2* other = find_trigger(name))
        other->get_tx_trigger_out().set_listener(m_instance_name, on, undo_manager);
}

void MVR_TX_TRIGGER_IN::follow(const std::string& instance_name, bool on, MVR_TX_UNDO_MANAGER* undo_manager) {
    if (on) {
        if (instance_name != get_instance_name()) set_listening(false, undo_manager);
        select_only(MVR_TRIG_IO_TYPE_INSTANCE, undo_manager);
        set_bool("is_enabled", true, undo_manager);
    } else if (get_source_selected() == MVR_TRIG_IO_TYPE_INSTANCE) {
        set_bool("is_enabled", false, undo_manager);
    }
    set_text("instance_name", instance_name.c_str(), undo_manager);
}

void MVR_TX_TRIGGER_IN::instance_renamed(const char* old_name, const char* new_name) {
    own_instance_renamed(old_name, new_name);
    if (std::strcmp(get_instance_name(), old_name) == 0)
        set_lasting_text("instance_name", new_name ? new_name : "");
}
