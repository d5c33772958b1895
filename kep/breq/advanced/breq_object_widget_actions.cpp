/*
 * Decides when an action of the canvas is possible and how it reaches its slot. One table row ties
 * the action to its owner, menu place, test, slot and key. make_actions(), update_actions(), the
 * focus events and keyPressEvent() all walk that table, so a new action needs a row besides its
 * test and slot. The canvas's own actions stay connected, while shared ones are served only as
 * long as m_has_focus is set. The tests defined here build on can_edit(), which has to come first
 * because it also guards m_condition.
 */
#include "advanced/breq_object_edits.h"
#include "advanced/breq_object_widget.h"
#include "condition/breq_object.h"
#include "condition/breq_trigger_object.h"
#include "controller/breq_tx_manager.h"

#include <algorithm>
#include <mivq_action_enum.h>
#include <mivq_locate_menu.h>
#include <QApplication>
#include <QContextMenuEvent>
#include <QMenu>

// The actions that serve the canvas: when, and by which keys.

struct BREQ_OBJECT_WIDGET::ACTION {
    // make_actions() connects the first kind for good. focusInEvent() connects the second, and the
    // third only without a window, since the slot would otherwise run a second time through the
    // window's.
    enum OWNER {
        CANVAS,    // nobody else uses it
        FOCUS,     // serves whatever has the keyboard focus
        FRAME_WND, // the same, but through a slot of the window, where there is one
    };
    // Anything but IN_MENU and NOT_IN_MENU starts with a separator. BEHIND_LOCATE_MENU gives
    // separator, locate menu, separator, action; without that menu, a single separator and the
    // action.
    enum PLACE { IN_MENU, BEHIND_SEPARATOR, BEHIND_LOCATE_MENU, NOT_IN_MENU };

    MIVQ_ACTION_ENUM id;
    OWNER owner;
    PLACE place;
    bool (BREQ_OBJECT_WIDGET::*is_enabled)() const;
    void (BREQ_OBJECT_WIDGET::*slot)();
    QKeyCombination key = {}; // while the canvas has the focus
    // The key becomes the action's shortcut too, and so appears in the menu; without this the
    // row's key works through keyPressEvent() alone.
    bool shows_key = false;
};

// In the order of the context menu.
const BREQ_OBJECT_WIDGET::ACTION BREQ_OBJECT_WIDGET::ACTIONS[] = {
    {MIVQ_UNDO_ACTION, ACTION::FRAME_WND, ACTION::IN_MENU, &BREQ_OBJECT_WIDGET::can_undo,
     &BREQ_OBJECT_WIDGET::on_edit_undo},
    {MIVQ_REDO_ACTION, ACTION::FRAME_WND, ACTION::IN_MENU, &BREQ_OBJECT_WIDGET::can_redo,
     &BREQ_OBJECT_WIDGET::on_edit_redo},
    {MIVQ_CUT_ACTION, ACTION::FRAME_WND, ACTION::BEHIND_SEPARATOR, &BREQ_OBJECT_WIDGET::can_delete,
     &BREQ_OBJECT_WIDGET::on_edit_cut},
    {MIVQ_COPY_ACTION, ACTION::FRAME_WND, ACTION::IN_MENU, &BREQ_OBJECT_WIDGET::can_copy,
     &BREQ_OBJECT_WIDGET::on_edit_copy},
    {MIVQ_PASTE_ACTION, ACTION::FRAME_WND, ACTION::IN_MENU, &BREQ_OBJECT_WIDGET::can_paste,
     &BREQ_OBJECT_WIDGET::on_edit_paste},
    {MIVQ_DELETE_ACTION, ACTION::FRAME_WND, ACTION::IN_MENU, &BREQ_OBJECT_WIDGET::can_delete,
     &BREQ_OBJECT_WIDGET::on_edit_delete, Qt::Key_Delete},
    {MIVQ_SELECT_ALL_ACTION, ACTION::FRAME_WND, ACTION::BEHIND_SEPARATOR, &BREQ_OBJECT_WIDGET::can_edit,
     &BREQ_OBJECT_WIDGET::on_edit_select_all},
    {MIVQ_CANVAS_ARRANGE_ALL_ACTION, ACTION::CANVAS, ACTION::BEHIND_SEPARATOR, &BREQ_OBJECT_WIDGET::can_edit,
     &BREQ_OBJECT_WIDGET::on_edit_arrange_all_objects},
    {MIVQ_CANVAS_RENAME_ACTION, ACTION::CANVAS, ACTION::BEHIND_LOCATE_MENU, &BREQ_OBJECT_WIDGET::can_rename,
     &BREQ_OBJECT_WIDGET::on_rename, Qt::Key_F2, true},
    {MIVQ_CANVAS_DETACH_ACTION, ACTION::CANVAS, ACTION::IN_MENU, &BREQ_OBJECT_WIDGET::can_change_links,
     &BREQ_OBJECT_WIDGET::on_detach, Qt::Key_D},
    {MIVQ_CANVAS_INSERT_ACTION, ACTION::CANVAS, ACTION::BEHIND_SEPARATOR, &BREQ_OBJECT_WIDGET::can_insert,
     &BREQ_OBJECT_WIDGET::on_insert, Qt::Key_I},
    {MIVQ_CANVAS_REMOVE_ACTION, ACTION::CANVAS, ACTION::IN_MENU, &BREQ_OBJECT_WIDGET::can_delete,
     &BREQ_OBJECT_WIDGET::on_remove, Qt::Key_R},
    {MIVQ_CANVAS_APPEND_ACTION, ACTION::CANVAS, ACTION::IN_MENU, &BREQ_OBJECT_WIDGET::can_insert,
     &BREQ_OBJECT_WIDGET::on_append, Qt::Key_A},
    {MIVQ_CANVAS_MOVE_UP_ACTION, ACTION::CANVAS, ACTION::BEHIND_SEPARATOR,
     &BREQ_OBJECT_WIDGET::can_change_links, &BREQ_OBJECT_WIDGET::on_move_up, Qt::SHIFT | Qt::Key_Up, true},
    {MIVQ_CANVAS_MOVE_DOWN_ACTION, ACTION::CANVAS, ACTION::IN_MENU, &BREQ_OBJECT_WIDGET::can_change_links,
     &BREQ_OBJECT_WIDGET::on_move_down, Qt::SHIFT | Qt::Key_Down, true},
    // The inputs of a box stand to its left.
    {MIVQ_CANVAS_EXPAND_ACTION, ACTION::CANVAS, ACTION::BEHIND_SEPARATOR, &BREQ_OBJECT_WIDGET::can_fold,
     &BREQ_OBJECT_WIDGET::on_expand, Qt::SHIFT | Qt::Key_Left, true},
    {MIVQ_CANVAS_COLLAPSE_ACTION, ACTION::CANVAS, ACTION::IN_MENU, &BREQ_OBJECT_WIDGET::can_fold,
     &BREQ_OBJECT_WIDGET::on_collapse, Qt::SHIFT | Qt::Key_Right, true},
    {MIVQ_CANVAS_PROPERTIES_ACTION, ACTION::CANVAS, ACTION::BEHIND_SEPARATOR,
     &BREQ_OBJECT_WIDGET::can_edit_selected, &BREQ_OBJECT_WIDGET::on_properties, Qt::ALT | Qt::Key_Enter,
     true},
    {MIVQ_FIT_IN_WINDOW_ACTION, ACTION::FOCUS, ACTION::NOT_IN_MENU, &BREQ_OBJECT_WIDGET::can_fit_in_window,
     &BREQ_OBJECT_WIDGET::on_fit_in_window},
    {MIVQ_ZOOM_IN_ACTION, ACTION::FOCUS, ACTION::NOT_IN_MENU, &BREQ_OBJECT_WIDGET::can_zoom_in,
     &BREQ_OBJECT_WIDGET::on_zoom_in},
    {MIVQ_ZOOM_OUT_ACTION, ACTION::FOCUS, ACTION::NOT_IN_MENU, &BREQ_OBJECT_WIDGET::can_zoom_out,
     &BREQ_OBJECT_WIDGET::on_zoom_out},
    {MIVQ_FIND_ACTION, ACTION::FRAME_WND, ACTION::NOT_IN_MENU, &BREQ_OBJECT_WIDGET::can_edit,
     &BREQ_OBJECT_WIDGET::on_edit_find},
    {MIVQ_FIND_NEXT_ACTION, ACTION::FRAME_WND, ACTION::NOT_IN_MENU, &BREQ_OBJECT_WIDGET::can_find_next,
     &BREQ_OBJECT_WIDGET::on_edit_find_next},
};

void BREQ_OBJECT_WIDGET::make_actions(MIVQ_LOCATE_MENU* locate_menu) {
    for (const ACTION& row : ACTIONS) {
        QAction* action = m_manager->get_action(row.id);
        if (row.owner == ACTION::CANVAS) connect(action, &QAction::triggered, this, row.slot);
        if (row.shows_key) {
            // Line edits in other panels need these keys.
            action->setShortcut(row.key);
            // This context limits the shortcut to the canvas and its children. It works only for
            // widgets that the action was added to, hence addAction().
            action->setShortcutContext(Qt::WidgetWithChildrenShortcut);
            addAction(action);
        }
        if (row.place == ACTION::NOT_IN_MENU) continue;
        if (row.place != ACTION::IN_MENU) m_context_menu->addSeparator();
        if (row.place == ACTION::BEHIND_LOCATE_MENU && locate_menu) {
            m_context_menu->addMenu(locate_menu);
            m_context_menu->addSeparator();
        }
        m_context_menu->addAction(action);
    }
    if (!locate_menu) return;
    connect(locate_menu, &QMenu::aboutToShow, this, &BREQ_OBJECT_WIDGET::on_update_locate);
    connect(locate_menu, &MIVQ_LOCATE_MENU::locate_triggered, this, &BREQ_OBJECT_WIDGET::on_locate_triggered);
    connect(locate_menu->get_locate_in_design_file_action(), &QAction::triggered, this,
            &BREQ_OBJECT_WIDGET::on_locate_design_file);
}

void BREQ_OBJECT_WIDGET::update_actions() {
    // A shared action may serve another panel while the canvas lacks the focus, so its state is
    // left alone then.
    for (const ACTION& row : ACTIONS)
        if (row.owner == ACTION::CANVAS || m_has_focus)
            m_manager->enable_action(row.id, (this->*row.is_enabled)());
    // The window hides them for the node list.
    if (m_has_focus)
        for (const MIVQ_ACTION_ENUM id : {MIVQ_CUT_ACTION, MIVQ_COPY_ACTION, MIVQ_PASTE_ACTION})
            m_manager->get_action(id)->setVisible(true);
}

void BREQ_OBJECT_WIDGET::contextMenuEvent(QContextMenuEvent* event) {
    // exec() returns when the menu closes. Meanwhile focusOutEvent() has returned early for the
    // popup, so the shared entries are still connected when one is chosen.
    update_actions();
    m_context_menu->exec(event->globalPos());
}

// ---- Keyboard focus

void BREQ_OBJECT_WIDGET::focusInEvent(QFocusEvent*) {
    // The flag is still set after a menu gave the focus back; connecting again would run each slot
    // twice.
    if (!m_has_focus) {
        m_has_focus = true;
        const bool has_window = m_manager->get_frame_wnd();
        for (const ACTION& row : ACTIONS)
            if (row.owner == ACTION::FOCUS || (row.owner == ACTION::FRAME_WND && !has_window))
                m_action_connections.append(
                    connect(m_manager->get_action(row.id), &QAction::triggered, this, row.slot));
    }
    update_actions();
    update();
}

void BREQ_OBJECT_WIDGET::focusOutEvent(QFocusEvent* event) {
    // A menu takes the focus for a moment, and its entries are meant for the canvas.
    if (QApplication::focusWidget() == this || event->reason() == Qt::MenuBarFocusReason ||
        event->reason() == Qt::PopupFocusReason)
        return;
    m_has_focus = false;
    for (const QMetaObject::Connection& connection : std::exchange(m_action_connections, {}))
        disconnect(connection);
    // Or two shortcuts of the same keys meet in the tables of other panels, and neither runs.
    for (const ACTION& row : ACTIONS)
        if (row.owner != ACTION::CANVAS) m_manager->enable_action(row.id, false);
    // The loop has just disabled undo and redo, which the manager also uses for its own history,
    // so these calls must come after it.
    m_manager->on_update_edit_undo();
    m_manager->on_update_edit_redo();
    update();
}

// Return and Enter are made one, and the keypad flag is dropped: Alt with either key becomes Alt
// and Key_Enter, the row of on_properties(). The other modifiers must match exactly, so Ctrl+D is
// not the D of on_detach().
void BREQ_OBJECT_WIDGET::keyPressEvent(QKeyEvent* event) {
    const int key = event->key() == Qt::Key_Return ? Qt::Key_Enter : event->key();
    const Qt::KeyboardModifiers modifiers = event->modifiers() & ~Qt::KeypadModifier;
    const auto row =
        std::ranges::find(ACTIONS, QKeyCombination(modifiers, static_cast<Qt::Key>(key)), &ACTION::key);
    // Rows without a key hold Key_unknown, so an unknown key would find the first of them, which
    // is undo. What no row takes goes to the base class, which leaves it to the parent.
    if (row == std::end(ACTIONS) || row->key == QKeyCombination()) {
        QWidget::keyPressEvent(event);
        return;
    }
    // A key whose action is not possible now ends here: the event stays accepted and the parent
    // does not see it.
    if ((this->*row->is_enabled)()) (this->*row->slot)();
}

// ---- What is possible now

bool BREQ_OBJECT_WIDGET::can_edit() const {
    // Without a condition the test ends at once, and callers rely on that before they follow
    // m_condition. A running acquisition also forbids editing.
    return m_condition && m_manager->is_pattern_enabled(get_level()) && !m_manager->is_instance_acquiring(-1);
}

// Stricter than can_edit(): with a lock or in the power-up row, properties can still be edited,
// but boxes neither inserted, deleted nor linked.
bool BREQ_OBJECT_WIDGET::can_change_structure() const {
    return can_edit() && m_manager->get_lock_mode(false) == BREQ_LOCK_NONE && !m_manager->is_power_up_row(-1);
}

// Copying, deleting and dragging ask this. A selection of boxes that breq_is_deletable() refuses
// counts as none, while one deletable box among them is enough.
bool BREQ_OBJECT_WIDGET::has_deletable_selection() const {
    return can_edit() &&
           std::ranges::any_of(m_condition->get_objects()->get_objects(), [](const BREQ_OBJECT* object) {
               return object->is_selected() && breq_is_deletable(object);
           });
}

bool BREQ_OBJECT_WIDGET::can_undo() const {
    return can_edit() && m_condition->get_history()->can_undo();
}

bool BREQ_OBJECT_WIDGET::can_redo() const {
    return can_edit() && m_condition->get_history()->can_redo();
}

bool BREQ_OBJECT_WIDGET::can_edit_selected() const {
    return can_edit() && m_condition->get_objects()->has_selected_object();
}

bool BREQ_OBJECT_WIDGET::can_rename() const {
    return can_edit() && m_condition->get_objects()->get_selected_object_count() == 1;
}

bool BREQ_OBJECT_WIDGET::can_insert() const {
    return can_edit_selected() && can_change_structure();
}

// can_change_structure() includes can_edit(), so m_condition is set when it is followed.
bool BREQ_OBJECT_WIDGET::can_change_links() const {
    return can_change_structure() && m_condition->get_objects()->has_selected_child_object();
}

// Asks can_edit() only, so folding stays possible under a lock and in the power-up row.
bool BREQ_OBJECT_WIDGET::can_fold() const {
    return can_edit() && m_condition->get_objects()->has_selected_parent_object();
}
