#pragma once

#include "value/breq_trigger_value.h"
#include "view/breq_samples.h"
#include "view/breq_value_text.h"

#include <mvr_tx_signal_nodes.h>
#include <QString>
#include <vector>

class BREQ_NUMBER;
class BREQ_TX_MANAGER;

// One node of the list that the editor shows, for the length of one operation. A group stands for its
// members: it is what any of them is, and `is_mixed` tells when they differ; a change goes to all of them.
//
// Changes are recorded in the open action (BREQ_ACTION_GUARD). They go to the signal that the row shows, on
// whichever tab it is. A signal that loses its data leaves the Data tab at once, and rows move: whoever
// changes several nodes calls find_signals() for all of them first.
class BREQ_NODE {
public:
    BREQ_NODE(BREQ_TX_MANAGER* manager, MVR_TX_SIGNAL_NODES* nodes, int node);

    bool is_group() const { return m_is_group; }
    int get_member_count() const { return m_is_group ? static_cast<int>(m_signals.size()) : 0; }
    QString get_name() const { return QString::fromUtf8(m_nodes->get_node_name(m_node)); }
    QString get_alias() const { return QString::fromUtf8(m_nodes->get_node_alias(m_node)); }
    MVR_DATA_SIGNAL_TYPE get_signal_type() const { return m_nodes->get_signal_type(m_node); }

    bool is_data_enabled(bool* is_mixed = nullptr) const;
    bool is_trigger_enabled(bool* is_mixed = nullptr) const;
    // At a level, from -3 on: a drawn condition can't use every signal.
    bool is_trigger_enabled_at(int level) const;
    bool is_storage_qualifier_type(bool* is_mixed = nullptr) const;
    bool is_signal_inverted(bool* is_mixed = nullptr) const;
    // Of the trigger's list only. Members that the storage qualifier doesn't use don't count.
    bool is_transition_enabled(bool* is_mixed = nullptr) const;
    // Of a group: probe-only when all its members are, else classic.
    MVR_DATA_WIRE_TAP_MODE get_tap_mode() const;

    // --- values of groups ---

    bool is_lsb_to_msb() const;
    // How the group's samples are found: first member first, or most significant first.
    std::vector<BREQ_WIRE> get_wires(bool by_weight = false) const;
    BREQ_VALUE_FORMAT get_value_format() const;
    // No captured value has more characters. Mnemonic tables set no limit.
    int get_longest_text() const;
    // What the members wait for at a level, and how that is written.
    BREQ_TRIGGER_PATTERN get_trigger_pattern(int level) const;
    BREQ_VALUE_TEXT format_trigger_value(int level, bool suffix) const;

    // --- changes ---

    // A mixed group is enabled everywhere.
    void toggle_data_enabled();
    void toggle_trigger_enabled();
    void toggle_storage_qualifier_type();
    void toggle_transition_enabled();
    void toggle_signal_inverted();

    void set_data_enabled(bool on);
    void set_trigger_enabled(bool on);
    void set_storage_qualifier_type(bool on);
    void set_transition_enabled(bool on);
    void set_signal_inverted(bool on);

    // Finds the rows of the trigger's list that data and trigger enables belong to.
    void find_signals();

private:
    // The common rule for a node and the members of a group.
    template <class TEST> bool is_any(bool* is_mixed, const TEST& test) const;
    QString find_symbol(const BREQ_NUMBER& value) const;
    BREQ_VALUE_TEXT format_value(const QString& symbol, const BREQ_NUMBER& value, bool is_representable,
                                 bool suffix) const;
    void toggle(bool (BREQ_NODE::*is_on)(bool*) const, void (BREQ_NODE::*set)(bool));
    // Turns one of the two bits of a capture type into that state.
    void set_capture_bit(int bit, bool on);

    BREQ_TX_MANAGER* m_manager;
    MVR_TX_SIGNAL_NODES* m_nodes;
    int m_node;
    bool m_is_group;
    std::vector<int> m_signals; // rows of the list: the members, or the node itself
    std::vector<int> m_trigger_rows;
    bool m_has_trigger_rows = false;
};
