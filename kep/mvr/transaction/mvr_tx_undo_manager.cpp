/*
 * Keeps a linear history of actions with two positions in it, the cursor and the committed
 * position, and derives the change flags from the actions between the two. Steps gather in the
 * open action, which end_action() pushes at the cursor after the redo tail is cut off; undo() and
 * redo() move the cursor by one and replay a single action. The shared change status holds flags
 * in three groups: recent ones that no action owns yet, recorded ones that follow the cursor, and
 * lasting ones that stay whatever is undone.
 */
#include "mvr_tx_undo_manager.h"

#include "mvr_tx_undo_action.h"
#include "mvr_xml.h"

#include <algorithm>
#include <zyl_msg.h>

namespace {

// Clears the flag on each way out of the scope, early returns and exceptions included. It sets
// false, not the former value, so two scopes on one flag must not nest.
class FLAG_SCOPE {
public:
    explicit FLAG_SCOPE(bool& flag)
        : m_flag(flag) {
        m_flag = true;
    }
    ~FLAG_SCOPE() { m_flag = false; }
    FLAG_SCOPE(const FLAG_SCOPE&) = delete;
    FLAG_SCOPE& operator=(const FLAG_SCOPE&) = delete;

private:
    bool& m_flag;
};

} // namespace

MVR_TX_UNDO_MANAGER::MVR_TX_UNDO_MANAGER(MVR_TX_CHANGE_STATUS* change_status, MVR_TX_INSTANCE* instance)
    : m_change_status(change_status)
    , m_instance(instance) {}

MVR_TX_UNDO_MANAGER::~MVR_TX_UNDO_MANAGER() = default;

void MVR_TX_UNDO_MANAGER::begin_action() {
    if (m_current) MSG_INTERNAL_ERROR("Previous action has not been terminated in undo manager", "MVR");
    if (m_is_in_undo_redo) MSG_INTERNAL_ERROR("Undo manager state error", "MVR");
    // Flags raised before the action belong to no step in it. Left as recent, push() would credit
    // them to this action and an undo would clear them.
    keep_recent_flags();
    m_current = std::make_unique<MVR_TX_UNDO_ACTION>(m_instance);
    m_is_committed_in_action = false;
    mvr_debug_printf("Begin undo action");
}

bool MVR_TX_UNDO_MANAGER::end_action() {
    if (!m_current) MSG_INTERNAL_ERROR("Action has not been started in undo manager", "MVR");
    if (m_is_in_undo_redo) MSG_INTERNAL_ERROR("Undo manager state error", "MVR");
    // Emptying m_current first means that no action is open any more when the observers run.
    std::unique_ptr<MVR_TX_UNDO_ACTION> action = std::move(m_current);
    const bool is_recorded = !action->is_empty();
    if (is_recorded) push(std::move(action));
    mvr_debug_printf(is_recorded ? "End undo action with atomic action(s) pushed onto stack"
                                 : "End undo action without any atomic action");
    notify_observers();
    return is_recorded;
}

void MVR_TX_UNDO_MANAGER::add_atomic_action(std::unique_ptr<MVR_TX_UNDO_ACTION_ATOMIC> atomic_action) {
    MSG_CHECK(atomic_action != NULL, "MVR");
    mvr_debug_printf("Add atomic action");
    m_change_status->expect_commit();
    if (m_is_in_undo_redo) return;
    if (!m_current) MSG_INTERNAL_ERROR("Action has not been started in undo manager", "MVR");
    m_current->add_atomic_action(std::move(atomic_action));
}

MVR_TX_UNDO_ACTION_ATOMIC* MVR_TX_UNDO_MANAGER::get_latest_step() const {
    // With the cursor on the committed position a change to the last action would go unnoticed,
    // since flags_between() finds nothing between equal positions.
    const bool is_open = m_cursor > 0 && m_cursor == m_history.size() && m_cursor != m_committed &&
                         (!m_current || m_current->is_empty());
    return is_open ? m_history.back()->get_only_step() : nullptr;
}

void MVR_TX_UNDO_MANAGER::drop_latest_step() {
    MSG_CHECK(get_latest_step() != NULL, "MVR");
    m_history.pop_back();
    --m_cursor;
    m_change_status->m_recorded = flags_between(m_cursor, m_committed);
}

bool MVR_TX_UNDO_MANAGER::undo() {
    if (!is_undo_available()) return false;
    FLAG_SCOPE replaying(m_is_in_undo_redo);
    // Must precede the replay: restore_flags() zeroes the recent flags to discard those that the
    // replay raises, and earlier ones would be lost with them.
    keep_recent_flags();
    // A cursor of 3 undoes index 2. Cursor and flags are brought into line before a failure is
    // reported.
    const bool done = m_history[--m_cursor]->undo();
    restore_flags();
    if (!done) MSG_INTERNAL_ERROR("Undo failed", "MVR");
    finish_replay();
    return true;
}

bool MVR_TX_UNDO_MANAGER::redo() {
    if (!is_redo_available()) return false;
    FLAG_SCOPE replaying(m_is_in_undo_redo);
    keep_recent_flags();
    const bool done = m_history[m_cursor++]->redo();
    restore_flags();
    if (!done) MSG_INTERNAL_ERROR("Redo failed", "MVR");
    finish_replay();
    return true;
}

MVR_TX_CHANGE_STATUS::MASK MVR_TX_UNDO_MANAGER::get_next_flags(bool is_undo) const {
    // The caller must have checked that an undo or redo is available; the index is not tested
    // here.
    return m_history[is_undo ? m_cursor - 1 : m_cursor]->get_flags();
}

void MVR_TX_UNDO_MANAGER::finish_replay() {
    // The steps moved nodes and their marks one by one; only now do rows make sense.
    if (m_rebuild_rows) m_rebuild_rows();
    notify_observers();
}

void MVR_TX_UNDO_MANAGER::add_observer(MVR_TX_OBSERVER_INTERFACE* observer) {
    MSG_CHECK(observer != NULL, "MVR");
    m_observers.push_back(observer);
}

void MVR_TX_UNDO_MANAGER::notify_observers() {
    for (MVR_TX_OBSERVER_INTERFACE* observer : m_observers)
        observer->notify();
}

void MVR_TX_UNDO_MANAGER::clear() {
    m_change_status->expect_commit();
    // The changes stay in the data while the actions that could take them back go, so their flags
    // become lasting.
    m_change_status->m_lasting |= m_change_status->m_recorded;
    m_change_status->m_recorded = 0;
    m_history.clear();
    m_cursor = m_committed = 0;
}

void MVR_TX_UNDO_MANAGER::mark_committed() {
    if (m_current) {
        // Part of the action is committed, so neither side of it is the committed state.
        m_current->add_flags(m_change_status->m_recent);
        m_is_committed_in_action = true;
    }
    m_change_status->set_committed();
    // Provisional while an action is open: push() moves the position on to behind that action.
    m_committed = m_cursor;
}

void MVR_TX_UNDO_MANAGER::push(std::unique_ptr<MVR_TX_UNDO_ACTION> action) {
    drop_redo_tail();
    action->add_flags(m_change_status->m_recent);
    m_change_status->m_recorded |= m_change_status->m_recent;
    m_change_status->m_recent = 0;
    m_history.push_back(std::move(action));
    m_cursor = m_history.size();
    // Both positions are equal now, so flags_between() gives nothing, although the part done after
    // the commit still differs from it. Lasting flags keep that part marked.
    if (m_is_committed_in_action) {
        m_committed = m_cursor;
        m_change_status->m_lasting |= m_change_status->m_recorded;
    }
    // A negative limit is a huge one here.
    if (m_history.size() > static_cast<std::size_t>(m_max_steps)) drop_oldest();
}

void MVR_TX_UNDO_MANAGER::drop_redo_tail() {
    // With the cursor at 2 and the commit at 4, the flags of actions 2 and 3 become lasting. This
    // has to happen before the resize, which destroys these actions.
    if (m_committed > m_cursor) {
        // Nothing leads back to the committed state any more.
        m_change_status->m_lasting |= flags_between(m_cursor, m_committed);
        m_committed = m_cursor;
    }
    m_history.resize(m_cursor);
}

// Both positions count from the front, so they shift with it. If the commit lies at 0, the dropped
// action can no longer be undone back to it, and its flags become lasting.
void MVR_TX_UNDO_MANAGER::drop_oldest() {
    if (m_committed > 0)
        --m_committed;
    else
        m_change_status->m_lasting |= m_history.front()->get_flags();
    m_history.pop_front();
    --m_cursor;
}

void MVR_TX_UNDO_MANAGER::keep_recent_flags() {
    m_change_status->m_lasting |= m_change_status->m_recent;
    m_change_status->m_recent = 0;
}

void MVR_TX_UNDO_MANAGER::restore_flags() {
    m_change_status->expect_commit();
    m_change_status->m_recorded = flags_between(m_cursor, m_committed);
    m_change_status->m_recent = 0;
}

MVR_TX_CHANGE_STATUS::MASK MVR_TX_UNDO_MANAGER::flags_between(std::size_t a, std::size_t b) const {
    MVR_TX_CHANGE_STATUS::MASK flags = 0;
    // The order of the positions does not matter: cursor 2 and commit 4, or the reverse, both
    // cover actions 2 and 3.
    for (std::size_t i = std::min(a, b); i < std::max(a, b); ++i)
        flags |= m_history[i]->get_flags();
    return flags;
}
