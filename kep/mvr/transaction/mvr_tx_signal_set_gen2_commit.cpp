// Writing the signal set back, and what its edits need.

#include "mvr_data_instance.h"
#include "mvr_data_manager.h"
#include "mvr_data_session.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_trigger.h"
#include "mvr_tx_change_status.h"
#include "mvr_tx_session.h"
#include "mvr_tx_signal_set_gen2.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_trigger_in_out.h"
#include "mvr_tx_wire_lookup.h"

#include <algorithm>
#include <array>
#include <utility>
#include <zyl_msg.h>

namespace {

std::string get_automatic_clock(const MVR_DATA_INSTANCE& instance) {
    return "auto_wdk_external_clock_" + std::to_string(instance.get_node_info().instance_id);
}

} // namespace

bool MVR_TX_SIGNAL_SET_GEN2::commit(MVR_DATA_INSTANCE* instance, bool discard_unlogged) {
    MVR_TX_TRIGGER_GEN2* tx_trigger = m_tx_trigger;
    MSG_CHECK(tx_trigger != NULL, "MVR");
    MSG_CHECK(instance != NULL, "MVR");
    m_is_settings_due = m_tree->get_change_status()->is_raised(MVR_TX_CHANGE_SIGNAL_SET_SETTINGS);
    if (is_rebinding_needed()) {
        rebind(instance, discard_unlogged);
        if (mvr_tx_count_wires(*m_data_signal_set) == 0) tx_trigger->commit_signal_set(m_data_signal_set);
        m_data_signal_set->get_data_view()->remove_all_view_nodes();
    }
    if (!m_data_signal_set) return true;
    if (!is_signal_set_needed(*instance)) {
        std::exchange(m_data_signal_set, nullptr)->remove();
        m_automatic_clock.clear();
    } else if (m_is_settings_due) {
        commit_settings(instance);
    }
    return true;
}

// An instance without a signal set shows the defaults, or what an older set holds, when it is opened again.
bool MVR_TX_SIGNAL_SET_GEN2::is_signal_set_needed(const MVR_DATA_INSTANCE& instance) const {
    const auto is_other = [&](const MVR_DATA_SIGNAL_SET* set) { return set && set != m_data_signal_set; };
    for (int i = 0; i < instance.get_num_signal_sets(); ++i)
        if (is_other(instance.get_signal_set_at(i))) return true;
    MVR_TX_SIGNAL_SET_PROPERTIES defaults;
    defaults.m_clock_source = get_automatic_clock(instance);
    defaults.m_sample_depth = DEFAULT_SAMPLE_DEPTH;
    return is_other(instance.get_global_signal_set()) || m_tree->get_front() ||
           get_written_settings(instance) != defaults || !m_tx_trigger->is_at_defaults();
}

bool MVR_TX_SIGNAL_SET_GEN2::is_rebinding_needed() const {
    if (m_is_settings_due) return true;
    const bool is_changed = m_tree->get_change_status()->is_signal_set_changed();
    if (!m_data_signal_set) return is_changed || m_tree->get_change_status()->is_trigger_changed();
    return is_changed && !m_tx_trigger->is_signal_compatible(m_data_signal_set);
}

// Captures stay with the signals that they were taken with.
void MVR_TX_SIGNAL_SET_GEN2::rebind(MVR_DATA_INSTANCE* instance, bool discard_unlogged) {
    std::string name;
    if (m_data_signal_set && discard_unlogged && m_data_signal_set->get_num_triggers() == 1 &&
        !m_data_signal_set->get_trigger_at(0)->has_logs()) {
        m_tx_trigger->forget_data_trigger();
        name = m_data_signal_set->get_name();
        m_data_signal_set->remove();
    }
    const bool is_named = !name.empty() && !MVR_DATA_MANAGER::is_automatic_name(name.c_str());
    m_data_signal_set = instance->create_signal_set(is_named ? name.c_str() : nullptr, false);
    MSG_CHECK(m_data_signal_set != NULL, "MVR");
    m_is_settings_due = true;
    m_session->set_undoable_modified_flag();
}

MVR_TX_SIGNAL_SET_PROPERTIES
MVR_TX_SIGNAL_SET_GEN2::get_written_settings(const MVR_DATA_INSTANCE& instance) const {
    MVR_TX_SIGNAL_SET_PROPERTIES settings = m_settings;
    if (settings.m_clock_source.empty()) settings.m_clock_source = get_automatic_clock(instance);
    settings.m_top_entity_name.clear();
    if (!instance.is_incremental_route_available())
        settings.m_reserved_data_node_size = settings.m_reserved_trigger_node_size =
            settings.m_reserved_storage_qualifier_node_size = 0;
    return settings;
}

void MVR_TX_SIGNAL_SET_GEN2::commit_settings(MVR_DATA_INSTANCE* instance) {
    MVR_DATA_SIGNAL_SET& set = *m_data_signal_set;
    if (m_settings.m_clock_source.empty()) m_automatic_clock = get_automatic_clock(*instance);
    set.set_clock(get_clock_source(), MVR_DATA_SIGNAL_SET::POSEDGE,
                  m_settings.m_is_clock_post_fitting ? MVR_MTYPE_PROBEONLY_TAP : MVR_MTYPE_CLASSIC_TAP);
    set.set_reserved_data_node_size(m_settings.m_reserved_data_node_size);
    set.set_reserved_trigger_node_size(m_settings.m_reserved_trigger_node_size);
    set.set_reserved_storage_qualifier_node_size(m_settings.m_reserved_storage_qualifier_node_size);
    set.set_gallowin_data_node_size(m_gallowin_data_node_size);
    set.set_gallowin_trigger_node_size(m_gallowin_trigger_node_size);
    set.set_gallowin_storage_qualifier_node_size(m_gallowin_storage_qualifier_node_size);
    set.set_sample_depth(m_settings.m_sample_depth);
    m_settings.m_sample_depth = set.get_sample_depth(); // as far as it was allowed
    set.set_orbesk_ram_type(m_settings.m_ram_type);
    m_is_settings_due = false;
}

// ---- What the edits since the last commit need

namespace {

// Whether a committed name is another one. An empty one is missing.
bool is_other(const char* committed, const std::string& name) {
    return name != (committed ? committed : "");
}

// One kind of input: what the editor and the compiled design reserve, and how many inputs the node has.
struct RESERVE {
    int reserved;
    int committed_reserved;
    int width;
    int committed_width;
};

using RESERVES = std::array<RESERVE, 3>;

RESERVES get_reserves(const MVR_TX_SIGNAL_SET_PROPERTIES& settings, const MVR_TX_TRIGGER& trigger,
                      const MVR_DATA_SIGNAL_SET& set) {
    return {{
        {settings.m_reserved_data_node_size, set.get_reserved_data_node_size(), trigger.get_data_wire_width(),
         set.get_ela_data_wire_width()},
        {settings.m_reserved_trigger_node_size, set.get_reserved_trigger_node_size(),
         trigger.get_trigger_wire_width(), set.get_ela_trigger_wire_width()},
        {settings.m_reserved_storage_qualifier_node_size, set.get_reserved_storage_qualifier_node_size(),
         trigger.get_storage_qualifier_wire_width(), set.get_ela_storage_qualifier_wire_width()},
    }};
}

} // namespace

void MVR_TX_SIGNAL_SET_GEN2::check_compilation_type(bool* is_full, bool* is_trevalin) const {
    MVR_TX_TRIGGER_GEN2* tx_trigger = m_tx_trigger;
    MSG_CHECK(tx_trigger != NULL, "MVR");
    *is_full = *is_trevalin = false;
    const MVR_DATA_SIGNAL_SET* set = m_data_signal_set;
    *is_full = !set ||
               is_other(set->get_clock_name(), get_written_settings(*set->get_instance()).m_clock_source) ||
               is_reserve_changed() || is_reserve_too_small() ||
               m_settings.m_sample_depth != set->get_sample_depth() ||
               m_settings.m_ram_type != set->get_orbesk_ram_type() ||
               is_trigger_in_changed(*set, is_trevalin) || is_trigger_out_changed(*set);
}

bool MVR_TX_SIGNAL_SET_GEN2::is_reserve_changed() const {
    const bool is_built_in = m_data_signal_set->is_incremental_route_available();
    for (const RESERVE& kind : get_reserves(m_settings, *m_tx_trigger, *m_data_signal_set)) {
        if (kind.reserved == kind.committed_reserved) continue;
        // A reserve that comes or goes leaves the hardware alone when all of its width is in use.
        const int width = is_built_in ? std::max(kind.width, kind.reserved) : kind.width;
        if ((kind.reserved != 0 && kind.committed_reserved != 0) || width != kind.committed_width)
            return true;
    }
    return false;
}

bool MVR_TX_SIGNAL_SET_GEN2::is_reserve_too_small() const {
    for (const RESERVE& kind : get_reserves(m_settings, *m_tx_trigger, *m_data_signal_set))
        if (kind.reserved != 0 && kind.width > kind.reserved) return true;
    return false;
}

bool MVR_TX_SIGNAL_SET_GEN2::is_trigger_in_changed(const MVR_DATA_SIGNAL_SET& set, bool* is_trevalin) const {
    MVR_TX_TRIGGER_IN_INTERFACE& trigger_in = *m_tx_trigger->get_trigger_in();
    if (trigger_in.is_enabled() != set.is_trigger_in_enabled()) return true;
    if (!trigger_in.is_enabled()) return false;
    switch (trigger_in.get_source_selected()) {
    case MVR_TRIG_IO_TYPE_PIN:
        return is_other(set.get_trigger_in_pin(), trigger_in.get_pin_name());
    case MVR_TRIG_IO_TYPE_NODE:
        if (trigger_in.is_node_post_fitting() != (set.get_trigger_in_tap_mode() == MVR_MTYPE_PROBEONLY_TAP))
            return true;
        if (!is_other(set.get_trigger_in_node(), trigger_in.get_node_name())) return false;
        if (trigger_in.is_node_post_fitting()) *is_trevalin = true;
        return !trigger_in.is_node_post_fitting();
    case MVR_TRIG_IO_TYPE_INSTANCE: {
        const std::string name = trigger_in.get_instance_name();
        return is_other(set.get_trigger_in_node(), name.empty() ? "" : name + "|trigger_out");
    }
    case MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT:
        return !set.is_ruv_trigger_out_enabled();
    default:
        return false;
    }
}

bool MVR_TX_SIGNAL_SET_GEN2::is_trigger_out_changed(const MVR_DATA_SIGNAL_SET& set) const {
    MVR_TX_TRIGGER_OUT& trigger_out = m_tx_trigger->get_tx_trigger_out();
    if (trigger_out.is_enabled() != set.is_trigger_out_enabled()) return true;
    if (!trigger_out.is_enabled()) return false;
    const char* pin = set.get_trigger_out_pin();
    const bool is_pin = trigger_out.is_source_selected(MVR_TRIG_IO_TYPE_PIN);
    const bool is_event = trigger_out.is_source_selected(MVR_TRIG_IO_TYPE_RUV_EVENT);
    const char* node = set.get_trigger_out_node();
    return is_pin != (pin != nullptr) || (is_pin && is_other(pin, trigger_out.get_pin_name())) ||
           trigger_out.get_target_node() != (node ? node : "") ||
           trigger_out.is_source_selected(MVR_TRIG_IO_TYPE_RUV_TRIGGER_IN) !=
               set.is_ruv_trigger_in_enabled() ||
           is_event != set.is_ruv_event_enabled() ||
           (is_event && trigger_out.get_ruv_event_index() != set.get_ruv_event_index());
}
