#pragma once

#include <QTreeView>

// A click on the only selected row renames it. Of several selected ones it selects that one alone, as
// commands such as Delete would mean the others, too.
class BREQ_NAME_TREE : public QTreeView {
public:
    explicit BREQ_NAME_TREE(QWidget* parent)
        : QTreeView(parent) {
        setSelectionMode(ExtendedSelection);
        setEditTriggers(SelectedClicked | EditKeyPressed);
    }

    // The base fills an open editor anew when anything about its row changes, such as the icon.
    void dataChanged(const QModelIndex& first, const QModelIndex& last, const QList<int>& roles) override {
        state() == EditingState ? viewport()->update() : QTreeView::dataChanged(first, last, roles);
    }

protected:
    bool edit(const QModelIndex& index, EditTrigger trigger, QEvent* event) override {
        const bool is_one_of_several = selectionModel()->selectedRows().size() > 1;
        return !(trigger == SelectedClicked && is_one_of_several) && QTreeView::edit(index, trigger, event);
    }
};
