/*
 * Checks the characters of a pattern and translates them into device codes.
 */
#include "plv_condition_code.h"

bool plv_is_condition_character(char character) {
    return character != '\0' && std::string_view("XLFRHExlfrhe01").find(character) != std::string_view::npos;
}

std::string_view plv_get_condition_code(char character) {
    switch (character) {
    case '1':
    case 'H':
    case 'h':
        return "010";
    case '0':
    case 'L':
    case 'l':
        return "100";
    case 'R':
    case 'r':
        return "011";
    case 'F':
    case 'f':
        return "101";
    case 'E':
    case 'e':
        return "111";
    // X and x land here together with characters the check above rejects, so validate first.
    default:
        return "000";
    }
}
