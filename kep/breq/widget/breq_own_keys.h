#pragma once

#include <QAction>
#include <QKeyEvent>
#include <QWidget>

// Lets the keys of a widget's own actions count while it has the focus. The window's Edit menu has the same
// keys for other things, and of two matching shortcuts Qt runs neither.
class BREQ_OWN_KEYS : public QObject {
public:
    explicit BREQ_OWN_KEYS(QWidget* widget)
        : QObject(widget) {
        widget->installEventFilter(this);
    }

    bool eventFilter(QObject* object, QEvent* event) override {
        if (event->type() != QEvent::ShortcutOverride && event->type() != QEvent::KeyPress) return false;
        const QKeySequence key(static_cast<QKeyEvent*>(event)->keyCombination());
        for (QAction* action : static_cast<QWidget*>(object)->actions()) {
            if (action->shortcut() != key) continue;
            event->accept(); // also for a disabled one: its key must not reach the window
            if (event->type() == QEvent::KeyPress) action->trigger();
            return true;
        }
        return false;
    }
};
