/*
 * Keeps the trigger input's link, that is its enabled state, source kind and instance name, as one
 * value. The setters copy the link, change the copy and pass it to set_link(), which ignores an
 * equal one, and otherwise stores it with the undo manager and calls match_links(). show_link()
 * writes the link out as attributes. m_former_link holds the link as last loaded or committed.
 */
#include "mvr_tx_trigger_in.h"

#include "mvr_tx_generic_node_attrib_decorator.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_trigger_gen2.h"

#include <zyl_msg.h>

bool MVR_TX_TRIGGER_IN::set_enabled(bool on) {
    LINK link = m_link.get();
    if (link.is_enabled == on) return false;
    link.is_enabled = on;
    set_link(link, m_undo_manager);
    return true;
}

MVR_TX_TRIGGER_IN::SOURCE_TYPE MVR_TX_TRIGGER_IN::get_source_selected() {
    // Searches from the highest kind down, so if several are marked as selected the highest wins;
    // with none selected the source is a node.
    for (int type = MVR_TRIG_IO_TYPE_INVALID - 1; type >= 0; --type)
        if (is_kind_selected(static_cast<SOURCE_TYPE>(type))) return static_cast<SOURCE_TYPE>(type);
    return MVR_TRIG_IO_TYPE_NODE;
}

void MVR_TX_TRIGGER_IN::set_source_selected(SOURCE_TYPE type) {
    if (type > MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT) return; // the others are for outputs
    LINK link = m_link.get();
    link.source = type;
    set_link(link, m_undo_manager);
    if (type == MVR_TRIG_IO_TYPE_PIN) set_default_pin_name("auto_wdk_trigger_in");
}

void MVR_TX_TRIGGER_IN::set_node_valid(bool on) {
    // What a look at the design found is no edit of the trigger input.
    MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR attrib(get_node(), m_undo_manager);
    MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(&attrib).set_bool_value("is_node_valid", on);
}

void MVR_TX_TRIGGER_IN::set_instance_name(const char* name) {
    MSG_CHECK(this->get_source_selected() == MVR_TRIG_IO_TYPE_INSTANCE, "MVR");
    LINK link = m_link.get();
    link.instance_name = name ? name : "";
    set_link(link, m_undo_manager);
}

void MVR_TX_TRIGGER_IN::set_link(const LINK& link, MVR_TX_UNDO_MANAGER* undo_manager) {
    if (link == m_link.get()) return;
    m_link.set(link, undo_manager);
    match_links();
}

void MVR_TX_TRIGGER_IN::show_link() {
    const LINK& link = m_link.get();
    for (int kind = 0; kind < MVR_TRIG_IO_TYPE_INVALID; ++kind)
        put_kind(static_cast<SOURCE_TYPE>(kind), kind == link.source);
    put_text("is_enabled", link.is_enabled ? "true" : "false");
    put_text("instance_name", link.instance_name);
}

void MVR_TX_TRIGGER_IN::follow(const std::string& instance_name, bool on, MVR_TX_UNDO_MANAGER* undo_manager) {
    LINK link = m_link.get();
    // Switching on replaces the whole link. Switching off touches only a link that still points to
    // this instance, and keeps its source and name.
    if (on)
        link = {true, MVR_TRIG_IO_TYPE_INSTANCE, instance_name};
    else if (link.source == MVR_TRIG_IO_TYPE_INSTANCE && link.instance_name == instance_name)
        link.is_enabled = false;
    set_link(link, undo_manager);
}

void MVR_TX_TRIGGER_IN::instance_renamed(const char* old_name, const char* new_name) {
    own_instance_renamed(old_name, new_name);
    replace_committed_text("instance_name", old_name, new_name ? new_name : ""); // as in the signal set
    // With a null new_name the name is cleared, and a link that has an instance as its source is
    // disabled too. m_former_link gets the same change, so it does not keep the old name.
    const auto rename = [&](LINK& link) {
        if (link.instance_name != old_name) return;
        link.instance_name = new_name ? new_name : "";
        if (!new_name && link.source == MVR_TRIG_IO_TYPE_INSTANCE) link.is_enabled = false;
    };
    m_link.change_all(rename);
    rename(m_former_link);
}

void MVR_TX_TRIGGER_IN::load(const LINK& link) {
    m_link.load(link);
    m_former_link = link;
}

void MVR_TX_TRIGGER_IN::load_link() {
    load({is_enabled(), get_source_selected(), get_instance_name()});
}

void MVR_TX_TRIGGER_IN::set_committed() {
    MVR_TX_TRIGGER_IN_OUT_COMMON::set_committed();
    m_former_link = m_link.get();
}

void MVR_TX_TRIGGER_IN::drop_missing_source() {
    const LINK& link = m_link.get();
    // load() takes no undo manager and sets m_former_link as well, so dropping the source leaves
    // no difference from the former link.
    if (link.is_enabled && link.source == MVR_TRIG_IO_TYPE_INSTANCE && !find_trigger(link.instance_name))
        load({false, link.source, ""});
}
