#pragma once

#include <string>

// Helpers of those who show the Tcl command of what they do.

// The text as it must stand within double quotes.
std::string tad_tcl_quoted(const char* text);
// The text as one word without quotes.
std::string tad_tcl_word(const char* text);

// The first `bit_width` bits as a hexadecimal number.
std::string tad_tcl_hex(const unsigned char* bytes, int bit_width);

[[gnu::format(printf, 1, 2)]] void tad_echo_tcl_command(const char* format, ...);
