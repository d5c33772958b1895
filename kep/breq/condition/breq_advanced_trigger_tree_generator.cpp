/*
 * Walks a compiled condition as a visitor and writes each node into a box of the BREQ_OBJECT tree.
 * A visit first has begin() accept the box and set the common properties, then sets its own, and
 * last lets visit_inputs() go down to the child boxes. m_object is the box being filled and is
 * left on a descendant after the descent, so a visit must set its properties before it. In the
 * power-up run no boxes are made, only power-up copies are written, and a branch ends where the
 * types of box and node differ.
 */
#include "condition/breq_advanced_trigger_tree_generator.h"

#include "condition/breq_object.h"

#include <algorithm>
#include <climits>
#include <initializer_list>
#include <utility>
#include <zyl_msg.h>

namespace {

// The setting that an operation of the compiler stands for.
int find_setting(std::initializer_list<std::pair<int, int>> settings, int operation,
                 const char* expectation) {
    // An operation that is not in the table ends in an internal error with the given expectation,
    // so a new operation needs an entry in each table that can meet it.
    for (const auto& [code, setting] : settings)
        if (code == operation) return setting;
    MSG_INTERNAL_ERROR(expectation, "BREQ");
}

int find_logical_setting(std::initializer_list<std::pair<int, int>> settings, int operation) {
    return find_setting(settings, operation, "node->get_operation() == PLV_LTYPE_AND");
}

// The text of a value, as its box is to hold it.
QString get_value_text(const PLV_ADVANCED_TRIGGER_INPUT_VALUE* node, const BREQ_OBJECT* consumer) {
    const long long value = node->get_value();
    const int width = node->get_output_width();
    const bool is_signed = consumer->get_type() == BREQ_OTYPE_COMPARISON &&
                           consumer->get_int_property(BREQ_IPROP_SIGNED_COMPARISON) == 1;
    // Beyond 64 bits the value alone can't tell its sign, so bit 64 decides. Up to 64 bits only a
    // signed comparison as consumer makes the value negative.
    const bool is_negative = width > 64 ? node->get_bit(64) : is_signed;
    // For an unsigned consumer, -1 at width 8 is masked with ~0 >> 56 and becomes "255"; in a
    // signed comparison it stays "-1". A width below 1 must leave here, because the mask would
    // need a shift by 64 bits or more, which C++ leaves undefined.
    if (value >= 0 || is_negative || width < 1) return QString::number(value);
    // Anywhere else a box takes no sign.
    return QString::number(static_cast<unsigned long long>(value) & ~0ULL >> (64 - std::min(width, 64)));
}

} // namespace

// Has to be read before the walk, since the first run itself adds children to this box.
BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::BREQ_ADVANCED_TRIGGER_TREE_GENERATOR(BREQ_OBJECT* result)
    : m_is_power_up(result->get_first_child())
    , m_object(result) {}

void BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::set(int id, int value) {
    BREQ_PROPERTY& properties = m_object->get_properties();
    // The first run writes both copies where the property is runtime configurable, so the power-up
    // copy starts out equal to the normal one. The power-up run leaves the normal copy alone.
    if (!m_is_power_up) properties.set_int_property(id, value, BREQ_NORMAL_COPY);
    if (BREQ_PROPERTY::get_int_row(id).is_runtime_configurable)
        properties.set_int_property(id, value, BREQ_POWER_UP_COPY);
}

void BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::set_text(int id, const QString& text) {
    BREQ_PROPERTY& properties = m_object->get_properties();
    if (!m_is_power_up) properties.set_string_property(id, text, BREQ_NORMAL_COPY);
    if (BREQ_PROPERTY::get_string_row(id).is_runtime_configurable)
        properties.set_string_property(id, text, BREQ_POWER_UP_COPY);
}

bool BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::begin(PLV_ADVANCED_TRIGGER_BASE* node, int type,
                                                 bool is_configurable) {
    // The visits return on false without going to the inputs, so the whole branch below such a box
    // keeps the values of the first run.
    if (m_is_power_up && m_object->get_type() != type) return false;
    set(BREQ_IPROP_TYPE, type);
    set(BREQ_IPROP_EXPANDED, type != BREQ_OTYPE_BUS);
    set(BREQ_IPROP_CONFIGURABLE, is_configurable ? 0 : 1);
    if (type != BREQ_OTYPE_RESULT) set_text(BREQ_SPROP_NAME, node->get_name());
    // A box that lacks the property itself gets the delay in the other one. A delay of 0 is not
    // written, and the box keeps what it has.
    const auto set_delay = [&](int delay, int property, int other_property) {
        const bool is_own = m_object->get_properties().has_int_property(property);
        if (delay > 0) set(is_own ? property : other_property, delay);
    };
    set_delay(node->get_pipeline_length(), BREQ_IPROP_PIPELINE_LENGTH, BREQ_IPROP_OTHER_PIPELINE);
    set_delay(node->get_data_delay(), BREQ_IPROP_DATA_DELAY, BREQ_IPROP_OTHER_DELAY);
    return true;
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit_inputs(PLV_ADVANCED_TRIGGER_BASE* node, bool last_first) {
    // Kept here because each accept() below moves m_object on to other boxes.
    BREQ_OBJECT* const object = m_object;
    const int count = node->get_input_count();
    for (int i = 0; i < count; ++i) {
        if (!m_is_power_up) object->create_child_object(0);
        // In the power-up run a box can have fewer children than the node has inputs; the inputs
        // left over are skipped.
        if (i >= std::ssize(object->get_children())) break;
        m_object = object->get_children()[i];
        // With three inputs and last_first, box 0 gets input 2 and box 2 gets input 0.
        node->get_input_connection_at(last_first ? count - 1 - i : i)->accept(this);
    }
    return node;
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_OUTPUT* node) {
    if (begin(node, BREQ_OTYPE_RESULT, true)) visit_inputs(node);
    return node;
}

// ---- Operators

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_LOGICAL* node) {
    if (!begin(node, BREQ_OTYPE_LOGICAL, true)) return node;
    set(BREQ_IPROP_LOGICAL,
        find_logical_setting({{PLV_LTYPE_AND, 1}, {PLV_LTYPE_OR, 2}, {PLV_LTYPE_XOR, 3}, {PLV_LTYPE_NOT, 0}},
                             node->get_operation()));
    return visit_inputs(node);
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_UNARY* node) {
    // The numbers belong to this kind of box: AND is 0 here but 1 in a logical box, so the tables
    // can't be shared. NOT has no entry and would be an internal error.
    if (!begin(node, BREQ_OTYPE_REDUCTION, true)) return node;
    set(BREQ_IPROP_REDUCTION,
        find_logical_setting({{PLV_LTYPE_AND, 0}, {PLV_LTYPE_OR, 1}, {PLV_LTYPE_XOR, 2}},
                             node->get_operation()));
    return visit_inputs(node);
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_BITWISE* node) {
    if (!begin(node, BREQ_OTYPE_BITWISE, true)) return node;
    set(BREQ_IPROP_BITWISE,
        find_logical_setting({{PLV_LTYPE_AND, 1}, {PLV_LTYPE_OR, 2}, {PLV_LTYPE_XOR, 3}, {PLV_LTYPE_NOT, 0}},
                             node->get_operation()));
    return visit_inputs(node);
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit_comparison(PLV_ADVANCED_TRIGGER_BASE* node, int operation,
                                                             int signed_mode, bool is_configurable) {
    // The signed mode has to be in the box before the inputs are visited, because get_value_text()
    // reads it from there to write a constant below with or without a sign.
    if (!begin(node, BREQ_OTYPE_COMPARISON, is_configurable)) return node;
    set(BREQ_IPROP_SIGNED_COMPARISON, signed_mode);
    set(BREQ_IPROP_COMPARISON, find_setting({{PLV_CTYPE_GREATER_THAN, 5},
                                             {PLV_CTYPE_GREATER_THAN_OR_EQUAL_TO, 4},
                                             {PLV_CTYPE_LESS_THAN, 0},
                                             {PLV_CTYPE_LESS_THAN_OR_EQUAL_TO, 1},
                                             {PLV_CTYPE_EQUAL_TO, 2},
                                             {PLV_CTYPE_NOT_EQUAL_TO, 3},
                                             {PLV_CTYPE_FALSE, 7},
                                             {PLV_CTYPE_TRUE, 6}},
                                            operation, "node->get_operation() == PLV_CTYPE_EQUAL_TO"));
    return visit_inputs(node);
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT* node) {
    return visit_comparison(node, node->get_operation(), node->get_signed_mode(), false);
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE* node) {
    return visit_comparison(node, node->get_operation(), node->get_signed_mode(), true);
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_SHIFT* node) {
    if (!begin(node, BREQ_OTYPE_SHIFT, true)) return node;
    set(BREQ_IPROP_SHIFT_TYPE,
        find_setting({{PLV_STYPE_ROTATE, 1}, {PLV_STYPE_ARITHMETIC, 2}, {PLV_STYPE_LOGICAL, 0}},
                     node->get_operation(), "node->get_operation() == PLV_STYPE_LOGICAL"));
    set(BREQ_IPROP_SHIFT_DISTANCE, node->get_shift_amount());
    set(BREQ_IPROP_SHIFT_DIRECTION, node->get_shift_direction());
    return visit_inputs(node);
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_EVENT_COUNTER* node) {
    if (!begin(node, BREQ_OTYPE_COUNTER, true)) return node;
    set(BREQ_IPROP_COUNTER_TYPE,
        find_setting({{PLV_ETYPE_CONTINUOUS, 0}, {PLV_ETYPE_EVENT, 1}, {PLV_ETYPE_STATE, 2}},
                     node->get_mode(), "node->get_mode() == PLV_ETYPE_CONTINUOUS"));
    set(BREQ_IPROP_COUNTER_HOLD, node->get_hold_status() ? 0 : 1);
    // Width 8 gives 255. From 31 on the limit is INT_MAX, which is exact for 31; 1 << 31 would
    // leave the range of int.
    const int width = node->get_counter_width();
    set(BREQ_IPROP_MAX_COUNTER_VALUE, width < 31 ? (1 << width) - 1 : INT_MAX);
    set(BREQ_IPROP_COUNTER_VALUE, node->get_counter_value());
    return visit_inputs(node);
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_MBPM* node) {
    if (!begin(node, BREQ_OTYPE_DETECTOR, false)) return node;
    set_text(BREQ_SPROP_PATTERN, node->get_pattern());
    return visit_inputs(node);
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_IMBPM* node) {
    // The walk ends at this node: its inputs, if it has some, get no boxes.
    if (begin(node, BREQ_OTYPE_INCREMENTAL_CONDITION, true))
        set_text(BREQ_SPROP_PATTERN, node->get_pattern());
    return node;
}

// ---- Signals and values

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_CONCATENATE* node) {
    if (!begin(node, BREQ_OTYPE_BUS, true)) return node;
    set_text(BREQ_SPROP_BUS_NAME, node->get_name());
    // The boxes of a bus stand in the opposite order to the node's inputs.
    return visit_inputs(node, true);
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_INPUT_WIRE* node) {
    begin(node, BREQ_OTYPE_NODE, true);
    return node;
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit_value(PLV_ADVANCED_TRIGGER_INPUT_VALUE* node,
                                                        bool is_configurable) {
    const PLV_ADVANCED_TRIGGER_BASE* consumer = node->get_output_connection();
    // A one-bit value becomes a bit box only below one of these consumers. Below a comparison the
    // same value becomes a bus value with the text "1" or "0", and so does one without a consumer.
    const bool takes_bits =
        consumer &&
        std::ranges::count(std::initializer_list<int>{PLV_NODE_LOGICAL, PLV_NODE_OUTPUT, PLV_NODE_CONCATENATE,
                                                      PLV_NODE_MBPM, PLV_NODE_EVENT_COUNTER},
                           consumer->get_node_type());
    if (node->get_output_width() == 1 && takes_bits) {
        // The setting is turned round: a set bit is stored as 0 and a clear one as 1, just as
        // begin() stores 0 for a configurable node.
        if (begin(node, BREQ_OTYPE_BIT_VALUE, is_configurable))
            set(BREQ_IPROP_BIT_VALUE, node->get_value() ? 0 : 1);
    } else if (begin(node, BREQ_OTYPE_BUS_VALUE, is_configurable)) {
        // The parent box is passed, not the consumer node, since the signed setting is looked up
        // among the properties of a box.
        set_text(BREQ_SPROP_BUS_VALUE, get_value_text(node, m_object->get_parent()));
    }
    return node;
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_INPUT_CONSTANT* node) {
    return visit_value(node, false);
}

void* BREQ_ADVANCED_TRIGGER_TREE_GENERATOR::visit(PLV_ADVANCED_TRIGGER_INPUT_VARIABLE* node) {
    return visit_value(node, true);
}

// ---- The way in

void BREQ_OBJECT::generate_tree(PLV_ADVANCED_TRIGGER_FACTORY* factory) {
    MSG_CHECK(factory != NULL, "BREQ");
    // Made anew for each call, as its constructor picks the kind of run: a result without children
    // is built up, one that has a child gets power-up values.
    BREQ_ADVANCED_TRIGGER_TREE_GENERATOR generator(this);
    factory->get_root()->accept(&generator);
}
