#include "mivq_dialog.h"

#include <QWhatsThis>

MIVQ_DIALOG::MIVQ_DIALOG(QWidget* parent, Qt::WindowFlags flags)
    : QDialog(parent, flags) {}

void MIVQ_DIALOG::help_button_clicked() {
    QWhatsThis::enterWhatsThisMode();
}
