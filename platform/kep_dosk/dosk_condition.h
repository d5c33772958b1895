#pragma once

#include "dosk_expression.h"

// A condition of a trigger level or of the storage qualifier: an expression, or a condition for each input.
class DOSK_CONDITION {
public:
    using MOMENT = DOSK_EXPRESSION::MOMENT;

    // Without a text it has a condition for each input. False when the text has a mistake.
    bool read(const std::string& text, const DOSK_EXPRESSION::SCOPE& scope);

    // `code_width`: the bits that an input's condition takes.
    void load(const DOSK_BITS& configuration, std::size_t& position, unsigned code_width);
    void start(const MOMENT& moment);
    // To be asked in each cycle, as expressions remember.
    bool is_met(const MOMENT& moment);

private:
    // What 64 wires must do.
    struct WORD {
        std::uint64_t low = 0;
        std::uint64_t high = 0;
        std::uint64_t changed = 0;
    };

    std::optional<DOSK_EXPRESSION> m_expression;
    std::vector<unsigned> m_wires;
    std::vector<std::pair<std::size_t, WORD>> m_words;
};
