#pragma once

#include "plv_advanced_trigger_visitor.h"
#include "plv_constants.h"

#include <memory>
#include <string>
#include <vector>

// A node of a compiled condition or flow-control program. It owns its inputs.
class PLV_ADVANCED_TRIGGER_BASE {
public:
    PLV_ADVANCED_TRIGGER_BASE() = default;
    PLV_ADVANCED_TRIGGER_BASE(const PLV_ADVANCED_TRIGGER_BASE&) = delete;
    PLV_ADVANCED_TRIGGER_BASE& operator=(const PLV_ADVANCED_TRIGGER_BASE&) = delete;
    virtual ~PLV_ADVANCED_TRIGGER_BASE();

    virtual int get_input_count() const;
    // Width of the operands in bits (where they are joined, of all together).
    virtual int get_input_width() const;
    // Width of the node's value in bits.
    virtual int get_output_width() const;
    virtual PLV_NODE_TYPE get_node_type() const = 0;
    // Calls the visitor's operation for this kind of node and returns its result.
    virtual void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) = 0;

    int get_num_input_connections() const { return get_input_count(); }
    int get_width() const { return get_input_width(); }

    // The input, null when the index is out of range.
    PLV_ADVANCED_TRIGGER_BASE* get_input_connection_at(int index) const;
    // The node that consumes this one, null for a root.
    PLV_ADVANCED_TRIGGER_BASE* get_output_connection() const { return m_output; }
    // The label, or the wire's name; never null.
    const char* get_name() const { return m_name.c_str(); }
    // Registers behind the node's value: its pipeline stages, or the delay of its data.
    int get_delay() const { return m_pipeline_length + m_data_delay; }
    // Pipeline stages on the longest path from the inputs, plus 1 for the output register.
    int get_pipeline_latency() const;
    // The pipeline latency plus the delay that aligns the root with the other levels.
    int get_data_latency() const;

    int get_pipeline_length() const { return m_pipeline_length; }
    int get_data_delay() const { return m_data_delay; }
    // Nodes on the longest path from the inputs to this one.
    int get_depth() const { return m_depth; }

    // For those who build a tree.
    void append_input(std::unique_ptr<PLV_ADVANCED_TRIGGER_BASE> input);
    void set_name(const std::string& name) { m_name = name; }
    void set_pipeline_length(int stages) { m_pipeline_length = stages; }
    void set_data_delay(int delay) { m_data_delay = delay; }

protected:
    // Sum of the inputs' widths.
    int get_total_width() const;
    // Width of the first input, 0 without one.
    int get_first_width() const;

private:
    int get_pipeline_depth() const;

    std::vector<std::unique_ptr<PLV_ADVANCED_TRIGGER_BASE>> m_inputs;
    PLV_ADVANCED_TRIGGER_BASE* m_output = nullptr;
    std::string m_name;
    int m_pipeline_length = 0;
    int m_data_delay = 0;
    int m_depth = 1;
};

// The result of a condition, root of its tree.
class PLV_ADVANCED_TRIGGER_OUTPUT : public PLV_ADVANCED_TRIGGER_BASE {
public:
    // Registers that align this level with the slowest one.
    int get_modified_delay() const { return m_modified_delay; }
    void set_modified_delay(int delay) { m_modified_delay = delay; }

    int get_input_width() const override { return 1; }
    int get_output_width() const override { return 1; }
    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_OUTPUT; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_modified_delay = 0;
};

// One operation over any number of single bits.
class PLV_ADVANCED_TRIGGER_LOGICAL : public PLV_ADVANCED_TRIGGER_BASE {
public:
    explicit PLV_ADVANCED_TRIGGER_LOGICAL(int operation, bool configurable = false)
        : m_operation(operation)
        , m_is_configurable(configurable) {}

    // A PLV_ADVANCED_TRIGGER_LOGICAL_OPERATION.
    int get_operation() const { return m_operation; }
    // Whether the operation can change on the running device.
    bool is_configurable_operator() const { return m_is_configurable; }

    int get_input_width() const override { return 1; }
    int get_output_width() const override { return 1; }
    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_LOGICAL; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_operation;
    bool m_is_configurable;
};

// One operation over the bits of one value (a reduction).
class PLV_ADVANCED_TRIGGER_UNARY : public PLV_ADVANCED_TRIGGER_BASE {
public:
    explicit PLV_ADVANCED_TRIGGER_UNARY(int operation)
        : m_operation(operation) {}

    // A PLV_ADVANCED_TRIGGER_LOGICAL_OPERATION.
    int get_operation() const { return m_operation; }

    int get_output_width() const override { return 1; }
    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_UNARY; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_operation;
};

// One operation bit by bit over values of one width.
class PLV_ADVANCED_TRIGGER_BITWISE : public PLV_ADVANCED_TRIGGER_BASE {
public:
    explicit PLV_ADVANCED_TRIGGER_BITWISE(int operation)
        : m_operation(operation) {}

    // A PLV_ADVANCED_TRIGGER_LOGICAL_OPERATION.
    int get_operation() const { return m_operation; }

    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_BITWISE; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_operation;
};

// A comparison whose operation is built into the design.
class PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT : public PLV_ADVANCED_TRIGGER_BASE {
public:
    explicit PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT(int operation, int signed_mode = 0)
        : m_operation(operation)
        , m_signed_mode(signed_mode) {}

    // A PLV_ADVANCED_TRIGGER_COMPARE_OPERATION.
    int get_operation() const { return m_operation; }
    // 1 when the values are compared as signed numbers, else 0.
    int get_signed_mode() const { return m_signed_mode; }

    int get_output_width() const override { return 1; }
    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_COMPARE_CONSTANT; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_operation;
    int m_signed_mode;
};

// A comparison whose operation can change on the running device.
class PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE : public PLV_ADVANCED_TRIGGER_BASE {
public:
    explicit PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE(int operation, int signed_mode = 0)
        : m_operation(operation)
        , m_signed_mode(signed_mode) {}

    // A PLV_ADVANCED_TRIGGER_COMPARE_OPERATION.
    int get_operation() const { return m_operation; }
    // 1 when the values are compared as signed numbers, else 0.
    int get_signed_mode() const { return m_signed_mode; }

    int get_output_width() const override { return 1; }
    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_COMPARE_VARIABLE; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_operation;
    int m_signed_mode;
};

// A shift by a distance that can change on the running device.
class PLV_ADVANCED_TRIGGER_SHIFT : public PLV_ADVANCED_TRIGGER_BASE {
public:
    PLV_ADVANCED_TRIGGER_SHIFT(int operation, bool right, int amount)
        : m_operation(operation)
        , m_direction(right)
        , m_amount(amount) {}

    // A PLV_ADVANCED_TRIGGER_SHIFT_OPERATION.
    int get_operation() const { return m_operation; }
    int get_shift_amount() const { return m_amount; }
    // True for a shift to the right.
    bool get_shift_direction() const { return m_direction; }

    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_SHIFT; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_operation;
    bool m_direction;
    int m_amount;
};

// True once its input has occurred a number of times.
class PLV_ADVANCED_TRIGGER_EVENT_COUNTER : public PLV_ADVANCED_TRIGGER_BASE {
public:
    PLV_ADVANCED_TRIGGER_EVENT_COUNTER(int width, int value, int mode, bool hold)
        : m_counter_width(width)
        , m_counter_value(value)
        , m_mode(mode)
        , m_hold_status(hold) {}

    // A PLV_ADVANCED_TRIGGER_EVENT_COUNTER_MODE.
    int get_mode() const { return m_mode; }
    bool get_hold_status() const { return m_hold_status; }
    int get_counter_width() const { return m_counter_width; }
    int get_counter_value() const { return m_counter_value; }

    int get_input_width() const override { return 1; }
    int get_output_width() const override { return 1; }
    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_EVENT_COUNTER; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_counter_width;
    int m_counter_value;
    int m_mode;
    bool m_hold_status;
};

// Edge and level detector: each input bit must meet its pattern character (X, L or 0, H or 1, R, F, E).
class PLV_ADVANCED_TRIGGER_MBPM : public PLV_ADVANCED_TRIGGER_BASE {
public:
    explicit PLV_ADVANCED_TRIGGER_MBPM(const std::string& pattern)
        : m_pattern(pattern) {}

    const char* get_pattern() const { return m_pattern.c_str(); }

    int get_input_width() const override { return get_total_width(); }
    int get_output_width() const override { return 1; }
    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_MBPM; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    std::string m_pattern;
};

// Detector over trigger nodes that may be routed after the compilation. It has no inputs; without a node it
// is always true.
class PLV_ADVANCED_TRIGGER_IMBPM : public PLV_ADVANCED_TRIGGER_BASE {
public:
    // `ports` holds the port of each pattern character, `node_count` and `incremental_count` the numbers of
    // all trigger nodes and of the incrementally routed ones.
    PLV_ADVANCED_TRIGGER_IMBPM(const std::string& pattern, std::vector<int> ports, int node_count,
                               int incremental_count)
        : m_pattern(pattern)
        , m_ports(std::move(ports))
        , m_node_count(node_count)
        , m_incremental_count(incremental_count) {}

    const char* get_pattern() const { return m_pattern.c_str(); }
    const std::vector<int>& get_ports() const { return m_ports; }
    int get_num_nodes() const { return m_node_count; }
    int get_num_incremental_nodes() const { return m_incremental_count; }

    int get_input_width() const override { return static_cast<int>(m_pattern.size()); }
    int get_output_width() const override { return 1; }
    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_IMBPM; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    std::string m_pattern;
    std::vector<int> m_ports;
    int m_node_count;
    int m_incremental_count;
};

// A bus. Input 0 is the least significant one, the last in the text.
class PLV_ADVANCED_TRIGGER_CONCATENATE : public PLV_ADVANCED_TRIGGER_BASE {
public:
    int get_input_width() const override { return get_total_width(); }
    int get_output_width() const override { return get_total_width(); }
    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_CONCATENATE; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }
};

// An input of the trigger.
class PLV_ADVANCED_TRIGGER_INPUT_WIRE : public PLV_ADVANCED_TRIGGER_BASE {
public:
    PLV_ADVANCED_TRIGGER_INPUT_WIRE(const std::string& name, int port)
        : m_port(port) {
        set_name(name);
    }

    int get_port() const { return m_port; }

    int get_input_width() const override { return 1; }
    int get_output_width() const override { return 1; }
    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_INPUT_WIRE; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }

private:
    int m_port;
};

// A number, as wide as the values that it meets.
class PLV_ADVANCED_TRIGGER_INPUT_VALUE : public PLV_ADVANCED_TRIGGER_BASE {
public:
    // Width 0 stands for a width that is not known yet.
    explicit PLV_ADVANCED_TRIGGER_INPUT_VALUE(long long value, int width = 0);

    long long get_value() const { return m_value; }
    // A negative number continues its sign beyond 64 bits.
    bool get_bit(int bit) const;
    void set_width(int width) { m_width = width; }
    // The bits it takes to hold the number.
    int get_minimum_width() const { return m_minimum_width; }
    // The number was written without a sign: its highest bit is none.
    void set_unsigned();

    int get_input_width() const override { return m_width; }
    int get_output_width() const override { return m_width; }

private:
    long long m_value;
    bool m_is_negative;
    int m_width;
    int m_minimum_width;
};

// A number that is built into the design.
class PLV_ADVANCED_TRIGGER_INPUT_CONSTANT : public PLV_ADVANCED_TRIGGER_INPUT_VALUE {
public:
    using PLV_ADVANCED_TRIGGER_INPUT_VALUE::PLV_ADVANCED_TRIGGER_INPUT_VALUE;

    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_INPUT_CONSTANT; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }
};

// A number that can change on the running device.
class PLV_ADVANCED_TRIGGER_INPUT_VARIABLE : public PLV_ADVANCED_TRIGGER_INPUT_VALUE {
public:
    using PLV_ADVANCED_TRIGGER_INPUT_VALUE::PLV_ADVANCED_TRIGGER_INPUT_VALUE;

    PLV_NODE_TYPE get_node_type() const override { return PLV_NODE_INPUT_VARIABLE; }
    void* accept(PLV_ADVANCED_TRIGGER_VISITOR* visitor) override { return visitor->visit(this); }
};
