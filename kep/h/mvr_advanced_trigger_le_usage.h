#pragma once

#include <kep_plv.h>
#include <wux_dev_enum.h>

// A row of the estimator's tables.
enum MVR_DEVICE_FAMILY : int {
    MVR_DEVICE_FAMILY_0 = 0,
    MVR_DEVICE_FAMILY_1 = 1,
    MVR_DEVICE_FAMILY_2 = 2,
    MVR_DEVICE_FAMILY_3 = 3,
    MVR_DEVICE_FAMILY_4 = 4,
    MVR_DEVICE_FAMILY_5 = 5,
    // Every family without a row of its own.
    MVR_DEVICE_FAMILY_OTHER = 6,
};

// Estimates the logic elements that a compiled trigger condition or flow-control program will cost.
class MVR_ADVANCED_TRIGGER_LE_USAGE final : public PLV_ADVANCED_TRIGGER_VISITOR {
public:
    MVR_ADVANCED_TRIGGER_LE_USAGE() = default;

    // Logic elements of one condition; `output` must not be null.
    int get_estimated_le_usage(PLV_ADVANCED_TRIGGER_OUTPUT* output, DEV_FAMILY_ENUM family);
    // The same with the table row given.
    int get_estimated_le_usage(PLV_ADVANCED_TRIGGER_OUTPUT* output, MVR_DEVICE_FAMILY family);
    // Logic elements of a flow-control program, 0 for none. `configurable` is a mask of
    // PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION.
    int get_flow_control_estimated_le_usage(PLV_FLOW_CONTROL_STATE_MACHINE* machine, int configurable,
                                            DEV_FAMILY_ENUM family);

    // Each adds the cost of its node, after that of the node's inputs.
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

private:
    MVR_DEVICE_FAMILY covert_device_family_type(DEV_FAMILY_ENUM family);
    int translate_to_index(MVR_DEVICE_FAMILY family);
    void traverse_children(PLV_ADVANCED_TRIGGER_BASE* node);
    void add(long long cost);
    long long get_pattern_match_cost(int pipeline, int size);

    int m_estimate = 0;
    MVR_DEVICE_FAMILY m_family = MVR_DEVICE_FAMILY_0;
    PLV_FLOW_CONTROL_STATE_MACHINE* m_state_machine = nullptr;
    bool m_is_in_resource_list = false;
    int m_branch_multiplier = 0;
};
