#pragma once

#include <climits>
#include <QString>

// What goes over a wire between two boxes.
enum BREQ_SIGNAL_KIND : int { BREQ_SIGNAL_BIT, BREQ_SIGNAL_BUS, BREQ_SIGNAL_NONE };

// How a box looks and what it takes and gives; follows from its type and settings.
struct BREQ_SYMBOL {
    static constexpr int ANY_COUNT = INT_MAX;
    static constexpr int NO_PARENTHESES = -1;

    QString label;
    QString description;
    int input_count = 0;
    BREQ_SIGNAL_KIND input_kind = BREQ_SIGNAL_NONE;
    BREQ_SIGNAL_KIND output_kind = BREQ_SIGNAL_NONE;
    QString token;            // in the expression that is compiled
    int binding_strength = 0; // in the equation that users read: the higher, the tighter
};

enum BREQ_SYMBOL_INDEX : int {
    BREQ_SYMBOL_UNKNOWN,
    BREQ_SYMBOL_INCREMENTAL_CONDITION,
    BREQ_SYMBOL_RESULT,
    BREQ_SYMBOL_DETECTOR,
    BREQ_SYMBOL_NODE,
    BREQ_SYMBOL_BUS,
    BREQ_SYMBOL_CONSTANT_HIGH,
    BREQ_SYMBOL_CONSTANT_LOW,
    BREQ_SYMBOL_VARIABLE_HIGH,
    BREQ_SYMBOL_VARIABLE_LOW,
    BREQ_SYMBOL_CONSTANT_BUS_VALUE,
    BREQ_SYMBOL_VARIABLE_BUS_VALUE,
    // Blocks of eight: constant unsigned, variable unsigned, constant signed, variable signed.
    BREQ_SYMBOL_COMPARISON,
    BREQ_SYMBOL_BITWISE = BREQ_SYMBOL_COMPARISON + 32,
    BREQ_SYMBOL_LOGICAL = BREQ_SYMBOL_BITWISE + 4,
    BREQ_SYMBOL_REDUCTION = BREQ_SYMBOL_LOGICAL + 4,
    BREQ_SYMBOL_SHIFT = BREQ_SYMBOL_REDUCTION + 3,
    BREQ_SYMBOL_COUNTER = BREQ_SYMBOL_SHIFT + 6,
    BREQ_SYMBOL_COUNT = BREQ_SYMBOL_COUNTER + 6
};

class BREQ_SYMBOL_TABLE {
public:
    static const BREQ_SYMBOL& get_symbol(int index); // of an unknown index the unknown one

    // The comparison that says the same of exchanged inputs; every other symbol itself.
    static int mirror_comparison_symbol(int index);
};
