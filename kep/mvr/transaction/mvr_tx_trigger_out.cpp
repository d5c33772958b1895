#include "mvr_tx_trigger_out.h"

#include "mvr_tx_node_values.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_trigger_in.h"

#include <algorithm>
#include <cstring>
#include <sstream>
#include <zyl_msg.h>

namespace {

std::string join(const std::vector<std::string>& names) {
    std::string text;
    for (const std::string& name : names)
        text += (text.empty() ? "" : ",") + name;
    return text;
}

} // namespace

std::vector<std::string> MVR_TX_TRIGGER_OUT::get_listeners() const {
    std::vector<std::string> names;
    std::istringstream list(get_text("instance_name"));
    for (std::string name; std::getline(list, name, ',');)
        if (!name.empty()) names.push_back(name);
    return names;
}

bool MVR_TX_TRIGGER_OUT::set_enabled(bool on) {
    const bool is_changed = set_bool("is_enabled", on, m_undo_manager);
    if (is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE)) set_listeners_following(on);
    return is_changed;
}

const char* MVR_TX_TRIGGER_OUT::get_instance_name() {
    const char* names = get_text("instance_name");
    return std::strchr(names, ',') ? "Multi-instances (shown in tooltip)" : names;
}

const char* MVR_TX_TRIGGER_OUT::get_instance_tooltip() {
    m_tooltip = get_text("instance_name");
    std::ranges::replace(m_tooltip, ',', '\n');
    return m_tooltip.c_str();
}

int MVR_TX_TRIGGER_OUT::get_ruv_event_index() {
    return MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(get_node()->get_attributes()).get_int_value("ruv_event_index");
}

void MVR_TX_TRIGGER_OUT::set_ruv_event_index(int index) {
    set_text("ruv_event_index", std::to_string(index).c_str(), m_undo_manager);
}

void MVR_TX_TRIGGER_OUT::set_source_selected(SOURCE_TYPE type, bool selected) {
    select_kind(type, selected, m_undo_manager);
    if (type == MVR_TRIG_IO_TYPE_INSTANCE)
        set_listeners_following(selected);
    else if (type == MVR_TRIG_IO_TYPE_PIN)
        set_default_pin_name("auto_wdk_trigger_out");
    if (selected || !is_any_kind_selected()) set_bool("is_enabled", selected, m_undo_manager);
}

void MVR_TX_TRIGGER_OUT::set_instance_name(const char* names) {
    MSG_CHECK(this->is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE), "MVR");
    set_listeners_following(false);
    set_text("instance_name", names, m_undo_manager);
    set_listeners_following(true);
}

void MVR_TX_TRIGGER_OUT::set_listeners_following(bool on) {
    for (const std::string& name : get_listeners())
        if (MVR_TX_TRIGGER_GEN2* other = find_trigger(name))
            other->get_tx_trigger_in().follow(m_instance_name, on, m_undo_manager);
}

void MVR_TX_TRIGGER_OUT::set_listener(const std::string& instance_name, bool on,
                                      MVR_TX_UNDO_MANAGER* undo_manager) {
    std::vector<std::string> names = get_listeners();
    const auto listed = std::ranges::find(names, instance_name);
    if (on) {
        if (listed == names.end()) names.push_back(instance_name);
        set_text("instance_name", join(names).c_str(), undo_manager);
        select_kind(MVR_TRIG_IO_TYPE_INSTANCE, true, undo_manager);
        set_bool("is_enabled", true, undo_manager);
        return;
    }
    if (names.empty()) return;
    if (listed != names.end()) names.erase(listed);
    set_text("instance_name", join(names).c_str(), undo_manager);
    if (names.empty()) select_kind(MVR_TRIG_IO_TYPE_INSTANCE, false, undo_manager);
    if (!is_any_kind_selected()) set_bool("is_enabled", false, undo_manager);
}

void MVR_TX_TRIGGER_OUT::instance_renamed(const char* old_name, const char* new_name) {
    own_instance_renamed(old_name, new_name);
    std::vector<std::string> names = get_listeners();
    const auto listed = std::ranges::find(names, old_name);
    if (listed == names.end()) return;
    if (new_name)
        *listed = new_name;
    else
        names.erase(listed);
    set_lasting_text("instance_name", join(names));
}
