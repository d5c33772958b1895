/*
 * Answers and changes the settings of one row, or of all the members when the row is a group. The
 * constructor gathers the rows concerned in m_signals, and most getters put their test to
 * is_any(), which folds the answers into one state and a mixed flag. The toggles read such a state
 * and pass the new one to a setter. Data and trigger enables are written to the trigger's list,
 * through the rows that find_signals() looks up by name; the other setters use the rows of
 * m_signals directly.
 */
#include "view/breq_node.h"

#include "controller/breq_tx_manager.h"
#include "view/breq_grid.h"

#include <algorithm>
#include <cstring>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>

BREQ_NODE::BREQ_NODE(BREQ_TX_MANAGER* manager, MVR_TX_SIGNAL_NODES* nodes, int node)
    : m_manager(manager)
    , m_nodes(nodes)
    , m_node(node)
    , m_is_group(breq_is_group_type(nodes->get_node_display_type(node))) {
    if (!m_is_group) {
        m_signals.push_back(node);
        return;
    }
    // Members follow their group without a gap, so the first row of another type ends it. A group
    // without members leaves m_signals empty, and then is_any() gives false and not mixed.
    const int count = nodes->get_node_count();
    for (int row = node + 1; row < count && breq_is_member_type(nodes->get_node_display_type(row)); ++row)
        m_signals.push_back(row);
}

template <class TEST> bool BREQ_NODE::is_any(bool* is_mixed, const TEST& test) const {
    bool has_true = false;
    bool has_false = false;
    for (const int row : m_signals) {
        (test(row) ? has_true : has_false) = true;
        // Without is_mixed the first true settles the result. With it the search goes on until
        // both answers were seen: true, true, false takes all three rows and gives a mixed true.
        if (has_true && (!is_mixed || has_false)) break;
    }
    if (is_mixed) *is_mixed = has_true && has_false;
    return has_true;
}

bool BREQ_NODE::is_data_enabled(bool* is_mixed) const {
    return is_any(is_mixed,
                  [this](int row) { return (m_nodes->get_capture_type(row) & MVR_WTYPE_DATA) != 0; });
}

bool BREQ_NODE::is_trigger_enabled(bool* is_mixed) const {
    return is_any(is_mixed,
                  [this](int row) { return (m_nodes->get_capture_type(row) & MVR_WTYPE_TRIGGER) != 0; });
}

// A level below 0 asks for storage qualifiers, the others for the trigger bit. When
// is_advanced_trigger() holds for the level, incremental compilation rules out every signal, and
// without it classic taps are still left out.
bool BREQ_NODE::is_trigger_enabled_at(int level) const {
    const bool is_drawn = m_manager->is_advanced_trigger(level, -1);
    if (is_drawn && m_manager->is_incremental_compile()) return false;
    return is_any(nullptr, [&](int row) {
        const bool is_input = level < 0 ? m_nodes->is_storage_qualifier_type(row)
                                        : (m_nodes->get_capture_type(row) & MVR_WTYPE_TRIGGER) != 0;
        return is_input && !(is_drawn && m_nodes->get_tap_mode(row) == MVR_MTYPE_CLASSIC_TAP);
    });
}

bool BREQ_NODE::is_storage_qualifier_type(bool* is_mixed) const {
    return is_any(is_mixed, [this](int row) { return m_nodes->is_storage_qualifier_type(row); });
}

bool BREQ_NODE::is_signal_inverted(bool* is_mixed) const {
    return is_any(is_mixed, [this](int row) { return m_nodes->is_node_signal_inverted(row); });
}

bool BREQ_NODE::is_transition_enabled(bool* is_mixed) const {
    MVR_TX_TRIGGER* trigger = m_manager->get_trigger_nodes(-1);
    // Works on a copy, so that dropping members here doesn't keep the setters from reaching them.
    // If none is left, the result is false.
    BREQ_NODE inputs = *this;
    if (m_is_group)
        std::erase_if(inputs.m_signals, [&](int row) { return !m_nodes->is_storage_qualifier_type(row); });
    return inputs.is_any(is_mixed,
                         [&](int row) { return trigger->is_storage_qualifier_transitional_enable(row); });
}

MVR_DATA_WIRE_TAP_MODE BREQ_NODE::get_tap_mode() const {
    if (!m_is_group) return m_nodes->get_tap_mode(m_signals.front());
    const bool is_probe_only = std::ranges::all_of(
        m_signals, [this](int row) { return m_nodes->get_tap_mode(row) == MVR_MTYPE_PROBEONLY_TAP; });
    return is_probe_only ? MVR_MTYPE_PROBEONLY_TAP : MVR_MTYPE_CLASSIC_TAP;
}

// Looks the rows up once for the life of the object. After that set_capture_bit() no longer needs
// m_signals, whose rows may be out of date once a signal has left the shown list.
void BREQ_NODE::find_signals() {
    if (m_has_trigger_rows) return;
    m_has_trigger_rows = true;
    MVR_TX_TRIGGER* trigger = m_manager->get_trigger_nodes(-1);
    if (m_nodes == trigger) {
        m_trigger_rows = m_signals;
        return;
    }
    // A signal may have several rows; what belongs to it is set on all of them.
    for (const int signal : m_signals) {
        const char* name = m_nodes->get_node_name(signal);
        for (int row = 0; name && row < trigger->get_node_count(); ++row) {
            if (breq_is_group_type(trigger->get_node_display_type(row)) ||
                std::strcmp(trigger->get_node_name(row), name) != 0)
                continue;
            m_trigger_rows.push_back(row);
            break;
        }
    }
}

void BREQ_NODE::set_capture_bit(int bit, bool on) {
    find_signals();
    MVR_TX_TRIGGER* trigger = m_manager->get_trigger_nodes(-1);
    for (const int row : m_trigger_rows) {
        // The other bit stays as it is, and a row that already has the wanted state isn't written.
        const int type = trigger->get_capture_type(row);
        const int new_type = on ? type | bit : type & ~bit;
        if (new_type != type)
            trigger->set_node_capture_type(row, static_cast<MVR_DATA_WIRE_CAPTURE_TYPE>(new_type));
    }
}

void BREQ_NODE::set_data_enabled(bool on) {
    set_capture_bit(MVR_WTYPE_DATA, on);
}

void BREQ_NODE::set_trigger_enabled(bool on) {
    set_capture_bit(MVR_WTYPE_TRIGGER, on);
}

void BREQ_NODE::set_storage_qualifier_type(bool on) {
    for (const int row : m_signals)
        if (m_nodes->is_storage_qualifier_type(row) != on) m_nodes->set_node_storage_qualifier_type(row, on);
}

void BREQ_NODE::set_transition_enabled(bool on) {
    MVR_TX_TRIGGER* trigger = m_manager->get_trigger_nodes(-1);
    for (const int row : m_signals)
        if (trigger->is_storage_qualifier_transitional_enable(row) != on)
            trigger->set_storage_qualifier_transitional_enable(row, on);
}

void BREQ_NODE::set_signal_inverted(bool on) {
    for (const int row : m_signals)
        if (m_nodes->is_node_signal_inverted(row) != on) m_nodes->set_node_signal_inverted(row, on);
}

// Asking for is_mixed matters: with one member on and one off, was_on is true, and only the flag
// makes the group go on rather than off. All on goes off, all off goes on.
void BREQ_NODE::toggle(bool (BREQ_NODE::*is_on)(bool*) const, void (BREQ_NODE::*set)(bool)) {
    bool is_mixed = false;
    const bool was_on = (this->*is_on)(&is_mixed);
    (this->*set)(!was_on || is_mixed);
}

void BREQ_NODE::toggle_data_enabled() {
    toggle(&BREQ_NODE::is_data_enabled, &BREQ_NODE::set_data_enabled);
}

void BREQ_NODE::toggle_trigger_enabled() {
    toggle(&BREQ_NODE::is_trigger_enabled, &BREQ_NODE::set_trigger_enabled);
}

void BREQ_NODE::toggle_storage_qualifier_type() {
    toggle(&BREQ_NODE::is_storage_qualifier_type, &BREQ_NODE::set_storage_qualifier_type);
}

void BREQ_NODE::toggle_transition_enabled() {
    toggle(&BREQ_NODE::is_transition_enabled, &BREQ_NODE::set_transition_enabled);
}

void BREQ_NODE::toggle_signal_inverted() {
    toggle(&BREQ_NODE::is_signal_inverted, &BREQ_NODE::set_signal_inverted);
}
