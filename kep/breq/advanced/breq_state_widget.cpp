#include "advanced/breq_state_widget.h"

BREQ_STATE_WIDGET::BREQ_STATE_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL(tr("State Machine:"), nullptr, parent)
    , m_manager(manager)
    , m_instance(manager, row) {
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_STATE_WIDGET::on_update, Qt::QueuedConnection);
}

void BREQ_STATE_WIDGET::on_update(QObject*, int) {}
