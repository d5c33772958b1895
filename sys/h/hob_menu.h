#pragma once

class HOB_ASSIGNMENT_MENU;
class HOB_EDIT_MENU;
class HOB_FILE_MENU;
class HOB_FRAME_INFO;
class HOB_FRAME_WND;
class HOB_HELP_MENU;
class HOB_PROCESSING_MENU;
class HOB_PROJECT_MENU;
class HOB_SEARCH_TOOLBAR;
class HOB_TOOLS_MENU;
class HOB_VIEW_MENU;
class HOB_WINDOW_MENU;
class QMenuBar;

// Fills a frame window's menu bar. The menus belong to the window.
class HOB_MENU {
public:
    HOB_MENU(QMenuBar* bar, HOB_FRAME_WND* frame, HOB_FRAME_INFO* info);
    HOB_MENU(const HOB_MENU&) = delete;
    HOB_MENU& operator=(const HOB_MENU&) = delete;

    // Enable what the new state of project and flow allows.
    void project_open();
    void project_close();
    void flow_start();
    void flow_end();

    HOB_FILE_MENU* get_file_menu() const { return m_file_menu; }
    HOB_EDIT_MENU* get_edit_menu() const { return m_edit_menu; }
    HOB_VIEW_MENU* get_view_menu() const { return m_view_menu; }
    HOB_PROJECT_MENU* get_project_menu() const { return m_project_menu; }
    HOB_ASSIGNMENT_MENU* get_assignment_menu() const { return m_assignment_menu; }
    HOB_PROCESSING_MENU* get_processing_menu() const { return m_processing_menu; }
    HOB_TOOLS_MENU* get_tools_menu() const { return m_tools_menu; }
    HOB_WINDOW_MENU* get_window_menu() const { return m_window_menu; }
    HOB_HELP_MENU* get_help_menu() const { return m_help_menu; }
    // Null in the help shell's window.
    HOB_SEARCH_TOOLBAR* get_search_toolbar() const { return m_search_toolbar; }

private:
    void trim_for_tool_window();
    void enable_actions(bool project_open, bool flow_running);

    HOB_FILE_MENU* m_file_menu = nullptr;
    HOB_EDIT_MENU* m_edit_menu = nullptr;
    HOB_VIEW_MENU* m_view_menu = nullptr;
    HOB_PROJECT_MENU* m_project_menu = nullptr;
    HOB_ASSIGNMENT_MENU* m_assignment_menu = nullptr;
    HOB_PROCESSING_MENU* m_processing_menu = nullptr;
    HOB_TOOLS_MENU* m_tools_menu = nullptr;
    HOB_WINDOW_MENU* m_window_menu = nullptr;
    HOB_HELP_MENU* m_help_menu = nullptr;
    HOB_SEARCH_TOOLBAR* m_search_toolbar = nullptr;
};
