#pragma once

#include "hob_qmenu.h"

#include <QMdiSubWindow>
#include <QPointer>

class HOB_FRAME_INFO;
class HOB_FRAME_WND;

// The Window menu with the list of open windows.
class HOB_WINDOW_MENU : public HOB_QMENU {
    Q_OBJECT

public:
    HOB_WINDOW_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO* info);

    HOB_FRAME_WND* get_frame() const { return m_frame; }
    QAction* get_attach_action() const { return m_attach_action; }
    QAction* get_detach_action() const { return m_detach_action; }
    QAction* get_close_all_action() const { return m_close_all_action; }
    QAction* get_main_window_action() const { return m_main_window_action; }
    QAction* get_more_windows_action() const { return m_more_windows_action; }

    QList<QAction*> get_open_window_action_list() const { return m_open_window_actions; }

    // A window was opened.
    void update_open_window_list(HOB_FRAME_WND* window);
    // Replaces the list; `current` comes first and is checked.
    void update_open_window_list(const QList<QMdiSubWindow*>& list, QMdiSubWindow* current);
    // A window was closed.
    void remove_from_open_window_list(QMdiSubWindow* sub);
    void update_open_window_checkbox(QMdiSubWindow* sub);
    void update_open_window_actions();
    // Offers to detach the main window's active window if that can be done.
    void enable_detach_action();

public slots:
    virtual void main_window_action();
    virtual void open_window_action();
    virtual void more_windows_action();
    virtual void attach_action();
    virtual void detach_action();
    virtual void close_all_action();
    virtual void about_to_show();

protected:
    void uncheck_all_open_window_actions();

private:
    void update_main_window_text();

    HOB_FRAME_WND* m_frame;
    QAction* m_attach_action = nullptr;
    QAction* m_detach_action = nullptr;
    QAction* m_close_all_action = nullptr;
    QAction* m_main_window_action = nullptr;
    QAction* m_more_windows_action = nullptr;
    QList<QAction*> m_open_window_actions;
    QList<QPointer<QMdiSubWindow>> m_open_windows;
};
