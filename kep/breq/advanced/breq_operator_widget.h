#pragma once

#include "widget/breq_panel.h"

// The library of operators and inputs for drawn conditions, from which boxes are dragged onto the canvas.
class BREQ_OPERATOR_WIDGET : public BREQ_PANEL {
    Q_OBJECT

public:
    explicit BREQ_OPERATOR_WIDGET(QWidget* parent);
};
