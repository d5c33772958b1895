#pragma once

#include "mivq_action_enum.h"

#include <QAction>
#include <QString>

// A new, enabled action with its text, status tip and shortcut, checkable where the action is a switch.
// An unknown id gives an action without text. Never null; `parent` may be.
QAction* mivq_create_action(MIVQ_ACTION_ENUM id, QObject* parent);

// The id behind a name such as "MIVQ_SAVE_ACTION", 0 when unknown.
MIVQ_ACTION_ENUM mivq_get_action_enum(const QString& name);

QString mivq_get_menu_text(MIVQ_ACTION_ENUM id);

// Unique for each action: toolbars and scripts find an action in the menus by it.
QString mivq_get_statustip(MIVQ_ACTION_ENUM id);

// Text of the action's key sequence where the suite chooses it, else "".
const char* mivq_get_custom_shortcut(MIVQ_ACTION_ENUM id);
