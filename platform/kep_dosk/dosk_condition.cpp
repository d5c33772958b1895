/*
 * Tells in each cycle whether a trigger or storage condition holds, by an expression or by a code
 * for each wire. Reading picks the form, loading takes the settings from the configuration, and
 * start prepares an expression's memory before the first question.
 */
#include "dosk_condition.h"

#include <algorithm>
#include <map>

bool DOSK_CONDITION::read(const std::string& text, const DOSK_EXPRESSION::SCOPE& scope) {
    m_wires = scope.wires;
    if (text.empty()) return true;
    m_expression = DOSK_EXPRESSION::read(text, scope);
    return m_expression.has_value();
}

void DOSK_CONDITION::load(const DOSK_BITS& configuration, std::size_t& position, unsigned code_width) {
    if (m_expression) return m_expression->load(configuration, position);
    std::map<std::size_t, WORD> words;
    for (unsigned wire : m_wires) {
        // May be low, may be high, must have changed; all zero is anything.
        bool may_be_low = configuration.get(position);
        bool may_be_high = configuration.get(position + 1);
        bool must_change = configuration.get(position + 2);
        position += code_width;
        // Both levels allowed, or neither, puts no demand on the level.
        if (may_be_low == may_be_high && !must_change) continue;
        // Wire 70 is bit 6 of word 1.
        const std::uint64_t bit = 1ULL << wire % 64;
        WORD& word = words[wire / 64];
        if (may_be_low && !may_be_high) word.low |= bit;
        if (may_be_high && !may_be_low) word.high |= bit;
        if (must_change) word.changed |= bit;
    }
    // Without wires the configuration still holds one code, which must be skipped to keep the
    // position right.
    if (m_wires.empty()) position += code_width;
    m_words.assign(words.begin(), words.end());
}

void DOSK_CONDITION::start(const MOMENT& moment) {
    if (m_expression) m_expression->start(moment);
}

bool DOSK_CONDITION::is_met(const MOMENT& moment) {
    if (m_expression) return m_expression->is_true(moment);
    const unsigned now = moment.signals.get_index(moment.cycle);
    const unsigned before = moment.signals.get_index(moment.cycle - 1);
    // Each term marks wires that break a demand, such as a high wire that must be low. Without any
    // demand the condition is met.
    return std::ranges::none_of(m_words, [&](const auto& entry) {
        const auto& [index, word] = entry;
        const std::uint64_t wires = moment.signals.get_word(index, now);
        const std::uint64_t changes = wires ^ moment.signals.get_word(index, before);
        return ((wires & word.low) | (~wires & word.high) | (~changes & word.changed)) != 0;
    });
}
