/*
 * Turns the parsed states of a flow-control program into a tree of nodes. `build` goes from states
 * to branches, and each branch yields an optional condition and a list of actions; conditions are
 * built by recursion over their terms. Names are looked up again in the factory's maps, so these
 * must still hold what the program was parsed with. `m_node_count` runs through the whole walk and
 * is not set back, so a builder serves for one program.
 */
#include "plv_flow_builder.h"

#include "plv_flow_control_resource_name_map.h"

#include <algorithm>

namespace {

// Actions and terms count towards this limit. A term that several branches share is built anew for
// each of them, so a short text can give a large tree.
constexpr int MAXIMUM_NODES = 1000000;

using MAP = PLV_FLOW_CONTROL_RESOURCE_NAME_MAP;

int get_count(const MAP* map) {
    return map ? map->get_name_count() : 0;
}

// A start value keeps the bits that its resource has.
unsigned get_start_value(const MAP::ENTRY& entry) {
    // Shifting by 64 would be undefined, and the result is an `unsigned` anyway, hence the clamp.
    // With width 3 the mask is 7, so 13 becomes 5; width 0 gives 0.
    int width = std::clamp(entry.width, 0, 32);
    return static_cast<unsigned>(entry.value & ((1ULL << width) - 1));
}

// The name must be in the map, since the entry is used without a check. The parser refuses unknown
// names, and `build_resources` takes its names from the map itself.
template <class RESOURCE> std::unique_ptr<RESOURCE> make_resource(const MAP& map, const std::string& name) {
    const MAP::ENTRY& entry = *map.find_table_entry(name.c_str());
    return std::make_unique<RESOURCE>(name, entry.index, entry.width, get_start_value(entry));
}

} // namespace

std::unique_ptr<PLV_FLOW_CONTROL_STATE_MACHINE>
PLV_FLOW_BUILDER::build(const std::vector<PLV_FLOW_STATE>& states) {
    auto machine = std::make_unique<PLV_FLOW_CONTROL_STATE_MACHINE>(
        static_cast<int>(states.size()), get_count(m_factory.get_counter_name_map()),
        get_count(m_factory.get_flag_name_map()), m_factory.get_post_fill_count_width());
    for (const PLV_FLOW_STATE& state : states) {
        auto body = std::make_unique<PLV_FLOW_CONTROL_STATE_BODY>();
        body->set_name(state.name);
        for (const PLV_FLOW_BRANCH& branch : state.branches) {
            body->append_input(build_branch(branch));
            // The partly built machine is released here, and the caller reports the null result as
            // a program that is too large.
            if (m_node_count > MAXIMUM_NODES) return nullptr;
        }
        machine->append_input(std::move(body));
    }
    // The resource list goes last, so that the inputs before it are numbered like the states.
    machine->append_input(build_resources());
    return machine;
}

PLV_FLOW_BUILDER::NODE PLV_FLOW_BUILDER::build_branch(const PLV_FLOW_BRANCH& branch) {
    auto node = std::make_unique<PLV_FLOW_CONTROL_BRANCH>();
    if (!branch.conditions.empty()) node->append_input(build_condition(branch));
    auto actions = std::make_unique<PLV_FLOW_CONTROL_ACTION_LIST>();
    for (const PLV_FLOW_ACTION& action : branch.actions)
        actions->append_input(build_action(action));
    node->append_input(std::move(actions));
    return node;
}

PLV_FLOW_BUILDER::NODE PLV_FLOW_BUILDER::build_action(const PLV_FLOW_ACTION& action) {
    ++m_node_count;
    switch (action.kind) {
    case PLV_FLOW_ACTION::GOTO:
        return std::make_unique<PLV_FLOW_CONTROL_ACTION_TRANSITION>(
            action.target, is_configurable(PLV_CONFIG_STATE_TRANSITION));
    case PLV_FLOW_ACTION::STORE:
        return std::make_unique<PLV_FLOW_CONTROL_ACTION_STORE>(action.argument != 0);
    case PLV_FLOW_ACTION::COUNTER:
        return std::make_unique<PLV_FLOW_CONTROL_ACTION_COUNTER>(
            action.target, static_cast<PLV_FLOW_CONTROL_COUNTER_OPERATION>(action.argument),
            is_configurable(PLV_CONFIG_COUNTER_ACTION));
    case PLV_FLOW_ACTION::FLAG:
        return std::make_unique<PLV_FLOW_CONTROL_ACTION_FLAG>(action.target, action.argument != 0,
                                                              is_configurable(PLV_CONFIG_FLAG_ACTION));
    // Every other kind becomes a trigger. Its argument is the number of samples to take
    // afterwards, so the option for numerical values decides whether it can change.
    default:
        return std::make_unique<PLV_FLOW_CONTROL_ACTION_TRIGGER>(
            action.argument, action.kind == PLV_FLOW_ACTION::SEGMENT_TRIGGER,
            is_configurable(PLV_CONFIG_NUMERICAL_VALUE));
    }
}

PLV_FLOW_BUILDER::NODE PLV_FLOW_BUILDER::build_condition(const PLV_FLOW_BRANCH& branch) {
    auto condition = std::make_unique<PLV_FLOW_CONTROL_CONDITION>();
    if (branch.conditions.size() == 1) {
        condition->append_input(build_term(*branch.conditions.front()));
        return condition;
    }
    // Nested statements; no operator stands in the text that could change.
    auto all = std::make_unique<PLV_ADVANCED_TRIGGER_LOGICAL>(PLV_LTYPE_AND);
    for (const auto& term : branch.conditions)
        all->append_input(build_term(*term));
    condition->append_input(std::move(all));
    return condition;
}

PLV_FLOW_BUILDER::NODE PLV_FLOW_BUILDER::build_term(const PLV_FLOW_TERM& term) {
    ++m_node_count;
    switch (term.kind) {
    case PLV_FLOW_TERM::LEVEL:
        return make_resource<PLV_FLOW_CONTROL_RESOURCE_CONDITION>(*m_factory.get_condition_name_map(),
                                                                  term.name);
    case PLV_FLOW_TERM::FLAG:
        return make_resource<PLV_FLOW_CONTROL_RESOURCE_FLAG>(*m_factory.get_flag_name_map(), term.name);
    case PLV_FLOW_TERM::COMPARE:
        return build_comparison(term);
    default:
        break;
    }
    // What is left are the operators: `a && b` arrives as ALL and becomes an AND node with two
    // inputs, and whatever is neither ALL nor ANY becomes NOT.
    int operation = term.kind == PLV_FLOW_TERM::ALL   ? PLV_LTYPE_AND
                    : term.kind == PLV_FLOW_TERM::ANY ? PLV_LTYPE_OR
                                                      : PLV_LTYPE_NOT;
    // NOT takes one operand and cannot be exchanged for AND or OR, so it stays fixed whatever the
    // mask says.
    bool configurable = operation != PLV_LTYPE_NOT && is_configurable(PLV_CONFIG_LOGICAL_OPERATOR);
    auto node = std::make_unique<PLV_ADVANCED_TRIGGER_LOGICAL>(operation, configurable);
    // Past the limit the tree is thrown away, so it need not grow.
    for (const auto& operand : term.operands)
        if (m_node_count <= MAXIMUM_NODES) node->append_input(build_term(*operand));
    return node;
}

PLV_FLOW_BUILDER::NODE PLV_FLOW_BUILDER::build_comparison(const PLV_FLOW_TERM& term) {
    auto counter =
        make_resource<PLV_FLOW_CONTROL_RESOURCE_COUNTER>(*m_factory.get_counter_name_map(), term.name);
    // The width has to be read before the counter is moved into the node below, which leaves this
    // pointer null. The number gets the same width, so both sides of the comparison match.
    int width = counter->get_output_width();
    // A 64-bit value above the signed range turns negative here but keeps its bits: 2^64 - 1
    // becomes -1.
    auto value = static_cast<long long>(term.value);
    NODE node;
    if (is_configurable(PLV_CONFIG_COMPARISON_OPERATOR))
        node = std::make_unique<PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE>(term.comparison);
    else
        node = std::make_unique<PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT>(term.comparison);
    node->append_input(std::move(counter));
    if (is_configurable(PLV_CONFIG_NUMERICAL_VALUE))
        node->append_input(std::make_unique<PLV_ADVANCED_TRIGGER_INPUT_VARIABLE>(value, width));
    else
        node->append_input(std::make_unique<PLV_ADVANCED_TRIGGER_INPUT_CONSTANT>(value, width));
    return node;
}

// Makes nodes of its own instead of reusing those in the conditions, since each node has a single
// owner.
PLV_FLOW_BUILDER::NODE PLV_FLOW_BUILDER::build_resources() {
    auto list = std::make_unique<PLV_FLOW_CONTROL_RESOURCE_LIST>();
    const MAP* counters = m_factory.get_counter_name_map();
    for (int i = 0; i < get_count(counters); ++i)
        list->append_input(
            make_resource<PLV_FLOW_CONTROL_RESOURCE_COUNTER>(*counters, counters->get_name_at(i)));
    const MAP* flags = m_factory.get_flag_name_map();
    for (int i = 0; i < get_count(flags); ++i)
        list->append_input(make_resource<PLV_FLOW_CONTROL_RESOURCE_FLAG>(*flags, flags->get_name_at(i)));
    return list;
}

bool PLV_FLOW_BUILDER::is_configurable(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option) const {
    return (m_factory.get_runtime_configurable_option() & option) != 0;
}
