/*
 * Carries the stored acquisition settings into the signal set and the trigger. Both update
 * functions only read what the setters have stored, and debug ports need their wires in the signal
 * set beforehand.
 */
#include "mvr_wdk_trigger.h"

#include "mvr_condition_letter.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"

#include <zyl_msg.h>

namespace {

// Only exactly 0, 50 and 90 have a position of their own; 49 or 100 becomes pre like the rest.
MVR_DATA_TRIGGER_POSITION read_position(int percent) {
    switch (percent) {
    case 0:
        return MVR_PTYPE_CONTINUOUS;
    case 50:
        return MVR_PTYPE_CENTER;
    case 90:
        return MVR_PTYPE_POST;
    default:
        return MVR_PTYPE_PRE;
    }
}

MVR_DATA_TRIGGER_CONDITION read_trigger_out(char character) {
    switch (character) {
    case 'H':
    case 'h':
        return MVR_CTYPE_ACTIVE_HIGH;
    case 'L':
    case 'l':
        return MVR_CTYPE_ACTIVE_LOW;
    default:
        return MVR_CTYPE_DISABLE;
    }
}

} // namespace

void MVR_WDK_TRIGGER::update_signal_set(MVR_DATA_SIGNAL_SET* signals) const {
    MSG_CHECK(signals != NULL, "MVR");
    signals->set_sample_depth(m_depth);
    int number = 0;
    // The number advances only for wires that exist: with ports a, x and b but no wire x, b gets
    // the name ending in _1.
    for (const std::string& name : m_debug_ports)
        if (MVR_DATA_SIGNAL_WIRE* wire = signals->get_wire(name.c_str()))
            wire->set_debug_port(true, ("auto_wdk_debug_out_0_" + std::to_string(number++)).c_str());
    signals->set_clock(m_clock_name.c_str(), MVR_DATA_SIGNAL_SET::POSEDGE, MVR_MTYPE_CLASSIC_TAP);
}

void MVR_WDK_TRIGGER::update_trigger(MVR_DATA_TRIGGER* trigger) const {
    MSG_CHECK(trigger != NULL, "MVR");
    // This class holds one set of values, so both variants get the same.
    for (const bool power_up : {false, true}) {
        trigger->set_trigger_position(read_position(m_position_percent), power_up);
        trigger->set_trigger_in(mvr_read_condition_letter(m_trigger_in, MVR_CTYPE_DISABLE), power_up);
        trigger->set_trigger_out(read_trigger_out(m_trigger_out), power_up);
    }
}
