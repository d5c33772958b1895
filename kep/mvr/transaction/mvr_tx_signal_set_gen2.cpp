#include "mvr_tx_signal_set_gen2.h"

#include "mvr_data_signal_set.h"
#include "mvr_tx_change_status.h"
#include "mvr_tx_trigger_gen2.h"
#include "mvr_tx_trigger_in_out.h"
#include "mvr_tx_undo_actions.h"
#include "mvr_tx_undo_manager.h"
#include "mvr_tx_wire_lookup.h"

#include <utility>
#include <zyl_msg.h>

namespace {

const char* text_or_null(const std::string& text) {
    return text.empty() ? nullptr : text.c_str();
}

} // namespace

MVR_TX_SIGNAL_SET_GEN2::MVR_TX_SIGNAL_SET_GEN2(const MVR_TX_INSTANCE_EDITORS_CONTEXT& context,
                                               std::shared_ptr<TREE> tree)
    : MVR_TX_SIGNAL_NODES_GEN2(std::move(tree), TREE::DATA_TAB)
    , m_session(context.session) {}

bool MVR_TX_SIGNAL_SET_GEN2::init() {
    m_data_signal_set = nullptr;
    m_settings = {};
    m_settings.m_sample_depth = DEFAULT_SAMPLE_DEPTH;
    m_automatic_clock.clear();
    m_is_clock_source_invalid = false;
    m_is_settings_due = false;
    m_tree->clear();
    m_tree->forget_changes();
    m_tree->get_change_status()->clear(MVR_TX_CHANGE_SIGNAL_SET_SETTINGS);
    return true;
}

MVR_TX_SIGNAL_SET_PROPERTIES MVR_TX_SIGNAL_SET_GEN2::read_settings(const MVR_DATA_SIGNAL_SET& set) {
    const char* clock = set.get_clock_name();
    const char* top_entity = set.get_top_entity_name();
    MVR_TX_SIGNAL_SET_PROPERTIES settings;
    settings.m_clock_source = clock ? clock : "";
    settings.m_is_clock_post_fitting = set.get_clock_tap_mode() == MVR_MTYPE_PROBEONLY_TAP;
    settings.m_top_entity_name = top_entity ? top_entity : "";
    settings.m_sample_depth = set.get_sample_depth();
    settings.m_ram_type = set.get_orbesk_ram_type();
    settings.m_reserved_data_node_size = set.get_reserved_data_node_size();
    settings.m_reserved_trigger_node_size = set.get_reserved_trigger_node_size();
    settings.m_reserved_storage_qualifier_node_size = set.get_reserved_storage_qualifier_node_size();
    return settings;
}

bool MVR_TX_SIGNAL_SET_GEN2::init(MVR_DATA_SIGNAL_SET* signal_set) {
    MSG_CHECK(signal_set != NULL, "MVR");
    m_data_signal_set = signal_set;
    const std::string top_entity = m_settings.m_top_entity_name;
    m_settings = read_settings(*signal_set);
    if (m_settings.m_top_entity_name.empty()) m_settings.m_top_entity_name = top_entity;
    m_automatic_clock.clear();
    m_gallowin_data_node_size = signal_set->get_gallowin_data_node_size();
    m_gallowin_trigger_node_size = signal_set->get_gallowin_trigger_node_size();
    m_gallowin_storage_qualifier_node_size = signal_set->get_gallowin_storage_qualifier_node_size();
    m_is_settings_due = false;
    m_tree->get_change_status()->clear(MVR_TX_CHANGE_SIGNAL_SET_SETTINGS);
    return true;
}

// ---- Reading

const char* MVR_TX_SIGNAL_SET_GEN2::get_name() const {
    return m_data_signal_set ? m_data_signal_set->get_name() : nullptr;
}

int MVR_TX_SIGNAL_SET_GEN2::get_data_wire_index(int row) const {
    NODE* node = get_node(row);
    const MVR_DATA_SIGNAL_SET* signal_set = m_sampled_signal_set ? m_sampled_signal_set : m_data_signal_set;
    if (!node || node->has_child() || !signal_set) return -1;
    const MVR_DATA_SIGNAL_WIRE* wire = mvr_tx_find_wire(*signal_set, node);
    return wire ? wire->get_data_wire_index() : -1;
}

const char* MVR_TX_SIGNAL_SET_GEN2::get_clock_source() const {
    return text_or_null(m_settings.m_clock_source.empty() ? m_automatic_clock : m_settings.m_clock_source);
}

const char* MVR_TX_SIGNAL_SET_GEN2::get_top_entity_name() const {
    return text_or_null(m_settings.m_top_entity_name);
}

bool MVR_TX_SIGNAL_SET_GEN2::is_expanded() {
    return !m_data_signal_set || m_data_signal_set->is_expanded();
}

bool MVR_TX_SIGNAL_SET_GEN2::is_trigger_in_enabled() const {
    return m_tx_trigger->get_trigger_in()->is_enabled();
}

bool MVR_TX_SIGNAL_SET_GEN2::is_trigger_in_post_fitting() const {
    return m_tx_trigger->get_trigger_in()->is_node_post_fitting();
}

bool MVR_TX_SIGNAL_SET_GEN2::is_trigger_out_enabled() const {
    return m_tx_trigger->get_trigger_out()->is_enabled();
}

const char* MVR_TX_SIGNAL_SET_GEN2::get_trigger_in_source() const {
    MVR_TX_TRIGGER_IN_INTERFACE* trigger_in = m_tx_trigger->get_trigger_in();
    switch (trigger_in->get_source_selected()) {
    case MVR_TRIG_IO_TYPE_PIN:
        return trigger_in->get_pin_name();
    case MVR_TRIG_IO_TYPE_NODE:
        return trigger_in->get_node_name();
    case MVR_TRIG_IO_TYPE_INSTANCE:
        return trigger_in->get_instance_name();
    case MVR_TRIG_IO_TYPE_RUV_TRIGGER_OUT:
        return "RUV Trigger Out";
    default:
        return "";
    }
}

const char* MVR_TX_SIGNAL_SET_GEN2::get_trigger_out_source() const {
    MVR_TX_TRIGGER_OUT_INTERFACE* trigger_out = m_tx_trigger->get_trigger_out();
    if (trigger_out->is_source_selected(MVR_TRIG_IO_TYPE_PIN)) return trigger_out->get_pin_name();
    if (trigger_out->is_source_selected(MVR_TRIG_IO_TYPE_INSTANCE)) return trigger_out->get_instance_name();
    if (trigger_out->is_source_selected(MVR_TRIG_IO_TYPE_RUV_TRIGGER_IN)) return "RUV Trigger In";
    if (trigger_out->is_source_selected(MVR_TRIG_IO_TYPE_RUV_EVENT)) return "RUV Event";
    return "";
}

// ---- Settings

bool MVR_TX_SIGNAL_SET_GEN2::restore_properties(const MVR_TX_SIGNAL_SET_PROPERTIES* properties) {
    m_settings = *properties;
    return true;
}

void MVR_TX_SIGNAL_SET_GEN2::change_settings(const MVR_TX_SIGNAL_SET_PROPERTIES& settings) {
    auto before = std::make_unique<MVR_TX_SIGNAL_SET_PROPERTIES>(std::exchange(m_settings, settings));
    auto after = std::make_unique<MVR_TX_SIGNAL_SET_PROPERTIES>(settings);
    m_tree->get_undo_manager()->add_atomic_action(
        std::make_unique<MVR_TX_UNDO_ACTION_SET_SIGNALSET>(this, std::move(before), std::move(after)));
    m_tree->get_change_status()->raise(MVR_TX_CHANGE_SIGNAL_SET_SETTINGS);
}

template <class VALUE>
bool MVR_TX_SIGNAL_SET_GEN2::set_setting(VALUE MVR_TX_SIGNAL_SET_PROPERTIES::*setting, const VALUE& value) {
    if (m_settings.*setting == value) return false;
    MVR_TX_SIGNAL_SET_PROPERTIES settings = m_settings;
    settings.*setting = value;
    change_settings(settings);
    return true;
}

bool MVR_TX_SIGNAL_SET_GEN2::set_clock_source(const char* clock_name, bool post_fitting) {
    MSG_CHECK(clock_name != NULL, "MVR");
    if (m_settings.m_clock_source == clock_name && m_settings.m_is_clock_post_fitting == post_fitting)
        return false;
    MVR_TX_SIGNAL_SET_PROPERTIES settings = m_settings;
    settings.m_clock_source = clock_name;
    settings.m_is_clock_post_fitting = post_fitting;
    change_settings(settings);
    return true;
}

bool MVR_TX_SIGNAL_SET_GEN2::set_sample_depth(int depth) {
    return set_setting(&MVR_TX_SIGNAL_SET_PROPERTIES::m_sample_depth,
                       MVR_DATA_SIGNAL_SET::get_valid_sample_depth(depth));
}

bool MVR_TX_SIGNAL_SET_GEN2::set_top_entity_name(const char* entity_name) {
    MSG_CHECK(entity_name != NULL, "MVR");
    return set_setting(&MVR_TX_SIGNAL_SET_PROPERTIES::m_top_entity_name, std::string(entity_name));
}

bool MVR_TX_SIGNAL_SET_GEN2::set_reserved_data_node_size(int count) {
    return set_setting(&MVR_TX_SIGNAL_SET_PROPERTIES::m_reserved_data_node_size, count);
}

bool MVR_TX_SIGNAL_SET_GEN2::set_reserved_trigger_node_size(int count) {
    return set_setting(&MVR_TX_SIGNAL_SET_PROPERTIES::m_reserved_trigger_node_size, count);
}

bool MVR_TX_SIGNAL_SET_GEN2::set_reserved_storage_qualifier_node_size(int count) {
    return set_setting(&MVR_TX_SIGNAL_SET_PROPERTIES::m_reserved_storage_qualifier_node_size, count);
}

bool MVR_TX_SIGNAL_SET_GEN2::set_orbesk_ram_type(MVR_ORBESK_RAM_TYPE type) {
    return set_setting(&MVR_TX_SIGNAL_SET_PROPERTIES::m_ram_type, type);
}

bool MVR_TX_SIGNAL_SET_GEN2::set_gallowin(int& setting, int count) {
    if (std::exchange(setting, count) == count) return false;
    m_tree->get_change_status()->raise_lasting(MVR_TX_CHANGE_SIGNAL_SET_SETTINGS);
    return true;
}

bool MVR_TX_SIGNAL_SET_GEN2::set_gallowin_data_node_size(int count) {
    return set_gallowin(m_gallowin_data_node_size, count);
}

bool MVR_TX_SIGNAL_SET_GEN2::set_gallowin_trigger_node_size(int count) {
    return set_gallowin(m_gallowin_trigger_node_size, count);
}

bool MVR_TX_SIGNAL_SET_GEN2::set_gallowin_storage_qualifier_node_size(int count) {
    return set_gallowin(m_gallowin_storage_qualifier_node_size, count);
}

bool MVR_TX_SIGNAL_SET_GEN2::set_expanded_status(bool expanded) {
    if (!m_data_signal_set) return false;
    m_data_signal_set->set_expanded_status(expanded);
    return true;
}

bool MVR_TX_SIGNAL_SET_GEN2::set_clock_source_invalid(bool invalid) {
    m_is_clock_source_invalid = invalid;
    return true;
}

// ---- Trigger in and out

bool MVR_TX_SIGNAL_SET_GEN2::set_trigger_in_enabled(bool on) {
    m_tx_trigger->get_trigger_in()->set_enabled(on);
    return true;
}

bool MVR_TX_SIGNAL_SET_GEN2::set_trigger_out_enabled(bool on) {
    m_tx_trigger->get_trigger_out()->set_enabled(on);
    return true;
}

bool MVR_TX_SIGNAL_SET_GEN2::set_trigger_in_node(const char* name, bool post_fitting) {
    MVR_TX_TRIGGER_IN_INTERFACE* trigger_in = m_tx_trigger->get_trigger_in();
    trigger_in->set_source_selected(name ? MVR_TRIG_IO_TYPE_NODE : MVR_TRIG_IO_TYPE_PIN);
    trigger_in->set_node_name(name);
    trigger_in->set_node_post_fitting(post_fitting);
    return true;
}

bool MVR_TX_SIGNAL_SET_GEN2::set_trigger_in_pin(const char* name) {
    MVR_TX_TRIGGER_IN_INTERFACE* trigger_in = m_tx_trigger->get_trigger_in();
    trigger_in->set_source_selected(name ? MVR_TRIG_IO_TYPE_PIN : MVR_TRIG_IO_TYPE_NODE);
    trigger_in->set_pin_name(name);
    return true;
}

bool MVR_TX_SIGNAL_SET_GEN2::set_trigger_out_pin(const char* name) {
    MVR_TX_TRIGGER_OUT_INTERFACE* trigger_out = m_tx_trigger->get_trigger_out();
    trigger_out->set_source_selected(MVR_TRIG_IO_TYPE_PIN, name);
    trigger_out->set_pin_name(name);
    return true;
}
