#include "condition/breq_symbol_table.h"

#include <vector>

namespace {

// How tightly operators bind in the equation, as users know it from other languages.
enum BINDING : int {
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

struct COMPARISON {
    const char* name;
    const char* label;
    const char* constant_token;
    const char* variable_token;
};
constexpr COMPARISON COMPARISONS[] = {
    {"Less Than", "<", "<", "<"},
    {"Less Than or Equal To", "<=", "<=", "<="},
    {"Equality", "=", "==", "=="},
    {"Inequality", "!=", "!=", "!="},
    {"Greater Than or Equal To", ">=", ">=", ">="},
    {"Greater Than", ">", ">", ">"},
    {"True", "True", "1", "TRUE"},
    {"False", "False", "0", "FALSE"},
};

std::vector<BREQ_SYMBOL> make_symbols() {
    std::vector<BREQ_SYMBOL> symbols = {
        {"", "Unknown", 0, NONE, NONE, "", BINDS_OPERAND},
        {"CIRN", "Condition for Incrementally Routed Nodes", 0, NONE, BIT, "imbpm", NO_PARENTHESES},
        {"Result", "Advanced Trigger Level Result", 1, BIT, NONE, "", NO_PARENTHESES},
        {"ELD", "Edge and Level Detector", ANY, BUS, BIT, "mbpm", NO_PARENTHESES},
        {"Node", "Node", 0, NONE, BIT, "", BINDS_OPERAND},
        {"Bus", "Bus", ANY, BUS, BUS, "", NO_PARENTHESES},
        {"True", "Constant High", 0, NONE, BIT, "1", BINDS_OPERAND},
        {"False", "Constant Low", 0, NONE, BIT, "0", BINDS_OPERAND},
        {"True", "Variable High", 0, NONE, BIT, "variable", BINDS_OPERAND},
        {"False", "Variable Low", 0, NONE, BIT, "variable", BINDS_OPERAND},
        {"Constant", "Constant Bus Value", 0, NONE, BUS, "", BINDS_OPERAND},
        {"Variable", "Variable Bus Value", 0, NONE, BUS, "variable", BINDS_OPERAND},
    };
    for (const char* kind :
         {"Constant Unsigned ", "Variable Unsigned ", "Constant Signed ", "Variable Signed "})
        for (const COMPARISON& comparison : COMPARISONS)
            symbols.push_back({comparison.label, QString(kind) + comparison.name, 2, BUS, BIT,
                               *kind == 'C' ? comparison.constant_token : comparison.variable_token,
                               BINDS_COMPARISON});
    const BREQ_SYMBOL operators[] = {
        {"~", "Bitwise Complement", 1, BUS, BUS, "~", BINDS_UNARY},
        {"&", "Bitwise And", 2, BUS, BUS, "&", BINDS_BITWISE_AND},
        {"|", "Bitwise Or", 2, BUS, BUS, "|", BINDS_BITWISE_OR},
        {"^", "Bitwise Xor", 2, BUS, BUS, "^", BINDS_BITWISE_XOR},
        {"!", "Logical Not", 1, BIT, BIT, "!", BINDS_UNARY},
        {"&&", "Logical And", ANY, BIT, BIT, "and", BINDS_AND},
        {"||", "Logical Or", ANY, BIT, BIT, "or", BINDS_OR},
        {"^^", "Logical Xor", ANY, BIT, BIT, "xor", BINDS_XOR},
        {"&", "Reduction And", 1, BUS, BIT, "&", BINDS_UNARY},
        {"|", "Reduction Or", 1, BUS, BIT, "|", BINDS_UNARY},
        {"^", "Reduction Xor", 1, BUS, BIT, "^", BINDS_UNARY},
        {"<<", "Logical Left Shift", 1, BUS, BUS, "shift", BINDS_SHIFT},
        {">>", "Logical Right Shift", 1, BUS, BUS, "shift", BINDS_SHIFT},
        {"<<", "Rotate Left Shift", 1, BUS, BUS, "shift", BINDS_SHIFT},
        {">>", "Rotate Right Shift", 1, BUS, BUS, "shift", BINDS_SHIFT},
        {"<<", "Arithmetic Left Shift", 1, BUS, BUS, "shift", BINDS_SHIFT},
        {">>", "Arithmetic Right Shift", 1, BUS, BUS, "shift", BINDS_SHIFT},
    };
    symbols.insert(symbols.end(), std::begin(operators), std::end(operators));
    for (const char* kind : {"Registered ", "Dynamic "})
        for (const char* counter : {"Continuous Counter", "Event Counter", "State Counter"})
            symbols.push_back({"Counter", QString(kind) + counter, 1, BIT, BIT, "ec", BINDS_COUNTER});
    return symbols;
}

} // namespace

const BREQ_SYMBOL& BREQ_SYMBOL_TABLE::get_symbol(int index) {
    static const std::vector<BREQ_SYMBOL> symbols = make_symbols();
    return symbols[index >= 0 && index < std::ssize(symbols) ? index : BREQ_SYMBOL_UNKNOWN];
}

int BREQ_SYMBOL_TABLE::mirror_comparison_symbol(int index) {
    if (index < BREQ_SYMBOL_COMPARISON || index >= BREQ_SYMBOL_BITWISE) return index;
    const int comparison = (index - BREQ_SYMBOL_COMPARISON) % 8;
    constexpr int mirrored[] = {5, 4, 2, 3, 1, 0, 6, 7};
    return index - comparison + mirrored[comparison];
}
