#pragma once

#include <string>
#include <vector>

// First words of the objects in a location's text.
inline constexpr char NODE_KEYWORD[] = "node";
inline constexpr char TEXT_KEYWORD[] = "text";
inline constexpr char BLOCK_KEYWORD[] = "block";

// The words as one Tcl list.
std::string merge_tcl_words(const std::vector<std::string>& words);
// The elements of a Tcl list; false when it is malformed.
bool split_tcl_words(const char* list, std::vector<std::string>* words);
