#pragma once

#include "controller/breq_node_source.h"
#include "dialog/breq_find.h"
#include "view/breq_grid.h"
#include "view/breq_samples.h"
#include "view/breq_selection.h"
#include "view/breq_time_axis.h"
#include "view/breq_time_bars.h"
#include "view/breq_time_labels.h"
#include "view/breq_time_units.h"
#include "view/breq_zoom.h"

#include <array>
#include <map>
#include <memory>
#include <QHash>
#include <QList>
#include <QPointer>
#include <QToolButton>
#include <QWidget>
#include <string>
#include <vector>
#include <zyl_fio.h>

enum MIVQ_ACTION_ENUM : int;

class BREQ_EDIT;
class BREQ_HELD_INSTANCE;
class BREQ_NODE;
class BREQ_TX_MANAGER;
class BREQ_VIEW_HOST;
class QAction;
class QActionGroup;
class QComboBox;
class QMenu;
class QPrinter;
class QRubberBand;
class QScrollBar;
struct OGH_EXPORTED_SIGNAL;

// The grid that shows the current instance: on the Setup tab its signals and buses with their trigger
// conditions, on the Data tab the same beside the captured samples.
//
// It keeps no node list and no mode: it asks the controller (-1 is the current instance) for each event, and
// puts what it learns into plain objects that know no widget: BREQ_GRID, BREQ_TIME_AXIS, BREQ_SAMPLES. "Node"
// is a row of the node list, "row" one of the grid, whose first three are the header. Painting changes
// nothing.
//
// While the view has the keyboard focus, the controller's actions run its slots. An on_update_ slot brings
// actions up to date, or answers whether the command of that name can do something. Without a host the view
// is a bare grid, with neither menus nor boxes to choose from.
class BREQ_VIEW : public QWidget, public BREQ_NODE_SOURCE {
    Q_OBJECT

public:
    explicit BREQ_VIEW(QWidget* parent, BREQ_TX_MANAGER* manager, BREQ_VIEW_HOST* host = nullptr);
    ~BREQ_VIEW() override;

    BREQ_TX_MANAGER* get_tx_manager() const override { return m_manager; }

    // The project as of the last refresh, for the configuration panel.
    bool is_project_open() const { return m_is_project_open; }
    bool does_device_lack_resource() const { return m_does_device_lack_resource; }

    // --- what lies where (breq_view_layout.cpp) ---

    BREQ_GRID make_grid() const;
    BREQ_TIME_AXIS make_axis(const BREQ_GRID& grid) const;
    // The samples of the shown capture, held and up to date.
    const BREQ_SAMPLES& get_samples() const;
    // Of the capture, or without one the configured depth; 0 without an instance.
    int get_sample_depth() const;
    BREQ_TIME_LABELS make_labels(const BREQ_GRID& grid) const;
    // Places scroll bars, boxes and buttons, and repaints. To be called after whatever moves rows or columns.
    void lay_out();
    QSize minimumSizeHint() const override; // of the captions
    // Scroll values and zoom of the instance, kept in the session.
    void save_positions();
    void restore_positions();
    void adopt_sample_period(); // breq_view_export.cpp
    // Makes a column end at x.
    void set_column_width(int column, int x);

    // The storage qualifier's, as the configuration panel names it; empty where there can be none.
    QString get_storage_type() const;

    // --- what may be changed now (breq_view_permissions.cpp) ---

    // Conditions, or also signals and groups.
    bool is_edit_allowed() const;
    bool is_structure_edit_allowed() const;
    // Whether rows may be moved and grouped. The Data tab only shows them otherwise by that.
    bool is_arranging_allowed() const;
    // The data or else the trigger enable of a node, which is on or off.
    bool is_enable_toggle_allowed(int node, bool is_data_side, bool is_on) const;

    // Whether the controller's actions serve the view: while it has the focus, also when a menu borrows that.
    bool has_actions() const { return !m_action_connections.isEmpty(); }

    // What the window shows of the view's commands, in parts that other entries stand between.
    enum WINDOW_MENU {
        NO_WINDOW_MENU,
        VIEW_MENU,
        EDIT_MENU, // the shell has these in it
        EDIT_MENU_SEARCH,
        EDIT_MENU_INSERT,
        EDIT_MENU_NODES,
        EDIT_MENU_SETUP
    };
    static std::vector<MIVQ_ACTION_ENUM> get_window_actions(WINDOW_MENU menu); // breq_view_actions.cpp

    // --- selection (breq_view_selection.cpp) ---

    const BREQ_SELECTION& get_selection() const { return m_selection; }
    std::vector<int> get_selected_nodes() const override;
    void select_all_nodes(bool on);
    void select_node(int node, bool on);
    // Selects it alone, opens its group and scrolls to it.
    void select_only_node(int node);
    // The one above (-1) or below (1) the last that was clicked; Shift selects all between as a click does.
    // Without a selection 1 is for that one itself, and -1 goes from the first to the end of the list.
    void select_neighbour(int step, Qt::KeyboardModifiers keys);
    // What a click there does; gives the node, or one outside the list.
    int select_at_point(const QPoint& point, Qt::KeyboardModifiers keys);
    // Comes after whatever selects or hides rows: only those that are shown stay selected, where a folded
    // group stands for its members, and menus and picture follow.
    void deselect_hidden_nodes();
    int single_selected_node() const; // -1 for none or several
    // Groups don't count.
    int single_selected_non_group_node() const;
    // Expands or collapses a group.
    bool toggle_node_expansion(int node);

    // --- commands that don't ask for the keyboard focus, for scripts ---

    void delete_selected_nodes(); // breq_view_structure.cpp
    void update_locate_menu();    // for the selected node (breq_view_tools.cpp)
    // Of the ten trigger levels and, from -3 on, the storage qualifier's three (breq_view_refresh.cpp).
    bool is_level_used(int level) const;
    void set_level_type(int level, MVR_DATA_TRIGGER_LEVEL_TYPE type);

    // Where nodes are dropped: before or after one of the list.
    struct DROP_PLACE {
        int node = -1;
        bool is_before = false;
    };
    // Where the selected nodes come when they are dragged to the point (breq_view_drag.cpp); without a node
    // nowhere.
    DROP_PLACE get_drop_place(const BREQ_GRID& grid, const QPoint& point) const;
    // Whether the selected nodes may come there.
    bool can_drop(const BREQ_GRID& grid, const DROP_PLACE& place) const;
    // Moves or copies them there, in the open action; without a node to the end of the list.
    void drop_selected_nodes(const DROP_PLACE& place, bool copies);

    // --- zoom, time bars, searches (breq_view_zoom.cpp, breq_view_time_bars.cpp, breq_view_search.cpp) ---

    // Keep the sample under the point in its place.
    bool zoom_in(const QPoint& point);
    bool zoom_out(const QPoint& point);
    // Whether the view moves for it; with `apply` it does.
    bool center_on_sample(int sample, bool apply);
    const BREQ_TIME_BARS& get_time_bars() const { return m_time_bars; }
    // Those of the shown capture, or without one of the next (breq_view_export.cpp).
    std::string get_clock() const; // empty when it is automatic
    // Numbers where samples have no times, or where nobody told the clock's period.
    BREQ_TIME_UNITS get_time_units() const;
    // The session keeps them for each clock of the instance.
    void set_time_units(const std::string& clock, const BREQ_TIME_UNITS& units);
    // The search of the bus value dialog, from the master time bar on, for a symbol of the bus or a value in
    // the dialog's radix. Tells the user when there is none.
    bool find_bus_value(const QString& text, bool forward);
    bool can_find_bus_value();
    bool can_find_next_bus_value();

    // --- captures in files (breq_view_list.cpp, breq_view_image.cpp, breq_view_export.cpp) ---

    // The rows of the Data tab, a bus as one.
    std::vector<OGH_EXPORTED_SIGNAL> get_exported_signals() const;

    // Writes the capture as a text table. Without a name it gets one beside the session's file, and is
    // opened.
    bool write_list_view(const QString& file_name);
    // Writes all that the Data tab shows, not only what is visible, as .bmp or .jpg; there the view has that
    // size. It may ask how, and the user may give up then.
    bool export_image(const QString& file_name, const QSize& size, bool* is_given_up = nullptr);
    // Prints to the printer's file, which only a whole one replaces; nothing when the user gives up
    // (breq_view_print.cpp).
    std::optional<bool> print_to_file(QPrinter* printer);

    // Draws everything as it lies in the widget (breq_view_painter.cpp).
    void paint_frame(QPainter* painter, const QRect& rect);

public slots:
    // A change that the controller told; the hint is a set of BREQ_HINTs (breq_view_refresh.cpp).
    void on_update(QObject* sender, int hint);
    void refresh_project_state();
    void on_sel_change_advanced_trigger_combo(const QString& text);
    void update_advanced_trigger_combo_positions();

    // --- states of the menus' actions (breq_view_actions.cpp, breq_view_menus.cpp) ---

    void on_update_edit_menu();
    void on_update_name_menu();
    void on_update_alias_menu() { update_context_menu(BREQ_COLUMN_ALIAS); }
    void on_update_data_menu() { update_context_menu(BREQ_COLUMN_DATA_ENABLE); }
    void on_update_trigger_menu() { update_context_menu(BREQ_COLUMN_TRIGGER_ENABLE); }
    void on_update_storage_menu() { update_context_menu(BREQ_COLUMN_STORAGE_ENABLE); }
    void on_update_transition_menu() { update_context_menu(BREQ_COLUMN_TRANSITIONAL); }
    void on_update_waveform_menu() { update_context_menu(BREQ_COLUMN_WAVE); }
    void on_update_trigger_condition_menu();
    void on_update_plugin_menu();
    void on_update_alignment();
    void on_update_sample_numbers();
    void on_update_time_units();
    void on_view_align_left();
    void on_view_align_right();
    void on_sample_numbers();
    void on_time_units();
    void on_mnemonic_table_setup();

    // --- signals and groups (breq_view_structure.cpp) ---

    bool on_update_edit_delete();
    void on_edit_delete();
    bool on_update_edit_select_all();
    void on_edit_select_all();
    bool on_update_node_set_alias();
    void on_node_set_alias();
    bool on_update_node_remove_alias();
    void on_node_remove_alias();
    bool on_update_node_group();
    void on_node_group();
    bool on_update_node_ungroup();
    void on_node_ungroup();
    bool on_update_node_rename();
    void on_node_rename();

    // --- zoom, time bars, searches (breq_view_zoom.cpp, breq_view_time_bars.cpp, breq_view_search.cpp) ---

    bool on_update_zoom_in();
    void on_zoom_in();
    bool on_update_zoom_out();
    void on_zoom_out();
    bool on_update_fit_in_window();
    void on_fit_in_window();
    bool on_update_center_on_trigger();
    void on_center_on_trigger();
    bool on_update_insert_time_bar();
    void on_insert_time_bar();
    bool on_update_delete_time_bar();
    void on_delete_time_bar();
    bool on_update_insert_master_time_bar();
    void on_insert_master_time_bar();
    bool on_update_set_as_master_time_bar();
    bool on_update_move_master_time_bar();
    void on_move_master_time_bar();
    bool on_update_delete_all_time_bars();
    void on_delete_all_time_bars();
    void on_next_transition();
    void on_previous_transition();
    void on_find_bus_value();
    void on_find_next_bus_value();
    void on_find_previous_bus_value();

    // --- settings of the selected signals (breq_view_enables.cpp) ---

    bool on_update_data_enable();
    void on_data_enable();
    bool on_update_data_disable();
    void on_data_disable();
    bool on_update_trigger_enable();
    void on_trigger_enable();
    bool on_update_trigger_disable();
    void on_trigger_disable();
    bool on_update_storage_enable();
    void on_storage_enable();
    bool on_update_storage_disable();
    void on_storage_disable();
    bool on_update_transition_enable();
    void on_transition_enable();
    bool on_update_transition_disable();
    void on_transition_disable();
    void on_trigger_condition(QAction* action);

    // --- buses (breq_view_buses.cpp) ---

    void on_update_bus_order(MIVQ_ACTION_ENUM id);
    void on_bus_order(QAction* action);
    void on_update_bus_display_format_menu();
    void on_bus_display_format(QAction* action);
    void on_mnemonic(QAction* action);
    bool on_update_insert_trigger_value();
    void on_insert_trigger_value();
    void on_update_invert_signal(QAction* action);
    void on_invert_signal();

    // --- other tools and dialogs (breq_view_tools.cpp) ---

    void on_edit_find();
    void on_edit_find_next();
    bool on_update_plugin_options();
    void on_plugin_options();
    void on_plugin(QAction* action);
    void on_node_add_state_machine();
    void on_node_recreate_state_machine_mnemonics();
    void on_update_locate();
    void on_locate(CLSID target);
    void on_locate_design_file();
    void show_list_view();
    bool on_print(QPrinter* printer); // false when it was given up (breq_view_print.cpp)

    void on_drag_scroll(); // breq_view_drag.cpp

protected:
    bool event(QEvent* event) override; // breq_view_tooltip.cpp
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    // breq_view_mouse.cpp
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    // breq_view_drag.cpp
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dragMoveEvent(QDragMoveEvent* event) override;
    void dragLeaveEvent(QDragLeaveEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    friend class BREQ_VIEW_PAINTER; // draws the view, once

    struct ACTION;
    static const ACTION ACTIONS[];

    class PROJECT_LISTENER;
    class DATA_LOOK;

    // What a click does at a point.
    enum HOVER {
        HOVER_NOTHING,
        HOVER_COLUMN_BORDER,
        HOVER_RULER, // sets a time bar
        HOVER_TIME_BAR,
        HOVER_WAVES, // zooms
        HOVER_TEXT   // is edited in its cell
    };

    void make_boxes();

    // breq_view_actions.cpp
    void make_actions();
    void serve_shared_menus();
    void update_action(const ACTION& row);
    void update_context_menu(int column, bool is_allowed = true);
    void update_invert_action();
    bool can_find_node();
    bool can_insert_nodes();
    bool can_make_mnemonics();
    bool can_set_up_mnemonics();
    bool can_list_samples();
    void on_node_insert();

    // Of the Setup tab; nothing in a bare grid.
    void refresh_lock_mode_combo();
    void refresh_level_type_combos();
    void place_transition_buttons(const BREQ_GRID& grid);
    void update_transition_buttons();
    // The trigger's levels that have a column: a session file may have more. 0 without an instance.
    int get_level_count() const;
    // The name of what is shown.
    QString get_title() const;
    int get_row_height() const; // of one line in the largest font that the rows use
    std::array<int, BREQ_COLUMN_WAVE> get_default_widths() const;
    std::array<int, BREQ_HEADER_ROWS> get_header_heights() const;
    bool is_column_shown(int column) const;
    void add_nodes(BREQ_GRID* grid, bool up_to_first_shown = false) const;
    int get_first_sample() const; // in sight
    template <class CHANGE> bool change_zoom(const QPoint* point, const CHANGE& change);
    // Where the view is scrolled to.
    struct PLACE {
        int vertical = 0;
        int horizontal = 0;
        BREQ_ZOOM zoom;
    };
    std::string get_placed_tab() const; // as the session names it
    PLACE get_place() const;
    void set_place(const PLACE& place); // the next layout limits it to what there is
    QSize get_image_size() const;       // of everything
    // The time bar that a point on the ruler means; -1 for none.
    int find_time_bar(const BREQ_TIME_AXIS& axis, const QPoint& point) const;
    // Whether a point lies in the enable box of a trigger level's header.
    bool is_in_level_box(const BREQ_CELL& cell, const QPoint& point) const;
    QString get_node_tip(const BREQ_GRID& grid, const BREQ_CELL& cell, const QPoint& point) const;
    QString get_level_tip(const BREQ_NODE& handle, int node, int level) const;
    QString get_sample_tip(const BREQ_NODE& handle, int sample) const;
    QString get_header_tip(const BREQ_GRID& grid, const BREQ_CELL& cell, const QPoint& point) const;
    QString get_wave_header_tip(const BREQ_GRID& grid, const BREQ_CELL& cell, const QPoint& point) const;
    HOVER get_hover(const BREQ_GRID& grid, const BREQ_CELL& cell, const QPoint& point) const;
    static int get_border_column(const BREQ_GRID& grid, const BREQ_CELL& cell, const QPoint& point);
    bool can_edit_level(int node, int column) const;
    bool press_cell(const BREQ_GRID& grid, const BREQ_CELL& cell, const QMouseEvent& event);
    void press_waves(const BREQ_GRID& grid, HOVER hover, const QMouseEvent& event);
    bool press_level(const BREQ_CELL& cell, HOVER hover, const QMouseEvent& event);
    // Whether a click on a node's check box turns it, and the click.
    bool can_toggle(const BREQ_NODE& handle, int node, int column) const; // breq_view_permissions.cpp
    bool toggle_enable(int node, int column);
    void click_selected_row(Qt::KeyboardModifiers keys);
    bool is_over_waves(const BREQ_GRID& grid, const QPoint& point) const;
    void drag_time_bar_to(const QPoint& point, bool scrolls);
    void finish_time_bar_drag(const QPoint& point);
    QRect get_zoom_band(const QPoint& point) const; // breq_view_zoom.cpp
    void zoom_to(const QRect& band);

    void drag_nodes();
    int get_drag_scroll(const QPoint& point) const;
    void set_drop_place(const DROP_PLACE& place);

    BREQ_FIND_SOURCE get_find_source();
    // The symbols of a mnemonic table in the menu of conditions.
    void add_symbols(const std::vector<int>& nodes);
    void deselect_plugin_bus_members();
    bool is_group_selected(const BREQ_GRID& grid, int group) const;
    void select_whole_groups();
    void end_structure_edit(int hint);
    std::vector<BREQ_NODE> get_selected_handles() const;
    std::vector<int> get_selected_groups() const;
    template <class EDIT> void edit_selected_groups(const EDIT& edit);
    template <class USE> void find_selected_in_design(const USE& use) const;
    bool can_switch(bool (BREQ_NODE::*is_on)(bool*) const, bool on) const;
    void switch_selected(void (BREQ_NODE::*set)(bool), bool on);
    bool is_column_editable(int column) const;
    std::vector<BREQ_WIRE> get_searched_wires() const;
    void move_master_time_bar(int sample);
    int get_searched_bus() const; // -1 when it is not there
    void find_bus_value_again(bool forward);
    int get_group_width(int node) const;
    bool can_have_order(int group, bool lsb_to_msb) const;
    void set_trigger_pattern(int group, const QString& pattern);
    std::vector<std::string> get_node_names() const;
    void load_column_widths();
    std::vector<int> get_stored_time_bars() const;
    std::vector<int> get_time_bars_to_store() const;
    void load_time_bars();
    void store_time_bars();
    void remember_time_bars();
    QString get_list_file() const;
    bool write_data_table(const QString& file);

    BREQ_TX_MANAGER* m_manager;
    BREQ_VIEW_HOST* m_host;

    std::map<int, QMenu*> m_context_menus; // by column
    QActionGroup* m_symbol_group = nullptr;
    QList<QMetaObject::Connection> m_action_connections;
    std::unique_ptr<PROJECT_LISTENER> m_project_listener;
    bool m_is_project_open = false;
    bool m_does_device_lack_resource = false;
    std::string m_device;          // part and family of the project
    bool m_was_setup_mode = false; // at the last refresh

    QScrollBar* m_vscroll; // node rows
    QScrollBar* m_hscroll; // columns when they are too wide, else samples
    bool m_columns_scrolled = false;
    std::array<int, BREQ_COLUMN_WAVE> m_column_widths; // of columns that are shown
    QComboBox* m_lock_mode_combo = nullptr;
    // Of the storage qualifier's three levels and the ten trigger levels.
    std::array<QComboBox*, 13> m_level_type_combos{};
    QToolButton* m_prev_transition_button = nullptr;
    QToolButton* m_next_transition_button = nullptr;
    QPointer<BREQ_EDIT> m_edit; // in a cell

    mutable BREQ_SAMPLES m_samples;
    bool m_is_any_hierarchy_hidden = true; // until the next refresh, as these:
    mutable QHash<QString, bool> m_nodes_hidden_by_hierarchy;
    BREQ_ZOOM m_zoom;
    std::unique_ptr<BREQ_HELD_INSTANCE> m_placed_instance; // whose place it is that the view has,
    std::string m_placed_tab;                              // and where
    BREQ_TIME_BARS m_time_bars;
    BREQ_SELECTION m_selection;

    // What the last context menu was about.
    int m_menu_level = 0;
    int m_context_sample = -1; // on the ruler; that of the time bar which a drag would take there

    int m_resize_column = -1;    // whose right border is under the pointer, or dragged
    int m_dragged_time_bar = -1; // -1: none
    int m_time_bar_distance = 0; // samples from the pointer to the dragged one
    bool m_move_all_time_bars = false;
    bool m_has_zoom_press = false; // the button went down to zoom
    QRubberBand* m_zoom_band;
    bool m_is_click_pending = false; // on a selected row: a click or a drag
    bool m_can_drag = false;         // the rows, since the last press
    bool m_is_dragging_nodes = false;
    QPoint m_press;
    DROP_PLACE m_drop; // without a node nowhere

    BREQ_FIND_OPTIONS m_find_options;
    // The bus value search.
    std::string m_find_bus; // its name: rows move
    QString m_find_value;
    int m_find_radix = MVR_GTYPE_HEX; // of the value
    bool m_find_skip_current = false; // the master time bar's sample was found already
};
