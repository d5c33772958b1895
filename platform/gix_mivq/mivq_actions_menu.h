#pragma once

class QAbstractItemView;

// Gives a list a context menu of its actions. The window may close while the menu is open, which the one that
// Qt makes of them does not survive.
void mivq_set_actions_menu(QAbstractItemView* list);
