/*
 * Writes a trigger's settings as a row of '0' and '1' characters whose fields and order depend on
 * the node's version. build sets the per-text state first, because the append methods read
 * m_is_power_up to choose between normal and power-up settings, and then calls them in the order
 * of the fields. A missing advanced condition doesn't interrupt the work: its level is noted, and
 * build returns an empty text at the end. build_load_data combines both texts into the one to
 * load.
 */
#include "tad_setup_text.h"

#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_xml_lock.h"

#include <bit>
#include <kep_plv.h>
#include <zyl_msg.h>

namespace {

constexpr int ENABLE_COUNT = 10; // of version 6, whatever the number of levels

// The default serves the pre-trigger position here, while in get_post_trigger_count it serves the
// center.
const char* get_position_code(MVR_DATA_TRIGGER_POSITION position) {
    switch (position) {
    case MVR_PTYPE_CENTER:
        return "00";
    case MVR_PTYPE_POST:
        return "01";
    case MVR_PTYPE_CONTINUOUS:
        return "11";
    default:
        return "10";
    }
}

// Conditions without a case, the disabled one among them, give "000".
const char* get_condition_code(MVR_DATA_TRIGGER_CONDITION condition) {
    switch (condition) {
    case MVR_CTYPE_HIGH:
        return "010";
    case MVR_CTYPE_LOW:
        return "100";
    case MVR_CTYPE_RISING_EDGE:
        return "011";
    case MVR_CTYPE_FALLING_EDGE:
        return "101";
    case MVR_CTYPE_EITHER_EDGE:
        return "111";
    default:
        return "000";
    }
}

unsigned get_post_trigger_count(MVR_DATA_TRIGGER_POSITION position, unsigned span) {
    switch (position) {
    case MVR_PTYPE_PRE:
        // The 64-bit factor keeps the product from overflowing. A span of 1023 gives 895 here, 127
        // for post and 511 for center.
        return static_cast<unsigned>(7ULL * span / 8);
    case MVR_PTYPE_POST:
        return span / 8;
    case MVR_PTYPE_CONTINUOUS:
        return 1;
    default:
        return span / 2;
    }
}

} // namespace

// The trigger must have a signal set. Only references are stored, so both must outlive this
// object.
TAD_SETUP_TEXT::TAD_SETUP_TEXT(MVR_DATA_TRIGGER& trigger, unsigned version)
    : m_trigger(trigger)
    , m_signals(*trigger.get_signal_set())
    , m_version(version) {}

std::string TAD_SETUP_TEXT::build(bool power_up) {
    // The user may be changing the trigger.
    const MVR_XML_DOM_GUARD guard;
    if (power_up && !m_trigger.is_power_up_mode())
        MSG_INTERNAL_ERROR("Cannot construct power-up load data in non power-up mode", "TAD");
    if (m_version >= 3) m_trigger.finalize_triggers();
    // The invalid levels are not cleared with the text: once a level was missing, later texts of
    // this object come out empty too.
    m_text.clear();
    m_is_power_up = power_up;
    m_storage_qualifier_length = 0;

    const MVR_DATA_TRIGGER_CONDITION trigger_in = m_trigger.get_trigger_in(power_up);
    if (m_version <= 1) append(m_signals.get_clock_polarity() != MVR_DATA_SIGNAL_SET::NEGEDGE);
    // Version 6 and later start with the count itself. Older versions write a position code
    // further down instead.
    if (m_version >= 6) append_post_trigger_count();
    append(m_trigger.get_trigger_out(power_up) != MVR_CTYPE_ACTIVE_LOW);
    if (m_version < 6) {
        // Older versions have a separate bit for whether the trigger input is used, ahead of its
        // condition below.
        append(trigger_in != MVR_CTYPE_DISABLE);
        append_levels_up_to_version_5();
        m_text += get_position_code(m_trigger.get_trigger_position(power_up));
        if (m_version >= 2) append_segments();
    }
    append_condition(trigger_in);
    if (m_version >= 6) append_levels();
    append_conditions();
    if (m_version >= 6) append_storage_qualifier();
    return m_invalid_levels.empty() ? m_text : "";
}

std::string TAD_SETUP_TEXT::build_load_data() {
    // Held over both builds, so that the two texts describe the same settings. build takes the
    // guard again inside.
    const MVR_XML_DOM_GUARD guard;
    std::string text = build(false);
    if (m_version < 4 || !m_trigger.is_power_up_mode()) return text;
    const std::string power_up_text = build(true);
    if (!m_invalid_levels.empty()) return "";
    // An exclusive or of both texts: where the device starts with 1100 and 1010 is wanted, 0110 is
    // loaded. Characters beyond the shorter text stay as they are.
    for (std::size_t i = 0; i < text.size() && i < power_up_text.size(); ++i)
        if (power_up_text[i] == '1') text[i] = text[i] == '1' ? '0' : '1';
    return text;
}

void TAD_SETUP_TEXT::append_number(unsigned value, unsigned width) {
    // The value 5 in 4 bits becomes "1010". The width must not exceed the 32 bits of the value, as
    // longer shifts are undefined.
    for (unsigned bit = 0; bit < width; ++bit)
        append(value >> bit & 1);
}

void TAD_SETUP_TEXT::append_condition(MVR_DATA_TRIGGER_CONDITION condition) {
    m_text += get_condition_code(condition);
    // Conditions take four characters up to version 1 and three after it.
    if (m_version <= 1) m_text += '0';
}

void TAD_SETUP_TEXT::append_levels_up_to_version_5() {
    // Without trigger wires a single '0' takes the place of the bits for the levels.
    if (m_signals.get_ela_trigger_wire_width() < 1) append(false);
    for (int level = 0; m_signals.get_ela_trigger_wire_width() > 0 && level < m_trigger.get_event_levels();
         ++level)
        append(m_trigger.is_trigger_level_enabled(level, m_is_power_up));
}

// The size as a row of ones, one for each address bit within a segment.
void TAD_SETUP_TEXT::append_segments() {
    append(m_trigger.is_segment_enabled(m_is_power_up));
    const int depth = m_signals.get_sample_depth();
    const int size = m_trigger.get_usable_segment_size(m_is_power_up);
    if (depth < 1 && m_version >= 4) append(false);
    // Depth 1024 and size 256 give eight ones and two zeros. Size 2 needs its own case, because 1
    // < 2 - 1 is false. The 64-bit counter can double past a large depth without overflow.
    for (std::int64_t bit = 1; bit < depth; bit *= 2)
        append(bit < size - 1 || (size == 2 && bit == 1));
}

void TAD_SETUP_TEXT::append_post_trigger_count() {
    // Both triggers of this version have the segments of the normal one.
    const int depth = m_signals.get_sample_depth();
    // Without segments the whole memory counts as one.
    const int size = m_trigger.is_segment_enabled(false) ? m_trigger.get_usable_segment_size(false) : depth;
    // Small sizes leave here, which also keeps the subtraction below from going under zero. The
    // lack of data wires matters only for the normal text.
    if (size < 4 || (!m_is_power_up && m_signals.get_ela_data_wire_width() == 0)) {
        append(false);
        return;
    }
    const auto span = static_cast<unsigned>(size) - 1;
    // A size of 1024 has the span 1023 and takes 10 bits, in which the center position writes 511.
    append_number(get_post_trigger_count(m_trigger.get_trigger_position(m_is_power_up), span),
                  static_cast<unsigned>(std::bit_width(span)));
}

void TAD_SETUP_TEXT::append_levels() {
    if (m_trigger.is_in_state_machine_flow_control_mode()) {
        append_flow_control();
        return;
    }
    const int count = m_trigger.get_event_levels();
    for (int level = 0; level < ENABLE_COUNT; ++level) {
        // The last level in use is switched on in segmented captures, whatever its own setting is.
        const bool is_segment_trigger = level == count - 1 && m_trigger.is_segment_enabled(false);
        // The row keeps its length: with 3 levels, the bits of the 7 others are '0'.
        append(level < count &&
               (is_segment_trigger || m_trigger.is_trigger_level_enabled(level, m_is_power_up)));
    }
}

void TAD_SETUP_TEXT::append_flow_control() {
    PLV_FLOW_CONTROL_FACTORY* program = m_trigger.get_flow_control_factory(m_is_power_up);
    if (program) PLV_FLOW_CONTROL_BITSTREAM_GENERATOR().create_flow_control_bitstream(program, &m_text);
}

void TAD_SETUP_TEXT::append_conditions() {
    const int wires = m_signals.get_ela_trigger_wire_width();
    // One disabled condition stands for all levels when there are no wires.
    if (wires < 1) {
        append_condition(MVR_CTYPE_DISABLE);
        return;
    }
    for (int level = 0; level < m_trigger.get_event_levels(); ++level) {
        // An advanced condition is written once for the level, not for each wire. Versions below 3
        // write the basic conditions whatever the level's kind.
        if (m_version >= 3 && !m_trigger.is_trigger_level_basic_condition(level)) {
            append_advanced_condition(level, false);
            continue;
        }
        for (int wire = 0; wire < wires; ++wire)
            append_condition(m_trigger.get_condition(level, wire, m_is_power_up));
    }
}

void TAD_SETUP_TEXT::append_advanced_condition(int level, bool is_storage_qualifier) {
    // Leaves before the lookup, so that a skipped level doesn't count as missing.
    if (m_is_skipping_advanced) return;
    PLV_ADVANCED_TRIGGER_FACTORY* condition =
        is_storage_qualifier
            ? m_trigger.get_storage_qualifier_advanced_condition_factory(level, m_is_power_up)
            : m_trigger.get_advanced_trigger_factory(level, m_is_power_up);
    // Missing levels are stored together with their kind, so level 1 of the trigger and level 1 of
    // the storage qualifier count as two, but one that is missing in both texts counts once.
    if (condition)
        PLV_ADVANCED_TRIGGER_BITSTREAM_GENERATOR().create_advanced_trigger_bitstream(condition, &m_text);
    else
        m_invalid_levels.emplace(is_storage_qualifier, level);
}

void TAD_SETUP_TEXT::append_storage_qualifier() {
    const std::size_t start = m_text.size();
    const int wires = m_signals.get_ela_storage_qualifier_wire_width();
    // The type is the normal trigger's for both texts, while the contents come from the trigger
    // being written.
    switch (m_trigger.get_storage_qualifier_type(false)) {
    case MVR_SQTYPE_OFF:
        // The length stays at the 0 that build has set.
        return;
    case MVR_SQTYPE_CONDITIONAL:
        append_storage_qualifier_level(0);
        break;
    case MVR_SQTYPE_START_STOP:
        // Start and stop use levels 1 and 2; level 0 belongs to the conditional type.
        append_storage_qualifier_level(1);
        append_storage_qualifier_level(2);
        break;
    case MVR_SQTYPE_TRANSITIONAL:
        if (wires < 1) append(true);
        for (int wire = 0; wire < wires; ++wire)
            append(m_trigger.get_storage_qualifier_transitional(wire, m_is_power_up));
        break;
    default:
        break;
    }
    append(m_trigger.is_storage_qualifier_disabled(m_is_power_up));
    // The bit for a disabled qualifier is included: a basic conditional one with 3 wires has 3 * 3
    // + 1 = 10 characters.
    m_storage_qualifier_length = static_cast<int>(m_text.size() - start);
}

void TAD_SETUP_TEXT::append_storage_qualifier_level(int level) {
    if (!m_trigger.is_storage_qualifier_level_basic_condition(level)) {
        append_advanced_condition(level, true);
        return;
    }
    const int wires = m_signals.get_ela_storage_qualifier_wire_width();
    if (wires < 1) append_condition(MVR_CTYPE_DISABLE);
    for (int wire = 0; wire < wires; ++wire)
        append_condition(m_trigger.get_storage_qualifier_condition(level, wire, m_is_power_up));
}
