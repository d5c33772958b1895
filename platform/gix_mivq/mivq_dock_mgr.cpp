/*
 * Builds a pane from its number: title, object name, then the content as a child of the pane, so
 * that it is deleted with it.
 */
#include "mivq_dock_mgr.h"

#include "mivq_dock_widget.h"
#include "mivq_main_window.h"
#include "mivq_msg_widget.h"
#include "mivq_tcl_console.h"

MIVQ_DOCK_MGR::MIVQ_DOCK_MGR(MIVQ_MAIN_WINDOW* window)
    : QObject(window) {}

MIVQ_DOCK_WIDGET* MIVQ_DOCK_MGR::create_dock_widget(int number, QWidget* parent) {
    if (number != MIVQ_DOCK_MESSAGE_WINDOW && number != MIVQ_DOCK_TCL_CONSOLE) return nullptr;
    const bool messages = number == MIVQ_DOCK_MESSAGE_WINDOW;
    auto* pane = new MIVQ_DOCK_WIDGET(messages ? tr("Messages") : tr("Tcl Console"), parent);
    // QMainWindow saves and restores layouts by object name, so these are not translated as the
    // titles are.
    pane->setObjectName(messages ? QStringLiteral("message_window") : QStringLiteral("tcl_console"));
    if (messages)
        pane->setWidget(new MIVQ_MSG_WIDGET(pane));
    else
        pane->setWidget(new MIVQ_TCL_CONSOLE(pane));
    return pane;
}
