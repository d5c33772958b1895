/*
 * Turns the text of an ini switch into lists of words, one list for each piece between commas, and
 * turns single words into bounded sizes.
 */
#include "tad_simulated_nodes.h"

#include <algorithm>
#include <sstream>
#include <zyl_cfg_ini.h>
#include <zyl_gen.h>

std::vector<std::vector<std::string>> tad_read_simulated_nodes(const char* ini_switch,
                                                               std::size_t word_count) {
    std::vector<std::vector<std::string>> nodes;
    std::istringstream pieces(cfg_get_value(ini_switch));
    for (std::string piece; std::getline(pieces, piece, ',');) {
        std::vector<std::string> words(word_count);
        std::istringstream text(piece);
        // A failed extraction leaves the word empty: "8 4" with a count of 3 gives "8", "4" and
        // "". Words beyond the count are dropped.
        for (std::string& word : words)
            text >> word;
        nodes.push_back(std::move(words));
    }
    return nodes;
}

std::uint32_t tad_get_size(const std::string& text) {
    constexpr int LARGEST = 1 << 20;
    return static_cast<std::uint32_t>(std::clamp(gen_atoi(text.c_str()), 0, LARGEST));
}
