#include "hob_menu_entry.h"

#include "hob_frame_wnd.h"

#include <mivq_actions.h>
#include <mivq_safe_connect.h>

QAction* hob_create_menu_action(QMenu* owner, HOB_FRAME_WND* frame, MIVQ_ACTION_ENUM id, const char* slot) {
    QAction* action = mivq_create_action(id, owner);
    if (!slot) return action;
    // A SLOT() text starts with a digit.
    const bool own = owner->metaObject()->indexOfSlot(slot + 1) >= 0;
    mivq_safe_connect(action, SIGNAL(triggered()), own ? static_cast<QObject*>(owner) : frame, slot);
    return action;
}
