#pragma once

#include "hob_fw_state_enum.h"

#include <cstdint>
#include <memory>
#include <mivq_dock_mgr.h>
#include <mivq_main_window.h>
#include <mivq_page_info.h>
#include <optional>
#include <QList>
#include <QMap>
#include <QPointer>
#include <QStringList>
#include <string>
#include <zyl_fio.h>
#include <zyl_fstr.h>

enum MIVQ_ACTION_ENUM : int;

class HOB_FRAME_INFO;
class HOB_FRAME_MGR;
class HOB_MENU;
class HOB_NTFQ;
class HOB_PRJ_UI_MGR;
class HOB_SETTINGS_DLG;
class HOB_STATUS_DISPLAY;
class MIVQ_DOCK_WIDGET;
class MIVQ_LOCATE_MENU;
class MIVQ_TOOL_BAR;
class MIVQ_ZOOM_SCROLL_AREA;
class QComboBox;
class QLabel;
class QMdiSubWindow;
class QPrinter;

// Base of every window of the suite: the main window and every tool window, attached or detached. Tools
// override what concerns their document; every menu action is a virtual slot.
class HOB_FRAME_WND : public MIVQ_MAIN_WINDOW {
    Q_OBJECT

public:
    // A null record is an internal error.
    explicit HOB_FRAME_WND(HOB_FRAME_INFO* info = nullptr, HOB_FW_STATE_ENUM state = HOB_FW_MAIN,
                           QWidget* parent = nullptr, Qt::WindowFlags flags = {});
    ~HOB_FRAME_WND() override;

    bool event(QEvent* event) override;
    bool eventFilter(QObject* object, QEvent* event) override;

    // What tools override

    // Names of the selected elements, for a kind of window that says it has them; else an internal error.
    virtual void get_selected_elements(QStringList& elements);
    virtual bool has_selected_elements() const { return false; }
    // Give the window its own menus, shortcuts and status bar, or leave them to the main window.
    virtual void detach_window();
    virtual void attach_window();
    virtual void get_filters(QStringList* filters) const;
    virtual void enable_kettric_hierarchy_menu_actions();
    virtual void activate_invisible_window();
    // Called for every change of the sub-window that holds this window.
    virtual void change_event(QEvent* event);
    // Prefix of the window's stored layout.
    virtual QString get_reg_key_text();

    // Makes the window a new, untitled document.
    virtual bool new_file();
    // Shows the document of that file. An override reads it first and calls this one when that succeeded:
    // from here on the window carries the path, and saving writes there.
    virtual bool open_file(const QString& path);
    // Decides which window or program gets the file.
    virtual bool open_file(const QString& path, bool add_to_project, bool as_text, bool detached,
                           bool must_exist, bool update_mru);
    // When the document's file is opened again: reads it anew if others have changed it, after the question
    // about changes made here. True when it did.
    virtual bool read_changed_file() { return false; }
    virtual void open_file_do_modal(const QString& name_filter);
    // Writes the document. An override writes first and calls this one when the file is complete: from here
    // on the window carries the path and counts as saved.
    virtual bool save_file(const QString& path);
    // Saves a modified document; with `ask` the user decides. False when the user cancelled or it could not
    // be saved.
    virtual bool save_modified(bool ask);

    virtual bool project_is_open() const;
    virtual bool can_start_flow() const;
    virtual bool should_open_report_window_when_flow_starts(FSTR_FLOW_ENUM flow) const;
    // Made on first use and kept with the user's choices.
    virtual QPrinter* get_printer();
    virtual void set_zoom_scroll_area(MIVQ_ZOOM_SCROLL_AREA* area);
    virtual bool initially_shown() const;

    // Notifications of the suite: `ok` is the answer of the windows before. False from a project or start
    // notification refuses the operation. Overrides call the base first.
    virtual bool ntfq_msg_pre_notify_project_open(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_notify_project_open(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_post_notify_project_open(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_pre_notify_project_close(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_notify_project_close(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_post_notify_project_close(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_pre_notify_flow_start(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_notify_flow_start(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_post_notify_flow_start(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_pre_notify_flow_finish(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_notify_flow_finish(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_post_notify_flow_finish(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_zeb_assignments_changed(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_velq_updated(std::uint64_t data, bool ok);
    virtual bool ntfq_msg_rdb_cache_freed(std::uint64_t data, bool ok);

    // Names of the actions on a toolbar of the suite, and of those a user can choose from. The constructor
    // asks before an override can answer: call update_toolbar() then.
    virtual QStringList get_predefined_toolbar_buttons(const QString& title);
    virtual void create_toolbar_button(MIVQ_ACTION_ENUM id, MIVQ_TOOL_BAR* bar);
    virtual QMap<QString, QStringList> get_toolbar_categories();

    // State

    // The main window's tool windows outside its MDI area.
    QList<QMdiSubWindow*>* get_detached_list() { return &m_detached_list; }
    void add_to_detached_list(QMdiSubWindow* sub);
    void remove_from_detached_list(QMdiSubWindow* sub);
    // Pages that the window adds to the preferences dialog; it owns them.
    QList<MIVQ_PAGE_INFO*>* get_option_dlg_page_list() { return &m_option_dlg_pages; }
    int get_option_dlg_initial_page() const { return m_option_dlg_initial_page; }
    HOB_MENU* get_menu() const { return m_menu.get(); }
    bool get_opening_project_from_save_as() const { return m_opening_project_from_save_as; }
    void set_opening_project_from_save_as(bool opening) { m_opening_project_from_save_as = opening; }
    void set_setup_for_flow_starting(bool pending) { m_setup_for_flow_starting = pending; }
    MIVQ_LOCATE_MENU* get_locate_menu() const { return m_locate_menu; }
    MIVQ_DOCK_WIDGET* get_message_window() const { return m_message_window; }
    // Made when they do not exist; null for panes that this installation does not have.
    MIVQ_DOCK_WIDGET* get_eco_widget();
    MIVQ_DOCK_WIDGET* get_dpw_widget();
    MIVQ_DOCK_WIDGET* get_llw_widget();
    // Opens the console, a new one on the left.
    void show_tcl_console();
    // Actions whose toolbar button is a widget.
    QList<MIVQ_ACTION_ENUM>* get_custom_widget_toolbar_buttons() { return &m_custom_widget_toolbar_buttons; }
    QComboBox* get_sq2_self_help() const;

    bool get_detachable() const { return m_detachable; }
    void set_detachable(bool detachable) { m_detachable = detachable; }
    bool get_detached() const { return m_detached; }
    void set_detached(bool detached) { m_detached = detached; }
    bool get_untitled() const { return m_untitled; }
    bool get_can_save() const { return m_can_save; }
    void set_can_save(bool can_save) { m_can_save = can_save; }
    bool get_can_save_as() const { return m_can_save_as; }
    void set_can_save_as(bool can_save_as) { m_can_save_as = can_save_as; }

    const GUID& get_clsid() const { return m_clsid; }
    void set_clsid(const GUID& clsid) { m_clsid = clsid; }
    // Full path of the document; empty while it is untitled.
    QString get_qstring_filepath() const;
    // The path, or the name that an untitled document shows.
    const FIO_PATH& get_filepath() const { return m_filepath; }
    // The name under which menus and questions mention the window.
    std::string get_file_name() const;
    void set_exe_name(const std::string& name) { m_exe_name = name; }
    std::string get_exe_name() const { return m_exe_name; }
    std::string get_app_name() const { return m_app_name; }
    void set_app_name(const std::string& name) { m_app_name = name; }

    HOB_FW_STATE_ENUM get_state() const { return m_state; }
    // A main window stays one, and no other window becomes one.
    void set_state(HOB_FW_STATE_ENUM state);
    bool is_main_window() const { return is_main_state(m_state); }
    // Whether this is the main window of the suite's own program.
    bool is_kettric_window() const { return m_state == HOB_FW_KETTRIC_MAIN; }
    bool is_singleton() const;
    // Whether it waits for its deletion.
    bool is_closed() const { return m_closed; }

    void status_display_set_visible(bool visible);

    // Other windows

    // Windows of that class: detached ones, those in the MDI area, this window.
    QList<HOB_FRAME_WND*> get_opened_frame_wnd_list(GUID clsid);
    HOB_FRAME_WND* get_main_window();
    // The window that the user works in; a main window's is that of its active sub-window, or null.
    HOB_FRAME_WND* get_active_window();
    bool main_wnd_has_mdi_area() const;
    HOB_FRAME_INFO* get_frame_info() const;
    HOB_FRAME_INFO* get_frame_info(const QString& file) const;
    static HOB_PRJ_UI_MGR* get_prj_ui_mgr();

    void activate_window();
    void activate_mdi_window(HOB_FRAME_WND* main, QMdiSubWindow* sub);
    void activate_widget(QWidget* widget);
    void focus_document();
    void activate_window_invisible(HOB_FRAME_WND* window);

    // Whether a window beside this one is modified.
    bool a_wnd_is_modified() const;

    // Dialogs, message window, combo boxes

    void set_active_msg_tab(int index);
    void open_settings_dlg(int page, bool select_page);
    void close_settings_dialog();
    void open_device_setting_tab_dlg(int tab);
    // What feedback about that window is filed under.
    std::string get_feedback_area(HOB_FRAME_WND* window) const;
    void hob_feedback(const std::string& area);

    void populate_sq2_revision();
    void populate_sq2_revision_impl(std::vector<std::string> revisions, const QString& active);
    void populate_sq2_self_help();

    // Layout

    // Not without a display: the sizes that its windows have there are nobody's.
    static bool is_layout_stored();
    QString get_dock_widget_reg_text(int number, const MIVQ_DOCK_WIDGET* pane) const;
    bool is_widget_open_last_exited(MIVQ_DOCK_ENUM number, const MIVQ_DOCK_WIDGET* pane) const;
    // Names toolbars and panes after their titles, so that Qt stores them.
    void set_state_object_name();
    // Gives a window of a saved workspace its layout.
    void restore_window(bool restore, const QByteArray& state, const QByteArray& geometry);
    bool has_save_state();

    // Files

    void file_properties_action_impl(HOB_FRAME_WND* target);
    // Whether any window shows the file. With `activate` it comes to front, with what the file holds now;
    // `is_read` tells whether it was read again for that.
    bool find_open_file(const QString& path, bool activate, bool* is_read = nullptr);
    // Recent files and projects of all windows, and the main window's list of open windows.
    void update_mru_file(const QString& path);
    void update_mru_project(const QString& path);
    void update_mru_window(HOB_FRAME_WND* window);
    void remove_from_window_mru(QMdiSubWindow* sub);

    // Closes the main window's other windows, or none and gives false when one refuses. The start screen stays
    // open unless its own class is asked for.
    bool close_all_windows(GUID clsid);
    // Saves the main window's other windows; with `ask` the user decides. False when one stays unsaved.
    bool save_all_windows(bool ask);
    bool save_all_before_task();
    // False asks for the state: on with an open project or a modified window.
    void enable_save_all_action(bool enable);

    // Flows

    bool start_flow(FSTR_FLOW_ENUM flow, const std::string& args, bool, bool, bool);
    void stop_flow();
    bool can_start_flow_impl(bool project_open, bool flow_running) const {
        return project_open && !flow_running;
    }
    // Saves the documents and clears old messages, once for each flow. False keeps the flow from starting.
    bool flow_starting_setup(FSTR_FLOW_ENUM flow, bool save_first);

    // Toolbars

    QStringList get_toolbar_category(const QString& category) const;
    // The user's own buttons take the place of `actions`.
    MIVQ_TOOL_BAR* create_toolbar(const QString& title, QStringList actions);
    MIVQ_TOOL_BAR* get_toolbar(const QString& title) const;
    // Leaves a toolbar alone that the user changed.
    void update_toolbar(const QString& title, const QStringList& actions);
    void create_custom_toolbar();
    // For windows that have no use for one of the suite's toolbars.
    void delete_toolbar(const QString& title);
    QAction* find_action(MIVQ_ACTION_ENUM id) const;
    void hide_all_toolbars();
    void remove_all_toolbars();
    QString get_toolbar_reg_text(const QString& title) const;

signals:
    void modified();
    void unload_dll_signal(QString dll_name);
    void flow_finish(QString file, int flow_enum, int return_code, int error, int warning);

public slots:
    virtual bool on_close_action();
    virtual bool on_save_action();
    virtual void on_save_as_action();
    virtual void save_all_action();
    virtual void on_open_project_action();
    virtual void file_properties_action();
    virtual void export_action();
    virtual bool enable_export_action();
    virtual void on_page_setup_action();
    virtual void on_print_preview_action();
    virtual void on_print_action();
    // Draws the document on the printer.
    virtual void on_print_file();

    virtual void create_hdl_design_file_action();
    virtual bool enable_create_hdl_design_file_action();
    virtual void create_symbol_file_action();
    virtual bool enable_create_symbol_file_action();
    virtual void create_zhdl_include_file_action();
    virtual bool enable_create_zhdl_include_file_action();
    virtual void create_verilog_inst_file_action();
    virtual bool enable_create_verilog_inst_file_action();
    virtual void create_vhdl_cmp_file_action();
    virtual bool enable_create_vhdl_cmp_file_action();
    virtual void create_design_file_action();
    virtual bool enable_create_design_file_action();
    virtual void update_design_file_action();
    virtual bool enable_update_design_file_action();
    virtual void create_bre_list_file_action();
    virtual bool enable_create_bre_list_file_action();
    virtual void create_jivw_jam_file_action();
    virtual bool enable_create_jivw_jam_file_action();
    virtual void create_ppl_top_level_file_action();
    virtual bool enable_create_ppl_top_level_file_action();

    virtual void on_undo_action();
    virtual void on_redo_action();
    virtual void on_cut_action();
    virtual void on_copy_action();
    virtual void on_paste_action();
    virtual void on_delete_action();
    virtual void on_select_all_action();
    virtual void on_find_action();
    virtual void on_find_next_action();
    virtual void on_replace_action();
    virtual void on_goto_action();
    virtual void on_properties_action();
    virtual void enable_kettric_edit_menu_actions();

    virtual void on_fullscreen_action(bool on);
    // Each pane has an action that makes, shows or hides it and a slot that learns of its visibility.
    virtual void prj_nav_action();
    virtual void update_prj_nav_action(bool visible);
    virtual void node_finder_action();
    virtual void update_node_finder_action(bool visible);
    virtual void tmwq_action();
    virtual void update_tmwq_action(bool visible);
    virtual void statwq_action();
    virtual void update_statwq_action(bool visible);
    virtual void ecoq_action();
    virtual void update_ecoq_action(bool visible);
    virtual void tcl_console_action();
    virtual void update_tcl_console_action(bool visible);
    virtual void revisions_manager_action();
    virtual void update_revisions_manager_action(bool visible);
    virtual void hierarchy_up();
    virtual void hierarchy_down();
    virtual void fendral_regions_action();
    virtual void update_fendral_regions_action(bool visible);
    virtual void design_partitions_action();
    virtual void update_design_partitions_action(bool visible);

    virtual void feedback_action();
    virtual void settings_dlg_destroyed(QObject* object);
    virtual void unload_dll(QString dll_name);
    virtual void new_text_file_action();
    virtual void new_smf_file_action();
    virtual void new_bdf_file_action();
    virtual void new_bsf_file_action();
    virtual void new_med_file_action();
    // The user chose another revision in a toolbar.
    virtual void sq2_revision_change(QString revision);
    virtual void on_help_pressed_action();
    virtual void flow_finish_prompt(QString file, int flow_enum, int return_code, int error, int warning);
    virtual void set_status_message(QString text);
    // Tells the main window that a tool window was modified.
    virtual void on_modified_frame_wnd();
    virtual void on_new_action();
    virtual void on_open_action();
    virtual void on_new_prj_wiz_action();
    virtual void on_save_project_action();
    virtual bool on_close_project_action();
    virtual void exit_action();
    virtual void on_message_window_action();
    virtual void on_update_message_window_action(bool visible);
    virtual void on_locate_in_assignment_editor();
    virtual void on_locate_in_pin_planner();
    virtual void on_locate_in_chip_planner();
    virtual void on_locate_in_resource_property_editor();
    virtual void on_locate_in_technology_map_viewer();
    virtual void on_locate_in_rtl_viewer();
    virtual void on_locate_in_design_file();

protected:
    bool focusNextPrevChild(bool next) override;
    void closeEvent(QCloseEvent* event) override;
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dropEvent(QDropEvent* event) override;
    void showEvent(QShowEvent* event) override;

    virtual void set_window_title(const FIO_PATH& path);
    // Asks for a name and saves; the window takes the new name only when the file was written.
    virtual bool save_as(const FIO_PATH& proposed);

    void set_untitled(bool untitled) { m_untitled = untitled; }
    void set_filepath(const FIO_PATH& path) { m_filepath = path; }
    void set_option_dlg_initial_page(int page) { m_option_dlg_initial_page = page; }

    HOB_FRAME_MGR* get_frame_mgr() const;
    QList<HOB_FRAME_WND*> get_opened_frame_wnd_list_from_list(GUID clsid,
                                                              const QList<QMdiSubWindow*>& list) const;
    void show_on_top(QWidget* widget);
    bool a_wnd_is_modified_in_list(const QList<QMdiSubWindow*>& list) const;

    // `slot` receives the pane's visibility; `area` and `floating` hold when nothing is stored.
    MIVQ_DOCK_WIDGET* create_dock_widget(int number, const char* slot, Qt::DockWidgetArea area,
                                         bool floating);
    void save_dockable_windows_state();
    void save_dockable_windows_state(MIVQ_DOCK_ENUM number, const MIVQ_DOCK_WIDGET* pane);
    void save_dockable_windows_state(const MIVQ_DOCK_WIDGET* pane);
    void save_subsystem_dockable_windows_state();
    void restore_subsystem_dockable_windows_state();
    void save_state();
    void restore_state();

    void add_file_to_project(const QString& path);
    HOB_FRAME_WND* find_window_of_file(const QString& path, bool activate);
    QMdiSubWindow* find_file_in_list(const QString& path, const QList<QMdiSubWindow*>& list) const;
    bool close_all_in_list(QList<QMdiSubWindow*> list, QMdiSubWindow* except, GUID clsid);
    bool save_all_in_list(const QList<QMdiSubWindow*>& list, bool ask);
    void enable_save_all_in_list(const QList<QMdiSubWindow*>& list, bool enable);

private:
    static bool is_main_state(HOB_FW_STATE_ENUM state) {
        return state == HOB_FW_MAIN || state == HOB_FW_KETTRIC_MAIN;
    }

    struct PANE;
    static const PANE PANES[];
    static const PANE& get_pane(MIVQ_DOCK_ENUM number);

    void create_locate_menu();
    void create_status_bar();
    void create_toolbars(bool main_like);
    void add_toolbar(const QString& title, bool visible);
    void create_toolbar_buttons(const QStringList& actions, MIVQ_TOOL_BAR* bar);
    void create_revision_box(MIVQ_TOOL_BAR* bar);
    void create_self_help_box(MIVQ_TOOL_BAR* bar);
    void refill_toolbar(MIVQ_TOOL_BAR* bar, const QStringList& actions);

    void create_dockable_windows();
    void toggle_pane(MIVQ_DOCK_ENUM number);
    void place_over_window(MIVQ_DOCK_WIDGET* pane) const;
    void keep_message_window_last(const MIVQ_DOCK_WIDGET* added);
    void set_menu_shortcuts(bool detached);
    void name_printed_document();
    std::string get_shown_path(const FIO_PATH& path) const;

    void take_path(const QString& path);
    std::optional<bool> open_archive_or_model(const QString& path, FIO_FILE_TYPE type);
    void open_chosen_file(const QString& path, bool add_to_project, bool as_text, bool detached);
    FIO_PATH get_save_as_proposal(bool use_revision_name) const;
    bool choose_save_name(const FIO_PATH& proposed, FIO_PATH* chosen, bool* follow_up);
    void take_class_of_file(const FIO_PATH& path);
    void offer_project_for(const FIO_PATH& path);

    bool can_close_main_window();
    void enable_revision_boxes(bool enable);
    bool can_open_report() const;
    void show_resynthesis_instruction();
    void flow_end();

    QList<QMdiSubWindow*> m_detached_list;
    QList<MIVQ_PAGE_INFO*> m_option_dlg_pages;
    int m_option_dlg_initial_page = -1;
    std::unique_ptr<HOB_MENU> m_menu;
    bool m_opening_project_from_save_as = false;
    bool m_is_fit_due = false; // the stored size may be that of a larger screen
    bool m_setup_for_flow_starting = true;
    MIVQ_LOCATE_MENU* m_locate_menu = nullptr;

    // Dock panes, null until they are first opened.
    MIVQ_DOCK_WIDGET* m_project_navigator = nullptr;
    MIVQ_DOCK_WIDGET* m_node_finder = nullptr;
    MIVQ_DOCK_WIDGET* m_tmwq = nullptr;
    MIVQ_DOCK_WIDGET* m_statwq = nullptr;
    MIVQ_DOCK_WIDGET* m_eco = nullptr;
    MIVQ_DOCK_WIDGET* m_tcl_console = nullptr;
    MIVQ_DOCK_WIDGET* m_fendral_regions = nullptr;
    MIVQ_DOCK_WIDGET* m_design_partitions = nullptr;
    MIVQ_DOCK_WIDGET* m_message_window = nullptr;
    MIVQ_DOCK_WIDGET* m_revisions_manager = nullptr;

    QPointer<HOB_SETTINGS_DLG> m_settings_dlg;
    QList<MIVQ_ACTION_ENUM> m_custom_widget_toolbar_buttons;
    QList<QComboBox*> m_revision_boxes;
    QList<QComboBox*> m_self_help_boxes;

    bool m_detachable = false;
    bool m_detached = true;
    bool m_untitled = true;
    bool m_can_save = false;
    bool m_can_save_as = false;
    bool m_first_show_pending = true;
    bool m_closed = false;
    GUID m_clsid = FIO_CLSID_NULL;
    FIO_PATH m_filepath;
    std::string m_exe_name;
    std::string m_app_name;
    HOB_FW_STATE_ENUM m_state;
    std::unique_ptr<HOB_NTFQ> m_ntfq;
    HOB_STATUS_DISPLAY* m_status_display = nullptr;
    QLabel* m_status_message = nullptr;
    std::unique_ptr<QPrinter> m_printer;
    QString m_print_file; // proposed where there is no printer
};

// The application's main window; null when there is none, or none that stays open.
HOB_FRAME_WND* hob_get_main_frame_wnd();
// The main window when it is of that class, else the first open window of it, or null.
HOB_FRAME_WND* hob_get_main_frame_wnd_with_clsid(GUID clsid);

// Name of the setting that remembers whether a singleton's window was detached.
QString hob_singleton_detach_state_key(const QString& server_name);
// Name of the setting that says whether a tool's windows open detached.
QString hob_detach_on_opening_key(const std::string& app_name);

// The message window's two tabs.
void hob_clear_system_messages();
void hob_clear_processing_messages();
// Writes the messages of the last run to a file of the open project.
void hob_save_previous_compilation_messages();
