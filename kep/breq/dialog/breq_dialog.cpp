/*
 * Gives the dialogs of the editor a common way to close. accept() asks the virtual check() first,
 * then either shows its message and stays open or lets the base class close the dialog.
 * make_buttons() connects OK, Cancel and Help to virtual slots, so the override of a derived
 * dialog runs when its button is pressed.
 */
#include "dialog/breq_dialog.h"

#include <msg_failures.h>
#include <QLineEdit>
#include <tool_functions.h>

BREQ_DIALOG::BREQ_DIALOG(QWidget* parent, const QString& title)
    : MIVQ_DIALOG(parent) {
    setWindowTitle(title);
}

void BREQ_DIALOG::accept() {
    if (const auto message = check())
        tell(message);
    else
        MIVQ_DIALOG::accept();
}

void BREQ_DIALOG::help_button_clicked() {
    hob_call_resident_tool(HLPQ_SHOW_ENUMERATED_TOPIC, 0);
}

void BREQ_DIALOG::tell(const std::unique_ptr<MSG_O>& message) {
    const MSG_IGNORED_FAILURES ignored; // nothing has failed yet
    message->prompt();
}

QLineEdit* BREQ_DIALOG::make_number_field(const char* name) {
    constexpr int MAXIMUM_LENGTH = 10;
    auto* field = make<QLineEdit>(name);
    // The limit also holds for text set by code, which is cut to its first ten characters.
    field->setMaxLength(MAXIMUM_LENGTH);
    return field;
}

QDialogButtonBox* BREQ_DIALOG::make_buttons(QDialogButtonBox::StandardButtons buttons,
                                            Qt::Orientation orientation) {
    auto* box = make<QDialogButtonBox>("buttons", buttons, orientation);
    connect(box, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(box, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connect(box, &QDialogButtonBox::helpRequested, this, &MIVQ_DIALOG::help_button_clicked);
    return box;
}
