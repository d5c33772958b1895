#pragma once

#include <functional>
#include <memory>
#include <string>

class MVR_DATA_MNEMONICS;
class MVR_DATA_STRING_PAIR_VEC;
class MVR_DATA_TRIGGER_ADV_TREE_OBJ;
class MVR_TX_TRIGGER;
class PLV_ADVANCED_TRIGGER_FACTORY;

// What a state machine held at some time, for undo. It must not outlive the object.
class MVR_TX_TREE_SNAPSHOT {
public:
    virtual ~MVR_TX_TREE_SNAPSHOT() = default;
    virtual void restore() = 0;
    virtual bool is_current() const = 0; // whether the object holds the same now
};

// A node of the tree that the editor shows for an advanced condition or a state machine. The editor derives
// its objects from this; the transaction layer makes them through a prototype and moves their attributes to
// and from the session file.
class MVR_TX_TREE_OBJECT {
public:
    virtual ~MVR_TX_TREE_OBJECT() = default;

    virtual MVR_TX_TREE_OBJECT* get_child_object(int index) = 0;
    virtual int get_child_count() = 0;
    // A new child, owned by this object. The prototype makes a state machine for kind 1, else a condition.
    virtual MVR_TX_TREE_OBJECT* create_child_object(int kind) = 0;
    virtual bool delete_child_object(MVR_TX_TREE_OBJECT* child) = 0; // false when it is not a child
    // Writes the expression of a trigger's condition; levels count from 1. False when there is no valid one.
    virtual bool get_equation(std::string& equation, MVR_DATA_MNEMONICS* mnemonics, MVR_TX_TRIGGER* trigger,
                              int level_number, bool power_up_view) = 0;
    // Copies this subtree's conditions between the normal and the power-up trigger.
    virtual bool duplicate_trigger(bool flag) = 0;
    // Reports each attribute with add_attribute().
    virtual void write_attributes() = 0;
    // Builds the children from a compiled expression. A second one is the power-up trigger's.
    virtual void generate_tree(PLV_ADVANCED_TRIGGER_FACTORY* factory) = 0;
    virtual void read_attribute(const char* name, const char* value) = 0;
    virtual std::unique_ptr<MVR_TX_TREE_SNAPSHOT> take_snapshot();
    // Does as duplicate_trigger(). The result takes that back, and tells whether the condition then differs
    // from the one that the session has.
    virtual std::function<bool()> duplicate_undoably(bool flag);

    // Appends the object's attributes to the list.
    void get_attributes(MVR_DATA_STRING_PAIR_VEC* list);
    // Hands the object each attribute of the list.
    void set_attributes(MVR_DATA_STRING_PAIR_VEC* list);
    // Takes over the attributes that were saved, and makes the children that were.
    void read_tree(const MVR_DATA_TRIGGER_ADV_TREE_OBJ& saved);

protected:
    void add_attribute(const char* name, const char* value);

private:
    MVR_DATA_STRING_PAIR_VEC* m_attributes = nullptr; // receives attributes during get_attributes()
};
