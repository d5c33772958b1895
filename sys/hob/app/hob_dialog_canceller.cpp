#include "hob_dialog_canceller.h"

#include "hob_gui_test.h"

#include <QApplication>
#include <QDialog>
#include <QEvent>
#include <zyl_ztcl.h>

HOB_DIALOG_CANCELLER::HOB_DIALOG_CANCELLER(QObject* parent)
    : QObject(parent)
    , m_fail(Tcl_AsyncCreate(fail, this)) {
    qApp->installEventFilter(this);
}

HOB_DIALOG_CANCELLER::~HOB_DIALOG_CANCELLER() {
    Tcl_AsyncDelete(m_fail);
}

bool HOB_DIALOG_CANCELLER::eventFilter(QObject* object, QEvent* event) {
    auto* dialog = event->type() == QEvent::Show ? qobject_cast<QDialog*>(object) : nullptr;
    // Those that wait for an answer do so once they are shown.
    if (dialog)
        QMetaObject::invokeMethod(
            dialog, [this, dialog] { cancel(dialog); }, Qt::QueuedConnection);
    return false;
}

void HOB_DIALOG_CANCELLER::cancel(QDialog* dialog) {
    if (QApplication::activeModalWidget() != dialog || hob_is_answer_coming()) return;
    m_title = dialog->windowTitle().toStdString();
    dialog->reject();
    Tcl_AsyncMark(m_fail);
}

// Tcl calls this when the running command has ended, and goes on with the status that it gives.
int HOB_DIALOG_CANCELLER::fail(ClientData canceller, Tcl_Interp* interp, int status) {
    if (!interp) return status;
    Tcl_ResetResult(interp);
    ztcl_error_msg(interp, "ERROR: Nobody can answer the dialog \"%s\" without a display.",
                   static_cast<HOB_DIALOG_CANCELLER*>(canceller)->m_title.c_str());
    return TCL_ERROR;
}
