#pragma once

#include "plv_advanced_trigger_nodes.h"

// Base of the nodes that only flow-control programs have.
class PLV_FLOW_CONTROL_BASE : public PLV_ADVANCED_TRIGGER_BASE {
public:
    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_FLOW_CONTROL; }
};

// Something a program refers to by name, with its number in the order of declaration.
class PLV_FLOW_CONTROL_RESOURCE : public PLV_FLOW_CONTROL_BASE {
public:
    PLV_FLOW_CONTROL_RESOURCE(const std::string& name, int index, int width, unsigned initial_value)
        : m_index(index)
        , m_width(width)
        , m_initial_value(initial_value) {
        set_name(name);
    }

    int get_index() const { return m_index; }
    unsigned get_initial_value() const { return m_initial_value; }

    int get_input_width() const override { return m_width; }
    int get_output_width() const override { return m_width; }

private:
    int m_index;
    int m_width;
    unsigned m_initial_value;
};

// The condition of a trigger level.
class PLV_FLOW_CONTROL_RESOURCE_CONDITION : public PLV_FLOW_CONTROL_RESOURCE {
public:
    using PLV_FLOW_CONTROL_RESOURCE::PLV_FLOW_CONTROL_RESOURCE;
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }
};

class PLV_FLOW_CONTROL_RESOURCE_FLAG : public PLV_FLOW_CONTROL_RESOURCE {
public:
    using PLV_FLOW_CONTROL_RESOURCE::PLV_FLOW_CONTROL_RESOURCE;
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }
};

class PLV_FLOW_CONTROL_RESOURCE_COUNTER : public PLV_FLOW_CONTROL_RESOURCE {
public:
    using PLV_FLOW_CONTROL_RESOURCE::PLV_FLOW_CONTROL_RESOURCE;
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }
};

// The counters and then the flags that the state machine has, used by the program or not.
class PLV_FLOW_CONTROL_RESOURCE_LIST : public PLV_FLOW_CONTROL_BASE {
public:
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }
};

// Starts or stops storing samples.
class PLV_FLOW_CONTROL_ACTION_STORE : public PLV_FLOW_CONTROL_BASE {
public:
    explicit PLV_FLOW_CONTROL_ACTION_STORE(bool start)
        : m_is_start(start) {}

    bool is_start() const { return m_is_start; }

    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    bool m_is_start;
};

// Goes to another state.
class PLV_FLOW_CONTROL_ACTION_TRANSITION : public PLV_FLOW_CONTROL_BASE {
public:
    PLV_FLOW_CONTROL_ACTION_TRANSITION(int state, bool configurable)
        : m_state(state)
        , m_is_configurable(configurable) {}

    // Number of the state to go to.
    int get_state() const { return m_state; }
    bool is_configurable_state_transition() const { return m_is_configurable; }

    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_state;
    bool m_is_configurable;
};

// Triggers the acquisition, or one segment of it.
class PLV_FLOW_CONTROL_ACTION_TRIGGER : public PLV_FLOW_CONTROL_BASE {
public:
    PLV_FLOW_CONTROL_ACTION_TRIGGER(int post_fill_count, bool segment, bool configurable)
        : m_post_fill_count(post_fill_count)
        , m_is_segment(segment)
        , m_is_configurable(configurable) {}

    // Samples to take after the trigger, -1 for none given.
    int get_post_fill_count() const { return m_post_fill_count; }
    bool is_segment() const { return m_is_segment; }
    bool is_configurable_action() const { return m_is_configurable; }

    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_post_fill_count;
    bool m_is_segment;
    bool m_is_configurable;
};

// Sets or resets a flag.
class PLV_FLOW_CONTROL_ACTION_FLAG : public PLV_FLOW_CONTROL_BASE {
public:
    PLV_FLOW_CONTROL_ACTION_FLAG(int flag, bool set, bool configurable)
        : m_flag(flag)
        , m_is_set(set)
        , m_is_configurable(configurable) {}

    int get_flag() const { return m_flag; }
    bool is_set() const { return m_is_set; }
    bool is_configurable_action() const { return m_is_configurable; }

    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_flag;
    bool m_is_set;
    bool m_is_configurable;
};

// Increments, decrements or clears a counter.
class PLV_FLOW_CONTROL_ACTION_COUNTER : public PLV_FLOW_CONTROL_BASE {
public:
    PLV_FLOW_CONTROL_ACTION_COUNTER(int counter, PLV_FLOW_CONTROL_COUNTER_OPERATION operation,
                                    bool configurable)
        : m_counter(counter)
        , m_operation(operation)
        , m_is_configurable(configurable) {}

    int get_counter() const { return m_counter; }
    PLV_FLOW_CONTROL_COUNTER_OPERATION get_operation() const { return m_operation; }
    bool is_configurable_action() const { return m_is_configurable; }

    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_counter;
    PLV_FLOW_CONTROL_COUNTER_OPERATION m_operation;
    bool m_is_configurable;
};

// What a branch does, in order.
class PLV_FLOW_CONTROL_ACTION_LIST : public PLV_FLOW_CONTROL_BASE {
public:
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }
};

// Inputs: a condition and an action list, or the action list alone when the branch is always taken.
class PLV_FLOW_CONTROL_BRANCH : public PLV_FLOW_CONTROL_BASE {
public:
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }
};

// The expression that a branch asks.
class PLV_FLOW_CONTROL_CONDITION : public PLV_FLOW_CONTROL_BASE {
public:
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }
};

// One state; its inputs are its branches, the first that applies is taken.
class PLV_FLOW_CONTROL_STATE_BODY : public PLV_FLOW_CONTROL_BASE {
public:
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }
};

// Root of a program; its inputs are the states' bodies and then the resource list.
class PLV_FLOW_CONTROL_STATE_MACHINE : public PLV_FLOW_CONTROL_BASE {
public:
    PLV_FLOW_CONTROL_STATE_MACHINE(int states, int counters, int flags, int post_fill_count_width)
        : m_state_count(states)
        , m_counter_count(counters)
        , m_flag_count(flags)
        , m_post_fill_count_width(post_fill_count_width) {}

    int get_state_count() const { return m_state_count; }
    int get_counter_resource_count() const { return m_counter_count; }
    int get_flag_resource_count() const { return m_flag_count; }
    int get_post_fill_count_width() const { return m_post_fill_count_width; }

    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_state_count;
    int m_counter_count;
    int m_flag_count;
    int m_post_fill_count_width;
};
