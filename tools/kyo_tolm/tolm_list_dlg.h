#pragma once

#include <mivq_dialog.h>

class QListWidget;

// Lets the user choose one line of a list.
class TOLM_LIST_DLG : public MIVQ_DIALOG {
    Q_OBJECT

public:
    TOLM_LIST_DLG(const QString& title, QWidget* parent);

    // A line that is not available is shown grey. The first of the others is selected.
    void add(const QIcon& icon, const QString& text, int id, bool available = true);
    void select(int id);
    // Id of the chosen line; -1 when the user cancelled.
    int choose();

private:
    QListWidget* m_list;
};
