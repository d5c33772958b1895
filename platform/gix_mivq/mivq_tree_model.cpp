/*
 * Walks the item tree by parents and rows. Children are looked up under column 0 only.
 */
#include "mivq_tree_model.h"

MIVQ_TREE_MODEL::MIVQ_TREE_MODEL(QObject* parent)
    : QStandardItemModel(parent) {}

int MIVQ_TREE_MODEL::get_level(const QStandardItem* item) const {
    int level = 0;
    // A null item gives 0, like one at top level.
    while (item && (item = item->parent()))
        ++level;
    return level;
}

int MIVQ_TREE_MODEL::get_total_item(const QModelIndex& parent) const {
    int total = rowCount(parent);
    // Each row counts itself and, by recursion, all below it.
    for (int row = rowCount(parent) - 1; row >= 0; --row)
        total += get_total_item(index(row, 0, parent));
    return total;
}

QModelIndex MIVQ_TREE_MODEL::get_last_index(const QModelIndex& parent) const {
    QModelIndex last = parent;
    // Goes down through last rows until one has no children.
    while (const int rows = rowCount(last))
        last = index(rows - 1, 0, last);
    return last == parent ? QModelIndex() : last;
}
