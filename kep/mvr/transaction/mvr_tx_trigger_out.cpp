#include "mvr_tx_trigger_out.h"

#include "mvr_tx_node_values.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_trigger_in.h"
#include "mvr_tx_undo_manager.h"

#include <algorithm>
#include <utility>
#include <zyl_msg.h>

std::string MVR_TX_TRIGGER_OUT::join(const std::vector<std::string>& names) {
    std::string text;
    for (const std::string& name : names) {
        if (!text.empty()) text += ',';
        for (const char c : name) {
            if (c == ',' || c == '\\') text += '\\';
            text += c;
        }
    }
    return text;
}

std::vector<std::string> MVR_TX_TRIGGER_OUT::get_listeners() const {
    std::vector<std::string> names(1);
    for (const char* c = get_text("instance_name"); *c; ++c) {
        if (*c == ',') {
            names.emplace_back();
            continue;
        }
        if (*c == '\\' && (c[1] == ',' || c[1] == '\\')) ++c;
        names.back() += *c;
    }
    std::erase(names, "");
    return names;
}

std::string MVR_TX_TRIGGER_OUT::get_target_node() const {
    const std::vector<std::string> names = get_listeners();
    return is_kind_selected(MVR_TRIG_IO_TYPE_INSTANCE) && !names.empty() ? names.front() + "|trigger_in" : "";
}

bool MVR_TX_TRIGGER_OUT::set_enabled(bool on) {
    const bool is_changed = is_enabled() != on;
    const bool is_driving = is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE);
    if (is_changed) {
        m_is_listened_to = m_is_listened_to && on;
        set_own_state({on, is_driving});
    }
    if (is_driving) set_listeners_following(on);
    return is_changed;
}

const char* MVR_TX_TRIGGER_OUT::get_instance_name() {
    const std::vector<std::string> names = get_listeners();
    if (names.size() > 1) return "Multi-instances (shown in tooltip)";
    m_shown_name = names.empty() ? "" : names.front();
    return m_shown_name.c_str();
}

const char* MVR_TX_TRIGGER_OUT::get_instance_tooltip() {
    m_tooltip.clear();
    for (const std::string& name : get_listeners())
        m_tooltip += (m_tooltip.empty() ? "" : "\n") + name;
    return m_tooltip.c_str();
}

int MVR_TX_TRIGGER_OUT::get_ruv_event_index() {
    return MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(get_node()->get_attributes()).get_int_value("ruv_event_index");
}

void MVR_TX_TRIGGER_OUT::set_ruv_event_index(int index) {
    set_text("ruv_event_index", std::to_string(index).c_str());
}

void MVR_TX_TRIGGER_OUT::set_source_selected(SOURCE_TYPE type, bool selected) {
    if (type == MVR_TRIG_IO_TYPE_INSTANCE) {
        m_is_listened_to = m_is_listened_to && selected;
        set_own_state({selected || (is_enabled() && has_other_target()), selected});
        set_listeners_following(selected);
        return;
    }
    select_kind(type, selected);
    if (type == MVR_TRIG_IO_TYPE_PIN) set_default_pin_name("auto_wdk_trigger_out");
    const bool has_target = m_own.is_instance_selected || has_other_target();
    set_own_state({selected || (m_own.is_enabled && has_target), m_own.is_instance_selected});
}

bool MVR_TX_TRIGGER_OUT::has_other_target() const {
    for (const SOURCE_TYPE type :
         {MVR_TRIG_IO_TYPE_PIN, MVR_TRIG_IO_TYPE_RUV_TRIGGER_IN, MVR_TRIG_IO_TYPE_RUV_EVENT})
        if (is_kind_selected(type)) return true;
    return false;
}

void MVR_TX_TRIGGER_OUT::set_instance_name(const char* names) {
    MSG_CHECK(this->is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE), "MVR");
    set_listeners_following(false);
    // Perhaps one instance whose name has a comma.
    set_text("instance_name", names && find_trigger(names) ? join({names}).c_str() : names);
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

// ---- What the output does: what its own instance asked for, and while somebody listens, to be on for that.

void MVR_TX_TRIGGER_OUT::load_state() {
    const bool is_selected = is_kind_selected(MVR_TRIG_IO_TYPE_INSTANCE);
    m_is_listened_to = is_used() && is_selected && !get_listeners().empty();
    m_own.is_enabled = is_used() && (!m_is_listened_to || has_other_target());
    m_own.is_instance_selected = is_selected && !m_is_listened_to;
}

void MVR_TX_TRIGGER_OUT::update_state() {
    put_kind(MVR_TRIG_IO_TYPE_INSTANCE, m_is_listened_to || m_own.is_instance_selected);
    put_text("is_enabled", m_is_listened_to || m_own.is_enabled ? "true" : "false");
}

class MVR_TX_TRIGGER_OUT::OWN_STATE_STEP : public MVR_TX_UNDO_ACTION_ATOMIC {
public:
    OWN_STATE_STEP(MVR_TX_TRIGGER_OUT* trigger_out, const OWN_STATE& after)
        : m_trigger_out(trigger_out)
        , m_before(trigger_out->m_own)
        , m_after(after) {}
    bool undo() override { return put(m_before); }
    bool redo() override { return put(m_after); }

private:
    bool put(const OWN_STATE& state) {
        m_trigger_out->m_own = state;
        m_trigger_out->update_state();
        return true;
    }

    MVR_TX_TRIGGER_OUT* m_trigger_out;
    OWN_STATE m_before;
    OWN_STATE m_after;
};

void MVR_TX_TRIGGER_OUT::set_own_state(const OWN_STATE& state) {
    if (state == m_own)
        update_state();
    else
        m_undo_manager->perform<OWN_STATE_STEP>(this, state);
}

// Enters one listener or strikes it out; the others, which come and go on their own, stay.
class MVR_TX_TRIGGER_OUT::LISTENER_STEP : public LINK_STEP {
public:
    LISTENER_STEP(MVR_TX_TRIGGER_OUT* trigger_out, std::string name, bool on)
        : LINK_STEP(trigger_out)
        , m_trigger_out(trigger_out)
        , m_name(std::move(name))
        , m_on(on) {}
    bool redo() override { return put(m_on); }
    bool undo() override { return put(!m_on); }

private:
    bool put(bool on) {
        std::vector<std::string> names = m_trigger_out->get_listeners();
        std::erase(names, m_name);
        if (on) names.push_back(m_name);
        m_trigger_out->put_listeners(names);
        m_trigger_out->m_is_listened_to = !names.empty();
        m_trigger_out->update_state();
        return true;
    }

    MVR_TX_TRIGGER_OUT* m_trigger_out;
    std::string m_name;
    bool m_on;
};

void MVR_TX_TRIGGER_OUT::set_listener(const std::string& instance_name, bool on,
                                      MVR_TX_UNDO_MANAGER* undo_manager) {
    const bool is_listed = std::ranges::count(get_listeners(), instance_name);
    if (on ? !is_listed || !is_driving_instances() : is_listed)
        undo_manager->perform<LISTENER_STEP>(this, instance_name, on);
}

bool MVR_TX_TRIGGER_OUT::is_driving_instances() const {
    return is_used() && is_kind_selected(MVR_TRIG_IO_TYPE_INSTANCE);
}

void MVR_TX_TRIGGER_OUT::match_listeners(const std::vector<std::string>& listening,
                                         const std::vector<std::string>& waiting) {
    m_is_listened_to = !listening.empty();
    // Who asked for instances has got one: with the last of them the output goes off.
    if (m_is_listened_to && m_own.is_instance_selected)
        m_own = {m_own.is_enabled && has_other_target(), false};
    update_state();
    const std::vector<std::string>& expected = is_driving_instances() ? listening : waiting;
    std::vector<std::string> names = get_listeners();
    std::erase_if(names, [&](const auto& name) { return !std::ranges::count(expected, name); });
    for (const std::string& name : listening)
        if (!std::ranges::count(names, name)) names.push_back(name);
    put_listeners(names);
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
