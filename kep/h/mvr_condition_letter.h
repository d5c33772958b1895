#pragma once

#include "mvr_data_global_enum.h"

// The condition that a letter of either case stands for in older sessions and in symbols; any other character
// gives `otherwise`.
constexpr MVR_DATA_TRIGGER_CONDITION
mvr_read_condition_letter(char letter, MVR_DATA_TRIGGER_CONDITION otherwise = MVR_CTYPE_DONT_CARE) {
    switch (letter) {
    case 'H':
    case 'h':
        return MVR_CTYPE_HIGH;
    case 'L':
    case 'l':
        return MVR_CTYPE_LOW;
    case 'R':
    case 'r':
        return MVR_CTYPE_RISING_EDGE;
    case 'F':
    case 'f':
        return MVR_CTYPE_FALLING_EDGE;
    case 'E':
    case 'e':
        return MVR_CTYPE_EITHER_EDGE;
    default:
        return otherwise;
    }
}

// The letter of a condition in the patterns of detectors and buses; X for one that asks for nothing.
constexpr char mvr_get_condition_letter(MVR_DATA_TRIGGER_CONDITION condition) {
    switch (condition) {
    case MVR_CTYPE_HIGH:
        return '1';
    case MVR_CTYPE_LOW:
        return '0';
    case MVR_CTYPE_RISING_EDGE:
        return 'R';
    case MVR_CTYPE_FALLING_EDGE:
        return 'F';
    case MVR_CTYPE_EITHER_EDGE:
        return 'E';
    default:
        return 'X';
    }
}

// The condition of such a letter. Those of older sessions count, too; others ask for nothing.
constexpr MVR_DATA_TRIGGER_CONDITION mvr_read_pattern_letter(char letter) {
    return mvr_read_condition_letter(letter, letter == '1'   ? MVR_CTYPE_HIGH
                                             : letter == '0' ? MVR_CTYPE_LOW
                                                             : MVR_CTYPE_DONT_CARE);
}
