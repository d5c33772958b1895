/*
 * Replays the steps of one edit and then brings its instance back to the tab and view noted at
 * construction; without an instance there is no place to show.
 */
#include "mvr_tx_undo_action.h"

#include "mvr_tx_instance.h"

#include <algorithm>
#include <ranges>

MVR_TX_UNDO_ACTION::MVR_TX_UNDO_ACTION(MVR_TX_INSTANCE* instance)
    : m_instance(instance)
    , m_is_setup_tab_selected(!instance || instance->is_setup_tab_selected())
    , m_is_power_up_view(instance && instance->is_power_up_view()) {}

bool MVR_TX_UNDO_ACTION::undo() {
    const bool done = undo_steps();
    show_place();
    return done;
}

bool MVR_TX_UNDO_ACTION::redo() {
    const bool done = redo_steps();
    show_place();
    return done;
}

bool MVR_TX_UNDO_ACTION::undo_steps() {
    // Backwards, since a later step may build on an earlier one. After a failure the steps already
    // reverted stay reverted.
    return std::ranges::all_of(m_steps | std::views::reverse, [](const auto& step) { return step->undo(); });
}

bool MVR_TX_UNDO_ACTION::redo_steps() {
    return std::ranges::all_of(m_steps, [](const auto& step) { return step->redo(); });
}

void MVR_TX_UNDO_ACTION::show_place() {
    if (!m_instance) return;
    m_instance->set_setup_tab_selected(m_is_setup_tab_selected);
    m_instance->set_power_up_view(m_is_power_up_view);
}
