#include "mivq_dialog.h"

#include <QGuiApplication>
#include <QWhatsThis>

MIVQ_DIALOG::MIVQ_DIALOG(QWidget* parent, Qt::WindowFlags flags)
    : QDialog(parent, flags) {}

// A caller may show the wait cursor, but now the program waits for the user.
int MIVQ_DIALOG::exec() {
    const bool is_busy = QGuiApplication::overrideCursor();
    if (is_busy) QGuiApplication::setOverrideCursor(Qt::ArrowCursor);
    const int result = QDialog::exec();
    if (is_busy) QGuiApplication::restoreOverrideCursor();
    return result;
}

void MIVQ_DIALOG::help_button_clicked() {
    QWhatsThis::enterWhatsThisMode();
}
