#pragma once

#include <hob_frame_wnd.h>
#include <memory>

// The suite's main window: its document is the project, and tool windows live in its MDI area. These have no
// menu bar there, so the main window's menus work on the active one.
class PJM_FRAME_WND : public HOB_FRAME_WND {
    Q_OBJECT

public:
    PJM_FRAME_WND(HOB_FRAME_INFO* info, HOB_FW_STATE_ENUM state);
    ~PJM_FRAME_WND() override;

    // The window has no document of its own; it only looks modified beside a maximized one that is.
    bool save_modified(bool) override { return true; }

public slots:
    bool on_save_action() override;
    void on_save_as_action() override;
    void on_page_setup_action() override;
    void on_print_preview_action() override;
    void on_print_action() override;
    void on_undo_action() override;
    void on_redo_action() override;
    void on_cut_action() override;
    void on_copy_action() override;
    void on_paste_action() override;
    void on_delete_action() override;
    void on_select_all_action() override;
    void on_find_action() override;
    void on_find_next_action() override;
    void on_replace_action() override;
    void on_goto_action() override;
    void on_properties_action() override;
    void on_help_pressed_action() override;

    // The active window's actions changed.
    void enable_kettric_edit_menu_actions() override;
    void on_modified_frame_wnd() override;

protected:
    void set_window_title(const FIO_PATH& path) override;

private:
    // Calls the operation of the active tool window, if there is one.
    void serve(void (HOB_FRAME_WND::*operation)());
    void follow_active_window();
    void show_tool_entries();
    void show_add_file_entry();

    // Receives the changes of the active window's actions; gone with the next window.
    std::unique_ptr<QObject> m_follower;
};
