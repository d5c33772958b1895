/*
 * Creates the View menu of one frame window and hands out its actions through getters. The class
 * declares no slots, so what an entry does is settled where its action is connected and not by a
 * method that could be overridden here.
 */
#pragma once

#include "hob_qmenu.h"

class HOB_FRAME_WND;

// The View menu, which opens the utility windows.
class HOB_VIEW_MENU : public HOB_QMENU {
    Q_OBJECT

public:
    explicit HOB_VIEW_MENU(HOB_FRAME_WND* frame);

    HOB_FRAME_WND* get_frame() const { return m_frame; }
    HOB_QMENU* get_utility_menu() const { return m_utility_menu; }
    QAction* get_project_navigator_action() const { return m_project_navigator_action; }
    QAction* get_node_finder_action() const { return m_node_finder_action; }
    QAction* get_eco_action() const { return m_eco_action; }
    QAction* get_tcl_console_action() const { return m_tcl_console_action; }
    QAction* get_tmwq_action() const { return m_tmwq_action; }
    QAction* get_statwq_action() const { return m_statwq_action; }
    QAction* get_message_window_action() const { return m_message_window_action; }
    QAction* get_fullscreen_action() const { return m_fullscreen_action; }

    // Always null.
    QAction* get_zoom_action_group_position() const { return nullptr; }

private:
    // Must be set by the constructor, and must stay valid as long as the menu is used.
    HOB_FRAME_WND* m_frame;
    // Like the actions below, null until made; nothing in this class deletes it.
    HOB_QMENU* m_utility_menu = nullptr;
    QAction* m_project_navigator_action = nullptr;
    QAction* m_node_finder_action = nullptr;
    QAction* m_eco_action = nullptr;
    QAction* m_tcl_console_action = nullptr;
    QAction* m_tmwq_action = nullptr;
    QAction* m_statwq_action = nullptr;
    QAction* m_message_window_action = nullptr;
    QAction* m_fullscreen_action = nullptr;
};
