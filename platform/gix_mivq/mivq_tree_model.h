#pragma once

#include <QStandardItemModel>

class MIVQ_TREE_MODEL : public QStandardItemModel {
    Q_OBJECT

public:
    explicit MIVQ_TREE_MODEL(QObject* parent = nullptr);

    // Depth of an item, 0 at top level.
    int get_level(const QStandardItem* item) const;

    // Number of rows below `parent` at every depth.
    int get_total_item(const QModelIndex& parent = {}) const;

    // The last row below `parent`, as deep as it goes; invalid when there is none.
    QModelIndex get_last_index(const QModelIndex& parent = {}) const;
};
