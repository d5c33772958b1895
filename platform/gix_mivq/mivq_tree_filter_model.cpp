/*
 * Gives the message window's requests bodies that do nothing, so that a subclass overrides only
 * those it supports.
 */
#include "mivq_tree_filter_model.h"

MIVQ_TREE_FILTER_MODEL::MIVQ_TREE_FILTER_MODEL(QObject* parent)
    : MIVQ_TREE_MODEL(parent) {}

void MIVQ_TREE_FILTER_MODEL::sort_by_column(int, bool) {}

void MIVQ_TREE_FILTER_MODEL::set_type_shown(int, bool) {}

QString MIVQ_TREE_FILTER_MODEL::get_row_text(const QModelIndex&) const {
    return {};
}

void MIVQ_TREE_FILTER_MODEL::show_location(const QModelIndex&) {}
