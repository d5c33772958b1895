#include "widget/breq_typed_text.h"

#include <msg_failures.h>
#include <QAbstractButton>
#include <QApplication>
#include <QFocusEvent>
#include <QGroupBox>
#include <QLineEdit>
#include <QPointer>

BREQ_TYPED_TEXT::BREQ_TYPED_TEXT(QWidget* window)
    : m_window(window) {
    qApp->installEventFilter(this);
}

void BREQ_TYPED_TEXT::take() {
    std::string refusal;
    {
        const MSG_FAILURES refusals;
        end_typing();
        refusal = refusals.get_text();
    }
    if (refusal.empty()) return;
    MSG_FAILURES::add(refusal);
    m_is_refused = true;
    QMetaObject::invokeMethod(
        this, [this] { m_is_refused = false; }, Qt::QueuedConnection);
}

void BREQ_TYPED_TEXT::end_typing() {
    auto* field = qobject_cast<QLineEdit*>(m_window->focusWidget());
    if (!field) return;
    QPointer<QWidget> owner = field->parentWidget();
    // The editor of a cell ends when its table has the focus. A field of a panel keeps it, also in a box with
    // a switch, which the next blank would turn.
    const bool is_box = qobject_cast<QGroupBox*>(owner);
    if (!is_box && (owner->focusPolicy() != Qt::NoFocus || owner->focusProxy()))
        owner->setFocus();
    else
        emit field->editingFinished();
    // Panels take new names in a call of their own, as a refusal is told in a box.
    for (; owner && owner != m_window; owner = owner->parentWidget())
        QCoreApplication::sendPostedEvents(owner, QEvent::MetaCall);
}

bool BREQ_TYPED_TEXT::eventFilter(QObject* object, QEvent* event) {
    const QWidget* field = QApplication::focusWidget();
    if (!field || !m_window->isAncestorOf(field)) return false;
    if (event->type() == QEvent::Shortcut) {
        take();
    } else if (event->type() == QEvent::ShortcutOverride && object == field) {
        const auto* key = static_cast<QKeyEvent*>(event);
        const auto* text = qobject_cast<const QLineEdit*>(field);
        if (text && ((key->matches(QKeySequence::Undo) && !text->isUndoAvailable()) ||
                     (key->matches(QKeySequence::Redo) && !text->isRedoAvailable()))) {
            event->ignore();
            return true;
        }
    } else if (event->type() == QEvent::MouseButtonPress) {
        const auto* button = qobject_cast<QAbstractButton*>(object);
        if (button && !(button->focusPolicy() & Qt::ClickFocus) && !field->isAncestorOf(button)) take();
    } else if (event->type() == QEvent::FocusOut && object == field) {
        const QWidget* menu = QApplication::activePopupWidget();
        if (static_cast<QFocusEvent*>(event)->reason() == Qt::PopupFocusReason && menu &&
            menu->parentWidget() != field)
            take();
    }
    return false;
}
