#pragma once

#include "mvr_tx_generic_node_attributes.h"

#include <vector>

class MVR_TX_GENERIC_NODE_INTERFACE;
class MVR_TX_GENERIC_NODE_VECTORIZATION_INTERFACE;
class MVR_TX_UNDO_MANAGER;

// Access to the values of a node that records each change as an undo step. Lives on the stack for a few
// accesses.
class MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR : public MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE {
public:
    // Without an undo manager nothing is recorded.
    MVR_TX_GENERIC_NODE_ATTRIB_DECORATOR(MVR_TX_GENERIC_NODE_INTERFACE* node,
                                         MVR_TX_UNDO_MANAGER* undo_manager)
        : m_node(node)
        , m_undo_manager(undo_manager) {}

    const char* get_value(const char* name) override;
    // A null value counts as the empty text. With an undo manager true means changed and recorded; a value
    // that the node had not at all, not even as a default, is stored without a step and gives false. Where a
    // first value must be undoable, write it with MVR_TX_ATTRIB_VALUE_TYPE_ADAPTER.
    bool set_value(const char* name, const char* value) override;
    const std::set<std::string>* get_names() override;

private:
    MVR_TX_GENERIC_NODE_INTERFACE* m_node;
    MVR_TX_UNDO_MANAGER* m_undo_manager;
};

// The same for the node in a row of a tab. A row without a node reads as without values and takes none.
class MVR_TX_VECTERIZED_VIEW_NODE_ATTRIB_DECORATOR : public MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE {
public:
    using ROWS = std::vector<MVR_TX_GENERIC_NODE_INTERFACE*>;

    // `rows`, when given, spares the walk through the tree.
    MVR_TX_VECTERIZED_VIEW_NODE_ATTRIB_DECORATOR(MVR_TX_GENERIC_NODE_VECTORIZATION_INTERFACE* vectorization,
                                                 int row, const ROWS* rows, MVR_TX_UNDO_MANAGER* undo_manager)
        : m_vectorization(vectorization)
        , m_row(row)
        , m_rows(rows)
        , m_undo_manager(undo_manager) {}

    const char* get_value(const char* name) override;
    bool set_value(const char* name, const char* value) override;
    const std::set<std::string>* get_names() override;

private:
    MVR_TX_GENERIC_NODE_INTERFACE* find_node() const;

    MVR_TX_GENERIC_NODE_VECTORIZATION_INTERFACE* m_vectorization;
    int m_row;
    const ROWS* m_rows;
    MVR_TX_UNDO_MANAGER* m_undo_manager;
};
