/*
 * Prepares text for Tcl commands and posts finished commands through the Tcl helper. The echo
 * formats without escaping, so callers first pass their texts through the function that fits the
 * place in the command.
 */
#include "tad_tcl_echo.h"

#include "tad_control_tcl_helper.h"

#include <cstdarg>
#include <cstdio>
#include <memory>

std::string tad_tcl_quoted(const char* text) {
    std::string quoted;
    TAD_CONTROL_TCL_HELPER::escape_tcl_double_quoted_string(text, &quoted);
    return quoted;
}

std::string tad_tcl_word(const char* text) {
    std::string word;
    for (const char character : tad_tcl_quoted(text)) {
        // Outside quotes a blank would end the word and a semicolon the command.
        if (character == ' ' || character == ';') word += '\\';
        word += character;
    }
    return word;
}

std::string tad_tcl_hex(const unsigned char* bytes, int bit_width) {
    char* digits = nullptr;
    TAD_CONTROL_TCL_HELPER::compose_hex_value_str_from_byte_array(bytes, bit_width, &digits);
    // The array is freed here, after the returned string has been copied from it.
    const std::unique_ptr<char[]> owner(digits);
    return digits;
}

void tad_echo_tcl_command(const char* format, ...) {
    char command[4096]; // longer ones are not shown
    va_list arguments;
    va_start(arguments, format);
    const int length = std::vsnprintf(command, sizeof command, format, arguments);
    va_end(arguments);
    // vsnprintf returns the full length needed, so 4096 or more means that the text was cut.
    if (length >= 0 && static_cast<std::size_t>(length) < sizeof command)
        TAD_CONTROL_TCL_HELPER::get_tcl_helper()->post_tcl_command(command, 0);
}
