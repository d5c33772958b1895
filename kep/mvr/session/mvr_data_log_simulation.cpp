/*
 * Makes up a capture that suits the current trigger settings, without a device. simulate_run
 * copies what it needs under the guard, fills a text with random samples, shapes the wires that
 * have a condition around the trigger sample and passes the text to translate_bit_stream like any
 * other capture. Only the conditions of trigger level 0 are used.
 */
#include "mvr_data_log.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_xml.h"

#include <ctime>
#include <optional>
#include <random>

// A wire that leads to no trigger input has no condition to look up.
MVR_DATA_TRIGGER_CONDITION MVR_DATA_LOG::get_condition(int level, int data_wire) const {
    const int input = m_signal_set->get_data_wire_at(data_wire)->get_trigger_wire_index();
    return input < 0 ? MVR_CTYPE_DONT_CARE : m_trigger->get_condition(level, input, m_is_power_up);
}

int MVR_DATA_LOG::get_simulated_trigger_sample(int depth) const {
    switch (m_trigger->get_trigger_position(m_is_power_up)) {
    case MVR_PTYPE_PRE:
        return depth / 8;
    case MVR_PTYPE_CENTER:
        return depth / 2;
    case MVR_PTYPE_POST:
        // Dividing first gives 12 * 7 = 84 for depth 100; depth 1024 gives 896.
        return depth / 8 * 7;
    default:
        return 0;
    }
}

void MVR_DATA_LOG::simulate_run() {
    static std::atomic<unsigned> run_count = 0;
    // The count gives runs within the same second different seeds.
    std::minstd_rand random(static_cast<unsigned>(std::time(nullptr)) + run_count++);
    int depth, width, trigger_sample;
    bool is_power_up;
    std::vector<MVR_DATA_TRIGGER_CONDITION> conditions;
    { // they may be edited at any other time
        MVR_XML_DOM_GUARD guard;
        depth = m_signal_set->get_sample_depth();
        width = m_signal_set->get_data_wire_width();
        trigger_sample = get_simulated_trigger_sample(depth);
        is_power_up = m_trigger->is_power_up_mode();
        for (int wire = 0; wire < width; ++wire)
            conditions.push_back(get_condition(0, wire));
    }

    std::u16string text(static_cast<std::size_t>(depth) * width, u'0');
    for (char16_t& sample : text) {
        // A range of 1 never sets the sample and one of 5 sets about a fifth, so zeros prevail.
        const auto range = random() % 10 + 1;
        if (random() % range == 1) sample = u'1';
    }
    const auto set = [&](int wire, int sample, bool value) {
        text[static_cast<std::size_t>(sample) * width + wire] = value ? u'1' : u'0';
    };

    // Each wire meets its condition at the trigger sample and not before.
    bool has_edge = false;
    // Ends up as the last wire with a level condition, the one that gets random samples again
    // below.
    std::optional<int> level_wire;
    // Without samples the text is empty, and set would write outside it.
    for (int wire = 0; wire < width && depth > 0; ++wire) {
        const MVR_DATA_TRIGGER_CONDITION condition = conditions[wire];
        bool value = condition == MVR_CTYPE_HIGH || condition == MVR_CTYPE_RISING_EDGE;
        if (condition == MVR_CTYPE_HIGH || condition == MVR_CTYPE_LOW)
            level_wire = wire;
        else if (condition == MVR_CTYPE_RISING_EDGE || condition == MVR_CTYPE_FALLING_EDGE ||
                 condition == MVR_CTYPE_EITHER_EDGE)
            has_edge = true;
        else
            continue;
        if (condition == MVR_CTYPE_EITHER_EDGE) value = random() % 2;
        set(wire, trigger_sample, value);
        // The opposite value up to the trigger puts the first match, and for edge conditions the
        // edge, exactly there. Wires without a condition keep their random samples.
        for (int sample = 0; sample < trigger_sample; ++sample)
            set(wire, sample, !value);
    }
    // The edge alone makes the trigger unique: a level may be met before it.
    if (has_edge && level_wire)
        for (int sample = 0; sample < trigger_sample - 3; ++sample)
            set(*level_wire, sample, random() % 2);
    translate_bit_stream(text.c_str(), depth, trigger_sample, is_power_up);
}
