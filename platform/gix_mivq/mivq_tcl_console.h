#pragma once

#include <QStringList>
#include <QWidget>

class QLineEdit;
class QPlainTextEdit;

// Content of the Tcl console: a line that is evaluated in the application's interpreter and what came of it.
class MIVQ_TCL_CONSOLE : public QWidget {
    Q_OBJECT

public:
    explicit MIVQ_TCL_CONSOLE(QWidget* parent = nullptr);

    // Low, so that a new pane leaves room for the documents.
    QSize sizeHint() const override { return {600, 130}; }

    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void evaluate();
    void show_history(int step);

    QPlainTextEdit* m_output;
    QLineEdit* m_input;
    QStringList m_history;
    qsizetype m_history_position = 0;
};
