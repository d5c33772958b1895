#pragma once

#include "controller/breq_window.h"
#include "view/breq_view_host.h"
#include "widget/breq_typed_text.h"

#include <hob_frame_wnd.h>
#include <memory>
#include <QPointer>

class BREQ_LAYOUT_WIDGET;
class BREQ_TX_MANAGER;

// The analyzer's window: in the main window, beside it, or, in a program of its own, as the main window.
//
// The Edit menu serves the canvas of drawn conditions while that has the keyboard focus, else the view, and
// Undo and Redo the session.
class BREQ_FRAME_WND : public HOB_FRAME_WND, public BREQ_WINDOW, public BREQ_VIEW_HOST {
    Q_OBJECT

public:
    BREQ_FRAME_WND(HOB_FRAME_INFO* info, HOB_FW_STATE_ENUM state, QWidget* parent = nullptr,
                   Qt::WindowFlags flags = {});
    ~BREQ_FRAME_WND() override; // closes the session

    // The analyzer's window that the user works in or worked in last; null without one, or when somebody else
    // has closed that of the running script, which `is_closed` tells.
    static BREQ_FRAME_WND* get_current(bool* is_closed = nullptr);

    BREQ_TX_MANAGER* get_tx_manager() const { return m_tx_manager.get(); }
    BREQ_LAYOUT_WIDGET* get_layout_widget() const { return m_layout_widget; }

    // --- documents ---

    using HOB_FRAME_WND::open_file;
    bool new_file() override;
    bool open_file(const QString& path) override;
    bool read_changed_file() override;
    bool save_file(const QString& path) override;
    bool save_modified(bool ask) override; // refused while an acquisition runs

    // --- what else the shell asks ---

    bool ntfq_msg_pre_notify_project_close(std::uint64_t data, bool ok) override;
    bool ntfq_msg_post_notify_flow_finish(std::uint64_t data, bool ok) override;
    bool ntfq_msg_zeb_assignments_changed(std::uint64_t data, bool ok) override;
    bool ntfq_msg_velq_updated(std::uint64_t data, bool ok) override;
    QStringList get_predefined_toolbar_buttons(const QString& title) override;
    QMap<QString, QStringList> get_toolbar_categories() override;

    // --- what the controller asks (BREQ_WINDOW) ---

    HOB_FRAME_WND* get_frame_wnd() override { return this; }
    bool is_used_last() const override { return get_current() == this; }
    QWidget* get_widget() override { return this; }
    bool is_main_window() const override { return HOB_FRAME_WND::is_main_window(); }
    TAB get_shown_tab(int row) const override;
    bool is_any_hierarchy_hidden() const override;
    bool is_hidden_by_hierarchy(const QString& node_name) const override;
    void store_layout() override;
    bool is_marked_modified() const override { return isWindowModified(); }
    void mark_modified(bool modified) override;
    void add_to_view_menu(QAction* action) override;
    bool can_start_flow() const override { return HOB_FRAME_WND::can_start_flow(); }
    bool save_modified() override;
    void start_compilation(const std::function<bool()>& prepare) override;
    bool choose_plugin_hierarchy(const QStringList& choices, QString* hierarchy) override;
    bool edit_plugin_options(BREQ_PLUGIN_STRUCT_LIST* tables) override;

    // --- what the view asks (BREQ_VIEW_HOST) ---

    QMenu* get_bus_display_format_menu() override;
    QMenu* get_plugin_menu() override;
    MIVQ_LOCATE_MENU* get_locate_menu() override { return HOB_FRAME_WND::get_locate_menu(); }
    void update_menus() override;

public slots:
    // States of the menus' actions.
    void on_update_file_menu();
    void on_update_edit_menu();
    void on_update_view_menu();

protected slots:
    void export_action() override;
    bool enable_export_action() override;
    void on_open_action() override;
    void on_print_file() override;
    void on_undo_action() override;
    void on_redo_action() override;
    void on_cut_action() override;
    void on_copy_action() override;
    void on_paste_action() override;
    void on_delete_action() override;
    void on_select_all_action() override;
    void on_find_action() override;
    void on_find_next_action() override;

private:
    bool is_in_window(const QWidget* widget) const;
    void focus_signals(); // when a document was opened

    // breq_frame_wnd_menus.cpp
    void fill_menus();
    void fill_file_menu();
    void fill_edit_menu();
    void trim_for_own_program();

    QWidget* get_focused_widget() const; // the one before, while the keyboard is in the menu bar
    bool has_canvas_focus() const;
    void update_undo_actions();

    std::unique_ptr<BREQ_TX_MANAGER> m_tx_manager;
    BREQ_LAYOUT_WIDGET* m_layout_widget = nullptr;
    BREQ_TYPED_TEXT m_typed_text{this};
    QPointer<QWidget> m_focused_before_menu;
    QMenu* m_bus_display_format_menu = nullptr;
    QMenu* m_plugin_menu = nullptr;
    // Goes first: the focus still moves while the window is taken apart.
    std::unique_ptr<QObject> m_focus_listener;
};
