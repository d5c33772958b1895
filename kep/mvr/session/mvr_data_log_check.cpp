/*
 * Checks whether the settings and trigger marks of a log fit its signal set and trigger, and can
 * record the result in the XML. Both finders return text that is empty when nothing is wrong, so
 * sanity_check_data_validity can join them and test for empty. In regression test mode store runs
 * this last, after it has set the members that are read here.
 */
#include "mvr_data_log.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_xml.h"

bool MVR_DATA_LOG::sanity_check_data_validity(bool write_attributes) {
    MVR_XML_DOM_GUARD guard;
    const std::string failure = find_invalid_settings() + find_invalid_trigger_samples();
    if (write_attributes) {
        mvr_xml_set_attribute(m_dom_data, u"sanity_check", failure.empty() ? "PASS" : "FAIL");
        // A pass has to remove the text of an earlier failure, or it would stay beside the PASS.
        if (failure.empty())
            mvr_xml_remove_attribute(m_dom_data, u"sanity_check_failure");
        else
            mvr_xml_set_attribute(m_dom_data, u"sanity_check_failure", failure.c_str());
    }
    return failure.empty();
}

// Collects what applies instead of stopping at the first finding: depth 0 with position 5 gives
// both the first and the last message. Position -1 passes at any depth.
std::string MVR_DATA_LOG::find_invalid_settings() const {
    const int depth = m_sample_depth;
    const int position = m_trigger_position;
    const int segment = m_segment_size;
    const bool is_segmented = m_trigger->is_segment_enabled(m_is_power_up);
    std::string failure;
    if (position < -1 || (depth != 0 && position >= depth) || (depth == 0 && position > 0))
        failure += "Invalid trigger position value.  ";
    if (depth < 0 || depth > m_signal_set->get_sample_depth()) failure += "Invalid sample depth value.  ";
    if (segment < 0 || segment > depth) failure += "Invalid segment size value.  ";
    if (!is_segmented && depth > 0 && depth <= position) failure += "Invalid sample depth range.  ";
    // A trigger mark right before the stored position means that the two disagree. Position 0 has
    // no sample before it.
    if (!is_segmented && position >= 1 && m_has_status && is_bit_trigger(position - 1))
        failure += "Inconsistent trigger position info.  ";
    if (is_segmented && segment != m_trigger->get_usable_segment_size(m_is_power_up))
        failure += "Invalid segment size value in segmented mode.  ";
    if (depth == 0 && position != 0 && position != -1)
        failure += "Invalid trigger position for 0 sample depth.  ";
    return failure;
}

// Looks only at samples marked as triggers, so a log without marks passes. They are held against
// the last trigger level, and a sample is listed once, at the first wire that fails.
std::string MVR_DATA_LOG::find_invalid_trigger_samples() const {
    const int level = m_trigger->get_event_levels() - 1;
    if (m_trigger->is_in_state_machine_flow_control_mode() ||
        !m_trigger->is_trigger_level_basic_condition(level))
        return "";
    std::string samples;
    for (int sample = 0; sample < m_sample_depth; ++sample) {
        if (!is_bit_trigger(sample)) continue;
        for (int wire = 0; wire < m_data_width; ++wire) {
            if (is_condition_met(wire, sample, get_condition(level, wire))) continue;
            samples += std::to_string(sample) + ", ";
            break;
        }
    }
    return samples.empty() ? "" : "Invalid trigger position value at sample index " + samples;
}

bool MVR_DATA_LOG::is_condition_met(int wire, int sample, MVR_DATA_TRIGGER_CONDITION condition) const {
    const bool value = get_bit(wire, sample);
    // An edge at the start of a segment can't be seen.
    const bool has_previous = m_segment_size > 0 ? sample % m_segment_size >= 1 : sample > 0;
    // With segments of 128, sample 128 has no previous one and counts as an edge, while sample 129
    // is compared with 128.
    const bool is_edge = !has_previous || get_bit(wire, sample - 1) != value;
    switch (condition) {
    case MVR_CTYPE_HIGH:
        return value;
    case MVR_CTYPE_LOW:
        return !value;
    case MVR_CTYPE_RISING_EDGE:
        return value && is_edge;
    case MVR_CTYPE_FALLING_EDGE:
        return !value && is_edge;
    case MVR_CTYPE_EITHER_EDGE:
        return is_edge;
    // Other conditions ask nothing of the wire.
    default:
        return true;
    }
}
