/*
 * Provides what the other menus share: showing or enabling a whole tree of actions by recursion,
 * inserting an action behind another, and opening a tool window by class id.
 */
#include "hob_qmenu.h"

#include "hob_frame_mgr.h"

HOB_QMENU::HOB_QMENU(QWidget* parent)
    : QMenu(parent) {}

HOB_QMENU::HOB_QMENU(const QString& title, QWidget* parent)
    : QMenu(title, parent) {}

void HOB_QMENU::show_all_actions(const QList<QAction*>& actions, bool show) {
    for (QAction* action : actions) {
        action->setVisible(show);
        // Showing does not reverse this, so the caller must set the enabled states afresh
        // afterwards.
        if (!show) action->setEnabled(false);
        if (action->menu()) show_all_actions(action->menu()->actions(), show);
    }
}

void HOB_QMENU::enable_all_actions(const QList<QAction*>& actions, bool enable) {
    for (QAction* action : actions) {
        action->setEnabled(enable);
        if (action->menu()) enable_all_actions(action->menu()->actions(), enable);
    }
}

void HOB_QMENU::insert_action_after(QAction* after, QAction* action) {
    const QList<QAction*> present = actions();
    // In a menu A, B an insertion after A lands before B; after B, value(2) is out of range and
    // yields null.
    const qsizetype index = present.indexOf(after);
    // Without an action to stand before, Qt appends.
    insertAction(index < 0 ? nullptr : present.value(index + 1), action);
}

void HOB_QMENU::open_tool(const GUID& clsid) {
    hob_create_new_frame_wnd_by_clsid(clsid, false);
}
