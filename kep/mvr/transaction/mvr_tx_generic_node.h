#pragma once

#include "mvr_tx_generic_node_attributes.h"

#include <string>

// A node of the tree in which the editors keep signals, groups and other presentation data: a type name (the
// element name in the session file), a text, links and named values. Nodes do not own each other: their
// factory does.
class MVR_TX_GENERIC_NODE_INTERFACE {
public:
    virtual ~MVR_TX_GENERIC_NODE_INTERFACE() = default;

    virtual MVR_TX_GENERIC_NODE_INTERFACE* get_prev_sibling() = 0;
    virtual MVR_TX_GENERIC_NODE_INTERFACE* get_next_sibling() = 0;
    virtual bool has_child() = 0;
    virtual MVR_TX_GENERIC_NODE_INTERFACE* get_first_child() = 0;
    virtual MVR_TX_GENERIC_NODE_INTERFACE* get_parent() = 0;

    // Each takes the other node from where it is first. Front holders are the caller's business.
    virtual bool insert_before(MVR_TX_GENERIC_NODE_INTERFACE* other) = 0;
    virtual bool insert_after(MVR_TX_GENERIC_NODE_INTERFACE* other) = 0;
    virtual bool append_child(MVR_TX_GENERIC_NODE_INTERFACE* other) = 0;
    // Detaches the node; its children stay with it.
    virtual bool remove() = 0;

    virtual const char* get_type_name() = 0;
    virtual bool set_type_name(const char* name) = 0;
    virtual const char* get_text() = 0;
    virtual bool set_text(const char* text) = 0;
    virtual MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* get_attributes() = 0;                // may be null
    virtual bool set_attributes(MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes) = 0; // not taken over
};

class MVR_TX_GENERIC_NODE : public MVR_TX_GENERIC_NODE_INTERFACE {
public:
    MVR_TX_GENERIC_NODE() = default;
    MVR_TX_GENERIC_NODE(const MVR_TX_GENERIC_NODE&) = delete;
    MVR_TX_GENERIC_NODE& operator=(const MVR_TX_GENERIC_NODE&) = delete;

    MVR_TX_GENERIC_NODE_INTERFACE* get_prev_sibling() override { return m_prev; }
    MVR_TX_GENERIC_NODE_INTERFACE* get_next_sibling() override { return m_next; }
    bool has_child() override { return m_first_child; }
    MVR_TX_GENERIC_NODE_INTERFACE* get_first_child() override { return m_first_child; }
    MVR_TX_GENERIC_NODE_INTERFACE* get_parent() override { return m_parent; }

    // The other node must be of this class too.
    bool insert_before(MVR_TX_GENERIC_NODE_INTERFACE* other) override;
    bool insert_after(MVR_TX_GENERIC_NODE_INTERFACE* other) override;
    bool append_child(MVR_TX_GENERIC_NODE_INTERFACE* other) override;
    bool remove() override;

    const char* get_type_name() override { return m_type_name.c_str(); }
    bool set_type_name(const char* name) override;
    const char* get_text() override { return m_text.c_str(); }
    bool set_text(const char* text) override;
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* get_attributes() override { return m_attributes; }
    bool set_attributes(MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* attributes) override;

private:
    void link(MVR_TX_GENERIC_NODE* parent, MVR_TX_GENERIC_NODE* prev, MVR_TX_GENERIC_NODE* next);

    MVR_TX_GENERIC_NODE* m_next = nullptr;
    MVR_TX_GENERIC_NODE* m_prev = nullptr;
    MVR_TX_GENERIC_NODE* m_first_child = nullptr;
    MVR_TX_GENERIC_NODE* m_last_child = nullptr;
    MVR_TX_GENERIC_NODE* m_parent = nullptr;
    MVR_TX_GENERIC_NODE_ATTRIBUTES_INTERFACE* m_attributes = nullptr;
    std::string m_type_name;
    std::string m_text;
};
