#pragma once

#include "mivq_tree_model.h"

#include <QPointer>
#include <QSortFilterProxyModel>

// A tree model that a view may look at through a filter.
class MIVQ_TREE_FILTER_MODEL : public MIVQ_TREE_MODEL {
    Q_OBJECT

public:
    explicit MIVQ_TREE_FILTER_MODEL(QObject* parent = nullptr);

    // Null until a view filters. Not owned.
    QSortFilterProxyModel* get_filter_model() const { return m_filter_model; }
    void set_filter_model(QSortFilterProxyModel* filter_model) { m_filter_model = filter_model; }

    // What the message window asks of its model; all are empty here. Rows are those of the filter.
    virtual void sort_by_column(int column, bool ascending);
    virtual void set_type_shown(int type, bool shown);
    // The row as text, with its line end.
    virtual QString get_row_text(const QModelIndex& row) const;
    // Opens the file that the row names, if there is one.
    virtual void show_location(const QModelIndex& row);

private:
    QPointer<QSortFilterProxyModel> m_filter_model;
};
