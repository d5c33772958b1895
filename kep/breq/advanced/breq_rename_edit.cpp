#include "advanced/breq_rename_edit.h"

#include <QKeyEvent>

BREQ_RENAME_EDIT::BREQ_RENAME_EDIT(const QString& text, QWidget* parent)
    : QLineEdit(text, parent) {
    setFrame(false);
    setFocus(Qt::MouseFocusReason);
}

void BREQ_RENAME_EDIT::keyPressEvent(QKeyEvent* event) {
    const bool is_accepted = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (!is_accepted && event->key() != Qt::Key_Escape) {
        QLineEdit::keyPressEvent(event);
        return;
    }
    if (is_accepted) emit accepted(text());
    parentWidget()->setFocus();
}

void BREQ_RENAME_EDIT::focusOutEvent(QFocusEvent* event) {
    QLineEdit::focusOutEvent(event);
    if (event->reason() == Qt::PopupFocusReason) return; // its own context menu
    hide();
    deleteLater();
}
