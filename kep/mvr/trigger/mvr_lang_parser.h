#pragma once

#include <string_view>

class MVR_DATA_TRIGGER;

// The level, and its copy, that the terms of a condition text apply to.
struct MVR_LANG_TARGET {
    int level;
    bool is_storage_qualifier;
    bool is_power_up;
};

// Applies a condition text to the trigger, term by term, without touching the document. A syntax error is
// reported and ends the text; what stood before it stays applied. False after a syntax error.
//
//   text  := [ term { "&&" term } ]
//   term  := name "==" value
//   value := "high" | "low" | ("rising" | "falling" | "either") "edge" | "dont_care"
//          | number                      (spread over the wires of a bus)
//          | symbol | table "." symbol   (of a mnemonic table, for a bus)
bool mvr_lang_parse(std::string_view text, MVR_DATA_TRIGGER& trigger, const MVR_LANG_TARGET& target);
