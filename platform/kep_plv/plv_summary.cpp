/*
 * Turns a trigger tree into two texts in one walk, depth first. A visit method first appends the
 * values that may change to m_values, then calls write(), which appends the kind and the fixed
 * numbers to m_structure and goes on to the inputs. A node's values therefore stand before those
 * of its inputs, and the order of calls within a visit is part of the format. Where a node can be
 * either fixed or configurable, the two forms have different kinds, such as step and anystep,
 * because they add different numbers of values.
 */
#include "plv_summary.h"

#include "plv_condition_code.h"
#include "plv_number.h"

#include <algorithm>

namespace {

// A rotation comes round after the width; any other shift has moved everything out by then.
int get_effective_distance(const PLV_ADVANCED_TRIGGER_SHIFT& node) {
    // At least 1, as the remainder below can't be taken by 0. With a width of 8 and an amount of
    // 11, a rotation gives 3 and any other shift 8.
    int width = std::max(node.get_input_width(), 1);
    if (node.get_operation() == PLV_STYPE_ROTATE) return node.get_shift_amount() % width;
    return std::min(node.get_shift_amount(), width);
}

} // namespace

// Without the values, two trees that differ only in them give the same text, so a change of values
// alone doesn't call for compiling.
std::string PLV_SUMMARY::get_checksum_text(bool power_up) const {
    return power_up ? m_structure + '=' + m_values : m_structure;
}

// A node reads as its kind, numbers with dots between, @ and the data delay, # and the pipeline
// length, then its inputs in brackets. For example, a reduce with the numbers 2 and 8, a delay of
// 1 and port 5 as its input is reduce2.8@1(w5). Delays of 0 are left out, and so are the brackets
// when there are no inputs.
void* PLV_SUMMARY::write(PLV_ADVANCED_TRIGGER_BASE* node, const char* kind,
                         std::initializer_list<long long> fixed) {
    m_structure += kind;
    const char* separator = "";
    for (long long number : fixed) {
        m_structure += separator + std::to_string(number);
        separator = ".";
    }
    if (node->get_data_delay() > 0) m_structure += '@' + std::to_string(node->get_data_delay());
    if (node->get_pipeline_length() > 0) m_structure += '#' + std::to_string(node->get_pipeline_length());
    if (node->get_input_count() == 0) return node;
    m_structure += '(';
    for (int i = 0; i < node->get_input_count(); ++i) {
        if (i > 0) m_structure += ',';
        // The input's own visit comes back to write(), so the whole subtree lands between the
        // brackets. An input that is connected twice is written twice.
        node->get_input_connection_at(i)->accept(this);
    }
    m_structure += ')';
    return node;
}

// Writes exactly `width` characters, lowest bit first: 6 in 3 bits is 011. Higher bits of the
// value are dropped.
void PLV_SUMMARY::write_value(unsigned long long value, int width) {
    for (int bit = 0; bit < width; ++bit)
        m_values += bit < 64 && (value >> bit & 1) ? '1' : '0';
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_OUTPUT* node) {
    return write(node, "out");
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_INPUT_WIRE* node) {
    return write(node, "w", {node->get_port()});
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_CONCATENATE* node) {
    return write(node, "bus");
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_INPUT_CONSTANT* node) {
    const int width = node->get_output_width();
    // A negative value has bit 63 set, which would be read as going on upwards, while bit 64 of
    // this constant is clear.
    const bool has_zeros_above = width > 64 && node->get_value() < 0 && !node->get_bit(64);
    if (!has_zeros_above) return write(node, "const", {width, node->get_value()});
    // Whoever reads the text continues the highest of 64 bits.
    m_structure += "bus(";
    // The constant is cut in two: with a width of 70, a value of -1 and no delays, the text is
    // bus(const64.-1,const6.0).
    write(node, "const", {64, node->get_value()});
    m_structure += ",const" + std::to_string(width - 64) + ".0)";
    return node;
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_INPUT_VARIABLE* node) {
    int width = node->get_output_width();
    // Read bit by bit, so that a variable wider than 64 bits keeps its upper ones.
    for (int bit = 0; bit < width; ++bit)
        m_values += node->get_bit(bit) ? '1' : '0';
    return write(node, "var", {width});
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_LOGICAL* node) {
    if (!node->is_configurable_operator()) return write(node, "logic", {node->get_operation()});
    // A configurable operator leaves its operation out of the structure and adds one value: 1 for
    // OR, 0 for any other.
    write_value(node->get_operation() == PLV_LTYPE_OR, 1);
    return write(node, "anylogic");
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_UNARY* node) {
    return write(node, "reduce", {node->get_operation(), node->get_input_width()});
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_BITWISE* node) {
    return write(node, "bits", {node->get_operation(), node->get_input_width()});
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT* node) {
    return write(node, "cmp", {node->get_operation(), node->get_signed_mode(), node->get_input_width()});
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE* node) {
    write_value(node->get_operation(), 3);
    return write(node, "anycmp", {node->get_signed_mode(), node->get_input_width()});
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_SHIFT* node) {
    write_value(node->get_shift_direction(), 1);
    // The field must hold the width itself, the distance of a shift that moves everything out: 8
    // takes 4 bits, not 3. Reducing the distance first makes equal shifts give equal values.
    write_value(get_effective_distance(*node), plv_get_unsigned_width(node->get_input_width()));
    return write(node, "shift", {node->get_operation(), node->get_input_width()});
}

// The counter's width is in the structure, so a reader can tell where the count ends and the three
// bits for mode and hold begin.
void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_EVENT_COUNTER* node) {
    write_value(node->get_counter_value(), node->get_counter_width());
    write_value(node->get_mode(), 2);
    write_value(node->get_hold_status(), 1);
    return write(node, "count", {node->get_counter_width()});
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_MBPM* node) {
    for (const char* character = node->get_pattern(); *character; ++character)
        m_values += plv_get_condition_code(*character);
    return write(node, "detect", {node->get_input_width()});
}

void* PLV_SUMMARY::visit(PLV_ADVANCED_TRIGGER_IMBPM* node) {
    // There are three characters for each node, used or not, so the length depends only on the
    // node count that goes into the structure.
    std::string codes(3 * static_cast<size_t>(std::max(node->get_num_nodes(), 0)), '0');
    const char* pattern = node->get_pattern();
    // Pattern character i belongs to the node that ports[i] names. With 4 nodes and the ports 2
    // and 0, the first code goes to characters 6 to 8, the second to 0 to 2, and the rest stay 0.
    for (size_t i = 0; i < node->get_ports().size(); ++i)
        codes.replace(3 * static_cast<size_t>(node->get_ports()[i]), 3, plv_get_condition_code(pattern[i]));
    m_values += codes;
    return write(node, "route", {node->get_num_nodes(), node->get_num_incremental_nodes()});
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_STATE_MACHINE* node) {
    // Both members must be set before write() goes down the tree, as the transitions and triggers
    // there size their values by them.
    m_state_count = node->get_state_count();
    m_post_fill_count_width = node->get_post_fill_count_width();
    return write(node, "machine", {m_state_count, m_post_fill_count_width});
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_STATE_BODY* node) {
    return write(node, "state");
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_BRANCH* node) {
    return write(node, "branch");
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_CONDITION* node) {
    return write(node, "if");
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_ACTION_LIST* node) {
    return write(node, "do");
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_RESOURCE_LIST* node) {
    return write(node, "have");
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_RESOURCE_CONDITION* node) {
    return write(node, "level", {node->get_index()});
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_RESOURCE_FLAG* node) {
    // The initial value is a fixed number here, as it is for a counter resource, so changing it
    // changes the structure even without `power_up`.
    return write(node, "flag", {node->get_index(), node->get_initial_value()});
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_RESOURCE_COUNTER* node) {
    return write(node, "counter", {node->get_index(), node->get_output_width(), node->get_initial_value()});
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_ACTION_STORE* node) {
    return write(node, "store", {node->is_start()});
}

// A configurable transition adds one value more than there are states. With 3 states, state 1
// gives 0010, and state -1 sets the first bit and gives 1000.
void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_ACTION_TRANSITION* node) {
    if (!node->is_configurable_state_transition()) return write(node, "goto", {node->get_state()});
    // As the device reports its state: one bit for each, after one for no state.
    for (int bit = 0; bit <= m_state_count; ++bit)
        m_values += bit == node->get_state() + 1 ? '1' : '0';
    return write(node, "anygoto");
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_ACTION_TRIGGER* node) {
    int count = node->get_post_fill_count();
    // A negative count has no form in the value bits, so it goes into the structure even when the
    // action is configurable.
    if (count < 0 || !node->is_configurable_action())
        return write(node, "trigger", {node->is_segment(), count});
    write_value(count, m_post_fill_count_width);
    return write(node, "anytrigger", {node->is_segment()});
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_ACTION_FLAG* node) {
    if (!node->is_configurable_action()) return write(node, "set", {node->get_flag(), node->is_set()});
    write_value(node->is_set(), 1);
    return write(node, "anyset", {node->get_flag()});
}

void* PLV_SUMMARY::visit(PLV_FLOW_CONTROL_ACTION_COUNTER* node) {
    if (!node->is_configurable_action())
        return write(node, "step", {node->get_counter(), node->get_operation()});
    // One bit for each of the operations 0 to 2: operation 2 shifts to 4 and is written as 001.
    write_value(1U << node->get_operation(), 3);
    return write(node, "anystep", {node->get_counter()});
}
