#include "hob_dialog_canceller.h"

#include "hob_gui_test.h"

#include <msg_failures.h>
#include <QApplication>
#include <QDialog>
#include <QEvent>
#include <QProgressDialog>
#include <QTimer>

HOB_DIALOG_CANCELLER::HOB_DIALOG_CANCELLER(QObject* parent)
    : QObject(parent) {
    qApp->installEventFilter(this);
}

bool HOB_DIALOG_CANCELLER::eventFilter(QObject* object, QEvent* event) {
    constexpr int LONGEST = 600'000; // milliseconds, for an answer to come
    auto* dialog = event->type() == QEvent::Show ? qobject_cast<QDialog*>(object) : nullptr;
    // Those that wait for an answer do so once they are shown. One that shows progress goes by itself.
    if (dialog && !qobject_cast<QProgressDialog*>(dialog))
        QMetaObject::invokeMethod(
            dialog,
            [this, dialog, depth = hob_get_command_depth(), limit = QDeadlineTimer(LONGEST)] {
                cancel(dialog, depth, limit);
            },
            Qt::QueuedConnection);
    return false;
}

void HOB_DIALOG_CANCELLER::cancel(QDialog* dialog, int depth, QDeadlineTimer limit) {
    constexpr int INTERVAL = 200; // milliseconds
    if (!dialog->isVisible() || !dialog->isModal()) return;
    if (QApplication::activeModalWidget() != dialog || hob_is_answer_coming(depth, limit)) {
        // The answer may leave the dialog open.
        QTimer::singleShot(INTERVAL, dialog, [this, dialog, depth, limit] { cancel(dialog, depth, limit); });
        return;
    }
    const std::string title = dialog->windowTitle().toStdString();
    dialog->reject();
    MSG_FAILURES::add("Nobody can answer the dialog \"" + title + "\" without a display.");
}
