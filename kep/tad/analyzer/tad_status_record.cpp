/*
 * Works out from a trigger how a node's status scan is divided, and decodes scans by that
 * division. set_trigger has to come first, since get_length and decode use the widths and names it
 * stores. Both follow the same order: status bits, segment, state, flags, counters.
 */
#include "tad_status_record.h"

#include "hub/tad_bits.h"
#include "mvr_data_trigger.h"

#include <algorithm>
#include <bit>
#include <kep_plv.h>
#include <numeric>
#include <zyl_msg.h>

namespace {

constexpr unsigned STATUS_WIDTH = 4;
constexpr unsigned LEVEL_COUNT = 10; // the states of a trigger without flow control

std::vector<std::string> get_names(const PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* map) {
    std::vector<std::string> names;
    // A missing map gives an empty list, so flags and counters may be absent.
    for (int i = 0; map && i < map->get_name_count(); ++i)
        names.emplace_back(map->get_name_at(i));
    return names;
}

} // namespace

bool TAD_STATUS_LAYOUT::set_trigger(MVR_DATA_TRIGGER& trigger, std::uint32_t segment_count) {
    *this = {};
    // The width is at least 1: a single segment gives 1, 4 segments give 2 and 8 give 3.
    m_segment_width = std::max(static_cast<unsigned>(std::bit_width(segment_count)), 2U) - 1;
    m_state_width = LEVEL_COUNT + 1;
    m_has_flow_control = trigger.is_in_state_machine_flow_control_mode();
    if (!m_has_flow_control) return true;

    const PLV_FLOW_CONTROL_FACTORY* program = trigger.get_flow_control_factory(false);
    if (!program || !program->get_state_name_map()) return false;
    m_state_names = get_names(program->get_state_name_map());
    m_state_width = static_cast<unsigned>(m_state_names.size()) + 1;
    m_flag_names = get_names(program->get_flag_name_map());
    const PLV_FLOW_CONTROL_RESOURCE_NAME_MAP* counters = program->get_counter_name_map();
    m_counter_names = get_names(counters);
    for (std::size_t i = 0; i < m_counter_names.size(); ++i) {
        const auto* entry = counters->find_table_entry(m_counter_names[i].c_str());
        // decode reads the counters in the order of this list, so each index must match its place.
        if (!entry || entry->index != static_cast<int>(i))
            MSG_INTERNAL_ERROR("counter name map corrupt", "TAD");
        m_counter_widths.push_back(static_cast<unsigned>(std::max(entry->width, 0)));
    }
    return true;
}

std::uint32_t TAD_STATUS_LAYOUT::get_length() const {
    const auto resources = static_cast<std::uint32_t>(m_flag_names.size());
    // Without flow control and with 4 segments this is 4 + 2 + 11 = 17 bits.
    return std::accumulate(m_counter_widths.begin(), m_counter_widths.end(),
                           STATUS_WIDTH + m_segment_width + m_state_width + resources);
}

TAD_STATUS_RECORD TAD_STATUS_LAYOUT::decode(const unsigned char* scan) const {
    TAD_STATUS_RECORD record;
    record.state = static_cast<unsigned>(tad_get_bits(scan, 0, 3));
    record.is_power_up = tad_get_bits(scan, 3, 1) != 0;
    record.segment = static_cast<std::uint32_t>(tad_get_bits(scan, STATUS_WIDTH, m_segment_width));
    std::uint64_t position = STATUS_WIDTH + m_segment_width;
    // One bit for each state, behind one for none of them.
    for (unsigned bit = 1; bit < m_state_width; ++bit)
        if (tad_get_bits(scan, position + bit, 1)) record.flow_state = static_cast<int>(bit) - 1;
    position += m_state_width;
    for (std::size_t i = 0; i < m_flag_names.size(); ++i)
        record.flags.push_back(tad_get_bits(scan, position++, 1) != 0);
    for (const unsigned width : m_counter_widths) {
        // A wider counter gives only its lowest 32 bits, but the position moves by the full width,
        // so the next one is still found.
        record.counters.push_back(static_cast<int>(tad_get_bits(scan, position, std::min(width, 32U))));
        position += width;
    }
    return record;
}
