#pragma once

#include "plv_flow_control_nodes.h"

#include <string>

// Walks a tree once and writes down, in one fixed order, what is built into the design and apart from it the
// values that can change on the running device. Labels and names are in neither.
class PLV_SUMMARY final : public PLV_ADVANCED_TRIGGER_VISITOR {
public:
    explicit PLV_SUMMARY(PLV_ADVANCED_TRIGGER_BASE* root) { root->accept(this); }

    // '0' and '1' characters, numbers least significant bit first; their count follows from the structure.
    const std::string& get_values() const { return m_values; }

    // What must be compiled; with `power_up` also the values, which the design then starts with.
    std::string get_checksum_text(bool power_up) const;

private:
    void* visit(PLV_FLOW_CONTROL_RESOURCE_CONDITION* node) override;
    void* visit(PLV_FLOW_CONTROL_RESOURCE_FLAG* node) override;
    void* visit(PLV_FLOW_CONTROL_RESOURCE_COUNTER* node) override;
    void* visit(PLV_FLOW_CONTROL_RESOURCE_LIST* node) override;
    void* visit(PLV_FLOW_CONTROL_ACTION_STORE* node) override;
    void* visit(PLV_FLOW_CONTROL_ACTION_TRANSITION* node) override;
    void* visit(PLV_FLOW_CONTROL_ACTION_TRIGGER* node) override;
    void* visit(PLV_FLOW_CONTROL_ACTION_FLAG* node) override;
    void* visit(PLV_FLOW_CONTROL_ACTION_COUNTER* node) override;
    void* visit(PLV_FLOW_CONTROL_ACTION_LIST* node) override;
    void* visit(PLV_FLOW_CONTROL_BRANCH* node) override;
    void* visit(PLV_FLOW_CONTROL_CONDITION* node) override;
    void* visit(PLV_FLOW_CONTROL_STATE_BODY* node) override;
    void* visit(PLV_FLOW_CONTROL_STATE_MACHINE* node) override;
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

    // Writes the kind, the numbers that are fixed in the design, the delays and then the inputs.
    void* write(PLV_ADVANCED_TRIGGER_BASE* node, const char* kind,
                std::initializer_list<long long> fixed = {});
    void write_value(unsigned long long value, int width);

    std::string m_structure;
    std::string m_values;
    int m_state_count = 0;
    int m_post_fill_count_width = 0;
};
