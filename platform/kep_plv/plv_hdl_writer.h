#pragma once

#include "plv_advanced_trigger_nodes.h"

#include <string>

// Writes a condition as a hardware module: one wire for each node, registers where a node needs the past.
class PLV_HDL_WRITER final : public PLV_CONDITION_VISITOR {
public:
    // The text of module `name`, with the ports `acq_clk`, `acq_trigger_in` and `trigger_out`.
    std::string write(const std::string& name, PLV_ADVANCED_TRIGGER_BASE* root);

private:
    void* visit(PLV_ADVANCED_TRIGGER_EVENT_COUNTER* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_IMBPM* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_MBPM* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_CONCATENATE* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_INPUT_VARIABLE* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_INPUT_CONSTANT* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_INPUT_WIRE* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_OUTPUT* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_SHIFT* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_BITWISE* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_UNARY* node) override;
    void* visit(PLV_ADVANCED_TRIGGER_LOGICAL* node) override;

    // Names of the inputs' values, in index order.
    std::vector<std::string> write_inputs(PLV_ADVANCED_TRIGGER_BASE* node);
    // Declares the node's value, delayed as the node asks, and leaves its name in m_value.
    void* declare(PLV_ADVANCED_TRIGGER_BASE* node, const std::string& expression);
    std::string declare_wire(int width, const std::string& expression);
    // The value `count` clocks ago.
    std::string declare_registers(int width, const std::string& value, int count);
    std::string get_bit_test(const std::string& bit, char condition);
    void* write_comparison(PLV_ADVANCED_TRIGGER_BASE* node, int operation, bool is_signed);
    void* write_value(PLV_ADVANCED_TRIGGER_INPUT_VALUE* node);
    std::string make_name();

    std::string m_declarations;
    std::string m_updates;
    std::string m_value;
    int m_name_count = 0;
    int m_port_count = 1;
};
