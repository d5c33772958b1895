/*
 * Keeps apart what this instance chose, in m_targets, and what the node's attributes show, which
 * also depends on who listens. An edit starts from the shown state, changes a copy and hands it to
 * set_targets(), which tells the inputs of the other instances, records the choice and has all
 * links matched. show_targets() then works out the attributes from the choice and from the lists
 * of listening and waiting instances, without a step in the history.
 */
#include "mvr_tx_trigger_out.h"

#include "mvr_tx_node_values.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_trigger_in.h"

#include <algorithm>
#include <zyl_msg.h>

namespace {

bool is_listed(const std::vector<std::string>& names, const std::string& name) {
    return std::ranges::count(names, name) > 0;
}

} // namespace

// The names "a,b" and "c" give the text a\,b,c and split() turns it back into the same two names.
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

std::vector<std::string> MVR_TX_TRIGGER_OUT::split(const char* text) {
    std::vector<std::string> names(1);
    for (const char* c = text; *c; ++c) {
        if (*c == ',') {
            names.emplace_back();
            continue;
        }
        // Only a backslash before a comma or another backslash is dropped, and the character after
        // it is taken as it is. Before anything else it is part of the name.
        if (*c == '\\' && (c[1] == ',' || c[1] == '\\')) ++c;
        names.back() += *c;
    }
    // An empty text leaves the one empty name from the start, so it yields no names at all.
    std::erase(names, "");
    return names;
}

std::vector<std::string> MVR_TX_TRIGGER_OUT::get_listeners() const {
    return split(get_text("instance_name"));
}

std::string MVR_TX_TRIGGER_OUT::get_target_node() const {
    const std::vector<std::string> names = get_listeners();
    return is_kind_selected(MVR_TRIG_IO_TYPE_INSTANCE) && !names.empty() ? names.front() + "|trigger_in" : "";
}

bool MVR_TX_TRIGGER_OUT::set_enabled(bool on) {
    TARGETS targets = get_shown_targets();
    if (targets.is_enabled == on) return false;
    targets.is_enabled = on;
    set_targets(targets);
    return true;
}

const char* MVR_TX_TRIGGER_OUT::get_instance_name() {
    const std::vector<std::string> names = get_listeners();
    if (names.size() > 1) return "Multi-instances (shown in tooltip)";
    // The caller gets a pointer into this member, which holds until the next call changes it; a
    // local string would be gone on return.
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
    TARGETS targets = get_shown_targets();
    // Has to be read before select_kind() writes the new mark.
    const bool is_changed = is_kind_selected(type) != selected;
    if (type == MVR_TRIG_IO_TYPE_INSTANCE)
        targets.is_instance_selected = selected;
    else
        select_kind(type, selected);
    if (type == MVR_TRIG_IO_TYPE_PIN) set_default_pin_name("auto_wdk_trigger_out");
    const bool has_target = targets.is_instance_selected || has_other_target();
    // Selecting a target switches the output on, and deselecting the last one switches it off. If
    // only the pin was selected and is deselected now, has_target is false and so is the result.
    targets.is_enabled = selected || (targets.is_enabled && has_target);
    if (is_changed || targets.is_enabled != is_enabled()) set_targets(targets);
}

bool MVR_TX_TRIGGER_OUT::has_other_target() const {
    for (const SOURCE_TYPE type :
         {MVR_TRIG_IO_TYPE_PIN, MVR_TRIG_IO_TYPE_RUV_TRIGGER_IN, MVR_TRIG_IO_TYPE_RUV_EVENT})
        if (is_kind_selected(type)) return true;
    return false;
}

void MVR_TX_TRIGGER_OUT::set_instance_name(const char* names) {
    MSG_CHECK(this->is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE), "MVR");
    if (!names) names = "";
    TARGETS targets = get_shown_targets();
    // Perhaps one instance whose name has a comma.
    targets.listeners = find_trigger(names) ? std::vector<std::string>{names} : split(names);
    // Names without a trigger editor are dropped: "u1,x" leaves just "u1" when there is no x.
    std::erase_if(targets.listeners, [&](const std::string& name) { return !find_trigger(name); });
    targets.is_enabled = targets.is_enabled || !targets.listeners.empty();
    set_targets(targets);
}

// ---- Links to other instances

MVR_TX_TRIGGER_OUT::TARGETS MVR_TX_TRIGGER_OUT::get_shown_targets() const {
    // Includes listeners that joined by an edit of their own input, so the next edit here makes
    // them part of the choice.
    return {is_used(), is_kind_selected(MVR_TRIG_IO_TYPE_INSTANCE), get_listeners()};
}

void MVR_TX_TRIGGER_OUT::load_targets() {
    m_targets.load(get_shown_targets());
}

void MVR_TX_TRIGGER_OUT::set_targets(const TARGETS& targets) {
    const bool is_driving = targets.is_enabled && targets.is_instance_selected;
    const auto tell = [&](const std::string& name, bool on) {
        if (MVR_TX_TRIGGER_GEN2* other = find_trigger(name))
            other->get_tx_trigger_in().follow(m_instance_name, on, m_undo_manager);
    };
    // With u1 and u2 listed and u2 and u3 chosen, u1 is released first, then u2 and u3 are told to
    // follow. Their edits go to this instance's history, so one undo covers both ends.
    for (const std::string& name : get_listeners())
        if (!is_driving || !is_listed(targets.listeners, name)) tell(name, false);
    if (is_driving)
        for (const std::string& name : targets.listeners)
            tell(name, true);
    if (targets != m_targets.get()) m_targets.set(targets, m_undo_manager);
    // Comes last, because show_targets() reads the choice stored above.
    match_links();
}

void MVR_TX_TRIGGER_OUT::show_targets(const std::vector<std::string>& listening,
                                      const std::vector<std::string>& waiting) {
    const TARGETS& chosen = m_targets.get();
    const bool is_listened_to = !listening.empty();
    // Those that it chose may have left it since.
    const auto is_waiting = [&](const std::string& name) { return is_listed(waiting, name); };
    // With u1 chosen, the output on and nobody listening, u1 has left: the instance mark goes, and
    // the output stays on only for another target. If the output was chosen to be off and u1
    // waits, u1 has not left and stays listed.
    const bool is_left = !is_listened_to && chosen.is_instance_selected && !chosen.listeners.empty() &&
                         (chosen.is_enabled || std::ranges::none_of(chosen.listeners, is_waiting));
    const bool is_enabled = is_listened_to || (chosen.is_enabled && (!is_left || has_other_target()));
    const bool is_selected = is_listened_to || (chosen.is_instance_selected && !is_left);

    const std::vector<std::string>& expected = is_enabled && is_selected ? listening : waiting;
    std::vector<std::string> names;
    // The chosen order comes first, then those who joined: u2,u1 chosen and u1,u2,u3 listening
    // gives u2,u1,u3.
    for (const std::string& name : chosen.listeners)
        if (is_listed(expected, name)) names.push_back(name);
    for (const std::string& name : listening)
        if (!is_listed(names, name)) names.push_back(name);
    put_text("is_enabled", is_enabled ? "true" : "false");
    put_kind(MVR_TRIG_IO_TYPE_INSTANCE, is_selected);
    put_text("instance_name", join(names));
}

void MVR_TX_TRIGGER_OUT::instance_renamed(const char* old_name, const char* new_name) {
    own_instance_renamed(old_name, new_name);
    if (!new_name) return; // who is gone does not listen
    // Changes the choice only; the node's text keeps the old name until show_targets() writes it
    // again.
    m_targets.change_all(
        [&](TARGETS& targets) { std::ranges::replace(targets.listeners, old_name, std::string(new_name)); });
}
