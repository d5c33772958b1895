#pragma once

#include <QTreeWidget>

// A list of named numbers: the flags or counters of a flow program. Column 0 is the name, 1 and 2 are
// numbers, and the last column cannot be edited.
class BREQ_TREE_WIDGET : public QTreeWidget {
    Q_OBJECT

public:
    // What the user enters in column 1 stays between the first two, in column 2 between 0 and the third. A
    // text that is no number counts as the lower one.
    BREQ_TREE_WIDGET(int min, int max, unsigned max2);

    // Adds an editable row, complete, so that nothing takes its texts for an entry.
    void add_row(const QStringList& texts);

signals:
    // For direct connections: the text lasts as long as the signal.
    void column_zero_changed(int row, const QString* name);
    void column_one_changed(int row, int value);
    void column_two_changed(int row, unsigned value);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;

private:
    void on_item_changed(QTreeWidgetItem* item, int column);

    const int m_min;
    const int m_max;
    const unsigned m_max2;
};
