/*
 * Passes the parent on to QWidget and adds no behaviour.
 */
#include "mivq_view.h"

MIVQ_VIEW::MIVQ_VIEW(QWidget* parent)
    : QWidget(parent) {}
