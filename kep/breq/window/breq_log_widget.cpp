#include "window/breq_log_widget.h"

BREQ_LOG_WIDGET::BREQ_LOG_WIDGET(QWidget* parent, int row, BREQ_TX_MANAGER* manager)
    : BREQ_PANEL(tr("Data Log:"), manager->get_action(MIVQ_SHOW_DATA_LOGS_ACTION), parent)
    , m_manager(manager)
    , m_instance(manager, row) {
    connect(manager, &BREQ_TX_MANAGER::updated, this, &BREQ_LOG_WIDGET::on_update, Qt::QueuedConnection);
}

void BREQ_LOG_WIDGET::on_update(QObject*, int) {}
