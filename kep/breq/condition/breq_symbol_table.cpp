/*
 * Keeps two compile-time tables, one with a row for each box type and one with a row for each
 * symbol, and looks rows up in them. A type's number is its index in the first table, while a
 * symbol is found by counting through the rows of its type in the second. Lookups give references
 * into static data, so callers own nothing and may keep what they get. A lookup that finds nothing
 * ends at the first row of its table, which in both is the unknown type's.
 */
#include "condition/breq_symbol_table.h"

#include "condition/breq_property.h"

#include <iterator>

namespace {

// Joins the bits of the given properties with OR, at compile time. It needs at least one id, as a
// fold over | has no value for an empty pack; rows without properties therefore write 0.
template <class... IDS> constexpr std::uint64_t having(IDS... ids) {
    return (breq_get_property_bit(ids) | ...);
}

// get_type() uses the type as index, so the rows must stand in the order of BREQ_OBJECT_TYPE: the
// detector is 3 and comes before the node, 4, although SYMBOLS has these two the other way round.
// Rows that end before the last field keep -1 as their choice.
constexpr BREQ_OBJECT_TYPE_ROW TYPES[] = {
    {"Unknown", "", nullptr, 0},
    {"Condition for Incrementally Routed Nodes", "condition", nullptr, 0},
    {"Advanced Trigger Level Result", "", nullptr, 0},
    {"Edge & Level Detector", "detector", "Edge & Level Detector",
     having(BREQ_SPROP_PATTERN, BREQ_IPROP_PIPELINE_LENGTH)},
    {"Node", "", nullptr, having(BREQ_IPROP_DATA_DELAY)},
    {"Bus", "bus", "Input Objects", having(BREQ_SPROP_BUS_NAME, BREQ_IPROP_BIT_ORDER, BREQ_IPROP_DATA_DELAY)},
    {"Bit Value", "bit_value", "Input Objects", having(BREQ_IPROP_BIT_VALUE)},
    {"Bus Value", "bus_value", "Input Objects", having(BREQ_SPROP_BUS_VALUE, BREQ_IPROP_DISPLAY_FORMAT)},
    {"Comparison Operator", "comparison", "Comparison Operators",
     having(BREQ_IPROP_COMPARISON, BREQ_IPROP_SIGNED_COMPARISON, BREQ_IPROP_PIPELINE_LENGTH),
     BREQ_IPROP_COMPARISON},
    {"Bitwise Operator", "bitwise", "Bitwise Operators", having(BREQ_IPROP_BITWISE), BREQ_IPROP_BITWISE},
    {"Logical Operator", "logical", "Logical Operators", having(BREQ_IPROP_LOGICAL), BREQ_IPROP_LOGICAL},
    {"Reduction Operator", "reduction", "Reduction Operators", having(BREQ_IPROP_REDUCTION),
     BREQ_IPROP_REDUCTION},
    {"Shift Operator", "shift", "Shift Operators",
     having(BREQ_IPROP_SHIFT_DISTANCE, BREQ_IPROP_SHIFT_DIRECTION, BREQ_IPROP_SHIFT_TYPE),
     BREQ_IPROP_SHIFT_DIRECTION},
    {"Counter Operator", "counter", nullptr,
     having(BREQ_IPROP_COUNTER_VALUE, BREQ_IPROP_MAX_COUNTER_VALUE, BREQ_IPROP_COUNTER_TYPE,
            BREQ_IPROP_COUNTER_HOLD),
     BREQ_IPROP_COUNTER_TYPE},
};
// Stops the build when a type is added without its row. It compares counts only, so two rows in
// the wrong order pass unnoticed.
static_assert(std::size(TYPES) == BREQ_OTYPE_COUNT);

// How tightly operators bind in the equation, as users know it from other languages.
enum BINDING : int {
    // As in C, comparisons bind tighter than the bitwise operators, so a & b == c means a & (b ==
    // c). The values rise from 1, which leaves NO_PARENTHESES, -1, below them all.
    BINDS_OR = 1,
    BINDS_XOR,
    BINDS_AND,
    BINDS_BITWISE_OR,
    BINDS_BITWISE_XOR,
    BINDS_BITWISE_AND,
    BINDS_COMPARISON,
    BINDS_SHIFT,
    BINDS_COUNTER,
    BINDS_UNARY,
    BINDS_OPERAND
};

constexpr int ANY = BREQ_SYMBOL::ANY_COUNT;
constexpr int NO_PARENTHESES = BREQ_SYMBOL::NO_PARENTHESES;
constexpr BREQ_SIGNAL_KIND BIT = BREQ_SIGNAL_BIT, BUS = BREQ_SIGNAL_BUS, NONE = BREQ_SIGNAL_NONE;

// Those of a type in the order of its choice's values.
constexpr BREQ_SYMBOL SYMBOLS[] = {
    {BREQ_OTYPE_UNKNOWN, "Unknown", "", 0, NONE, NONE, BINDS_OPERAND},
    {BREQ_OTYPE_INCREMENTAL_CONDITION, "Condition for Incrementally Routed Nodes", "CIRN", 0, NONE, BIT,
     NO_PARENTHESES},
    {BREQ_OTYPE_RESULT, "Advanced Trigger Level Result", "Result", 1, BIT, NONE, NO_PARENTHESES},
    {BREQ_OTYPE_NODE, "Node", "Node", 0, NONE, BIT, BINDS_OPERAND},
    {BREQ_OTYPE_DETECTOR, "Edge & Level Detector", "ELD", ANY, BUS, BIT, NO_PARENTHESES},
    {BREQ_OTYPE_BIT_VALUE, "Bit Value", "", 0, NONE, BIT, BINDS_OPERAND},
    {BREQ_OTYPE_BUS_VALUE, "Bus Value", "", 0, NONE, BUS, BINDS_OPERAND},
    {BREQ_OTYPE_BUS, "Bus", "Bus", ANY, BUS, BUS, NO_PARENTHESES},
    {BREQ_OTYPE_COMPARISON, "Less Than", "<", 2, BUS, BIT, BINDS_COMPARISON, "<"},
    {BREQ_OTYPE_COMPARISON, "Less Than or Equal To", "<=", 2, BUS, BIT, BINDS_COMPARISON, "<="},
    {BREQ_OTYPE_COMPARISON, "Equality", "=", 2, BUS, BIT, BINDS_COMPARISON, "=="},
    {BREQ_OTYPE_COMPARISON, "Inequality", "!=", 2, BUS, BIT, BINDS_COMPARISON, "!="},
    {BREQ_OTYPE_COMPARISON, "Greater Than or Equal To", ">=", 2, BUS, BIT, BINDS_COMPARISON, ">="},
    {BREQ_OTYPE_COMPARISON, "Greater Than", ">", 2, BUS, BIT, BINDS_COMPARISON, ">"},
    {BREQ_OTYPE_COMPARISON, "True", "True", 2, BUS, BIT, BINDS_COMPARISON, "TRUE", "1"},
    {BREQ_OTYPE_COMPARISON, "False", "False", 2, BUS, BIT, BINDS_COMPARISON, "FALSE", "0"},
    {BREQ_OTYPE_BITWISE, "Bitwise Complement", "~", 1, BUS, BUS, BINDS_UNARY, "~"},
    {BREQ_OTYPE_BITWISE, "Bitwise And", "&", 2, BUS, BUS, BINDS_BITWISE_AND, "&"},
    {BREQ_OTYPE_BITWISE, "Bitwise Or", "|", 2, BUS, BUS, BINDS_BITWISE_OR, "|"},
    {BREQ_OTYPE_BITWISE, "Bitwise Xor", "^", 2, BUS, BUS, BINDS_BITWISE_XOR, "^"},
    {BREQ_OTYPE_LOGICAL, "Logical Not", "!", 1, BIT, BIT, BINDS_UNARY, "!"},
    {BREQ_OTYPE_LOGICAL, "Logical And", "&&", ANY, BIT, BIT, BINDS_AND, "and"},
    {BREQ_OTYPE_LOGICAL, "Logical Or", "||", ANY, BIT, BIT, BINDS_OR, "or"},
    {BREQ_OTYPE_LOGICAL, "Logical Xor", "^^", ANY, BIT, BIT, BINDS_XOR, "xor"},
    {BREQ_OTYPE_REDUCTION, "Reduction And", "&", 1, BUS, BIT, BINDS_UNARY, "&"},
    {BREQ_OTYPE_REDUCTION, "Reduction Or", "|", 1, BUS, BIT, BINDS_UNARY, "|"},
    {BREQ_OTYPE_REDUCTION, "Reduction Xor", "^", 1, BUS, BIT, BINDS_UNARY, "^"},
    {BREQ_OTYPE_SHIFT, "Left Shift", "<<", 1, BUS, BUS, BINDS_SHIFT},
    {BREQ_OTYPE_SHIFT, "Right Shift", ">>", 1, BUS, BUS, BINDS_SHIFT},
    {BREQ_OTYPE_COUNTER, "Continuous Counter", "Counter", 1, BIT, BIT, BINDS_COUNTER},
    {BREQ_OTYPE_COUNTER, "Event Counter", "Counter", 1, BIT, BIT, BINDS_COUNTER},
    {BREQ_OTYPE_COUNTER, "State Counter", "Counter", 1, BIT, BIT, BINDS_COUNTER},
};

} // namespace

// The number is checked on both sides before it serves as index: -1 and BREQ_OTYPE_COUNT both give
// the row of BREQ_OTYPE_UNKNOWN.
const BREQ_OBJECT_TYPE_ROW& BREQ_SYMBOL_TABLE::get_type(int type) {
    return TYPES[type >= 0 && type < BREQ_OTYPE_COUNT ? type : BREQ_OTYPE_UNKNOWN];
}

// The span covers the whole table, also the unknown type and others whose group is null, such as
// the counters. Whoever offers symbols for choice has to look at the type's group as well.
std::span<const BREQ_SYMBOL> BREQ_SYMBOL_TABLE::get_symbols() {
    return SYMBOLS;
}

// The value is the position among the rows of the type, and it is counted down only at rows whose
// type matches. For BREQ_OTYPE_LOGICAL and 2, Logical Not lowers it to 1, Logical And to 0, and
// Logical Or is returned. A row put between others of its type therefore shifts the values of
// those behind it. A type with a single row is found with 0 only.
const BREQ_SYMBOL& BREQ_SYMBOL_TABLE::get_symbol(int type, int value) {
    for (const BREQ_SYMBOL& symbol : SYMBOLS)
        if (symbol.type == type && value-- == 0) return symbol;
    // Reached when the type has no row, or the value is negative or too large. The unknown symbol
    // must stay first for this to hold.
    return SYMBOLS[0];
}
