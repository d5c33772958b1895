#pragma once

#include <QWidget>

// A sheet of pages chosen in a tree.
class MIVQ_TREE_SHEET : public QWidget {
    Q_OBJECT

public:
    explicit MIVQ_TREE_SHEET(QWidget* parent = nullptr);

    // Empty here.
    virtual void set_current_page(int page_id);
};
