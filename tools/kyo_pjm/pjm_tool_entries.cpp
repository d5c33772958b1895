#include "pjm_tool_entries.h"

#include <algorithm>

namespace {

// The shell's own entries belong to the menu that they stand in.
bool is_added(const QAction* action, const QMenu* menu) {
    const QObject* owner = action->menu() ? action->menu()->parent() : action->parent();
    return owner != menu;
}

// Whether both are the same entry, in the menus of two windows.
bool is_same_entry(const QAction* left, const QAction* right) {
    if (left->menu() && right->menu()) return left->menu()->title() == right->menu()->title();
    return !left->menu() && !right->menu() && left->statusTip() == right->statusTip();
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
    auto next = entries.cbegin(); // both menus have the entries of the shell in the same order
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
        // A tool may make its entries with addMenu() and addAction(): those have the same owner as the
        // shell's.
        const auto entry = std::find_if(
            next, entries.cend(), [action](const QAction* other) { return is_same_entry(action, other); });
        if (entry != entries.cend()) {
            place = *entry;
            next = entry + 1;
        } else {
            if (separator) add(separator);
            add(action);
        }
        separator = nullptr;
    }
}
