/*
 * Translates between the target names of "locate" and the class ids of tools by searching one
 * fixed table from the top, so the order of its rows decides between equal names.
 */
#include "hob_locate_targets.h"

namespace {

// A design file has no row, as its tool depends on the file; hob_cmd_locate handles that name
// itself.
struct TARGET {
    HOB_AUTO_VALUE_ENUM name;
    GUID clsid;
};

// Where a name stands twice, it leads to the first of its tools.
constexpr TARGET TARGETS[] = {
    {"assignment_editor"_value, MIV_CLSID_ASSIGNMENT_EDITOR_DOC},
    {"chip_planner"_value, MIV_CLSID_CHIP_PLANNER_DOC},
    {"pin_planner"_value, MIV_CLSID_PIN_PLANNER_DOC},
    {"resource_property_editor"_value, MIV_CLSID_RESOURCE_PROPERTY_EDITOR_DOC},
    {"rtl_viewer"_value, MIV_CLSID_RTL_VIEWER_DOC},
    {"technology_map_viewer"_value, MIV_CLSID_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC},
    {"technology_map_viewer"_value, MIV_CLSID_TECHNOLOGY_MAP_VIEWER_POST_MAP_DOC},
    {"state_machine_viewer"_value, MIV_CLSID_STATE_MACHINE_VIEWER_DOC},
    {"analog_waveform_viewer"_value, MIV_CLSID_ANALOG_WAVEFORM_VIEWER_DOC},
    {"wendrakii"_value, MIV_CLSID_BRE_DEFAULT_DOC},
    {"nlv_viewer"_value, MIV_CLSID_NLV_VIEWER_DOC},
    {"nlv_technology_map_viewer"_value, MIV_CLSID_NLV_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC},
    {"nlv_technology_map_viewer"_value, MIV_CLSID_NLV_TECHNOLOGY_MAP_VIEWER_POST_MAP_DOC},
    {"nlv_state_machine_viewer"_value, MIV_CLSID_NLV_STATE_MACHINE_VIEWER_DOC},
};

} // namespace

// Several class ids can share a name, so the way back may end elsewhere: the post-map technology
// map viewer gives "technology_map_viewer", which leads back to the post-fit one.
HOB_AUTO_VALUE_ENUM hob_get_locate_target(const GUID& clsid) {
    for (const TARGET& target : TARGETS)
        if (target.clsid == clsid) return target.name;
    return HOB_AUTO_AUTO_VALUE_INVALID;
}

GUID hob_get_locate_clsid(HOB_AUTO_VALUE_ENUM name) {
    for (const TARGET& target : TARGETS)
        if (target.name == name) return target.clsid;
    // The caller takes this null id as a sign that there is no such tool.
    return FIO_CLSID_NULL;
}
