#pragma once

#include "kep_dosk_image.h"

#include <cstdint>
#include <memory>
#include <vector>

// What the wires of an analyzer do in the compiled design, cycle by cycle. After their end they begin again.
class DOSK_SIGNALS {
public:
    // Null when a section's wires have a mistake.
    static std::shared_ptr<const DOSK_SIGNALS> read(const KEP_IMAGE_SECTION& section);

    std::int64_t get_cycle_count() const { return m_cycle_count; }
    unsigned get_wire_count() const { return m_wire_count; }
    // A wire behind the others, which is always low.
    unsigned get_unconnected_wire() const { return m_wire_count; }

    // The number of a cycle among the recorded ones.
    unsigned get_index(std::int64_t cycle) const {
        std::int64_t index = cycle % m_cycle_count;
        return static_cast<unsigned>(index < 0 ? index + m_cycle_count : index);
    }
    // 64 wires in a recorded cycle.
    std::uint64_t get_word(std::size_t word, unsigned index) const {
        return m_words[word * static_cast<std::size_t>(m_cycle_count) + index];
    }
    bool get(std::int64_t cycle, unsigned wire) const {
        return get_word(wire / 64, get_index(cycle)) >> wire % 64 & 1;
    }

private:
    bool read_wire(const std::string& changes, unsigned wire);

    std::int64_t m_cycle_count = 0;
    unsigned m_wire_count = 0;
    // All cycles of the first 64 wires, then those of the next.
    std::vector<std::uint64_t> m_words;
};
