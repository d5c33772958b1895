#pragma once

#include "mvr_tx_change_status.h"
#include "mvr_tx_undo_action_atomic.h"

#include <deque>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

class MVR_TX_INSTANCE;
class MVR_TX_UNDO_ACTION;

class MVR_TX_OBSERVER_INTERFACE {
public:
    virtual ~MVR_TX_OBSERVER_INTERFACE() = default;
    virtual void notify() = 0;
};

// The undo history of one analyzer instance. An edit runs between begin_action() and end_action(); the steps
// that the editors hand over meanwhile become one action, undone and redone as a whole.
//
// The history survives a commit. Each action remembers the change flags that it raised, so that after every
// undo and redo the instance's flags are those of the actions that lie between the last committed state and
// the shown one, and of the edits that cannot be undone.
class MVR_TX_UNDO_MANAGER {
public:
    // The instance may be null.
    MVR_TX_UNDO_MANAGER(MVR_TX_CHANGE_STATUS* change_status, MVR_TX_INSTANCE* instance);
    ~MVR_TX_UNDO_MANAGER();

    void begin_action();
    bool is_action_open() const { return m_current != nullptr; }
    // True when an action entered the history, false when it was empty.
    bool end_action();

    // Adds a step whose change is made by the caller. During undo and redo the step is dropped: it is the
    // echo of one that is being replayed.
    void add_atomic_action(std::unique_ptr<MVR_TX_UNDO_ACTION_ATOMIC> step);
    // Makes a step, carries it out and adds it.
    template <class STEP, class... ARGS> void perform(ARGS&&... args) {
        auto step = std::make_unique<STEP>(std::forward<ARGS>(args)...);
        step->redo();
        add_atomic_action(std::move(step));
    }

    // The step that makes up the latest action, as long as another edit may still change it: nothing was
    // undone or committed since. Else null.
    MVR_TX_UNDO_ACTION_ATOMIC* get_latest_step() const;
    // For a latest step that has come to change nothing.
    void drop_latest_step();

    // False when there is nothing to undo or redo.
    bool undo();
    bool redo();
    bool is_undo_available() const { return m_cursor > 0; }
    bool is_redo_available() const { return m_cursor < m_history.size(); }
    bool is_next_undo_committed() const { return m_cursor <= m_committed; }
    // What the next undo, or redo, changes.
    MVR_TX_CHANGE_STATUS::MASK get_next_flags(bool is_undo) const;
    // Editors add no steps while a replay runs.
    bool is_in_undo_redo() const { return m_is_in_undo_redo; }

    // A lower limit stops the history from growing; it does not shorten it. Negative: no limit.
    void set_max_undo_steps(int steps) { m_max_steps = steps; }
    int get_max_undo_steps() const { return m_max_steps; }

    // Not owned. Notified, in this order, after every closed, undone or redone action.
    void add_observer(MVR_TX_OBSERVER_INTERFACE* observer);
    // Runs once at the end of every undo and redo, before the observers: rebuilds the row lists of both
    // editors.
    void set_rebuild_rows(std::function<void()> rebuild) { m_rebuild_rows = std::move(rebuild); }

    // Forgets the history. Editors call it after loading.
    void clear();
    // The shown state is now the committed one: clears all change flags and keeps the history.
    void mark_committed();

private:
    void push(std::unique_ptr<MVR_TX_UNDO_ACTION> action);
    void finish_replay();
    void notify_observers();
    // Flags raised outside the recorded actions stay whatever is undone.
    void keep_recent_flags();
    void restore_flags();
    // Flags raised by the actions between two positions.
    MVR_TX_CHANGE_STATUS::MASK flags_between(std::size_t a, std::size_t b) const;
    void drop_redo_tail();
    void drop_oldest();

    MVR_TX_CHANGE_STATUS* m_change_status;
    MVR_TX_INSTANCE* m_instance;
    std::deque<std::unique_ptr<MVR_TX_UNDO_ACTION>> m_history; // oldest first
    std::size_t m_cursor = 0;                                  // number of done actions
    std::size_t m_committed = 0;                               // cursor at the last commit or load
    int m_max_steps = 128;
    bool m_is_in_undo_redo = false;
    std::unique_ptr<MVR_TX_UNDO_ACTION> m_current;
    bool m_is_committed_in_action = false;
    std::vector<MVR_TX_OBSERVER_INTERFACE*> m_observers;
    std::function<void()> m_rebuild_rows;
};
