// What hardware control and editor derive from a trigger's settings.

#include "mvr_data_trigger.h"

#include "mvr_data_instance.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_signal_wire.h"
#include "mvr_data_trigger_levels.h"

#include <kep_plv.h>
#include <zyl_cfg_ini.h>

#include <algorithm>
#include <bit>

namespace {

// A null wire counts as not classic, so the callers below treat a position without a wire like a
// wire in another tap mode.
bool is_classic(const MVR_DATA_SIGNAL_WIRE* wire) {
    return wire && wire->get_tap_mode() == MVR_MTYPE_CLASSIC_TAP;
}

} // namespace

// Gives log2 of the size, rounded down: 1024 has a bit width of 11 and yields 10, while 1000
// yields 9. Sizes below 2 yield 0, which also keeps zero and negative sizes away from the unsigned
// cast. The size comes from the normal settings, also when a power-up program is compiled.
int MVR_DATA_TRIGGER::get_post_fill_count_width() const {
    int size = m_settings[false].type == MVR_TTYPE_SEGMENTED ? m_settings[false].segment_size
                                                             : m_signals->get_sample_depth();
    return size < 2 ? 0 : std::bit_width(static_cast<unsigned>(size)) - 1;
}

int MVR_DATA_TRIGGER::get_last_trigger_level_latency_delay() {
    // Read once per process, on the first call; a later change of the setting has no effect until
    // a restart.
    static const int configured_latency = cfg_get_int_value("wdk_last_trigger_level_latency");
    if (configured_latency > 0) return configured_latency;
    if (get_event_levels() == 0) return -1;
    // Has to come before the loop, which reads the latency of the finalized roots.
    finalize_triggers();

    // The last advanced level counts; a basic one takes one cycle.
    for (int level = get_event_levels() - 1; level >= 0; --level)
        if (const PLV_ADVANCED_TRIGGER_BASE* root = m_levels->get_root(level, false))
            return std::max(1, root->get_data_latency());
        else if (!m_levels->is_basic(level))
            return 1;
    // Reached when each level is basic.
    return 1;
}

// The version as far as it is known, from the design or else from the hardware.
int MVR_DATA_TRIGGER::get_node_version() const {
    MVR_DATA_INSTANCE_INFO info = m_signals->get_instance()->get_node_info();
    return info.version == MVR_DATA_INSTANCE_INFO::VERSION_NOT_DEFINED ? info.inferred_version : info.version;
}

// Returns -1 if the version is newer than the current one or if there is no latency to build on.
// With a level latency of 2 the result is 6 for the current version and 5 for an older one.
int MVR_DATA_TRIGGER::get_trigger_out_latency_delay() {
    int version = get_node_version();
    if (version > MVR_DATA_INSTANCE_INFO::CURRENT_VERSION) return -1;
    int latency = get_last_trigger_level_latency_delay();
    if (latency < 0) return -1;
    return latency + (version == MVR_DATA_INSTANCE_INFO::CURRENT_VERSION ? 4 : 3);
}

bool MVR_DATA_TRIGGER::is_using_incremental_route() const {
    if (!m_signals->get_instance()->is_incremental_route_available()) return false;
    for (int i = 0; i < m_signals->get_trigger_wire_width(); ++i)
        if (!is_classic(m_signals->get_trigger_wire_at(i))) return true;
    for (int i = 0; i < m_signals->get_data_wire_width(); ++i)
        if (!is_classic(m_signals->get_data_wire_at(i))) return true;
    // Even with classic wires alone, reserved nodes that no wire fills yet mean the route is in
    // use.
    return m_signals->get_data_wire_width() < m_signals->get_reserved_data_node_size() ||
           m_signals->get_trigger_wire_width() < m_signals->get_reserved_trigger_node_size();
}

bool MVR_DATA_TRIGGER::is_incremental_node_used_correctly() {
    bool is_all_classic = true;
    // Stops at the first wire that is not classic; with classic wires alone there is nothing to
    // check.
    for (int i = 0; i < m_signals->get_ela_trigger_wire_width() && is_all_classic; ++i)
        is_all_classic = is_classic(m_signals->get_trigger_wire_at(i));
    if (is_all_classic) return true;

    // Only a basic level and the detector for incremental nodes reach nodes that are routed later.
    for (int level = 0; level < get_event_levels(); ++level)
        if (m_levels->is_basic(level)) return true;
    for (int level = 0; level < get_event_levels(); ++level)
        if (PLV_ADVANCED_TRIGGER_UTILITY::get_node_count(get_advanced_trigger_factory(level, false),
                                                         PLV_NODE_IMBPM) > 0)
            return true;
    return false;
}
