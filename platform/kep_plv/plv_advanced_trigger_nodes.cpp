/*
 * Implements what the node kinds share: ownership of inputs, links to the consumer, widths,
 * latencies and the bits of numbers. Trees grow from the leaves up through append_input(), while
 * widths and latencies are computed by recursion over the inputs on each call.
 */
#include "plv_advanced_trigger_nodes.h"

#include "plv_number.h"

#include <algorithm>
#include <zyl_msg.h>

void PLV_CONDITION_VISITOR::refuse() {
    MSG_INTERNAL_ERROR("Invalid visiting object", "PLV");
}

PLV_ADVANCED_TRIGGER_BASE::~PLV_ADVANCED_TRIGGER_BASE() = default;

int PLV_ADVANCED_TRIGGER_BASE::get_input_count() const {
    return static_cast<int>(m_inputs.size());
}

int PLV_ADVANCED_TRIGGER_BASE::get_input_width() const {
    return get_first_width();
}

int PLV_ADVANCED_TRIGGER_BASE::get_output_width() const {
    return get_input_width();
}

PLV_ADVANCED_TRIGGER_BASE* PLV_ADVANCED_TRIGGER_BASE::get_input_connection_at(int index) const {
    if (index < 0 || index >= static_cast<int>(m_inputs.size())) return nullptr;
    return m_inputs[index].get();
}

int PLV_ADVANCED_TRIGGER_BASE::get_pipeline_latency() const {
    return get_pipeline_depth() + 1;
}

int PLV_ADVANCED_TRIGGER_BASE::get_data_latency() const {
    // The aligning delay is kept at the root only, so an inner node climbs to it.
    const PLV_ADVANCED_TRIGGER_BASE* root = this;
    while (root->m_output)
        root = root->m_output;
    auto output = dynamic_cast<const PLV_ADVANCED_TRIGGER_OUTPUT*>(root);
    return get_pipeline_latency() + (output ? output->get_modified_delay() : 0);
}

void PLV_ADVANCED_TRIGGER_BASE::append_input(std::unique_ptr<PLV_ADVANCED_TRIGGER_BASE> input) {
    input->m_output = this;
    // Nodes above are not updated, so an input needs its own inputs before it is appended here.
    m_depth = std::max(m_depth, input->m_depth + 1);
    m_inputs.push_back(std::move(input));
}

int PLV_ADVANCED_TRIGGER_BASE::get_total_width() const {
    int width = 0;
    for (const auto& input : m_inputs)
        width += input->get_output_width();
    return width;
}

int PLV_ADVANCED_TRIGGER_BASE::get_first_width() const {
    return m_inputs.empty() ? 0 : m_inputs.front()->get_output_width();
}

int PLV_ADVANCED_TRIGGER_BASE::get_pipeline_depth() const {
    // Inputs with depths 2 and 0 below a node of 1 stage give 3, hence a latency of 4.
    int depth = 0;
    for (const auto& input : m_inputs)
        depth = std::max(depth, input->get_pipeline_depth());
    return depth + m_pipeline_length;
}

PLV_ADVANCED_TRIGGER_INPUT_VALUE::PLV_ADVANCED_TRIGGER_INPUT_VALUE(long long value, int width)
    : m_value(value)
    , m_is_negative(value < 0)
    , m_width(width)
    , m_minimum_width(plv_get_width(value)) {}

void PLV_ADVANCED_TRIGGER_INPUT_VALUE::set_unsigned() {
    // With all 64 bits set the stored value is -1; clearing the sign makes bit 64 and those above
    // read as 0.
    m_is_negative = false;
    m_minimum_width = plv_get_unsigned_width(static_cast<unsigned long long>(m_value));
}

bool PLV_ADVANCED_TRIGGER_INPUT_VALUE::get_bit(int bit) const {
    // Shifting a 64-bit value by 64 or more is undefined, so higher bits come from the sign.
    if (bit < 64) return static_cast<unsigned long long>(m_value) >> bit & 1;
    return m_is_negative;
}
