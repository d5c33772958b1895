#include "pjm_tool_entries.h"

namespace {

// The shell's own entries belong to the menu that they stand in.
bool is_added(const QAction* action, const QMenu* menu) {
    const QObject* owner = action->menu() ? action->menu()->parent() : action->parent();
    return owner != menu;
}

} // namespace

void pjm_show_tool_entries(HOB_QMENU* menu, const HOB_QMENU* tool_menu) {
    QList<QAction*> entries;
    for (QAction* action : menu->actions()) {
        if (is_added(action, menu))
            menu->removeAction(action);
        else if (!action->isSeparator())
            entries.append(action);
    }
    if (!tool_menu) return;
    qsizetype next = 0; // both menus have the same entries of the shell
    QAction* place = nullptr;
    QAction* separator = nullptr;
    const auto add = [&](QAction* action) {
        menu->insert_action_after(place, action);
        place = action;
    };
    for (QAction* action : tool_menu->actions()) {
        if (action->isSeparator()) {
            if (action->isVisible()) separator = action;
            continue;
        }
        if (!is_added(action, tool_menu)) {
            place = entries.value(next++);
        } else {
            if (separator) add(separator);
            add(action);
        }
        separator = nullptr;
    }
}
