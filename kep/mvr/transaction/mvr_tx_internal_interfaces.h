#pragma once

#include "mvr_tx_signal_set.h"
#include "mvr_tx_trigger.h"

#include <memory>

class MVR_DATA_INSTANCE;
class MVR_DATA_SIGNAL_SET;
class MVR_DATA_SIGNAL_VIEW;
class MVR_TX_CHANGE_STATUS;
class MVR_TX_GENERIC_NODE_FACTORY_INTERFACE;
class MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE;
class MVR_TX_INSTANCE;
class MVR_TX_SCRIPT_RECORDER;
class MVR_TX_SESSION;
class MVR_TX_UNDO_MANAGER;

// What only the transaction session calls on the editors of an instance. Loading replaces the editor's whole
// state and forgets the undo history.

class MVR_TX_SIGNAL_SET_INTERNAL_INTERFACE : public MVR_TX_SIGNAL_SET {
public:
    virtual bool init(MVR_DATA_SIGNAL_SET* signal_set) = 0;
    virtual bool init() = 0; // a new, empty signal set
    // Writes the editor into the model, into a new signal set where the old one no longer fits. With `flag`
    // an old one without logs is removed.
    virtual bool commit(MVR_DATA_INSTANCE* instance, bool flag) = 0;
    virtual MVR_DATA_SIGNAL_SET* get_data_signal_set() = 0; // null before the first commit of a new one
    virtual void set_instance_index(int index) = 0;
    // Where get_data_wire_index() looks for the rows; null: in the signal set that was committed last.
    virtual void set_sampled_signal_set(MVR_DATA_SIGNAL_SET* signal_set) = 0;
};

class MVR_TX_TRIGGER_INTERNAL_INTERFACE : public MVR_TX_TRIGGER {
public:
    virtual bool init(MVR_DATA_TRIGGER* trigger) = 0;
    virtual bool
    init(MVR_DATA_SIGNAL_VIEW* view) = 0; // the node list alone, for a signal set without trigger
    virtual bool init() = 0;              // a new, empty trigger
    // Call before asking what changed: conditions also change with what they name outside the instance, such
    // as the symbols of mnemonic tables.
    virtual void refresh_conditions() = 0;
    virtual bool commit(MVR_DATA_SIGNAL_SET* signal_set, bool flag) = 0;
    virtual void set_instance_index(int index) = 0;
    virtual int get_post_fill_count_width() const = 0;

    // An instance of the session, perhaps this one, has another name now, or is gone (null): trigger in and
    // out that are linked to it follow.
    virtual void instance_renamed(const char* old_name, const char* new_name) = 0;
    // After an init() that put older settings in place of the present ones: makes its links to other
    // instances agree with theirs.
    virtual void links_loaded() = 0;
};

// The two editors of an instance.
struct MVR_TX_INSTANCE_EDITORS {
    std::unique_ptr<MVR_TX_SIGNAL_SET_INTERNAL_INTERFACE> signal_set;
    std::unique_ptr<MVR_TX_TRIGGER_INTERNAL_INTERFACE> trigger;
};

// What the editors of an instance are made with. All of it outlives them, except the undo manager: it goes
// first, so the editors' destructors touch no history.
struct MVR_TX_INSTANCE_EDITORS_CONTEXT {
    MVR_TX_SESSION* session = nullptr;
    MVR_TX_INSTANCE* instance = nullptr;
    const char* instance_name = nullptr;
    MVR_DATA_SIGNAL_SET* data_signal_set = nullptr; // may be null
    MVR_DATA_TRIGGER* data_trigger = nullptr;       // may be null
    MVR_TX_UNDO_MANAGER* undo_manager = nullptr;
    MVR_TX_CHANGE_STATUS* change_status = nullptr;
    MVR_TX_TREE_OBJECT* prototype = nullptr; // may be null
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* node_factory = nullptr;
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* node_vec_front = nullptr;
    // For the first generation alone, whose data tab has nodes of its own.
    MVR_TX_GENERIC_NODE_FACTORY_INTERFACE* data_node_factory = nullptr;
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* data_node_vec_front = nullptr;
    MVR_TX_SCRIPT_RECORDER* script_recorder = nullptr;
    int instance_index = 0;
};

// These make and load the editors of their generation, tell each of the other, and have the undo manager
// rebuild the rows of both.
MVR_TX_INSTANCE_EDITORS mvr_tx_create_gen1_editors(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context);
MVR_TX_INSTANCE_EDITORS mvr_tx_create_gen2_editors(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context);
