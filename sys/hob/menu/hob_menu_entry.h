#pragma once

#include <cstddef>
#include <initializer_list>
#include <mivq_action_enum.h>
#include <QAction>
#include <QMenu>

class HOB_FRAME_WND;

// One line of a menu: the member that keeps the action (or none), the framework's action and the slot that it
// triggers. An empty entry is a separator.
template <class MENU> struct HOB_MENU_ENTRY {
    QAction* MENU::*member = nullptr;
    MIVQ_ACTION_ENUM id = MIVQ_SEPARATOR_ACTION;
    const char* slot = nullptr;
};

// A new action of the menu. It triggers the menu's own slot or, where the menu has none of that name, the
// window's.
QAction* hob_create_menu_action(QMenu* owner, HOB_FRAME_WND* frame, MIVQ_ACTION_ENUM id, const char* slot);

// Adds the entries to `menu`, which is `owner` or one of its sub-menus.
template <class MENU, std::size_t N>
void hob_add_menu_entries(MENU* owner, QMenu* menu, const HOB_MENU_ENTRY<MENU> (&entries)[N]) {
    for (const HOB_MENU_ENTRY<MENU>& entry : entries) {
        if (entry.id == MIVQ_SEPARATOR_ACTION) {
            menu->addSeparator();
            continue;
        }
        QAction* action = hob_create_menu_action(owner, owner->get_frame(), entry.id, entry.slot);
        menu->addAction(action);
        if (entry.member) owner->*entry.member = action;
    }
}

inline void hob_enable_actions(std::initializer_list<QAction*> actions, bool enable) {
    for (QAction* action : actions)
        action->setEnabled(enable);
}
