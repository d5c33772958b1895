#include "mivq_dialog.h"

#include "mivq_busy_dlg.h"

#include <QApplication>
#include <QPointer>
#include <QWhatsThis>

MIVQ_DIALOG::MIVQ_DIALOG(QWidget* parent, Qt::WindowFlags flags)
    : QDialog(parent, flags) {}

// A caller may show the wait cursor and ask for patience, but now the program waits for the user.
int MIVQ_DIALOG::exec() {
    const bool is_busy = QGuiApplication::overrideCursor();
    if (is_busy) QGuiApplication::setOverrideCursor(Qt::ArrowCursor);
    QList<QPointer<QWidget>> busy;
    for (QWidget* widget : QApplication::topLevelWidgets())
        if (qobject_cast<MIVQ_BUSY_DLG*>(widget) && widget->isVisible()) busy.append(widget);
    for (const QPointer<QWidget>& widget : busy)
        widget->hide();
    const int result = QDialog::exec();
    for (const QPointer<QWidget>& widget : busy)
        if (widget) widget->show();
    if (is_busy) QGuiApplication::restoreOverrideCursor();
    return result;
}

void MIVQ_DIALOG::help_button_clicked() {
    QWhatsThis::enterWhatsThisMode();
}
