#include "mvr_tx_trigger_out.h"

#include "mvr_tx_node_values.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_trigger_in.h"
#include "mvr_tx_undo_manager.h"

#include <algorithm>
#include <cstring>
#include <sstream>
#include <utility>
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
    const bool is_changed = set_bool("is_enabled", on);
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
    set_text("ruv_event_index", std::to_string(index).c_str());
}

void MVR_TX_TRIGGER_OUT::set_source_selected(SOURCE_TYPE type, bool selected) {
    select_kind(type, selected);
    if (type == MVR_TRIG_IO_TYPE_INSTANCE)
        set_listeners_following(selected);
    else if (type == MVR_TRIG_IO_TYPE_PIN)
        set_default_pin_name("auto_wdk_trigger_out");
    if (selected || !has_other_target(type)) set_bool("is_enabled", selected);
}

bool MVR_TX_TRIGGER_OUT::has_other_target(SOURCE_TYPE type) const {
    for (int kind = 0; kind < MVR_TRIG_IO_TYPE_INVALID; ++kind)
        if (kind != type && kind != MVR_TRIG_IO_TYPE_NODE && is_kind_selected(static_cast<SOURCE_TYPE>(kind)))
            return true;
    return false;
}

void MVR_TX_TRIGGER_OUT::set_instance_name(const char* names) {
    MSG_CHECK(this->is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE), "MVR");
    set_listeners_following(false);
    set_text("instance_name", names);
    set_listeners_following(true);
}

void MVR_TX_TRIGGER_OUT::set_listeners_following(bool on) {
    for (const std::string& name : get_listeners())
        if (MVR_TX_TRIGGER_GEN2* other = find_trigger(name))
            other->get_tx_trigger_in().follow(m_instance_name, on, m_undo_manager);
}

void MVR_TX_TRIGGER_OUT::put_listeners(const std::vector<std::string>& names) {
    put_text("instance_name", join(names));
}

// Enters one listener or strikes it out; the others, which come and go on their own, stay.
class MVR_TX_TRIGGER_OUT::LISTENER_STEP : public LINK_STEP {
public:
    LISTENER_STEP(MVR_TX_TRIGGER_OUT* trigger_out, std::string name, bool on)
        : LINK_STEP(trigger_out)
        , m_trigger_out(trigger_out)
        , m_name(std::move(name))
        , m_on(on)
        , m_was_selected(trigger_out->is_kind_selected(MVR_TRIG_IO_TYPE_INSTANCE))
        , m_was_enabled(trigger_out->is_enabled()) {}

    bool redo() override {
        const bool is_listened_to = change_list(m_on);
        if (m_on || !is_listened_to)
            put_state(m_on,
                      m_on || (m_was_enabled && m_trigger_out->has_other_target(MVR_TRIG_IO_TYPE_INSTANCE)));
        return true;
    }
    bool undo() override {
        const bool is_listened_to = change_list(!m_on);
        if (!m_on || !is_listened_to) put_state(m_was_selected, m_was_enabled);
        return true;
    }

private:
    // Whether anybody listens afterwards.
    bool change_list(bool on) {
        std::vector<std::string> names = m_trigger_out->get_listeners();
        std::erase(names, m_name);
        if (on) names.push_back(m_name);
        m_trigger_out->put_listeners(names);
        return !names.empty();
    }
    void put_state(bool is_selected, bool is_enabled) {
        m_trigger_out->put_kind(MVR_TRIG_IO_TYPE_INSTANCE, is_selected);
        m_trigger_out->put_text("is_enabled", is_enabled ? "true" : "false");
    }

    MVR_TX_TRIGGER_OUT* m_trigger_out;
    std::string m_name;
    bool m_on;
    bool m_was_selected;
    bool m_was_enabled;
};

void MVR_TX_TRIGGER_OUT::set_listener(const std::string& instance_name, bool on,
                                      MVR_TX_UNDO_MANAGER* undo_manager) {
    const std::vector<std::string> names = get_listeners();
    const bool is_listed = std::ranges::find(names, instance_name) != names.end();
    if (on ? !is_listed || !is_driving_instances() : is_listed)
        undo_manager->perform<LISTENER_STEP>(this, instance_name, on);
}

bool MVR_TX_TRIGGER_OUT::is_driving_instances() const {
    return is_used() && is_kind_selected(MVR_TRIG_IO_TYPE_INSTANCE);
}

void MVR_TX_TRIGGER_OUT::match_listeners(const std::vector<std::string>& listening) {
    if (listening.empty() && !is_driving_instances()) return;
    std::vector<std::string> names = get_listeners();
    std::erase_if(names, [&](const auto& name) { return !std::ranges::count(listening, name); });
    for (const std::string& name : listening)
        if (!std::ranges::count(names, name)) names.push_back(name);
    put_listeners(names);
    if (names.empty()) return;
    put_kind(MVR_TRIG_IO_TYPE_INSTANCE, true);
    put_text("is_enabled", "true");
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
    put_listeners(names);
}
