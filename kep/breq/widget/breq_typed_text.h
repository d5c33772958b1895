#pragma once

#include <QObject>

class QWidget;

// Takes over what is being typed in a window before a command can run: when a menu opens, when a key of a
// command or a button is pressed that leaves the focus where it is. The keys and the menu of the text itself
// leave it open. While nothing is being typed in a field, it leaves the keys of Undo and Redo to the window.
class BREQ_TYPED_TEXT : public QObject {
public:
    explicit BREQ_TYPED_TEXT(QWidget* window); // which is to outlive it

    void take();
    // Whether the text that the present event has ended was wrong. A box says so when the event is over.
    bool is_refused() const { return m_is_refused; }

    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void end_typing();

    QWidget* m_window;
    bool m_is_refused = false;
};
