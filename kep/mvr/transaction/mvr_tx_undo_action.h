#pragma once

#include "mvr_tx_change_status.h"
#include "mvr_tx_undo_action_atomic.h"

#include <memory>
#include <vector>

class MVR_TX_INSTANCE;

// One edit of the history: its steps, and the change flags that it raised.
class MVR_TX_UNDO_ACTION {
public:
    explicit MVR_TX_UNDO_ACTION(MVR_TX_INSTANCE* instance);

    void add_atomic_action(std::unique_ptr<MVR_TX_UNDO_ACTION_ATOMIC> step) {
        m_steps.push_back(std::move(step));
    }
    bool is_empty() const { return m_steps.empty(); }
    // Null when there are several.
    MVR_TX_UNDO_ACTION_ATOMIC* get_only_step() const {
        return m_steps.size() == 1 ? m_steps.front().get() : nullptr;
    }

    void add_flags(MVR_TX_CHANGE_STATUS::MASK flags) { m_flags |= flags; }
    MVR_TX_CHANGE_STATUS::MASK get_flags() const { return m_flags; }

    // Stop at the first step that fails. Either way the instance shows the tab and the view in which the edit
    // was made.
    bool undo();
    bool redo();

private:
    bool undo_steps();
    bool redo_steps();
    void show_place();

    std::vector<std::unique_ptr<MVR_TX_UNDO_ACTION_ATOMIC>> m_steps;
    MVR_TX_CHANGE_STATUS::MASK m_flags = 0;
    MVR_TX_INSTANCE* m_instance;
    bool m_is_setup_tab_selected;
    bool m_is_power_up_view;
};
