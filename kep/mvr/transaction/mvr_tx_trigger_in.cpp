#include "mvr_tx_trigger_in.h"

#include "mvr_tx_generic_node_attrib_decorator.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_trigger_out.h"
#include "mvr_tx_undo_manager.h"

#include <cstring>
#include <utility>
#include <zyl_msg.h>

bool MVR_TX_TRIGGER_IN::set_enabled(bool on) {
    const bool is_changed = set_bool("is_enabled", on);
    if (get_source_selected() == MVR_TRIG_IO_TYPE_INSTANCE) set_listening(on, m_undo_manager);
    return is_changed;
}

MVR_TX_TRIGGER_IN::SOURCE_TYPE MVR_TX_TRIGGER_IN::get_source_selected() {
    for (int type = MVR_TRIG_IO_TYPE_INVALID - 1; type >= 0; --type)
        if (is_kind_selected(static_cast<SOURCE_TYPE>(type))) return static_cast<SOURCE_TYPE>(type);
    return MVR_TRIG_IO_TYPE_NODE;
}

void MVR_TX_TRIGGER_IN::set_source_selected(SOURCE_TYPE type) {
    for (int kind = 0; kind < MVR_TRIG_IO_TYPE_INVALID; ++kind)
        select_kind(static_cast<SOURCE_TYPE>(kind), kind == type);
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
    set_text("instance_name", name);
    set_listening(true, m_undo_manager);
}

void MVR_TX_TRIGGER_IN::set_listening(bool on, MVR_TX_UNDO_MANAGER* undo_manager) {
    const char* name = get_instance_name();
    if (!*name || (on && !is_enabled())) return; // an input that is off leaves the other's output alone
    if (MVR_TX_TRIGGER_GEN2* other = find_trigger(name))
        other->get_tx_trigger_out().set_listener(m_instance_name, on, undo_manager);
}

std::string MVR_TX_TRIGGER_IN::get_linked_instance() {
    return is_enabled() && get_source_selected() == MVR_TRIG_IO_TYPE_INSTANCE ? get_instance_name() : "";
}

void MVR_TX_TRIGGER_IN::drop_missing_source() {
    const std::string source = get_linked_instance();
    if (source.empty() || find_trigger(source)) return;
    put_text("is_enabled", "false");
    put_text("instance_name", "");
}

MVR_TX_TRIGGER_IN::LINK MVR_TX_TRIGGER_IN::get_link() {
    return {is_enabled(), get_source_selected(), get_instance_name()};
}

void MVR_TX_TRIGGER_IN::put_link(const LINK& link) {
    for (int kind = 0; kind < MVR_TRIG_IO_TYPE_INVALID; ++kind)
        put_kind(static_cast<SOURCE_TYPE>(kind), kind == link.source);
    put_text("is_enabled", link.is_enabled ? "true" : "false");
    put_text("instance_name", link.instance_name);
}

// What this instance has changed itself meanwhile stays as it is.
class MVR_TX_TRIGGER_IN::FOLLOW_STEP : public LINK_STEP {
public:
    FOLLOW_STEP(MVR_TX_TRIGGER_IN* trigger_in, LINK after)
        : LINK_STEP(trigger_in)
        , m_trigger_in(trigger_in)
        , m_before(trigger_in->get_link())
        , m_after(std::move(after)) {}
    bool undo() override { return replace(m_after, m_before); }
    bool redo() override { return replace(m_before, m_after); }

private:
    bool replace(const LINK& from, const LINK& to) {
        if (m_trigger_in->get_link() == from) m_trigger_in->put_link(to);
        return true;
    }

    MVR_TX_TRIGGER_IN* m_trigger_in;
    LINK m_before;
    LINK m_after;
};

void MVR_TX_TRIGGER_IN::follow(const std::string& instance_name, bool on, MVR_TX_UNDO_MANAGER* undo_manager) {
    LINK link = get_link();
    const bool is_linked = link.source == MVR_TRIG_IO_TYPE_INSTANCE;
    if (on && is_linked && link.instance_name != instance_name) set_listening(false, undo_manager);
    if (on) link.source = MVR_TRIG_IO_TYPE_INSTANCE;
    if (on || is_linked) link.is_enabled = on;
    link.instance_name = instance_name;
    if (link != get_link()) undo_manager->perform<FOLLOW_STEP>(this, link);
}

void MVR_TX_TRIGGER_IN::instance_renamed(const char* old_name, const char* new_name) {
    own_instance_renamed(old_name, new_name);
    if (std::strcmp(get_instance_name(), old_name) == 0) put_text("instance_name", new_name ? new_name : "");
}
