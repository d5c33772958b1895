/*
 * Estimates how many logic elements an advanced trigger takes by walking its tree of nodes from
 * the output down and adding up their costs. Except for the input wire, which is free and ends the
 * descent, a visit first walks the node's inputs and then adds its own share to m_estimate. Sizes
 * within the tables are looked up in the row of m_family, larger ones are computed. Both members
 * belong to the current estimate, so one object can't serve two at once.
 */
#include "mvr_advanced_trigger_le_usage.h"

#include "mvr_le_formulas.h"
#include "mvr_le_tables.h"

#include <algorithm>
#include <limits>
#include <zyl_msg.h>

namespace {

// The size itself is the index, so a row read up to this size needs 101 entries.
constexpr int LARGEST_TABLE_SIZE = 100;
constexpr int LONGEST_TABLE_PIPELINE = 10;

// A negative size, which no compiled node has, costs what size 0 does.
long long get_cost(const MVR_LE_TABLE& table, int row, int size) {
    // Only the lower end is guarded here; callers must keep sizes above LARGEST_TABLE_SIZE away.
    return table[row][std::max(size, 0)];
}

// Operations 0 to 3 share one table, 4 and 5 the other. Callers must admit only these, because any
// other number would get a table here too.
const MVR_LE_TABLE& get_logical_table(int operation) {
    return operation <= 3 ? mvr_get_le_tables().and_or : mvr_get_le_tables().exclusive_or;
}

} // namespace

int MVR_ADVANCED_TRIGGER_LE_USAGE::get_estimated_le_usage(PLV_ADVANCED_TRIGGER_OUTPUT* output,
                                                          DEV_FAMILY_ENUM family) {
    return get_estimated_le_usage(output, covert_device_family_type(family));
}

int MVR_ADVANCED_TRIGGER_LE_USAGE::get_estimated_le_usage(PLV_ADVANCED_TRIGGER_OUTPUT* output,
                                                          MVR_DEVICE_FAMILY family) {
    MSG_CHECK(output != NULL, "MVR");
    // Starting from zero lets the same object be used again. The family must be set before
    // accept(), since the visits pick their table rows by it.
    m_estimate = 0;
    m_family = family;
    output->accept(this);
    return m_estimate;
}

MVR_DEVICE_FAMILY MVR_ADVANCED_TRIGGER_LE_USAGE::covert_device_family_type(DEV_FAMILY_ENUM family) {
    switch (static_cast<int>(family)) {
    case 11:
    case 45:
    case 56:
        return MVR_DEVICE_FAMILY_0;
    case 6:
    case 46:
    case 47:
        return MVR_DEVICE_FAMILY_1;
    case 51:
        return MVR_DEVICE_FAMILY_2;
    case 52:
        return MVR_DEVICE_FAMILY_3;
    case 15:
        return MVR_DEVICE_FAMILY_4;
    case 14:
        return MVR_DEVICE_FAMILY_5;
    default:
        return MVR_DEVICE_FAMILY_OTHER;
    }
}

// The enumerator itself is the row number, so the enumeration and the table rows must keep the
// same order. The check stops a value outside the range before it is used as an index.
int MVR_ADVANCED_TRIGGER_LE_USAGE::translate_to_index(MVR_DEVICE_FAMILY family) {
    if (family < MVR_DEVICE_FAMILY_0 || family > MVR_DEVICE_FAMILY_OTHER)
        MSG_INTERNAL_ERROR("invalid family", "MVR");
    return family;
}

void MVR_ADVANCED_TRIGGER_LE_USAGE::traverse_children(PLV_ADVANCED_TRIGGER_BASE* node) {
    for (int index = 0; index < node->get_input_count(); ++index) {
        MSG_CHECK(node->get_input_connection_at(index) != NULL, "MVR");
        node->get_input_connection_at(index)->accept(this);
    }
}

void MVR_ADVANCED_TRIGGER_LE_USAGE::add(long long cost) {
    constexpr long long LARGEST = std::numeric_limits<int>::max();
    // The sum is made in long long and then limited, so a huge trigger stays at the limit instead
    // of overflowing: 2147483000 + 1000 gives 2147483647.
    m_estimate = static_cast<int>(std::clamp(m_estimate + cost, -LARGEST, LARGEST));
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_INPUT_WIRE* node) {
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_INPUT_CONSTANT* node) {
    traverse_children(node);
    add(1);
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_INPUT_VARIABLE* node) {
    traverse_children(node);
    add(node->get_output_width());
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_CONCATENATE* node) {
    traverse_children(node);
    add(node->get_delay());
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_OUTPUT* node) {
    traverse_children(node);
    add(node->get_modified_delay());
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_LOGICAL* node) {
    traverse_children(node);
    int count = node->get_input_count();
    int operation = node->get_operation();
    // Above the table size the operation no longer matters: 120 inputs cost 120 / 3 = 40, and a
    // delay of 2 and a configurable operator bring that to 43. Within it, an operation outside 0
    // to 5 adds nothing here.
    if (count > LARGEST_TABLE_SIZE)
        add(count / 3);
    else if (operation >= 0 && operation <= 5)
        add(get_cost(get_logical_table(operation), translate_to_index(m_family), count));
    add(node->get_delay());
    if (node->is_configurable_operator()) add(1);
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_UNARY* node) {
    traverse_children(node);
    int width = node->get_input_width();
    int operation = node->get_operation();
    if (width > LARGEST_TABLE_SIZE)
        add(width / 3);
    else if (operation >= 0 && operation <= 5)
        add(get_cost(get_logical_table(operation), translate_to_index(m_family), width));
    add(node->get_delay());
    return node;
}

// Every family takes one logic element for each bit.
void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_BITWISE* node) {
    traverse_children(node);
    long long width = std::max(node->get_input_width(), 0);
    int operation = node->get_operation();
    if (width > LARGEST_TABLE_SIZE)
        add(width);
    else if (operation >= 0 && operation <= 6) {
        // Called only for its range check; the row isn't needed, as the cost is the same in all
        // families.
        translate_to_index(m_family);
        add(width);
    }
    // Delay counts for each bit here, unlike in the logical node: width 8 with delay 2 costs 8 +
    // 16 = 24.
    add(width * node->get_delay());
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT* node) {
    traverse_children(node);
    int operation = node->get_operation();
    int pipeline = node->get_delay();
    int width = node->get_input_width();
    MSG_CHECK(width >= 1, "MVR");
    // The delay isn't added separately, as it selects the table or enters the formula. One value
    // beyond its limit is enough to leave the tables: for operations 0 to 5, pipeline 11 with
    // width 8 uses a formula, 10 with 100 still a table.
    if (pipeline > LONGEST_TABLE_PIPELINE || width > LARGEST_TABLE_SIZE) {
        add(operation >= 0 && operation <= 3   ? mvr_le_compare_order(pipeline, width)
            : operation == 4 || operation == 5 ? mvr_le_compare_equality(pipeline, width)
                                               : 1);
        return node;
    }
    if (operation < 0 || operation > 7) MSG_INTERNAL_ERROR("invalid operation", "MVR");
    // Operations 6 and 7 cost a flat 1 whatever the width and pipeline, and must not reach the
    // lookup below.
    if (operation > 5) {
        add(1);
        return node;
    }
    // A negative pipeline passes the limit test above, so it must be caught before it becomes an
    // index.
    if (pipeline < 0) MSG_INTERNAL_ERROR("pipeline out of range", "MVR");
    add(get_cost(mvr_get_le_tables().compare_constant[operation][pipeline], translate_to_index(m_family),
                 width));
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE* node) {
    traverse_children(node);
    int pipeline = node->get_delay();
    int width = node->get_input_width();
    MSG_CHECK(width >= 1, "MVR");
    if (pipeline > LONGEST_TABLE_PIPELINE || width > LARGEST_TABLE_SIZE) {
        add(mvr_le_compare_variable_width(pipeline, width));
        return node;
    }
    if (pipeline < 0) MSG_INTERNAL_ERROR("pipeline out of range", "MVR");
    add(get_cost(mvr_get_le_tables().compare_variable[pipeline], translate_to_index(m_family), width));
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_MBPM* node) {
    traverse_children(node);
    add(get_pattern_match_cost(node->get_delay(), node->get_input_width()));
    return node;
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_IMBPM* node) {
    traverse_children(node);
    // Only the nodes that aren't incremental count: 20 nodes, 5 of them incremental, are looked up
    // as size 15.
    add(get_pattern_match_cost(node->get_delay(), node->get_num_nodes() - node->get_num_incremental_nodes()));
    return node;
}

long long MVR_ADVANCED_TRIGGER_LE_USAGE::get_pattern_match_cost(int pipeline, int size) {
    if (pipeline > LONGEST_TABLE_PIPELINE || size > LARGEST_TABLE_SIZE)
        return mvr_le_pattern_size(pipeline, size);
    if (pipeline < 0) MSG_INTERNAL_ERROR("pipeline out of range", "MVR");
    return get_cost(mvr_get_le_tables().pattern_match[pipeline], translate_to_index(m_family), size);
}

void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_SHIFT* node) {
    traverse_children(node);
    int width = node->get_input_width();
    int operation = node->get_operation();
    if (width > LARGEST_TABLE_SIZE)
        add(mvr_le_shift_width(operation, width));
    else {
        // Checked only for the table lookup; the formula gets the operation as it is.
        if (operation < 0 || operation > 2) MSG_INTERNAL_ERROR("invalid operation", "MVR");
        add(get_cost(mvr_get_le_tables().shift[operation], translate_to_index(m_family), width));
    }
    // Widened before the multiplication, so that a large delay times the width can't overflow an
    // int.
    add(static_cast<long long>(node->get_delay()) * width);
    return node;
}

// The table's last entry belongs to the formula already.
void* MVR_ADVANCED_TRIGGER_LE_USAGE::visit(PLV_ADVANCED_TRIGGER_EVENT_COUNTER* node) {
    traverse_children(node);
    int width = node->get_counter_width();
    if (width < LARGEST_TABLE_SIZE)
        add(get_cost(mvr_get_le_tables().event_counter, translate_to_index(m_family), width));
    else
        add(mvr_le_event_counter_width(width));
    add(node->get_delay());
    return node;
}
