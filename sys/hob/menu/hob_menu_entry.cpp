#include "hob_menu_entry.h"

#include "hob_frame_wnd.h"

#include <mivq_actions.h>
#include <mivq_safe_connect.h>
#include <QMetaMethod>

QAction* hob_create_menu_action(QMenu* owner, HOB_FRAME_WND* frame, MIVQ_ACTION_ENUM id, const char* slot) {
    QAction* action = mivq_create_action(id, owner);
    if (!slot) return action;
    // A SLOT() text starts with a digit.
    const QMetaMethod own = owner->metaObject()->method(owner->metaObject()->indexOfSlot(slot + 1));
    if (own.isValid()) // not to the menu itself: Qt would end that when somebody takes the action out of it
        QObject::connect(action, &QAction::triggered, action, [owner, own] { own.invoke(owner); });
    else
        mivq_safe_connect(action, SIGNAL(triggered()), frame, slot);
    return action;
}
