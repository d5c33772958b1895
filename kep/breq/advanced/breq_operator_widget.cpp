#include "advanced/breq_operator_widget.h"

BREQ_OPERATOR_WIDGET::BREQ_OPERATOR_WIDGET(QWidget* parent)
    : BREQ_PANEL(tr("Object Library:"), nullptr, parent) {}
