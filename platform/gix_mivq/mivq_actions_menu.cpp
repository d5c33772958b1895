/*
 * Builds a new menu at each request, so it shows the actions the list has at that moment; closing
 * deletes the menu.
 */
#include "mivq_actions_menu.h"

#include <QAbstractItemView>
#include <QMenu>

void mivq_set_actions_menu(QAbstractItemView* list) {
    list->setContextMenuPolicy(Qt::CustomContextMenu);
    QObject::connect(list, &QWidget::customContextMenuRequested, list, [list](const QPoint& place) {
        auto* menu = new QMenu(list);
        menu->setAttribute(Qt::WA_DeleteOnClose);
        menu->addActions(list->actions());
        // Returns at once, so nothing here waits while the menu is open.
        menu->popup(list->viewport()->mapToGlobal(place));
    });
}
