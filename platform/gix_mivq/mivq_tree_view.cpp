/*
 * Passes the parent on to QTreeView and adds no behaviour.
 */
#include "mivq_tree_view.h"

MIVQ_TREE_VIEW::MIVQ_TREE_VIEW(QWidget* parent)
    : QTreeView(parent) {}
