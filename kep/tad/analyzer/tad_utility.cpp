/*
 * Builds the bit texts that set a node up for a trigger and reports invalid levels. Each function
 * builds the normal text and, where it applies, the power-up text from one TAD_SETUP_TEXT under
 * the DOM guard, then asks it for the invalid levels. With such levels get_trigger_bitstream
 * empties its text, while get_power_up_bitstream keeps it and just returns false.
 */
#include "tad_utility.h"

#include "mvr_data_instance.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_xml_lock.h"
#include "tad_control_node_wdk.h"
#include "tad_msg.h"
#include "tad_setup_text.h"

namespace {

bool tell_invalid_levels(const TAD_SETUP_TEXT& setup, const MVR_DATA_TRIGGER& trigger) {
    const char* instance_name = trigger.get_signal_set()->get_instance()->get_name();
    for (std::size_t i = 0; i < setup.get_invalid_level_count(); ++i)
        tad_msg_etad_invalid_adv_trigger_cond(instance_name)->post();
    return setup.get_invalid_level_count() > 0;
}

} // namespace

bool TAD_UTILITY::get_trigger_bitstream(MVR_DATA_TRIGGER* trigger, std::string* bits, bool power_up,
                                        bool skip_advanced, int* storage_qualifier_length) {
    TAD_SETUP_TEXT setup(*trigger, TAD_CONTROL_NODE_WDK::LATEST_VERSION);
    setup.set_skip_advanced(skip_advanced);
    std::string texts[2];
    {
        const MVR_XML_DOM_GUARD guard;
        texts[0] = setup.build(false);
        // Read between the two builds, so it is what the normal build left, even when the power-up
        // text is asked for.
        if (storage_qualifier_length) *storage_qualifier_length = setup.get_storage_qualifier_length();
        // The node gets both, so that a mistake in either counts.
        if (power_up || trigger->is_power_up_mode()) texts[1] = setup.build(true);
    }
    const bool is_valid = !tell_invalid_levels(setup, *trigger);
    *bits = is_valid ? texts[power_up] : "";
    return is_valid;
}

bool TAD_UTILITY::get_power_up_bitstream(MVR_DATA_TRIGGER* trigger, unsigned version, std::string* bits) {
    constexpr unsigned FIRST_POWER_UP_VERSION = 4;
    TAD_SETUP_TEXT setup(*trigger, version);
    bits->clear();
    {
        const MVR_XML_DOM_GUARD guard;
        // Built for its invalid levels alone; the text is dropped.
        setup.build(false);
        // For version 3, or without power-up mode, the text stays empty and the result can still
        // be true.
        if (version >= FIRST_POWER_UP_VERSION && trigger->is_power_up_mode()) *bits = setup.build(true);
    }
    return !tell_invalid_levels(setup, *trigger);
}
