#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The nodes that an ini switch describes in place of hardware: separated by commas, each with `word_count`
// words. Missing words are empty.
std::vector<std::vector<std::string>> tad_read_simulated_nodes(const char* ini_switch,
                                                               std::size_t word_count);

// A width or a number of words; 0 for anything else.
std::uint32_t tad_get_size(const std::string& text);
