// Whether the edits need a compilation of the design: the editor is compared with what was committed. Wires
// alone can make it an incremental one.

#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_tx_change_status.h"
#include "mvr_tx_instance.h"
#include "mvr_tx_node_values.h"
#include "mvr_tx_node_vectorization.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_wire_lookup.h"

#include <string_view>
#include <zyl_msg.h>

// Compares the editor with m_data_trigger and its signal set and answers through two flags, which
// must not be null. A missing trigger or another number of levels settles it as a full compilation
// at once; the later checks rely on this, as they use one level index for both sides. Settings and
// storage qualifier come first, then the wires, which can raise either flag, and the trigger
// conditions last, only if no full compilation is due yet. Both flags may end up true.
void MVR_TX_TRIGGER_GEN2::check_compilation_type(bool* is_full, bool* is_trevalin) const {
    *is_full = *is_trevalin = false;
    if (!m_data_trigger || get_trigger_level() != m_data_trigger->get_event_levels()) {
        *is_full = true;
        return;
    }
    *is_full = is_settings_compilation_needed() || is_storage_qualifier_compilation_needed();
    // check_wires only raises flags and never clears them, so it can follow the assignment above
    // without losing its result.
    check_wires(*m_data_trigger->get_signal_set(), is_full, is_trevalin);
    *is_full = *is_full || is_trigger_compilation_needed();
}

// Segmentation is compared for nodes of the current version or later only. The wanted segment size
// first goes through get_valid_segment_size, so a size that the model would adjust to the present
// one is no change. The qualifier mode counts only without segments, and gap recording only with a
// qualifier in use.
bool MVR_TX_TRIGGER_GEN2::is_settings_compilation_needed() const {
    const bool is_segmented = is_segment_enabled();
    if (m_tx_instance->get_effective_version() >= MVR_DATA_INSTANCE_INFO::CURRENT_VERSION &&
        (is_segmented != m_data_trigger->is_segment_enabled(false) ||
         (is_segmented && m_data_trigger->get_valid_segment_size(m_settings.m_segment_size[0]) !=
                              m_data_trigger->get_segment_size(false))))
        return true;
    const MVR_DATA_STORAGE_QUALIFIER_TYPE mode = m_settings.m_storage_qualifier_mode;
    return (!is_segmented && mode != m_data_trigger->get_storage_qualifier_type(false)) ||
           (mode != MVR_SQTYPE_OFF &&
            is_storage_qualifier_gap_record() != m_data_trigger->get_storage_qualifier_gap_record());
}

// Each mode looks only at what it uses: the port name, the transition marks or the level
// conditions. Modes not named here need nothing beyond is_settings_compilation_needed.
bool MVR_TX_TRIGGER_GEN2::is_storage_qualifier_compilation_needed() const {
    const MVR_DATA_STORAGE_QUALIFIER_TYPE mode = m_settings.m_storage_qualifier_mode;
    if (mode == MVR_SQTYPE_PORT)
        return m_settings.m_storage_qualifier_port != m_data_trigger->get_port_name();
    if (mode == MVR_SQTYPE_TRANSITIONAL) return !is_segment_enabled() && is_power_up_transition_changed();
    if (mode != MVR_SQTYPE_CONDITIONAL && mode != MVR_SQTYPE_START_STOP) return false;
    // Switching the power-up trigger on or off suffices on its own; past this line both sides
    // agree on the mode.
    if (is_power_up_trigger_mode() != m_data_trigger->is_power_up_mode()) return true;
    // One condition, or one to start and one to stop.
    const int first = mode == MVR_SQTYPE_CONDITIONAL ? 0 : 1;
    const int last = mode == MVR_SQTYPE_CONDITIONAL ? 0 : 2;
    for (int level = first; level <= last; ++level)
        if (m_storage_qualifier_level_config_vec[level].m_level_type !=
                convert_level_type(STORAGE_QUALIFIER_LEVEL, level) ||
            (is_power_up_trigger_mode() && is_power_up_condition_changed(STORAGE_QUALIFIER_LEVEL, level)) ||
            is_expression_compilation_needed(STORAGE_QUALIFIER_LEVEL, level))
            return true;
    return false;
}

// Compares wanted wires with those of the set in both directions. It is also used by
// commit_looks_of_capture, where two flags left false mean that the set has the same wires.
void MVR_TX_TRIGGER_GEN2::check_wires(const MVR_DATA_SIGNAL_SET& set, bool* is_full,
                                      bool* is_trevalin) const {
    // Picks the flag by whether the difference can be handled by routing alone.
    const auto raise = [&](bool can_be_routed) { *(can_be_routed ? is_trevalin : is_full) = true; };
    const WIRES wires = get_wires();
    for (const auto& [name, wanted] : wires) {
        const MVR_DATA_SIGNAL_WIRE* wire = mvr_tx_find_wire(set, name.c_str());
        if (!wire) {
            // A new wire can be added incrementally only as a probe-only tap.
            raise(wanted.tap_mode == MVR_MTYPE_PROBEONLY_TAP);
            continue;
        }
        // Another tap mode needs a full compilation whatever the modes are.
        if (wire->get_tap_mode() != wanted.tap_mode) *is_full = true;
        // From here on the existing wire's mode decides, not the wanted one. A new capture type on
        // a probe-only tap raises is_trevalin, on any other tap is_full.
        if (wire->get_capture_type() != wanted.capture_type ||
            wire->is_storage_qualifier_type() != wanted.is_storage_qualifier)
            raise(wire->get_tap_mode() == MVR_MTYPE_PROBEONLY_TAP);
        // Debug ports are more lenient: every tap but a classic one can be rerouted.
        if (!wanted.has_debug_port_of(*wire)) raise(wire->get_tap_mode() != MVR_MTYPE_CLASSIC_TAP);
    }
    // The opposite direction: wires in the set that the editor no longer wants. Wires without a
    // name cannot be looked up and are skipped.
    mvr_tx_for_each_wire(set, [&](const MVR_DATA_SIGNAL_WIRE* wire) {
        if (wire->get_name() && !wires.contains(wire->get_name()))
            raise(wire->get_tap_mode() != MVR_MTYPE_CLASSIC_TAP);
    });
}

// Level types go first, so the later checks can assume that both sides describe each level in the
// same form. The expression check comes last, after flow control and the power-up values.
bool MVR_TX_TRIGGER_GEN2::is_trigger_compilation_needed() const {
    for (int level = 0; level < get_trigger_level(); ++level)
        if (m_trigger_level_config_vec[level].m_level_type != convert_level_type(TRIGGER_LEVEL, level))
            return true;
    if (is_flow_control_compilation_needed() ||
        is_power_up_trigger_mode() != m_data_trigger->is_power_up_mode() ||
        (is_power_up_trigger_mode() && is_power_up_compilation_needed()))
        return true;
    for (int level = 0; level < get_trigger_level(); ++level)
        if (is_expression_compilation_needed(TRIGGER_LEVEL, level)) return true;
    return false;
}

bool MVR_TX_TRIGGER_GEN2::is_flow_control_compilation_needed() const {
    if (is_in_state_machine_flow_control_mode() != m_data_trigger->is_in_state_machine_flow_control_mode())
        return true;
    // Neither side uses a state machine, so there is no text to compare.
    if (!is_in_state_machine_flow_control_mode()) return false;
    // Compiling what was edited changes nothing that a caller could see but the answer.
    if (m_is_flow_control_modified)
        const_cast<MVR_TX_TRIGGER_GEN2*>(this)->evaluate_flow_control_description(nullptr, nullptr);
    // A missing or empty committed text cannot prove that the design matches, so it counts as a
    // change.
    const char* committed = m_data_trigger->get_state_machine_flow_control_crc_string();
    return !committed || !*committed || m_flow_control_crc_string != committed;
}

// What the design carries as start values.
bool MVR_TX_TRIGGER_GEN2::is_power_up_compilation_needed() const {
    const MVR_DATA_TRIGGER& trigger = *m_data_trigger;
    // Index 1 is the power-up copy throughout this method. Only circular and segmented types are
    // valid for it.
    const MVR_DATA_TRIGGER_TYPE type = m_settings.m_trigger_type[1];
    if (type != MVR_TTYPE_CIRCULAR && type != MVR_TTYPE_SEGMENTED)
        MSG_INTERNAL_ERROR("Invalid Trigger Type Detected", "MVR");
    // The segment size matters only for a segmented type, and the disabled flag only if the design
    // has a storage qualifier.
    if (type != trigger.get_trigger_type(true) ||
        m_settings.m_trigger_position[1] != trigger.get_trigger_position(true) ||
        (type == MVR_TTYPE_SEGMENTED && m_settings.m_segment_size[1] != trigger.get_segment_size(true)) ||
        (trigger.get_storage_qualifier_type(false) != MVR_SQTYPE_OFF &&
         m_settings.m_is_storage_qualifier_disabled[1] != trigger.is_storage_qualifier_disabled(true)))
        return true;

    // get_bit_conditions fills a normal and a power-up condition; only the latter is compared, so
    // one variable can take both normal ones.
    MVR_DATA_TRIGGER_CONDITION normal;
    MVR_DATA_TRIGGER_CONDITION trigger_in;
    MVR_DATA_TRIGGER_CONDITION trigger_out;
    m_trigger_in.get_bit_conditions(&normal, &trigger_in);
    m_trigger_out.get_bit_conditions(&normal, &trigger_out);
    // An unused trigger-in or trigger-out is ignored, even if its stored condition differs.
    if ((m_trigger_in.is_used() && trigger_in != trigger.get_trigger_in(true)) ||
        (m_trigger_out.is_used() && trigger_out != trigger.get_trigger_out(true)))
        return true;

    for (int level = 0; level < get_trigger_level(); ++level)
        if (m_trigger_level_config_vec[level].m_is_enabled[1] !=
                trigger.is_trigger_level_enabled(level, true) ||
            is_power_up_condition_changed(TRIGGER_LEVEL, level))
            return true;
    return false;
}

// The design starts with these inputs, with or without a power-up trigger.
bool MVR_TX_TRIGGER_GEN2::is_power_up_transition_changed() const {
    MVR_TX_GENERIC_NODE_ITERATOR i(m_tree->get_front());
    for (i.first_storage_input(); !i.is_end(); i.next_storage_input()) {
        // An input without a wire, or whose wire has no storage qualifier index, gets -1 and is
        // skipped. Names missing from the set are reported by check_wires.
        const MVR_DATA_SIGNAL_WIRE* wire = mvr_tx_find_wire(*m_data_trigger->get_signal_set(), i.get());
        const int index = wire ? wire->get_storage_qualifier_wire_index() : -1;
        if (index >= 0 && mvr_tx_has_mark(i.get(), "pwr_is_transition_enabled") !=
                              m_data_trigger->get_storage_qualifier_transitional(index, true))
            return true;
    }
    return false;
}

// Compares the power-up condition of each input node with the committed one for the same wire. The
// level must exist, as the result of find_level is used untested.
bool MVR_TX_TRIGGER_GEN2::is_power_up_condition_changed(LEVEL_KIND kind, int level_index) const {
    // Other levels are committed as expressions.
    if (find_level(kind, level_index)->m_level_type != MVR_LTYPE_BASIC_AND) return false;
    const bool is_trigger_level = kind == TRIGGER_LEVEL;
    const std::string key = get_condition_key(kind, level_index, true);
    MVR_TX_GENERIC_NODE_ITERATOR i(m_tree->get_front());
    for (is_trigger_level ? i.first_trigger_input() : i.first_storage_input(); !i.is_end();
         is_trigger_level ? i.next_trigger_input() : i.next_storage_input()) {
        const MVR_DATA_SIGNAL_WIRE* wire = mvr_tx_find_wire(*m_data_trigger->get_signal_set(), i.get());
        // A wire has separate indexes as trigger and as storage qualifier input, so the index must
        // fit the kind of level.
        const int index = !wire              ? -1
                          : is_trigger_level ? wire->get_trigger_wire_index()
                                             : wire->get_storage_qualifier_wire_index();
        const MVR_DATA_TRIGGER_CONDITION committed =
            is_trigger_level ? m_data_trigger->get_condition(level_index, index, true)
                             : m_data_trigger->get_storage_qualifier_condition(level_index, index, true);
        if (index >= 0 && mvr_tx_get_condition(i.get(), key) != committed) return true;
    }
    return false;
}

// The summed status flag serves as a quick way out: while no level has changed, no text is
// compared. Since another level may have raised it, each level still compares its own CRC text.
bool MVR_TX_TRIGGER_GEN2::is_expression_compilation_needed(LEVEL_KIND kind, int level_index) const {
    const LEVEL& level = *find_level(kind, level_index);
    if (level.m_level_type == MVR_LTYPE_BASIC_AND ||
        !get_change_status()->is_raised(MVR_TX_CHANGE_ADV_CONDITION_FULL))
        return false;
    const std::string_view committed = get_committed_crc_string(kind, level_index);
    if (!level.m_crc_string.empty() && !committed.empty()) return level.m_crc_string != committed;
    // Reached when at least one of the two texts is empty. The normal copies then decide: a
    // factory on either side is enough for a compilation.
    return level.m_expression_factory[0] || get_committed_factory(kind, level_index, false);
}
