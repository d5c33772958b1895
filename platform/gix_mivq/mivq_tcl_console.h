#pragma once

#include <QStringList>
#include <QWidget>

class QPlainTextEdit;

// Content of the Tcl console: commands for the application's interpreter and what came of them. Return runs a
// command that is complete, and begins a new line of one that is not.
class MIVQ_TCL_CONSOLE : public QWidget {
    Q_OBJECT

public:
    explicit MIVQ_TCL_CONSOLE(QWidget* parent = nullptr);

    // Low, so that a new pane leaves room for the documents.
    QSize sizeHint() const override { return {600, 130}; }

    // Runs a command and shows it, what it writes and its result; TCL_OK or TCL_ERROR.
    int run(const QString& command);

    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void fit_input();
    bool press_key(int key);
    void evaluate();
    bool show_history(int step);

    QPlainTextEdit* m_output;
    QPlainTextEdit* m_input;
    QStringList m_history;
    // What Up and Down show: the history and a new command, as they were changed since the last one ran.
    QStringList m_lines{QString()};
    qsizetype m_position = 0;
};
