#pragma once

#include "mvr_tx_generic_node.h"

#include <deque>

// Makes generic nodes with their attribute sets and owns them all: removed nodes live on for the undo
// history.
class MVR_TX_GENERIC_NODE_FACTORY_INTERFACE {
public:
    virtual ~MVR_TX_GENERIC_NODE_FACTORY_INTERFACE() = default;
    virtual MVR_TX_GENERIC_NODE_INTERFACE* create_node() = 0; // detached; never null
    virtual void delete_nodes() = 0;                          // all of them; the caller knows of no user
};

class MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT : public MVR_TX_GENERIC_NODE_FACTORY_INTERFACE {
public:
    MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT(const MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT&) = delete;
    MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT& operator=(const MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT&) = delete;

    MVR_TX_GENERIC_NODE_INTERFACE* create_node() override;
    void delete_nodes() override { m_nodes.clear(); }

protected:
    // Both may be null.
    MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT(MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* defaults,
                                         const char* type_name)
        : m_defaults(defaults)
        , m_type_name(type_name) {}

private:
    struct OWNED_NODE {
        explicit OWNED_NODE(MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* defaults)
            : attributes(defaults) {}
        MVR_TX_GENERIC_NODE_ATTRIBUTES attributes;
        MVR_TX_GENERIC_NODE node;
    };

    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* m_defaults;
    const char* m_type_name;
    std::deque<OWNED_NODE> m_nodes;
};

// Plain nodes.
class MVR_TX_SIMPLE_GENERIC_NODE_FACTORY : public MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT {
public:
    MVR_TX_SIMPLE_GENERIC_NODE_FACTORY();
};

// Signals and groups.
class MVR_TX_SIGNAL_VIEW_NODE_FACTORY_WITH_DEFAULT_ATTRIB : public MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT {
public:
    MVR_TX_SIGNAL_VIEW_NODE_FACTORY_WITH_DEFAULT_ATTRIB();
};

// The node of a trigger input, of type "trigger_in_editor".
class MVR_TX_TRIGGER_IN_NODE_FACTORY_WITH_DEFAULT_ATTRIB : public MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT {
public:
    MVR_TX_TRIGGER_IN_NODE_FACTORY_WITH_DEFAULT_ATTRIB();
};

// The node of a trigger output, of type "trigger_out_editor".
class MVR_TX_TRIGGER_OUT_NODE_FACTORY_WITH_DEFAULT_ATTRIB : public MVR_TX_GENERIC_NODE_FACTORY_ABSTRACT {
public:
    MVR_TX_TRIGGER_OUT_NODE_FACTORY_WITH_DEFAULT_ATTRIB();
};

// Stores the defaults of a trigger-in or trigger-out node on the node itself, where it has no value of its
// own, so that they are written to the session file.
void mvr_tx_store_default_attributes(MVR_TX_GENERIC_NODE_INTERFACE* trigger_in_or_out_node);
// Whether the node has no other values.
bool mvr_tx_has_default_attributes(MVR_TX_GENERIC_NODE_INTERFACE* trigger_in_or_out_node);
