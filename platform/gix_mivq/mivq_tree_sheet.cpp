/*
 * Passes the parent on to QWidget; choosing a page has no effect unless a subclass overrides it.
 */
#include "mivq_tree_sheet.h"

MIVQ_TREE_SHEET::MIVQ_TREE_SHEET(QWidget* parent)
    : QWidget(parent) {}

void MIVQ_TREE_SHEET::set_current_page(int) {}
