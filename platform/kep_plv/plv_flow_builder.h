#pragma once

#include "plv_flow_control_factory.h"
#include "plv_flow_program.h"

#include <memory>

// Turns a program that was read without an error into the tree of nodes.
class PLV_FLOW_BUILDER {
public:
    explicit PLV_FLOW_BUILDER(const PLV_FLOW_CONTROL_FACTORY& factory)
        : m_factory(factory) {}

    // Null when the tree would be larger than any device can hold.
    std::unique_ptr<PLV_FLOW_CONTROL_STATE_MACHINE> build(const std::vector<PLV_FLOW_STATE>& states);

private:
    using NODE = std::unique_ptr<PLV_ADVANCED_TRIGGER_BASE>;

    NODE build_branch(const PLV_FLOW_BRANCH& branch);
    NODE build_action(const PLV_FLOW_ACTION& action);
    NODE build_condition(const PLV_FLOW_BRANCH& branch);
    NODE build_term(const PLV_FLOW_TERM& term);
    NODE build_comparison(const PLV_FLOW_TERM& term);
    NODE build_resources();
    bool is_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option) const;

    const PLV_FLOW_CONTROL_FACTORY& m_factory;
    int m_node_count = 0;
};
