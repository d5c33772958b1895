#pragma once

#include "hob_qmenu.h"

#include <QStringList>

class HOB_FRAME_INFO;
class HOB_FRAME_WND;

// The File menu with the lists of recent files and projects.
class HOB_FILE_MENU : public HOB_QMENU {
    Q_OBJECT

public:
    HOB_FILE_MENU(HOB_FRAME_WND* frame, HOB_FRAME_INFO* info);

    HOB_FRAME_WND* get_frame() const { return m_frame; }
    QAction* get_new_action() const { return m_new_action; }
    QAction* get_open_action() const { return m_open_action; }
    QAction* get_close_action() const { return m_close_action; }
    QAction* get_new_prj_wiz_action() const { return m_new_prj_wiz_action; }
    QAction* get_open_project_action() const { return m_open_project_action; }
    QAction* get_save_project_action() const { return m_save_project_action; }
    QAction* get_close_project_action() const { return m_close_project_action; }
    QAction* get_save_action() const { return m_save_action; }
    QAction* get_save_as_action() const { return m_save_as_action; }
    QAction* get_save_all_action() const { return m_save_all_action; }
    QAction* get_file_properties_action() const { return m_file_properties_action; }
    HOB_QMENU* get_create_update_menu() const { return m_create_update_menu; }
    QAction* get_mibq_action() const { return m_mibq_action; }
    QAction* get_bsdl_action() const { return m_bsdl_action; }
    QAction* get_cpfq_action() const { return m_cpfq_action; }
    QAction* get_page_setup_action() const { return m_page_setup_action; }
    QAction* get_print_preview_action() const { return m_print_preview_action; }
    QAction* get_print_action() const { return m_print_action; }
    HOB_QMENU* get_file_menu() const { return m_file_menu; }
    HOB_QMENU* get_project_menu() const { return m_project_menu; }
    QAction* get_exit_action() const { return m_exit_action; }

    // The entries of the recent lists that stand in the File menu itself.
    QList<QAction*> get_file_actions() const { return m_file_actions; }
    QList<QAction*> get_project_actions() const { return m_project_actions; }

    // With `query` the two states are asked for, whatever the arguments.
    void enable_file_actions(bool query, bool project_open, bool flow_running);
    void enable_save_all_action(bool enable);
    // By the window's own record, or by `info` without a window.
    void enable_file_properties_action(HOB_FRAME_WND* window, HOB_FRAME_INFO* info);

    // Puts a path in front of a recent list; an empty one only refreshes the entries. The lists are shared by
    // all windows.
    void update_mru(const QString& path, bool files, bool save);

public slots:
    virtual void mru_file();
    virtual void mru_project();
    virtual void about_to_show();
    virtual void cpfq_action() { open_tool(MIV_CLSID_CPFQ_DEFAULT_DOC); }
    virtual void mibq_action();
    virtual void bsdl_action();

protected:
    void create_mru(bool files);
    QStringList read_mru(bool files) const;
    void remove_mru(const QString& path, bool files);
    // As the settings say: both lists, in the menu itself or as sub-menus.
    void show_recent_lists();
    void update_mru_text(const QStringList& list, const QList<QAction*>& actions);
    void show_mru_action(int count, bool cascade, bool files);
    void show_action_list(bool show, const QList<QAction*>& actions, int count);
    QString get_reg(bool files) const;
    int get_sender_action_data_int() const;

private:
    HOB_FRAME_WND* m_frame;
    QAction* m_new_action = nullptr;
    QAction* m_open_action = nullptr;
    QAction* m_close_action = nullptr;
    QAction* m_new_prj_wiz_action = nullptr;
    QAction* m_open_project_action = nullptr;
    QAction* m_save_project_action = nullptr;
    QAction* m_close_project_action = nullptr;
    QAction* m_save_action = nullptr;
    QAction* m_save_as_action = nullptr;
    QAction* m_save_all_action = nullptr;
    QAction* m_file_properties_action = nullptr;
    HOB_QMENU* m_create_update_menu = nullptr;
    QAction* m_mibq_action = nullptr;
    QAction* m_bsdl_action = nullptr;
    QAction* m_cpfq_action = nullptr;
    QAction* m_page_setup_action = nullptr;
    QAction* m_print_preview_action = nullptr;
    QAction* m_print_action = nullptr;
    HOB_QMENU* m_file_menu = nullptr;
    HOB_QMENU* m_project_menu = nullptr;
    QAction* m_exit_action = nullptr;
    QList<QAction*> m_file_actions;
    QList<QAction*> m_project_actions;
};
