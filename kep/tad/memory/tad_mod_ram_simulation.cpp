// A memory that only exists in this process.

#include "tad_control_node_mod_ram.h"

#include <algorithm>
#include <random>

namespace {

constexpr int CHANGING_WORDS = 20;

} // namespace

// The simulated design goes on working: some words are others at the next look.
void TAD_CONTROL_NODE_MOD_RAM::read_simulated(std::uint32_t address, std::uint32_t count,
                                              unsigned char* data) {
    // Words lie without gaps, so word 3 of a 12-bit memory starts at element 36. The range must
    // have been checked by the caller.
    const std::uint64_t first = std::uint64_t(m_word_width) * address;
    const std::uint64_t bits = std::uint64_t(m_word_width) * count;
    std::fill(data, data + (bits + 7) / 8, 0);
    for (std::uint64_t bit = 0; bit < bits; ++bit)
        if (m_simulation_ram[first + bit]) data[bit / 8] |= static_cast<unsigned char>(1 << bit % 8);

    // Seeded once and shared by all simulated nodes.
    static std::minstd_rand random{std::random_device()()};
    // Changes the memory only after the copy, so the caller gets the values from before. A word
    // can be drawn twice, so 20 is the upper limit; a depth of 0 skips the loop and with it the
    // remainder by zero.
    for (int i = 0; i < CHANGING_WORDS && m_depth > 0; ++i) {
        const std::uint64_t word = std::uint64_t(random() % m_depth) * m_word_width;
        for (std::uint32_t bit = 0; bit < m_word_width; ++bit)
            m_simulation_ram[word + bit] = random() & 16;
    }
}

void TAD_CONTROL_NODE_MOD_RAM::write_simulated(std::uint32_t address, std::uint32_t count,
                                               const unsigned char* data) {
    const std::uint64_t first = std::uint64_t(m_word_width) * address;
    for (std::uint64_t bit = 0; bit < std::uint64_t(m_word_width) * count; ++bit)
        m_simulation_ram[first + bit] = data[bit / 8] >> bit % 8 & 1;
}
