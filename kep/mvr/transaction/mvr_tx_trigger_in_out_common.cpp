/*
 * Reads and writes the attributes of the attached node on two paths. The set functions serve
 * edits: they write with the undo manager and raise a change flag. The put functions serve what
 * follows from the edits of other instances: they write to the attributes directly and leave no
 * step in a history. Both first remember the text that stood there, and is_changed() compares with
 * that record. Conditions are written past it.
 */
#include "mvr_tx_trigger_in_out_common.h"

#include "mvr_tx_change_status.h"
#include "mvr_tx_generic_node_attrib_decorator.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_session.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_undo_manager.h"

#include <algorithm>

namespace {

// Indexed by is_power_up_shown(), so the order is fixed: false picks entry 0, true picks entry 1.
constexpr const char* CONDITION_NAME[] = {"bit_condition", "power_up_bit_condition"};

} // namespace

MVR_TX_TRIGGER_IN_OUT_COMMON::MVR_TX_TRIGGER_IN_OUT_COMMON(const char* instance_name, MVR_TX_SESSION* session,
                                                           MVR_TX_TRIGGER_GEN2* trigger,
                                                           MVR_TX_UNDO_MANAGER* undo_manager,
                                                           MVR_TX_CHANGE_STATUS* change_status)
    : m_instance_name(instance_name ? instance_name : "")
    , m_undo_manager(undo_manager)
    , m_session(session)
    , m_tx_trigger(trigger)
    , m_change_status(change_status) {}

const char* MVR_TX_TRIGGER_IN_OUT_COMMON::get_text(const char* name) const {
    return mvr_tx_get_text(m_node, name);
}

bool MVR_TX_TRIGGER_IN_OUT_COMMON::get_bool(const char* name) const {
    return mvr_tx_has_mark(m_node, name);
}

bool MVR_TX_TRIGGER_IN_OUT_COMMON::is_kind_selected(SOURCE_TYPE type) const {
    return get_bool(mvr_tx_to_text(type));
}

bool MVR_TX_TRIGGER_IN_OUT_COMMON::is_changed() const {
    // An entry alone is no change: a text that went from "true" to "false" and back equals the
    // committed one again and does not count.
    return std::ranges::any_of(m_committed_texts,
                               [&](const auto& text) { return text.second != get_text(text.first.c_str()); });
}

bool MVR_TX_TRIGGER_IN_OUT_COMMON::set_text(const char* name, const char* text) {
    // try_emplace() keeps an entry that exists, so the first text since the commit survives later
    // edits. It has to be read before the write below replaces it.
    m_committed_texts.try_emplace(name, get_text(name));
    MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR attrib(m_node, m_undo_manager);
    if (!MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(&attrib).set_string_value(name, text)) return false;
    m_change_status->raise(MVR_TX_CHANGE_SIGNAL_SET_SETTINGS);
    return true;
}

bool MVR_TX_TRIGGER_IN_OUT_COMMON::set_bool(const char* name, bool value) {
    // A value that stands already is not written, so it makes no step and raises no flag; the
    // result is false then, as for a failed write.
    return get_bool(name) != value && set_text(name, value ? "true" : "false");
}

bool MVR_TX_TRIGGER_IN_OUT_COMMON::select_kind(SOURCE_TYPE type, bool on) {
    return set_bool(mvr_tx_to_text(type), on);
}

void MVR_TX_TRIGGER_IN_OUT_COMMON::set_default_pin_name(const char* prefix) {
    // A name that is there stays. With the prefix "auto_wdk_trigger_out" and the instance "u1", an
    // empty one becomes "auto_wdk_trigger_out_u1".
    if (!*get_text("pin_name")) set_text("pin_name", (std::string(prefix) + "_" + m_instance_name).c_str());
}

// ---- Conditions

bool MVR_TX_TRIGGER_IN_OUT_COMMON::is_power_up_shown() const {
    return !m_tx_trigger || m_tx_trigger->is_power_up_trigger_view();
}

MVR_DATA_TRIGGER_CONDITION MVR_TX_TRIGGER_IN_OUT_COMMON::get_shown_condition() const {
    MVR_DATA_TRIGGER_CONDITION conditions[2];
    get_bit_conditions(&conditions[0], &conditions[1]);
    return conditions[is_power_up_shown()];
}

void MVR_TX_TRIGGER_IN_OUT_COMMON::set_shown_condition(MVR_DATA_TRIGGER_CONDITION condition) {
    MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR attrib(m_node, m_undo_manager);
    if (MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER(&attrib).set_condition_value(CONDITION_NAME[is_power_up_shown()],
                                                                      condition))
        m_change_status->raise(is_power_up_shown() ? MVR_TX_CHANGE_TRIGGER_FULL
                                                   : MVR_TX_CHANGE_TRIGGER_SETTINGS);
}

void MVR_TX_TRIGGER_IN_OUT_COMMON::get_bit_conditions(MVR_DATA_TRIGGER_CONDITION* normal,
                                                      MVR_DATA_TRIGGER_CONDITION* power_up) const {
    const MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER values(m_node->get_attributes());
    values.get_condition_value(CONDITION_NAME[0], normal);
    values.get_condition_value(CONDITION_NAME[1], power_up);
}

// ---- Other instances

MVR_TX_TRIGGER_GEN2* MVR_TX_TRIGGER_IN_OUT_COMMON::find_trigger(const std::string& instance_name) const {
    // A missing session is treated like an unknown name, by a negative row. The cast below gives
    // null for a trigger editor of another type.
    const int row = m_session ? m_session->find_instance_index(instance_name.c_str()) : -1;
    return row < 0 ? nullptr : dynamic_cast<MVR_TX_TRIGGER_GEN2*>(m_session->get_trigger_at(row, false));
}

void MVR_TX_TRIGGER_IN_OUT_COMMON::own_instance_renamed(const char* old_name, const char* new_name) {
    if (new_name && m_instance_name == old_name) m_instance_name = new_name;
}

void MVR_TX_TRIGGER_IN_OUT_COMMON::replace_committed_text(const char* name, const char* old_text,
                                                          const char* new_text) {
    // A rename is no edit. An entry is made even for an untouched text: with "u1" committed and
    // renamed to "u2", the entry says "u2" and matches the node once its text is changed too.
    std::string& committed = m_committed_texts.try_emplace(name, get_text(name)).first->second;
    if (committed == old_text) committed = new_text;
}

void MVR_TX_TRIGGER_IN_OUT_COMMON::match_links() {
    m_tx_trigger->match_links();
}

void MVR_TX_TRIGGER_IN_OUT_COMMON::put_text(const char* name, const std::string& text) {
    // Showing the same link again ends here and expects no commit.
    if (text == get_text(name)) return;
    m_committed_texts.try_emplace(name, get_text(name));
    m_node->get_attributes()->set_value(name, text.c_str());
    m_change_status->expect_commit();
    m_tx_trigger->update_link_flag();
}

void MVR_TX_TRIGGER_IN_OUT_COMMON::put_kind(SOURCE_TYPE type, bool on) {
    if (is_kind_selected(type) != on) put_text(mvr_tx_to_text(type), on ? "true" : "false");
}
