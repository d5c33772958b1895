#include "mvr_tx_change_status.h"

namespace {

using MASK = MVR_TX_CHANGE_STATUS::MASK;

template <class... FLAGS> constexpr MASK mask(FLAGS... flags) {
    return ((MASK{1} << flags) | ...);
}

constexpr MASK signal_set_flags =
    mask(MVR_TX_CHANGE_NODE_FULL, MVR_TX_CHANGE_NODE_INCREMENTAL, MVR_TX_CHANGE_DEBUG_PORT_FULL,
         MVR_TX_CHANGE_DEBUG_PORT_INCREMENTAL, MVR_TX_CHANGE_SIGNAL_SET_SETTINGS);
constexpr MASK trigger_flags =
    mask(MVR_TX_CHANGE_TRIGGER_FULL, MVR_TX_CHANGE_TRIGGER_CONDITIONS, MVR_TX_CHANGE_ADV_CONDITION_FULL,
         MVR_TX_CHANGE_FLOW_CONTROL, MVR_TX_CHANGE_TRIGGER_SETTINGS);
constexpr MASK full_compilation_flags =
    mask(MVR_TX_CHANGE_RESERVED_FULL, MVR_TX_CHANGE_NODE_FULL, MVR_TX_CHANGE_DEBUG_PORT_FULL,
         MVR_TX_CHANGE_SIGNAL_SET_SETTINGS, MVR_TX_CHANGE_TRIGGER_FULL, MVR_TX_CHANGE_ADV_CONDITION_FULL,
         MVR_TX_CHANGE_FLOW_CONTROL);
constexpr MASK incremental_flags = mask(MVR_TX_CHANGE_NODE_INCREMENTAL, MVR_TX_CHANGE_DEBUG_PORT_INCREMENTAL);

} // namespace

void MVR_TX_CHANGE_STATUS::clear(int flag) {
    m_recorded &= ~bit(flag);
    m_recent &= ~bit(flag);
    m_lasting &= ~bit(flag);
    m_derived &= ~bit(flag);
}

bool MVR_TX_CHANGE_STATUS::is_signal_set_changed() const {
    return flags() & signal_set_flags;
}

bool MVR_TX_CHANGE_STATUS::is_trigger_changed() const {
    return flags() & trigger_flags;
}

bool MVR_TX_CHANGE_STATUS::is_full_compilation() const {
    return flags() & full_compilation_flags;
}

bool MVR_TX_CHANGE_STATUS::is_trevalin_compilation() const {
    return !is_full_compilation() && (flags() & incremental_flags);
}
