/*
 * Builds the "Locate in" menu once, in the constructor. add_target() ties each tool's action to
 * its class id, and a click sends that id through locate_triggered. Settings decide which actions
 * can be seen, but hidden ones exist as well, so that the getters have something to return.
 */
#include "mivq_locate_menu.h"

#include <zyl_cfg_ini.h>

MIVQ_LOCATE_MENU::MIVQ_LOCATE_MENU(QWidget* parent, const QString& title)
    : QMenu(title, parent) {
    // Read once: a later change of the setting does not reach a menu that already exists.
    const bool classic = cfg_is_on(CFG_INI_VAR_SHOW_CLASSIC_VIEWERS);
    m_assignment_editor = add_target(tr("Locate in Assignment Editor"), MIV_CLSID_ASSIGNMENT_EDITOR_DOC);
    m_pin_planner = add_target(tr("Locate in Pin Planner"), MIV_CLSID_PIN_PLANNER_DOC);
    m_chip_planner = add_target(tr("Locate in Chip Planner"), MIV_CLSID_CHIP_PLANNER_DOC);
    m_resource_property_editor =
        add_target(tr("Locate in Resource Property Editor"), MIV_CLSID_RESOURCE_PROPERTY_EDITOR_DOC);
    m_technology_map_viewer =
        add_target(tr("Locate in Technology Map Viewer"), MIV_CLSID_NLV_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC);
    m_rtl_viewer = add_target(tr("Locate in RTL Viewer"), MIV_CLSID_NLV_VIEWER_DOC);
    m_classic_rtl_viewer = add_target(tr("Locate in Classic RTL Viewer"), MIV_CLSID_RTL_VIEWER_DOC, classic);
    m_classic_technology_map_viewer = add_target(tr("Locate in Classic Technology Map Viewer"),
                                                 MIV_CLSID_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC, classic);
    m_analog_waveform_viewer = add_target(tr("Locate in Analog Waveform Viewer"),
                                          MIV_CLSID_ANALOG_WAVEFORM_VIEWER_DOC, cfg_is_on("hob_enable_awvq"));
    // Made without add_target(), since there is no class id to send.
    m_design_file = addAction(tr("Locate in Design File"));
    m_design_file->setStatusTip(m_design_file->text());
}

QAction* MIVQ_LOCATE_MENU::add_target(const QString& text, const GUID& clsid, bool visible) {
    QAction* action = addAction(text);
    action->setStatusTip(text);
    action->setVisible(visible);
    // The id is captured as a copy, because the reference is valid only during this call while the
    // click comes later.
    connect(action, &QAction::triggered, this, [this, clsid] { emit locate_triggered(clsid); });
    return action;
}
