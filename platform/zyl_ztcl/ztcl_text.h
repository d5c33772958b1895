#pragma once

#include <string>

// Tcl keeps a character above U+FFFF as two halves, each of three bytes. Everybody else has one of four bytes
// for it in UTF-8. All other characters stay as they are.
std::string ztcl_from_tcl(const char* text);
std::string ztcl_to_tcl(const std::string& text);
