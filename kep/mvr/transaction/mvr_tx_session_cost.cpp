#include "mvr_tx_session.h"
#include "mvr_tx_session_data_group.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <zyl_msg.h>

namespace {

// Whole logic cells of a fitted figure.
std::int64_t whole(double cells) {
    return static_cast<std::int64_t>(cells);
}

int get_depth_bits(int sample_depth) {
    return sample_depth > 0 ? std::bit_width(static_cast<unsigned>(sample_depth)) - 1 : 6;
}

bool has_gap_record(MVR_TX_TRIGGER& trigger) {
    return trigger.get_storage_qualifier_mode() != MVR_SQTYPE_OFF &&
           trigger.is_storage_qualifier_gap_record();
}

// The part of an advanced level's own figure that the base already holds, and what reserved nodes add.
std::int64_t get_level_correction(int width, int reserved_nodes, int nodes) {
    const std::int64_t reserve =
        reserved_nodes > 0 && reserved_nodes > nodes ? whole(7.4 * (reserved_nodes - nodes)) : 0;
    return reserve - whole(7.4 * (width - 1));
}

std::int64_t get_trigger_levels_usage(MVR_TX_TRIGGER& trigger, const MVR_TX_SIGNAL_SET& signal_set, int width,
                                      DEV_FAMILY_ENUM family) {
    std::int64_t cells = 0;
    for (int level = 0; level < trigger.get_trigger_level(); ++level)
        if (trigger.get_trigger_level_type(level) == MVR_LTYPE_ADVANCED)
            cells += trigger.get_adv_trigger_level_lcell_usage(level, family) +
                     get_level_correction(width, signal_set.get_reserved_trigger_node_size(),
                                          trigger.get_trigger_wire_width_non_inc_rted());
    return cells;
}

std::int64_t get_segmented_buffer_usage(const MVR_TX_TRIGGER_INTERNAL_INTERFACE& trigger, int sample_depth) {
    if (!trigger.is_segment_enabled() || trigger.get_segment_size() <= 0) return 0;
    const std::int64_t counter_width = std::max(trigger.get_post_fill_count_width(), 1);
    return 2 * (sample_depth / trigger.get_segment_size() * (2 * counter_width + 1));
}

std::int64_t get_storage_qualifier_usage(MVR_TX_TRIGGER& trigger, const MVR_TX_SIGNAL_SET& signal_set,
                                         DEV_FAMILY_ENUM family) {
    const int width = std::max(trigger.get_storage_qualifier_wire_width(),
                               signal_set.get_reserved_storage_qualifier_node_size());
    const MVR_DATA_STORAGE_QUALIFIER_TYPE mode = trigger.get_storage_qualifier_mode();
    if (mode == MVR_SQTYPE_TRANSITIONAL) return whole(2.248 * width);
    if ((mode != MVR_SQTYPE_CONDITIONAL && mode != MVR_SQTYPE_START_STOP) || width <= 0) return 0;

    const bool is_start_stop = mode == MVR_SQTYPE_START_STOP;
    const int further_levels = is_start_stop ? 1 : 0;
    std::int64_t cells = whole(6.5 * further_levels) + whole((4.34 * further_levels + 11.47) * (width - 1));
    for (int level = is_start_stop ? 1 : 0; level < (is_start_stop ? 3 : 1); ++level)
        if (trigger.get_storage_qualifier_level_type(level) == MVR_LTYPE_ADVANCED)
            cells += trigger.get_adv_storage_qualifier_level_lcell_usage(level, family) +
                     get_level_correction(width, signal_set.get_reserved_storage_qualifier_node_size(),
                                          trigger.get_storage_qualifier_wire_width_non_inc_rted());
    return cells;
}

} // namespace

unsigned long MVR_TX_SESSION::get_instance_estimated_lcell_count_at(int row, DEV_FAMILY_ENUM family) const {
    const int instance_index = translate_instance_index(row);
    if (instance_index < 0 || is_power_up_view(row)) return 0;
    const unsigned long cells = get_instance_lcell_usage_alone(instance_index, family);
    return cells == 0 ? 0 : cells + get_hub_lcell_usage_per_inst();
}

unsigned long MVR_TX_SESSION::get_hub_lcell_usage_per_inst() const {
    return static_cast<unsigned>(static_cast<double>(m_data_group.size()) * 27.222) + 101;
}

unsigned long MVR_TX_SESSION::get_instance_lcell_usage_alone(int instance_index,
                                                             DEV_FAMILY_ENUM family) const {
    MVR_TX_TRIGGER_INTERNAL_INTERFACE& trigger = *m_data_group[instance_index]->m_tx_trigger;
    const MVR_TX_SIGNAL_SET& signal_set = *m_data_group[instance_index]->m_tx_signal_set;
    const int width =
        std::max({trigger.get_data_wire_width(), trigger.get_trigger_wire_width(),
                  signal_set.get_reserved_data_node_size(), signal_set.get_reserved_trigger_node_size()});
    const int sample_depth = signal_set.get_sample_depth();
    const int further_levels = trigger.get_trigger_level() - 1;

    std::int64_t cells = 0;
    if (width > 0)
        cells += whole((4.34 * further_levels + 11.47) * (width - 1)) +
                 whole(23.0 * (has_gap_record(trigger) + get_depth_bits(sample_depth) - 6)) +
                 whole(6.5 * further_levels) + 264;
    cells += get_segmented_buffer_usage(trigger, sample_depth);
    cells += get_trigger_levels_usage(trigger, signal_set, width, family);
    if (trigger.is_in_state_machine_flow_control_mode())
        cells += trigger.get_flow_control_lcell_usage(family);
    cells += get_storage_qualifier_usage(trigger, signal_set, family);
    return static_cast<std::uint32_t>(cells);
}

unsigned long MVR_TX_SESSION::get_instance_ram_bits_usage_at(int row) const {
    const DATA_GROUP* group = find_group(row, false);
    if (!group) return 0;
    const long width = std::max(group->m_tx_signal_set->get_reserved_data_node_size(),
                                group->m_tx_trigger->get_data_wire_width()) +
                       has_gap_record(*group->m_tx_trigger);
    return static_cast<unsigned long>(group->m_tx_signal_set->get_sample_depth() * width);
}

MVR_ORBESK_RAM_TYPE MVR_TX_SESSION::get_instance_ram_type_at(int row) const {
    const DATA_GROUP* group = find_group(row, false);
    return group ? group->m_tx_signal_set->get_orbesk_ram_type() : MVR_ORBESK_RAM_INVALID;
}

void MVR_TX_SESSION::check_instance_compilation_type_at(int row, bool* is_full, bool* is_trevalin) {
    MSG_CHECK(is_full != NULL, "MVR");
    MSG_CHECK(is_trevalin != NULL, "MVR");
    *is_full = *is_trevalin = false;
    if (const DATA_GROUP* group = find_group(row, false))
        check_compilation_type(*group, is_full, is_trevalin);
}

void MVR_TX_SESSION::check_compilation_type(const DATA_GROUP& group, bool* is_full, bool* is_trevalin) const {
    group.m_tx_trigger->refresh_conditions();
    // The change flags only say whom to ask; the editors compare with what was compiled.
    if (group.m_tx_instance->is_full_compilation()) {
        group.m_tx_signal_set->check_compilation_type(is_full, is_trevalin);
        if (*is_full) return;
    } else if (!group.m_tx_instance->is_trevalin_compilation()) {
        return;
    }
    const bool is_signal_set_routed = *is_trevalin;
    group.m_tx_trigger->check_compilation_type(is_full, is_trevalin);
    *is_trevalin = *is_trevalin || is_signal_set_routed;
}
