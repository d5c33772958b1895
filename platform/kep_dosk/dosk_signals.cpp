/*
 * Turns a text for each wire, which lists the distances between its changes, into words with the
 * levels of 64 wires per cycle. The changes are marked first, and a running exclusive or over the
 * cycles then makes levels of them.
 */
#include "dosk_signals.h"

#include <charconv>
#include <functional>
#include <numeric>

namespace {

constexpr std::size_t MOST_WORDS = (1U << 28) / sizeof(std::uint64_t);

} // namespace

std::shared_ptr<const DOSK_SIGNALS> DOSK_SIGNALS::read(const KEP_IMAGE_SECTION& section) {
    const auto cycle_count = section.get_number("cycles", 0, MOST_WORDS);
    const auto wire_count = section.get_number("wires", 0, MOST_WORDS);
    if (!cycle_count || *cycle_count == 0 || !wire_count) return nullptr;
    // With 64 wires there are 2 words for each cycle, so that unconnected wire 64 has a bit, which
    // stays 0.
    const std::size_t size = (std::size_t(*wire_count) / 64 + 1) * *cycle_count;
    if (size > MOST_WORDS) return nullptr;
    auto signals = std::make_shared<DOSK_SIGNALS>();
    signals->m_cycle_count = *cycle_count;
    signals->m_wire_count = *wire_count;
    signals->m_words.resize(size);
    for (unsigned wire = 0; wire < *wire_count; ++wire)
        if (!signals->read_wire(section.get_text("wire" + std::to_string(wire)), wire)) return nullptr;
    // So far the words tell which wires change.
    for (auto column = signals->m_words.begin(); column != signals->m_words.end(); column += *cycle_count)
        std::partial_sum(column, column + *cycle_count, column, std::bit_xor());
    return signals;
}

bool DOSK_SIGNALS::read_wire(const std::string& changes, unsigned wire) {
    const char* text = changes.data();
    const char* const end = text + changes.size();
    std::uint64_t* const words = &m_words[wire / 64 * static_cast<std::size_t>(m_cycle_count)];
    for (std::int64_t cycle = 0; text < end; ++text) {
        unsigned distance = 0;
        auto [rest, error] = std::from_chars(text, end, distance);
        cycle += distance;
        // Distances "2 3" mean cycles 2 and 5. The check comes before the write, and an empty text
        // leaves the wire low.
        if (error != std::errc() || (rest < end && *rest != ' ') || cycle >= m_cycle_count) return false;
        words[cycle] ^= 1ULL << wire % 64;
        text = rest;
    }
    return true;
}
