/*
 * Estimates the logic elements a flow-control program takes by walking its node tree as a visitor.
 * The entry point resets the estimate and derives a multiplier from what is configurable, and only
 * then sends the visitor through the tree. The visits hand their costs to add() and read the
 * multiplier and the state machine from members, so they depend on the entry point having set
 * these first.
 */
#include "mvr_advanced_trigger_le_usage.h"

// The nodes of flow-control programs.

namespace {

// Four-input tables that select one of `count` choices.
long long get_selection_cost(int count) {
    long long cost = 0;
    // Each pass adds one level of tables, count / 4 rounded up, and goes on with count / 4 rounded
    // down. For 5 choices that is 2 tables, then 1, so 3. A single choice still costs 1, a count
    // of 0 nothing.
    for (; count >= 1; count /= 4)
        cost += count / 4 + (count % 4 != 0);
    return cost;
}

} // namespace

int MVR_ADVANCED_TRIGGER_LE_USAGE::get_flow_control_estimated_le_usage(
    PLV_FLOW_CONTROL_STATE_MACHINE* machine, int configurable, DEV_FAMILY_ENUM family) {
    m_estimate = 0;
    if (!machine) return 0;
    m_family = covert_device_family_type(family);
    m_state_machine = machine;
    // Has to be complete before accept(), as the visits multiply with it. Four states with
    // configurable transitions give 3 + 5 = 8.
    m_branch_multiplier = 3;
    if (configurable & PLV_CONFIG_STATE_TRANSITION) m_branch_multiplier += machine->get_state_count() + 1;
    if (configurable & PLV_CONFIG_COUNTER_ACTION)
        m_branch_multiplier += 3 * machine->get_counter_resource_count();
    if (configurable & PLV_CONFIG_FLAG_ACTION) m_branch_multiplier += machine->get_flag_resource_count();
    machine->accept(this);
    return m_estimate;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_STATE_MACHINE* node) {
    traverse_children(node);
    int states = node->get_state_count();
    add(states + 1);
    // With 3 states there are 5 choices and so 3 tables; a multiplier of 3 makes that 9.
    add(m_branch_multiplier * get_selection_cost(states + 2));
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_STATE_BODY* node) {
    traverse_children(node);
    int branches = node->get_input_count();
    // Staying in the state is one more choice, unless the last branch is always taken.
    PLV_ADVANCED_TRIGGER_BASE* last = node->get_input_connection_at(branches - 1);
    int choices = last && last->get_input_count() == 1 ? branches : branches + 1;
    // Three branches need 1 table if the last is always taken, otherwise 2, because a fourth
    // choice starts a second level.
    add(m_branch_multiplier * get_selection_cost(choices));
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_BRANCH* node) {
    traverse_children(node);
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_CONDITION* node) {
    traverse_children(node);
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_ACTION_LIST* node) {
    traverse_children(node);
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_ACTION_TRANSITION* node) {
    if (node->is_configurable_state_transition()) add(m_state_machine->get_state_count() + 1);
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_ACTION_TRIGGER* node) {
    if (node->get_post_fill_count() >= 0 && node->is_configurable_action())
        add(m_state_machine->get_post_fill_count_width());
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_ACTION_COUNTER* node) {
    if (node->is_configurable_action()) add(3);
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_ACTION_FLAG* node) {
    if (node->is_configurable_action()) add(1);
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_ACTION_STORE* node) {
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_RESOURCE_LIST* node) {
    // Counters and flags add their cost only while this is set, so one reached outside the list
    // adds nothing.
    m_is_in_resource_list = true;
    traverse_children(node);
    m_is_in_resource_list = false;
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_RESOURCE_COUNTER* node) {
    if (m_is_in_resource_list) add(2LL * node->get_output_width());
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_RESOURCE_FLAG* node) {
    if (m_is_in_resource_list) add(2);
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_FLOW_CONTROL_RESOURCE_CONDITION* node) {
    return node;
}
