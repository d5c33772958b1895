#pragma once

#include "mvr_data_global_enum.h"

#include <vector>

class MVR_TX_GENERIC_NODE_INTERFACE;

// Holds the first node of a top-level list, which has no parent that would know it. Whoever inserts before
// the first node, or removes it, sets the new one; the undo steps for tree movements do.
class MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE {
public:
    virtual ~MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE() = default;
    virtual MVR_TX_GENERIC_NODE_INTERFACE* get_front() = 0; // null for an empty list
    virtual void set_front(MVR_TX_GENERIC_NODE_INTERFACE* node) = 0;
};

class MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT : public MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE {
public:
    MVR_TX_GENERIC_NODE_INTERFACE* get_front() override { return m_front; }
    void set_front(MVR_TX_GENERIC_NODE_INTERFACE* node) override { m_front = node; }

private:
    MVR_TX_GENERIC_NODE_INTERFACE* m_front = nullptr;
};

// The rows of one tab: the nodes of the tree that it shows, groups before their members.
class MVR_TX_GENERIC_NODE_VECTORIZATION_INTERFACE {
public:
    virtual ~MVR_TX_GENERIC_NODE_VECTORIZATION_INTERFACE() = default;
    virtual void set_front(MVR_TX_GENERIC_NODE_INTERFACE* node) = 0;
    virtual MVR_TX_GENERIC_NODE_INTERFACE* get_front() = 0;
    // Null for a row that does not exist. Walks the tree: who reads many rows collects them instead.
    virtual MVR_TX_GENERIC_NODE_INTERFACE* get_node_at(int row) = 0;
    virtual MVR_TX_GENERIC_NODE_INTERFACE* get_node(int row) = 0;
};

class MVR_TX_NODE_VECTORIZATION_ABSTRACT : public MVR_TX_GENERIC_NODE_VECTORIZATION_INTERFACE {
public:
    void set_front(MVR_TX_GENERIC_NODE_INTERFACE* node) override { m_front->set_front(node); }
    MVR_TX_GENERIC_NODE_INTERFACE* get_front() override { return m_front->get_front(); }
    MVR_TX_GENERIC_NODE_INTERFACE* get_node(int row) override { return get_node_at(row); }

protected:
    explicit MVR_TX_NODE_VECTORIZATION_ABSTRACT(MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* front);

private:
    MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* m_front;
};

// Nodes with trigger conditions.
class MVR_TX_NODE_VECTORIZATION_SETUP_TAB : public MVR_TX_NODE_VECTORIZATION_ABSTRACT {
public:
    explicit MVR_TX_NODE_VECTORIZATION_SETUP_TAB(MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* front)
        : MVR_TX_NODE_VECTORIZATION_ABSTRACT(front) {}
    MVR_TX_GENERIC_NODE_INTERFACE* get_node_at(int row) override;
    // All rows at once.
    static std::vector<MVR_TX_GENERIC_NODE_INTERFACE*> collect(MVR_TX_GENERIC_NODE_INTERFACE* front);
};

// Captured nodes.
class MVR_TX_NODE_VECTORIZATION_DATA_TAB : public MVR_TX_NODE_VECTORIZATION_ABSTRACT {
public:
    explicit MVR_TX_NODE_VECTORIZATION_DATA_TAB(MVR_TX_GENERIC_NODE_VECTORIZATION_FRONT_INTERFACE* front)
        : MVR_TX_NODE_VECTORIZATION_ABSTRACT(front) {}
    MVR_TX_GENERIC_NODE_INTERFACE* get_node_at(int row) override;
    static std::vector<MVR_TX_GENERIC_NODE_INTERFACE*> collect(MVR_TX_GENERIC_NODE_INTERFACE* front);
};

// A walk over a two-level tree, groups before their members, that ends with a null node.
class MVR_TX_GENERIC_NODE_ITERATOR {
public:
    explicit MVR_TX_GENERIC_NODE_ITERATOR(MVR_TX_GENERIC_NODE_INTERFACE* node)
        : m_node(node) {}

    MVR_TX_GENERIC_NODE_INTERFACE* get() const { return m_node; }
    bool is_end() const { return !m_node; }
    MVR_TX_GENERIC_NODE_INTERFACE* next();

    // Whether a tab shows a node. A group is shown when one of its members is, whatever its own marks say.
    static bool is_setup_tab_node(MVR_TX_GENERIC_NODE_INTERFACE* node);
    static bool is_data_tab_node(MVR_TX_GENERIC_NODE_INTERFACE* node);

    // The next node of a kind; the first one may be the current node. Inputs are signals of the setup tab.
    MVR_TX_GENERIC_NODE_INTERFACE* first_setup_tab_node();
    MVR_TX_GENERIC_NODE_INTERFACE* next_setup_tab_node();
    MVR_TX_GENERIC_NODE_INTERFACE* first_data_tab_node();
    MVR_TX_GENERIC_NODE_INTERFACE* next_data_tab_node();
    MVR_TX_GENERIC_NODE_INTERFACE* first_trigger_input();
    MVR_TX_GENERIC_NODE_INTERFACE* next_trigger_input();
    MVR_TX_GENERIC_NODE_INTERFACE* first_storage_input();
    MVR_TX_GENERIC_NODE_INTERFACE* next_storage_input();

    // About the current node, which must exist.
    bool is_group_node() const;
    bool is_group_member() const;
    bool is_first_group_member() const;
    bool is_last_group_member() const;
    bool is_only_group_member() const;
    bool is_leaf_node() const;
    bool is_standalone_node() const;
    MVR_DATA_NODE_DISPLAY_TYPE get_display_type() const;

private:
    MVR_TX_GENERIC_NODE_INTERFACE* next_input(const char* flag);
    MVR_TX_GENERIC_NODE_INTERFACE* first_input(const char* flag);

    MVR_TX_GENERIC_NODE_INTERFACE* m_node;
};
