#pragma once

#include "mvr_tx_change_status.h"
#include "mvr_tx_properties.h"
#include "mvr_tx_trigger_gen2_node_name_set.h"
#include "mvr_tx_undo_action_atomic.h"

#include <memory>
#include <string>

class MVR_TX_GENERIC_NODE_INTERFACE;
class MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE;

// The steps that the editors make. Rows need no step of their own: the undo manager has them rebuilt after
// each replay.

// --- settings: the change is made by the editor; the step puts the snapshots back ---

class MVR_TX_UNDO_ACTION_SET_SIGNALSET : public MVR_TX_UNDO_ACTION_ATOMIC {
public:
    using PROPERTIES = std::unique_ptr<MVR_TX_SIGNAL_SET_PROPERTIES>;
    MVR_TX_UNDO_ACTION_SET_SIGNALSET(MVR_TX_SIGNAL_SET_PROPERTIES_OWNER* editor, PROPERTIES before,
                                     PROPERTIES after);
    bool undo() override { return m_editor->restore_properties(m_before.get()); }
    bool redo() override { return m_editor->restore_properties(m_after.get()); }

private:
    MVR_TX_SIGNAL_SET_PROPERTIES_OWNER* m_editor;
    PROPERTIES m_before;
    PROPERTIES m_after;
};

class MVR_TX_UNDO_ACTION_SET_TRIGGER : public MVR_TX_UNDO_ACTION_ATOMIC {
public:
    using PROPERTIES = std::unique_ptr<MVR_TX_TRIGGER_PROPERTIES>;
    MVR_TX_UNDO_ACTION_SET_TRIGGER(MVR_TX_TRIGGER_PROPERTIES_OWNER* editor, PROPERTIES before,
                                   PROPERTIES after);
    bool undo() override { return m_editor->restore_properties(m_before.get()); }
    bool redo() override { return m_editor->restore_properties(m_after.get()); }

private:
    MVR_TX_TRIGGER_PROPERTIES_OWNER* m_editor;
    PROPERTIES m_before;
    PROPERTIES m_after;
};

class MVR_TX_UNDO_ACTION_SET_TRIGGER_LEVEL : public MVR_TX_UNDO_ACTION_ATOMIC {
public:
    using PROPERTIES = std::unique_ptr<MVR_TX_TRIGGER_LEVEL_CONFIGURATION>;
    MVR_TX_UNDO_ACTION_SET_TRIGGER_LEVEL(MVR_TX_TRIGGER_PROPERTIES_OWNER* editor, int level,
                                         PROPERTIES before, PROPERTIES after);
    bool undo() override { return m_editor->restore_properties(m_level, m_before.get()); }
    bool redo() override { return m_editor->restore_properties(m_level, m_after.get()); }

private:
    MVR_TX_TRIGGER_PROPERTIES_OWNER* m_editor;
    int m_level;
    PROPERTIES m_before;
    PROPERTIES m_after;
};

// --- tree movements: redo() carries the change out; see MVR_TX_UNDO_MANAGER::perform() ---

// The source returns to the place that it had when the step was made, and the front holder to its node. The
// holder may be null: then no top-level list is concerned.
class MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT : public MVR_TX_UNDO_ACTION_ATOMIC {
public:
    using NODE = MVR_TX_GENERIC_NODE_INTERFACE;
    using FRONT = MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE;

    bool undo() override;

protected:
    MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT(FRONT* front, NODE* target, NODE* source);
    // Makes `to` the first node of the top-level list when `from` is it now.
    void replace_front(NODE* from, NODE* to);
    // The source leaves its place.
    void leave_front();

    FRONT* m_front;
    NODE* m_target;
    NODE* m_source;

private:
    NODE* m_old_front;
    NODE* m_old_prev;
    NODE* m_old_next;
    NODE* m_old_parent;
};

// The source becomes the last child of the parent.
class MVR_TX_UNDO_ACTION_GENERIC_NODE_APPEND_CHILD : public MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT {
public:
    MVR_TX_UNDO_ACTION_GENERIC_NODE_APPEND_CHILD(FRONT* front, NODE* parent, NODE* source)
        : MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT(front, parent, source) {}
    bool redo() override;
};

class MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_BEFORE : public MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT {
public:
    MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_BEFORE(FRONT* front, NODE* target, NODE* source);
    bool redo() override;
};

// Without a target the source becomes the first node of an empty top-level list.
class MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_AFTER : public MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT {
public:
    MVR_TX_UNDO_ACTION_GENERIC_NODE_INSERT_AFTER(FRONT* front, NODE* target, NODE* source);
    bool redo() override;
};

class MVR_TX_UNDO_ACTION_GENERIC_NODE_REMOVE : public MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT {
public:
    MVR_TX_UNDO_ACTION_GENERIC_NODE_REMOVE(FRONT* front, NODE* source)
        : MVR_TX_UNDO_ACTION_GENERIC_NODE_MOVEMENT(front, nullptr, source) {}
    bool redo() override;
};

// --- values and names ---

// Make it before the change: it reads the old value itself.
class MVR_TX_UNDO_ACTION_ATTRIB_SET_VALUE : public MVR_TX_UNDO_ACTION_ATOMIC {
public:
    MVR_TX_UNDO_ACTION_ATTRIB_SET_VALUE(MVR_TX_GENERIC_NODE_INTERFACE* node, const char* name,
                                        const char* value);
    bool undo() override { return set(m_old_value); }
    bool redo() override { return set(m_new_value); }

private:
    bool set(const std::string& value);

    MVR_TX_GENERIC_NODE_INTERFACE* m_node;
    std::string m_name;
    std::string m_old_value;
    std::string m_new_value;
};

class MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_INSERT : public MVR_TX_UNDO_ACTION_ATOMIC {
public:
    MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_INSERT(MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* names,
                                               NOT_SO_UNIQ_NODE_NAME_INFO info);
    bool undo() override;
    bool redo() override;

private:
    MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* m_names;
    NOT_SO_UNIQ_NODE_NAME_INFO m_info;
};

class MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_ERASE : public MVR_TX_UNDO_ACTION_ATOMIC {
public:
    MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_ERASE(MVR_TX_TRIGGER_GEN2_NODE_NAME_SET* names,
                                              NOT_SO_UNIQ_NODE_NAME_INFO info);
    bool undo() override { return m_insert.redo(); }
    bool redo() override { return m_insert.undo(); }

private:
    MVR_TX_UNDO_ACTION_TRIGGER_NAME_SET_INSERT m_insert;
};
