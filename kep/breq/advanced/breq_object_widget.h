#pragma once

#include "advanced/breq_canvas_gesture.h"
#include "condition/breq_expression_error.h"
#include "condition/breq_object_array.h"
#include "condition/breq_object_view.h"
#include "dialog/breq_find.h"
#include "value/breq_radix.h"

#include <memory>
#include <QList>
#include <QPointer>
#include <QWidget>
#include <zyl_fio.h>

class BREQ_OBJECT_PROPERTIES_DLG;
class BREQ_RENAME_EDIT;
class BREQ_TRIGGER_OBJECT;
class BREQ_TX_MANAGER;
class MIVQ_LOCATE_MENU;
class MVR_DATA_MNEMONICS;
class QMenu;
class QScrollBar;

// The canvas on which a drawn condition is edited: that of the tab which is shown. It keeps no boxes of its
// own but for the clipboard.
//
// Points are canvas units, but for those of events. The window's Edit menu leads here while the canvas has
// the keyboard focus; without a window the canvas serves the menu's actions itself. What an action is not
// enabled for, its slot does not do.
class BREQ_OBJECT_WIDGET : public QWidget, private BREQ_OBJECT_VIEW {
    Q_OBJECT

public:
    // The menu is the window's, null without one.
    BREQ_OBJECT_WIDGET(QWidget* parent, BREQ_TX_MANAGER* manager, MIVQ_LOCATE_MENU* locate_menu);
    ~BREQ_OBJECT_WIDGET() override;

    // Whether the condition can be changed now, and whether also which boxes there are and how they are
    // linked.
    bool can_edit() const;
    bool can_change_structure() const;

    // Brings the states of all actions up to date that serve the canvas.
    void update_actions();

    // The zoom step: 10 is the normal scale, 1 the largest one, 40 the smallest.
    int get_zoom() const { return m_zoom; }
    void set_zoom(int step);

    // What the Find dialog begins with.
    void set_find_options(const BREQ_FIND_OPTIONS& options) { m_find_options = options; }

public slots:
    // With BREQ_HINT_CANVAS it reads the condition anew; with BREQ_HINT_REBUILD, too, it forgets it.
    void on_update(QObject* sender, int hint);

    // --- editing (breq_object_widget_edits.cpp) ---

    void on_edit_undo();
    void on_edit_redo();
    void on_edit_cut(); // what is cut can be pasted with the mouse pointer's place as its reference
    void on_edit_copy();
    void on_edit_paste();
    void on_edit_delete();
    void on_edit_select_all();
    void on_edit_arrange_all_objects();
    void on_rename();
    void on_detach();
    void on_insert();
    void on_remove();
    void on_append();
    void on_move_up();
    void on_move_down();
    void on_collapse();
    void on_expand();
    void on_properties();

    void on_fit_in_window();
    void on_zoom_in();
    void on_zoom_out();

    // --- other tools (breq_object_widget_tools.cpp) ---

    void on_edit_find();
    void on_edit_find_next();
    void on_update_locate();
    void on_locate_design_file();
    void on_locate_triggered(CLSID target);

protected:
    void paintEvent(QPaintEvent* event) override; // breq_object_widget_paint.cpp
    void resizeEvent(QResizeEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    // breq_object_widget_mouse.cpp
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    // breq_object_widget_drag.cpp
    void dragEnterEvent(QDragEnterEvent* event) override;
    void dragMoveEvent(QDragMoveEvent* event) override;
    void dropEvent(QDropEvent* event) override;

private:
    struct ACTION;
    static const ACTION ACTIONS[];

    // --- for the boxes ---

    bool is_powerup_trigger() const override;
    Qt::CursorShape get_cursor_shape() const override { return m_cursor_shape; }
    void reveal_object(BREQ_OBJECT* object) override;
    void object_gone(BREQ_OBJECT* object) override;
    void object_array_gone(BREQ_OBJECT_ARRAY* objects) override;

    // --- the shown condition, its place and scale ---

    void show_condition(BREQ_TRIGGER_OBJECT* condition);
    void forget_condition();
    void create_missing_objects();
    int get_level() const; // negative ones are the storage qualifier's

    QPoint to_canvas(QPoint point) const;
    QRect to_canvas(const QRect& rect) const;
    QPoint get_mouse_point() const;
    QRect get_client_rect() const;  // of the canvas, in its units
    QRect get_objects_rect() const; // around all visible boxes
    void update_scroll_bars();
    void on_scroll();
    void center_objects();

    // --- actions (breq_object_widget_actions.cpp) ---

    void make_actions(MIVQ_LOCATE_MENU* locate_menu);
    bool has_deletable_selection() const;
    bool can_undo() const;
    bool can_redo() const;
    bool can_copy() const { return has_deletable_selection(); }
    bool can_delete() const { return has_deletable_selection() && can_change_structure(); }
    bool can_paste() const { return !m_clipboard.is_empty() && can_change_structure(); }
    bool can_edit_selected() const;
    bool can_rename() const;
    bool can_insert() const;
    bool can_change_links() const;
    bool can_fold() const;
    bool can_zoom_in() const { return m_zoom > 1; }
    bool can_zoom_out() const { return m_zoom < MAXIMUM_ZOOM; }
    bool can_fit_in_window() const { return m_zoom != NORMAL_ZOOM; }
    bool can_find_next() const { return can_edit() && !m_find_options.text.isEmpty(); }

    // --- edits (breq_object_widget_edits.cpp) ---

    // Each edit ends with one of these. Without `may_compile` it is none of what is compiled.
    void record(bool may_compile = true);
    void finish_edit(bool may_compile);
    template <class EDIT> void edit(const EDIT& change, bool may_compile = true);
    template <class EDIT> void add_objects(const EDIT& add);
    void insert_at(QPoint point);
    void paste(QPoint point);
    bool edit_properties(bool is_new);
    struct COMPARED_BUS {
        int format = BREQ_BUS_VALUE_DECIMAL; // of numbers that are typed for it
        QString table;                       // of its mnemonics
    };
    COMPARED_BUS propose_radix(const MVR_DATA_MNEMONICS* mnemonics);
    void propose_sign();
    int find_group(const BREQ_OBJECT* bus) const; // -1 when the signals have none of its name
    const BREQ_RADIX* find_input_radix(const BREQ_OBJECT* operation) const;
    void adapt_signs();

    // --- mouse, drag and drop (breq_object_widget_mouse.cpp, ..._drag.cpp) ---

    BREQ_CANVAS_MOUSE get_mouse(const QMouseEvent* event) const;
    void show_cursor(const BREQ_CANVAS_MOUSE& mouse);
    void scroll_towards(QPoint point);
    QString get_tooltip(QPoint point) const;
    void finish_gesture(QPoint point); // if there is one
    void start_drag();
    Qt::DropAction evaluate_drag(const QDropEvent* event);

    // --- painting (breq_object_widget_paint.cpp); `canvas` is what is visible ---

    void validate();
    void reveal_error();
    void paint_title(QPainter* painter) const;
    void paint_equations(QPainter* painter, const QRect& canvas) const;
    void paint_objects(QPainter* painter, const QRect& canvas) const;

    // --- other tools (breq_object_widget_tools.cpp) ---

    BREQ_FIND_SOURCE get_find_source();
    QString get_locatable_name() const; // of the selected signal; empty without one

    static constexpr int NORMAL_ZOOM = 10;
    static constexpr int MAXIMUM_ZOOM = 40;

    BREQ_TX_MANAGER* m_manager;
    QScrollBar* m_vscroll;
    QScrollBar* m_hscroll;
    QMenu* m_context_menu;
    bool m_has_focus = false; // also while a menu has it
    QList<QMetaObject::Connection> m_action_connections;

    BREQ_TRIGGER_OBJECT* m_condition = nullptr;
    BREQ_OBJECT_ARRAY m_clipboard;
    BREQ_OBJECT_ARRAY m_drag_rest; // what the selection leaves behind while it is dragged out
    int m_zoom = NORMAL_ZOOM;

    std::unique_ptr<BREQ_CANVAS_GESTURE> m_gesture; // while a mouse button is down
    Qt::CursorShape m_cursor_shape = Qt::ArrowCursor;
    QPoint m_press;        // of the widget, where the gesture began
    QPoint m_menu_point;   // the last press of any button: the reference for copying and pasting
    int m_wheel_angle = 0; // that is not used yet

    QPointer<BREQ_RENAME_EDIT> m_rename_edit;
    BREQ_OBJECT* m_renamed_object = nullptr;
    QPointer<BREQ_OBJECT_PROPERTIES_DLG> m_properties_dlg;
    bool m_is_adding = false; // boxes that have no type yet

    BREQ_FIND_OPTIONS m_find_options;

    // As of the last paint.
    BREQ_EXPRESSION_ERROR m_error;
    QString m_expression;
};
