/*
 * Declares a menu that offers the tools in which something can be located. A receiver needs a
 * single connection to locate_triggered for the tools with a class id, and a separate one for the
 * design file. The getters give access to single actions.
 */
#pragma once

#include <QMenu>
#include <zyl_fio.h>

// "Locate in ..." for the tools of the suite.
class MIVQ_LOCATE_MENU : public QMenu {
    Q_OBJECT

public:
    MIVQ_LOCATE_MENU(QWidget* parent, const QString& title);

    // None of them is ever null.
    QAction* get_locate_in_assignment_editor_action() const { return m_assignment_editor; }
    QAction* get_locate_in_pin_planner_action() const { return m_pin_planner; }
    QAction* get_locate_in_chip_planner_action() const { return m_chip_planner; }
    QAction* get_locate_in_resource_property_editor_action() const { return m_resource_property_editor; }
    QAction* get_locate_in_technology_map_viewer_action() const { return m_technology_map_viewer; }
    QAction* get_locate_in_rtl_viewer_action() const { return m_rtl_viewer; }
    // Hidden unless the setting for classic viewers was on when the menu was made; the same holds
    // for the classic technology map viewer.
    QAction* get_locate_in_classic_rtl_viewer_action() const { return m_classic_rtl_viewer; }
    QAction* get_locate_in_classic_technology_map_viewer_action() const {
        return m_classic_technology_map_viewer;
    }
    // Hidden unless "hob_enable_awvq" was on when the menu was made.
    QAction* get_locate_in_analog_waveform_viewer_action() const { return m_analog_waveform_viewer; }
    QAction* get_locate_in_design_file_action() const { return m_design_file; }

signals:
    // The class id of the chosen tool. The design file has none: its action only sends triggered().
    void locate_triggered(CLSID);

private:
    // The text serves as status tip, too. An action that is not visible is still added and
    // connected.
    QAction* add_target(const QString& text, const GUID& clsid, bool visible = true);

    // The constructor sets all of these, and the menu owns the actions.
    QAction* m_assignment_editor;
    QAction* m_pin_planner;
    QAction* m_chip_planner;
    QAction* m_resource_property_editor;
    QAction* m_technology_map_viewer;
    QAction* m_rtl_viewer;
    QAction* m_classic_rtl_viewer;
    QAction* m_classic_technology_map_viewer;
    QAction* m_analog_waveform_viewer;
    QAction* m_design_file;
};
