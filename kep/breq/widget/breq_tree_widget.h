#pragma once

#include <QTreeWidget>

// A list of named numbers: the flags or counters of a flow program. The last column cannot be edited.
class BREQ_TREE_WIDGET : public QTreeWidget {
    Q_OBJECT

public:
    BREQ_TREE_WIDGET();

    // Adds an editable row, complete, so that nothing takes its texts for an entry.
    void add_row(const QStringList& texts);

signals:
    // The cell shows the text already: whoever refuses it puts back the former one.
    void entered(int row, int column, const QString& text);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
};
