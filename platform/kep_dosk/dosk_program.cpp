/*
 * Runs a state machine held as a tree of expressions: the root's inputs are the states, followed
 * by one last input with the resources. Once the text is read and the configuration loaded, start
 * sets state, flags and counters, and run then serves one cycle per call. It performs the actions
 * of at most one branch of the current state, which change state and resources directly and hand
 * trigger and storing back to the caller.
 */
#include "dosk_program.h"

#include <algorithm>
#include <plv_constants.h>

namespace {

// Number of the bit that is set, for a choice with a bit for each possibility.
std::int64_t get_choice(const DOSK_EXPRESSION& action) {
    const DOSK_EXPRESSION::BITS& bits = action.get_loaded_bits();
    // Bits 0, 0, 1, 0 give 2. With no bit set the result is the count of bits, here 4.
    return std::ranges::find(bits, 1) - bits.begin();
}

} // namespace

bool DOSK_PROGRAM::read(const std::string& text, const DOSK_RESOURCES& resources, unsigned state_count) {
    const std::vector<unsigned> no_wires;
    m_root = DOSK_EXPRESSION::read(text, {no_wires, resources, state_count});
    m_counter_ends.resize(resources.counters.size());
    return m_root && m_root->get_kind() == DOSK_EXPRESSION::MACHINE;
}

void DOSK_PROGRAM::start(DOSK_RESOURCES& resources) {
    m_state = 0;
    for (const DOSK_EXPRESSION& resource : m_root->get_inputs().back().get_inputs()) {
        const auto index = static_cast<std::size_t>(resource.get_numbers()[0]);
        if (resource.get_kind() == DOSK_EXPRESSION::FLAG) {
            resources.flags[index] = resource.get_numbers()[1] != 0;
        } else if (resource.get_kind() == DOSK_EXPRESSION::COUNTER) {
            // A width of 4 gives 15. The width must be 1 to 64, as a shift by 64 is undefined.
            m_counter_ends[index] = ~0ULL >> (64 - resource.get_numbers()[1]);
            resources.counters[index] = static_cast<std::uint64_t>(resource.get_numbers()[2]);
        }
    }
}

DOSK_PROGRAM::ACTIONS DOSK_PROGRAM::run(const DOSK_EXPRESSION::MOMENT& moment, DOSK_RESOURCES& resources) {
    ACTIONS actions;
    for (DOSK_EXPRESSION& branch : m_root->get_inputs()[m_state].get_inputs()) {
        std::vector<DOSK_EXPRESSION>& parts = branch.get_inputs();
        // A branch with a single part has no condition. The first branch taken ends the search, so
        // the order of branches matters.
        if (parts.size() > 1 && !parts.front().is_true(moment)) continue;
        for (const DOSK_EXPRESSION& action : parts.back().get_inputs())
            act(action, resources, actions);
        break;
    }
    return actions;
}

void DOSK_PROGRAM::act(const DOSK_EXPRESSION& action, DOSK_RESOURCES& resources, ACTIONS& actions) {
    const std::vector<std::int64_t>& numbers = action.get_numbers();
    switch (action.get_kind()) {
    case DOSK_EXPRESSION::STORE:
        actions.storing = numbers[0] != 0;
        break;
    case DOSK_EXPRESSION::GO_TO:
        m_state = static_cast<unsigned>(numbers[0]);
        break;
    // With 3 states the root has 4 inputs: bit 3 leads to state 2, and a higher number, which
    // would name the resources, changes nothing.
    case DOSK_EXPRESSION::ANY_GO_TO:
        // The first possibility is no state.
        if (std::int64_t state = get_choice(action) - 1;
            state >= 0 && state + 1 < std::ssize(m_root->get_inputs()))
            m_state = static_cast<unsigned>(state);
        break;
    case DOSK_EXPRESSION::TRIGGER:
    case DOSK_EXPRESSION::ANY_TRIGGER:
        actions.has_trigger = true;
        actions.is_segment_trigger = numbers[0] != 0;
        // A negative number leaves the count empty, and the recorder then uses its own default.
        if (action.get_kind() == DOSK_EXPRESSION::ANY_TRIGGER)
            actions.post_fill_count = static_cast<unsigned>(action.get_loaded_number());
        else if (numbers[1] >= 0)
            actions.post_fill_count = static_cast<unsigned>(numbers[1]);
        break;
    case DOSK_EXPRESSION::SET:
        resources.flags[static_cast<std::size_t>(numbers[0])] = numbers[1] != 0;
        break;
    case DOSK_EXPRESSION::ANY_SET:
        resources.flags[static_cast<std::size_t>(numbers[0])] = action.get_loaded_number() != 0;
        break;
    case DOSK_EXPRESSION::STEP:
        step(action, numbers[1], resources);
        break;
    // Each kind without a case of its own lands here and steps a counter.
    default:
        step(action, get_choice(action), resources);
        break;
    }
}

void DOSK_PROGRAM::step(const DOSK_EXPRESSION& action, std::int64_t operation,
                        DOSK_RESOURCES& resources) const {
    const auto index = static_cast<std::size_t>(action.get_numbers()[0]);
    std::uint64_t& counter = resources.counters[index];
    if (operation == PLV_COUNTER_INCREMENT) ++counter;
    if (operation == PLV_COUNTER_DECREMENT) --counter;
    if (operation == PLV_COUNTER_CLEAR) counter = 0;
    // Wraps at the counter's width: with an end of 15, 15 + 1 becomes 0 and 0 - 1 becomes 15.
    counter &= m_counter_ends[index];
}
