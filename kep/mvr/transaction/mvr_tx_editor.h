#pragma once

// What an editor would need to know about where it works; nothing asks for it yet.
class MVR_DATA_CONTEXT_INTERFACE {
public:
    virtual ~MVR_DATA_CONTEXT_INTERFACE() = default;
};

// Moves state between the generic node tree and the session model. Made on the stack for one load or commit.
class MVR_TX_EDITOR_INTERFACE {
public:
    virtual ~MVR_TX_EDITOR_INTERFACE() = default;
    virtual void set_data_context(MVR_DATA_CONTEXT_INTERFACE* context) = 0;
    virtual void load() = 0;   // model to tree
    virtual void commit() = 0; // tree to model
};

class MVR_TX_EDITOR_ABSTRACT : public MVR_TX_EDITOR_INTERFACE {
public:
    void set_data_context(MVR_DATA_CONTEXT_INTERFACE* context) override { m_data_context = context; }

private:
    MVR_DATA_CONTEXT_INTERFACE* m_data_context = nullptr;
};
