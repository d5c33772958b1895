/*
 * Evaluates a tree of operations on bits, cycle after cycle. Loading hands each node its settings,
 * start replays the cycles before the first one, and evaluate works from the inputs up, leaving
 * each result in the node's m_value for the node above. Delays, edges and counts remember earlier
 * cycles, so evaluate has to be called once for each cycle, in order.
 */
#include "dosk_expression.h"

#include <algorithm>
#include <plv_constants.h>
#include <span>

namespace {

// Whatever is neither AND nor OR is taken as XOR.
bool combine(std::int64_t operation, bool first, bool second) {
    if (operation == PLV_LTYPE_AND) return first && second;
    return operation == PLV_LTYPE_OR ? first || second : first != second;
}

} // namespace

// A node's own bits come before those of its inputs, which follow in order. The position moves on
// past the whole tree, so the next reader starts right behind it.
void DOSK_EXPRESSION::load(const DOSK_BITS& configuration, std::size_t& position) {
    for (unsigned char& bit : m_loaded)
        bit = configuration.get(position++);
    // A variable is its loaded bits; compute leaves it alone.
    if (m_kind == VARIABLE) m_value = m_loaded;
    for (DOSK_EXPRESSION& input : m_inputs)
        input.load(configuration, position);
}

// The lowest bit comes first: 1, 0, 1 gives 5. Bits past the 64th are ignored, as they don't fit
// the number.
std::uint64_t DOSK_EXPRESSION::get_loaded_number(std::size_t position, std::size_t width) const {
    std::uint64_t number = 0;
    for (std::size_t bit = 0; bit < std::min<std::size_t>(width, 64); ++bit)
        number |= std::uint64_t(m_loaded[position + bit]) << bit;
    return number;
}

// Fills the memory with the cycles just before the moment: with a memory of 3 at cycle 10, it
// evaluates 7, 8 and 9. Cycle 10 itself is left to the caller.
void DOSK_EXPRESSION::start(const MOMENT& moment) {
    constexpr unsigned MOST_CYCLES = 100000; // for conditions that nobody writes
    for (unsigned cycles = std::min(get_memory(), MOST_CYCLES); cycles > 0; --cycles)
        evaluate({moment.signals, moment.cycle - cycles, moment.resources});
    // The replay also counted events, but counting begins with the capture. Former and delayed
    // bits stay.
    clear_counters();
}

// The longest way through the tree counts. A node with a delay of 2 that looks at former bits,
// above an input with a memory of 4, needs 4 + 2 + 1 = 7 cycles.
unsigned DOSK_EXPRESSION::get_memory() const {
    unsigned memory = 0;
    for (const DOSK_EXPRESSION& input : m_inputs)
        memory = std::max(memory, input.get_memory());
    return memory + m_delay + !m_former.empty();
}

void DOSK_EXPRESSION::clear_counters() {
    m_count = 0;
    m_is_held = false;
    for (DOSK_EXPRESSION& input : m_inputs)
        input.clear_counters();
}

const DOSK_EXPRESSION::BITS& DOSK_EXPRESSION::evaluate(const MOMENT& moment) {
    // All inputs are evaluated, even if one already decides the result, because each must see
    // every cycle.
    for (DOSK_EXPRESSION& input : m_inputs)
        input.evaluate(moment);
    compute(moment);
    if (m_delay > 0) {
        // The delayed values form a ring. The swap stores the new value in the oldest place and
        // takes out what was stored there m_delay cycles ago.
        std::ranges::swap_ranges(m_value, std::span(m_delayed).subspan(m_oldest * m_value.size()));
        m_oldest = (m_oldest + 1) % m_delay;
    }
    return m_value;
}

void DOSK_EXPRESSION::compute(const MOMENT& moment) {
    switch (m_kind) {
    case WIRE:
        m_value[0] = moment.signals.get(moment.cycle, static_cast<unsigned>(m_numbers[0]));
        break;
    // The first input takes the lowest bits.
    case BUS: {
        auto end = m_value.begin();
        for (const DOSK_EXPRESSION& input : m_inputs)
            end = std::ranges::copy(input.m_value, end).out;
        break;
    }
    case OUT:
    case IF:
        m_value = m_inputs[0].m_value;
        break;
    case LOGIC:
    case BITWISE:
        combine_inputs(m_numbers[0]);
        break;
    case ANY_LOGIC:
        combine_inputs(m_loaded[0] ? PLV_LTYPE_OR : PLV_LTYPE_AND);
        break;
    case REDUCE:
        m_value[0] = reduce(m_numbers[0]);
        break;
    case COMPARE:
        m_value[0] = compare(m_numbers[0], m_numbers[1] != 0);
        break;
    case ANY_COMPARE:
        m_value[0] = compare(static_cast<std::int64_t>(get_loaded_number()), m_numbers[0] != 0);
        break;
    case SHIFT:
        shift();
        break;
    case DETECT:
        m_value[0] = detect();
        break;
    case COUNT:
        m_value[0] = count();
        break;
    case LEVEL:
        m_value[0] = moment.resources.levels[static_cast<std::size_t>(m_numbers[0])];
        break;
    case FLAG:
        m_value[0] = moment.resources.flags[static_cast<std::size_t>(m_numbers[0])];
        break;
    case COUNTER:
        // A counter at 6 gives the bits 0, 1, 1, lowest first.
        for (std::size_t bit = 0; bit < m_value.size(); ++bit)
            m_value[bit] = moment.resources.counters[static_cast<std::size_t>(m_numbers[0])] >> bit & 1;
        break;
    default: // a constant, or no value
        break;
    }
}

void DOSK_EXPRESSION::combine_inputs(std::int64_t operation) {
    for (std::size_t bit = 0; bit < m_value.size(); ++bit) {
        bool value = m_inputs[0].m_value[bit];
        for (std::size_t i = 1; i < m_inputs.size(); ++i)
            value = combine(operation, value, m_inputs[i].m_value[bit]);
        // NOT inverts its single input, for which the loop above does nothing.
        m_value[bit] = value != (operation == PLV_LTYPE_NOT);
    }
}

bool DOSK_EXPRESSION::reduce(std::int64_t operation) const {
    const BITS& bits = m_inputs[0].m_value;
    bool value = bits[0];
    for (std::size_t bit = 1; bit < bits.size(); ++bit)
        value = combine(operation, value, bits[bit]);
    return value;
}

// Looks for the highest bit that differs, which decides; both inputs need the same width. If that
// is the sign bit of signed numbers, the one that has it set is the smaller: 1111 against 0001 is
// less when signed, but greater when unsigned.
bool DOSK_EXPRESSION::compare(std::int64_t operation, bool is_signed) const {
    const BITS& first = m_inputs[0].m_value;
    const BITS& second = m_inputs[1].m_value;
    std::size_t bit = first.size();
    while (bit > 0 && first[bit - 1] == second[bit - 1])
        --bit;
    bool is_equal = bit == 0;
    bool is_sign = is_signed && bit == first.size();
    bool is_greater = !is_equal && (first[bit - 1] != 0) != is_sign;
    switch (operation) {
    case PLV_CTYPE_GREATER_THAN:
        return is_greater;
    case PLV_CTYPE_GREATER_THAN_OR_EQUAL_TO:
        return is_greater || is_equal;
    case PLV_CTYPE_LESS_THAN:
        return !is_greater && !is_equal;
    case PLV_CTYPE_LESS_THAN_OR_EQUAL_TO:
        return !is_greater;
    case PLV_CTYPE_EQUAL_TO:
        return is_equal;
    case PLV_CTYPE_NOT_EQUAL_TO:
        return !is_equal;
    default:
        return operation == PLV_CTYPE_TRUE;
    }
}

void DOSK_EXPRESSION::shift() {
    const BITS& bits = m_inputs[0].m_value;
    const std::size_t width = bits.size();
    const bool is_right = m_loaded[0];
    // The first loaded bit is the direction, the others the distance. The limit keeps width -
    // distance below from wrapping under 0.
    const std::size_t distance = std::min<std::size_t>(get_loaded_number(1, m_loaded.size() - 1), width);
    const bool is_sign_kept = is_right && m_numbers[0] == PLV_STYPE_ARITHMETIC;
    for (std::size_t bit = 0; bit < width; ++bit) {
        // Eight bits shifted left by 3: bit 5 has source 10, which is inside and means bit 2. Bit
        // 1 has source 6, which is outside, so it becomes 0, or bit 6 when rotating.
        const std::size_t source = is_right ? bit + distance : bit + width - distance;
        const bool is_inside = is_right ? source < width : source >= width;
        if (is_inside || m_numbers[0] == PLV_STYPE_ROTATE)
            m_value[bit] = bits[source % width];
        else
            m_value[bit] = is_sign_kept && bits.back();
    }
}

// The first condition belongs to the highest bit of the first input.
bool DOSK_EXPRESSION::detect() {
    const unsigned char* condition = m_loaded.data();
    unsigned char* former = m_former.data();
    bool is_met = true;
    for (const DOSK_EXPRESSION& input : m_inputs) {
        for (std::size_t bit = input.m_value.size(); bit-- > 0; condition += 3, ++former) {
            const unsigned code = condition[0] | condition[1] << 1 | condition[2] << 2;
            // The loop goes on after a bit that fails, since the former bits of all inputs must be
            // renewed for the next cycle.
            is_met = is_met && dosk_meets(code, input.m_value[bit], *former);
            *former = input.m_value[bit];
        }
    }
    return is_met;
}

bool DOSK_EXPRESSION::count() {
    // The loaded bits are the goal, two bits of mode and one that holds the result. With a width
    // of 8 these are bits 0 to 7, 8 and 9, and 10.
    const auto width = static_cast<std::size_t>(m_numbers[0]);
    const std::uint64_t goal = get_loaded_number(0, width);
    const std::uint64_t mode = get_loaded_number(width, 2);
    const bool event = m_inputs[0].m_value[0];
    // In state mode an event that lasts for several cycles counts once, when it begins.
    const bool is_counted = event && (mode != PLV_ETYPE_STATE || !m_former[0]);
    m_former[0] = event;
    // The count stops at the goal, so it can't run past it. With a goal of 3 and the events 1, 1,
    // 0, 1 it goes 1, 2, 0, 1 in continuous mode, and 1, 2, 2, 3 when occurrences just add up.
    if (is_counted && m_count != goal)
        ++m_count;
    else if (!is_counted && mode == PLV_ETYPE_CONTINUOUS)
        m_count = 0;
    // With a goal of 0 this is true from the first cycle.
    const bool is_reached = m_count == goal;
    m_is_held = m_is_held || is_reached;
    return m_loaded[width + 2] ? m_is_held : is_reached && event;
}
