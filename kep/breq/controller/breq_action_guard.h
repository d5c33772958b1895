#pragma once

class BREQ_TX_MANAGER;
class MVR_TX_INSTANCE;

// One undoable step of an instance, from here to the end of the scope. Inside another one it belongs to that.
//
// When the outermost scope ends, the document's modified mark and the undo actions are right and the views
// hear BREQ_HINT_ACTION_ENDED. Nothing that runs the event loop may stand inside: a message box would let the
// user begin another edit.
class BREQ_ACTION_GUARD {
public:
    // -1 is the current instance. Without one the scope does nothing.
    explicit BREQ_ACTION_GUARD(BREQ_TX_MANAGER* manager, int row = -1);
    ~BREQ_ACTION_GUARD();
    BREQ_ACTION_GUARD(const BREQ_ACTION_GUARD&) = delete;
    BREQ_ACTION_GUARD& operator=(const BREQ_ACTION_GUARD&) = delete;

private:
    BREQ_TX_MANAGER* m_manager;
    MVR_TX_INSTANCE* m_instance; // whose action this scope opened; null when it joined one
};

// While one of these lives, setters of the controller take no edits: a panel fills its controls, which report
// changes that nobody made.
class BREQ_GUI_UPDATE {
public:
    BREQ_GUI_UPDATE();
    ~BREQ_GUI_UPDATE();
    BREQ_GUI_UPDATE(const BREQ_GUI_UPDATE&) = delete;
    BREQ_GUI_UPDATE& operator=(const BREQ_GUI_UPDATE&) = delete;

private:
    bool m_was_updating;
};
