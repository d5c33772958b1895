/*
 * Sorts the raised flags into groups by testing them against constant masks, which tell what part
 * of an instance changed and what kind of compilation a change asks for. Flags in neither
 * compilation mask, such as MVR_TX_CHANGE_PRESENTATION, ask for none.
 */
#include "mvr_tx_change_status.h"

namespace {

using MASK = MVR_TX_CHANGE_STATUS::MASK;

// Sets one bit for each flag number: flags 1 and 2 give 2 | 4 = 6.
template <class... FLAGS> constexpr MASK mask(FLAGS... flags) {
    return ((MASK{1} << flags) | ...);
}

constexpr MASK SIGNAL_SET_FLAGS =
    mask(MVR_TX_CHANGE_NODE_FULL, MVR_TX_CHANGE_NODE_INCREMENTAL, MVR_TX_CHANGE_DEBUG_PORT_FULL,
         MVR_TX_CHANGE_DEBUG_PORT_INCREMENTAL, MVR_TX_CHANGE_SIGNAL_SET_SETTINGS, MVR_TX_CHANGE_LISTENERS);
constexpr MASK TRIGGER_FLAGS =
    mask(MVR_TX_CHANGE_TRIGGER_FULL, MVR_TX_CHANGE_TRIGGER_CONDITIONS, MVR_TX_CHANGE_ADV_CONDITION_FULL,
         MVR_TX_CHANGE_FLOW_CONTROL, MVR_TX_CHANGE_TRIGGER_SETTINGS);
constexpr MASK FULL_COMPILATION_FLAGS =
    mask(MVR_TX_CHANGE_RESERVED_FULL, MVR_TX_CHANGE_NODE_FULL, MVR_TX_CHANGE_DEBUG_PORT_FULL,
         MVR_TX_CHANGE_SIGNAL_SET_SETTINGS, MVR_TX_CHANGE_LISTENERS, MVR_TX_CHANGE_TRIGGER_FULL,
         MVR_TX_CHANGE_ADV_CONDITION_FULL, MVR_TX_CHANGE_FLOW_CONTROL);
constexpr MASK INCREMENTAL_FLAGS = mask(MVR_TX_CHANGE_NODE_INCREMENTAL, MVR_TX_CHANGE_DEBUG_PORT_INCREMENTAL);

} // namespace

// A flag may be set in several masks at once, and flags() joins them, so it has to go from all
// four.
void MVR_TX_CHANGE_STATUS::clear(int flag) {
    m_recorded &= ~bit(flag);
    m_recent &= ~bit(flag);
    m_lasting &= ~bit(flag);
    m_derived &= ~bit(flag);
}

bool MVR_TX_CHANGE_STATUS::is_signal_set_changed() const {
    return flags() & SIGNAL_SET_FLAGS;
}

bool MVR_TX_CHANGE_STATUS::is_trigger_changed() const {
    return flags() & TRIGGER_FLAGS;
}

bool MVR_TX_CHANGE_STATUS::is_full_compilation() const {
    return flags() & FULL_COMPILATION_FLAGS;
}

bool MVR_TX_CHANGE_STATUS::is_trevalin_compilation() const {
    // One full flag outweighs any incremental ones.
    return !is_full_compilation() && (flags() & INCREMENTAL_FLAGS);
}
