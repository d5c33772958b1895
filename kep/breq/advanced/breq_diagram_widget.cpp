#include "advanced/breq_diagram_widget.h"

BREQ_DIAGRAM_WIDGET::BREQ_DIAGRAM_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL(tr("State Diagram:"), nullptr, parent)
    , m_manager(manager)
    , m_instance(manager, row) {
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_DIAGRAM_WIDGET::on_update, Qt::QueuedConnection);
}

void BREQ_DIAGRAM_WIDGET::on_update(QObject*, int) {}
