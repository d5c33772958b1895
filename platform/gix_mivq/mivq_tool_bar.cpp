/*
 * Passes title and parent on to QToolBar and adds no behaviour.
 */
#include "mivq_tool_bar.h"

MIVQ_TOOL_BAR::MIVQ_TOOL_BAR(const QString& title, QWidget* parent)
    : QToolBar(title, parent) {}
