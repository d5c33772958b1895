/*
 * Offers the editing actions of one frame window as plain pointers. The class declares no slots
 * for them, so whoever serves an action takes it from its getter and connects to it there.
 */
#pragma once

#include "hob_qmenu.h"

class HOB_FRAME_INFO;
class HOB_FRAME_WND;

// The Edit menu. Its actions are off until a tool window turns on those it serves.
class HOB_EDIT_MENU : public HOB_QMENU {
    Q_OBJECT

public:
    HOB_EDIT_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO* info);

    HOB_FRAME_WND* get_frame() const { return m_frame; }
    // Null until the action is assigned, which holds for the getters below as well.
    QAction* get_undo_action() const { return m_undo_action; }
    QAction* get_redo_action() const { return m_redo_action; }
    QAction* get_cut_action() const { return m_cut_action; }
    QAction* get_copy_action() const { return m_copy_action; }
    QAction* get_paste_action() const { return m_paste_action; }
    QAction* get_delete_action() const { return m_delete_action; }
    QAction* get_select_all_action() const { return m_select_all_action; }
    QAction* get_find_action() const { return m_find_action; }
    QAction* get_find_next_action() const { return m_find_next_action; }
    QAction* get_replace_action() const { return m_replace_action; }
    QAction* get_goto_action() const { return m_goto_action; }
    QAction* get_properties_action() const { return m_properties_action; }

    // The single flag leaves no choice between actions; to switch just one, such as paste, take it
    // from its getter.
    void enable_actions(bool enable);

private:
    // The constructor must set this, as it alone has no initializer here.
    HOB_FRAME_WND* m_frame;
    QAction* m_undo_action = nullptr;
    QAction* m_redo_action = nullptr;
    QAction* m_cut_action = nullptr;
    QAction* m_copy_action = nullptr;
    QAction* m_paste_action = nullptr;
    QAction* m_delete_action = nullptr;
    QAction* m_select_all_action = nullptr;
    QAction* m_find_action = nullptr;
    QAction* m_find_next_action = nullptr;
    QAction* m_replace_action = nullptr;
    QAction* m_goto_action = nullptr;
    QAction* m_properties_action = nullptr;
};
