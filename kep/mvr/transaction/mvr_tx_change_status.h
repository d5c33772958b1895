#pragma once

#include <cstdint>

// What changed in an instance since the last commit.
enum MVR_TX_CHANGE_FLAG : int {
    MVR_TX_CHANGE_RESERVED_FULL,    // never raised
    MVR_TX_CHANGE_NODE_FULL,        // classic-tapped node added, deleted, renamed or used differently
    MVR_TX_CHANGE_NODE_INCREMENTAL, // the same for a node that incremental routing can carry
    MVR_TX_CHANGE_DEBUG_PORT_FULL,  // debug port of a classic-tapped node
    MVR_TX_CHANGE_DEBUG_PORT_INCREMENTAL,
    MVR_TX_CHANGE_SIGNAL_SET_SETTINGS, // clock, depth, memory, reserved nodes, trigger in and out
    MVR_TX_CHANGE_TRIGGER_FULL,        // structure of the trigger, and all of the power-up trigger
    MVR_TX_CHANGE_TRIGGER_CONDITIONS,  // normal trigger, no compilation needed
    MVR_TX_CHANGE_ADV_CONDITION_FULL,  // some advanced condition, compilation needed
    MVR_TX_CHANGE_ADV_CONDITION,       // some advanced condition
    MVR_TX_CHANGE_FLOW_CONTROL,
    MVR_TX_CHANGE_TRIGGER_SETTINGS, // run-time settings of the normal trigger
    MVR_TX_CHANGE_PRESENTATION,     // display only
    MVR_TX_CHANGE_LINK,             // another instance drives the trigger input, or none does any more
    MVR_TX_CHANGE_LISTENERS,        // other instances listen to this one now, or none does any more
    MVR_TX_CHANGE_FLAG_COUNT
};

// The change flags of one instance. The editors raise them; the undo manager takes back those that belong to
// undone steps; a commit clears all.
class MVR_TX_CHANGE_STATUS {
public:
    using MASK = std::uint32_t;

    // For a change that undo takes back.
    void raise(int flag) { m_recent |= bit(flag); }
    // For a change that undo does not take back: the flag stays until the next commit or load.
    void raise_lasting(int flag) { m_lasting |= bit(flag); }
    // For a flag that an editor derives from its own state: undo leaves it to the editor.
    void set_derived(int flag, bool on) { m_derived = on ? m_derived | bit(flag) : m_derived & ~bit(flag); }
    void clear(int flag);
    // For a value that a commit writes though it is no change to the user, such as the name of a linked
    // instance.
    void expect_commit() { m_is_commit_due = true; }
    void set_committed() {
        *this = {};
        m_is_commit_due = false;
    }

    bool is_raised(int flag) const { return flags() & bit(flag); }
    MASK flags() const { return m_recorded | m_recent | m_lasting | m_derived; }

    bool is_modified() const { return flags(); }
    bool is_only(int flag) const { return flags() == bit(flag); }
    // By the user. What is only looked at may differ, too, as other instances and symbols have gone on.
    bool is_edited() const {
        return m_recorded | m_recent | m_lasting |
               (m_derived & (bit(MVR_TX_CHANGE_ADV_CONDITION) | bit(MVR_TX_CHANGE_LINK)));
    }
    // False when the model has all that the editors hold.
    bool is_commit_due() const { return m_is_commit_due || is_modified(); }
    bool is_signal_set_changed() const;
    bool is_trigger_changed() const;
    bool is_full_compilation() const;
    // Whether an incremental re-route is enough.
    bool is_trevalin_compilation() const;

private:
    friend class MVR_TX_UNDO_MANAGER;

    static constexpr MASK bit(int flag) { return MASK{1} << flag; }

    MASK m_recorded = 0; // of the done actions in the history
    MASK m_recent = 0;   // raised since the last action was opened, closed, undone or redone
    MASK m_lasting = 0;
    MASK m_derived = 0;
    bool m_is_commit_due = true;
};
