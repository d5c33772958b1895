/*
 * Declares a QTreeView with a meta-object of its own, which tells it from a plain one.
 */
#pragma once

#include <QTreeView>

class MIVQ_TREE_VIEW : public QTreeView {
    Q_OBJECT

public:
    explicit MIVQ_TREE_VIEW(QWidget* parent = nullptr);
};
