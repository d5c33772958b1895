#pragma once

#include <QDeadlineTimer>
#include <QObject>

class QDialog;

// Cancels each dialog that a script opens where nobody can answer it. The command that opened it then fails.
class HOB_DIALOG_CANCELLER : public QObject {
public:
    explicit HOB_DIALOG_CANCELLER(QObject* parent);

    bool eventFilter(QObject* object, QEvent* event) override;

private:
    // Unless an answer comes before the limit; `depth` is that of the commands when the dialog came.
    void cancel(QDialog* dialog, int depth, QDeadlineTimer limit);
};
