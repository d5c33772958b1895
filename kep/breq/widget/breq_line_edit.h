#pragma once

#include <QLineEdit>

// A line edit that hands over its text when the user is done.
class BREQ_LINE_EDIT : public QLineEdit {
    Q_OBJECT

public:
    BREQ_LINE_EDIT() {
        connect(this, &QLineEdit::editingFinished, this, [this] {
            if (isUndoAvailable() || isRedoAvailable()) {
                const int cursor = cursorPosition();
                setText(text()); // from here on the session's history has it
                setCursorPosition(cursor);
            }
            emit editing_finished(text());
        });
    }

signals:
    void editing_finished(QString text);
};
