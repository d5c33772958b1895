#pragma once

// One step of an undoable edit. It holds all that is needed to revert and to repeat the change; what it
// points to lives as long as the history that holds it.
class MVR_TX_UNDO_ACTION_ATOMIC {
public:
    virtual ~MVR_TX_UNDO_ACTION_ATOMIC() = default;
    virtual bool undo() = 0; // true when it succeeded
    virtual bool redo() = 0;
};
