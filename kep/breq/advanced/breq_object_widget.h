#pragma once

#include <QWidget>
#include <zyl_fio.h>

class BREQ_TX_MANAGER;
class MIVQ_LOCATE_MENU;

// The canvas on which a drawn condition is edited: that of the tab which is shown.
//
// The window's Edit menu leads here while the canvas has the keyboard focus.
class BREQ_OBJECT_WIDGET : public QWidget {
    Q_OBJECT

public:
    // The menu is the window's, null without one.
    BREQ_OBJECT_WIDGET(QWidget* parent, BREQ_TX_MANAGER* manager, MIVQ_LOCATE_MENU* locate_menu);

    void update_zoom_actions(); // Zoom In, Zoom Out and Fit in Window

public slots:
    // With BREQ_HINT_CANVAS it reads the condition anew; with BREQ_HINT_REBUILD, too, it forgets it.
    void on_update(QObject* sender, int hint);

    void on_edit_undo();
    void on_edit_redo();
    void on_edit_cut(); // what is cut can be pasted with the mouse pointer's place as its reference
    void on_edit_copy();
    void on_edit_paste();
    void on_edit_delete();
    void on_edit_select_all();
    void on_edit_arrange_all_objects();
    void on_update_locate();
    void on_locate_design_file();
    void on_locate_triggered(CLSID target);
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
    void on_edit_find();
    void on_edit_find_next();

private:
    BREQ_TX_MANAGER* m_manager;
};
