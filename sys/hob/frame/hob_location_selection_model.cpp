#include "hob_location_selection_model.h"

#include <gix_cfgq.h>
#include <mivq_safe_connect.h>
#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

namespace {

struct FLAGS {
    bool enabled = false;
    bool pin_planner = false;
    bool chip_planner = false;
    bool tech_map_viewer_postmap = false;
    bool tech_map_viewer_postfit = false;
    bool animation = false;
};
FLAGS flags;

void set_synchronization(bool FLAGS::*flag, const char* name, bool on) {
    if (!flags.enabled) return;
    CFGQ_REGISTRY_KEY(CFGQ_KEY_GENERAL).set_value(QLatin1String(name), on);
    flags.*flag = on;
}

constexpr char SIGNATURE[] = SIGNAL(selection_updated(MSG_GEN_LOCATION_SCHEMA*));

} // namespace

HOB_LOCATION_SELECTION_MODEL::HOB_LOCATION_SELECTION_MODEL() {
    enable_selection_model();
}

HOB_LOCATION_SELECTION_MODEL::~HOB_LOCATION_SELECTION_MODEL() = default;

HOB_LOCATION_SELECTION_MODEL* HOB_LOCATION_SELECTION_MODEL::instance() {
    static HOB_LOCATION_SELECTION_MODEL model;
    return &model;
}

void HOB_LOCATION_SELECTION_MODEL::enable_selection_model() {
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_GENERAL);
    const auto is_on = [&key](const char* name) { return key.value(QLatin1String(name), true).toBool(); };
    flags = {};
    flags.enabled = is_on(CFGQ_HOB_LOCATION_SELECTION_MODEL) && cfg_is_on("hob_enable_selection_model", true);
    if (!flags.enabled) return;
    flags.pin_planner = is_on(CFGQ_HOB_SYNCH_TO_PIN_PLANNER);
    flags.chip_planner = is_on(CFGQ_HOB_SYNCH_TO_CHIP_PLANNER);
    flags.tech_map_viewer_postmap = is_on(CFGQ_HOB_SYNCH_TO_TECH_MAP_VIEWER_POSTMAP);
    flags.tech_map_viewer_postfit = is_on(CFGQ_HOB_SYNCH_TO_TECH_MAP_VIEWER_POSTFIT);
    flags.animation = is_on(CFGQ_HOB_SYNCH_WITH_ANIMATION);
}

bool HOB_LOCATION_SELECTION_MODEL::is_selection_model_enabled() {
    return flags.enabled;
}

bool HOB_LOCATION_SELECTION_MODEL::is_pin_planner_synched() {
    return flags.pin_planner;
}

bool HOB_LOCATION_SELECTION_MODEL::is_chip_planner_synched() {
    return flags.chip_planner;
}

bool HOB_LOCATION_SELECTION_MODEL::is_tech_map_viewer_postmap_synched() {
    return flags.tech_map_viewer_postmap;
}

bool HOB_LOCATION_SELECTION_MODEL::is_tech_map_viewer_postfit_synched() {
    return flags.tech_map_viewer_postfit;
}

bool HOB_LOCATION_SELECTION_MODEL::is_animation_enabled() {
    return flags.animation;
}

void HOB_LOCATION_SELECTION_MODEL::set_pin_planner_synchronization(bool on) {
    set_synchronization(&FLAGS::pin_planner, CFGQ_HOB_SYNCH_TO_PIN_PLANNER, on);
}

void HOB_LOCATION_SELECTION_MODEL::set_chip_planner_synchronization(bool on) {
    set_synchronization(&FLAGS::chip_planner, CFGQ_HOB_SYNCH_TO_CHIP_PLANNER, on);
}

void HOB_LOCATION_SELECTION_MODEL::set_tech_map_viewer_postmap_synchronization(bool on) {
    set_synchronization(&FLAGS::tech_map_viewer_postmap, CFGQ_HOB_SYNCH_TO_TECH_MAP_VIEWER_POSTMAP, on);
}

void HOB_LOCATION_SELECTION_MODEL::set_tech_map_viewer_postfit_synchronization(bool on) {
    set_synchronization(&FLAGS::tech_map_viewer_postfit, CFGQ_HOB_SYNCH_TO_TECH_MAP_VIEWER_POSTFIT, on);
}

void HOB_LOCATION_SELECTION_MODEL::connect(const QObject* receiver, const char* member) {
    mivq_safe_connect(instance(), SIGNATURE, receiver, member);
}

void HOB_LOCATION_SELECTION_MODEL::disconnect(const QObject* receiver, const char* member) {
    QObject::disconnect(instance(), SIGNATURE, receiver, member);
}

void HOB_LOCATION_SELECTION_MODEL::emit_selection_changed(MSG_GEN_LOCATION_SCHEMA* schema) {
    if (!flags.enabled) return;
    MSG_CHECK(schema != NULL, "HOB");
    m_selection = std::make_unique<MSG_GEN_LOCATION_SCHEMA>(*schema->cast_to_gen());
    emit selection_updated(schema);
}

MSG_GEN_LOCATION_SCHEMA* HOB_LOCATION_SELECTION_MODEL::get_current_selection() const {
    return m_selection ? new MSG_GEN_LOCATION_SCHEMA(*m_selection) : nullptr;
}
