/*
 * Plays the design's signals cycle by cycle against trigger levels or a flow program, and keeps
 * the wanted cycles in a memory split into segments, each a ring. A capture needs load, then
 * start, then repeated calls of play, which goes on from the cycle where it left off. In each
 * cycle the trigger is decided first, then whether to store, and only then are the sample written
 * and the segment possibly ended. The optional count of missing samples links these steps: it is
 * empty before a segment's trigger and ends the segment at 0.
 */
#include "dosk_recorder.h"

#include <algorithm>

namespace {

constexpr std::int64_t CYCLES_BETWEEN_LOOKS = 131072;

} // namespace

void DOSK_RECORDER::load(const DOSK_BITS& configuration) {
    stop();
    m_setup = DOSK_SETUP(m_layout, configuration);
    // From here on the position runs through program, levels and storage qualifier in turn, so the
    // order of these calls is the order of the bits.
    std::size_t position = m_setup.length;
    if (m_program) m_program->load(configuration, position);
    // Without trigger wires the bits of one condition are passed over, however many levels there
    // are, and no level is loaded.
    if (m_trigger_wires.empty()) position += m_layout.get_condition_width();
    for (DOSK_CONDITION& level : m_levels)
        if (!m_trigger_wires.empty()) level.load(configuration, position, m_layout.get_condition_width());
    m_setup.enabled_levels.resize(m_levels.size());
    load_storage_qualifier(configuration, position);
    m_memory.assign(std::max(m_layout.depth, 1U), 0);
    // A depth of 1024 with segments of 256 words gives 4 segments.
    m_segments.assign(m_memory.size() / m_setup.segment_size, SEGMENT());
    m_segment = 0;
    m_is_begun = m_is_overwriting = m_is_complete = false;
    // A reset leaves the output's level: others may be waiting for it.
    if (configuration.get_size() > 0) m_clock->set_active_low(m_instance, !m_setup.is_trigger_out_high);
}

void DOSK_RECORDER::load_storage_qualifier(const DOSK_BITS& configuration, std::size_t position) {
    if (m_storage == STORAGE::ALL) return;
    if (m_storage == STORAGE::CONDITIONAL) m_storage_conditions[0].load(configuration, position, 3);
    if (m_storage == STORAGE::START_STOP)
        for (unsigned i : {1U, 2U})
            m_storage_conditions[i].load(configuration, position, 3);
    if (m_storage == STORAGE::TRANSITIONAL) {
        // The additional word makes room for the unconnected wire: with 64 wires it has number 64,
        // which is bit 0 of word 1.
        m_transitional_wires.assign(m_signals->get_wire_count() / 64 + 1, 0);
        for (unsigned wire : m_storage_wires)
            m_transitional_wires[wire / 64] |= std::uint64_t(configuration.get(position++)) << wire % 64;
        // One bit is taken even when there are no wires to choose from.
        if (m_storage_wires.empty()) ++position;
    }
    m_is_storage_disabled = configuration.get(position);
}

void DOSK_RECORDER::start() {
    m_cycle = m_clock->start(m_instance);
    // Keeps the first sample from being marked as following a gap.
    m_latest_stored = m_cycle - 1;
    m_is_complete = m_is_storing = m_is_begun = m_is_overwriting = m_has_trigger_out = false;
    // Without a source the capture must be open from the start, as get_trigger_in needs either a
    // wire or an instance.
    m_is_open = m_setup.trigger_in == 0 || (!m_trigger_in_wire && !m_trigger_in_instance);
    m_segment = 0;
    m_missing.reset();
    m_level = find_enabled_level(0);
    std::ranges::fill(m_segments, SEGMENT());
    if (m_program) m_program->start(m_resources);
    const MOMENT moment{*m_signals, m_cycle, m_resources};
    for (DOSK_CONDITION& condition : m_levels)
        condition.start(moment);
    for (DOSK_CONDITION& condition : m_storage_conditions)
        condition.start(moment);
}

// A few looks see all signals, however long they are.
unsigned DOSK_RECORDER::play() {
    // With 1000000 cycles a look plans 250000 of them, with 1000 cycles it plans 131072.
    const std::int64_t count = std::max(CYCLES_BETWEEN_LOOKS, m_signals->get_cycle_count() / 4);
    const std::int64_t end = m_clock->plan(m_instance, m_cycle, m_cycle + count,
                                           m_is_open ? std::nullopt : m_trigger_in_instance);
    for (; m_cycle < end && !m_is_complete; ++m_cycle)
        play_cycle();
    m_clock->report(m_instance, m_cycle, !m_is_complete);
    return get_step();
}

void DOSK_RECORDER::stop() {
    m_clock->report(m_instance, m_cycle, false);
}

unsigned DOSK_RECORDER::get_step() const {
    // A complete capture still has its count of missing samples, so this is asked first. With 2
    // levels the steps are 1 for filling, 2 and 3 for the levels, 4 after the trigger and 5 for
    // complete.
    if (m_is_complete) return m_layout.levels + 3;
    if (m_missing) return m_layout.levels + 2;
    if (get_sample_count() < m_setup.trigger_index) return 1;
    return 2 + std::min(m_level, std::max(m_layout.levels, 1U) - 1);
}

void DOSK_RECORDER::play_cycle() {
    const MOMENT moment{*m_signals, m_cycle, m_resources};
    for (std::size_t level = 0; level < m_levels.size(); ++level)
        m_resources.levels[level] = m_levels[level].is_met(moment);
    m_is_open = m_is_open || is_trigger_in_met();
    ACTIONS actions;
    if (m_is_open) actions = m_program ? m_program->run(moment, m_resources) : follow_levels();
    const bool is_trigger = actions.has_trigger && !m_missing;
    // Called even when a trigger stores the sample anyway, because it also carries the storing
    // state forward.
    const bool is_wanted = is_stored(moment, actions);
    if (!is_trigger && !is_wanted) return;
    // Stored before the trigger is noted, which takes the latest word for its place. The trigger's
    // own sample doesn't count as one of the missing.
    store();
    if (is_trigger)
        trigger(actions);
    else if (m_missing)
        --*m_missing;
    if (m_missing == 0U) end_segment();
}

bool DOSK_RECORDER::get_trigger_in(std::int64_t cycle) const {
    return m_trigger_in_wire ? m_signals->get(cycle, *m_trigger_in_wire)
                             : m_clock->get_trigger_out(*m_trigger_in_instance, m_instance, cycle);
}

bool DOSK_RECORDER::is_trigger_in_met() const {
    const bool value = get_trigger_in(m_cycle);
    return dosk_meets(m_setup.trigger_in, value, get_trigger_in(m_cycle - 1));
}

// Behind the last level when there is none.
unsigned DOSK_RECORDER::find_enabled_level(unsigned first) const {
    while (first < m_levels.size() && !m_setup.enabled_levels[first])
        ++first;
    return first;
}

// Each level is met in a later cycle than the one before. Further segments wait for the last level only.
DOSK_RECORDER::ACTIONS DOSK_RECORDER::follow_levels() {
    ACTIONS actions;
    if (m_missing || get_sample_count() < m_setup.trigger_index) return actions;
    // With no level enabled m_level is behind the last, and the trigger comes as soon as the part
    // before it is filled.
    if (m_level < m_levels.size() && !m_resources.levels[m_level]) return actions;
    // With levels 0 and 2 of 3 enabled, meeting level 0 moves on to 2, and meeting 2 finds 3,
    // which is the trigger.
    const unsigned next = find_enabled_level(m_level + 1);
    actions.has_trigger = next >= m_levels.size();
    if (!actions.has_trigger) m_level = next;
    return actions;
}

bool DOSK_RECORDER::is_stored(const MOMENT& moment, const ACTIONS& actions) {
    bool met[3] = {};
    for (std::size_t i = 0; i < m_storage_conditions.size(); ++i)
        met[i] = m_storage_conditions[i].is_met(moment);
    // The cycle that meets the start is stored, the one that meets the stop is not. Only the
    // condition that can change the state counts.
    if (m_storage == STORAGE::START_STOP) m_is_storing = m_is_storing ? !met[2] : met[1];
    m_is_storing = actions.storing.value_or(m_is_storing);
    if (m_is_storage_disabled) return true;
    switch (m_storage) {
    case STORAGE::CONDITIONAL:
        return met[0];
    case STORAGE::TRANSITIONAL:
        return has_transition();
    case STORAGE::START_STOP:
    case STORAGE::STATE_BASED:
        return m_is_storing;
    case STORAGE::PORT:
        return m_signals->get(m_cycle, m_storage_port);
    default:
        return true;
    }
}

bool DOSK_RECORDER::has_transition() const {
    const unsigned now = m_signals->get_index(m_cycle);
    const unsigned before = m_signals->get_index(m_cycle - 1);
    for (std::size_t i = 0; i < m_transitional_wires.size(); ++i)
        if ((m_signals->get_word(i, now) ^ m_signals->get_word(i, before)) & m_transitional_wires[i])
            return true;
    return false;
}

void DOSK_RECORDER::store() {
    SEGMENT& segment = m_segments[m_segment];
    if (!m_is_begun) {
        // Samples from an earlier round are dropped here, not when the segment before ended, so
        // they can be read until then.
        m_is_overwriting = m_is_overwriting || segment.count > 0;
        segment = SEGMENT();
        m_is_begun = true;
    }
    // After cycle 10, cycle 11 has no gap but 13 does. The bit is free, as DOSK_SIGNALS limits the
    // recorded cycles to far fewer than 2^31.
    const std::uint32_t gap = m_latest_stored < m_cycle - 1 ? GAP_BIT : 0;
    m_memory[m_segment * m_setup.segment_size + segment.next] = m_signals->get_index(m_cycle) | gap;
    m_latest_stored = m_cycle;
    segment.next = (segment.next + 1) % m_setup.segment_size;
    segment.count = std::min(segment.count + 1, m_setup.segment_size);
}

void DOSK_RECORDER::trigger(const ACTIONS& actions) {
    SEGMENT& segment = m_segments[m_segment];
    const unsigned most = m_setup.segment_size - 1;
    // The word before the next one: in a segment of 8, next 3 gives 2 and next 0 gives 7.
    segment.trigger = (segment.next + most) % m_setup.segment_size;
    // A segment of 1024 with trigger index 512 waits for 511 more: 512 + 1 + 511 fill it. More
    // than 1023 would overwrite the trigger's sample.
    m_missing = std::min(actions.post_fill_count.value_or(most - m_setup.trigger_index), most);
    // Readers take a single sample for none.
    if (segment.count == 1 && most > 0) m_missing = std::max(*m_missing, 1U);
    m_is_segment_trigger = actions.is_segment_trigger;
    if (!m_has_trigger_out) m_clock->add_trigger(m_instance, m_cycle);
    m_has_trigger_out = true;
}

// A flow program fills segments, the oldest again after the last, until it triggers the whole capture.
void DOSK_RECORDER::end_segment() {
    // When complete, segment and count stay as they are, since get_step and the reading of samples
    // still use them.
    m_is_complete = m_program ? !m_is_segment_trigger : m_segment + 1 == m_segments.size();
    if (m_is_complete) return;
    m_segment = static_cast<unsigned>((m_segment + 1) % m_segments.size());
    m_is_begun = false;
    m_missing.reset();
}
