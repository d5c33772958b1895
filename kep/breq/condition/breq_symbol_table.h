#pragma once

#include <climits>
#include <cstdint>
#include <span>

// The types of boxes. Session files hold their names, not the numbers.
enum BREQ_OBJECT_TYPE : int {
    BREQ_OTYPE_UNKNOWN,
    BREQ_OTYPE_INCREMENTAL_CONDITION,
    BREQ_OTYPE_RESULT,
    BREQ_OTYPE_DETECTOR,
    BREQ_OTYPE_NODE,
    BREQ_OTYPE_BUS,
    BREQ_OTYPE_BIT_VALUE,
    BREQ_OTYPE_BUS_VALUE,
    BREQ_OTYPE_COMPARISON,
    BREQ_OTYPE_BITWISE,
    BREQ_OTYPE_LOGICAL,
    BREQ_OTYPE_REDUCTION,
    BREQ_OTYPE_SHIFT,
    BREQ_OTYPE_COUNTER,
    BREQ_OTYPE_COUNT
};

// What all boxes of a type have in common.
struct BREQ_OBJECT_TYPE_ROW {
    const char* name;         // in session files and on the screen
    const char* keyword;      // what the name of an unnamed box begins with
    const char* group;        // in the object library; null for what the user cannot choose
    std::uint64_t properties; // a bit for each that the user sees
    int choice = -1;          // the property that tells the type's symbols apart, if there are several
};

// What goes over a wire between two boxes.
enum BREQ_SIGNAL_KIND : int { BREQ_SIGNAL_BIT, BREQ_SIGNAL_BUS, BREQ_SIGNAL_NONE };

// What a box does; follows from its type and the type's choice.
struct BREQ_SYMBOL {
    static constexpr int ANY_COUNT = INT_MAX;
    static constexpr int NO_PARENTHESES = -1;

    BREQ_OBJECT_TYPE type;
    const char* name;  // in the object library, and as a value of the type's choice in session files
    const char* label; // on the box and in the equation that users read
    int input_count;
    BREQ_SIGNAL_KIND input_kind;
    BREQ_SIGNAL_KIND output_kind;
    int binding_strength;               // in that equation: the higher, the tighter
    const char* token = "";             // in the expression that is compiled
    const char* fixed_result = nullptr; // of a comparison that takes no notice of its inputs
};

// All boxes there are. Both tables stand in the source file: what is new gets a row there.
class BREQ_SYMBOL_TABLE {
public:
    static const BREQ_OBJECT_TYPE_ROW& get_type(int type); // of an unknown type the first one
    static std::span<const BREQ_SYMBOL> get_symbols();     // as the object library shows them
    // Of an unknown type or value of its choice the first one.
    static const BREQ_SYMBOL& get_symbol(int type, int value);
};
