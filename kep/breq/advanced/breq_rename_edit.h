#pragma once

#include <QLineEdit>

// A line edit over a box of the canvas that gives the box another name. It goes when it loses the focus, as
// by Return, Tab and Escape, and is deleted from the event loop. Whoever opened it deletes it when the box
// goes first.
class BREQ_RENAME_EDIT : public QLineEdit {
    Q_OBJECT

public:
    BREQ_RENAME_EDIT(const QString& text, QWidget* parent);

signals:
    void accepted(const QString& text); // by Escape the former one

protected:
    bool focusNextPrevChild(bool next) override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void wheelEvent(QWheelEvent*) override {} // scrolling the canvas would end the typing

private:
    const QString m_former_text;
};
