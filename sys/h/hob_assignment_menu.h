/*
 * Holds the actions of one menu together with the slots that carry them out. Other code reaches an
 * action through its getter, to connect it or change its state, while enable_assignment_actions
 * works from two conditions, an open project and a running flow. Two of the slots do no more than
 * open a tool by its class id; the others are defined outside the class body.
 */
#pragma once

#include "hob_qmenu.h"

class HOB_FRAME_INFO;
class HOB_FRAME_WND;

// The Assignments menu.
class HOB_ASSIGNMENT_MENU : public HOB_QMENU {
    Q_OBJECT

public:
    HOB_ASSIGNMENT_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO* info);

    // Hands out the stored pointer, as do the getters below; the menu gives up nothing by it. An
    // action's getter returns null as long as its member has not been assigned.
    HOB_FRAME_WND* get_frame() const { return m_frame; }
    QAction* get_assignment_editor_action() const { return m_assignment_editor_action; }
    QAction* get_design_partitions_action() const { return m_design_partitions_action; }
    QAction* get_fendral_regions_action() const { return m_fendral_regions_action; }
    QAction* get_pin_planner_action() const { return m_pin_planner_action; }
    QAction* get_settings_action() const { return m_settings_action; }
    QAction* get_device_action() const { return m_device_action; }
    QAction* get_back_annotate_action() const { return m_back_annotate_action; }
    QAction* get_export_assignments_action() const { return m_export_assignments_action; }
    QAction* get_import_assignments_action() const { return m_import_assignments_action; }
    QAction* get_assignment_tg_action() const { return m_assignment_tg_action; }
    QAction* get_remove_assignments_action() const { return m_remove_assignments_action; }
    QAction* get_tpr_wizard_action() const { return m_tpr_wizard_action; }

    // With `query` the two states are asked for, whatever the arguments.
    void enable_assignment_actions(bool query, bool project_open, bool flow_running);

public slots:
    // The slots are virtual, so a derived menu can replace what an action does without connecting
    // it anew.
    virtual void device_action();
    virtual void settings_action();
    // Needs only the class id of the tool, as does the pin planner below.
    virtual void assignment_editor_action() { open_tool(MIV_CLSID_ASSIGNMENT_EDITOR_DOC); }
    virtual void pin_planner_action() { open_tool(MIV_CLSID_PIN_PLANNER_DOC); }
    virtual void back_annotate_action();
    virtual void export_assignments_action();
    virtual void import_assignments_action();
    virtual void assignment_tg_action();
    virtual void remove_assignments_action();
    virtual void tpr_wizard_action();

private:
    // Has no initializer, unlike the actions, so each constructor must set it.
    HOB_FRAME_WND* m_frame;
    // The actions start as null, so code that runs before one is created can test for it.
    QAction* m_assignment_editor_action = nullptr;
    QAction* m_design_partitions_action = nullptr;
    QAction* m_fendral_regions_action = nullptr;
    QAction* m_pin_planner_action = nullptr;
    QAction* m_settings_action = nullptr;
    QAction* m_device_action = nullptr;
    QAction* m_back_annotate_action = nullptr;
    QAction* m_export_assignments_action = nullptr;
    QAction* m_import_assignments_action = nullptr;
    QAction* m_assignment_tg_action = nullptr;
    QAction* m_remove_assignments_action = nullptr;
    QAction* m_tpr_wizard_action = nullptr;
};
