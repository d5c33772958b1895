/*
 * Leads Return, Enter, Escape and Tab to one end, the loss of the focus to the parent. QLineEdit
 * then reports editingFinished, which goes out as accepted, and focusOutEvent() hides the edit and
 * has it deleted.
 */
#include "advanced/breq_rename_edit.h"

#include <QApplication>
#include <QKeyEvent>

BREQ_RENAME_EDIT::BREQ_RENAME_EDIT(const QString& text, QWidget* parent)
    : QLineEdit(text, parent)
    , m_former_text(text) {
    setFrame(false);
    selectAll();
    setFocus(Qt::MouseFocusReason);
    connect(this, &QLineEdit::editingFinished, this, [this] { emit accepted(this->text()); });
}

bool BREQ_RENAME_EDIT::focusNextPrevChild(bool) {
    parentWidget()->setFocus();
    return true;
}

void BREQ_RENAME_EDIT::keyPressEvent(QKeyEvent* event) {
    switch (event->key()) {
    case Qt::Key_Escape:
        setText(m_former_text);
        [[fallthrough]];
    // Not passed on to QLineEdit, which reports editingFinished for the key itself and could do so
    // again when the focus goes.
    case Qt::Key_Return:
    case Qt::Key_Enter:
        parentWidget()->setFocus();
        break;
    default:
        QLineEdit::keyPressEvent(event);
    }
}

void BREQ_RENAME_EDIT::focusOutEvent(QFocusEvent* event) {
    QLineEdit::focusOutEvent(event);
    const QWidget* popup = QApplication::activePopupWidget();
    if (popup && popup->parentWidget() == this) return; // its own context menu
    hide();
    deleteLater();
}
